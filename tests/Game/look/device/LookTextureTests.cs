/*
 * Pins down the generated textures: checksums hold the wear, paint and grain bytes, edge cases
 * hold the seeding, rounding and noise helpers under them, and the damage pictures are checked for
 * content and clear borders. Tests that touch live textures run inside Rig.Run, while the plain
 * number tests don't need it.
 */
using System.Security.Cryptography;
using Testing;

namespace GameTests;

public sealed class LookTextureTests
{
    /// <summary>The sums come from a second implementation of the formulas, in another language.</summary>
    [Fact]
    public void TheTexturesAreTheSameBytesEverywhere()
    {
        Assert.Equal("F1F341C02B60076D", Sum(LookTextures.WearBytes()));
        Assert.Equal("87C4667CFE27643E", Sum(LookTextures.PaintBytes()));
        Assert.Equal("1DEBAB19441AABD8", Sum(Array.ConvertAll(LookTextures.MicroGrey(), grey => (byte)grey)));

        // Keeps the first 16 hex digits, which are the first 8 bytes of the hash.
        static string Sum(byte[] bytes) => Convert.ToHexString(SHA256.HashData(bytes))[..16];
    }

    [Fact]
    public void SeedsAndRoundingHoldAtTheirEdges()
    {
        // An xorshift state of zero would stay zero for good, so seed 0 has to act as seed 1.
        Assert.Equal(new XorShift(1).Next(), new XorShift(0).Next());
        Assert.Equal(new XorShift(1).Next(), LookTextures.KitRng(double.PositiveInfinity)());
        Assert.Equal(new XorShift(1640531535).Next(), LookTextures.KitRng(-1)());
        // -0.5 must land in cell 0, where flooring would give -1.
        Assert.Equal(LookTextures.Hash(0, 0, 0), LookTextures.Hash(-0.5, 0, 0));
        // Halves go up, towards positive infinity: .NET's default rounding would turn 2.5 into 2.
        Assert.Equal((-2, 3), (LookTextures.JsRound(-2.5), LookTextures.JsRound(2.5)));
        // Both coordinates differ by exactly 1, the length after which the noise repeats.
        Assert.Equal(LookTextures.VNoise(0.75, 0.25, 6, 1), LookTextures.VNoise(-0.25, 1.25, 6, 1));
    }

    [Fact]
    public void TheGrainRepeatsUpsideDownAndADestroyedTextureComesBack() => Rig.Run(() =>
    {
        // Pixel (261, 131) wraps to (5, 3), and row 3 of the texture is row 127 - 3 = 124 of the
        // bytes.
        Assert.Equal(LookTextures.MicroGrey()[(127 - 3) * 128 + 5], LookTextures.Micro.GetPixel(256 + 5, 128 + 3).G * 255, 0.01f);
        LookTextures.White.Destroy();
        Assert.True(LookTextures.White.Alive);
    });

    [Fact]
    public void EveryKindOfDamageHasAPictureThatEndsInsideItsSquare() => Rig.Run(() =>
    {
        foreach (string kind in DamageTex.Kinds)
        {
            var map = Damage.Tex(kind + "_map")!;
            // The pixels are four bytes each, with alpha last.
            byte[] alphas = [.. map.Pixels.ToArray().Where((_, i) => i % 4 == 3)];
            int side = map.Width;
            Assert.True(alphas.Count(alpha => alpha > 100) > alphas.Length / 200, kind + " shows too little");
            // Sums the alphas of the top, bottom, left and right edges at step i; bytes can't
            // cancel out, so 0 means that all four are clear.
            Assert.All(Enumerable.Range(0, side), i =>
                Assert.Equal(0, alphas[i] + alphas[^(i + 1)] + alphas[i * side] + alphas[i * side + side - 1]));
            Assert.Equal(TextureFormat.Rgba8, Damage.Tex(kind + "_bump")!.Format);
            Assert.Equal(kind == "burn", Damage.Tex(kind + "_ember") != null);
        }
    });

    [Fact]
    public void GlassAndScreenFaultsAreDrawnTheSameEachTime() => Rig.Run(() =>
    {
        GlassCrack.Make(out var glass, out var grooves);
        LcdFade.Make(out var screen, out _);
        // A fresh drawing must equal the one handed out by name, so it can't hang on an unseeded
        // generator.
        Assert.True(glass.Pixels.SequenceEqual(Damage.Tex("glass_map")!.Pixels));
        Assert.True(screen.Pixels.SequenceEqual(Damage.Tex("glitch_map")!.Pixels));
        Assert.Equal(Colour.FromBytes(128, 128, 128), grooves.GetPixel(3, 3));
        Assert.Equal(237 / 255f, screen.GetPixel(40, 256).A);
        Assert.Equal(242, GlassCrack.Room(0, new Vector2(256)));
    });
}
