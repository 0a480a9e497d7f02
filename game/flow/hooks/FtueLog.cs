namespace Velmora.Flow;

/// <summary>The record of what a player does for the first time. Nothing is recorded yet.</summary>
public static class FtueLog
{
    public static void Step(string step) { }
}
