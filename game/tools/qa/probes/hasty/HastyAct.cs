namespace Velmora.Tools;

/// <summary>What a hand asks of the bench, and so what must come of it.</summary>
public enum Asks
{
    /// <summary>The part comes along, goes in, or goes to the repair bench, as far as the order of work allows.</summary>
    Part,

    /// <summary>The part comes along, or the player learns why not.</summary>
    Answer,

    /// <summary>What is on the stage turns with the hand.</summary>
    Turn,

    /// <summary>The device turns over.</summary>
    Flip,
    Zoom,
}

public enum Outcome
{
    /// <summary>Nothing has come of it yet.</summary>
    Open,
    Done,
    Answered,
    Lost,

    /// <summary>The hand went on to something else before anything could come of it.</summary>
    Replaced,
}

/// <summary>One act of a hand: what it meant, and what came of it.</summary>
/// <param name="kind">As the table names it.</param>
public sealed class HastyAct(string kind, Asks asks, Part? part)
{
    public readonly string kind = kind;
    public readonly Asks asks = asks;
    public readonly Part? part = part;

    /// <summary>The seat of the part, which a twin may take in its stead.</summary>
    public readonly Vector3 seat = part?.homePos ?? default;

    /// <summary>Seconds of the job at the press, and where it was made.</summary>
    public float at;
    public Vector2 point;

    /// <summary>What moved just then, and what the bench took a click there for.</summary>
    public string meanwhile = "", takenFor = "";

    /// <summary>An answer may also light up what is in the way.</summary>
    public List<Part> inTheWay = [];

    /// <summary>The button is down; the hand has finished.</summary>
    public bool pressed, over;

    /// <summary>The words that answer this kind of act were up at the press.</summary>
    public bool told;

    /// <summary>Seconds since all lies still, and since the press.</summary>
    public float calm, age;

    /// <summary>Degrees by which the device has turned since the press, but for what it turned by itself.</summary>
    public float turnedByHand;

    /// <summary>The zoom at the press.</summary>
    public float zoom;

    public Outcome outcome;

    /// <summary>All that was seen to come of it, in order.</summary>
    public readonly List<string> seen = [];

    public bool Pulls => kind.StartsWith("pull", StringComparison.Ordinal);

    public bool Clicks => kind.StartsWith("click", StringComparison.Ordinal);

    /// <summary>It brings a part to the device, so to pick that up is only the beginning.</summary>
    public bool Drops => kind.StartsWith("drop", StringComparison.Ordinal);

    public bool Open => outcome == Outcome.Open;

    public bool Means(Part other) => part != null && (other == part || (part.screw && other.screw && asks != Asks.Flip
        && Vector3.Distance(other.homePos, seat) < 0.001f));

    public override string ToString() =>
        $"{at,6:0.00} s  {kind,-18} {part?.Id ?? "",-12} ({point.X:0}, {point.Y:0}) {takenFor,-16} {string.Join("; ", seen.DefaultIfEmpty("nothing happened"))}"
            + (meanwhile == "" ? "" : $"   [meanwhile: {meanwhile}]");
}
