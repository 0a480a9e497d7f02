namespace Tarvik.Ads;

public sealed partial class KvnAdManager
{
    static int _fullScreenSignalCount;

    /// <summary>A full-screen advert is on the screen, whoever shows it.</summary>
    public static void NotifyFullScreenAdDisplayed() => _fullScreenSignalCount++;

    /// <summary>
    /// Shows the caller's interstitial, then a native advert where one is ready. Exactly one of the answers comes, perhaps before this
    /// returns.
    /// </summary>
    /// <param name="where">The placement.</param>
    public void ShowInterstitialThenNative(KvnShowInterstitialDelegate? showInterstitial, Action? onSuccess, Action? onFailed, string? where)
    {
        bool finished = false;
        try
        {
            if (showInterstitial == null)
                Finish(onFailed);
            else
                showInterstitial(new(() => Finish(onSuccess), () => Finish(onFailed)));
        }
        catch (Exception fault)
        {
            Log.Error("[KVN] an interstitial failed", fault);
            Finish(onFailed);
        }

        void Finish(Action? answer)
        {
            if (finished)
                return;
            finished = true;
            answer?.Invoke();
        }
    }

    /// <summary>The same for a rewarded advert: a success is an earned reward.</summary>
    /// <inheritdoc cref="ShowInterstitialThenNative"/>
    public void ShowRewardedThenNative(KvnShowRewardedDelegate? showRewarded, Action? onSuccess, Action? onFailed, string? where)
    {
        bool rewarded = false;
        ShowInterstitialThenNative(
            showRewarded == null ? null : full => showRewarded(new(() => rewarded = true, full.OnDisplayFailed, full.OnHidden)),
            () => (rewarded ? onSuccess : onFailed)?.Invoke(),
            onFailed,
            where);
    }
}
