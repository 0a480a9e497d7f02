using Tarvik.Analytics;

namespace Tarvik.Ads;

/// <summary>Interstitials or rewarded adverts of the first mediation: what is loaded, and the show that is on.</summary>
sealed class FullScreenFormat(AdType type, string unit)
{
    /// <summary>Revenue that stands for "no advert".</summary>
    public const double NoAd = -100;

    public AdType Type => type;

    /// <summary>The settings' own; none loads where a ladder or a script does.</summary>
    public string Unit { get; } = unit.Trim();

    public bool IsEnabled => Unit != "";

    /// <summary>US dollars for one impression of the advert that loaded last.</summary>
    public double Revenue { get; set; }

    public string Network { get; set; } = "";
    public AdReadyInfo? Ready { get; set; }

    /// <summary>And neither shown nor known to be lost.</summary>
    public bool IsLoaded { get; set; }

    /// <summary>Of the advert that loaded last; empty where the network doesn't tell.</summary>
    public string Creative { get; set; } = "";

    /// <summary>In a row.</summary>
    public int FailedLoads { get; set; }

    public string Placement { get; set; } = "";

    /// <summary>It was shown, and its end hasn't been told.</summary>
    public bool IsOpen { get; set; }

    /// <summary>Of the settings' own unit.</summary>
    public FullScreenShow? Show { get; set; }
}
