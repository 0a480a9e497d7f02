using System.Buffers;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using KeraLua;

namespace Tarvik.Ads;

/// <summary>
/// A Lua of its own for one script, with no way to files, processes or more code. An error of Lua's must never cross a frame of ours: what
/// the host does here can't fail, and what it has to refuse, the Lua files beside this one raise.
/// </summary>
sealed class LuaSandbox : IDisposable
{
    // In their order. The last takes away what a script isn't offered.
    static readonly byte[][] Prelude = [.. new[] { "guard", "table", "string", "math", "bit32", "json", "dynamic", "globals" }.Select(Source)];

    // Bytes of a script that are compiled between two looks at the clock.
    const int Piece = 256;

    static readonly SearchValues<byte> PatternSigns = SearchValues.Create("^$*+?.([%-"u8);

    readonly LuaBudget budget = new();

    // The library calls them, which the collector can't see.
    readonly List<LuaFunction> functions = [];

    readonly int resume;

    public LuaSandbox()
    {
        Lua = new Lua(budget.Allocate, 0) { Encoding = Encoding.UTF8 };
        ForgetWeakTables();
        OpenLibraries();
        Lua.GetGlobal("coroutine");
        Lua.Get("resume");
        resume = Lua.Ref(LuaRegistry.Index);
        Lua.SetTop(0);

        Lua.NewTable();
        SetFunction("spent", PushSpent);
        SetFunction("scan", Scan);
        foreach (byte[] file in Prelude)
        {
            Lua.LoadBuffer(file, "=prelude");
            Lua.PushCopy(-2);
            if (Lua.PCall(1, 0, 0) != LuaStatus.OK)
                throw new InvalidOperationException(Lua.ToString(-1, false));
        }
        Lua.Pop(1);
        budget.Watch(Lua);
    }

    /// <summary>For the host's own work. Only the raw operations may be used: no others are sure to run no script and to raise nothing.</summary>
    public Lua Lua { get; }

    /// <summary>Gives the table on top a function of the host's, which tells how many values it pushed.</summary>
    public void SetFunction(string name, Func<Lua, int> function)
    {
        LuaFunction entry = caller => budget.Host(() =>
        {
            var lua = Lua.FromIntPtr(caller);
            try
            {
                return function(lua);
            }
            catch (Exception fault)
            {
                Log.Error($"[ads] the advert script's call of {name} failed", fault);
                lua.PushBoolean(false);
                return 1;
            }
        });
        functions.Add(entry);
        Lua.PushString(name);
        Lua.PushCFunction(entry);
        Lua.RawSet(-3);
    }

    /// <summary>
    /// Runs the function on top of the stack, with what <paramref name="arguments"/> pushes and counts. Its first result, or nil, takes its
    /// place; when there is an error, nothing does, and its text is given.
    /// </summary>
    public string? Run(Func<Lua, int>? arguments)
    {
        int place = Lua.GetTop();
        Lua.RawGetInteger(LuaRegistry.Index, resume);
        var thread = Lua.NewThread();
        Lua.PushCopy(place);
        Lua.XMove(thread, 1);
        int count = arguments?.Invoke(Lua) ?? 0;

        // Resumed by Lua itself and not from here: a coroutine that fails while it doesn't run has its error raised in this protected call.
        var status = budget.Run(() => Lua.PCall(count + 1, 2, 0), out bool spent);
        if (status == LuaStatus.OK && Lua.ToBoolean(-2))
        {
            Lua.Replace(place);
            Lua.SetTop(place);
            return null;
        }
        string error = spent ? TooLong : TextOfError();
        Lua.SetTop(place - 1);
        return error;
    }

    /// <summary>Leaves the function on the stack; or gives the error's text.</summary>
    public unsafe string? Compile(string code, string name)
    {
        byte[] text = Encoding.UTF8.GetBytes(code);
        int at = 0;
        fixed (byte* start = text)
        {
            nint first = (nint)start;
            // Compiling runs no instructions, and yet a short text can keep it busy for seconds. When the time is up, the text ends.
            nint Next(nint lua, nint data, ref nuint size)
            {
                budget.Spend(0);
                int from = at;
                at = budget.Spent ? at : Math.Min(at + Piece, text.Length);
                size = (nuint)(at - from);
                return first + from;
            }
            if (budget.Run(() => Lua.Load(Next, 0, $"={name}", "t"), out bool spent) == LuaStatus.OK && !spent)
                return null;
            string error = spent ? TooLong : TextOfError();
            Lua.Pop(1);
            return error;
        }
    }

    public void Dispose() => Lua.Dispose();

    static string TooLong => $"chạy quá {LuaBudget._MAX_INSTRUCTIONS} lệnh trong một lượt gọi (lặp vô hạn?) -> ngắt";

    static byte[] Source(string name)
    {
        using var stream = typeof(LuaSandbox).Assembly.GetManifestResourceStream($"{name}.lua")!;
        byte[] text = new byte[stream.Length];
        stream.ReadExactly(text);
        return text;
    }

    /// <summary>
    /// Weak keys that lead to one another keep a single clean-up busy for seconds, and nothing can interrupt it. The library knows the field
    /// that makes a table weak by its own copy of the name: with a random text there, no script can write it.
    /// </summary>
    unsafe void ForgetWeakTables()
    {
        Lua.PushString("__mode");
        byte* name = lua_tolstring(Lua.Handle, -1, out nuint length);
        RandomNumberGenerator.Fill(new Span<byte>(name, (int)length));
        Lua.Pop(1);
    }

    void OpenLibraries()
    {
        Lua.OpenBasicLibrary();
        Lua.OpenCoroutineLibrary();
        Lua.OpenTableLibrary();
        Lua.OpenStringLibrary();
        Lua.OpenUTF8Library();
        Lua.OpenMathLibrary();
        Lua.OpenOSLibrary();
    }

    string TextOfError() => Lua.Type(-1) == LuaType.String ? Lua.ToString(-1, false) : Lua.Type(-1).ToString();

    int PushSpent(Lua lua)
    {
        lua.PushBoolean(budget.Spent);
        return 1;
    }

    /// <summary>
    /// Text, pattern, first place, how to read the pattern, and an end that doesn't count. The pattern may be a plain text (1), have no anchors
    /// (2), or be a plain text when it has none of a pattern's signs (3).
    /// </summary>
    int Scan(Lua lua)
    {
        int from = (int)Math.Clamp(lua.ToInteger(3), 1, int.MaxValue) - 1;
        long mode = lua.ToInteger(4);
        int avoided = lua.IsNoneOrNil(5) ? -1 : (int)lua.ToInteger(5);
        var text = Text(lua, 1);
        var wanted = Text(lua, 2);
        bool plain = mode == 1 || (mode == 3 && wanted.IndexOfAny(PatternSigns) < 0);
        var pattern = new LuaPattern(text, wanted, budget.Left);
        lua.CheckStack(LuaPattern.MostCaptures + 2);
        try
        {
            var (start, end) = plain ? pattern.FindPlain(from) : pattern.Find(from, avoided, anchors: mode != 2);
            if (end < 0)
            {
                lua.PushNil();
                return 1;
            }
            lua.PushInteger(start + 1);
            lua.PushInteger(end);
            for (int i = 0; i < pattern.Captures; i++)
            {
                var (place, length) = pattern.Capture(i);
                if (length is { } known)
                    lua.PushBuffer(text.Slice(place, known).ToArray());
                else
                    lua.PushInteger(place + 1);
            }
            return pattern.Captures + 2;
        }
        catch (LuaPatternException fault)
        {
            lua.PushBoolean(false);
            lua.PushString(fault.Message);
            return 2;
        }
        finally
        {
            budget.Spend(pattern.Steps);
        }
    }

    /// <summary>The script's own memory, to be read while the text lies on the stack.</summary>
    static unsafe ReadOnlySpan<byte> Text(Lua lua, int index)
    {
        byte* start = lua_tolstring(lua.Handle, index, out nuint length);
        return new(start, (int)length);
    }

    [DllImport("lua54")]
    static extern unsafe byte* lua_tolstring(nint lua, int index, out nuint length);
}
