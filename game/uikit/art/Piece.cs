using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>A painted piece of the interface. Its sizes are always those of its face; the shadow lies in a margin around that.</summary>
/// <param name="kept">The units at each edge, margin included, that must not be stretched.</param>
/// <param name="paint">Paints the piece with its face in the given box.</param>
public sealed class Piece(float margin, float kept, Action<Easel, SKRect> paint)
{
    /// <summary>The stretchable middle of <see cref="Stretchy"/>.</summary>
    const float MiddleWidth = 160, MiddleHeight = 8;

    [Lasts(As.Cache)] readonly Dictionary<(float, float), Sprite> cuts = [];
    [Lasts(As.Cache)] readonly Dictionary<(float, float), Task<Sprite>> begun = [];

    public float Margin => margin;

    /// <summary>The piece for any size, to be drawn sliced.</summary>
    public Sprite Stretchy => Cut(2 * (kept - margin) + MiddleWidth, 2 * (kept - margin) + MiddleHeight);

    /// <summary>The piece painted for a face of this size, margin around it. The picture is kept.</summary>
    public Sprite Cut(float w, float h)
    {
        (w, h) = (MathF.Round(w), MathF.Round(h));
        if (cuts.GetValueOrDefault((w, h)) is { Alive: true } known)
            return known;
        bool isBegun = begun.Remove((w, h), out var painting);
        return cuts[(w, h)] = isBegun && painting!.GetAwaiter().GetResult() is { Alive: true } ready ? ready : Painted(w, h);
    }

    /// <summary>Lets a worker paint what will soon be cut.</summary>
    public void CutAhead(float w, float h)
    {
        (w, h) = (MathF.Round(w), MathF.Round(h));
        if (cuts.GetValueOrDefault((w, h)) is not { Alive: true } && !begun.ContainsKey((w, h)))
            begun[(w, h)] = Task.Run(() => Painted(w, h));
    }

    /// <summary>Paints it into a larger picture.</summary>
    public void Paint(Easel easel, SKRect face) => paint(easel, face);

    /// <summary>A rectangle for the face, painted at this very size so that edge and fibre are not stretched.</summary>
    public CanvasRect Put(string name, CanvasPart parent, float x, float y, float w, float h, Colour? tint = null) =>
        Put(Cut(w, h), UiKit.Place(UiKit.NewRect(name, parent), x, y, w, h), tint);

    /// <summary>The same for a piece whose size follows its words: one picture serves all sizes.</summary>
    public CanvasRect PutStretchy(string name, CanvasPart parent, float x, float y, float w, float h, Colour? tint = null) =>
        Put(Stretchy, UiKit.Place(UiKit.NewRect(name, parent), x, y, w, h), tint);

    Sprite Painted(float w, float h)
    {
        var size = new Vector2(w + 2 * margin, h + 2 * margin);
        var edge = Vector2.Min(new Vector2(kept), size / 2 - Vector2.One);
        return Sprite.Paint(
            size.X, size.Y, canvas => paint(new Easel(canvas), SKRect.Create(margin, margin, w, h)),
            new Border(edge.X, edge.Y, edge.X, edge.Y), Easel.PixelsPerUnit);
    }

    CanvasRect Put(Sprite sprite, CanvasRect face, Colour? tint)
    {
        var art = UiKit.Rect("art", face, tint ?? Colour.White, 0, 0, 0, 0, sprite);
        UiKit.Fill(art, -margin, -margin, -margin, -margin);
        return face;
    }
}
