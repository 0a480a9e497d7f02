using System.Collections.Concurrent;

namespace Engine;

/// <summary>The language tables, content/texts/CODE.txt, each read when it is first asked for.</summary>
public static class Terms
{
    static readonly ConcurrentDictionary<string, TermSource> shipped = new();

    static Terms() => App.Stopped += () =>
    {
        shipped.Clear();
        Sources.Clear();
    };

    /// <summary>Texts that arrive while the game runs; asked after the shipped tables. Main thread only.</summary>
    public static List<TermSource> Sources { get; } = [];

    /// <summary>A term's text in the language of that code, in reading order and unfilled; none when no table has it.</summary>
    public static string? Find(string term, string language)
    {
        string? text = shipped.GetOrAdd(language, Read).Find(term, language);
        for (int i = 0; text == null && i < Sources.Count; i++)
            text = Sources[i].Find(term, language);
        return text;
    }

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

    static TermSource Read(string language)
    {
        var source = new TermSource();
        foreach (var entry in TermFile.Read(Resources.Text($"texts/{language}.txt") ?? ""))
            source.Set(entry.Term, language, entry.Text);
        return source;
    }
}
