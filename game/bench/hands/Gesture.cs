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
}

/// <summary>What the fingers on the bench are doing. One finger owns it; each landing of an owner fills it anew.</summary>
public sealed class Gesture
{
    public Mode mode;

    /// <summary>The finger that owns it; -1 for none.</summary>
    public int id = -1;

    /// <summary>Once the finger moves: the loose part that it will drag, and the seated part that it will pull out.</summary>
    public Part? dragPart, takePart;

    /// <summary>Where the finger landed, and where it was handled last.</summary>
    public float sx, sy, lx, ly;

    /// <summary>When it landed, in milliseconds.</summary>
    public float t;

    /// <summary>The distance between the fingers and the zoom when a pinch began.</summary>
    public float pinchD = 1, pinchZ = 1;

    public Vector2 Start => new(sx, sy);

    public Vector2 Last
    {
        get => new(lx, ly);
        set => (lx, ly) = (value.X, value.Y);
    }
}

/// <summary>A screw that is being turned out by a held finger or by the screwdriver.</summary>
public sealed class Hold(Part p)
{
    public readonly Part p = p;

    /// <summary>Seconds for which it has turned.</summary>
    public float t;

    /// <summary>Milliseconds of the last tick, and of the finger's landing.</summary>
    public float at = Level.Now, since = Level.Now;

    /// <summary>The wait after the landing is over: the screw turns.</summary>
    public bool live;

    /// <summary>It takes a screw back out that was fitted already, which asks for a longer wait.</summary>
    public bool back;
}
