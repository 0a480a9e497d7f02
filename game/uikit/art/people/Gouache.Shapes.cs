using System.Globalization;
using SkiaSharp;

namespace Velmora.UIKit;

sealed partial class Gouache
{
    const float HandleReach = 0.36f;

    /// <summary>A smooth closed line through points, written "x,y x,y"; a "!" after a point makes it a corner.</summary>
    public SKPath Curve(string points) => Through(Knots(points), closed: true);

    /// <summary>Open lines through such points, with "|" between one line and the next.</summary>
    public SKPath Trace(string lines)
    {
        foreach (var line in lines.Split('|').Select(points => Through(Knots(points), closed: false)).ToArray())
            builder.AddPath(line);
        return Keep(builder.Detach());
    }

    /// <summary>A curve of which the right half is given, from its top to its bottom, both on x = 0.</summary>
    public SKPath Mirrored(string half)
    {
        var right = Knots(half);
        return Through([.. right, .. right[1..^1].Reverse().Select(knot => knot with { At = knot.At with { X = -knot.At.X } })], true);
    }

    public SKPath Curve(IEnumerable<Vector2> points) => Through([.. points.Select(point => new Knot(point, false))], closed: true);

    /// <summary>Straight sides between the points.</summary>
    public SKPath Polygon(string points) => Through([.. Knots(points).Select(knot => knot with { Corner = true })], closed: true);

    public SKPath Svg(string data) => Keep(SKPath.ParseSvgPathData(data));

    public SKPath Segment(float x0, float y0, float x1, float y1) =>
        Through([new Knot(new(x0, y0), true), new Knot(new(x1, y1), true)], closed: false);

    public SKPath Disc(float x, float y, float radius) => Oval(x, y, radius, radius);

    public SKPath Oval(float x, float y, float across, float down, float degrees = 0)
    {
        builder.AddOval(new SKRect(-across, -down, across, down));
        return Moved(Keep(builder.Detach()), x, y, degrees);
    }

    public SKPath Box(float x, float y, float w, float h, float corner = 0) => Keep(Cutouts.Rounded(SKRect.Create(x, y, w, h), corner));

    /// <summary>A thick line with round ends through points written "x,y,half width".</summary>
    public SKPath Band(string points)
    {
        Vector3[] joints = [.. points.Split(' ').Select(Numbers).Select(joint => new Vector3(joint))];
        return Group([.. joints.Zip(joints.Skip(1), (a, b) => Band(new(a.X, a.Y), a.Z, new(b.X, b.Y), b.Z))]);
    }

    public SKPath Band(Vector2 from, float fromHalf, Vector2 to, float toHalf)
    {
        float heading = MathF.Atan2(to.Y - from.Y, to.X - from.X) * Maths.RadToDeg;
        float side = MathF.Acos(Math.Clamp((fromHalf - toHalf) / Vector2.Distance(from, to), -1, 1)) * Maths.RadToDeg;
        builder.ArcTo(Round(from, fromHalf), heading + side, 360 - 2 * side, forceMoveTo: true);
        builder.ArcTo(Round(to, toHalf), heading - side, 2 * side, forceMoveTo: false);
        builder.Close();
        return Keep(builder.Detach());
    }

    /// <summary>A strip of even width with square ends along a <see cref="Trace"/>.</summary>
    public SKPath Ribbon(string line, float width)
    {
        using var stroke = new SKPaint { Style = SKPaintStyle.Stroke, StrokeWidth = width, StrokeJoin = SKStrokeJoin.Round };
        return Keep(stroke.GetFillPath(Trace(line), resScale: 4));
    }

    /// <summary>Shapes that share one outline.</summary>
    public SKPath Group(params SKPath[] shapes) => shapes.Aggregate((all, shape) => Combine(all, shape, SKPathOp.Union));

    public SKPath Overlap(SKPath shape, SKPath other) => Combine(shape, other, SKPathOp.Intersect);

    public SKPath Without(SKPath shape, SKPath hole) => Combine(shape, hole, SKPathOp.Difference);

    /// <summary>Scaled, turned clockwise, then moved. Unlike a turn of the canvas, it leaves the light where it is.</summary>
    public SKPath Moved(SKPath shape, float dx, float dy, float degrees = 0, float scaleX = 1, float scaleY = 1)
    {
        var matrix = SKMatrix.CreateScale(scaleX, scaleY)
            .PostConcat(SKMatrix.CreateRotationDegrees(degrees))
            .PostConcat(SKMatrix.CreateTranslation(dx, dy));
        builder.FillType = shape.FillType;
        builder.AddPath(shape, in matrix);
        var moved = Keep(builder.Detach());
        builder.FillType = SKPathFillType.Winding;
        return moved;
    }

    /// <summary>A shape and its mirror image across x = 0.</summary>
    public SKPath[] Pair(SKPath right) => [Moved(right, 0, 0, scaleX: -1), right];

    /// <summary>Skia gives up on some edges that coincide; a nudge parts them.</summary>
    SKPath Combine(SKPath shape, SKPath other, SKPathOp how) =>
        (shape.Op(other, how) ?? shape.Op(Moved(other, 0.07f, 0.05f), how)) is { } result ? Keep(result) : shape;

    SKPath Through(Knot[] knots, bool closed)
    {
        int count = knots.Length;
        Vector2 At(int i) => knots[closed ? (i + count) % count : Math.Clamp(i, 0, count - 1)].At;
        Vector2 Heading(int i) => knots[i % count].Corner
            ? Vector2.Zero
            : (At(i + 1) - At(i - 1)) / (Vector2.Distance(At(i + 1), At(i)) + Vector2.Distance(At(i), At(i - 1)));

        builder.MoveTo(At(0).X, At(0).Y);
        for (int i = 0; i < (closed ? count : count - 1); i++)
        {
            float reach = HandleReach * Vector2.Distance(At(i), At(i + 1));
            Vector2 leaving = At(i) + Heading(i) * reach, arriving = At(i + 1) - Heading(i + 1) * reach;
            builder.CubicTo(leaving.X, leaving.Y, arriving.X, arriving.Y, At(i + 1).X, At(i + 1).Y);
        }
        if (closed)
            builder.Close();
        return Keep(builder.Detach());
    }

    static Knot[] Knots(string points) =>
    [
        .. points.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(point => new Knot(new Vector2(Numbers(point.TrimEnd('!'))), point[^1] == '!')),
    ];

    static float[] Numbers(string list) => [.. list.Split(',').Select(number => float.Parse(number, CultureInfo.InvariantCulture))];

    static SKRect Round(Vector2 centre, float radius) => SKRect.Create(centre.X - radius, centre.Y - radius, 2 * radius, 2 * radius);

    readonly record struct Knot(Vector2 At, bool Corner);
}
