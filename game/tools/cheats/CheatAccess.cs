namespace Velmora.Tools;

/// <summary>Whether this is a developer's installation. Nothing grants that yet.</summary>
public static class CheatAccess
{
    static CheatAccess() => App.Stopped += () => Granted = false;

    public static bool Granted { get; set; }
}
