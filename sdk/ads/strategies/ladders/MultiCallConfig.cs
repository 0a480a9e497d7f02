using Tarvik.Services.RemoteConfigCms;

namespace Tarvik.Ads;

/// <summary>The game server's say in which ladder loads the adverts, and how.</summary>
public sealed class MultiCallConfig : ITarvikConfigCms
{
    /// <summary>The ladder's index where the first mediation serves the run.</summary>
    public int moMulProviderIndexMax;

    /// <summary>The same for the second mediation.</summary>
    public int moMulProviderIndexIronSource;

    /// <summary>The same for the second network.</summary>
    public int moMulProviderIndexAdmob;

    /// <summary>Gigabytes. A device with less runs no ladder.</summary>
    public int minRamMultiCall;

    /// <summary>After each so many failed loads in a row, a unit's floor is lowered.</summary>
    public int periodDecreaseFloor = 5;

    /// <summary>No ladder without a local network.</summary>
    public bool blockMulticallFromMobileData;

    /// <summary>How many units above a loaded one are tried next.</summary>
    public int numberAdsToLoadNext = 3;
}
