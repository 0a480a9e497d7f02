/*
 * Paints a whole frame from back to front, and holds the drawing of what moves. Draw stores the
 * canvas in g, through which the other methods paint, then lays down room, frame, board and fixed
 * parts, then pieces, light and smoke, and last the tray's items, pieces in motion and the
 * teaching hand. It reads the game's state (pieces, drag, backs and the demo's progress) and
 * leaves it alone, but for the choice of hint. Later layers cover earlier ones, so the order of
 * calls is the picture.
 */
using static Velmora.MiniGames.LaserMirror.Palette;
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.LaserMirror;

// The order of the layers, and what moves: the piece in hand, pieces in flight, smoke and the teaching hand.
public sealed partial class LaserMirrorGame
{
    const int FreeRgb = 0x96E6FF, TakenRgb = 0xFF5046, RingRgb = 0xAAEBFF;

    /// <summary>
    /// Made once so that the usual counts, 0 to 9, need no new string in a frame. TrayLabel builds
    /// one for other numbers.
    /// </summary>
    static readonly string[] TRAY_LABELS = [.. Enumerable.Range(0, 10).Select(n => $"×{n}")];
    static readonly float[] EmptyDashes = [4, 4];

    public override void Draw(VCanvas ctx, float t)
    {
        g = ctx;
        // Called in each frame because it needs a canvas to measure text; it returns at once while
        // wording and status are unchanged.
        PickHint(ctx);
        g.Save();
        PaintRoom();
        // The room is painted in the stage's units. What follows is in the game's own, which lie
        // DY lower.
        g.Translate(0, DY);
        PaintFrame();
        PaintTable();
        PaintBoard();
        PaintPlateEdge();
        PaintCells();
        PaintSource();
        PaintTray();

        // A piece that is held but not yet moved marks its own cell. Once moved, it marks the cell
        // under its centre, in red if WhyText has an objection; off the grid CellAt gives -1 and
        // there is no ring.
        if (drag is { Moved: false })
            DrawPressRing(drag.Cell);
        else if (drag != null && CellAt(drag.Centre) is >= 0 and var target)
            DrawCellRing(target, ok: WhyText(target) == null);
        for (int cell = 0; cell < B.N; cell++)
        {
            if (pieces[cell].Any)
                DrawPiece(CellC(cell), pieces[cell], CS, spin: spin[cell]);
        }
        // After the pieces, as the light is added to them, and before the smoke, which has to dim
        // it.
        DrawLight();

        foreach (var puff in smoke)
            Disc(g, puff.At, puff.R, Css.Rgba(70, 70, 76, 0.5f * (1 - puff.Age / SmokeLasts)));
        DrawTrayItems();
        DrawMovingPieces();
        DrawTutorial();
        g.Restore();
    }

    static string TrayLabel(int n) => n >= 0 && n < TRAY_LABELS.Length ? TRAY_LABELS[n] : $"×{n}";

    void PaintCells()
    {
        for (int cell = 0; cell < B.N; cell++)
        {
            if (B.Cells[cell] == 'X')
                PaintRed(cell);
            else if (B.Cells[cell] == 'L')
                PaintLens(cell);
            else if (B.Cells[cell] == '#')
                PaintBlock(cell);
        }
    }

    void DrawCellRing(int i, bool ok)
    {
        int col = ok ? FreeRgb : TakenRgb;
        g.Save();
        (g.Lighter, g.LineCap, g.LineJoin) = (true, LineCap.Round, LineJoin.Round);
        Glow(CellC(i), 0.66f * CS, col, ok ? 0.35f : 0.45f);
        g.BeginPath();
        for (int corner = 0; corner < 4; corner++)
        {
            (float x, float y) = Box.Square(CellC(i), CS / 2).Corner(corner, 3 * U);
            g.MoveTo(x + (corner % 2 == 0 ? 0.16f : -0.16f) * CS, y);
            g.LineTo(x, y);
            g.LineTo(x, y + (corner < 2 ? 0.16f : -0.16f) * CS);
        }
        StrokeIn(g, Rgb(col, 0.9f), 2 * U);
        g.Restore();
    }

    void DrawPressRing(int i)
    {
        // Brought into 0 to 1, so the glow's alpha runs from 0.3 to 0.45 and the ring's from 0.35
        // to 0.6.
        float pulse = 0.5f + 0.5f * MathF.Sin(8 * time);
        g.Lighter = true;
        Glow(CellC(i), 0.72f * CS, FreeRgb, 0.3f + 0.15f * pulse);
        Ring(g, CellC(i), 0.5f * CS, Rgb(RingRgb, 0.35f + 0.25f * pulse), 1.5f * U);
        g.Lighter = false;
    }

    void DrawTrayItems()
    {
        foreach (char kind in Slots)
        {
            (var well, int count) = (SlotC(kind), TrayLeft(kind));
            bool any = count > 0;
            if (any)
                DrawPiece(well, new(kind, 0), TRAY_U);
            else
                Outline(Box.Square(well, 0.42f * TRAY_U), 6, White(0.16f), 1.4f, EmptyDashes);

            float left = well.x + TILE / 2 + LABEL_GAP;
            string name = kind == 's' ? L.Tr("Lăng kính", "Prism") : L.Tr("Gương", "Mirror");
            Txt(g, name, left, well.y - 12, 14, 700, MiniSession.Cream.WithAlpha(any ? 0.92f : 0.4f), TextAlign.Left);

            // Set before measuring, in the size and weight of the count below; the name above is
            // smaller. The pill is never narrower than 34.
            g.Font = new FontSpec(FontFace.SysUI, 800, 17);
            float width = MathF.Max(34, g.MeasureText(TrayLabel(count)) + 18);
            Slab(g, left, well.y + 1, width, 24, 12, Css.C(any ? "#ffd84a" : "#4a4f5a"));
            StrokeIn(g, any ? Css.C("#a8820f") : Black(0.5f), 1.5f);
            Txt(g, TrayLabel(count), left + width / 2, well.y + 14, 17, 800, any ? Css.C("#1b2233") : White(0.6f));
        }
    }

    /// <summary>Place and size of a piece that is k of the way from its well to a point on the board.</summary>
    (Pt At, float Size) FromTray(char kind, Pt to, float k) => (Vector2.Lerp(SlotC(kind), to, k), Maths.Lerp(TRAY_U, CS, k));

    void DrawMovingPieces()
    {
        // Flown backwards: as T goes from 0 to 1, the piece goes from its cell to its well, takes
        // on the tray's size and fades from 0.9 to 0.5.
        foreach (var back in backs)
        {
            (var at, float size) = FromTray(back.Piece.K, back.From, 1 - Board.Out(back.T));
            DrawPiece(at, back.Piece, size, 0.9f - 0.4f * back.T);
        }
        // An item without a piece is a turn of a bolted mirror, so nothing flies for it.
        if (demoOn && demoDone < demoList.Count && demoList[demoDone] is { Piece.Any: true } next)
        {
            (var at, float size) = FromTray(next.Piece.K, CellC(next.Cell), Board.Out(demoT));
            Glow(at.Moved(5, 9), 0.6f * size, 0, 0.6f);
            DrawPiece(at, next.Piece, size, 0.95f);
        }
        if (drag is not { Moved: true })
            return;
        // A faint copy shows where the piece would land, only on a cell that would take it.
        if (CellAt(drag.Centre) is >= 0 and var target && WhyText(target) == null)
            DrawPiece(CellC(target), drag.Piece, CS, 0.5f);
        // Colour 0 is black, so this glow is a shadow, set off to the lower right. It needs
        // g.Lighter off, since added black changes nothing.
        Glow(drag.Centre.Moved(5, 9), 0.62f * CS, 0, 0.7f);
        DrawPiece(drag.Centre, drag.Piece, CS, 0.95f);
    }

    /// <summary>On the first board a hand drags the mirror to its cell, and then taps it.</summary>
    void DrawTutorial()
    {
        if (BoardNo != 1 || drag != null || demoOn || Won || B.Solution is not [var spot, ..])
            return;
        var cell = CellC(B.CellOf(spot));
        // The mirror is in its cell but turned the other way, so only the tap is left to teach.
        if (pieces[B.CellOf(spot)] == spot.Piece.Turned)
        {
            // A loop of 1.2 s. The difference of ramps rises until 0.36 s, holds until 0.6 s and
            // is back at 0 by 0.84 s.
            float p = time % 1.2f / 1.2f;
            ShowTutHand(cell.x + 6, cell.y + 8 + DY, Ramp(p, 0, 0.3f) - Ramp(p, 0.5f, 0.7f), 0.95f);
            return;
        }
        // With a loose piece on the board or an empty slot there is no drag to show.
        if (Array.Exists(pieces, piece => piece.Loose) || TrayLeft(spot.K) == 0)
            return;

        float b = time % 2.4f / 2.4f;
        float alpha = Ramp(b, 0, 0.06f) - Ramp(b, 0.9f, 1);
        (var at, float size) = FromTray(spot.K, cell, Board.InOut(Ramp(b, 0.18f, 0.72f)));
        if (b is > 0.1f and < 0.85f)
            DrawPiece(at, new(spot.K, 0), size, 0.55f * alpha);
        // DY is added because the hand is placed in the stage's units, as with CellCenter, though
        // the canvas is already moved.
        ShowTutHand(at.x + 8, at.y + 10 + DY, Ramp(b, 0, 0.12f) - Ramp(b, 0.8f, 0.88f), alpha);

        static float Ramp(float now, float from, float to) => Maths.InverseLerp(from, to, now);
    }
}
