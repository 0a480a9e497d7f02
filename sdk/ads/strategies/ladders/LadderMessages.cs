using Tarvik.Services;
using Tarvik.Services.Network;

namespace Tarvik.Ads;

/// <summary>The units of this player. An empty list leaves those of before, and a row that is missing is none.</summary>
[ZAMessage("sc_ad_bid_floor")]
public sealed class SCAdBidFloor : SCMessage
{
    public List<AdBidFloor?>? adBidFloors;

    public override void OnData()
    {
        if (AdNetworks.Present)
            MultiCall.Instance.OnBidFloors([.. (adBidFloors ?? []).OfType<AdBidFloor>()]);
    }
}

/// <summary>In which country does this account play?</summary>
[ZAMessage("cs_country_code_req")]
public sealed class CSCountryCodeReq : CSMessage
{
    public int code;
}

[ZAMessage("sc_country_code_rsp")]
public sealed class SCCountryCodeRsp : SCMessage
{
    public string? countryCode;

    public override void OnData() { }
}

/// <summary>Nothing follows from it: the units come with <see cref="SCAdBidFloor"/>.</summary>
[ZAMessage("sc_multi_call_ads_data")]
public sealed class SCMultiCallAdsData : SCMessage
{
    public string? idsInterstitial;
    public string? idsRewarded;

    public override void OnData() { }
}

/// <summary>The game's half of that pair. Nothing here has a reason to send it.</summary>
[ZAMessage("cs_multi_call_ads_data")]
public sealed class CSMultiCallAdsData : CSMessageWaitLoginSuccess
{
    public string? platform;
    public int mediationType;
}
