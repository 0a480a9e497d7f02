/*
 * Signs one player in on two machines in turn and checks that the save chosen in the conflict wins
 * on both sides. OnAMachine prepares a machine's progress, and Start waits until the server has
 * it. SignIn returns the first answer of the login flow, and Holds compares the result before and
 * after a restart.
 */
using Server;
using Tarvik.Services;

namespace GameTests;

/// <summary>One player on two machines, against a real server.</summary>
public sealed class TwoMachinesTests : IDisposable
{
    readonly TestServer server = TestServer.StartAfresh();

    public void Dispose() => server.Dispose();

    /// <summary>
    /// The first machine leaves job 5 and 70 in cash on the server. The second has job 2 and 30,
    /// which stay only if the server's save is declined.
    /// </summary>
    [Theory]
    [InlineData(true, 5)]
    [InlineData(false, 2)]
    public void ThePlayerIsAskedWhichSaveToKeepAndThatOneStays(bool servers, int job)
    {
        OnAMachine(job: 5, cash: 70, () => Assert.Equal(PlayerLogin.Note.SignedIn, SignIn()));
        OnAMachine(job: 2, cash: 30, () =>
        {
            Assert.Equal(PlayerLogin.Note.Conflict, SignIn());
            PlayerLogin.Choose(servers);
            Rig.UntilWorkersDo(() => Save.Data.job == job && !PlayerLogin.Switching && AccountManager.Instance.IsLogin);
            Holds();
            Rig.Restart();
            Start();
            Holds();
        });

        void Holds()
        {
            var accounts = server.Host<GameHost>().Accounts;
            // The platform's account must point to the same code as this machine, whichever save
            // was chosen.
            Rig.UntilWorkersDo(() =>
                accounts.Of((int)PlayerLogin.Platform, AccountManager.Instance.Google_id!)?.Code == AccountManager.Instance.Code);
            Assert.Equal((job, servers ? 70 : 30), (Save.Data.job, Economy.Cash));
        }
    }

    void OnAMachine(int job, int cash, Action test) => Rig.Run(() =>
    {
        Save.Data.job = job;
        Economy.Set(cash);
        Save.Write();
        Start();
        test();
    }, Tarvik.Settings.Switch, server.SettingsFile);

    static PlayerLogin.Note SignIn()
    {
        // Without a window, the flow leaves that to whoever needs it.
        PlayerLogin.Start();
        PlayerLogin.Note? answer = null;
        PlayerLogin.Heard += (note, _, _) => answer = note;
        PlayerLogin.SignIn();
        Rig.UntilWorkersDo(() => answer != null);
        return answer!.Value;
    }

    /// <summary>Until all that this machine has is on the server.</summary>
    void Start()
    {
        App.RunSteps(Startup.Steps);
        Rig.UntilWorkersDo(() => AccountManager.Instance.IsLogin);
        // The server counts jobs from one, so job 5 here is 6 there.
        Rig.UntilWorkersDo(() => server.Host<GameHost>().Accounts.All.Any(
            account => account.Code == AccountManager.Instance.Code && account.Job == Save.Data.job + 1 && account.Cash == Economy.Cash));
    }
}
