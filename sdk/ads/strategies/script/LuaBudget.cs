using System.Diagnostics;
using System.Runtime.InteropServices;
using KeraLua;

namespace Tarvik.Ads;

/// <summary>
/// What a script may use in one call: instructions, time, memory. When one of them is spent, every further instruction ends in an error.
/// <para>No single instruction may take long either, so no text, list or stack can grow beyond <see cref="LargestBlock"/>.</para>
/// </summary>
sealed class LuaBudget
{
    public const int _MAX_INSTRUCTIONS = 500_000;

    // One that makes a table sort in again the keys that are worst for it takes 5 ms.
    const int InstructionsBetweenLooks = 4;
    const long Memory = 8 << 20;
    const long LargestBlock = 64 << 10;

    // Of the processor, so that a busy machine doesn't end an honest script.
    static readonly TimeSpan LongestCall = TimeSpan.FromMilliseconds(40);

    // The library's own way of raising an error. As a hook it is called without any frame of ours between, which an error must not cross.
    static readonly LuaHookFunction Raise = Marshal.GetDelegateForFunctionPointer<LuaHookFunction>(
        NativeLibrary.GetExport(NativeLibrary.Load("lua54", typeof(Lua).Assembly, null), "lua_error"));

    // Held for as long as the library may call them.
    public readonly LuaAlloc Allocate;
    readonly LuaHookFunction look;

    Call call;
    bool scripted;
    long used;

    public LuaBudget() => (Allocate, look) = (Resize, Look);

    public bool Spent => call.Spent;

    /// <summary>Steps that the host may still take for the script.</summary>
    public int Left => Math.Max(0, _MAX_INSTRUCTIONS - call.Instructions);

    /// <summary>Coroutines that come from this one are watched too.</summary>
    public void Watch(Lua lua) => lua.SetHook(look, LuaHookMask.Count, InstructionsBetweenLooks);

    /// <summary>Runs code of the script's with a fresh budget, and tells whether that was spent.</summary>
    public LuaStatus Run(Func<LuaStatus> script, out bool spent)
    {
        var before = (call, scripted);
        (call, scripted) = (Call.Begun(), true);
        try
        {
            return script();
        }
        finally
        {
            spent = call.Spent;
            (call, scripted) = before;
        }
    }

    /// <summary>Runs what the script has asked the host for. That may always have memory: to refuse it there would end the game.</summary>
    public int Host(Func<int> work)
    {
        bool before = scripted;
        scripted = false;
        try
        {
            return work();
        }
        finally
        {
            scripted = before;
        }
    }

    public void Spend(int steps)
    {
        call.Instructions += steps;
        call.Spent |= call.Instructions >= _MAX_INSTRUCTIONS || TookTooLong();
    }

    // The wall clock is quick to ask, and never behind. Only when it says that time is up is the thread's own asked.
    bool TookTooLong()
    {
        if (Stopwatch.GetElapsedTime(call.Since) < LongestCall - call.Used)
            return false;
        (call.Since, call.Used) = (Stopwatch.GetTimestamp(), ThreadTime.Now - call.Began);
        return call.Used >= LongestCall;
    }

    void Look(nint lua, nint where)
    {
        Spend(InstructionsBetweenLooks);
        if (call.Spent)
            Lua.FromIntPtr(lua).SetHook(Raise, LuaHookMask.Count, 1);
    }

    nint Resize(nint data, nint block, nuint oldSize, nuint newSize)
    {
        // For a new block, the old size tells its kind.
        long before = block == 0 ? 0 : (long)oldSize;
        long after = (long)newSize;
        if (after == 0)
        {
            Marshal.FreeHGlobal(block);
            used -= before;
            return 0;
        }
        if (scripted && after > before && (after > LargestBlock || used + after - before > Memory))
            return 0;
        used += after - before;
        return Marshal.ReAllocHGlobal(block, (nint)after);
    }

    struct Call
    {
        public int Instructions;
        public bool Spent;

        // The thread's time at the beginning, what of it was used when it was last asked, and the wall clock then.
        public TimeSpan Began, Used;
        public long Since;

        public static Call Begun() => new() { Began = ThreadTime.Now, Since = Stopwatch.GetTimestamp() };
    }
}
