namespace Velmora.Tools;

/// <summary>The one place where players that the command line asks for are started.</summary>
public static class AutomaticRuns
{
    static readonly string[] Names = ["-autoplay", "-persona", "-personas", "-quitafter", "-shotat"];

    /// <summary>The command line asks for a run that a program drives or ends.</summary>
    public static bool Asked => Names.Any(Switches.Has) || Probes.Asked().Any();

    /// <summary>The flow is booted, and starts its first job right after this.</summary>
    public static void Start(GameFlow flow)
    {
    }
}
