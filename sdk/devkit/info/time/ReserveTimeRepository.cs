using System.Globalization;

namespace Tarvik.Devkit;

/// <summary>The device's clock, corrected to the data platform's.</summary>
public interface ITimeRepository : IMySingleton
{
    long CurrentTimeMillis { get; }

    /// <summary>The server's clock minus the device's; zero until it has been measured.</summary>
    TimeSpan LocalDiffDelta { get; }
}

/// <summary>Measures the offset once, at start-up.</summary>
public sealed class ReserveTimeRepository : ITimeRepository, IInit
{
    long offsetMillis;

    public long CurrentTimeMillis => MyTime.CurrentTimeMillis + Volatile.Read(ref offsetMillis);
    public TimeSpan LocalDiffDelta => TimeSpan.FromMilliseconds(Volatile.Read(ref offsetMillis));

    public async Task Init(CancellationToken cancellationToken)
    {
        if (!DataPlatform.IsSet)
            return;

        long before = MyTime.CurrentTimeMillis;
        var response = await new GetRequest(DataPlatform.Address("/time/millis")).Execute(cancellationToken).ConfigureAwait(false);
        long server = long.Parse(await response.SuccessStrBody().ConfigureAwait(false), CultureInfo.InvariantCulture);
        long after = MyTime.CurrentTimeMillis;

        // An answer that is no date fails here, once, instead of in everybody who asks the time.
        _ = DateTimeOffset.FromUnixTimeMilliseconds(server);
        Volatile.Write(ref offsetMillis, server - (before + after) / 2);
    }
}

public static class TimeRepositoryExtensions
{
    public static long CurrentTimeSec(this ITimeRepository repository) => repository.CurrentTimeMillis / 1000;

    public static DateTime UtcNow(this ITimeRepository repository) => MyTime.UtcNow + repository.LocalDiffDelta;

    public static DateTime LocalNow(this ITimeRepository repository) => repository.UtcNow().ToLocalTime();
}
