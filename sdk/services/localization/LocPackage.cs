using System.Text.RegularExpressions;

namespace Tarvik.Services;

/// <summary>
/// The language that is shown now, and its terms out of the game's tables, for those modules that don't know the game. The game says which
/// language that is.
/// </summary>
public static partial class LocPackage
{
    static LocPackage() => App.Stopped += () =>
    {
        (CurrentLanguage, CurrentLanguageCode, Languages, OnLocalize) = ("English", "en", [("English", "en")], null);
    };

    /// <summary>After a change of the language. Listeners are dropped when the run ends.</summary>
    public static event Action? OnLocalize;

    /// <summary>By its English name.</summary>
    public static string CurrentLanguage { get; private set; } = "English";

    public static string CurrentLanguageCode { get; private set; } = "en";

    /// <summary>Those that a player may choose.</summary>
    public static IReadOnlyList<(string Name, string Code)> Languages { get; set; } = [("English", "en")];

    public static bool IsRightToLeft => Terms.IsRightToLeft(CurrentLanguageCode);

    public static void SetLanguage(string name, string code)
    {
        if (code == CurrentLanguageCode)
            return;
        (CurrentLanguage, CurrentLanguageCode) = (name, code);
        OnLocalize?.Invoke();
    }

    /// <summary>None when no table has the term. A right-to-left text comes in the order in which it is drawn, unless that is asked not to be.</summary>
    public static string? GetTranslation(string? term, string? overrideLanguage = null, bool fixForRTL = true)
    {
        string code = Languages.FirstOrDefault(language => language.Name == overrideLanguage).Code ?? CurrentLanguageCode;
        string? text = string.IsNullOrEmpty(term) ? null : Terms.Find(term, code);
        return text != null && fixForRTL && Terms.IsRightToLeft(code) ? Terms.FixRightToLeft(text) : text;
    }

    /// <summary>Fills "{[name]}". A value that is itself a term is translated.</summary>
    public static string ApplyParams(string text, IReadOnlyDictionary<string, string> values) => Placeholder().Replace(
        text, found => values.TryGetValue(found.Groups[1].Value, out string? value) ? GetTranslation(value) ?? value : found.Value);

    [GeneratedRegex(@"\{\[([^\]]*)\]\}")]
    private static partial Regex Placeholder();
}
