using Tarvik.Services.Network;

namespace Tarvik.Ads;

/// <summary>The units that the advert script may load. Without rows, the older ones stay.</summary>
[ZAMessage("sc_ad_bid_floor_v2")]
public sealed class SCAdBidFloorV2 : SCMessage
{
    public List<AdBidFloorV2>? adBidFloors;

    public override void OnData()
    {
        if (adBidFloors is { Count: > 0 })
            AdBidFloorsV2.Set(adBidFloors);
        else
            AdBidFloorsV2.MarkResponded();
        LuaAdMonetize.OnBidFloorsChanged();
    }
}

/// <summary>The advert script. A blank one switches it off.</summary>
[ZAMessage("sc_ad_monetize_lua_script")]
public sealed class SCAdMonetizeLuaScript : SCMessage
{
    public string? luaScript;
    public string? md5LuaScript;
    public string? idLuaScript;

    public override void OnData() => LuaAdMonetize.ApplyScript(luaScript, md5LuaScript, idLuaScript);
}
