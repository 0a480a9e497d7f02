/*
 * Hands AdsWrapper its provider, then starts the banner guard.
 */
namespace Velmora.Player;

public static class TarvikMonetization
{
    public static void Connect()
    {
        AdsWrapper.Use(new TarvikAdsProvider());
        MaxBannerGuard.Start();
    }
}
