namespace Velmora.Bench;

/// <summary>What the search for a part's place has found.</summary>
/// <param name="s">Null when there is none.</param>
/// <param name="plan">Where the parts that are still to come would then lie.</param>
public sealed record LayHold(Spot? s, MatPlan? plan);

/// <summary>The search for a part's place that runs, a slice a frame, while the part comes out.</summary>
public sealed class LaySearch(Part p, Search<LayHold> it, int key)
{
    public readonly Part p = p;
    public readonly Search<LayHold> it = it;

    /// <summary>The state of the mat for which its answer holds.</summary>
    public readonly int key = key;

    /// <summary>How many frames have advanced it, the last of them, and the time that they spent.</summary>
    public int frames, lastFrame = -1;
    public double ms;

    public bool done => it.Done;

    public LayHold? res => it.Found;
}
