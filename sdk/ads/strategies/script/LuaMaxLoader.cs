using System.Globalization;

namespace Tarvik.Ads;

/// <summary>The script's adverts of the primary mediation. A unit that was loaded here once belongs to the script for the whole run.</summary>
sealed class LuaMaxLoader : ILuaAdLoader
{
    const string FloorKey = "jC7Fp";
    const string RetriesKey = "disable_auto_retries";

    readonly IAdMediation network;
    readonly HashSet<(AdType, string)> owned = [], _retryDisabled = [];

    public LuaMaxLoader(IAdMediation network)
    {
        this.network = network;
        network.Loaded += (format, unit, info) => Heard(format, unit, () =>
            LuaAdMonetize.OnAdLoaded(format, unit, info.Revenue * 1000, info.NetworkName, info.LatencyMs));
        network.LoadFailed += (format, unit, error) => Heard(format, unit, () =>
            LuaAdMonetize.OnAdLoadFailed(format, unit, $"{error.Code} {error.Message}", error.LatencyMs));
        network.Displayed += (format, unit, _) => Heard(format, unit, () => LuaAdMonetize.OnAdDisplayed(format, unit));
        network.DisplayFailed += (format, unit, error, _) => Heard(format, unit, () =>
            LuaAdMonetize.OnAdShowFailed(format, unit, error.Code.ToString()));
        network.Hidden += (format, unit, _) => Heard(format, unit, () => LuaAdMonetize.OnAdHidden(format, unit));
        network.Clicked += (format, unit, _) => Heard(format, unit, () => LuaAdMonetize.OnAdClicked(format, unit));
        network.RewardReceived += (format, unit, _) => Heard(format, unit, () => LuaAdMonetize.OnAdRewarded(format, unit));
        network.RevenuePaid += (format, unit, info) => Heard(format, unit, () =>
            LuaAdMonetize.OnAdPaid(format, unit, info.Revenue, info.Precision, info.NetworkName, LuaPaidDetail.FromMax(info)));
    }

    public string Mediation => LuaAdRecord.MEDIATION_MAX;

    public void Load(LuaAdRecord record)
    {
        if (owned.Add((record.format, record.adUnitId)))
        {
            ExternalMaxAdUnits.Claim(record.adUnitId);
            ExternalMaxAdUnits.MarkPriceAnchor(record.adUnitId);
        }
        DisableAutoRetry(record.format, record.adUnitId);
        network.SetUnitExtra(record.format, record.adUnitId, FloorKey, record.floor.ToString(CultureInfo.InvariantCulture));
        network.Load(record.format, record.adUnitId);
    }

    /// <summary>Only the script decides when to try again.</summary>
    public void DisableAutoRetry(AdType format, string adUnitId)
    {
        if (adUnitId != "" && _retryDisabled.Add((format, adUnitId)))
            network.SetUnitExtra(format, adUnitId, RetriesKey, "true");
    }

    public bool IsReady(LuaAdRecord record) => network.IsReady(record.format, record.adUnitId);

    public bool Show(LuaAdRecord record, string? where)
    {
        if (!IsReady(record))
            return false;
        network.Show(record.format, record.adUnitId, where);
        return true;
    }

    void Heard(AdType format, string unit, Action notice)
    {
        if (owned.Contains((format, unit)))
            notice();
    }
}
