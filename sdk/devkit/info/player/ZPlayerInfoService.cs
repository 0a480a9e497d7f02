namespace Tarvik.Devkit;

/// <summary>Everything that is known about the player, in one place.</summary>
public sealed class ZPlayerInfoService(
    IZPlayerAdRepository ad,
    IZPlayerGeneralRepository general,
    IZPlayerIapRepository iap,
    CustomInfoService custom,
    IZPlayerSessionService session) : MySingleton<ZPlayerInfoService>
{
    public IZPlayerAdRepository Ad => ad;
    public IZPlayerGeneralRepository General => general;
    public IZPlayerIapRepository Iap => iap;
    public CustomInfoService Custom => custom;
    public IZPlayerSessionService Session => session;
}
