/*
 * Draws up the print of a board from a seed, then paints both its sides into one texture. The
 * constructor makes all the random choices and stores them as lines, pads, names and small parts;
 * Paint only reads them, so painting again in another colour keeps the layout. Chips and
 * capacitors come with positions from the board's centre, so the drawing code adds half the board
 * to each. Paint works in layers, each covering the last: traces, rings, solder, white marks and,
 * at the end, the chip lids.
 */
namespace Velmora.Device;

/// <summary>
/// What is printed on a circuit board: copper traces, pads, holes, and white marks that line up with the parts on it. Lengths are the
/// board's, from its corner at -x, -z. The order in which random numbers are drawn decides the picture: keep it.
/// </summary>
sealed class BoardPicture
{
    const float Grid = 0.3f, Margin = 0.3f, Diagonal = 0.7071f;

    static readonly Colour gold = Colour.Hex(0xe2b856), tin = Colour.Hex(0xc9ced4), silk = Colour.FromBytes(246, 244, 232).WithAlpha(0.92f);

    /// <summary>Eight directions, 45° apart.</summary>
    static readonly Vector2[] ways =
    [
        new(1, 0), new(Diagonal, Diagonal), new(0, 1), new(-Diagonal, Diagonal),
        new(-1, 0), new(-Diagonal, -Diagonal), new(0, -1), new(Diagonal, -Diagonal),
    ];

    readonly float bw, bl, seed, traceWidth, lineWidth, textHeight;
    readonly List<KitMesh.BoardArea> chips;
    readonly List<KitMesh.Capacitor> capacitors;
    readonly Func<float> r;
    readonly List<List<Vector2>> lines = [];
    readonly List<Vector2> pads = [];
    readonly List<string?> capacitorNames = [];
    readonly string revision;

    public BoardPicture(float bw, float bl, float seed, List<KitMesh.BoardArea> chips, List<KitMesh.Capacitor> capacitors)
    {
        (this.bw, this.bl, this.seed, this.chips, this.capacitors, r) = (bw, bl, seed, chips, capacitors, KitMesh.Rng(seed));
        float side = MathF.Sqrt(bw * bl);
        // A board of 5 by 5 asks for 10 traces; tiny ones still get 5 and big ones stop at 24.
        int traces = Math.Clamp(KitMesh.Round(bw * bl * 0.4f), 5, 24);
        traceWidth = Math.Clamp(side * 0.012f, 0.06f, 0.11f);
        lineWidth = MathF.Max(0.03f, traceWidth * 0.45f);
        textHeight = Math.Clamp(side * 0.035f, 0.16f, 0.3f);

        for (int i = 0; i < traces; i++)
            AddTrace();
        for (int i = KitMesh.Round(traces * 0.4f); i > 0; i--)
            pads.Add(new Vector2(r() * (bw - 2 * Margin), r() * (bl - 2 * Margin)) + new Vector2(Margin));
        int named = 0;
        // Each capacitor costs one draw and adds one entry, null if it stays unnamed, because
        // Paint pairs the two lists by position. The count goes up only for named ones, so the
        // printed numbers have no gaps.
        foreach (var _ in capacitors)
            capacitorNames.Add(r() < 0.6f ? $"C{++named}" : null);
        for (int i = KitMesh.Round(traces * 0.35f); i > 0; i--)
            SmallParts.Add((new Vector2(r() * (bw - 1.2f), r() * (bl - 1.2f)) + new Vector2(0.6f), r() < 0.5f));
        // A draw of 0.5 for both numbers gives REV 2.5.
        revision = $"REV {(int)(r() * 3) + 1}.{(int)(r() * 10)}";
    }

    /// <summary>Where there are pads for a resistor, upright or across.</summary>
    public List<(Vector2 At, bool Upright)> SmallParts { get; } = [];

    /// <summary>The upper half is the board from above, the lower half from below.</summary>
    public Texture Paint(Colour board)
    {
        Colour copper = KitMesh.Tone(board, Colour.White, 0.3f), hole = KitMesh.Tone(board, Colour.Black, 0.65f);
        // Pixels for each unit of length: a longest side of 10 gets 72, while one of 6 is raised
        // to 512 pixels in all, about 85 for each unit.
        float longest = MathF.Max(bw, bl), perUnit = Math.Clamp(longest * 72, 512, 1024) / longest;
        var canvas = new KitCanvas(Math.Max(32, KitMesh.Round(bw * perUnit)), 2 * Math.Max(32, KitMesh.Round(bl * perUnit)));
        // From here on everything is drawn in board lengths. The scale uses the rounded canvas
        // size, so the board fills it exactly.
        canvas.Scale(canvas.W / bw, canvas.H / (2 * bl));
        canvas.Fill(board);

        // Below run other traces, but the holes come out where they went in. The lacquer is darker beside the copper.
        var below = new BoardPicture(bw, bl, seed + 1, [], []).lines;
        List<Vector2>[] all = [.. lines, .. below.Select(line => line.ConvertAll(Below))];
        // The dark borders of all traces go down before any copper; done line by line, the border
        // of one would cut through the copper of its neighbour.
        foreach (var line in all)
            canvas.StrokeLine(line, 2 * traceWidth, KitMesh.Tone(board, Colour.Black, 0.22f));
        foreach (var line in all)
            canvas.StrokeLine(line, traceWidth, copper);
        List<(Vector2 At, float Radius)> rings = pads.ConvertAll(pad => (pad, traceWidth * 1.25f));
        if (MathF.Min(bw, bl) > 2.6f)
        {
            foreach (float x in (ReadOnlySpan<float>)[0.4f, bw - 0.4f])
                foreach (float y in (ReadOnlySpan<float>)[0.4f, bl - 0.4f])
                    rings.Add((new(x, y), 0.2f));
        }
        foreach (var (at, radius) in rings)
        {
            Ring(at, radius);
            Ring(Below(at), radius);
        }
        foreach (var can in capacitors)
        {
            foreach (int leg in (ReadOnlySpan<int>)[-1, 1])
            {
                // The legs stand 0.4 of the radius to either side of the centre, and their solder
                // shows only on the underside.
                var joint = Below(new(can.X + bw / 2 + 0.4f * can.R * leg, can.Z + bl / 2));
                canvas.FillCircle(joint.X, joint.Y, MathF.Max(0.06f, 0.3f * can.R), tin);
                canvas.FillCircle(joint.X - 0.02f, joint.Y - 0.02f, MathF.Max(0.03f, 0.14f * can.R), Colour.White);
            }
        }
        foreach (var (i, chip) in chips.Index())
            MarkChip(canvas, chip, i + 1);
        foreach (var (can, name) in capacitors.Zip(capacitorNames))
            MarkCapacitor(canvas, can, name);
        foreach (var (at, upright) in SmallParts)
            MarkSmallPart(canvas, at, upright);
        if (bw > 2.5f && bl > 1.2f)
            Write(canvas, revision, bw - 0.9f, bl - 0.32f);
        // Lids come last so that no trace, ring or label runs across them.
        foreach (var (i, chip) in chips.Index())
            PrintChip(canvas, chip, i);
        return canvas.ToTexture("kit.board", 8);

        // Mirrors across the line between the halves: on a board 4 long, y = 1 goes to 7, and the
        // edge at y = 4 stays put.
        Vector2 Below(Vector2 p) => new(p.X, 2 * bl - p.Y);

        void Ring(Vector2 at, float radius)
        {
            canvas.FillCircle(at.X, at.Y, radius, gold);
            canvas.FillCircle(at.X, at.Y, radius * 0.45f, hole);
        }
    }

    void AddTrace()
    {
        float startX = Snapped(r(), bw), startY = Snapped(r(), bl);
        // Only even directions come out, so a trace sets off along an axis: a draw of 0.6 gives 4,
        // to the left.
        int way = (int)(r() * 4) * 2 % 8, legs = (int)(r() * 3) + 1;
        List<Vector2> path = [new(startX, startY)];
        for (int leg = 0; leg < legs; leg++)
        {
            float length = ((int)(r() * 7) + 2) * Grid;
            // A leg runs 2 to 8 grid steps but is cut off at the margin. If less than one step is
            // left, the trace ends there, without the draw for a turn; so the board's size also
            // shifts all later draws.
            var end = Vector2.Clamp(path[^1] + length * ways[way], new(Margin), new(bw - Margin, bl - Margin));
            if (Vector2.Distance(end, path[^1]) < Grid)
                break;
            path.Add(end);

            // Round the corner in two turns of 45°.
            int turn = r() < 0.5f ? 1 : 7;
            var jog = end + Grid * ways[(way + turn) % 8];
            if (jog.X < Margin || jog.Y < Margin || jog.X > bw - Margin || jog.Y > bl - Margin)
                break;
            path.Add(jog);
            // Two eighths on from the old direction, so the next leg is along an axis again. A
            // turn of 7 counts as one back: from 0, the jog takes 7 and the next leg 6.
            way = (way + 2 * turn) % 8;
        }
        if (path.Count < 2)
            return;

        int count = r() < 0.3f ? (int)(r() * 3) + 2 : 1;
        for (int i = 0; i < count; i++)
        {
            // Spreads the bundle evenly about the path: three lines lie at -2.6, 0 and 2.6 trace
            // widths. As a dark border is 2 widths across, a gap of 0.6 stays between neighbours.
            var line = Beside(path, traceWidth * (i - (count - 1) / 2f) * 2.6f);
            lines.Add(line);
            pads.Add(line[0]);
            pads.Add(line[^1]);
        }
    }

    /// <summary>A random share of a side, on the grid.</summary>
    static float Snapped(float share, float side)
    {
        // On a side of 4, a share of 0.5 gives 2.0, which goes to the nearest grid line, 2.1. The
        // clamp after it may leave a place off the grid, at the margin.
        float place = MathF.Floor((share * (side - 2 * Margin) + Margin) / Grid + 0.5f) * Grid;
        return MathF.Max(Margin, MathF.Min(place, side - Margin));
    }

    /// <summary>The same path, shifted to its left.</summary>
    static List<Vector2> Beside(List<Vector2> path, float shift)
    {
        var line = new List<Vector2>();
        for (int i = 0; i < path.Count; i++)
        {
            var before = KitMesh.PcbNormal(path[Math.Max(i, 1) - 1], path[Math.Max(i, 1)]);
            var after = i + 1 < path.Count ? KitMesh.PcbNormal(path[i], path[i + 1]) : before;
            // Lengthens the shift at a corner so that the line keeps its distance from both
            // segments; on a straight run it comes to the plain shift. The path needs two points
            // or more and must not double back, which would make the divisor 0. AddTrace sees to
            // both.
            line.Add(path[i] + (before + after) * shift / (Vector2.Dot(before, after) + 1));
        }
        return line;
    }

    void MarkChip(KitCanvas canvas, KitMesh.BoardArea chip, int number)
    {
        float x = chip.X + bw / 2, y = chip.Z + bl / 2, half = chip.W / 2, top = y - chip.L / 2;
        var (pins, pitch) = KitMesh.PinsOf(chip);
        for (int i = 0; i < pins; i++)
        {
            // Each pad fills the middle 0.6 of its pitch, with 0.2 left free at either end.
            float pin = y - 0.4f * chip.L + pitch * (i + 0.2f);
            canvas.FillRect(x - half - 0.2f, pin, 0.16f, pitch * 0.6f, gold);
            canvas.FillRect(x + half + 0.04f, pin, 0.16f, pitch * 0.6f, gold);
        }
        canvas.StrokeRect(x - half - 0.28f, top - 0.1f, chip.W + 0.56f, chip.L + 0.2f, lineWidth, silk);
        canvas.FillCircle(x - half - 0.4f, top + 0.05f, lineWidth * 1.6f, silk);
        Label(canvas, $"U{number}", x, y + chip.L / 2 + 0.1f + textHeight);
    }

    /// <summary>The lid of a chip is painted where the chip hides the board.</summary>
    void PrintChip(KitCanvas canvas, KitMesh.BoardArea chip, int i)
    {
        string[] names = ["4 BIT", "RAM", "AMP", "I/O", "CLOCK", "ROM", "BUZZ", "LOGIC"];
        float x = chip.X + bw / 2, y = chip.Z + bl / 2, dot = 0.07f * MathF.Min(chip.W, chip.L);
        canvas.FillRect(x - chip.W / 2, y - chip.L / 2, chip.W, chip.L, Colour.Hex(KitMesh.ChipBlack));
        canvas.FillCircle(x - chip.W / 2 + 2.4f * dot, y - chip.L / 2 + 2.4f * dot, dot, Colour.Hex(0x44474c));
        // The ninth chip starts the names again. They follow the chip's index and use no draw, so
        // they leave the rest of the picture alone.
        canvas.Text(names[i % names.Length], x, y, MathF.Min(0.36f * chip.L, 0.3f * chip.W), silk, maxWidth: 0.76f * chip.W);
    }

    void MarkCapacitor(KitCanvas canvas, KitMesh.Capacitor can, string? name)
    {
        const float minusSide = 1.8849558f;
        // Slightly wider than the can, so that the ring shows around it.
        float x = can.X + bw / 2, y = can.Z + bl / 2, radius = can.R + 0.08f;
        canvas.StrokeCircle(x, y, radius, lineWidth, silk);
        canvas.FillLeftSegment(x, y, radius, minusSide, silk);
        if (name != null)
            Label(canvas, name, x, y + radius + textHeight);
    }

    void MarkSmallPart(KitCanvas canvas, Vector2 at, bool upright)
    {
        Vector2 frame = upright ? new(0.24f, 0.52f) : new(0.52f, 0.24f), pad = upright ? new(0.14f, 0.13f) : new(0.13f, 0.14f);
        // Puts the two pads evenly about the centre: upright, they reach from -0.21 to -0.08 and
        // from 0.08 to 0.21.
        Vector2 first = at - (upright ? new Vector2(0.07f, 0.21f) : new(0.21f, 0.07f)), step = upright ? new(0, 0.29f) : new(0.29f, 0);
        canvas.StrokeRect(at.X - frame.X / 2, at.Y - frame.Y / 2, frame.X, frame.Y, lineWidth, silk);
        canvas.FillRect(first.X, first.Y, pad.X, pad.Y, gold);
        canvas.FillRect(first.X + step.X, first.Y + step.Y, pad.X, pad.Y, gold);
    }

    /// <summary>Writes only what fits on the board.</summary>
    void Label(KitCanvas canvas, string text, float x, float y)
    {
        float half = KitCanvas.Measure(text, textHeight) / 2;
        // A label too near an edge is dropped whole, not moved. Past the lower edge it would land
        // on the picture of the underside.
        if (x - half < 0.08f || x + half > bw - 0.08f || y - textHeight / 2 < 0.06f || y + textHeight / 2 > bl - 0.06f)
            return;
        Write(canvas, text, x, y);
    }

    /// <summary>
    /// Does not check the fit: labels go through Label, and the revision has its own size test in
    /// Paint.
    /// </summary>
    void Write(KitCanvas canvas, string text, float x, float y) => canvas.Text(text, x, y, textHeight, silk);
}
