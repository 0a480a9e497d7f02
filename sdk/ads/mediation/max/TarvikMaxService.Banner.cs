namespace Tarvik.Ads;

// One banner at the bottom, which the mediation loads anew by itself once it is there.
public sealed partial class TarvikMaxService
{
    const string NewBanner = "create_banner";
    const float DpiOfADp = 160;

    string _placementIdBanner = "";

    /// <summary>Asked for, and not there yet.</summary>
    bool _callShowBanner;

    bool _bannerIsShow, _ignoreFailedBannerLoads;
    int _countAttemptBanner;

    string BannerUnit => _settings.bannerIdMaxAndroid.Trim();

    public bool IsBannerReady { get; private set; }

    public void LoadBanner()
    {
        if (!IsMaxInitialized)
            return;
        _placementIdBanner = NewBanner;
        AdViewRequestGate.Open(AdType.Banner, MAX, AdViewRequestGate.ALGORITHM_SINGLE);
        _mediation.CreateBanner(BannerUnit);
    }

    public void ShowBanner(string placementId)
    {
        (_placementIdBanner, _callShowBanner) = (placementId, true);
        if (!_settings.UseBannerMax || !IsMaxInitialized)
            return;
        _mediation.ShowBanner(BannerUnit);
        if (!IsBannerReady)
            return;
        _bannerIsShow = true;
        MediationManager.Instance.onBannerShow?.Invoke();
        if (_settings.useButtonCloseBanner)
            BannerCloseButtonUI.Show(GetBannerHeightInPixels(), true);
    }

    public void HideBanner(bool fromInit)
    {
        _callShowBanner &= fromInit;
        if (!_settings.UseBannerMax || !IsMaxInitialized)
            return;
        _mediation.HideBanner(BannerUnit);
        if (!_bannerIsShow)
            return;
        _bannerIsShow = false;
        MediationManager.Instance.onBannerHide?.Invoke();
        BannerCloseButtonUI.Hide();
    }

    /// <summary>Also before there is one, so that its room can be kept free.</summary>
    public float GetBannerHeightInPixels() =>
        _settings.UseBannerMax && _mediation != null ? _mediation.AdaptiveBannerHeightDp() * Screen.Dpi / DpiOfADp : 0;

    /// <summary>A banner that has loaded once stays when its next advert doesn't come: the mediation tries again by itself.</summary>
    public void IgnoreFailedBannerLoads() => _ignoreFailedBannerLoads = true;

    // Of the second network only.
    public void LoadCollapsibleBanner() { }

    public void ShowCollapsibleBanner() { }

    public void HideCollapsibleBanner() { }

    void OnBannerLoaded()
    {
        (_countAttemptBanner, IsBannerReady) = (0, true);
        MediationManager.Instance.onBannerLoaded?.Invoke();
        if (_callShowBanner)
            ShowBanner(_placementIdBanner);
        _callShowBanner = false;
    }

    void OnBannerLoadFailed()
    {
        if (_ignoreFailedBannerLoads)
            return;
        IsBannerReady = false;
        _countAttemptBanner++;
        host.Retry(() => _countAttemptBanner, LoadBanner);
    }
}
