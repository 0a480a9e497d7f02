namespace Velmora.MiniGames;

public static partial class MiniGames
{
    /// <summary>The host's language code, asked before each game opens.</summary>
    public static Func<string>? HostLanguage;

    public static Func<int>? GetCash = ReadTestWallet;

    /// <summary>Takes a price from the player's cash; true when it was paid.</summary>
    public static Func<int, bool>? TrySpend = SpendFromTestWallet;

    /// <summary>Told the new cash after a payment.</summary>
    public static Action<int>? OnCash;

    /// <summary>The price of a skip, by job number less one.</summary>
    public static Func<int, int> PriceFor = WebPrice;

    /// <summary>Shows a rewarded advert and calls back whether it was watched. Without it the advert button skips for free.</summary>
    public static Action<Action<bool>>? ShowRewardedAd;

    /// <summary>Without it: true.</summary>
    public static Func<bool>? RewardedAdReady;

    /// <summary>After a failed advert: whether there simply was none.</summary>
    public static Func<bool>? NoAdToShow;

    /// <summary>Without it: true.</summary>
    public static Func<bool>? AdSkipAllowed;

    /// <summary>Without it: false.</summary>
    public static Func<bool>? CashSkipAllowed;

    /// <summary>The size of a web game's panel in pixels.</summary>
    public static Func<(int Width, int Height)>? Panel = WholeScreen;

    /// <summary>Offers a request to the web host; true when it takes it and will answer it.</summary>
    public static Func<MiniGameRequest, bool>? WebOpen = WebGameView.Open;

    public static Func<bool>? WebIsOpen = IsWebOpen;

    public static Action? WebCancel = CancelWeb;

    static MiniGames() => App.Stopped += ForgetRun;

    /// <summary>The next run starts without a host, as the first did.</summary>
    static void ForgetRun()
    {
        (GetCash, TrySpend, PriceFor, Panel, TestWallet) = (ReadTestWallet, SpendFromTestWallet, WebPrice, WholeScreen, FullTestWallet);
        RewardedAdReady = NoAdToShow = AdSkipAllowed = CashSkipAllowed = null;
        (HostLanguage, OnCash, ShowRewardedAd, Opened, Closed) = (null, null, null, null, null);
        (WebOpen, WebIsOpen, WebCancel) = (WebGameView.Open, IsWebOpen, CancelWeb);
        (Meeting, Board, Tier, MaxSolderLines, RuleLesson, DeviceKey) = (0, 0, -1, 0, null, null);
        (Print, WiresTo, Heats) = (null, null, false);
        (Paused, DeterministicPuzzles, WebFirst) = (false, true, false);
    }

    static bool IsWebOpen() => WebGameView.Current != null;

    static void CancelWeb() => WebGameView.Current?.Cancel();

    static (int, int) WholeScreen() => (Screen.Width, Screen.Height);
}
