/*
 * Draws a cord as one cubic curve between two points, split in the middle so that each half takes
 * its own plug's colours. WireCurve alone decides the shape, for the cord and its shadow alike,
 * from the ends, the side and how far it is raised. The shadow is a separate call so that it can
 * be painted before the things that it falls on. Sizes are shares of U, some with a lower limit
 * that keeps them visible on small boards.
 */
using static Velmora.MiniGames.Pen;
using static Velmora.MiniGames.PlugMatch.Shading;

namespace Velmora.MiniGames.PlugMatch;

/// <summary>The picture of a cord: an arch in the colours of its two plugs, with a gold band where they meet.</summary>
readonly struct CordArt(float U)
{
    readonly record struct Curve(Vector2 P0, Vector2 P1, Vector2 P2, Vector2 P3)
    {
        /// <summary>
        /// Halves the curve by repeated midpoints, so the two parts together trace it exactly. For
        /// (0,0), (0,-8), (8,-8), (8,0) the middle comes out at (4,-6).
        /// </summary>
        public (Curve First, Curve Second) Split()
        {
            (var a, var b, var c) = ((P0 + P1) / 2, (P1 + P2) / 2, (P2 + P3) / 2);
            (var before, var after) = ((a + b) / 2, (b + c) / 2);
            var middle = (before + after) / 2;
            return (new(P0, a, before, middle), new(middle, after, c, P3));
        }

        public void Stroke(VCanvas ctx, Colour colour, float width, float dx = 0, float dy = 0)
        {
            ctx.BeginPath();
            ctx.MoveTo(P0.X + dx, P0.Y + dy);
            ctx.BezierCurveTo(P1.X + dx, P1.Y + dy, P2.X + dx, P2.Y + dy, P3.X + dx, P3.Y + dy);
            StrokeIn(ctx, colour, width);
        }
    }

    /// <summary>
    /// It has colours but no direction; DrawCrimp gives it one with Along.
    /// </summary>
    static readonly Gradient Crimp = new Gradient().Stop(0, "#fff4cf").Stop(0.3f, "#efc862").Stop(0.65f, "#c08d2c").Stop(1, "#6f4c10");

    /// <summary>
    /// The lower limit of 5 holds until U is about 53. The plug's sleeve takes its radius from this
    /// too.
    /// </summary>
    public float CableW => MathF.Max(5, 0.095f * U);

    public void DrawWireShadow(VCanvas ctx, Pt a, Pt b, int side)
    {
        // A raise of 0 leaves only the floor of 0.06 U, so the shadow hugs the plate while the
        // cord arches above it.
        var flat = WireCurve(a, b, 0, side);
        flat.Stroke(ctx, Css.C("rgba(60,45,20,0.06)"), 0.1f * U + 10, 5, 9);
        flat.Stroke(ctx, Css.C("rgba(60,45,20,0.1)"), 0.1f * U + 3, 4, 8);
    }

    /// <param name="bad">It is overstretched: taut, in a red halo.</param>
    /// <param name="side">An upright cord bows to the right for 1, to the left for -1.</param>
    public void DrawWire(VCanvas ctx, Pt a, Pt b, Ramp ca, Ramp cb, bool bad, int side)
    {
        float w = CableW;
        var whole = WireCurve(a, b, bad ? 0.35f : 1, side);
        (var first, var second) = whole.Split();
        if (bad)
            whole.Stroke(ctx, Css.C("rgba(232,69,60,0.55)"), w + 9);
        // Each paint goes over both halves before the next begins. Finishing the first half alone
        // would let the second one's dark edge lap over its bright body.
        first.Stroke(ctx, Mix(ca.Dark, Colour.Black, 0.15f), w + 2.2f);
        second.Stroke(ctx, Mix(cb.Dark, Colour.Black, 0.15f), w + 2.2f);
        first.Stroke(ctx, ca.Main, w);
        second.Stroke(ctx, cb.Main, w);
        first.Stroke(ctx, ca.Dark.WithAlpha(0.35f), 0.42f * w, 0.2f * w, 0.24f * w);
        second.Stroke(ctx, cb.Dark.WithAlpha(0.35f), 0.42f * w, 0.2f * w, 0.24f * w);
        whole.Stroke(ctx, Pen.Light(0.55f), 0.28f * w, -0.18f * w, -0.22f * w);
        // The points on either side of the split give the cord's direction there.
        DrawCrimp(ctx, first.P3, second.P1 - first.P2);
    }

    Curve WireCurve(Pt a, Pt b, float raise, int side)
    {
        // Two ends at one point would divide by zero below, so their length counts as 1.
        float length = a == b ? 1 : a.DistanceTo(b);
        float level = MathF.Abs(b.x - a.x) / length;
        // Full for an upright cord and gone once the sideways share reaches 0.625, where the arch
        // itself shows well enough.
        float bow = side * 0.4f * MathF.Abs(b.y - a.y) * MathF.Max(0, 1 - 1.6f * level);
        // With U = 60 and raise 1, a level cord 60 long rises by min(30, 31.2) = 30. An upright
        // one gets only 9 from the first part, so the floor of 0.32 U lifts it by 19.2.
        float rise = MathF.Max((0.7f * level + 0.3f) * MathF.Min(0.5f * U, 0.42f * length + 6) * raise, (0.26f * raise + 0.06f) * U);
        return new(a, a.Moved(bow, -rise), b.Moved(bow, -rise), b);
    }

    void DrawCrimp(VCanvas ctx, Vector2 middle, Vector2 tangent)
    {
        (float length, float half) = (MathF.Max(3.6f, 0.05f * U), 0.5f * CableW + 1.5f);
        float bulge = 0.35f * half;
        ctx.Save();
        ctx.Translate(middle.X, middle.Y);
        ctx.Rotate(MathF.Atan2(tangent.Y, tangent.X));
        // Its bright side faces the light, whichever way the cord runs.
        ctx.Scale(1, tangent.X > tangent.Y ? -1 : 1);
        ctx.BeginPath();
        // In this turned frame x runs along the cord and y across it. The curved ends swell
        // outwards by half of bulge.
        AddLine(ctx, -length, half, 2 * length, 0);
        ctx.QuadraticCurveTo(length + bulge, 0, length, -half);
        ctx.LineTo(-length, -half);
        ctx.QuadraticCurveTo(bulge - length, 0, -length, half);
        ctx.ClosePath();
        ctx.FillPath(Crimp.Along(0, half, 0, -half));
        StrokeIn(ctx, Css.C("rgba(80,52,8,0.75)"), 0.7f);
        Line(ctx, new(-0.7f * length, 0.45f * half), new(0.7f * length, 0.45f * half), Pen.Light(0.75f), MathF.Max(0.9f, 0.16f * CableW));
        ctx.BeginPath();
        foreach (float x in (ReadOnlySpan<float>)[-0.4f * length, 0.4f * length])
        {
            ctx.MoveTo(x, half);
            ctx.QuadraticCurveTo(x + 0.8f * bulge, 0, x, -half);
        }
        StrokeIn(ctx, Css.C("rgba(110,75,15,0.55)"), 0.7f);
        ctx.Restore();
    }
}
