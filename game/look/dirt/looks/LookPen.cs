namespace Velmora.Look;

/// <summary>
/// The plain shapes that every recipe is drawn with, on one rectangle of a canvas. The order in which a recipe throws its dice is part
/// of the picture: C# evaluates arguments from left to right, and the recipes rely on it.
/// </summary>
/// <param name="k">The amount of dirt; 1 is the whole look.</param>
abstract class LookPen(Canvas2D c, Func<float> r, Rect q, float k)
{
    protected const float Pi = MathF.PI, Tau = MathF.Tau;

    protected readonly Canvas2D c = c;
    protected readonly Rect q = q;
    protected readonly float k = k;

    /// <summary>The unit of all sizes that grow with the rectangle.</summary>
    protected readonly float m = MathF.Min(q.Width, q.Height);

    readonly SolidPaint fill = new(Colour.Black), stroke = new(Colour.Black);

    protected static Colour C(float red, float green, float blue, float alpha) => CanvasPaint.Rgba(red, green, blue, alpha);

    protected float Roll() => r();

    /// <summary>From the least value up to that much more.</summary>
    protected float Roll(float least, float more) => least + more * r();

    /// <summary>Around 0, within that width.</summary>
    protected float Sway(float width) => width * (r() - 0.5f);

    protected Vector2 Jitter(float width) => new(Sway(width), Sway(width));

    /// <summary>The least count, or one of the next few.</summary>
    protected int Count(int least, int choices) => least + (int)(choices * r());

    /// <summary>Any point of the rectangle that keeps the margin.</summary>
    protected Vector2 At(float margin = 0) => new(Roll(q.X + margin, q.Width - 2 * margin), Roll(q.Y + margin, q.Height - 2 * margin));

    protected void Fill(Colour colour)
    {
        fill.pm = CanvasPaint.Pm(colour);
        c.fillStyle = fill;
    }

    protected void Stroke(Colour colour, float width)
    {
        stroke.pm = CanvasPaint.Pm(colour);
        (c.strokeStyle, c.lineWidth) = (stroke, width);
    }

    protected void FillAll() => c.FillRect(q.X, q.Y, q.Width, q.Height);

    protected void Square(Vector2 corner, float side) => c.FillRect(corner.X, corner.Y, side, side);

    protected void Dot(Vector2 at, float radius, Colour colour)
    {
        Fill(colour);
        c.BeginPath();
        c.Arc(at.X, at.Y, radius, 0, Tau);
        c.FillPath();
    }

    /// <summary>A soft spot that fades to nothing.</summary>
    protected void Blob(Vector2 at, float radius, Colour colour, float squash = 1, float turn = 0) =>
        Blob(at, radius, colour, colour.WithAlpha(0), squash, turn);

    protected void Blob(Vector2 at, float radius, Colour inner, Colour outer, float squash = 1, float turn = 0)
    {
        c.fillStyle = new RadialPaint(at.X, at.Y, radius).Stop(0, inner).Stop(1, outer);
        c.BeginPath();
        c.Ellipse(at.X, at.Y, radius, radius * squash, turn, 0, Tau);
        c.FillPath();
    }

    protected void Line(Vector2 from, Vector2 to)
    {
        Begin(from);
        c.LineTo(to.X, to.Y);
        c.StrokePath();
    }

    protected void Curve(Vector2 from, Vector2 control, Vector2 to)
    {
        Begin(from);
        c.QuadraticCurveTo(control.X, control.Y, to.X, to.Y);
        c.StrokePath();
    }

    protected void Curve(Vector2 from, Vector2 first, Vector2 second, Vector2 to)
    {
        Begin(from);
        c.BezierCurveTo(first.X, first.Y, second.X, second.Y, to.X, to.Y);
        c.StrokePath();
    }

    protected void Begin(Vector2 at)
    {
        c.BeginPath();
        c.MoveTo(at.X, at.Y);
    }

    protected void LineTo(Vector2 point) => c.LineTo(point.X, point.Y);
}
