namespace Velmora.Bench;

/// <summary>A hint that the player asked for with the button. Times are the job's.</summary>
public sealed class BtnHint(Part p, HintKind kind, float at)
{
    public readonly Part p = p;
    public readonly HintKind kind = kind;
    public readonly float at = at;
    public float sweepAt = at + 0.15f;

    /// <summary>In the seat of a part that is to go back.</summary>
    public Node? ghost;
}
