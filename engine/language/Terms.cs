using System.Collections.Concurrent;
using System.Text;

namespace Engine;

/// <summary>
/// The language tables, content/texts/CODE.txt, each read when it is first asked for. A text that speaks of fingers has a second wording
/// under its term and <see cref="ForMouse"/>, which shows until the player touches the screen.
/// </summary>
public static class Terms
{
    public const string ForMouse = "@mouse";

    static readonly ConcurrentDictionary<string, (TermSource Texts, TermSource ForMouse)> shipped = new();

    static Terms() => App.Stopped += () =>
    {
        shipped.Clear();
        Sources.Clear();
        Missed = null;
    };

    /// <summary>A text was asked for that no table of the language has.</summary>
    public static event Action<string, string>? Missed;

    /// <summary>Texts that arrive while the game runs; asked after the shipped tables. Main thread only.</summary>
    public static List<TermSource> Sources { get; } = [];

    /// <summary>A term's text in the language of that code, in reading order and unfilled; none when no table has it.</summary>
    public static string? Find(string term, string language)
    {
        string? text = FindForMouse(term, language) ?? shipped.GetOrAdd(language, Read).Texts.Find(term, language);
        for (int i = 0; text == null && i < Sources.Count; i++)
            text = Sources[i].Find(term, language);
        if (text == null)
            Missed?.Invoke(term, language);
        return text;
    }

    /// <summary>The wording for a player with a mouse; none when the term needs no other, or the player touches the screen.</summary>
    public static string? FindForMouse(string term, string language) =>
        Input.ByTouch ? null : shipped.GetOrAdd(language, Read).ForMouse.Find(term, language);

    public static bool IsRightToLeft(string? language) => language is "ar" or "fa" or "he" or "ur";

    /// <summary>The text has letters that are written from the right; one that nobody has translated has none.</summary>
    public static bool HasRightToLeft(ReadOnlySpan<char> text)
    {
        foreach (char c in text)
        {
            if (c is >= '\u0590' and <= '\u08FF' or >= '\uFB1D' and <= '\uFDFF' or >= '\uFE70' and <= '\uFEFF')
                return true;
        }
        return false;
    }

    /// <summary>Joins Arabic letters and turns each line into the order in which it is drawn from the left.</summary>
    public static string FixRightToLeft(string text) => VisualOrder.Of(ArabicJoining.Join(text));

    /// <summary>The letters of a text from <see cref="FixRightToLeft"/> as they are typed, so that it can go into another text.</summary>
    public static string UnfixRightToLeft(string drawn) => VisualOrder.Of(drawn).Normalize(NormalizationForm.FormKC);

    static (TermSource Texts, TermSource ForMouse) Read(string language)
    {
        var (texts, forMouse) = (new TermSource(), new TermSource());
        foreach (var entry in TermFile.Read(Resources.Text($"texts/{language}.txt") ?? ""))
        {
            if (entry.Term.EndsWith(ForMouse, StringComparison.Ordinal))
                forMouse.Set(entry.Term[..^ForMouse.Length], language, entry.Text);
            else
                texts.Set(entry.Term, language, entry.Text);
        }
        return (texts, forMouse);
    }
}
