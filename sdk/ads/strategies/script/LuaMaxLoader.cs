/*
 * Loads and shows the script's adverts through the primary mediation and passes its events on to
 * LuaAdMonetize. The mediation reports on all its units, so Heard lets through just those that
 * Load has taken over, and HeardOfShow also compares the creative with the one shown last. Events
 * are handed on at once, without posting. The unit id serves as the key, so a record used here
 * must have no linkedAdUnitId, or its notices would match no show.
 */
using System.Globalization;

namespace Tarvik.Ads;

/// <summary>The script's adverts of the primary mediation. A unit that was loaded here once belongs to the script for the whole run.</summary>
sealed class LuaMaxLoader : ILuaAdLoader
{
    const string FloorKey = "jC7Fp";
    const string RetriesKey = "disable_auto_retries";

    readonly IAdMediation network;
    /// <summary>
    /// Neither set shrinks. A unit can be in _retryDisabled without being owned, as LuaAdMonetize
    /// turns retries off before the first load.
    /// </summary>
    readonly HashSet<(AdType, string)> owned = [], _retryDisabled = [];

    /// <summary>The creatives of the adverts that loaded last, and of those that were shown last.</summary>
    readonly Dictionary<(AdType, string), string> loaded = [], shown = [];

    public LuaMaxLoader(IAdMediation network)
    {
        this.network = network;
        network.Loaded += (format, unit, info) => Heard(format, unit, () =>
        {
            // Noted before the announcement, so that a show started from there already knows its
            // creative.
            loaded[(format, unit)] = info.CreativeId;
            // The mediation tells revenue for one impression, the record wants it for 1000: 0.004
            // becomes 4.
            LuaAdMonetize.OnAdLoaded(format, unit, info.Revenue * 1000, info.NetworkName, info.LatencyMs);
        });
        // Not checked by creative, since a failed load has none to compare.
        network.LoadFailed += (format, unit, error) => Heard(format, unit, () =>
            LuaAdMonetize.OnAdLoadFailed(format, unit, $"{error.Code} {error.Message}", error.LatencyMs));
        network.Displayed += (format, unit, info) => HeardOfShow(format, unit, info, () => LuaAdMonetize.OnAdDisplayed(format, unit));
        network.DisplayFailed += (format, unit, error, info) => HeardOfShow(format, unit, info, () =>
            LuaAdMonetize.OnAdShowFailed(format, unit, error.Code.ToString()));
        network.Hidden += (format, unit, info) => HeardOfShow(format, unit, info, () => LuaAdMonetize.OnAdHidden(format, unit));
        network.Clicked += (format, unit, info) => HeardOfShow(format, unit, info, () => LuaAdMonetize.OnAdClicked(format, unit));
        network.RewardReceived += (format, unit, info) => HeardOfShow(format, unit, info, () =>
            LuaAdMonetize.OnAdRewarded(format, unit));
        // Here the revenue stays that of one impression, as OnAdPaid expects.
        network.RevenuePaid += (format, unit, info) => HeardOfShow(format, unit, info, () =>
            LuaAdMonetize.OnAdPaid(format, unit, info.Revenue, info.Precision, info.NetworkName, LuaPaidDetail.FromMax(info)));
    }

    public string Mediation => LuaAdRecord.MEDIATION_MAX;

    public void Load(LuaAdRecord record)
    {
        // Add is true just the first time, so a unit is claimed once, and before its first load
        // can be answered.
        if (owned.Add((record.format, record.adUnitId)))
        {
            ExternalMaxAdUnits.Claim(record.adUnitId);
            ExternalMaxAdUnits.MarkPriceAnchor(record.adUnitId);
        }
        DisableAutoRetry(record.format, record.adUnitId);
        // Set anew before each load, as the floor may have changed. A floor of 0 is sent too,
        // which replaces the one from the load before.
        network.SetUnitExtra(record.format, record.adUnitId, FloorKey, record.floor.ToString(CultureInfo.InvariantCulture));
        network.Load(record.format, record.adUnitId);
    }

    /// <summary>Only the script decides when to try again.</summary>
    public void DisableAutoRetry(AdType format, string adUnitId)
    {
        // An empty id is passed over, and a unit that was already set isn't set again.
        if (adUnitId != "" && _retryDisabled.Add((format, adUnitId)))
            network.SetUnitExtra(format, adUnitId, RetriesKey, "true");
    }

    public bool IsReady(LuaAdRecord record) => network.IsReady(record.format, record.adUnitId);

    public bool Show(LuaAdRecord record, string? where)
    {
        if (!IsReady(record))
            return false;
        // Copied before the show, because notices may follow at once and because a later load of
        // the same unit overwrites the entry in loaded. An unknown creative becomes "", which
        // switches the check off.
        shown[(record.format, record.adUnitId)] = loaded.GetValueOrDefault((record.format, record.adUnitId), "");
        network.Show(record.format, record.adUnitId, where);
        return true;
    }

    /// <summary>Passes over what is told late, of an advert that was given up.</summary>
    void HeardOfShow(AdType format, string unit, AdInfo info, Action notice)
    {
        // If creative A was given up and B is now on, a late "hidden" of A is dropped and doesn't
        // close B. When either side is empty they can't be told apart, so the notice passes and
        // LuaAdMonetize matches it by format and unit alone.
        if (shown.GetValueOrDefault((format, unit), "") is var creative && (creative == "" || info.CreativeId == "" || creative == info.CreativeId))
            Heard(format, unit, notice);
    }

    void Heard(AdType format, string unit, Action notice)
    {
        // Units that other code loads through the same mediation end here.
        if (owned.Contains((format, unit)))
            notice();
    }
}
