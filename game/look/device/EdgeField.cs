namespace Velmora.Look;

/// <summary>
/// A coarse volume round a part that tells the shader how near each point is to a rim (red) or a groove (green). A value at the
/// vertices would not do: a flat face has all of its vertices on its rim.
/// </summary>
public sealed class EdgeField
{
    const int MostCells = 64, Margin = 2;
    const float LeastCell = 0.028f;

    /// <summary>A bend wider than this, in the device's wear space, is a form and no edge.</summary>
    const float WidestBend = 0.3f;

    static readonly PropertyId MapId = "_OldEdges", MinId = "_OldEdgesMin", SizeId = "_OldEdgesSize";

    readonly Vector3 corner;
    readonly float cell;
    readonly int nx, ny, nz;
    Vector2[] cells;

    EdgeField(Bounds box)
    {
        cell = MathF.Max(LeastCell, box.Size.Largest / (MostCells - 2 * Margin - 1));
        corner = box.Min - new Vector3(Margin * cell);
        (nx, ny, nz) = (Count(box.Size.X), Count(box.Size.Y), Count(box.Size.Z));
        cells = new Vector2[nx * ny * nz];

        int Count(float length) => Math.Clamp((int)(length / cell), 0, MostCells) + 2 * Margin + 1;
    }

    /// <summary>Measures the baked meshes of one part and gives their materials the result, which the caller owns.</summary>
    public static Texture Lay(IReadOnlyList<OldLook.MeshBox> boxes)
    {
        var field = new EdgeField(boxes.Aggregate(Bounds.Empty, (all, box) => all.With(new Bounds(box.min, box.max))));
        // Only the shader asks.
        if (!App.Unseen)
            field.Measure(boxes);

        var texture = field.ToTexture();
        foreach (var material in boxes.SelectMany(box => box.r.Materials).OfType<Material>())
        {
            material.Set(MapId, texture);
            material.Set(MinId, field.corner);
            material.Set(SizeId, new Vector3(field.nx, field.ny, field.nz) * field.cell);
        }
        return texture;
    }

    void Measure(IReadOnlyList<OldLook.MeshBox> boxes)
    {
        foreach (var box in boxes)
            Gather(box.r.Mesh!);
        Blur(1);
        Blur(nx);
        Blur(nx * ny);
    }

    // Each triangle adds its area times its sharpest bend, which over a whole bevel sums to the edge's length times its angle.
    void Gather(Mesh mesh)
    {
        ReadOnlySpan<Vector4> places = mesh.Uvs<Vector4>(1), normals = mesh.Uvs<Vector4>(2);
        var indices = mesh.Indices;
        for (int i = 0; i + 2 < indices.Length; i += 3)
        {
            var (ia, ib, ic) = (indices[i], indices[i + 1], indices[i + 2]);
            Vector3 a = places[ia].AsVector3(), b = places[ib].AsVector3(), c = places[ic].AsVector3();
            var bends = new Vector3(Bend(b - a, normals[ib] - normals[ia]), Bend(c - b, normals[ic] - normals[ib]),
                Bend(a - c, normals[ia] - normals[ic]));
            var sharpness = Vector2.MaxNative(new Vector2(bends.Largest, -bends.Smallest) - new Vector2(1 / WidestBend), Vector2.Zero);
            if (sharpness != Vector2.Zero)
                Spread(a, b, c, sharpness * Vector3.Cross(b - a, c - a).Length() / 2);
        }

        static float Bend(Vector3 step, Vector4 turn) => Vector3.Dot(step, turn.AsVector3()) / MathF.Max(step.LengthSquared(), 1e-10f);
    }

    // A bevel's triangles are long and thin, so their longest side stands for them.
    void Spread(Vector3 a, Vector3 b, Vector3 c, Vector2 measure)
    {
        float ab = Vector3.DistanceSquared(a, b), bc = Vector3.DistanceSquared(b, c), ca = Vector3.DistanceSquared(c, a);
        var (from, to) = ab >= bc && ab >= ca ? (a, b) : bc >= ca ? (b, c) : (c, a);
        int steps = Math.Clamp((int)(Vector3.Distance(from, to) / cell * 1.5f) + 1, 1, 4 * MostCells);
        for (int step = 0; step < steps; step++)
            Add((Vector3.Lerp(from, to, (step + 0.5f) / steps) - corner) / cell - new Vector3(0.5f), measure / steps);
    }

    void Add(Vector3 at, Vector2 measure)
    {
        int x = (int)at.X, y = (int)at.Y, z = (int)at.Z;
        if ((uint)x >= nx - 1 || (uint)y >= ny - 1 || (uint)z >= nz - 1)
            return;
        Vector3 far = at - new Vector3(x, y, z), near = Vector3.One - far;
        for (int i = 0; i < 4; i++)
        {
            int index = x + nx * (y + (i & 1) + ny * (z + (i >> 1)));
            var share = measure * ((i & 1) == 0 ? near.Y : far.Y) * (i < 2 ? near.Z : far.Z);
            cells[index] += share * near.X;
            cells[index + 1] += share * far.X;
        }
    }

    void Blur(int stride)
    {
        var blurred = new Vector2[cells.Length];
        for (int i = stride; i < cells.Length - stride; i++)
            blurred[i] = (cells[i - stride] + cells[i + stride]) * 0.25f + cells[i] * 0.5f;
        cells = blurred;
    }

    Texture ToTexture()
    {
        var texture = new Texture(TextureShape.Volume, nx, ny, nz, TextureFormat.Rg8) { Name = "Edges (drawn)", Wrap = TextureWrap.Clamp };
        var bytes = texture.Edit();
        // The blur leaves about a sixth of a right angle in the cells that the edge runs through.
        float rightAngle = MathF.PI / 2 * cell / 6;
        for (int i = 0; i < cells.Length; i++)
        {
            if (cells[i] == Vector2.Zero)
                continue;
            var nearness = cells[i] / rightAngle;
            nearness = 1.5f * nearness / (nearness + new Vector2(0.75f));
            bytes[2 * i] = Colour.ToByte(nearness.X);
            bytes[2 * i + 1] = Colour.ToByte(nearness.Y);
        }
        return texture;
    }
}
