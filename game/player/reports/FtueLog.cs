using Tarvik.Services;

namespace Velmora.Player;

/// <summary>The record of what a player does for the first time in their first ten jobs. Each step is sent once.</summary>
public static class FtueLog
{
    /// <summary>By index.</summary>
    public const int LastJob = 9;

    /// <summary>Whether a person plays one of those jobs; the flow knows.</summary>
    public static Func<bool>? Due;

    static FtueLog() => App.Stopped += () => Due = null;

    public static void Step(string msg)
    {
        if (Due?.Invoke() != true || Save.Data.ftue.Contains(msg))
            return;
        Save.Data.ftue.Add(msg);
        Save.Write();
        Log.Info("[ftue] " + msg);
        try
        {
            new CSActionLog("FTUE", msg).Send();
        }
        catch (Exception fault)
        {
            Log.Warn("[ftue] log: " + fault.Message);
        }
    }
}
