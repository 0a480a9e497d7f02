/*
 * Paints one frame of the window from back to front: the board, the obstacles, the port's name,
 * the cord, the plug, then sparks and floating words, and last the flash, the confetti and the
 * meter. Draw moves and scales the canvas once, so that the rest works in units of W by H. Sy and
 * At turn a place on the board into one in the window. What is painted comes from Seen, which is
 * the lesson's run while there is one. StrokeIn and Clip work on the path that the shape before
 * them left.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.PullCord;

// The window that scrolls with the plug: the order of its layers, the board and its ports, what floats over it, and the cord's meter.
public sealed partial class PullCordGame
{
    /// <summary>The window's size in the board's units, and its corner on the stage.</summary>
    const float W = 360, H = 640, OX = 26.7f, OY = 118;

    /// <summary>Where the port's name waits, below the heading and the meter.</summary>
    const float TagY = 104;

    static readonly Colour DARK = Css.C("#16181c"), PLUG = Css.C("#f2f2ee"), WIRE = Css.C("#f08a24"), RED = Css.C("#ff5a5f");
    static readonly Colour OUT = Css.C("#1a1d22"), RIVET = Css.C("#4c545e"), Outline = Css.C("rgba(8,22,16,0.9)");
    static readonly string[] OTHER_WIRES = ["#2f6fd6", "#24272c", "#3fae4a", "#d8342a", "#8e4ec6"];

    /// <summary>
    /// Only the stops are fixed here. Along places them for each use, across the side rails or up
    /// the top frame. MASK_G can hold its x from 52 to 308, since scrolling changes only y.
    /// </summary>
    static readonly Gradient Rail = new Gradient().Stop(0, "#a3adb8").Stop(1, "#6d7682");
    static readonly Gradient MASK_G = Gradient.Linear(52, 0, 308, 0).Stop(0, Board.MaskLo).Stop(0.5f, Board.Mask).Stop(1, Board.MaskLo);
    static readonly Gradient WarmGlow = new Gradient().Stop(0, Board.Glow).Stop(1, Board.Glow.WithAlpha(0));

    /// <summary>
    /// Drawing has a generator of its own. Draw takes two numbers a frame, and a run that shared it
    /// would depend on the frame rate.
    /// </summary>
    readonly Random shakeRnd = new(5);
    readonly KeptText<int> meterText = new(mm => $"{mm}");

    /// <summary>The span of the board that can be seen.</summary>
    double TopS => Seen.CamS + RunState.HEAD_Y + 10;

    /// <summary>
    /// Sy(TopS) is -10 and Sy(BottomS) is H + 10 = 650, so a test against these two has 10 units to
    /// spare at either edge.
    /// </summary>
    double BottomS => TopS - H - 20;

    public override void Draw(VCanvas ctx, float t)
    {
        var fx = Seen.Fx;
        ctx.Save();
        ctx.Translate(OX, OY);
        ctx.Scale(K, K);
        // The frame reaches 6 units out of the window, so it has to be painted before the clip is
        // set.
        Slab(ctx, -6, -6, W + 12, H + 12, 32, Css.C("#2a3040"));
        ctx.RoundRect(0, 0, W, H, 26);
        ctx.Clip();
        (ctx.LineCap, ctx.LineJoin) = (LineCap.Round, LineJoin.Round);
        ctx.Save();
        // Shifts the picture by up to half of fx.Shake either way on both axes. The inner Save
        // ends before the flash, the confetti and the meter, which therefore stay still.
        ctx.Translate((shakeRnd.NextSingle() - 0.5f) * fx.Shake, (shakeRnd.NextSingle() - 0.5f) * fx.Shake);
        DrawBoard(ctx);
        DrawObstacles(ctx);
        if (Seen.Phase is not (Phase.Flow or Phase.Done))
            DrawPortTag(ctx);
        DrawWire(ctx);
        DrawDevice(ctx);
        DrawAim(ctx);
        DrawPlugNow(ctx);
        foreach (var spark in fx.Sparks)
            Disc(ctx, At(spark.At.X, spark.At.Y), spark.R, spark.Col.WithAlpha(Maths.Clamp01(2 * spark.Life)));
        foreach (var text in fx.Floats)
            DrawFloat(ctx, text);
        ctx.Restore();

        if (fx.FlashK > 0)
            Slab(ctx, 0, 0, W, H, 0, Css.Rgba(160, 230, 255, 0.22f * fx.FlashK));
        foreach (var piece in fx.Confetti)
        {
            // Confetti is placed in window units and doesn't pass through At, so unlike the sparks
            // it doesn't scroll with the board.
            ctx.Save();
            ctx.Translate(piece.At.X, piece.At.Y);
            ctx.Rotate(piece.Rot);
            Slab(ctx, -piece.Size.X / 2, -piece.Size.Y / 2, piece.Size.X, piece.Size.Y, 0, piece.Col.WithAlpha(Maths.Clamp01(piece.Life)));
            ctx.Restore();
        }
        // DrawCable leaves the canvas moved and scaled, and the Restore after it undoes that, so
        // nothing may be painted between them. ShowHand follows the Restore because it works in
        // stage units.
        if (lesson == null)
            DrawCable(ctx);
        ctx.Restore();
        ShowHand();
    }

    static string OtherPort(int k) => k switch
    {
        0 => L.Tr("NGUỒN", "POWER"),
        1 => L.Tr("QUẠT", "FAN"),
        2 => L.Tr("NÚT", "BUTTON"),
        3 => L.Tr("LED", "LED"),
        4 => L.Tr("MIC", "MIC"),
        _ => L.Tr("PIN", "BATTERY"),
    };

    /// <summary>The canvas doesn't clip text, so what would leave the window is left out.</summary>
    static bool Fits(Pt at, float half) => at.y - half >= 0 && at.y + half <= H;

    /// <summary>
    /// Half the height is taken as 0.6 of the size: at size 10 a label is painted for y from 6 to
    /// 634 and is otherwise left out whole. The test needs y in window units, so a caller must not
    /// have moved the origin to the label.
    /// </summary>
    static void Silk(VCanvas ctx, string text, Pt at, float size, Colour colour, TextAlign align = TextAlign.Center)
    {
        if (Fits(at, 0.6f * size))
            Txt(ctx, text, at.x, at.y, size, 700, colour, align);
    }

    /// <summary>
    /// Sets the alpha back to 1 and not to what it was, so it doesn't suit a drawing that is itself
    /// being faded.
    /// </summary>
    static void Glow(VCanvas ctx, Pt at, float inner, float r, float alpha)
    {
        ctx.GlobalAlpha = alpha;
        Disc(ctx, at, r, WarmGlow.Between(at.x, at.y, inner, at.x, at.y, r));
        ctx.GlobalAlpha = 1;
    }

    /// <summary>
    /// The board's s grows upwards and the window's y downwards. A place at CamS lands at HEAD_Y,
    /// and one 100 further up the board at HEAD_Y - 100.
    /// </summary>
    float Sy(double s) => (float)(Seen.CamS - s + RunState.HEAD_Y);

    Pt At(double x, double s) => new((float)x, Sy(s));

    void DrawBoard(VCanvas ctx)
    {
        // Reaches 20 units past the window, so that a shake of less than that uncovers no edge.
        Slab(ctx, -20, -20, W + 40, H + 40, 0, OUT);
        // Cuts the board to what is in sight and to its own ends. The 46 above the ports is the
        // height of the top frame.
        double low = Math.Max(BottomS, Level.START_S), high = Math.Min(TopS, Seen.Lv.Len + 46);
        float top = Sy(high), height = Sy(low) - top;
        foreach (float x in (ReadOnlySpan<float>)[38, 308])
        {
            Slab(ctx, x, top, 14, height, 0, Rail.Along(x, 0, x + 14, 0));
            Slab(ctx, x < 180 ? x : x + 12.5f, top, 1.5f, height, 0, DARK);
            // Rivets sit at multiples of 110 on the board and so scroll with it. With low at 250
            // the first is at 3 * 110 = 330.
            for (double s = Math.Ceiling(low / 110) * 110; s <= high; s += 110)
                Disc(ctx, At(x + 7, s), 2.6f, RIVET);
        }
        DrawMask(ctx, Math.Max(low, -120), Math.Min(high, Seen.Lv.Len));
        Slab(ctx, 38, Sy(Level.START_S) - 4, 284, 10, 0, Css.C("#6d7682"));
        Slab(ctx, 38, Sy(Level.START_S) + 5, 284, 1.5f, 0, DARK);
        // The arrows start 300 below the ports, and the rest is higher still. The other 30 have
        // them painted before they come into view.
        if (TopS < Seen.Lv.Len - 330)
            return;

        for (double s = Seen.Lv.Len - 300; lesson == null && s < Seen.Lv.Len - 70; s += 46)
        {
            var at = At(Seen.Lv.PortX, s);
            Polyline(ctx, at.Moved(-11, 6), at.Moved(0, -5), at.Moved(11, 6), at.Moved(11, 11), at, at.Moved(-11, 11));
            ctx.FillPath(Board.Glow.WithAlpha(0.55f));
        }
        float y = Sy(Seen.Lv.Len);
        Slab(ctx, 38, y - 46, 284, 46, 0, Rail.Along(0, y, 0, y - 46));
        Slab(ctx, 38, y - 1.5f, 284, 1.5f, 0, DARK);
        Disc(ctx, new(45, y - 23), 2.6f, RIVET);
        Disc(ctx, new(315, y - 23), 2.6f, RIVET);
        // The comparison is exact, so PortX must equal a value in PORTS for a port to be drawn as
        // free. Adding the port to the seed gives neighbours different wires and names.
        for (int port = 0; port < Level.PORTS.Length; port++)
            DrawPort(ctx, At(Level.PORTS[port], Seen.Lv.Len), Level.PORTS[port] == Seen.Lv.PortX, Seen.Lv.Seed + port);
    }

    /// <summary>The free port's name, on the frame above it. While the port is out of sight it waits at the upper edge, in the port's column.</summary>
    void DrawPortTag(VCanvas ctx)
    {
        string name = Seen.Lv.Label;
        ctx.Font = new FontSpec(FontFace.SysUI, 800, 14);
        // The tag sits 30 above the port, but no higher than TagY: for a port at y 200 it is at
        // 170, for one at y 50 it stays at 104. The font is set first because the width is
        // measured in it.
        float width = ctx.MeasureText(name) + 22, port = Sy(Seen.Lv.Len), y = MathF.Max(port - 30, TagY);
        // Keeps the tag between the rails, while its tip stays at the port's own x. The name and
        // its padding may take 256 units at most, as Math.Clamp throws when its minimum exceeds
        // its maximum.
        Pt at = new(Math.Clamp((float)Seen.Lv.PortX, 52 + width / 2, 308 - width / 2), y);
        bool inSight = port - 30 >= TagY;
        float points = inSight ? 1 : -1, nod = 2 * MathF.Sin(5 * (float)Seen.T);
        // Points down at a port in sight, or up and nodding by 2 at one further on. The tag is
        // painted afterwards and hides the triangle's base, which is at most 12 from y.
        Pt tip = new((float)Seen.Lv.PortX, y + points * (19 + (inSight ? 0 : nod)));
        Polyline(ctx, tip.Moved(-8, -points * 9), tip.Moved(8, -points * 9), tip);
        ctx.FillPath(Board.Glow);
        Slab(ctx, at.x - width / 2, y - 12, width, 24, 12, Board.Glow);
        Txt(ctx, name, at.x, y, 14, 800, DARK);
    }

    void DrawMask(VCanvas ctx, double low, double high)
    {
        ctx.Save();
        // The slab's path also becomes the clip, which keeps traces and holes off the rails.
        Slab(ctx, 52, Sy(high), 256, Sy(low) - Sy(high), 0, MASK_G);
        ctx.Clip();
        foreach (double[] trace in Seen.Lv.Traces)
        {
            // A trace is a flat list of x, s, x, s. The first s is read as its lowest and the last
            // as its highest, so a trace has to run up the board, or it could be skipped while in
            // sight.
            if (trace[^1] < BottomS - 20 || trace[1] > TopS + 20)
                continue;
            ctx.BeginPath();
            for (int i = 0; i < trace.Length; i += 2)
                ctx.LineTo((float)trace[i], Sy(trace[i + 1]));
            StrokeIn(ctx, Board.CopperDim, 3);
            Hole(At(trace[0], trace[1]), 4, 1.6f, Board.MaskLo);
            Hole(At(trace[^2], trace[^1]), 4, 1.6f, Board.MaskLo);
        }
        // Holes come at 260, 780, 1300 and so on. The loop starts in the block of 520 that holds
        // low: for 600 that is 520 + 260 = 780.
        for (double s = Math.Max(0, Math.Floor(low / 520)) * 520 + 260; s < high; s += 520)
        {
            Hole(At(64, s), 7, 4, OUT);
            Hole(At(296, s), 7, 4, OUT);
        }
        ctx.Restore();

        void Hole(Pt at, float r, float bore, Colour inside)
        {
            Disc(ctx, at, r, Board.GoldLo);
            Disc(ctx, at, bore, inside);
        }
    }

    /// <summary>
    /// The number picks the wire and the name by its remainder. It must not be negative, since a
    /// negative remainder is no valid index.
    /// </summary>
    void DrawPort(VCanvas ctx, Pt at, bool free, int number)
    {
        (float x, float y) = at;
        if (free)
            Glow(ctx, at.Moved(0, 6), 2, 36, 0.5f + 0.2f * (float)Math.Sin(6 * Seen.T));
        Slab(ctx, x - 15, y - 10, 30, 22, 3, PLUG);
        StrokeIn(ctx, DARK, 2);
        Slab(ctx, x - 15, y - 10, 30, 4, 0, Css.C("#c9ced8"));
        if (free)
        {
            Slab(ctx, x - 10, y - 3, 20, 12, 2, Css.C("#3a3f48"));
            Slab(ctx, x - 6, y - 1, 3, 8, 0, Board.Gold);
            Slab(ctx, x + 3, y - 1, 3, 8, 0, Board.Gold);
        }
        else
        {
            // One path is stroked twice, 7 wide and then 4, which leaves a dark edge of 1.5 on
            // both sides of the wire.
            Line(ctx, at.Moved(0, -8), at.Moved(0, -50), DARK, 7);
            StrokeIn(ctx, Css.C(OTHER_WIRES[number % OTHER_WIRES.Length]), 4);
            Slab(ctx, x - 11, y - 6, 22, 15, 2, Css.C("#e6e6e0"));
            StrokeIn(ctx, DARK, 1.6f);
        }
        if (!free)
            Silk(ctx, OtherPort(number % 6), at.Moved(0, 21), 8.5f, Board.Silk);
        // Under the label, which is too long to have it beside it.
        Disc(ctx, at.Moved(13, 30), 2, Css.C(!free || Seen.Phase is Phase.Flow or Phase.Done ? "#3ddc84" : "#5b6478"));
    }

    void DrawFloat(VCanvas ctx, Effects.FloatText text)
    {
        var at = At(text.At.X, text.At.Y);
        string? words = text.Kind switch
        {
            Effects.Says.Wire => L.Tr("Hết dây!", "Out of cord!"),
            Effects.Says.Click => L.Tr("Tách!", "Click!"),
            Effects.Says.Done => Seen.Lv.Done,
            _ => null,
        };
        if (!Fits(at, words == null ? text.Size : 0.6f * text.Size))
            return;
        ctx.Save();
        ctx.GlobalAlpha = 2 * text.Life;
        if (words == null)
        {
            ctx.Translate(at.x, at.y);
            // Notes are designed for a size of 20, so a Size of 30 enlarges them, outline
            // included, by 1.5.
            ctx.Scale(text.Size / 20, text.Size / 20);
            Note(ctx, text.Kind == Effects.Says.Notes, Outline, 2);
            Note(ctx, text.Kind == Effects.Says.Notes, Board.Glow, 0);
        }
        else
        {
            (ctx.Font, ctx.TextAlign, ctx.TextBaseline) =
                (new FontSpec(FontFace.SysUI, 800, text.Size), TextAlign.Center, TextBaseline.Middle);
            ctx.FillStyle = Outline;
            ctx.FillText(words, at.x, at.y, MathF.Max(3, 0.2f * text.Size));
            ctx.FillStyle = text.Kind == Effects.Says.Wire ? RED : Board.Glow;
            ctx.FillText(words, at.x, at.y);
        }
        ctx.Restore();
    }

    /// <summary>
    /// The value grown is added to the heads' radii and twice to the line's width, so a pass with 2
    /// shows 2 units all round the pass with 0 painted over it.
    /// </summary>
    static void Note(VCanvas ctx, bool two, Colour colour, float grown)
    {
        foreach (var head in two ? (ReadOnlySpan<Pt>)[new(-6, 6), new(4, 4)] : [new(-3, 5)])
            Oval(ctx, head, (two ? 3.6f : 4.2f) + grown, (two ? 2.8f : 3.2f) + grown, colour, -0.4f);
        if (two)
        {
            Polyline(ctx, new(-3, 5.5f), new(-3, -7), new(7, -9), new(7, 3.5f));
        }
        else
        {
            Polyline(ctx, new(0.8f, 4), new(0.8f, -8));
            // Goes on from the stem's last point, so nothing may start a new path before StrokeIn.
            ctx.QuadraticCurveTo(2, -3, 6, -2);
        }
        StrokeIn(ctx, colour, 2.2f + 2 * grown);
    }

    /// <summary>The meter: red as soon as the cord left is hardly more than the straight way.</summary>
    void DrawCable(VCanvas ctx)
    {
        // Rounds up, so that 0 shows only when the cord is used up. Taking off 0.001 keeps 12.0004
        // at 12 instead of 13.
        string number = meterText.For((int)Math.Ceiling(Seen.Remaining - 0.001)), unit = L.Tr("mm", "mm");
        ctx.Font = new FontSpec(FontFace.SysUI, 800, 18);
        float numberWidth = ctx.MeasureText(number);
        ctx.Font = new FontSpec(FontFace.SysUI, 700, 12);
        // The 48 are 32 before the number, where the small cord is drawn, 5 between number and
        // unit, and 11 at the end. The fonts measured here must match those of the two Txt calls.
        float width = 48 + numberWidth + ctx.MeasureText(unit);
        // On the other side from the port's name.
        float left = Seen.Lv.PortX > Level.TCX ? 12 : 348 - width;
        // The comparison applies to all three phases. With 40 left to go, the meter is red at 44
        // of cord and not at 45.
        bool low = Seen.Phase is Phase.Ready or Phase.Run or Phase.Fail && Seen.Remaining < Seen.DistLeft + 5;
        Slab(ctx, left, 80, width, 38, 12, Css.C(low ? "#c62f35" : "rgba(10,26,20,0.78)"));
        Txt(ctx, number, left + 32, 99, 18, 800, Board.Ink, TextAlign.Left);
        Txt(ctx, unit, left + 37 + numberWidth, 99, 12, 700, Board.Ink.WithAlpha(0.8f), TextAlign.Left);
        ctx.Translate(left + 9, 90);
        ctx.Scale(0.75f, 0.75f);
        Polyline(ctx, new Pt(4, 20));
        ctx.BezierCurveTo(8, 19, 8, 14, 12, 13);
        ctx.BezierCurveTo(16, 12, 17, 8, 16, 5);
        StrokeIn(ctx, WIRE, 3.4f);
        Slab(ctx, 12.5f, 1.5f, 9, 7, 1.5f, PLUG);
    }
}
