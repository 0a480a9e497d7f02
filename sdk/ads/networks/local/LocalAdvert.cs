namespace Tarvik.Ads;

/// <summary>A test advert, from its load to its end.</summary>
public sealed record LocalAdvert(AdType Format, string Unit, double Cpm)
{
    public string Network { get; init; } = "Local";
    public string CreativeId { get; init; } = "";

    /// <summary>The real time from which it can't be shown any more.</summary>
    public double ExpiresAt { get; init; }

    public long LatencyMs { get; init; }

    /// <summary>US dollars for one impression.</summary>
    public double Revenue => Cpm / 1000;

    public bool Fresh => Clock.Real < ExpiresAt;
}
