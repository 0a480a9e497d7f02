namespace Velmora.Tools;

public static class AutomaticRuns
{
    static readonly string[] Names = ["-autoplay", "-liveauto", "-persona", "-personas", "-quitafter", "-shotat"];

    /// <summary>The command line asks for a run that a program drives or ends.</summary>
    public static bool Asked => Names.Any(Switches.Has) || Probes.Asked().Any();
}
