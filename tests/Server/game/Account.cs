using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Server;

/// <summary>One player as the game server keeps it.</summary>
public sealed class Account
{
    /// <summary>The account's field for the id of each platform, by the platform's number.</summary>
    static readonly string[] PlatformIds = ["fb_id", "google_id", "apple_id"];

    public int Code;
    public string Token = "";
    public int Sequence;
    public long LastPlayed;
    public JObject Info = [];
    public JObject Records = [];

    /// <summary>The job that the save stands at, from 1; 0 for none.</summary>
    [JsonIgnore]
    public int Job => (int?)Records["player_save"]?["job"] + 1 ?? 0;

    [JsonIgnore]
    public int Cash => (int?)Records.SelectToken("game_data_core.resources.gold.Quantity") ?? 0;

    [JsonIgnore]
    public JObject ClientData => new() { ["sequence"] = Sequence, ["accountInfo"] = FullInfo, ["gameDatas"] = Records };

    [JsonIgnore]
    public JObject FullInfo
    {
        get
        {
            var full = (JObject)Info.DeepClone();
            (full["code"], full["token"]) = (Code, Token);
            return full;
        }
    }

    public string PlatformId(int platform) => (string?)Info[PlatformIds[platform]] ?? "";

    /// <summary>What the game says of its player. Whom a platform id belongs to, only the server knows.</summary>
    public void TakeInfo(JObject info)
    {
        string[] linked = [.. PlatformIds.Select((_, platform) => PlatformId(platform))];
        Info = info;
        for (int platform = 0; platform < linked.Length; platform++)
            SetPlatformId(platform, linked[platform]);
    }

    public void SetPlatformId(int platform, string id) => Info[PlatformIds[platform]] = id;
}
