using Newtonsoft.Json.Linq;

namespace Tarvik.Services;

/// <summary>What an attribution service has said of this player, kept over runs and added to the common user parameters.</summary>
public abstract class AttributionInfo(IDataPool pool, string poolKey, string prefix) : IZCustomInfoRepository
{
    /// <summary>A JSON object.</summary>
    public BasicPoolData<JObject> ConversionData { get; } = new(pool, poolKey, []);

    public virtual Dictionary<string, object?> GetInfo() =>
        ConversionData.Value.Properties().ToDictionary(entry => prefix + entry.Name, entry => Plain(entry.Value));

    static object? Plain(JToken value) => value is JValue plain ? plain.Value : value.ToString();
}

public sealed class AppsFlyerInfoService(IDataPool pool) : AttributionInfo(pool, "tarvik_analytics_appsflyer_conversion_data", "appsflyer_")
{
    volatile string? id;

    /// <summary>None until the service has started.</summary>
    public string? AppsflyerID
    {
        get => id;
        set => id = value;
    }

    public override Dictionary<string, object?> GetInfo() => base.GetInfo().Put("appsflyer_id", AppsflyerID);
}

public sealed class AdjustInfoService(IDataPool pool) : AttributionInfo(pool, "tarvik_analytics_adjust_conversion_data", "adjust_");
