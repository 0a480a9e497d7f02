namespace Velmora.MiniGames;

public sealed partial class MiniSession
{
    public const int NoButton = 0;
    public const int CashButton = 1;
    public const int AdButton = 2;

    const float ShakeFor = 0.3f;

    /// <summary>How long a skip that costs nothing asks, and is deaf to clicks that follow the last one so quickly.</summary>
    const float AsksFor = 5, DeafWhenAsking = 0.6f;

    int _skipDown;

    /// <summary>Seconds since the advert button has turned into a question; -1: it hasn't.</summary>
    float _askingT = -1;

    int _shakeOn;
    float _shakeT = -1;
    float _skipFade = 1;
    bool _adWait;

    public static bool SkipOffered => MiniGames.SkipNow.Any;

    public static bool AdReady => MiniGames.RewardedAdReady?.Invoke() ?? true;

    /// <summary>The player has paid for a skip, in cash or by an advert.</summary>
    public bool Bought { get; private set; }

    public int Price => MiniGames.BuyPartPrice(PriceJob - 1);

    public bool SkipGone => Won || DemoRuns || !SkipOffered;

    /// <summary>Under a lesson's card the buttons would seem to be the card's, and to skip only that.</summary>
    bool SkipHidden => SkipGone || Game.CardUp;

    /// <summary>The cash button on the stage, as last drawn; without size when it isn't offered.</summary>
    public Box CashBox { get; private set; } = NoBox;

    /// <summary>The advert button, likewise.</summary>
    public Box AdBox { get; private set; } = NoBox;

    static string NoAdText => L.T("Mini/No_Ad_Right_Now_Try", "No ad right now, try again in a moment");

    bool MayAskToSkip => !Won && !MiniGames.Paused && !DemoRuns && !_adWait && !_disposed;

    public void PayToSkip()
    {
        if (!MayAskToSkip)
            return;
        if (MiniGames.Spend(Price))
            Skip();
        else
            Refuse(CashButton, L.T("Shop/Not_Enough_Cash", "Not enough cash"));
    }

    public void WatchAdToSkip()
    {
        if (!MayAskToSkip)
            return;
        if (MiniGames.ShowRewardedAd is { } show && AdReady)
        {
            _adWait = true;
            show(AdvertEnded);
        }
        else if (MiniGames.ShowRewardedAd == null || MiniGames.SkipNow.AdFree)
        {
            Skip();
        }
        else
        {
            Refuse(AdButton, NoAdText);
        }
    }

    /// <summary>The game shows its solution, and the play ends as bought.</summary>
    public void Skip()
    {
        Bought = true;
        MiniAudio.Play("replace");
        StartDemo();
    }

    /// <summary>Shakes a skip button and says why.</summary>
    public void Refuse(int button, string why)
    {
        _shakeOn = button;
        _shakeT = 0;
        Flash(why, false);
    }

    void AdvertEnded(bool watched)
    {
        _adWait = false;
        if (Won || DemoRuns || _disposed)
            return;
        if (watched)
            Skip();
        else if (MiniGames.NoAdToShow?.Invoke() == true)
            Refuse(AdButton, NoAdText);
        else
            Refuse(AdButton, L.T("Mini/The_Ad_Didn_T_Finish", "The ad didn't finish, so nothing was skipped"));
    }

    bool PressSkipButton(Pt p)
    {
        if (SkipHidden || _skipFade <= 0.5f || !(In(CashBox, p) || In(AdBox, p)))
            return false;
        if (_askingT is >= 0 and < DeafWhenAsking)
            _askingT = 0;
        else
            _skipDown = In(CashBox, p) ? CashButton : AdButton;
        return true;
    }

    bool ReleaseSkipButton(Pt p)
    {
        int held = _skipDown;
        _skipDown = NoButton;
        if (held != NoButton && Clicks(held == CashButton ? CashBox : AdBox, p))
            PressedSkip(held);
        return held != NoButton;
    }

    void PressedSkip(int button)
    {
        bool free = MiniGames.ShowRewardedAd == null || MiniGames.SkipNow.AdFree;
        if (button == CashButton)
        {
            PayToSkip();
        }
        else if (free && _askingT < 0 && MayAskToSkip)
        {
            _askingT = 0;
            MiniAudio.Play("tap");
        }
        else
        {
            WatchAdToSkip();
        }
    }

    void StepSkipRow(float real)
    {
        // The question goes as it is: no other word shows while the button fades.
        _askingT = _askingT < 0 || (SkipHidden && _skipFade == 0) || _askingT > AsksFor ? -1 : _askingT + real;
        _skipFade = SkipOffered ? Math.Clamp(_skipFade + (SkipHidden ? -4 : 4) * real, 0, 1) : 0;
        if (_shakeT >= 0)
            _shakeT = _shakeT + real > ShakeFor ? -1 : _shakeT + real;
    }
}
