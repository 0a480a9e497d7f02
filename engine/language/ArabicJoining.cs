/*
 * Picks a letter's shape from whether the letter before reaches it and whether it reaches the one
 * after. Join walks the text once, carrying the first answer along and looking past marks for the
 * second. Letters, built once from counts of forms, serves both the joining tests and the choice
 * of shape. Terms.FixRightToLeft calls Join before VisualOrder, because neighbours are judged in
 * logical order.
 */
using System.Text;

namespace Engine;

/// <summary>Replaces Arabic letters by the presentation forms that join them to their neighbours. The order stays logical.</summary>
static class ArabicJoining
{
    const char Lam = '\u0644';
    const char Tatweel = '\u0640';
    const char NonJoiner = '\u200C';
    const char Joiner = '\u200D';

    /// <summary>A letter's forms follow each other in Unicode: isolated, final, and with four of them initial and medial.</summary>
    readonly record struct Forms(char Isolated, int Count);

    static readonly Dictionary<char, Forms> Letters = MakeLetters();

    static readonly Dictionary<char, char> LamWithAlef = new()
    {
        ['\u0622'] = '\uFEF5',
        ['\u0623'] = '\uFEF7',
        ['\u0625'] = '\uFEF9',
        ['\u0627'] = '\uFEFB',
    };

    public static string Join(string text)
    {
        var joined = new StringBuilder(text.Length);
        bool reached = false;
        for (int i = 0; i < text.Length; i++)
        {
            char c = text[i];
            if (IsMark(c))
            {
                joined.Append(c);
                continue;
            }

            int nextAt = SkipMarks(text, i + 1);
            char next = nextAt < text.Length ? text[nextAt] : '\0';
            if (c == Lam && LamWithAlef.TryGetValue(next, out char ligature))
            {
                // Lam and alef merge into one character, its final form one higher. Marks between
                // them follow it, and the alef is skipped; alef never reaches on, so the next
                // letter starts unjoined.
                joined.Append((char)(ligature + (reached ? 1 : 0))).Append(text, i + 1, nextAt - i - 1);
                i = nextAt;
                reached = false;
                continue;
            }

            bool reaches = ReachesOn(c) && CanBeReached(next);
            // Two behs (U+0628, isolated form U+FE8F) become U+FE91, initial, then U+FE90, final.
            // Joiners shape their neighbours but are left out.
            if (Letters.TryGetValue(c, out var forms))
                joined.Append((char)(forms.Isolated + FormIndex(reached, reaches)));
            else if (c is not (Joiner or NonJoiner))
                joined.Append(c);
            reached = reaches;
        }
        return joined.ToString();
    }

    /// <summary>
    /// Stays below the letter's count: a letter with one form is never reached, and reaching on
    /// takes four.
    /// </summary>
    static int FormIndex(bool reached, bool reaches) => (reached ? 1 : 0) + (reaches ? 2 : 0);

    static bool ReachesOn(char c) => c is Tatweel or Joiner || Letters.GetValueOrDefault(c).Count == 4;

    static bool CanBeReached(char c) => c is Tatweel or Joiner || Letters.GetValueOrDefault(c).Count > 1;

    /// <summary>Vowel signs ride on a letter and don't part it from the next.</summary>
    static bool IsMark(char c) => char.GetUnicodeCategory(c) == System.Globalization.UnicodeCategory.NonSpacingMark;

    static int SkipMarks(string text, int at)
    {
        while (at < text.Length && IsMark(text[at]))
            at++;
        return at;
    }

    static Dictionary<char, Forms> MakeLetters()
    {
        var letters = new Dictionary<char, Forms>();
        // Runs on through both calls, so their order matters: the first uses up 81 forms, and
        // U+0641 starts at U+FED1.
        char form = '\uFE80';
        AddInOrder('\u0621', "12222424244444222244444444");
        AddInOrder('\u0641', "4444444224");

        // Letters that foreign names bring along: peh, tcheh, jeh, veh, keheh, gaf and the Persian yeh.
        letters['\u067E'] = new('\uFB56', 4);
        letters['\u0686'] = new('\uFB7A', 4);
        letters['\u0698'] = new('\uFB8A', 2);
        letters['\u06A4'] = new('\uFB6A', 4);
        letters['\u06A9'] = new('\uFB8E', 4);
        letters['\u06AF'] = new('\uFB92', 4);
        letters['\u06CC'] = new('\uFBFC', 4);
        return letters;

        void AddInOrder(char letter, string formCounts)
        {
            foreach (char digit in formCounts)
            {
                int count = digit - '0';
                letters[letter++] = new(form, count);
                form += (char)count;
            }
        }
    }
}
