/*
 * Lists the screen pictures by name and paints the one for the brick game. Pictures holds
 * functions and not textures, so nothing is painted until a caller invokes one. BrickGame takes
 * its grid from the constants of FallingBlocks, because ScreenAnim later runs that game over the
 * same picture and the bricks of both must meet.
 */
using SkiaSharp;

namespace Velmora.Bench;

/// <summary>The pictures of the devices' screens, each under the name that content/Screens/screens.json gives it.</summary>
public static partial class ScreenArt
{
    public static readonly (string Name, Func<Texture> Paint)[] Pictures =
    [
        ("brickgame", BrickGame),
        ("tealtv", Aquarium),
        ("spacecatbot", CatFace),
        ("pinball", NoScore),
        ("miniarcade", BeeGame),
        ("flipphone", Message),
        ("microscope", WaterBear),
        ("y2kdigicam", Garden),
    ];

    /// <summary>The liquid crystal with its well; a heart of bricks stands in it.</summary>
    static Texture BrickGame() => Texture.Paint(2 * (int)FallingBlocks.SrcW, 2 * (int)FallingBlocks.SrcH, canvas =>
    {
        string[] pile = ["..##.##...", ".#######..", ".#######..", "..#####...", "...###....", "....#.....", "", "", "", "", "##.#######"];
        using var ink = new SKPaint { Color = Easel.Tone("#1F281A"), IsAntialias = true };
        using var faint = new SKPaint { Color = Easel.Tone("#9AAB80"), IsAntialias = true };
        canvas.Clear(Easel.Tone("#A9B98F"));
        // Painted at double size: ScreenAnim halves the width again, so a unit here becomes one
        // pixel there when that half is at least 128.
        canvas.Scale(2);
        for (int cell = 0; cell < FallingBlocks.Cols * FallingBlocks.Rows; cell++)
        {
            var (column, row) = (cell % FallingBlocks.Cols, cell / FallingBlocks.Cols);
            // The pile is aligned to the bottom: its last string is the lowest row. Rows above it
            // give a negative index, and empty strings have no column, so both come out faint.
            bool filled = pile.ElementAtOrDefault(row - FallingBlocks.Rows + pile.Length)?.ElementAtOrDefault(column) == '#';
            Brick(FallingBlocks.Cell0 + FallingBlocks.Pitch * column, FallingBlocks.Cell0 + FallingBlocks.Pitch * row, filled);
        }
        for (int cell = 0; cell < 16; cell++)
            Brick(174 + FallingBlocks.Pitch * (cell % 4), 150 + FallingBlocks.Pitch * (cell / 4), cell is 5 or 8 or 9 or 10);
        foreach (int y in (int[])[30, 84])
        {
            for (int digit = 0; digit < 4; digit++)
                Nought(157 + 22 * digit, y);
        }
        (ink.Style, ink.StrokeWidth) = (SKPaintStyle.Stroke, 1.4f);
        // The frame comes last, as ink is now a stroke and would no longer fill bricks or bars.
        canvas.DrawRoundRect(8, 8, 132, 259, 2, 2, ink);

        // On whole units, as the game that plays over it has them.
        void Brick(float x, float y, bool on) =>
            canvas.DrawRect(MathF.Round(x), MathF.Round(y), FallingBlocks.CellPx, FallingBlocks.CellPx, on ? ink : faint);

        void Nought(float x, float y)
        {
            canvas.DrawRect(x + 3, y + 13, 12, 4, faint);
            (int, int, int, int)[] bars = [(3, 0, 12, 4), (3, 26, 12, 4), (0, 3, 4, 11), (14, 3, 4, 11), (0, 16, 4, 11), (14, 16, 4, 11)];
            foreach (var (dx, dy, w, h) in bars)
                canvas.DrawRoundRect(x + dx, y + dy, w, h, 2, 2, ink);
        }
    });
}
