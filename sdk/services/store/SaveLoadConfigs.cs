namespace Tarvik.Services;

public interface ISaveLoadConfigs
{
    /// <summary>The password of every entry.</summary>
    string SaveLoadDefaultPass { get; }

    /// <summary>The prefix of <see cref="SaveLoadHandler.GenerateKeyBy"/>.</summary>
    string SaveLoadRandomKey { get; }
}

public sealed class DefaultSaveLoadConfigs : ISaveLoadConfigs
{
    public string SaveLoadDefaultPass => SdkSettings.Current.saveLoadDefaultPass;
    public string SaveLoadRandomKey => SdkSettings.Current.saveLoadRandomKey;
}
