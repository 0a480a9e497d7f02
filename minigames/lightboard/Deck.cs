namespace Velmora.MiniGames.LightBoard;

/// <summary>One board. Its cells are counted row by row.</summary>
/// <param name="Pat">The kind of each switch: c a cross, x the diagonals, l its row and column, k a knight's moves.</param>
/// <param name="Dead">The cracked switches, which can't be pressed.</param>
/// <param name="Stuck">The shorted lamps, which are always on.</param>
/// <param name="Start">"1" for each lamp that is on at the start, else "0".</param>
public sealed record Deck(int Tier, int Seed, int Cols, int Rows, string Pat, int[] Dead, int[] Stuck, string Start)
{
    /// <summary>One with the fewest presses, in the order of its cells.</summary>
    public int[] Solution { get; init; } = [];

    /// <summary>The presses that are allowed.</summary>
    public int Limit { get; init; }

    /// <summary>One in so many random choices of <see cref="Min"/> switches solves it.</summary>
    public int Odds { get; init; }

    /// <summary>The percentage of players who solve it by always lighting the most lamps.</summary>
    public int Greedy { get; init; }

    /// <summary>How many solutions have the fewest presses.</summary>
    public int Sols { get; init; }

    /// <summary>Two to this power sets of presses give the same lamps.</summary>
    public int Nullity { get; init; }

    /// <summary>The generator's try that made it; 0 for a stored board.</summary>
    public int Attempt { get; init; }

    public int N => Cols * Rows;

    public int Min => Solution.Length;

    public bool Broken => Dead.Length + Stuck.Length > 0;
}
