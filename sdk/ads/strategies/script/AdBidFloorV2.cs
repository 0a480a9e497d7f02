using Newtonsoft.Json;

namespace Tarvik.Ads;

/// <summary>A unit that the advert script may load, as the server sends it.</summary>
public sealed class AdBidFloorV2
{
    public string? adUnitId;
    public bool rewarded;
    public float multiplier;

    /// <summary>How long to wait after each failed load: whole seconds, with commas between them.</summary>
    public string? timeConfig;

    /// <summary>"max" or "admob"; empty where the unit's id tells.</summary>
    public string? mediation;

    public string? adUnitIdType;

    /// <inheritdoc cref="AdBidFloor.MediationKind"/>
    [JsonIgnore] public string MediationKind => AdBidFloor.ResolveMediation(mediation, adUnitId);
}
