using Newtonsoft.Json;

namespace Tarvik.Services;

/// <summary>Who the player is to the game server.</summary>
public sealed class AccountInfo(string? device_id, string? advertising_id)
{
    /// <summary>0 until the server has given one.</summary>
    public int code;

    public string? token = "";
    public string? device_id = device_id;
    public string? fb_id = "";
    public string? google_id = "";
    public string? apple_id = "";
    public string? advertising_id = advertising_id;
    public string? bind_type = "";
    public string? bind_id = "";
    public string? bind_data = "";
    public string? uuid = "";
    public int avatar_id;
    public string? avatar_url;
    public string? account_name;
}

public class AccountData
{
    public int sequence;
    public AccountInfo? accountInfo;
}

/// <summary>Everything that the device and the server exchange about an account.</summary>
public sealed class ClientData : AccountData
{
    [JsonConverter(typeof(ZGameDataDictConverter))]
    public Dictionary<string, ZGameData>? gameDatas;

    public void UpdateData(AccountData accountData)
    {
        sequence = accountData.sequence;
        accountInfo = accountData.accountInfo;
    }
}
