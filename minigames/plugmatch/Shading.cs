using static Velmora.MiniGames.Pen;
using static Velmora.MiniGames.Scratch;

namespace Velmora.MiniGames.PlugMatch;

/// <summary>What the plate, the sockets and the plugs are all shaded with.</summary>
static class Shading
{
    public static Colour Mix(Colour a, Colour b, float k) => Colour.Lerp(a, b, Maths.Clamp01(k));

    public static void Outline(VCanvas ctx, Box box, float r, Paint paint, float width, float[]? dashes = null)
    {
        ctx.RoundRect(box.x, box.y, box.w, box.h, r);
        StrokeIn(ctx, paint, width, dashes);
    }

    public static void Shadow(VCanvas ctx, Box box, float r, Colour colour, float blur, float dx = 0, float dy = 0)
    {
        BeginShadow(ctx, colour, blur, dx, dy);
        Slab(ctx, box, r, Colour.Black);
        EndShadow(ctx);
    }

    /// <summary>The shadow that a frame round this box would cast into it, as a band along each side.</summary>
    public static void InnerShadow(VCanvas ctx, Box box, float r, Colour colour, float blur, float ox = 0, float oy = 0)
    {
        float sigma = MathF.Max(1, MathF.Round(2 * blur)) * 0.25f;
        ctx.Save();
        ctx.RoundRect(box.x, box.y, box.w, box.h, r);
        ctx.Clip();
        ctx.GlobalAlpha *= colour.A;
        Band(oy, box.Corner(0, 0), 0, 1);
        Band(ox, box.Corner(0, 0), 1, 0);
        Band(-oy, box.Corner(2, 0), 0, -1);
        Band(-ox, box.Corner(1, 0), -1, 0);
        ctx.Restore();

        void Band(float off, Pt from, int inX, int inY)
        {
            float depth = 3 * sigma + off;
            if (depth <= 0.05f)
                return;
            var to = from.Moved(inX * depth, inY * depth);
            var fade = Linear(from.x, from.y, to.x, to.y);
            // Rounded, so that the bands of many shadows share their gradients.
            for (float k = 0; k <= 1; k += 0.25f)
                fade.Stop(k, colour.WithAlpha(MathF.Round(64 * Phi((off - depth * k) / sigma)) / 64));
            Slab(ctx, MathF.Min(from.x, to.x), MathF.Min(from.y, to.y), inX == 0 ? box.w : depth, inY == 0 ? box.h : depth, 0, fade);
        }
    }

    /// <summary>The standard normal distribution function, by Abramowitz and Stegun's approximation.</summary>
    static float Phi(float z)
    {
        float x = MathF.Abs(z) / MathF.Sqrt(2);
        float t = 1 / (1 + 0.3275911f * x);
        float tail = t * (0.2548296f + t * (-0.28449672f + t * (1.4214138f + t * (-1.4531521f + t * 1.0614054f)))) * MathF.Exp(-x * x);
        return z < 0 ? tail / 2 : 1 - tail / 2;
    }
}
