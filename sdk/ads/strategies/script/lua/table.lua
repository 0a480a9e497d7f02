-- The library's own functions can be kept busy for ever by one call. In these, each element costs instructions.
local error, type, select, tostring = error, type, select, tostring
local concat, unpack = table.concat, table.unpack

local LONGEST_LIST = 1000

function table.concat(t, separator, first, last)
    local texts, n = {}, 0
    for i = first or 1, last or #t do
        local text = t[i]
        if type(text) ~= "string" and type(text) ~= "number" then
            error("invalid value (at index " .. tostring(i) .. ") in table for 'concat'", 2)
        end
        n = n + 1
        texts[n] = text
    end
    return concat(texts, separator)
end

function table.insert(t, ...)
    local last, count, position, value = #t + 1, select("#", ...), ...
    if count == 1 then
        t[last] = position
        return
    end
    if count ~= 2 then
        error("wrong number of arguments to 'insert'", 2)
    end
    if position < 1 or position > last then
        error("bad argument #2 to 'insert' (position out of bounds)", 2)
    end
    for i = last, position + 1, -1 do
        t[i] = t[i - 1]
    end
    t[position] = value
end

function table.remove(t, position)
    local last = #t
    position = position or last
    if position ~= last and (position < 1 or position > last + 1) then
        error("bad argument #2 to 'remove' (position out of bounds)", 2)
    end
    local value = t[position]
    while position < last do
        t[position] = t[position + 1]
        position = position + 1
    end
    t[position] = nil
    return value
end

function table.unpack(t, first, last)
    first, last = first or 1, last or #t
    if last - first >= LONGEST_LIST then
        error("too many results to unpack", 2)
    end
    return unpack(t, first, last)
end

local function ascending(a, b)
    return a < b
end

-- Lets a value sink in the heap of the first `size` elements.
local function sink(t, value, at, size, less)
    while true do
        local child = at * 2
        if child > size then
            break
        end
        if child < size and less(t[child], t[child + 1]) then
            child = child + 1
        end
        if not less(value, t[child]) then
            break
        end
        t[at] = t[child]
        at = child
    end
    t[at] = value
end

function table.sort(t, less)
    less = less or ascending
    local size = #t
    for at = size // 2, 1, -1 do
        sink(t, t[at], at, size, less)
    end
    for last = size, 2, -1 do
        local value = t[last]
        t[last] = t[1]
        sink(t, value, 1, last - 1, less)
    end
end

table.move = nil
