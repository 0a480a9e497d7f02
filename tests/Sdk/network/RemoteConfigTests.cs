/*
 * Checks the two sources of remote values against a local TestServer: the gateway, asked over
 * HTTP, and the values pushed by the game host. Both have a class named ZConfig, hence the aliases
 * Gateway and Pushed. A test sets the server's answer or fault, calls Start to run the layer until
 * the gateway request is done, and reads the records. Rig.Restart then shows what is kept without
 * a new answer.
 */
using Newtonsoft.Json.Linq;
using Server;
using Tarvik.Services.RemoteConfig;
using Tarvik.Services.RemoteConfigCms;
using Gateway = Tarvik.Services.RemoteConfig.ZConfig;
using Pushed = Tarvik.Services.RemoteConfigCms.ZConfig;

namespace SdkTests;

public sealed class RemoteConfigTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test, so each one has its own server, and Dispose ends
    /// it.
    /// </summary>
    readonly TestServer server = TestServer.StartAfresh();

    public void Dispose() => server.Dispose();

    /// <summary>
    /// Carries both interfaces so that either source can fill it. The initial values show which
    /// fields were left alone.
    /// </summary>
    public class Lamp : ITarvikConfig, ITarvikConfigCms
    {
        public int watts = 40;
        public string colour = "warm";
        public bool on;
    }

    public class Told : ZConfigCms
    {
        public int watts = 1;
        public float height = 2;

        public override void OnData() => Layer.Diary.Add($"{watts} {height}");
    }

    /// <summary>New values arrive while it is filled.</summary>
    public class Overtaken
    {
        public static Action? Meanwhile;

        public int watts;

        /// <summary>
        /// Runs while the record is being made, after its values were asked for, which is the
        /// moment the overtaking test needs.
        /// </summary>
        public Overtaken() => Meanwhile?.Invoke();
    }

    [Fact]
    public void TheGatewaysValuesHoldOfflineAndGoBackToIt() => WithServer(() =>
    {
        // The text "60" fits the int field, "colour" is missing and stays "warm", and "extra"
        // belongs to no field but is still found in ConfigEntries.
        server.Host<RemoteConfigRoutes>().Answer = JObject.Parse(
            """{"runningAbTesting":"light","abTestingFields":["watts","on"],"campaignMeta":{"m":true},"configs":{"watts":"60","on":true,"extra":1.5}}""");
        Start();
        Assert.Equal((ExecState.Succeed, 60, true, "warm"), (Gateway.InitState, Config().watts, Config().on, Config().colour));
        Assert.Equal(("watts:60_on:True", 1.5), (Gateway.AbTestingString, Gateway.ConfigEntries["extra"]));
        Assert.Same(Config(), Config());
        Assert.Equal((40, ExecState.NotStarted), (Pushed.Config<Lamp>().watts, Pushed.InitState));

        var first = server.Received.Of("POST /gruthgateway")[0];
        // Compared up to "properties", whose contents aren't part of this check. Nothing is known
        // yet, so the test's name is null and its values are empty.
        Assert.Equal("""{"runningAbTesting":null,"packageName":"com.tarvik.velmora","abTestingConfigs":{},"campaignMeta":{},"properties":""",
            first.ToString(Newtonsoft.Json.Formatting.None)[..113]);

        server.Faults.Set("/gruthgateway", Fault.Error);
        Rig.Restart();
        Start();
        // The request failed, yet the values of the earlier launch hold. The next request sends
        // back just the two fields under test, in the form they came in: "60" is still a text.
        Assert.Equal((ExecState.Failed, 60, "light"), (Gateway.InitState, Config().watts, Gateway.RunningAbTesting));
        var second = server.Received.Of("POST /gruthgateway")[^1];
        Assert.Equal("""{"watts":"60","on":true}""", second["abTestingConfigs"]!.ToString(Newtonsoft.Json.Formatting.None));
        Assert.Equal("light", (string?)second["properties"]!["abTestingVariable"]);
    });

    [Theory]
    [InlineData(Fault.Cut)]
    [InlineData(Fault.Rubbish)]
    public void ABadAnswerChangesNothing(Fault fault) => WithServer(() =>
    {
        server.Faults.Set("/gruthgateway", fault);
        Start();
        Assert.Equal((ExecState.Failed, 40), (Gateway.InitState, Config().watts));
        // A bad answer is no more than an Info line.
        Assert.DoesNotContain(Rig.Lines, line => line.Level != LogLevel.Info);
    });

    [Fact]
    public void APushReplacesTheWholeMapAndIsToldToEveryRecord() => WithServer(() =>
    {
        server.Host<GameHost>().Values = JObject.Parse("""{"watts":75,"colour":{"r":1},"height":"3.5"}""");
        Start();
        AccountManager.Instance.Init();
        Rig.UntilWorkersDo(() => Pushed.InitState.IsDone());
        // The colour doesn't fit, so that whole record is at its defaults.
        Assert.Equal((75, 40), (Pushed.Config<Told>().watts, Pushed.Config<Lamp>().watts));

        Rig.Restart();
        Layer.With(typeof(Lamp), typeof(Told));
        // Nothing has been pushed since the restart, so the 75 comes from storage.
        Assert.Equal(75, Pushed.Config<Told>().watts);
        // The new map has no "watts", so that falls back to 1 instead of staying 75, and "tall" is
        // no number, so the height is 2. OnData notes both in the diary.
        new SCRemoteConfigs { configs = new() { ["height"] = "tall" } }.OnData();
        Assert.Equal((1, 2), (Pushed.Config<Told>().watts, Pushed.Config<Told>().height));
        Assert.Equal(["1 2"], Layer.Diary);
    });

    [Fact]
    public void ARecordThatWasOvertakenByNewValuesIsMadeAnew()
    {
        int watts = 40;
        var records = new ConfigRecords(() => new() { ["watts"] = watts });
        Overtaken.Meanwhile = () =>
        {
            (watts, Overtaken.Meanwhile) = (60, null);
            records.Forget();
        };
        // The first record is made from the old 40 and handed out, but mustn't be kept, because
        // Forget came while it was being made. The hook clears itself, so the second Get makes a
        // record with 60 undisturbed.
        Assert.Equal((40, 60), (records.Get<Overtaken>().watts, records.Get<Overtaken>().watts));
    }

    static Lamp Config() => Gateway.Config<Lamp>();

    static void Start()
    {
        Layer.Start(typeof(Lamp), typeof(Told));
        // Done includes failed, so this also returns when the gateway gives a fault.
        Rig.UntilWorkersDo(() => InitService.AllInitState.IsDone() && Gateway.InitState.IsDone());
    }

    void WithServer(Action test) => Rig.Run(test, Settings.Switch, server.SettingsFile);
}
