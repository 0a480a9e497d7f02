/*
 * Each button method passes a fixed placement to the shared hub. The two full-screen ones also
 * hand it callbacks that look up the placement's rewards and print them. Rewards end here as lines
 * of text, in the log and through Printed; no balance changes.
 */
namespace Tarvik.Ads;

/// <summary>What a test screen's buttons do with the hub, to try a set-up by hand.</summary>
public sealed class DemoTestMediation : Component
{
    const string BannerPlacement = "Banner", InterstitialPlacement = "IntertitialWinGame", RewardedPlacement = "RewardAdsBooster1";

    /// <summary>Beside the log.</summary>
    public Action<string>? Printed;

    /// <summary>
    /// Read anew at each use, so no hub is held between two presses.
    /// </summary>
    static MediationManager Hub => MediationManager.Instance;

    public void ButtonShowBanner() => Hub.ShowBanner(BannerPlacement);

    public void ButtonHideBanner() => Hub.HideBanner();

    public void ButtonShowInterstitial() => Hub.ShowInterstitial(
        InterstitialPlacement,
        () =>
        {
            // The placement's name serves as the group id too, so the rewards must be set up under
            // the same text.
            ProcessRewardedCallback(Hub.GetRewardedCallbackFromGroupId(InterstitialPlacement));
            Print("interstitial closed!");
        },
        onFail: null, needAdBreak: true);

    public void ButtonShowRewarded() => Hub.ShowRewardedVideo(
        RewardedPlacement,
        () =>
        {
            Print("====rewarded closed! xử lý nhận phần thưởng tại đây=====");
            ProcessRewardedCallback(Hub.GetRewardedCallbackFromGroupId(RewardedPlacement));
        },
        () => Print("TOAST : Tải quảng cáo lỗi"), showInterstitialInstead: true);

    void ProcessRewardedCallback(RewardedCallback rewardedCallback)
    {
        foreach (var reward in rewardedCallback.listReward)
            Print($"nhận phần thưởng {reward.name} với giá trị {reward.amount}");
    }

    void Print(string line)
    {
        Log.Info(line);
        Printed?.Invoke(line);
    }
}
