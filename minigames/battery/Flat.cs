using static Velmora.MiniGames.Battery.BatteryGame;

namespace Velmora.MiniGames.Battery;

/// <summary>
/// A deck's positions as a byte for each place, for a search that meets tens of thousands: 0 where it is empty, else the code + 1.
/// Each list stays sorted, so its empty places come first and equal lists have equal bytes.
/// </summary>
sealed class Flat
{
    readonly Deck deck;

    /// <summary>Where each list begins, and where the last one ends.</summary>
    readonly int[] off;

    readonly int radix, tray;

    public Flat(Deck deck)
    {
        (this.deck, radix, tray) = (deck, 2 * deck.types.Length + 1, 2 * deck.holders.Length);
        off = new int[tray + 2];
        for (int list = 0; list <= tray; list++)
            off[list + 1] = off[list] + (list == tray ? deck.tray : Batt.RowsOn(deck.holders[list >> 1], list & 1));
    }

    public byte[] Pack(List<int>[] st, bool types = false)
    {
        byte[] bytes = new byte[off[^1]];
        for (int list = 0; list < st.Length; list++)
        {
            for (int k = 0; k < st[list].Count; k++)
                bytes[off[list] + k] = (byte)(1 + (types ? Batt.TypeOf(st[list][k]) : st[list][k]));
            ListOf(bytes, list).Sort();
        }
        return bytes;
    }

    public long KeyOf(List<int>[] st, bool types = false) => Key(Pack(st, types));

    public long Key(ReadOnlySpan<byte> at)
    {
        long key = 0;
        Span<long> values = stackalloc long[deck.holders.Length];
        foreach (int[] group in deck.groups)
        {
            for (int i = 0; i < group.Length; i++)
                values[i] = Fold(0, at[off[2 * group[i]]..off[2 * group[i] + 2]]);
            values[..group.Length].Sort();
            foreach (long value in values[..group.Length])
                key = key * Pow(radix, deck.holders[group[0]].cap) + value;
        }
        return Fold(key, at[off[tray]..]);
    }

    public bool IsWin(ReadOnlySpan<byte> at)
    {
        for (int list = 0; list < tray; list++)
        {
            // The first place of a holder's first side has an even byte when it is filled the right way round.
            int first = at[off[list & ~1]];
            if (first == 0 || first % 2 == 1 || at[off[list]..off[list + 1]].ContainsAnyExcept((byte)(first - (list & 1))))
                return false;
        }
        return true;
    }

    /// <summary>Each position one move away, by the rules of <see cref="Batt.Moves"/>. The bytes are used again after each call.</summary>
    public void ForEachNext(byte[] at, byte[] next, Action<byte[]> meet)
    {
        for (int place = off[tray]; place < at.Length; place++)
        {
            if (!IsFirstOfItsKind(at, tray, place))
                continue;
            at.CopyTo(next, 0);
            next[place] = (byte)(((at[place] - 1) ^ 1) + 1);
            ListOf(next, tray).Sort();
            meet(next);
        }
        for (int from = 0; from <= tray; from++)
        {
            for (int place = off[from]; place < off[from + 1]; place++)
            {
                for (int to = 0; to <= tray && IsFirstOfItsKind(at, from, place); to++)
                {
                    if (to == from || !Takes(at, to, Batt.TypeOf(at[place] - 1), from))
                        continue;
                    at.CopyTo(next, 0);
                    (next[place], next[off[to]]) = (0, at[place]);
                    ListOf(next, from).Sort();
                    ListOf(next, to).Sort();
                    meet(next);
                }
            }
        }
    }

    static long Pow(long b, int n) => n < 1 ? 1 : b * Pow(b, n - 1);

    Span<byte> ListOf(byte[] at, int list) => at.AsSpan(off[list]..off[list + 1]);

    bool IsFirstOfItsKind(byte[] at, int list, int place) => at[place] != 0 && (place == off[list] || at[place] != at[place - 1]);

    long Fold(long into, ReadOnlySpan<byte> digits)
    {
        foreach (byte digit in digits)
            into = into * radix + digit;
        return into;
    }

    bool Takes(byte[] at, int to, int type, int from)
    {
        if (off[to] == off[to + 1] || at[off[to]] != 0)
            return false;
        if (to == tray)
            return true;
        for (int place = off[to & ~1]; place < off[(to | 1) + 1] && from >> 1 != to >> 1; place++)
        {
            if (at[place] != 0 && Batt.TypeOf(at[place] - 1) != type)
                return false;
        }
        return deck.holders[to >> 1].size == deck.types[type].size;
    }
}
