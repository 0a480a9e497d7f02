using static Velmora.MiniGames.Battery.BatteryGame;

namespace Velmora.MiniGames.Battery;

/// <summary>
/// The rules of the battery puzzle. Positions share the lists that a move didn't change, so none is ever changed in place.
/// </summary>
public static partial class Batt
{
    public static int TypeOf(int code) => code >> 1;

    public static int SideOf(int code) => code & 1;

    /// <summary>0 when the row's spring is at the left.</summary>
    public static int SpringSide(int row) => row & 1;

    public static int RowsOn(Holder holder, int side) => (holder.cap + 1 - side) >> 1;

    /// <summary>Its minus end is on the spring.</summary>
    public static bool RightWay(int side, int code) => side != SideOf(code);

    public static Why Blocked(Deck deck, List<int>[] st, int code, int to, int from)
    {
        if (to == st.Length - 1)
            return st[to].Count >= deck.tray ? Why.TrayFull : Why.None;
        int holder = to >> 1;
        if (st[to].Count >= RowsOn(deck.holders[holder], to & 1))
            return Why.Full;
        if (deck.holders[holder].size != deck.types[TypeOf(code)].size)
            return Why.Size;
        return from >> 1 == holder || HoldsOnly(st, holder, TypeOf(code)) ? Why.None : Why.Mixed;
    }

    /// <summary>Turns first, then by the lists from and to. The order settles which of several shortest solutions is taken.</summary>
    public static List<Mv> Moves(Deck deck, List<int>[] st) =>
    [
        .. st[^1].Distinct().Select(code => new Mv(st.Length - 1, -1, code)),
        .. from source in Enumerable.Range(0, st.Length)
           from code in st[source].Distinct()
           from target in Enumerable.Range(0, st.Length)
           where target != source && Blocked(deck, st, code, target, source) == Why.None
           select new Mv(source, target, code),
    ];

    public static List<int>[] Apply(List<int>[] st, Mv mv)
    {
        List<int>[] next = [.. st];
        var source = next[mv.from] = [.. st[mv.from]];
        if (mv.Turn)
        {
            source[source.IndexOf(mv.bat)] ^= 1;
            return next;
        }
        source.Remove(mv.bat);
        next[mv.to] = [.. st[mv.to], mv.bat];
        return next;
    }

    public static List<int> InHolder(List<int>[] st, int h) => [.. st[2 * h], .. st[2 * h + 1]];

    public static bool OneType(List<int> list) => list.TrueForAll(code => TypeOf(code) == TypeOf(list[0]));

    /// <summary>Whichever way round they lie.</summary>
    public static bool FullOfOneType(Deck deck, List<int>[] st, int h) =>
        st[2 * h].Count + st[2 * h + 1].Count == deck.holders[h].cap && HoldsOnly(st, h, TypeOf(st[2 * h][0]));

    public static bool TypesDone(Deck deck, List<int>[] st) =>
        Enumerable.Range(0, deck.holders.Length).All(h => FullOfOneType(deck, st, h));

    public static int WrongCount(Deck deck, List<int>[] st) => Enumerable.Range(0, deck.holders.Length).Sum(h => Backwards(st, h));

    public static bool Lit(Deck deck, List<int>[] st, int h) => FullOfOneType(deck, st, h) && Backwards(st, h) == 0;

    public static bool IsWin(Deck deck, List<int>[] st) => TypesDone(deck, st) && WrongCount(deck, st) == 0;

    /// <summary>The same for positions that differ only in the order within a list, or in which of two like holders holds what.</summary>
    /// <param name="types">Counts a battery the same whichever way round it lies.</param>
    public static long KeyOf(Deck deck, List<int>[] st, bool types = false) => new Flat(deck).KeyOf(st, types);

    internal static int[][] Groups(Holder[] holders) =>
    [
        .. holders.Index().GroupBy(each => $"{each.Item.cap}.{each.Item.size}", each => each.Index)
            .OrderBy(group => group.Key, StringComparer.Ordinal).Select(group => group.ToArray()),
    ];

    static int Backwards(List<int>[] st, int h) =>
        st[2 * h].Count(code => !RightWay(0, code)) + st[2 * h + 1].Count(code => !RightWay(1, code));

    static bool HoldsOnly(List<int>[] st, int h, int type)
    {
        foreach (var side in st.AsSpan(2 * h, 2))
        {
            foreach (int code in side)
            {
                if (TypeOf(code) != type)
                    return false;
            }
        }
        return true;
    }
}
