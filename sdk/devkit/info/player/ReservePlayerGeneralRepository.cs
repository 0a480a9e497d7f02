/*
 * Keeps the player's account id, highest passed level, install version and advertising id in the
 * data pool. The account id starts out as the device id, and the install version as that of the
 * running app. Init fixes the install version and takes over the advertising id if the platform
 * gives one.
 */
namespace Tarvik.Devkit;

public interface IZPlayerGeneralRepository : IMySingleton
{
    string AccountID { get; }

    /// <summary>It never goes down.</summary>
    int MaxPassedLevel { get; set; }

    string InstallVersion { get; }
    string? AdvertisingID { get; }
}

public sealed class ReservePlayerGeneralRepository(IDataPool pool, IZDeviceInfoRepository device, IZAppInfoRepository app)
    : IZPlayerGeneralRepository, IInit
{
    readonly BasicPoolData<string> accountId = new(pool, "Analytic_SDK_Data_Account_ID_Key", device.DeviceId);
    readonly BasicPoolData<string> installVersion = new(pool, "Analytic_SDK_Data_Install_Version", app.AppVersion);
    readonly BasicPoolData<SealedBox<string>> advertisingId = new(pool, "tarvik_analytics_advertising_id", default);

    /// <summary>
    /// The setter merges instead of overwriting: with 12 stored, a request for 9 leaves 12 and one
    /// for 15 gives 15.
    /// </summary>
    readonly DelegatePoolData<int> maxPassedLevel = DelegatePoolData<int>.Factory.SetDelegate(
        pool, "Analytic_SDK_Data_Max_Level", 0, (stored, requested) => SealedBox.Of(Math.Max(stored, requested)));

    public string AccountID { get => accountId.Value; set => accountId.Value = value; }
    public int MaxPassedLevel { get => maxPassedLevel.Value; set => maxPassedLevel.Value = value; }
    public string InstallVersion { get => installVersion.Value; set => installVersion.Value = value; }
    public string? AdvertisingID { get => advertisingId.Value.OrNull(); set => advertisingId.Value = SealedBox.Of(value); }

    public Task Init(CancellationToken cancellationToken)
    {
        // Reading it stores it, so the first run's version stays for good.
        _ = InstallVersion;
        // Without an id from the platform, the one stored by an earlier run stays.
        if (DeviceIds.TryAdvertisingId(out string? id))
            AdvertisingID = id;
        return Task.CompletedTask;
    }
}
