/*
 * Defines the messages by which device and server agree on the player and on whose data counts.
 * CSLogin opens the exchange and SCLogin answers it; depending on update_status the login is
 * complete at once, or only when SCNewAccount or SCUpdateData arrives. Account messages from the
 * server pass their content to AccountManager in OnData. CSUpdateGameData isn't sent by Send
 * before the login has succeeded.
 */
using Newtonsoft.Json;
using Tarvik.Services.Network;
using Tarvik.Services.RemoteConfig;

namespace Tarvik.Services;

/// <summary>Who plays here, and how new this device's data is.</summary>
[ZAMessage("cs_login")]
public sealed class CSLogin : CSMessage
{
    public int code;
    public string? token;
    public string? device_id;
    /// <summary>
    /// LogIn sends nothing below 0: after BecomeAccount has set -1000000, 0 goes out, as it does
    /// with WantsServersData.
    /// </summary>
    public int sequence;
    public int app_version_int;
    public string? platform;
    public string? fbId;
    public string? googleId;
    public string? appleId;
}

[ZAMessage("sc_login")]
public sealed class SCLogin : SCMessage
{
    public const int LOGIN_STATUS_OK = 0;
    public const int LOGIN_STATUS_ERROR = 1;

    public const int UPDATE_STATUS_NONEEDUPDATE = 0;
    public const int UPDATE_STATUS_UPDATETOSERVER = 1;

    /// <summary>The data follows, and completes the login.</summary>
    public const int UPDATE_STATUS_UPDATEFROMSERVER = 2;

    /// <summary>The account follows, and completes the login.</summary>
    public const int UPDATE_STATUS_NEWACCOUNT = 3;

    public int login_status;
    /// <summary>
    /// Counts only when login_status is 0. With 2, AccountManager marks the server as ahead and
    /// drops queued record updates; 3 changes nothing there until the account arrives.
    /// </summary>
    public int update_status;
    public string? error_message;

    public override void OnData() => AccountManager.Instance.OnLoginAnswer(this);
}

[ZAMessage("sc_new_account")]
public sealed class SCNewAccount : SCMessage
{
    public int code;
    public string? token;
    public string? countryCode;

    /// <summary>
    /// A code of 0 or less, or an empty token, is ignored and doesn't complete the login.
    /// </summary>
    public override void OnData() => AccountManager.Instance.OnNewAccount(code, token);
}

/// <summary>Everything that the device holds.</summary>
[ZAMessage("cs_update_data")]
public sealed class CSUpdateData : CSMessage
{
    public ClientData? clientData;
}

/// <summary>Everything that the server holds.</summary>
[ZAMessage("sc_update_data")]
public sealed class SCUpdateData : SCMessage
{
    public ClientData? clientData;

    public override void OnData() => AccountManager.Instance.OnData(clientData);
}

/// <summary>One record that was just saved.</summary>
[ZAMessage("cs_update_game_data")]
public sealed class CSUpdateGameData : CSMessageWaitLoginSuccess
{
    /// <summary>
    /// Counts up within a batch: three records saved at sequence 10 go out with 11, 12 and 13.
    /// </summary>
    public int sequence;
    public ZGameData? game_data;
}

[ZAMessage("sc_update_game_data")]
public sealed class SCUpdateGameData : SCMessage
{
    /// <summary>
    /// The field's type is abstract, so the converter must pick the class.
    /// </summary>
    [JsonConverter(typeof(ZGameDataConverter))]
    public ZGameData? gameData;

    public override void OnData()
    {
        if (gameData == null)
            Log.WarnOnce("[account] the server sent a record that this version doesn't know");
        else
            AccountManager.Instance.UpdateGameDataFromServer(gameData);
    }
}

/// <summary>The server asks for a remote value, or for all of them.</summary>
[ZAMessage("sc_remote_config_req")]
public sealed class SCRemoteConfigReq : SCMessage
{
    public string? name;

    public override void OnData()
    {
        var all = ZConfig.Configs;
        // A name without a config is still answered, with null as its value.
        var asked = string.IsNullOrEmpty(name) || name == "all" ? all : new() { [name] = all.GetValueOrDefault(name) };
        new CSRemoteConfigRsp { remote_configs = asked }.Send();
    }
}

[ZAMessage("cs_remote_config_rsp")]
public sealed class CSRemoteConfigRsp : CSMessage
{
    public Dictionary<string, object?>? remote_configs;
}
