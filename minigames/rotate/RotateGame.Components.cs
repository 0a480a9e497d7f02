/*
 * Draws the parts of a board with vector shapes: battery, USB port, bulb, chip, screwed plate and
 * spark. Sizes are mostly fractions of the cell side s, with a least width for thin lines so that
 * they stay visible in small cells. Shapes are painted from back to front, so order decides what
 * is hidden. Sources and lamps are drawn around the origin, which the caller must have moved and
 * turned; the screw plate and screws take the cell's corner, and the spark its centre.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Rotate;

// What sits on the tracks, in a cell of side s. Sources and lamps are drawn with +y pointing out through their opening.
public sealed partial class RotateGame
{
    static readonly Colour INK = Css.C("#14171b");
    static readonly Colour Tin = Css.C("#c9d0d6");
    static readonly Colour Cyan = Css.C("#3fd8f5");

    /// <summary>By owner: the lit glass from its centre to its edge, the channels of its glow, and the tinted base.</summary>
    static readonly (string g0, string g1, string g2, int sr, int sg, int sb, Gradient screwBase)[] LAMP =
    [
        ("#fffbe8", "#ffd75a", "#ff9a1c", 255, 170, 40, Tones("#b5662e", 0.35f, "#ffc28f", "#8a420f")),
        ("#f2feff", "#8ff0ff", "#19b9e0", 60, 200, 255, Tones("#1f7891", 0.35f, "#9beeff", "#155f73")),
    ];

    /// <summary>
    /// Corners in fractions of s, in the order in which DrawBolt joins them.
    /// </summary>
    static readonly Pt[] BOLT =
    [
        new(0.03f, -0.07f), new(-0.045f, 0.03f), new(0, 0.03f), new(-0.025f, 0.115f),
        new(0.055f, 0.005f), new(0.01f, 0.005f), new(0.04f, -0.07f),
    ];

    static readonly Gradient PlainBase = Tones("#8a939c", 0.35f, "#eef1f4", "#6f7881");
    static readonly Gradient BatteryBody = Tones("#2b3038", 0.4f, "#3d434c", "#16191d");
    static readonly Gradient BatteryWrap = Tones("#d9580c", 0.4f, "#ff8a3a", "#a33d05");
    static readonly Gradient UsbBody = Tones("#3c424b", "#17191d");
    static readonly Gradient UsbPort = Tones("#f4f7f9", 0.5f, "#b9c1c9", "#7c858e");
    static readonly Gradient ChipBody = Tones("#454b54", "#1b1e23");
    static readonly Gradient Plate = Tones("rgba(150,160,172,0.42)", "rgba(70,78,88,0.42)");
    static readonly Gradient ScrewHead = Tones("#f6f8fa", "#7f8790");
    static readonly Gradient SparkGlow = Tones("rgba(255,250,220,0.9)", 0.35f, "rgba(255,200,90,0.45)", "rgba(255,90,60,0)");

    static Gradient Tones(string from, string to) => new Gradient().Stop(0, from).Stop(1, to);

    static Gradient Tones(string from, float at, string middle, string to) => new Gradient().Stop(0, from).Stop(at, middle).Stop(1, to);

    /// <summary>
    /// A side of 100 gives 2.6; below about 62 the width stays at 1.6.
    /// </summary>
    static float OutlineWidth(float s) => MathF.Max(1.6f, 0.026f * s);

    /// <summary>A filled rounded rectangle, in ink when it is given an outline.</summary>
    static void Slab(VCanvas ctx, float x, float y, float w, float h, float r, Paint paint, float outline = 0)
    {
        // The path is still current on return, and DrawBattery relies on that to clip to the slab
        // it has just filled.
        ctx.RoundRect(x, y, w, h, r);
        ctx.FillPath(paint);
        if (outline > 0)
            StrokeIn(ctx, INK, outline);
    }

    static void DrawBattery(VCanvas ctx, float s)
    {
        float lw = OutlineWidth(s);
        (float x, float y, float w, float h, float r) = (-0.2f * s, -0.3f * s, 0.4f * s, 0.5f * s, 0.07f * s);
        // The shadow is the body's shape moved by a fixed 1.5 and 2.5, whatever the cell's size.
        Slab(ctx, x + 1.5f, y + 2.5f, w, h, r, Shade(0.35f));
        // The terminal runs from 0.18 to 0.26 of s and the body ends at 0.2, so drawing the body
        // later hides its inner end.
        Slab(ctx, -0.07f * s, 0.18f * s, 0.14f * s, 0.08f * s, 0.025f * s, Tin, lw);

        ctx.Save();
        // x is negative, so the shading runs from the left edge to the right one, -x.
        Slab(ctx, x, y, w, h, r, BatteryBody.Along(x, 0, -x, 0));
        // The clip gives the square-cornered wrap and gloss the body's round corners. Restore must
        // lift it before the outline, or the outer half of that line would be cut off.
        ctx.Clip();
        ctx.FillStyle = BatteryWrap.Along(x, 0, -x, 0);
        ctx.FillRect(x, 0.02f * s, w, 0.18f * s);
        ctx.FillStyle = Css.C("rgba(255,255,255,0.28)");
        ctx.FillRect(-0.36f * w, y, 0.1f * w, h);
        ctx.Restore();

        ctx.RoundRect(x, y, w, h, r);
        // The seam on the wrap's upper edge joins the outline's path, so one stroke draws both.
        AddLine(ctx, x, 0.02f * s, w, 0);
        StrokeIn(ctx, INK, lw);

        float sign = MathF.Max(2, 0.035f * s);
        // The plus lies on the wrap, near the terminal and the opening; the minus drawn next lies
        // at the far end.
        Cross(ctx, new Pt(0, 0.11f * s), 0.055f * s);
        StrokeIn(ctx, Css.C("#fff4e6"), sign);
        ctx.BeginPath();
        AddLine(ctx, -0.055f * s, -0.14f * s, 0.11f * s, 0);
        StrokeIn(ctx, Tin, sign);
    }

    static void DrawUsb(VCanvas ctx, float s)
    {
        float lw = OutlineWidth(s);
        // The two contacts reach from 0.14 to 0.23 of s. The body, drawn over them, ends at 0.16
        // and leaves only their tips in view.
        Slab(ctx, -0.09f * s, 0.14f * s, 0.04f * s, 0.09f * s, 0.015f * s, Tin);
        Slab(ctx, 0.05f * s, 0.14f * s, 0.04f * s, 0.09f * s, 0.015f * s, Tin);
        Slab(ctx, -0.23f * s + 1.5f, -0.28f * s + 2.5f, 0.46f * s, 0.44f * s, 0.06f * s, Shade(0.35f));
        Slab(ctx, -0.23f * s, -0.28f * s, 0.46f * s, 0.44f * s, 0.06f * s, UsbBody.Along(0, -0.28f * s, 0, 0.16f * s), lw);
        UsbPort.Along(0, -0.24f * s, 0, -0.09f * s);
        Slab(ctx, -0.18f * s, -0.24f * s, 0.36f * s, 0.15f * s, 0.075f * s, UsbPort, MathF.Max(1.2f, 0.8f * lw));
        Slab(ctx, -0.15f * s, -0.21f * s, 0.3f * s, 0.09f * s, 0.045f * s, Css.C("#0b0d10"));
        Slab(ctx, -0.108f * s, -0.177f * s, 0.216f * s, 0.024f * s, 0.012f * s, Cyan);
        // At the origin the bolt fits between the port, which ends at -0.09 of s, and the body's
        // lower edge at 0.16.
        DrawBolt(ctx, default, s, Cyan);
    }

    static void DrawBolt(VCanvas ctx, Pt at, float s, Colour colour)
    {
        ctx.BeginPath();
        // No MoveTo is needed: the first LineTo after BeginPath sets the starting point.
        foreach (var corner in BOLT)
            ctx.LineTo(at.x + corner.x * s, at.y + corner.y * s);
        ctx.ClosePath();
        ctx.FillPath(colour);
    }

    /// <summary>
    /// p blends from the unlit colours at 0 to the lit ones at 1. Owner 1 gets the blue lamp and
    /// any other the amber one; tinted colours the metal base by owner even when the lamp is dark.
    /// </summary>
    static void DrawBulb(VCanvas ctx, float s, float p, int owner, bool tinted)
    {
        float lw = OutlineWidth(s);
        (float r, float cy) = (0.2f * s, -0.1f * s);
        bool blue = owner == 1;
        var lamp = LAMP[blue ? 1 : 0];

        Slab(ctx, -0.07f * s, 0.17f * s, 0.14f * s, 0.1f * s, 0.03f * s, INK);
        var metal = (tinted ? lamp.screwBase : PlainBase).Along(-0.13f * s, 0, 0.13f * s, 0);
        Slab(ctx, -0.13f * s, 0.04f * s, 0.26f * s, 0.16f * s, 0.035f * s, metal, lw);
        ctx.BeginPath();
        // The two grooves lie at one and two thirds of the base's height: 0.04 + 0.16 / 3 is about
        // 0.093.
        AddLine(ctx, -0.12f * s, 0.093f * s, 0.24f * s, 0);
        AddLine(ctx, -0.12f * s, 0.147f * s, 0.24f * s, 0);
        StrokeIn(ctx, Css.C("rgba(20,23,27,0.55)"), MathF.Max(1, 0.6f * lw));

        ctx.Save();
        // A nearly dark lamp skips the shadow altogether. Save and Restore keep the glow on the
        // glass and off the outline, filament and gleams that follow.
        if (p > 0.03f)
        {
            ctx.ShadowColor = Css.Rgba(lamp.sr, lamp.sg, lamp.sb, 0.95f * p);
            ctx.ShadowBlur = 0.45f * s * p;
        }
        ctx.BeginPath();
        ctx.MoveTo(-0.1f * s, 0.045f * s);
        ctx.LineTo(-0.12f * s, cy + 0.62f * r);
        // With y pointing down, the arc goes from lower left over the top to lower right. The gap
        // it leaves at the bottom is closed by the neck's straight sides.
        ctx.Arc(0, cy, r, 0.72f * MathF.PI, 2.28f * MathF.PI);
        ctx.LineTo(0.1f * s, 0.045f * s);
        ctx.ClosePath();
        ctx.HintShadowCircle(0, cy, 1.05f * r);
        // Blend is shared with DrawChip, so the old stops must be cleared before new ones are
        // added.
        Blend.ClearStops().Stop(0, Css.Mix("#d7e2e8", lamp.g0, p)).Stop(0.55f, Css.Mix("#93a4ae", lamp.g1, p));
        Blend.Stop(1, Css.Mix("#5d6d77", lamp.g2, p));
        // The small inner circle sits up and to the left of the glass's centre, which puts the
        // brightest spot there.
        ctx.FillPath(Blend.Between(-0.3f * r, cy - 0.35f * r, 0.1f * r, 0, cy, 1.15f * r));
        ctx.Restore();
        // The glass is still the current path, since Restore brings back the drawing state but not
        // the path.
        StrokeIn(ctx, INK, lw);

        DrawFilament(ctx, s, cy + 0.02f * s, p, blue);
        ctx.BeginPath();
        ctx.Arc(0, cy, 0.7f * r, 1.08f * MathF.PI, 1.42f * MathF.PI);
        StrokeIn(ctx, Css.C("rgba(255,255,255,0.85)"), MathF.Max(1.6f, 0.03f * s));
        Disc(ctx, new Pt(0.05f * r, cy - 0.72f * r), MathF.Max(1.2f, 0.018f * s), Css.C("rgba(255,255,255,0.9)"));
    }

    static void DrawFilament(VCanvas ctx, float s, float y, float p, bool blue)
    {
        ctx.BeginPath();
        // The posts lean outwards and end at x = -0.06 and 0.06 of s on height y, where the zigzag
        // begins and ends.
        AddLine(ctx, -0.05f * s, 0.04f * s, -0.01f * s, y - 0.04f * s);
        AddLine(ctx, 0.05f * s, 0.04f * s, 0.01f * s, y - 0.04f * s);
        StrokeIn(ctx, Css.Mix("#59626a", blue ? "#1689a6" : "#b65a0c", p), MathF.Max(1, 0.016f * s));
        ctx.BeginPath();
        for (int i = 0; i <= 6; i++)
            ctx.LineTo((0.02f * i - 0.06f) * s, y - i % 2 * 0.035f * s);
        StrokeIn(ctx, Css.Mix("#6b5b4c", blue ? "#e8fdff" : "#fff6c8", p), MathF.Max(1.2f, 0.02f * s));
    }

    static void DrawChip(VCanvas ctx, float s, float p, int owner)
    {
        (float w, float h, float leg) = (0.36f * s, 0.46f * s, 0.075f * s);
        float lc = MathF.Max(1.5f, 0.024f * s);
        bool blue = owner == 1;
        Slab(ctx, -w / 2 - leg + 1.5f, -h / 2 + 2.5f, w + 2 * leg, h, 0.05f * s, Shade(0.35f));

        float thick = MathF.Max(3, 0.055f * s);
        Blend.ClearStops().Stop(0, "#f3f5f7").Stop(1, Css.Mix("#8e969f", blue ? "#3aa6c0" : "#c98a4a", p));
        // Rows -1, 0 and 1 put the legs at 0.3 of the height above the middle, on it and below it.
        for (int row = -1; row <= 1; row++)
        {
            float y = 0.3f * h * row - thick / 2;
            // Each leg is 2 longer than what shows, and that end goes under the body, which is
            // drawn afterwards, so no gap appears at the edge.
            foreach (float x in (ReadOnlySpan<float>)[-w / 2 - leg, w / 2 - 2])
                Slab(ctx, x, y, leg + 2, thick, MathF.Min(2, thick / 3), Blend.Along(0, y, 0, y + thick), MathF.Max(1, 0.7f * lc));
        }

        Slab(ctx, -w / 2, -h / 2, w, h, 0.045f * s, ChipBody.Along(0, -h / 2, 0, h / 2), lc);
        // The inset of 1.4 line widths keeps the pale inner line clear of the dark outline.
        float inset = 1.4f * lc;
        ctx.RoundRect(inset - w / 2, inset - h / 2, w - 2 * inset, h - 2 * inset, 0.03f * s);
        StrokeIn(ctx, Css.C("rgba(255,255,255,0.14)"), MathF.Max(1, 0.6f * lc));
        ctx.BeginPath();
        // From 0 to pi with y down, the half circle hangs from the top edge into the body as a
        // notch.
        ctx.Arc(0, -h / 2, 0.13f * w, 0, MathF.PI);
        ctx.FillPath(Css.C("#0f1114"));

        ctx.Save();
        // Only the small lamp on the chip glows, so the shadow is set inside Save and Restore and
        // does not reach the print.
        if (p > 0.05f)
        {
            ctx.ShadowColor = blue ? Css.Rgba(60, 200, 255, p) : Css.Rgba(255, 160, 40, p);
            ctx.ShadowBlur = 0.12f * s * p;
        }
        Disc(ctx, new Pt(-0.26f * w, -0.3f * h), 0.075f * w, Css.Mix("#5d646e", blue ? "#7fe8ff" : "#ffb347", p));
        ctx.Restore();

        var print = Css.C("rgba(225,230,236,0.34)");
        float line = MathF.Max(1.5f, 0.022f * s);
        Slab(ctx, -0.28f * w, 0, 0.56f * w, line, 1, print);
        Slab(ctx, -0.28f * w, 0.14f * h, 0.36f * w, line, 1, print);
    }

    static void DrawScrewPlate(VCanvas ctx, float x, float y, float s)
    {
        Well(ctx, x, y, s);
        // Fills and then strokes the path that Well leaves behind, so nothing may begin another
        // path in between.
        ctx.FillPath(Plate.Along(x, y, x + s, y + s));
        StrokeIn(ctx, Css.C("rgba(200,208,216,0.35)"), 1.2f);
    }

    static void DrawScrews(VCanvas ctx, float x, float y, float s)
    {
        float q = MathF.Max(3.4f, 0.065f * s);
        for (int corner = 0; corner < 4; corner++)
        {
            // Corners 0 and 1 are the upper ones and even numbers the left ones: corner 2 is at
            // 0.15 across and 0.85 down.
            var at = new Pt(x + (corner % 2 == 0 ? 0.15f : 0.85f) * s, y + (corner < 2 ? 0.15f : 0.85f) * s);
            Disc(ctx, new Pt(at.x + 0.8f, at.y + 1.3f), q + 0.6f, Shade(0.4f));
            Disc(ctx, at, q, ScrewHead.Between(at.x - 0.4f * q, at.y - 0.4f * q, 0.3f, at.x, at.y, q));
            Ring(ctx, at, q, INK, 1);
            ctx.BeginPath();
            // The last two arguments are a length along each axis: from (-0.55, -0.2) by (1.1,
            // 0.4) ends at (0.55, 0.2), so the slot passes through the centre. The second slot
            // crosses it at a right angle.
            AddLine(ctx, at.x - 0.55f * q, at.y - 0.2f * q, 1.1f * q, 0.4f * q);
            AddLine(ctx, at.x - 0.2f * q, at.y + 0.55f * q, 0.4f * q, -1.1f * q);
            StrokeIn(ctx, Css.C("#2a2e34"), MathF.Max(1, 0.3f * q));
        }
    }

    static void DrawSpark(VCanvas ctx, float x, float y, float s, float t)
    {
        float k = 0.24f * s;
        ctx.Save();
        ctx.Translate(x, y);
        // The glow is drawn before the turn, in coordinates already moved to the spark's centre.
        Disc(ctx, default, 1.3f * k, SparkGlow.Between(0, 0, 1, 0, 0, 1.3f * k));
        ctx.Rotate(1.2f * t);
        ctx.LineCap = LineCap.Round;
        // Eight rays at steps of pi / 4 fill the circle, long and thick ones taking turns with
        // short and thin ones.
        for (int i = 0; i < 8; i++)
        {
            (float length, float width) = i % 2 == 0 ? (0.95f, 2.4f) : (0.55f, 1.6f);
            ctx.BeginPath();
            ctx.MoveTo(0.18f * k, 0);
            // The sine varies each ray between 0.7 and 1 of its length, so a long one spans 0.665
            // to 0.95 of k. Adding i puts the rays out of step with each other.
            ctx.LineTo(k * length * (0.85f + 0.15f * MathF.Sin(5 * t + i)), 0);
            StrokeIn(ctx, Css.C("#fff6d6"), width);
            ctx.Rotate(MathF.PI / 4);
        }
        ctx.Restore();
    }
}
