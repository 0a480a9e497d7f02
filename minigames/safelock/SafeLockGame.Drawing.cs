/*
 * Paints one frame of the safe from the run, the deck and the effect timers, without moving the
 * run on. Draw shifts the canvas by DY, so that all below it works in the door's units, then
 * paints from back to front: plate, dial, marks, knob, needle and bursts, and at last the panel,
 * hands and note. OnDial and Rad turn the rules' unwrapped degrees into canvas positions. Pen
 * settings such as LineCap are shared by all the methods, so whoever changes one puts it back.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.SafeLock;

// The frame's order, the door, and the dial with its marks, knob and needle.
public sealed partial class SafeLockGame
{
    // In the door's own units, which are the game area's less DY.
    const float CX = 195, CY = 291, DY = 213;

    /// <summary>The radii of the bezel, the marks' track and the knob, and the width of a mark.</summary>
    const float R_OUT = 157, RT = 118, R_KNOB = 92, TW = 22;

    /// <summary>The widest that a text on the knob may be.</summary>
    const float KnobRoom = 136;

    static readonly Pt Hub = new(CX, CY);
    static readonly Box FRAME = new(12, -95, 366, 573), PLATE = new(21, -86, 348, 555), PANEL = new(31, -36, 328, 104);
    /// <summary>
    /// Fills the gap between the panel, which ends at y 68, and the dial's fixed pointer, which
    /// starts at 123.
    /// </summary>
    static readonly Box MSG = new(31, 74, 328, 44);

    static readonly Colour C_GRAIN = Light(0.025f), C_PIN = Css.C("rgba(214,176,84,0.55)"), C_PLATE_EDGE = Css.C("#0a1612");
    static readonly Colour C_HEX_EDGE = Css.C("#3a2a08"), C_HEX_HOLE = Css.C("rgba(40,28,6,0.6)");
    static readonly Colour C_ENGRAVE = Css.C("rgba(232,214,160,0.4)"), C_INK = Css.C("#f4ecdc"), C_MISS = Css.C("#ff6a5a");
    static readonly Colour C_YELLOW = Css.C("#ffd84a"), C_GREEN = Css.C("#7ee07a"), C_GOLD = Css.C("#ffcf3f"), C_LIT = Css.C("#fff1a8");
    static readonly Colour C_GLOW = Css.C("rgba(255,200,60,1)");

    static readonly Gradient PLATE_G = new Gradient().Stop(0, "#2f5a4c").Stop(0.6f, "#21453a").Stop(1, "#142c25");
    /// <summary>
    /// Placed once in the door's units, with the bright centre up and to the left of the hub; these
    /// must move along if CX or CY changes.
    /// </summary>
    static readonly Gradient BEZEL_G =
        Gradient.RadialG(145, 231, 10, CX, CY, R_OUT).Stop(0, "#f4f6f8").Stop(0.7f, "#a9b2bc").Stop(1, "#5d6670");
    static readonly Gradient KNOB_G = Gradient.RadialG(165, 257, 6, CX, CY, R_KNOB).Stop(0, "#4a535d").Stop(1, "#151a1f");
    static readonly Gradient KNOB_IN_G = Gradient.RadialG(175, 267, 4, CX, CY, 76).Stop(0, "#39414a").Stop(1, "#1b2026");
    /// <summary>
    /// This one and Brass hold colours only; Between places them anew on each screw and on the
    /// needle's pin.
    /// </summary>
    static readonly Gradient HEX_G = new Gradient().Stop(0, "#e9d49a").Stop(1, "#8a6a22");
    static readonly Gradient Brass = new Gradient().Stop(0, "#fff1c2").Stop(1, "#9c7420");

    static readonly string[] DIAL_NUMBERS = [.. Enumerable.Range(0, 10).Select(tens => $"{10 * tens}")];

    /// <summary>The layers of a mark's glow, which add up to what a blurred shadow would be; the canvas blurs no strokes.</summary>
    static readonly float[] GLOW_REACH = [2.4f, 1.6f, 1, 0.5f, 0.15f], GLOW_ALPHA = [0.0205f, 0.0679f, 0.1281f, 0.1646f, 0.1323f];

    readonly KeptText<int> leftText = new(left => $"{left}");

    /// <summary>From the dial's degrees to the canvas's radians.</summary>
    public static float Rad(double deg) => (float)((deg - 90) % 360 * Math.PI / 180);

    /// <summary>
    /// Y grows downward, so 0 degrees at radius 118 gives (195, 173), straight above the hub, and
    /// 90 degrees gives (313, 291), to its right.
    /// </summary>
    public static Pt OnDial(double deg, float r) => new(CX + r * MathF.Cos(Rad(deg)), CY + r * MathF.Sin(Rad(deg)));

    public override void Draw(VCanvas ctx, float t)
    {
        if (!Loaded)
            return;
        ctx.Save();
        (ctx.GlobalAlpha, ctx.LineCap, ctx.LineJoin, ctx.ShadowColor) = (1, LineCap.Butt, LineJoin.Miter, Colour.Clear);
        ctx.Translate(0, DY);
        DrawPlate(ctx);

        // This inner pair of Save and Restore keeps the shake to the dial and what lies on it; the
        // panel and the note stay still and readable.
        ctx.Save();
        // The swing starts at up to 5 units and dies away evenly over ShakeTime: at 0.25 s it is
        // at most 2.5. A negative shakeT means no shake.
        if (shakeT >= 0)
            ctx.Translate((1 - shakeT / ShakeTime) * 5 * MathF.Sin(70 * shakeT), 0);
        DrawDial(ctx);
        DrawMarks(ctx);
        DrawKnob(ctx);
        // A mark that was hit stays in Marks until the next spawn, so the bracket remains between
        // the two taps of a double. It comes after the knob because its "×2" at radius 88 lies on
        // the knob, which reaches 92.
        if (run is { Over: false, Marks: [var first, var second] })
            DrawBracket(ctx, first, second);
        DrawNeedle(ctx);
        DrawBursts(ctx);
        ctx.Restore();

        DrawPanel(ctx);
        DrawTutorial(ctx);
        DrawDemoHand();
        note.Draw(ctx);
        ctx.Restore();
    }

    static void DrawDial(VCanvas ctx)
    {
        Disc(ctx, Hub.Moved(3, 6), R_OUT, Shade(0.4f));
        Disc(ctx, Hub, R_OUT, BEZEL_G);
        StrokeIn(ctx, Css.C("#1b2026"), 2);
        // A path is stroked in one width, so the ten thick ticks and the ninety thin ones take a
        // pass each.
        foreach (bool tens in (ReadOnlySpan<bool>)[true, false])
        {
            ctx.BeginPath();
            for (int tick = 0; tick < 100; tick++)
            {
                // Reads as (tick % 10 == 0) == tens: the first pass takes the tens, the second all
                // the others, with the fives a little longer than the rest.
                if (tick % 10 == 0 == tens)
                    AddSpoke(ctx, 3.6 * tick, 154, tens ? 149 : tick % 5 == 0 ? 150 : 151.5f);
            }
            StrokeIn(ctx, Css.C("#2a3038"), tens ? 1.8f : 1);
        }
        for (int tens = 0; tens < DIAL_NUMBERS.Length; tens++)
        {
            var at = OnDial(36 * tens, 141);
            Txt(ctx, DIAL_NUMBERS[tens], at.x, at.y + 0.5f, 10, 800, Css.C("#20262d"));
        }
        // The dark track under the marks, which cover radii 107 to 129 (RT plus or minus half of
        // TW).
        Disc(ctx, Hub, 133, Css.C("#0f1418"));
        StrokeIn(ctx, Light(0.18f), 1.5f);
        // The fixed pointer: its tip, at radius 158, sits just outside the bezel and points down
        // at the 0.
        Polyline(ctx, new Pt(CX, 133), new(CX - 7, 123), new(CX + 7, 123));
        FillShut(ctx, Css.C("#e6c25a"), C_HEX_EDGE, 1.2f);
    }

    /// <summary>
    /// Only adds to the open path; the caller begins it and strokes all its spokes at once.
    /// </summary>
    static void AddSpoke(VCanvas ctx, double deg, float from, float to)
    {
        Pt start = OnDial(deg, from), end = OnDial(deg, to);
        ctx.MoveTo(start.x, start.y);
        ctx.LineTo(end.x, end.y);
    }

    /// <summary>Closes the present path, fills it and outlines it.</summary>
    static void FillShut(VCanvas ctx, Paint fill, Colour edge, float width)
    {
        ctx.ClosePath();
        ctx.FillPath(fill);
        StrokeIn(ctx, edge, width);
    }

    /// <summary>
    /// The end is the start plus the sweep, not Rad(a + half), because Rad drops whole turns. For a
    /// = 450 and half = 12 the start is at 348 degrees and the end at 372; Rad would give 12, which
    /// lies before the start.
    /// </summary>
    static void ArcMark(VCanvas ctx, double a, double half, Colour colour, float width, float alpha = 1, float r = RT)
    {
        ctx.BeginPath();
        ctx.Arc(CX, CY, r, Rad(a - half), Rad(a - half) + 2 * (float)half * Maths.DegToRad);
        StrokeIn(ctx, colour.WithAlpha(colour.A * alpha), width);
    }

    /// <summary>
    /// Each layer grows by the same reach on all sides: across the track through the width, along
    /// it through the angle. With blur 18 and a shadow scale of 1 the spread is 9, so the layer of
    /// reach 1 is 22 + 18 = 40 wide and about 4.4 degrees longer at each end.
    /// </summary>
    static void MarkGlow(VCanvas ctx, double a, double half, float blur, float alpha)
    {
        float spread = blur / MathF.Max(ctx.ShadowScale, 0.01f) / 2;
        for (int layer = 0; layer < GLOW_REACH.Length; layer++)
        {
            float reach = spread * GLOW_REACH[layer];
            ArcMark(ctx, a, half + reach / RT * Maths.RadToDeg, C_GLOW, TW + 2 * reach, GLOW_ALPHA[layer] * alpha);
        }
    }

    /// <summary>
    /// Shrinks a text that is too wide and leaves others at their size: one that measures 170 at
    /// size 15 is drawn at 15 * 136 / 170 = 12. The font has to be set before measuring.
    /// </summary>
    static void KnobText(VCanvas ctx, string text, float y, float size, Colour colour, int weight = 800)
    {
        ctx.Font = new FontSpec(FontFace.SysUI, weight, size);
        Txt(ctx, text, CX, y, size * KnobRoom / MathF.Max(ctx.MeasureText(text), KnobRoom), weight, colour);
    }

    /// <summary>A tap now would hit this mark.</summary>
    bool IsLit(Mark mark) =>
        mark == Safe.Current(run) && !run.Waiting && !run.Dim && Math.Abs(Safe.Ahead(run, mark)) <= Safe.Lim(deck);

    void DrawPlate(VCanvas ctx)
    {
        Board.DrawCase(ctx, FRAME, PLATE, PLATE_G);
        Board.Hatch(ctx, PLATE, 14, 7, C_GRAIN);
        Board.RR(ctx, PLATE.x + 9, PLATE.y + 9, PLATE.w - 18, PLATE.h - 18, 9);
        StrokeIn(ctx, C_PIN, 1.6f);
        Board.RR(ctx, PLATE.x, PLATE.y, PLATE.w, PLATE.h, 14);
        StrokeIn(ctx, C_PLATE_EDGE, 2.5f);
        for (int corner = 0; corner < 4; corner++)
        {
            (float x, float y) = PLATE.Corner(corner, 22);
            ctx.BeginPath();
            for (int side = 0; side < 6; side++)
                ctx.LineTo(x + 8 * MathF.Cos(side * MathF.PI / 3 + 0.3f), y + 8 * MathF.Sin(side * MathF.PI / 3 + 0.3f));
            FillShut(ctx, HEX_G.Between(x - 3, y - 3, 1, x, y, 9), C_HEX_EDGE, 1.2f);
            Disc(ctx, new(x, y), 3, C_HEX_HOLE);
        }
        var engraving = new FontSpec(FontFace.Mono, 700, 10);
        // A label set in MiniGames.Print takes the place of the board's own.
        Write(ctx, MiniGames.Print ?? plateLabel, new(PLATE.x + 38, PLATE.Bottom - 12), engraving, C_ENGRAVE, TextAlign.Left);
        Write(ctx, "REV 1.0", new(PLATE.Right - 38, PLATE.Bottom - 12), engraving, C_ENGRAVE, TextAlign.Right);
    }

    /// <summary>
    /// Reds go first, so gold lies on top where they overlap. Hit marks are still in the list and
    /// have to be skipped.
    /// </summary>
    void DrawMarks(VCanvas ctx)
    {
        foreach (double red in run.Reds)
            DrawRedMark(ctx, red);
        foreach (var mark in run.Marks)
        {
            if (!mark.Hit)
                DrawGoldMark(ctx, mark);
        }
    }

    /// <summary>
    /// Drawn at the deck's Half, while taps are judged by Safe.Lim, which reaches GRACE further: 12
    /// degrees are seen, 13.5 count.
    /// </summary>
    void DrawRedMark(VCanvas ctx, double a)
    {
        ArcMark(ctx, a, deck.Half, Css.C("#7a1212"), TW);
        ArcMark(ctx, a, deck.Half - 1.2, Css.C("#ff4d4d"), 17);
        (float x, float y) = OnDial(a, RT);
        ctx.BeginPath();
        AddLine(ctx, x - 4.2f, y - 4.2f, 8.4f, 8.4f);
        AddLine(ctx, x + 4.2f, y - 4.2f, -8.4f, 8.4f);
        ctx.LineCap = LineCap.Round;
        StrokeIn(ctx, Colour.White, 2.4f);
        ctx.LineCap = LineCap.Butt;
    }

    /// <summary>Joins the marks of a double, of which the second may be waiting laps ahead of the first.</summary>
    void DrawBracket(VCanvas ctx, Mark first, Mark second)
    {
        // The remainder takes out waiting laps. With Dir 1, marks at 100 and 140 give half 20 and
        // middle 120; if the second was missed and now waits at 500, 400 % 360 is 40 and the
        // bracket stays where it was.
        double half = (second.A - first.A) * run.Dir % 360 / 2, middle = first.A + half * run.Dir;
        ctx.LineCap = LineCap.Round;
        ArcMark(ctx, middle, half, C_GOLD, 3, 0.75f, r: 100);
        ctx.LineCap = LineCap.Butt;
        var at = OnDial(middle, 88);
        Txt(ctx, "×2", at.x, at.y + 1, 13, 800, C_GOLD);
    }

    void DrawGoldMark(VCanvas ctx, Mark mark)
    {
        double half = deck.Half;
        // After a miss taps are ignored until the mark comes round again, so it is shown faint,
        // without glow or arrows.
        if (run.Dim)
        {
            ArcMark(ctx, mark.A, half, Css.C("#8a7a4a"), TW, 0.35f);
            ArcMark(ctx, mark.A, half - 2, Css.C("#c9b67a"), 5, 0.3f);
            return;
        }
        bool lit = IsLit(mark), next = mark == Safe.Current(run);
        MarkGlow(ctx, mark.A, half, lit ? 18 : 9, next ? 1 : 0.75f);
        ArcMark(ctx, mark.A, half, lit ? C_LIT : C_GOLD, TW, next ? 1 : 0.75f);
        ArcMark(ctx, mark.A, half - 2, Css.C(lit ? "#ffffff" : "#ffe58a"), 5, next ? 0.9f : 0.6f);

        // A positive V moves the mark the way the needle turns, so the sign flips with Dir; 0 is a
        // still mark and gets no arrows.
        int drift = Math.Sign(run.V * run.Dir);
        for (int chevron = 0; chevron < 2 && drift != 0; chevron++)
        {
            double a = mark.A + drift * (half + 5 + 6 * chevron);
            var at = OnDial(a, RT);
            ctx.Save();
            ctx.Translate(at.x, at.y);
            // Rad takes off 90 degrees, which the added quarter turn makes up for: at the top, a
            // drift of 1 points the arrow right and -1 points it left.
            ctx.Rotate(Rad(a + 90 * drift));
            Polyline(ctx, new Pt(4, 0), new(-3, -5), new(-1, 0), new(-3, 5));
            ctx.FillPath(C_GOLD.WithAlpha(chevron == 0 ? 0.9f : 0.55f));
            ctx.Restore();
        }
    }

    void DrawKnob(VCanvas ctx)
    {
        Disc(ctx, Hub.Moved(2, 4), R_KNOB, Shade(0.45f));
        Disc(ctx, Hub, R_KNOB, KNOB_G);
        StrokeIn(ctx, Css.C("#07090b"), 2);
        // Only these ridges follow the needle's angle, and they alone make the knob seem to turn.
        ctx.BeginPath();
        for (int ridge = 0; ridge < 60; ridge++)
            AddSpoke(ctx, run.Th + 6 * ridge, 90, 83);
        StrokeIn(ctx, Light(0.14f), 1.4f);
        Disc(ctx, Hub, 76, KNOB_IN_G);
        StrokeIn(ctx, Shade(0.6f), 1.2f);

        // The order is a ranking: win, miss, waiting, practice, count. winT stays at 0 or more
        // after the win, so the word remains until another board is loaded.
        if (winT >= 0)
        {
            KnobText(ctx, L.Tr("MỞ!", "OPEN!"), 294, 44, C_GREEN);
        }
        else if (missT >= 0)
        {
            KnobText(ctx, L.Tr("TRƯỢT", "MISS"), 293, 30, C_MISS);
        }
        else if (run.Waiting)
        {
            var blinking = MathF.Sin(4 * clock) > -0.4f ? C_YELLOW : Css.C("#c9a63a");
            KnobText(ctx, L.Tr("GÕ ĐỂ", "TAP TO"), 280, 21, blinking);
            KnobText(ctx, L.Tr("BẮT ĐẦU", "START"), 304, 21, blinking);
        }
        else if (run.Practice)
        {
            KnobText(ctx, L.Tr("GÕ KHI KIM", "TAP WHEN THE"), 282, 15, C_YELLOW);
            KnobText(ctx, L.Tr("Ở VẠCH VÀNG", "NEEDLE'S ON GOLD"), 301, 15, C_YELLOW);
        }
        else
        {
            // Counts taps, not targets: each half of a double takes one off.
            int left = deck.Hits - run.Hits;
            KnobText(ctx, leftText.For(left), 287, 46, C_INK);
            KnobText(
                ctx, left == 1 ? L.Tr("chốt còn", "bolt left") : L.Tr("chốt còn", "bolts left"), 317, 11.5f, C_INK.WithAlpha(0.65f), 700);
        }
    }

    void DrawNeedle(VCanvas ctx)
    {
        // A miss flashes for as long as missT runs. Once the run is won Current is null, and the
        // pattern keeps IsLit from being asked about a missing mark.
        var colour = missT >= 0 ? Css.C(MathF.Sin(18 * clock) > 0 ? "#ff5a50" : "#7a1a14")
            : Safe.Current(run) is { } mark && IsLit(mark) ? C_LIT
            : Css.C("#e8463a");
        ctx.Save();
        ctx.Translate(CX, CY);
        ctx.Rotate(Rad(run.Th));
        (ctx.ShadowColor, ctx.ShadowBlur, ctx.ShadowOffsetX, ctx.ShadowOffsetY) = (Shade(0.55f), 6, 0, 2);
        // Drawn along the x axis from radius 80 to 135; the rotation by Rad turns that axis to the
        // needle's angle, so the tip crosses the whole track.
        Polyline(ctx, new Pt(80, -7), new(129, -3.2f), new(135, 0), new(129, 3.2f), new(80, 7));
        FillShut(ctx, colour, Css.C("#2b0805"), 1.4f);
        Line(ctx, new(86, 0), new(130, 0), Light(0.75f), 1.2f);
        ctx.Restore();

        // Placed after the Restore, in unturned coordinates: the pin casts no shadow and its
        // highlight stays at the upper left wherever the needle points.
        var pin = OnDial(run.Th, 82);
        Disc(ctx, pin, 6.5f, Brass.Between(pin.x - 2, pin.y - 2, 1, pin.x, pin.y, 6.5f));
        StrokeIn(ctx, C_HEX_EDGE, 1);
    }
}
