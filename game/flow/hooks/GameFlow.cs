namespace Velmora.Flow;

/// <summary>What the services ask of the loop of customers and jobs. Nothing runs that loop yet, so there is no instance.</summary>
public sealed class GameFlow
{
    public DayCard dayCard = new(new Tweens());
    public Invoice bill = new(new Tweens());

    static GameFlow() => App.Stopped += () => Instance = null;

    public static GameFlow? Instance { get; internal set; }

    /// <summary>The flow plays by itself, so nothing waits for a tap.</summary>
    public static bool AutoRun => false;

    public int JobIndex { get; set; } = -1;

    /// <summary>A scene at the counter owns the screen.</summary>
    public bool Cinematic { get; set; }

    public bool Paused { get; set; }

    /// <summary>The bench is ready for the player's steps.</summary>
    public bool StepReady { get; set; }

    /// <summary>The style card is up.</summary>
    public bool StyleUp { get; set; }

    /// <summary>The counter's scene plays, or a customer's talk box is open.</summary>
    public bool Talking { get; set; }

    /// <summary>The shop, the album, another panel or the cheat row's picker is open.</summary>
    public bool OverlayOpen { get; set; }

    /// <summary>False from the launch until the day card's first frame has been shown.</summary>
    public bool CardOnScreen { get; set; } = true;
}
