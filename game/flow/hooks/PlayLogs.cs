using Newtonsoft.Json.Linq;

namespace Velmora.Flow;

/// <summary>What is reported of each job. Nothing is yet.</summary>
public static class LevelLog
{
    /// <param name="job">From 1.</param>
    public static void Follow(int job) { }

    public static void Ready(JObject? kept, bool playerRun) { }

    public static void Start(Level? level) { }

    public static void Keep(JObject kept) { }

    public static void Won(Level level, int pay) { }

    public static void Left(string reason) { }

    public static void Pause() { }

    public static void Resync() { }
}

/// <summary>What is reported of how the device is turned. Nothing is yet.</summary>
public static class TurnLog
{
    public static void Tick(Level? level) { }
}

/// <summary>The game server's log of actions, sent after the login. There is no server yet.</summary>
public static class ActionLog
{
    public static void Send(string category, string step) { }
}
