/*
 * Paints the obstacles between the board and the cord, for the run that Seen gives. DrawObstacles
 * leaves out those far from the window, works out where the rest are and hands them one by one to
 * DrawObstacle, which picks a painter by kind. Places and angles of moving obstacles come from
 * Seen.Rt, while flicker and spin that are only for show come from Seen.T. Nothing here changes
 * the run. The painters build shapes with the Pen helpers, where StrokeIn outlines the shape
 * painted just before it.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.PullCord;

// How each kind of obstacle looks.
public sealed partial class PullCordGame
{
    static readonly string[] BANDS = ["#8b5a2b", "#24272c", "#d8342a", "#e7c463"];
    static readonly float[] LiveDashes = [4, 4];

    /// <summary>
    /// The last stop keeps the blue and drops only its alpha, so the glow fades out without
    /// changing its hue.
    /// </summary>
    static readonly Gradient SparkGlow = new Gradient()
        .Stop(0, "rgba(255,255,240,1)").Stop(0.35f, "rgba(159,231,255,0.9)").Stop(1, "rgba(159,231,255,0)");

    void DrawObstacles(VCanvas ctx)
    {
        // Live strips are painted in a first pass, so that they lie under the other obstacles
        // whatever the order in Obs.
        foreach (bool live in (ReadOnlySpan<bool>)[true, false])
        {
            foreach (var o in Seen.Lv.Obs)
            {
                // The test looks at the obstacle's centre, and the 90 leave room for its extent.
                // With the 10 already in TopS and BottomS, a picture may reach 100 units from its
                // centre before it would pop in at the edge.
                if (live == (o.K == Ob.Kind.Live) && o.S >= BottomS - 90 && o.S <= TopS + 90)
                    DrawObstacle(ctx, o, At(o.K is Ob.Kind.Spark or Ob.Kind.Rack ? o.SwungX(Seen.Rt) : o.X, o.S));
            }
        }
    }

    void DrawObstacle(VCanvas ctx, Ob o, Pt at)
    {
        // Fans are drawn by the default branch, so a new kind without a case of its own would look
        // like a fan.
        switch (o.K)
        {
            case Ob.Kind.Part:
                // The picture is 1.5 narrower than Wd on either side: a part with Wd 84 is painted
                // 81 wide.
                DrawPart(ctx, o, new(at.x - (float)o.Wd / 2 + 1.5f, at.y - (float)Ob.Ht / 2, (float)o.Wd - 3, (float)Ob.Ht));
                break;
            case Ob.Kind.Round:
                DrawRound(ctx, o, at, (float)o.R);
                break;
            case Ob.Kind.Live:
                DrawLive(ctx, at, (float)o.Rx);
                break;
            case Ob.Kind.Spark:
                DrawSpark(ctx, o, at);
                break;
            case Ob.Kind.Rack:
                Slab(ctx, 52, at.y - 2, 256, 4, 0, Shade(0.3f));
                // The bars leave a gap of Gw round at.x. With at.x at 180 and Gw at 80 they run
                // from 52 to 140 and from 220 to 308.
                DrawRackBar(ctx, 52, at.x - (float)o.Gw / 2, at.y);
                DrawRackBar(ctx, at.x + (float)o.Gw / 2, 308, at.y);
                break;
            default:
                DrawFan(ctx, o, at);
                break;
        }
    }

    /// <summary>A chip, a heat sink, a relay or a resistor.</summary>
    static void DrawPart(VCanvas ctx, Ob o, Box b)
    {
        (float left, float top, float w, float h) = b;
        Slab(ctx, left + 2, top + 4, w, h, 5, Shade(0.32f));
        switch (o.V)
        {
            case 0:
                // The legs are strips over nearly the full height. The body painted on them covers
                // the middle and leaves stubs of 5 at top and bottom, so it has to come second.
                for (float x = left + 5; x < b.Right - 4; x += 7)
                    Slab(ctx, x, top + 1, 3.5f, h - 2, 0, Board.Solder);
                Body(new(left + 2, top + 6, w - 4, h - 12), 3, "#23262c");
                Disc(ctx, new(left + 8, top + 12), 2.2f, Css.C("#4a4f58"));
                Silk(ctx, o.Ref, b.Centre.Moved(0, 1), 9, Board.Silk.WithAlpha(0.45f));
                break;
            case 1:
                Body(b, 3, "#b9c2cc");
                for (float x = left + 4; x < b.Right - 3; x += 6)
                    Slab(ctx, x, top + 3, 2.5f, h - 6, 0, Css.C("#8d97a3"));
                Silk(ctx, o.Ref, new(left + 3, top - 6), 8, Board.Silk, TextAlign.Left);
                break;
            case 2:
                Body(b, 4, "#2f5fa8");
                Slab(ctx, left + 3, top + 3, w - 6, 4, 0, Light(0.18f));
                Silk(ctx, "5V", b.Centre.Moved(0, -4), 10, Light(0.85f));
                Silk(ctx, o.Ref, b.Centre.Moved(0, 8), 8, Light(0.6f));
                break;
            default:
                // This one stands upright in the middle of the box, 12 wide whatever w is. The
                // last band ends at top + 27 and the body at 9 above the bottom, so the bands need
                // a height of at least 36.
                Pt upper = b.Centre with { y = top + 4 }, lower = b.Centre with { y = b.Bottom - 4 };
                Disc(ctx, upper, 3, Board.Solder);
                Disc(ctx, lower, 3, Board.Solder);
                Line(ctx, upper, lower, Css.C("#aeb6bf"), 1.5f);
                Body(new(upper.x - 6, top + 9, 12, h - 18), 5, "#d9c29a", 1.2f);
                for (int band = 0; band < BANDS.Length; band++)
                    Slab(ctx, upper.x - 6, top + 13 + 4 * band, 12, 2, 0, Css.C(BANDS[band]));
                break;
        }

        void Body(Box box, float r, string colour, float edge = 1.5f)
        {
            Slab(ctx, box, r, Css.C(colour));
            StrokeIn(ctx, DARK, edge);
        }
    }

    /// <summary>A capacitor or a coil, from above.</summary>
    static void DrawRound(VCanvas ctx, Ob o, Pt at, float r)
    {
        Disc(ctx, at.Moved(2, 4), r + 1, Shade(0.3f));
        Disc(ctx, at, r, Css.C(o.V == 1 ? "#3a3f48" : "#23407a"));
        StrokeIn(ctx, DARK, 2);
        if (o.V == 1)
        {
            // Spokes run from 6 out to r - 1, so they clear both the hub of radius 5 and the rim's
            // outline.
            for (int spoke = 0; spoke < 16; spoke++)
                Line(ctx, at.Toward(spoke * MathF.Tau / 16, 6), at.Toward(spoke * MathF.Tau / 16, r - 1), Board.Copper, 2);
            Disc(ctx, at, 5, Board.MaskLo);
        }
        else
        {
            Disc(ctx, at, r - 4, Css.C("#c9d1dd"));
            Cross(ctx, at, 6);
            StrokeIn(ctx, Css.C("rgba(80,90,105,0.8)"), 1.5f);
            Bow(ctx, at, r - 2, 2.4f / MathF.PI, 3.9f / MathF.PI, Css.C("#9fb3d6"), 3);
        }
        Silk(ctx, o.Ref, at.Moved(r + 4, 2 - r), 8, Board.Silk, TextAlign.Left);
    }

    void DrawLive(VCanvas ctx, Pt at, float half)
    {
        ctx.Save();
        ctx.Translate(at.x, at.y);
        Oval(ctx, default, half, (float)Ob.Rs, Board.Glow.WithAlpha(0.12f));
        StrokeIn(ctx, Board.Glow.WithAlpha(0.65f), 1.5f, LiveDashes);
        // At least 3 pads a row, so the division by pads - 1 below can't be by zero. The flicker
        // is a whole number that steps 14 times while Seen.T grows by 1, and the arcs keep their
        // shape between steps.
        int pads = Math.Max(3, Maths.RoundHalfUp(half / 13)), flicker = (int)(14 * Seen.T);
        for (int pad = 0; pad < 2 * pads; pad++)
        {
            // The whole-number pad / 2 gives the column and pad % 2 the row. Columns spread evenly
            // from -0.7 to 0.7 of half: for half = 52 there are 4, at about -36.4, -12.1, 12.1 and
            // 36.4.
            float x = pad / 2 * 1.4f * half / (pads - 1) - 0.7f * half, y = pad % 2 == 0 ? -7 : 7;
            Slab(ctx, x - 4, y - 3.5f, 8, 7, 1.5f, Board.Gold);
            Slab(ctx, x - 2.5f, y - 2, 3, 1.5f, 0, Board.GoldHi);
        }
        for (int arc = 0; arc < 2; arc++)
        {
            // Remainders stand in for random numbers, so the same flicker gives the same arc. For
            // flicker 3 and arc 1, 164 % 100 = 64 puts the start at 0.168 of half.
            float x = (37 * flicker + 53 * arc) % 100 / 100f * 1.2f * half - 0.6f * half;
            Polyline(ctx, new Pt(x, -8));
            // Each bend moves x on by -4 to 4 from the last one, while y goes from -8 to 8, from
            // one row of pads to the other.
            for (int bend = 0; bend < 4; bend++)
                ctx.LineTo(x += (13 * flicker + 29 * bend + 7 * arc) % 9 - 4, 4 * bend - 4);
            StrokeIn(ctx, Css.C("rgba(159,231,255,0.95)"), 1.6f);
        }
        ctx.Translate(0.72f * half, -0.6f * (float)Ob.Rs);
        ctx.Scale(0.8f, 0.8f);
        Polyline(ctx, new(3, -12), new(-6, 1), new(-1, 1), new(-3, 12), new(6, -2), new(1, -2));
        ctx.ClosePath();
        ctx.FillPath(Css.C("#ffe27a"));
        StrokeIn(ctx, DARK, 1.5f);
        ctx.Restore();
    }

    void DrawSpark(VCanvas ctx, Ob o, Pt at)
    {
        // The rail is centred on Ob.Cx and not on o.X, and reaches 10 past Amp at both ends.
        Pt from = at with { x = (float)(Ob.Cx - o.Amp - 10) }, to = at with { x = (float)(Ob.Cx + o.Amp + 10) };
        float r = (float)o.R, time = (float)Seen.T;
        Line(ctx, from, to, Board.Copper, 4);
        Disc(ctx, from, 5, Board.GoldLo);
        Disc(ctx, to, 5, Board.GoldLo);
        Disc(ctx, at, r + 10, SparkGlow.Between(at.x, at.y, 1, at.x, at.y, r + 10));
        // Five rays, 1.26 radians or about a fifth of a turn apart. Their length swings between
        // 0.4 and 1 times r, so they never reach past the spark's radius.
        for (int ray = 0; ray < 5; ray++)
            Line(ctx, at, at.Toward(1.26f * ray + 9 * time, r * (0.3f * MathF.Sin(30 * time + ray) + 0.7f)), Colour.White, 1.6f);
    }

    static void DrawRackBar(VCanvas ctx, float from, float to, float y)
    {
        float width = to - from, thick = (float)Ob.Th, top = y - thick / 2;
        // A gap close to a rail leaves a bar with no width or a negative one. With at.x at 90 and
        // Gw at 80 the left bar would end at 50, before its start at 52.
        if (width < 1)
            return;
        Slab(ctx, from + 2, top + 4, width, thick, 0, Shade(0.3f));
        Slab(ctx, from, top + 3, width, thick - 3, 2, Css.C("#9aa4af"));
        StrokeIn(ctx, DARK, 1.8f);
        // Teeth are 5 wide and come every 6. They rise from the bar's upper edge, which lies 3
        // below top to make room for them.
        for (float x = from + 2; x < to - 3; x += 6)
        {
            Polyline(ctx, new(x, top + 3), new(x + 1.5f, top - 1), new(x + 3.5f, top - 1), new(x + 5, top + 3));
            ctx.FillPath(Css.C("#c9d1dd"));
        }
        Slab(ctx, from + 3, y - 1, MathF.Max(0, width - 6), 1.5f, 0, Light(0.35f));
    }

    void DrawFan(VCanvas ctx, Ob o, Pt at)
    {
        const float length = (float)Ob.Len;
        ctx.Save();
        ctx.Translate(at.x, at.y);
        // The board's s runs up, and the picture's y down.
        ctx.Rotate((float)-o.FanAng(Seen.Rt));
        Ring(ctx, default, 0.72f * length, Light(0.08f), 12);
        // A blade's centre is 0.55 of the length out and its half length 0.47, so it spans from
        // 0.08 to 1.02.
        foreach (float x in (ReadOnlySpan<float>)[-0.55f * length, 0.55f * length])
        {
            Oval(ctx, new(x + 2, 4), 0.47f * length, 9, Shade(0.3f));
            Oval(ctx, new(x, 0), 0.47f * length, 9, Css.C("#2b2f36"));
            StrokeIn(ctx, Css.C("#5b6470"), 2);
            Oval(ctx, new(x, -3), 0.3f * length, 2.5f, Light(0.18f));
        }
        // The turn ends before the hub, so that its label stays upright and Silk gets a y in
        // window units.
        ctx.Restore();
        Disc(ctx, at, 11, Css.C("#3a3f48"));
        StrokeIn(ctx, DARK, 2);
        Disc(ctx, at, 5, Board.Glow);
        Silk(ctx, "12V", at, 5.5f, DARK);
    }
}
