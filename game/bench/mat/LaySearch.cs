namespace Velmora.Bench;

/// <summary>Where a search that runs in steps leaves its answer.</summary>
public sealed class LayHold
{
    public Spot? s;

    /// <summary>The stage of the search that found it.</summary>
    public string stage = "";

    /// <summary>Where the parts that are still to come would then lie.</summary>
    public MatPlan? plan;
}

/// <summary>The search for a part's place that runs, a slice a frame, while the part comes out.</summary>
public sealed class LaySearch(Part p, LayHold res, IEnumerator<bool> it, int key)
{
    public readonly Part p = p;
    public readonly LayHold res = res;
    public readonly IEnumerator<bool> it = it;

    /// <summary>The state of the mat for which its answer holds.</summary>
    public readonly int key = key;

    public bool done;

    /// <summary>How many frames have advanced it, the last of them, and the time that they spent.</summary>
    public int frames, lastFrame = -1;
    public double ms;
}
