/*
 * Saves a sheet with a row for each cast id and a pair of tiles for each pose, open eyes beside
 * the same picture with the shut-eye patch laid over it. It then films a customer at the counter
 * from the moment the eyes are shut. SaveSheet plans the grid and DrawPair fills two tiles of it.
 */
using SkiaSharp;
using Testing;

namespace Look;

/// <summary>Everybody's open eyes in each pose beside the same eyes shut, and a blink at the counter on the lowest tier.</summary>
sealed class BlinkScene : CounterExhibit
{
    const int Width = 208, Height = 144;

    protected override void Show()
    {
        Quality.Apply("low");
        OpenShop();
        SaveSheet();
        Arrive();
        Rig.Until(() => Counter.Customers.poseCut is { Blink.EyesShut: true });
        Film(5, 0.05);
    }

    void SaveSheet()
    {
        // Poses are filtered by the first id alone, so DrawPair needs the other ids to have shut
        // eyes in those same poses.
        string[] ids = [.. CastArt.Ids], poses = [.. CastArt.Poses.Where(pose => CastArt.EyesShut(ids[0], pose) != null)];
        Save(Texture.Paint(2 * poses.Length * Width, ids.Length * Height, canvas =>
        {
            foreach (var (row, id) in ids.Index())
            {
                foreach (var (column, pose) in poses.Index())
                    DrawPair(canvas, id, pose, 2 * column * Width, row * Height);
            }
        }), "sheet");
    }

    static void DrawPair(SKCanvas canvas, string id, string pose, int x, int y)
    {
        var (part, paint) = CastArt.EyesShut(id, pose)!.Value;
        using var open = SKImage.FromEncodedData(Resources.Load<Texture>(CastArt.PathOf(id, pose))!.EncodePng());
        using var shut = SKImage.FromEncodedData(paint().EncodePng());
        foreach (int side in (int[])[0, 1])
        {
            using var tile = new SKAutoCanvasRestore(canvas);
            canvas.ClipRect(SKRect.Create(x + side * Width, y, Width, Height));
            // Moves the whole picture so that the patch's rectangle lands mid-tile: a patch 108
            // wide at X 100 gives 50 - 100 = -50 across, and the clip hides the rest.
            canvas.Translate(x + side * Width + (Width - part.Width) / 2 - part.X, y + (Height - part.Height) / 2 - part.Y);
            canvas.DrawImage(open, 0, 0, SKSamplingOptions.Default);
            if (side == 1)
                canvas.DrawImage(shut, part.X, part.Y, SKSamplingOptions.Default);
        }
    }
}
