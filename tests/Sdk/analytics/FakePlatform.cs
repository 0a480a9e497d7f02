using Newtonsoft.Json.Linq;
using Server;
using Tarvik;
using Tarvik.Analytics;
using Tarvik.Devkit;
using Tarvik.Services.RemoteConfig;

namespace SdkTests;

/// <summary>The test server as the data platform, to which the settings of this run point.</summary>
sealed class FakePlatform : IDisposable
{
    readonly TestServer server;

    public FakePlatform()
    {
        // Its continuations would wait for the engine's thread, which waits for them.
        server = Task.Run(() => TestServer.StartAfresh()).GetAwaiter().GetResult();
        server.Host<TimeRoutes>().Ahead = MyTime.UtcNow - DateTime.UtcNow;
        SdkSettings.Current.dataPlatformHost = server.Address.ToString();
    }

    public EventLogRoutes Log => server.Host<EventLogRoutes>();
    public Faults Faults => server.Faults;

    /// <summary>The posts so far: each path with its body.</summary>
    public (string path, JToken body)[] Requests =>
        [
            .. from arrival in server.Received.All
            where arrival.What.StartsWith("POST ") && arrival.What.Contains("event-log")
            select (arrival.What[5..], arrival.Body),
        ];

    /// <summary>Has the gateway send these values.</summary>
    public void Configure(AnalyticConfig values)
    {
        server.Host<RemoteConfigRoutes>().Answer = new JObject { ["configs"] = JObject.Parse(values.ToJson()) };
        SdkSettings.Current.remoteConfigHost = server.Address.ToString();
        // A connection that the server has just closed costs one try, and so does a fetch that the services have under way.
        Assert.True(SpinWait.SpinUntil(() => Task.Run(ZConfig.TryFetch).GetAwaiter().GetResult(), TimeSpan.FromMinutes(4)));
    }

    /// <summary>Sends what waits, and gives the records of this kind that have arrived.</summary>
    public JObject[] Flushed(string kind)
    {
        SpinWait.SpinUntil(LogScheduleService.Instance.TryFlush);
        return Log.Of(kind);
    }

    public void Dispose() => Task.Run(server.Dispose).GetAwaiter().GetResult();
}
