/*
 * Holds LuaScriptHost to its limits and its language. Create runs a script's body and gives null
 * and an error text if that fails; Call runs one of its functions, gives false on failure and
 * leaves the host usable. Endless scripts are measured in processor time against Soon, so that
 * waiting for a busy machine doesn't count. The other tests compare answers, look for what a
 * script must not reach, and check how functions are found.
 */
using Tarvik.Ads;

namespace SdkTests;

public class LuaScriptTests
{
    /// <summary>Seconds of the processor; what is cut off takes a tenth of that.</summary>
    const double Soon = 1;

    /// <summary>
    /// Many rows catch the error that stops them and go on, so a cut-off that pcall can swallow is
    /// not enough. Others stay inside one library call, where counting Lua instructions sees
    /// nothing: string.rep('', 1e15) needs no memory but 1e15 rounds, and an empty table can claim
    /// 1 &lt;&lt; 40 items through __len. The JSON row builds 60 small tables, each holding the
    /// last one twice, which written out is 2^60 copies of the innermost.
    /// </summary>
    [Theory]
    [InlineData("an endless loop", "while true do end")]
    [InlineData("caught", "while true do pcall(function() while true do end end) end")]
    [InlineData("caught with a handler", "xpcall(function() while true do end end, function() while true do end end) while true do end")]
    [InlineData("in a coroutine", "coroutine.wrap(function() while true do end end)()")]
    [InlineData("in ever more coroutines", "local function f() while true do pcall(coroutine.wrap(f)) end end f()")]
    [InlineData("in a metamethod", "local t = setmetatable({}, { __index = function() while true do end end }) while true do pcall(tostring, t.x) end")]
    [InlineData("in a metamethod that a library calls", "tostring(setmetatable({}, { __tostring = function() while true do end end }))")]
    [InlineData("in what closes a variable", """
        local forever = setmetatable({}, { __close = function() while true do end end })
        pcall(function() local x <close> = forever while true do end end)
        """)]
    [InlineData("in a coroutine's last breath", """
        local forever = setmetatable({}, { __close = function() while true do end end })
        local co = coroutine.create(function() local x <close> = forever while true do end end)
        pcall(coroutine.resume, co) coroutine.close(co)
        """)]
    [InlineData("a text that grows", "local s = 'x' while true do s = s .. s end")]
    [InlineData("a long text at once", "while true do pcall(string.rep, 'x', 1e9) end")]
    [InlineData("an empty text without end", "while true do string.rep('', 1e15) end")]
    [InlineData("a table that grows", "local t = {} while true do t[#t + 1] = {} end")]
    [InlineData("tables in tables", "local t = {} while true do local u = { t } for i = 1, 3000 do u[i] = {} end t = { t, u } end")]
    [InlineData("a full memory that is filled again and again", """
        local t = {} for i = 1, 40 do t[i] = {} for j = 1, 2000 do t[i][j] = {} end end
        while true do string.rep('x', 60000) end
        """)]
    [InlineData("a dead coroutine in a full memory", """
        local dead = coroutine.create(error) coroutine.resume(dead)
        local t, n = {}, 0 while true do n = n + 1 t[n % 4000 + 1] = { t[n % 4000 + 1], n } if n % 100 == 0 then coroutine.resume(dead) end end
        """)]
    [InlineData("deep recursion", "local function f() return 1 + f() end f()")]
    [InlineData("deep recursion through a library", "local function f() return pcall(f) end while true do f() end")]
    [InlineData("a pattern that backtracks", "string.find(string.rep('a', 60000), '.-.-.-.-b')")]
    [InlineData("a replacement that backtracks", "while true do pcall(string.gsub, string.rep('a', 30), string.rep('a?', 30) .. string.rep('a', 30), '') end")]
    [InlineData("a plain search", "while true do string.find(string.rep('a', 60000), string.rep('a', 30000) .. 'b', 1, true) end")]
    [InlineData("a list of any length", "table.concat(setmetatable({}, { __index = tostring, __len = function() return 1 << 40 end }))")]
    [InlineData("an insertion into it", "table.insert(setmetatable({}, { __len = function() return 1 << 40 end }), 1, 1)")]
    [InlineData("sorting it", "table.sort(setmetatable({}, { __index = rawlen, __len = function() return 1 << 30 end }))")]
    [InlineData("slow comparisons", "local a, b = string.rep('\\0', 60000) .. 'a', string.rep('\\0', 60000) .. 'a' while true do if a < b then end end")]
    [InlineData("slow conversions", "local s = string.rep('x', 60000) while true do s:upper() end")]
    [InlineData("clean-up on demand", "local t = {} for i = 1, 4000 do t[i] = {} end while true do collectgarbage() collectgarbage('step') end")]
    [InlineData("long dates", "while true do os.date(string.rep('%c', 100)) end")]
    [InlineData("a JSON that unfolds", "local t = {} for i = 1, 60 do t = { t, t } end json.serialize(t)")]
    public void WhatNeverEndsIsCutOff(string kind, string code) => Rig.Run(() =>
    {
        // As the body, and as a function that is called later.
        string hook = $"function Hook() {code} end function Fine() return 'fine' end";
        // The time covers both runs, as the body and as Hook, together with the call of Fine.
        var began = ThreadTime.Now;
        Assert.Null(LuaScriptHost.Create(code, null, out string? error));
        Assert.False(string.IsNullOrEmpty(error), kind);

        using var host = LuaScriptHost.Create(hook, null, out _)!;
        Assert.False(host.Call("Hook", null, out _));
        // A cut-off ends only the call it happened in; the next function has to run as if nothing
        // had been.
        Assert.True(host.Call("Fine", null, out object? answer));
        Assert.Equal("fine", answer);
        Assert.InRange((ThreadTime.Now - began).TotalSeconds, 0, Soon);
    });

    /// <summary>
    /// Each script first builds something costly in allowed steps, then Hook makes the host pay for
    /// it. In the first, 15 sets of 2048 keys form one ring of 30720 links, since j * 1229 + 1
    /// modulo 2048 visits all places before it repeats. Link then drops the key lists, so
    /// everything hangs on the single key in first.
    /// </summary>
    [Fact]
    public void WhatKeepsOneInstructionBusyIsCutOffToo() => Rig.Run(() =>
    {
        // A chain of weak keys, of which each clean-up would find one link at a time. It takes more than one call to build.
        IsQuick("""
            local keys, weak, first = {}, {}
            function Make()
                weak[#weak + 1] = setmetatable({}, { __mode = 'k' })
                local new = {}
                for i = 0, 2047 do new[i] = {} end
                keys[#keys + 1] = new
                return #keys == 15
            end
            function Link()
                for i = 1, #keys do
                    local from, to, links = keys[i], keys[i % #keys + 1], weak[i]
                    for j = 0, 2047 do links[from[j]] = to[(j * 1229 + 1) % 2048] end
                end
                first, keys = keys[1][0], nil
            end
            function Hook() while true do string.rep('x', 60000) end end
            """);

        // The largest table there can be, full of keys that all want the same place. It makes room for each new one.
        Assert.Null(LuaScriptHost.Create("local t = {} for i = 1, 2049 do t[-i] = i end", null, out _));
        // With 2048 places Lua sorts whole numbers by their remainder modulo 2047, and these keys
        // are all multiples of it, so they collide. Make adds 200 a call and is done at the
        // eleventh. Hook takes out the first key and puts in the one after the last, then swaps
        // them back, so the table stays full without passing 2048. The odd piece with quoted
        // braces writes a plain empty table, as single braces here belong to C#.
        IsQuick($"""
            local t, n, base = {"{}"}, 0, (1 << 40) // 2047 * 2047
            function Make()
                for i = 1, 200 do if n < 2048 then n = n + 1 t[n * 2047 + base] = 1 end end
                return n == 2048
            end
            function Link() end
            function Hook()
                local t, a, b = t, base + 2047, base + 2049 * 2047
                while true do {Repeat("t[a] = nil t[b] = 1 t[b] = nil t[a] = 1 ", 50)} end
            end
            """);

        // Each "x" is looked for among the names of all functions round it.
        string names = string.Join(",", Enumerable.Range(0, 150).Select(i => $"v{i}"));
        // The cost lies in compiling, before any of the script runs. Each of the 180 nested
        // functions holds the 150 names, as the table z uses them all. The innermost code mentions
        // x 7 * 7000 * 2 = 98000 times, and as it is declared nowhere, each search goes out
        // through every level: some 2.6 billion comparisons if nothing stops it.
        string nested = $"local {names} {Repeat("local function f() ", 180)} local z = {{ {names} }} "
            + $"{Repeat($"z = function() {Repeat("x=x ", 7000)} end ", 7)} {Repeat("end ", 180)}";
        Time(() => Assert.Null(LuaScriptHost.Create(nested, null, out _)));

        static string Repeat(string text, int times) => string.Concat(Enumerable.Repeat(text, times));

        // Make is called until it returns true, at most 20 times, because one call isn't allowed
        // enough work for the whole structure. Only Hook is timed.
        static void IsQuick(string code)
        {
            using var host = LuaScriptHost.Create(code, null, out _)!;
            object? made = false;
            for (int i = 0; i < 20 && made is false; i++)
                Assert.True(host.Call("Make", null, out made));
            // Without this, a structure left half built would let Hook pass without testing
            // anything.
            Assert.Equal(true, made);
            Assert.True(host.Call("Link", null, out _));
            Time(() => Assert.False(host.Call("Hook", null, out _)));
        }

        static void Time(Action action)
        {
            var began = ThreadTime.Now;
            action();
            Assert.InRange((ThreadTime.Now - began).TotalSeconds, 0, Soon);
        }
    });

    /// <summary>
    /// Expected texts are the results joined by spaces, so "5 11 quick" is start, end and capture.
    /// A start of -5 in 'hello world' is position 7, and the next o is at 8. The bit32 functions
    /// work on 32 bits without a sign, so -1 becomes 4294967295, and extracting 8 bits from bit 4
    /// of 0xABCD gives 0xBC, 188. A JSON error counts from 1: '[1,' ends after 3 characters, so the
    /// value is missing at 4.
    /// </summary>
    [Theory]
    // Patterns.
    [InlineData("('THE (quick) fox'):find('%((%a+)%)')", "5 11 quick")]
    [InlineData("('a.b'):find('.', 2, true)", "2 2")]
    [InlineData("('f(x)'):find(')')", "4 4")]
    [InlineData("('hello world'):find('o', -5)", "8 8")]
    [InlineData("('abc'):find('', 10)", "nil")]
    [InlineData("('abcb'):find('b', 2.5), (pcall(string.find, 'abc', 'b', 0 / 0))", "2 false")]
    [InlineData("('key = value'):match('^(%w+)%s*=%s*(%w+)$')", "key value")]
    [InlineData("('  trim '):match('^%s*(.-)%s*$')", "trim")]
    [InlineData("('f(a(b)c)d'):match('%b()')", "(a(b)c)")]
    [InlineData("('THE (quick) fox'):find('%f[%a]%a+%f[%A]', 5)", "6 10")]
    [InlineData("('say \"hi\" now'):match('([\"\\'])(.-)%1')", "\" hi")]
    [InlineData("('0x1F-'):match('^0[xX]([%x]+)[^%w]$')", "1F")]
    [InlineData("('a]b'):match('[]]')", "]")]
    [InlineData("('hello'):match('()ll()')", "3 5")]
    [InlineData("('abc'):gsub('', '-')", "-a-b-c- 4")]
    [InlineData("('hello world'):gsub('o', '0', 1)", "hell0 world 1")]
    [InlineData("('hello world'):gsub('(%w+) (%w+)', '%2 %1 %0 %%')", "world hello hello world % 1")]
    [InlineData("('$name is $age'):gsub('%$(%w+)', { name = 'Li', age = 9 })", "Li is 9 2")]
    [InlineData("('abc'):gsub('%w', function(c) if c ~= 'b' then return c:upper() end end)", "AbC 3")]
    [InlineData("('aaa'):gsub('^a', 'b')", "baa 1")]
    [InlineData("(function() local t = {} for k, v in ('a=1, b=2'):gmatch('(%w+)=(%w+)') do t[#t + 1] = k .. v end return table.concat(t, ' ') end)()", "a1 b2")]
    [InlineData("(function() local n = 0 for w in ('5,10,,20'):gmatch('[^,]*') do n = n + 1 end return n end)()", "4")]
    [InlineData("select(2, pcall(string.find, 'a', '[a')):match('malformed.*')", "malformed pattern (missing ']')")]
    [InlineData("select(2, pcall(string.match, {}, 'a')):match('bad.*')", "bad argument #1 to 'match' (string expected, got table)")]
    // Lists.
    [InlineData("(function() local t = { 5, 2, 8, 1, 9, 2 } table.sort(t) return table.concat(t, ',') end)()", "1,2,2,5,8,9")]
    [InlineData("(function() local t = { 'bb', 'a', 'ccc' } table.sort(t, function(a, b) return #a > #b end) return table.concat(t, ',', 2) end)()", "bb,a")]
    [InlineData("(function() local t = { 1, 2, 3 } table.insert(t, 1, 0) table.insert(t, 4) return table.remove(t, 2), table.remove(t), table.concat(t) end)()", "1 4 023")]
    [InlineData("table.remove({})", "nil")]
    [InlineData("table.unpack({ 1, 2, 3 }, 2)", "2 3")]
    [InlineData("table.pack(1, nil, 3).n", "3")]
    // What this Lua doesn't bring along.
    [InlineData("bit32.band(0xFF, 0x0F), bit32.bor(1, 2), bit32.bxor(3, 1), bit32.bnot(0), bit32.btest(1, 2)", "15 3 2 4294967295 false")]
    [InlineData("bit32.lshift(1, 31), bit32.rshift(256, 4), bit32.arshift(0x80000000, 4), bit32.lrotate(0x80000001, 1)", "2147483648 16 4160749568 3")]
    [InlineData("bit32.extract(0xABCD, 4, 8), bit32.replace(0, 5, 4, 4), bit32.band(-1)", "188 80 4294967295")]
    [InlineData("math.pow(2, 10), math.log10(1000), math.ldexp(0.5, 3)", "1024.0 3.0 4.0")]
    [InlineData("json.serialize({ 1, 'a\"b', true, json.null() }), json.serialize({ x = { y = 1.5 } }), json.serialize({})", """[1,"a\u0022b",true,null] {"x":{"y":1.5}} []""")]
    [InlineData("json.parse(' { \"a\" : [ 1, 2.5e1, \"\\\\u00e9\\\\n\" ], \"b\": null } ').a[2], json.isnull(json.parse('{\"b\":null}').b), json.parse('\"\\\\ud83d\\\\ude00\"')", "25.0 true 😀")]
    [InlineData("pcall(json.parse, '[1,')", "false JSON: no value at 4")]
    [InlineData("dynamic.eval('math.pi > 3 and (1 + 2) * #\"abc\"'), dynamic.eval(dynamic.prepare('_VERSION'))", "9 Lua 5.4")]
    [InlineData("select(2, pcall(dynamic.eval, 'tostring(1)')):match('a .*')", "a dynamic expression can't do this: (")]
    [InlineData("select(2, pcall(dynamic.eval, '(function() end)')):match('a .*')", "a dynamic expression can't do this: function")]
    // Errors and coroutines.
    [InlineData("pcall(error, { 1 }) == false, select(2, pcall(error, 'x', 0)), xpcall(error, function(e) return e .. '!' end, 'y')", "true x false y!")]
    [InlineData("(function() local f = coroutine.wrap(function(a) local b = coroutine.yield(a + 1) return b * 2 end) return f(1), f(5) end)()", "2 10")]
    [InlineData("pcall(coroutine.wrap(function() error('inside', 0) end))", "false inside")]
    [InlineData("type(os.time()), type(os.clock()), os.date('!%Y', 0), os.difftime(5, 3)", "number number 1970 2.0")]
    public void TheScriptsLanguageIsWhole(string expression, string expected) => Rig.Run(() =>
    {
        // table.pack keeps the number of results in n, which still holds when some are nil, where
        // # would not be reliable. Each value goes through tostring, since table.concat refuses
        // nil and booleans.
        string code = $"""
            function Hook()
                local values = table.pack({expression})
                for i = 1, values.n do values[i] = tostring(values[i]) end
                return table.concat(values, ' ')
            end
            """;
        using var host = LuaScriptHost.Create(code, null, out string? error);
        Assert.Null(error);
        Assert.True(host!.Call("Hook", null, out object? answer));
        Assert.Equal(expected, answer);
    });

    /// <summary>
    /// The script itself asserts that a name is nil, so a host that comes into being is the proof.
    /// </summary>
    [Fact]
    public void NothingLeadsOutOfTheSandbox() => Rig.Run(() =>
    {
        string[] missing =
        [
            "io", "debug", "package", "require", "load", "loadstring", "loadfile", "dofile", "string.dump", "os.execute", "os.exit", "os.getenv",
            "os.remove", "os.rename", "os.tmpname", "os.setlocale", "coroutine.close",
        ];
        foreach (string name in missing)
        {
            using var host = LuaScriptHost.Create($"assert({name} == nil)", null, out string? error);
            Assert.True(host != null, $"{name}: {error}");
        }
        // The first text opens like precompiled Lua, and only source is accepted. A __gc function
        // would run at a clean-up, outside the script's own flow, so setting one is an error. The
        // last raises nil, which must still give an error text that isn't empty.
        string[] refused = ["\u001bLua", "io.open('/etc/passwd')", "setmetatable({}, { __gc = print })", "return return", "error()"];
        foreach (string code in refused)
        {
            Assert.Null(LuaScriptHost.Create(code, null, out string? error));
            Assert.False(string.IsNullOrEmpty(error));
        }
    });

    /// <summary>
    /// Functions are looked for in the table that the body returns, else in the global table A,
    /// else among the globals. So a returned 5 leaves A in charge, while a returned table goes
    /// before it. Whole numbers come back as long and others as double, only the first result
    /// counts, and a yield ends the call with the yielded value as its answer.
    /// </summary>
    [Fact]
    public void FunctionsAreGlobalsOrMembersOfTheScriptsObject() => Rig.Run(() =>
    {
        (string Code, bool Object, object? Answer)[] cases =
        [
            ("function Hook(x) return x end", false, "arg"),
            ("A = {} function A:Hook(x) return self == A and x end return 5", true, "arg"),
            ("A = { Hook = function() return 'A' end } return { Hook = function(self, x) return 'returned ' .. x end }", true, "returned arg"),
            ("function Hook() return 1 end", false, 1L),
            ("function Hook() return 1.5, 2 end", false, 1.5),
            ("function Hook() return coroutine.yield('yielded') end", false, "yielded"),
            ("function Hook() end", false, null),
        ];
        foreach (var (code, isObject, answer) in cases)
        {
            using var host = LuaScriptHost.Create(code, null, out _)!;
            Assert.Equal(isObject, host.IsObjectMode);
            // The callback pushes the arguments and returns how many. The object isn't among them:
            // the host passes it first by itself, as the check of self against A shows.
            Assert.True(host.Call("Hook", lua =>
            {
                lua.PushString("arg");
                return 1;
            }, out object? result));
            Assert.Equal(answer, result);
        }

        // Only functions written in the script count as present, so neither a number nor the
        // built-in math.sin does. An error inside a function and a missing function both make Call
        // return false rather than throw.
        using var odd = LuaScriptHost.Create("Number, Native = 5, math.sin count = 0 function Bad() count = count + 1 error('x') end", null, out _)!;
        Assert.Equal((false, false, false, true), (odd.Has("Number"), odd.Has("Native"), odd.Has("Missing"), odd.Has("Bad")));
        Assert.False(odd.Call("Bad", null, out _));
        Assert.False(odd.Call("Missing", null, out _));
    });
}
