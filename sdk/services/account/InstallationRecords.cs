/*
 * Takes the app's and the device's properties from SystemInformation into two synced records, of
 * which AccountManager.LogIn reads app_version_int and platform for the login message.
 */
namespace Tarvik.Services;

/// <summary>The app as it runs now, whatever was stored.</summary>
[ZGameDataType("apk_info")]
public sealed class ApkInfo : ZGameData<ApkInfo>
{
    public string? app_version;
    public int app_version_int;
    public string? install_vendor;
    public string? package_name;

    /// <summary>
    /// GetGameData makes a missing record without calling the hook, so the constructor has to fill
    /// it.
    /// </summary>
    public ApkInfo() => PostConstructor();

    /// <summary>
    /// LoadGameDatas calls this after the stored text was read over the constructor's values, so
    /// the present ones win: with 41 on the disk and 42 installed, app_version_int ends at 42.
    /// </summary>
    public override void PostConstructor()
    {
        app_version = SystemInformation.App.Version;
        app_version_int = SystemInformation.App.VersionInt;
        install_vendor = SystemInformation.App.InstallVendor;
        package_name = SystemInformation.App.PackageName;
    }
}

/// <summary>The device as it is now, whatever was stored.</summary>
[ZGameDataType("device_info")]
public sealed class DeviceInfo : ZGameData<DeviceInfo>
{
    public string? deviceModel;
    public string? operatingSystem;
    public string? systemLanguage;
    public string? systemLanguageISO;
    public string? resolution;
    public int deviceMemory;
    public int graphicsMemorySize;
    public string? platform;

    public DeviceInfo() => PostConstructor();

    /// <summary>
    /// Runs twice for a record that is loaded, and the second run, after the stored text was read,
    /// decides.
    /// </summary>
    public override void PostConstructor()
    {
        deviceModel = SystemInformation.Device.DeviceModel;
        operatingSystem = SystemInformation.Device.OperatingSystem;
        systemLanguage = SystemInformation.Device.SystemLanguage;
        systemLanguageISO = SystemInformation.Device.SystemLanguageISO;
        resolution = SystemInformation.Device.Resolution;
        deviceMemory = SystemInformation.Device.DeviceMemory;
        graphicsMemorySize = SystemInformation.Device.GraphicsMemorySize;
        platform = SystemInformation.Device.Platform;
    }
}
