/*
 * Connects the second network's adverts with the rest of the game through static delegates, which
 * AdmobMediationTarvikBridge.InstallHooks fills. Questions go through Ask, which returns a fixed
 * fallback when the hook is null or throws; notices go through Tell, which is an Ask with an
 * unused answer. Callers therefore need neither a null check nor a try block. When the app stops,
 * Clear empties the hooks, and they have to be installed again before anything is reported.
 */
namespace Tarvik.Ads;

/// <summary>
/// All that the second network's adverts need from outside, and all that they report. Whatever a hook throws, the advert goes on, and the
/// question has its plain answer.
/// </summary>
public static class AdmobMediationHooks
{
    public static Func<AdmobRemoteSettings?>? remoteConfigProvider;
    public static Func<AdmobAdFormat, double>? externalBestRevenueProvider;
    /// <summary>
    /// Gets the format and the other mediation's unit id. ExternalTier raises a negative answer to
    /// 0, so -1, a missing provider and a throwing one all mean tier 0.
    /// </summary>
    public static Func<AdmobAdFormat, string, int>? externalTierProvider;
    public static Action<AdmobImpressionInfo>? onImpression;
    public static Action<AdmobAdFormat>? onAdRequested, onAdDisplayed, onAdClicked;
    public static Action<AdmobAdFormat, string?, string>? onAdShown;
    public static Action<AdmobShowFailedInfo>? onAdShowFailed;
    /// <summary>
    /// The flag tells whether the advert was completed; for an interstitial the bridge leaves it
    /// out of its report.
    /// </summary>
    public static Action<AdmobAdFormat, bool>? onAdClosed;
    public static Action<AdmobLoadResult>? onLoadResult;
    public static Action<string>? onTrackEvent;
    public static Func<int>? levelProvider;
    public static Func<string?>? uaChannelProvider;
    public static Func<int?>? daysSinceInstallProvider;
    public static Action? onAdFlowBegin, onAdFlowEnd;

    static AdmobMediationHooks() => App.Stopped += Clear;

    /// <summary>
    /// Null stands for a missing provider, a throwing one and a provider that answered null; the
    /// caller can't tell them apart.
    /// </summary>
    public static AdmobRemoteSettings? ReadRemoteSettings() => Ask(remoteConfigProvider, ask => ask(), null);

    /// <summary>US dollars for one impression of the best advert that another mediation has ready.</summary>
    public static double ExternalBestRevenue(AdmobAdFormat format) => Ask(externalBestRevenueProvider, ask => ask(format), 0);

    /// <summary>The place of another mediation's unit on its ladder.</summary>
    public static int ExternalTier(AdmobAdFormat format, string adUnitId) =>
        Math.Max(0, Ask(externalTierProvider, ask => ask(format, adUnitId), 0));

    public static int Level() => Ask(levelProvider, ask => ask(), 0);

    /// <summary>By which network the player came.</summary>
    public static string? UaChannel() => Ask(uaChannelProvider, ask => ask(), null);

    /// <summary>
    /// Null means that nobody could answer. The bridge's own provider gives 1 for an installation
    /// time it can't read.
    /// </summary>
    public static int? DaysSinceInstall() => Ask(daysSinceInstallProvider, ask => ask(), null);

    public static void Impression(AdmobImpressionInfo info) => Tell(onImpression, hear => hear(info));
    public static void AdRequested(AdmobAdFormat format) => Tell(onAdRequested, hear => hear(format));
    public static void AdShown(AdmobAdFormat format, string? where, string adUnitId) =>
        Tell(onAdShown, hear => hear(format, where, adUnitId));

    public static void AdDisplayed(AdmobAdFormat format) => Tell(onAdDisplayed, hear => hear(format));
    public static void AdShowFailed(AdmobShowFailedInfo info) => Tell(onAdShowFailed, hear => hear(info));
    public static void AdClicked(AdmobAdFormat format) => Tell(onAdClicked, hear => hear(format));
    public static void AdClosed(AdmobAdFormat format, bool adCompleted) => Tell(onAdClosed, hear => hear(format, adCompleted));
    public static void LoadResult(AdmobLoadResult result) => Tell(onLoadResult, hear => hear(result));
    /// <summary>
    /// Needs one EndAdFlow for each call. AdmobFullscreenAds.Show begins the flow before the advert
    /// and ends it when the advert is hidden, fails or was not there after all.
    /// </summary>
    public static void BeginAdFlow() => Tell(onAdFlowBegin, hear => hear());
    public static void EndAdFlow() => Tell(onAdFlowEnd, hear => hear());

    public static void Track(string? eventName)
    {
        // A missing name is dropped here, so the hook can rely on a text that isn't empty.
        if (!string.IsNullOrEmpty(eventName))
            Tell(onTrackEvent, hear => hear(eventName));
    }

    /// <summary>
    /// The hook arrives as an argument, so the null check and the call see the same delegate even
    /// when the field is cleared in between.
    /// </summary>
    static T Ask<THook, T>(THook? hook, Func<THook, T> question, T otherwise) where THook : Delegate
    {
        try
        {
            // The question is asked inside the try block, so a throwing
            // externalBestRevenueProvider, for example, gives a revenue of 0 and the caller goes
            // on.
            return hook == null ? otherwise : question(hook);
        }
        catch (Exception fault)
        {
            Log.ErrorOnce($"[ads] {hook?.Method.Name} failed", fault);
            return otherwise;
        }
    }

    /// <summary>
    /// Wraps the notice as a question whose answer nobody reads, so that one try block serves both
    /// kinds of hook.
    /// </summary>
    static void Tell<THook>(THook? hook, Action<THook> notice) where THook : Delegate => Ask(hook, heard =>
    {
        notice(heard);
        return true;
    }, false);

    /// <summary>
    /// A hook added to this class must be added here too, or its delegate would outlive the stop
    /// and keep its target in memory.
    /// </summary>
    static void Clear()
    {
        (remoteConfigProvider, externalBestRevenueProvider, externalTierProvider) = (null, null, null);
        (onImpression, onAdRequested, onAdDisplayed, onAdClicked, onAdShown) = (null, null, null, null, null);
        (onAdShowFailed, onAdClosed, onLoadResult, onTrackEvent) = (null, null, null, null);
        (levelProvider, uaChannelProvider, daysSinceInstallProvider, onAdFlowBegin, onAdFlowEnd) = (null, null, null, null, null);
    }
}
