/*
 * Gathers what is known of player, spending, device and modules into one flat map. GetUserParams
 * creates the map and the Put helpers fill it in a fixed sequence, reading the repositories at
 * that moment; this class keeps no values between calls. Optional facts are left out while they
 * are null, so the set of keys differs from player to player.
 */
namespace Tarvik.Devkit;

/// <summary>The user parameters that go with analytics records and server requests. The servers rely on the order of the keys.</summary>
public sealed class ZCentralUserParamService(IZDeviceInfoRepository device, IZAppInfoRepository app, ZPlayerInfoService player)
    : MySingleton<ZCentralUserParamService>
{
    /// <summary>A new map at each call, from any thread. A module's addition never replaces a built-in key.</summary>
    public Dictionary<string, object?> GetUserParams()
    {
        // Dictionary lists its entries in the order they were added as long as none is removed.
        // The order of the calls below, and of the keys within each helper, is therefore the order
        // that is sent.
        var pairs = new Dictionary<string, object?>();
        PutPlayer(pairs, player.General, player.Session);
        PutSpending(pairs, player.Ad, player.Iap);
        PutDevice(pairs);
        // The three keys come from one entry, so the amounts belong to the currency beside them.
        // Before the first purchase all three are missing.
        if (player.Iap.InAppLtv is { } purchases)
            pairs.Put("inAppMax", purchases.max).Put("inAppTotal", purchases.total).Put("inAppCurrency", purchases.isoCurrencyCode);
        // Comes last, so that PutIfAbsent finds the built-in keys in place. An optional key that
        // was left out above is still free for a module to fill.
        foreach (var (key, value) in player.Custom.GetInfo())
            pairs.PutIfAbsent(key, value);
        return pairs;
    }

    /// <summary>
    /// Both level keys carry the same number. The two install days come from one moment, cut by UTC
    /// and by local date, and can be a day apart. The play time is in whole seconds and includes
    /// the running stretch, while the first login is in milliseconds.
    /// </summary>
    static void PutPlayer(Dictionary<string, object?> pairs, IZPlayerGeneralRepository general, IZPlayerSessionService session) => pairs
        .Put("accountId", general.AccountID)
        .Put("level", general.MaxPassedLevel)
        .Put("maxPassedLevel", general.MaxPassedLevel)
        .Put("installVersion", general.InstallVersion)
        .PutIfNotNull("advertisingId", general.AdvertisingID)
        .Put("installDay", MyTime.DateToString(session.FirstLoginDateUtc()))
        .Put("installDayLocal", MyTime.DateToString(session.FirstLoginDateLocal))
        .Put("activeDays", session.ActiveDays)
        .Put("sessionId", session.SessionId)
        .Put("sessionUid", session.SessionUid)
        .Put("firstLogin", session.FirstLogInMillis)
        .Put("totalPlayTime", (long)session.TotalPlayTime.TotalSeconds)
        .Put("retentionDay", session.Retention);

    /// <summary>
    /// Counts are sent even when they are 0, whereas the revenue and the purchase facts appear only
    /// once there is something to tell.
    /// </summary>
    static void PutSpending(Dictionary<string, object?> pairs, IZPlayerAdRepository ad, IZPlayerIapRepository iap) => pairs
        .PutIfNotNull("adLtv", ad.AdLtv)
        .Put("interAdCount", ad.AdCountOf(AdType.Interstitial))
        .Put("rewardAdCount", ad.AdCountOf(AdType.Reward))
        .PutIfNotNull("firstInAppLv", iap.FirstInAppLv)
        .PutIfNotNull("firstInAppDateStr", iap.FirstInAppDateStr)
        .PutIfNotNull("firstInAppProduct", iap.FirstInAppProduct)
        .PutIfNotNull("lastInAppLv", iap.LastInAppLv)
        .PutIfNotNull("lastInAppDateStr", iap.LastInAppDateStr)
        .PutIfNotNull("lastInAppProduct", iap.LastInAppProduct)
        .Put("inAppCount", iap.InAppCount);

    /// <summary>
    /// Memory goes out in megabytes and the processor's frequency in megahertz, as the repository
    /// gives them.
    /// </summary>
    void PutDevice(Dictionary<string, object?> pairs) => pairs
        .Put("platform", app.Platform)
        .Put("appVersion", app.AppVersion)
        .Put("deviceId", device.DeviceId)
        .Put("deviceOs", device.OperatingSystem)
        .Put("deviceName", device.DeviceName)
        .Put("deviceModel", device.DeviceModel)
        .Put("screenWidth", device.ScreenWidth)
        .Put("screenHeight", device.ScreenHeight)
        .Put("screenDpi", device.ScreenDpi)
        .Put("deviceGpu", device.GpuName)
        .Put("deviceCpu", device.CpuType)
        .Put("deviceRam", device.Ram)
        .Put("deviceGpuRam", device.GpuRam)
        .Put("deviceCpuCount", device.CpuCount)
        .Put("deviceCpuFrequency", device.CpuFrequency)
        .Put("language", device.Language)
        .Put("idFv", device.Idfv);
}
