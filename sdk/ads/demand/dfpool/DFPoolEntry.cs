namespace Tarvik.Ads;

/// <summary>A loaded advert of the second network, which the plug-in holds.</summary>
sealed class DFPoolEntry
{
    /// <summary>By which the plug-in knows it.</summary>
    public required int handle;

    public required string admobAdUnitId;
    public double multiplier;

    /// <summary>0 for the default unit.</summary>
    public double floorEcpmUsd;

    public bool isDefault;

    /// <summary>For one impression.</summary>
    public double valueUsd;

    public string? adSource;
    public DateTime expiresAtUtc;
    public DateTime loadedAtUtc;

    /// <summary>Where it is lent to.</summary>
    public DFPoolSlot? borrowedBy;

    /// <summary>Loads that the mediation has failed with it.</summary>
    public int rejectCount;

    public string? responseId;

    /// <summary>The network was told how its response ended.</summary>
    public bool lossRecorded;

    public double SecondsLeft => (expiresAtUtc - AdClock.UtcNow).TotalSeconds;
    public string Network => string.IsNullOrEmpty(adSource) ? "AdMob" : adSource;
}
