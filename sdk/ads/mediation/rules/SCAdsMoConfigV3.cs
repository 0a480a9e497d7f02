/*
 * Checks the limits that the server sent and passes them on as an event, which MediationMOProvider
 * merges into its groups and saves.
 */
using Tarvik.Services.Network;
using static Tarvik.Ads.SOAdsMOSetting;

namespace Tarvik.Ads;

/// <summary>New limits of placements. An incomplete message changes nothing.</summary>
[ZAMessage("sc_ads_mo_config_v3")]
public sealed class SCAdsMoConfigV3 : SCMessage
{
    public Dictionary<string, AdsGroupConfig?>? adsGroupConfigs;

    public override void OnData()
    {
        // One group without configAds holds back the whole message, while an empty table passes.
        if (adsGroupConfigs != null && adsGroupConfigs.Values.All(group => group?.configAds != null))
            GameEvent<Dictionary<string, AdsGroupConfig>>.Emit(MediationMOProvider.RECEIVED_ADS_CONFIG, adsGroupConfigs!);
    }
}
