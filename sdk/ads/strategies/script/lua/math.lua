-- What Lua's own library has dropped over the years.
local exp, log, floor, abs = math.exp, math.log, math.floor, math.abs

function math.pow(x, y)
    return x ^ y
end

function math.log10(x)
    return log(x, 10)
end

function math.sinh(x)
    return (exp(x) - exp(-x)) / 2
end

function math.cosh(x)
    return (exp(x) + exp(-x)) / 2
end

function math.tanh(x)
    return 1 - 2 / (exp(2 * x) + 1)
end

function math.ldexp(m, e)
    return m * 2.0 ^ e
end

function math.frexp(x)
    if x == 0 or x ~= x or abs(x) == math.huge then
        return x, 0
    end
    local e = floor(log(abs(x), 2)) + 1
    return x / 2.0 ^ e, e
end
