namespace Velmora.Base;

/// <summary>How a run treats sounds that workers are still making.</summary>
public static class Baking
{
    const int LaunchFrames = 3;

    static bool? waits, background;
    static int atWork;

    static Baking() => App.Stopped += () => (waits, background) = (null, null);

    /// <summary>Without a window the clock isn't the wall's: the game waits for a sound, so that every run is the same.</summary>
    public static bool Waits
    {
        get => waits ?? App.Headless;
        set => waits = value;
    }

    /// <summary>Some worker is still making sounds.</summary>
    public static bool Busy => Volatile.Read(ref atWork) > 0;

    /// <summary>Whether the music and the street are made at all. Without a window nobody would hear them.</summary>
    public static bool Background
    {
        get => background ?? !App.Headless;
        set => background = value;
    }

    /// <summary>Music and street keep several cores busy for seconds, so they let the launch have its first frames.</summary>
    public static bool BackgroundDue => Background && (Waits || Clock.Frame >= LaunchFrames);

    internal static void Begin() => Interlocked.Increment(ref atWork);

    internal static void End() => Interlocked.Decrement(ref atWork);
}
