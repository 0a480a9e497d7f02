using Tarvik.Ads;
using Tarvik.Devkit;

namespace Velmora.Player;

/// <summary>
/// Once a banner has loaded, the mediation refreshes it by itself. From then on a refresh that fails must not count as the banner's loss.
/// </summary>
public static class MaxBannerGuard
{
    public static void Start()
    {
        if (AdNetworks.Mediation is not { } mediation)
            return;
        mediation.Loaded -= FirstLoad;
        mediation.Loaded += FirstLoad;
    }

    static void FirstLoad(AdType format, string unit, AdInfo info)
    {
        if (format != AdType.Banner)
            return;
        AdNetworks.Mediation!.Loaded -= FirstLoad;
        if (MediationManager.Instance.GetAdsService() is not TarvikMaxService service)
            return;
        service.IgnoreFailedBannerLoads();
        AdsWrapper.Noted?.Invoke("banner: đã load, gỡ retry của module, load lỗi sau này không làm mất banner", false);
    }
}
