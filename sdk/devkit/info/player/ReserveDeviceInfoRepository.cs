namespace Tarvik.Devkit;

/// <summary>Memory is in megabytes, frequency in megahertz.</summary>
public interface IZDeviceInfoRepository : IMySingleton
{
    /// <summary>What kind of machine it is. The name that its owner gave it may be the owner's own, and is never read.</summary>
    string DeviceName { get; }

    string OperatingSystem { get; }
    string DeviceModel { get; }
    int ScreenWidth { get; }
    int ScreenHeight { get; }
    float ScreenDpi { get; }
    string GpuName { get; }
    string CpuType { get; }
    string Language { get; }
    string Idfv { get; }
    string DeviceId { get; }
    int Ram { get; }
    int GpuRam { get; }
    int CpuCount { get; }
    int CpuFrequency { get; }
}

[NoLazy]
public sealed class ReserveDeviceInfoRepository(IDataPool pool) : IZDeviceInfoRepository
{
    readonly DelegatePoolData<string> deviceId = DelegatePoolData<string>.Factory.GetDelegate(pool, "ZDeviceInfoRepo_Device_Id", GetDeviceId);

    public string DeviceName { get; } = Hardware.Kind.ToLowerInvariant();
    public string OperatingSystem { get; } = Hardware.OperatingSystem.ToLowerInvariant();
    public string DeviceModel { get; } = Hardware.Model.ToLowerInvariant();
    public int ScreenWidth { get; } = Screen.Width;
    public int ScreenHeight { get; } = Screen.Height;
    public float ScreenDpi { get; } = Screen.Dpi;
    public string GpuName { get; } = Hardware.GraphicsName.ToLowerInvariant();
    public string CpuType { get; } = Hardware.ProcessorName.ToLowerInvariant();
    public string Language { get; } = Hardware.LanguageName;
    public string Idfv { get; } = GetDeviceId();
    public int Ram { get; } = Hardware.MemoryMegabytes;
    public int GpuRam { get; } = Hardware.GraphicsMemoryMegabytes;
    public int CpuCount { get; } = Hardware.ProcessorCount;
    public int CpuFrequency { get; } = Hardware.ProcessorMegahertz;

    /// <summary>The first one that was ever stored stays, whatever the platform says later.</summary>
    public string DeviceId
    {
        get => deviceId.Value;
        set => deviceId.Value = value;
    }

    static string GetDeviceId() => DeviceIds.DeviceId();
}
