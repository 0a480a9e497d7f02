namespace Velmora.MiniGames.LightBoard;

/// <summary>The rules of the light board, and its exact solver. A lamp is 1 when it is on.</summary>
public static partial class Leds
{
    /// <param name="Sols">Every set of the fewest presses, in the order found.</param>
    public sealed record Result(List<int[]> Sols, int Nullity)
    {
        public int[] Sol => Sols[0];

        public int Min => Sol.Length;

        public int Count => Sols.Count;
    }

    const int MostNullity = 18;

    static readonly Cell[] OFFS_C = [new(0, 0), new(0, -1), new(1, 0), new(0, 1), new(-1, 0)];
    static readonly Cell[] OFFS_X = [new(0, 0), new(-1, -1), new(1, -1), new(1, 1), new(-1, 1)];

    static readonly Cell[] OFFS_K =
        [new(0, 0), new(1, -2), new(2, -1), new(2, 1), new(1, 2), new(-1, 2), new(-2, 1), new(-2, -1), new(-1, -2)];

    /// <summary>What a kind of switch reaches, itself first. One of a row and column has a cross's directions.</summary>
    public static Cell[] OffsetsOf(char kind) => kind switch { 'k' => OFFS_K, 'x' => OFFS_X, _ => OFFS_C };

    /// <summary>Shorted lamps too.</summary>
    public static List<int> Reach(Deck b, int i)
    {
        (int y, int x) = Math.DivRem(i, b.Cols);
        if (b.Pat[i] == 'l')
            return [.. Enumerable.Range(y * b.Cols, b.Cols).Union(Enumerable.Range(0, b.Rows).Select(row => x + row * b.Cols))];
        return
        [
            .. from step in OffsetsOf(b.Pat[i])
               where x + step.x >= 0 && x + step.x < b.Cols && y + step.y >= 0 && y + step.y < b.Rows
               select i + step.x + step.y * b.Cols,
        ];
    }

    public static bool IsDead(Deck b, int i) => Array.IndexOf(b.Dead, i) >= 0;

    public static bool IsStuck(Deck b, int i) => Array.IndexOf(b.Stuck, i) >= 0;

    public static List<int> Flips(Deck b, int i) => Reach(b, i).FindAll(cell => !IsStuck(b, cell));

    public static int[] Press(Deck b, int[] lit, int i)
    {
        int[] next = [.. lit];
        Flips(b, i).ForEach(cell => next[cell] ^= 1);
        return next;
    }

    public static int[] StartLit(Deck b) => [.. b.Start.Select(lamp => lamp == '1' ? 1 : 0)];

    public static bool IsWin(int[] lit) => !lit.AsSpan().ContainsAnyExcept(1);

    public static List<int> Switches(Deck b) => [.. Enumerable.Range(0, b.N).Except(b.Dead)];

    /// <summary>
    /// Each lamp is an equation, modulo 2, in how often the switches are pressed: a bit for each switch. Null when there is no solution.
    /// </summary>
    /// <exception cref="InvalidOperationException">There are too many solutions to go through.</exception>
    public static Result? Solve(Deck b, int[] lit)
    {
        var vars = Switches(b);
        var flips = vars.ConvertAll(cell => Flips(b, cell));
        (uint Mask, bool Odd)[] rows =
        [
            .. Enumerable.Range(0, b.N).Except(b.Stuck)
                .Select(lamp => (MaskOf(Enumerable.Range(0, vars.Count).Where(j => flips[j].Contains(lamp))), lit[lamp] == 0)),
        ];
        var pivots = Reduce(rows, vars.Count);
        if (rows.Skip(pivots.Count).Any(row => row.Odd))
            return null;

        uint[] basis =
        [
            .. Enumerable.Range(0, vars.Count).Except(pivots)
                .Select(j => MaskOf(pivots.Where((_, row) => Has(rows[row].Mask, j)).Append(j))),
        ];
        if (basis.Length > MostNullity)
            throw new InvalidOperationException("null space too big");
        uint first = MaskOf(pivots.Where((_, row) => rows[row].Odd));
        uint[] all =
        [
            .. Enumerable.Range(0, 1 << basis.Length)
                .Select(m => basis.Where((_, k) => Has((uint)m, k)).Aggregate(first, (sum, mask) => sum ^ mask)),
        ];
        int fewest = all.Min(BitOperations.PopCount);
        return new([.. all.Where(mask => BitOperations.PopCount(mask) == fewest).Select(CellsOf)], basis.Length);

        int[] CellsOf(uint mask) => [.. vars.Where((_, j) => Has(mask, j))];
    }

    public static double Comb(int n, int k) =>
        Math.Floor(Enumerable.Range(1, Math.Max(k, 0)).Aggregate(1.0, (r, i) => r * (n - k + i) / i) + 0.5);

    /// <summary>The deck with what its solution tells.</summary>
    internal static Deck Solved(Deck deck, Result result, int margin) => deck with
    {
        Solution = result.Sol,
        Limit = result.Min + margin,
        Sols = result.Count,
        Nullity = result.Nullity,
        Odds = Maths.RoundHalfUp(Comb(Switches(deck).Count, result.Min) / result.Count),
    };

    static uint MaskOf(IEnumerable<int> bits) => bits.Aggregate(0u, (mask, bit) => mask | 1u << bit);

    static bool Has(uint mask, int bit) => (mask >> bit & 1) != 0;

    /// <summary>Gauss and Jordan. Gives the variable that each of the first rows has come to stand for.</summary>
    static List<int> Reduce((uint Mask, bool Odd)[] rows, int variables)
    {
        List<int> pivots = [];
        for (int j = 0; j < variables; j++)
        {
            int rank = pivots.Count, found = Array.FindIndex(rows, rank, row => Has(row.Mask, j));
            if (found < 0)
                continue;
            (rows[rank], rows[found]) = (rows[found], rows[rank]);
            for (int row = 0; row < rows.Length; row++)
            {
                if (row != rank && Has(rows[row].Mask, j))
                    rows[row] = (rows[row].Mask ^ rows[rank].Mask, rows[row].Odd ^ rows[rank].Odd);
            }
            pivots.Add(j);
        }
        return pivots;
    }
}
