/*
 * Draws lines of text and nine titled tiles with the vector canvas, each tile trying one group of
 * its features. Show renders Sheet into an off-screen surface and lays that over the display.
 * Sheet fills the ground, calls Texts, and then runs each tile's method with the origin moved to
 * the tile's corner. All of them share one canvas and its state, so Save and Restore around each
 * tile keep its settings from reaching the next.
 */
using Velmora.MiniGames;

namespace Look;

/// <summary>Everything that the vector canvas can draw, on one sheet.</summary>
sealed class VectorCanvasScene : Exhibit
{
    public override (int Width, int Height) Size => (780, 844);

    protected override void Show()
    {
        using var ctx = new VCanvas(new MiniFonts()) { Width = Size.Width, Height = Size.Height, PixelScale = Scale, ShadowScale = 1 };
        using var surface = new CanvasSurface();
        // The surface is rendered while the display prepares its frame, so its target is filled
        // when the overlay copies it. Both handlers have to be in place before Shoot.
        Display.Preparing += () => surface.Render(ctx, Screen.Width, Screen.Height, Sheet);
        Display.AddOverlay(0, _ => Gpu.Copy(surface.Target!, holdsSrgb: true));
        Shoot();
    }

    static void Sheet(VCanvas ctx)
    {
        ctx.FillStyle = Css.C("#26221d");
        ctx.FillRect(0, 0, ctx.Width, ctx.Height);
        Texts(ctx);
        (string, Action<VCanvas>)[] tiles =
        [
            ("gradients", Gradients), ("caps, joins, dashes", Strokes), ("shadows", Shadows),
            ("additive glow", Glow), ("masks", Masks), ("clip", Clips),
            ("curves, concave fills", Curves), ("patterns, grey", Patterns), ("traces and pads", Traces),
        ];
        foreach (var (i, (name, draw)) in tiles.Index())
        {
            // The tile methods leave clips, shadows, blending and turns behind; the Restore below
            // is what ends them.
            ctx.Save();
            // Three tiles to a row. Tile 4 stands in column 1 of row 1, at 272, 472. Steps of 252
            // and 188 around a tile of 236 by 156 leave 16 between columns and 32 between rows,
            // where the title goes.
            ctx.Translate(20 + i % 3 * 252, 284 + i / 3 * 188);
            ctx.Font = new FontSpec(FontFace.SysUI, 600, 13);
            ctx.FillStyle = Board.Silk;
            ctx.FillText(name, 2, -7);
            ctx.RoundRect(0, 0, 236, 156, 12);
            ctx.FillPath(Css.C("#15120f"));
            draw(ctx);
            ctx.Restore();
        }
    }

    static void Texts(VCanvas ctx)
    {
        (FontSpec, string)[] lines =
        [
            (new(FontFace.Hand, 400, 28), "Fix the power board · Sửa bo mạch nguồn"),
            (new(FontFace.SysUI, 800, 19), "Kéo miếng dán vào chỗ cháy × 3 − 1 … ↺ ✓ 90°"),
            (new(FontFace.Sans, 400, 15), "The quick brown fox jumps over the lazy dog. Съешь ещё этих булок."),
            (new(FontFace.Mono, 700, 10), "PWR-STAGE  REV 1.2  IC-74  0123456789"),
            (new(FontFace.SysUI, 600, 19), $"टुकड़ों को खींचें   แตะเพื่อข้าม   点击跳过   건너뛰기   {Terms.FixRightToLeft("اضغط للتخطي")}"),
        ];
        // Alignment and baseline are changed below, and the tile titles need them as they were.
        ctx.Save();
        ctx.FillStyle = Board.Ink;
        float y = 10;
        foreach (var (font, text) in lines)
        {
            ctx.Font = font;
            // The step is added before the text is drawn, so the first baseline is 10 + 28 + 13 =
            // 51 and the second 51 + 19 + 13 = 83.
            ctx.FillText(text, 20, y += font.Size + 13);
        }

        ctx.Font = new FontSpec(FontFace.Hand, 400, 40);
        ctx.TextAlign = TextAlign.Center;
        ctx.TextBaseline = TextBaseline.Middle;
        ctx.FillStyle = Css.C("#9c3324");
        // The outline goes first, and the white fill at the same place covers its inner part,
        // leaving a rim.
        ctx.FillText("Outline", 100, 212, 6);
        ctx.FillStyle = Colour.White;
        ctx.FillText("Outline", 100, 212);
        ctx.FillStyle = Board.Glow.WithAlpha(0.5f);
        ctx.FillText("spaced, faint", 370, 212, 0, 5);
        // Moving before turning makes the word turn about its own middle, since it is centred on
        // the new origin.
        ctx.Translate(650, 206);
        ctx.Rotate(-0.25f);
        ctx.FillStyle = Css.C("#82c2ff");
        ctx.FillText("turned", 0, 0);
        ctx.Restore();
    }

    static void Gradients(VCanvas ctx)
    {
        ctx.RoundRect(14, 14, 208, 34, 8);
        ctx.FillPath(Gradient.Linear(14, 0, 222, 0).Stop(0, "#ff5a64").Stop(0.4f, "#ffc64a").Stop(0.7f, "#5fd068").Stop(1, "#4f97e3"));
        ctx.Circle(56, 102, 42);
        ctx.FillPath(Gradient.RadialG(42, 86, 4, 56, 102, 42).Stop(0, "#ffffff").Stop(0.3f, "#82c2ff").Stop(1, "#1c3f6e"));
        ctx.Rect(112, 60, 110, 84);
        // The two circles lie 65 apart with radii of 6 and 26, so neither holds the other and the
        // colours spread as a cone, unlike the ball above.
        ctx.FillPath(Gradient.RadialG(130, 120, 6, 190, 95, 26).Stop(0, "#fff1b8").Stop(1, "#b14cff"));
    }

    static void Strokes(VCanvas ctx)
    {
        // See-through, so that a joint that blended twice would show.
        ctx.StrokeStyle = Board.Glow.WithAlpha(0.55f);
        ctx.LineWidth = 12;
        // The number picks cap and join together, so the three angles show three pairs and not
        // every combination.
        for (int i = 0; i < 3; i++)
        {
            (ctx.LineCap, ctx.LineJoin) = ((LineCap)i, (LineJoin)i);
            ctx.BeginPath();
            ctx.MoveTo(22 + i * 74, 62);
            ctx.LineTo(44 + i * 74, 24);
            ctx.LineTo(66 + i * 74, 62);
            ctx.Stroke();
        }
        ctx.StrokeStyle = Board.Ink;
        ctx.LineCap = LineCap.Butt;
        ctx.LineWidth = 2;
        ctx.SetLineDash([8, 5]);
        ctx.RoundRect(16, 88, 120, 54, 16);
        ctx.Stroke();
        ctx.LineCap = LineCap.Round;
        ctx.LineWidth = 5;
        // A dash of no length with round caps leaves only the caps: dots 5 wide, one every 11.
        ctx.SetLineDash([0, 11]);
        ctx.Circle(186, 114, 28);
        ctx.Stroke();
    }

    static void Shadows(VCanvas ctx)
    {
        // Fills the path that Sheet left, the tile itself, so it must come before any new path.
        // The shadow is set afterwards and so falls only from the shapes.
        ctx.FillPath(Css.C("#fbf3e1"));
        ctx.ShadowColor = Css.C("rgba(70,42,16,0.6)");
        ctx.ShadowOffsetY = 7;
        ctx.ShadowBlur = 14;
        ctx.Circle(50, 48, 28);
        ctx.FillPath(Css.C("#d9523f"));
        ctx.BeginPath();
        ctx.MoveTo(24, 132);
        ctx.LineTo(54, 96);
        ctx.LineTo(84, 132);
        ctx.FillPath(Css.C("#67b23a"));
        ctx.Translate(160, 74);
        ctx.Rotate(0.3f);
        ctx.RoundRect(-50, -32, 100, 64, 14);
        ctx.FillPath(Css.C("#3e8fd0"));
    }

    static void Glow(VCanvas ctx)
    {
        ctx.Lighter = true;
        foreach (var (x, y, css) in new[] { (92, 62, "#ff3020"), (144, 62, "#20ff40"), (118, 98, "#3050ff") })
        {
            var colour = Css.C(css);
            ctx.Circle(x, y, 56);
            // Solid up to 0.45 of the radius, about 25, then fading out in its own hue. The
            // centres are closer than 56, so all three lights overlap in the middle and add up to
            // nearly white.
            ctx.FillPath(Gradient.RadialG(x, y, 0, x, y, 56).Stop(0.45f, colour).Stop(1, colour.WithAlpha(0)));
        }
    }

    static void Masks(VCanvas ctx)
    {
        ctx.FillStyle = Board.Glow;
        // A radius of 42 less one of 16 leaves a ring 26 wide.
        ctx.FillCircleLessCircle(60, 78, 42, 16);
        ctx.RoundRect(118, 40, 104, 76, 20);
        ctx.FillPath(Css.C("#3e8fd0"));
        ctx.FillStyle = Colour.White.WithAlpha(0.5f);
        // Has the same bounds as the blue shape, so whatever the mask leaves out shows as plain
        // blue.
        ctx.FillRoundRectLessShifted(118, 40, 104, 76, 20, 10);
    }

    static void Clips(VCanvas ctx)
    {
        ctx.Circle(88, 78, 64);
        ctx.Clip();
        Stripes(Board.Copper);
        ctx.RoundRect(80, 44, 140, 68, 20);
        // A second clip narrows the first. The circle ends at x 152 and this shape begins at 80,
        // so the second stripes show only between those, while the first keep the rest of the
        // circle.
        ctx.Clip();
        Stripes(Board.Solder);

        void Stripes(Colour colour)
        {
            // Drops the shape used for clipping, which would otherwise be stroked along with the
            // stripes.
            ctx.BeginPath();
            // Each stripe leans 170 to the right on its way up, so they start far left of the
            // tile: the one from -160 reaches x 10 at the top.
            for (int x = -160; x < 240; x += 16)
            {
                ctx.MoveTo(x, 170);
                ctx.LineTo(x + 170, -10);
            }
            ctx.LineWidth = 7;
            ctx.StrokeStyle = colour;
            ctx.Stroke();
        }
    }

    static void Curves(VCanvas ctx)
    {
        ctx.BeginPath();
        ctx.MoveTo(60, 50);
        ctx.BezierCurveTo(80, 0, 140, 50, 60, 110);
        // Ends where the first curve began, which closes the shape with a notch at the top that a
        // fill for convex shapes would get wrong.
        ctx.BezierCurveTo(-20, 50, 40, 0, 60, 50);
        ctx.FillPath(Css.C("#ff5a64"));
        ctx.BeginPath();
        // Ten points, 36 degrees apart, at radius 44 and 19 in turn, make a five-pointed star: the
        // first lies at 170, 14, straight above the centre. The first LineTo only sets the start,
        // as no point comes before it.
        for (int i = 0; i < 10; i++)
            ctx.LineTo(170 + (i % 2 == 0 ? 44 : 19) * MathF.Sin(i * MathF.PI / 5), 58 - (i % 2 == 0 ? 44 : 19) * MathF.Cos(i * MathF.PI / 5));
        ctx.FillPath(Board.Glow);
        ctx.BeginPath();
        ctx.MoveTo(16, 140);
        ctx.QuadraticCurveTo(40, 104, 70, 140);
        ctx.ArcTo(110, 140, 110, 100, 16);
        ctx.ArcTo(110, 104, 150, 104, 12);
        // Lifts the pen to about where the ellipse begins, so no line joins it to the arcs.
        ctx.MoveTo(214, 116);
        ctx.Ellipse(180, 126, 36, 14, -0.3f, 0, MathF.Tau);
        ctx.StrokeStyle = Board.Ink;
        ctx.LineWidth = 3;
        ctx.Stroke();
    }

    static void Patterns(VCanvas ctx)
    {
        foreach (int row in new[] { 0, 1 })
        {
            // The first row is drawn in full colour, the second at 0.8 grey, to compare fills and
            // patterns under both.
            ctx.Gray = row * 0.8f;
            ctx.RoundRect(14, 14 + row * 68, 100, 60, 10);
            ctx.FillPath(Board.MaskHi);
            // The path outlives a fill, so the pattern lies on the same shape as the colour below
            // it.
            ctx.FillPath(Paint.Pat(Paint.Grain, 96));
            ctx.RoundRect(122, 14 + row * 68, 100, 60, 10);
            ctx.FillPath(Gradient.Linear(122, 0, 222, 0).Stop(0, "#a8d655").Stop(1, "#4f97e3"));
            ctx.FillPath(Paint.Pat(Paint.Crayon, 160));
        }
        ctx.Gray = 0;
    }

    static void Traces(VCanvas ctx)
    {
        ctx.FillPath(Board.Mask);
        Board.Trace(ctx, [new(30, 40), new(110, 40), new(140, 70), new(206, 70)], 9, Board.Copper);
        Board.Trace(ctx, [new(30, 90), new(90, 90), new(120, 120), new(206, 120)], 9, Css.C("#ffb03a"), live: 1);
        // The same points as the ends of the traces, drawn after them so that the pads lie on top.
        foreach (var (x, y) in new[] { (30, 40), (206, 70), (30, 90), (206, 120) })
            Board.Pad(ctx, x, y, 12, 4);
    }
}
