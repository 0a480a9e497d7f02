/*
 * Paints one frame of the game, from the metal frame and circuit plate up to the status panel.
 * Draw keeps the canvas in ctx for the helpers and calls them from back to front, so their order
 * decides what covers what. The board is painted from cells together with the state of a slide, a
 * drag, a landing or a blink, none of which is changed here. A tile in motion is left out of the
 * passes over resting tiles and drawn after them.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.SlideCircuit;

// The frame's order, the plate, the tray with its tiles, and the panel that says which loads have power.
public sealed partial class SlideCircuitGame
{
    /// <summary>The margin around a tile's face, and how far its walls reach to the right and down.</summary>
    const float GAPM = 2.5f, EX = 5, EY = 7;

    const float RIM = 8;

    public override void Draw(VCanvas canvas, float t)
    {
        if (!Loaded)
            return;
        ctx = canvas;
        ctx.Save();
        // The shift by DY applies to everything up to Restore, so the helpers work in unshifted
        // coordinates.
        ctx.Translate(0, DY);
        PartList();
        DrawPlate();
        DrawTray();
        DrawParts();
        DrawBoard();
        DrawGlow();
        // The hand shows the demo's next cell only while no tile is sliding.
        if (demoOn && !animOn)
            ShowHandOn(CellXY(demoList[demoI]), 1, 0.9f);
        DrawPanel();
        DrawTutorial();
        ctx.Restore();
    }

    Gradient Over(Box box) => Lin(box.y, box.Bottom);

    void DrawPlate()
    {
        Shadow(Shade(0.55f), 26, 10);
        Slab(ctx, FRAME, 22, Over(FRAME).Stop(0, "#bcc5ce").Stop(1, "#737c87"));
        // The shadow must go before the outline and rivets, or they would cast one too.
        NoShadow();
        Edge("#16181c", 3);
        RR(FRAME.Grown(-2.5f), 20);
        StrokeIn(ctx, Over(FRAME).Stop(0, Light(0.6f)).Stop(0.5f, Light(0.12f)).Stop(1, Light(0.04f)), 1.2f);
        for (int corner = 0; corner < 4; corner++)
        {
            var rivet = FRAME.Corner(corner, 9);
            Disc(ctx, rivet, 3.6f, Rad(rivet.Moved(-1, -1), 0.5f, 4).Stop(0, "#9aa3ad").Stop(1, "#3f464f"));
        }

        var green = Rad(new(PLATE.x + 0.38f * PLATE.w, PLATE.y + 0.3f * PLATE.h), 20, 0.95f * PLATE.h);
        Slab(ctx, PLATE, 14, green.Stop(0, "#1f5c45").Stop(0.55f, "#174a38").Stop(1, "#0e3125"));
        Board.Hatch(ctx, PLATE, 14, 8, Css.C("rgba(160,255,200,0.035)"));
        RR(PLATE, 14);
        Edge("#06140e", 2.5f);
        RR(PLATE.Grown(-2), 12);
        StrokeIn(ctx, Over(PLATE).Stop(0, "rgba(190,255,215,0.22)").Stop(0.4f, "rgba(190,255,215,0.04)").Stop(1, Shade(0.2f)), 1);
        for (int corner = 0; corner < 4; corner++)
            Screw(PLATE.Corner(corner, 15), 5.2f, 0.6f);
    }

    void DrawTray()
    {
        var rim = HOLE.Grown(RIM);
        CastShadowRR(rim, 15, Shade(0.5f), 8, 2, 3.5f);
        Slab(ctx, rim.x + 1.6f, rim.y + 2.4f, rim.w, rim.h, 15, Css.C("#0a2a1d"));
        Slab(ctx, rim, 15, Over(rim).Stop(0, "#2b7d5a").Stop(1, "#1b5a41"));
        Edge("#03120b", 1.2f);
        RR(rim.Grown(-1), 14);
        StrokeIn(ctx, Over(rim).Stop(0, "rgba(215,255,232,0.5)").Stop(0.5f, "rgba(215,255,232,0.1)").Stop(1, Shade(0.2f)), 1.3f);

        (float x, float y, float w, float h) = HOLE;
        // The clip set below holds until Restore. It cuts off the floor, which is as large as the
        // opening but shifted by EX and EY, where it would stick out to the right and below.
        ctx.Save();
        Slab(ctx, HOLE, 9, Lin(y, y + 9).Stop(0, "#0f3626").Stop(1, "#061a11"));
        ctx.Clip();
        // The left wall of the sunken tray: a strip EX wide whose top edge slants down by EY to
        // meet the shifted floor.
        Polyline(ctx, new Pt(x, y), new(x + EX, y + EY), new(x + EX, y + h), new(x, y + h));
        ctx.FillPath(LinX(x, x + EX).Stop(0, "#0a2a1d").Stop(1, "#04120b"));
        Slab(ctx, x + EX, y + EY, w, h, 9, Over(HOLE).Stop(0, "#040d09").Stop(1, "#081812"));
        Bar(x, y + EY, w, 12, Lin(y + EY, y + EY + 12).Stop(0, Shade(0.55f)).Stop(1, Shade(0)));
        Bar(x + EX, y, 10, h, LinX(x + EX, x + EX + 10).Stop(0, Shade(0.5f)).Stop(1, Shade(0)));
        for (int k = 0; k < cells.Length; k++)
            DrawFloorMark(k);
        ctx.Restore();
        RR(HOLE.Grown(0.5f), 9.5f);
        Edge("rgba(226,182,96,0.7)", 1.4f);
    }

    void DrawFloorMark(int k)
    {
        // The mark is centred on the shifted floor rather than on the cell, hence EX and EY in the
        // offset.
        var at = CellXY(k).Moved(GAPM + EX + 3, GAPM + EY + 3);
        var mark = new Box(at.x, at.y, CellPx - 11, CellPx - 11);
        float arm = 0.2f * mark.w;
        ctx.BeginPath();
        for (int corner = 0; corner < 4; corner++)
        {
            (float x, float y) = mark.Corner(corner, 0);
            // Even corners are on the left and the first two at the top, so both arms point
            // inwards: from corner 3 they run left and up.
            ctx.MoveTo(corner % 2 == 0 ? x + arm : x - arm, y);
            ctx.LineTo(x, y);
            ctx.LineTo(x, corner < 2 ? y + arm : y - arm);
        }
        ctx.LineCap = LineCap.Round;
        Edge("rgba(214,172,92,0.32)", 1.3f);
        Disc(ctx, mark.Centre, 2.4f, Css.C("rgba(150,200,170,0.12)"));
    }

    /// <summary>
    /// During a slide the tile already stands at animTo in cells, though it is drawn on its way
    /// there; during a drag it still stands at dragK. A slide takes precedence, and -1 means that
    /// nothing moves.
    /// </summary>
    int MovingCell => animOn ? animTo : dragOn ? dragK : -1;

    bool Rests(int k) => cells[k] >= 0 && k != MovingCell;

    /// <summary>The lift of a tile that has just landed.</summary>
    float Hop(int k) => settleOn && k == settleK ? 1.6f * MathF.Sin(MathF.PI * MathF.Min(settleT / SettleTime, 1)) : 0;

    void DrawBoard()
    {
        float cs = CellPx;
        // All shadows come before any tile, so that none falls on a neighbour's face.
        for (int k = 0; k < cells.Length; k++)
        {
            if (Rests(k))
                TileShadow(CellXY(k), cs, Hop(k));
        }
        ctx.Save();
        RR(HOLE, 9);
        ctx.Clip();
        // Row by row: each tile covers the walls of those before it.
        for (int k = 0; k < cells.Length; k++)
        {
            if (Rests(k))
                DrawTile(cells[k], CellXY(k), cs, k, Hop(k));
        }
        // Directions 1 and 2 are east and south, so each crack is visited once, from its left or
        // upper cell. Drawing joints after all tiles keeps the walls from covering them.
        for (int k = 0; k < cells.Length; k++)
        {
            DrawJoint(k, 1);
            DrawJoint(k, 2);
        }
        ctx.Restore();
        DrawPortMouths();
        // Comes after Restore, so the tray's edge doesn't clip the lifted tile or its shadow.
        DrawMovingTile();
        if (!blinkOn)
            return;
        var at = CellXY(blinkK);
        RR(new(at.x + 2, at.y + 2, cs - 4, cs - 4), 0.1f * cs);
        // The outline never fades below 0.3. As blinkT goes from 0 to 1 it flashes twice, at full
        // strength at 0.125 and 0.625.
        StrokeIn(ctx, Css.Rgba(255, 90, 80, 0.3f + 0.7f * MathF.Max(MathF.Sin(4 * MathF.PI * blinkT), 0)), 3.5f);
    }

    /// <summary>The current across the crack between a tile and its neighbour in direction d.</summary>
    void DrawJoint(int k, int d)
    {
        // Cell k must have its full current, while the neighbour need only have begun to get some.
        if (!Rests(k) || live[k] < 1 || Joined(k, d) is not (>= 0 and var next) || !Rests(next) || live[next] <= 0)
            return;
        // Half a cell from the centre of k along the way is the middle of the shared edge; to the
        // east that is (CellPx, CellPx / 2) from the cell's corner.
        Vector2 way = Dir(Circuit.DBIT[d]), crack = CellXY(k) + (Vector2.One + way) * CellPx / 2;
        // Red needs both cells on the shorted line; one alone leaves the joint in the normal
        // colour.
        bool red = shortCells != null && shortCells[k] && shortCells[next];
        Current([crack - 3.5f * way, crack + 3.5f * way], 0.11f * CellPx, 1, red ? SHORT : LIVE, red ? Flicker : 1);
    }

    void DrawMovingTile()
    {
        float cs = CellPx;
        if (animOn)
        {
            Pt at = Vector2.Lerp(CellXY(animFrom), CellXY(animTo), Board.Out(animT));
            // The lift is 0 at both ends and peaks at 3.5 halfway; capping animT at 1 keeps it
            // from going negative.
            float lift = 3.5f * MathF.Sin(MathF.PI * MathF.Min(animT, 1));
            TileShadow(at, cs, lift);
            DrawTile(cells[animTo], at, cs, animTo, lift);
        }
        else if (dragOn)
        {
            // dragF is a fraction of a cell along dragU, so the tile follows the drag without any
            // change to cells.
            Pt at = CellXY(dragK) + cs * dragF * dragU;
            TileShadow(at, cs, 4);
            DrawTile(cells[dragK], at, cs, -1, 4);
            RR(new(at.x - 1.3f, at.y - 2.5f, cs - 3, cs - 3), 0.1f * cs + 1);
            StrokeIn(ctx, Light(0.75f), 2);
        }
    }

    void DrawPanel()
    {
        Shadow(Shade(0.4f), 14, 5);
        Slab(ctx, PANEL, 18, Over(PANEL).Stop(0, "#2c3b50").Stop(1, "#1a2534"));
        NoShadow();
        Edge("#0d141d", 2);
        RR(PANEL.Grown(-2), 16);
        StrokeIn(ctx, Over(PANEL).Stop(0, Light(0.12f)).Stop(0.5f, Light(0)), 1);

        float middle = PANEL.Centre.x;
        Write(L.Tr("NỐI ĐIỆN TỚI", "POWER TO"), middle, PANEL.y + 18, 700, 11, "rgba(244,236,220,0.6)");
        // Chips are 150 wide with 14 between them, hence the step of 164. Two chips start at 157
        // left and 7 right of the middle; a single one starts 75 left.
        for (int load = 0; load < B.Loads.Length; load++)
            DrawChip(load, new(middle - (164 * B.Loads.Length - 14) / 2f + 164 * load, PANEL.y + 25, 150, 40));
        Write(boardText.For((B.N, ScrewsOf(B), B.Fuse)), middle, PANEL.Bottom - 9, 600, 11, "rgba(244,236,220,0.42)");
    }

    /// <summary>
    /// A 4×4 board with one screw and a fuse reads "board 4×4 · 1 screwed down · power must pass
    /// the fuse" in English.
    /// </summary>
    static string DescribeBoard((int Side, int Screws, bool Fuse) board)
    {
        string text = L.Tr("bảng {[p0]}×{[p0]}", "board {[p0]}×{[p0]}", board.Side);
        if (board.Screws > 0)
            text += " · " + L.Tr("{[p0]} mảnh bắt vít", "{[p0]} screwed down", board.Screws);
        return board.Fuse ? text + " · " + L.Tr("điện phải qua cầu chì", "power must pass the fuse") : text;
    }

    void DrawChip(int load, Box chip)
    {
        // A load fed past the fuse counts as unpowered here, in line with the rule that such a
        // board isn't won.
        bool on = fl.Reached[load] && !shortLoads[load];
        Slab(ctx, chip, 20, on ? Css.C("rgba(255,214,74,0.16)") : Light(0.05f));
        StrokeIn(ctx, on ? Css.C("rgba(255,214,74,0.7)") : Light(0.12f), 1.5f);

        var lamp = new Pt(chip.x + 22, chip.Centre.y);
        ctx.Save();
        // The shadow serves as the lit lamp's glow; an unlit lamp gets a clear one, and Restore
        // ends it.
        Shadow(on ? Css.C("rgba(255,210,70,0.9)") : Colour.Clear, 12);
        Disc(ctx, lamp, 9, Css.C(on ? "#ffd84a" : "#3a475a"));
        (ctx.LineCap, ctx.LineJoin) = (LineCap.Round, LineJoin.Round);
        // A tick when powered, otherwise a dash, so the state doesn't rest on colour alone.
        if (on)
            Polyline(ctx, lamp.Moved(-4, 0), lamp.Moved(-1, 3.5f), lamp.Moved(4.5f, -3.5f));
        else
            Polyline(ctx, lamp.Moved(-3.5f, 0), lamp.Moved(3.5f, 0));
        StrokeIn(ctx, on ? Css.C("#1a2534") : Light(0.25f), 2);
        ctx.Restore();

        // The side tells the kind of load: the generator puts the lamp on 'E' and the motor on
        // 'S'. Changing those sides there would mislabel the chips.
        string name = B.Loads[load].Side == 'E' ? L.Tr("Đèn", "Lamp") : L.Tr("Mô-tơ", "Motor");
        string state = on ? L.Tr("có điện", "powered") : L.Tr("chưa có điện", "no power");
        Write(name, chip.x + 40, lamp.y + 1, 800, 16, on ? "#ffe9a8" : "#ffffff", TextAlign.Left);
        Write(state, chip.x + 40, lamp.y + 14, 600, 11, on ? "rgba(255,233,168,0.85)" : "rgba(244,236,220,0.5)", TextAlign.Left);
    }
}
