using System.Globalization;
using Newtonsoft.Json;

namespace Tarvik.Ads;

/// <summary>After or for what a native advert is shown.</summary>
public enum KvnAdType { Interstitial, Rewarded, Collapsible, Aoa, AdBreak }

/// <summary>How the server wants the native adverts; what it doesn't say is switched off.</summary>
[JsonObject(ItemNullValueHandling = NullValueHandling.Ignore)]
public sealed class KvnAdsConfigsData
{
    public KvnAdUnitConfig interstitial = new();
    public KvnAdUnitConfig rewarded = new();
    public KvnAdUnitConfig collapsible = new();
    public KvnAdUnitConfig aoa = new();
    public KvnAdUnitConfig adBreak = new();

    public KvnAdUnitConfig GetConfig(KvnAdType type) => type switch
    {
        KvnAdType.Interstitial => interstitial,
        KvnAdType.Collapsible => collapsible,
        KvnAdType.Aoa => aoa,
        KvnAdType.AdBreak => adBreak,
        _ => rewarded,
    };
}

/// <summary>One format: its units, and how often each look is drawn.</summary>
[JsonObject(ItemNullValueHandling = NullValueHandling.Ignore)]
public sealed class KvnAdUnitConfig
{
    public List<string?> adIds = [];

    /// <summary>Of the unit at the same place: by what its floor exceeds the first unit's revenue. That unit itself has 0.</summary>
    public List<string?> adMultipliers = [];

    public bool isEnable;

    /// <summary>Seconds until the close button shows.</summary>
    public int timeShowCloseButton;

    public KvnNativeAdRatio ratioAds;
    public long delayTimeForCountdown;
    public KvnTemplateRatioConfig ratioTemplate = new();
    public KvnPositionRatio openStorePositionRatio = new();
    public KvnPositionRatio closePositionRatio = new();
    public KvnNativeStyleRatio nativeStyleRatio = new();

    /// <summary>The unit without a floor, then those with one in their given order. Entries that make no sense are left out.</summary>
    public List<KvnLadderEntry> BuildLadder()
    {
        List<KvnLadderEntry> ladder = [];
        foreach (var (id, text) in adIds.Zip(adMultipliers))
        {
            bool isNumber = float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float multiplier);
            if (!isNumber || string.IsNullOrWhiteSpace(id))
                continue;
            var entry = new KvnLadderEntry(id.Trim(), multiplier);
            if (multiplier > 0 && float.IsFinite(multiplier))
                ladder.Add(entry);
            else if (multiplier == 0 && ladder is not [{ IsDefault: true }, ..])
                ladder.Insert(0, entry);
        }
        return ladder;
    }
}

public readonly record struct KvnLadderEntry(string adUnitId, float multiplier)
{
    public bool IsDefault => !(multiplier > 0);
}

public sealed class KvnTemplateRatioConfig
{
    public int style0, style1, style2, style3;

    [JsonIgnore]
    public int[] Weights => [style0, style1, style2, style3];
}

public sealed class KvnPositionRatio
{
    public int topRight, topLeft, bottomLeft, bottomRight;

    [JsonIgnore]
    public int[] Weights => [topRight, topLeft, bottomLeft, bottomRight];
}

public sealed class KvnNativeStyleRatio
{
    public int openStore, skip, countdown;

    [JsonIgnore]
    public int[] Weights => [openStore, skip, countdown];
}
