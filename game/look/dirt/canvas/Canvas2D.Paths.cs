/*
 * Builds the path that strokes are drawn from. MoveTo opens a list of points and puts it in the
 * path at once; lines, curves and arcs append to that list until ClosePath or BeginPath lets go of
 * it. Arcs go through LineTo, so they continue an open list or start one at their first point.
 * Without BeginPath, earlier shapes stay in the path.
 */
namespace Velmora.Look;

// A path is lists of points: curves are flattened as they are added.
public sealed partial class Canvas2D
{
    const int QuadraticSteps = 16, CubicSteps = 20, MostArcSteps = 256;
    const float ArcStep = 1.5f;

    readonly List<List<Vector2>> path = [];
    /// <summary>
    /// A pool of lists that outlives BeginPath: the first subsUsed belong to the present path, the
    /// rest wait for reuse.
    /// </summary>
    readonly List<List<Vector2>> subs = [];
    List<Vector2>? sub;
    int subsUsed;

    public void BeginPath()
    {
        path.Clear();
        sub = null;
        subsUsed = 0;
    }

    public void MoveTo(float x, float y)
    {
        if (!OldPaths && subsUsed == subs.Count)
            subs.Add([]);
        sub = OldPaths ? [] : subs[subsUsed++];
        // A pooled list still holds the points of an earlier path.
        sub.Clear();
        sub.Add(new Vector2(x, y));
        path.Add(sub);
    }

    public void LineTo(float x, float y)
    {
        if (sub == null)
            MoveTo(x, y);
        else
            sub.Add(new Vector2(x, y));
    }

    public void ClosePath()
    {
        sub?.Add(sub[0]);
        // A LineTo after this starts afresh at its own point, not where the closed shape began.
        sub = null;
    }

    public void QuadraticCurveTo(float cx, float cy, float x, float y)
    {
        if (sub == null)
            MoveTo(cx, cy);
        Vector2 from = sub![^1], control = new(cx, cy), to = new(x, y);
        // Starts at 1 because the list already ends in the from point; at the last step rest is 0,
        // which lands exactly on the end.
        for (int i = 1; i <= QuadraticSteps; i++)
        {
            float t = i / (float)QuadraticSteps, rest = 1 - t;
            sub.Add(rest * rest * from + 2 * t * rest * control + t * t * to);
        }
    }

    public void BezierCurveTo(float c1x, float c1y, float c2x, float c2y, float x, float y)
    {
        if (sub == null)
            MoveTo(c1x, c1y);
        Vector2 from = sub![^1], first = new(c1x, c1y), second = new(c2x, c2y), to = new(x, y);
        for (int i = 1; i <= CubicSteps; i++)
        {
            float t = i / (float)CubicSteps, rest = 1 - t;
            sub.Add(rest * rest * rest * from + 3 * t * rest * rest * first + 3 * t * t * rest * second + t * t * t * to);
        }
    }

    /// <summary>At most a full turn. A path under way is joined to the arc's start by a line.</summary>
    public void Arc(float x, float y, float r, float a0, float a1)
    {
        float sweep = MathF.Min(a1 - a0, MathF.Tau);
        // About one step for each 1.5 of arc length: radius 10 and a full turn give 62.8 / 1.5, so
        // 42 steps and 43 points.
        int steps = Maths.Clamp(Ceiling(MathF.Max(r, 2) * MathF.Abs(sweep) / ArcStep), 8, MostArcSteps);
        for (int i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(a0 + sweep * i / steps);
            LineTo(x + r * cos, y + r * sin);
        }
    }

    public void Ellipse(float x, float y, float rx, float ry, float rot, float a0, float a1)
    {
        float sweep = a1 - a0;
        int steps = Maths.Clamp(Ceiling(sweep * MathF.Max(MathF.Max(rx, ry), 2) / ArcStep), 12, MostArcSteps);
        var (turnSin, turnCos) = MathF.SinCos(rot);
        for (int i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(a0 + sweep * i / steps);
            LineTo(x + rx * cos * turnCos - ry * sin * turnSin, y + rx * cos * turnSin + ry * sin * turnCos);
        }
    }

    public void Rect(float x, float y, float w, float h)
    {
        MoveTo(x, y);
        LineTo(x + w, y);
        LineTo(x + w, y + h);
        LineTo(x, y + h);
        ClosePath();
    }

    public void RoundRect(float x, float y, float w, float h, float r)
    {
        const float Quarter = MathF.PI / 2;
        // A 10 by 4 box cuts r to 2, so the corners can't overlap.
        r = MathF.Min(r, MathF.Min(MathF.Abs(w), MathF.Abs(h)) / 2);
        MoveTo(x + r, y);
        // Angle -Quarter points up, as y runs down; each arc's first LineTo draws the straight
        // edge before it.
        Arc(x + w - r, y + r, r, -Quarter, 0);
        Arc(x + w - r, y + h - r, r, 0, Quarter);
        Arc(x + r, y + h - r, r, Quarter, MathF.PI);
        Arc(x + r, y + r, r, MathF.PI, 3 * Quarter);
        ClosePath();
    }

    static int Floor(float value) => (int)MathF.Floor(value);

    static int Ceiling(float value) => (int)MathF.Ceiling(value);
}
