namespace Velmora.Flow;

/// <summary>What the services ask of the loop of customers and jobs. Nothing runs that loop yet, so there is no instance.</summary>
public sealed class GameFlow
{
    public DayCard dayCard = new();

    static GameFlow() => App.Stopped += () => Instance = null;

    public static GameFlow? Instance { get; internal set; }

    /// <summary>The flow plays by itself, so nothing waits for a tap.</summary>
    public static bool AutoRun => false;

    public int JobIndex { get; set; } = -1;

    /// <summary>A scene at the counter owns the screen.</summary>
    public bool Cinematic { get; set; }

    /// <summary>False from the launch until the day card's first frame has been shown.</summary>
    public bool CardOnScreen { get; set; } = true;
}

/// <summary>The card that covers the screen between two jobs.</summary>
public sealed class DayCard
{
    public bool Up { get; set; }
    public bool Held { get; set; }
    public bool Dropping { get; set; }
}
