/*
 * Paints the job sheet's paper, rows, chips, icons and small signs, and lists them in Paths with
 * functions that paint on demand. Wash and Ruled are small factories for rows, chips and rules
 * that differ in colour and size. Larger surfaces have painters of their own that a Piece calls
 * with a box, while signs of one fixed size are drawn straight on a canvas through Sprite.Paint.
 * Names in Paths are how a picture is asked for, so a new look needs an entry there.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The pictures of the job sheet and of its questions. The chips' measures stand in content/Sheet/plain.json.</summary>
public static class SheetArt
{
    /// <summary>The paper's face lies this far inside its rectangle, which is cut off at its edges, shadow and all.</summary>
    public const float Inset = 5;

    /// <summary>
    /// Key ends the icon's path and Sign names the drawing in Signs. Each row is used twice in
    /// Paths, once at 28 by 23 and once, with _big, at 36 by 28.
    /// </summary>
    static readonly (string Key, string Sign)[] Steps =
        [("apart", "screwdriver"), ("clean", "brush"), ("fix", "fix"), ("build", "cog"), ("style", "palette")];

    public static IEnumerable<(string Path, Func<Sprite> Paint)> Paths =>
    [
        ("Sheet/paper", () => new Piece(margin: 24, kept: 46, PaintPaper).Cut(236, 320)),
        ("Sheet/ask_card", () => new Piece(margin: 24, kept: 42, Paper.Card.Paint).Cut(332, 210)),
        ("Sheet/head_line", () => Ruled("#B59C76", 1.7f)),
        ("Sheet/li_line", () => Ruled("#E3D3B4", 1.2f)),
        ("Sheet/li_next", () => Wash("#FFE9B0", "#F0C060", margin: 4, corner: 11, height: 57)),
        ("Sheet/st_on", () => Wash("#FFE3A0", "#F0C060", margin: 4, corner: 9, height: 24)),
        ("Sheet/peekrow", () => Wash("#E4F2C8", "#A9CF74", margin: 4, corner: 11, height: 34)),
        ("Sheet/nudgerow", () => Wash("#FFE9B0", "#F0C060", margin: 20, corner: 11, height: 34)),
        ("Sheet/nudgerow_glow", () => new Piece(margin: 20, kept: 34, PaintGlow).Cut(200, 34)),
        ("Sheet/chip_screws", () => Wash("#ECEEEF", "#B4BDC5", margin: 4, corner: 10, height: 20, width: 52)),
        ("Sheet/chip_broken", () => Wash("#FCDDD5", "#EE9A89", margin: 4, corner: 10, height: 20, width: 52)),
        ("Sheet/chip_dirt", () => Wash("#F7E2B8", "#D6B484", margin: 4, corner: 10, height: 20, width: 52)),
        ("Sheet/chip_ok", () => Wash("#E4F2C8", "#A9CF74", margin: 4, corner: 10, height: 20, width: 52)),
        ("Sheet/face_frame", () => Sprite.Paint(66, 66, PaintFaceFrame)),
        ("Sheet/tick", () => Sprite.Paint(34, 34, PaintTick)),
        ("Sheet/hand", () => Sprite.Paint(41, 27, PaintHand)),
        .. Steps.Select(step => ($"Sheet/ic_{step.Key}", (Func<Sprite>)(() => Signs.Picture(step.Sign, 28, 23)))),
        .. Steps.Select(step => ($"Sheet/ic_{step.Key}_big", (Func<Sprite>)(() => Signs.Picture(step.Sign, 36, 28)))),
    ];

    static void PaintPaper(Easel easel, SKRect box)
    {
        // The sheet has uneven edges, but its shadow is cast from the even outline of the same
        // inset and corner. Both have to change together, or the shadow slides out from under the
        // paper.
        using var sheet = Cutouts.Uneven(Cutouts.Inset(box, Inset), corner: 12, seed: 8);
        using var even = Cutouts.Rounded(Cutouts.Inset(box, Inset), 12);
        easel.Shadow(even, "#1E1206", 0.4f, blur: 3.6f, 0.8f, 3.4f);
        // A darker copy, 2 units lower, shows as the thickness of the paper.
        easel.Fill(sheet, "#D8C29B", 1, 0.3f, 2);
        easel.Gradient(sheet, ["#FFFEF9", "#FEF9EE", "#FAF2E1"], slant: 0.35f);
        easel.Fibre(sheet, 0.85f);
    }

    /// <summary>Nothing but a dashed rule along its foot.</summary>
    static Sprite Ruled(string hex, float width) => new Piece(margin: 4, kept: 10, (easel, box) =>
    {
        // The rule keeps 6 units from both sides, which with the margin of 4 makes the kept 10. It
        // is 214 - 12 = 202 long, and that is 22 times dash and gap (198) and one last dash of 4,
        // so both ends are full.
        using var rule = SKPath.ParseSvgPathData(FormattableString.Invariant($"M{box.Left + 6} {box.Bottom - 1} H{box.Right - 6}"));
        easel.Dashes(rule, hex, width, dash: 4, gap: 5);
    }).Cut(214, 24);

    /// <summary>
    /// Kept is margin and corner together, so the round corners stay out of the part that
    /// stretches. A chip with margin 4 and corner 10 keeps 14 at each end of its 60 wide picture,
    /// and 32 are left between.
    /// </summary>
    static Sprite Wash(string face, string edge, float margin, float corner, float height, float width = 160) =>
        new Piece(margin, margin + corner, (easel, box) =>
        {
            // The inset of 0.8 holds the outer half of the 1.3 wide line, 0.65, so the edge does
            // not leave the box.
            using var outline = Cutouts.Rounded(Cutouts.Inset(box, 0.8f), corner);
            easel.Fill(outline, face);
            easel.Line(outline, edge, 1, width: 1.3f);
        }).Cut(width, height);

    static void PaintGlow(Easel easel, SKRect box)
    {
        using var outline = Cutouts.Rounded(box, 11);
        // The shadow has no offset, so it is an even halo. The cut then empties the middle to let
        // the row show through, and the line has to follow the cut, which would otherwise take its
        // inner half. The margin and height match nudgerow's, so the halo fits round it.
        easel.Shadow(outline, "#FFB42E", 0.9f, blur: 9, 0, 0);
        easel.Cut(outline);
        easel.Line(outline, "#F5A623", 1, width: 2.2f);
    }

    static void PaintFaceFrame(SKCanvas canvas)
    {
        var easel = new Easel(canvas);
        // A radius of 27.5 in a picture of 66 leaves 5.5 on every side for the shadow.
        using var disc = SKPath.ParseSvgPathData(Sketch.Disc(33, 33, 27.5f));
        easel.Shadow(disc, "#462A10", 0.35f, blur: 3, 0.6f, 1.6f);
        easel.Gradient(disc, ["#FFFFFF", "#F6E8CC"]);
    }

    static void PaintTick(SKCanvas canvas)
    {
        var easel = new Easel(canvas);
        easel.Body(Sketch.Disc(17, 17, 12.5f), "#3F7F22", "#86C957", "#67B23A");
        easel.Strokes("M11 17.6 L15.4 21.8 L23.2 12.6", "#FFFFFF", 1, 3.4f);
    }

    /// <summary>A glove that points to the left, at the words.</summary>
    static void PaintHand(SKCanvas canvas)
    {
        var easel = new Easel(canvas);
        easel.Body(
            "M5 7.4 H18 L17 5.6 A2.8 2.8 0 0 1 21.4 2.6 L31 9 V22 Q27 24.6 23 24.6 H19 A2.2 2.2 0 0 1 17.6 20.6 A2.2 2.2 0 0 1 16.4 16.8 " +
            "A2.2 2.2 0 0 1 16 13 H5 A2.8 2.8 0 0 1 5 7.4 Z", "#8A5A34", "#FFFAEE", "#EFDFBE");
        // The lines start where the arcs of the curled fingers meet, at (16, 13), (16.4, 16.8) and
        // (17.6, 20.6), so they must follow any change to the glove's path.
        easel.Strokes("M16 13 H20 M16.4 16.8 H20.6 M17.6 20.6 H21", "#8A5A34", 1, 0.8f);
        // The cuff starts at 30.5 and comes after the glove, to cover its straight end at x = 31.
        easel.Body(Sketch.Box(30.5f, 6.6f, 7, 17.6f, 2.4f), "#235F96", "#6DB2E8", "#3E8FD0");
    }
}
