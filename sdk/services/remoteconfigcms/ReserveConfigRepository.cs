using Newtonsoft.Json;

namespace Tarvik.Services.RemoteConfigCms;

/// <summary>The last map that the server pushed.</summary>
public interface IZConfigRepository : IMySingleton
{
    Dictionary<string, object?> Configs { get; }

    void Save(Dictionary<string, object?> configs);
}

/// <summary>In the pool, so later runs have it without a server.</summary>
public sealed class ReserveConfigRepository(IDataPool dataPool) : IZConfigRepository
{
    const string PoolKey = "TARVIK_CONFIG_VER_2_CMS_";

    readonly BasicPoolData<ConfigResponse> _response = new(dataPool, PoolKey, new ConfigResponse());

    public Dictionary<string, object?> Configs => _response.Value.Configs;

    public void Save(Dictionary<string, object?> configs) => _response.Value = new ConfigResponse { configs = configs };
}

public sealed class ConfigResponse
{
    public Dictionary<string, object?>? configs;

    [JsonIgnore]
    public Dictionary<string, object?> Configs => configs ??= [];
}
