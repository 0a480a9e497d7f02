namespace Velmora.MiniGames.Battery;

// What a board is. A battery's code is twice its type, plus 1 when its minus end is at the left. A position is a list of codes for each
// side of each holder (the rows whose springs are at the left, then the others) and, last, one for the tray.
public sealed partial class BatteryGame
{
    public enum Why { None, TrayFull, Full, Size, Mixed }

    /// <param name="cap">Its rows, a battery each.</param>
    /// <param name="size">0 for AA, 1 for AAA.</param>
    public readonly record struct Holder(int cap, int size);

    /// <summary>A type of battery, and how many of it the board has.</summary>
    public readonly record struct Kind(int size, int count);

    /// <summary>A battery from one list of a position to another or, with <paramref name="to"/> below 0, turned in the tray.</summary>
    public readonly record struct Mv(int from, int to, int bat)
    {
        public bool Turn => to < 0;

        public override string ToString() => FormattableString.Invariant($"{from},{to},{bat}");
    }

    /// <summary>What the generator makes and accepts for a tier.</summary>
    /// <param name="spare">Batteries beyond what the holders take.</param>
    /// <param name="trap">Some first move must lose the game.</param>
    /// <param name="dead">The least share of positions that are lost.</param>
    public sealed record Spec(Holder[] holders, int tray, int spare, int minLo, int minHi, bool trap, double dead);

    /// <summary>One board. Type i has the size of holder i.</summary>
    public sealed class Deck(int tier, long seed, int tray, Holder[] holders, Kind[] types, int[][] start)
    {
        public readonly int tier = tier, tray = tray;
        public readonly long seed = seed;
        public readonly Holder[] holders = holders;
        public readonly Kind[] types = types;
        public readonly int[][] start = start;

        /// <summary>A shortest one.</summary>
        public Mv[] solution = [];

        /// <summary>The generator's try that made it, and whether it is only the nearest miss.</summary>
        public int attempt;
        public bool near;

        /// <summary>For each position that can be reached, by its key: the moves to the nearest win, -1 when there is none.</summary>
        public Task<Dictionary<long, int>>? dist;

        /// <summary>The holders that can stand for each other: those of one size and capacity.</summary>
        internal readonly int[][] groups = Batt.Groups(holders);

        public int min => solution.Length;

        public int turns => solution.Count(move => move.Turn);

        public List<int>[] StartState() => [.. start.Select(list => list.ToList())];
    }

    /// <summary>All that can be reached from a position.</summary>
    public sealed class Analysis
    {
        /// <summary>The moves to the nearest win; -1 when there is none.</summary>
        public int min = -1;

        /// <summary>How many positions there are, and are lost; and how many of each lie one move from the start.</summary>
        public int states, dead, firstMoves, trapMoves;

        public double deadShare, branch;

        /// <summary>No position was dropped at the limit.</summary>
        public bool complete = true;

        /// <summary>It stopped at a quick win, and knows nothing else.</summary>
        public bool early;

        public Dictionary<long, int> dist = [];
    }
}
