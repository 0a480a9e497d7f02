namespace Velmora.Device;

/// <summary>
/// An outline that can be had as smooth as needed. It lies in a plane with y up; the outline of something on the floor has y = -z.
/// </summary>
public sealed class KitOutline(Func<int, List<Vector2>> make)
{
    /// <summary>Points nearer than this, squared, are one.</summary>
    const float Same = 1e-10f;

    /// <summary>Of an arc: three thousandths of a device's width.</summary>
    const float ShortestStep = 0.03f;

    /// <summary>In one plate. A grille that has this many starts no further row.</summary>
    public const int MostHoles = 2000;

    public readonly Func<int, List<Vector2>> make = make;

    /// <summary>The corners in order, without repeats; <paramref name="div"/> is how finely curves are divided.</summary>
    public List<Vector2> Points(int div)
    {
        var points = new List<Vector2>();
        foreach (var p in make(Math.Max(1, div)))
            if (points.Count == 0 || Vector2.DistanceSquared(p, points[^1]) > Same)
                points.Add(p);
        while (points.Count >= 3 && Vector2.DistanceSquared(points[^1], points[0]) < Same)
            points.RemoveAt(points.Count - 1);
        return points;
    }

    /// <summary>The same outline, which stays as smooth as it is now.</summary>
    public KitOutline Fixed(int div)
    {
        var points = Points(div);
        return new(_ => [.. points]);
    }

    /// <summary>
    /// Adds an arc in <paramref name="res"/> steps, both ends included; in fewer when nobody could see so many. Clockwise, it goes the long
    /// way round.
    /// </summary>
    public static void Arc(List<Vector2> o, float cx, float cy, float r, float a0, float a1, bool clockwise, int res)
    {
        float sweep = a1 - a0;
        if (clockwise && MathF.Abs(sweep) > 1e-9f)
            sweep = KitGeo.Near(sweep, MathF.Tau) ? -MathF.Tau : sweep - MathF.Tau;
        int steps = Math.Min(res, 1 + (int)(MathF.Abs(sweep) * Math.Clamp(r / ShortestStep, 1.9f, 10.2f)));
        for (int k = 0; k <= steps; k++)
        {
            var (sin, cos) = MathF.SinCos(a0 + sweep * k / steps);
            o.Add(new(cx + r * cos, cy + r * sin));
        }
    }

    /// <summary>A rounded rectangle on the floor, counter-clockwise.</summary>
    public static KitOutline RR(float w, float l, float r, float cx = 0, float cz = 0)
    {
        float corner = MathF.Max(0.01f, MathF.Min(r, MathF.Min(w, l) / 2 - 0.001f));
        float left = cx - w / 2, right = cx + w / 2, near = -cz - l / 2, far = l / 2 - cz;
        const float quarter = MathF.PI / 2;
        return new(div =>
        {
            List<Vector2> o = [new(left + corner, near), new(right - corner, near)];
            Arc(o, right - corner, near + corner, corner, -quarter, 0, false, 2 * div);
            o.Add(new(right, far - corner));
            Arc(o, right - corner, far - corner, corner, 0, quarter, false, 2 * div);
            o.Add(new(left + corner, far));
            Arc(o, left + corner, far - corner, corner, quarter, MathF.PI, false, 2 * div);
            o.Add(new(left, near + corner));
            Arc(o, left + corner, near + corner, corner, MathF.PI, 3 * quarter, false, 2 * div);
            return o;
        });
    }

    public static KitOutline RRInset(float w, float l, float r, float inset, float cx = 0, float cz = 0) =>
        RR(w - 2 * inset, l - 2 * inset, r - inset, cx, cz);

    /// <summary>A circle on the floor.</summary>
    public static KitOutline Circle(float x, float z, float r, bool clockwise = true) => new(div =>
    {
        var o = new List<Vector2>();
        Arc(o, x, -z, r, 0, MathF.Tau, clockwise, 2 * div);
        return o;
    });

    /// <summary>Round holes in staggered rows, over a rectangle or over the ellipse in it.</summary>
    public static List<KitOutline> Grille(float cx, float cz, float w, float l, float pitch, float r, bool round)
    {
        var holes = new List<KitOutline>();
        if (pitch <= 0 || r <= 0)
            return holes;
        int row = 0;
        for (float a = r - l / 2; a <= l / 2 - r && holes.Count < MostHoles; a += pitch * 0.866f, row++)
        {
            for (float c = r - w / 2 + row % 2 * pitch / 2; c <= w / 2 - r; c += pitch)
            {
                Vector2 place = new(a / (l / 2), c / (w / 2));
                if (!round || place.LengthSquared() <= 1)
                    holes.Add(Circle(cx + c, cz + a, r));
            }
        }
        return holes;
    }

    /// <summary>Parallel slots with round ends, side by side over a rectangle.</summary>
    public static List<KitOutline> Slots(float cx, float cz, float w, float l, int n, float slotW, bool alongX)
    {
        var slots = new List<KitOutline>();
        for (int i = 0; i < n; i++)
        {
            float f = n == 1 ? 0 : i / (n - 1f) - 0.5f;
            slots.Add(alongX ? RR(w, slotW, slotW / 2, cx, cz + (l - slotW) * f) : RR(slotW, l, slotW / 2, cx + (w - slotW) * f, cz));
        }
        return slots;
    }
}
