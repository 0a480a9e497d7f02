namespace Velmora.MiniGames;

// Every operation lies one unit nearer than the one before and the depth test is strict. So later operations cover earlier
// ones, no pixel blends twice within one, and a mask hides the fill that follows it at the same depth.
public sealed partial class VCanvas
{
    /// <summary>Operations beyond this many share the nearest depth.</summary>
    public const int MaxOps = 60000;

    public readonly VertexStreams Vertices = new();

    /// <summary>The operations drawn since <see cref="Reset"/>.</summary>
    public int Ops { get; private set; }

    public int VertexCount => Vertices.Count;

    /// <summary>The depth of the next operation.</summary>
    public float Z => Math.Min(Ops, MaxOps - 1) - MaxOps;

    /// <summary>From stage units, y downwards, and <see cref="Z"/> to the clip space of the graphics card.</summary>
    public Matrix4x4 Projection => new(
        2 / Width, 0, 0, 0,
        0, -2 / Height, 0, 0,
        0, 0, -2f / (MaxOps + 1), 0,
        -1, 1, -1, 1);

    /// <summary>Draws triangles given in stage units, as one operation.</summary>
    public void Emit(ReadOnlySpan<Vector2> tris, Paint paint)
    {
        EmitKeepOp(tris, paint);
        Ops++;
    }

    /// <summary>Like <see cref="Emit"/>, but what is drawn next belongs to the same operation.</summary>
    public void EmitKeepOp(ReadOnlySpan<Vector2> tris, Paint paint)
    {
        if (Unseen)
            return;
        int first = Vertices.Count;
        if (_s.Clip == null || Encloses(_s.Clip.AsSpan(), tris))
            Vertices.AddTriangles(tris, Z);
        else
            AddClipped(tris, _s.Clip.AsSpan());
        if (Vertices.Count > first)
            ApplyPaint(first, paint);
    }

    /// <summary>Keeps the rest of the current operation out of these triangles.</summary>
    public void EmitMask(ReadOnlySpan<Vector2> tris)
    {
        if (Unseen)
            return;
        int first = Vertices.Count;
        Vertices.AddTriangles(tris, Z);
        Vertices.Describe(first, default, default, default, new Vector4((float)VertexKind.Mask, 0, 0, 0));
    }

    /// <summary>Whether the box around these points lies within a clip, so that nothing needs cutting.</summary>
    static bool Encloses(ReadOnlySpan<Vector2> clip, ReadOnlySpan<Vector2> points)
    {
        Vector2 least = new(float.MaxValue), most = new(float.MinValue);
        foreach (var point in points)
            (least, most) = (Vector2.MinNative(least, point), Vector2.MaxNative(most, point));
        for (int i = 0; i < clip.Length; i++)
        {
            Vector2 edge = clip[i + 1 == clip.Length ? 0 : i + 1] - clip[i], inwards = new(-edge.Y, edge.X);
            var outermost = new Vector2(inwards.X > 0 ? least.X : most.X, inwards.Y > 0 ? least.Y : most.Y);
            if (Vector2.Dot(outermost - clip[i], inwards) < 0)
                return false;
        }
        return clip.Length >= 3;
    }

    void AddClipped(ReadOnlySpan<Vector2> tris, ReadOnlySpan<Vector2> clip)
    {
        for (int i = 0; i + 2 < tris.Length; i += 3)
        {
            Geo.ClipConvexInto(tris.Slice(i, 3), clip, _clipScratch);
            Vertices.AddPolygon(_clipScratch.AsSpan(), Z);
        }
    }

    void ApplyPaint(int first, in Paint paint)
    {
        var faded = new Colour(1, 1, 1, _s.Alpha);
        if (paint.Grad is { Radial: true } radial)
        {
            var inner = new Vector4(radial.X0, radial.Y0, radial.R0, Ramps.Row(radial, Gray));
            Vertices.Describe(first, faded, inner, new Vector4(radial.X1, radial.Y1, radial.R1, 0), Kind(VertexKind.Radial));
            MapVertices(first, _s.M.Inverse());
        }
        else if (paint.Grad is { } linear)
        {
            Vertices.Describe(first, faded, default, default, Kind(VertexKind.Linear));
            MapVertices(first, ToRamp(linear));
        }
        else if (paint.Pattern >= 0)
        {
            Vertices.Describe(first, faded, new Vector4(paint.Pattern, 0, 0, 0), default, Kind(VertexKind.Pattern));
            var m = _s.M.Inverse();
            float size = paint.PatternSize;
            MapVertices(first, new M2(m.a / size, m.b / size, m.c / size, m.d / size, m.e / size, m.f / size));
        }
        else
        {
            Vertices.Describe(first, Ink(paint.Color), default, default, Kind(VertexKind.Solid));
        }
    }

    /// <summary>The transform from a stage point to (how far along the gradient it lies, the gradient's ramp).</summary>
    M2 ToRamp(Gradient linear)
    {
        var start = new Vector2(linear.X0, linear.Y0);
        var along = new Vector2(linear.X1, linear.Y1) - start;
        along = along.LengthSquared() < 1e-12f ? default : along / along.LengthSquared();
        var m = _s.M.Inverse();
        float atOrigin = Vector2.Dot(new Vector2(m.e, m.f) - start, along);
        return new M2(m.a * along.X + m.b * along.Y, 0, m.c * along.X + m.d * along.Y, 0, atOrigin, Ramps.Row(linear, Gray));
    }

    void MapVertices(int first, M2 map)
    {
        var positions = Vertices.Positions[first..];
        var mapped = Vertices.U0[first..];
        for (int i = 0; i < positions.Length; i++)
            mapped[i] = new Vector4(map.Apply(positions[i].X, positions[i].Y), 0, 0);
    }

    Colour Ink(Colour colour)
    {
        colour = Filter(colour);
        return new Colour(colour.R, colour.G, colour.B, colour.A * _s.Alpha);
    }

    Vector4 Kind(VertexKind kind) => new((float)kind, _s.Lighter ? 1 : 0, 0, 0);
}
