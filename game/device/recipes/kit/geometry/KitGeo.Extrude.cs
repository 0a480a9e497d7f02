using System.Runtime.CompilerServices;

namespace Velmora.Device;

partial class KitGeo
{
    /// <summary>Edges that meet at no more than this many degrees are shaded as one curve.</summary>
    const float Crease = 40;

    /// <summary>
    /// A solid that stands on the floor, from y = 0 to <paramref name="depth"/>, with softened edges inside its outline. The more holes
    /// it has, the plainer they are.
    /// </summary>
    public static KitGeo ExtrudeY(KitOutline outer, List<KitOutline>? holes, float depth, int curveSegments = 10, float bevel = 0)
    {
        int n = holes?.Count ?? 0;
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var p in outer.Points(4))
            (low, high) = (Vector2.Min(low, p), Vector2.Max(high, p));
        var size = high - low;
        var (div, steps) = n switch
        {
            > 300 => (2, 0),
            > 120 => (3, 0),
            > 40 => (5, 1),
            _ when bevel >= 0.2f && MathF.Min(size.X, size.Y) > 3 => (Math.Max(curveSegments, 32), 6),
            _ => (curveSegments, 3),
        };
        float bt = steps == 0 ? 0 : MathF.Max(0, MathF.Min(bevel, depth / 2 - 0.001f));
        var contour = outer.Points(Math.Max(curveSegments, div));
        return Extrude(contour, holes?.ConvertAll(hole => hole.Points(div)), depth - 2 * bt, bt, bt, -bt, bt > 0 ? steps : 0)
            .Apply(RotX(-MathF.PI / 2) * Move(0, bt, 0));
    }

    /// <summary>
    /// Pushes a shape along +z, from -bt to <paramref name="depth"/> + bt. Its edges are rounded by <paramref name="bt"/> along z and
    /// <paramref name="bsz"/> across; <paramref name="bo"/> shifts the whole outline outwards.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static KitGeo Extrude(
        List<Vector2> contour, List<List<Vector2>>? holes, float depth, float bt, float bsz, float bo, int bevelSegments)
    {
        var outer = contour;
        var cut = holes ?? [];
        if (Area(outer) > 0)
        {
            outer = Reversed(outer);
            cut = cut.ConvertAll(hole => Area(hole) < 0 ? Reversed(hole) : hole);
        }
        var faces = KitEarcut.Triangulate(outer, cut);
        List<List<Vector2>> rings = [outer, .. cut];
        var layers = Layers(rings, depth, bt, bsz, bo, bevelSegments);
        var soup = new List<Vector3>();
        var uvs = new List<Vector2>();
        var flat = new List<bool>();

        // A picture lies on each side of the shape as on a sheet of paper, and goes round its edge like a band.
        for (int i = faces.Count - 1; i >= 0; i--)
            Add(layers[0][faces[i]], -layers[0][faces[i]].X, layers[0][faces[i]].Y);
        foreach (int point in faces)
            Add(layers[^1][point], layers[^1][point].X, layers[^1][point].Y);
        int first = 0;
        foreach (var ring in rings)
        {
            float along = 0;
            for (int j = ring.Count - 1; j >= 0; j--)
            {
                int k = j == 0 ? ring.Count - 1 : j - 1;
                float after = along + Vector2.Distance(ring[j], ring[k]);
                for (int layer = 1; layer < layers.Length; layer++)
                {
                    Vector3[] lower = layers[layer - 1], upper = layers[layer];
                    Vector3 a = lower[first + j], b = lower[first + k], c = upper[first + k], d = upper[first + j];
                    Add(a, along, a.Z);
                    Add(b, after, b.Z);
                    Add(d, along, d.Z);
                    Add(b, after, b.Z);
                    Add(c, after, c.Z);
                    Add(d, along, d.Z);
                }
                along = after;
            }
            first += ring.Count;
        }
        for (int i = 0; i < soup.Count / 3; i++)
            flat.Add(i < 2 * faces.Count / 3);
        return FromSoup(soup, uvs, flat, Crease);

        void Add(Vector3 p, float u, float v)
        {
            soup.Add(p);
            uvs.Add(new(u, v));
        }
    }

    /// <summary>All points of a shape at each height of its solid, from bottom to top, shifted outwards as the edges ask.</summary>
    static Vector3[][] Layers(List<List<Vector2>> rings, float depth, float bt, float bsz, float bo, int bevelSegments)
    {
        List<Vector2> points = [], moves = [];
        foreach (var ring in rings)
        {
            points.AddRange(ring);
            moves.AddRange(BevelVecs(ring));
        }
        var layers = new Vector3[2 * bevelSegments + 2][];
        for (int b = 0; b <= bevelSegments; b++)
        {
            var (sin, cos) = b == bevelSegments ? (1, 0) : MathF.SinCos((float)b / bevelSegments * (MathF.PI / 2));
            float shift = bevelSegments > 0 ? bsz * sin + bo : 0;
            var (lower, upper) = (layers[b], layers[^(b + 1)]) = (new Vector3[points.Count], new Vector3[points.Count]);
            for (int i = 0; i < lower.Length; i++)
            {
                var p = points[i] + moves[i] * shift;
                (lower[i], upper[i]) = (new(p, -bt * cos), new(p, depth + bt * cos));
            }
        }
        return layers;
    }

    /// <summary>How each corner of a ring moves when the edges are shifted one unit to their left: outwards, on a clockwise ring.</summary>
    public static List<Vector2> BevelVecs(List<Vector2> c)
    {
        var moves = new List<Vector2>(c.Count);
        for (int i = 0; i < c.Count; i++)
            moves.Add(BevelVec(c[i], c[i == 0 ? c.Count - 1 : i - 1], c[i == c.Count - 1 ? 0 : i + 1]));
        return moves;
    }

    /// <summary>The same for one corner; at most √2 long, so that a sharp one doesn't shoot out.</summary>
    public static Vector2 BevelVec(Vector2 pt, Vector2 prev, Vector2 next)
    {
        double px = (double)pt.X - prev.X, py = (double)pt.Y - prev.Y, nx = (double)next.X - pt.X, ny = (double)next.Y - pt.Y;
        double cross = px * ny - py * nx, before = Math.Sqrt(px * px + py * py), after = Math.Sqrt(nx * nx + ny * ny);
        double x, y, shrink;
        if (Math.Abs(cross) > double.Epsilon)
        {
            // Where the two shifted edges cross.
            double sx = prev.X - py / before, sy = prev.Y + px / before;
            double f = ((next.X - ny / after - sx) * ny - (next.Y + nx / after - sy) * nx) / cross;
            (x, y) = (sx + px * f - pt.X, sy + py * f - pt.Y);
            double square = x * x + y * y;
            if (square <= 2)
                return new((float)x, (float)y);
            shrink = Math.Sqrt(square / 2);
        }
        else if (px > double.Epsilon ? nx > double.Epsilon : px < -double.Epsilon ? nx < -double.Epsilon : Math.Sign(py) == Math.Sign(ny))
            (x, y, shrink) = (-py, px, before);
        else
            (x, y, shrink) = (px, py, before / Math.Sqrt(2));
        return shrink < 1e-12 ? Vector2.Zero : new((float)(x / shrink), (float)(y / shrink));
    }
}
