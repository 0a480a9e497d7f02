namespace Velmora.Tools;

/// <summary>What a run of frames cost.</summary>
public sealed class FrameSample
{
    readonly FrameCounters counters = new();

    public Spread Frame { get; } = new();

    /// <summary>The main thread's work, without the wait for the display.</summary>
    public Spread Cpu { get; } = new();

    public Spread Gpu { get; } = new();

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
        Cpu.Add((FrameCost.Ms(FramePart.Whole) ?? 0) - (FrameCost.Ms(FramePart.Present) ?? 0));
        if (FrameTiming.Capture() is { GpuMs: > 0 and var gpu })
            Gpu.Add(gpu);
        foreach (var (name, value) in counters.All)
            Sums[name] = Sums.GetValueOrDefault(name) + value;
    }
}
