using Tarvik.Services;

namespace Velmora.Flow;

/// <summary>The record of what a player does for the first time in their first ten jobs. Each step is sent once.</summary>
public static class FtueLog
{
    const int LastJob = 9;

    public static void Step(string msg)
    {
        if (GameFlow.Instance is not { PlayerRun: true, JobIndex: <= LastJob } || Save.Data.ftue.Contains(msg))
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
