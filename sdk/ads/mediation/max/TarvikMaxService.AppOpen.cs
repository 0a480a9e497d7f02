/*
 * Shows an app-open advert at start and when the player comes back, and keeps the next one
 * loading. StartAppOpen tries once and listens to the host's pause notice; a return runs Greet,
 * which either reports a skip or goes on to ShowAppOpenAdIfReady. That method shows a ready advert
 * or asks for a load, and a failed display or a close asks for the next one. The _isShowingAds
 * mark is shared with the full-screen shows, so that coming back from an advert isn't greeted with
 * another.
 */
using System.Collections;
using Tarvik.Analytics;

namespace Tarvik.Ads;

// An advert that greets a player who comes back to the game.
public sealed partial class TarvikMaxService
{
    const string _APP_OPEN_WHERE = "AppOpen";

    /// <summary>Seconds of the game's time after the return.</summary>
    const double GreetingDelay = 0.2;

    double? _showAppOpenTime;
    AdReadyInfo? _readyAppOpen;

    /// <summary>The loaded one.</summary>
    public AdReadyInfo? ReadyAppOpenInfo => IsAppOpenReady ? _readyAppOpen : null;

    /// <summary>
    /// The cooldown goes before the level. Until the first show the time is null, and a comparison
    /// with null is false, so no cooldown holds. With a cooldown of 30 and a show at 100, a return
    /// at 120 gives Cooldown, while one at 130 goes on to the level check.
    /// </summary>
    public AdSkipReason? AppOpenSkipReason =>
        Clock.Real - _showAppOpenTime < _settings.cooldownTimeMax ? AdSkipReason.Cooldown
        : AdShowReporter.CurrentLevel < _settings.minLevelShowAoaMax ? AdSkipReason.LevelGate
        : null;

    bool IsAppOpenReady => IsMaxInitialized && _mediation.IsReady(AdType.AppOpen, AppOpenUnit);
    string AppOpenUnit => _settings.AppOpenIdMaxAndroid.Trim();

    public bool InternalCanShowAppOpen(string placementId) => AppOpenSkipReason == null;

    public void IgnoreNextAoa() => _isShowingAds.Begin();

    void StartAppOpen()
    {
        host.Paused += paused =>
        {
            if (!paused)
                host.StartRoutine(Greet());
        };
        ShowAppOpenAdIfReady();
    }

    IEnumerator Greet()
    {
        yield return Wait.Seconds(GreetingDelay);
        // A mark left by a show or by IgnoreNextAoa ends the greeting before a skip or an attempt
        // is reported.
        if (_isShowingAds.Take())
            yield break;
        bool ready = IsAppOpenReady;
        if (MediationManager.Instance.GetAppOpenSkipReason(_APP_OPEN_WHERE) is { } reason)
        {
            TarvikBigDataController.Ad.OnShowSkipped(
                AdType.AppOpen, _APP_OPEN_WHERE, reason, adAvailable: ready, readyAd: MediationManager.Instance.GetReadyAppOpenInfo());
        }
        else
        {
            ShowAppOpenAdIfReady();
        }
    }

    void ShowAppOpenAdIfReady()
    {
        bool ready = IsAppOpenReady;
        TarvikBigDataController.Ad.OnShowAttempt(AdType.AppOpen, _APP_OPEN_WHERE, ready, adMediation: MAX);
        if (!ready)
        {
            LoadAppOpen();
            return;
        }
        AdShowReporter.Shown(AdType.AppOpen, _APP_OPEN_WHERE, MAX, AppOpenUnit);
        _isShowingAds.Begin();
        // The cooldown runs from the call to show; a display that fails doesn't take it back.
        _showAppOpenTime = Clock.Real;
        _mediation.Show(AdType.AppOpen, AppOpenUnit);
    }

    void LoadAppOpen()
    {
        AdViewRequestGate.Open(AdType.AppOpen, MAX, AdViewRequestGate.ALGORITHM_SINGLE);
        _mediation.Load(AdType.AppOpen, AppOpenUnit);
    }

    void OnAppOpenLoaded(string unit, AdInfo info)
    {
        _readyAppOpen = Describe(unit, info);
        ReportLoad(AdType.AppOpen, unit, info);
    }

    void OnAppOpenFailed()
    {
        _isShowingAds.End();
        LoadAppOpen();
    }

    void OnAppOpenHidden()
    {
        _isShowingAds.End();
        AdShowReporter.Closed(AdType.AppOpen, completed: null, _APP_OPEN_WHERE);
        LoadAppOpen();
        MediationManager.Instance.AdsClosed(AdType.AppOpen, _APP_OPEN_WHERE);
    }
}
