using System.Diagnostics;

namespace Engine;

/// <summary>Stretches of a frame whose time is taken; some lie within others.</summary>
public enum FramePart { Whole, Ticks, LateTicks, Drawing, Cameras, Shadows, Canvases, Present, Rest }

/// <summary>Where the time of the last whole frame went.</summary>
public static class FrameCost
{
    static readonly long[] running = new long[Enum.GetValues<FramePart>().Length];
    static readonly long[] last = new long[running.Length];

    static FrameCost() => App.Stopped += () =>
    {
        Array.Clear(running);
        Array.Clear(last);
    };

    /// <summary>None for a part that the frame didn't have.</summary>
    public static double? Ms(FramePart part) => last[(int)part] is > 0 and var ticks ? 1000.0 * ticks / Stopwatch.Frequency : null;

    /// <summary>Until it is disposed of.</summary>
    internal static Timed Time(FramePart part) => new(part, Stopwatch.GetTimestamp());

    internal static void NextFrame()
    {
        running.CopyTo(last, 0);
        Array.Clear(running);
    }

    internal readonly ref struct Timed(FramePart part, long began)
    {
        public void Dispose() => running[(int)part] += Stopwatch.GetTimestamp() - began;
    }
}
