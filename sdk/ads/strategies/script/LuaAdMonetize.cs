namespace Tarvik.Ads;

/// <summary>
/// The server's advert script: where one came in time and has units to load, it steers the loading of full-screen adverts in this run, in
/// the ladders' place. All but <see cref="Post"/>, <see cref="ApplyScript"/> and <see cref="OnBidFloorsChanged"/> is for the main thread.
/// </summary>
public static partial class LuaAdMonetize
{
    public static string? ScriptId => null;

    /// <summary>A script runs.</summary>
    public static bool IsRunning => false;

    /// <summary>The server has answered with a script, or with none, in this run.</summary>
    public static bool HasResponded => false;

    /// <summary>The script steers the loads of this run.</summary>
    public static bool IsLuaMode => false;

    /// <summary>It is settled whether the script or the ladders steer this run.</summary>
    public static bool IsModeLocked => false;

    public static void Bootstrap()
    {
    }

    /// <summary>From any thread: done on the main thread, in a later frame.</summary>
    public static void Post(Action? action)
    {
    }

    /// <summary>A script from the server, from any thread. A blank one switches the script off.</summary>
    public static void ApplyScript(string? luaScript, string? md5, string? scriptId)
    {
    }

    /// <summary>After new rows were stored, of either version. From any thread.</summary>
    public static void OnBidFloorsChanged()
    {
    }

    /// <summary>Settles, once a run, whether the script steers it. The mediation asks when it starts.</summary>
    public static bool LockMode() => false;

    /// <summary>The units that the mediation declares at its start. Others aren't loaded later.</summary>
    public static string[] MaxAdUnitIds() => [];

    public static bool IsMaxDeclaredAtInit(string? adUnitId) => true;

    public static bool HasLuaAdUnits() => false;

    /// <summary>The mediation has started, with the script steering.</summary>
    public static void OnMaxSdkInitialized()
    {
    }
}
