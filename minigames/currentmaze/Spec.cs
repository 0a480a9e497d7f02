namespace Velmora.MiniGames.CurrentMaze;

/// <summary>How a tier's boards are carved, and the <see cref="Stats"/> that they must have. Ranges include both ends.</summary>
/// <param name="Newest">The chance that the carver grows from its newest cell: the higher, the longer the corridors.</param>
/// <param name="Braid">The share of dead ends that are joined into loops.</param>
public sealed record Spec(
    int C, int R, int Holes, double Newest, double Braid, (int, int) Moves, (int, int) Forks, (int, int) Dead, int Alt = 0, int Lure = 0)
{
    public bool Cap { get; init; }

    public (int, int) Direct { get; init; }

    public (int, int) Extra { get; init; }
}
