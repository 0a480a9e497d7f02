/*
 * Keeps one text file of terms per language: "en" is filled from the code, and the others hold
 * translations, each with the English it belongs to as its last comment. Update writes "en" first
 * and then brings each translation in line with it; Faults loads the same files and only reports.
 * Both rely on Beside, which compares the remembered English with today's to find translations
 * that have fallen behind. Marks also serves the device tables.
 */
using System.Text.RegularExpressions;
using Engine;

namespace TermCheck;

/// <summary>The language tables of one folder, held against the code.</summary>
public sealed partial class Tables(string folder, CodeTerms code, IEnumerable<string> languages)
{
    /// <summary>
    /// Beside writes this prefix into the files and IsCheck finds it there again, so with another
    /// wording the marks already in the files would no longer be recognised.
    /// </summary>
    const string Changed = "CHECK, the English was: ";

    const string EnglishHeading = """
        # English. `dotnet run --project tests/Terms -- -update` copies these texts from the code: change them there.
        # Written here by hand are only terms whose name or text the code computes, and, under TERM@mouse, what a player with a mouse
        # reads instead of a text that speaks of fingers.

        """;

    const string TranslationHeading = """
        # Write each translation behind its "="; the English text stands above it, and shows wherever there is none.
        # Keep {[p0]}, {[p1]} (the game fills them in), <tags> and the [square brackets] around stressed words.
        # \n is a line break, \s a space at either end. Delete a CHECK line once the translation fits the new English.

        """;

    public static string Shipped => Path.Join(Resources.ContentFolder, "texts");

    readonly string[] translations = [.. languages.Except(["en"]).Order(StringComparer.Ordinal)];

    /// <summary>
    /// Whole words only, in any case: "Tap here" and "this phone" match, while "phone" alone,
    /// "never touch" and "finger stop" don't.
    /// </summary>
    [GeneratedRegex(
        @"\b(?:tap(?:s|ped)?|(?<!sources |never )touch|swipe|fingers?(?! stop)|pinch|(?:this|new|another) phone)\b",
        RegexOptions.IgnoreCase)]
    public static partial Regex SpeaksOfTouch { get; }

    /// <summary>Adds the code's terms to every table and sorts them. With <paramref name="prune"/> it drops the unused ones.</summary>
    public void Update(bool prune)
    {
        // Terms that only the file has survive here, which keeps the texts written by hand. The
        // code's texts are then laid over them, so an edit in the file to a term that the code
        // defines is lost.
        var english = Load("en").Values.Where(entry => !prune || code.Uses(entry.Term))
            .ToDictionary(entry => entry.Term, entry => entry.Text);
        foreach (var (term, text) in code.English)
            english[term] = text;
        Store("en", EnglishHeading, english.Select(pair => new TermEntry(pair.Key, pair.Value, [])), "");

        foreach (string language in translations)
        {
            var table = Load(language);
            // Terms without English pass through with their comments as they are. A Vietnamese
            // entry whose translation stands in the code is neither here nor among the entries
            // below, so it leaves the table even without pruning.
            var strays = table.Values.Where(entry => !english.ContainsKey(entry.Term) && (!prune || code.Uses(entry.Term)));
            var entries = english.Where(pair => NeedsTranslation(pair.Key, language))
                .Select(pair => Beside(pair.Key, pair.Value, table.GetValueOrDefault(pair.Key)));
            Store(language, TranslationHeading, entries.Concat(strays), "\n");
        }
    }

    public List<string> Faults()
    {
        var english = Load("en").ToDictionary(pair => pair.Key, pair => pair.Value.Text);
        // ToList has to run the iterator now: it compares the file's English with the code's, and
        // the loop below overwrites that same dictionary with the code's texts. Run later, it
        // would find no difference.
        var faults = EnglishFaults(english).Select(fault => "en: " + fault).ToList();
        foreach (var (term, text) in code.English)
            english[term] = text;
        foreach (string language in translations)
            faults.AddRange(TranslationFaults(language, english).Select(fault => $"{language}: {fault}"));
        faults.Sort(StringComparer.Ordinal);
        return faults;
    }

    IEnumerable<string> EnglishFaults(Dictionary<string, string> english)
    {
        foreach (var (term, text) in code.English.Where(pair => english.GetValueOrDefault(pair.Key) != pair.Value))
            yield return $"{(english.ContainsKey(term) ? "differs from the code" : "missing")} {term} = {text}";
        foreach (var (term, text) in english.Where(pair => SpeaksOfTouch.IsMatch(pair.Value)))
        {
            // A text about touch needs a second term with the mouse suffix. If that one speaks of
            // touch too, it is reported itself; Replace keeps the suffix from appearing twice in
            // the message.
            if (term.EndsWith(Terms.ForMouse) || !english.ContainsKey(term + Terms.ForMouse))
                yield return $"no wording for a mouse, to be written by hand: {term.Replace(Terms.ForMouse, "")}{Terms.ForMouse} = {text}";
        }
        foreach (string term in code.Ambiguous)
            yield return $"two texts in the code for {term}";
        foreach (string term in english.Keys.Where(term => !code.Uses(term)))
            yield return $"unused {term}";

        // With the code's terms included, one that is merely absent from the file is reported as
        // missing above and not a second time as one to write by hand.
        var known = english.Keys.Union(code.English.Keys).ToList();
        var areas = known.Select(AreaOf).ToHashSet();
        // A literal counts as a term only if its area is known and its last piece begins with a
        // capital: given some term "Shop/Buy", "Shop/Sell" is wanted, but "Shop/sell" is not.
        var listed = code.Literals.Where(term => areas.Contains(AreaOf(term)) && Regex.IsMatch(term, @"/[A-Z]\w*$"));
        foreach (string wanted in code.Computed.Union(listed).Where(wanted => !known.Any(term => Answers(term, wanted))))
            yield return $"missing, to be written by hand: {wanted}";
    }

    IEnumerable<string> TranslationFaults(string language, Dictionary<string, string> english)
    {
        var table = Load(language);
        // Each term gets one complaint at most, the first that applies. Beside works in memory
        // here, so a change of the English shows up even before Update has written a CHECK line.
        foreach (var (term, text) in english.Where(pair => code.Uses(pair.Key) && NeedsTranslation(pair.Key, language)))
        {
            if (table.GetValueOrDefault(term) is not { Text.Length: > 0 } entry)
                yield return $"missing {term} = {text}";
            else if (!Marks(entry.Text).SetEquals(Marks(text)))
                yield return $"other placeholders than the English in {term}";
            else if (Beside(term, text, entry).Comments.Any(IsCheck))
                yield return $"the English has changed for {term}";
        }
        foreach (string term in table.Keys.Where(term => !code.Uses(term)))
            yield return $"unused {term}";
    }

    /// <summary>
    /// Only Vietnamese can stand beside the English in the code; every other language needs all
    /// terms.
    /// </summary>
    bool NeedsTranslation(string term, string language) => language != "vi" || !code.WithVietnamese.Contains(term);

    /// <summary>The entry with today's English as its last comment; a translation made from another English is marked.</summary>
    static TermEntry Beside(string term, string english, TermEntry? old)
    {
        // Without a comment there is no telling which English the text was made from, so today's
        // is taken and nothing is marked.
        if (old is not { Comments: [.., var was] })
            return new TermEntry(term, old?.Text ?? "", [english]);
        var comments = old.Comments.SkipLast(1).ToList();
        // An existing mark stays as it is, so it names the English that the translation was made
        // from. If "Open" becomes "Open it" and then "Open up", the mark still says "Open". An
        // empty translation has nothing to check.
        if (was != english && old.Text.Length > 0 && !comments.Any(IsCheck))
            comments.Add(Changed + was);
        return old with { Comments = [.. comments, english] };
    }

    static bool IsCheck(string comment) => comment.StartsWith(Changed, StringComparison.Ordinal);

    static bool Answers(string term, string wanted) =>
        wanted.EndsWith('*') ? term.StartsWith(wanted[..^1], StringComparison.Ordinal) : term == wanted;

    static string AreaOf(string term) => term.Split('/')[0];

    /// <summary>What a translation must keep: places to fill, tags, and whether a word is stressed.</summary>
    public static HashSet<string> Marks(string text) =>
        [.. Regex.Matches(text, @"\{\[p\d+\]\}|<[^>]*>|\[").Select(match => match.Value)];

    string FileOf(string language) => Path.Combine(folder, language + ".txt");

    Dictionary<string, TermEntry> Load(string language)
    {
        var table = new Dictionary<string, TermEntry>();
        foreach (var entry in TermFile.Read(File.Exists(FileOf(language)) ? File.ReadAllText(FileOf(language)) : ""))
        {
            // Of duplicates the last one with a text wins; an empty one never displaces an earlier
            // entry.
            if (entry.Text.Length > 0 || !table.ContainsKey(entry.Term))
                table[entry.Term] = entry;
        }
        return table;
    }

    void Store(string language, string heading, IEnumerable<TermEntry> entries, string between)
    {
        var lines = entries.OrderBy(entry => entry.Term, StringComparer.Ordinal).Select(TermFile.Write);
        File.WriteAllText(FileOf(language), heading + "\n" + string.Join(between, lines));
    }
}
