/*
 * Paints solder lines, diodes and joints from the values passed in. Each method works from back to
 * front, so reordering its calls would hide a layer. Joint lays Blob between the drilled hole and
 * the pin. The gradients are shared, and those without ends of their own get them from Along or
 * Between at each drawing.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Solder;

// Beads of solder, diodes and joints.
public sealed partial class SolderGame
{
    static readonly Gradient TailGlow = new Gradient().Stop(0, "rgba(255,150,60,0)").Stop(1, "rgba(255,150,60,0.55)");
    static readonly Gradient TailCore = new Gradient().Stop(0, "rgba(255,255,255,0)").Stop(1, "#fffcf0");
    /// <summary>
    /// Fixed ends work here because DrawDiode paints in the diode's own axes, where the body runs
    /// from -10 to 10.
    /// </summary>
    static readonly Gradient DiodeBody = Gradient.Linear(0, -10, 0, 10).Stop(0, "#4a4d55").Stop(0.45f, "#25272c").Stop(1, "#111215");
    static readonly Gradient PadCopper = new Gradient().Stop(0, "#e6a46a").Stop(0.7f, "#b8743c").Stop(1, "#8a5428");
    static readonly Gradient PinSteel = new Gradient().Stop(0, "#ffffff").Stop(1, "#9aa2ab");
    static readonly Gradient BlobTin =
        new Gradient().Stop(0, "#fbfcfd").Stop(0.22f, "#8f98a2").Stop(0.5f, "#e4e9ee").Stop(0.8f, "#b0b8c1").Stop(1, "#6a727b");

    static void DrawSolder(VCanvas ctx, Vector2 from, Vector2 to, float progress, float off, float hot, float t)
    {
        float length = Vector2.Distance(from, to);
        // Coinciding ends have no direction, and the division below would give NaN.
        if (length < 0.001f)
            return;
        var u = (to - from) / length;
        var n = Normal(from, to);
        // Both ends move aside by the same amount, so passes at -6.5 and 6.5 run parallel, 13
        // apart.
        var start = from + n * off;
        var head = start + u * length * progress;
        var shadow = new Vector2(0.8f, 1.6f);
        Pen.Line(ctx, start + shadow, head + shadow, Css.C("rgba(0,0,0,0.3)"), 7.5f);
        Pen.Line(ctx, start, head, Css.C("#646b73"), 6);
        Pen.Line(ctx, start, head, Css.C("#c4cbd3"), 4.2f);
        Pen.Line(ctx, start - 1.1f * n, head - 1.1f * n, Css.C("rgba(255,255,255,0.85)"), 1.4f);
        if (hot <= 0.02f)
            return;

        // The glow trails the head by at most 46 and doesn't reach back past the start: 30 laid
        // gives a tail of 30.
        var tail = head - u * MathF.Min(length * progress, 46);
        ctx.GlobalAlpha = hot;
        Pen.Line(ctx, tail, head, TailGlow.Along(tail.X, tail.Y, head.X, head.Y), 12);
        Pen.Line(ctx, tail, head, TailCore.Along(tail.X, tail.Y, head.X, head.Y), 4.4f);
        if (progress < 1)
        {
            Disc(ctx, head, 7 + 0.8f * MathF.Sin(40 * t), Css.C("rgba(255,170,80,0.45)"));
            Disc(ctx, head, 3.4f, Css.C("#fffffa"));
        }
        ctx.GlobalAlpha = 1;
    }

    static void DrawDiode(VCanvas ctx, Pt a, Pt b, float warn)
    {
        ctx.Save();
        ctx.Translate((a.x + b.x) / 2, (a.y + b.y) / 2);
        // From here the x axis points from a to b, so the arrow and the bar show the allowed way;
        // swapping the ends would turn the diode round.
        ctx.Rotate(MathF.Atan2(b.y - a.y, b.x - a.x));
        Pen.Line(ctx, new Vector2(-30, 0), new Vector2(30, 0), Css.C("#b8bec6"), 2.5f);
        Slab(ctx, -21, -9, 44, 21, 9, Css.C("rgba(0,0,0,0.35)"));
        Slab(ctx, -22, -10, 44, 20, 9, DiodeBody);
        Bar(ctx, 12, -10, 5, 20, Css.C("#d9dee4"));
        Slab(ctx, -18, -8, 28, 4, 2, Css.C("rgba(255,255,255,0.18)"));
        Polygon(ctx, Yellow, new Pt(-10, -6), new Pt(4, 0), new Pt(-10, 6));
        if (warn > 0)
        {
            Board.RR(ctx, -27, -15, 54, 30, 14);
            StrokeIn(ctx, Css.Rgba(255, 90, 100, 1.6f * warn), 3);
        }
        ctx.Restore();
    }

    static void Joint(VCanvas ctx, Pt at, float k, float hot, float pop)
    {
        (float x, float y) = at;
        Ring(ctx, at, 23, Board.SilkDim, 1.2f);
        if (hot > 0.01f)
            Disc(ctx, at, 23, Css.Rgba(255, 190, 90, 0.24f * hot));
        Disc(ctx, at, 16, PadCopper.Between(x - 5, y - 5, 1, x, y, 16));
        Disc(ctx, at, 6.5f, Css.C("#0a1410"));
        // Tin has to cover the hole but not the pin, so it goes between them.
        if (k > 0.01f)
            Blob(ctx, at, k, hot, pop);
        Disc(ctx, at, 3, PinSteel.Between(x - 0.8f, y - 0.8f, 0.2f, x, y, 3.2f));
    }

    static void Blob(VCanvas ctx, Pt at, float k, float hot, float pop)
    {
        (float x, float y) = at;
        // At k = 1 and pop = 0 this is 16.32, just over the pad's 16. The sine is 0 at both ends
        // of pop and adds 22% halfway, which makes about 19.9.
        float r = (0.72f + 0.3f * k) * 16 * (1 + 0.22f * MathF.Sin(MathF.PI * pop));
        ctx.GlobalAlpha = 1.4f * k;
        // As pop falls from 1 to 0, the halo widens from r + 3 towards r + 12 while it fades.
        if (pop > 0.01f)
            Disc(ctx, at, r + 3 + 9 * (1 - pop), Css.Rgba(255, 200, 120, 0.45f * pop));
        Disc(ctx, at, r, BlobTin.Between(x - 1.5f, y - 1.5f, 1, x, y, r));
        ctx.BeginPath();
        ctx.Ellipse(x - 0.42f * r, y - 0.42f * r, 0.22f * r, 0.1f * r, -MathF.PI / 4, 0, MathF.Tau);
        ctx.FillPath(Css.C("rgba(255,255,255,0.92)"));
        ctx.BeginPath();
        ctx.Arc(x, y, 0.74f * r, 0.2f, 1.3f);
        StrokeIn(ctx, Css.C("rgba(255,255,255,0.4)"), 1.4f);
        if (hot > 0.01f || pop > 0.01f)
            Disc(ctx, at, r, Css.Rgba(255, 170, 80, 0.3f * MathF.Max(pop, 0.6f * hot)));
        ctx.GlobalAlpha = 1;
    }
}
