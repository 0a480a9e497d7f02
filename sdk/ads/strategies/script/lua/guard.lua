-- Nothing here lets a script go on after its budget is spent. Errors end it, and whoever catches errors throws that one on.
local spent = (...).spent
local pcall, error, select, type, rawget = pcall, error, select, type, rawget
local setmetatable, collectgarbage, date = setmetatable, collectgarbage, os.date
local create, resume = coroutine.create, coroutine.resume

local function caught(ok, ...)
    if not ok and (spent() or ... == "not enough memory") then
        error(..., 0)
    end
    return ok, ...
end

function _G.pcall(f, ...)
    return caught(pcall(f, ...))
end

-- The handler runs after the unwinding: during it, no instructions are counted.
local function handled(handler, ok, ...)
    if ok then
        return true, ...
    end
    return false, select(2, _G.pcall(handler, ...))
end

function _G.xpcall(f, handler, ...)
    return handled(handler, _G.pcall(f, ...))
end

function coroutine.resume(co, ...)
    return caught(resume(co, ...))
end

local function unwrapped(ok, ...)
    if not ok then
        error(..., 0)
    end
    return ...
end

function coroutine.wrap(f)
    local co = create(f)
    return function(...)
        return unwrapped(caught(resume(co, ...)))
    end
end

-- Finalizers run uncounted.
function _G.setmetatable(t, meta)
    if type(meta) == "table" and rawget(meta, "__gc") ~= nil then
        error("finalizers aren't available", 2)
    end
    return setmetatable(t, meta)
end

function _G.collectgarbage(what)
    return what == "count" and collectgarbage("count") or 0
end

function _G.print()
end

function os.date(format, time)
    if type(format) == "string" and #format > 200 then
        error("the format is too long", 2)
    end
    return date(format, time)
end
