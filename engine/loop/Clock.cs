using System.Diagnostics;

namespace Engine;

/// <summary>The game's clocks, in seconds. Work that is cut into slices of processor time asks a <see cref="Stopwatch"/> instead.</summary>
[Lasts(As.SetAtStart)]
public static class Clock
{
    /// <summary>After a stall, scaled time moves on by no more than this.</summary>
    const float LongestStep = 1f / 3;

    static readonly DateTime processStart = Process.GetCurrentProcess().StartTime.ToUniversalTime();
    static long startedAt = Stopwatch.GetTimestamp();
    static double skipped;

    /// <summary>Frames begun since the start; 0 during start-up.</summary>
    public static int Frame { get; private set; }

    public static float Scale { get; set; } = 1;
    public static float Delta { get; private set; }
    public static double Time { get; private set; }
    public static float UnscaledDelta { get; private set; }
    public static double UnscaledTime { get; private set; }

    /// <summary>
    /// When set, every frame lasts exactly this long, on all clocks: runs without a window are the same each time. Without it the clocks
    /// go on from where they are, at the pace of the wall clock.
    /// </summary>
    public static float? FixedStep
    {
        get;
        set
        {
            if (value == null)
                startedAt = Stopwatch.GetTimestamp() - (long)(UnscaledTime * Stopwatch.Frequency);
            field = value;
        }
    }

    /// <summary>Time since the start, read now and not at the frame's beginning. Any thread may ask.</summary>
    public static double Real => skipped + (FixedStep == null ? Stopwatch.GetElapsedTime(startedAt).TotalSeconds : UnscaledTime);

    /// <summary>By the wall clock, whatever <see cref="FixedStep"/> says.</summary>
    public static double SinceProcessStart => (DateTime.UtcNow - processStart).TotalSeconds;

    /// <summary>Lets real time pass without a frame.</summary>
    public static void Skip(double seconds) => skipped += seconds;

    internal static void Reset(float? fixedStep)
    {
        Frame = 0;
        Scale = 1;
        Delta = UnscaledDelta = 0;
        Time = UnscaledTime = skipped = 0;
        startedAt = Stopwatch.GetTimestamp();
        FixedStep = fixedStep;
    }

    internal static void Advance()
    {
        Frame++;
        UnscaledDelta = FixedStep ?? (float)Math.Max(0, Stopwatch.GetElapsedTime(startedAt).TotalSeconds - UnscaledTime);
        UnscaledTime += UnscaledDelta;
        Delta = (FixedStep ?? Math.Min(UnscaledDelta, LongestStep)) * Scale;
        Time += Delta;
    }
}
