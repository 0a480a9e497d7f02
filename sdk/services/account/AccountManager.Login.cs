using System.Collections;
using Tarvik.Services.Network;
using Tarvik.Services.RemoteConfig;

namespace Tarvik.Services;

public delegate void OnLoginHandler(bool success);

// The connection and the login. Who the player is changes only when the server itself says so.
public sealed partial class AccountManager
{
    const float FirstRetrySeconds = 5;
    const float LastRetrySeconds = 300;

    /// <summary>So often in a row, and in so many launches, a login is refused before the account counts as lost.</summary>
    const int LastRefusal = 4, LastRefusedLaunch = 3;

    const string RefusedLaunchesKey = "login_refused_launches";

    /// <summary>The account that was given up, for whoever can give it back.</summary>
    const string LostAccountKey = "account_info_lost";

    /// <summary>So low that no number of saves until the next login makes this device's data pass for newer than the server's.</summary>
    const int OldestSequence = -1_000_000;

    bool isInit;
    int refusals;
    Routine? retrying;

    /// <summary>After each answer to a login.</summary>
    public event OnLoginHandler? OnLoginEvent;

    /// <summary>On the session that is open now.</summary>
    public bool IsLogin { get; private set; }

    /// <summary>
    /// This device's data can't be trusted, so the login passes it for the oldest: if the server has any, that comes down.
    /// </summary>
    public bool WantsServersData { get; set; }

    /// <summary>Connects to the game server, if the settings name one.</summary>
    public void Init()
    {
        if (isInit)
            return;
        isInit = true;
        if (Server() is { } address)
            ZNetManager.Instance.Start(address);
    }

    public void OnLogin(bool success) => OnLoginEvent?.Invoke(success);

    /// <summary>Connects anew, and so logs in with what is known of the player now.</summary>
    public void RestartConnection() => ZNetManager.Session?.Restart();

    public void OnFbLogin(string id) => LinkAndRestart(PlatformType.FB, id);

    public void OnGoogleLogin(string id) => LinkAndRestart(PlatformType.Google, id);

    public void OnAppleLogin(string id) => LinkAndRestart(PlatformType.Apple, id);

    /// <summary>The player is another one from now on. Whose data this device holds is settled at the next login: the server's wins.</summary>
    internal void BecomeAccount(AccountInfo info)
    {
        AccountInfo = info;
        Sequence = OldestSequence;
    }

    internal void LogIn()
    {
        IsLogin = false;
        retrying?.Stop();
        var info = AccountInfo;
        new CSLogin
        {
            code = info.code,
            token = info.token,
            device_id = info.device_id,
            sequence = WantsServersData ? 0 : Math.Max(0, Sequence),
            app_version_int = ApkInfo.Instance.app_version_int,
            platform = DeviceInfo.Instance.platform,
            fbId = info.fb_id,
            googleId = info.google_id,
            appleId = info.apple_id,
        }.Send();
    }

    internal void Disconnected()
    {
        IsLogin = false;
        retrying?.Stop();
    }

    internal void OnLoginAnswer(SCLogin answer)
    {
        switch (answer)
        {
            case { login_status: SCLogin.LOGIN_STATUS_ERROR }:
                OnRefused(answer.error_message);
                break;
            case { login_status: not SCLogin.LOGIN_STATUS_OK }:
                break;
            case { update_status: SCLogin.UPDATE_STATUS_NONEEDUPDATE }:
                Succeed();
                break;
            case { update_status: SCLogin.UPDATE_STATUS_UPDATETOSERVER }:
                new CSUpdateData { clientData = ClientData }.Send();
                Succeed();
                break;
            case { update_status: SCLogin.UPDATE_STATUS_UPDATEFROMSERVER }:
                ServerIsAhead = true;
                SendMessageWorker.Current.IfAlive()?.RemoveUpdateGameDataMessages();
                break;
        }
    }

    internal void OnNewAccount(int code, string? token)
    {
        if (code <= 0 || string.IsNullOrEmpty(token))
            return;
        (AccountInfo.code, AccountInfo.token) = (code, token);
        SaveAccountInfo();
        UpdateToServer();
        Succeed();
    }

    internal void OnData(ClientData? data)
    {
        if (data == null)
            return;
        UpdateDataFromServer(data);
        Succeed();
    }

    /// <summary>
    /// The game server, if the settings name one or a gateway that does. A gateway's values outlast its place in the settings: then they must
    /// not call up a server that nobody set.
    /// </summary>
    public static Uri? Server()
    {
        var own = NetworkSettings.ServerAddress();
        return own == null && SdkSettings.Current.remoteConfigHost == ""
            ? null
            : ServerAddress.Parse(ZConfig.Config<RemoteConfig4Network>().connection_uri) ?? own;
    }

    void LinkAndRestart(PlatformType platform, string id)
    {
        if (AccountInfo.GetPlatformId(platform) == id)
            return;
        this.SetPlatformId(platform, id);
        RestartConnection();
    }

    void Succeed()
    {
        if (refusals > 0 || SaveLoadHandler.Load(RefusedLaunchesKey, 0) > 0)
            SaveLoadHandler.Save(RefusedLaunchesKey, 0);
        refusals = 0;
        IsLogin = true;
        OnLogin(true);
    }

    // A passing fault of the server's must not cost the player the account, so the same login is tried again, ever more seldom. One that
    // lasts over several launches would cost them the server.
    void OnRefused(string? why)
    {
        LogUtil.Error("Login failed: " + Tokenless(why));
        IsLogin = false;
        OnLogin(false);
        float wait = MathF.Min(LastRetrySeconds, FirstRetrySeconds * MathF.Pow(2, refusals++));
        int launches = SaveLoadHandler.Load(RefusedLaunchesKey, 0);
        if (refusals == 1)
            SaveLoadHandler.Save(RefusedLaunchesKey, ++launches);
        if (refusals >= LastRefusal && launches >= LastRefusedLaunch && AccountInfo.code > 0)
            GiveUpAccount();
        retrying?.Stop();
        retrying = CoroutineRunner.Instance.StartRoutine(LogInAfter(wait));
    }

    /// <summary>The next login asks for a new account, which is stored once the server has given it.</summary>
    void GiveUpAccount()
    {
        SaveLoadHandler.Save(LostAccountKey, AccountInfo);
        (AccountInfo.code, AccountInfo.token) = (-1, "");
        LogUtil.Error("The server has refused this account for good: a new one is asked for");
    }

    IEnumerator LogInAfter(float seconds)
    {
        yield return Wait.RealSeconds(seconds);
        LogIn();
    }

    string Tokenless(string? text) =>
        string.IsNullOrEmpty(AccountInfo.token) ? text ?? "" : (text ?? "").Replace(AccountInfo.token, "(the token)", StringComparison.Ordinal);
}
