/*
 * Probes a grid of 30 by 30 places on the part that a job wants stickers on, and limits the share
 * of usable places that refuse one.
 */
namespace GameTests;

public class StickerRoomTests
{
    /// <summary>Glass aside, as the job shows its part, at the size that it begins with and half as much again.</summary>
    [Theory]
    [InlineData(5)]
    [InlineData(11)]
    [InlineData(15)]
    [InlineData(21)]
    [InlineData(27)]
    [InlineData(30)]
    public void OfThePartThatWasAskedForAtMostATenthRefusesASticker(int job) => Rig.Run(() =>
    {
        const int Across = 30;
        var level = StyleBench.Open(job - 1);
        var (sticking, part) = (level.Styling.Sticking, level.Styling.stylePart!);
        // Samples the middles of the cells: the first is at 0.5 * 2 / 30 - 1 = -0.967, the last at
        // 0.967.
        var places = Enumerable.Range(0, Across * Across)
            .Select(i => level.OnStylePart((i % Across + 0.5f) * 2 / Across - 1, (i / Across + 0.5f) * 2 / Across - 1))
            .Where(at => sticking.ShowsAt(part, at) && !Sticking.NoStickerOn(part, sticking.DevicePick(at.X, at.Y)!.Value)).ToList();
        // Too few places would let the share below pass without proving much.
        Assert.InRange(places.Count, 150, Across * Across);
        foreach (float scale in (float[])[1, 1.5f])
        {
            sticking.stickerScale = scale * sticking.JobScale;
            // The probe takes the finger's place, so the offset is subtracted to make the sticker
            // land on the sampled point.
            int refused = places.Count(at => !sticking.StickerProbe(at.X, at.Y - Sticking.StickerOffset.Y).placeable);
            Assert.True(10 * refused <= places.Count, $"{refused} of {places.Count} at {scale}");
        }
    });
}
