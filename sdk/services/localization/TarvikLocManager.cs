/*
 * Passes calls for texts and languages on to one ILocalizationService, which is made at first use
 * or given to Initialize, and dropped when the run stops. The service made by default,
 * I2LocalizationService, looks terms up in LocPackage and fills "{0}" by string.Format. Format
 * goes past the service, straight to LocPackage, and fills "{[p0]}" instead, so a text must suit
 * the method that it is meant for.
 */
using System.Globalization;

namespace Tarvik.Services;

public interface ILocalizationService
{
    /// <summary>After the language was set here.</summary>
    event Action<string>? OnLanguageChanged;

    string CurrentLanguage { get; set; }

    IReadOnlyList<string> GetAllLanguages();

    bool HasTerm(string? term);

    /// <summary>The fallback, else the term itself, stands in for a missing translation. "{0}" and so on take the arguments.</summary>
    string GetTranslation(string? term, string? overrideLanguage = null, string? fallback = null, params object?[]? args);

    /// <summary>False for an empty text.</summary>
    bool TryGetTranslation(string? term, out string result, string? overrideLanguage = null, string? fallback = null, params object?[]? args);
}

/// <summary>The texts for modules that don't know the game.</summary>
public static class TarvikLocManager
{
    static ILocalizationService? _impl;

    static TarvikLocManager() => App.Stopped += () => _impl = null;

    public static event Action<string>? OnLanguageChanged
    {
        // Listeners are held by the service itself, so subscribing makes one if there is none yet.
        add => Impl.OnLanguageChanged += value;
        remove => Impl.OnLanguageChanged -= value;
    }

    public static ILocalizationService Impl => _impl ??= new I2LocalizationService();

    public static string CurrentLanguage
    {
        get => Impl.CurrentLanguage;
        set => Impl.CurrentLanguage = value;
    }

    /// <summary>
    /// Call it before anyone subscribes to OnLanguageChanged: listeners stay with the service that
    /// was current then and aren't carried over. Null puts a new default service in place.
    /// </summary>
    public static void Initialize(ILocalizationService? impl) => _impl = impl ?? new I2LocalizationService();

    public static IReadOnlyList<string> GetAllLanguages() => Impl.GetAllLanguages();

    public static bool HasTerm(string? term) => Impl.HasTerm(term);

    public static string GetTranslation(string? term, string? overrideLanguage = null, string? fallback = null, params object?[]? args) =>
        Impl.GetTranslation(term, overrideLanguage, fallback, args);

    public static bool TryGetTranslation(
        string? term, out string result, string? overrideLanguage = null, string? fallback = null, params object?[]? args) =>
        Impl.TryGetTranslation(term, out result, overrideLanguage, fallback, args);

    /// <summary>For texts with "{[p0]}" and so on.</summary>
    public static string Format(string term, string? fallback = null, params object?[]? args)
    {
        // Asked for in its unfixed order, because the values have to be filled in before a
        // right-to-left text is rearranged as a whole, below.
        string? found = LocPackage.GetTranslation(term, fixForRTL: false);
        string text = string.IsNullOrEmpty(found) ? fallback ?? term : found;
        if (args is { Length: > 0 })
            text = LocPackage.ApplyParams(text, Numbered(args));
        return LocPackage.IsRightToLeft ? Terms.FixRightToLeft(text) : text;
    }

    /// <summary>The arguments as "p0", "p1" and so on.</summary>
    internal static Dictionary<string, string> Numbered(object?[] args) =>
        args.Select((value, i) => ($"p{i}", value)).ToDictionary(pair => pair.Item1, pair => TextOf(pair.value));

    /// <summary>
    /// The invariant culture keeps 1.5 as "1.5" on a device that writes a decimal comma; null
    /// becomes an empty text.
    /// </summary>
    internal static string TextOf(object? value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
}

/// <summary>Out of the game's tables.</summary>
public sealed class I2LocalizationService : ILocalizationService
{
    public event Action<string>? OnLanguageChanged;

    public string CurrentLanguage
    {
        get => LocPackage.CurrentLanguage;
        set
        {
            // A name that isn't in Languages finds the default tuple, whose Code is null, and so
            // changes nothing.
            if (value == CurrentLanguage || LocPackage.Languages.FirstOrDefault(language => language.Name == value).Code is not { } code)
                return;
            // This raises LocPackage.OnLocalize first, so its listeners have run before those of
            // OnLanguageChanged hear the name.
            LocPackage.SetLanguage(value, code);
            OnLanguageChanged?.Invoke(value);
        }
    }

    public IReadOnlyList<string> GetAllLanguages() => [.. LocPackage.Languages.Select(language => language.Name)];

    /// <summary>
    /// True also for a term whose translation is empty, though GetTranslation then turns to the
    /// fallback.
    /// </summary>
    public bool HasTerm(string? term) => LocPackage.GetTranslation(term) != null;

    public string GetTranslation(string? term, string? overrideLanguage = null, string? fallback = null, params object?[]? args)
    {
        if (string.IsNullOrEmpty(term))
            return fallback ?? "";
        string? found = LocPackage.GetTranslation(term, overrideLanguage);
        // A missing term with the fallback "Buy {0}" and the argument 3 gives "Buy 3"; without a
        // fallback the term itself is the text.
        string text = string.IsNullOrEmpty(found) ? fallback ?? term : found;
        if (args is not { Length: > 0 })
            return text;
        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, args);
        }
        catch (FormatException)
        {
            // A text that asks for "{1}" when only one argument came is shown with its
            // placeholders rather than failing the caller.
            return text;
        }
    }

    /// <summary>
    /// A missing term still gives true, since its own name stands in; ask HasTerm whether a
    /// translation exists.
    /// </summary>
    public bool TryGetTranslation(
        string? term, out string result, string? overrideLanguage = null, string? fallback = null, params object?[]? args) =>
        (result = GetTranslation(term, overrideLanguage, fallback, args)) != "";
}
