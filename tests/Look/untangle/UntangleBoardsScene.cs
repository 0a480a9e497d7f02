/*
 * Draws the solved layout of each untangle board, thirteen to a row, with one sheet for each of
 * five tiers. PaintSheet places and shrinks the canvas for a board, and Draw then works in the
 * game's own coordinates.
 */
using SkiaSharp;
using Velmora.MiniGames.Untangle;

namespace Look;

/// <summary>Every picture of the untangle puzzle, a sheet for each tier.</summary>
sealed class UntangleBoardsScene : Exhibit
{
    const int Columns = 13, Width = 140, Height = 230;

    protected override void Show()
    {
        // Tiers are asked for as 1 to 5 but saved as tier0 to tier4. The sheet has four rows, room
        // for 52 boards.
        foreach (int tier in Enumerable.Range(1, 5))
            Save(Texture.Paint(Columns * Width, 4 * Height, painter: canvas => PaintSheet(canvas, tier)), $"tier{tier - 1}");
    }

    static void PaintSheet(SKCanvas canvas, int tier)
    {
        canvas.Clear(new SKColor(0x14, 0x51, 0x3f));
        foreach ((int place, int board) in UntangleGame.BoardsOfTier(tier).Index())
        {
            using var restore = new SKAutoCanvasRestore(canvas);
            // The shift comes before the scale, so it is in sheet pixels: place 14 is column 1,
            // row 1, and moves to (120, 140).
            canvas.Translate(place % Columns * Width - 20, place / Columns * Height - 90);
            canvas.Scale(0.46f);
            Draw(canvas, board, UntangleGame.BoardData(board));
        }
    }

    static void Draw(SKCanvas canvas, int board, UntangleGame.Deal deal)
    {
        using var paint = new SKPaint { IsAntialias = true, StrokeWidth = 7 };
        foreach ((int wire, (int a, int b)) in deal.Edges.Index())
        {
            paint.Color = SKColor.Parse(UntangleGame.BUNDLE[deal.Line[wire]].ToString());
            canvas.DrawLine(deal.Sol[a].x, deal.Sol[a].y, deal.Sol[b].x, deal.Sol[b].y, paint);
        }
        // Plugs are drawn after the wires so that they cover the wire ends.
        foreach ((int plug, var at) in deal.Sol.Index())
        {
            paint.Color = deal.Pins.Contains(plug) ? SKColors.Silver : SKColors.Goldenrod;
            canvas.DrawCircle(at.x, at.y, 11, paint);
        }
        using var font =
            new SKFont(SKTypeface.FromFile(Directory.GetFiles(Path.Join(Resources.ContentFolder, "fonts"), "*.ttf").FirstOrDefault()), 28);
        paint.Color = SKColors.White;
        canvas.DrawText($"{board} {deal.Pic}", 195, 670, SKTextAlign.Center, font, paint);
    }
}
