using Tarvik.Services.Network;

namespace Tarvik.Services;

/// <summary>The player's account as this device holds it: identity, save sequence and synced records. Main thread only.</summary>
public sealed partial class AccountManager : ZSingleton<AccountManager>
{
    const string SequenceKey = "sequence";
    const string ServerIsAheadKey = "server_is_ahead";
    const string AccountInfoKey = "account_info";

    readonly AccountData _accountData = new();
    readonly ClientData _clientData = new();
    int _sequence;
    bool? _serverIsAhead;
    AccountInfo? _accountInfo;

    /// <summary>After all of the server's data was put in place of the device's.</summary>
    public event Action<ClientData>? OnUpdateFromServer;

    /// <summary>Rises with every save; by it the server tells whose data is newer.</summary>
    public int Sequence
    {
        get => _sequence > 0 ? _sequence : _sequence = SaveLoadHandler.Load(SequenceKey, _sequence);
        set
        {
            _accountData.sequence = _sequence = value;
            SaveSequence();
        }
    }

    /// <summary>
    /// The server has newer data, which hasn't come yet. Until it does, or the player has got on here, no save makes this device's data
    /// pass for newer still.
    /// </summary>
    public bool ServerIsAhead
    {
        get => _serverIsAhead ??= SaveLoadHandler.Load(ServerIsAheadKey, false);
        set
        {
            if (value == ServerIsAhead)
                return;
            _serverIsAhead = value;
            SaveLoadHandler.Save(ServerIsAheadKey, value);
        }
    }

    /// <summary>A record that replaces it keeps the sign-in ids that this device knows, and the way into the account where it has none itself.</summary>
    public AccountInfo AccountInfo
    {
        get => _accountInfo ??= LoadAccountInfo();
        set
        {
            var old = AccountInfo;
            value.fb_id = string.IsNullOrEmpty(old.fb_id) ? value.fb_id : old.fb_id;
            value.google_id = string.IsNullOrEmpty(old.google_id) ? value.google_id : old.google_id;
            value.apple_id = string.IsNullOrEmpty(old.apple_id) ? value.apple_id : old.apple_id;
            value.code = value.code > 0 ? value.code : old.code;
            value.token = string.IsNullOrEmpty(value.token) ? old.token : value.token;
            (value.device_id, value.advertising_id) = (old.device_id, old.advertising_id);
            _accountData.accountInfo = _accountInfo = value;
            SaveAccountInfo();
        }
    }

    public string? FB_id
    {
        get => AccountInfo.fb_id;
        set => Change(info => info.fb_id = value);
    }

    public string? Google_id
    {
        get => AccountInfo.google_id;
        set => Change(info => info.google_id = value);
    }

    public string? Apple_id
    {
        get => AccountInfo.apple_id;
        set => Change(info => info.apple_id = value);
    }

    /// <summary>The player is known to a platform too.</summary>
    public bool DataBinded => AccountInfo is not { apple_id: "", fb_id: "", google_id: "" };

    public int Code => AccountInfo.code;
    public string CodeString => Code.ToString();

    public AccountData AccountData
    {
        get
        {
            _accountData.sequence = Sequence;
            _accountData.accountInfo = AccountInfo;
            return _accountData;
        }
    }

    public ClientData ClientData
    {
        get
        {
            _clientData.UpdateData(AccountData);
            _clientData.gameDatas = GameDatas;
            return _clientData;
        }
        set
        {
            // The real sequence comes last: after a kill in between, the half that is stored must not pass for newer than the server's.
            Sequence = 0;
            AccountInfo = value.accountInfo ?? AccountInfo;
            GameDatas = WithOwn(value.gameDatas) ?? GameDatas;
            Sequence = value.sequence + 1;
            ServerIsAhead = false;
        }
    }

    /// <summary>For a save, or for so many at once.</summary>
    public void RaiseSequence(int saves = 1)
    {
        if (!ServerIsAhead)
            Sequence += saves;
    }

    public void SaveSequence() => SaveLoadHandler.Save(SequenceKey, _sequence);

    public void SaveAccountInfo() => SaveLoadHandler.Save(AccountInfoKey, AccountInfo);

    public void OnBindData(string bind_type, string bind_id, string bind_data) =>
        Change(info => (info.bind_type, info.bind_id, info.bind_data) = (bind_type, bind_id, bind_data));

    /// <summary>Sends everything that the device holds.</summary>
    public void UpdateToServer()
    {
        RaiseSequence();
        new CSUpdateData { clientData = ClientData }.Send();
    }

    /// <summary>The server's data replaces the device's. Objects taken from a record's <c>Instance</c> before are stale from now on.</summary>
    public void UpdateDataFromServer(ClientData clientData)
    {
        ClientData = clientData;
        foreach (var record in clientData.gameDatas?.Values.ToArray() ?? [])
            record.OnUpdateFromServer();
        OnUpdateFromServer?.Invoke(clientData);
    }

    void Change(Action<AccountInfo> change)
    {
        change(AccountInfo);
        SaveAccountInfo();
    }

    static AccountInfo LoadAccountInfo()
    {
        string deviceId = SystemInformation.Device.DeviceUUID;
        string advertisingId = SystemInformation.Device.AdvertisingID;
        var info = SaveLoadHandler.Load<AccountInfo?>(AccountInfoKey, null);
        if (info is not null && info.device_id == deviceId && info.advertising_id == advertisingId)
            return info;

        info ??= new AccountInfo(deviceId, advertisingId);
        info.device_id = deviceId;
        info.advertising_id = advertisingId;
        Saving.Try("the account", () => SaveLoadHandler.Save(AccountInfoKey, info));
        return info;
    }
}
