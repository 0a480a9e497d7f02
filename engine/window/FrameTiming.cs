using System.Diagnostics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>What a shown frame cost, without the wait for the display. The card's share is 0 until it is known.</summary>
public readonly record struct FrameTiming(float CpuMs, float GpuMs)
{
    static FrameTiming? latest;
    static long beganAt;
    static int askedIn = int.MinValue;
    static uint query;
    static bool timing, answerDue;

    static FrameTiming() => App.Stopped += () => (latest, askedIn) = (null, int.MinValue);

    /// <summary>The last frame's; none without a window. The card is timed only while somebody asks every frame.</summary>
    public static FrameTiming? Capture()
    {
        askedIn = Clock.Frame;
        return latest;
    }

    internal static void FrameBegins() => beganAt = Stopwatch.GetTimestamp();

    internal static void DrawingBegins()
    {
        timing = askedIn == Clock.Frame && !answerDue;
        if (!timing)
            return;
        if (query == 0)
            query = Gpu.Gl.GenQuery();
        Gpu.Gl.BeginQuery(GLEnum.TimeElapsed, query);
    }

    internal static void DrawingEnds()
    {
        if (timing)
            Gpu.Gl.EndQuery(GLEnum.TimeElapsed);
        answerDue |= timing;
        float gpuMs = CardsAnswer() ?? latest?.GpuMs ?? 0;
        latest = new((float)Stopwatch.GetElapsedTime(beganAt).TotalMilliseconds, askedIn == Clock.Frame ? gpuMs : 0);
    }

    /// <summary>The card answers some frames later; waiting for it would spoil what is being measured.</summary>
    static float? CardsAnswer()
    {
        if (!answerDue)
            return null;
        Gpu.Gl.GetQueryObject(query, GLEnum.QueryResultAvailable, out int ready);
        if (ready == 0)
            return null;
        answerDue = false;
        Gpu.Gl.GetQueryObject(query, GLEnum.QueryResult, out ulong nanoseconds);
        return nanoseconds / 1e6f;
    }
}
