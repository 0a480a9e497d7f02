using KeraLua;

namespace Tarvik.Ads;

/// <summary>One running advert script: its functions are globals, or members of the object that it returned or named A.</summary>
public sealed class LuaScriptHost : IDisposable
{
    const string _OBJECT_NAME = "A";
    const string ChunkName = "sc_ad_monetize_lua_script";

    // The text is copied before any budget counts.
    const int LongestScript = 256 << 10;

    readonly LuaSandbox _script;
    int? _object;

    LuaScriptHost(LuaSandbox script) => _script = script;

    internal LuaSandbox Script => _script;
    public bool IsObjectMode => _object != null;

    Lua Lua => _script.Lua;

    /// <summary>Runs the script's body. None, and the error's text, when it fails.</summary>
    internal static LuaScriptHost? Create(string code, Action<LuaSandbox>? install, out string? error)
    {
        if (code.Length > LongestScript)
        {
            error = $"the script is longer than {LongestScript} characters";
            return null;
        }
        var host = new LuaScriptHost(new LuaSandbox());
        try
        {
            install?.Invoke(host._script);
            error = host.RunBody(code);
        }
        catch (Exception fault)
        {
            error = fault.Message;
        }
        if (error == null)
            return host;
        host.Dispose();
        return null;
    }

    public bool Has(string functionName)
    {
        bool found = Resolve(functionName);
        if (found)
            Lua.Pop(1);
        return found;
    }

    /// <summary>False when there is no such function, or it failed.</summary>
    /// <param name="arguments">Pushes them, and tells how many they are.</param>
    /// <param name="result">The first one: a boolean, number or text, none for nil, and for all else its <see cref="LuaType"/>.</param>
    internal bool Call(string functionName, Func<Lua, int>? arguments, out object? result)
    {
        result = null;
        if (!Resolve(functionName) || _script.Run(PushAll) != null)
            return false;
        result = Value(Lua);
        Lua.Pop(1);
        return true;

        int PushAll(Lua lua) => PushObject() + (arguments?.Invoke(lua) ?? 0);
    }

    public void Dispose() => _script.Dispose();

    static object? Value(Lua lua) => lua.Type(-1) switch
    {
        LuaType.Nil => null,
        LuaType.Boolean => lua.ToBoolean(-1),
        LuaType.Number => lua.IsInteger(-1) ? (object)lua.ToInteger(-1) : lua.ToNumber(-1),
        LuaType.String => lua.ToString(-1, false),
        var other => other,
    };

    string? RunBody(string code)
    {
        if ((_script.Compile(code, ChunkName) ?? _script.Run(null)) is { } error)
            return error;
        if (Lua.Type(-1) != LuaType.Table)
        {
            Lua.Pop(1);
            Lua.PushGlobalTable();
            Lua.Get(_OBJECT_NAME);
            Lua.Remove(-2);
        }
        if (Lua.Type(-1) == LuaType.Table)
            _object = Lua.Ref(LuaRegistry.Index);
        else
            Lua.Pop(1);
        return null;
    }

    int PushObject()
    {
        if (_object is not { } reference)
            return 0;
        Lua.RawGetInteger(LuaRegistry.Index, reference);
        return 1;
    }

    /// <summary>Leaves the function on the stack, when there is one.</summary>
    bool Resolve(string functionName)
    {
        if (PushObject() == 0)
            Lua.PushGlobalTable();
        Lua.Get(functionName);
        Lua.Remove(-2);
        if (Lua.Type(-1) == LuaType.Function && !Lua.IsCFunction(-1))
            return true;
        Lua.Pop(1);
        return false;
    }
}
