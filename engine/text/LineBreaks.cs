namespace Engine;

/// <summary>Where a line may end.</summary>
public static class LineBreaks
{
    const string NeverFirst = ",.:;!?)]}%…、。，．：；！？）］｝〉》」』】〕・ー〜～々ゝゞヽヾぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ”’";
    const string NeverLast = "([{$（［｛〈《「『【〔“‘";

    /// <summary>Spaces hang over the end of a wrapped line. Thai marks the ends of its words with the zero-width one.</summary>
    public static bool IsSpace(char c) => c is ' ' or '\u200B' or '\u3000';

    /// <summary>What a line can't break.</summary>
    public static IEnumerable<string> Pieces(string text)
    {
        int start = 0;
        for (int i = 1; i <= text.Length; i++)
        {
            if (i < text.Length && !Between(text[i - 1], text[i], text.ElementAtOrDefault(i + 1)))
                continue;
            yield return text[start..i];
            start = i;
        }
    }

    /// <param name="next">What follows <paramref name="after"/>.</param>
    public static bool Between(char before, char after, char next = default)
    {
        if (IsSpace(after))
            return false;
        if (IsSpace(before))
            return after is not ('!' or '?' or ':' or ';');
        if (NeverFirst.Contains(after) || NeverLast.Contains(before))
            return false;
        // "DOUBLE-CLICK" is one word, which names what to do.
        if (before == '-' && char.IsUpper(after) && char.IsUpper(next))
            return false;
        if (before is '-' or '–' or '—')
            return char.IsLetter(after);
        return BreaksAnywhere(before) || BreaksAnywhere(after);
    }

    /// <summary>Chinese and Japanese have no spaces. Korean has, and keeps its words whole.</summary>
    static bool BreaksAnywhere(char c) =>
        c is (>= '\u2E80' and <= '\u312F') or (>= '\u3190' and <= '\u9FFF') or (>= '\uF900' and <= '\uFAFF') or (>= '\uFF00' and <= '\uFF9F');
}
