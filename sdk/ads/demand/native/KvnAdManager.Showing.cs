using System.Collections;

namespace Tarvik.Ads;

public sealed partial class KvnAdManager
{
    const int _NATIVE_SHOWN_OVERLAY_HOLD_MIN_FRAMES = 5;
    const float _NATIVE_SHOWN_OVERLAY_HOLD_SECONDS = 1;
    const float _NATIVE_SHOW_COMPLETION_TIMEOUT_SECONDS = 60;
    const float _NATIVE_SHOW_HIDE_GRACE_SECONDS = 2;
    const float LostShowGraceSeconds = 0.5f;

    /// <summary>When each format was last asked to show.</summary>
    readonly Dictionary<KvnAdType, double> _nativeShownAt = [];

    /// <summary>How many hold the game back for a native advert: each that is on the screen, and whoever else says so.</summary>
    int _kvnNativePauseDepth;

    int _nativeShownOverlayHoldMinFrames = _NATIVE_SHOWN_OVERLAY_HOLD_MIN_FRAMES;
    float _nativeShownOverlayHoldSeconds = _NATIVE_SHOWN_OVERLAY_HOLD_SECONDS;
    float _nativeShowCompletionTimeoutSeconds = _NATIVE_SHOW_COMPLETION_TIMEOUT_SECONDS;
    Routine? _hideOverlayAfterNativeShownRoutine, _kvnNativeResumeRecoveryRoutine;

    /// <summary>How long the screen stays black once a native advert was shown.</summary>
    public void SetNativeShownOverlayHold(int minFrames, float seconds) =>
        (_nativeShownOverlayHoldMinFrames, _nativeShownOverlayHoldSeconds) = (Math.Max(0, minFrames), Math.Max(0, seconds));

    /// <summary>After this, a native advert that hasn't been closed is taken down; 0 for never.</summary>
    public void SetNativeShowCompletionTimeout(float seconds) => _nativeShowCompletionTimeoutSeconds = seconds;

    /// <summary>
    /// The game waits for a native advert that somebody else shows. When the player was away and nothing is on the screen any more, the
    /// wait is over by itself, and the game is in sight again.
    /// </summary>
    public void BeginNativePause() => _kvnNativePauseDepth++;

    public void EndNativePause() => _kvnNativePauseDepth = Math.Max(0, _kvnNativePauseDepth - 1);

    public bool IsNativeReady(KvnAdType type) => _preparedAds[type].FindBestReadySlot() != null;

    /// <summary>Shows the format's best advert, if there is one.</summary>
    /// <param name="onDone">
    /// Once, when it was closed, or at once when there is none. A collapsible one stays on the screen, and nobody waits for its end.
    /// </param>
    public void ShowTrackedNativeByType(KvnAdType adType, Action? onDone)
    {
        _nativeShownAt[adType] = Clock.Real;
        var info = _preparedAds[adType];
        if (info.Showing != null || info.FindBestReadySlot() is not { Ad: { } ad } slot)
        {
            SafeInvoke(onDone);
            PrepareNextAd(adType);
            return;
        }
        slot.Ad = null;
        bool waits = adType != KvnAdType.Collapsible;
        var show = info.Showing = new KvnNativeShow(adType, ad, waits ? onDone : null);
        if (waits)
            BeginNativePause();
        ad.ShowNativeAd(_kvnAdsConfigsData.GetConfig(adType).closePositionRatio.Weights, () => EndNativeShow(show));
        if (!waits)
        {
            SafeInvoke(onDone);
            return;
        }
        _hideOverlayAfterNativeShownRoutine?.Stop();
        _hideOverlayAfterNativeShownRoutine = StartRoutine(HideOverlayLater());
        StartRoutine(WatchNativeShow(show));
    }

    /// <inheritdoc cref="ShowTrackedNativeByType"/>
    public void ShowTrackedNativeWithFallback(KvnAdType type, Action? onDone) => ShowTrackedNativeByType(type, onDone);

    public void HideTrackedNative(KvnAdType type) => _preparedAds[type].Showing?.Ad.HideNativeAd();

    /// <summary>The black screen, until it is hidden.</summary>
    public void ShowKvnOverlaySafely() => KvnAdOverlay.Instance.Show();

    public void HideKvnOverlaySafely() => ForceHideKvnOverlayNow();

    /// <summary>Whatever was to hide it later has nothing left to do.</summary>
    public void ForceHideKvnOverlayNow()
    {
        _hideOverlayAfterNativeShownRoutine?.Stop();
        KvnAdOverlay.Instance.Hide();
    }

    protected override void OnPause(bool paused)
    {
        if (!paused)
            RecoverAfterReturn();
    }

    protected override void OnFocus(bool focused)
    {
        if (focused)
            RecoverAfterReturn();
    }

    bool IsShowing(KvnNativeShow show) => _preparedAds[show.Type].Showing == show;

    /// <summary>Whoever tells it first: the plug-in, or one of those who watch it.</summary>
    void EndNativeShow(KvnNativeShow show)
    {
        if (!IsShowing(show))
            return;
        show.Ad.Destroy();
        _preparedAds[show.Type].Showing = null;
        if (show.Type != KvnAdType.Collapsible)
        {
            EndNativePause();
            // The player comes back from an advert, and isn't greeted by another.
            TarvikMaxService.Current?.IgnoreNextAoa();
            GameEvent.Emit(MediationManager.EVENT_SHOWING_ADS);
        }
        PrepareNextAd(show.Type);
        SafeInvoke(() => OnNativeAdHidden?.Invoke(show.Type));
        SafeInvoke(show.Done);
    }

    /// <summary>An advert that is never closed is hidden, and if that doesn't end it either, given up.</summary>
    IEnumerator WatchNativeShow(KvnNativeShow show)
    {
        if (_nativeShowCompletionTimeoutSeconds <= 0)
            yield break;
        yield return Wait.RealSeconds(_nativeShowCompletionTimeoutSeconds);
        if (!IsShowing(show))
            yield break;
        HideTrackedNative(show.Type);
        yield return Wait.RealSeconds(_NATIVE_SHOW_HIDE_GRACE_SECONDS);
        if (!IsShowing(show))
            yield break;
        ForceHideKvnOverlayNow();
        EndNativeShow(show);
    }

    void RecoverAfterReturn()
    {
        _kvnNativeResumeRecoveryRoutine?.Stop();
        _kvnNativeResumeRecoveryRoutine = StartRoutine(EndLostShows());
    }

    /// <summary>An advert that was up when the player left may be gone without a word.</summary>
    IEnumerator EndLostShows()
    {
        yield return null;
        yield return null;
        yield return Wait.EndOfFrame;
        if (_kvnNativePauseDepth == 0)
            yield break;
        var showing = _preparedAds.Values.Select(info => info.Showing).OfType<KvnNativeShow>();
        KvnNativeShow[] shows = [.. showing.Where(show => show.Type != KvnAdType.Collapsible)];
        if (shows.Length == 0)
        {
            _kvnNativePauseDepth = 0;
            ForceHideKvnOverlayNow();
        }
        // Otherwise each is watched.
        if (_nativeShowCompletionTimeoutSeconds > 0)
            yield break;
        yield return Wait.RealSeconds(LostShowGraceSeconds);
        foreach (var show in shows.Where(IsShowing))
            EndNativeShow(show);
    }

    IEnumerator HideOverlayLater()
    {
        for (int i = 0; i < _nativeShownOverlayHoldMinFrames; i++)
            yield return Wait.EndOfFrame;
        yield return Wait.RealSeconds(_nativeShownOverlayHoldSeconds);
        KvnAdOverlay.Instance.Hide();
    }
}
