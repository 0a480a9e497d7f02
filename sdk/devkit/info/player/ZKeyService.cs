/*
 * Turns an object's public instance fields into a map from name to value, steered by
 * ZKeyAttribute. Encode takes the field table of the object's type, which TableOf builds by
 * reflection on first use, and reads the values anew at each call. Properties are not included.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Tarvik.Devkit;

/// <summary>How <see cref="ZKeyService"/> treats a field.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ZKeyAttribute : Attribute
{
    public bool Ignore { get; set; }
    public string? Name { get; set; }
    public bool RemoveIfNull { get; set; }

    /// <summary>An enumeration that is otherwise written as text.</summary>
    public bool AsNumber { get; set; }
}

public static class ZKeyService
{
    static readonly ConcurrentDictionary<Type, KeyedField[]> tables = new();

    /// <summary>The object's public instance fields by name.</summary>
    public static Dictionary<string, object?> Encode(object obj)
    {
        // Looked up by the runtime type, so fields of a subclass are included even when the caller
        // holds a base type.
        var fields = tables.GetOrAdd(obj.GetType(), TableOf);
        var pairs = new Dictionary<string, object?>(fields.Length);
        foreach (var (field, name, key) in fields)
        {
            object? value = field.GetValue(obj);
            // A null stays in the map as an entry unless the field asks for its removal.
            if (value is not null || !key.RemoveIfNull)
                pairs[name] = key.AsNumber && value is not null ? Convert.ToInt32(value) : value;
        }
        return pairs;
    }

    /// <summary>
    /// A field without the attribute gets a default one, and so goes out under its own name.
    /// </summary>
    static KeyedField[] TableOf(Type type) =>
    [
        .. from field in type.GetFields(BindingFlags.Instance | BindingFlags.Public)
           let key = field.GetCustomAttribute<ZKeyAttribute>() ?? new ZKeyAttribute()
           where !key.Ignore
           select new KeyedField(field, key.Name ?? field.Name, key),
    ];

    readonly record struct KeyedField(FieldInfo Field, string Name, ZKeyAttribute Key);
}
