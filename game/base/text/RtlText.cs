using System.Diagnostics.CodeAnalysis;
using System.Text;

namespace Velmora.Base;

/// <summary>
/// Makes Arabic fit for a renderer that lays glyphs from the left: joined, and in visual order. Tags, placeholders and short
/// bracketed bits come through the turn unchanged and stay paired.
/// </summary>
public static class RtlText
{
    const int MostPieces = 48;

    /// <summary>Stands in for the first protected piece while the text is turned; the later ones count downwards.</summary>
    const char FirstStandIn = '\uFFFB';

    const char LastLatin = '\u00FF';

    public static bool Has([NotNullWhen(true)] string? text) => Terms.HasRightToLeft(text);

    /// <summary>The text as it is drawn from the left. One without right-to-left letters is returned as it is.</summary>
    [return: NotNullIfNotNull(nameof(text))]
    public static string? Fix(string? text)
    {
        if (!Has(text))
            return text;

        text = text.Replace("\r\n", "\n");

        // Translators working in a left-to-right editor type the closing mark first, to see it at the left.
        if (text[0] is '!' or '.' or '?')
            text = text[1..] + text[0];

        // Each line turns by itself, so the halves of a tag that spans lines keep their places.
        return string.Join('\n', text.Split('\n').Select(FixLine));
    }

    /// <summary>Turns each line of a drawn text round again, so that wrapping meets its words in reading order.</summary>
    public static string Logical(string drawn)
    {
        var turned = new StringBuilder(drawn.Length);
        int start = 0;
        for (int end; (end = drawn.IndexOf('\n', start)) >= 0; start = end + 1)
        {
            TurnLine(drawn, start, end, turned);
            turned.Append('\n');
        }
        TurnLine(drawn, start, drawn.Length, turned);
        return turned.ToString();
    }

    static string FixLine(string line)
    {
        var pieces = new List<string>();
        string drawn = Terms.FixRightToLeft(Protect(line, pieces));
        return pieces.Count == 0 ? drawn : PutBack(drawn, pieces);
    }

    static string Protect(string text, List<string> pieces)
    {
        var guarded = new StringBuilder(text.Length);
        for (int i = 0; i < text.Length; i++)
        {
            int last = pieces.Count < MostPieces ? PieceEnd(text, i) : -1;
            if (last < 0)
            {
                guarded.Append(text[i]);
                continue;
            }
            guarded.Append((char)(FirstStandIn - pieces.Count));
            pieces.Add(text[i..(last + 1)]);
            i = last;
        }
        return guarded.ToString();
    }

    static string PutBack(string drawn, List<string> pieces)
    {
        int[] partners = Partners(pieces);
        var whole = new StringBuilder();
        foreach (char c in drawn)
        {
            int piece = FirstStandIn - c;
            if (piece >= 0 && piece < pieces.Count)
                whole.Append(pieces[partners[piece]]);
            else
                whole.Append(c);
        }
        return whole.ToString();
    }

    /// <summary>Where the bracketed piece that starts at <paramref name="i"/> closes, or -1.</summary>
    static int PieceEnd(string text, int i)
    {
        if (!Opens(text[i]))
            return -1;
        for (int at = i + 1; at < text.Length; at++)
        {
            char c = text[at];
            if (c is '>' or ']' or '}' or ')')
                return at > i + 1 ? at : -1;
            if (c > LastLatin || Opens(c))
                return -1;
        }
        return -1;
    }

    static bool Opens(char c) => c is '<' or '[' or '{' or '(';

    /// <summary>For each piece, the one that takes its place after a turn: a paired tag's other half, else itself.</summary>
    static int[] Partners(List<string> pieces)
    {
        int[] partners = [.. Enumerable.Range(0, pieces.Count)];
        var open = new List<(string Name, int At)>();
        for (int i = 0; i < pieces.Count; i++)
        {
            string piece = pieces[i];
            if (piece is not ['<', _, .., '>'])
                continue;
            bool closing = piece[1] == '/';
            string name = TagName(piece, closing ? 2 : 1);
            if (name.Length == 0)
                continue;
            if (!closing)
            {
                open.Add((name, i));
                continue;
            }

            int depth = open.FindLastIndex(tag => tag.Name == name);
            if (depth < 0)
                continue;
            partners[i] = open[depth].At;
            partners[open[depth].At] = i;
            open.RemoveRange(depth, open.Count - depth);
        }
        return partners;
    }

    static string TagName(string piece, int from)
    {
        int end = from;
        while (end < piece.Length && (char.IsLetter(piece[end]) || piece[end] == '-'))
            end++;
        return piece[from..end].ToLowerInvariant();
    }

    static void TurnLine(string text, int start, int end, StringBuilder turned)
    {
        var units = new List<string>();
        for (int i = start; i < end; i += units[^1].Length)
        {
            int last = TagEnd(text, i, end);
            if (last < 0)
                last = i + 1 < end && char.IsSurrogatePair(text, i) ? i + 1 : i;
            units.Add(text[i..(last + 1)]);
        }

        int[] partners = Partners(units);
        for (int i = units.Count - 1; i >= 0; i--)
            turned.Append(units[partners[i]]);
    }

    static int TagEnd(string text, int i, int end)
    {
        if (text[i] != '<')
            return -1;
        for (int at = i + 1; at < end; at++)
        {
            if (text[at] == '>')
                return at > i + 1 ? at : -1;
            if (text[at] is '<' or > LastLatin)
                return -1;
        }
        return -1;
    }
}
