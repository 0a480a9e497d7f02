/*
 * Describes the running app from the SDK settings, read once when the object is built and fixed
 * from then on. Only the platform keeps its letter case; the other values are lowered.
 */
namespace Tarvik.Devkit;

public interface IZAppInfoRepository : IMySingleton
{
    string PackageName { get; }
    string GameName { get; }
    string Platform { get; }
    string AppVersion { get; }
}

[NoLazy]
public sealed class ReserveAppInfoRepository : IZAppInfoRepository
{
    public string PackageName { get; } = SdkSettings.Current.packageName.ToLowerInvariant();
    public string GameName { get; } = SdkSettings.Current.productName.ToLowerInvariant();
    public string Platform { get; } = SdkSettings.Current.platform;
    public string AppVersion { get; } = SdkSettings.Current.version.ToLowerInvariant();
}
