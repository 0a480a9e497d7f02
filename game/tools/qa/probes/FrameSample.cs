namespace Velmora.Tools;

/// <summary>What a run of frames cost.</summary>
public sealed class FrameSample
{
    readonly FrameCounters counters = new();

    public Samples Frame { get; } = new();

    /// <summary>The main thread's work, without the wait for the display.</summary>
    public Samples Cpu { get; } = new();

    public Samples Gpu { get; } = new();

    /// <summary>Of the last frame.</summary>
    public static float MainThreadMs => (float)((FrameCost.Ms(FramePart.Whole) ?? 0) - (FrameCost.Ms(FramePart.Present) ?? 0));

    /// <summary>Of each counter, over all frames.</summary>
    public Dictionary<string, double> Sums { get; } = [];
    public int Frames { get; private set; }

    /// <summary>Of one counter, a frame; none where it isn't counted.</summary>
    public double? Mean(string counter) => Sums.TryGetValue(counter, out double sum) ? sum / Frames : null;

    /// <summary>Once a frame: takes the one before.</summary>
    public void Take()
    {
        counters.Sample();
        Frames++;
        Frame.Add(1000 * Clock.UnscaledDelta);
        Cpu.Add(MainThreadMs);
        Gpu.AddKnown(Samples.LastFrame().gpu);
        foreach (var (name, value) in counters.All)
            Sums[name] = Sums.GetValueOrDefault(name) + value;
    }
}
