namespace Tarvik.Ads;

/// <summary>The second network: adverts are objects, loaded one by one, each shown once.</summary>
public interface IMobileAds
{
    event Action<bool>? AppStateChanged;

    /// <summary>Whether notices come on the main thread. While it is off, they may come on any.</summary>
    bool EventsOnMainThread { get; set; }

    /// <summary>The answer is the state of its adapters, or none.</summary>
    void Initialize(Action<string?> done);

    void LoadInterstitial(string unit, IReadOnlyDictionary<string, string> extras, Action<IMobileAd?, MobileAdError?> done);
    void LoadRewarded(string unit, IReadOnlyDictionary<string, string> extras, Action<IMobileAd?, MobileAdError?> done);
    void LoadAppOpen(string unit, IReadOnlyDictionary<string, string> extras, Action<IMobileAd?, MobileAdError?> done);

    /// <summary>At the bottom, as wide as the screen.</summary>
    IMobileBanner MakeBanner(string unit);

    /// <summary>The network's own inspector for developers; the answer is what went wrong, or none.</summary>
    void OpenInspector(string testDeviceId, Action<string?> closed);
}

public interface IMobileAd
{
    event Action<MobileAdValue>? Paid;
    event Action? Opened, Closed, Clicked;
    event Action<MobileAdError>? Failed;

    MobileAdResponse Response { get; }
    bool CanShow { get; }

    /// <summary>Ends with exactly one of <see cref="Closed"/> and <see cref="Failed"/>.</summary>
    void Show(Action<double, string>? onReward = null);

    void Destroy();
}

public interface IMobileBanner
{
    event Action? Loaded, Opened, Closed;
    event Action<MobileAdError>? LoadFailed;
    event Action<MobileAdValue>? Paid;

    float HeightInPixels { get; }
    MobileAdResponse? Response { get; }

    void Load(IReadOnlyDictionary<string, string> extras);
    void Show();
    void Hide();
    void Destroy();
}
