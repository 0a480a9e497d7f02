/*
 * Turns a kind of dirt into drawing: Paint picks the recipe for a look, runs it and, on a whole
 * look, may add a variant. The recipes build on the helpers here, which draw in the style that the
 * canvas holds or set their own. Everything random comes from the same dice, so with seeded dice
 * one more throw, or two in another order, changes all that is drawn afterwards.
 */
namespace Velmora.Look;

/// <summary>The recipes of the looks that the cleaning tools bring. Here is what they share.</summary>
sealed partial class Recipes(Canvas2D canvas, Func<float> dice, Rect area, float amount) : LookPen(canvas, dice, area, amount)
{
    /// <summary>
    /// Shared by the smudge and the ridges of a print, so that both are stretched alike.
    /// </summary>
    const float PrintSquash = 1.35f;

    /// <summary>
    /// Grit and the grains of Rust multiply their numbers by it.
    /// </summary>
    readonly float density = DirtLooks.PaintDensity;

    /// <summary>
    /// Below 1, Film, Prints, the tape of Glue and the variants are skipped, and the loops that
    /// depend on k run fewer times.
    /// </summary>
    bool Full => k >= 1;

    public void Paint(DirtLook look)
    {
        Action recipe = look switch
        {
            DirtLook.Dust => Dust,
            DirtLook.Sand => Sand,
            DirtLook.Lint => Lint,
            DirtLook.Oil => Oil,
            DirtLook.Coffee => Coffee,
            DirtLook.Mold => Mold,
            DirtLook.Rust => Rust,
            DirtLook.Glue => Glue,
            DirtLook.Burnt => Burnt,
            DirtLook.Grime => Grime,
            DirtLook.Packed => Packed,
            _ => Debris,
        };
        // Must run before Variant, which works on the finished coat. Looks without a row of their
        // own end up in Debris.
        recipe();
        // The "or" joins the two patterns, not two conditions, so Full is required for grime as
        // well as for dust.
        if (Full && look is DirtLook.Dust or DirtLook.Grime)
            Variant(look);
    }

    /// <summary>An even coat that thickens towards the edges. Only the whole look has it.</summary>
    void Film(Colour colour, float edge)
    {
        if (!Full)
            return;
        Fill(colour);
        FillAll();
        float band = m * 0.25f;
        // Each call fills the whole area, but beyond its band the gradient is fully clear, so only
        // a strip shows. The strips overlap in the corners: with an edge of 0.5 two of them cover
        // 0.75 there, on top of the coat.
        Edge(q.X, 0, q.X + band, 0);
        Edge(q.XMax, 0, q.XMax - band, 0);
        Edge(0, q.Y, 0, q.Y + band);
        Edge(0, q.YMax, 0, q.YMax - band);

        void Edge(float x0, float y0, float x1, float y1)
        {
            c.fillStyle = new LinearPaint(x0, y0, x1, y1).Stop(0, colour.WithAlpha(edge)).Stop(1, colour.WithAlpha(0));
            FillAll();
        }
    }

    void Grit(float count, Colour colour, float size)
    {
        for (int i = 0; i < count * density; i++)
        {
            // Each grain keeps between half and all of the colour's alpha, and its side is 0.5 to
            // 1.5 times the size.
            Fill(colour.WithAlpha(colour.A * Roll(0.5f, 0.5f)));
            float side = size * Roll(0.5f, 1);
            Square(At(), side);
        }
    }

    /// <summary>A ragged flake in the fill colour.</summary>
    void Poly(Vector2 at, float radius, int corners, float jitter)
    {
        float start = Tau * Roll();
        c.BeginPath();
        // Corners sit at even steps around the centre, each nudged by a Sway of a quarter step:
        // with 4 corners, 22.5 of 90 degrees. So they keep their order and the outline doesn't
        // cross itself.
        for (int i = 0; i < corners; i++)
            LineTo(at + Maths.Direction(start + Tau * i / corners + Sway(0.5f * Pi / corners)) * radius * (1 + Sway(2 * jitter)));
        c.ClosePath();
        c.FillPath();
    }

    /// <summary>Greasy fingerprints, on the whole look only.</summary>
    void Prints(int least, int choices)
    {
        if (!Full)
            return;
        c.roundCap = false;
        for (int left = Count(least, choices); left > 0; left--)
        {
            var at = At(0.1f * m);
            // Smudge and ridges share the strength, so a faint print is faint throughout.
            float radius = m * Roll(0.05f, 0.03f), turn = Pi * Roll(), strength = Roll(0.5f, 0.5f);
            Blob(at, 1.2f * radius, C(110, 82, 50, 0.22f * strength), PrintSquash, turn);
            for (int ridge = 1, ridges = Count(5, 3); ridge <= ridges; ridge++)
            {
                // Without the cast this would be a whole-number division, 0 for all ridges but the
                // last. With five ridges it runs from 0.2 to 1, and the alpha falls from 0.46 to
                // 0.3 of the strength.
                float share = ridge / (float)ridges;
                Stroke(C(70, 50, 30, strength * (0.3f + 0.2f * (1 - share))), Roll(0.8f, 0.3f));
                Ridge(at, radius * share, turn, Tau * Roll(), Pi * Roll(1.2f, 0.65f));
            }
        }
    }

    /// <summary>
    /// Strokes an open arc in the style set by the caller; closing it would draw a chord across the
    /// print.
    /// </summary>
    void Ridge(Vector2 at, float radius, float turn, float from, float sweep)
    {
        c.BeginPath();
        c.Ellipse(at.X, at.Y, radius, PrintSquash * radius, turn, from, from + sweep);
        c.StrokePath();
    }

    /// <summary>An old strip of tape, torn at both ends.</summary>
    void Tape(Vector2 at, float w, float h, float turn)
    {
        var along = Maths.Direction(turn);
        Begin(P(-w / 2, -h / 2));
        LineTo(P(w / 2, -h / 2));
        // Five ragged points down the right end, at sixths of the height: for h = 12 at -4, -2, 0,
        // 2 and 4.
        for (int i = 1; i <= 5; i++)
            LineTo(P(w / 2 + Sway(0.4f * h), -h / 2 + i * h / 6));
        LineTo(P(w / 2, h / 2));
        LineTo(P(-w / 2, h / 2));
        // Counts down because the outline now climbs the left end; counting up would make it cross
        // itself.
        for (int i = 5; i >= 1; i--)
            LineTo(P(-w / 2 + Sway(0.4f * h), -h / 2 + i * h / 6));
        Fill(C(232, 222, 196, 0.8f));
        c.FillPath();
        // A fill closes the shape by itself, but the stroke needs this to draw the last piece back
        // to the first corner.
        c.ClosePath();
        Stroke(C(176, 160, 120, 0.7f), 1);
        c.StrokePath();
        if (Dirt.OldGloss)
        {
            c.roundCap = true;
            Stroke(C(255, 252, 240, 0.35f), MathF.Max(1, 0.12f * h));
            Line(P(-0.4f * w, -0.2f * h), P(0.4f * w, -0.2f * h));
        }
        Fill(C(80, 64, 40, 0.7f));
        for (int i = 0; i < 30; i++)
            Square(P(Sway(0.9f * w), Sway(0.9f * h)), 1.2f);

        // From the strip's own axes, u along and v across, to the canvas. With a quarter turn,
        // along is (0, 1), and P(1, 0) lies 1 below the middle.
        Vector2 P(float u, float v) => at + new Vector2(along.X * u - along.Y * v, along.Y * u + along.X * v);
    }

    /// <summary>
    /// The bend moves only the control point, 0.6 of the way out, so the hair bows but its tip
    /// stays where heading and length put it.
    /// </summary>
    void Hair(Vector2 root, float heading, float length, float bend) =>
        Curve(root, root + 0.6f * length * Maths.Direction(heading + bend), root + length * Maths.Direction(heading));

    /// <summary>Soft balls of one colour, heaped around a point.</summary>
    void Heap(Vector2 at, int count, float spread, float least, float more, Colour colour)
    {
        // The distance is a plain throw, so half of the balls fall in the inner quarter of the
        // area and the heap is thickest in the middle.
        for (int i = 0; i < count; i++)
            Blob(at + Maths.Direction(Tau * Roll()) * spread * m * Roll(), m * Roll(least, more), colour);
    }

    /// <summary>
    /// Two separate throws choose the side and the end, which makes the four corners equally
    /// likely.
    /// </summary>
    Vector2 Corner(float inset) => new(Roll() < 0.5f ? q.X + inset : q.XMax - inset, Roll() < 0.5f ? q.Y + inset : q.YMax - inset);

    /// <summary>From here on, what is drawn takes dirt away; the result is how the canvas drew before.</summary>
    Comp BeginErasing()
    {
        var before = c.op;
        // The caller has to assign the result to c.op when done, or later shapes go on erasing.
        c.op = Comp.DestinationOut;
        return before;
    }
}
