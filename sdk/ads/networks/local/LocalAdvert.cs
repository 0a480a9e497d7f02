namespace Tarvik.Ads;

/// <summary>A test advert, from its load to its end.</summary>
/// <param name="Cpm">US dollars for 1000 impressions.</param>
public sealed record LocalAdvert(AdType Format, string Unit, double Cpm)
{
    public const string OwnNetwork = "Local";

    public string Network { get; init; } = OwnNetwork;
    public string CreativeId { get; init; } = "";

    /// <summary>The real time from which it can't be shown any more.</summary>
    public double ExpiresAt { get; init; }

    public long LatencyMs { get; init; }

    /// <summary>The pool's slot through which it came.</summary>
    public string? Slot { get; init; }

    /// <summary>A fill without an advert: showing it fails.</summary>
    public bool Hollow { get; init; }

    /// <summary>US dollars for one impression.</summary>
    public double Revenue => Cpm / 1000;

    public long Micros => (long)Math.Round(Revenue * 1e6);
    public bool Fresh => Clock.Real < ExpiresAt;
}
