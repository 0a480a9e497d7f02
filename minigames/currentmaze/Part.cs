namespace Velmora.MiniGames.CurrentMaze;

/// <summary>A square chip, a long chip, a small part with two pads, a row of holes.</summary>
public enum PartKind { Qfp, Soic, Smd, Row }

/// <summary>A component that only dresses the board.</summary>
/// <param name="Vert">Its long side is upright.</param>
/// <param name="K">A row's holes.</param>
public sealed record Part(PartKind T, double W, double H, bool Vert, int K = 0)
{
    public double X { get; init; }

    public double Y { get; init; }

    /// <summary>The radius of a hole.</summary>
    public double Ring { get; init; }
}
