using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The measures of one size of thick button, and the painting of its three layers.</summary>
/// <param name="Side">How far the side shows below the cap.</param>
/// <param name="Gleam">The height of the white strip along the face's upper edge.</param>
/// <param name="WordSize">The CSS size of its caption.</param>
public sealed record ButtonShape(float Height, float Corner, float Side, float Rim, float Gleam, float WordSize)
{
    public static readonly ButtonShape Large = new(Height: 58, Corner: 14, Side: 6, Rim: 4, Gleam: 3, WordSize: 27);
    public static readonly ButtonShape Small = new(Height: 40, Corner: 12, Side: 4, Rim: 2.6f, Gleam: 2, WordSize: 19);
    public static readonly ButtonShape Round = new(Height: 37, Corner: 18.5f, Side: 4, Rim: 2.6f, Gleam: 2, WordSize: 19);

    const string ShadowTone = "#281405";

    [Lasts(As.Cache)] static readonly Dictionary<(ButtonShape, ButtonTones), ButtonLayers> layers = [];

    /// <summary>The room that the shadow needs around the cap.</summary>
    public float Margin => IsLarge ? 22 : 14;

    bool IsLarge => Height >= Large.Height;

    /// <summary>The layers of a button that moves.</summary>
    public ButtonLayers Layers(ButtonTones tones)
    {
        if (layers.TryGetValue((this, tones), out var known))
            return known;
        return layers[(this, tones)] = new ButtonLayers(
            new Piece(Margin, Margin + Corner, PaintShadow),
            new Piece(Margin, Margin + Corner, (easel, box) => PaintSide(easel, box, tones)),
            new Piece(1, 1 + Corner, (easel, box) => PaintCap(easel, box, tones)));
    }

    /// <summary>The button at rest, as one picture.</summary>
    public Piece Whole(ButtonTones tones) => new(Margin, Margin + Corner + 2, (easel, box) =>
    {
        PaintShadow(easel, box);
        PaintSide(easel, box, tones);
        PaintCap(easel, box, tones);
    });

    void PaintShadow(Easel easel, SKRect box)
    {
        using var outline = Cutouts.Rounded(box, Corner);
        if (IsLarge)
            easel.Shadow(outline, ShadowTone, 0.3f, blur: 12, 0, Side + 4);
        else
            easel.Shadow(outline, ShadowTone, 0.22f, blur: 6, 0, Side + 3);
    }

    void PaintSide(Easel easel, SKRect box, ButtonTones tones)
    {
        using var outline = Cutouts.Rounded(box, Corner);
        easel.Shadow(outline, ShadowTone, 0.3f, blur: 2.4f, 0.4f, Side + 1);
        easel.Fill(outline, tones.Side, 1, 0, Side);
    }

    void PaintCap(Easel easel, SKRect box, ButtonTones tones)
    {
        using var rim = Cutouts.Rounded(box, Corner);
        var inner = Cutouts.Inset(box, Rim);
        using var face = Cutouts.Rounded(inner, Corner - Rim);
        // Without an edge the cream rim would melt into a paper card.
        easel.Line(rim, "#B89A6C", 0.55f, width: 1.2f);
        easel.Gradient(rim, ["#FFFBF0", "#F6E8CC"]);
        easel.Gradient(face, [tones.Top, tones.Face], stops: [0, 0.6f]);
        easel.Fibre(face, 0.55f);

        inner.Offset(0, Gleam);
        using var lowered = Cutouts.Rounded(inner, Corner - Rim);
        using var gleam = face.Op(lowered, SKPathOp.Difference);
        easel.Fill(gleam, "#FFFFFF", 0.34f);
    }
}

/// <summary>From back to front: the soft shadow, the side that stays where it is, and the cap that sinks.</summary>
public sealed record ButtonLayers(Piece Shadow, Piece Side, Piece Cap);
