namespace Velmora.MiniGames;

public sealed partial class MiniSession
{
    public const int NoButton = 0;
    public const int CashButton = 1;
    public const int AdButton = 2;

    /// <summary>Skipping is for whoever is stuck: it is offered after this many seconds without headway.</summary>
    public const float SkipAfter = 45;

    /// <summary>It never comes up under the hand, but once that has rested for so long.</summary>
    const float HandRests = 4;

    const float ShakeFor = 0.3f;

    /// <summary>A click that was meant for something else can't hit a button that has only just come, nor its question.</summary>
    const float DeafWhenNew = 1.5f, DeafWhenAsking = 0.6f;

    const float AsksFor = 5;

    int _skipDown;

    /// <summary>The skip button that has turned into a question, and for how long.</summary>
    (int Button, float Seconds) _asking;

    /// <summary>How long the skip row has been there, and the hand off the board.</summary>
    float _skipUpFor, _handOffFor = HandRests;

    /// <summary>How far this try has come at best.</summary>
    float _headway;

    int _shakeOn;
    float _shakeT = -1;
    float _skipFade = 1;
    bool _adWait;

    public static bool SkipOffered => MiniGames.SkipNow.Any;

    public static bool AdReady => MiniGames.RewardedAdReady?.Invoke() ?? true;

    /// <summary>The player has paid for a skip, in cash or by an advert.</summary>
    public bool Bought { get; private set; }

    public int Price => MiniGames.BuyPartPrice(PriceJob - 1);

    /// <summary>Seconds at the board without headway, over all its restarts.</summary>
    public float StuckFor { get; set; }

    public bool SkipGone => Won || DemoRuns || Game.CardUp || StuckFor < SkipAfter || !SkipOffered
        || (_skipUpFor == 0 && _handOffFor < HandRests);

    /// <summary>The next press and release of a skip button counts.</summary>
    public bool SkipListens => !SkipGone && _skipUpFor >= DeafWhenNew && (_asking.Button == NoButton || _asking.Seconds >= DeafWhenAsking);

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
        if (SkipGone || _skipFade <= 0.5f || !(In(CashBox, p) || In(AdBox, p)))
            return false;
        if (SkipListens)
            _skipDown = In(CashBox, p) ? CashButton : AdButton;
        return true;
    }

    bool ReleaseSkipButton(Pt p)
    {
        int held = _skipDown;
        _skipDown = NoButton;
        if (held != NoButton && In(held == CashButton ? CashBox : AdBox, p))
            PressedSkip(held);
        return held != NoButton;
    }

    /// <summary>The first press only asks, unless the answer would be no use.</summary>
    void PressedSkip(int button)
    {
        bool asks = _asking.Button != button && MayAskToSkip && (button == AdButton || MiniGames.Cash >= Price);
        _asking = (asks ? button : NoButton, 0);
        if (asks)
            MiniAudio.Play("tap");
        else if (button == CashButton)
            PayToSkip();
        else
            WatchAdToSkip();
    }

    void StepSkipRow(float real)
    {
        StuckFor += Won || DemoRuns || Game.CardUp ? 0 : real;
        _handOffFor = _gamePress != null ? 0 : _handOffFor + real;
        // Once it has been offered, it stays.
        if (Game.Headway > _headway)
            (_headway, StuckFor) = (Game.Headway, StuckFor < SkipAfter ? 0 : StuckFor);
        _skipUpFor = SkipGone ? 0 : _skipUpFor + real;
        _asking = SkipGone || _asking.Seconds > AsksFor ? default : _asking with { Seconds = _asking.Seconds + real };
        _skipFade = SkipOffered ? Math.Clamp(_skipFade + (SkipGone ? -4 : 4) * real, 0, 1) : 0;
        if (_shakeT >= 0)
            _shakeT = _shakeT + real > ShakeFor ? -1 : _shakeT + real;
    }
}
