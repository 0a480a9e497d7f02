/*
 * Paints the lessons' signs and the hint button's magnifier, and lists them in Paths with
 * functions that paint on demand. Lens joins two helpers, Handle and then Glass, both drawn round
 * the middle of the glass, so that the rim covers the handle's upper end. The skins differ in
 * nothing but the rim's three tones and the handle's colour, which come from Lenses. The public
 * measures tie the picture to the button's box, so a change to them moves the drawing as well.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The painted signs of the lessons, and the hint button's magnifier in each of its skins.</summary>
public static class GuidanceArt
{
    const string Cream = "#FFFAEE", Shade = "#E9D6B2", Outline = "#8A5A34", Shadow = "#140C06";

    /// <summary>The magnifier's picture is this wide, and its glass has this radius.</summary>
    public const float LensSide = 147, GlassR = 21.4375f;

    /// <summary>In the button's box: the middle of the glass, and of the whole picture.</summary>
    public static readonly Vector2 GlassAt = new(52.8046875f, 25.671875f), LensCentre = new(44, 54);

    /// <summary>
    /// Kept counts the margin in: 34 is the margin of 20 and 14 more, which is enough for the
    /// corner of 10.
    /// </summary>
    static readonly Piece Say = new(margin: 20, kept: 34, (easel, box) =>
    {
        using var card = Cutouts.Rounded(box, 10);
        easel.Shadow(card, Shadow, 0.25f, blur: 8, dx: 1, dy: 3);
        easel.Fill(card, "#14100E", 0.72f);
    });

    /// <summary>The lightest, middle and darkest tone of the rims' metals.</summary>
    static readonly string[]
        Brass = ["#FFF0B4", "#DDA93F", "#96621C"], Steel = ["#FFFFFF", "#C3CAD2", "#6F7883"],
        Rose = ["#FFE9DE", "#E3A58C", "#9E5F4A"], Gunmetal = ["#A9AEB8", "#545963", "#24262B"];

    /// <summary>
    /// Must stay below the metals: static fields are set in the order of the text, and a row read
    /// before Brass or Steel was set would hold null.
    /// </summary>
    static readonly (string Skin, string[] Metal, string Handle)[] Lenses =
    [
        ("silver", Steel, "#3B322C"), ("navy", Brass, "#2D4173"), ("red", Brass, "#A01A27"), ("mint", Steel, "#3F9A6E"),
        ("pink", Steel, "#E6B4C4"), ("black", Gunmetal, "#2F3136"), ("rosegold", Rose, "#EFE6E8"), ("gold", Brass, "#D4A52A"),
    ];

    /// <summary>
    /// The plain hint_lens has its own brass and brown and no row in Lenses; each row there adds
    /// one picture, named after its skin.
    /// </summary>
    public static IEnumerable<(string Path, Func<Sprite> Paint)> Paths =>
    [
        ("Tutorial/ripple", Ripple),
        ("Tutorial/arrow", () => Arrow(44, 32)),
        ("Tutorial/pinch_arrow", () => Arrow(54, 40)),
        ("Tutorial/say", () => Say.Stretchy),
        ("Hud2d/hint_lens", () => Lens(Brass, "#A5562B")),
        .. Lenses.Select(lens => ("Hud2d/lens/hint_lens_" + lens.Skin, (Func<Sprite>)(() => Lens(lens.Metal, lens.Handle)))),
    ];

    /// <summary>Hollow, so that what is to be tapped shows through.</summary>
    static Sprite Ripple() => Sprite.Paint(30, 30, canvas =>
    {
        // The ring is path text, which Patch and Strokes take as it is. The outline of 3.7 under
        // the cream of 2 shows 0.85 on either side and ends 14.45 from the middle, inside the half
        // width of 15.
        var (easel, ring) = (new Easel(canvas), Sketch.Disc(15, 15, 12.6f));
        easel.Patch(ring, UiKit.HintVerbHex, 0.14f);
        easel.Strokes(ring, Outline, 0.9f, 3.7f);
        easel.Strokes(ring, Cream, 1, 2);
    }, pixelsPerUnit: 5);

    /// <summary>It points to the right, and is of the glove's cloth.</summary>
    static Sprite Arrow(float width, float height) => Sprite.Paint(width, height, canvas =>
    {
        using var arrow = SKPath.ParseSvgPathData(
            "M8 12 H23 V7.4 Q23 4.6 25.4 6.4 L38 14.6 Q39.8 16 38 17.4 L25.4 25.6 Q23 27.4 23 24.6 V20 H8 A4 4 0 0 1 8 12 Z");
        var easel = new Easel(canvas);
        // The path is drawn for a box of 44 by 32, so the larger arrow of 54 by 40 is stretched by
        // 1.23 across and 1.25 down, its lines included.
        canvas.Scale(width / 44, height / 32);
        easel.Shadow(arrow, Shadow, 0.45f, blur: 3.5f, dx: 0, dy: 0);
        easel.Line(arrow, Outline, 1, width: 3);
        easel.Fill(arrow, Shade);
        // The cream is moved 1.6 to the right inside the arrow, which leaves a strip of Shade
        // along the edges that face left.
        using (easel.Inside(arrow))
            easel.Fill(arrow, Cream, dx: 1.6f, dy: 0);
    });

    static Sprite Lens(string[] metal, string handle) => Sprite.Paint(LensSide, LensSide, canvas =>
    {
        var easel = new Easel(canvas);
        // Moves the glass from the button's box into the picture, whose middle stands for
        // LensCentre: 52.8 - 44 + 73.5 = 82.3 across and 25.7 - 54 + 73.5 = 45.2 down.
        var glass = GlassAt - LensCentre + new Vector2(LensSide / 2);
        // Turning by 40 degrees goes clockwise, as y grows downwards, so a handle drawn straight
        // down ends at the lower left.
        using (easel.At(glass.X, glass.Y, degrees: 40))
            Handle(easel, metal, Colour.Parse(handle));
        using (easel.At(glass.X, glass.Y))
            Glass(easel, metal);
    });

    /// <summary>Straight down from the glass's middle, its left side to the light.</summary>
    static void Handle(Easel easel, string[] metal, Colour wood)
    {
        const string Grip = "M-4.6 34 C-4.4 42 -7.4 52 -7.2 61 A7.2 7.2 0 0 0 7.2 61 C7.4 52 4.4 42 4.6 34 Z";
        var (dark, light) = (wood.Scaled(0.62f).ToString(), Colour.Lerp(wood, Colour.White, 0.4f).ToString());
        using var grip = SKPath.ParseSvgPathData(Grip);
        easel.Line(grip, wood.Scaled(0.42f).ToString(), 1, width: 2);
        easel.Fill(grip, dark);
        // The wood's own tone moves left and up, so the dark one stays as a shaded strip at the
        // right.
        using (easel.Inside(grip))
            easel.Fill(grip, wood.ToString(), dx: -2.8f, dy: -1.2f);
        easel.Strokes("M-2.2 41 C-2.6 48 -4.2 54 -4 61", light, 0.85f, 1.7f);

        // Metal must hold three tones, lightest first; the darkest is darkened again for the
        // outlines.
        string edge = Colour.Parse(metal[2]).Scaled(0.7f).ToString();
        // The neck starts at y = 23, inside the rim's radius of 26, so that no gap shows between
        // glass and handle.
        easel.Body(Sketch.Box(-3.4f, 23, 6.8f, 9, 1), edge, metal[1], metal[2]);
        easel.Body(Sketch.Box(-5.8f, 29.5f, 11.6f, 7, 2), edge, metal);
        easel.Strokes("M-3 31.4 V34.6", "#FFFFFF", 0.7f, 1.2f);
    }

    static void Glass(Easel easel, string[] metal)
    {
        const float Radius = GlassR;
        using var pane = SKPath.ParseSvgPathData(Sketch.Disc(0, 0, Radius));
        using var rim = SKPath.ParseSvgPathData(Sketch.Disc(0, 0, Radius + 4.6f));
        string edge = Colour.Parse(metal[2]).Scaled(0.7f).ToString();
        easel.Line(rim, edge, 1, width: 2);
        easel.Gradient(rim, metal, slant: 0.8f);
        easel.Strokes("M-22.6 -7.4 A23.8 23.8 0 0 1 -4 -23.4", "#FFFFFF", 0.8f, 1.3f);
        // Takes the rim's metal out of the middle. The pane is then filled at 0.62, so what lies
        // behind the picture shows through the glass; without the cut it would show metal.
        easel.Cut(pane);

        easel.Fill(pane, "#BFE6F2", 0.62f);
        easel.InnerShadow(pane, "#235F96", 0.55f, blur: 5, 1.6f, 2.4f);
        easel.Patch("M19.6 2 A19.7 19.7 0 0 1 -6 18.8 A27 27 0 0 0 19.6 2 Z", "#FFFFFF", 0.55f);
        easel.Strokes("M-14.6 -3.4 A15 15 0 0 1 -3.4 -14.6", "#FFFFFF", 0.92f, 3.2f);
        easel.Patch(Sketch.Disc(2.6f, -14.8f, 1.6f), "#FFFFFF", 0.92f);
        // Drawn last, to cover the seam where the cut rim and the pane meet.
        easel.Line(pane, edge, 1, width: 1.1f);
    }
}
