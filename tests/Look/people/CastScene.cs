/*
 * Saves contact sheets of the cast: one of neutral pictures, then one for each group of up to six
 * ids in their poses. Show gathers the paths, and Sheet paints them row by row as wall, pictures
 * and ledge.
 */
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Look;

/// <summary>The whole cast side by side, then everybody in every pose, six people a sheet.</summary>
sealed class CastScene : Exhibit
{
    const int Ledge = 830;

    static readonly string[] Walls = ["#CFD2B2", "#F0DBB0", "#C3D2CC"];

    protected override void Show()
    {
        // Forces UiKit's static constructor to run before the pictures are loaded, as nothing else
        // in this class touches that type.
        RuntimeHelpers.RunClassConstructor(typeof(UiKit).TypeHandle);
        Sheet("all", [.. CastArt.Ids.Select(id => CastArt.PathOf(id, "neutral"))], columns: 6, scale: 0.46f);
        foreach (var (i, ids) in CastArt.Ids.Chunk(6).Index())
            Sheet($"poses-{i + 1}", [.. ids.SelectMany(id => CastArt.Poses.Select(pose => CastArt.PathOf(id, pose)))], 7, 0.36f);
    }

    void Sheet(string label, string[] paths, int columns, float scale)
    {
        // Rounds up, so 8 paths in 6 columns give 13 / 6 = 2 rows.
        int rows = (paths.Length + columns - 1) / columns;
        scale *= Scale;
        Save(Texture.Paint((int)(columns * CastArt.Width * scale), (int)(rows * CastArt.Height * scale), canvas =>
        {
            canvas.Scale(scale);
            using var paint = new SKPaint();
            for (int row = 0; row < rows; row++)
            {
                paint.Color = SKColor.Parse(Walls[row % Walls.Length]);
                canvas.DrawRect(0, 0, columns * CastArt.Width, CastArt.Height, paint);
                foreach (var (column, path) in paths.Skip(row * columns).Take(columns).Index())
                {
                    using var picture = SKImage.FromEncodedData(Resources.Load<Texture>(path)!.EncodePng());
                    canvas.DrawImage(picture, column * CastArt.Width, 0, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
                }
                // Painted after the pictures, so the ledge covers whatever they show below y 830.
                paint.Color = SKColor.Parse("#A9794A");
                canvas.DrawRect(0, Ledge, columns * CastArt.Width, CastArt.Height - Ledge, paint);
                // The shift adds up from row to row, which lets the drawing above use y 0 for
                // each.
                canvas.Translate(0, CastArt.Height);
            }
        }), label);
    }
}
