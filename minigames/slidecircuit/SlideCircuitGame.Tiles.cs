/*
 * Paints one tile in layers from back to front. DrawTile turns the cell's state (live, shortCells
 * and the flow in fl) into a fill level and an entry arm, and ArmsOf turns the arms into traces.
 * Walls, face, copper, current, clamps and fuse then follow in that order, each covering part of
 * what came before. The traces lie in armRoom, which all tiles share, so a tile must be done with
 * them before ArmsOf runs again. Many steps also rely on the path that the step before left in
 * ctx.
 */
using static Velmora.MiniGames.Pen;
using static Velmora.MiniGames.SlideCircuit.Circuit;

namespace Velmora.MiniGames.SlideCircuit;

// One tile: a green block seen from above and the left, with its copper, its current, and its clamps or fuse.
public sealed partial class SlideCircuitGame
{
    static readonly Colour DETAIL_LINE = Css.C("rgba(232,246,238,0.26)"), DETAIL_DOT = Css.C("rgba(232,246,238,0.3)");
    static readonly Colour WALL_DARK = Css.C("rgba(0,10,5,1)"), LIT_SIDE = Css.C("rgba(255,206,84,0.6)");

    /// <summary>The slices of a wall, from the face down, each darker than the last.</summary>
    static readonly Gradient[] Walls = [.. Enumerable.Range(1, 7).Select(slice => WallAt(slice / 7f))];

    /// <summary>By a tile's arms, the random numbers of its decoration.</summary>
    static readonly double[][] DetailDraws = [.. Enumerable.Range(0, 16).Select(DrawsOf)];

    /// <summary>
    /// Four are enough for a tile with all four arms: one trace in and three out.
    /// </summary>
    readonly Arm[] armRoom = [new(), new(), new(), new()];

    /// <summary>
    /// Takes a single bit. Whatever is not north, east or south counts as west, a combined mask
    /// too.
    /// </summary>
    static Vector2 Dir(int bit) => bit switch { NB => -Vector2.UnitY, EB => Vector2.UnitX, SB => Vector2.UnitY, _ => -Vector2.UnitX };

    /// <summary>
    /// The darkening grows with the square of the depth: under 1% towards WALL_DARK at 1/7, and 40%
    /// at the bottom slice, where depth is 1.
    /// </summary>
    static Gradient WallAt(float depth)
    {
        return new Gradient().Stop(0, Dark("#195a3b")).Stop(0.78f, Dark("#11432d")).Stop(0.9f, Dark("#0a3020")).Stop(1, Dark("#051a10"));

        Colour Dark(string colour) => Colour.Lerp(Css.C(colour), WALL_DARK, 0.4f * depth * depth);
    }

    /// <summary>
    /// The seed depends on the mask alone, so a tile keeps its decoration from frame to frame. The
    /// 11 keeps mask 0 from giving seed 0, on which a xorshift would stick. Eight numbers cover the
    /// most that Details draws, two for each of four quarters.
    /// </summary>
    static double[] DrawsOf(int mask)
    {
        var random = new XorShift(unchecked((uint)(mask + 11) * 2654435761));
        return [.. Enumerable.Range(0, 8).Select(_ => random.Next())];
    }

    /// <summary>The traces of a tile that current enters by inBit, or else by its first arm. They hold until the next call.</summary>
    internal ReadOnlySpan<Arm> ArmsOf(int mask, int inBit, Pt centre, float h)
    {
        if (mask == 0)
            return [];
        // Without a usable inBit the lowest set bit is the entry. Mask 0b0101 with inBit 0 gives
        // entry 0b0001 and exits 0b0100, a single bit, hence one whole trace. A tile with one arm
        // has exits 0, which is no power of two, and so gets just the trace to the centre.
        int entry = (mask & inBit) != 0 ? inBit : mask & -mask, exits = mask & ~entry;
        if (BitOperations.IsPow2(exits))
        {
            // Opposite arms make a straight line. Otherwise the bend cuts the corner between two
            // points that lie 0.4 h from the centre.
            if (Dir(entry) == -Dir(exits))
                armRoom[0].Lay(exits, whole: true, Pp(entry, h), Pp(exits, h));
            else
                armRoom[0].Lay(exits, whole: true, Pp(entry, h), Pp(entry, 0.4f * h), Pp(exits, 0.4f * h), Pp(exits, h));
            return armRoom.AsSpan(0, 1);
        }
        armRoom[0].Lay(0, whole: false, Pp(entry, h), centre);
        int count = 1;
        foreach (int bit in DBIT)
        {
            if ((exits & bit) != 0)
                armRoom[count++].Lay(bit, whole: false, centre, Pp(bit, h));
        }
        return armRoom.AsSpan(0, count);

        Pt Pp(int bit, float distance) => centre + distance * Dir(bit);
    }

    /// <summary>
    /// The shadow stays at the cell while DrawTile shifts the face up and left, and that gap makes
    /// the tile look raised. With lift 1 the shade falls from 0.62 to 0.57 while the other measures
    /// grow.
    /// </summary>
    void TileShadow(Pt at, float cs, float lift) => CastShadowRR(
        new(at.x + GAPM + EX, at.y + GAPM + EY, cs - 2 * GAPM, cs - 2 * GAPM), 0.1f * cs, Shade(0.62f - 0.05f * lift), 5 + 2.4f * lift,
        1.5f + 0.9f * lift, 2 + 1.3f * lift);

    /// <param name="k">The cell whose current it shows; -1 for none.</param>
    void DrawTile(int t, Pt at, float cs, int k, float lift)
    {
        var face = new Box(at.x + GAPM - 0.7f * lift, at.y + GAPM - lift, cs - 2 * GAPM, cs - 2 * GAPM);
        float r = 0.1f * cs, tw = 0.11f * cs, fill = k < 0 ? 0 : live[k];
        bool red = k >= 0 && shortCells != null && shortCells[k];
        // 0 leaves the choice of entry to ArmsOf, for a tile without a cell or without current.
        // The first tile on the way has no From and is entered by the arm that touches the
        // battery; the others by the arm towards the tile that feeds them.
        int inBit = k < 0 || fl.Dist[k] < 0 ? 0 : fl.From[k] < 0 ? Touched(B.N, B.Power).Bit : BitToward(k, fl.From[k], B.N);
        var arms = ArmsOf(t & 15, inBit, face.Centre, face.w / 2);

        // The copper ends on the walls light up only once the tile is full, as they are where the
        // current leaves.
        DrawWalls(t, face, r, tw, fill < 1 ? null : red ? Css.Rgba(255, 90, 60, 0.55f * Flicker) : LIT_SIDE);
        DrawFace(t, face, r);
        DrawTraces(t, arms, face, tw);
        // A fill above 0 also means that k is a real cell, which DrawTileCurrent needs for its
        // lookups.
        if (fill > 0)
            DrawTileCurrent(arms, face, tw, k, red);
        for (int corner = 0; corner < 4 && Has(t, FIX); corner++)
            ClampAt(face, corner, cs);
        if (Has(t, FUSE))
            DrawFuse(face.Centre, cs, vertical: !Has(t, EB | WB), on: fill >= 1);
    }

    /// <param name="tint">The light on the copper that runs down the two walls that can be seen.</param>
    void DrawWalls(int t, Box face, float r, float tw, Colour? tint)
    {
        // See-through slices would add up to a dark block, so a ghost has only one.
        for (int slice = ctx.GlobalAlpha < 1 ? 1 : Walls.Length; slice >= 1; slice--)
        {
            // Slices go from the deepest to the shallowest, so each covers the one below but for a
            // thin rim. A ghost's only slice is the one at depth 1/7.
            float depth = (float)slice / Walls.Length;
            Slab(ctx, face.x + EX * depth, face.y + EY * depth, face.w, face.h, r, Walls[slice - 1].Along(face.x, 0, face.Right + EX, 0));
        }
        (float cx, float cy, float fr, float fb, float half) = (face.Centre.x, face.Centre.y, face.Right, face.Bottom, tw / 2);
        // The copper begins 2 units inside the face. DrawFace paints over that part later, so no
        // seam shows at the edge.
        if (Has(t, SB))
        {
            Polyline(ctx, new Pt(cx - half, fb - 2), new(cx + half, fb - 2), new(cx + half + EX, fb + EY), new(cx - half + EX, fb + EY));
            FillEnd(Lin(fb, fb + EY).Stop(0, "#c2893a").Stop(1, "#5e3c10"));
        }
        if (Has(t, EB))
        {
            Polyline(ctx, new Pt(fr - 2, cy - half), new(fr + EX, cy - half + EY), new(fr + EX, cy + half + EY), new(fr - 2, cy + half));
            FillEnd(LinX(fr, fr + EX).Stop(0, "#a06a28").Stop(1, "#4e320c"));
        }

        // Fills the path that Polyline has just laid, twice if there is a tint, so nothing may
        // begin another path in between.
        void FillEnd(Gradient copper)
        {
            ctx.FillPath(copper);
            if (tint is { } light)
                ctx.FillPath(light);
        }
    }

    void DrawFace(int t, Box face, float r)
    {
        bool screwed = Has(t, FIX);
        // The edge, the glow and the sheen below reuse the outline that this leaves. Details
        // begins paths of its own, which is why the rim has to lay its outline anew.
        Slab(ctx, face, r, Over(face).Stop(0, screwed ? "#4d927a" : "#3aab78").Stop(1, screwed ? "#2d6352" : "#22764e"));
        Edge("rgba(3,20,12,0.85)", 1);
        ctx.FillPath(Rad(new(face.x + 0.22f * face.w, face.y + 0.16f * face.w), 1, 0.95f * face.w).Stop(0, Light(0.17f)).Stop(1, Light(0)));
        var sheen = LinXY(face.x, face.y, face.Right, face.Bottom);
        ctx.FillPath(sheen.Stop(0, Light(0)).Stop(0.26f, Light(0.08f)).Stop(0.4f, Light(0)).Stop(1, "rgba(0,20,10,0.12)"));
        if (!screwed)
            Details(t & 15, face);
        RR(face.Grown(-0.8f), r - 0.8f);
        StrokeIn(ctx, Over(face).Stop(0, "rgba(226,255,238,0.6)").Stop(0.45f, Light(0.06f)).Stop(1, Shade(0.28f)), 1.6f);
    }

    /// <summary>Vias and the outlines of small parts in the four quarters, the same for all tiles with these arms.</summary>
    void Details(int mask, Box face)
    {
        float hh = face.w / 2;
        int drawn = 0;
        for (int quarter = 0; quarter < 4; quarter++)
        {
            var at = face.Corner(quarter, 0.4f * hh);
            // Below 0.2 gives two vias, up to 0.42 one, up to 0.8 an outline with a dot, and the
            // rest leaves the quarter empty.
            double kind = Rnd();
            if (kind < 0.42)
            {
                Via(at, 0.06f * hh);
                if (kind < 0.2)
                    Via(at.Moved(quarter % 2 == 0 ? 0.2f * hh : -0.2f * hh, 0), 0.06f * hh);
            }
            else if (kind < 0.8)
            {
                (float w, float h) = Rnd() < 0.5 ? (0.3f * hh, 0.16f * hh) : (0.16f * hh, 0.3f * hh);
                ctx.BeginPath();
                ctx.Rect(at.x - w / 2, at.y - h / 2, w, h);
                StrokeIn(ctx, DETAIL_LINE, 0.9f);
                Disc(ctx, at.Moved(-w / 2 - 1.6f, -h / 2 + 0.5f), 0.8f, DETAIL_DOT);
            }
        }

        // Takes the numbers in order, so one more draw in a quarter changes the quarters after it,
        // and a ninth in all would run off the array.
        double Rnd() => DetailDraws[mask][drawn++];
    }

    void DrawTraces(int t, ReadOnlySpan<Arm> arms, Box face, float tw)
    {
        ctx.Save();
        // Copper stays clear of the round corners, so the plain square cuts it as well and faster.
        ctx.BeginPath();
        ctx.Rect(face.x, face.y, face.w, face.h);
        ctx.Clip();
        foreach (var arm in arms)
            Copper(arm.Pts, tw);
        foreach (int bit in DBIT)
        {
            // The pad is centred on the edge of the face, so the clip leaves only its inner half.
            if (Has(t, bit))
                Pad(face.Centre + Dir(bit) * face.w / 2, 1.15f * tw);
        }
        ctx.Restore();
        if (arms.Length > 1)
            Pad(face.Centre, 1.25f * tw);
    }

    void DrawTileCurrent(ReadOnlySpan<Arm> arms, Box face, float tw, int k, bool red)
    {
        (var pal, float alpha, float fill) = red ? (SHORT, Flicker, live[k]) : (LIVE, 1, live[k]);
        // A whole trace follows the fill. Otherwise the first half of the fill runs to the centre
        // and the second half runs out along all exits at once: 0.3 gives 0.6 and -0.4, 0.75 gives
        // 1.5 and 0.5. Current must therefore take values outside 0 to 1.
        foreach (var arm in arms)
            Current(arm.Pts, tw, arm.Whole ? fill : arm.First ? 2 * fill : 2 * fill - 1, pal, alpha);
        if (fill >= 0.5f && arms.Length > 1)
        {
            ctx.Save();
            ctx.GlobalAlpha = alpha;
            Shadow(pal.Glow, 9);
            Disc(ctx, face.Centre, 0.75f * tw, pal.Line);
            NoShadow();
            Disc(ctx, face.Centre, 0.38f * tw, pal.Core);
            ctx.Restore();
        }
        if (run[k] == 0 || red || fill < 1)
            return;
        // The phase is the way from the battery, so that pulses pass from tile to tile without a
        // jump. With N = 4 a cell is 60 wide, and a tile at distance 2 starts at 120 + GAPM. Exits
        // begin at the centre, half a face later.
        float phase = fl.Dist[k] * CellPx + GAPM;
        foreach (var arm in arms)
        {
            // Pulses leave only by arms that lead on to a load; a dead branch glows without them.
            if (arm.First || Has(run[k], arm.Out))
                Pulses(arm.Pts, tw, arm.First || arm.Whole ? phase : phase + face.w / 2, PulseSpeed);
        }
    }

    void ClampAt(Box face, int corner, float cs)
    {
        float side = cs / 4;
        // The middle lies 2 units less than half a side inside the corner, so the clamp juts out 2
        // units past the face.
        Pt tip = face.Corner(corner, 0), middle = face.Corner(corner, side / 2 - 2);
        (float x, float y) = middle.Moved(-side / 2, -side / 2);
        Slab(ctx, x + 1.2f, y + 2.2f, side + 0.6f, side + 0.6f, 3, Css.C("rgba(0,10,5,0.3)"));
        Slab(ctx, x + 0.8f, y + 1.5f, side, side, 2.5f, Css.C("#4a535c"));
        Slab(ctx, x, y, side, side, 2.5f, LinXY(x, y, x + side, y + side).Stop(0, "#f5f8fa").Stop(0.45f, "#bcc5cd").Stop(1, "#7a8590"));
        Edge("#353d45", 0.8f);
        RR(new Box(x, y, side, side).Grown(-0.9f), 1.8f);
        StrokeIn(ctx, Light(0.6f), 0.7f);
        ScrewHead(middle, 0.3f * side, (tip.x + tip.y) * 0.13f + 0.5f);
    }

    void DrawFuse(Pt centre, float cs, bool vertical, bool on)
    {
        // All measures are from the fuse's centre, for a fuse that lies flat; the rotation stands
        // it up. With cs = 60 it is 39.6 long, and its caps are 7.2 wide with their middles at
        // -16.2 and 16.2.
        float length = 0.66f * cs, thick = 0.26f * cs, cap = 0.12f * cs, left = -length / 2, top = -thick / 2;
        ReadOnlySpan<float> ends = [left + cap / 2, -left - cap / 2];
        ctx.Save();
        ctx.Translate(centre.x, centre.y);
        if (vertical)
            ctx.Rotate(-MathF.PI / 2);
        Shadow(Shade(0.5f), 6, 2);
        Slab(ctx, left, top, length, thick, thick / 2, Css.C("rgba(10,30,20,0.55)"));
        NoShadow();
        foreach (float end in ends)
        {
            var clip = Lin(top - 2, 2 - top).Stop(0, "#e9edf0").Stop(0.5f, "#9aa4ae").Stop(1, "#5d6670");
            Slab(ctx, end - 0.55f * cap, top - 2.2f, 1.1f * cap, thick + 4.4f, 1.6f, clip);
            Edge("#2c3238", 0.8f);
        }
        var glass = Lin(top, -top).Stop(0, Light(0.62f)).Stop(0.4f, "rgba(215,240,230,0.22)").Stop(1, "rgba(150,200,185,0.42)");
        Slab(ctx, left + 0.7f * cap, top, length - 1.4f * cap, thick, 0.45f * thick, glass);
        Edge("rgba(235,255,248,0.75)", 1);

        ctx.LineJoin = LineJoin.Round;
        ctx.BeginPath();
        // Thirteen points, a quarter turn of the sine apart, give 0, 1, 0, -1 and so on: a zigzag
        // of three waves that runs from the inner edge of one cap to that of the other.
        for (int i = 0; i <= 12; i++)
            ctx.LineTo((length / 2 - cap) * (i / 6f - 1), 0.14f * thick * MathF.Sin(i * MathF.PI / 2));
        if (on)
            GlowStroke(Css.C("rgba(255,170,60,1)"), 1.8f, 7);
        // Strokes the same zigzag again, over the glow if there is one.
        Edge(on ? "#ffd66b" : "#6d7680", on ? 1.8f : 1.4f);

        Slab(ctx, left + 1.2f * cap, top + 0.14f * thick, length - 2.4f * cap, 0.16f * thick, 0.08f * thick, Light(0.7f));
        // The caps come last because they hide the ends of the glass, which reaches 0.3 of a cap
        // under each.
        foreach (float end in ends)
        {
            var steel = Lin(top, -top).Stop(0, "#ffffff").Stop(0.45f, "#c3cbd2").Stop(1, "#717b85");
            Slab(ctx, end - cap / 2, top - 0.5f, cap, thick + 1, 2.4f, steel);
            Edge("#3b434b", 0.8f);
        }
        ctx.Restore();
    }
}
