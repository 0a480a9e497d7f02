/*
 * Builds the current path that the fill, stroke and clip methods later read. Points go through the
 * transform in force as they are added, so the path holds stage units, while Path.Last keeps the
 * pen in the caller's own units for the next curve or corner. Curves and arcs are flattened to
 * points at once, with step counts that follow their size on the screen. Adding anything spoils
 * the shadow hint, so a shape sets its hint only after its last point.
 */
namespace Velmora.MiniGames;

public sealed partial class VCanvas
{
    /// <summary>
    /// Emptied paths for StashPath to hand out again; UnstashPath clears each before it goes in.
    /// </summary>
    readonly Stack<CanvasPath> _sparePaths = [];

    public CanvasPath Path { get; private set; } = new();

    public void BeginPath() => Path.Clear();

    public void MoveTo(float x, float y)
    {
        Spoil();
        Path.Begin(_s.M.Apply(x, y));
        Path.Last = new Vector2(x, y);
    }

    public void LineTo(float x, float y)
    {
        Spoil();
        AddPoint(new Vector2(x, y));
    }

    public void ClosePath()
    {
        // The first point comes back in stage units, so the inverse transform turns it into the
        // caller's units before it becomes the pen.
        if (Path.Close() is { } first)
            Path.Last = _s.M.Inverse().Apply(first);
    }

    /// <summary>
    /// Leaves no hint, because MoveTo spoils it; FillRect sets one itself afterwards.
    /// </summary>
    public void Rect(float x, float y, float w, float h)
    {
        MoveTo(x, y);
        AddPoint(new Vector2(x + w, y));
        AddPoint(new Vector2(x + w, y + h));
        AddPoint(new Vector2(x, y + h));
        Path.Close();
        Path.LiftPen();
        Path.Last = new Vector2(x, y);
    }

    /// <summary>Begins a new path first when fresh. The radius is kept to half the shorter side.</summary>
    public void RoundRect(float x, float y, float w, float h, float r, bool fresh = true)
    {
        if (fresh)
            BeginPath();
        // Read before any point goes in: the hint describes one shape, so it must not be set when
        // the path already held another.
        bool alone = Path.Count == 0;
        var centre = new Vector2(x + w / 2, y + h / 2);
        var half = Vector2.Abs(new Vector2(w, h)) / 2;
        // For a box of 100 by 40 and r = 30, half is (50, 20), so r becomes 20 and inner (30, 0):
        // the short sides turn into half circles.
        r = MathF.Max(MathF.Min(r, MathF.Min(half.X, half.Y)), 0);

        var inner = half - new Vector2(r);
        int steps = ArcSteps(r, MathF.PI / 2);
        (float sin, float cos) = MathF.SinCos(MathF.PI / 2 / steps);
        MoveTo(centre.X - inner.X, centre.Y - half.Y);
        Corner(new Vector2(inner.X, -inner.Y), new Vector2(0, -r));
        Corner(inner, new Vector2(r, 0));
        Corner(new Vector2(-inner.X, inner.Y), new Vector2(0, r));
        Corner(-inner, new Vector2(-r, 0));
        ClosePath();
        // The hint stays in the caller's units and is transformed only when the shadow is drawn,
        // so the transform must not change before the fill.
        if (alone)
            Path.SetHint(CanvasPath.Shape.Box, centre, half, r);

        void Corner(Vector2 offset, Vector2 spoke)
        {
            var pivot = centre + offset;
            // The spoke a quarter turn on, worked out before the loop changes spoke, so that each
            // corner ends exactly and not where repeated turning drifts to.
            var end = new Vector2(-spoke.Y, spoke.X);
            for (int i = 0; i < steps; i++, spoke = Geo.Turn(spoke, cos, sin))
                Path.Add(_s.M.Apply(pivot + spoke));
            Path.Add(_s.M.Apply(pivot + end));
        }
    }

    public void Arc(float cx, float cy, float r, float a0, float a1, bool ccw = false)
    {
        bool alone = Path.Count == 0;
        float sweep = Sweep(a0, a1, ccw);
        AddArc(new Vector2(cx, cy), new Vector2(r, 0), new Vector2(0, r), a0, sweep, ArcSteps(r, sweep));
        if (alone && MathF.Abs(sweep) >= MathF.Tau - 1e-4f)
            HintShadowCircle(cx, cy, r);
    }

    /// <summary>Begins a new path that is this circle.</summary>
    public void Circle(float cx, float cy, float r)
    {
        BeginPath();
        Arc(cx, cy, r, 0, MathF.Tau);
    }

    public void Ellipse(float cx, float cy, float rx, float ry, float rotation, float a0, float a1, bool ccw = false)
    {
        (float sin, float cos) = MathF.SinCos(rotation);
        float sweep = Sweep(a0, a1, ccw);
        // The longer radius sets the step count, so the flatter side is fine enough too.
        int steps = ArcSteps(MathF.Max(rx, ry), sweep);
        AddArc(new Vector2(cx, cy), new Vector2(cos, sin) * rx, new Vector2(-sin, cos) * ry, a0, sweep, steps);
    }

    /// <summary>Rounds the corner at (x1, y1), between the current point and (x2, y2).</summary>
    public void ArcTo(float x1, float y1, float x2, float y2, float r)
    {
        var corner = new Vector2(x1, y1);
        // Without a current point this is zero, and the test below falls back to a plain line to
        // the corner, as it does when the three points lie in line and no circle would fit.
        var back = (Path.Last ?? corner) - corner;
        var onward = new Vector2(x2, y2) - corner;
        float cross = onward.Y * back.X - onward.X * back.Y;
        if (r <= 0 || back.Length() < 1e-6f || onward.Length() < 1e-6f || MathF.Abs(cross) < back.Length() * onward.Length() * 1e-6f)
        {
            LineTo(x1, y1);
            return;
        }

        back = Vector2.Normalize(back);
        onward = Vector2.Normalize(onward);
        // Rounding can push the dot product just past 1, where Acos gives NaN. From (0, 0) round
        // (10, 0) towards (10, 10) with r = 2, opening is π/2, tangent 2, spoke (0, -2) and centre
        // (8, 2): the arc runs from (8, 0) to (10, 2).
        float opening = MathF.Acos(Math.Clamp(Vector2.Dot(back, onward), -1, 1));
        float tangent = r / MathF.Tan(opening / 2);
        float turning = cross < 0 ? 1 : -1;
        var spoke = new Vector2(-back.Y, back.X) * (r * turning);
        var centre = corner + back * tangent - spoke;
        float sweep = (MathF.PI - opening) * turning;
        AddArc(centre, spoke, new Vector2(-spoke.Y, spoke.X), 0, sweep, ArcSteps(r, sweep));
        Path.Last = corner + onward * tangent;
    }

    public void QuadraticCurveTo(float cx, float cy, float x, float y)
    {
        var control = new Vector2(cx, cy);
        var end = new Vector2(x, y);
        var start = StartCurve(control);
        // The control polygon is never shorter than the curve, so its length serves as a cheap
        // upper estimate.
        int steps = CurveSteps(Vector2.Distance(start, control) + Vector2.Distance(control, end), 1.2f, 64);
        for (int i = 1; i <= steps; i++)
        {
            float t = (float)i / steps;
            float u = 1 - t;
            AddPoint(u * u * start + 2 * t * u * control + t * t * end);
        }
    }

    public void BezierCurveTo(float c1x, float c1y, float c2x, float c2y, float x, float y)
    {
        var first = new Vector2(c1x, c1y);
        var second = new Vector2(c2x, c2y);
        var end = new Vector2(x, y);
        var start = StartCurve(first);
        int steps = CurveSteps(Vector2.Distance(start, first) + Vector2.Distance(first, second) + Vector2.Distance(second, end), 1.4f, 96);
        for (int i = 1; i <= steps; i++)
        {
            float t = (float)i / steps;
            float u = 1 - t;
            AddPoint(u * u * u * start + 3 * t * u * u * first + 3 * t * t * u * second + t * t * t * end);
        }
    }

    /// <summary>Between building a path and filling it: its shadow is that of this circle.</summary>
    public void HintShadowCircle(float cx, float cy, float r) =>
        Path.SetHint(CanvasPath.Shape.Circle, new Vector2(cx, cy), new Vector2(r), r);

    /// <summary>The path no longer counts as a simple shape, and casts a hard shadow.</summary>
    public void Spoil() => Path.Hint = CanvasPath.Shape.None;

    /// <summary>Sets the current path aside, until <see cref="UnstashPath"/>, and leaves an empty one.</summary>
    public CanvasPath StashPath()
    {
        var stash = Path;
        Path = _sparePaths.Count > 0 ? _sparePaths.Pop() : new CanvasPath();
        return stash;
    }

    /// <summary>
    /// Stashes must come back in the reverse order of their taking. The path in use until now is
    /// emptied and reused, so nobody may hold on to it.
    /// </summary>
    public void UnstashPath(CanvasPath stash)
    {
        Path.Clear();
        _sparePaths.Push(Path);
        Path = stash;
    }

    /// <summary>How many segments an arc needs at its size on the screen.</summary>
    public int ArcSteps(float rUser, float sweep)
    {
        float r = MathF.Abs(rUser) * _s.M.Scale;
        if (r < 1e-4f)
            return 1;
        // A chord over angle a strays r(1 - cos(a/2)) from its arc; this solves for a stray of
        // Tol. With Tol 0.125 and r = 10, the angle is about 0.317, so a full circle takes 20
        // steps.
        float cosine = 1 - Tol / r;
        // When Tol is twice the radius or more, Acos has no answer and half a turn per step will
        // do. The floor of 0.02 below prevents division by zero for huge radii.
        float angle = cosine <= -1 ? MathF.PI : 2 * MathF.Acos(cosine);
        return Math.Clamp((int)MathF.Ceiling(MathF.Abs(sweep) / MathF.Max(angle, 0.02f)), 1, 512);
    }

    static float Sweep(float a0, float a1, bool ccw)
    {
        // Counter-clockwise from 0 to π/2, ahead is -π/2, which wraps to 3π/2 and is returned as
        // -3π/2.
        float ahead = ccw ? a0 - a1 : a1 - a0;
        bool fullTurn = ahead >= MathF.Tau || a1 - a0 >= MathF.Tau;
        float sweep = fullTurn ? MathF.Tau : ahead % MathF.Tau;
        if (sweep < 0)
            sweep += MathF.Tau;
        return ccw ? -sweep : sweep;
    }

    /// <summary>
    /// Doesn't spoil the hint; callers do that first.
    /// </summary>
    void AddPoint(Vector2 user)
    {
        Path.Add(_s.M.Apply(user));
        Path.Last = user;
    }

    /// <summary>Adds centre + axisX cos θ + axisY sin θ, for θ from start over the sweep.</summary>
    void AddArc(Vector2 centre, Vector2 axisX, Vector2 axisY, float start, float sweep, int steps)
    {
        Spoil();
        (float sin, float cos) = MathF.SinCos(sweep / steps);
        var first = Maths.Direction(start);
        var unit = first;
        for (int i = 0; i < steps; i++, unit = Geo.Turn(unit, cos, sin))
            Path.Add(_s.M.Apply(centre + axisX * unit.X + axisY * unit.Y));

        // Turning step by step drifts a little; a full circle must end exactly where it began.
        unit = MathF.Abs(sweep) == MathF.Tau ? first : Maths.Direction(start + sweep);
        AddPoint(centre + axisX * unit.X + axisY * unit.Y);
    }

    /// <summary>
    /// A curve without a current point starts at its first control point.
    /// </summary>
    Vector2 StartCurve(Vector2 control)
    {
        Spoil();
        if (Path.Last is { } start)
            return start;
        MoveTo(control.X, control.Y);
        return control;
    }

    /// <summary>
    /// Steps grow with the root of the length: at PixelScale 2, scale 1 and density 1.2, a length
    /// of 32 takes 10 steps and 128 takes 20.
    /// </summary>
    int CurveSteps(float length, float density, int most) =>
        Math.Clamp((int)MathF.Ceiling(density * MathF.Sqrt(PixelScale * length * _s.M.Scale)), 2, most);
}
