using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames;

/// <summary>The green circuit board that many puzzles lie on, its palette, and the layout that the games share.</summary>
public static class Board
{
    /// <summary>A grid's cell size, in whole units, and its top-left corner.</summary>
    public record struct Grid(float s, float ox, float oy);

    // The strip at the top of a panel that the hint pill takes.
    public const float HINT_TOP = 18;
    public const float HINT_H = 36;
    public const float HINT_BAND = 62;

    /// <summary>For the hint pill in a <see cref="DrawCase">case</see>: between the upper screws, and how far it is moved.</summary>
    public const float CaseHintWidth = 280, CaseHintDY = -15;

    /// <summary>The strip at the foot of a panel that the silk print takes.</summary>
    public const float PrintBand = 24;

    /// <summary>The common play panel.</summary>
    public static readonly Box PANEL = new(10, 118, 370, 575);

    /// <summary>Between the play and the buttons that skip it: here the messages of a game that fills its panel cover nothing.</summary>
    public static readonly Box MessageStrip = new(26, PANEL.Bottom - 7, 338, 42);

    public static readonly Colour Mask = Css.C("#14513f");
    public static readonly Colour MaskHi = Css.C("#1d6a52");
    public static readonly Colour MaskLo = Css.C("#0d3a2d");
    public static readonly Colour Silk = Css.C("rgba(235,245,235,0.55)");
    public static readonly Colour SilkDim = Css.C("rgba(235,245,235,0.16)");
    public static readonly Colour Copper = Css.C("#c98a4b");
    public static readonly Colour CopperHi = Css.C("#f2c48a");
    public static readonly Colour CopperDim = Css.C("rgba(201,138,75,0.35)");
    public static readonly Colour Gold = Css.C("#e7c463");
    public static readonly Colour GoldHi = Css.C("#fff1b8");
    public static readonly Colour GoldLo = Css.C("#9a7a2c");
    public static readonly Colour Solder = Css.C("#dfe5ea");
    public static readonly Colour Ink = Css.C("#f4ecdc");
    public static readonly Colour Glow = Css.C("#ffd36a");

    static readonly Colour Hole = Css.C("#0a1a14");
    static readonly Colour FrameEdge = Css.C("#16181c");

    static readonly Gradient Steel = new Gradient().Stop(0, "#a3adb8").Stop(1, "#6d7682");
    static readonly Gradient Green = new Gradient().Stop(0, MaskHi).Stop(0.6f, Mask).Stop(1, MaskLo);
    [Lasts(As.Scratch)] static readonly Gradient PadGold = new();
    [Lasts(As.Scratch)] static readonly float[] CurrentDash = new float[2];

    // Seen from their corner, with x and y pointing into the board.
    static readonly Pt[][] SideTraces = [[new(7, 34), new(7, 78), new(14, 85), new(14, 118)], [new(23, 30), new(23, 54)]];
    static readonly Pt[][] TopTraces = [[new(34, 7), new(86, 7), new(93, 14), new(132, 14)], [new(30, 23), new(54, 23)]];

    /// <summary>The board on box, in its metal frame. Line width, paints, font, alignment and path are left changed.</summary>
    /// <param name="label">Its print when the repair gives none; null leaves the corner bare.</param>
    public static void DrawPCB(VCanvas ctx, Box box, string? label)
    {
        DrawFrame(ctx, box, Steel);

        ctx.RoundRect(box.x, box.y, box.w, box.h, 14);
        ctx.FillPath(Green.Between(box.x + 0.4f * box.w, box.y + 0.3f * box.h, 20, box.Centre.x, box.Centre.y, 0.8f * box.h));
        ctx.FillPath(Paint.Pat(Paint.Grain, 96));
        StrokeIn(ctx, Css.C("#0b2219"), 2.5f);
        for (int corner = 0; corner < 4; corner++)
        {
            var at = box.Corner(corner, 16);
            Pad(ctx, at.x, at.y, 7, 3);
        }

        ctx.FillStyle = SilkDim;
        ctx.Font = new FontSpec(FontFace.Mono, 700, 10);
        ctx.TextAlign = TextAlign.Left;
        ctx.FillText(label == null ? null : MiniGames.Print ?? label, box.x + 30, box.Bottom - 12);
        ctx.TextAlign = TextAlign.Right;
        ctx.FillText("REV 1.2", box.Right - 30, box.Bottom - 12);
        BoardTraces(ctx, box);
    }

    /// <summary>A steel case with a plate set into it, for the puzzles that aren't played on the common board.</summary>
    /// <param name="green">Its stops run from the plate's light spot outwards.</param>
    public static void DrawCase(VCanvas ctx, Box frame, Box plate, Gradient green)
    {
        ctx.Save();
        (ctx.ShadowColor, ctx.ShadowBlur, ctx.ShadowOffsetY) = (Shade(0.5f), 22, 8);
        Slab(ctx, frame, 22, Steel.Along(0, frame.y, 0, frame.Bottom));
        ctx.Restore();
        StrokeIn(ctx, FrameEdge, 3);
        for (int corner = 0; corner < 4; corner++)
            Disc(ctx, frame.Corner(corner, 9), 3.5f, Css.C("#4c545e"));
        Slab(ctx, plate, 14,
            green.Between(plate.x + 0.4f * plate.w, plate.y + 0.3f * plate.h, 20, plate.Centre.x, plate.Centre.y, 0.8f * plate.h));
    }

    /// <summary>Fine lines that rise to the right, so far apart, across a plate with corners of radius r.</summary>
    public static void Hatch(VCanvas ctx, Box plate, float r, float step, Colour colour)
    {
        ctx.Save();
        ctx.RoundRect(plate.x, plate.y, plate.w, plate.h, r);
        ctx.Clip();
        ctx.BeginPath();
        for (float x = plate.x - plate.h; x < plate.Right; x += step)
            AddLine(ctx, x, plate.Bottom, plate.h, -plate.h);
        StrokeIn(ctx, colour, 1);
        ctx.Restore();
    }

    /// <summary>The ornaments in the corners and along the top.</summary>
    public static void BoardTraces(VCanvas ctx, Box box)
    {
        for (int corner = 0; corner < 4; corner++)
        {
            var at = box.Corner(corner, 0);
            bool top = corner < 2;
            ctx.Save();
            ctx.Translate(at.x, at.y);
            ctx.Scale(corner % 2 == 0 ? 1 : -1, top ? 1 : -1);
            ctx.LineCap = LineCap.Round;
            ctx.LineJoin = LineJoin.Round;
            DrawOrnaments(ctx, SideTraces);
            if (top)
                DrawOrnaments(ctx, TopTraces);
            ctx.Restore();
        }

        for (int d = 0; d <= 10; d += 5)
        {
            Polyline(ctx, [new(box.Centre.x - 30 + d, box.y + 6 + d), new(box.Centre.x + 30 - d, box.y + 6 + d)]);
            StrokeIn(ctx, Css.C("rgba(201,138,75,0.32)"), 1.4f);
        }
    }

    /// <summary>A round gold pad, drilled when hole is above 0.</summary>
    public static void Pad(VCanvas ctx, float x, float y, float r, float hole = 0, Colour? tint = null)
    {
        PadGold.ClearStops().Stop(0, GoldHi).Stop(0.55f, tint ?? Gold).Stop(1, GoldLo);
        Disc(ctx, new Pt(x, y), r, PadGold.Between(x - 0.35f * r, y - 0.35f * r, 0.1f * r, x, y, r));
        if (hole > 0)
            Disc(ctx, new Pt(x, y), hole, Hole);
    }

    public static void Trace(VCanvas ctx, List<Pt> pts, float w, Colour colour, float live = 0, float t = 0) =>
        Trace(ctx, pts.AsSpan(), w, colour, live, t);

    /// <summary>A copper trace. With live above 0 it glows, and current runs along it as t goes on.</summary>
    [System.Runtime.CompilerServices.OverloadResolutionPriority(1)]
    public static void Trace(VCanvas ctx, ReadOnlySpan<Pt> pts, float w, Colour colour, float live = 0, float t = 0)
    {
        if (pts.Length < 2)
            return;
        ctx.LineCap = LineCap.Round;
        ctx.LineJoin = LineJoin.Round;
        Polyline(ctx, pts);
        StrokeIn(ctx, Css.C("rgba(0,0,0,0.35)"), w + 4);
        if (live > 0)
        {
            ctx.GlobalAlpha = live * 0.14f;
            StrokeIn(ctx, colour, 3.2f * w);
            ctx.GlobalAlpha = live * 0.22f;
            StrokeIn(ctx, colour, 2 * w);
            ctx.GlobalAlpha = 1;
        }
        StrokeIn(ctx, colour, w);
        StrokeIn(ctx, Css.C("rgba(255,255,255,0.28)"), MathF.Max(0.22f * w, 1));
        if (live <= 0)
            return;

        CurrentDash[0] = 0.5f * w;
        CurrentDash[1] = 2.2f * w;
        ctx.LineDashOffset = -60 * t;
        StrokeIn(ctx, Css.Rgba(255, 250, 220, 0.75f * live), MathF.Max(0.35f * w, 1.5f), CurrentDash);
    }

    public static void RR(VCanvas ctx, float x, float y, float w, float h, float r, bool fresh = true) =>
        ctx.RoundRect(x, y, w, h, r, fresh);

    /// <summary>Approaches a value at the same pace whatever the frame rate.</summary>
    public static float Ease(float cur, float to, float dt, float rate) => cur + (to - cur) * (1 - MathF.Exp(-dt * rate));

    /// <summary>From 0 to 1, slowly at both ends.</summary>
    public static float InOut(float v) => v < 0.5f ? 2 * MathF.Pow(MathF.Max(v, 0), 2) : 1 - 2 * MathF.Pow(MathF.Max(1 - v, 0), 2);

    /// <summary>From 0 to 1, slowing down.</summary>
    public static float Out(float v) => 1 - MathF.Pow(1 - Maths.Clamp01(v), 3);

    /// <summary>The largest grid of whole-unit cells that fits the box with pad to spare, centred in it.</summary>
    public static Grid FitGrid(int cols, int rows, Box box, float pad)
    {
        float s = MathF.Floor(MathF.Min((box.w - 2 * pad) / cols, (box.h - 2 * pad) / rows));
        return new Grid(s, box.x + (box.w - s * cols) / 2, box.y + (box.h - s * rows) / 2);
    }

    /// <summary>The box without its hint strip.</summary>
    public static Box Below(Box box) => new(box.x, box.y + HINT_BAND, box.w, box.h - HINT_BAND);

    /// <summary>The rim round a panel, and the lugs that hold it.</summary>
    public static void DrawFrame(VCanvas ctx, Box box, Gradient metal)
    {
        metal.Along(0, box.y - 10, 0, box.Bottom + 10);
        ctx.Save();
        ctx.ShadowColor = Css.C("rgba(0,0,0,0.5)");
        ctx.ShadowBlur = 22;
        ctx.ShadowOffsetY = 8;
        ctx.RoundRect(box.x - 10, box.y - 10, box.w + 20, box.h + 20, 22);
        ctx.FillPath(metal);
        ctx.Restore();
        StrokeIn(ctx, FrameEdge, 3);

        // The screws lie outside the frame's round corners, so each sits on a lug.
        for (int corner = 0; corner < 4; corner++)
        {
            var at = box.Corner(corner, -5);
            Disc(ctx, at, 7, metal);
            Disc(ctx, at, 3.5f, Css.C("#4c545e"));
            Polyline(ctx, [new(at.x - 1.8f, at.y + 1.8f), new(at.x + 1.8f, at.y - 1.8f)]);
            StrokeIn(ctx, FrameEdge, 1);
        }
    }

    static void DrawOrnaments(VCanvas ctx, Pt[][] traces)
    {
        foreach (var trace in traces)
        {
            Polyline(ctx, trace);
            StrokeIn(ctx, Css.C("rgba(0,0,0,0.22)"), 3.4f);
            StrokeIn(ctx, Css.C("rgba(201,138,75,0.45)"), 1.6f);
            foreach (var end in (ReadOnlySpan<Pt>)[trace[0], trace[^1]])
            {
                Disc(ctx, end, 2.8f, Css.C("rgba(231,196,99,0.6)"));
                Disc(ctx, end, 1.1f, Hole);
            }
        }
    }
}
