using System.Text.RegularExpressions;

namespace Engine;

/// <summary>One line of a language table, with the comment lines that stand right above it.</summary>
public sealed record TermEntry(string Term, string Text, IReadOnlyList<string> Comments);

/// <summary>
/// The text form of a language table: <c>Area/Key = text</c> on each line, and comments behind <c>#</c>. In a text,
/// <c>\n</c> is a line break, <c>\s</c> a space at either end and <c>\\</c> a backslash.
/// </summary>
public static class TermFile
{
    public static IEnumerable<TermEntry> Read(string file)
    {
        var comments = new List<string>();
        foreach (string line in file.TrimStart('\uFEFF').Split('\n', StringSplitOptions.TrimEntries))
        {
            if (line.StartsWith('#'))
            {
                comments.Add(Unescape(line[1..].Trim()));
                continue;
            }
            if (line.Split('=', 2, StringSplitOptions.TrimEntries) is [{ Length: > 0 } term, var text])
                yield return new TermEntry(term, Unescape(text), comments);
            comments = [];
        }
    }

    public static string Write(TermEntry entry) =>
        string.Concat(entry.Comments.Select(comment => $"# {Escape(comment)}\n")) + $"{entry.Term} = {Escape(entry.Text)}".TrimEnd() + "\n";

    static string Escape(string text) => Regex.Replace(text.Replace(@"\", @"\\").Replace("\n", @"\n"), "^ | $", @"\s");

    static string Unescape(string text) => !text.Contains('\\') ? text : Regex.Replace(text, @"\\[ns\\]", escape => escape.Value[1] switch
    {
        'n' => "\n",
        's' => " ",
        _ => @"\",
    });
}
