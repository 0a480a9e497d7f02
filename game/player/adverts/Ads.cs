using Tarvik;

namespace Velmora.Player;

/// <summary>
/// The game's one door to advertising. An advert network fills the hooks; whatever it does or throws, one advert shows at a time and
/// each request is answered exactly once.
/// </summary>
public static class Ads
{
    /// <summary>Shows a rewarded advert for a placement, and tells whether it was watched.</summary>
    public static Action<string, Action<bool>>? Provider;

    public static Func<string, bool>? RewardedReady, RewardedAllowed;
    public static Func<bool>? ReadyCheck;
    public static Action<string, Action>? InterstitialProvider;
    public static Action<bool>? BannerProvider;
    public static Func<int, float>? BannerRoomProvider;

    /// <summary>Darkens the screen, and later starts the advert that it is given.</summary>
    public static Action<Action>? Curtain;

    public static Action? CurtainOff;

    /// <summary>
    /// The network's own tools for developers. The inspector is told this device's test id, and says what went wrong, or null; the
    /// debugger answers false while the network is still starting.
    /// </summary>
    public static Action<string, Action<string?>>? Inspector;
    public static Func<bool>? MediationDebugger;

    /// <summary>For developers: how a simulated advert fails.</summary>
    public static bool SimulateFail, SimulateNoAd;

    static bool? offered;
    static bool allowedWarned;

    static Ads() => App.Stopped += ResetStatic;

    /// <summary>Forced adverts have been switched on or off.</summary>
    public static event Action? ForcedChanged;

    /// <summary>The settings name an advert network, so what an advert earns carries its sign.</summary>
    public static bool Offered
    {
        get => offered ??= !string.IsNullOrWhiteSpace((string?)Settings.Read("ads")?["network"]);
        set => offered = value;
    }

    /// <summary>There is no network: what an advert would earn is given at once.</summary>
    public static bool Simulated => !Offered;

    /// <summary>A developer's switch: no advert shows, and every reward is given.</summary>
    public static bool Off
    {
        get => Save.Data.adsOff;
        set
        {
            Save.Data.adsOff = value;
            Save.Write();
            ForcedChanged?.Invoke();
        }
    }

    public static bool ForcedOff => Off;
    public static bool Busy { get; private set; }

    /// <summary>The last rewarded request failed for want of an advert.</summary>
    public static bool NoAdToShow { get; private set; }

    public static bool BannerWanted { get; private set; }
    public static bool Ready => Off || Simulated || (Provider != null && (ReadyCheck?.Invoke() ?? true));
    public static string NoAdText => Lang.T("Ads/No_Ad_Right_Now_Try", "No ad right now, try again in a moment");

    /// <summary>Whether the limits of this placement leave room for one more.</summary>
    public static bool Allowed(string placement)
    {
        try
        {
            return Off || (RewardedAllowed?.Invoke(placement) ?? true);
        }
        catch (Exception fault)
        {
            if (!allowedWarned)
                Log.Warn($"[ads] limits of '{placement}' not readable: {fault.Message}");
            return allowedWarned = true;
        }
    }

    public static void ShowRewarded(string placement, Action<bool>? done)
    {
        NoAdToShow = false;
        if (Busy || Off)
        {
            done?.Invoke(!Busy);
        }
        else if (Simulated)
        {
            NoAdToShow = SimulateNoAd;
            string outcome = SimulateNoAd ? "no ad to show" : SimulateFail ? "closed early" : "watched";
            Log.Info($"[ads] rewarded '{placement}' (simulated): {outcome}");
            done?.Invoke(!SimulateNoAd && !SimulateFail);
        }
        else if (Provider is { } provider)
        {
            HandOver(provider, placement, done);
        }
        else
        {
            NoAdToShow = true;
            Log.Warn($"[ads] rewarded '{placement}': no ad network wired, nothing granted");
            done?.Invoke(false);
        }
    }

    public static void ShowInterstitial(string placement, Action? done)
    {
        if (ForcedOff || Busy || InterstitialProvider is not { } provider)
        {
            if (Off)
                Log.Info($"[ads] interstitial '{placement}' skipped: Ads off in the cheat sheet");
            done?.Invoke();
            return;
        }

        bool called = false;
        Busy = true;
        try
        {
            provider(placement, Over);
        }
        catch (Exception fault)
        {
            Log.Warn($"[ads] interstitial '{placement}' failed: {fault.Message}");
            Over();
        }

        void Over()
        {
            if (called)
                return;
            (called, Busy) = (true, false);
            done?.Invoke();
        }
    }

    public static void Banner(bool show)
    {
        BannerWanted = show;
        TellBanner(show && !ForcedOff);
    }

    /// <summary><see cref="BannerWanted"/> stays as it is.</summary>
    public static void HideBanner() => TellBanner(false);

    /// <summary>The screen pixels to keep free for a banner in the job of this number.</summary>
    public static float BannerRoom(int job)
    {
        try
        {
            return ForcedOff ? 0 : MathF.Max(0, BannerRoomProvider?.Invoke(job) ?? 0);
        }
        catch (Exception fault)
        {
            Log.Warn("[ads] banner room: " + fault.Message);
            return 0;
        }
    }

    public static void ResetStatic()
    {
        (Provider, RewardedReady, RewardedAllowed, ReadyCheck, InterstitialProvider) = (null, null, null, null, null);
        (BannerProvider, BannerRoomProvider, Curtain, CurtainOff, ForcedChanged, offered) = (null, null, null, null, null, null);
        (Inspector, MediationDebugger) = (null, null);
        SimulateFail = SimulateNoAd = allowedWarned = Busy = NoAdToShow = BannerWanted = false;
    }

    static void HandOver(Action<string, Action<bool>> provider, string placement, Action<bool>? done)
    {
        bool called = false;
        Busy = true;
        try
        {
            bool ready = RewardedReady?.Invoke(placement) ?? true;
            provider(placement, watched =>
            {
                if (called)
                    return;
                Log.Info($"[ads] rewarded '{placement}': {(watched ? "watched" : "not watched")}");
                Answer(watched, noAd: !watched && !ready);
            });
        }
        catch (Exception fault)
        {
            Log.Warn($"[ads] rewarded '{placement}' failed: {fault.Message}");
            if (!called)
                Answer(watched: false, noAd: true);
        }

        void Answer(bool watched, bool noAd)
        {
            (called, Busy, NoAdToShow) = (true, false, noAd);
            done?.Invoke(watched);
        }
    }

    static void TellBanner(bool show)
    {
        try
        {
            BannerProvider?.Invoke(show);
        }
        catch (Exception fault)
        {
            Log.Warn("[ads] banner: " + fault.Message);
        }
    }
}
