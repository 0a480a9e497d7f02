/*
 * Paints the solder boards straight from their data onto contact sheets, without opening the game.
 * Show picks the board numbers, Sheet sizes the picture, and PaintSheet moves the canvas to each
 * slot for PaintCaption and PaintBoard. Board numbers count from 1 throughout, so each look into
 * BOARDS subtracts 1.
 */
using SkiaSharp;
using Velmora.MiniGames;
using static Velmora.MiniGames.Solder.SolderGame;

namespace Look;

/// <summary>Contact sheets: each drawing on its plainest board, then each tier. Diodes are yellow, double lines white.</summary>
sealed class SolderBoardsScene : Exhibit
{
    const int Columns = 14;
    const int SlotWidth = 132;
    const int SlotHeight = 150;
    const float Shrink = 0.32f;

    protected override void Show()
    {
        // Boards that share a name count as one drawing, shown by its lowest tier; on a tie MinBy
        // keeps the lowest number.
        Sheet("drawings", [.. Enumerable.Range(1, BOARDS.Count).GroupBy(NameOf).Select(same => same.MinBy(TierOfBoard))]);
        for (int tier = 0; tier <= Tiers.MAX; tier++)
            Sheet($"tier{tier}", BoardsOfTier(tier + 1));
    }

    /// <summary>
    /// Takes the part of the English title before the first " · ", or the whole title if there is
    /// none.
    /// </summary>
    static string NameOf(int number) => BOARDS[number - 1].en.Split(" · ")[0];

    static void PaintSheet(SKCanvas canvas, int[] boards)
    {
        canvas.Clear(SKColor.Parse("#14513F"));
        using var paint = new SKPaint { IsAntialias = true, StrokeWidth = 9 };
        foreach ((int i, int number) in boards.Index())
        {
            using var restore = new SKAutoCanvasRestore(canvas);
            // Slots fill row by row: index 15 is column 1 of row 1, at 132, 150. The restore above
            // undoes the moves and the scale before the next board.
            canvas.Translate(i % Columns * SlotWidth, i / Columns * SlotHeight);
            PaintCaption(canvas, $"{number} {NameOf(number)}", paint);
            // Brings the board's point 195, 398 to 66, 70 in the slot, whatever Shrink is.
            canvas.Translate(SlotWidth / 2 - 195 * Shrink, 70 - 398 * Shrink);
            canvas.Scale(Shrink);
            PaintBoard(canvas, BOARDS[number - 1], paint);
        }
    }

    static void PaintCaption(SKCanvas canvas, string text, SKPaint paint)
    {
        const float size = 12;
        using var restore = new SKAutoCanvasRestore(canvas);
        canvas.Translate(14, SlotHeight - 7);
        paint.Color = SKColors.White;
        // Characters without a glyph are dropped and take up no width.
        foreach (var letter in text.Select(code => Fonts.Sans.Glyph(code)).OfType<Glyph>())
        {
            using var outline = letter.Outline(size);
            canvas.DrawPath(outline, paint);
            canvas.Translate(letter.Advance * size, 0);
        }
    }

    static void PaintBoard(SKCanvas canvas, Design board, SKPaint paint)
    {
        var joints = Layout(board);
        // Lines come first so that the joints cover their ends.
        foreach ((int a, int b, var kind) in LinesOf(board))
        {
            paint.Color = SKColor.Parse(kind switch { Kind.Diode => "#FFD84A", Kind.Twice => "#F4ECDC", _ => "#C98A4B" });
            canvas.DrawLine(joints[a].x, joints[a].y, joints[b].x, joints[b].y, paint);
        }
        paint.Color = SKColor.Parse("#E6A46A");
        foreach (var joint in joints)
            canvas.DrawCircle(joint.x, joint.y, 13, paint);
    }

    void Sheet(string name, int[] boards)
    {
        // Rounds up: 14 boards need one row, 15 need two.
        int rows = (boards.Length + Columns - 1) / Columns;
        Save(Texture.Paint(Columns * SlotWidth, rows * SlotHeight, painter: canvas => PaintSheet(canvas, boards)), name);
    }
}
