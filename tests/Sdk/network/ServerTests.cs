/*
 * Runs the game's network code against a TestServer, including one that vanishes, cuts connections
 * or sends rubbish. WithServer starts the layer with the server's settings but leaves connecting
 * to the test, so that faults can be set first. LogIn and Relaunch connect and wait, Earn makes a
 * change that has to reach the server, and the server's accounts show whether it did. Waiting goes
 * through Rig.UntilWorkersDo, as the answers arrive from other threads.
 */
using Server;
using Tarvik.Ads;
using Tarvik.Services.Network;

namespace SdkTests;

/// <summary>The game's side of the wire against a real server, which can also be a bad one.</summary>
public sealed class ServerTests : IDisposable
{
    /// <summary>
    /// Outlives a single server: one started later on the same folder finds the accounts of the one
    /// before.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("velmora-server-").FullName;
    TestServer server;

    public ServerTests() => server = TestServer.Start(folder);

    static AccountManager Account => AccountManager.Instance;
    static int Cash => ResourceCollector.Instance.GetResourceValueIntInCollector(GoldResource.Id);

    public void Dispose()
    {
        // The server goes first, because it keeps its files in the folder that is deleted next.
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void TheAccountAndItsDataAreFoundAgain() => WithServer(() =>
    {
        LogIn();
        var account = Assert.Single(server.Host<GameHost>().Accounts.All);
        Assert.Equal(Account.Code, account.Code);
        Earn(30);
        Rig.UntilWorkersDo(() => account.Cash == 30);

        // Changed behind the game's back. With a sequence 100 higher the server's data is the
        // newer, so the relaunch has to bring 50 and not the 30 earned here, and goes one past the
        // server's sequence.
        account.Records["game_data_core"]!["resources"]!["gold"]!["Quantity"] = 50;
        account.Sequence += 100;
        Relaunch();
        Assert.Equal((50, account.Sequence + 1), (Cash, Account.Sequence));
        // The token may appear neither in the game's log nor in the server's record of what it
        // received.
        Assert.Equal(0, Rig.CountLogged(account.Token));
        Assert.DoesNotContain(account.Token, File.ReadAllText(Path.Join(folder, "received.jsonl")));
    });

    [Fact]
    public void TheGameComesBackAfterTheServerWasGone() => WithServer(() =>
    {
        LogIn();
        server.Dispose();
        // The 7 is earned after the loss was noticed, so it has to wait for the new server and
        // reach it without another call from the test.
        Rig.UntilWorkersDo(() => !Account.IsLogin);
        Earn(7);
        server = TestServer.Start(folder);
        Rig.UntilWorkersDo(() => server.Host<GameHost>().Accounts.All[0].Cash == 7);
    });

    [Theory]
    [InlineData("z_cs_init_session")]
    [InlineData("cs_login")]
    [InlineData("cs_update_data")]
    [InlineData("cs_update_game_data")]
    public void AConnectionThatBreaksAtAnyMessageCostsNothing(string message) => WithServer(() =>
    {
        // Breaks the first two messages of this kind. One 5 is earned before the login and one
        // after, so exactly 10 shows that nothing was lost or counted twice.
        server.Faults.Set("socket " + message, Fault.Cut, times: 2);
        AccountManager.Instance.Init();
        Earn(5);
        Rig.UntilWorkersDo(() => Account.IsLogin);
        Earn(5);
        Rig.UntilWorkersDo(() => server.Host<GameHost>().Accounts.All.Any(account => account.Cash == 10));
        Assert.Equal(10, Cash);
    });

    [Theory]
    [InlineData("z_cs_init_session")]
    [InlineData("cs_login")]
    [InlineData("cs_update_game_data")]
    public void RubbishIsLaidAside(string message) => WithServer(() =>
    {
        server.Faults.Set("socket " + message, Fault.Rubbish, times: 1);
        AccountManager.Instance.Init();
        Earn(10);
        Rig.UntilWorkersDo(() => server.Received.Of("socket " + message).Length > 0);
        // More than one ping shows that the game is still talking to the server after the rubbish.
        Rig.UntilWorkersDo(() => server.Received.Of("socket zbi_z_ping").Length > 1);
        Assert.Equal(10, Cash);
    });

    [Fact]
    public void TheSideChannelTakesNothingThatIsStored() => WithServer(() =>
    {
        using var side = server.Host<GameHost>().Udp = new UdpSide(server.Host<GameHost>());
        LogIn();
        Rig.UntilWorkersDo(() => SessionListener4Udp.setupUdpSuccess);
        // These two would change stored cash and levels if they were taken from this channel; the
        // raw bytes after them are no readable message.
        side.Send("sc_update_game_data", """{"gameData":{"__type":"game_data_core","resources":{"gold":{"Quantity":9}}}}""");
        side.Send("sc_levels", """{"level2Data":{"3":"forged"}}""");
        side.SendRaw([9, 0, 1]);
        // Waits for the two log lines, as the checks below would otherwise pass before the
        // datagrams had been looked at.
        Rig.UntilWorkersDo(() => Rig.CountLogged("isn't taken there") + Rig.CountLogged("a datagram can't be read") == 2);
        Assert.Equal((0, true), (Cash, Account.IsLogin));
        Assert.Empty(ZLevelManager.GetAllLevels());
    });

    [Fact]
    public void AServerThatTakesConnectionsOnlyToDropThemIsTriedEverMoreSeldom() => WithServer(() =>
    {
        server.Faults.Set("socket z_cs_init_session", Fault.Cut);
        AccountManager.Instance.Init();
        long began = Environment.TickCount64;
        // Nine seconds of real time. A steady retry every second would make about nine attempts,
        // so at most six shows that the pauses grow. RetryAfter(30) shows that they also have a
        // ceiling.
        Rig.UntilWorkersDo(() => Environment.TickCount64 - began > 9_000);
        Assert.InRange(server.Received.Of("socket z_cs_init_session").Length, 2, 6);
        Assert.InRange(SocketClient.RetryAfter(30).TotalSeconds, 30, 60);
    });

    [Fact]
    public void TheServerKnowsWhereAnAccountPlays() => WithServer(() =>
    {
        LogIn();
        List<string?> countries = [];
        // The listener is added before Send, so the answer can't come too early. It may be called
        // with a null reply, which would put a null in the list and fail the comparison.
        new CSCountryCodeReq { code = Account.Code }
            .AddSCListener<SCCountryCodeRsp>((reply, _, _) => countries.Add(reply?.countryCode), timeout: 60)
            .Send();
        Rig.UntilWorkersDo(() => countries.Count > 0);
        Assert.Equal(["VN"], countries);
    });

    [Fact]
    public void ACampaignsNameIsLookedUp() => WithServer(() =>
    {
        var lookup = AppsflyerCampaignInfo.Ask("summer_and_is_1", TimeSpan.FromSeconds(7));
        // The result is read after the task is complete; reading it earlier would block this
        // thread.
        Rig.UntilWorkersDo(() => lookup.IsCompleted);
        Assert.Equal("summer_and_is_1", lookup.Result?.campName);
    });

    /// <summary>
    /// Adds the cash locally, then asks for the change to be sent. Before a login it has to wait,
    /// which several tests rely on.
    /// </summary>
    static void Earn(int cash)
    {
        ResourceCollector.Instance.ResourceAdd(GoldResource.Id, cash);
        GameDataCore.Instance.UpdateToServer();
    }

    static void LogIn()
    {
        AccountManager.Instance.Init();
        Rig.UntilWorkersDo(() => Account.IsLogin);
    }

    static void Relaunch()
    {
        Layer.Relaunch();
        LogIn();
    }

    void WithServer(Action test) => Rig.Run(() =>
    {
        Layer.Start();
        test();
    }, Settings.Switch, server.SettingsFile);
}
