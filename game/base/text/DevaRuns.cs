namespace Velmora.Base;

/// <summary>Finds the stretches of a text that need Devanagari shaping. Dandas and digits stand alone and need none.</summary>
public static class DevaRuns
{
    public static bool IsDeva(char c) => c is >= '\u0900' and <= '\u0963' or >= '\u0970' and <= '\u097F' or >= '\uA8E0' and <= '\uA8FF';

    public static bool IsJoiner(char c) => c is '\u200C' or '\u200D';

    public static bool Has(ReadOnlySpan<char> text)
    {
        foreach (char c in text)
        {
            if (IsDeva(c))
                return true;
        }
        return false;
    }

    /// <summary>The longest spans of Devanagari and joiners that hold at least one letter, from the left.</summary>
    public static List<(int Start, int Length)> Of(ReadOnlySpan<char> text)
    {
        var runs = new List<(int, int)>();
        for (int start = 0; start < text.Length; start++)
        {
            int end = start;
            while (end < text.Length && (IsDeva(text[end]) || IsJoiner(text[end])))
                end++;
            if (Has(text[start..end]))
                runs.Add((start, end - start));
            start = end;
        }
        return runs;
    }
}
