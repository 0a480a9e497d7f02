namespace Tarvik.Ads;

/// <summary>What a mediation tells of one advert.</summary>
public sealed record AdInfo(string Unit, string FormatText)
{
    public string NetworkName { get; init; } = "";
    public string NetworkPlacement { get; init; } = "";
    public string Placement { get; init; } = "";
    public string CreativeId { get; init; } = "";
    public string DspName { get; init; } = "";

    /// <summary>US dollars for one impression.</summary>
    public double Revenue { get; init; }

    /// <summary>"exact", "publisher_defined", "estimated" or "undefined".</summary>
    public string Precision { get; init; } = "undefined";

    public long LatencyMs { get; init; }

    /// <summary>The networks that were asked, in their order.</summary>
    public IReadOnlyList<AdWaterfallStep> Waterfall { get; init; } = [];
}

/// <param name="LoadState">1 for the network that filled.</param>
public sealed record AdWaterfallStep(string Network, int LoadState);

/// <param name="Code">Its name goes into the records.</param>
public sealed record AdError(AdErrorCode Code, string Message = "", long LatencyMs = 0);

public enum AdErrorCode
{
    Unspecified = -1,
    NoFill = 204,
    AdLoadFailed = -5001,
    AdDisplayFailed = -4205,
    NetworkError = -1000,
    NetworkTimeout = -1001,
    NoNetwork = -1009,
    FullscreenAdAlreadyShowing = -23,
    FullscreenAdNotReady = -24,
}
