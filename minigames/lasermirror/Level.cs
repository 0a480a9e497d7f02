using System.Globalization;

namespace Velmora.MiniGames.LaserMirror;

/// <summary>One board. Cells are numbered row by row. Every play of a board shares the object, so only its maker changes it.</summary>
public sealed class Level(int tier, int seed, int w, int h, int sx, int sy, int sd, char[] cells)
{
    public readonly int Tier = tier, Seed = seed, W = w, H = h;

    /// <summary>The laser's cell, and the direction in which it shoots.</summary>
    public readonly int SrcX = sx, SrcY = sy, SrcD = sd;

    /// <summary>'.' free, '#' a block, 'S' the laser, 'L' a lens, 'X' a red chip, 'B' a bolted mirror.</summary>
    public readonly char[] Cells = cells;

    /// <summary>The turn at which a cell's bolted mirror starts; -1 without one.</summary>
    public readonly int[] Bolt = [.. Enumerable.Repeat(-1, w * h)];

    /// <summary>Mirrors and prisms in the tray at the start.</summary>
    public int TrayM, TrayS;

    public List<Spot> Solution = [];

    /// <summary>The solver's wins, leaves, nodes, near misses and red traps; the solution's pieces and moves; the attempt.</summary>
    public int[]? Stats;

    /// <param name="bolts">A cell and its turn, pair after pair.</param>
    /// <param name="solution">Spots in their text form, parted by blanks.</param>
    public Level(
        int tier, int seed, int w, int h, int sx, int sy, int sd, string cells,
        int[] bolts, int trayM, int trayS, string solution, int[]? stats)
        : this(tier, seed, w, h, sx, sy, sd, cells.ToCharArray())
    {
        for (int i = 1; i < bolts.Length; i += 2)
            Bolt[bolts[i - 1]] = bolts[i];
        (TrayM, TrayS, Stats) = (trayM, trayS, stats);
        foreach (string[] spot in solution.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(part => part.Split(',')))
            Solution.Add(new(Number(spot[0]), Number(spot[1]), spot[2][0], Number(spot[3])));
    }

    public int N => W * H;

    public int MinMoves => Stats?[6] ?? 0;

    public string CellString => new(Cells);

    public int CellOf(Spot spot) => spot.X + spot.Y * W;

    public bool Holds(int x, int y) => x >= 0 && y >= 0 && x < W && y < H;

    internal static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
}
