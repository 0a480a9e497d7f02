using System.Diagnostics;

namespace Velmora.Look;

/// <summary>The islands of the packed cells. They follow no projection, so a place on the part must be searched for among them.</summary>
sealed class LayerPieces
{
    readonly PositionMap positions;
    readonly int[] pieceOf;
    readonly PlaceGrid?[] packGrid = new PlaceGrid?[DirtCells.Count];

    public LayerPieces(Dirt dirt, PositionMap positions)
    {
        var watch = Stopwatch.StartNew();
        (this.positions, pieceOf) = (positions, new int[positions.Count]);
        foreach (int texel in positions.Placed)
        {
            if (pieceOf[texel] == 0 && dirt.Layout.IsPacked(dirt.Cells.CellOfTexel(texel)))
                All.Add(Flood(texel, dirt.Cells));
        }
        float spacing = positions.Spacings(positions.Every(13), positions.IsSingle, 4000).DefaultIfEmpty(0.01f).Average();
        foreach (var cell in All.GroupBy(piece => piece.Cell))
            packGrid[cell.Key] = positions.GridOf(cell.SelectMany(piece => piece.Texels), MathF.Max(1e-5f, 6 * spacing));
        dirt.Say($"{All.Count} pieces of the laid-again cells read for the touches across them ({watch.ElapsedMilliseconds} ms)");
    }

    public List<(int Cell, int[] Texels, Bounds Box)> All { get; } = [];

    /// <summary>Its place in <see cref="All"/>; -1 for a texel of no piece.</summary>
    public int PieceAt(Vector2 at) => pieceOf[TexelMath.At(at.X, at.Y, positions.S)] - 1;

    /// <summary>The centre of the packed cell's texel that lies nearest to a point of the part.</summary>
    public Vector2? PackedPx(Vector3 point, int cell, float within) =>
        Nearest(point, cell, within) is >= 0 and var texel ? CentreOf(texel) : null;

    public Vector2 CentreOf(int texel) => new(texel % positions.S + 0.5f, texel / positions.S + 0.5f);

    /// <summary>The width of a texel of a packed cell near a point of the part; 0 where that can't be told.</summary>
    public float TexelSpacingAt(Vector3 point, int cell, float within)
    {
        if (Nearest(point, cell, within) is not (>= 0 and var texel))
            return 0;
        foreach (var step in TexelRings.Four)
        {
            if (TexelRings.Beside(texel, step, positions.S) is >= 0 and var other && positions.IsSingle(texel) && positions.IsSingle(other))
                return Vector3.Distance(positions.posMap[other], positions.posMap[texel]);
        }
        return 0;
    }

    int Nearest(Vector3 point, int cell, float within)
    {
        if (packGrid[cell] is not { } grid)
            return -1;
        var (nearest, least) = (-1, float.MaxValue);
        foreach (var (texel, place) in grid.Near(point, MathF.Min(within, 4 * grid.Edge)))
        {
            if (Vector3.DistanceSquared(place, point) is var square && square < least)
                (nearest, least) = (texel, square);
        }
        return nearest;
    }

    (int, int[], Bounds) Flood(int first, DirtCells cells)
    {
        int cell = cells.CellOfTexel(first), number = pieceOf[first] = All.Count + 1;
        List<int> texels = [first];
        var box = Bounds.Empty;
        for (int next = 0; next < texels.Count; next++)
        {
            box = box.With(positions.posMap[texels[next]]);
            foreach (var step in TexelRings.Four)
            {
                int other = TexelRings.Beside(texels[next], step, positions.S);
                if (other < 0 || pieceOf[other] != 0 || !positions.IsPlaced(other) || cells.CellOfTexel(other) != cell)
                    continue;
                pieceOf[other] = number;
                texels.Add(other);
            }
        }
        return (cell, [.. texels], box);
    }
}
