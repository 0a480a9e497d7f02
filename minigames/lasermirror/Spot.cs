namespace Velmora.MiniGames.LaserMirror;

/// <summary>One piece of a solution, on its cell.</summary>
public readonly record struct Spot(int X, int Y, char K, int O)
{
    public Piece Piece => new(K, O);

    public override string ToString() => $"{X},{Y},{K},{O}";
}
