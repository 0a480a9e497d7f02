using System.Runtime.CompilerServices;

namespace Velmora.UIKit;

// Weight, outline and shadow. All texts share one material; these are plain values of each draw.
public static partial class TextKit
{
    /// <summary>A stroke in the text's own colour that is this wide means "bold".</summary>
    public const float ThemeStrokeMin = 0.4f, ThemeStrokeMax = 0.7f;

    sealed record StrokeSize(float px);

    static readonly ConditionalWeakTable<Label, StrokeSize> ownStrokes = [];

    /// <summary>The stage units that one unit of the distance field spans: the unit of dilations and shadow offsets.</summary>
    public static float FieldUnit(Label t) => t.Style.Em * GlyphAtlas.Reach / GlyphAtlas.TexelsPerEm;

    public static float Dilate(Label t, float px) => 2 * px / FieldUnit(t);

    /// <summary>Only the hand-lettered face is thickened: the dense letters of other scripts would clog.</summary>
    public static float DilateOn(Label t, float px) => t.Font == Hand ? Dilate(t, px) : 0;

    public static Colour ShadowOf(Label t) => t.Shadow?.Colour ?? Colour.Clear;

    /// <summary>In field units, y up.</summary>
    public static Vector2 OffsetOf(Label t) => (t.Shadow?.Offset ?? default) / FieldUnit(t);

    /// <summary>Sets dilation and shadow at once; the offset is held to one field unit each way.</summary>
    public static void Look(Label t, float dilate, Colour shadow, Vector2 offset)
    {
        SetDilation(t, dilate);
        t.Shadow = shadow.A > 0 ? new DropShadow(shadow, Vector2.Clamp(offset, -Vector2.One, Vector2.One) * FieldUnit(t)) : null;
    }

    /// <summary>In the text's own colour a stroke makes it heavier; in another it is a real outline.</summary>
    public static void Stroke(Label t, Colour col, float px)
    {
        NoStroke(t);
        if (!(Maths.Alike(col.R, t.Colour.R) && Maths.Alike(col.G, t.Colour.G) && Maths.Alike(col.B, t.Colour.B)))
        {
            t.Outline = new Rim(col, px);
        }
        else if (px is >= ThemeStrokeMin and <= ThemeStrokeMax)
        {
            t.Weight = LabelWeight;
        }
        else
        {
            ownStrokes.Add(t, new StrokeSize(px));
            SetDilation(t, DilateOn(t, px));
        }
    }

    public static void NoStroke(Label t)
    {
        t.Weight = RowWeight;
        ownStrokes.Remove(t);
        NoOutline(t);
        SetDilation(t, 0);
    }

    /// <summary>The offset is in stage units, y down.</summary>
    public static void Shadow(Label t, Colour col, float dx, float dy) =>
        Look(t, Dilate(t, t.Thickening), col, new Vector2(dx, -dy) / FieldUnit(t));

    public static void NoShadow(Label t) => t.Shadow = null;

    /// <summary>The text's outline; it gets one if it has none.</summary>
    public static Rim Outline(Label t) => t.Outline ??= new Rim(Colour.Black, 1);

    public static void NoOutline(Label t) => t.Outline = null;

    static void SetDilation(Label t, float dilate) => t.Thickening = MathF.Max(dilate, 0) * FieldUnit(t) / 2;
}
