/*
 * Keeps the player's advert records: the mediation version, the earnings by type and a mark that
 * revenue was reported. Methods change a field and then call UpdateToServer. The version and the
 * mark are sent only when they change, the earnings with each addition.
 */
using Tarvik.Services;

namespace Tarvik.Ads;

[ZGameDataType("mediation_data")]
public sealed class GameData4Mediation : ZGameData<GameData4Mediation>
{
    const string ThisVersion = "1.4.50";

    public string? mediationVersion;

    public override void OnUpdateFromServer()
    {
        // A build without a network has no version to report.
        if (AdNetworks.Present)
            SyncVersion();
    }

    public void SyncVersion()
    {
        // Without this test each update from the server would be answered with an upload.
        if (mediationVersion == ThisVersion)
            return;
        mediationVersion = ThisVersion;
        UpdateToServer();
    }
}

/// <summary>What this player's adverts have earned.</summary>
[ZGameDataType("mediation_ad_info_data")]
public sealed class GameData4AdInfo : ZGameData<GameData4AdInfo>
{
    public Dictionary<AdType, AdInfo>? adTypeToInfo;

    public void Add(AdType type, double revenue)
    {
        // Both the dictionary and a type's entry are made at first use. Rewards of 0.01 and 0.02
        // leave ltv 0.03 and count 2.
        adTypeToInfo ??= [];
        if (!adTypeToInfo.TryGetValue(type, out var info))
            adTypeToInfo[type] = info = new AdInfo();
        info.ltv += revenue;
        info.count++;
        UpdateToServer();
    }

    public sealed class AdInfo
    {
        /// <summary>US dollars.</summary>
        public double ltv;

        public int count;
    }
}

[ZGameDataType("mediation_anti_fraude_data")]
public sealed class GameData4AntiFraude : ZGameData<GameData4AntiFraude>
{
    /// <summary>The attribution service has heard of a first advert's revenue.</summary>
    public bool sendDataToAppsflyer;

    public void MarkRevenueSent()
    {
        // Goes one way: once true it isn't cleared here, and later calls send nothing.
        if (sendDataToAppsflyer)
            return;
        sendDataToAppsflyer = true;
        UpdateToServer();
    }
}
