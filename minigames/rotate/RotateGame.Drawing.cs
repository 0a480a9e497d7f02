/*
 * Paints the board in layers: background, wells, tiles, then spark, lesson card and hand, which a
 * won board leaves out. DrawCell moves the canvas to a cell's centre and turns it by ang, so the
 * track and part code below it works around the origin. It also refills _arms from the tile's
 * mask; PathOf, DrawTrace and DrawComponent read that list, so they must run after it. Power and
 * colour sit in pw and col at 2 * i, and a jumper's second track at 2 * i + 1. Colours are mixed
 * from an unpowered shade towards a Live one by that power.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Rotate;

// The board, its wells and its tracks. A tile is drawn around its centre; p is how much power a node shows, 0 to 1.
public sealed partial class RotateGame
{
    /// <summary>How a track and its pads look under the power of one colour: with the channels of its glow and its shine.</summary>
    readonly record struct Live(
        string edge, string main, string padHi, string padLo, string hole, int gr, int gg, int gb, int hr, int hg, int hb);

    /// <summary>
    /// Arms follows the list in _arms, UnderJumper runs straight from left to right, and Bridge
    /// bows from top to bottom over it.
    /// </summary>
    enum Track { Arms, UnderJumper, Bridge }

    /// <summary>A track ends this share of the way from a cell's centre to its edge: two that meet share one pad.</summary>
    const float Reach = 1;

    const string Unpowered = "#08090b";

    /// <summary>
    /// The index is the colour that LiveOf picks: orange at 0, blue at 1.
    /// </summary>
    static readonly Live[] LIVE =
    [
        new("#4a1800", "#de520a", "#ffe2b8", "#c4692a", "#6b2a08", 255, 105, 20, 255, 196, 128),
        new("#003d4a", "#14b4d8", "#dcf9ff", "#2a92ab", "#08414f", 30, 190, 240, 175, 240, 255),
    ];

    /// <summary>The one gradient whose stops follow the power.</summary>
    [Lasts(As.Scratch)] static readonly Gradient Blend = new();

    static readonly Gradient Rivet = new Gradient().Stop(0, "#fbfcfd").Stop(1, "#8d959e");

    /// <summary>The openings of the cell being drawn.</summary>
    readonly List<Vector2> _arms = new(4);

    /// <summary>
    /// Any colour but 1 falls back to orange, so the index stays in range whatever a node holds.
    /// </summary>
    static Live LiveOf(int k) => LIVE[k == 1 ? 1 : 0];

    public override void Draw(VCanvas ctx, float t)
    {
        if (MiniGames.Heats)
            DrawMica(ctx, Board.PANEL);
        else
            Board.DrawPCB(ctx, Board.PANEL, "LED-ARRAY");
        DrawWells(ctx);
        for (int i = 0; i < cells.Length; i++)
        {
            if (cells[i] is { } part)
                DrawCell(ctx, part, i);
        }
        if (Won)
            return;
        if (spark is { } at)
            DrawSpark(ctx, at.x, at.y, G.s, t);
        card.Draw(ctx);
        if (handOn)
            DrawHand();
    }

    /// <summary>
    /// Leaves a 3 unit margin on each side. With fresh false the shape joins the current path, so
    /// the caller has to begin that path itself.
    /// </summary>
    static void Well(VCanvas ctx, float x, float y, float s, bool fresh = true) => ctx.RoundRect(x + 3, y + 3, s - 6, s - 6, 10, fresh);

    void DrawWells(VCanvas ctx)
    {
        // The plain wells gather in one path and are filled once. An empty cell is null, fails the
        // pattern and so gets no well.
        ctx.BeginPath();
        for (int i = 0; i < cells.Length; i++)
        {
            if (cells[i] is { screw: false })
                Well(ctx, BoxOf(i).x, BoxOf(i).y, G.s, fresh: false);
        }
        ctx.FillPath(Shade(0.13f));

        // This second pass paints over the shade. A screwed lamp gets only its plate, and lamps
        // are tinted by owner just on boards with two sources.
        for (int i = 0; i < cells.Length; i++)
        {
            var box = BoxOf(i);
            if (cells[i] is { screw: true })
            {
                DrawScrewPlate(ctx, box.x, box.y, G.s);
            }
            else if (two && cells[i] is { kind: Kind.Led } lamp)
            {
                Well(ctx, box.x, box.y, G.s);
                ctx.FillPath(Css.C(lamp.owner == 1 ? "rgba(40,200,240,0.13)" : "rgba(255,140,50,0.13)"));
            }
        }
    }

    void DrawCell(VCanvas ctx, Part part, int i)
    {
        float s = G.s;
        // The track is 13% of the cell's side but at least 6.5: a side of 80 gives 10.4, and 50 or
        // less gives 6.5.
        float wd = MathF.Max(6.5f, 0.13f * s);
        ctx.Save();
        ctx.Translate(Center(i).x, Center(i).y);
        ctx.Rotate(ang[i]);
        ctx.LineCap = LineCap.Round;
        ctx.LineJoin = LineJoin.Round;
        if (part.kind == Kind.Cross)
        {
            DrawCross(ctx, s, s / 2, wd, i);
        }
        else
        {
            _arms.Clear();
            // The mask already holds the tile's present openings, so ang only adds a turn on top
            // of what they show.
            foreach ((int bit, int dx, int dy, _) in DIRS)
            {
                if ((tiles[i] & bit) != 0)
                    _arms.Add(new Vector2(dx, dy));
            }
            DrawTrace(ctx, s, s / 2, wd, pw[2 * i], col[2 * i]);
            DrawComponent(ctx, part, s, pw[2 * i], col[2 * i]);
        }
        ctx.Restore();
        // Screws come after Restore because they are placed by the cell's box on the board, not by
        // the turned frame.
        if (part.screw)
            DrawScrews(ctx, BoxOf(i).x, BoxOf(i).y, s);
    }

    void DrawComponent(VCanvas ctx, Part part, float s, float p, int colour)
    {
        // Anything but a source with other than one arm is a wire. Two arms need no part on top,
        // while three or four get a bead or chip where they meet.
        if (part.kind != Kind.Src && _arms.Count != 1)
        {
            if (_arms.Count >= 3 && MiniGames.Heats)
                DrawBead(ctx, s, p);
            else if (_arms.Count >= 3)
                DrawChip(ctx, s, p, colour);
            return;
        }

        // Turns the first arm to point down, the way the parts are drawn. An arm to the right has
        // angle 0, so the frame turns by minus a quarter.
        if (_arms.Count > 0)
            ctx.Rotate(MathF.Atan2(_arms[0].Y, _arms[0].X) - QuarterTurn);
        bool heats = MiniGames.Heats && part.owner == 0;
        // A lamp fed by the other source's colour is drawn with power 0, so it stays dark although
        // its track glows.
        if (part.kind != Kind.Src && heats)
            DrawCoil(ctx, s, colour == part.owner ? p : 0);
        else if (part.kind != Kind.Src)
            DrawBulb(ctx, s, colour == part.owner ? p : 0, part.owner, two);
        else if (part.owner == 1)
            DrawUsb(ctx, s);
        else if (heats)
            DrawMains(ctx, s);
        else
            DrawBattery(ctx, s);
    }

    void PathOf(VCanvas ctx, Track mode, float s, float h)
    {
        float e = Reach * h;
        ctx.BeginPath();
        if (mode == Track.UnderJumper)
        {
            AddLine(ctx, -e, 0, 2 * e, 0);
        }
        else if (mode == Track.Bridge)
        {
            ctx.MoveTo(0, -e);
            // The control points lie 0.16 s aside, which bows the middle out by three quarters of
            // that, 0.12 s: 9.6 for a side of 80.
            ctx.BezierCurveTo(0.16f * s, -0.45f * e, 0.16f * s, 0.45f * e, 0, e);
        }
        else if (_arms is [var from, var to])
        {
            ctx.MoveTo(e * from.X, e * from.Y);
            // Only a corner is rounded, with the cell's centre as its tip. Opposite arms have no
            // corner and get a plain line.
            if (from != -to)
                ctx.ArcTo(0, 0, e * to.X, e * to.Y, 0.12f * s);
            ctx.LineTo(e * to.X, e * to.Y);
        }
        else
        {
            // A lone arm starts 0.12 s off the centre, under its part. Three or more start at the
            // centre so that they join.
            float inner = _arms.Count == 1 ? 0.12f * s : 0;
            foreach (var arm in _arms)
                AddLine(ctx, inner * arm.X, inner * arm.Y, (e - inner) * arm.X, (e - inner) * arm.Y);
        }
    }

    /// <summary>Strokes a track a little aside of its place, as its shadow or its shine.</summary>
    void StrokeAside(VCanvas ctx, Track mode, float s, float h, Vector2 aside, Colour colour, float width)
    {
        // The shift happens inside the tile's frame, so shadow and shine turn along with it. The
        // path is built again because it has to pass through the shifted frame.
        ctx.Save();
        ctx.Translate(aside.X, aside.Y);
        PathOf(ctx, mode, s, h);
        StrokeIn(ctx, colour, width);
        ctx.Restore();
    }

    void StrokeTrack(VCanvas ctx, Track mode, float s, float h, float wd, float p, Live live)
    {
        // One path takes glow, edge and core, from widest to narrowest, so each leaves a rim of
        // the last: 20.8, 13.6 and 10.4 for a wd of 10.4. The shine goes last because StrokeAside
        // replaces the path.
        PathOf(ctx, mode, s, h);
        if (p > 0.03f)
            StrokeIn(ctx, Css.Rgba(live.gr, live.gg, live.gb, 0.2f * p), 2 * wd);
        StrokeIn(ctx, Css.Mix(Unpowered, live.edge, p), wd + 3.2f);
        StrokeIn(ctx, Css.Mix("#1f232a", live.main, p), wd);
        var shine = p > 0.05f ? Css.Rgba(live.hr, live.hg, live.hb, 0.5f * p + 0.3f) : Css.Rgba(255, 255, 255, 0.2f);
        StrokeAside(ctx, mode, s, h, new Vector2(-0.14f, -0.18f) * wd, shine, MathF.Max(1.3f, 0.22f * wd));
    }

    void DrawTrace(VCanvas ctx, float s, float h, float wd, float p, int k)
    {
        StrokeAside(ctx, Track.Arms, s, h, new Vector2(1.2f, 2.2f), Shade(0.34f), wd + 3);
        StrokeTrack(ctx, Track.Arms, s, h, wd, p, LiveOf(k));
        // Pads follow the track to cover its ends.
        foreach (var arm in _arms)
            DrawPad(ctx, Reach * h * arm.X, Reach * h * arm.Y, wd, p, LiveOf(k));
    }

    static void DrawPad(VCanvas ctx, float px, float py, float wd, float p, Live live)
    {
        float q = 0.9f * wd;
        var at = new Pt(px, py);
        Disc(ctx, new Pt(px + 1, py + 1.6f), q + 1.4f, Shade(0.35f));
        Disc(ctx, at, q + 1.4f, Css.Mix(Unpowered, live.edge, p));
        // Blend is shared between pads, so its old stops must go before each use and its new ones
        // be set just before Between.
        Blend.ClearStops().Stop(0, Css.Mix("#f6f8fa", live.padHi, p)).Stop(1, Css.Mix("#8c949d", live.padLo, p));
        Disc(ctx, at, q, Blend.Between(px - 0.35f * q, py - 0.35f * q, 0.5f, px, py, q));
        Disc(ctx, at, 0.36f * q, Css.Mix("#2a2e35", live.hole, p));
    }

    void DrawCross(VCanvas ctx, float s, float h, float wd, int i)
    {
        float e = Reach * h;
        (int over, int under) = (2 * i, 2 * i + 1);
        // Painted from the bottom up: lower track, all four pads, then the bridge with its shadow.
        // The vertical bridge is node 2 * i and the lower track 2 * i + 1, so cell 3 reads nodes 6
        // and 7.
        StrokeAside(ctx, Track.UnderJumper, s, h, new Vector2(1.2f, 2.2f), Shade(0.34f), wd + 3);
        StrokeTrack(ctx, Track.UnderJumper, s, h, wd, pw[under], LiveOf(col[under]));
        DrawPad(ctx, -e, 0, wd, pw[under], LiveOf(col[under]));
        DrawPad(ctx, e, 0, wd, pw[under], LiveOf(col[under]));
        DrawPad(ctx, 0, -e, wd, pw[over], LiveOf(col[over]));
        DrawPad(ctx, 0, e, wd, pw[over], LiveOf(col[over]));
        StrokeAside(ctx, Track.Bridge, s, h, new Vector2(4, 5), Shade(0.42f), wd + 4);
        StrokeTrack(ctx, Track.Bridge, s, h, 1.05f * wd, pw[over], LiveOf(col[over]));
        // The bridge has just covered the middles of its own pads, so the rivets go on top of its
        // ends.
        foreach (float y in (ReadOnlySpan<float>)[-e, e])
            Disc(ctx, new Pt(0, y), 0.62f * wd, Rivet.Between(-1, y - 1.5f, 0.5f, 0, y, 0.62f * wd));
    }

    /// <summary>The outline of a hand that points up, about 262 by 214 units. The tutorial's own hand is the session's picture.</summary>
    public static void HandShape(VCanvas ctx)
    {
        // Only builds the path; filling or stroking it is left to the caller. Each finger is a
        // half circle over its tip, from left to right, and the path joins them with straight
        // sides.
        ctx.BeginPath();
        ctx.MoveTo(123, 104);
        foreach ((float x, float y, float r) in (ReadOnlySpan<(float, float, float)>)
            [(144, 25, 21), (182.5f, 72, 17.5f), (216, 74, 16), (247, 82, 15)])
            ctx.Arc(x, y, r, MathF.PI, MathF.Tau);
        ctx.LineTo(262, 160);
        ctx.BezierCurveTo(262, 205, 230, 214, 185, 214);
        ctx.BezierCurveTo(140, 214, 108, 196, 106, 158);
        ctx.LineTo(107.6f, 135.3f);
        ctx.LineTo(77.6f, 125.3f);
        // The thumb's half circle starts at 1.892 radians, which is the point (77.6, 125.3) where
        // the line before it ends. Move one and the other must follow.
        ctx.Arc(82, 112, 14, 1.892f, 5.034f);
        ctx.LineTo(116.4f, 108.7f);
        ctx.ClosePath();
    }
}
