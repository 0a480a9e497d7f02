local error, select = error, select

local ALL = 0xFFFFFFFF

local function bits(x)
    return (x // 1 % 4294967296) | 0
end

local function field(first, width)
    width = width or 1
    if first < 0 or width < 1 or first + width > 32 then
        error("trying to access non-existent bits", 3)
    end
    return first, (1 << width) - 1
end

bit32 = {}

function bit32.band(...)
    local result = ALL
    for i = 1, select("#", ...) do
        result = result & bits((select(i, ...)))
    end
    return result
end

function bit32.bor(...)
    local result = 0
    for i = 1, select("#", ...) do
        result = result | bits((select(i, ...)))
    end
    return result
end

function bit32.bxor(...)
    local result = 0
    for i = 1, select("#", ...) do
        result = result ~ bits((select(i, ...)))
    end
    return result
end

function bit32.btest(...)
    return bit32.band(...) ~= 0
end

function bit32.bnot(x)
    return ~bits(x) & ALL
end

function bit32.lshift(x, by)
    return by < 0 and bits(x) >> -by or (bits(x) << by) & ALL
end

function bit32.rshift(x, by)
    return bit32.lshift(x, -by)
end

function bit32.arshift(x, by)
    x = bits(x)
    if by < 0 or x < 0x80000000 then
        return bit32.rshift(x, by)
    end
    return by > 31 and ALL or (x >> by | ~(ALL >> by)) & ALL
end

function bit32.lrotate(x, by)
    x, by = bits(x), by % 32
    return (x << by | x >> (32 - by)) & ALL
end

function bit32.rrotate(x, by)
    return bit32.lrotate(x, -by)
end

function bit32.extract(x, first, width)
    local from, mask = field(first, width)
    return bits(x) >> from & mask
end

function bit32.replace(x, value, first, width)
    local from, mask = field(first, width)
    return bits(x) & ~(mask << from) & ALL | (bits(value) & mask) << from
end
