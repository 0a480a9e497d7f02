/*
 * Turns advert events into records for the data controller and, for paid impressions, for the
 * partners. The event methods run inside Safe, which swallows exceptions; helpers such as
 * AddClientAdInfo and TellAttribution don't, so their callers see a failure. Requested opens the
 * view gate for a type, and ShowFailed and Closed close it. Revenue fills the gaps in an
 * Impression, passes it to TellPartners unless it's marked bigDataOnly, and then sends the full
 * record.
 */
using System.Globalization;
using Tarvik.Analytics;
using Tarvik.Services;

namespace Tarvik.Ads;

/// <summary>
/// Records the adverts that aren't the network services' own. A report that fails ends there, and the advert goes on.
/// </summary>
public static class AdShowReporter
{
    /// <summary>
    /// Both written into the records and compared in Revenue, where it decides the network's
    /// fallback name.
    /// </summary>
    public const string MEDIATION_ADMOB = "Admob";
    public const string MEDIATION_MAX = "Max";

    /// <summary>
    /// Differs in case from MEDIATION_ADMOB, so the two can't be swapped: this one names the
    /// platform, or a missing network, to the receivers.
    /// </summary>
    const string _PLATFORM_ADMOB = "AdMob";
    const string _PLATFORM_MAX = "Max";
    /// <summary>
    /// The LoadState by which LoadedWaterfallPosition knows the network that filled.
    /// </summary>
    const int Filled = 1;

    /// <summary>Of the player; none until the mediation knows.</summary>
    public static string? CountryCode
    {
        // No mediation, an empty code and an exception all give null, so it can be read outside
        // Safe as well.
        get
        {
            try
            {
                return AdNetworks.Mediation?.CountryCode is { Length: > 0 } code ? code : null;
            }
            catch (Exception)
            {
                return null;
            }
        }
    }

    public static int CurrentLevel
    {
        get
        {
            try
            {
                return LevelData.Instance.level;
            }
            catch (Exception)
            {
                // Stands for a level that can't be read; the reports go out with it.
                return 0;
            }
        }
    }

    /// <summary>
    /// Sends no record, only opens the gate. The mediation is fixed, so this isn't for adverts of
    /// the first one.
    /// </summary>
    public static void Requested(AdType type) =>
        Safe(() => AdViewRequestGate.Open(type, MEDIATION_ADMOB, AdViewRequestGate.ALGORITHM_DFPOOL));

    /// <param name="multiplier">Of the floor; 0 for none.</param>
    public static void LoadResult(
        AdType type, string? adUnitId, bool success, double multiplier, double floorEcpmUsd, double? estimatedEcpmUsd, string? network,
        string? error, long loadingMs) => Safe(() => TarvikBigDataController.Ad.OnLoadResult(new AdLoadResultParam
        {
            adType = type,
            adUnitId = adUnitId,
            adMediation = MEDIATION_ADMOB,
            success = success,
            tier = multiplier > 0 ? multiplier : null,
            floor = floorEcpmUsd > 0 ? floorEcpmUsd : null,
            ecpmFloor = floorEcpmUsd,
            estimatedEcpm = estimatedEcpmUsd,
            networkName = network,
            errorMess = error,
            loadingMs = loadingMs,
        }));

    /// <summary>
    /// A blank place and an empty unit id are passed as null, not as text.
    /// </summary>
    public static void Shown(AdType type, string? where, string mediation, string? adUnitId) =>
        Safe(() => TarvikBigDataController.Ad.OnShown(new AdShowParam
        {
            type = type,
            adWhere = where.NullIfBlank(),
            adMediation = mediation,
            adUnitId = adUnitId.NullIfEmpty(),
        }));

    public static void Clicked(AdType type) => Safe(() => TarvikBigDataController.Ad.OnClicked(type));

    public static void ShowFailed(
        AdType type, string? errorCode, string? adUnitId, string? network, double? floorEcpmUsd, double? estimatedEcpmUsd) => Safe(() =>
        {
            // A missing code is recorded as "unknown"; unit and network go on as they came.
            TarvikBigDataController.Ad.OnShowFailed(
                type, errorCode.NullIfEmpty() ?? "unknown", adUnitId, network, floorEcpmUsd, estimatedEcpmUsd);
            // A failed show ends what Requested opened for this type, just as Closed does.
            AdViewRequestGate.Close(type);
        });

    /// <param name="completed">For a rewarded one.</param>
    public static void Closed(AdType type, bool? completed, string? where) => Safe(() =>
    {
        TarvikBigDataController.Ad.OnClosed(type, adCompleted: completed, adWhere: where.NullIfBlank());
        AdViewRequestGate.Close(type);
    });

    public static void Revenue(Impression info) => Safe(() =>
    {
        // The type's name serves as the partners' format, and as the raw format where the
        // impression brings none.
        string format = info.type.ToString();
        string unitName = info.adUnitId.NullIfEmpty() ?? "unknown";
        // The first mediation has adverts of many networks, and not each says its name.
        string network = info.network.NullIfEmpty() ?? (info.mediation == MEDIATION_ADMOB ? _PLATFORM_ADMOB : "unknown");
        // Skipping this also leaves the player's stored earnings, the revenue mark and the value
        // trackers untouched, since TellPartners updates them.
        if (!info.bigDataOnly)
            TellPartners(info, format, unitName, network);

        var param = new AdParam
        {
            type = info.type,
            adMediation = info.mediation,
            adNetwork = network,
            adUnitId = unitName,
            adFormatRaw = info.formatRaw.NullIfEmpty() ?? format,
            adInstanceName = info.instanceName.NullIfEmpty(),
            adPrecision = info.precision,
            adRev = info.revenue,
            adCountry = CountryCode,
            currentLevel = info.currentLevel ?? CurrentLevel,
            ecpmFloor = info.floorEcpmUsd,
            estimatedEcpm = info.estimatedEcpmUsd,
            waterfallPosition = info.waterfallPosition,
            extraMeta = info.extraMeta is { Count: > 0 } ? info.extraMeta : null,
        };
        // Assigned only when there is a place, so that otherwise the field keeps whatever value
        // the new parameter object has.
        if (info.where.NullIfBlank() is { } where)
            param.adWhere = where;
        TarvikBigDataController.Ad.OnImpression(param);
    });

    /// <summary>The impression with what the mediation says of the advert.</summary>
    public static Impression WithMax(Impression info, AdInfo? adInfo) => adInfo == null ? info : info with
    {
        instanceName = adInfo.NetworkPlacement,
        formatRaw = adInfo.FormatText,
        waterfallPosition = LoadedWaterfallPosition(adInfo),
        extraMeta = MaxExtraMeta(adInfo),
    };

    /// <summary>Which of the networks that were asked has filled; the first is 1.</summary>
    public static int? LoadedWaterfallPosition(AdInfo? adInfo)
    {
        // Without advert info the comparison is with null and therefore false, so the loop doesn't
        // run and the result is null. If the second network of the list is the filled one, i is 1
        // and the result 2.
        for (int i = 0; i < adInfo?.Waterfall.Count; i++)
        {
            if (adInfo.Waterfall[i].LoadState == Filled)
                return i + 1;
        }
        return null;
    }

    /// <summary>
    /// Empty texts are left out. With neither value present the result is null instead of an empty
    /// map.
    /// </summary>
    public static FieldMap? MaxExtraMeta(AdInfo? adInfo)
    {
        var extras = new FieldMap()
            .PutIfNotNull("creative_id", adInfo?.CreativeId.NullIfEmpty())
            .PutIfNotNull("dsp", adInfo?.DspName.NullIfEmpty());
        return extras.Count > 0 ? extras : null;
    }

    /// <summary>
    /// Any type but Reward gives "Interstitial", so only the two full-screen kinds belong here.
    /// </summary>
    public static string AdmobFormatRaw(AdType type) => type == AdType.Reward ? "Rewarded" : "Interstitial";

    /// <summary>Of the second network's codes.</summary>
    public static string PrecisionName(int code) => code switch
    {
        1 => "Estimated",
        2 => "PublisherProvided",
        3 => "Precise",
        _ => "Unknown",
    };

    public static void AddClientAdInfo(AdType type, double revenue) => GameData4AdInfo.Instance.Add(type, revenue);

    /// <summary>
    /// Can be called for each impression: the record returns at once when the mark is already set.
    /// </summary>
    public static void MarkRevenueSentToMmp() => GameData4AntiFraude.Instance.MarkRevenueSent();

    /// <summary>With the player's level.</summary>
    public static void TellAttribution(string eventName) => TarvikMmpLog.LogEvent(
        eventName, new() { [TarvikMmpLog.MMP_LEVEL] = CurrentLevel.ToString(CultureInfo.InvariantCulture) });

    static void TellPartners(Impression info, string format, string unitName, string network)
    {
        // Whatever isn't the first mediation, even a missing name, is reported under the second
        // one's platform.
        string platform = info.mediation == MEDIATION_MAX ? _PLATFORM_MAX : _PLATFORM_ADMOB;
        TarvikFirebaseLog.LogImpression(platform, network, unitName, format, info.revenue);
        // Without a place the format takes its position in the call.
        TarvikMmpLog.LogRevenue(network, format, info.revenue, unitName, info.where.NullIfEmpty() ?? format);
        // Only after LogRevenue has returned, so an exception there leaves the mark unset.
        MarkRevenueSentToMmp();
        LogZorbelKelpin.Instance.Log(info.revenue, info.type);
        AddClientAdInfo(info.type, info.revenue);
    }

    /// <summary>
    /// Catches what the action throws while it runs; work that the action leaves running in the
    /// background is outside its reach.
    /// </summary>
    static void Safe(Action report)
    {
        try
        {
            report();
        }
        catch (Exception)
        {
            // No record is worth an advert.
        }
    }

    /// <summary>One paid impression. Revenue is in US dollars, an eCPM in dollars for a thousand.</summary>
    public readonly record struct Impression
    {
        public AdType type { get; init; }

        /// <summary><see cref="MEDIATION_MAX"/> or <see cref="MEDIATION_ADMOB"/>.</summary>
        public string mediation { get; init; }

        /// <summary>
        /// Null or empty is reported as "unknown".
        /// </summary>
        public string? adUnitId { get; init; }
        public string? network { get; init; }
        public double revenue { get; init; }
        public string? precision { get; init; }
        /// <summary>
        /// Without it the record gets no place, and the attribution call gets the format.
        /// </summary>
        public string? where { get; init; }
        public double? floorEcpmUsd { get; init; }
        public double? estimatedEcpmUsd { get; init; }

        /// <summary>Where somebody else than the game's records knows it.</summary>
        public int? currentLevel { get; init; }

        /// <summary>
        /// WithMax fills this and the three below from the advert info; they stay null unless it or
        /// the caller sets them.
        /// </summary>
        public int? waterfallPosition { get; init; }
        public string? instanceName { get; init; }
        public string? formatRaw { get; init; }
        public FieldMap? extraMeta { get; init; }

        /// <summary>The partners hear of it from somebody else.</summary>
        public bool bigDataOnly { get; init; }
    }
}
