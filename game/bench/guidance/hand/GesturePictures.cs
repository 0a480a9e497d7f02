/*
 * Paints the gesture signs into textures and keeps each sprite in a static field, so that a getter
 * paints again only when its sprite is no longer alive. Rings and the mouse are formulas that give
 * a colour for a point. Line drawings go through SegDist first, which stores each pixel's distance
 * to the strokes, and that distance then becomes opacity. Both ways end in Finish, which asks for
 * the colour at each pixel's centre and writes the bytes.
 */
namespace Velmora.Bench;

/// <summary>The white signs of the gestures, each worked out pixel by pixel when it is first needed.</summary>
public static class GesturePictures
{
    [Lasts(As.Cache)] static Sprite? holdRingSprite, ringSprite, turnBox, turn360, turnArrowSprite, mouseSprite;

    /// <summary>
    /// Opacity is one half at 12 pixels from the radius of 132, so the band is 24 wide. That is the
    /// ratio of HoldStroke 6 to HoldR 33 in HandFigure, whose round caps must match this band.
    /// </summary>
    public static Sprite HoldRing => holdRingSprite = holdRingSprite.IfAlive()
        ?? Finish("hold ring", 448, 448, mips: true, at => White(12.5f - MathF.Abs(Vector2.Distance(at, new Vector2(224)) - 132)));

    /// <summary>
    /// Full white to about 1.7 pixels from the radius, then falling to nothing at 4.5. As 41.5 +
    /// 4.5 = 46, the glow ends just at the picture's edge.
    /// </summary>
    public static Sprite ScrewRing => ringSprite = ringSprite.IfAlive() ?? Finish("screw ring", 92, 92, mips: false,
        at => White(1.6f * (1 - MathF.Abs(Vector2.Distance(at, new Vector2(46)) - 41.5f) / 4.5f)));

    /// <summary>A cube, seen a little from above and from the right.</summary>
    public static Sprite TurnBox => turnBox = turnBox.IfAlive() ?? StrokeSprite("turn box", 192, 4.5f,
    [
        .. Line(new(67.2f, 67.2f), new(124.8f, 67.2f), new(124.8f, 124.8f), new(67.2f, 124.8f), new(67.2f, 67.2f)),
        .. Line(new(67.2f, 124.8f), new(83.04f, 137.76f), new(140.64f, 137.76f), new(140.64f, 80.16f), new(124.8f, 67.2f)),
        .. Line(new(124.8f, 124.8f), new(140.64f, 137.76f)),
    ]);

    public static Sprite Turn360 => turn360 = turn360.IfAlive() ?? StrokeSprite("turn 360", 192, 6, TurnArc());

    /// <summary>A smile with an arrow head rising at each end.</summary>
    public static Sprite TurnArrow => turnArrowSprite = turnArrowSprite.IfAlive() ?? MakeTurnArrow();

    /// <summary>A mouse from above, with its right button lit.</summary>
    public static Sprite Mouse => mouseSprite = mouseSprite.IfAlive() ?? Finish("mouse", 138, 198, mips: true, MouseAt);

    static Colour MouseAt(Vector2 at)
    {
        const float Radius = 56, Straight = 28, Line = 5;
        var from = at - new Vector2(69, 99);
        float inside = Radius - (from - new Vector2(0, Math.Clamp(from.Y, -Straight, Straight))).Length();
        bool buttons = from.Y > 8;
        // Distance to the nearest inked line: the rim, the bar at 8, or the split between the
        // buttons. Below the bar Radius stands in for the split, as it can't be less than inside.
        float line = MathF.Min(inside, MathF.Min(MathF.Abs(from.Y - 8), buttons ? MathF.Abs(from.X) : Radius));
        var fill = buttons && from.X > 0 ? new Colour(1, 0.76f, 0.2f) : Colour.White;
        var ink = new Colour(0.2f, 0.14f, 0.12f);
        // Ink covers 2.5 to each side of the inner lines; at the rim it runs from 2.5 inside to 5
        // outside. The halves of a pixel soften the edges.
        return Colour.Lerp(ink, fill, Maths.Clamp01(line - Line / 2 + 0.5f)).WithAlpha(Maths.Clamp01(inside + Line + 0.5f));
    }

    static (Vector2, Vector2)[] TurnArc()
    {
        // Runs in steps of 5 degrees from 110 to -210, a sweep of 320 that leaves a gap of 40.
        Vector2[] arc = [.. Enumerable.Range(0, 65).Select(i => new Vector2(96) + 76.8f * Way(110 - 5 * i))];
        // The arc ends at -210, the same as 150, moving towards 150 - 90 = 60 degrees; the head
        // points almost that way.
        var (back, aside) = (arc[^1] - 22 * Way(62), 16 * Way(62 + 90));
        return [.. Line(arc), .. Line(back + aside, arc[^1], back - aside)];
    }

    static Sprite MakeTurnArrow()
    {
        const int Width = 340, Height = 132;
        var (left, control, right) = (new Vector2(18, 26), new Vector2(85, 64), new Vector2(152, 26));
        // A quadratic Bézier curve. It doesn't touch its control point: at t = 0.5 it is at (85,
        // 45), not (85, 64).
        var curve = Enumerable.Range(0, 33).Select(i => i / 32f)
            .Select(t => Vector2.Lerp(Vector2.Lerp(left, control, t), Vector2.Lerp(control, right, t), t));
        // The points are in units of two pixels with y growing downwards, hence the scale of 2 and
        // the flipped rows. Distances come back in units, so the edge fades over two pixels.
        float[] field = SegDist(Width, Height, 2, flipY: true, [.. Line([.. curve]), .. Head(left), .. Head(right)], 4.1f);
        return Finish("turn arrow", Width, Height, mips: false, at => White(4.1f - field[(int)at.Y * Width + (int)at.X]), density: 200);

        IEnumerable<(Vector2, Vector2)> Head(Vector2 tip) => Line(Barb(tip, 0.62f), tip, Barb(tip, -0.62f));
        // The curve meets its end along the line from the control point, so the barbs turn about
        // that line by 0.62 radians to either side.
        Vector2 Barb(Vector2 tip, float radians) =>
            tip - 15 * Vector2.Transform((tip - control).Normalised, Matrix3x2.CreateRotation(radians));
    }

    /// <summary>A white stroke of this half width, with a soft dark rim.</summary>
    static Sprite StrokeSprite(string name, int size, float width, (Vector2, Vector2)[] segments)
    {
        // The rim ends exactly at width + 4, so no distance beyond it is needed.
        float[] field = SegDist(size, size, 1, flipY: false, segments, width + 4);
        return Finish(name, size, size, mips: false, at =>
        {
            // For a width of 4.5 the white is full up to 4 and gone at 5, while the dark rim holds
            // to 7.5 and is gone at 8.5.
            float inside = width + 0.5f - field[(int)at.Y * size + (int)at.X];
            var (core, halo) = (Maths.Clamp01(inside), 0.35f * Maths.Clamp01(inside + 3.5f));
            float alpha = MathF.Max(core, halo);
            // The colour turns white by the core's share of the opacity; the small floor prevents
            // 0 / 0 outside the stroke.
            return Colour.Lerp(new Colour(0.16f, 0.1f, 0.05f), Colour.White, core / MathF.Max(alpha, 0.0001f)).WithAlpha(alpha);
        });
    }

    /// <summary>
    /// Each pixel's distance to the nearest segment, at <paramref name="s"/> pixels a unit; beyond the reach, the greatest float.
    /// </summary>
    static float[] SegDist(int w, int h, float s, bool flipY, (Vector2, Vector2)[] segments, float reach)
    {
        float[] field = new float[w * h];
        Array.Fill(field, float.MaxValue);
        foreach (var (a, b) in segments)
        {
            // Only pixels near the segment are visited; the rest keep float.MaxValue, which the
            // callers' clamps turn into no opacity.
            var box = Rect.FromCorners(Vector2.Min(a, b) * s, Vector2.Max(a, b) * s).Grown(reach * s + 2);
            for (int row = Math.Max(0, (int)box.Y); row < MathF.Min(h, box.YMax); row++)
            {
                for (int column = Math.Max(0, (int)box.X); column < MathF.Min(w, box.XMax); column++)
                {
                    var point = new Vector2(column + 0.5f, row + 0.5f) / s;
                    // The floor keeps a segment of no length from dividing by zero; its share is
                    // then 0, which is point a.
                    float along = Vector2.Dot(point - a, b - a) / MathF.Max((b - a).LengthSquared(), 1e-6f);
                    ref float nearest = ref field[(flipY ? h - 1 - row : row) * w + column];
                    nearest = MathF.Min(nearest, Vector2.Distance(point, Maths.Lerp(a, b, along)));
                }
            }
        }
        return field;
    }

    static Sprite Finish(string name, int w, int h, bool mips, Func<Vector2, Colour> colourAt, float density = Sprite.PlainDensity)
    {
        var texture = new Texture(w, h, mips: mips) { Name = name, Wrap = TextureWrap.Clamp, DropsPixels = true };
        var pixels = texture.Edit();
        for (int i = 0; i < w * h; i++)
        {
            // The added half gives the pixel's centre, and a cast to int in colourAt still gives
            // back its column and row for a field lookup.
            var colour = colourAt(new Vector2(i % w + 0.5f, i / w + 0.5f)).Rgba;
            for (int channel = 0; channel < 4; channel++)
                pixels[4 * i + channel] = Colour.ToByte(colour[channel]);
        }
        return new Sprite(texture) { Density = density };
    }

    static Colour White(float alpha) => Colour.White.WithAlpha(Maths.Clamp01(alpha));

    static Vector2 Way(float degrees) => Maths.Direction(degrees * Maths.DegToRad);

    /// <summary>
    /// Zip stops at the shorter list, so n points give n - 1 segments.
    /// </summary>
    static IEnumerable<(Vector2, Vector2)> Line(params Vector2[] points) => points.Zip(points.Skip(1));
}
