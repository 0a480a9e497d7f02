/*
 * Draws one star of cracks on two canvases in step, g for the picture and b for the heights. Make
 * prepares the canvases and a seeded source of numbers, and Draw hands them to a Star. The Star
 * first throws its rays, since shards, rings and radial cracks all start from their points, and
 * then paints from the bottom layer up, ending with the blow. Path makes wandering lines and Crack
 * paints them on both canvases. Each call of r moves the shared sequence on, so one call more,
 * fewer or elsewhere changes everything drawn after it.
 */
using static Velmora.Look.CanvasPaint;

namespace Velmora.Look;

/// <summary>A star of cracks round a blow, as a picture and as a height map. The order of the throws makes the picture.</summary>
public static class GlassCrack
{
    /// <summary>
    /// The star's centre is thrown round a written-out 256, half of this, so the two belong
    /// together.
    /// </summary>
    public const int PX = 512;

    const float Margin = 14;

    public static void Make(out Texture map, out Texture bump)
    {
        Canvas2D g = new(PX, PX), b = new(PX, PX);
        // Mid grey is the level surface: Crack's black strokes sink below it and its light ones
        // rise above it.
        b.Fill(Rgba(128, 128, 128, 1));
        b.FillRect(0, 0, PX, PX);
        Draw(g, b, Seeded.Rng(4711));
        (map, bump) = (ToTex(g, linear: false), ToTex(b, linear: true));
    }

    public static Texture ToTex(Canvas2D c, bool linear) =>
        MarkPicture.From(c, linear, linear ? "glass_bump (drawn)" : "glass_map (drawn)");

    /// <summary>
    /// Both canvases should be PX wide and high, because the centre and Room are worked out from
    /// constants and not from the canvas.
    /// </summary>
    public static void Draw(Canvas2D g, Canvas2D b, Func<float> r) => new Star(g, b, r).Draw();

    /// <summary>A line that wanders, and now and then kinks.</summary>
    public static List<Vector2> Path(float x, float y, float a, float len, Func<float> r)
    {
        Vector2 at = new(x, y);
        List<Vector2> points = [at];
        // A step is 7 to 19 pixels, so the loop ends, but the line may overrun len by almost one
        // step. A len of zero or less leaves just the starting point.
        for (float travelled = 0, step; travelled < len; travelled += step)
        {
            a += (r() - 0.5f) * 0.14f;
            if (r() < 0.12f)
                a += (r() < 0.5f ? -1 : 1) * (r() * 0.3f + 0.2f);
            step = r() * 12 + 7;
            at += Maths.Direction(a) * step;
            // The sideways shift, up to 1.6 pixels, goes into the stored point and not into at, so
            // it roughens the line without adding up.
            points.Add(at + new Vector2(-MathF.Sin(a), MathF.Cos(a)) * ((r() - 0.5f) * 3.2f));
        }
        return points;
    }

    /// <summary>Its width goes from w0 to w1 along the line, and its opacity from a0 to a1.</summary>
    public static void Crack(Canvas2D g, Canvas2D b, List<Vector2> pts, float w0, float w1, float a0, float a1)
    {
        // A single point draws nothing, which also keeps the division below from meeting zero.
        // Each piece takes its values at its middle: five points give t = 0.125, 0.375, 0.625 and
        // 0.875.
        for (int k = 1; k < pts.Count; k++)
        {
            g.roundCap = b.roundCap = true;
            Vector2 p = pts[k - 1], q = pts[k], way = (q - p).Normalised;
            float t = (k - 0.5f) / (pts.Count - 1), alpha = Maths.Lerp(a0, a1, t), width = Maths.Lerp(w0, w1, t);
            // Square to the direction of travel, so the light edge lies on the same side in both
            // canvases, and reversing the points moves it to the other side.
            var aside = new Vector2(way.Y, -way.X) * width;
            Seg(g, p, q, Rgba(205, 225, 245, alpha * 0.12f), width * 2.4f);
            Seg(g, p, q, Rgba(8, 10, 16, MathF.Min(alpha * 0.7f, 0.65f)), width * 0.75f);
            Seg(g, p + 0.45f * aside, q + 0.45f * aside, Rgba(255, 253, 248, alpha * 0.9f), MathF.Max(width * 0.42f, 0.6f));
            Seg(b, p, q, Rgba(0, 0, 0, alpha + 0.1f), width * 1.15f);
            Seg(b, p + 0.5f * aside, q + 0.5f * aside, Rgba(230, 230, 230, alpha * 0.7f), MathF.Max(width * 0.45f, 0.6f));
        }
    }

    public static void Seg(Canvas2D c, Vector2 p, Vector2 q, Colour col, float w)
    {
        c.Stroke(col);
        c.lineWidth = w;
        c.BeginPath();
        c.MoveTo(p.X, p.Y);
        c.LineTo(q.X, q.Y);
        c.StrokePath();
    }

    /// <summary>How far a crack can run from a point before it reaches the picture's margin.</summary>
    public static float Room(float a, Vector2 from)
    {
        // The nearer border decides. From (256, 256) at angle 0, x allows 512 - 14 - 256 = 242,
        // while y hardly changes and answers 1e9, so the result is 242. A point already beyond the
        // margin it heads for gives a negative length.
        return MathF.Min(Reach(from.X, MathF.Cos(a)), Reach(from.Y, MathF.Sin(a)));

        static float Reach(float at, float way) =>
            way > 0.000001f ? (PX - Margin - at) / way : way < -0.000001f ? (Margin - at) / way : 1e9f;
    }

    static float AngleOf(Vector2 way) => MathF.Atan2(way.Y, way.X);

    /// <summary>One radial crack: its points, angle and wanted length, and its width and opacity at the blow.</summary>
    readonly record struct Ray(List<Vector2> pts, float a, float len, float w, float al);

    sealed class Star(Canvas2D g, Canvas2D b, Func<float> r)
    {
        /// <summary>
        /// Lies between 226 and 286 on both axes. Field initialisers run before Draw, so these are
        /// the first two throws of the sequence.
        /// </summary>
        readonly Vector2 o = new((r() - 0.5f) * 60 + 256, (r() - 0.5f) * 60 + 256);
        readonly List<Ray> rays = [];

        public void Draw()
        {
            ThrowRays();
            Shards();
            Rings();
            rays.ForEach(Radial);
            Blow();
        }

        void ThrowRays()
        {
            int count = (int)(r() * 4) + 9;
            for (int i = 0; i < count; i++)
            {
                // Each ray strays at most 0.35 of a slot from its place, so neighbours stay at
                // least 0.3 of a slot apart and never change places.
                float angle = ((r() - 0.5f) * 0.7f + i) / count * MathF.Tau;
                bool isLong = r() < 0.7f;
                // Long rays want 164 to 236 pixels, short ones 51 to 123. The 6 pixels and the
                // margin make 20 together, which takes up Path's overrun on a straight run.
                float length = MathF.Min(Room(angle, o) - 6, (r() * 0.14f + (isLong ? 0.32f : 0.10f)) * PX);
                rays.Add(new Ray(Path(o.X, o.Y, angle, length, r), angle, length, isLong ? r() + 2.2f : r() * 0.7f + 1.7f,
                    r() * 0.35f + 0.6f));
            }
            // Pair takes list neighbours for neighbours round the star, so the list must be in
            // order of angle.
            rays.Sort((one, other) => one.a.CompareTo(other.a));
        }

        void Shards()
        {
            int left = r() < 0.45f ? 2 : 1;
            for (int i = 0; i < rays.Count && left > 0; i += (int)(r() * 3) + 1)
            {
                var (first, next, gap) = Pair(i);
                if (gap > 1.2f)
                    continue;
                float inner = r() * 4 + 8, outer = (r() * 0.04f + 0.05f) * PX;
                // Both rays must run well past the outer radius, or AtR would fall back to a last
                // point that lies too near the blow.
                if (outer > 0.8f * MathF.Min(first.len, next.len))
                    continue;
                left--;
                // The outline runs out along one ray, across five points between the two, and back
                // in along the next, so it does not cross itself. Stretch returns a copy, so
                // adding to it leaves the ray's own points whole for Rings and Radial.
                var outline = Stretch(first);
                // Measured at the point reached, because the path has wandered off the ray's first
                // angle.
                float from = AngleOf(outline[^1] - o);
                for (int k = 1; k <= 5; k++)
                    outline.Add(o + outer * (r() * 0.16f + 0.92f) * Maths.Direction(from + gap * k / 6));
                outline.AddRange(Enumerable.Reverse(Stretch(next)));
                Fill(g, outline, Rgba(10, 12, 18, 0.24f));
                Fill(b, outline, Rgba(40, 40, 40, 1));

                g.Stroke(Rgba(255, 255, 255, 0.85f));
                (g.lineWidth, g.roundCap) = (1.3f, true);
                Trace(g, [outline[0], .. outline.Skip(1).Select(point => point + new Vector2(r() - 0.5f, r() - 0.5f) * 1.2f)]);
                g.StrokePath();

                // The end of a range is exclusive, hence the + 1. Inner stays below 12 and outer
                // above 25, so the start never passes the end.
                List<Vector2> Stretch(Ray ray) => ray.pts[AtR(ray.pts, inner)..(AtR(ray.pts, outer) + 1)];
            }
        }

        void Rings()
        {
            int nearCount = 0, farCount = 0;
            for (int i = 0; i < rays.Count; i++)
            {
                var (first, next, gap) = Pair(i);
                if (gap > 1.9f)
                    continue;
                bool near = r() < 0.4f;
                // The last throw happens only while the cap is not reached, so changing a cap also
                // shifts the later numbers.
                if ((near ? nearCount > 2 : farCount > 3) || r() < 0.12f)
                    continue;
                // Those counted as near get the larger radius, 87 to 148 pixels; the others get 31
                // to 67. The end differs from the start by up to 15 percent, so a ring may spiral
                // a little.
                float start = (near ? r() * 0.12f + 0.17f : r() * 0.07f + 0.06f) * PX, end = start * (r() * 0.3f + 0.85f);
                if (start > 0.9f * first.len || end > 0.9f * next.len)
                    continue;
                (near ? ref nearCount : ref farCount)++;
                Ring(first.pts[AtR(first.pts, start)], next.pts[AtR(next.pts, end)], start, end);
            }
        }

        void Ring(Vector2 from, Vector2 to, float start, float end)
        {
            float fromAngle = AngleOf(from - o), toAngle = AngleOf(to - o);
            // Atan2 jumps from pi to -pi. From 3.0 to -3.0 the end becomes 3.28, a sweep of 0.28
            // onwards instead of 6 backwards.
            if (toAngle < fromAngle)
                toAngle += MathF.Tau;
            // Four in ten stop after 45 to 75 percent of the gap; the rest run right across.
            float reach = r() < 0.4f ? r() * 0.3f + 0.45f : 1;
            int steps = (int)(r() * 4) + 7;
            List<Vector2> points = [from];
            for (int j = 1; j <= steps; j++)
            {
                float t = reach * j / steps, jitter = j < steps ? (r() - 0.5f) * 4 : 0;
                float radius = float.Lerp(start, end, t) + start * MathF.Sin(t * MathF.PI) * 0.08f + jitter;
                // A full ring ends exactly on the next ray's point, while a partial one ends where
                // its sweep stops.
                points.Add(reach >= 1 && j == steps ? to : o + radius * Maths.Direction(float.Lerp(fromAngle, toAngle, t)));
            }
            // Crack fades from first point to last, so this chooses which ray the strong end sits
            // on.
            if (r() < 0.5f)
                points.Reverse();
            Crack(g, b, points, r() * 0.6f + 1.3f, reach < 1 ? 0.5f : 1, r() * 0.3f + 0.45f, 0.2f);
        }

        void Radial(Ray ray)
        {
            // Thrown once, before the loop. A throw of 0.95 gives two branches on a ray longer
            // than 128 and one on a shorter ray.
            for (int branches = (int)(r() * (ray.len > 128 ? 2.2f : 1.4f)); branches > 0; branches--)
            {
                float share = r() * 0.45f + 0.15f;
                // Capped at the last but one, since the angle needs the point after it; index 0 is
                // the blow itself and gets no fork.
                int j = Math.Min(ray.pts.Count - 2, (int)(share * ray.pts.Count));
                if (j < 1)
                    continue;
                var fork = ray.pts[j];
                float angle = AngleOf(ray.pts[j + 1] - fork) + (r() < 0.5f ? -1 : 1) * (r() * 0.45f + 0.35f);
                float length = MathF.Min(Room(angle, fork) - 6, ray.len * (1 - share) * (r() * 0.35f + 0.25f));
                float width = MathF.Max(ray.w * (1 - share * 0.6f) * 0.65f, 1.2f);
                // Path throws only for a branch that is drawn, so this limit affects the later
                // numbers too.
                if (length >= 14)
                    Crack(g, b, Path(fork.X, fork.Y, angle, length, r), width, 0.6f, ray.al * 0.75f, 0.1f);
            }
            // Painted after its branches, so the main crack covers the places where they start.
            Crack(g, b, ray.pts, ray.w, 0.6f, ray.al, r() * 0.15f + 0.12f);
        }

        // Small cracks, white chips and a dark dot where the glass was hit.
        void Blow()
        {
            float radius = r() * 4 + 7;
            for (int i = 0; i < 18; i++)
                Crack(g, b, Path(o.X, o.Y, r() * MathF.Tau, radius * (r() * 2.2f + 1), r), r() * 0.6f + 1, 0.5f, r() * 0.35f + 0.45f,
                    0.08f);
            for (int i = 0; i < 14; i++)
            {
                // The power below 1 pushes chips outwards, though they still lie denser towards
                // the middle than an even spread would.
                var centre = o + Maths.Direction(r() * MathF.Tau) * radius * MathF.Pow(r(), 0.8f);
                float size = r() * 2 + 1, opacity = r() * 0.4f + 0.5f, turn = r() * 6.3f;
                // Corners stand 2.1 radians apart, about a third of a turn. Each call throws
                // twice, so call it once per corner.
                Vector2 Corner(int k) => centre + Maths.Direction(turn + k * 2.1f + (r() - 0.5f) * 0.6f) * size * (r() * 0.6f + 0.6f);
                Fill(g, [Corner(0), Corner(1), Corner(2)], Rgba(255, 255, 255, opacity));
            }
            g.fillStyle = new RadialPaint(o.X, o.Y, 3.2f).Stop(0, Rgba(10, 12, 20, 0.75f)).Stop(1, Rgba(10, 12, 20, 0));
            g.BeginPath();
            g.Arc(o.X, o.Y, 3.2f, 0, MathF.Tau);
            g.FillPath();
        }

        (Ray First, Ray Next, float Gap) Pair(int i)
        {
            // The last ray pairs with the first, and a full turn is added: from 6.0 to 0.1 the gap
            // is 0.38.
            Ray first = rays[i], next = rays[(i + 1) % rays.Count];
            return (first, next, next.a > first.a ? next.a - first.a : next.a - first.a + MathF.Tau);
        }

        /// <summary>The first point that is this far from the blow, or the last.</summary>
        int AtR(List<Vector2> pts, float rad) =>
            pts.FindIndex(point => Vector2.Distance(point, o) >= rad) is >= 0 and var i ? i : pts.Count - 1;

        static void Fill(Canvas2D canvas, List<Vector2> outline, Colour colour)
        {
            canvas.Fill(colour);
            Trace(canvas, outline);
            canvas.FillPath();
        }

        /// <summary>
        /// Only lays the path; the caller fills or strokes it. The outline needs at least one
        /// point.
        /// </summary>
        static void Trace(Canvas2D canvas, List<Vector2> outline)
        {
            canvas.BeginPath();
            canvas.MoveTo(outline[0].X, outline[0].Y);
            foreach (var point in outline.Skip(1))
                canvas.LineTo(point.X, point.Y);
            canvas.ClosePath();
        }
    }
}
