using System.Globalization;

namespace Velmora.Tools;

/// <summary>One figure of each frame of a stretch. A figure that this machine doesn't give leaves it empty, and reads "-".</summary>
public sealed class Samples
{
    readonly List<float> values = [];

    public int Count => values.Count;
    public float Sum => values.Sum();
    public float Worst => values.Count > 0 ? values.Max() : 0;

    public string Med => Text(At(0.5f), "0.00");
    public string P90 => Text(At(0.9f), "0.00");
    public string Max => Text(Worst);

    public void Add(float value) => values.Add(value);

    /// <summary>A missing figure is below 0.</summary>
    public void AddKnown(float value)
    {
        if (value >= 0)
            Add(value);
    }

    public int Above(float limit) => values.Count(value => value > limit);

    /// <summary>The value below which that share of the others lies: 0.5 is the median.</summary>
    public float At(float share) => values.Count > 0 ? values.Order().ElementAt(Math.Min(values.Count - 1, (int)(values.Count * share))) : 0;

    public string Text(float value, string format = "0.0") => values.Count > 0 ? value.ToString(format, CultureInfo.InvariantCulture) : "-";

    /// <summary>What the last frame cost the processor and the card, in ms; below 0 what nobody tells.</summary>
    public static (float cpu, float gpu) LastFrame()
    {
        if (FrameTiming.Capture() is { } cost)
            return (cost.CpuMs, cost.GpuMs > 0 ? cost.GpuMs : -1);
        // Without a window, frames are whole only while the wall clock runs.
        return (Clock.FixedStep == null && FrameSample.MainThreadMs is > 0 and var ms ? ms : -1, -1);
    }
}
