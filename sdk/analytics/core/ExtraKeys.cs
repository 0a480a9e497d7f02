using System.Collections.Concurrent;
using System.Reflection;

namespace Tarvik.Analytics;

/// <summary>Merges a caller's free keys into a record without ever replacing a field.</summary>
public static class ZExtraMeta
{
    static readonly ConcurrentDictionary<Type, HashSet<string>> realFields = new();

    /// <summary>The names of the type's fields, in lower case and without underscores.</summary>
    public static IReadOnlySet<string> RealFieldsOf(Type type) => realFields.GetOrAdd(type, static owner =>
        [.. NamesOf(owner).Where(name => name is not ("extraMeta" or "param")).Select(Normalise)]);

    public static bool StealsARealField(Type? ownerType, string? key) =>
        ownerType is not null && !string.IsNullOrEmpty(key) && RealFieldsOf(ownerType).Contains(Normalise(key));

    public static FieldMap MergeExtras(FieldMap target, FieldMap? extras)
    {
        foreach (var (key, value) in extras ?? [])
            target.PutIfAbsentAndNotNull(key, value);
        return target;
    }

    internal static IEnumerable<string> NamesOf(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public).Select(field => field.Name);

    internal static string Normalise(string key) => key.Replace("_", "").ToLowerInvariant();
}

/// <summary>The keys that the module's own records use, which no caller may give another meaning.</summary>
public static class ZWireReservedKeys
{
    static readonly Lazy<HashSet<string>> reserved = new(Collect);

    public static bool IsReserved(string? key) => !string.IsNullOrEmpty(key) && reserved.Value.Contains(ZExtraMeta.Normalise(key));

    static HashSet<string> Collect() =>
    [
        .. typeof(ZWireReservedKeys).Assembly.GetTypes()
            .Where(type => type.Namespace == typeof(ZWireReservedKeys).Namespace
                && (type.IsAssignableTo(typeof(ZParam)) || type.IsAssignableTo(typeof(PlainLog))))
            .SelectMany(ZExtraMeta.NamesOf)
            .Where(name => name != "param")
            .Select(ZExtraMeta.Normalise),
    ];
}
