-- Patterns are matched by the host, which counts their steps as instructions. It gives the match's first and last place and its captures;
-- nil for none, false and a text for a pattern that is wrong.
local scan = (...).scan
local error, type, tostring, tonumber, select = error, type, tostring, tonumber, select
local sub, rep, format, concat = string.sub, string.rep, string.format, table.concat

local PLAIN, ANYWHERE, EITHER = 1, 2, 3
local MOST_VALUES = 250
local MOST_PIECES = 1000

local function text(value, number, name)
    if type(value) == "number" then
        return tostring(value)
    end
    if type(value) ~= "string" then
        error("bad argument #" .. number .. " to '" .. name .. "' (string expected, got " .. type(value) .. ")", 3)
    end
    return value
end

local function checked(first, ...)
    if first == false then
        error(..., 3)
    end
    return first, ...
end

local function start(init, s)
    init = (init or 1) // 1 | 0
    if init < 0 then
        init = #s + init + 1
    end
    return init < 1 and 1 or init
end

function string.find(s, pattern, init, plain)
    s, pattern = text(s, 1, "find"), text(pattern, 2, "find")
    return checked(scan(s, pattern, start(init, s), plain and PLAIN or EITHER))
end

local function captures(s, first, last, ...)
    if not first then
        return nil
    end
    if select("#", ...) == 0 then
        return sub(s, first, last)
    end
    return ...
end

function string.match(s, pattern, init)
    s, pattern = text(s, 1, "match"), text(pattern, 2, "match")
    return captures(s, checked(scan(s, pattern, start(init, s), 0)))
end

function string.gmatch(s, pattern)
    s, pattern = text(s, 1, "gmatch"), text(pattern, 2, "gmatch")
    local from, ended = 1, -1
    local function step(first, last, ...)
        if first then
            from, ended = last + 1, last
        end
        return captures(s, first, last, ...)
    end
    return function()
        return step(checked(scan(s, pattern, from, ANYWHERE, ended)))
    end
end

-- A replacement text as a list of texts and of numbers of captures.
local function template(replacement)
    local parts, from = {}, 1
    while true do
        local at = scan(replacement, "%", from, PLAIN)
        parts[#parts + 1] = sub(replacement, from, at and at - 1)
        if not at then
            return parts
        end
        local mark = sub(replacement, at + 1, at + 1)
        if mark ~= "%" and not tonumber(mark) then
            error("invalid use of '%' in replacement string", 3)
        end
        parts[#parts + 1] = tonumber(mark) or mark
        from = at + 2
    end
end

local function filled(parts, whole, ...)
    local texts = {}
    for i = 1, #parts do
        local part = parts[i]
        if part == 0 or part == 1 and select("#", ...) == 0 then
            part = whole
        elseif type(part) == "number" then
            if part > select("#", ...) then
                error("invalid capture index %" .. part .. " in replacement string", 4)
            end
            part = select(part, ...)
        end
        texts[i] = part
    end
    return concat(texts)
end

function string.gsub(s, pattern, replacement, most)
    s, pattern = text(s, 1, "gsub"), text(pattern, 2, "gsub")
    local kind, parts = type(replacement), nil
    if kind == "string" or kind == "number" then
        parts = template(tostring(replacement))
    elseif kind ~= "table" and kind ~= "function" then
        error("bad argument #3 to 'gsub' (string/function/table expected, got " .. kind .. ")", 2)
    end

    local pieces, n, from, ended, count = {}, 0, 1, -1, 0
    local function put(piece)
        if n == MOST_PIECES then
            pieces, n = { concat(pieces) }, 1
        end
        n = n + 1
        pieces[n] = piece
    end
    local function replace(first, last, ...)
        if not first then
            return false
        end
        local whole = sub(s, first, last)
        local new
        if parts then
            new = filled(parts, whole, ...)
        elseif kind == "table" then
            new = replacement[(captures(s, first, last, ...))]
        else
            new = replacement(captures(s, first, last, ...))
        end
        if new and type(new) ~= "string" and type(new) ~= "number" then
            error("invalid replacement value (a " .. type(new) .. ")", 3)
        end
        put(sub(s, from, first - 1))
        put(new or whole)
        from, ended, count = last + 1, last, count + 1
        return true
    end

    local once = sub(pattern, 1, 1) == "^"
    while count < (most or #s + 1) and replace(checked(scan(s, pattern, from, 0, ended))) and not once do
    end
    put(sub(s, from))
    return concat(pieces), count
end

function string.rep(s, n, separator)
    if s == "" and (separator or "") == "" then
        return ""
    end
    return rep(s, n, separator)
end

function string.format(form, ...)
    if select("#", ...) > MOST_VALUES then
        error("too many values to format", 2)
    end
    return format(form, ...)
end

string.dump, string.pack, string.unpack, string.packsize = nil, nil, nil, nil
