using Xunit.Abstractions;

namespace GameTests;

/// <summary>Paint stays where the brush is, though a side's picture has the far end of the device beside it.</summary>
public class BleedTests(ITestOutputHelper output)
{
    const int Pink = 6, Purple = 4;

    [Theory]
    [InlineData(7, "tail")]
    [InlineData(1, "handset")]
    public void ASecondColourStaysOnThePartThatIsBrushed(int job, string brushed) => Rig.Run(1280, 800, () =>
    {
        var level = StyleBench.Open(job);
        output.WriteLine(string.Join(", ", level.parts.Select(p => p.Id)));
        var (coat, part) = (level.Styling.stylePart!.style.coat!, level.byId[brushed]);
        level.Dip(Pink).Release();
        coat.FillRest();
        Rig.Seconds(0.5);
        level.BrushOnly(part, Purple);
        // Read from the picture itself, which is what shows.
        coat.Recall(coat.PicturePng()(), Purple, finished: false);
        var box = Level.WorldBounds(part);
        float size = WorldFx.BoundsOf(level.device).Size.Largest;
        var places = coat.DryOn(_ => true, paint => paint == Purple);
        var far = places.Select(at => Vector3.Distance(at, Vector3.Clamp(at, box.Min, box.Max)) / size).Order().ToList();
        output.WriteLine($"{places.Count} of {coat.SampleCount}, {far.Count(way => way > 0)} outside: "
            + string.Join(" ", far.Where(way => way > 0).Select(way => $"{way:0.00}")));
        Assert.InRange(far[^1], 0, 0.15f);
    });
}
