namespace Tarvik;

/// <summary>What a build may set, from content/settings/sdk.json.</summary>
public sealed class SdkSettings
{
    const string Name = "sdk";

    static readonly LazyVal<SdkSettings> current = new(Load);

    public string packageName = "";
    public string productName = "";
    public string version = "";

    /// <summary>The shop that this build is made for; empty for none.</summary>
    public string installVendor = "";

    /// <summary>What the servers are told.</summary>
    public string platform = "";

    /// <summary>Scheme and host of the data platform. While it is empty, nothing is asked of it.</summary>
    public string dataPlatformHost = "";

    /// <summary>The same for the gateway that sends remote values.</summary>
    public string remoteConfigHost = "";

    /// <summary>Enciphers the local store. It must never change in a released game: what was stored would be unreadable.</summary>
    public string saveLoadDefaultPass = "";

    public string saveLoadRandomKey = "";

    static SdkSettings() => App.Stopped += current.Reset;

    public static SdkSettings Current => current.Value;

    // No defaults stand in: with another password the store would put all of the player's entries aside.
    static SdkSettings Load() => Settings.Read<SdkSettings>(Name) ?? throw new FileNotFoundException($"content/settings/{Name}.json is missing.");
}
