/*
 * Draws the program's icon anew and compares it with the shipped one at four sizes, decoding both
 * to the same pixel format.
 */
using SkiaSharp;

namespace WorkshopTests;

public class ProgramIconTests
{
    [Theory]
    [InlineData(16)]
    [InlineData(32)]
    [InlineData(128)]
    [InlineData(256)]
    public void TheShippedIconIsTheOneThatIsDrawnHere(int size)
    {
        string drawn = Path.Join(Directory.CreateTempSubdirectory("velmora-icon-").FullName, "icon.ico");
        ProgramIcon.Make(drawn);
        byte[] here = Pixels(drawn, size), shipped = Pixels(Path.Join(Folders.Shipped.Made, "icon.ico"), size);
        // The mean difference per channel byte: at 16 pixels there are 1024 bytes, so their
        // differences must add up to less than 512.
        double difference = here.Zip(shipped, (a, b) => Math.Abs(a - b)).Average();
        Assert.True(difference < 0.5, $"Run `workshop/make icon`: at {size} pixels the picture is off by {difference:0.0} of 255.");
        // Two blank pictures would agree too.
        Assert.Contains(here, value => value > 0);
    }

    static byte[] Pixels(string file, int size)
    {
        using var icon = SKCodec.Create(file);
        var info = new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        Assert.Equal(SKCodecResult.Success, icon.GetPixels(info, out byte[] pixels));
        return pixels;
    }
}
