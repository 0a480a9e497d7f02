namespace Tarvik.Ads;

/// <summary>
/// How the local network behaves: "script" in the settings file "ads". Shares go from 0 to 1, prices are US dollars for 1000 impressions,
/// times are seconds.
/// </summary>
public sealed class LocalAdScript
{
    /// <summary>The same seed, asked for the same, gives the same adverts.</summary>
    public int seed = 1;

    public string country = "US";
    public double initSeconds = 0.5;

    /// <summary>The player is asked for consent before anything else.</summary>
    public bool consentRequired;

    /// <summary>Every load fails for want of a connection.</summary>
    public bool offline;

    /// <summary>Share of the loads that find an advert, provided its price reaches the floor.</summary>
    public double fillRate = 1;

    public double minLatency = 0.2, maxLatency = 1.2;
    public double minPrice = 2, maxPrice = 20;

    /// <summary>Fixed prices of single units.</summary>
    public Dictionary<string, double> prices = [];

    /// <summary>What a failed load says, by name of <see cref="AdErrorCode"/>, drawn by lot.</summary>
    public string[] errors = [nameof(AdErrorCode.NoFill)];

    /// <summary>How long a loaded advert can be shown.</summary>
    public double expiresAfter = 3600;

    /// <summary>How long an advert must be watched for its reward.</summary>
    public double watchSeconds = 5;

    /// <summary>Between two adverts of a banner.</summary>
    public double bannerSeconds = 30;

    /// <summary>Share of the shows of which nothing is told in time.</summary>
    public double silent;

    /// <summary>When a silent show tells everything after all; 0 for never.</summary>
    public double silentSeconds;

    /// <summary>Share of the shows that fail at once.</summary>
    public double showFails;

    /// <summary>Share of the rewards that are told only after the close.</summary>
    public double lateReward;

    /// <summary>Share of the pool's slots that fill although they hold no advert.</summary>
    public double hollow;

    /// <summary>Where nobody looks: share of the adverts that are closed before their reward is earned.</summary>
    public double closedEarly;
}
