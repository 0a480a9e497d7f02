namespace Tarvik.Ads;

/// <summary>Shows the caller's interstitial, and reports through the callbacks.</summary>
public delegate void KvnShowInterstitialDelegate(KvnInterstitialCallbacks callbacks);

/// <summary>Shows the caller's rewarded advert, and reports through the callbacks.</summary>
public delegate void KvnShowRewardedDelegate(KvnRewardedCallbacks callbacks);

/// <summary>Later calls than the first are ignored.</summary>
public sealed class KvnInterstitialCallbacks(Action onHidden, Action onDisplayFailed)
{
    public Action OnHidden => onHidden;
    public Action OnDisplayFailed => onDisplayFailed;
}

/// <summary>The reward may be told before the close or shortly after it.</summary>
public sealed class KvnRewardedCallbacks(Action onRewardReceived, Action onDisplayFailed, Action onHidden)
{
    public Action OnRewardReceived => onRewardReceived;
    public Action OnDisplayFailed => onDisplayFailed;
    public Action OnHidden => onHidden;
}
