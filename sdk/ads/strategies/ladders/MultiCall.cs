using Tarvik.Analytics;
using Tarvik.Services;
using Tarvik.Services.RemoteConfigCms;

namespace Tarvik.Ads;

/// <summary>
/// Coordinates the ladders: keeps the units that the game server sends, prepares the mediation for them, picks the run's ladder and hands
/// the shows to it. Main thread only.
/// </summary>
public sealed partial class MultiCall
{
    /// <summary>The mediation's name for a unit's floor.</summary>
    public const string KEY_SET_BID_FLOOR = "jC7Fp";

    /// <summary>Floors are for 1000 impressions, revenues for one.</summary>
    public const double MULTIPLIER = 1000;

    static MultiCall? instance;

    readonly List<IMultiCallProvider> _providers =
    [
        new MultiCallMaxProvider0(), new MultiCallMaxProvider1(), new MultiCallMaxProvider2(),
        new MultiCallMaxProvider3(), new MultiCallMaxProvider4(), new MultiCallMaxProvider5(),
        new MultiCallMaxProvider6(), new MultiCallMaxProvider7(), new MultiCallMaxProvider8(),
    ];

    IMultiCallProvider? _provider;
    bool? _isLowEndDeviceCached;

    static MultiCall() => App.Stopped += () => instance = null;

    public static MultiCall Instance => instance ??= new MultiCall();

    /// <summary>The ladder that the game server has chosen for the run's network.</summary>
    public static int ProviderIndex => MediationManager.Instance.CurrentMediationType switch
    {
        MediationType.Max => Config.moMulProviderIndexMax,
        MediationType.LevelPlay => Config.moMulProviderIndexIronSource,
        MediationType.Admob => Config.moMulProviderIndexAdmob,
        _ => 0,
    };

    public static MultiCallConfig Config => ZConfig.Config<MultiCallConfig>();

    /// <summary>Found out once a run.</summary>
    public bool IsLowEndDevice => _isLowEndDeviceCached ??= Hardware.MemoryMegabytes / 1024f < Config.minRamMultiCall;

    /// <summary>The server allows ladders on a local network only, and there is none.</summary>
    public bool IsUseMobileData => Config.blockMulticallFromMobileData && DeviceSignals.Reachability != NetworkReachability.Local;

    /// <summary>Some ladder loads from the run's network.</summary>
    public bool HasLadder => Provider != null;

    public bool IsInterstitialReady => Provider?.IsInterstitialReady ?? false;
    public bool IsRewardedVideoReady => Provider?.IsRewardedVideoReady ?? false;

    /// <summary>Once chosen, it stays for the run. An index that no ladder has gives the first.</summary>
    IMultiCallProvider? Provider =>
        _provider ??= Candidates.FirstOrDefault(ladder => ladder.GetIndex == ProviderIndex) ?? Candidates.FirstOrDefault();

    IEnumerable<IMultiCallProvider> Candidates =>
        _providers.Where(ladder => ladder.MediationType == MediationManager.Instance.CurrentMediationType);

    /// <summary>US dollars for 1000 impressions; none without a revenue.</summary>
    public static double? ToEcpm(double revenue) => revenue > 0 ? revenue * MULTIPLIER : null;

    /// <summary>After so many seconds of real time, and never within this call.</summary>
    public static void DelayCall(double seconds, Action action) => MainGameObj.Instance.CallAfter(seconds, action);

    /// <summary>Beside the ladders that are there from the start.</summary>
    public void Register(IMultiCallProvider provider)
    {
        if (!_providers.Contains(provider))
            _providers.Add(provider);
    }

    public AdReadyInfo? PeekInterstitial() => Provider?.PeekInterstitial();

    /// <inheritdoc cref="IMultiCallProvider.BestMaxRevenue"/>
    public double BestMaxRevenue(AdType type) => Provider?.BestMaxRevenue(type) ?? AdTypeMultiCall.NO_AD;

    /// <inheritdoc cref="IMultiCallProvider.ShowInterstitial"/>
    public void ShowInterstitial(string? placementId, Action? onInterstitialClosed, Action? onFailed = null, bool showForRewarded = false)
    {
        if (Provider is { } ladder)
            ladder.ShowInterstitial(placementId, onInterstitialClosed, onFailed, showForRewarded);
        else
            onInterstitialClosed?.Invoke();
    }

    /// <inheritdoc cref="IMultiCallProvider.ShowRewardedVideo"/>
    public void ShowRewardedVideo(string? placementId, Action? onRewardedComplete, Action? onFailed, bool allowInterstitial = false)
    {
        if (Provider is { } ladder)
            ladder.ShowRewardedVideo(placementId, onRewardedComplete, onFailed, allowInterstitial);
        else
            onFailed?.Invoke();
    }
}
