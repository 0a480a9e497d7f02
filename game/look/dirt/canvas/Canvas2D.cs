namespace Velmora.Look;

/// <summary>
/// A canvas that the processor draws on, in the manner of the web's: origin top left, y down, angles in radians and clockwise. It
/// notes what changed, so that its owner sends only that to a texture. One thread at a time; it calls nothing of the engine's.
/// </summary>
public sealed partial class Canvas2D
{
    public const int TILE = 16;

    public readonly CanvasImage img;
    public float globalAlpha = 1;
    public Comp op;
    public CanvasPaint fillStyle = new SolidPaint(Colour.Black);
    public CanvasPaint strokeStyle = new SolidPaint(Colour.Black);
    public float lineWidth = 1;
    public bool roundCap;

    /// <summary>Set by everything that draws; only the owner clears it.</summary>
    public bool changed;

    readonly Stack<(float, Comp, CanvasPaint, CanvasPaint, float, bool, RectInt)> saved = [];
    int dx0 = int.MaxValue, dy0 = int.MaxValue, dx1 = int.MinValue, dy1 = int.MinValue;
    bool[]? tiles;
    bool anyTile;
    int tilesX, tilesY;

    static Canvas2D()
    {
        ReadSwitches();
        App.Starting += ReadSwitches;

        static void ReadSwitches() => (OldPaths, OldDraw) = (Switches.Has("-oldcanvas"), Switches.Has("-oldstamp"));
    }

    public Canvas2D(int w, int h) : this(new CanvasImage(w, h)) { }

    public Canvas2D(CanvasImage into)
    {
        img = into;
        Clip = new RectInt(0, 0, W, H);
    }

    /// <summary>Fresh lists and buffers for every path, and no shortcut for clear paint. The pixels are the same.</summary>
    public static bool OldPaths { get; set; }

    /// <summary>No shortcuts for whole pixels. The pixels are the same.</summary>
    public static bool OldDraw { get; set; }

    public int W => img.W;
    public int H => img.H;
    public float[] Px => img.px;

    /// <summary>Nothing is drawn outside it. It must lie inside the image.</summary>
    public RectInt Clip { get; set; }

    /// <summary>The bounds of all that changed since <see cref="ResetDirty"/>.</summary>
    public RectInt Dirty => dx0 < dx1 && dy0 < dy1 ? RectInt.FromEdges(dx0, dy0, dx1, dy1) : default;

    /// <summary>Keeps the drawing state; the path and what has changed are no part of it.</summary>
    public void Save() => saved.Push((globalAlpha, op, fillStyle, strokeStyle, lineWidth, roundCap, Clip));

    public void Restore()
    {
        if (saved.TryPop(out var state))
            (globalAlpha, op, fillStyle, strokeStyle, lineWidth, roundCap, Clip) = state;
    }

    /// <summary>Narrows the clip.</summary>
    public void ClipRect(float x, float y, float w, float h) => Clip = RectInt.FromEdges(
        Math.Max(Maths.RoundEven(x), Clip.XMin), Math.Max(Maths.RoundEven(y), Clip.YMin),
        Math.Min(Maths.RoundEven(x + w), Clip.XMax), Math.Min(Maths.RoundEven(y + h), Clip.YMax));

    public void Fill(Colour c) => fillStyle = new SolidPaint(c);

    public void Stroke(Colour c) => strokeStyle = new SolidPaint(c);

    /// <summary>Notes a change; for owners who write pixels themselves. The far edges are outside.</summary>
    public void Touch(int x0, int y0, int x1, int y1)
    {
        if (x0 >= x1 || y0 >= y1)
            return;
        (dx0, dy0, dx1, dy1) = (Math.Min(dx0, x0), Math.Min(dy0, y0), Math.Max(dx1, x1), Math.Max(dy1, y1));
        if (tiles == null)
        {
            (tilesX, tilesY) = ((W + TILE - 1) / TILE, (H + TILE - 1) / TILE);
            tiles = new bool[tilesX * tilesY];
        }
        for (int row = Math.Max(y0, 0) / TILE; row <= (Math.Min(H, y1) - 1) / TILE; row++)
        {
            for (int column = Math.Max(x0, 0) / TILE; column <= (Math.Min(W, x1) - 1) / TILE; column++)
                tiles[row * tilesX + column] = true;
        }
        anyTile = true;
    }

    public void TouchAll() => Touch(0, 0, W, H);

    public void ResetDirty()
    {
        (dx0, dy0, dx1, dy1) = (int.MaxValue, int.MaxValue, int.MinValue, int.MinValue);
        if (anyTile)
            Array.Clear(tiles!);
        anyTile = false;
    }

    /// <summary>Rectangles that cover the changed tiles. Runs of one width that lie under one another come as one.</summary>
    public void DirtyRects(List<RectInt> into)
    {
        into.Clear();
        if (!anyTile)
            return;
        for (int row = 0; row < tilesY; row++)
        {
            for (int column = 0; column < tilesX; column++)
            {
                int first = column;
                while (column < tilesX && tiles![row * tilesX + column])
                    column++;
                if (column > first)
                    AddRun(into, RectInt.FromEdges(first * TILE, row * TILE, Math.Min(W, column * TILE), Math.Min(H, (row + 1) * TILE)));
            }
        }
    }

    public void ToColors(Span<Colour32> into, bool flipY, bool premultiplied) =>
        ToColors(into, new RectInt(0, 0, W, H), flipY, premultiplied);

    /// <summary>Writes a rectangle of the image, as bytes, to its place in a picture of the image's size.</summary>
    public void ToColors(Span<Colour32> into, RectInt rect, bool flipY, bool premultiplied)
    {
        bool channelByChannel = OldDraw;
        for (int y = rect.YMin; y < rect.YMax; y++)
        {
            ReadOnlySpan<Vector4> row = img.Row(y);
            var target = into.Slice(W * (flipY ? H - 1 - y : y), W);
            for (int x = rect.XMin; x < rect.XMax; x++)
            {
                var pixel = row[x];
                if (!premultiplied && pixel.W > 0.00001f)
                    pixel = new Vector4(pixel.AsVector3() / pixel.W, pixel.W);
                target[x] = channelByChannel
                    ? new Colour32(Colour.ToByte(pixel.X), Colour.ToByte(pixel.Y), Colour.ToByte(pixel.Z), Colour.ToByte(pixel.W))
                    : Bytes(pixel);
            }
        }
    }

    static Colour32 Bytes(Vector4 pixel)
    {
        var whole = Vector4.Round(Vector4.ClampNative(pixel, Vector4.Zero, Vector4.One) * 255);
        return new Colour32((byte)whole.X, (byte)whole.Y, (byte)whole.Z, (byte)whole.W);
    }

    static void AddRun(List<RectInt> rects, RectInt run)
    {
        for (int i = 0; i < rects.Count; i++)
        {
            var above = rects[i];
            if (above.X != run.X || above.Width != run.Width || above.YMax != run.Y)
                continue;
            rects[i] = above with { Height = above.Height + run.Height };
            return;
        }
        rects.Add(run);
    }
}
