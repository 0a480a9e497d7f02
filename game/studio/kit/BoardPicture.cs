/*
 * Draws a circuit board's surface into one texture, each layer over the last. The constructor
 * derives widths, colours and text height from the board and scales the canvas, so that all later
 * drawing is in board lengths. Paint then runs the steps in order, and traces leave their ends in
 * a shared pad list. One random source feeds the steps, so an instance is good for one call of
 * Paint: a second would go on with later numbers and paint the earlier pads again.
 */
namespace Velmora.Studio;

/// <summary>
/// Paints what is printed on a circuit board: copper traces, pads, holes, and white marks that line up with the parts on it. Lengths are
/// the board's, from its corner at -x, -z. The order in which random numbers are drawn is the picture: keep it.
/// </summary>
sealed class BoardPicture
{
    const float Grid = 0.3f, Margin = 0.3f;

    static readonly Colour gold = Colour.Hex(0xe2b856), silk = Colour.FromBytes(246, 244, 232).WithAlpha(0.92f);

    /// <summary>Eight directions, 45° apart.</summary>
    static readonly Vector2[] ways = [new(1, 0), new(D, D), new(0, 1), new(-D, D), new(-1, 0), new(-D, -D), new(0, -1), new(D, -D)];

    /// <summary>
    /// The cosine of 45°, so that a diagonal way is as long as a straight one.
    /// </summary>
    const float D = 0.7071f;

    readonly float bw, bl, traceWidth, lineWidth, textHeight;
    readonly int traces;
    readonly Colour copper, hole;
    readonly KitCanvas canvas;
    readonly Func<float> r;
    /// <summary>
    /// Gathered first and painted after the last trace, so that no copper runs over a ring.
    /// </summary>
    readonly List<Vector2> pads = [];

    public BoardPicture(float bw, float bl, Colour board, float seed)
    {
        (this.bw, this.bl, r) = (bw, bl, KitMesh.Rng(seed));
        copper = KitMesh.Tone(board, Colour.White, 0.3f);
        hole = KitMesh.Tone(board, Colour.Black, 0.65f);

        float side = MathF.Sqrt(bw * bl), longest = MathF.Max(bw, bl);
        // A 10 by 5 board gets 20 traces; a 20 by 10 one would get 80 and stops at 24.
        traces = Math.Clamp(KitMesh.Round(bw * bl * 0.4f), 5, 24);
        traceWidth = Math.Clamp(side * 0.012f, 0.06f, 0.11f);
        lineWidth = MathF.Max(0.03f, traceWidth * 0.45f);
        textHeight = Math.Clamp(side * 0.035f, 0.16f, 0.3f);

        // Pixels for one board length. A longest side of 4 gives 512 / 4 = 128, one of 10 gives
        // 720 / 10 = 72, and one of 20 is held at 1024 / 20 = 51.2.
        float perUnit = Math.Clamp(longest * 72, 512, 1024) / longest;
        canvas = new KitCanvas(Math.Max(32, KitMesh.Round(bw * perUnit)), Math.Max(32, KitMesh.Round(bl * perUnit)));
        canvas.Scale(canvas.W / bw, canvas.H / bl);
        canvas.Fill(board);
    }

    Vector2 RandomPlace => new(r() * (bw - 2 * Margin) + Margin, r() * (bl - 2 * Margin) + Margin);

    public Texture Paint(List<KitMesh.BoardArea> chips, List<KitMesh.Capacitor> capacitors)
    {
        for (int i = 0; i < traces; i++)
            PaintTrace();
        for (int i = KitMesh.Round(traces * 0.4f); i > 0; i--)
            pads.Add(RandomPlace);
        foreach (Vector2 pad in pads)
            PaintRing(pad, traceWidth * 1.25f);
        if (MathF.Min(bw, bl) > 2.6f)
        {
            foreach (Vector2 corner in (ReadOnlySpan<Vector2>)[new(0.4f, 0.4f), new(bw - 0.4f, 0.4f), new(0.4f, bl - 0.4f), new(bw - 0.4f, bl - 0.4f)])
                PaintRing(corner, 0.2f);
        }

        foreach (var (i, chip) in chips.Index())
            MarkChip(chip, i + 1);
        int named = 0;
        foreach (KitMesh.Capacitor can in capacitors)
            MarkCapacitor(can, ref named);
        for (int i = KitMesh.Round(traces * 0.35f); i > 0; i--)
            PaintSmallPart();
        // Write does not check for room, so this size test stands in for it. The two draws come
        // last, so skipping them on a small board shifts nothing else.
        if (bw > 2.5f && bl > 1.2f)
        {
            int major = (int)(r() * 3) + 1, minor = (int)(r() * 10);
            Write($"REV {major}.{minor}", bw - 0.9f, bl - 0.32f);
        }
        return canvas.ToTexture("kit.board", 8);
    }

    void PaintTrace()
    {
        float startX = Snapped(r(), bw), startY = Snapped(r(), bl);
        int way = (int)(r() * 4) * 2 % 8, legs = (int)(r() * 3) + 1;
        List<Vector2> path = [new(startX, startY)];
        for (int leg = 0; leg < legs; leg++)
        {
            float length = ((int)(r() * 7) + 2) * Grid;
            Vector2 end = Vector2.Clamp(path[^1] + length * ways[way], new(Margin), new(bw - Margin, bl - Margin));
            // An end held at the margin can leave a leg shorter than one grid step. The trace
            // stops there, and if that was its first leg, nothing is drawn.
            if (Vector2.Distance(end, path[^1]) < Grid) break;
            path.Add(end);

            // Round the corner in two turns of 45°.
            int turn = r() < 0.5f ? 1 : 7;
            // Way 0 with turn 7 steps along way 7 and goes on along way 6: 90° in all, with the
            // corner cut by one grid step.
            Vector2 jog = end + Grid * ways[(way + turn) % 8];
            if (jog.X < Margin || jog.Y < Margin || jog.X > bw - Margin || jog.Y > bl - Margin) break;
            path.Add(jog);
            way = (way + 2 * turn) % 8;
        }
        if (path.Count < 2) return;

        int lines = r() < 0.3f ? (int)(r() * 3) + 2 : 1;
        for (int i = 0; i < lines; i++)
        {
            // Copies spread evenly about the path, 2.6 widths apart: three lie at -2.6, 0 and 2.6
            // widths, two at -1.3 and 1.3.
            List<Vector2> line = Beside(path, traceWidth * (i - (lines - 1) / 2f) * 2.6f);
            canvas.StrokeLine(line, traceWidth, copper);
            pads.Add(line[0]);
            pads.Add(line[^1]);
        }
    }

    /// <summary>A random share of a side, on the grid.</summary>
    static float Snapped(float share, float side)
    {
        // With a side of 5, a share of 0.5 gives 2.5, which snaps to 8 steps, or 2.4. The limits
        // come after the snap, because rounding can cross the margin: 4.7 becomes 4.8.
        float place = MathF.Floor((share * (side - 2 * Margin) + Margin) / Grid + 0.5f) * Grid;
        return MathF.Max(Margin, MathF.Min(place, side - Margin));
    }

    /// <summary>The same path, shifted to its left.</summary>
    static List<Vector2> Beside(List<Vector2> path, float shift)
    {
        var line = new List<Vector2>();
        for (int i = 0; i < path.Count; i++)
        {
            Vector2 before = KitMesh.PcbNormal(path[Math.Max(i, 1) - 1], path[Math.Max(i, 1)]);
            Vector2 after = i + 1 < path.Count ? KitMesh.PcbNormal(path[i], path[i + 1]) : before;
            // Moves a joint along the sum of both normals, stretched so that the copy keeps its
            // distance on either side: by shift where the path runs straight, by 1.08 times shift
            // at a 45° bend. A path that doubled back would divide by zero, but PaintTrace bends
            // by 45° only.
            line.Add(path[i] + (before + after) * shift / (Vector2.Dot(before, after) + 1));
        }
        return line;
    }

    void PaintRing(Vector2 at, float radius)
    {
        canvas.FillCircle(at.X, at.Y, radius, gold);
        canvas.FillCircle(at.X, at.Y, radius * 0.45f, hole);
    }

    void MarkChip(KitMesh.BoardArea chip, int number)
    {
        float x = chip.X + bw / 2, y = chip.Z + bl / 2, half = chip.W / 2, top = y - chip.L / 2;
        // Pads take up the middle 80% of the chip's length: a length of 4 asks for 16, gets 10,
        // and spaces them 0.32 apart.
        int pins = (int)Math.Clamp(chip.L * 0.8f / 0.2f, 2, 10);
        float pitch = chip.L * 0.8f / pins;
        for (int i = 0; i < pins; i++)
        {
            float pin = y - 0.4f * chip.L + pitch * (i + 0.2f);
            canvas.FillRect(x - half - 0.2f, pin, 0.16f, pitch * 0.6f, gold);
            canvas.FillRect(x + half + 0.04f, pin, 0.16f, pitch * 0.6f, gold);
        }
        canvas.StrokeRect(x - half - 0.28f, top - 0.1f, chip.W + 0.56f, chip.L + 0.2f, lineWidth, silk);
        canvas.FillCircle(x - half - 0.4f, top + 0.05f, lineWidth * 1.6f, silk);
        Label($"U{number}", x, y + chip.L / 2 + 0.1f + textHeight);
    }

    void MarkCapacitor(KitMesh.Capacitor can, ref int named)
    {
        const float minusSide = 1.8849558f;
        float x = can.X + bw / 2, y = can.Z + bl / 2, radius = can.R + 0.08f;
        canvas.StrokeCircle(x, y, radius, lineWidth, silk);
        canvas.FillLeftSegment(x, y, radius, minusSide, silk);
        // The random number is drawn for every capacitor, labelled or not. A label that finds no
        // room still uses up its C number.
        if (r() < 0.6f) Label($"C{++named}", x, y + radius + textHeight);
    }

    /// <summary>The pads and frame of a resistor that nobody fitted, upright or across.</summary>
    void PaintSmallPart()
    {
        float x = r() * (bw - 1.2f) + 0.6f, y = r() * (bl - 1.2f) + 0.6f;
        bool upright = r() < 0.5f;
        // Sizes are given for the upright part. Lying across swaps both axes, so 0.24 by 0.52
        // becomes 0.52 by 0.24.
        void Rect(float dx, float dy, float w, float h, Action<float, float, float, float> draw)
        {
            if (upright) draw(x + dx, y + dy, w, h);
            else draw(x + dy, y + dx, h, w);
        }
        Rect(-0.12f, -0.26f, 0.24f, 0.52f, (px, py, w, h) => canvas.StrokeRect(px, py, w, h, lineWidth, silk));
        Rect(-0.07f, -0.21f, 0.14f, 0.13f, (px, py, w, h) => canvas.FillRect(px, py, w, h, gold));
        Rect(-0.07f, 0.08f, 0.14f, 0.13f, (px, py, w, h) => canvas.FillRect(px, py, w, h, gold));
    }

    /// <summary>Writes only what fits on the board.</summary>
    void Label(string text, float x, float y)
    {
        float half = KitCanvas.Measure(text, textHeight) / 2;
        if (x - half < 0.08f || x + half > bw - 0.08f || y - textHeight / 2 < 0.06f || y + textHeight / 2 > bl - 0.06f) return;
        Write(text, x, y);
    }

    void Write(string text, float x, float y) => canvas.Text(text, x, y, textHeight, silk);
}
