/*
 * Paints the solved boards of each tier on one sheet, so that the whole table can be checked by
 * eye. Show sizes a sheet by the number of boards, PaintSheet moves the canvas to each slot, and
 * PaintNumber and PaintBoard draw relative to that point. One paint object is shared by them, so
 * each sets its colour before drawing.
 */
using SkiaSharp;
using Velmora.MiniGames;
using Velmora.MiniGames.Tape;

namespace Look;

/// <summary>Contact sheets of the board table, one a tier, with each board's solution. Posts are white, ×2 cells yellow.</summary>
sealed class TapeBoardsScene : Exhibit
{
    const int Columns = 11;
    const float Side = 16;
    const float SlotWidth = 9.5f * Side;
    const float SlotHeight = 8 * Side;

    static readonly string[] Tones = ["#5B9BE8", "#F0A040", "#6CC263", "#9A84E0", "#E66A6A", "#D9CBA8", "#4FC2BC", "#D97FB8", "#8D949E"];

    protected override void Show()
    {
        // Tier -1 is the teaching sheet, which is why the file name is chosen by sign.
        for (int tier = -1; tier <= Tiers.MAX; tier++)
        {
            var boards = TapeGame.BoardsOfTier(tier);
            // Rounds up, so 12 boards in 11 columns give (12 + 10) / 11 = 2 rows.
            int rows = (boards.Count + Columns - 1) / Columns;
            (int width, int height) = ((int)(Columns * SlotWidth), (int)(rows * SlotHeight));
            var sheet = Texture.Paint(width, height, painter: canvas => PaintSheet(canvas, boards));
            Save(sheet, tier < 0 ? "teaching" : $"tier{tier}");
        }
    }

    static void PaintSheet(SKCanvas canvas, List<int> boards)
    {
        canvas.Clear(SKColor.Parse("#14513F"));
        using var paint = new SKPaint { IsAntialias = true };
        foreach ((int i, int number) in boards.Index())
        {
            // Board numbers start at 1, the table at 0.
            var board = TapeGame.BOARDS[number - 1];
            using var restore = new SKAutoCanvasRestore(canvas);
            // The origin becomes the middle of the slot's top edge. Integer division picks the
            // row: board index 12 lands in column 1, row 1.
            canvas.Translate((i % Columns + 0.5f) * SlotWidth, i / Columns * SlotHeight);
            PaintNumber(canvas, number, paint);
            canvas.Translate(-board.W * Side / 2, board.wire ? 1.5f * Side : 0.5f * Side);
            PaintBoard(canvas, board, paint);
        }
    }

    static void PaintNumber(SKCanvas canvas, int number, SKPaint paint)
    {
        const float size = 12;
        using var restore = new SKAutoCanvasRestore(canvas);
        canvas.Translate(-size, 18);
        paint.Color = SKColors.White;
        foreach (var digit in $"{number}".Select(code => Fonts.Sans.Glyph(code)).OfType<Glyph>())
        {
            using var outline = digit.Outline(size);
            canvas.DrawPath(outline, paint);
            canvas.Translate(digit.Advance * size, 0);
        }
    }

    static void PaintBoard(SKCanvas canvas, TapeGame.BoardDef board, SKPaint paint)
    {
        foreach (var x in board.sol)
            Mark(x.cells, Tones[x.i], size: 1, round: 0);
        // Later marks cover earlier ones, so the larger dark shape goes first and stays visible as
        // a rim around the lighter one.
        Mark(board.dbl, "#2A1A12", size: 0.8f, round: 0.1f);
        Mark(board.dbl, "#FFD84A", size: 0.5f, round: 0);
        Mark(board.posts, "#2A1A12", size: 0.7f, round: 0.35f);
        Mark(board.posts, "#FFFFFF", size: 0.45f, round: 0.35f);

        void Mark(int[] cells, string tone, float size, float round)
        {
            paint.Color = SKColor.Parse(tone);
            // Centres the mark in its cell: size 0.5 leaves 0.25 free on each side. Cells run row
            // by row, so cell 7 on a board 5 wide is column 2, row 1.
            float margin = (1 - size) / 2;
            foreach (int cell in cells)
            {
                var box = SKRect.Create((cell % board.W + margin) * Side, (cell / board.W + margin) * Side, size * Side, size * Side);
                canvas.DrawRoundRect(box, round * Side, round * Side, paint);
            }
        }
    }
}
