/*
 * Paints the board's scenery straight onto the canvas in layers, so the order of calls decides
 * what covers what. DrawPlate has to come first, because the ticks, the module and the lamp are
 * painted over its surface. The plate's gradients and constants are in the plate's own
 * coordinates, while the module and the lamp shift the origin and draw around it with local
 * numbers. Nothing is kept between calls: the lamp's brightness and the sockets' spacing come in
 * as arguments.
 */
using static Velmora.MiniGames.Pen;
using static Velmora.MiniGames.PlugMatch.Shading;
using static Velmora.MiniGames.Scratch;

namespace Velmora.MiniGames.PlugMatch;

/// <summary>The picture of the plate with its supply rails, and of the module and the lamp that stand on the lower one.</summary>
static class Breadboard
{
    /// <summary>
    /// Heights in the plate's coordinates. SLAB is how far the side shows below the surface;
    /// RAIL_TOP and STRIP are the red lines of the upper and lower rail.
    /// </summary>
    const float RAIL_TOP = 124, STRIP = 540, SLAB = 10, GROOVE_TOP = 159, GROOVE_BOT = 531;

    /// <summary>
    /// Its right edge is 372 and its bottom 582; the gradients here repeat those numbers, so they
    /// must change together with the box.
    /// </summary>
    public static readonly Box PLATE = new(18, 70, 354, 512);

    /// <summary>The plate's surface, which also shows in the wells.</summary>
    public static readonly Gradient TOP = Gradient.Linear(18, 70, 212.7f, 582).Stop(0, "#fffdf8").Stop(0.5f, "#f6f1e7").Stop(1, "#e8e1d2");

    /// <summary>
    /// Ends at 592, the plate's bottom of 582 plus SLAB. Only that lowest strip stays in sight once
    /// the surface is painted.
    /// </summary>
    static readonly Gradient SIDE = Gradient.Linear(0, 560, 0, 592).Stop(0, "#dcd3c1").Stop(0.55f, "#c4b89f").Stop(1, "#9b8f77");
    static readonly Gradient SIDE_SHADE = Gradient.Linear(18, 0, 372, 0).Stop(0, Pen.Light(0.14f)).Stop(1, "rgba(60,44,18,0.18)");
    static readonly Gradient BEVEL = Gradient.Linear(18, 70, 372, 582)
        .Stop(0, Pen.Light(1)).Stop(0.5f, Pen.Light(0.3f)).Stop(1, "rgba(120,98,64,0.4)");

    /// <summary>
    /// The MOD_ gradients count from the module's own corner, so they fit only after DrawModule has
    /// moved the origin.
    /// </summary>
    static readonly Gradient MOD_FACE = Gradient.Linear(0, 0, 84, 40).Stop(0, "#4a9be2").Stop(0.5f, "#2f76bd").Stop(1, "#235f9f");
    static readonly Gradient MOD_EDGE = Gradient.Linear(0, 0, 84, 40).Stop(0, Pen.Light(0.5f)).Stop(1, Pen.Light(0));
    static readonly Gradient MOD_CAN = Gradient.Linear(0, 12, 0, 32).Stop(0, "#f1f3f5").Stop(1, "#9ea3aa");
    static readonly Gradient MOD_CHIP = Gradient.Linear(44, 15, 66, 35).Stop(0, "#454a53").Stop(1, "#262a30");
    static readonly Colour RAIL_RED = Css.C("rgba(224,72,61,0.85)"), RAIL_BLUE = Css.C("rgba(47,127,214,0.85)");

    public static void DrawPlate(VCanvas ctx)
    {
        var side = PLATE with { y = PLATE.y + SLAB };
        Shadow(ctx, side, 22, Shade(0.55f), 28, 4, 14);
        Slab(ctx, side, 22, SIDE);
        // Fills the path that Slab has just left, laying the left-to-right shade over the same
        // side.
        ctx.FillPath(SIDE_SHADE);
        Slab(ctx, PLATE, 22, TOP);
        Outline(ctx, PLATE.Grown(-1.2f), 20.8f, BEVEL, 2.4f);
        Outline(ctx, PLATE.Grown(-5), 17, Css.C("rgba(150,128,96,0.12)"), 1);
        Groove(ctx, GROOVE_TOP);
        Groove(ctx, GROOVE_BOT);
        // The blue line lies 28 below the red one here, but only 24 below it in the lower rail;
        // Rail places its pits by shares of that gap.
        Rail(ctx, RAIL_TOP, 152);
        Rail(ctx, STRIP, 564);
    }

    /// <summary>Marks on the plate's rim for the columns and rows of sockets.</summary>
    public static void DrawTicks(VCanvas ctx, Deck deck, Pt first, float pitch)
    {
        // Butt caps keep these short ticks at their exact length. The cap is set to round at the
        // end, which is what Draw chose for the frame, not whatever was set before.
        ctx.LineCap = LineCap.Butt;
        ctx.BeginPath();
        for (int column = 0; column < deck.Cols; column++)
        {
            // Ticks point inwards from both grooves: from 162 down to 166, and from 528 up to 524.
            AddLine(ctx, first.x + pitch * column, GROOVE_TOP + 3, 0, 4);
            AddLine(ctx, first.x + pitch * column, GROOVE_BOT - 3, 0, -4);
        }
        for (int row = 0; row < deck.Rows; row++)
        {
            AddLine(ctx, PLATE.x + 9, first.y + pitch * row, 5, 0);
            AddLine(ctx, PLATE.Right - 9, first.y + pitch * row, -5, 0);
        }
        StrokeIn(ctx, Css.C("rgba(80,112,150,0.26)"), 1);
        ctx.LineCap = LineCap.Round;
    }

    public static void DrawModule(VCanvas ctx, float x, float y)
    {
        var face = new Box(0, 0, 84, 40);
        ctx.Save();
        // From here on x and y are the module's top left corner, and the face is 84 by 40.
        ctx.Translate(x, y);
        Shadow(ctx, face with { y = 3 }, 5, Css.C("rgba(40,30,15,0.38)"), 7, 2, 4);
        Slab(ctx, face with { y = 3 }, 5, Css.C("#123a63"));
        Slab(ctx, face, 5, MOD_FACE);
        Outline(ctx, face.Grown(-0.7f), 4.4f, MOD_EDGE, 1.2f);

        // The traces gather in one path and share the stroke below, so their faint colour does not
        // build up where they meet.
        Polyline(ctx, new Pt(10, 12), new Pt(13, 15), new Pt(13, 30));
        AddLine(ctx, 36, 21, 7, 0);
        AddLine(ctx, 66, 25, 6, 0);
        // Carries on from the end of the line before it, (72, 25), and so bends that trace
        // downwards.
        ctx.LineTo(72, 31);
        for (int pin = 0; pin < 4; pin++)
            AddLine(ctx, 47 + 9 * pin, 11, 0, 3);
        StrokeIn(ctx, Css.C("rgba(150,205,255,0.3)"), 1);

        for (int pin = 0; pin < 4; pin++)
        {
            Gold(ctx, 44 + 9 * pin, 5, 6, 5.5f);
            // Centred on its gold pad: 45.8 + 1.2 is 47, as is 44 + 3. The traces above start at
            // that same x.
            Slab(ctx, 45.8f + 9 * pin, 6.6f, 2.4f, 2.4f, 0.5f, Css.C("#e9ecef"));
            // Each bar runs from 42 to 68, and the chip painted later covers 44 to 66, so 2 units
            // stick out on either side as legs.
            Slab(ctx, 42, 17.5f + 4.4f * pin, 26, 1.6f, 0, Css.C("#c9ced4"));
        }
        for (int k = 0; k < 2; k++)
        {
            Disc(ctx, new(7, 7 + 26 * k), 3.6f, Css.C("#d9a945"));
            Disc(ctx, new(7, 7 + 26 * k), 1.7f, Css.C("#efe8da"));
            // The dark body painted next covers 72 to 77 of this gold, which leaves 2 units at
            // each end as contacts.
            Gold(ctx, 70, 13 + 9 * k, 9, 5);
            Slab(ctx, 72, 13 + 9 * k, 5, 5, 0.8f, Css.C("#2c3038"));
        }
        Slab(ctx, 16, 13, 20, 16, 3, MOD_CAN);
        StrokeIn(ctx, Css.C("rgba(70,80,95,0.45)"), 0.8f);
        Slab(ctx, 44, 15, 22, 20, 2.5f, MOD_CHIP);
        Slab(ctx, 45, 16, 20, 1.4f, 0, Pen.Light(0.14f));
        Disc(ctx, new(48, 19), 1.2f, Pen.Light(0.22f));
        ctx.Restore();
    }

    /// <summary>The red lamp, at a brightness from 0 to 1.</summary>
    public static void DrawLed(VCanvas ctx, float x, float y, float k)
    {
        // The body has just two looks and switches above 0.5, while the glow grows steadily with
        // k. At exactly 0.5 the glow is there but the body is still the dark one.
        bool lit = k > 0.5f;
        ctx.Save();
        ctx.Translate(x, y);
        Legs(0, "#7f868e", 2.6f);
        // A thin light line over the wide dark one, half a unit to the left, makes the legs look
        // round.
        Legs(-0.5f, "#e3e6ea", 1);
        if (k > 0)
        {
            // The glow is painted before the body so that it lies behind it; at 0 it is left out
            // altogether.
            Pt heart = new(0, -6);
            Disc(ctx, heart, 80, Radial(heart, 4, heart, 80).Stop(0, Css.Rgba(255, 90, 60, 0.45f * k)).Stop(1, "rgba(255,90,60,0)"));
            Disc(ctx, heart, 26, Radial(heart, 2, heart, 26).Stop(0, Css.Rgba(255, 190, 165, 0.7f * k)).Stop(1, "rgba(255,150,120,0)"));
        }
        Slab(ctx, -12, 9, 26, 6, 3, Css.C("rgba(60,40,20,0.22)"));
        Slab(ctx, -13, 5, 26, 7, 3, Linear(-13, 0, 13, 0)
            .Stop(0, lit ? "#ffb7a3" : "#f07a66").Stop(0.45f, lit ? "#ff8466" : "#cf3f2d").Stop(1, lit ? "#d9543c" : "#8e2216"));
        Slab(ctx, -11, 5.6f, 22, 1, 0, Pen.Light(0.35f));

        // A single point opens the outline at the lower left. The arc then adds the left side on
        // its way to (-11, -8), goes over the top at -19, and the last line comes down on the
        // right.
        Polyline(ctx, new Pt(-11, 7));
        ctx.Arc(0, -8, 11, MathF.PI, MathF.Tau);
        ctx.LineTo(11, 7);
        ctx.ClosePath();
        ctx.FillPath(Radial(new(-4, -12), 1, new(0, -4), 17)
            .Stop(0, lit ? "#ffffff" : "#ffa392").Stop(0.4f, lit ? "#ffd7c9" : "#e2412d").Stop(1, lit ? "#ff7151" : "#9e2117"));
        StrokeIn(ctx, Css.C("rgba(110,20,10,0.45)"), 0.8f);

        var inside = lit ? Pen.Light(0.4f) : Css.C("rgba(90,12,6,0.32)");
        Polyline(ctx, new Pt(-7, 7), new Pt(-7, -1.5f), new Pt(-1.2f, -3), new Pt(-0.8f, 7));
        ctx.FillPath(inside);
        Slab(ctx, 2, -1, 3.2f, 8, 1, inside);
        Slab(ctx, -5.4f, -5, 3, 2.2f, 0.5f, lit ? Colour.White : Css.C("rgba(70,8,3,0.5)"));
        Slab(ctx, -7.6f, -15, 3.2f, 17, 1.6f, Linear(0, -16, 0, 2).Stop(0, Pen.Light(0.75f)).Stop(1, Pen.Light(0)));
        Disc(ctx, new(4.6f, -13), 1.4f, Pen.Light(0.7f));
        ctx.Restore();

        void Legs(float aside, string colour, float width)
        {
            ctx.BeginPath();
            // The legs start at 12, the lower edge of the base, and the left one is 2 longer than
            // the right.
            AddLine(ctx, aside - 4, 12, 0, 20);
            AddLine(ctx, aside + 4, 12, 0, 18);
            StrokeIn(ctx, Css.C(colour), width);
        }
    }

    static void Gold(VCanvas ctx, float x, float y, float w, float h) =>
        Slab(ctx, x, y, w, h, 1, Linear(x, y, x, y + h).Stop(0, "#fff0b8").Stop(1, "#c0892a"));

    static void Groove(VCanvas ctx, float y)
    {
        // The dark strip ends at y + 0.2, just where the light one begins, so the pair reads as a
        // cut lit from above.
        Slab(ctx, PLATE.x + 14, y - 1.1f, PLATE.w - 28, 1.3f, 0, Css.C("rgba(112,92,60,0.24)"));
        Slab(ctx, PLATE.x + 14, y + 0.2f, PLATE.w - 28, 1, 0, Pen.Light(0.9f));
    }

    /// <summary>Plus and minus, and between them two rows of pits in groups of five.</summary>
    static void Rail(VCanvas ctx, float yRed, float yBlue)
    {
        const int PerRow = 25;
        // 8.1 from pit to pit.
        const float Size = 3, Pitch = 2.7f * Size;
        Supply("+", yRed, RAIL_RED);
        Supply("−", yBlue, RAIL_BLUE);
        // Holds both rows, two pits for each column, so that one call to PitLook paints the lot.
        Span<Pt> pits = stackalloc Pt[2 * PerRow];
        for (int k = 0; k < PerRow; k++)
        {
            // The whole-number k / 5 skips one place after each five pits: k = 4 lands at -10
            // pitches and k = 5 at -8. The ends, k = 0 and k = 24, fall at -14 and 14, which
            // centres the row.
            float x = PLATE.Centre.x + Pitch * (k + k / 5 - 14);
            (pits[2 * k], pits[2 * k + 1]) = (new(x, float.Lerp(yRed, yBlue, 0.34f)), new(x, float.Lerp(yRed, yBlue, 0.66f)));
        }
        PitLook.PIT_QUIET.Draw(ctx, pits, Size);

        void Supply(string sign, float y, Colour colour)
        {
            Line(ctx, new(PLATE.x + 30, y), new(PLATE.Right - 30, y), colour, 2);
            Txt(ctx, sign, PLATE.x + 20, y, 10, 800, colour);
            Txt(ctx, sign, PLATE.Right - 20, y, 10, 800, colour);
        }
    }
}
