using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Newtonsoft.Json.Linq;

namespace Tarvik.Devkit;

/// <summary>Forgiving readers of single members of a parsed object: a missing or unreadable member answers false.</summary>
public static class JObjDictionaryExtensions
{
    public static bool TryGetString(this IDictionary<string, JToken?> dictionary, string key, [NotNullWhen(true)] out string? value)
    {
        bool found = dictionary.TryGetValue(key, out var token);
        value = !found ? null : token is JValue plain ? plain.ToString(CultureInfo.InvariantCulture) : token?.ToString() ?? "";
        return found;
    }

    public static bool TryGetBool(this IDictionary<string, JToken?> dictionary, string key, out bool value)
    {
        dictionary.TryGetString(key, out string? text);
        return bool.TryParse(text, out value);
    }

    public static bool TryGetDouble(this IDictionary<string, JToken?> dictionary, string key, out double value)
    {
        dictionary.TryGetString(key, out string? text);
        return double.TryParse(text, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out value);
    }
}
