namespace Velmora.MiniGames.CurrentMaze;

/// <summary>One board. Cells are numbered row by row from the top left.</summary>
public sealed class Level(int tier, int seed, int c, int r)
{
    public readonly int Tier = tier, Seed = seed, C = c, R = r;

    /// <summary>For each cell, bit d is set when its track leaves it in direction d.</summary>
    public byte[] O = [];

    /// <summary>The top left of the CPU's four cells.</summary>
    public int CpuX, CpuY;

    public int Start = -1, Exit = -1;

    /// <summary>The capacitor's cell; -1 on a board without one.</summary>
    public int Cap = -1;

    /// <summary>The directions of a shortest solution.</summary>
    public int[] Solution = [];

    /// <summary>Known only of a board that the generator has just made.</summary>
    public Stats? Stats;

    /// <inheritdoc cref="Stats"/>
    public int Attempts;

    public Level(int tier, int seed, int c, int r, string m, int cpuX, int cpuY, int start, int exit, int cap, int[] solution)
        : this(tier, seed, c, r)
    {
        O = [.. m.Select(Hex)];
        (CpuX, CpuY, Start, Exit, Cap, Solution) = (cpuX, cpuY, start, exit, cap, solution);
    }

    /// <summary><see cref="O"/>, a hexadecimal digit a cell.</summary>
    public string M => string.Concat(O.Select(mask => "0123456789abcdef"[mask]));

    public static byte Hex(char ch) => (byte)(ch <= '9' ? ch - '0' : ch - 'a' + 10);
}
