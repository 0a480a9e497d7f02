namespace Velmora.Look;

/// <summary>
/// Draws a mark's picture and its height map together. Places run from -1 to 1, y downwards; heights from -1 to 1, with 0 the part's
/// own surface. A colour is 0xRRGGBB.
/// </summary>
sealed class DamagePen
{
    const int Size = 384;
    const float Half = Size / 2f, Border = 8;

    readonly XorShift dice;

    public DamagePen(int seed)
    {
        dice = new XorShift(unchecked((uint)seed * 2654435761));
        Heights.img.Pixels.Fill(Grey(0).Rgba);
    }

    public Canvas2D Map { get; } = new(Size, Size);
    public Canvas2D Heights { get; } = new(Size, Size);

    /// <summary>Null unless something glows.</summary>
    public Canvas2D? Embers { get; private set; }

    /// <summary>Smooth noise round 0.5, with this many bumps from the middle to the border.</summary>
    public static float Mottle(Vector2 at, float bumps) =>
        (float)LookTextures.VNoise((at.X * 0.8f + at.Y * 0.6f + 2) / 4, (at.Y * 0.8f - at.X * 0.6f + 2) / 4, MathF.Round(4 * bumps), bumps);

    public float Between(float min, float max) => dice.Between(min, max);

    /// <summary>A place within a distance of another, more often near it.</summary>
    public Vector2 Near(Vector2 at, float distance) =>
        at + Maths.Direction(Between(0, MathF.Tau)) * distance * MathF.Pow(Between(0, 1), 0.7f);

    /// <summary>
    /// A ragged patch. <paramref name="paint"/> gets each place and its depth in the patch, from 0 at the rim to about 1.
    /// </summary>
    public void Patch(Vector2 centre, Vector2 radii, float ragged, float height, Func<Vector2, float, Colour> paint)
    {
        Vector2 shift = new(Between(0, 1), Between(0, 1)), reach = radii * (1 + ragged);
        Vector2 from = Vector2.Max(Pixel(centre - reach), Vector2.Zero), to = Vector2.Min(Pixel(centre + reach), new Vector2(Size - 1));
        float sharpness = MathF.Min(radii.X, radii.Y) * Half / 1.2f;
        for (int y = (int)from.Y; y <= to.Y; y++)
        {
            for (int x = (int)from.X; x <= to.X; x++)
            {
                Vector2 at = new Vector2(x + 0.5f, y + 0.5f) / Half - Vector2.One, own = (at - centre) / radii;
                float depth = 1 - own.Length();
                if (depth < -ragged)
                    continue;
                own = own / 4 + shift;
                if (ragged > 0)
                    depth += ragged * (1.2f * Mottle(own, 7) + 0.55f * Mottle(own, 19) + 0.25f * Mottle(own, 47) - 1);
                if (depth <= 0)
                    continue;
                var colour = paint(at, depth);
                float cover = Maths.Clamp01(colour.A) * Maths.Clamp01(depth * sharpness);
                Blend(Map, x, y, colour.Rgb, cover);
                if (height != 0)
                    Blend(Heights, x, y, Grey(height * MathF.Sqrt(Maths.Clamp01(depth * (2 - depth)))).Rgb, cover);
            }
        }
    }

    public void Patch(Vector2 centre, float radius, float ragged, float height, Func<Vector2, float, Colour> paint) =>
        Patch(centre, new Vector2(radius), ragged, height, paint);

    /// <summary>A stain that thins out towards its rim.</summary>
    public void Haze(Vector2 centre, Vector2 radii, int colour, float opacity) =>
        Patch(centre, radii, 0.25f, 0, (_, depth) => Colour.Hex(colour, opacity * Maths.Smooth(depth * 1.3f)));

    /// <summary>A raised drop or crumb: darker at its rim, with a glint towards the window.</summary>
    public void Bead(Vector2 centre, float radius, int rim, int core, float glint, float ragged = 0.12f)
    {
        Patch(centre, radius, ragged, MathF.Min(1, 0.25f + radius * 4), (_, depth) =>
            Colour.Lerp(Colour.Hex(rim), Colour.Hex(core), depth * 2.2f));
        if (glint > 0)
            Patch(centre - new Vector2(0.36f * radius), radius * 0.26f, 0, 0, (_, depth) => Colour.White.WithAlpha(glint * depth * 2.5f));
    }

    /// <summary>A stroke whose width goes from one value to the other; with a swell, it is that much wider in its middle.</summary>
    public void Line(IReadOnlyList<Vector2> points, float from, float to, Colour colour, float height = 0, float swell = 0)
    {
        Ribbon(Map, points, from, to, swell, colour);
        if (height != 0)
            Ribbon(Heights, points, from, to, swell, Grey(height).WithAlpha(colour.A));
    }

    public void Glow(IReadOnlyList<Vector2> points, float width, Colour colour)
    {
        if (Embers == null)
        {
            Embers = new Canvas2D(Size, Size);
            Embers.img.Pixels.Fill(Colour.Black.Rgba);
        }
        Ribbon(Embers, points, 0, 0, width, colour);
    }

    public void Shape(IReadOnlyList<Vector2> outline, Colour colour, float height)
    {
        Fill(Map, outline, colour);
        Fill(Heights, outline, Grey(height).WithAlpha(colour.A));
    }

    /// <summary>A line that keeps its heading but zigzags about it.</summary>
    public List<Vector2> Jagged(Vector2 start, float heading, float length, float step, float wildness)
    {
        List<Vector2> points = [start];
        for (float gone = 0; gone < length; gone += step)
            points.Add(points[^1]
                + Maths.Direction(heading + (points.Count % 2 - 0.5f) * wildness + Between(-wildness, wildness)) * step * Between(0.5f, 1.5f));
        return points;
    }

    /// <summary>A smooth line that turns by an angle on its way.</summary>
    public static List<Vector2> Curl(Vector2 start, float heading, float length, float turn, int steps = 14)
    {
        List<Vector2> points = [start];
        for (int i = 0; i < steps; i++)
            points.Add(points[^1] + Maths.Direction(heading + turn * (i + 0.5f) / steps) * length / steps);
        return points;
    }

    public static List<Vector2> Moved(List<Vector2> points, float x, float y) => points.ConvertAll(point => point + new Vector2(x, y));

    /// <summary>
    /// Thickens what is dark, since blending in linear light lets a bright part shine through soot. And clears the outermost
    /// pixels, which are repeated all over a part that is larger than its mark.
    /// </summary>
    public void Finish()
    {
        var pixels = Map.img.Pixels;
        for (int i = 0; i < pixels.Length; i++)
        {
            float alpha = MathF.Min(pixels[i].W, 1);
            if (alpha <= 0)
                continue;
            float thick = 1 - MathF.Pow(1 - alpha, 2.2f - 1.2f * Maths.Clamp01(pixels[i].Y / alpha));
            float toBorder = Half - 2 - MathF.Max(MathF.Abs(i % Size + 0.5f - Half), MathF.Abs(i / Size + 0.5f - Half));
            pixels[i] *= thick / alpha * Maths.Clamp01(toBorder / Border);
        }
    }

    static Vector2 Pixel(Vector2 at) => (at + Vector2.One) * Half;

    static Colour Grey(float height) => Colour.From(new Vector3(0.5f + height / 2));

    static void Blend(Canvas2D canvas, int x, int y, Vector3 colour, float cover)
    {
        ref var pixel = ref canvas.img.Row(y)[x];
        pixel = Vector4.Lerp(pixel, new Vector4(colour, 1), cover);
    }

    static void Ribbon(Canvas2D canvas, IReadOnlyList<Vector2> points, float from, float to, float swell, Colour colour)
    {
        var outline = new Vector2[2 * points.Count];
        for (int i = 0; i < points.Count; i++)
        {
            float t = i / (points.Count - 1f), width = float.Lerp(from, to, t) + swell * MathF.Sin(MathF.PI * t);
            var way = (points[Math.Min(i + 1, points.Count - 1)] - points[Math.Max(i - 1, 0)]).Normalised;
            var aside = new Vector2(way.Y, -way.X) * width / 2;
            (outline[i], outline[^(i + 1)]) = (points[i] + aside, points[i] - aside);
        }
        Fill(canvas, outline, colour);
    }

    static void Fill(Canvas2D canvas, IReadOnlyList<Vector2> outline, Colour colour)
    {
        canvas.Fill(colour);
        canvas.BeginPath();
        canvas.MoveTo(Pixel(outline[0]).X, Pixel(outline[0]).Y);
        foreach (var point in outline.Skip(1).Select(Pixel))
            canvas.LineTo(point.X, point.Y);
        canvas.ClosePath();
        canvas.FillPath();
    }
}
