/*
 * Gives the letters of a paragraph their levels: 1 for right-to-left text, 0 for left-to-right
 * text in a left-to-right paragraph, 2 for other numbers and Latin words. Shaped text is turned
 * into reading order run by run and gets only 1 and 2. Other text stays in place: its letters are
 * sorted into kinds, which are narrowed down in a fixed order, numbers, brackets, neutrals, before
 * the levels are read off them.
 */
using System.Globalization;
using HB = HarfBuzzSharp;

namespace Engine;

/// <summary>Says which way each letter of a paragraph runs: the Unicode bidirectional rules, without explicit embeddings.</summary>
internal static class Directions
{
    /// <summary>
    /// Sign, Separator, Unit and Mark are gone after ResolveNumbers, and Neutral after
    /// ResolveNeutrals, so levels are read from the first four kinds alone.
    /// </summary>
    enum Kind : byte { Left, Right, Digit, ArabicDigit, Sign, Separator, Unit, Mark, Neutral }

    /// <summary>
    /// Arabic digits and vowel points lie in these ranges too, which is why KindOf tests for them
    /// first. Halves of surrogate pairs lie outside.
    /// </summary>
    public static bool IsRightToLeft(char c) =>
        c is (>= '\u0590' and <= '\u08FF') or (>= '\uFB1D' and <= '\uFDFF') or (>= '\uFE70' and <= '\uFEFC') or '\u200F';

    /// <summary>Sets every letter's level. A shaped paragraph is put back into reading order first, so that it wraps like any other.</summary>
    public static void Resolve(Span<Letter> letters, in TextStyle style)
    {
        // Plain left-to-right text ends here, with its levels and order as they came in.
        if (!style.RightToLeft && !AnyRightToLeft(letters))
            return;
        if (style.Shaped)
            ResolveShaped(letters, style.RightToLeft);
        else
            ResolveLogical(letters, style.RightToLeft);
    }

    public static bool AnyRightToLeft(Span<Letter> letters)
    {
        foreach (ref var letter in letters)
        {
            if (IsRightToLeft(letter.Value))
                return true;
        }
        return false;
    }

    /// <summary>
    /// Works on text in display order. With capitals for Hebrew, "CBA 12" is reversed to "21 ABC";
    /// then the number alone is turned back, which gives "12 ABC" with levels 2 2 1 1 1 1. If
    /// fromTheRight is set, the first reversal is left out and only the runs are turned.
    /// </summary>
    static void ResolveShaped(Span<Letter> letters, bool fromTheRight)
    {
        if (!fromTheRight)
            Reverse(letters);
        for (int i = 0; i < letters.Length;)
        {
            int end = EndOfLeftToRight(letters, i);
            // An empty run means that this letter runs from the right or is neutral. It is stepped
            // over singly, or the loop would stand still.
            if (end == i)
            {
                // The shaper mirrors brackets that run from the right; these already face the way they should.
                letters[i].Value = (char)HB.UnicodeFunctions.Default.GetMirroring(letters[i].Value);
                letters[i++].Level = 1;
                continue;
            }
            Reverse(letters[i..end]);
            while (i < end)
                letters[i++].Level = 2;
        }
    }

    /// <summary>The end of the Latin words and numbers that begin at <paramref name="start"/>.</summary>
    static int EndOfLeftToRight(Span<Letter> letters, int start)
    {
        int end = start;
        // Neutral letters are passed over but move the end only when a word or number follows:
        // "ab, cd " gives 6, without the last space. A neutral letter at the start gives an empty
        // run.
        for (int i = start; i < letters.Length; i++)
        {
            var kind = KindOf(letters[i].Value);
            if (kind is Kind.Left or Kind.Digit or Kind.ArabicDigit)
                end = i + 1;
            else if (kind == Kind.Right || i == start)
                break;
        }
        return end;
    }

    /// <summary>
    /// Turning the span round puts the low half of a surrogate pair before the high one, so each
    /// such pair is swapped back to stay a valid character.
    /// </summary>
    static void Reverse(Span<Letter> letters)
    {
        letters.Reverse();
        for (int i = 0; i + 1 < letters.Length; i++)
        {
            if (!char.IsSurrogatePair(letters[i + 1].Value, letters[i].Value))
                continue;
            letters.Slice(i, 2).Reverse();
            i++;
        }
    }

    static void ResolveLogical(Span<Letter> letters, bool fromTheRight)
    {
        var kinds = new Kind[letters.Length];
        for (int i = 0; i < kinds.Length; i++)
            kinds[i] = KindOf(letters[i].Value);
        // Digits do not count here: "12" before a Hebrew word still makes a right-to-left
        // paragraph. Without any strong letter the index is -1 and the style alone decides.
        int firstStrong = Array.FindIndex(kinds, kind => kind is Kind.Left or Kind.Right);
        var paragraph = fromTheRight || (firstStrong >= 0 && kinds[firstStrong] == Kind.Right) ? Kind.Right : Kind.Left;

        // Numbers go first, as they settle which digits count as Left; brackets go before
        // neutrals, as they are still neutral themselves and would be filled like spaces.
        ResolveNumbers(kinds, paragraph);
        ResolveBrackets(letters, kinds, paragraph);
        ResolveNeutrals(kinds, paragraph);
        for (int i = 0; i < kinds.Length; i++)
            letters[i].Level = (byte)(kinds[i] == Kind.Right ? 1 : kinds[i] == Kind.Left && paragraph == Kind.Left ? 0 : 2);
    }

    /// <summary>Signs and separators become part of their number: "$12.50" stays in one piece, even after an Arabic word.</summary>
    static void ResolveNumbers(Span<Kind> kinds, Kind paragraph)
    {
        for (int i = 0; i < kinds.Length; i++)
        {
            // The kind before is already resolved in this pass and the one after is not, so in
            // "5%%" the second sign joins through the first. The paragraph stands in at both ends.
            var before = i > 0 ? kinds[i - 1] : paragraph;
            var after = i + 1 < kinds.Length ? kinds[i + 1] : paragraph;
            bool insideNumber = before == after && before is Kind.Digit or Kind.ArabicDigit;
            if (kinds[i] == Kind.Mark || (kinds[i] is Kind.Separator or Kind.Sign && insideNumber))
                kinds[i] = before;
            else if (kinds[i] == Kind.Unit && (before == Kind.Digit || after == Kind.Digit))
                kinds[i] = Kind.Digit;
        }
        // Digits that follow Latin text become part of it. This needs its own pass: in "a1.2" the
        // point is recognised only while both its neighbours are still digits.
        var strong = paragraph;
        foreach (ref var kind in kinds)
        {
            if (kind is Kind.Left or Kind.Right)
                strong = kind;
            else if (kind == Kind.Digit && strong == Kind.Left)
                kind = Kind.Left;
            else if (kind is Kind.Sign or Kind.Separator or Kind.Unit)
                kind = Kind.Neutral;
        }
    }

    /// <summary>Both brackets of a pair run the same way.</summary>
    static void ResolveBrackets(Span<Letter> letters, Span<Kind> kinds, Kind paragraph)
    {
        // Positions of brackets that wait for their partner. Inner pairs close first, so an outer
        // pair sees them resolved; brackets left without a partner stay neutral.
        var open = new Stack<int>();
        for (int i = 0; i < letters.Length; i++)
        {
            if (letters[i].Value is '(' or '[' or '{')
                open.Push(i);
            if (letters[i].Value is not (')' or ']' or '}') || !open.TryPop(out int opening))
                continue;
            var inside = Kind.Neutral;
            for (int k = opening + 1; k < i && inside != paragraph; k++)
                inside = kinds[k] == Kind.Neutral ? inside : Side(kinds[k]);
            // Content in the paragraph's direction settles the pair at once. Content that runs
            // only the other way wins if the text before the bracket does so too: in a
            // left-to-right paragraph, Hebrew in brackets takes them along after a Hebrew word,
            // but not after a Latin one. An empty pair is left to ResolveNeutrals.
            if (inside != Kind.Neutral)
                kinds[opening] = kinds[i] = SideBefore(kinds, opening, paragraph) == inside ? inside : paragraph;
        }
    }

    static void ResolveNeutrals(Span<Kind> kinds, Kind paragraph)
    {
        // A run of neutrals takes the side that both its neighbours share, otherwise the
        // paragraph's. At a letter that is not neutral the run is empty and nothing is filled; the
        // letter that ends a run may be skipped, as it is known not to be neutral.
        for (int start = 0; start < kinds.Length; start++)
        {
            int end = start;
            while (end < kinds.Length && kinds[end] == Kind.Neutral)
                end++;
            var after = end < kinds.Length ? Side(kinds[end]) : paragraph;
            kinds[start..end].Fill(SideBefore(kinds, start, paragraph) == after ? after : paragraph);
            start = end;
        }
    }

    static Kind SideBefore(Span<Kind> kinds, int index, Kind paragraph)
    {
        while (--index >= 0)
        {
            if (kinds[index] != Kind.Neutral)
                return Side(kinds[index]);
        }
        return paragraph;
    }

    /// <summary>
    /// Numbers count as Right here; those after Latin text have become Left by now.
    /// </summary>
    static Kind Side(Kind kind) => kind == Kind.Left ? Kind.Left : Kind.Right;

    /// <summary>
    /// The order of the arms matters: digits, signs and marks of the Arabic block must be caught
    /// before IsRightToLeft claims them. Private use codes run from the left because Font keeps
    /// shaped Devanagari there.
    /// </summary>
    static Kind KindOf(char c) => c switch
    {
        (>= '0' and <= '9') or (>= '\u06F0' and <= '\u06F9') => Kind.Digit,
        (>= '\u0660' and <= '\u0669') or '\u066B' or '\u066C' => Kind.ArabicDigit,
        '+' or '-' or '\u2212' => Kind.Sign,
        ',' or '.' or ':' or '/' or '\u00A0' or '\u060C' => Kind.Separator,
        '%' or '#' or '°' or '\u066A' => Kind.Unit,
        '\u200E' => Kind.Left,
        _ => char.GetUnicodeCategory(c) switch
        {
            UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark => Kind.Mark,
            UnicodeCategory.CurrencySymbol => Kind.Unit,
            _ when IsRightToLeft(c) => Kind.Right,
            UnicodeCategory.PrivateUse or UnicodeCategory.SpacingCombiningMark => Kind.Left,
            _ => char.IsLetterOrDigit(c) ? Kind.Left : Kind.Neutral,
        },
    };
}
