namespace Tarvik.Services.Cdn;

/// <summary>What a deployment sets for content delivery. Without a host nothing is ever asked for.</summary>
public sealed class SOCdnSettings
{
    /// <summary>The gateway's scheme and host.</summary>
    public string cdnHost = "";

    /// <summary>Sent with every request to the gateway, and with none to where a file lies.</summary>
    public string cdnKey = "";

    public bool syncAllFilesAutomatically = true;
    public int retryAttempts = 1;
}

public sealed class CdnSetting : IMySingleton
{
    readonly SOCdnSettings _settings = Settings.Read<SOCdnSettings>(nameof(SOCdnSettings))
        ?? throw new NullReferenceException("Cdn settings is empty, please check your settings at Tarvik/Modules/Cdn/Settings.");

    public string GetKey => _settings.cdnKey is { Length: > 0 } key
        ? key
        : throw new ArgumentException("Cdn key cannot be null or empty, please check your settings at Tarvik/Modules/Cdn/Settings.");

    public Uri? Host => ServerAddress.Parse(_settings.cdnHost);

    public bool SyncAllFilesAutomatically => _settings.syncAllFilesAutomatically && Host != null;

    /// <summary>Extra tries after the first.</summary>
    public int RetryAttempts => Math.Max(_settings.retryAttempts, 0);
}
