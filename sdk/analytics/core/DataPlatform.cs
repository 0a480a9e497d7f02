namespace Tarvik.Analytics;

/// <summary>Where records go. Without a host in the settings they go nowhere, and nothing is queued.</summary>
public static class DataPlatform
{
    public static bool IsSet => SdkSettings.Current.dataPlatformHost != "";

    public static string Address(string path) => IsSet ? SdkSettings.Current.dataPlatformHost.TrimEnd('/') + path : "";
}
