/*
 * Drives the save's way up to the server and down from it against a FakeServer, which records the
 * messages it gets and says what a test tells it to. WithServer wraps a test in Rig.Run and hands
 * it the server from Connect, which runs the service steps before CloudSave begins to watch. Play
 * changes the job and ticks CloudSave while time passes, and JobsSent reads which jobs went up.
 * For the way down, data arrives through OnlineSave.Come or a raw message, and CloudSave.Take puts
 * it into Save.Data.
 */
using Newtonsoft.Json.Linq;
using SdkTests;
using Tarvik;
using Tarvik.Devkit;
using Tarvik.Services;

namespace GameTests;

public class CloudSaveTests
{
    static void WithServer(Action<FakeServer> test) => Rig.Run(() => test(Connect()));

    static FakeServer Connect()
    {
        var server = new FakeServer();
        App.RunSteps([.. ServiceLayer.Earliest, .. ServiceLayer.BeforeScene, .. ServiceLayer.AfterScene, new("watch", CloudSave.Watch)]);
        _ = Save.Data;
        return server;
    }

    /// <summary>
    /// A message whose game_data has no job gives null, which OfType drops, so the result holds the
    /// job numbers in the order of sending.
    /// </summary>
    static int[] JobsSent(FakeServer server) =>
        [.. server.Of("cs_update_game_data").Select(message => message["game_data"]!["job"]).OfType<JToken>().Select(job => (int)job)];

    [Fact]
    public void ChangesGoUpTogetherAndOnlyFromAMachineThatTheServerKnows() => WithServer(server =>
    {
        Play(job: 2, seconds: 4);
        Assert.False(CloudSave.LoggedOnce);
        server.LogIn();
        Play(job: 3, seconds: 1);
        Play(job: 4, seconds: 1);
        Play(job: 5, seconds: 4);
        // Job 2 was played before the login and is missing. Job 3 went up within its second, while
        // 4 was overtaken by 5 before its turn came.
        Assert.Equal([3, 5], JobsSent(server));

        server.Disconnect();
        int before = AccountManager.Instance.Sequence;
        Play(job: 6, seconds: 4);
        Assert.InRange(AccountManager.Instance.Sequence, before + 1, int.MaxValue);
        server.Connect();
        server.Say("z_sc_init_session");
        server.Say("sc_login", "{update_status: 1}");
        Assert.Equal(6, (int)server.Of("cs_update_data")[^1].SelectToken("clientData.gameDatas.player_save.job")!);
    });

    [Fact]
    public void AFirstLaunchWaitsForTheLoginAndNotForOneThatIsRefused() => WithServer(server =>
    {
        server.Connect();
        Assert.True(CloudSave.MayCome);
        AccountManager.Instance.OnLogin(false);
        Assert.False(CloudSave.MayCome);
    });

    [Fact]
    public void TheServersSaveWinsButARewardStaysTaken() => WithServer(server =>
    {
        server.LogIn();
        (Save.Data.job, Save.Data.joinFB, Save.Data.gfx) = (30, true, "low");
        Economy.Set(5);
        OnlineSave.Come(save =>
        {
            (save.job, save.joinFB, save.lang, save.langPicked) = (12, false, "vi", true);
            save.jobs = new() { ["clock"] = new JobRecord { best = 9 }, ["lamp"] = null };
            save.mats = null;
        });
        // The server's save is pending until Take, and neither Dirty nor Flush may send the local
        // job 30 over it.
        Assert.True(CloudSave.Due);
        CloudSave.Dirty();
        CloudSave.Flush();
        Assert.Empty(JobsSent(server));

        Assert.Equal((30, false), CloudSave.Take());
        // Job, language and job records are the server's. joinFB stays true against the server's
        // false, gfx and the cash of 5 stay local, and the null record of the lamp reads as a best
        // of 0.
        Assert.Equal((12, true, "low", "vi", 9, 0, 5), (Save.Data.job, Save.Data.joinFB, Save.Data.gfx, Lang.Id,
            Save.Data.jobs["clock"].best, Save.Data.jobs["lamp"].best, Economy.Cash));
        Assert.Null(CloudSave.Take());
    });

    /// <summary>
    /// Without a player_save only level_data counts, where level 8 stands for job 7. Job 3 moves up
    /// to 7; job 9 is further on already, so Take returns null.
    /// </summary>
    [Theory]
    [InlineData(3, 7)]
    [InlineData(9, 9)]
    public void AnAccountWithoutASaveOnlyMovesForward(int job, int then) => WithServer(server =>
    {
        Save.Data.job = job;
        Economy.Set(40);
        Boosters.Give(2, Boosters.FromGift, null);
        server.Connect();
        server.Say("sc_update_data", """{clientData: {sequence: 9, gameDatas: {level_data: {__type: "level_data", level: 8}}}}""");
        Assert.Equal(then != job, CloudSave.Take() != null);
        Assert.Equal((then, 40, 2), (Save.Data.job, Economy.Cash, Boosters.Hints));
    });

    [Fact]
    public void AKillBeforeTheServersSaveWasTakenLosesNeitherItNorItsCash() => WithServer(server =>
    {
        Save.Data.job = 4;
        Economy.Pay("clock", 100, replay: false);
        // Copied between the two payments, so the server's data knows the 100 but not the later
        // 50. That is why 100 is expected after the restart, even with Payday.Settle run twice.
        var data = JObject.Parse(AccountManager.Instance.ClientData.ToJson());
        Economy.Pay("lamp", 50, replay: false);
        data["gameDatas"]!["player_save"]!["job"] = 20;
        server.Connect();
        server.Say("sc_update_data", new JObject { ["clientData"] = data }.ToString());
        Rig.Restart();

        Connect();
        Payday.Settle();
        Assert.Equal((100, true), (Economy.Cash, CloudSave.Due));
        CloudSave.Take();
        Rig.Restart();
        Payday.Settle();
        Assert.Equal((20, 100), (Save.Data.job, Economy.Cash));
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ADamagedSaveAsksTheServerBeforeItSendsAnything(bool serverHasOne) => Rig.Run(() =>
    {
        Preferences.Set(Save.Key, "{ torn");
        Preferences.Flush();
        AccountManager.Instance.Sequence = 50;
        var server = Connect();
        Assert.True(Save.Damaged);
        server.Connect();
        server.Say("z_sc_init_session");
        // Sequence was set to 50, yet a damaged save logs in with 0.
        Assert.Equal(0, (int)server.Of("cs_login")[0]["sequence"]!);
        Play(job: 1, seconds: 4);
        Assert.Empty(JobsSent(server));

        if (serverHasOne)
        {
            server.Say("sc_login", "{update_status: 2}");
            OnlineSave.Come(save => save.job = 8);
            CloudSave.Take();
        }
        else
        {
            server.Say("sc_login", "{update_status: 0}");
        }
        Assert.Equal((false, serverHasOne ? 8 : 1), (Save.Damaged, Save.Data.job));
        Rig.Restart();
        Assert.Equal((false, serverHasOne ? 8 : 1), (Save.Damaged, Save.Data.job));
    });

    [Fact]
    public void AfterTheOtherAccountWasChosenNothingGoesUpUntilItCame() => WithServer(server =>
    {
        server.LogIn();
        Clock.Skip(1);
        CloudSave.HoldForAccount();
        // Twenty seconds pass without an upload. The hold ends during the next twelve, and by then
        // only job 3 is left to send.
        Play(job: 2, seconds: 20);
        Assert.Empty(JobsSent(server));
        Play(job: 3, seconds: 12);
        Assert.Equal([3], JobsSent(server));
    });

    static void Play(int job, double seconds)
    {
        Save.Data.job = job;
        Save.Write();
        for (double at = 0; at < seconds; at += 0.5)
        {
            CloudSave.Tick();
            Rig.Seconds(0.5);
        }
    }
}
