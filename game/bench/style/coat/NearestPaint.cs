using System.Runtime.CompilerServices;

namespace Velmora.Bench;

/// <summary>Goes on from what is painted in a tile: each texel has the colour of the nearest painted one.</summary>
sealed class NearestPaint(int tileSize) : CanvasPaint
{
    /// <summary>The least alpha of a texel whose colour is no mixture.</summary>
    const float Solid = 0.98f;

    /// <summary>A texel and the rows round it; beyond its edge a tile has none.</summary>
    readonly int row = tileSize + 2;
    readonly float[] away = new float[(tileSize + 2) * (tileSize + 2)];
    readonly Vector4[] colours = new Vector4[(tileSize + 2) * (tileSize + 2)];
    RectInt tile;

    public override Vector4 At(float x, float y) => colours[((int)y - tile.Y + 1) * row + (int)x - tile.X + 1];

    /// <param name="unpainted">For a tile without any paint.</param>
    /// <returns>False if nothing is bare there.</returns>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool Spread(CanvasImage picture, RectInt over, Colour unpainted)
    {
        tile = over;
        Array.Fill(away, float.PositiveInfinity);
        Array.Fill(colours, unpainted.WithAlpha(1).Rgba);
        bool anyBare = false;
        for (int y = 0; y < tileSize; y++)
        {
            var texels = picture.Row(tile.Y + y).Slice(tile.X, tileSize);
            for (int x = 0, at = (y + 1) * row + 1; x < tileSize; x++, at++)
            {
                anyBare |= texels[x].W < 1;
                if (texels[x].W >= Solid)
                    (away[at], colours[at]) = (0, texels[x] / texels[x].W);
            }
        }
        if (!anyBare)
            return false;
        // Down, and up again, each texel learns from the four that were before it.
        for (int at = row + 1; at < row * (tileSize + 1) - 1; at++)
            Learn(at, -1);
        for (int at = row * (tileSize + 1) - 2; at > row; at--)
            Learn(at, 1);
        return true;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void Learn(int at, int back)
    {
        const float Slant = 1.414f;
        if (away[at] == 0 || at % row == 0 || at % row == row - 1)
            return;
        var (from, nearest) = (at, away[at]);
        (from, nearest) = away[at + back] + 1 < nearest ? (at + back, away[at + back] + 1) : (from, nearest);
        int before = at + back * row;
        (from, nearest) = away[before] + 1 < nearest ? (before, away[before] + 1) : (from, nearest);
        (from, nearest) = away[before - 1] + Slant < nearest ? (before - 1, away[before - 1] + Slant) : (from, nearest);
        (from, nearest) = away[before + 1] + Slant < nearest ? (before + 1, away[before + 1] + Slant) : (from, nearest);
        (away[at], colours[at]) = (nearest, colours[from]);
    }
}
