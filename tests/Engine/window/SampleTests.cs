/*
 * Holds the documented sample to its source text, and plays it with made-up taps, reading one
 * pixel of the ball to see red give way to green.
 */
namespace EngineTests;

public class SampleTests
{
    [Fact]
    public void TheSampleInTheDocsIsTheOneThatIsCompiled()
    {
        string root = Path.GetDirectoryName(Resources.ContentFolder)!;
        string sample = File.ReadAllText(Path.Join(root, "tests", "Sample", "Program.cs"));
        // One differing space or line ending between the two files fails this.
        Assert.Contains(sample, File.ReadAllText(Path.Join(root, "docs", "engine.md")));
    }

    [Fact]
    public void ATapOnItsLabelPaintsTheBall() => Rig.Run(240, 420, () =>
    {
        new Node().Add<PaintShop>();
        TouchScreen.Tap(new Vector2(120, 210));
        Rig.Frames(10);
        Assert.True(Rig.Picture().GetPixel(120, 215) is var before && before.R > before.G);

        TouchScreen.Tap(new Vector2(120, 63));
        Rig.Frames(10);
        Assert.True(Rig.Picture().GetPixel(120, 215) is var after && after.G > after.R);
    });
}
