using System.Globalization;

namespace Tarvik.Devkit;

/// <summary>The device's clock, corrected to the data platform's.</summary>
public interface ITimeRepository : IMySingleton
{
    long CurrentTimeMillis { get; }

    /// <summary>The server's clock minus the device's; zero until it has been measured.</summary>
    TimeSpan LocalDiffDelta { get; }

    /// <summary>Done when the offset is known or was given up; cancelled when the run ends before that.</summary>
    Task Measured { get; }
}

/// <summary>Measures the offset once, at start-up. Nobody waits for the server: until it answers, the device's clock counts.</summary>
public sealed class ReserveTimeRepository : ITimeRepository, IInit
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    long offsetMillis;

    public long CurrentTimeMillis => MyTime.CurrentTimeMillis + Volatile.Read(ref offsetMillis);
    public TimeSpan LocalDiffDelta => TimeSpan.FromMilliseconds(Volatile.Read(ref offsetMillis));

    public Task Measured { get; private set; } = Task.CompletedTask;

    public Task Init(CancellationToken cancellationToken)
    {
        // The start-up's own token ends with this step.
        var hostGone = MainGameObj.Instance.DestroyToken;
        if (DataPlatform.IsSet)
            Measured = Task.Run(() => TryMeasure(hostGone), CancellationToken.None);
        return Task.CompletedTask;
    }

    async Task TryMeasure(CancellationToken hostGone)
    {
        try
        {
            await Measure(hostGone).ConfigureAwait(false);
        }
        catch (Exception fault) when (!hostGone.IsCancellationRequested)
        {
            Log.Warn($"[services] the server's time is unknown, so the device's clock counts: {fault.Message}");
        }
    }

    async Task Measure(CancellationToken hostGone)
    {
        long before = MyTime.CurrentTimeMillis;
        var request = new GetRequest(DataPlatform.Address("/time/millis")) { Timeout = Patience };
        var response = await request.Execute(hostGone).ConfigureAwait(false);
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
