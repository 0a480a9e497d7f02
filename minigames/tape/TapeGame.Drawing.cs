/*
 * Paints a frame of the tape game from the state that play has set. Draw runs the steps in a fixed
 * order, and later ones cover earlier ones, which is why DrawRules runs both before and after the
 * pieces. The ground is a burn or a cord, and both use DrawGrid and OpenSide. Ground and rules are
 * placed by ox, oy and the cell size s, while each piece is drawn in a frame of its own with cell
 * size k. Shared gradients are placed just before each fill, so a fill must come before the same
 * gradient is placed again.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Tape;

// The picture, from back to front. Gradients and dashes are kept and only moved, so that a frame allocates nothing.
public sealed partial class TapeGame
{
    /// <summary>How much larger a piece looks in the hand.</summary>
    const float LiftGrowth = 0.07f;

    static readonly float[] GridDashes = [3, 4];
    static readonly float[] DoubleDashes = [4, 3];

    static readonly Gradient Charred = new Gradient().Stop(0, "#2a1a12").Stop(0.7f, "#3d2516").Stop(1, "rgba(61,37,22,0.0)");
    static readonly Gradient EmberGlow = new Gradient().Stop(0, "rgba(255,120,50,0.22)").Stop(1, "rgba(255,120,50,0)");
    static readonly Gradient PostHead = new Gradient().Stop(0, "#ffffff").Stop(0.5f, "#c9ced6").Stop(1, "#7c838d");

    /// <summary>
    /// The slot settles ties, because List.Sort doesn't keep equal items in their order and
    /// overlapping pieces could swap between frames.
    /// </summary>
    static readonly Comparison<Piece> BackToFront = (a, b) => (Level(a), a.order, a.slot).CompareTo((Level(b), b.order, b.slot));

    readonly List<Piece> drawOrder = [];

    public override void Draw(VCanvas ctx, float t)
    {
        if (board == null)
            return;
        Board.DrawPCB(ctx, B, ShowsCord ? null : "PWR-STAGE");
        if (ShowsCord)
            DrawCord(ctx, t);
        else
            DrawBurn(ctx, t);
        DrawRules(ctx, over: false);
        DrawLanding(ctx);
        DrawTray(ctx);
        DrawPieces(ctx);
        DrawRules(ctx, over: true);
        DrawGuidance(ctx);
    }

    /// <summary>
    /// The range tests must come before the lookup: with W = 5, x = -1 in row 1 would give index 4,
    /// the last cell of row 0.
    /// </summary>
    bool Burnt(int x, int y) => x >= 0 && x < W && y >= 0 && y < H && patch.Contains(y * W + x);

    void DrawBurn(VCanvas ctx, float t)
    {
        // Soot on the green around the burn.
        BeginShadow(ctx, Css.C("rgba(14,8,4,0.6)"), blur: 0.34f * s, 0, 0);
        foreach (int cell in patch)
            ctx.FillRect(CornerOf(cell).x, CornerOf(cell).y, s, s);
        EndShadow(ctx);

        ctx.BeginPath();
        foreach (int cell in patch)
            ctx.Rect(CornerOf(cell).x, CornerOf(cell).y, s, s);
        ctx.FillPath(Css.C("rgba(61,37,22,0.8)"));

        foreach (int cell in patch)
        {
            var centre = CentreOf(cell);
            ctx.FillStyle = Charred.Between(centre.x, centre.y, 2, centre.x, centre.y, 0.75f * s);
            // Reaches 2 units past the cell so that neighbouring chars overlap without a seam. The
            // gradient's radius of 0.75 s takes in the cell's corners, which lie about 0.71 s from
            // its centre.
            ctx.FillRect(CornerOf(cell).x - 2, CornerOf(cell).y - 2, s + 4, s + 4);
        }
        foreach (int cell in patch)
            DrawEmber(ctx, cell, t);
        DrawGrid(ctx);
        DrawBurnOutline(ctx);
    }

    void DrawEmber(VCanvas ctx, int cell, float t)
    {
        // The phase is column plus row, so embers on one diagonal swing together: with W = 5,
        // cells 1 and 5 both have phase 1.
        float flicker = MathF.Sin(3 * t + cell % W + cell / W);
        Pt at = CentreOf(cell) + new Vector2(0, 0.05f * s);
        float reach = (0.24f + 0.04f * flicker) * s;
        Disc(ctx, at, reach, EmberGlow.Between(at.x, at.y, 0, at.x, at.y, reach));
        Disc(ctx, at, 0.06f * s, Css.Rgba(255, 120 + 40 * flicker, 60, 0.35f));
    }

    void DrawGrid(VCanvas ctx)
    {
        // A tall grid stops short of the print along the board's foot.
        float height = MathF.Min(s * H, B.Bottom - Board.PrintBand - oy);
        ctx.BeginPath();
        for (int column = 0; column <= W; column++)
            AddLine(ctx, ox + s * column + 0.5f, oy, 0, height);
        // Stops at the cut height and not at H: with s = 50 and a height of 330, the last line is
        // row 6, at 300.
        for (int row = 0; s * row <= height; row++)
            AddLine(ctx, ox, oy + s * row + 0.5f, s * W, 0);
        StrokeIn(ctx, Board.SilkDim, 1, GridDashes);
    }

    void DrawBurnOutline(VCanvas ctx)
    {
        ctx.BeginPath();
        foreach (int cell in patch)
        {
            for (int side = 0; side < 4; side++)
            {
                // Sides between two burnt cells give null and don't match, so only the rim of the
                // burn is traced.
                if (OpenSide(cell, side) is var (from, to))
                    AddLine(ctx, from.x, from.y, to.x - from.x, to.y - from.y);
            }
        }
        // Each side is a line of its own, and round caps close the corners between them. The same
        // path is stroked twice, first wide and faint, then narrow. The cap is put back by hand,
        // as there is no Save here.
        ctx.LineCap = LineCap.Round;
        StrokeIn(ctx, Css.C("rgba(255,110,40,0.12)"), 6);
        StrokeIn(ctx, Css.C("rgba(255,150,90,0.55)"), 2);
        ctx.LineCap = LineCap.Butt;
    }

    /// <summary>A burnt cell's top, bottom, left or right side (0 to 3), where the burn ends there.</summary>
    (Pt From, Pt To)? OpenSide(int cell, int side)
    {
        (int x, int y) = (cell % W, cell / W);
        (var beyond, var from, var to) = side switch
        {
            0 => (C(x, y - 1), C(x, y), C(x + 1, y)),
            1 => (C(x, y + 1), C(x, y + 1), C(x + 1, y + 1)),
            2 => (C(x - 1, y), C(x, y), C(x, y + 1)),
            _ => (C(x + 1, y), C(x + 1, y), C(x + 1, y + 1)),
        };
        // The ends are grid corners, named by the cell that begins there. The bottom of cell (2,
        // 1) runs from (2, 2) to (3, 2), which may lie past the last row.
        return Burnt(beyond.x, beyond.y) ? null : (CornerOf(from), CornerOf(to));
    }

    /// <summary>The frames of the ×2 cells lie under the pieces; their counters and the posts stand over them.</summary>
    void DrawRules(VCanvas ctx, bool over)
    {
        var counts = Counts(null);
        foreach (int cell in dbl)
        {
            if (!over)
            {
                CellFrame(ctx, cell);
                StrokeIn(ctx, Css.C("rgba(255,196,107,0.8)"), 2, DoubleDashes);
            }
            else if (counts[cell] < Need(cell) && !Won)
            {
                // Shows the layers still missing, so the mark goes from ×2 to ×1 and is gone once
                // the need is met or the game is won.
                string missing = counts[cell] == 0 ? "×2" : "×1";
                Chip(ctx, missing, CentreOf(cell).x, CentreOf(cell).y, 13, 800, 22, 7, Css.C("#ffd84a"), Css.C("rgba(231,196,99,0.7)"));
            }
        }
        if (!over)
            return;
        foreach (int cell in posts)
            DrawPost(ctx, CentreOf(cell), taped: counts[cell] > 0);
    }

    void CellFrame(VCanvas ctx, int cell) => RR(ctx, CornerOf(cell).x + 3, CornerOf(cell).y + 3, s - 6, s - 6, 6);

    void DrawPost(VCanvas ctx, Pt at, bool taped)
    {
        float r = 0.2f * s;
        if (taped)
            Ring(ctx, at, r + 5, Css.C("rgba(95,208,104,0.85)"), 2.5f);
        Disc(ctx, at + new Vector2(1.5f, 2.5f), r, Css.C("rgba(0,0,0,0.35)"));
        // The highlight starts up and to the left of the middle, opposite the shadow drawn before
        // it.
        Disc(ctx, at, r, PostHead.Between(at.x - 0.4f * r, at.y - 0.4f * r, 1, at.x, at.y, r));
        // Drawn, not lettered: a font's plus sits off the middle, and differently on every system.
        Cross(ctx, at, 0.085f * s);
        StrokeIn(ctx, Css.C("#4a5058"), 0.045f * s);
    }

    /// <summary>The cells that the held piece would land on, in the colour of the verdict.</summary>
    void DrawLanding(VCanvas ctx)
    {
        // Draws nothing when no piece is held or the held one has no landing place.
        if (Held is not { } piece || Landing(piece) is not { } at)
            return;
        // Why returns null for a legal place, shown green; any refusal gives the same amber.
        var verdict = Css.C(Why(piece, at) == null ? "rgba(140,230,120,0.28)" : "rgba(255,170,80,0.24)");
        foreach (var q in piece.shape)
        {
            CellFrame(ctx, CellUnder(q, at));
            ctx.FillPath(verdict);
            StrokeIn(ctx, verdict.WithAlpha(0.7f), 1.5f);
        }
    }

    void DrawTray(VCanvas ctx)
    {
        RR(ctx, TrayBox.x, TrayBox.y, TrayBox.w, TrayBox.h, 16);
        ctx.FillPath(Css.C("rgba(244,236,220,0.06)"));
        StrokeIn(ctx, Css.C("rgba(231,196,99,0.18)"), 1);
        DrawTurnNote(ctx);
    }

    /// <summary>Laid pieces lie lowest, the held one above all.</summary>
    static int Level(Piece piece) => piece.drag ? 3 : piece.at == null ? 2 : 1;

    void DrawPieces(VCanvas ctx)
    {
        // Reusing the list keeps its capacity. The pieces are sorted in this copy, because
        // solutions name them by their index in pcs.
        drawOrder.Clear();
        drawOrder.AddRange(pcs);
        drawOrder.Sort(BackToFront);
        foreach (var piece in drawOrder)
        {
            ctx.Save();
            EnterFrameOf(ctx, piece);
            DrawShadow(ctx, piece);
            DrawPart(ctx, piece);
            ctx.Restore();
        }
    }

    /// <summary>From here on, square (x, y) begins at (x k, y k). It spins about its middle and tilts about the finger.</summary>
    static void EnterFrameOf(VCanvas ctx, Piece piece)
    {
        (int w, int h) = Size(piece.shape);
        // Half the size of the shape as it is turned now, so the middle moves when a turn swaps
        // width and height.
        var middle = new Vector2(w, h) * piece.k / 2;
        var held = (Vector2)piece.grab * piece.k;
        float growth = 1 + LiftGrowth * piece.height.Value;
        // Canvas steps act on the drawing in reverse order: it is scaled and spun about its
        // middle, then tilted about the finger. With no tilt, spin or growth, the three moves add
        // up to pos alone.
        ctx.Translate(piece.pos.x + held.X, piece.pos.y + held.Y);
        ctx.Rotate(piece.tilt.Value);
        ctx.Translate(middle.X - held.X, middle.Y - held.Y);
        ctx.Rotate(piece.spin);
        ctx.Scale(growth, growth);
        ctx.Translate(-middle.X, -middle.Y);
    }

    static void DrawShadow(VCanvas ctx, Piece piece)
    {
        // Held at 0 or above, since a height of -0.5 would make the blur below -1.5. At height 0
        // the shadow is offset by 1.5 and 3 with blur 3, at height 1 by 6.5 and 13 with blur 12.
        float height = MathF.Max(piece.height.Value, 0);
        float drop = 3 + 10 * height;
        BeginShadow(ctx, Colour.Black.WithAlpha(0.4f + 0.1f * piece.lift), blur: 3 + 9 * height, drop / 2, drop);
        foreach (var q in piece.shape)
            ctx.FillRect(q.x * piece.k, q.y * piece.k, piece.k, piece.k);
        EndShadow(ctx);
    }

    void DrawPart(VCanvas ctx, Piece piece)
    {
        // The stack is used because this runs for each piece in each frame.
        Span<Cell> byId = stackalloc Cell[piece.shape.Length];
        Span<int> ids = stackalloc int[piece.shape.Length];
        Cell? punched = null;
        for (int i = 0; i < byId.Length; i++)
        {
            var q = piece.shape[i];
            (byId[i], ids[i]) = (C(q.x, q.y), q.id);
            if (q.h)
                punched = byId[i];
        }
        // Sorts the ids and moves the cells along with them, so the body is drawn through its
        // squares in the same order whichever way the piece is turned. The punched cell was copied
        // by value, so the sort doesn't disturb it.
        ids.Sort(byId);
        if (ShowsCord)
            DrawStrip(ctx, byId, piece.slot, piece.k, glow);
        else
            DrawPart(ctx, byId, punched, piece.kind, piece.k, glow);
        // Comes after the body, which would otherwise cover the eyelets.
        Eyelets(ctx, piece.shape, piece.k, laid: piece.at != null);
    }
}
