using Newtonsoft.Json;

namespace Tarvik.Services;

/// <summary>The record of the resources that belong to no other record, cash among them.</summary>
[ZGameDataType("game_data_core")]
public sealed class GameDataCore : ZGameData<GameDataCore>
{
    [JsonConverter(typeof(ResourcesConverter))]
    public Dictionary<string, AResource> resources = new();

    protected internal override bool StaysWithoutServers => true;

    /// <summary>Adds the resources that it lacks; what was loaded always wins.</summary>
    public void OnInit()
    {
        AddResourceType(new GoldResource());
        ResourceInjector.Current.Inject(AddResourceType);
    }

    public void AddResourceType(AResource resource)
    {
        if (ResourceInfoAttribute.IdOf(resource.GetType()) is { } id)
            resources.TryAdd(id, resource);
    }
}

/// <summary>The class of every resource id.</summary>
public static class GameDataCoreRegistry
{
    static readonly LazyVal<Dictionary<string, Type>> classes = new(Scan);

    static GameDataCoreRegistry() => App.Stopped += classes.Reset;

    public static Type? Get(string resourceId) => classes.Value.GetValueOrDefault(resourceId);

    static Dictionary<string, Type> Scan()
    {
        var found = new Dictionary<string, Type>();
        foreach (var type in ZReflection.Instance.GetConcreteTypes(typeof(AResource)))
        {
            if (ResourceInfoAttribute.IdOf(type) is { } id)
                found.TryAdd(id, type);
        }
        return found;
    }
}
