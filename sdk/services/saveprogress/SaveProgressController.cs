/*
 * Takes a sign-in on a platform through to an id bound to the account. LoginPlatform gets the id
 * from the platform, and DispatchLogin sends it to the server, or writes it locally when the
 * config asks for that instead. The answer comes back through the internal OnSC methods, which the
 * messages call: it ends in Succeed or leaves a conflict waiting for SelectAccount or
 * CancelConflictResolution. The _pending fields describe that one exchange, and ForgetPending
 * clears them together. OnTick drives the platforms, the timeout and the delayed restart of the
 * connection.
 */
using Tarvik.Services.Network;

namespace Tarvik.Services;

/// <summary>
/// Binds the player's account to an id of the platform, so that the progress is found again on another device. When the id has an account
/// already, the player chooses which of the two stays. It shows nothing itself. Main thread only.
/// </summary>
public sealed class SaveProgressController : Core.PersistentSingleton<SaveProgressController>
{
    public const float DEFAULT_REQUEST_TIMEOUT = 15;

    /// <summary>
    /// Seconds between taking the server's account and the restart, unless SCAccountUpdated comes
    /// sooner.
    /// </summary>
    const float RestartAfter = 3;

    readonly Dictionary<PlatformType, IPlatformLogin> _platforms = [];

    SOSaveProgressConfig? _config;
    ConflictInfo? _pendingConflict;
    AccountInfo? _pendingServerAccount;
    PlatformType? _pendingLoginPlatform;

    /// <summary>When the id was sent, while the answer is awaited.</summary>
    double? _pendingRequestStartTime;

    /// <summary>When the connection is to start again with the account that the player chose.</summary>
    double? _restartAt;

    public event Action<ConflictInfo>? OnConflictRequiresChoice;
    public event Action<AccountInfo>? OnAccountChanged;
    public event Action<SCAnotherDeviceLogin>? OnAnotherDeviceLoginReceived;
    public event Action<PlatformType, string>? OnPlatformLoginFailed;
    public event Action<PlatformType>? OnPlatformLoginSuccess;
    public event Action<PlatformType>? OnPlatformLogoutSuccess;
    public event Action? OnServerAccountTaken;

    /// <summary>Never: a sign-out waits for nobody.</summary>
    public event Action<PlatformType, string>? OnPlatformLogoutFailed
    {
        add { }
        remove { }
    }

    public static AccountInfo CurrentAccount => Account.AccountInfo;

    static AccountManager Account => AccountManager.Instance;

    /// <summary>
    /// A missing config counts as enabled: only an explicit false turns the server off. MockEnabled
    /// needs that false, so the two are never true together.
    /// </summary>
    bool CSEnabled => _config is not { sendCSToServer: false };
    bool MockEnabled => _config is { sendCSToServer: false, mockServerWriteLocally: true };

    public void RegisterPlatform(IPlatformLogin? platform)
    {
        // A later platform of the same type replaces the earlier one. Don't add a new type from a
        // platform's Tick: OnTick is walking this dictionary then.
        if (platform != null)
            _platforms[platform.Type] = platform;
    }

    public IPlatformLogin? GetPlatform(PlatformType type) => _platforms.GetValueOrDefault(type);

    /// <summary>
    /// Both halves are needed: the account can still have the id while the platform's session is
    /// gone, which is the case that OnCreated tries to restore.
    /// </summary>
    public bool IsSignedIn(PlatformType type) => GetPlatform(type) is { IsLoggedIn: true } && CurrentAccount.HasPlatformId(type);

    public void TryAutoLogin()
    {
        if (_config is { autoLoginOnStart: true })
            LoginPlatform(_config.autoLoginPlatform);
    }

    /// <summary>Signs in on the platform, where that is still needed, and tells the server the player's id.</summary>
    public void LoginPlatform(PlatformType type)
    {
        // The earlier exchange is dropped first, so its timeout can't fail the new login.
        ForgetPending();
        if (GetPlatform(type) is not { IsAvailable: true } platform)
            OnPlatformLoginFailed?.Invoke(type, $"Platform {type} chưa register hoặc không khả dụng.");
        else if (platform.IsLoggedIn && platform.GetCurrentPlatformId() is { Length: > 0 } id)
            DispatchLogin(type, id);
        else
            platform.Login(OnAnswer);

        // The timeout starts only in DispatchLogin, so the time spent in the platform's own
        // sign-in doesn't count towards it.
        void OnAnswer(PlatformLoginResult result)
        {
            if (result is { success: true, platform_id: { } signedIn })
                DispatchLogin(type, signedIn);
            else
                OnPlatformLoginFailed?.Invoke(type, result.error ?? "");
        }
    }

    /// <summary>Settles the conflict that waits, if one does.</summary>
    public void SelectAccount(AccountChoice choice)
    {
        // Succeed forgets the conflict, so a second call for the same one ends here.
        if (_pendingConflict is not { } conflict || (!CSEnabled && !MockEnabled))
            return;
        if (CSEnabled && choice == AccountChoice.Server && _pendingServerAccount != null)
            TakeServerAccount(_pendingServerAccount);
        else
            Account.SetPlatformId(conflict.platform_type, conflict.platform_id);
        if (CSEnabled)
        {
            // No answer is awaited: the choice is already applied locally, and Succeed follows at
            // once.
            new CSSelectAccount
            {
                platform_type = (int)conflict.platform_type,
                platform_id = conflict.platform_id,
                choice = (int)choice,
            }.Send();
        }
        // The argument is read before Succeed clears the pending fields.
        Succeed(CSEnabled ? _pendingLoginPlatform : conflict.platform_type);
    }

    public void CancelConflictResolution()
    {
        if (_pendingConflict is not { } conflict)
            return;
        // The local conflict still names the platform after this. The server isn't told of the
        // cancelling.
        ForgetPending();
        if (_config is { signOutSdkOnCancelPopup: true })
            GetPlatform(conflict.platform_type)?.Logout(null);
    }

    /// <summary>It doesn't wait for the server.</summary>
    public void LogoutPlatform(PlatformType type)
    {
        if (CSEnabled)
            new CSLogoutPlatform { platform_type = (int)type }.Send();
        // With neither mode on, the account keeps its id and no event is raised, but the
        // platform's session is still ended below.
        if (CSEnabled || MockEnabled)
        {
            Account.SetPlatformId(type, "");
            OnAccountChanged?.Invoke(CurrentAccount);
            OnPlatformLogoutSuccess?.Invoke(type);
        }
        else
        {
            Log.Warn("[SaveProgress] sendCSToServer=false & mockServerWriteLocally=false → logout no-op");
        }
        GetPlatform(type)?.Logout(null);
    }

    internal void OnSCUpdatePlatformIDResult(SCUpdatePlatformIDResult answer)
    {
        // Stops the timeout, or the player would have to choose within it. _pendingLoginPlatform
        // stays, because SelectAccount reports it at the end.
        _pendingRequestStartTime = null;
        if (!answer.IsConflict)
        {
            if (answer.updated_account != null)
                Account.ApplyPlatformIdsFromServer(answer.updated_account);
            Succeed(_pendingLoginPlatform);
            return;
        }
        // Kept beside the ConflictInfo, because SelectAccount needs the whole account to switch to
        // it.
        _pendingServerAccount = answer.updated_account;
        _pendingConflict = new ConflictInfo
        {
            platform_type = (PlatformType)answer.conflict_platform_type,
            platform_id = answer.conflict_platform_id,
            conflict_code = answer.conflict_code,
            conflict_level = answer.conflict_level,
            conflict_coin = answer.conflict_coin,
            conflict_last_played = answer.conflict_last_played,
            current_code = answer.current_code,
            current_level = answer.current_level,
            current_coin = answer.current_coin,
            current_last_played = answer.current_last_played,
        };
        OnConflictRequiresChoice?.Invoke(_pendingConflict);
    }

    internal void OnSCAccountUpdated(SCAccountUpdated message)
    {
        if (message.account != null)
            Account.ApplyPlatformIdsFromServer(message.account);
        // Brings a waiting restart forward to the next tick: one due at 103 is now due at 0, which
        // the clock has passed. When none waits, none is started.
        if (_restartAt != null)
            _restartAt = 0;
        Succeed(_pendingLoginPlatform);
    }

    internal void OnSCAnotherDeviceLogin(SCAnotherDeviceLogin message)
    {
        var type = (PlatformType)message.platform_type;
        // The id goes before the events are raised, so subscribers see the account without it.
        Account.SetPlatformId(type, "");
        GetPlatform(type)?.Logout(null);
        OnAnotherDeviceLoginReceived?.Invoke(message);
        OnAccountChanged?.Invoke(CurrentAccount);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _config = SOSaveProgressConfig.Load();
        RegisterPlatform(new GooglePlatformLogin());
        RegisterPlatform(new FacebookPlatformLogin());
        foreach (var platform in _platforms.Values)
        {
            // Only a session that the account has an id for is restored; other platforms wait for
            // LoginPlatform.
            if (platform is { IsAvailable: true, IsLoggedIn: false } && CurrentAccount.HasPlatformId(platform.Type))
                platform.RestoreSession(OnRestored);
        }
    }

    protected override void OnTick()
    {
        foreach (var platform in _platforms.Values)
            platform.Tick();
        // A comparison with null is false, so neither this nor the timeout below fires while its
        // field is null.
        if (Clock.Real >= _restartAt)
            RestartForServerAccount();
        // A missing config, zero or a negative number gives 15 seconds.
        float patience = _config is { requestTimeoutSeconds: > 0 and var seconds } ? seconds : DEFAULT_REQUEST_TIMEOUT;
        if (Clock.Real - _pendingRequestStartTime >= patience)
            GiveUp();
    }

    void OnRestored(PlatformLoginResult result)
    {
        if (result.success)
            OnAccountChanged?.Invoke(CurrentAccount);
    }

    void DispatchLogin(PlatformType type, string id)
    {
        if (CSEnabled)
        {
            (_pendingLoginPlatform, _pendingRequestStartTime) = (type, Clock.Real);
            // The pending fields are set before the sending, so that the answer finds them.
            new CSUpdatePlatformID { platform_type = (int)type, platform_id = id }.Send();
        }
        else if (MockEnabled)
        {
            Account.SetPlatformId(type, id);
            Succeed(type);
        }
        else
        {
            Log.Warn("[SaveProgress] sendCSToServer=false & mockServerWriteLocally=false → login no-op");
        }
    }

    void Succeed(PlatformType? platform)
    {
        // Cleared before the events, so that a handler can start another login without losing its
        // pending state here. _restartAt isn't among these fields, so a planned restart survives.
        ForgetPending();
        OnAccountChanged?.Invoke(CurrentAccount);
        if (platform is { } type)
            OnPlatformLoginSuccess?.Invoke(type);
    }

    void GiveUp()
    {
        // Read before ForgetPending empties it, or the failure couldn't name its platform.
        var platform = _pendingLoginPlatform;
        ForgetPending();
        if (platform is { } type)
            OnPlatformLoginFailed?.Invoke(type, "Timeout");
    }

    void ForgetPending()
    {
        (_pendingConflict, _pendingServerAccount) = (null, null);
        (_pendingLoginPlatform, _pendingRequestStartTime) = (null, null);
    }

    void TakeServerAccount(AccountInfo account)
    {
        Account.BecomeAccount(account);
        OnServerAccountTaken?.Invoke();
        // SelectAccount sends CSSelectAccount only after this returns, so a restart right here
        // would come before that message. At 100 on the clock it is planned for 103.
        _restartAt = Clock.Real + RestartAfter;
    }

    void RestartForServerAccount()
    {
        // Cleared first, or each later tick would restart the connection again.
        _restartAt = null;
        Log.Info("[SaveProgress] server account taken: the connection starts again to bring its data down");
        Account.RestartConnection();
    }
}
