namespace Velmora.Flow;

/// <summary>The game server's log of actions, sent after the login. There is no server yet.</summary>
public static class ActionLog
{
    public static void Send(string category, string step) { }
}
