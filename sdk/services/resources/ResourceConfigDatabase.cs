namespace Tarvik.Services;

/// <summary>How a resource is shown. The icons are resource paths.</summary>
public sealed class ResourceConfig
{
    public string? id;
    public string? name;
    public string? iconSmall;
    public string? iconLarge;
}

public sealed class ResourceConfigDatabase
{
    static ResourceConfigDatabase? instance;

    public List<ResourceConfig> configs = [];

    /// <summary>Null while the file is missing.</summary>
    public static ResourceConfigDatabase? Instance => instance ??= Settings.Read<ResourceConfigDatabase>("SO_ZCM_ResourceConfigDatabase");

    public ResourceConfig? GetConfig(string resourceId) => configs.Find(config => config.id == resourceId);
}
