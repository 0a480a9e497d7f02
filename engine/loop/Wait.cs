namespace Engine;

/// <summary>What a routine yields to wait for more than the next frame.</summary>
public sealed class Wait
{
    Wait(Func<bool> over) => Over = over;

    /// <summary>Goes on after this frame has been drawn.</summary>
    public static Wait EndOfFrame { get; } = new(() => true);

    internal Func<bool> Over { get; }

    /// <summary>Scaled seconds from now: they stand still while <see cref="Clock.Scale"/> is 0.</summary>
    public static Wait Seconds(double seconds)
    {
        double end = Clock.Time + seconds;
        return new(() => Clock.Time >= end);
    }

    public static Wait RealSeconds(double seconds)
    {
        double end = Clock.Real + seconds;
        return new(() => Clock.Real >= end);
    }

    public static Wait Until(Func<bool> condition) => new(condition);
}
