using System.Collections;

namespace Tarvik.Ads;

public sealed partial class KvnAdManager
{
    /// <summary>Without an answer, an advert on the screen counts as over after this. While the player is away, it doesn't.</summary>
    internal const double LongestAdvertSeconds = 60;

    static int _fullScreenSignalCount;
    static bool _maxDisplayedHooked;

    float _fullScreenAnswerTimeoutSeconds = 8;

    internal static bool IsAway => App.Paused || !App.Focused;

    /// <summary>A full-screen advert is on the screen, whoever shows it.</summary>
    public static void NotifyFullScreenAdDisplayed() => _fullScreenSignalCount++;

    /// <summary>A full-screen advert that shows no sign of life for so long has failed; 0 for never.</summary>
    public void SetFullScreenAnswerTimeout(float seconds) => _fullScreenAnswerTimeoutSeconds = seconds;

    /// <summary>
    /// Shows the caller's interstitial, then a native advert where one is ready. Exactly one of the answers comes, perhaps before this
    /// returns.
    /// </summary>
    /// <param name="where">The placement.</param>
    public void ShowInterstitialThenNative(
        KvnShowInterstitialDelegate? showInterstitial, Action? onSuccess, Action? onFailed, string? where)
    {
        bool finished = false, nativeStarted = false;
        RememberNativeWhere(KvnAdType.Interstitial, where);
        try
        {
            ShowKvnOverlaySafely();
            if (showInterstitial == null)
                Fail();
            else
                showInterstitial(new(OnHidden, Fail));
            StartFullScreenAnswerWatchdog("Interstitial", () => finished || nativeStarted, Fail);
        }
        catch (Exception fault)
        {
            Log.Error("[KVN] an interstitial couldn't be shown", fault);
            Fail();
        }

        void OnHidden()
        {
            if (finished || nativeStarted)
                return;
            nativeStarted = true;
            ShowNativeAfter(KvnAdType.Interstitial, () => Finish(onSuccess));
        }

        void Fail() => Finish(onFailed);

        void Finish(Action? answer)
        {
            if (finished)
                return;
            finished = true;
            ForceHideKvnOverlayNow();
            SafeInvoke(answer);
        }
    }

    /// <summary>The same for a rewarded advert: a success is an earned reward.</summary>
    /// <inheritdoc cref="ShowInterstitialThenNative"/>
    public void ShowRewardedThenNative(KvnShowRewardedDelegate? showRewarded, Action? onSuccess, Action? onFailed, string? where)
    {
        RememberNativeWhere(KvnAdType.Rewarded, where);
        ShowKvnOverlaySafely();
        var flow = new KvnRewardedNativeFlow(showRewarded, done => ShowNativeAfter(KvnAdType.Rewarded, done), onSuccess, onFailed);
        flow.Start();
        StartFullScreenAnswerWatchdog("Rewarded", () => flow.Answered, flow.OnDisplayFailed);
    }

    /// <summary>
    /// Calls <paramref name="onSilent"/> when neither this advert answers nor any comes on the screen. While the player is away the watch
    /// rests, and begins anew on the return.
    /// </summary>
    public void StartFullScreenAnswerWatchdog(string flowName, Func<bool> hasAnswer, Action onSilent)
    {
        HookMaxDisplayedOnce();
        if (_fullScreenAnswerTimeoutSeconds > 0 && !hasAnswer())
            StartRoutine(AwaitAnswer(flowName, hasAnswer, onSilent));
    }

    /// <summary>Runs at the end of the frame, with the game in sight again.</summary>
    internal void RunAfterHideOverlay(Action? callback) => StartRoutine(HideOverlayThen(callback));

    IEnumerator HideOverlayThen(Action? callback)
    {
        yield return Wait.EndOfFrame;
        ForceHideKvnOverlayNow();
        SafeInvoke(callback);
    }

    IEnumerator AwaitAnswer(string flowName, Func<bool> hasAnswer, Action onSilent)
    {
        int signals = _fullScreenSignalCount;
        double deadline = Clock.Real + _fullScreenAnswerTimeoutSeconds;
        while (Clock.Real < deadline)
        {
            yield return null;
            if (hasAnswer())
                yield break;
            if (IsAway)
                deadline = Math.Max(deadline, Clock.Real + _fullScreenAnswerTimeoutSeconds);
            // It may be another advert's, one that was given up and comes late.
            if (signals != _fullScreenSignalCount)
                (signals, deadline) = (_fullScreenSignalCount, Clock.Real + LongestAdvertSeconds);
        }
        string silence = $"Ad toàn màn không trả callback nào sau {_fullScreenAnswerTimeoutSeconds}s";
        Log.Error($"{_Tag}[KVN][{flowName}] {silence}: tắt overlay, trả fail về game");
        onSilent();
    }

    /// <summary>The screen stays black only where a native advert follows.</summary>
    void ShowNativeAfter(KvnAdType type, Action done)
    {
        if (!IsNativeReady(type))
            ForceHideKvnOverlayNow();
        ShowTrackedNativeByType(type, done);
    }

    static void HookMaxDisplayedOnce()
    {
        if (_maxDisplayedHooked || AdNetworks.Mediation is not { } mediation)
            return;
        _maxDisplayedHooked = true;
        mediation.Displayed += (format, _, _) =>
        {
            if (format is AdType.Interstitial or AdType.Reward)
                NotifyFullScreenAdDisplayed();
        };
    }
}
