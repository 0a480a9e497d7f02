using System.Reflection;

namespace Tarvik.Services;

/// <summary>
/// Every counted resource by id, with the record that holds it. It changes amounts in memory and never saves by itself.
/// Main thread only.
/// </summary>
public sealed partial class ResourceCollector
{
    /// <summary>After the server's data has replaced the resources.</summary>
    public static Action? onUpdateFromServerCallback;

    static ResourceCollector? instance;

    readonly Dictionary<string, AResource> _resourcesMap = new();
    readonly Dictionary<string, ZGameData> _gameDataMap = new();

    static ResourceCollector() => App.Stopped += () => (instance, onUpdateFromServerCallback) = (null, null);

    ResourceCollector()
    {
    }

    public static ResourceCollector Instance
    {
        get
        {
            // Loading the records comes first, because a record may register its resources here as it is loaded.
            if (instance is null)
                _ = AccountManager.Instance.GameDatas;
            return instance ??= new ResourceCollector().Init();
        }
    }

    /// <summary>For an unknown id: an error in the log, and a resource that holds nothing.</summary>
    public AResource GetResourceInCollector(string resourceId)
    {
        if (_resourcesMap.TryGetValue(resourceId, out var resource))
            return resource;
        Log.Error($"Resource `{resourceId}` Not Found! Return Default Resource");
        return new DefaultResource();
    }

    public T GetResourceInCollector<T>(string resourceId) where T : AResource, new()
    {
        if (_resourcesMap.GetValueOrDefault(resourceId) is T resource)
            return resource;
        Log.Error(
            $"Resource `{resourceId}` Not Found! Create a new `{typeof(T).Name}` and Add to Collector for using, but it'll not able to save");
        var fresh = new T();
        Register(resourceId, fresh, owner: null);
        return fresh;
    }

    public object? GetResourceValueInCollector(string resourceId) => GetResourceInCollector(resourceId).Get;

    public int GetResourceValueIntInCollector(string resourceId) => GetResourceInCollector(resourceId).GetInt;

    public ResourceConfig? GetResourceConfigById(string resourceId) => ResourceConfigDatabase.Instance?.GetConfig(resourceId);

    /// <summary>Under the id of <typeparamref name="T"/>; the first registration of an id wins. Without an owner it can't be saved.</summary>
    public void AddToResourcesMap<T>(T resource, ZGameData? ownerInstanceData = null) where T : AResource
    {
        if (ResourceInfoAttribute.IdOf(typeof(T)) is { } id)
            Register(id, resource, ownerInstanceData);
    }

    public void SaveAndUpdateServerOfResourceData(string resourceId)
    {
        if (_gameDataMap.TryGetValue(resourceId, out var owner))
            owner.UpdateToServer();
        else
            Log.Error($"Resource `{resourceId}` Not Found! Considering using AddToResourcesMap<>(string, ZGameData) to add tracking");
    }

    public void SaveResourcesAndUpdateToServer()
    {
        foreach (var owner in _gameDataMap.Values.Distinct().ToArray())
            owner.UpdateToServer();
    }

    static IEnumerable<(string id, AResource resource)> ResourcesOf(ZGameData record)
    {
        if (record is GameDataCore core)
        {
            core.OnInit();
            return core.resources.Select(entry => (entry.Key, entry.Value));
        }
        return record.GetType().GetMembers(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).SelectMany(InMember);

        IEnumerable<(string, AResource)> InMember(MemberInfo member) => member switch
        {
            FieldInfo field => Declared(field.FieldType, () => field.GetValue(record)),
            PropertyInfo { CanRead: true, CanWrite: true } property when property.GetIndexParameters().Length == 0 =>
                Declared(property.PropertyType, () => property.GetValue(record)),
            _ => [],
        };

        static IEnumerable<(string, AResource)> Declared(Type type, Func<object?> read) =>
            ResourceInfoAttribute.IdOf(type) is { } id && read() is AResource resource ? [(id, resource)] : [];
    }

    ResourceCollector Init()
    {
        RegisterAllOf(GameDataCore.Instance);
        AccountManager.Instance.OnUpdateFromServer += OnUpdateFromServer;
        AccountManager.Instance.OnGameDataReplaced += OnGameDataReplaced;
        return this;
    }

    void Register(string id, AResource resource, ZGameData? owner)
    {
        if (_resourcesMap.TryAdd(id, resource) && owner is not null)
            _gameDataMap[id] = owner;
    }

    void RegisterAllOf(ZGameData record)
    {
        foreach (var (id, resource) in ResourcesOf(record))
            Register(id, resource, record);
    }

    void OnUpdateFromServer(ClientData clientData)
    {
        if (clientData.gameDatas is not { } records)
            return;
        _resourcesMap.Clear();
        _gameDataMap.Clear();
        foreach (var record in records.Values)
            RegisterAllOf(record);
        RegisterAllOf(GameDataCore.Instance);
        onUpdateFromServerCallback?.Invoke();
    }

    // Otherwise changes would go on in the replaced record, and its next save would undo what the server sent.
    void OnGameDataReplaced(ZGameData record)
    {
        foreach (string id in _gameDataMap.Keys.Where(id => _gameDataMap[id].GetType() == record.GetType()).ToArray())
        {
            _resourcesMap.Remove(id);
            _gameDataMap.Remove(id);
        }
        RegisterAllOf(record);
    }
}
