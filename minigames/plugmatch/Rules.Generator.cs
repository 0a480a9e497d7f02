/*
 * Builds a deck from a tier and a seed, backwards from a solved board. Generate picks a plate,
 * lays each corded group on touching sockets, colours those homes, and has Distances count the
 * moves from every arrangement to its nearest solution. HardestStart chooses the start from those
 * counts and WayDown follows them back to a solution. A step that can't meet the tier's limits
 * makes Generate return null, so callers must be ready to try other seeds.
 */
namespace Velmora.MiniGames.PlugMatch;

// Making a deck: lay the plugs solved, then look for a start that is hard to get back from. Every draw decides what a seed gives.
public static partial class Rules
{
    /// <summary>Plates, row by row. X is a socket.</summary>
    public static readonly Dictionary<string, string[]> SHAPES = new()
    {
        ["tut"] = ["XXX/XXX"],
        ["s"] = [".X./XXX/XXX", "XXX/XXX/XXX", "XX./XXX/.XX", "XXX/XXX/.X."],
        ["m"] = [".X./XXX/XXX/XXX", "XXX./XXXX/XXX.", ".XX./XXXX/XXXX", "XXX/XXX/XXX/.X.", "XXXX/XXXX/.XX."],
        ["l"] = [".X./XXX/XXX/XXX/.X.", "XXX./XXXX/XXX./.X..", ".XX./XXXX/XXXX/.XX.", "XXXX/XXXX/XXX./.X..", "XXX/XXX/XXX/XXX"],
        ["xl"] = [".XX./XXXX/XXXX/XXXX", "XXXX/XXXX/XXXX/.XX.", ".X../XXXX/XXXX/XXXX/..X.", "XXX./XXXX/XXXX/.XXX", "XXXX/XXXX/XXXX/XXXX"],
    };

    /// <summary>
    /// Indexed by tier. Min and Max bound the moves needed, Free0 and Free1 the spare sockets;
    /// Right is the most plugs that may start right, and Good the largest share of first moves that
    /// may help.
    /// </summary>
    public static readonly TierSpec[] TIERS =
    [
        new("s", [(2, false), (2, false)], Colors: 2, Min: 3, Max: 4, Right: 0, Free0: 3, Free1: 5, Good: 0.5),
        new("m", [(3, false), (2, false)], Colors: 3, Min: 5, Max: 6, Right: 0, Free0: 3, Free1: 6, Good: 0.4),
        new("m", [(4, true)], Colors: 3, Min: 6, Max: 8, Right: 0, Free0: 4, Free1: 6, Good: 0.34),
        new("l", [(3, false), (3, false)], Colors: 4, Min: 8, Max: 10, Right: 1, Free0: 3, Free1: 5, Good: 0.3),
        new("xl", [(4, true), (3, false)], Colors: 5, Min: 10, Max: 14, Right: 1, Free0: 4, Free1: 7, Good: 0.28),
    ];

    /// <summary>One corded pair, two moves from home.</summary>
    public static Deck Tutorial()
    {
        // Plug 0 goes from cell 0 to 4 and plug 1 from cell 3 to 1. The pair touches before,
        // between and after these moves.
        var deck = new Deck(0, -1, 3, [-1, 1, -1, -1, 0, -1], [0, 1], [0, 3], [(2, false)]);
        // With no cap in effect, null could only mean an unsolvable deck, and this one can be
        // solved.
        deck.Solution = [.. Solve(deck, deck.Start, int.MaxValue)!];
        return deck;
    }

    /// <summary>Many seeds give nothing.</summary>
    public static Deck? Generate(int tier, int seed, int cap)
    {
        var spec = TIERS[tier];
        var r = Mulberry.From((uint)(tier * 104729 + seed * 7919 + 13));
        string[] shapes = SHAPES[spec.Shapes];
        (int cols, int[] cells) = ParseShape(shapes[r.Below(shapes.Length)], r);
        List<int> free = [.. Enumerable.Range(0, cells.Length).Where(s => cells[s] == Deck.Plain)];
        // In tier 3, a plate of 12 sockets less 6 plugs leaves 6 spare, over the limit of 5, so
        // that seed gives nothing.
        int spare = free.Count - spec.Groups.Sum(group => group.Size);
        if (spare < spec.Free0 || spare > spec.Free1)
            return null;

        List<int> homes = [];
        foreach (var group in spec.Groups)
        {
            if (LayGroup(cols, free, group, r) is not { } path)
                return null;
            // Homes are gathered group by group, so a plug's place in this list is its number in
            // the deck.
            homes.AddRange(path);
            free.RemoveAll(path.Contains);
        }
        // Dealing in turn keeps the colours even: 7 plugs in 5 colours give 0 1 2 3 4 0 1 before
        // the shuffle.
        int[] colours = [.. r.Shuffle([.. homes.Select((_, i) => i % spec.Colors)])];
        foreach ((int home, int colour) in homes.Zip(colours))
            cells[home] = colour;

        var deck = new Deck(tier, seed, cols, cells, colours, [.. homes], spec.Groups);
        // Turns down a deck in which every cord joins two plugs of one colour, and one with more
        // arrangements than cap.
        if (deck.Links.All(link => colours[link.A] == colours[link.B]) || Distances(deck, cap) is not var (dist, order))
            return null;
        if (HardestStart(deck, spec, dist, order, r) is not { } start)
            return null;
        // The deck was made with the homes as its start. They must be overwritten before WayDown,
        // which sets out from deck.Start.
        start.CopyTo(deck.Start, 0);
        deck.Solution = [.. WayDown(deck, dist)];
        return deck;
    }

    /// <summary>Perhaps mirrored, either way.</summary>
    public static (int Cols, int[] Cells) ParseShape(string s, Mulberry r)
    {
        string[] rows = s.Split('/');
        if (r.Next() < 0.5)
            rows = [.. rows.Select(row => string.Concat(row.Reverse()))];
        if (r.Next() < 0.5)
            Array.Reverse(rows);
        // A new array each time, so Generate can paint colours into it without changing SHAPES.
        return (rows[0].Length, [.. string.Concat(rows).Select(cell => cell == 'X' ? Deck.Plain : Deck.NoSocket)]);
    }

    /// <summary>Free sockets that touch one after the other, for a group's plugs.</summary>
    public static List<int>? LayGroup(int cols, List<int> free, (int Size, bool Ring) g, Mulberry r)
    {
        // Searches depth first from at most 12 starting sockets. The sequence is lazy, so it stops
        // at the first path that works, and a dead end falls back to the next choice.
        return First([], r.Shuffle([.. free]).Take(12));

        List<int>? First(List<int> path, IEnumerable<int> next) =>
            next.Select(s => Extend([.. path, s])).FirstOrDefault(laid => laid != null);

        List<int>? Extend(List<int> path)
        {
            // A ring also needs its last plug to touch its first; otherwise this path fails and
            // the search goes on.
            if (path.Count == g.Size)
                return !g.Ring || Adj(cols, path[^1], path[0]) ? path : null;
            return First(path, r.Shuffle(free.FindAll(s => !path.Contains(s) && Adj(cols, path[^1], s))));
        }
    }

    /// <summary>Far from a solution, and with few moves that help.</summary>
    static int[]? HardestStart(Deck b, TierSpec spec, Dictionary<long, int> dist, List<long> order, Mulberry r)
    {
        (int[]? At, double Score) best = (null, double.NegativeInfinity);
        foreach (long key in order.Where(key => dist[key] >= spec.Min && dist[key] <= spec.Max))
        {
            int[] at = Unkey(key, b.Plugs);
            if (RightCount(b, at) > spec.Right)
                continue;
            int needed = dist[key];
            // The share of moves that bring a solution one step nearer. Each lookup succeeds
            // because Distances ran to its end, and the average has something to count because any
            // move can be taken back.
            double good = Moves(b, at).Average(move => dist[Moved(key, move.Plug, move.Cell)] == needed - 1 ? 1 : 0);
            if (good > spec.Good)
                continue;
            // Eight moves with a quarter of them helping score 80 - 5 = 75, before the draw that
            // separates equals. Good is at most 0.5, so the share costs no more than the 10 that
            // one extra move earns.
            double score = needed * 10 - 20 * good + r.Next();
            if (score > best.Score)
                best = (at, score);
        }
        return best.At;
    }

    /// <summary>
    /// Some move always lowers the count by one, since the counts spread outwards from the
    /// solutions one move at a time.
    /// </summary>
    static IEnumerable<(int From, int To)> WayDown(Deck b, Dictionary<long, int> dist)
    {
        int[] at = b.Start;
        for (int needed = dist[Key(at)]; needed > 0; needed--)
        {
            (int i, int to) = Moves(b, at).First(move => dist[Moved(Key(at), move.Plug, move.Cell)] == needed - 1);
            // Given out before Apply, while at[i] is still the cell that the plug leaves.
            yield return (at[i], to);
            at = Apply(at, i, to);
        }
    }
}
