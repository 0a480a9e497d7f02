namespace Velmora.Bench;

// How far out the painted surface lies under each texel, and what a stamp may colour by that: seen from a whale's nose, its tail lies right
// beside its forehead.
public sealed partial class PaintCoat
{
    internal const float Nothing = -10000;

    /// <summary>
    /// For each texel of the picture's tiles, how far out the surface lies that shows it; for those of what lies behind another, the foremost there
    /// that looks the same way.
    /// </summary>
    float[] relief = [];
    int tilesKnown;
    Texture? depthTex;

    /// <summary>The frame in which the coat was made. That takes long enough, so the relief follows in the next.</summary>
    readonly int madeInFrame = Clock.Frame;

    /// <summary>The stretch of a tile on which a stamp was last made, what it had there, and where it may have left paint.</summary>
    RectInt stretch;
    Vector4[] before = [];
    Taking[] takes = [];
    readonly Stack<int> reached = [];

    /// <summary>Whether a texel takes a stamp's paint, and hands it on to the next.</summary>
    enum Taking : byte { Not, AsRim, Fully }

    /// <summary>What lies behind a side's front shows the front's paint, and has none of its own.</summary>
    public bool NoDepth
    {
        get;
        set
        {
            field = value;
            Tell(FloodIds.DepthOn, !value && depthTex != null ? 1 : 0);
        }
    }

    float DepthSlack => 0.035f * extent.Largest;

    /// <summary>From one texel to the next a surface falls no more than so many of them: a slope of the steepest that a side shows, and a little groove or rim.</summary>
    float DropOn(int side) => 3 / (T * invS[AxisOf(side)]);

    float HeightOn(int side, Vector3 at) => Vector3.Dot(SideDirs[side], at - centre);

    float HeightAt(int tile, int x, int y) => relief[(tile * T + y) * T + x];

    /// <summary>The tile that shows a point which looks to a side. The shader asks the same.</summary>
    int TileOf(int side, Vector3 at)
    {
        int tile = side;
        while (depthTex != null && !NoDepth && tile + SIDES.Length < Tiles && LiesBehind(tile, at))
            tile += SIDES.Length;
        return tile;
    }

    /// <summary>What a tile shows hides the point from its side.</summary>
    bool LiesBehind(int tile, Vector3 at)
    {
        int side = tile % SIDES.Length;
        var texel = T * TileUV(side, at) - new Vector2(0.5f);
        float front = float.PositiveInfinity;
        for (int i = 0; i < 4; i++)
        {
            int x = Math.Clamp((int)MathF.Floor(texel.X) + i % 2, 0, T - 1), y = Math.Clamp((int)MathF.Floor(texel.Y) + i / 2, 0, T - 1);
            front = MathF.Min(front, HeightAt(tile, x, y));
        }
        return HeightOn(side, at) < front - DepthSlack;
    }

    /// <summary>
    /// Without it a stroke would colour every wall behind the one that it is made on. Each call finds out about one more of the tiles that lie
    /// behind each other, so as not to hold up the frame.
    /// </summary>
    void BuildDepth()
    {
        if (!FrontOnly || extent == Vector3.Zero)
            return;
        if (relief.Length == 0)
        {
            relief = new float[Tiles * T * T];
            Array.Fill(relief, Nothing);
        }
        List<(Mesh mesh, Matrix4x4 toCoat)> painted = [.. CollidersOf(mine).Where(solid => solid.Mesh != null)
            .Select(solid => (solid.Mesh!, solid.Node.LocalToWorld * ToRoot))];
        Parallel.For(tilesKnown, tilesKnown + SIDES.Length, tile => TakeRelief(tile, painted));
        tilesKnown += SIDES.Length;
        if (tilesKnown < Tiles)
            return;

        // What the last tiles show hides nothing.
        int rows = (Tiles - SIDES.Length) / 3 * T;
        depthTex = new Texture(3 * T, rows, TextureFormat.RHalf) { Name = "paint depth", Wrap = TextureWrap.Clamp, Filter = TextureFilter.Point };
        var fronts = new Half[rows * 3 * T];
        Parallel.For(0, rows, row =>
        {
            for (int column = 0; column < 3 * T; column++)
                fronts[row * 3 * T + column] = (Half)HeightAt(row / T * 3 + column / T, column % T, row % T);
        });
        depthTex.Write<Half>(fronts);
        foreach (var material in targets)
            material.Set(FloodIds.Depth, depthTex);
        Tell(FloodIds.DepthEps, DepthSlack);
        Tell(FloodIds.DepthOn, NoDepth ? 0 : 1);
        for (int i = 0; i < samples.Length; i++)
        {
            ref var sample = ref samples[i];
            int tile = TileOf(sample.side, sample.at);
            if (tile == sample.tile)
                continue;
            sample.tile = tile;
            if (anyPaint)
                Read(i);
        }
    }

    void TakeRelief(int tile, List<(Mesh mesh, Matrix4x4 toCoat)> painted)
    {
        int side = tile % SIDES.Length, size = T * T;
        var (axis, (u, v), toTile) = (AxisOf(side), TileAxes(side), default(Matrix4x4));
        float texels = T * invS[axis], outward = SideDirs[side][axis];
        (toTile[u, 0], toTile[v, 1], toTile[axis, 2], toTile.M44) = (texels, texels, outward, 1);
        toTile.Translation = new Vector3(T / 2f - texels * centre[u], T / 2f - texels * centre[v], -outward * centre[axis]);
        var front = tile == side ? default : relief.AsSpan((tile - SIDES.Length) * size, size);
        foreach (var (mesh, toCoat) in painted)
            Lay(mesh, toCoat * toTile, texels, front, relief.AsSpan(tile * size, size));
    }

    /// <summary>Raises the relief to the mesh; behind a front, to what of it lies there and looks outward.</summary>
    void Lay(Mesh mesh, in Matrix4x4 toTile, float texels, ReadOnlySpan<float> front, Span<float> raised)
    {
        const float Edge = -0.0001f, Steepest = 1.5f;
        var positions = mesh.Positions;
        var corners = new Vector3[positions.Length];
        for (int i = 0; i < corners.Length; i++)
            corners[i] = Vector3.Transform(positions[i], toTile);
        var (turned, slack, isFront) = (MathF.Sign(toTile.GetDeterminant()), DepthSlack, front.IsEmpty);
        var indices = mesh.Indices;
        for (int i = 0; i < indices.Length; i += 3)
        {
            Vector3 a = corners[indices[i]], b = corners[indices[i + 1]], c = corners[indices[i + 2]];
            var normal = Vector3.Cross(b - a, c - a);
            if (normal.Z == 0 || !(isFront || LooksOutward(turned * normal)))
                continue;
            Vector3 min = Vector3.Min(a, Vector3.Min(b, c)), max = Vector3.Max(a, Vector3.Max(b, c));
            int left = Math.Max((int)MathF.Ceiling(min.X - 0.5f), 0), right = Math.Min((int)MathF.Floor(max.X - 0.5f), T - 1);
            int top = Math.Max((int)MathF.Ceiling(min.Y - 0.5f), 0), bottom = Math.Min((int)MathF.Floor(max.Y - 0.5f), T - 1);
            // How far inside the three edges a texel's middle lies, and how that changes with a step to the right and one down.
            var rightward = new Vector3(a.Y - b.Y, b.Y - c.Y, c.Y - a.Y) / normal.Z;
            var downward = new Vector3(b.X - a.X, c.X - b.X, a.X - c.X) / normal.Z;
            var atOrigin = -rightward * new Vector3(a.X, b.X, c.X) - downward * new Vector3(a.Y, b.Y, c.Y);
            for (int y = top; y <= bottom; y++)
            {
                var inside = atOrigin + (left + 0.5f) * rightward + (y + 0.5f) * downward;
                for (int texel = y * T + left; texel <= y * T + right; texel++, inside += rightward)
                {
                    if (MathF.Min(inside.X, MathF.Min(inside.Y, inside.Z)) < Edge)
                        continue;
                    // The share of each corner is how far inside the opposite edge the texel lies.
                    float height = Math.Clamp(inside.Y * a.Z + inside.Z * b.Z + inside.X * c.Z, min.Z, max.Z);
                    if (height > raised[texel] && (isFront || height < front[texel] - slack))
                        raised[texel] = height;
                }
            }
        }

        bool LooksOutward(Vector3 normal) => Steepest * normal.Z > texels * MathF.Max(MathF.Abs(normal.X), MathF.Abs(normal.Y));
    }

    /// <summary>
    /// Readies a stretch of a tile for a stamp that touches the surface at these heights. Paint stays on what lies as far out, and on what goes
    /// on from there without a drop.
    /// </summary>
    /// <returns>False if the tile shows another surface there. The stamp is then not confined.</returns>
    bool Confine(int tile, Vector2 from, Vector2 to, float reach, float fromHeight, float toHeight)
    {
        var (corner, margin) = (TileCorner(tile), new Vector2(reach + 1));
        Vector2 min = Vector2.Min(from, to) - margin, max = Vector2.Max(from, to) + margin;
        var whole = Whole(tile);
        stretch = RectInt.FromEdges((int)min.X, (int)min.Y, (int)max.X + 1, (int)max.Y + 1).Within(whole);
        if (depthTex == null || NoDepth || stretch.IsEmpty)
        {
            stretch = default;
            return true;
        }

        var (side, width, size) = (tile % SIDES.Length, stretch.Width, stretch.Width * stretch.Height);
        var (left, top, near, drop) = (stretch.X - whole.X, stretch.Y - whole.Y, DepthSlack / 2, DropOn(side));
        float lowest = MathF.Min(fromHeight, toHeight) - near, highest = MathF.Max(fromHeight, toHeight) + near;
        if (!Touches())
        {
            stretch = default;
            return false;
        }

        if (takes.Length < size)
            (takes, before) = (new Taking[size], new Vector4[size]);
        for (int y = 0; y < stretch.Height; y++)
        {
            ctx.img.Row(stretch.Y + y).Slice(stretch.X, width).CopyTo(before.AsSpan(y * width));
            for (int x = 0; x < width; x++)
            {
                float height = HeightAt(tile, left + x, top + y);
                bool touched = height >= lowest && height <= highest;
                takes[y * width + x] = touched ? Taking.Fully : Taking.Not;
                if (touched)
                    reached.Push(y * width + x);
            }
        }
        while (reached.TryPop(out int texel))
        {
            var (x, y) = (texel % width, texel / width);
            float height = HeightAt(tile, left + x, top + y);
            GoOn(x - 1, y, height);
            GoOn(x + 1, y, height);
            GoOn(x, y - 1, height);
            GoOn(x, y + 1, height);
        }
        return true;

        bool Touches()
        {
            var (column, row) = ((int)(to.X - corner.X), (int)(to.Y - corner.Y));
            for (int i = 0; i < 9; i++)
            {
                float height = HeightAt(tile, Math.Clamp(column + i % 3 - 1, 0, T - 1), Math.Clamp(row + i / 3 - 1, 0, T - 1));
                if (height >= lowest && height <= highest)
                    return true;
            }
            return false;
        }

        // At an edge, a place shows some of the texel beside it. So the paint's rim stands out over the edge, unless that has paint of its own.
        void GoOn(int x, int y, float from)
        {
            int texel = y * width + x;
            if (x < 0 || y < 0 || x >= width || y >= stretch.Height || takes[texel] == Taking.Fully)
                return;
            float height = HeightAt(tile, left + x, top + y);
            if (MathF.Abs(height - from) <= drop)
            {
                takes[texel] = Taking.Fully;
                reached.Push(texel);
            }
            else if (height == Nothing || before[texel].W <= Painted)
            {
                takes[texel] = Taking.AsRim;
            }
        }
    }

    /// <summary>Takes a stamp back from where it may not have left paint.</summary>
    void Settle()
    {
        for (int y = 0; y < stretch.Height; y++)
        {
            var row = ctx.img.Row(stretch.Y + y).Slice(stretch.X, stretch.Width);
            for (int x = 0; x < row.Length; x++)
            {
                if (takes[y * row.Length + x] == Taking.Not)
                    row[x] = before[y * row.Length + x];
            }
        }
    }

    /// <summary>The last stamp may have left paint there.</summary>
    bool Takes(int tile, Vector2 uv)
    {
        var at = InPicture(tile, uv);
        var (x, y) = ((int)at.X - stretch.X, (int)at.Y - stretch.Y);
        return x < 0 || y < 0 || x >= stretch.Width || y >= stretch.Height || takes[y * stretch.Width + x] != Taking.Not;
    }
}
