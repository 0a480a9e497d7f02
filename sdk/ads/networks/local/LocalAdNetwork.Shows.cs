namespace Tarvik.Ads;

// Full-screen adverts of all kinds, one at a time. The game counts as put away meanwhile, as it is on a phone, though its frames go on.
public sealed partial class LocalAdNetwork
{
    const double LateRewardSeconds = 0.2;

    /// <summary>Somebody is being told of the reward of an advert that was watched.</summary>
    public event Action<LocalAdvert>? Earned;

    /// <summary>While there is none, adverts run their time unseen.</summary>
    public IAdStage? Stage { get; set; }

    /// <summary>A full-screen advert is up.</summary>
    public bool Showing { get; private set; }

    internal void Show(LocalAdvert? advert, ShowNotices notices)
    {
        if (Showing)
            Later(0, () => notices.Failed(AdErrorCode.FullscreenAdAlreadyShowing));
        else if (advert is not { Fresh: true })
            Later(0, () => notices.Failed(AdErrorCode.FullscreenAdNotReady));
        else if (advert.Hollow || Happens(Script.showFails))
            Later(0, () => notices.Failed(AdErrorCode.AdDisplayFailed));
        else if (Happens(Script.silent))
            TellLate(advert, notices);
        else
            Open(advert, notices);
    }

    void TellLate(LocalAdvert advert, ShowNotices notices)
    {
        if (Script.silentSeconds <= 0)
            return;
        Later(Script.silentSeconds, notices.Opened);
        Later(Script.silentSeconds, notices.Paid);
        Later(Script.silentSeconds, () => Reward(advert, notices));
        Later(Script.silentSeconds, notices.Closed);
    }

    void Open(LocalAdvert advert, ShowNotices notices)
    {
        bool late = Happens(Script.lateReward), patient = !Happens(Script.closedEarly), over = false;
        Showing = true;
        Later(0, () =>
        {
            App.SetPaused(true);
            notices.Opened();
            if (Stage is { } stage)
                stage.Show(advert, Script.watchSeconds, () => Later(0, notices.Clicked), Close);
            else
                Later(patient ? Script.watchSeconds : Script.watchSeconds / 2, () => Close(patient));
        });

        void Close(bool watched)
        {
            if (over)
                return;
            over = true;
            Showing = false;
            App.SetPaused(false);
            Later(0, notices.Paid);
            if (watched && !late)
                Later(0, () => Reward(advert, notices));
            Later(0, notices.Closed);
            if (watched && late)
                Later(LateRewardSeconds, () => Reward(advert, notices));
        }
    }

    void Reward(LocalAdvert advert, ShowNotices notices)
    {
        if (advert.Format != AdType.Reward)
            return;
        Earned?.Invoke(advert);
        notices.Rewarded();
    }
}
