using System.Text.RegularExpressions;
using Engine;
using Velmora.MiniGames;
using Velmora.MiniGames.Manifold;

namespace TermCheck;

/// <summary>The terms that source code asks for, found by reading its string literals.</summary>
public sealed partial class CodeTerms
{
    const string Literal = """ "(?:[^"\\\n]|\\.)*" """;
    const string Area = @"[A-Z][\w.]*/";

    /// <summary>The area whose terms are made from their English texts; <see cref="ReadPairs"/> finds them by those.</summary>
    const string TextsInPlace = "Mini.Tr/";

    const RegexOptions Spaced = RegexOptions.IgnorePatternWhitespace;

    /// <summary>A term with its English text: in a call of T or Word, or as a pair in brackets, as the rows of a table have it.</summary>
    [GeneratedRegex(
        $"""(?: \b(?:T|Word)\(\s*"(?<term>{Area}[\w/.\-]+)" | (?<![\w>\]])\(\s*"(?<term>{Area}[A-Z0-9]\w*)" ) \s*,""" +
        $"""\s*(?<english>{Literal}) (?:\s*\+\s*(?<english>{Literal}))* \s*[,)]""", Spaced)]
    static partial Regex Defined { get; }

    /// <summary>A mini-game's text written in place: in a call of Tr, or in a table's row from which one takes it.</summary>
    [GeneratedRegex(
        $""" (?<call>\bTr\(\s*)? (?<vietnamese>{Literal}) (?:\s*\+\s*(?<vietnamese>{Literal}))* \s*,""" +
        $"""\s*(?<english>{Literal}) (?:\s*\+\s*(?<english>{Literal}))* \s*[,)]""", Spaced)]
    static partial Regex InPlace { get; }

    /// <summary>The English half of two lists that Tr reads side by side.</summary>
    [GeneratedRegex($@"\w_EN\s=\s\[ (?: (?<english>{Literal}) ,?\s?)+ \]", Spaced)]
    static partial Regex ListInPlace { get; }

    [GeneratedRegex("[À-ỹ]")]
    static partial Regex VietnameseLetter { get; }

    /// <summary>Tables of such pairs that no Tr reads: the tiers have terms of their own, and the posts' names aren't printed.</summary>
    [GeneratedRegex(@"\b(?:TIERS|KIND_VI|KIND_TITLE|LABELS) =[^;]*;")]
    static partial Regex OtherPairs { get; }

    [GeneratedRegex($""" (?<call>\b(?:T|Word)\(\s*)? \$?"(?<term>{Area}[\w/.\-]*) (?: (?<open>\x7B | "\s*\+) | " ) """, Spaced)]
    static partial Regex Mentioned { get; }

    [GeneratedRegex(@"^\s*//.*$", RegexOptions.Multiline)]
    static partial Regex CommentLine { get; }

    static readonly string[] codeFolders = ["game", "minigames", "sdk"];

    readonly HashSet<string> literals = [];
    readonly HashSet<string> stems = [];

    /// <summary>The terms whose English text stands beside them in the code.</summary>
    public Dictionary<string, string> English { get; } = [];

    /// <summary>Those of them whose Vietnamese stands there, too.</summary>
    public HashSet<string> WithVietnamese { get; } = [];

    /// <summary>Terms that the code gives two different English texts.</summary>
    public SortedSet<string> Ambiguous { get; } = new(StringComparer.Ordinal);

    /// <summary>Terms and beginnings of terms (these end in *) that are asked for with a computed English text.</summary>
    public SortedSet<string> Computed { get; } = new(StringComparer.Ordinal);

    public IEnumerable<string> Literals => literals;

    public static CodeTerms OfTheGame()
    {
        string root = Path.GetDirectoryName(Resources.ContentFolder)!;
        var code = new CodeTerms();
        foreach (string folder in codeFolders)
        {
            foreach (string file in Directory.GetFiles(Path.Join(root, folder), "*.cs", SearchOption.AllDirectories).Order())
            {
                string source = File.ReadAllText(file);
                code.Read(source);
                if (folder == "minigames")
                    code.ReadPairs(source);
            }
        }
        // The repair tickets' headings stand in the table of boards.
        for (int board = 1; board <= ManifoldGame.BoardCount; board++)
            code.AddInPlace(ManifoldGame.JobOf(board).En);
        return code;
    }

    public void Read(string source)
    {
        source = CommentLine.Replace(source, "");
        foreach (Match match in Defined.Matches(source))
        {
            string term = match.Groups["term"].Value;
            string english = Text(match.Groups["english"]);
            if (!English.TryAdd(term, english) && English[term] != english)
                Ambiguous.Add(term);
        }

        foreach (Match match in Mentioned.Matches(source))
        {
            string term = match.Groups["term"].Value;
            if (term == TextsInPlace)
                continue;
            bool open = match.Groups["open"].Success;
            (open ? stems : literals).Add(term);
            if (match.Groups["call"].Success && !English.ContainsKey(term))
                Computed.Add(open ? term + "*" : term);
        }
    }

    public void ReadPairs(string source)
    {
        source = OtherPairs.Replace(CommentLine.Replace(source, ""), "");
        foreach (Match match in InPlace.Matches(source))
        {
            var (vietnamese, english) = (Text(match.Groups["vietnamese"]), Text(match.Groups["english"]));
            bool isPair = VietnameseLetter.IsMatch(vietnamese) && !VietnameseLetter.IsMatch(english) && !english.StartsWith('#');
            if (!match.Groups["call"].Success && !isPair)
                continue;
            AddInPlace(english);
        }
        foreach (var english in ListInPlace.Matches(source).SelectMany(match => match.Groups["english"].Captures))
            AddInPlace(Regex.Unescape(english.Value[1..^1]));
    }

    void AddInPlace(string english)
    {
        string term = L.TrTerm(english);
        literals.Add(term);
        English[term] = english;
        WithVietnamese.Add(term);
    }

    static string Text(Group literals) => string.Concat(literals.Captures.Select(literal => Regex.Unescape(literal.Value[1..^1])));

    /// <summary>The code names the term, or builds names that begin as it does. One without an area is a setting: the font.</summary>
    public bool Uses(string term) =>
        !term.Contains('/') || literals.Contains(term.Replace(Terms.ForMouse, ""))
        || stems.Any(stem => term.StartsWith(stem, StringComparison.Ordinal));
}
