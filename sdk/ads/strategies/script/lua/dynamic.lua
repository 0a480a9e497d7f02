-- Expressions that come as text. They read and reckon; calling or making functions would be loading code.
local load, error, type, globals = load, error, type, _G
local find, sub = string.find, string.sub

local operators = { ["and"] = true, ["or"] = true, ["not"] = true }
local TOKENS = {
    { "^%s+" },
    { "^[%a_][%w_]*", "name" },
    { "^%.?%d[%w.]*", "value" },
    { '^"[^"\\\n]*"', "text" },
    { "^'[^'\\\n]*'", "text" },
    { "^[%)%]}]", "value" },
    { "^%[[%[=]", "refused" },
    { "^%-%-", "refused" },
    { "^::?", "refused" },
    { "^[({]", "opening" },
    { "^[^\"']", "operator" },
}

local function token(text, at)
    for i = 1, #TOKENS do
        local first, last = find(text, TOKENS[i][1], at)
        if first then
            return last, TOKENS[i][2]
        end
    end
    return at, "refused"
end

-- Whatever opens or begins right behind a value calls it.
local function check(text)
    local at, afterValue = 1, false
    while at <= #text do
        local last, kind = token(text, at)
        local word = kind == "name" and sub(text, at, last)
        if kind == "refused" or word == "function" or afterValue and (kind == "opening" or kind == "text") then
            error("a dynamic expression can't do this: " .. sub(text, at, last), 3)
        end
        if kind then
            afterValue = kind ~= "opening" and kind ~= "operator" and not operators[word]
        end
        at = last + 1
    end
end

local function prepare(text)
    if type(text) ~= "string" then
        error("a dynamic expression is a text", 2)
    end
    check(text)
    local expression, fault = load("return " .. text, "=dynamic", "t", globals)
    return expression or error(fault, 2)
end

local function eval(expression)
    if type(expression) == "string" then
        expression = prepare(expression)
    end
    return (expression())
end

dynamic = { prepare = prepare, eval = eval }
