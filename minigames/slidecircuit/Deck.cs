namespace Velmora.MiniGames.SlideCircuit;

/// <summary>One board. It is shared, and never changed.</summary>
/// <param name="Loads">The lamp and then, on some boards, the motor.</param>
/// <param name="Fuse">All current must pass the fuse tile.</param>
/// <param name="Solution">A shortest one: the cells whose tiles slide into the gap.</param>
public sealed record Deck(int Tier, int Seed, int N, Port Power, Port[] Loads, bool Fuse, int[] Start, int Min, int[] Solution)
{
    /// <summary>The won board that the generator scrambled. Only the generator fills this and what follows.</summary>
    public int[]? Solved { get; init; }

    public int[]? Screws { get; init; }

    /// <summary>The boards that the solver had stored when it found the solution.</summary>
    public int States { get; init; }

    public int Layouts { get; init; }

    public int Scrambles { get; init; }
}
