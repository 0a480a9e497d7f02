/*
 * Maps record type names to classes by scanning the concrete ZGameData classes on first use.
 * AccountManager loads its records by these names, and ZGameDataConverter makes its objects
 * through them. When the app stops the instance is reset, so the next use scans again.
 */
namespace Tarvik.Services;

/// <summary>The class of every record type name.</summary>
public sealed class ZGameDataRegistry
{
    static readonly LazyVal<ZGameDataRegistry> instance = new(() => new ZGameDataRegistry());

    readonly Dictionary<string, Type> classes = new();

    static ZGameDataRegistry() => App.Stopped += instance.Reset;

    ZGameDataRegistry() => Init();

    public static ZGameDataRegistry Instance => instance.Value;

    /// <summary>
    /// A name registered twice goes to the later class, without an error.
    /// </summary>
    public void Register(string name, Type recordClass) => classes[name] = recordClass;

    public Type? Get(string name) => classes.GetValueOrDefault(name);

    public IReadOnlyCollection<string> GetAllTypeNames() => classes.Keys;

    public IReadOnlyCollection<Type> GetAllTypes() => classes.Values;

    /// <summary>A new record with its defaults; null for an unknown name.</summary>
    public ZGameData? GetGameDataInstance(string name)
    {
        if (Get(name) is not { } recordClass)
            return null;
        var record = (ZGameData)Activator.CreateInstance(recordClass)!;
        record.__type = name;
        return record;
    }

    void Init()
    {
        foreach (var type in ZReflection.Instance.GetConcreteTypes(typeof(ZGameData)))
        {
            // A skipped class gets no entry, but GetGameData can still make its record, as it asks
            // the attribute and not this map.
            if (ZGameDataTypeAttribute.Of(type) is { Skip: false } attribute)
                Register(attribute.TypeName, type);
        }
    }
}
