namespace Velmora.Bench;

// How far out the painted surface lies under each texel, and by that which tile shows a point.
public sealed partial class PaintCoat
{
    /// <summary>The height of a texel that shows no surface.</summary>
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

    /// <summary>
    /// What lies farther in than a tile's front, by more than this, is hidden by it and has the next tile. With a larger one, things that stand
    /// closely behind each other show one paint.
    /// </summary>
    float DepthSlack => 0.035f * extent.Largest;

    /// <summary>
    /// From one texel to the next a surface falls no more than so many of them: a slope of the steepest that a side shows, and a little groove or
    /// rim. With a larger one, paint would go on over higher ledges.
    /// </summary>
    float DropOn(int side) => 3 / (T * invS[AxisOf(side)]);

    /// <summary>How far out a point lies, seen from a side.</summary>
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
        // A texel that lies outside a triangle by less than this is the triangle's, or there would be seams. With a larger one, edges would stick out.
        const float Beside = 0.0001f;
        // Behind a front, a face looks outward that slopes less than this. With a larger one, more of the walls there would hide what is behind them.
        const float Steepest = 1.5f;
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
                    if (MathF.Min(inside.X, MathF.Min(inside.Y, inside.Z)) < -Beside)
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
}
