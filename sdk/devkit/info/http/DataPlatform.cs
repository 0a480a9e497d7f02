namespace Tarvik.Devkit;

/// <summary>Where analytics records go, and where the time is asked. Without an address set, nothing is sent or queued.</summary>
public static class DataPlatform
{
    static readonly LazyVal<string> host = new(CheckedHost);

    static DataPlatform() => App.Stopped += host.Reset;

    public static bool IsSet => host.Value != "";

    /// <summary>Empty when there is no platform.</summary>
    public static string Address(string path) => IsSet ? host.Value + path : "";

    // Records tell of a player, so they travel enciphered, or not beyond this machine.
    static string CheckedHost()
    {
        string host = SdkSettings.Current.dataPlatformHost.TrimEnd('/');
        if (host == "" || ServerAddress.Parse(host) is not null)
            return host;
        Log.Warn("[services] the data platform's address is no https address, so nothing is sent there");
        return "";
    }
}
