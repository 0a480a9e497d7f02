namespace Velmora.Device;

partial class KitGeo
{
    /// <summary>A smooth curve through at least two points, which can be walked at an even pace.</summary>
    public sealed class CatmullRom
    {
        const int Div = 200;

        readonly List<Vector3> pts;
        readonly bool closed;
        readonly string type;
        readonly float tension;

        /// <summary>The way along the curve to each of the places at which it was measured.</summary>
        readonly float[] lengths = new float[Div + 1];

        /// <param name="type">"catmullrom" obeys the tension; "chordal" bends the least in short stretches; all else lies between.</param>
        public CatmullRom(List<Vector3> pts, bool closed, string type, float tension)
        {
            (this.pts, this.closed, this.type, this.tension) = (pts, closed, type, tension);
            var before = Point(0);
            for (int k = 1; k <= Div; k++)
            {
                var p = Point((float)k / Div);
                lengths[k] = lengths[k - 1] + Vector3.Distance(before, p);
                before = p;
            }
        }

        /// <summary>At this share of the points, from 0 to 1; the pace changes with their distances.</summary>
        public Vector3 Point(float t)
        {
            int l = pts.Count;
            float p = (closed ? l : l - 1) * t;
            int i = (int)MathF.Floor(p);
            float w = p - i;
            if (closed && i == 0)
                i = l;
            else if (!closed && w == 0 && i == l - 1)
                (i, w) = (l - 2, 1);

            var p0 = closed || i > 0 ? pts[(i - 1) % l] : 2 * pts[0] - pts[1];
            Vector3 p1 = pts[i % l], p2 = pts[(i + 1) % l];
            var p3 = closed || i + 2 < l ? pts[(i + 2) % l] : 2 * pts[l - 1] - pts[l - 2];
            return type == "catmullrom" ? Cubic(p0, p1, p2, p3, w) : NonUni(p0, p1, p2, p3, w);
        }

        /// <summary>The share of the points at a share of the length.</summary>
        public float UFor(float u)
        {
            float target = u * lengths[Div];
            int k = Array.BinarySearch(lengths, target);
            if (k < 0)
                k = Math.Max(0, ~k - 1);
            if (k >= Div || Near(target, lengths[k]))
                return (float)k / Div;
            float step = lengths[k + 1] - lengths[k];
            return (k + (step > 0 ? (target - lengths[k]) / step : 0)) / Div;
        }

        /// <summary>At a share of the length.</summary>
        public Vector3 PointAt(float u) => Point(UFor(u));

        /// <summary>The direction at a share of the length.</summary>
        public Vector3 TangentAt(float u)
        {
            float t = UFor(u);
            var d = Point(MathF.Min(t + 1e-4f, 1)) - Point(MathF.Max(t - 1e-4f, 0));
            return d == Vector3.Zero ? Vector3.UnitZ : Vector3.Normalize(d);
        }

        Vector3 Cubic(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float w) => Poly(p1, p2, tension * (p2 - p0), tension * (p3 - p1), w);

        Vector3 NonUni(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float w)
        {
            float power = type == "chordal" ? 0.5f : 0.25f;
            float dt0 = MathF.Pow(Vector3.DistanceSquared(p0, p1), power);
            float dt1 = MathF.Pow(Vector3.DistanceSquared(p1, p2), power);
            float dt2 = MathF.Pow(Vector3.DistanceSquared(p2, p3), power);
            if (dt1 < 1e-4f)
                dt1 = 1;
            if (dt0 < 1e-4f)
                dt0 = dt1;
            if (dt2 < 1e-4f)
                dt2 = dt1;
            var m1 = (p1 - p0) / dt0 - (p2 - p0) / (dt0 + dt1) + (p2 - p1) / dt1;
            var m2 = (p2 - p1) / dt1 - (p3 - p1) / (dt1 + dt2) + (p3 - p2) / dt2;
            return Poly(p1, p2, m1 * dt1, m2 * dt1, w);
        }

        /// <summary>From one point to the next, with the speed at each.</summary>
        static Vector3 Poly(Vector3 from, Vector3 to, Vector3 m1, Vector3 m2, float w) =>
            from + m1 * w + (-3 * from + 3 * to - 2 * m1 - m2) * (w * w) + (2 * from - 2 * to + m1 + m2) * (w * w * w);
    }
}
