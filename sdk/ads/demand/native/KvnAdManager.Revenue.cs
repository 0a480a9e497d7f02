using System.Runtime.CompilerServices;
using Tarvik.Analytics;
using Tarvik.Services;

namespace Tarvik.Ads;

public sealed partial class KvnAdManager
{
    const string _USD = "USD";
    const string AdFormat = "native";
    const string AdmobSource = "AdMob";
    const double MicrosPerUnit = 1_000_000;

    static readonly ConditionalWeakTable<AdParam, object> _kvnImpressions = new();
    static readonly object _kvnImpressionMarker = new();

    /// <summary>The placement of the advert that each format's native one follows.</summary>
    readonly Dictionary<KvnAdType, string?> _nativeWhere = [];

    /// <summary>The record tells of a native advert of this manager.</summary>
    public static bool IsKvnImpression(AdParam? param) => param != null && _kvnImpressions.TryGetValue(param, out _);

    static string PlacementOf(KvnAdType type) => type switch
    {
        KvnAdType.Interstitial => "kvn_interstitial",
        KvnAdType.Rewarded => "kvn_rewarded",
        KvnAdType.Collapsible => "kvn_collapsible",
        KvnAdType.Aoa => "kvn_aoa",
        _ => "kvn_adBreak",
    };

    static string NativeWhen(KvnAdType type) => type switch
    {
        KvnAdType.Interstitial => "after_interstitial",
        KvnAdType.Rewarded => "after_rewarded",
        KvnAdType.Collapsible => "collapsible",
        KvnAdType.Aoa => "app_open",
        _ => "ad_break",
    };

    static bool IsUsdOrUnknown(string? currency) =>
        string.IsNullOrEmpty(currency) || currency.Equals(_USD, StringComparison.OrdinalIgnoreCase);

    void RememberNativeWhere(KvnAdType type, string? where) => _nativeWhere[type] = string.IsNullOrWhiteSpace(where) ? null : where;

    void OnPaid(KvnAdType type, KvnAdPaid paid)
    {
        string placement = PlacementOf(type), network = string.IsNullOrEmpty(paid.Source) ? AdmobSource : paid.Source;
        double revenue = paid.Micros / MicrosPerUnit;
        SafeInvoke(() => TarvikFirebaseLog.LogKvn(AdFormat, paid.Source, paid.Unit, paid.Micros, paid.Currency, placement));
        InDollars("CSAdInfo", () => SendCsAdInfo(type, network, revenue, placement));
        SafeInvoke(() => TarvikMmpLog.LogKvn(AdFormat, paid.Source, paid.Unit, paid.Micros, paid.Currency, placement));
        InDollars("dòng BigData", () => LogToBigData(type, network, paid.Unit, revenue));
        SafeInvoke(() => OnNativeAdPaid?.Invoke(type, paid));

        void InDollars(string name, Action report)
        {
            if (IsUsdOrUnknown(paid.Currency))
                SafeInvoke(report);
            else
                Log.Error($"{_Tag}[KVN][{type}] Native paid bằng {paid.Currency}, không phải USD: bỏ {name}");
        }
    }

    void SendCsAdInfo(KvnAdType type, string network, double revenue, string placement)
    {
        int seconds = _nativeShownAt.TryGetValue(type, out double shownAt) ? (int)(Clock.Real - shownAt) : 0;
        new CSAdInfo($"{Guid.NewGuid()}", placement, $"{AdType.Native}", network, AdShowReporter.MEDIATION_ADMOB, seconds, revenue).Send();
    }

    void LogToBigData(KvnAdType type, string network, string? unit, double revenue)
    {
        AdShowReporter.AddClientAdInfo(AdType.Native, revenue);
        var record = new AdParam
        {
            type = AdType.Native,
            adMediation = AdShowReporter.MEDIATION_ADMOB,
            adNetwork = network,
            adUnitId = unit,
            adFormatRaw = $"{type}",
            adRev = revenue,
            currentLevel = AdmobMediationHooks.Level(),
            adWhen = NativeWhen(type),
        };
        record.adWhere = _nativeWhere.GetValueOrDefault(type) ?? record.adWhere;
        _kvnImpressions.Add(record, _kvnImpressionMarker);
        TarvikBigDataController.Ad.OnImpression(record);
    }
}
