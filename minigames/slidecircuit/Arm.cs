namespace Velmora.MiniGames.SlideCircuit;

/// <summary>One copper trace of the tile being drawn, from where the current enters it.</summary>
sealed class Arm
{
    readonly Pt[] points = new Pt[4];
    int count;

    public ReadOnlySpan<Pt> Pts => points.AsSpan(0, count);

    /// <summary>The side by which it leaves the tile; 0 when it ends in the middle.</summary>
    public int Out { get; private set; }

    /// <summary>It runs from edge to edge.</summary>
    public bool Whole { get; private set; }

    /// <summary>It leads from the edge to a junction.</summary>
    public bool First => Out == 0;

    public void Lay(int exit, bool whole, params ReadOnlySpan<Pt> through)
    {
        through.CopyTo(points);
        (count, Out, Whole) = (through.Length, exit, whole);
    }
}
