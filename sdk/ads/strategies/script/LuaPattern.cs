/*
 * Matches a byte pattern against a byte text by backtracking, reading the pattern directly with no
 * compiled form. Find hands each start to Match, which limits the depth around MatchHere; that
 * walks the pattern's items and gives the rest back to Match wherever a choice may have to be
 * undone. The captures are shared by every level of this recursion, so a level that changes them
 * restores them when its rest fails. Offsets count from zero and ends are exclusive.
 * LuaSandbox.Scan makes one matcher per search, then reads its captures and charges its Steps to
 * the script's budget.
 */
namespace Tarvik.Ads;

/// <summary>Finds Lua's patterns, in steps that are counted: a pattern that tries again and again ends with the script's budget.</summary>
ref struct LuaPattern(ReadOnlySpan<byte> text, ReadOnlySpan<byte> pattern, int steps)
{
    /// <summary>
    /// Scan also reserves Lua stack by this number, for the captures and the two positions.
    /// </summary>
    public const int MostCaptures = 32;
    /// <summary>
    /// Bounds the native stack. Plain items are walked in a loop and don't nest; captures and
    /// repeated items do.
    /// </summary>
    const int Deepest = 200;
    const int None = -1;

    // Lengths of captures that aren't texts.
    const int Unfinished = -1;
    /// <summary>
    /// Differs from Unfinished so that Close passes over it when it looks for an open capture.
    /// </summary>
    const int Position = -2;

    readonly ReadOnlySpan<byte> text = text;
    readonly ReadOnlySpan<byte> pattern = pattern;
    readonly int allowed = steps;
    /// <summary>
    /// Only the first Captures entries count; those behind them are leftovers of failed tries.
    /// </summary>
    readonly (int Start, int Length)[] captures = new (int, int)[MostCaptures];
    int depth;

    /// <summary>
    /// Still readable after the limit has thrown, so that Scan can charge the work of a failed
    /// search too.
    /// </summary>
    public int Steps { get; private set; }
    public int Captures { get; private set; }

    /// <summary>The first match from that place on that doesn't end at <paramref name="avoided"/>; its end is -1 when there is none.</summary>
    /// <param name="anchors">Whether "^" binds the pattern to the first place.</param>
    public (int Start, int End) Find(int from, int avoided, bool anchors)
    {
        bool anchored = anchors && pattern.StartsWith("^"u8);
        // The end of the text is itself a start, so an empty pattern matches an empty text at (0,
        // 0).
        for (int start = from; start <= text.Length; start++)
        {
            // A match rejected for ending at avoided has succeeded inside and left its captures
            // counted.
            Captures = 0;
            int end = Match(start, anchored ? 1 : 0);
            if (end != None && end != avoided)
                return (start, end);
            if (anchored)
                break;
        }
        return (0, None);
    }

    public (int Start, int End) FindPlain(int from)
    {
        for (int start = from; start + pattern.Length <= text.Length; start++)
        {
            int same = text[start..].CommonPrefixLength(pattern);
            // Comparing costs a step per 16 equal bytes on top of the one for the start: 40 equal
            // bytes cost 3.
            Count(1 + same / 16);
            if (same == pattern.Length)
                return (start, start + same);
        }
        return (0, None);
    }

    /// <summary>A place in the text has no length.</summary>
    public readonly (int Start, int? Length) Capture(int index) => captures[index] switch
    {
        (_, Unfinished) => throw new LuaPatternException("unfinished capture"),
        (var start, Position) => (start, null),
        var (start, length) => (start, length),
    };

    /// <summary>Where the match of the pattern's rest ends.</summary>
    int Match(int at, int item)
    {
        if (++depth > Deepest)
            throw new LuaPatternException("pattern too complex");
        int end = MatchHere(at, item);
        depth--;
        return end;
    }

    /// <summary>
    /// Returns the end of the match, or None. Cases that return directly have already matched the
    /// whole rest through Match; those that break have used up one item and go on in the loop.
    /// </summary>
    int MatchHere(int at, int item)
    {
        while (item < pattern.Length)
        {
            Count(1);
            byte next = item + 1 < pattern.Length ? pattern[item + 1] : (byte)0;
            switch (pattern[item])
            {
                // Must come before the plain "(", which would take "()" for an ordinary capture.
                case (byte)'(' when next == ')':
                    return Open(at, item + 2, Position);
                case (byte)'(':
                    return Open(at, item + 1, Unfinished);
                case (byte)')':
                    return Close(at, item + 1);
                // Only as the pattern's last byte; elsewhere "$" falls to the default and stands
                // for itself.
                case (byte)'$' when item + 1 == pattern.Length:
                    return at == text.Length ? at : None;
                case (byte)'%' when next == 'b':
                    at = Balance(at, item + 2);
                    item += 4;
                    break;
                case (byte)'%' when next == 'f':
                    item += 2;
                    int set = item;
                    if (set >= pattern.Length || pattern[set] != '[')
                        throw new LuaPatternException("missing '[' after '%f' in pattern");
                    item = ItemEnd(set);
                    // Takes no text: the byte before must be outside the set and the one here
                    // inside. With "%f[%a]" on "a b", places 0 and 2 fit.
                    if (InSet(At(at - 1), set, item) || !InSet(At(at), set, item))
                        return None;
                    break;
                case (byte)'%' when char.IsAsciiDigit((char)next):
                    at = Again(at, next);
                    item += 2;
                    break;
                default:
                    int after = ItemEnd(item);
                    byte count = after < pattern.Length ? pattern[after] : (byte)0;
                    switch (count)
                    {
                        case (byte)'?':
                            if (Fits(at, item, after) && Match(at + 1, after + 1) is var taken and not None)
                                return taken;
                            // Taking the item failed, so the rest is tried from the same place
                            // without it.
                            item = after + 1;
                            continue;
                        case (byte)'+':
                            return Fits(at, item, after) ? Longest(at + 1, item, after) : None;
                        case (byte)'*':
                            return Longest(at, item, after);
                        case (byte)'-':
                            return Shortest(at, item, after);
                    }
                    at = Fits(at, item, after) ? at + 1 : None;
                    item = after;
                    break;
            }
            if (at == None)
                return None;
        }
        return at;
    }

    /// <summary>
    /// Takes as many as fit, then gives them back one by one. For "a*ab" on "aaab", end reaches 3,
    /// the rest "ab" fails there and matches at 2, so the result is 4.
    /// </summary>
    int Longest(int at, int item, int after)
    {
        int end = at;
        while (Fits(end, item, after))
            end++;
        for (; end >= at; end--)
        {
            if (Match(end, after + 1) is var found and not None)
                return found;
        }
        return None;
    }

    /// <summary>
    /// Tries the rest first and takes one more only when that fails: "a-b" on "aab" tries 0, 1 and
    /// 2, and ends at 3.
    /// </summary>
    int Shortest(int at, int item, int after)
    {
        while (true)
        {
            if (Match(at, after + 1) is var found and not None)
                return found;
            if (!Fits(at, item, after))
                return None;
            at++;
        }
    }

    int Open(int at, int item, int length)
    {
        if (Captures == MostCaptures)
            throw new LuaPatternException("too many captures");
        // Entered before the rest is matched, because the rest may close it or refer back to it.
        captures[Captures++] = (at, length);
        int end = Match(at, item);
        if (end == None)
            Captures--;
        return end;
    }

    int Close(int at, int item)
    {
        // Finds the innermost open capture. In "(a(b)c)" the last bracket passes over the finished
        // second capture and closes the first.
        int index = Captures - 1;
        while (index >= 0 && captures[index].Length != Unfinished)
            index--;
        if (index < 0)
            throw new LuaPatternException("invalid pattern capture");
        captures[index].Length = at - captures[index].Start;
        int end = Match(at, item);
        // Opened again, so that an earlier choice can be retried and close it at another place.
        if (end == None)
            captures[index].Length = Unfinished;
        return end;
    }

    /// <summary>
    /// For "%b()" on "(a(b))c" the level goes 1, 2, 1, 0 and the result is 6, just behind the outer
    /// bracket.
    /// </summary>
    int Balance(int at, int item)
    {
        if (item + 1 >= pattern.Length)
            throw new LuaPatternException("missing arguments to '%b'");
        var (open, close) = (pattern[item], pattern[item + 1]);
        if (at >= text.Length || text[at] != open)
            return None;
        int level = 1;
        for (int i = at + 1; i < text.Length; i++)
        {
            Count(1);
            // The closing byte is tested first, so with two equal delimiters the next one ends the
            // match.
            if (text[i] == close && --level == 0)
                return i + 1;
            if (text[i] == open && open != close)
                level++;
        }
        return None;
    }

    /// <summary>The text of an earlier capture, once more.</summary>
    int Again(int at, byte digit)
    {
        // "%1" means index 0; "%0" gives -1 and is refused below.
        int index = digit - '1';
        if (index < 0 || index >= Captures || captures[index].Length == Unfinished)
            throw new LuaPatternException($"invalid capture index %{(char)digit} in pattern");
        var (start, length) = captures[index];
        if (length == Position)
            return None;
        Count(1 + length / 16);
        return text[at..].StartsWith(text.Slice(start, length)) ? at + length : None;
    }

    /// <summary>Where a character, a class or a set ends in the pattern.</summary>
    readonly int ItemEnd(int item)
    {
        byte first = pattern[item++];
        if (first == '%')
        {
            if (item == pattern.Length)
                throw new LuaPatternException("malformed pattern (ends with '%')");
            return item + 1;
        }
        if (first != '[')
            return item;
        if (item < pattern.Length && pattern[item] == '^')
            item++;
        // A bracket that comes first belongs to the set.
        do
        {
            // Also reached when a "%" skipped past the pattern's end: the loop's condition then
            // runs the body again instead of reading beyond it.
            if (item >= pattern.Length)
                throw new LuaPatternException("malformed pattern (missing ']')");
            if (pattern[item++] == '%')
                item++;
        }
        while (item >= pattern.Length || pattern[item] != ']');
        return item + 1;
    }

    /// <summary>
    /// Needs an item that ItemEnd has measured, which proves that the bytes read after "%" or "["
    /// exist. Nothing fits at the text's end, not even "." or a negated set.
    /// </summary>
    bool Fits(int at, int item, int after)
    {
        Count(1);
        if (at >= text.Length)
            return false;
        return pattern[item] switch
        {
            (byte)'.' => true,
            (byte)'%' => InClass(text[at], pattern[item + 1]),
            (byte)'[' => InSet(text[at], item, after),
            var one => one == text[at],
        };
    }

    bool InSet(byte c, int item, int after)
    {
        // The closing bracket's index, which bounds the members.
        int last = after - 1;
        bool wanted = pattern[++item] != '^';
        if (!wanted)
            item++;
        Count((last - item) / 16);
        for (; item < last; item++)
        {
            if (pattern[item] == '%')
            {
                if (InClass(c, pattern[++item]))
                    return wanted;
            }
            else if (item + 2 < last && pattern[item + 1] == '-')
            {
                // A range needs a member behind the "-" and before the bracket, so in "[a-]" the
                // "-" stands for itself.
                if (pattern[item] <= c && c <= pattern[item + 2])
                    return wanted;
                item += 2;
            }
            else if (pattern[item] == c)
            {
                return wanted;
            }
        }
        return !wanted;
    }

    static bool InClass(byte value, byte name)
    {
        char c = (char)value;
        bool? found = char.ToLowerInvariant((char)name) switch
        {
            'a' => char.IsAsciiLetter(c),
            'c' => c < ' ' || c == 127,
            'd' => char.IsAsciiDigit(c),
            'g' => c is > ' ' and < (char)127,
            'l' => char.IsAsciiLetterLower(c),
            'p' => c is > ' ' and < (char)127 && !char.IsAsciiLetterOrDigit(c),
            's' => c is ' ' or (>= '\t' and <= '\r'),
            'u' => char.IsAsciiLetterUpper(c),
            'w' => char.IsAsciiLetterOrDigit(c),
            'x' => char.IsAsciiHexDigit(c),
            _ => null,
        };
        // An upper-case name turns its class round, so "%D" takes all but digits. A name that is
        // no class stands for itself, as in "%.".
        return found is { } inside ? inside == char.IsAsciiLetterLower((char)name) : value == name;
    }

    /// <summary>Before the text and behind it lie zeros.</summary>
    readonly byte At(int place) => place >= 0 && place < text.Length ? text[place] : (byte)0;

    void Count(int steps)
    {
        // Added before the test, so a search may use exactly the allowed number and the step
        // beyond it throws.
        Steps += steps;
        if (Steps > allowed)
            throw new LuaPatternException("the pattern takes too long");
    }
}

/// <summary>
/// Scan turns it into false and the message for the Lua side, so it doesn't cross a Lua frame.
/// </summary>
sealed class LuaPatternException(string message) : Exception(message);
