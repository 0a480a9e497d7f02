namespace Tarvik.Devkit;

/// <summary>Where analytics records go, and where the time is asked. Without an address set, nothing is sent or queued.</summary>
public static class DataPlatform
{
    // With the setting that it was made of: a worker that outlives one run may ask before the next has its settings.
    static Tuple<string, string> checkedHost = new("", "");

    static DataPlatform() => App.Stopped += () => checkedHost = new("", "");

    public static bool IsSet => Host != "";

    /// <summary>Empty when there is no platform.</summary>
    public static string Address(string path) => IsSet ? Host + path : "";

    static string Host
    {
        get
        {
            string setting = SdkSettings.Current.dataPlatformHost;
            if (checkedHost is var (known, host) && known == setting)
                return host;
            host = Checked(setting);
            checkedHost = new(setting, host);
            return host;
        }
    }

    // Records tell of a player, so they travel enciphered, or not beyond this machine.
    static string Checked(string setting)
    {
        string host = setting.TrimEnd('/');
        if (host == "" || ServerAddress.Parse(host) is not null)
            return host;
        Log.Warn("[services] the data platform's address is no https address, so nothing is sent there");
        return "";
    }
}
