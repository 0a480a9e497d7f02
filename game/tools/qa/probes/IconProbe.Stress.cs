/*
 * Puts the job sheet's pictures through what could lose them: other screens, a pause, a garbage
 * collection, a picture destroyed under the open sheet, every quality tier and a teardown. Stress
 * runs these in a fixed order and looks at the result through Check, which measures the pictures
 * themselves, and SheetShot, which measures what the open sheet's rows show. The teardown comes
 * last because it takes parts out, and later steps would meet a changed bench. SaveStrip lays the
 * pictures that Check gathered on one sheet.
 */
using System.Collections;

namespace Velmora.Tools;

// What could take the pictures away, and the sheet of them all.
public sealed partial class IconProbe
{
    /// <summary>
    /// Cell and Square are in pixels, LongestRemoval is in frames for each part.
    /// </summary>
    const int Cell = 144, Columns = 8, Square = 12, PartsTakenOut = 6, LongestRemoval = 240;

    static readonly Colour LightSquare = new(236 / 255f, 228 / 255f, 214 / 255f), DarkSquare = new(222 / 255f, 212 / 255f, 196 / 255f);
    static readonly Colour EmptyFrame = new(220 / 255f, 30 / 255f, 30 / 255f);

    IEnumerator Stress(string job, Level level)
    {
        yield return SheetShot(job, level, "open");
        flow.shop.Open(null);
        yield return Wait(1.5f);
        flow.shop.Close();
        yield return Wait(0.5f);
        flow.album.Open();
        yield return Wait(1.5f);
        flow.album.Close();
        yield return Wait(0.5f);
        Check(job, level, "after_shop_album");
        yield return SheetShot(job, level, "after_shop_album");

        App.SetFocus(false);
        App.SetPaused(true);
        yield return Wait(0.5f);
        App.SetPaused(false);
        App.SetFocus(true);
        yield return Wait(0.5f);
        yield return SheetShot(job, level, "after_pause");

        // Waiting for the finalizers as well means that whatever nobody holds any more is gone
        // before the check, not some time after it.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        yield return Wait(0.3f);
        Check(job, level, "after_unload");
        yield return LoseOneWhileOpen(job, level);
        foreach (string tier in new[] { "low", "medium", "high" })
        {
            // The first shot shows the pictures made before under the new tier. Only then are they
            // forgotten, so that the strip shows ones made on this tier.
            Quality.Choose(tier);
            yield return Wait(0.8f);
            yield return SheetShot(job, level, "tier_" + tier);
            flow.sheet.ForgetIcons();
            yield return AllMade(level);
            Check(job, level, "made_on_" + tier, strip: true);
        }
        // Otherwise the last tier of the loop would stay for the teardown and the jobs after it.
        Quality.Choose("auto");
        yield return MakeWhileTakingApart(job, level);
    }

    IEnumerator LoseOneWhileOpen(string job, Level level)
    {
        flow.sheet.SetOpen(true);
        yield return Wait(1);
        // Picks a picture that is already made, so that the open sheet loses one it had. The row
        // has a second to get another, or CheckRows fails it.
        if (Pictured(level).Find(flow.sheet.IconMade) is { } part)
            flow.sheet.IconNow(part).Destroy();
        yield return Wait(1);
        CheckRows(job, level, "lost_while_open");
        yield return ShotWhenDrawn($"sheet_job{level.index + 1:00}_{level.data.key}_lost_while_open");
        flow.sheet.SetOpen(false);
        yield return Wait(0.6f);
    }

    IEnumerator MakeWhileTakingApart(string job, Level level)
    {
        flow.sheet.ForgetIcons();
        int taken = 0;
        while (taken < PartsTakenOut && level.parts.Find(level.Queries.PartCanRemove) is { } next)
        {
            taken++;
            var removal = level.Queries.AutoRemove(next);
            // The removal is watched frame by frame, so that pictures can be made in the midst of
            // it. One that takes too long is left, and the next part is tried.
            for (int frame = 0; frame < LongestRemoval && !removal.IsCompleted; frame++)
            {
                // Called for making the picture, not for its result: one missing picture at frames
                // 0, 3, 6 and so on.
                if (frame % 3 == 0 && Pictured(level).Find(part => !flow.sheet.IconMade(part)) is { } missing)
                    flow.sheet.IconNow(missing);
                yield return null;
            }
        }
        yield return AllMade(level);
        Log($"  {taken} parts taken out while the pictures were made again");
        Check(job, level, "remade_mid_teardown", strip: true);
        yield return SheetShot(job, level, "remade_mid_teardown");
    }

    /// <summary>
    /// Running out of frames is no failure here. The Check that follows reports each picture still
    /// missing.
    /// </summary>
    IEnumerator AllMade(Level level)
    {
        for (int frame = 0; frame < AgainFrames && !Pictured(level).TrueForAll(flow.sheet.IconMade); frame++)
            yield return null;
    }

    IEnumerator SheetShot(string job, Level level, string when)
    {
        flow.sheet.SetOpen(true);
        yield return Wait(1);
        // Only logged, since CheckRows fails by itself when there is no list.
        if (!flow.sheet.IsOpen)
            Log($"  [{when}] the sheet stays hidden");
        CheckRows(job, level, when);
        yield return ShotWhenDrawn($"sheet_job{level.index + 1:00}_{level.data.key}_{when}");
        flow.sheet.SetOpen(false);
        yield return Wait(0.6f);
    }

    /// <summary>All pictures on a chequer, the first at the top left; an empty one in a red frame.</summary>
    void SaveStrip(string name, List<(Texture picture, bool isEmpty)> pictures)
    {
        // Rounds up: 17 pictures need (17 + 7) / 8 = 3 rows.
        int rows = (pictures.Count + Columns - 1) / Columns;
        var strip = new Texture(Columns * Cell, rows * Cell);
        for (int y = 0; y < strip.Height; y++)
        {
            for (int x = 0; x < strip.Width; x++)
            {
                var square = (x / Square + y / Square) % 2 == 0 ? LightSquare : DarkSquare;
                // Rows of pixels count from the bottom, rows of pictures from the top: with 3
                // rows, y = 0 belongs to pictures 16 to 23 and y = 431 to 0 to 7. Places after the
                // last picture show the bare chequer.
                int at = (rows - 1 - y / Cell) * Columns + x / Cell;
                strip.SetPixel(x, y, at < pictures.Count ? Over(pictures[at].picture, x % Cell, y % Cell, square) : square);
            }
        }
        // Has to follow the loop above, which writes every pixel and would paint over the frames.
        foreach (var (at, (_, isEmpty)) in pictures.Index())
        {
            if (isEmpty)
                Frame(strip, at % Columns * Cell, (rows - 1 - at / Columns) * Cell);
        }
        SavePicture(strip, name);
        strip.Destroy();
    }

    static Colour Over(Texture picture, int x, int y, Colour below)
    {
        var colour = picture.GetPixel(x, y);
        // Blends in linear light. A premultiplied colour already holds its alpha, and scaling it
        // again would darken soft edges. At alpha 0.25 the square below adds 0.75 of its light.
        var light = picture.Premultiplied ? colour.Linear : colour.Linear.Scaled(colour.A);
        return (light + below.Linear.Scaled(1 - colour.A)).WithAlpha(1).Srgb;
    }

    /// <summary>
    /// One pixel wide and inside the cell, so the neighbours stay untouched.
    /// </summary>
    static void Frame(Texture strip, int left, int bottom)
    {
        for (int i = 0; i < Cell; i++)
        {
            strip.SetPixel(left + i, bottom, EmptyFrame);
            strip.SetPixel(left + i, bottom + Cell - 1, EmptyFrame);
            strip.SetPixel(left, bottom + i, EmptyFrame);
            strip.SetPixel(left + Cell - 1, bottom + i, EmptyFrame);
        }
    }
}
