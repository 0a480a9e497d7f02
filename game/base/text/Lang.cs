using System.Globalization;
using Tarvik.Services;

namespace Velmora.Base;

/// <summary>The current language, and the door through which every text for the player goes.</summary>
public static class Lang
{
    public static readonly IReadOnlyList<(string code, string name, string native)> All =
    [
        ("en", "English", "English"),
        ("vi", "Vietnamese", "Tiếng Việt"),
        ("zh-CN", "Chinese (Simplified)", "简体中文"),
        ("zh-TW", "Chinese (Traditional)", "繁體中文"),
        ("ja", "Japanese", "日本語"),
        ("ko", "Korean", "한국어"),
        ("ru", "Russian", "Русский"),
        ("fr", "French", "Français"),
        ("id", "Indonesian", "Indonesia"),
        ("de", "German", "Deutsch"),
        ("it", "Italian", "Italiano"),
        ("pt-PT", "Portuguese (Portugal)", "Português"),
        ("es", "Spanish", "Español"),
        ("tr", "Turkish", "Türkçe"),
        ("th", "Thai", "ไทย"),
        ("hi", "Hindi", "हिन्दी"),
        ("ar", "Arabic", "العربية"),
    ];

    /// <summary>The languages of the picker. Indonesian is kept by those who have it, but isn't offered.</summary>
    public static readonly IReadOnlyList<(string code, string name, string native)> Shown = [.. All.Where(entry => entry.code != "id")];

    public static readonly IReadOnlyList<string> Open = [.. Shown.Select(entry => entry.code)];

    static readonly (string Name, string Code)[] Names = [.. Shown.Select(entry => (entry.name, entry.code))];

    /// <summary>The language that the save holds, and whether the player has picked it.</summary>
    public static Func<(string Code, bool Picked)> ReadChoice = () => ("en", false);
    public static Action<string> StoreChoice = _ => { };

    static string id = "en";
    static bool loaded;
    static string? shownFor;

    static Lang() => App.Stopped += () => (loaded, shownFor, Changed) = (false, null, null);

    /// <summary>Raised first of all, for the texts that stand already. Listeners stay from run to run.</summary>
    public static event Action? Changing;

    /// <summary>Raised after the player has switched to another language. Listeners are dropped when the run ends.</summary>
    public static event Action? Changed;

    public static string Id
    {
        get
        {
            if (!loaded)
                Apply(Chosen());
            return id;
        }
    }

    public static bool Vi => Id == "vi";

    /// <summary>"vi" or "en", for callers that know only the two built-in languages.</summary>
    public static string Code => Vi ? "vi" : "en";

    /// <summary>
    /// The term's text in the current language, else the English one, with "{[p0]}", "{[p1]}" filled from the arguments.
    /// A right-to-left text comes back in drawing order, so what goes in as an argument must come from <see cref="Word"/>.
    /// </summary>
    public static string T(string term, string english, params object?[]? args) => LevelLang.Rtl(Id, Word(term, english, args));

    /// <summary>As <see cref="T"/>, but left in reading order: for words that go into another text.</summary>
    public static string Word(string term, string english, params object?[]? args)
    {
        string text = Terms.Find(term, Id) ?? english;
        args ??= [null];
        for (int i = 0; i < args.Length; i++)
            text = text.Replace($"{{[p{i}]}}", Convert.ToString(args[i], CultureInfo.InvariantCulture));
        return text;
    }

    /// <summary>In the system's language and in reading order, for the system's own boxes. Doesn't ask the save.</summary>
    public static string ForSystem((string Term, string English) text) => Terms.Find(text.Term, System()) ?? text.English;

    public static string Tr(string vi, string en) => Vi ? vi : en;

    /// <summary>A text of a device's record in the current language.</summary>
    public static string Data(string? device, string? vi, string? en)
    {
        LevelLangSources.Ensure();
        return LevelLang.Pick(Id, device, vi, en);
    }

    /// <summary>A part's name in reading order, to go into another text.</summary>
    public static string Part(string? device, string? vi, string? en, NameCase viCase = NameCase.AsIs, NameCase enCase = NameCase.AsIs)
    {
        LevelLangSources.Ensure();
        return LevelLang.PartName(Id, device, vi, en, viCase, enCase);
    }

    /// <summary>A part's name ready to be shown by itself.</summary>
    public static string PartShown(string? device, string? vi, string? en, NameCase viCase = NameCase.AsIs, NameCase enCase = NameCase.AsIs)
    {
        LevelLangSources.Ensure();
        return LevelLang.PartNameShown(Id, device, vi, en, viCase, enCase);
    }

    /// <summary>A language's name for itself, ready to be shown; null for an unknown code.</summary>
    public static string? Native(string? code) => RtlText.Fix(Entry(code).native);

    /// <summary>A language's English name; null for an unknown code.</summary>
    public static string? Name(string? code) => Entry(code).name;

    public static string Known(string? code) => Entry(code).code ?? "en";

    public static string Offered(string? code) => code != null && Open.Contains(code) ? code : "en";

    public static void Set(bool toVi) => Set(toVi ? "vi" : "en");

    /// <summary>The player's choice.</summary>
    public static void Set(string code)
    {
        // Compared with what is on screen, which during a ShowFor is not what the save holds.
        bool same = code == Id;
        shownFor = null;
        if (same && ReadChoice() == (code, true))
            return;

        Apply(code);
        StoreChoice(code);
        if (same)
            return;
        Changing?.Invoke();
        Changed?.Invoke();
    }

    /// <summary>Shows a language for the time being, whatever the save says; null ends that.</summary>
    public static void ShowFor(string? code)
    {
        shownFor = code;
        Forget();
    }

    /// <summary>Has the current language worked out again at the next read.</summary>
    public static void Forget() => loaded = false;

    /// <summary>The language for a player who hasn't picked one.</summary>
    public static string System() => Switches.Value("-syslang") is { } forced ? Known(forced) : Offered(Phone());

    /// <summary>Our code for the system's language.</summary>
    public static string Phone() => CodeOf(CultureInfo.CurrentUICulture.Name);

    /// <summary>Our code for a language tag such as "pt-BR" or "zh-Hant-HK".</summary>
    internal static string CodeOf(string tag) => tag.Split('-') switch
    {
        ["zh", "Hant" or "TW" or "HK" or "MO", ..] => "zh-TW",
        ["zh", ..] => "zh-CN",
        ["pt", ..] => "pt-PT",
        var parts => Known(parts[0]),
    };

    static string Chosen()
    {
        if (shownFor != null)
            return Known(shownFor);

        // Vietnamese is never a save's default, so it counts as picked.
        var (saved, picked) = ReadChoice();
        return picked || saved == "vi" ? Known(saved) : System();
    }

    static void Apply(string code)
    {
        id = code;
        loaded = true;
        LocPackage.Languages = Names;
        LocPackage.SetLanguage(Name(code) ?? "English", code);
    }

    static (string? code, string? name, string? native) Entry(string? code) => All.FirstOrDefault(entry => entry.code == code);
}
