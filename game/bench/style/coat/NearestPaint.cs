namespace Velmora.Bench;

/// <summary>Goes on from what is painted in a tile: each texel has the colour of the nearest painted one on the same surface.</summary>
sealed class NearestPaint(int tileSize) : CanvasPaint
{
    /// <summary>
    /// The least alpha of a texel whose colour is no mixture, and spreads. With a larger one, thinly painted places would take theirs from elsewhere.
    /// </summary>
    const float Solid = 0.98f;

    /// <summary>A texel and the rows round it; beyond its edge a tile has none.</summary>
    readonly int row = tileSize + 2;
    readonly float[] away = new float[(tileSize + 2) * (tileSize + 2)], height = new float[(tileSize + 2) * (tileSize + 2)];
    readonly Vector4[] colours = new Vector4[(tileSize + 2) * (tileSize + 2)];
    RectInt tile;

    public override Vector4 At(float x, float y) => colours[((int)y - tile.Y + 1) * row + (int)x - tile.X + 1];

    /// <param name="relief">How far out the tile's surface lies at each texel; empty where that isn't known.</param>
    /// <param name="drop">The surface goes on to the next texel if that lies no farther in or out than this.</param>
    /// <param name="farthest">In texels.</param>
    /// <param name="otherwise">For what has no paint so near.</param>
    /// <returns>False if nothing is bare there.</returns>
    public bool Spread(CanvasImage picture, RectInt over, ReadOnlySpan<float> relief, float drop, float farthest, Colour otherwise)
    {
        tile = over;
        bool anyBare = false;
        for (int y = 0; y < tileSize && !anyBare; y++)
        {
            foreach (ref readonly var texel in picture.Row(tile.Y + y).Slice(tile.X, tileSize))
                anyBare |= texel.W < 1;
        }
        if (!anyBare)
            return false;

        Array.Fill(away, float.PositiveInfinity);
        Array.Fill(colours, otherwise.WithAlpha(1).Rgba);
        for (int y = 0; y < tileSize; y++)
        {
            int first = (y + 1) * row + 1;
            if (!relief.IsEmpty)
                relief.Slice(y * tileSize, tileSize).CopyTo(height.AsSpan(first));
            var texels = picture.Row(tile.Y + y).Slice(tile.X, tileSize);
            for (int x = 0; x < tileSize; x++)
            {
                if (texels[x].W >= Solid)
                    (away[first + x], colours[first + x]) = (0, texels[x] / texels[x].W);
            }
        }
        // Down, and up again, each texel learns from the four that were before it.
        for (int at = row + 1; at < row * (tileSize + 1) - 1; at++)
            Learn(at, -1);
        for (int at = row * (tileSize + 1) - 2; at > row; at--)
            Learn(at, 1);
        return true;

        void Learn(int at, int back)
        {
            const float Slant = 1.414f;
            if (away[at] == 0)
                return;
            int before = at + back * row;
            From(at + back, 1);
            From(before, 1);
            From(before - 1, Slant);
            From(before + 1, Slant);

            void From(int other, float way)
            {
                way += away[other];
                // A place at an edge shows some of what lies beside it, so the paint goes on there where nothing is.
                if (way >= away[at] || way > farthest || (MathF.Abs(height[at] - height[other]) > drop && height[at] != PaintCoat.Nothing))
                    return;
                (away[at], colours[at]) = (way, colours[other]);
            }
        }
    }
}
