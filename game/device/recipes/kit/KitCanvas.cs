using System.Globalization;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Velmora.Device;

/// <summary>
/// Paints the textures of kit pieces. It is plain memory, so that a device comes out the same on any machine, with or without a card.
/// Colours blend as they are written, not as light. A job waits for these pictures, so the busy loops are compiled well at once.
/// </summary>
public sealed class KitCanvas
{
    /// <summary>No texture is larger, whatever a recipe asks for.</summary>
    public const int LargestSide = 2048;

    readonly Colour[] px;
    float sx = 1, sy = 1;

    public KitCanvas(int w, int h)
    {
        (W, H) = (Math.Clamp(w, 1, LargestSide), Math.Clamp(h, 1, LargestSide));
        px = new Colour[W * H];
    }

    public int W { get; }
    public int H { get; }

    /// <summary>A pixel as painted, colour not multiplied by its opacity. The top row is 0.</summary>
    public Colour this[int x, int y] => px[y * W + x];

    float MeanScale => (sx + sy) / 2;

    /// <summary>Pixels to a drawing unit, for all that is drawn from now on. Line widths and radii take the mean of both.</summary>
    public void Scale(float x, float y) => (sx, sy) = (x, y);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Blend(int x, int y, Colour c, float cov)
    {
        if ((uint)x >= (uint)W || (uint)y >= (uint)H || !(cov > 0))
            return;
        ref var under = ref px[y * W + x];
        float a = c.A * MathF.Min(cov, 1);
        float left = under.A * (1 - a);
        float alpha = a + left;
        under = alpha <= 0.000001f ? Colour.Clear : Colour.From((c.Rgb * a + under.Rgb * left) / alpha, alpha);
    }

    public void Fill(Colour colour) => px.AsSpan().Fill(colour);

    public void FillRect(float x, float y, float w, float h, Colour colour)
    {
        float left = MathF.Min(x, x + w) * sx, right = MathF.Max(x, x + w) * sx;
        float top = MathF.Min(y, y + h) * sy, bottom = MathF.Max(y, y + h) * sy;
        for (int row = Math.Max(0, (int)MathF.Floor(top)); row < MathF.Min(H, bottom); row++)
        {
            float covered = MathF.Min(bottom, row + 1) - MathF.Max(top, row);
            for (int col = Math.Max(0, (int)MathF.Floor(left)); col < MathF.Min(W, right); col++)
                Blend(col, row, colour, covered * (MathF.Min(right, col + 1) - MathF.Max(left, col)));
        }
    }

    /// <summary>Paints a shape that is given by the distance from its edge in pixels, negative inside.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Sdf(float x0, float y0, float x1, float y1, Func<float, float, float> dist, Colour colour)
    {
        int lastRow = (int)MathF.Min(H - 1, MathF.Ceiling(y1) + 1), lastCol = (int)MathF.Min(W - 1, MathF.Ceiling(x1) + 1);
        for (int row = (int)MathF.Max(0, MathF.Floor(y0) - 1); row <= lastRow; row++)
        {
            for (int col = (int)MathF.Max(0, MathF.Floor(x0) - 1); col <= lastCol;)
            {
                float d = dist(col + 0.5f, row + 0.5f);
                Blend(col, row, colour, Maths.Clamp01(0.5f - d));
                // Nothing lies nearer than the distance says, so the pixels until there are empty.
                col += d > 2 ? (int)MathF.Min(d - 0.5f, W) : 1;
            }
        }
    }

    public void FillCircle(float x, float y, float r, Colour colour)
    {
        (x, y, r) = (x * sx, y * sy, r * MeanScale);
        Sdf(x - r, y - r, x + r, y + r, (u, v) => new Vector2(u - x, v - y).Length() - r, colour);
    }

    public void StrokeCircle(float x, float y, float r, float lw, Colour colour)
    {
        (x, y, r, lw) = (x * sx, y * sy, r * MeanScale, lw * MeanScale / 2);
        float reach = r + lw;
        Sdf(x - reach, y - reach, x + reach, y + reach, (u, v) => MathF.Abs(new Vector2(u - x, v - y).Length() - r) - lw, colour);
    }

    /// <summary>What of a disc lies left of the upright chord through the rim's point at angle <paramref name="a0"/>.</summary>
    public void FillLeftSegment(float x, float y, float r, float a0, Colour colour)
    {
        (x, y, r) = (x * sx, y * sy, r * MeanScale);
        float chord = MathF.Cos(a0) * r;
        Sdf(x - r, y - r, x + chord, y + r, (u, v) => MathF.Max(new Vector2(u - x, v - y).Length() - r, u - x - chord), colour);
    }

    public void FillRoundRect(float x, float y, float w, float h, float r, Colour colour)
    {
        var (middle, half) = Box(x, y, w, h);
        float corner = MathF.Min(r * MeanScale, MathF.Min(half.X, half.Y));
        SdfBox(middle, half, (u, v) =>
        {
            var q = Vector2.Abs(new Vector2(u, v) - middle) - half + new Vector2(corner);
            return MathF.Min(MathF.Max(q.X, q.Y), 0) + Vector2.Max(q, Vector2.Zero).Length() - corner;
        }, colour);
    }

    public void StrokeRect(float x, float y, float w, float h, float lw, Colour colour)
    {
        var (middle, half) = Box(x, y, w, h);
        float band = lw * MeanScale / 2;
        SdfBox(middle, half + new Vector2(band), (u, v) =>
        {
            var q = Vector2.Abs(new Vector2(u, v) - middle) - half;
            return MathF.Abs(MathF.Max(q.X, q.Y)) - band;
        }, colour);
    }

    /// <summary>A line through all points, with round ends and joins; one point is a dot.</summary>
    public void StrokeLine(IReadOnlyList<Vector2> points, float lw, Colour colour)
    {
        float half = lw * MeanScale / 2;
        Vector2[] line = [.. points.Select(point => point * new Vector2(sx, sy))];
        for (int i = 0; i < Math.Max(1, line.Length - 1) && line.Length > 0; i++)
        {
            int own = i;
            Vector2 a = line[i], b = line[Math.Min(i + 1, line.Length - 1)];
            Vector2 min = Vector2.Min(a, b) - new Vector2(half), max = Vector2.Max(a, b) + new Vector2(half);
            Sdf(min.X, min.Y, max.X, max.Y, (u, v) => ToLine(new(u, v), line, own, half), colour);
        }
    }

    /// <summary>The width of a text in drawing units.</summary>
    public static float Measure(string s, float size, int weight = 700) => Glyphs(s, weight).Sum(glyph => glyph.Advance) * size;

    /// <summary>One line of text. Characters that no font has are left out.</summary>
    /// <param name="align">"center" puts the middle of the text at <paramref name="x"/>, all else its start.</param>
    /// <param name="baseline">"middle" puts the middle of the capitals at <paramref name="y"/>, all else their feet.</param>
    /// <param name="maxWidth">A wider text is set narrower to fit, not smaller; 0 is no limit.</param>
    public void Text(string s, float x, float y, float size, Colour colour, int weight = 700, string align = "center",
        string baseline = "middle", float maxWidth = 0)
    {
        float width = Measure(s, size, weight);
        float squeeze = maxWidth > 0 && maxWidth < width ? maxWidth / width : 1;
        float pen = align == "center" ? x - width * squeeze / 2 : x;
        float capitals = Glyphs("H", weight).FirstOrDefault()?.Ink.YMax ?? 0.7f;
        float line = baseline == "middle" ? y + size * capitals / 2 : y;

        using var words = new SKPathBuilder();
        foreach (var glyph in Glyphs(s, weight))
        {
            using var outline = glyph.Outline(size);
            words.AddPath(outline, new SKMatrix(squeeze * sx, 0, pen * sx, 0, sy, line * sy, 0, 0, 1));
            pen += glyph.Advance * size * squeeze;
        }
        using var path = words.Detach();
        FillPath(path, colour);
    }

    /// <summary>The finished picture, which the caller owns.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Texture ToTexture(string name, int aniso = 4)
    {
        var texture = new Texture(W, H, TextureFormat.Srgb, mips: true)
        {
            Name = name,
            Wrap = TextureWrap.Clamp,
            Anisotropy = aniso,
            DropsPixels = true,
        };
        var unseen = Array.Exists(px, pixel => pixel.A <= 0) ? MeanInk() : default;
        var bytes = texture.Edit();
        for (int y = 0; y < H; y++)
        {
            int place = (H - 1 - y) * W * 4;
            foreach (var pixel in px.AsSpan(y * W, W))
            {
                var value = Vector4.Clamp(pixel.A > 0 ? pixel.Rgba : unseen, Vector4.Zero, Vector4.One) * 255 + new Vector4(0.5f);
                for (int channel = 0; channel < 4; channel++)
                    bytes[place + channel] = (byte)value[channel];
                place += 4;
            }
        }
        return texture;
    }

    /// <summary>Reads "#rrggbb" and "rgba(r, g, b, a)" with r, g and b to 255 and a to 1; all else is the fallback.</summary>
    public static Colour Css(string? s, Colour fallback)
    {
        if (RecipeBuilder.ParseHex(s, out var hex))
            return hex;
        if (s == null || !s.StartsWith("rgba(", StringComparison.Ordinal) || !s.EndsWith(')'))
            return fallback;
        float[] n = Array.ConvertAll(s[5..^1].Split(','), part =>
            float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out float value) ? value : float.NaN);
        if (n.Length != 4 || !Array.TrueForAll(n, float.IsFinite))
            return fallback;
        return Colour.From(Vector4.Clamp(new Vector4(n[0] / 255, n[1] / 255, n[2] / 255, n[3]), Vector4.Zero, Vector4.One));
    }

    static IEnumerable<Glyph> Glyphs(string s, int weight)
    {
        int style = weight > 599 ? Font.ExtraBold : Font.Regular;
        return s.EnumerateRunes().Select(rune => Fonts.Hand.Glyph(rune.Value, style)).OfType<Glyph>();
    }

    /// <summary>
    /// The colour of what was painted. Clear pixels carry it too, or their black would show as a dark rim wherever the card blends
    /// neighbours.
    /// </summary>
    Vector4 MeanInk()
    {
        Vector4 sum = default;
        foreach (var pixel in px)
            sum += new Vector4(pixel.Rgb * pixel.A, pixel.A);
        return sum.W > 0 ? new Vector4(sum.AsVector3() / sum.W, 0) : default;
    }

    void FillPath(SKPath path, Colour colour)
    {
        if (path.IsEmpty)
            return;
        var box = SKRectI.Intersect(SKRectI.Ceiling(path.Bounds, outwards: true), new SKRectI(0, 0, W, H));
        if (box.IsEmpty)
            return;
        using var bitmap = new SKBitmap(new SKImageInfo(box.Width, box.Height, SKColorType.Alpha8, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            using var paint = new SKPaint { IsAntialias = true };
            canvas.Clear();
            canvas.Translate(-box.Left, -box.Top);
            canvas.DrawPath(path, paint);
        }
        ReadOnlySpan<byte> coverage = bitmap.GetPixelSpan();
        for (int y = 0; y < box.Height; y++)
        {
            for (int x = 0; x < box.Width; x++)
                Blend(box.Left + x, box.Top + y, colour, coverage[y * bitmap.RowBytes + x] / 255f);
        }
    }

    /// <summary>
    /// How far a point is from one stretch of a line of this half width. Pixels that lie nearer to another stretch are left to that one, so
    /// that none is painted twice.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static float ToLine(Vector2 at, Vector2[] line, int own, float half)
    {
        float nearest = ToStretch(at, line[own], line[Math.Min(own + 1, line.Length - 1)]), d = MathF.Sqrt(nearest) - half;
        for (int j = 0; j < line.Length - 1 && d < 0.5f; j++)
        {
            float other = j == own ? nearest : ToStretch(at, line[j], line[j + 1]);
            if (other < nearest || (other == nearest && j < own))
                return 0.5f;
        }
        return d;
    }

    /// <summary>The square of the distance from a point to a stretch of a line.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static float ToStretch(Vector2 at, Vector2 a, Vector2 b)
    {
        var way = b - a;
        float length = way.LengthSquared();
        float t = length > 0 ? Maths.Clamp01(Vector2.Dot(at - a, way) / length) : 0;
        return Vector2.DistanceSquared(at, a + t * way);
    }

    (Vector2 Middle, Vector2 Half) Box(float x, float y, float w, float h) =>
        (new Vector2((x + w / 2) * sx, (y + h / 2) * sy), Vector2.Abs(new Vector2(w * sx, h * sy) / 2));

    void SdfBox(Vector2 middle, Vector2 half, Func<float, float, float> dist, Colour colour) =>
        Sdf(middle.X - half.X, middle.Y - half.Y, middle.X + half.X, middle.Y + half.Y, dist, colour);
}
