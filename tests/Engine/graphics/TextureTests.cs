/*
 * Follows pixels through a texture: decoded from files, painted by Skia, written in part,
 * uploaded, drawn into, halved and read back. Rows count from the bottom, so a picture's top is
 * its last row. Several tests draw before they change or read a texture, because what matters is
 * that the pixels in memory and those on the card still agree afterwards.
 */
using SkiaSharp;

namespace EngineTests;

public class TextureTests
{
    [Fact]
    public void APngComesBackBitForBitEvenWhereItIsClear()
    {
        var texture = new Texture(7, 5);
        new Random(1).NextBytes(texture.Edit());
        // The first pixel becomes fully clear but keeps its random colour, which would be lost if
        // colours were multiplied by alpha on the way.
        texture.Edit()[3] = 0;
        Assert.Equal(texture.Pixels.ToArray(), Texture.TryDecode(texture.EncodePng())!.Pixels.ToArray());
    }

    [Fact]
    public void TheTopOfAFileOrPaintingIsTheLastRow()
    {
        using var bitmap = new SKBitmap(16, 32);
        bitmap.Erase(SKColors.Blue);
        // Skia counts rows from the top, so the upper half is red.
        bitmap.Erase(SKColors.Red, new SKRectI(0, 0, 16, 16));
        var fromFile = Texture.TryDecode(bitmap.Encode(SKEncodedImageFormat.Png, 100).ToArray())!;

        // The tolerance is for the JPEG, which doesn't keep colours exactly.
        foreach (var texture in new[] { fromFile, Texture.FromPainting(bitmap), Texture.TryDecode(fromFile.EncodeJpeg())! })
        {
            Rig.ExpectPixel(texture, 8, 31, new Colour(1, 0, 0), tolerance: 6);
            Rig.ExpectPixel(texture, 8, 0, new Colour(0, 0, 1), tolerance: 6);
        }
    }

    [Fact]
    public void ABrokenPictureGivesOneLineAndAStandIn() => Rig.Run(() =>
    {
        var noise = new Texture(64, 64);
        new Random(1).NextBytes(noise.Edit());
        // Nothing, rubbish, and a PNG cut short: 16,384 random bytes hardly shrink, so 4,000 are
        // far from its end.
        byte[][] files = [[], [1, 2, 3], noise.EncodePng()[..4000]];
        foreach (var (i, file) in files.Index())
        {
            Assert.Null(Texture.TryDecode(file));
            Assert.Equal(2, Texture.Decode(file, $"broken{i}").Width);
            Assert.Equal(1, Rig.CountLogged($"broken{i}"));
        }
    });

    /// <summary>Runs for the rules alone ask for the same pictures in each, and hardly ever for a pixel.</summary>
    [Fact]
    public void APictureThatWasMadeBeforeIsMadeAgainForWhoReadsIt()
    {
        // Counts how often the painter really runs, across all three runs.
        int painted = 0;
        Resources.AddPainter("test/later", () => Sprite.Paint(10, 4, kept: new Border(2), painter: canvas =>
        {
            painted++;
            canvas.Clear(SKColors.Red);
        }));
        var noise = new Texture(7, 5);
        new Random(1).NextBytes(noise.Edit());
        byte[] file = noise.EncodePng();
        var looks = new List<object>();

        for (int run = 1; run <= 3; run++)
        {
            // The first two runs are unseen, the third is not.
            Rig.Run(new NoWindow { Unseen = run < 3 }, () =>
            {
                var (sprite, decoded) = (Resources.Load<Sprite>("test/later")!, Texture.TryDecode(file)!);
                looks.Add((sprite.Size, sprite.Border, sprite.Density, sprite.Texture.Name, sprite.Texture.Wrap, sprite.Texture.Filter));
                // Loading paints in the first run, doesn't in the second, where the picture is
                // known already, and does again in the third. The counts are 1, 1 and 3.
                Assert.Equal(run == 2 ? 1 : run, painted);
                Rig.ExpectPixel(sprite.Texture, 8, 3, new Colour(1, 0, 0));
                // Reading a pixel has made up for the painting left out in the second run, so the
                // count is now 2 there.
                Assert.Equal(run, painted);
                Assert.True(noise.Pixels.SequenceEqual(decoded.Pixels));
                // Changes this run's pixels alone: the next run decodes the same file and must
                // find the noise as it was.
                decoded.Edit()[0]++;
                Assert.False(noise.Pixels.SequenceEqual(decoded.Pixels));
            });
        }
        // The looks are tuples and compare by value, so one is left if a picture not yet painted
        // gives the same answers as a painted one.
        Assert.Single(looks.Distinct());
    }

    [Theory]
    [InlineData(0x4D000000, 0xFBF3E1, 2)]
    [InlineData(0x603A2210, 0x2B547C, 10)]
    [InlineData(0x40FFFFFF, 0x8C7B5C, 8)]
    [InlineData(0xCCF0C46E, 0xFBF3E1, 12)]
    public void ASeeThroughPaintingLooksAsItDidToThePainter(uint paint, int ground, int tolerance) => Rig.Run(4, 4, () =>
    {
        var colour = new SKColor(paint);
        var veil = new Material(Shader.SpriteName) { Texture = Texture.Paint(1, 1, canvas => canvas.DrawColor(colour)) };
        Display.AddOverlay(0, _ =>
        {
            Gpu.Clear(Colour.Hex(ground));
            Gpu.Draw(Primitives.Quad, veil, Matrix4x4.CreateScale(10));
        });
        // Mixes the stored values as they are, not as linear light. Black with alpha 0x4D, which
        // is 77 / 255 or 0.3, turns a red of 251 into about 175.
        var painted = Colour.Lerp(Colour.Hex(ground), Colour.FromBytes(colour.Red, colour.Green, colour.Blue), colour.Alpha / 255f);
        Rig.ExpectPixel(Rig.Picture(), 1, 1, painted, tolerance);
    });

    [Theory]
    [InlineData(TextureFormat.Rgba8), InlineData(TextureFormat.R8), InlineData(TextureFormat.Rg8), InlineData(TextureFormat.RHalf)]
    [InlineData(TextureFormat.RgbaHalf), InlineData(TextureFormat.RFloat), InlineData(TextureFormat.RgbaFloat)]
    public void RectanglesWrittenAfterTheFirstDrawReachTheCard(TextureFormat format) => Rig.Run(() =>
    {
        // Seven pixels of R8 make a row of 7 bytes, which is not the multiple of four that OpenGL
        // expects unless told otherwise.
        var texture = new Texture(7, 5, format) { Filter = TextureFilter.Point };
        var target = new RenderTarget(7, 5, format, depth: false);
        texture.SetPixel(0, 0, new Colour(0.5f, 1, 0.25f));
        Gpu.SetTarget(target);
        // This first draw brings the texture to the card, so that the changes below have to follow
        // it there.
        Gpu.Copy(texture);

        texture.SetPixel(2, 1, new Colour(1, 0.5f, 0));
        // Copies the first pixel to another place, apart from the one just set.
        texture.Write(4, 3, 1, 1, texture.Pixels[..texture.BytesPerPixel]);
        Gpu.Copy(texture);
        Assert.Equal(texture.Pixels.ToArray(), target.Read().Pixels.ToArray());
        Assert.Equal(texture.GetPixel(0, 0), texture.GetPixel(4, 3));
    });

    /// <summary>
    /// An array is asked for layer 2 by its number, a volume by depth from 0 to 1, where the middle
    /// of the third layer is 2.5 / 3.
    /// </summary>
    [Theory]
    [InlineData(TextureShape.Array, "sampler2DArray", "2"), InlineData(TextureShape.Volume, "sampler3D", "2.5 / 3")]
    public void LayersCanBeWrittenAndDrawnInto(TextureShape shape, string sampler, string third) => Rig.Run(4, 4, () =>
    {
        var material = new Material(Shader.FromText("layers", $$"""
            #include "include/viewport.glsl"
            uniform {{sampler}} _Layers;
            #ifdef FRAGMENT
            void main() { oColour = texture(_Layers, vec3(vUv, {{third}})); }
            #endif
            """));
        Display.AddOverlay(0, _ => Gpu.Fill(material));

        var written = new Texture(shape, 4, 4, 3, TextureFormat.Srgb);
        material.Set("_Layers", written);
        Rig.ExpectPixel(Rig.Picture(), 1, 2, Colour.Black);
        written.SetPixel(1, 2, Colour.Hex(0x3080C0), layer: 2);
        Rig.ExpectPixel(Rig.Picture(), 1, 2, Colour.Hex(0x3080C0));

        var drawn = new RenderTarget(shape, 4, 4, 3, TextureFormat.Srgb);
        // Layer 2 is not drawn last, so a target that ignores the layer would end with a red of
        // 0.25 instead of 0.5.
        foreach (int layer in new[] { 2, 0, 1 })
        {
            Gpu.SetTarget(drawn, layer);
            Gpu.Clear(new Colour(layer / 4f, 0, 1));
        }
        material.Set("_Layers", drawn);
        Rig.ExpectPixel(Rig.Picture(), 1, 2, new Colour(0.5f, 0, 1));
    });

    [Fact]
    public void DroppedPixelsComeBackWhenTheyAreRead() => Rig.Run(2, 2, () =>
    {
        var texture = new Texture(3, 3, mips: true) { DropsPixels = true };
        texture.SetPixel(1, 2, Colour.Hex(0x3080C0));
        Display.AddOverlay(0, _ => Gpu.Copy(texture));
        // The pixels are dropped no sooner than they are on the card, which takes a draw.
        Rig.Picture();
        Rig.ExpectPixel(texture, 1, 2, Colour.Hex(0x3080C0), tolerance: 0);
    });

    [Fact]
    public void AHalvedPictureLooksAsTheCardsMipDoes() => Rig.Run(2, 2, () =>
    {
        var texture = new Texture(4, 5, mips: true) { DropsPixels = true, Anisotropy = 4 };
        // In each row the columns are white, dark, blue and blue, so one half mixes two colours
        // and the other stays plain.
        for (int i = 0; i < 20; i++)
            texture.SetPixel(i % 4, i / 4, i % 4 < 2 ? Colour.Hex(i % 2 == 0 ? 0xFFFFFF : 0x204060) : Colour.Hex(0x3080C0));
        var half = texture.Halved();
        // The odd height of 5 is rounded down to 2, as for a mip.
        Assert.Equal((2, 2, true, true, 4), (half.Width, half.Height, half.HasMips, half.DropsPixels, half.Anisotropy));
        // The mean is taken in linear light: the reds 255 and 32 give about 189, where their plain
        // mean would be 144.
        var light = Colour.Lerp(Colour.White.Linear, Colour.Hex(0x204060).Linear, 0.5f);
        Rig.ExpectPixel(half, 0, 1, new Colour(Colour.ToSrgb(light.R), Colour.ToSrgb(light.G), Colour.ToSrgb(light.B)), tolerance: 1);
        Rig.ExpectPixel(half, 1, 0, Colour.Hex(0x3080C0), tolerance: 1);
    });

    [Fact]
    public void NoDrawMeetsLeftoversOrItsOwnTarget() => Rig.Run(() =>
    {
        var target = new RenderTarget(2, 2);
        Gpu.SetTarget(target);
        // Nothing was ever drawn into this depth target, and it must read as 1 and not as whatever
        // its memory held.
        Gpu.Copy(new RenderTarget(2, 2, TextureFormat.Depth));
        Assert.Equal(1, target.Read().GetPixel(0, 0).R);

        Gpu.Clear(Colour.Black);
        // A target can't be read while it is drawn into, so white takes its place; the black
        // before it shows that this draw did it.
        Gpu.Copy(target);
        Rig.ExpectPixel(target.Read(), 0, 0, Colour.White);
    });
}
