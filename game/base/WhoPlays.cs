namespace Velmora.Base;

/// <summary>Whether a person plays, with their own progress. Flow and tools say so; everybody else only asks.</summary>
public static class WhoPlays
{
    static WhoPlays() => App.Stopped += () => Fingertip = AutoRun = PersonaSweep = Tester = Staged = false;

    /// <summary>An automatic player drives the game.</summary>
    public static bool AutoRun { get; set; }

    /// <summary>The personas are playing, and want no comic.</summary>
    public static bool PersonaSweep { get; set; }

    /// <summary>A testers' pack runs.</summary>
    public static bool Tester { get; set; }

    /// <summary>Somebody else than the flow starts the jobs.</summary>
    public static bool Staged { get; set; }

    /// <summary>A program has begun to play this run by its fingers.</summary>
    public static bool Fingertip { get; set; }

    /// <summary>No person sits before the game now.</summary>
    public static bool Program => Fingertip || AutoRun || PersonaSweep;
}
