/*
 * Puts colours into the canvas's pixels, for rectangles and pictures here and for paths elsewhere
 * in the class. A drawing method cuts its box to the clip with Range, finds a colour and a
 * coverage for each pixel, and passes both to Blend, which applies globalAlpha and the operator
 * op; ClearRect alone empties pixels without Blend. Each then reports its range through Drawn. Ink
 * holds the fill paint for one operation, and Texel, Mean and Bilinear read source pictures. The
 * blending formulas take colours as premultiplied by their alpha.
 */
using System.Runtime.CompilerServices;

namespace Velmora.Look;

// How a colour goes into a pixel, and the rectangles and pictures, which need no path.
public sealed partial class Canvas2D
{
    /// <summary>Edges that cut a pixel cover it in part. Sizes may be negative.</summary>
    public void FillRect(float x, float y, float w, float h)
    {
        // Turned round so that x and y are the lower edges, which Range and Cover rely on: x 5
        // with w -2 becomes x 3 with w 2.
        if (w < 0)
            (x, w) = (x + w, -w);
        if (h < 0)
            (y, h) = (y + h, -h);
        var range = Range(x, y, x + w, y + h);
        var ink = new Ink(fillStyle);
        if (!Keeps(ink))
        {
            // With whole edges each pixel in the range is covered in full, so Flood can skip the
            // coverage sums.
            bool wholePixels = float.IsInteger(x) && float.IsInteger(y) && float.IsInteger(w) && float.IsInteger(h);
            if (wholePixels && fillStyle is SolidPaint solid && !OldDraw)
                Flood(range, solid.pm);
            else
                Cover(range, new Vector2(x, y), new Vector2(x + w, y + h), ink);
        }
        Drawn(range);
    }

    /// <summary>Empties every pixel that the rectangle touches, whatever the drawing state.</summary>
    public void ClearRect(float x, float y, float w, float h)
    {
        // A negative size clears nothing here, unlike in FillRect, where it is turned round. Range
        // still keeps to the clip.
        var range = w < 0 || h < 0 ? default : Range(x, y, x + w, y + h);
        img.Clear(range);
        Drawn(range);
    }

    public void DrawImage(CanvasImage src, float dx, float dy) => DrawImage(src, dx, dy, src.W, src.H);

    /// <summary>Averaged where it shrinks, blended where it grows. Every pixel that the rectangle touches is covered in full.</summary>
    public void DrawImage(CanvasImage src, float dx, float dy, float dw, float dh)
    {
        // An empty range for a size of zero or less also keeps the divisions by dw and dh below
        // from mattering, as no pixel is visited.
        var range = dw <= 0 || dh <= 0 ? default : Range(dx, dy, dx + dw, dy + dh);
        // Source and target pixels then match one to one, so the same x and y index the source
        // without any filter.
        bool inPlace = op is Comp.SourceOver or Comp.Copy && dx == 0 && dy == 0 && dw == src.W && dh == src.H && !OldDraw;
        // Source pixels for each target pixel: 8 drawn 4 wide gives 2, and 2 drawn 4 wide gives
        // 0.5.
        float sx = src.W / dw, sy = src.H / dh;
        // One shrinking axis is enough to choose Mean, even if the other grows.
        bool shrinks = MathF.Max(sx, sy) > 1.01f;
        bool sameSize = MathF.Abs(sx - 1) < 0.01f && MathF.Abs(sy - 1) < 0.01f;
        ReadOnlySpan<Vector4> source = src.Pixels;
        for (int y = range.Y; y < range.YMax; y++)
        {
            var row = img.Row(y);
            float v = sy * (y - dy);
            for (int x = range.X; x < range.XMax; x++)
            {
                float u = sx * (x - dx);
                // Bilinear counts from pixel centres, hence the halves. With 2 pixels drawn 4 wide
                // from 0, target pixel 1 reads 0.5 * 1.5 - 0.5 = 0.25: three quarters of source
                // pixel 0 and one quarter of pixel 1.
                var colour = inPlace ? source[x + y * src.W]
                    : shrinks ? Mean(src, u, v, sx, sy)
                    : sameSize ? Texel(src, Floor(u + sx * 0.5f), Floor(v + sy * 0.5f))
                    : Bilinear(src, sx * (x + 0.5f - dx) - 0.5f, sy * (y + 0.5f - dy) - 0.5f);
                Blend(ref row[x], colour, 1);
            }
        }
        Drawn(range);
    }

    void Flood(RectInt range, Vector4 colour)
    {
        for (int y = range.Y; y < range.YMax && range.Width > 0; y++)
        {
            foreach (ref var pixel in img.Row(y).Slice(range.X, range.Width))
                Blend(ref pixel, colour, 1);
        }
    }

    void Cover(RectInt range, Vector2 min, Vector2 max, in Ink ink)
    {
        for (int y = range.Y; y < range.YMax; y++)
        {
            // The part of this row's height that lies in the rectangle; times the width part
            // below, it gives the covered area. A corner pixel half covered both ways gets 0.25.
            float down = MathF.Min(max.Y, y + 1) - MathF.Max(min.Y, y);
            if (down <= 0)
                continue;
            var row = img.Row(y);
            for (int x = range.X; x < range.XMax; x++)
            {
                float across = float.MinNative(max.X, x + 1) - float.MaxNative(min.X, x);
                if (across > 0)
                    Blend(ref row[x], ink.At(x, y), down * across);
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void Blend(ref Vector4 pixel, Vector4 colour, float coverage)
    {
        // No weight means no change under any operator, Copy included.
        float k = globalAlpha * coverage;
        if (k <= 0)
            return;
        Vector4 s = colour * k, d = pixel;
        // Where an operator could remove what is there, k limits it to the covered share: Copy at
        // k 0.5 keeps half of the old pixel, and DestinationIn with a clear colour does too.
        pixel = op switch
        {
            Comp.DestinationOut => d * (1 - s.W),
            Comp.DestinationIn => d * (1 - k + s.W),
            Comp.DestinationOver => d + s * (1 - d.W),
            Comp.Copy => s + d * (1 - k),
            Comp.SourceAtop => (s * d.W + d * (1 - s.W)) with { W = d.W },
            Comp.SourceIn => s * d.W + d * (1 - k),
            _ => s + d * (1 - s.W),
        };
    }

    /// <summary>
    /// A clear ink leaves s at zero, and both operators then give back d, so the pixel loop can be
    /// skipped. Copy and DestinationIn must not be added, since a clear ink erases with them.
    /// </summary>
    bool Keeps(in Ink ink) => ink.IsClear && op is Comp.SourceOver or Comp.DestinationOut;

    /// <summary>The pixels inside the clip that a box touches.</summary>
    RectInt Range(float left, float top, float right, float bottom) => RectInt.FromEdges(
        Math.Max(Floor(left), Clip.XMin), Math.Max(Floor(top), Clip.YMin),
        Math.Min(Ceiling(right), Clip.XMax), Math.Min(Ceiling(bottom), Clip.YMax)) is { IsEmpty: false } range ? range : default;

    void Drawn(RectInt range)
    {
        Touch(range.X, range.Y, range.XMax, range.YMax);
        changed = true;
    }

    /// <summary>
    /// Coordinates beyond the picture repeat its border pixel; Bilinear counts on this at the
    /// edges.
    /// </summary>
    static Vector4 Texel(CanvasImage image, int x, int y) =>
        image.Pixels[Math.Clamp(x, 0, image.W - 1) + Math.Clamp(y, 0, image.H - 1) * image.W];

    static Vector4 Mean(CanvasImage image, float u, float v, float width, float height)
    {
        // Whole pixels count, without weights for cut ones: u 0.5 and width 1.5 average pixels 0
        // and 1. At least one column is kept, so the division below can't be by zero.
        int left = Math.Clamp(Floor(u), 0, image.W - 1), right = Math.Clamp(Ceiling(u + width), left + 1, image.W);
        int top = Math.Clamp(Floor(v), 0, image.H - 1), bottom = Math.Clamp(Ceiling(v + height), top + 1, image.H);
        Vector4 sum = default;
        for (int y = top; y < bottom; y++)
        {
            foreach (var pixel in image.Row(y)[left..right])
                sum += pixel;
        }
        return sum / ((right - left) * (bottom - top));
    }

    static Vector4 Bilinear(CanvasImage image, float x, float y)
    {
        int left = Floor(x), top = Floor(y);
        Vector4 a = Texel(image, left, top), b = Texel(image, left + 1, top);
        Vector4 c = Texel(image, left, top + 1), d = Texel(image, left + 1, top + 1);
        Vector4 upper = a + (x - left) * (b - a), lower = c + (x - left) * (d - c);
        return upper + (y - top) * (lower - upper);
    }

    /// <summary>A paint for the length of one operation: a solid one is read once.</summary>
    readonly struct Ink
    {
        readonly CanvasPaint? varying;
        readonly Vector4 solid;

        public Ink(CanvasPaint paint)
        {
            if (paint is SolidPaint plain && !OldPaths)
                solid = plain.pm;
            else
                varying = paint;
        }

        /// <summary>
        /// A varying paint doesn't count as clear, even if it yields nothing but transparent
        /// colours.
        /// </summary>
        public bool IsClear => varying == null && solid == Vector4.Zero;

        /// <summary>
        /// Varying paints are sampled at the pixel's centre.
        /// </summary>
        public Vector4 At(int x, int y) => varying?.At(x + 0.5f, y + 0.5f) ?? solid;
    }
}
