using static Velmora.MiniGames.Rotate.RotateGame;

namespace Workshop.Rotate;

/// <summary>A circuit that can be reasoned out, with how hard and how good it is.</summary>
public sealed record Draft(Circuit Circuit, double Effort, double Quality)
{
    /// <summary>None for a circuit that needs a guess, or offers no place to begin.</summary>
    public static Draft? Of(Circuit circuit)
    {
        var reasoner = new Reasoner(circuit);
        if (reasoner.Solve() is not { Openers: >= 2 } way)
            return null;
        double effort = EffortOf(circuit, way);
        double screwsHelp = reasoner.Solve(screwsHold: false) is { } unscrewed ? EffortOf(circuit, unscrewed) - effort : double.MaxValue;
        return new Draft(circuit, effort, Math.Min(screwsHelp / 2, 1) + Looks(circuit) + Interplay(circuit));
    }

    static double EffortOf(Circuit circuit, Reasoner.Way way) =>
        0.3 * circuit.Count("woc") + 0.5 * way.Waves + 1.0 * way.Trials + 0.7 * way.TrialWaves + 4.0 / way.Openers;

    /// <summary>Lamps lie apart, junctions don't clot, straights are few, and no screw is wasted on the rim.</summary>
    static double Looks(Circuit c)
    {
        int[] tiles = [.. c.Cells.Where(i => c.Masks[i] != 0)];
        double straights = tiles.Average(i => IsStraight(c.Masks[i]) ? 1 : 0);
        return -0.25 * Pairs(c, (a, b) => c.Letters[a] is 'o' or 'c' && c.Letters[b] is 'o' or 'c')
            - 0.2 * Pairs(c, (a, b) => Bits(c.Masks[a]) == 3 && Bits(c.Masks[b]) == 3)
            - 0.2 * Pairs(c, (a, b) => IsStraight(c.Masks[a]) && c.Masks[a] == c.Masks[b])
            - 0.5 * tiles.Count(i => c.Around(i, ".") == 3)
            - 4 * Math.Abs(straights - 0.16)
            - 0.4 * tiles.Count(i => c.Letters[i] == 's' && c.Around(i, ".") > 0)
            + Outline(c);
    }

    /// <summary>Every row and column is in use, and the grid has a few bites taken out that keep it in balance.</summary>
    static double Outline(Circuit c)
    {
        int[] tiles = [.. c.Cells.Where(i => c.Masks[i] != 0)];
        if (tiles.DistinctBy(i => i % c.Cols).Count() < c.Cols || tiles.DistinctBy(i => i / c.Cols).Count() < c.Rows)
            return -10;
        int empty = c.Masks.Length - tiles.Length;
        double lean = Math.Abs(tiles.Average(i => i % c.Cols) - (c.Cols - 1) / 2.0)
            + Math.Abs(tiles.Average(i => i / c.Cols) - (c.Rows - 1) / 2.0);
        return (empty > 0 ? 0.6 : 0) - 0.4 * Math.Max(empty - c.Masks.Length / 5, 0) - 2 * lean;
    }

    /// <summary>Two colours share the board evenly and run along each other.</summary>
    static double Interplay(Circuit c)
    {
        if (c.Count("U") == 0)
            return 0;
        double blue = c.Colours.Where(colour => colour >= 0).Average();
        double border = Pairs(c, (a, b) => c.Colours[a] >= 0 && c.Colours[b] == 1 - c.Colours[a]);
        return Math.Min(border / (c.Cols + c.Rows), 1.5) - 5 * Math.Abs(blue - 0.5) - 0.2 * Math.Abs(c.Count("o") - c.Count("c"));
    }

    static int Pairs(Circuit c, Func<int, int, bool> counts) =>
        c.Cells.Sum(i => Enumerable.Range(1, 2).Count(d => c.Next(i, d) is var n and >= 0 && counts(i, n)));
}
