/*
 * Paints the finger in two passes, first its shadow and then the skin with its shading, nail,
 * crease and outline. Begin opens each pass: it saves the context, puts the origin at the
 * fingertip and turns it, so each call needs one Restore. Shape lays the finger's outline as the
 * current path, which the next fill or stroke uses.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.LightBoard;

/// <summary>The finger that plays the demo. It fades out towards the hand.</summary>
static class Finger
{
    /// <summary>
    /// Refilled in each Draw, since a press darkens it.
    /// </summary>
    [Lasts(As.Scratch)] static readonly Gradient Shadow = new();
    static readonly Gradient Skin = new Gradient().Stop(0, "#fbf6ef").Stop(0.62f, "#f6efe5").Stop(1, "rgba(246,239,229,0)");
    static readonly Gradient Edge = new Gradient().Stop(0, "rgba(30,38,50,0.6)").Stop(0.6f, "rgba(30,38,50,0.45)")
        .Stop(1, "rgba(30,38,50,0)");

    static readonly Gradient Round = new Gradient()
        .Stop(0, "rgba(150,120,95,0.32)").Stop(0.3f, Light(0)).Stop(0.75f, Light(0)).Stop(1, "rgba(150,120,95,0.38)");

    /// <param name="at">The pad of its tip.</param>
    public static void Draw(VCanvas ctx, Pt at, float size, float press, float alpha, float turn)
    {
        float w = size * (1 - 0.06f * press), r = w / 2, top = -0.62f * w, length = 3.2f * size;
        // The shadow closes in as the finger comes down: at size 16 its offset shrinks from (6.72,
        // 10.08) to (1.92, 2.88).
        Begin(at.Moved(size * (0.42f - 0.3f * press), size * (0.63f - 0.45f * press)));
        Shadow.ClearStops().Stop(0, Shade(0.2f + 0.1f * press)).Stop(0.7f, Shade(0.1f)).Stop(1, Shade(0));
        ctx.FillPath(Shadow.Along(0, top, 0, top + length));
        ctx.Restore();

        Begin(at);
        ctx.FillPath(Skin.Along(0, top, 0, top + length));
        // The next shading runs across the finger and can't fade along it, so it stops soon after
        // the skin starts to fade, at 0.62.
        Shape(0.66f * length);
        ctx.FillPath(Round.Along(-r, 0, r, 0));
        Slab(ctx, -0.27f * w, top + 0.13f * w, 0.54f * w, 0.68f * w, 0.24f * w, Css.C("#f2e5d8"));
        StrokeIn(ctx, Css.C("rgba(140,105,80,0.4)"), MathF.Max(0.06f * w, 0.5f));
        Polyline(ctx, new Pt(-0.2f * w, top + 0.95f * w));
        ctx.QuadraticCurveTo(0, top + 1.05f * w, 0.2f * w, top + 0.95f * w);
        StrokeIn(ctx, Css.C("rgba(140,105,80,0.3)"), MathF.Max(0.06f * w, 0.5f));
        // The crease has replaced the path, so the outline has to be laid again.
        Shape(length);
        StrokeIn(ctx, Edge.Along(0, top, 0, top + length), MathF.Max(0.08f * w, 0.6f));
        ctx.Restore();

        void Begin(Pt tip)
        {
            ctx.Save();
            ctx.GlobalAlpha = alpha;
            ctx.Translate(tip.x, tip.y);
            ctx.Rotate(turn);
            Shape(length);
        }

        void Shape(float upTo)
        {
            ctx.BeginPath();
            ctx.Arc(0, top + r, r, MathF.PI, MathF.Tau);
            ctx.LineTo(r, top + upTo);
            ctx.LineTo(-r, top + upTo);
            ctx.ClosePath();
        }
    }
}
