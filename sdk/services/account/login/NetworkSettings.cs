using Tarvik.Services.Network;
using Tarvik.Services.RemoteConfig;

namespace Tarvik.Services;

/// <summary>Where the game server is. Without an address there is none, and nothing is connected or sent.</summary>
public sealed class NetworkSettings
{
    public string serverIp = "";
    public string context = "tarvik_puzzle";
    public int port = 11125;
    public int portUdp = 11126;

    /// <summary>The safe address of the settings; none when they name no server.</summary>
    public static Uri? ServerAddress()
    {
        if (Settings.Read<NetworkSettings>(nameof(NetworkSettings)) is not { serverIp.Length: > 0 } settings)
            return null;
        var plain = Devkit.ServerAddress.Parse($"http://{settings.serverIp}:{settings.port}/{settings.context}/");
        var address = plain ?? Devkit.ServerAddress.Parse($"https://{settings.serverIp}:{settings.port}/{settings.context}/");
        if (address == null)
            LogUtil.Error("[account] the settings name no usable server");
        return address;
    }
}

/// <summary>The remote configuration may send the game to another server.</summary>
public sealed class RemoteConfig4Network : ITarvikConfig
{
    public string? connection_uri;
}
