using Tarvik.Services;

namespace Tarvik.Ads;

/// <summary>How many adverts each group of placements has shown today.</summary>
[ZGameDataType("mediation_mo_ad_info")]
public sealed class GameData4MOInfo : ZGameData<GameData4MOInfo>
{
    public Dictionary<string, AdsMoInfo>? viewCountInfo;
}

public sealed class AdsMoInfo
{
    public string? group;

    /// <summary>As "yyyy-MM-dd".</summary>
    public string? dateTime;

    public int viewCount;
}
