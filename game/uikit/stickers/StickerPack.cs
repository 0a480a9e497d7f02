using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>
/// Ten stickers of one theme, drawn in one hand. Each is drawn round the origin, y down, and keeps within 43 units of it; the white edge
/// is added round whatever it has drawn.
/// </summary>
abstract class StickerPack
{
    protected const string White = "#FFFFFF", Cream = "#FFF6E2", Blush = "#F2708A";

    const int Pixels = 256;
    const float Units = 100;

    public static readonly StickerPack[] All =
        [new ChatStickers(), new GadgetStickers(), new KidStickers(), new AnimalStickers(), new BadgeStickers(), new ComicStickers()];

    public abstract string Key { get; }

    public IEnumerable<StyleArt.Sticker> Stickers =>
        Designs.Select((design, i) => new StyleArt.Sticker($"{Key}_{design.Id}", Key, design.Name, () => DieCut(i)));

    protected abstract Design[] Designs { get; }

    /// <summary>The colour of eyes, mouths and other plain lines.</summary>
    protected abstract string Ink { get; }

    /// <summary>What is being drawn on.</summary>
    protected Easel Easel { get; private set; }

    /// <summary>A star round the origin, its first point up; with <paramref name="ragged"/> its points differ in length.</summary>
    public static string Burst(int points, float inner, float outer, float ragged = 0) => Outline(2 * points, (i, turn) =>
        (i % 2 == 1 ? inner : outer * (1 - ragged * (i * 7 % 5) / 4)) * new Vector2(MathF.Sin(turn), -MathF.Cos(turn)));

    /// <summary>The first sticker, without its edge, stands for the pack.</summary>
    public void PaintCover(Easel easel) => Paint(0, easel);

    protected static string Oval(float x, float y, float rx, float ry) =>
        FormattableString.Invariant($"M{x - rx} {y} a{rx} {ry} 0 1 0 {2 * rx} 0 a{rx} {ry} 0 1 0 {-2 * rx} 0 Z");

    protected static string Heart(float x, float y, float r) => FormattableString.Invariant(
        $"M{x} {y + r} c{-0.5f * r} {-0.35f * r} {-r} {-0.75f * r} {-r} {-1.25f * r} ")
        + FormattableString.Invariant($"c0 {-0.7f * r} {0.8f * r} {-0.8f * r} {r} {-0.25f * r} ")
        + FormattableString.Invariant(
            $"c{0.2f * r} {-0.55f * r} {r} {-0.45f * r} {r} {0.25f * r} c0 {0.5f * r} {-0.5f * r} {0.9f * r} {-r} {1.25f * r} Z");

    /// <summary>A drop with its point up; x and y are the middle of its round end.</summary>
    protected static string Drop(float x, float y, float r) => FormattableString.Invariant(
        $"M{x} {y - 2.1f * r} q{r} {1.4f * r} {r} {2.1f * r} a{r} {r} 0 0 1 {-2 * r} 0 q0 {-0.7f * r} {r} {-2.1f * r} Z");

    /// <summary>An oval round the origin with a scalloped edge, as of a cloud or a rosette.</summary>
    protected static string Scallops(int count, float rx, float ry)
    {
        string bulge = FormattableString.Invariant($" A{1.75f * (rx + ry) / count} {1.75f * (rx + ry) / count} 0 0 1 ");
        return "M" + string.Join(bulge, Enumerable.Range(0, count + 1).Select(i => MathF.Tau * i / count)
            .Select(turn => FormattableString.Invariant($"{rx * MathF.Sin(turn):0.##} {-ry * MathF.Cos(turn):0.##}"))) + " Z";
    }

    /// <summary>One outline round several shapes.</summary>
    protected static string Joined(params string[] shapes) => shapes.Aggregate((all, next) =>
    {
        using SKPath one = SKPath.ParseSvgPathData(all), other = SKPath.ParseSvgPathData(next), both = one.Op(other, SKPathOp.Union);
        using var wound = both.ToWinding();
        return wound.ToSvgPathData();
    });

    /// <summary>The colour, darker (below 0) or lighter by a share.</summary>
    protected static string Toned(string hex, float by)
    {
        var (hue, saturation, value) = Colour.Parse(hex).ToHsv();
        return by < 0
            ? Colour.FromHsv(hue, MathF.Min(1, saturation * (1 - 0.7f * by)), value * (1 + by)).ToString()
            : Colour.Lerp(Colour.Parse(hex), Colour.White, by).ToString();
    }

    /// <summary>A shape in the pack's own manner.</summary>
    protected abstract void Shape(SKPath shape, string hex);

    protected void Shape(string svg, string hex)
    {
        using var shape = SKPath.ParseSvgPathData(svg);
        Shape(shape, hex);
    }

    protected virtual void Line(string svg, float width = 2.6f, string? hex = null) => Easel.Strokes(svg, hex ?? Ink, 1, width);

    /// <summary>Plain colour, whatever the pack's manner.</summary>
    protected void Flat(string svg, string? hex = null, float alpha = 1) => Easel.Patch(svg, hex ?? Ink, alpha);

    /// <summary>Draws something, and again mirrored about the middle.</summary>
    protected void Both(Action draw)
    {
        draw();
        using (new SKAutoCanvasRestore(Easel.Canvas))
        {
            Easel.Canvas.Scale(-1, 1);
            draw();
        }
    }

    protected void At(float x, float y, float scale, float degrees, Action draw)
    {
        using (Easel.At(x, y, scale, degrees))
            draw();
    }

    protected void Within(string svg, Action draw)
    {
        using var shape = SKPath.ParseSvgPathData(svg);
        using (Easel.Inside(shape))
            draw();
    }

    /// <summary>Two eyes at x and -x, each with a glint at its upper left.</summary>
    protected void Eyes(float x, float y, float r)
    {
        Eye(-x, y, r);
        Eye(x, y, r);
    }

    protected void Eye(float x, float y, float r)
    {
        Flat(Oval(x, y, r, 1.15f * r));
        Flat(Sketch.Disc(x - 0.3f * r, y - 0.4f * r, 0.36f * r), White);
    }

    protected void Cheeks(float x, float y, float r) => Both(() => Flat(Oval(x, y, r, 0.68f * r), Blush, 0.55f));

    /// <summary>The outline of a word that is centred on the origin and no wider than given. The caller disposes it.</summary>
    protected static SKPath Lettering(string word, float size, float widest)
    {
        using var builder = new SKPathBuilder();
        float x = 0f;
        foreach (var glyph in word.Select(letter => Fonts.Hand.Glyph(letter, Font.ExtraBold)).OfType<Glyph>())
        {
            using var outline = glyph.Outline(size);
            builder.AddPath(outline, x, 0);
            x += glyph.Advance * size;
        }
        var letters = builder.Detach();
        var box = letters.TightBounds;
        var narrowed = SKMatrix.CreateScale(MathF.Min(1, widest / MathF.Max(box.Width, 1)), 1);
        letters.Transform(SKMatrix.CreateTranslation(-box.MidX, -box.MidY).PostConcat(narrowed));
        return letters;
    }

    protected void Word(string word, float x, float y, float size, string? hex = null, float widest = 70)
    {
        using var letters = Lettering(word, size, widest);
        Easel.Fill(letters, hex ?? Ink, 1, x, y);
    }

    static string Outline(int corners, Func<int, float, Vector2> corner) => "M" + string.Join(" L", Enumerable.Range(0, corners)
        .Select(i => corner(i, MathF.Tau * i / corners)).Select(at => FormattableString.Invariant($"{at.X:0.##} {at.Y:0.##}"))) + " Z";

    /// <summary>Paints what it is given in one colour, wherever that is more opaque than <paramref name="from"/>.</summary>
    static SKPaint Silhouette(SKColorF colour, float from)
    {
        const float Sharpness = 9;
        using var filter = SKColorFilter.CreateColorMatrix(
            [0, 0, 0, 0, colour.Red, 0, 0, 0, 0, colour.Green, 0, 0, 0, 0, colour.Blue, 0, 0, 0, Sharpness, -Sharpness * from]);
        return new SKPaint { ColorFilter = filter };
    }

    static SKImage Sheet(Action<SKCanvas> paint)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Pixels, Pixels));
        paint(surface.Canvas);
        return surface.Snapshot();
    }

    /// <summary>On a copy of the pack, since several may be painted at once.</summary>
    void Paint(int design, Easel easel)
    {
        var painter = (StickerPack)MemberwiseClone();
        painter.Easel = easel;
        painter.Designs[design].Draw();
    }

    /// <summary>A cutter can't follow every notch, so the edge is the drawing made fatter and then rounded off.</summary>
    Sprite DieCut(int design)
    {
        const int Copies = 8;
        const float Fatter = 6.5f, Rounding = 4.5f;
        using var art = Sheet(canvas =>
        {
            canvas.Translate(Pixels / 2, Pixels / 2);
            canvas.Scale(Pixels / Units);
            Paint(design, new Easel(canvas));
        });
        using var halo = Sheet(canvas =>
        {
            using var blur = SKImageFilter.CreateBlur(Rounding, Rounding);
            using var soft = new SKPaint { ImageFilter = blur };
            canvas.SaveLayer(soft);
            foreach (var (sin, cos) in Enumerable.Range(0, Copies).Select(i => MathF.SinCos(MathF.Tau * i / Copies)))
                Put(canvas, art, null, Vector2.Round(Fatter * new Vector2(cos, sin)));
            canvas.Restore();
        });
        var picture = Texture.Paint(Pixels, Pixels, canvas =>
        {
            using SKPaint cut = Silhouette(Easel.Tone("#D8CCB8"), 0.12f), vinyl = Silhouette(Easel.Tone("#FFFEFA"), 0.22f);
            Put(canvas, halo, cut);
            Put(canvas, halo, vinyl);
            Put(canvas, art, null);
        }, mips: true);
        (picture.Name, picture.Filter) = ($"sticker {Key}_{Designs[design].Id}", TextureFilter.Trilinear);
        return new Sprite(picture);

        static void Put(SKCanvas canvas, SKImage image, SKPaint? paint, Vector2 at = default) =>
            canvas.DrawImage(image, at.X, at.Y, SKSamplingOptions.Default, paint);
    }

    protected sealed record Design(string Id, string Name, Action Draw);
}
