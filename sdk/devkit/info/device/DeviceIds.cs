using System.Diagnostics.CodeAnalysis;
using System.Text;
using Tarvik.Core;

namespace Tarvik.Devkit;

/// <summary>The ids that a platform hands out. Either call may fail or know none.</summary>
public interface IPlatformIds
{
    string? InstallationId();

    string? AdvertisingId();
}

/// <summary>A desktop has neither id. A random one, made once for each data folder, tells installations apart.</summary>
public sealed class DesktopIds : IPlatformIds
{
    readonly LazyVal<string> installationId = new(LoadOrMake);

    public string? InstallationId() => installationId.Value;

    public string? AdvertisingId() => null;

    static string LoadOrMake()
    {
        string path = Files.InData("Sdk", "installation.txt");
        if (Files.Read(path, bytes => Guid.Parse(Encoding.UTF8.GetString(bytes)).ToString("N")) is { } stored)
            return stored;
        string id = Guid.NewGuid().ToString("N");
        Files.Write(path, id);
        return id;
    }
}

/// <summary>The one source of the device's id, for the account and for analytics alike.</summary>
public static class DeviceIds
{
    const int ShortestId = 4;

    static DeviceIds() => App.Stopped += () => Platform = new DesktopIds();

    public static IPlatformIds Platform { get; set; } = new DesktopIds();

    public static bool IsValid([NotNullWhen(true)] string? id) =>
        id is { Length: >= ShortestId } && !id.Equals("unknown", StringComparison.OrdinalIgnoreCase);

    public static string DeviceId() => Valid(Ask(Platform.InstallationId)) ?? Valid(AdvertisingId()) ?? CreateUniqueString();

    public static string? AdvertisingId() => Ask(Platform.AdvertisingId);

    /// <summary>Tells a platform that has no id (true and null) from one that failed to answer.</summary>
    public static bool TryAdvertisingId(out string? id) => TryAsk(Platform.AdvertisingId, out id);

    /// <summary>The last resort: machines of one make share it.</summary>
    public static string CreateUniqueString() =>
        Encryption.SHA1Hash(Hardware.Model + Hardware.Kind + Hardware.GraphicsName + Hardware.GraphicsApi);

    static string? Valid(string? id) => IsValid(id) ? id : null;

    static string? Ask(Func<string?> source) => TryAsk(source, out string? id) ? id : null;

    static bool TryAsk(Func<string?> source, out string? id)
    {
        try
        {
            id = source() is { Length: > 0 } answer ? answer : null;
            return true;
        }
        catch (Exception)
        {
            id = null;
            return false;
        }
    }
}
