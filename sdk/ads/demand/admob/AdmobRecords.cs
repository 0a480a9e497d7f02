namespace Tarvik.Ads;

/// <summary>The numbers are those of the first four <see cref="AdType"/>s.</summary>
public enum AdmobAdFormat { Banner, Interstitial, Rewarded, AppOpen }

/// <summary>How one load ended. An eCPM is US dollars for 1000 impressions.</summary>
public sealed record AdmobLoadResult(AdmobAdFormat format, string adUnitId, bool success)
{
    /// <summary>None when the request had no floor.</summary>
    public double? floorEcpmUsd { get; init; }

    /// <summary>What the floor was the multiple of the competing advert's revenue by.</summary>
    public double? multiplier { get; init; }

    public double? estimatedEcpmUsd { get; init; }
    public string? network { get; init; }
    public string? errorCode { get; init; }
    public string? errorMessage { get; init; }
    public long loadingMs { get; init; }
}

/// <summary>One paid impression.</summary>
public sealed record AdmobImpressionInfo(AdmobAdFormat format, string adUnitId)
{
    public string network { get; init; } = "";
    public string currency { get; init; } = "";

    /// <summary>Of this impression, in the currency.</summary>
    public double revenue { get; init; }

    public string precision { get; init; } = "";
    public string where { get; init; } = "";
    public double? floorEcpmUsd { get; init; }
    public double? estimatedEcpmUsd { get; init; }
}

/// <summary>An advert that was there and couldn't be shown.</summary>
public sealed record AdmobShowFailedInfo(AdmobAdFormat format, string? errorCode, string adUnitId)
{
    public string? network { get; init; }
    public double? floorEcpmUsd { get; init; }
    public double? estimatedEcpmUsd { get; init; }
}

/// <summary>The ad units, as JSON of <see cref="AdmobMetaAdsConfigsData"/>, or none.</summary>
public sealed record AdmobRemoteSettings(string? moMulAdmobMetaConfig);
