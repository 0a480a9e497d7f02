namespace Velmora.Bench;

public enum Mode
{
    None,

    /// <summary>The finger is down, and it isn't clear yet what it wants.</summary>
    Pending,
    Rotate,
    Pinch,

    /// <summary>A part follows the finger.</summary>
    Drag,

    /// <summary>The finger rests on a screw.</summary>
    Hold,

    /// <summary>The screwdriver follows the finger.</summary>
    Driver,

    /// <summary>The device leans after a mouse that pulls in vain.</summary>
    Lean,
}

/// <summary>What a finger has landed on.</summary>
public enum Touched
{
    Nothing,

    /// <summary>A screw that is free to turn.</summary>
    Screw,

    /// <summary>An open hole; the part is the screw that belongs there.</summary>
    Hole,

    /// <summary>The dish, while its screws go back in.</summary>
    Dish,

    /// <summary>A part in the device.</summary>
    Seated,

    /// <summary>A part on the mat.</summary>
    Loose,

    /// <summary>The part on the repair bench.</summary>
    OnBench,

    /// <summary>The screwdriver.</summary>
    Driver,

    /// <summary>A thing on the desk that is no part of the job.</summary>
    Desk,
}

/// <summary>What a press means. That is decided once, as the finger lands.</summary>
/// <param name="beside">The part that the finger is really on, if it means the screw next to that.</param>
public readonly record struct Aim(Touched on, Part? part = null, Part? beside = null);

/// <summary>What the fingers on the bench are doing. One finger owns it; each landing of an owner begins a new one.</summary>
public sealed class Gesture
{
    public Mode mode;

    /// <summary>The finger that owns it; -1 for none.</summary>
    public int id = -1;

    public Aim aim;

    public Taker taker;

    /// <summary>The way in which the device was to be turned as the finger landed; zero for any.</summary>
    public Vector2? turnAsked;

    /// <summary>What it rests on has said already why it doesn't come.</summary>
    public bool answered;

    /// <summary>Where the finger landed, and where it was handled last.</summary>
    public Vector2 Start { get; set; }
    public Vector2 Last { get; set; }

    /// <summary>How far from its start it has been.</summary>
    public float strayed;

    /// <summary>A screw behind what it landed on, which glowed through as the answer.</summary>
    public Part? glowed;

    /// <summary>It landed while the device was still turning by itself.</summary>
    public bool early;

    /// <summary>When it landed, in milliseconds.</summary>
    public double t;

    /// <summary>The distance between the fingers and the zoom when a pinch began.</summary>
    public float pinchD = 1, pinchZ = 1;

    public void StrayTo(Vector2 at) => strayed = MathF.Max(strayed, Vector2.Distance(Start, at));
}

/// <summary>A screw that is being turned out by a held finger or by the screwdriver.</summary>
public sealed class Hold(Part p)
{
    public readonly Part p = p;

    /// <summary>Seconds for which it has turned.</summary>
    public float t;

    /// <summary>Milliseconds of the last tick, and of the finger's landing.</summary>
    public double at = Level.Now, since = Level.Now;

    /// <summary>The wait after the landing is over: the screw turns.</summary>
    public bool live;

    /// <summary>It takes a screw back out that was fitted already, which asks for a longer wait.</summary>
    public bool back;
}
