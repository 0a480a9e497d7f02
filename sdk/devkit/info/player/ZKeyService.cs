using System.Reflection;

namespace Tarvik.Devkit;

/// <summary>How <see cref="ZKeyService"/> treats a field.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ZKeyAttribute : Attribute
{
    public bool Ignore { get; set; }
    public string? Name { get; set; }
    public bool RemoveIfNull { get; set; }
}

public static class ZKeyService
{
    /// <summary>The object's public instance fields by name.</summary>
    public static Dictionary<string, object?> Encode(object obj)
    {
        var pairs = new Dictionary<string, object?>();
        foreach (var field in obj.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
        {
            var key = field.GetCustomAttribute<ZKeyAttribute>() ?? new ZKeyAttribute();
            object? value = field.GetValue(obj);
            if (!key.Ignore && (value is not null || !key.RemoveIfNull))
                pairs[key.Name ?? field.Name] = value;
        }
        return pairs;
    }
}
