namespace Velmora.MiniGames.Rotate;

// The vocabulary. A tile is a mask of its openings; a cell is named by its index, column + C * row.
public sealed partial class RotateGame
{
    public enum Kind { Src, Led, Wire, Cross }

    /// <summary>What lies in a cell that isn't empty.</summary>
    public sealed class Part
    {
        public Kind kind;

        /// <summary>Its openings on the solved board.</summary>
        public int sol;

        /// <summary>Of a source or a lamp: 0 for the battery's orange, 1 for the USB port's blue.</summary>
        public int owner;

        public bool screw;

        /// <summary>It never turns: a source, a jumper or a screwed tile.</summary>
        public bool fix;
    }

    public const int N = 1;
    public const int E = 2;
    public const int S = 4;
    public const int W = 8;

    /// <summary>back is the neighbour's opening that faces this cell. Seeded boards depend on the order.</summary>
    public static readonly (int bit, int dx, int dy, int back)[] DIRS = [(N, 0, -1, S), (E, 1, 0, W), (S, 0, 1, N), (W, -1, 0, E)];

    /// <summary>A quarter turn clockwise.</summary>
    public static int Rotm(int m) => ((m << 1) | (m >>> 3)) & 15;

    public static int Turned(int m, int turns)
    {
        for (int turn = 0; turn < turns; turn++)
            m = Rotm(m);
        return m;
    }

    public static int Bits(int m) => BitOperations.PopCount((uint)m & 15);

    /// <summary>The taps that bring m to target; 0 also when none do.</summary>
    public static int TurnsTo(int m, int target)
    {
        for (int turns = 0; turns < 4; turns++)
        {
            if (Turned(m, turns) == target)
                return turns;
        }
        return 0;
    }

    public static bool IsStraight(int m) => m is (N | S) or (E | W);

    /// <summary>The cell dx columns and dy rows from cell i; -1 beyond the grid.</summary>
    public static int Beside(int i, int dx, int dy, int cols, int rows)
    {
        (int x, int y) = (i % cols + dx, i / cols + dy);
        return x < 0 || y < 0 || x >= cols || y >= rows ? -1 : x + cols * y;
    }

    /// <summary>One to three quarter turns, by a draw from 0 up to 1.</summary>
    static int Scrambled(int m, double draw) => Turned(m, (int)(draw * 3) + 1);
}
