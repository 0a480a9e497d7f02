/*
 * Shows an app-open advert when the app returns to the foreground. StartAppOpen fills the slot and
 * listens for state changes; Greet waits briefly, checks the mark and the limits, and
 * ShowAppOpenAd takes the advert and reloads after its close or failure.
 */
using System.Collections;

namespace Tarvik.Ads;

// An advert that greets a player who comes back to the game.
public sealed partial class TarvikGmaService
{
    /// <summary>Seconds of the game's time after the return.</summary>
    const double GreetingDelay = 0.2;

    double? _showAppOpenTime;

    /// <summary>
    /// Before the first greeting the time is null, the comparison is false and no cooldown applies.
    /// With a cooldown of 30 and a greeting at 100, a return at 120 is refused and one at 130
    /// passes, if the level suffices.
    /// </summary>
    public bool InternalCanShowAppOpen(string placementId) =>
        !(Clock.Real - _showAppOpenTime < _settings?.cooldownTimeGa) && AdShowReporter.CurrentLevel >= (_settings?.minLevelShowAoaMax ?? 0);

    public void IgnoreNextAoa() => _isShowingAds.Begin();

    void StartAppOpen(string unit)
    {
        _appOpen = MakeSlot(AdType.AppOpen, unit, _mobileAds.LoadAppOpen);
        _appOpen.Load();
        _mobileAds.AppStateChanged += foreground =>
        {
            if (foreground)
                host.StartRoutine(Greet());
        };
    }

    IEnumerator Greet()
    {
        yield return Wait.Seconds(GreetingDelay);
        // Take comes first, so it runs on every return, even one that the limits would refuse.
        if (!_isShowingAds.Take() && InternalCanShowAppOpen(APP_OPEN_WHERE) && MediationManager.Instance.CanShowAppOpen(APP_OPEN_WHERE))
            ShowAppOpenAd();
    }

    void ShowAppOpenAd()
    {
        if (_appOpen!.Take() is not { } ad)
            return;
        var response = ad.Response;
        ad.Paid += value => OnPaid(AdType.AppOpen, APP_OPEN_WHERE, value, response, Clock.Real - _showAppOpenTime ?? 0, hasClick: false);
        ad.Failed += _ => Reload();
        ad.Closed += () =>
        {
            Reload();
            MediationManager.Instance.AdsClosed(AdType.AppOpen, APP_OPEN_WHERE);
        };
        _isShowingAds.Begin();
        _showAppOpenTime = Clock.Real;
        ad.Show();

        void Reload()
        {
            _isShowingAds.End();
            ad.Destroy();
            _appOpen.Load();
        }
    }
}
