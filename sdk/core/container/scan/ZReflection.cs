using System.Reflection;

namespace Tarvik.Core;

/// <summary>Every type that can be used as the marked one is listed by <see cref="ZReflection"/>.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Interface | AttributeTargets.Struct)]
public sealed class ZReflectionAttribute : Attribute;

/// <summary>Implement this to be listed by <see cref="ZReflection"/>.</summary>
public interface IZReflection;

/// <summary>The marked types of the service layer and the game, by base type or by name.</summary>
public sealed class ZReflection
{
    const string MakerWord = "Tarvik";
    const string GameModule = "Velmora";

    static readonly LazyVal<ZReflection> registry = new(ScanAssemblies);
    static Type[] guests = [];

    readonly Dictionary<string, Type> byFullName = new();
    readonly Dictionary<string, Type> bySimpleName = new();
    readonly List<Type> types = [];
    readonly HashSet<Type> known = [];

    static ZReflection() => App.Stopped += () => Rescan([]);

    ZReflection(Type[] candidates)
    {
        // Whatever inherits the mark can be used as the type that it inherits it from, so the declared marks are enough.
        Type[] markers = [.. candidates.Where(type => type.IsDefined(typeof(ZReflectionAttribute), inherit: false)), typeof(IZReflection)];
        foreach (var marker in markers)
            AssignType(marker);
        foreach (var type in candidates)
        {
            if (Array.Exists(markers, marker => marker.IsAssignableFrom(type)))
                AssignType(type);
        }
    }

    public static ZReflection Instance => registry.Value;

    public Type[] GetTypes() => [.. types];

    public Type[] GetTypes(Type baseType) => [.. types.Where(baseType.IsAssignableFrom)];

    /// <summary>The classes of <see cref="GetTypes(Type)"/> that objects can be made of.</summary>
    public IEnumerable<Type> GetConcreteTypes(Type baseType) =>
        GetTypes(baseType).Where(type => type is { IsClass: true, IsAbstract: false, ContainsGenericParameters: false });

    /// <summary>Of two types with one simple name, the first keeps it.</summary>
    public Type? GetTypeBySimpleName(string name) => bySimpleName.GetValueOrDefault(name);

    public Type? GetTypeByFullName(string name) => byFullName.GetValueOrDefault(name);

    /// <summary>Whether the scan looks at this type at all, marked or not.</summary>
    internal static bool IsOurs(Type type) => IsScanned(type.Assembly) || guests.Contains(type);

    /// <summary>Forgets the scan. The next one also looks at <paramref name="guestTypes"/>, which may live in any assembly.</summary>
    internal static void Rescan(Type[] guestTypes)
    {
        guests = guestTypes;
        registry.Reset();
    }

    static bool IsScanned(Assembly module) => module.GetName().Name is { } name && (name.Contains(MakerWord) || name == GameModule);

    // The order of services among equals follows from this order, so it must not depend on what happened to load first.
    static ZReflection ScanAssemblies()
    {
        var modules = AppDomain.CurrentDomain.GetAssemblies().Where(IsScanned).OrderBy(module => module.FullName, StringComparer.Ordinal);
        return new([.. modules.SelectMany(module => module.GetTypes()), .. guests]);
    }

    void AssignType(Type type)
    {
        if (!known.Add(type))
            return;
        types.Add(type);
        bySimpleName.TryAdd(type.Name, type);
        byFullName.TryAdd(type.FullName ?? type.Name, type);
    }
}
