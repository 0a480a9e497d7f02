/*
 * Runs two independent banners, a plain and a collapsible one, whose views are made at their first
 * load and reused afterwards. A wish to show the plain banner is remembered in _callShowBanner and
 * carried out by OnBannerLoaded, so ShowBanner may come before the load. MakeBanner gives both
 * views their retries and their revenue records.
 */
namespace Tarvik.Ads;

public sealed partial class TarvikGmaService
{
    string _placementIdBanner = "";

    /// <summary>Asked for, and not there yet.</summary>
    bool _callShowBanner;

    IMobileBanner? _bannerView, _collapsibleBannerView;

    public bool IsBannerReady { get; private set; }

    public void LoadBanner()
    {
        // Does nothing before the network has started or when the settings have this banner off.
        // Retries come back here too, so the handlers are attached just once, when the view is
        // made.
        if (!_isInitialized || _settings is not { UseBannerGa: true })
            return;
        if (_bannerView == null)
        {
            _bannerView = MakeBanner(AdType.Banner, _settings.bannerIdGAAndroid, LoadBanner);
            _bannerView.Loaded += OnBannerLoaded;
            _bannerView.LoadFailed += _ => IsBannerReady = false;
            _bannerView.Opened += () => MediationManager.Instance.onBannerShow?.Invoke();
            _bannerView.Closed += () => MediationManager.Instance.onBannerHide?.Invoke();
        }
        _bannerView.Load(new Dictionary<string, string>());
    }

    /// <summary>One that the player can fold up.</summary>
    public void LoadCollapsibleBanner()
    {
        if (!_isInitialized || _settings is not { UseCollapsibleBannerGa: true })
            return;
        _collapsibleBannerView ??= MakeBanner(AdType.CollapsibleBanner, _settings.collapsibleBannerIdGmaAndroid, LoadCollapsibleBanner);
        // A new id goes with each request.
        _collapsibleBannerView.Load(new Dictionary<string, string>
        {
            ["collapsible"] = "bottom",
            ["collapsible_request_id"] = Guid.NewGuid().ToString(),
        });
    }

    public void ShowBanner(string placementId)
    {
        (_placementIdBanner, _callShowBanner) = (placementId, true);
        _bannerView?.Show();
    }

    public void ShowCollapsibleBanner() => _collapsibleBannerView?.Show();

    public void HideBanner(bool fromInit)
    {
        // Hiding during the start keeps a pending wish; any other hide cancels it, so a banner
        // that loads later stays hidden.
        _callShowBanner &= fromInit;
        _bannerView?.Hide();
    }

    public void HideCollapsibleBanner() => _collapsibleBannerView?.Hide();

    public float GetBannerHeightInPixels() => _bannerView?.HeightInPixels ?? 0;

    void OnBannerLoaded()
    {
        IsBannerReady = true;
        if (_callShowBanner)
            ShowBanner(_placementIdBanner);
        _callShowBanner = false;
    }

    IMobileBanner MakeBanner(AdType type, string unit, Action load)
    {
        var view = _mobileAds.MakeBanner(unit);
        // Belongs to this view alone, so failures of one banner don't count for the other. A load
        // sets it back to 0.
        int failures = 0;
        view.Loaded += () => failures = 0;
        view.LoadFailed += _ =>
        {
            failures++;
            host.Retry(() => failures, load);
        };
        view.Paid += value => OnPaid(type, Where(), value, view.Response, seconds: 0, hasClick: false);
        return view;

        // A plain banner asked for at "home" is recorded as "home", and without a place as
        // "Banner". The collapsible one is always recorded under its type.
        string Where() => type == AdType.Banner && _placementIdBanner != "" ? _placementIdBanner : $"{type}";
    }
}
