/*
 * Lists the pictures that the style card takes by name, each as a painter with the size of its
 * body. StyleArt joins this list to the dock's and turns to a painter only when a picture is cut.
 * A painter draws on the easel it is given, within the box of the body, while the margin round
 * that box holds shadows and rims. The names are a contract: StylePen looks pieces up by them, and
 * StyleArt.PaintAhead chooses them by how they begin.
 */
using SkiaSharp;
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>The style card's pieces of the <see cref="StyleArt"/> sheet.</summary>
static class CardArt
{
    public static readonly Colour PillInk = Colour.Hex(0xFFF7E6);

    /// <summary>The paints that every player has.</summary>
    public static readonly string[] PotColours =
        ["#e5484d", "#5ab9f6", "#f5c518", "#30a46c", "#8e4ec6", "#f97316", "#f4a6c6", "#2b2d33", "#f4f1ea"];

    /// <summary>
    /// These are sizes of bodies without margins. A swatch of 36 with a margin of 5 becomes a
    /// picture of 46 by 46.
    /// </summary>
    const float Pot = 36, TabW = 60, TabH = 47, FootW = 120, FootH = 40;

    static readonly ButtonTones SkipTones = new("#8A7F6C", "#C9BFAD", "#B3A892", "#A39A8B");
    static readonly ButtonTones MoreTones = new("#A9531A", "#F6AE5C", "#E8862F", "#C4602A");

    /// <summary>
    /// Several names share one drawing, as "done_paint" and "done_on" do, because StylePen.Words
    /// looks up the lettering's measures by the full name. Each read of this property builds new
    /// entries, so hold on to the sheet and not to this list.
    /// </summary>
    public static IEnumerable<StyleArt.Piece> Pieces =>
    [
        new("card", Paper.Note, 300, 150),
        .. PotColours.Select((colour, i) => new StyleArt.Piece($"swatch_{i}", Swatch(colour), Pot, Pot)),
        new("swatch_plain", Swatch("#FFFFFF"), Pot, Pot),
        new("swatch_gleam", new Piece(0, 0, PaintGleam), Pot, Pot),
        new("swatch_ring", new Piece(8, 0, PaintRing), Pot, Pot),
        new("star", new Piece(9, 0, (easel, box) => PaintStar(easel, box.Right - 3, box.Top + 2, 9, rimmed: true)), Pot, Pot),
        new("glyph_hintstar", new Piece(2, 0, (easel, box) => PaintStar(easel, box.MidX + 1, box.MidY + 1, 11, rimmed: false)), 27, 44),
        new("glyph_pin", new Piece(4, 0, PaintPin), 44, 44),
        new("done_paint", Done, FootW, FootH),
        new("done_on", Done, FootW, FootH),
        new("done_off", Skip, FootW, FootH),
        new("skip_paint", Skip, FootW, FootH),
        new("skip", Skip, FootW, FootH),
        new("more", More, 84, 30),
        new("slider_track", new Piece(1, 8, (easel, box) => HudPieces.PaintGroove(easel, SKRect.Inflate(box, 0, -5))), 140, 22),
        new("slider_fill", new Piece(1, 8, (easel, box) => HudPieces.OrangeBar.Paint(easel, SKRect.Inflate(box, 0, -5))), 140, 22),
        new("slider_knob", new Piece(5, 0, PaintKnob), 24, 24),
        new("pill_pct", Pill("#9A6A40", "#7D4E28"), 50, 23),
        new("pill_count", Pill("#E28A3A", "#C2611F"), 50, 24),
        new("ghost", new Piece(15, 0, PaintGhost), 54, 54),
        .. StickerPack.All.SelectMany(pack => new StyleArt.Piece[]
        {
            new($"pack_{pack.Key}", Tab(pack, chosen: false), TabW, TabH),
            new($"pack_{pack.Key}_on", Tab(pack, chosen: true), TabW, TabH),
        }),
    ];

    static Piece Done { get; } = ButtonShape.Small.Whole(ButtonTones.Go);
    /// <summary>
    /// SkipTones is read here while the class initialises, and static initialisers run from top to
    /// bottom, so it must stay declared above this line. MoreTones is read only when its button is
    /// painted.
    /// </summary>
    static Piece Skip { get; } = ButtonShape.Small.Whole(SkipTones);

    static Piece More { get; } = new(margin: 14, kept: 0, (easel, box) =>
    {
        (ButtonShape.Small with { Corner = 11, Side = 3, Rim = 2.2f }).Whole(MoreTones).Paint(easel, box);
        // The sign is 19 wide about a point 17 from the left, so it ends near 26.5 of the 84.
        // StylePen.Words therefore starts this button's words at a measured edge, not at the usual
        // inset of 6.
        Signs.Paint(easel, "shop", box.Left + 17, box.MidY, 19, rimmed: true);
    });

    /// <summary>A fat drop of wet paint.</summary>
    static Piece Swatch(string css) => new(margin: 5, kept: 0, (easel, box) =>
    {
        using var drop = Cutouts.Pill(Cutouts.Inset(box, 1));
        easel.Shadow(drop, "#462A10", 0.35f, blur: 2.6f, 0.7f, 2.2f);
        // The colour and then a dark veil go 1.4 lower than the drop. The unshifted fill that
        // follows covers all but their lower edge, which stays as a darker lip, so the order
        // matters.
        easel.Fill(drop, css, 1, 0, 1.4f);
        easel.Fill(drop, "#301808", 0.36f, 0, 1.4f);
        easel.Fill(drop, css);
        easel.InnerShadow(drop, "#301808", 0.3f, blur: 5, -1.4f, -2.2f);
        easel.Line(drop, "#301808", 0.16f, width: 0.8f);
    });

    /// <summary>
    /// The strokes have fixed coordinates and ignore the box: they suit only a body of 36 by 36
    /// with no margin.
    /// </summary>
    static void PaintGleam(Easel easel, SKRect box)
    {
        easel.Strokes("M7.6 16 A10.6 10.6 0 0 1 15 7.8", "#FFFFFF", 0.72f, 2.8f);
        easel.Patch(Disc(19.8f, 7.2f, 1.4f), "#FFFFFF", 0.72f);
    }

    static void PaintRing(Easel easel, SKRect box)
    {
        // The smaller disc leaves a band 2.6 wide. The larger reaches 18.7 + 22.4 = 41.1 down a
        // body of 36, so it needs 5.1 of the margin of 8. The middle is white, not clear, and
        // would hide a swatch beneath it.
        easel.Patch(Disc(box.MidX, box.MidY + 0.7f, 22.4f), ButtonTones.Choose.Face);
        easel.Patch(Disc(box.MidX, box.MidY + 0.7f, 19.8f), "#FFFFFF");
    }

    static void PaintStar(Easel easel, float x, float y, float radius, bool rimmed)
    {
        // The star is drawn with a radius of 10 and scaled, so its outlines scale too. The white
        // stroke of 5 shows 1.3 beyond the brown one of 2.4, which is about 1.2 at radius 9.
        using (easel.At(x, y, radius / 10, degrees: 10))
        {
            string star = StickerPack.Burst(5, 5.4f, 10);
            easel.Strokes(star, "#FFFDF5", rimmed ? 1 : 0, 5);
            easel.Strokes(star, "#B77400", 1, 2.4f);
            easel.Body(star, "#FFCE3A", "#FFEB8A", "#FFC21F");
        }
    }

    static void PaintPin(Easel easel, SKRect box)
    {
        using (easel.At(box.MidX, box.MidY + 1, degrees: 24))
        {
            // The needle comes first, so that the head, which reaches down to 5, hides its start
            // at 3.
            easel.Cord("M0 3 V16", "#6C7986", "#DDE3E8", 1.6f);
            easel.Body("M-4 -10 H4 L4.6 -2 Q10 0 10 5 H-10 Q-10 0 -4.6 -2 Z", "#9C3324", "#EE7B66", "#D9523F");
            easel.Body(Box(-8, -15, 16, 6, 3), "#9C3324", "#F59482", "#DF5C48");
        }
    }

    static void PaintKnob(Easel easel, SKRect box)
    {
        using var knob = Cutouts.Pill(box);
        easel.Shadow(knob, "#462A10", 0.4f, blur: 2.6f, 0.6f, 2.2f);
        easel.Fill(knob, "#C79A63", 1, 0, 1.8f);
        easel.Line(knob, "#C79A63", 1, width: 1.4f);
        easel.Gradient(knob, ["#FFFFFF", "#F6E8CC"], slant: 0.5f);
        easel.Patch(Disc(box.MidX, box.MidY, 4), "#E28A3A");
    }

    /// <summary>The shadow of a sticker in the air.</summary>
    static void PaintGhost(Easel easel, SKRect box)
    {
        using var blot = Cutouts.Pill(box);
        // Only the shadow is painted; the pill gives it a shape and gets no fill of its own.
        easel.Shadow(blot, "#140A04", 0.4f, blur: 8, 3, 6);
    }

    static Piece Pill(string top, string bottom) => new(margin: 1, kept: 12, (easel, box) =>
    {
        using var pill = Cutouts.Pill(box);
        easel.Gradient(pill, [top, bottom]);
    });

    static Piece Tab(StickerPack pack, bool chosen) => new(margin: 10, kept: 0, (easel, box) =>
    {
        // Keeps 3 units of the body's height for the tile's lower edge. The cover is then centred
        // on the shortened face, at 22 and not 23.5 of 47. The box is a struct, so the caller's
        // copy stays as it was.
        box.Bottom -= 3;
        if (chosen)
            HudPieces.PaintTile(easel, box, [ButtonTones.Choose.Top, ButtonTones.Choose.Face], ButtonTones.Choose.Side, "#1B4A78", 0.4f);
        else
            Paper.Tab.Paint(easel, box);
        using (easel.At(box.MidX, box.MidY, 0.42f))
            pack.PaintCover(easel);
    });
}
