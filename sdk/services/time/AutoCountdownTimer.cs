using System.Collections;

namespace Tarvik.Services;

/// <summary>Counts down in days while at least <paramref name="minDays"/> are left, then in hours, minutes and seconds likewise.</summary>
public sealed class AutoCountdownTimer(int minDays, int minHours, int minMinutes)
{
    const int SecondsInMinute = 60;

    Routine? running;

    /// <summary>The step in seconds for the time that is left; 0 when none is.</summary>
    public int GetCycle(long seconds)
    {
        if (seconds < 1)
            return 0;
        if (seconds / TimeUtils.SecondsInDay >= minDays)
            return TimeUtils.SecondsInDay;
        if (seconds / TimeUtils.SecondsInHour >= minHours)
            return TimeUtils.SecondsInHour;
        return seconds / SecondsInMinute >= minMinutes ? SecondsInMinute : 1;
    }

    public void StartCountDownFromFutureTimestampUTC(Component? runner, long timestampUTC, bool unscaledTime, Action<long>? onEveryCycle) =>
        StartCountDownFromPeriodTime(runner, timestampUTC - TimeUtils.GetCurrentTimestampInSecondsUTC(), unscaledTime, onEveryCycle);

    /// <summary>Replaces a countdown under way. The callback hears the seconds that are left after each step.</summary>
    public void StartCountDownFromPeriodTime(Component? runner, long seconds, bool unscaledTime, Action<long>? onEveryCycle)
    {
        Stop();
        if (runner.Exists())
            running = runner.StartRoutine(CoRun(seconds, unscaledTime, onEveryCycle));
    }

    public void Stop()
    {
        running?.Stop();
        running = null;
    }

    IEnumerator CoRun(long seconds, bool unscaledTime, Action<long>? onEveryCycle)
    {
        while (GetCycle(seconds) is > 0 and var cycle)
        {
            yield return unscaledTime ? Wait.RealSeconds(cycle) : Wait.Seconds(cycle);
            seconds -= cycle;
            onEveryCycle?.Invoke(seconds);
        }
    }
}
