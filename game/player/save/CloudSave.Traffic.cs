using Tarvik.Devkit;
using Tarvik.Services;
using Tarvik.Services.Network;
using PlayerSave = Velmora.Player.Save;

namespace Velmora.Player;

// When the copy goes up, and when the server's comes down. The server's wins outright; the flow takes it at a moment that suits the game.
public sealed partial class CloudSave
{
    const float Every = 3;
    const float HoldMax = 30;
    const string PrefLoggedIn = "cloud_logged_in_once";

    /// <summary>The server's records lie on the disk already, and the save doesn't know: the next launch must not take the two for a pair.</summary>
    const string PrefCame = "cloud_came";
    const int WithoutSave = 1, WithSave = 2;

    static bool came, cameWithSave, loginDone, dirty, watching;
    static bool? loggedOnce;
    static double sentAt = double.NegativeInfinity, holdUntil;

    static CloudSave() => App.Stopped += () =>
    {
        came = cameWithSave = loginDone = dirty = watching = false;
        (loggedOnce, sentAt, holdUntil, LangBefore) = (null, double.NegativeInfinity, 0, null);
    };

    /// <summary>The server's data has come and waits to be taken.</summary>
    public static bool Due => came && !PlayerSave.NoDisk;

    /// <summary>A first launch may wait for the account's save.</summary>
    public static bool MayCome => !came && !loginDone && !PlayerSave.NoDisk && ZNetManager.Session != null && !AccountManager.Instance.IsLogin
        && !LoggedOnce && Reachability.Of(ZNetManager.Instance.uri);

    /// <summary>An account has been logged in on this machine before.</summary>
    public static bool LoggedOnce
    {
        get => loggedOnce ??= Preferences.GetInt(PrefLoggedIn) == 1;
        private set
        {
            loggedOnce = value;
            Preferences.Set(PrefLoggedIn, value ? 1 : 0);
            Preferences.Flush();
        }
    }

    /// <summary>The language that was shown before the last copy was taken.</summary>
    public static string? LangBefore { get; private set; }

    /// <summary>The start-up hook.</summary>
    public static void Watch()
    {
        int left = Preferences.GetInt(PrefCame);
        (came, cameWithSave) = (left != 0, left == WithSave);
        AccountManager.Instance.OnUpdateFromServer += OnUpdate;
        AccountManager.Instance.OnLoginEvent += OnLogin;
        watching = true;
        Follow(PlayerSave.Data);
    }

    /// <summary>The save has been loaded. One that was damaged must not replace the server's, but ask for that.</summary>
    public static void Follow(SaveData save)
    {
        if (!watching)
            return;
        AccountManager.Instance.WantsServersData = PlayerSave.Damaged;
        if (!came && !PlayerSave.NoDisk && !PlayerSave.Damaged)
            Instance.From(save);
    }

    /// <summary>Something that the server keeps has changed.</summary>
    public static void Dirty() => dirty = true;

    public static void Tick()
    {
        if (dirty && Clock.UnscaledTime - sentAt >= Every)
            Flush();
    }

    /// <summary>Sends what has changed. A machine that never reached the server keeps its progress to itself.</summary>
    public static void Flush()
    {
        if (!dirty || came || PlayerSave.NoDisk || PlayerSave.Damaged || !App.Running || Clock.Real < holdUntil)
            return;
        try
        {
            bool online = AccountManager.Instance.IsLogin;
            if (!online && !LoggedOnce)
                return;
            if (!LoggedOnce)
                LoggedOnce = true;
            (dirty, sentAt) = (false, Clock.UnscaledTime);
            Instance.From(PlayerSave.Data);
            if (online)
                Send();
            else
                Instance.Save();
        }
        catch (Exception fault)
        {
            Log.Warn("[save] server copy: " + fault.Message);
        }
    }

    /// <summary>
    /// Puts the server's copy in the save's place, and gives the job and the language from before; none when nothing has changed.
    /// </summary>
    public static (int job, bool vi)? Take()
    {
        if (!came)
            return null;
        bool withSave = cameWithSave;
        (came, cameWithSave, holdUntil, LangBefore) = (false, false, 0, Lang.Id);
        var save = PlayerSave.Data;
        var was = (save.job, Lang.Vi);
        Preferences.Delete(PrefCame);
        Trust();
        if (withSave)
        {
            Instance.Into(save);
            Log.Info($"[save] from the server: job {save.job + 1}, ${Economy.Cash}, "
                + $"saved {DateTime.UnixEpoch.AddSeconds(Instance.savedAt):yyyy-MM-dd HH:mm} UTC (the phone was at job {was.job + 1})");
        }
        else if (LevelData.Instance.level - 1 is var job && job > save.job)
        {
            save.job = job;
            Log.Info($"[save] from the server: no save, its level {job + 1} (the phone was at job {was.job + 1})");
        }
        Payday.Square(save);
        Economy.Keep();
        PlayerSave.Write();
        if (!withSave && save.job == was.job)
            return null;
        Lang.Forget();
        return was;
    }

    /// <summary>The player chose the server's account: this one's progress must not reach it before its own has come.</summary>
    public static void HoldForAccount()
    {
        holdUntil = Clock.Real + HoldMax;
        Log.Info("[save] the server's account was chosen: nothing goes up until it comes down");
    }

    static void Send()
    {
        AccountManager.Instance.UpdateToServer(Instance, GameDataCore.Instance, BoosterData.Instance);
        Log.Info($"[save] to the server: job {Instance.job + 1}, ${Economy.Cash}");
    }

    static void OnUpdate(ClientData data)
    {
        cameWithSave = data.gameDatas?.Values.Any(record => record is CloudSave) == true;
        came = true;
        if (PlayerSave.NoDisk)
            return;
        Preferences.Set(PrefCame, cameWithSave ? WithSave : WithoutSave);
        Preferences.Flush();
    }

    static void OnLogin(bool success)
    {
        loginDone = true;
        // The server was asked, and has none: what there is here is all there is.
        if (!success || came || !PlayerSave.Damaged)
            return;
        Trust();
        Dirty();
    }

    static void Trust()
    {
        if (PlayerSave.Damaged)
            PlayerSave.Damaged = false;
        AccountManager.Instance.WantsServersData = false;
    }
}
