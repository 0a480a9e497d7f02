using Newtonsoft.Json;

namespace Tarvik.Ads;

/// <summary>An advert unit with its place in the ladder, as the game server sends it.</summary>
public sealed class AdBidFloor
{
    public const string MEDIATION_MAX = "max";
    public const string MEDIATION_ADMOB = "admob";

    const string _ADMOB_ID_PREFIX = "ca-app-pub-";

    public string? adUnitId;

    /// <summary>Otherwise it serves interstitials.</summary>
    public bool rewarded;

    /// <summary>Of the format's base revenue; 0 for a unit without a floor.</summary>
    public float multiplier;

    /// <summary>How long to wait after each failed load: whole seconds with commas between.</summary>
    public string? timeConfig;

    /// <summary>The ladders that use it; none for all.</summary>
    public List<int>? algorithmIds;

    /// <summary>For the second network's bidding and the script; the ladders don't ask.</summary>
    public string? adUnitIdType;

    public string? mediation;

    /// <summary><see cref="MEDIATION_MAX"/> or <see cref="MEDIATION_ADMOB"/>.</summary>
    [JsonIgnore] public string MediationKind => ResolveMediation(mediation, adUnitId);

    /// <summary>Where the text names none, the id tells.</summary>
    public static string ResolveMediation(string? mediation, string? adUnitId) => mediation?.Trim().ToLowerInvariant() switch
    {
        MEDIATION_MAX => MEDIATION_MAX,
        MEDIATION_ADMOB => MEDIATION_ADMOB,
        _ => adUnitId?.Trim().StartsWith(_ADMOB_ID_PREFIX, StringComparison.Ordinal) == true ? MEDIATION_ADMOB : MEDIATION_MAX,
    };
}
