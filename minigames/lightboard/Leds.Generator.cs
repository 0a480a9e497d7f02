namespace Velmora.MiniGames.LightBoard;

// Makes boards, and tries them on a greedy player. The stored boards are its output: its draws must keep their order.
public static partial class Leds
{
    /// <summary>What a tier's boards are like. Each pair is a least and a most.</summary>
    /// <param name="Pats">The kinds to draw from: two for a mixed board, else one.</param>
    /// <param name="Margin">The presses allowed beyond the fewest.</param>
    /// <param name="GreedyMax">The share of greedy players who may solve it.</param>
    public sealed record Spec(
        string Vi, (int Cols, int Rows)[] Sizes, string Pats, bool Mix, (int, int) Dead, (int, int) Stuck, (int Least, int Most) Min,
        int Margin, double GreedyMax, int MaxSols)
    {
        /// <summary>When set, the kind of an unmixed board; and the two of a mixed one.</summary>
        public char? Only { get; init; }

        public string? Pair { get; init; }
    }

    const int GreedyRuns = 80;

    public static readonly Spec[] TIERS =
    [
        new("Dễ", [(3, 3)], "c", false, (0, 0), (0, 0), (3, 3), 3, 1, 99),
        new("Vừa", [(4, 4)], "c", false, (0, 0), (0, 0), (4, 5), 3, 0.5, 2),
        new("Khó", [(4, 4)], "xlk", false, (0, 0), (0, 0), (5, 6), 2, 0.3, 2),
        new("Rất khó", [(4, 4), (5, 4)], "cxlk", true, (0, 0), (0, 0), (6, 7), 1, 0.15, 1),
        new("Cực khó", [(5, 5), (5, 4)], "cxlk", true, (1, 2), (1, 1), (7, 8), 0, 0.1, 1),
    ];

    /// <summary>Null when no try passes.</summary>
    public static Deck? Generate(int tier, int seed, Func<Spec, Spec>? tweak = null, int attempts = 3000)
    {
        var spec = tweak?.Invoke(TIERS[tier]) ?? TIERS[tier];
        var r = new XorShift(unchecked((uint)(seed * 7919 + tier * 104729 + 13)));
        for (int attempt = 1; attempt <= attempts; attempt++)
        {
            if (Scrambled(tier, seed, spec, r) is not { } deck)
                continue;
            if (Solve(deck, StartLit(deck)) is not { } result || !Suits(deck, result, spec))
                continue;
            double rate = GreedyRate(deck, result.Min + spec.Margin, GreedyRuns, seed + 1L);
            if (rate <= spec.GreedyMax)
                return Solved(deck, result, spec.Margin) with { Greedy = Maths.RoundHalfUp(rate * 100), Attempt = attempt };
        }
        return null;
    }

    /// <summary>The share of runs in which pressing whatever lights the most lamps wins within the limit.</summary>
    public static double GreedyRate(Deck b, int limit, int runs, long seed)
    {
        var r = new XorShift(unchecked((uint)(seed == 0 ? 77 : seed)));
        var flips = Switches(b).ConvertAll(cell => Flips(b, cell));
        return (double)Enumerable.Range(0, runs).Count(_ => GreedyWins(b, limit, r, flips)) / runs;
    }

    static bool GreedyWins(Deck b, int limit, XorShift r, List<List<int>> flips)
    {
        int[] lit = StartLit(b);
        for (int press = 0; press < limit && !IsWin(lit); press++)
        {
            int most = flips.Max(Gain);
            var best = flips.FindAll(cells => Gain(cells) == most);
            best[r.Below(best.Count)].ForEach(cell => lit[cell] ^= 1);
        }
        return IsWin(lit);

        int Gain(List<int> cells) => cells.Sum(cell => 1 - 2 * lit[cell]);
    }

    static Deck? Scrambled(int tier, int seed, Spec spec, XorShift r)
    {
        (int cols, int rows) = spec.Sizes[r.Below(spec.Sizes.Length)];
        int n = cols * rows;
        string pair = spec.Mix ? spec.Pair ?? TwoKinds() : $"{spec.Only ?? PickKind()}";
        string kinds = string.Concat(Enumerable.Range(0, n).Select(_ => spec.Mix && r.Next() >= 0.5 ? pair[1] : pair[0]));
        if (pair.Any(kind => 3 * kinds.Count(kind) < n))
            return null;

        int dead = Between(spec.Dead), stuck = Between(spec.Stuck);
        int[] cells = r.Shuffled(Enumerable.Range(0, n));
        var deck = new Deck(tier, seed, cols, rows, kinds, [.. cells[..dead].Order()], [.. cells[dead..(dead + stuck)].Order()], "");
        var pool = Switches(deck);
        int[] lit = [.. Enumerable.Repeat(1, n)];
        // Presses can cancel out, so there may be more of them than the board is to need.
        for (int left = Between((spec.Min.Least, Math.Min(pool.Count, spec.Min.Most + 2))); left > 0; left--)
        {
            int cell = pool[r.Below(pool.Count)];
            pool.Remove(cell);
            lit = Press(deck, lit, cell);
        }
        int off = lit.Count(0);
        return off < (spec.Min.Least >= 3 ? 3 : 2) || off > n - 2 ? null : deck with { Start = string.Concat(lit) };

        char PickKind() => spec.Pats[r.Below(spec.Pats.Length)];

        int Between((int Least, int Most) range) => range.Least + r.Below(range.Most - range.Least + 1);

        string TwoKinds()
        {
            char first = PickKind(), second = PickKind();
            while (second == first)
                second = PickKind();
            return $"{first}{second}";
        }
    }

    /// <summary>It is as hard as it should be, and its two kinds and its broken parts matter to its solution.</summary>
    static bool Suits(Deck deck, Result result, Spec spec) =>
        result.Min >= spec.Min.Least && result.Min <= spec.Min.Most && result.Count <= spec.MaxSols
        && (!spec.Mix || result.Sol.DistinctBy(cell => deck.Pat[cell]).Count() > 1)
        && (deck.Dead is [] || deck.Dead.Any(cell => deck.Start[cell] == '0'))
        && (deck.Stuck is [] || result.Sols.TrueForAll(solution => solution.Intersect(deck.Stuck).Any()));
}
