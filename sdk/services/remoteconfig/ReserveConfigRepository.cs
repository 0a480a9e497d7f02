/*
 * Holds the gateway's last answer as one pooled ConfigResponse, through which the properties read
 * and which Save replaces whole, so keys missing from a new answer are gone.
 */
namespace Tarvik.Services.RemoteConfig;

/// <summary>The gateway's last answer.</summary>
public interface IZConfigRepository : IMySingleton
{
    string? RunningAbTesting { get; }
    Dictionary<string, object?> Configs { get; }
    Dictionary<string, object?> NonTestConfigs { get; }
    Dictionary<string, object?> TestingConfigs { get; }
    Dictionary<string, bool> CampaignMeta { get; }

    void Save(ConfigResponse response);
}

/// <summary>In the pool, so the next start has it before the gateway answers.</summary>
public sealed class ReserveConfigRepository(IDataPool dataPool) : IZConfigRepository
{
    const string PoolKey = "TARVIK_CONFIG_VER_2_";

    readonly BasicPoolData<ConfigResponse> _response = new(dataPool, PoolKey, new ConfigResponse());

    public string? RunningAbTesting => _response.Value.runningAbTesting;
    public Dictionary<string, object?> Configs => _response.Value.Configs;
    /// <summary>
    /// This map and TestingConfigs are built anew at each read, so changing them leaves the stored
    /// answer alone. With configs a=1, b=2 and test fields a, c, this gives b=2 and TestingConfigs
    /// gives a=1, c=null.
    /// </summary>
    public Dictionary<string, object?> NonTestConfigs => _response.Value.NonTestConfigs;
    public Dictionary<string, object?> TestingConfigs => _response.Value.TestingConfigs;
    public Dictionary<string, bool> CampaignMeta => _response.Value.CampaignMeta;

    public void Save(ConfigResponse response) => _response.Value = response;
}
