using System.Text;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>
/// Turns right-to-left lines into the order in which they are drawn from the left. Numbers, prices and words of other scripts
/// keep their own direction inside the line; brackets are mirrored.
/// </summary>
static partial class VisualOrder
{
    const string Brackets = "()[]{}<>«»‹›";

    /// <summary>The last range is for callers' stand-ins for tags: as right-to-left letters they always change places.</summary>
    const string RightToLeft = @"\u0590-\u08FF\uFB1D-\uFDFF\uFE70-\uFEFF\uFFCC-\uFFFB";

    const string Number = @"(?:(?<![\p{L}\d])[+\-−×#])?\p{Sc}?\d+(?:[.,:/×\-\u066B\u066C]\d+)*[%°\p{Sc}]?";
    const string Letters = @"[\p{L}-[" + RightToLeft + @"]]\p{M}*";
    const string Gap = @"[^\p{L}\d" + RightToLeft + "]*?";

    /// <summary>A number alone, or foreign words together with the numbers and punctuation between them.</summary>
    [GeneratedRegex($"(?:{Number})?{Letters}(?:{Gap}(?:{Letters}|{Number}))*|{Number}")]
    static partial Regex LeftToRightRun { get; }

    public static string Of(string text) => string.Join('\n', text.Split('\n').Select(OfLine));

    static string OfLine(string line)
    {
        var drawn = new StringBuilder(line.Length);
        int end = line.Length;
        foreach (var run in LeftToRightRun.Matches(line).Reverse())
        {
            AppendTurned(drawn, line, run.Index + run.Length, end);
            drawn.Append(run.Value);
            end = run.Index;
        }
        AppendTurned(drawn, line, 0, end);
        return drawn.ToString();
    }

    static void AppendTurned(StringBuilder drawn, string line, int start, int end)
    {
        for (int i = end - 1; i >= start; i--)
        {
            if (i > start && char.IsSurrogatePair(line[i - 1], line[i]))
                drawn.Append(line, --i, 2);
            else
                drawn.Append(Mirrored(line[i]));
        }
    }

    static char Mirrored(char c)
    {
        int at = Brackets.IndexOf(c);
        return at < 0 ? c : Brackets[at ^ 1];
    }
}
