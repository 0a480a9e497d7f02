-- The last of these files: what a script isn't offered goes.
local offered = {
    _G = true, _VERSION = true, type = true, assert = true, collectgarbage = true, error = true, tostring = true, select = true,
    tonumber = true, print = true, ipairs = true, pairs = true, next = true, setmetatable = true, getmetatable = true, rawget = true,
    rawset = true, rawequal = true, rawlen = true, pcall = true, xpcall = true, string = true, table = true, math = true,
    coroutine = true, os = true, bit32 = true, json = true, dynamic = true,
}
for name in pairs(_G) do
    if not offered[name] then
        _G[name] = nil
    end
end

-- Closing a coroutine runs code uncounted when it was ended by its budget.
coroutine.close = nil
os = { clock = os.clock, difftime = os.difftime, time = os.time, date = os.date }
