local error, type, tostring, tonumber, pairs, next = error, type, tostring, tonumber, pairs, next
local rawequal, setmetatable, codepoint = rawequal, setmetatable, utf8.char
local find, sub, gsub, format, byte, concat = string.find, string.sub, string.gsub, string.format, string.byte, table.concat
local huge, tointeger = math.huge, math.tointeger

local DEEPEST = 100

-- Lists can't hold nil, so a null has a value of its own. Called, it gives itself.
local null = {}
setmetatable(null, { __call = function() return null end, __newindex = function() error("null can't be changed", 2) end, __metatable = false })

local escapes = { b = "\b", f = "\f", n = "\n", r = "\r", t = "\t", ['"'] = '"', ["\\"] = "\\", ["/"] = "/" }
local words = { ["true"] = true, ["false"] = false, null = null }

local function parse(text)
    local at = 1

    local function fail(what)
        error("JSON: " .. what .. " at " .. at, 0)
    end

    -- The next thing of this pattern, blanks before it left out.
    local function take(pattern)
        local _, last, found = find(text, "^[ \t\r\n]*(" .. pattern .. ")", at)
        if last then
            at = last + 1
        end
        return found
    end

    local function unicode(code)
        code = tonumber(code, 16)
        if code >= 0xD800 and code < 0xDC00 then
            local _, last, low = find(text, "^\\u([dD][c-fC-F]%x%x)", at)
            if low then
                at = last + 1
                code = 0x10000 + (code - 0xD800 << 10) + (tonumber(low, 16) - 0xDC00)
            end
        end
        return codepoint(code)
    end

    local function quoted()
        local pieces = {}
        while true do
            local _, last, plain, mark = find(text, '^([^"\\%c]*)(["\\])', at)
            if not last then
                fail("unfinished text")
            end
            at = last + 1
            pieces[#pieces + 1] = plain
            if mark == '"' then
                return concat(pieces)
            end
            local _, after, code = find(text, "^u(%x%x%x%x)", at)
            if after then
                at = after + 1
                pieces[#pieces + 1] = unicode(code)
            else
                pieces[#pieces + 1] = escapes[sub(text, at, at)] or fail("unknown escape")
                at = at + 1
            end
        end
    end

    local value

    local function members(depth)
        local result = {}
        if take("}") then
            return result
        end
        repeat
            local key = take('"') and quoted() or fail("no name")
            if not take(":") then
                fail("no colon")
            end
            result[key] = value(depth)
        until not take(",")
        return take("}") and result or fail("unfinished object")
    end

    local function elements(depth)
        local result = {}
        if take("]") then
            return result
        end
        local n = 0
        repeat
            n = n + 1
            result[n] = value(depth)
        until not take(",")
        return take("]") and result or fail("unfinished list")
    end

    function value(depth)
        if depth > DEEPEST then
            fail("too deep")
        end
        if take("{") then
            return members(depth + 1)
        elseif take("%[") then
            return elements(depth + 1)
        elseif take('"') then
            return quoted()
        end
        local word = take("[%w+.-]+")
        local known = words[word]
        if known ~= nil then
            return known
        end
        return word and find(word, "^-?%d+%.?%d*[eE]?[+-]?%d*$") and tonumber(word) or fail("no value")
    end

    local result = value(1)
    if not find(text, "^[ \t\r\n]*$", at) then
        fail("more text")
    end
    return result
end

local function quote(text)
    return '"' .. gsub(text, '[%c"\\]', function(c) return format("\\u%04x", byte(c)) end) .. '"'
end

local function number(value)
    if value ~= value or value == huge or value == -huge then
        error("JSON has no such number: " .. tostring(value), 0)
    end
    local short = format("%.14g", value)
    return tostring(tointeger(value) or tonumber(short) == value and short or format("%.17g", value))
end

local function serialize(value, depth)
    if depth > DEEPEST then
        error("JSON: too deep", 0)
    end
    local kind = type(value)
    if value == nil or rawequal(value, null) then
        return "null"
    elseif kind == "boolean" then
        return tostring(value)
    elseif kind == "number" then
        return number(value)
    elseif kind == "string" then
        return quote(value)
    elseif kind ~= "table" then
        error("JSON has no " .. kind, 0)
    end

    local pieces = {}
    if #value > 0 or next(value) == nil then
        for i = 1, #value do
            pieces[i] = serialize(value[i], depth + 1)
        end
        return "[" .. concat(pieces, ",") .. "]"
    end
    for key, member in pairs(value) do
        pieces[#pieces + 1] = quote(tostring(key)) .. ":" .. serialize(member, depth + 1)
    end
    return "{" .. concat(pieces, ",") .. "}"
end

json = { null = null }

function json.parse(text)
    return parse(tostring(text))
end

function json.serialize(value)
    return serialize(value, 1)
end

function json.isnull(value)
    return value == nil or rawequal(value, null)
end
