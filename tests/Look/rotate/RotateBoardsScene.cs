/*
 * Draws the solved boards of each tier on a sheet of their own, thirteen to a row. Show sizes the
 * sheet, PaintSheet parses the boards and moves the canvas to each cell, and PaintCell draws
 * around the origin with one cell as the unit.
 */
using SkiaSharp;
using Velmora.MiniGames;
using Velmora.MiniGames.Rotate;

namespace Look;

/// <summary>Contact sheets of the solved boards, one a tier, in the table's order. Sources are squares, screwed tiles grey.</summary>
sealed class RotateBoardsScene : Exhibit
{
    const int Columns = 13;
    const int Side = 16;

    protected override void Show()
    {
        for (int tier = 0; tier <= Tiers.MAX; tier++)
        {
            int[] boards = RotateGame.TierBoards(tier);
            int rows = (boards.Length + Columns - 1) / Columns;
            // A board has a slot of 7 by 9 cells, so a larger one would run into its neighbour.
            Save(Texture.Paint(Columns * 7 * Side + Side, rows * 9 * Side, painter: canvas => PaintSheet(canvas, boards)), $"tier{tier}");
        }
    }

    static void PaintSheet(SKCanvas canvas, int[] boards)
    {
        canvas.Clear(SKColor.Parse("#0A2A20"));
        using var paint = new SKPaint { IsAntialias = true, StrokeWidth = 0.2f, StrokeCap = SKStrokeCap.Round };
        foreach ((int place, int number) in boards.Index())
        {
            var (cols, _, cells) = RotateGame.Parse(RotateGame.BoardOf(number).T);
            foreach ((int i, var part) in cells.Index())
            {
                using var restore = new SKAutoCanvasRestore(canvas);
                canvas.Scale(Side);
                // Puts the origin at the cell's centre. Board 14 sits in column 1 of row 1, so
                // cell 5 of a board 4 wide lands at x 7 + 1 + 1.5 = 9.5 and y 9 + 1 + 1 = 11.
                canvas.Translate(place % Columns * 7 + i % cols + 1.5f, place / Columns * 9 + i / cols + 1);
                if (part != null)
                    PaintCell(canvas, part, paint);
            }
        }
    }

    static void PaintCell(SKCanvas canvas, RotateGame.Part part, SKPaint paint)
    {
        paint.Color = SKColor.Parse(part.screw ? "#7D8790" : "#1D6A52");
        canvas.DrawRect(-0.5f, -0.5f, 1, 1, paint);
        paint.Color = SKColor.Parse("#F4ECDC");
        // The sol value is a set of direction bits; each one present draws a line from the centre
        // to that edge.
        foreach (var way in RotateGame.DIRS.Where(way => (part.sol & way.bit) != 0))
            canvas.DrawLine(0, 0, way.dx / 2f, way.dy / 2f, paint);
        paint.Color = SKColor.Parse(part.owner == 1 ? "#14B4D8" : "#FF8A3A");
        if (part.kind == RotateGame.Kind.Led)
            canvas.DrawCircle(0, 0, 0.3f, paint);
        else if (part.kind == RotateGame.Kind.Src)
            canvas.DrawRect(-0.4f, -0.4f, 0.8f, 0.8f, paint);
    }
}
