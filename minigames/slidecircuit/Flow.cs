namespace Velmora.MiniGames.SlideCircuit;

/// <summary>What current does on one board.</summary>
/// <param name="Dist">For each cell, the steps from the battery's cell; -1 where no current arrives.</param>
/// <param name="From">For each cell, the neighbour that feeds it; -1 at the battery's cell and where none does.</param>
/// <param name="Order">The powered cells, in the order in which current reaches them.</param>
/// <param name="Reached">For each load.</param>
public sealed record Flow(int[] Dist, int[] From, int[] Order, bool[] Reached)
{
    /// <summary>On a fuse board, <see cref="Dist"/> with the fuse taken out.</summary>
    public int[]? Bypass { get; init; }

    public int FuseAt { get; init; } = -1;

    /// <summary>Some load is reached along a line that skips the fuse.</summary>
    public bool Unfused { get; init; }

    public bool Win => !Unfused && !Reached.AsSpan().Contains(false);
}
