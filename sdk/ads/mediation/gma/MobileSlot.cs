namespace Tarvik.Ads;

/// <summary>Keeps one advert of a kind loaded on the second network.</summary>
sealed class MobileSlot(AdType type, string unit, AdServiceHost host, MobileSlot.Request request)
{
    const double ReloadDelay = 0.5;

    IMobileAd? ad;
    bool isLoading;
    int failures;

    public delegate void Request(string unit, IReadOnlyDictionary<string, string> extras, Action<IMobileAd?, MobileAdError?> done);

    /// <summary>The message is none when an advert has loaded.</summary>
    public event Action<string?>? LoadEnded;

    public AdType Type => type;
    public string Unit => unit;
    public bool IsReady => ad is { CanShow: true };
    /// <summary>It expired before anybody saw it.</summary>
    public bool IsLost => ad is { CanShow: false };

    public MobileAdResponse? Response => ad?.Response;

    /// <summary>Unless there is one.</summary>
    public void Load()
    {
        if (isLoading || IsReady)
            return;
        isLoading = true;
        ad?.Destroy();
        ad = null;
        request(unit, new Dictionary<string, string>(), OnAnswer);
    }

    public void LoadSoon() => host.CallAfter(ReloadDelay, Load);

    /// <summary>The caller shows it, and destroys it afterwards.</summary>
    public IMobileAd? Take()
    {
        var taken = IsReady ? ad : null;
        ad = taken == null ? ad : null;
        return taken;
    }

    void OnAnswer(IMobileAd? loaded, MobileAdError? error)
    {
        isLoading = false;
        if (loaded == null || error != null)
        {
            LoadEnded?.Invoke(error?.Message ?? "");
            failures++;
            host.Retry(() => failures, Load);
            return;
        }
        ad = loaded;
        // Failed greetings stay rare for good.
        failures = type == AdType.AppOpen ? failures : 0;
        LoadEnded?.Invoke(null);
    }
}
