/*
 * Turns a board's list of parts into lists of boxes once, in the constructor, and Draw then paints
 * each list as a single path. An entry is a box with a corner radius, and a circle is a square box
 * whose radius is half its side. The order of the calls in Draw is the layering: pins lie under
 * the bodies, notches and caps on top of them. The lists are filled only during construction, so
 * another board needs a new object.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.CurrentMaze;

/// <summary>The picture of a board's decorative parts, sorted by paint, so that each paint is one fill however many they are.</summary>
sealed class Components
{
    static readonly Colour COL_BODY = Css.C("rgba(5,22,11,0.6)"), COL_PIN = Css.C("rgba(205,222,210,0.42)"), COL_EDGE = Light(0.07f);

    readonly List<(Box Box, float R)> pinRects = [], capRects = [], bodies = [], edges = [];
    readonly List<(Box Box, float R)> notchQfp = [], notchSoic = [], rowHoles = [];
    /// <summary>
    /// One value serves the whole picture: each part overwrites it, and Draw strokes the row holes
    /// with what the last part left.
    /// </summary>
    readonly float ringR;

    public Components(List<Part> parts)
    {
        foreach (var part in parts)
        {
            var box = new Box((float)part.X, (float)part.Y, (float)part.W, (float)part.H);
            // Set before the part is added, because AddOblong sizes a row's holes with it.
            ringR = (float)part.Ring;
            if (part.T == PartKind.Qfp)
                AddQfp(box);
            else
                AddOblong(part, box);
        }
    }

    public void Draw(VCanvas ctx)
    {
        Fill(ctx, pinRects, COL_PIN);
        Fill(ctx, bodies, COL_BODY);
        Trace(ctx, edges);
        StrokeIn(ctx, COL_EDGE, 1);
        Fill(ctx, notchQfp, Light(0.14f));
        Fill(ctx, notchSoic, Light(0.12f));
        Fill(ctx, capRects, Css.C("rgba(200,214,205,0.4)"));
        Fill(ctx, rowHoles, Css.C("#0c2a16"));
        // Fill leaves the holes' path in place, so this stroke outlines them.
        StrokeIn(ctx, Css.C("rgba(205,218,210,0.48)"), MathF.Max(1, 0.55f * ringR));
    }

    static void Trace(VCanvas ctx, List<(Box Box, float R)> shapes)
    {
        ctx.BeginPath();
        foreach ((var box, float r) in shapes)
        {
            // With fresh: false a rounded box joins the path begun above, so that one fill covers
            // the whole list.
            if (r == 0)
                ctx.Rect(box.x, box.y, box.w, box.h);
            else
                ctx.RoundRect(box.x, box.y, box.w, box.h, r, fresh: false);
        }
    }

    static void Fill(VCanvas ctx, List<(Box Box, float R)> shapes, Colour colour)
    {
        Trace(ctx, shapes);
        ctx.FillPath(colour);
    }

    /// <summary>
    /// A box without size, grown by r on every side, is a square of 2r, and corners of radius r
    /// make it a circle.
    /// </summary>
    static (Box, float) Dot(Pt at, float r) => (new Box(at.x, at.y, 0, 0).Grown(r), r);

    void AddChip(Box body, float r)
    {
        bodies.Add((body, r));
        edges.Add((body, r));
    }

    void AddQfp(Box box)
    {
        float margin = 0.13f * box.w;
        var body = box.Grown(-margin);
        // A box 60 wide has a margin of 7.8 and a body of 44.4, which gives 10 pins a side. The
        // pins take 0.85 of the margin, so they stay inside the box.
        int pins = Math.Clamp(Maze.JsRound(body.w / 4.4), 3, 12);
        (float w, float length) = (MathF.Max(0.9f, body.w / pins * 0.46f), 0.85f * margin);
        for (int pin = 0; pin < pins; pin++)
        {
            float along = body.w / pins * (pin + 0.5f) - w / 2;
            pinRects.Add((new(body.x + along, body.y - length, w, length), 0));
            pinRects.Add((new(body.x + along, body.Bottom, w, length), 0));
            pinRects.Add((new(body.x - length, body.y + along, length, w), 0));
            pinRects.Add((new(body.Right, body.y + along, length, w), 0));
        }
        AddChip(body, MathF.Max(1, 0.06f * body.w));
        notchQfp.Add(Dot(body.Corner(0, 0.2f * body.w), MathF.Max(0.8f, 0.06f * body.w)));
    }

    void AddOblong(Part part, Box box)
    {
        (float length, float width) = part.Vert ? (box.h, box.w) : (box.w, box.h);
        if (part.T == PartKind.Row)
        {
            for (int hole = 0; hole < part.K; hole++)
                rowHoles.Add(Dot(OnAxis(length * (hole + 0.5f) / part.K), ringR));
        }
        else if (part.T == PartKind.Smd)
        {
            bodies.Add((box, 0.3f * width));
            capRects.Add((Piece(0, 0, 0.22f * length, width), 0));
            capRects.Add((Piece(0.78f * length, 0, 0.22f * length, width), 0));
        }
        else
        {
            int pins = Math.Clamp(Maze.JsRound(length / 5), 2, 8);
            (float w, float leg) = (MathF.Max(0.9f, 0.45f * length / pins), 0.2f * width);
            // Both rows in one loop: pin / 2 is the place along the body, and pin % 2 the side. A
            // length of 20 gives 4 pins a side, so 8 rounds.
            for (int pin = 0; pin < 2 * pins; pin++)
                pinRects.Add((Piece(length / pins * (pin / 2 + 0.5f) - w / 2, pin % 2 * (width - leg), w, leg), 0));
            AddChip(Piece(0, leg, length, width - 2 * leg), 1.5f);
            notchSoic.Add(Dot(OnAxis(2.5f), MathF.Max(0.8f, 0.12f * (width - 2 * leg))));
        }

        // Takes measures along and across the part and swaps them for an upright one, so the code
        // above needs only one orientation.
        Box Piece(float along, float across, float l, float w) =>
            part.Vert ? new(box.x + across, box.y + along, w, l) : new(box.x + along, box.y + across, l, w);

        // A piece of no length but full width has its centre on the part's middle line.
        Pt OnAxis(float along) => Piece(along, 0, 0, width).Centre;
    }
}
