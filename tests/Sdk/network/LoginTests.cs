/*
 * Plays the server's part in a login and checks what the client sends, keeps and stores.
 * WithServer starts the layer, connects a FakeServer and opens the session, after which a cs_login
 * has gone out and waits for its answer. A test then speaks for the server with Say and reads the
 * client's messages with Of. Rig.Restart shows what was really stored, because the account has to
 * be loaded again after it. Account is the live singleton, so it is read afresh through the
 * property.
 */
using Newtonsoft.Json.Linq;
using Tarvik.Services.Network;
using Tarvik.Services.RemoteConfig;

namespace SdkTests;

public class LoginTests
{
    static AccountManager Account => AccountManager.Instance;

    static void WithServer(Action<FakeServer> test) => Rig.Run(() =>
    {
        var server = new FakeServer();
        Layer.Start();
        // Registered before the connection is made, so that no login result can be missed.
        GameEvent<bool>.Register(Account4EventBus.LOGIN, success => Layer.Diary.Add(success ? "in" : "refused"));
        server.Connect();
        server.Say("z_sc_init_session");
        test(server);
    });

    [Fact]
    public void ANewPlayerGetsAnAccountAndSendsWhatThereIs() => WithServer(server =>
    {
        // Sent before there is an account, so it has to be held until the login is complete and
        // then go out.
        new CSActionLog("FTUE", "early").Send();
        Assert.Equal((0, "", 0), ((int)server.Of("cs_login")[0]["code"]!, (string?)server.Of("cs_login")[0]["token"], (int)server.Of("cs_login")[0]["sequence"]!));
        // This answer alone doesn't complete the login; the client waits for sc_new_account with
        // its code and token. The full data then goes out with sequence 1, one up from the 0 of
        // the login.
        server.Say("sc_login", "{update_status: 3}");
        Assert.False(Account.IsLogin);
        server.Say("sc_new_account", "{code: 4711, token: 'secret', countryCode: 'VN'}");
        Rig.Frames();

        var data = (JObject)server.Of("cs_update_data")[0]["clientData"]!;
        Assert.Equal((1, 4711), ((int)data["sequence"]!, (int)data["accountInfo"]!["code"]!));
        Assert.Equal("game_data_core", (string?)data["gameDatas"]!["game_data_core"]!["__type"]);
        Assert.Equal("early", (string?)server.Of("cs_action_log")[0]["action"]);
        Assert.Equal(["in"], Layer.Diary);

        Rig.Restart();
        Assert.Equal((4711, "secret"), (Account.Code, Account.AccountInfo.token));
    });

    [Fact]
    public void ARefusedLoginIsTriedAgainEverMoreSeldomAsTheSamePlayer() => WithServer(server =>
    {
        (Account.AccountInfo.code, Account.AccountInfo.token) = (4711, "secret");
        // The server's text repeats the token, which must be masked before the line is logged; the
        // count of "secret" at the end checks that.
        Rig.ExpectLog("Login failed: (the token) is unknown");
        // Refuses each login once: "refused" catches up with the logins sent so far, second by
        // second. Five or six attempts in 120 seconds mean growing pauses, as a steady retry every
        // 10 seconds would give about twelve.
        for (int seconds = 0, refused = 0; seconds < 120; seconds++)
        {
            for (; refused < server.Of("cs_login").Length; refused++)
                server.Say("sc_login", "{login_status: 1, error_message: 'secret is unknown'}");
            Rig.Seconds(1);
        }
        var logins = server.Of("cs_login");
        Assert.InRange(logins.Length, 5, 6);
        Assert.Equal((4711, "secret"), ((int)logins[^1]["code"]!, (string?)logins[^1]["token"]));
        Assert.Equal(0, Rig.CountLogged("secret"));
    });

    [Fact]
    public void TheServersNewerDataCompletesTheLoginAndDropsWhatWasHeld() => WithServer(server =>
    {
        // Game data and an action log are both waiting when the login is answered, and they fare
        // differently below.
        ResourceCollector.Instance.ResourceAdd(GoldResource.Id, 3);
        GameDataCore.Instance.UpdateToServer();
        new CSActionLog("FTUE", "kept").Send();
        // With this status the login stays open until sc_update_data arrives, also when a second
        // login gets the same answer in between.
        server.Say("sc_login", "{update_status: 2}");
        Assert.False(Account.IsLogin);
        server.LogIn();
        server.Say("sc_login", "{update_status: 2}");

        // The client takes over code 8 and goes one past the server's sequence, 10 + 1 = 11. The
        // data has no game_data_core record, so the 3 gold earned here stay.
        server.Say("sc_update_data", """{clientData: {sequence: 10, accountInfo: {code: 8}, gameDatas: {apk_info: {__type: "apk_info"}}}}""");
        Rig.Frames(3);
        Assert.Equal((true, 11, 8), (Account.IsLogin, Account.Sequence, Account.Code));
        // The held game data update is dropped, since the server's data was newer, but the held
        // action log still goes out, once.
        Assert.Equal((0, 1), (server.Of("cs_update_game_data").Length, server.Of("cs_action_log").Length));
        Assert.Equal(3, ResourceCollector.Instance.GetResourceValueIntInCollector(GoldResource.Id));
    });

    /// <summary>Days may be played offline before the server is reached again.</summary>
    [Fact]
    public void DataThatNeverComesCostsNothingThatIsPlayedMeanwhile() => WithServer(server =>
    {
        server.Say("sc_login");
        Account.Sequence = 7;
        server.Disconnect();
        server.LogIn();
        server.Say("sc_login", "{update_status: 2}");
        server.Disconnect();
        // While the server is known to be ahead, a save doesn't raise the sequence, and that
        // knowledge outlives the restart: it is still 7 after both saves. Once the flag is
        // cleared, the next save makes it 8.
        GameDataCore.Instance.Save();
        Rig.Restart();
        Layer.Start();
        GameDataCore.Instance.Save();
        Assert.Equal(7, Account.Sequence);

        Account.ServerIsAhead = false;
        GameDataCore.Instance.Save();
        Assert.Equal(8, Account.Sequence);
    });

    /// <summary>
    /// The gameDatas part may be absent altogether; the login must still complete and not wait for
    /// records.
    /// </summary>
    [Fact]
    public void DataWithoutRecordsCompletesTheLoginToo() => WithServer(server =>
    {
        server.Say("sc_login", "{update_status: 2}");
        server.Say("sc_update_data", "{clientData: {sequence: 10, accountInfo: {code: 8}}}");
        Assert.Equal((true, 11, 8), (Account.IsLogin, Account.Sequence, Account.Code));
    });

    [Fact]
    public void AnAccountThatIsRefusedOverSeveralLaunchesGivesWayToANewOne() => WithServer(server =>
    {
        Rig.ExpectLog("Login failed: unknown");
        Rig.ExpectLog("refused this account for good");
        (Account.AccountInfo.code, Account.AccountInfo.token) = (4711, "secret");
        Account.SaveAccountInfo();
        // Three launches with four refusals make twelve. The check before each one shows that the
        // account is still kept after eleven, so the count has to survive the restarts.
        for (int launch = 1; launch <= 3; launch++)
        {
            for (int refusal = 0; refusal < 4; refusal++)
            {
                Assert.Equal((4711, "secret"), (Account.Code, Account.AccountInfo.token));
                server.Say("sc_login", "{login_status: 1, error_message: 'unknown'}");
            }
            // The last launch goes on running, because the switch to a new account has to happen
            // without another restart.
            if (launch == 3)
                break;
            Rig.Restart();
            // After a restart the opening steps of WithServer are repeated by hand with a new
            // FakeServer.
            server = new FakeServer();
            Layer.Start();
            server.Connect();
            server.Say("z_sc_init_session");
        }

        // The next login comes after a pause, so it is waited for. Its code -1 no longer names the
        // old account, and the server answers with a new one.
        Rig.Until(() => (int)server.Of("cs_login")[^1]["code"]! == -1, seconds: 60);
        server.Say("sc_new_account", "{code: 4712, token: 'fresh'}");
        Rig.Restart();
        Assert.Equal((4712, "fresh"), (Account.Code, Account.AccountInfo.token));
        // The old way in isn't thrown away: it stays stored under its own key.
        Assert.Equal("secret", SaveLoadHandler.Load<AccountInfo?>("account_info_lost", null)?.token);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatIsSentDuringAnInterruptionGoesOutAfterTheNextLogin(bool byTheGame) => WithServer(server =>
    {
        server.Say("sc_login");
        if (byTheGame)
            Account.RestartConnection();
        else
            server.Disconnect();
        new CSActionLog("FTUE", "meanwhile").Send();
        Rig.Frames();
        // Nothing may go out before the next login, whether the game or the server broke the
        // connection. Afterwards exactly one message shows that it was neither lost nor sent
        // twice.
        Assert.Empty(server.Of("cs_action_log"));
        server.LogIn();
        Rig.Frames(2);
        Assert.Single(server.Of("cs_action_log"));
    });

    [Theory]
    [InlineData("https://elsewhere.example/game/", "https://elsewhere.example/game/")]
    [InlineData("http://elsewhere.example/game/", null)]
    [InlineData("short", null)]
    public void OnlyASafeAddressMayMoveTheGameToAnotherServer(string told, string? server)
    {
        string settings = Path.GetTempFileName();
        File.WriteAllText(settings, """{ "sdk": { "remoteConfigHost": "https://gateway.example" } }""");
        // The https address is followed under settings that name a remoteConfigHost. Without those
        // settings the second run expects no move for any of the addresses.
        Rig.Run(() => Assert.Equal(server, Moved()), Settings.Switch, settings);
        Rig.Run(() => Assert.Null(Moved()));
        File.Delete(settings);

        string? Moved()
        {
            // Has to be saved before Account.Init, which opens the connection and picks the
            // address. If the fake was opened, the game stayed where it was, and the result is
            // null.
            MySingletonService.Instance<IZConfigRepository>().Save(new() { configs = new() { ["connection_uri"] = told } });
            var fake = new FakeServer();
            Account.Init();
            return fake.Opened == 1 ? null : ZNetManager.Instance.uri!.AbsoluteUri;
        }
    }

    [Fact]
    public void DataWithoutTheWayIntoTheAccountLeavesTheOneThatIsKnown() => WithServer(server =>
    {
        server.Say("sc_new_account", "{code: 4711, token: 'secret'}");
        // An accountInfo without code and token mustn't overwrite the known ones, or the player
        // couldn't log in again after the restart.
        server.Say("sc_update_data", """{clientData: {sequence: 10, accountInfo: {}, gameDatas: {}}}""");
        Rig.Restart();
        Assert.Equal((4711, "secret"), (Account.Code, Account.AccountInfo.token));
    });

    [Fact]
    public void TheServerMayAskForRemoteValuesAndDealTestsOut() => WithServer(server =>
    {
        MySingletonService.Instance<IZConfigRepository>().Save(new() { configs = new() { ["a"] = 1, ["b"] = "two" } });
        // A name is answered with that single entry and 'all' with the whole map, one reply per
        // request.
        server.Say("sc_remote_config_req", "{name: 'b'}");
        server.Say("sc_remote_config_req", "{name: 'all'}");
        Assert.Equal(["""{"b":"two"}""", """{"a":1,"b":"two"}"""],
            server.Of("cs_remote_config_rsp").Select(answer => answer["remote_configs"]!.ToString(Newtonsoft.Json.Formatting.None)));

        // The blank value is kept as an empty text, and the campaign is found under
        // abTestingVariable after the restart.
        server.Say("sc_set_ab_testing_value", "{ab_testing_campaign: 'spring', ab_testing_value: ' '}");
        Rig.Restart();
        var info = MySingletonService.Instance<ServerAbTestCustomInfo>().GetInfo();
        Assert.Equal(("spring", ""), (info["abTestingVariable"], info["abTestingValue"]));
    });

    /// <summary>
    /// The codes may be parted by commas or semicolons, with spaces around them, and are compared
    /// whole: 47 is found in "5, 47;4711" but not in "4711", which merely begins with it.
    /// </summary>
    [Theory]
    [InlineData("47", true)]
    [InlineData("5, 47;4711", true)]
    [InlineData("4711", false)]
    [InlineData("", false)]
    public void TheLogGoesToTheServerOnlyForWholeCodes(string codes, bool sent) => Rig.Run(() =>
    {
        Account.AccountInfo.code = 47;
        MySingletonService.Instance<IZConfigRepository>().Save(new() { configs = new() { ["enable_remote_log_4_codes"] = codes } });
        var server = new FakeServer();
        Layer.Start();
        server.Connect();
        Log.Info("a line");
        Rig.ExpectLog("a fault");
        Log.Error("a fault", new IOException("disk full"));
        // An exception is added to its line as type and message. The last two messages are
        // compared, since starting up may log lines of its own.
        Assert.Equal(sent ? ["a line", "a fault: IOException: disk full"] : [],
            server.Of("cs_remote_log").TakeLast(2).Select(message => (string?)message["logMessage"]));
    });
}
