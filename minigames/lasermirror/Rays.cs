namespace Velmora.MiniGames.LaserMirror;

/// <summary>A straight stretch of the beam, in cells from the board's top left corner.</summary>
/// <param name="Depth">How many pieces the beam has met before it.</param>
/// <param name="Piece">1 when it ends on a piece.</param>
public readonly record struct Seg(double X0, double Y0, double X1, double Y1, int Depth, int Piece)
{
    public double Length => Math.Abs(X1 - X0) + Math.Abs(Y1 - Y0);

    public override string ToString() => FormattableString.Invariant($"{X0},{Y0},{X1},{Y1},{Depth},{Piece}");
}

/// <summary>The stretch numbered <paramref name="Seg"/> crosses the empty cell <paramref name="I"/>.</summary>
public readonly record struct Visit(int I, int Depth, int Seg);

/// <summary>Where the beam goes in one position.</summary>
public sealed class Rays
{
    public readonly List<Seg> Segs = [];
    public readonly List<Visit> Visits = [];

    /// <summary>The cells of the lenses, the red chips and the pieces that it reaches.</summary>
    public readonly HashSet<int> Lit = [], Red = [], Hit = [];

    public int NLens;

    public bool Win => Lit.Count == NLens && Red.Count == 0;
}
