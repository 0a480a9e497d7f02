/*
 * Gives the faces round a dirty one their share of dirt in two separate ways: LightSpots thins the
 * light coat already there to spots, and Spread lays faint stains in the dirty face's colour. Both
 * take their sources from EdgeSetup and their distances from EdgeD2, then write straight into the
 * layer's texels. ReadLightTex must run before LightSpots, which otherwise finds no texture and
 * uses noise grain. When Blends holds, a texel belongs to the dirty side by degrees, after its
 * normal; otherwise its cell decides.
 */
namespace Velmora.Look;

/// <summary>What the faces round a dirty one get, by their distance from it on the part: light spots, and spreading stains.</summary>
sealed class EdgeStains(Dirt dirt)
{
    const int LargestLightTex = 512;

    /// <summary>
    /// Stays null without a name or when loading fails; SpotAt then adds a grain of its own.
    /// </summary>
    Texture? lightTex;

    public bool SpreadWanted => dirt is { spread: > 0.001f, atlas: true, sides.Length: > 0, HasPickedFace: true };

    bool Blends => SixSidedPainting.Suits(dirt);

    /// <summary>On the main thread.</summary>
    public void ReadLightTex()
    {
        if (!dirt.lightRest || string.IsNullOrEmpty(dirt.lightTexName))
            return;
        if (DirtTex.Load(dirt.MainLook, dirt.lightTexName) is not { } found)
        {
            dirt.Warn($"no texture \"{dirt.lightTexName}\" in the {DirtTex.Key(dirt.MainLook)} library for the light marks: "
                + "their noise grain instead");
            return;
        }
        bool fits = found.Width <= LargestLightTex && found.Height <= LargestLightTex;
        // When found fits, it is copied, so that setting the wrap leaves it as loaded. Each side
        // is capped by itself: 1024 by 256 becomes 512 by 256.
        lightTex = fits ? new Texture(found.Width, found.Height, found.Format) : found.Resized(Side(found.Width), Side(found.Height));
        if (fits)
            lightTex.Write(found.Pixels);
        lightTex.Wrap = TextureWrap.Repeat;

        static int Side(int side) => Math.Min(side, LargestLightTex);
    }

    /// <summary>Keeps the light coat of the rim cells only as spots, in a band round the dirty face or all over.</summary>
    public void LightSpots(int[] rims)
    {
        if (!dirt.lightRest || rims.Length == 0 || EdgeSetup() is not var (sources, _, size))
            return;
        var positions = dirt.Positions!;
        // From 0.04 to 0.6 of the part's longest side; a lightWidth of 0.5 gives 0.32.
        float band = size * (Maths.Clamp01(dirt.lightWidth) * 0.56f + 0.04f);
        float[]? squares = dirt.lightWidth >= 0.999f ? null : EdgeD2(sources, band);
        uint seed = (uint)(dirt.rand() * 1_000_000);
        int kept = 0, bare = 0;
        var texels = dirt.Texels;
        for (int texel = 0; texel < texels.Length; texel++)
        {
            if (texels[texel].W <= 0 || OnRim(texel) is not (> 0 and var onRim))
                continue;
            var coat = texels[texel];
            var place = positions.posMap[texel];
            float near = positions.IsPlaced(texel) ? 1 : 0;
            // For noise from 0 to 1 the border wavers between 0.55 and 1.15 of the band. A texel
            // without a source near holds the largest float, which drives this far below zero.
            if (squares != null)
                near -= MathF.Sqrt(squares[texel]) / (band * (0.6f * PlaceNoise.Noise3(place * 0.8f / band, seed ^ 0x51ED270B) + 0.55f));
            float share = near > 0 ? MathF.Sqrt(near) * SpotAt(place / (size * (dirt.lightSoft ? 0.072f : 0.045f)), seed) : 0;
            if (lightTex != null && share > 0)
            {
                var colour = LightTexAt(place / MathF.Max(size * 0.5f * Maths.Clamp(dirt.lightTexScale, 0.05f, 20), 0.00001f),
                    positions.Way3(texel));
                // The coat's alpha moves into share, because the sampled colour is made opaque;
                // scaling by share below premultiplies it.
                share *= colour.W * texels[texel].W;
                texels[texel] = colour with { W = 1 };
            }
            // Where faces blend, a texel with onRim 0.3 keeps 0.7 of its old coat.
            texels[texel] = Vector4.Lerp(coat, texels[texel] * share, onRim);
            (share > 0.02f ? ref kept : ref bare)++;
        }
        // When blending, Beside gives 0 for unplaced texels, so the loop has passed the padding
        // by.
        if (Blends)
            dirt.Coat.Dust.Gutter3D([new Rect(0, 0, dirt.S, dirt.S)]);
        dirt.layer.TouchAll();
        string where = squares == null ? "over them all" : $"round the dirty face's edges (band {band:0.###})";
        dirt.Say($"the light coat on cells {string.Join(',', rims)} kept as spots {where} on {kept} texels, {bare} bare"
            + $"{(lightTex != null ? $", texture {dirt.lightTexName}" : "")}{(dirt.lightSoft ? ", soft" : "")}");

        float OnRim(int texel) => Blends ? Beside(texel) : rims.Contains(dirt.Cells.CellOfTexel(texel)) ? 1 : 0;
    }

    /// <summary>Faint stains in the dirty face's mean colour, a short way from its edges.</summary>
    public void Spread()
    {
        if (!SpreadWanted || EdgeSetup() is not var (sources, mean, size))
            return;
        float reach = size * (Maths.Clamp01(dirt.spreadWidth) * 0.065f + 0.015f), amount = mean.W * Maths.Clamp01(dirt.spread) * 0.3f;
        float[] squares = EdgeD2(sources, reach);
        uint seed = (uint)(dirt.rand() * 1_000_000);
        int stained = 0;
        foreach (int texel in dirt.Positions!.Placed.Where(texel => squares[texel] < float.MaxValue))
        {
            var place = dirt.Positions.posMap[texel] / reach;
            float near = 1 - MathF.Sqrt(squares[texel]) / (reach * (0.7f * PlaceNoise.Noise3(place * 0.9f, seed) + 0.4f));
            float cover = (0.45f * PlaceNoise.Noise3(place * 6, seed ^ 0x85EBCA6B) + 0.55f) * amount * near * near * Beside(texel)
                * TexelMath.Smooth(0.52f, 0.8f, PlaceNoise.Noise3(place * 2.4f, seed ^ 0x9E3779B9));
            // The square in cover hides a negative near, so near needs its own test.
            if (near <= 0 || cover < 0.004f)
                continue;
            // Lay takes a plain colour, so the mean is divided by its alpha, which EdgeSetup's
            // limits keep above zero.
            TexelMath.Lay(ref dirt.Texels[texel], mean.AsVector3() / mean.W, cover);
            stained++;
        }
        dirt.layer.TouchAll();
        dirt.Say($"dust stains spread from the picked faces' edges on {stained} texels (reach {reach:0.###}, strength {dirt.spread:0.##})");
    }

    // How far a texel belongs to the faces round the dirty ones.
    float Beside(int texel)
    {
        int[] sides = dirt.sides!;
        if (Blends)
            return dirt.Positions!.IsPlaced(texel) ? 1 - SixSidedPainting.HeldBy(sides, dirt.Positions.Way3(texel)) : 0;
        // The partner cell, 4 for 5 and 5 for 4, gets nothing either.
        int cell = dirt.Cells.CellOfTexel(texel);
        return sides.Contains(cell) || sides.Contains(cell ^ 1) ? 0 : 1;
    }

    float SpotAt(Vector3 place, uint seed)
    {
        // The noise a spot needs: 0.8 at amount 0, down to 0.5 at amount 1. The weights of the
        // mixed noises below add up to 1, so that their sum stays on the same scale.
        float from = 0.8f - 0.3f * Maths.Clamp01(dirt.lightAmount);
        if (dirt.lightSoft)
        {
            float depth = lightTex != null ? 0.6f : (0.25f * Noise(3.1f, 0x27D4EB2F) + 0.75f) * 0.55f;
            return depth * TexelMath.Smooth(from + 0.02f, from + 0.24f, 0.68f * Noise(1, 0) + 0.32f * Noise(2.3f, 0x165667B1));
        }
        float grain = lightTex != null ? 0.85f : (0.55f * Noise(7.3f, 0x27D4EB2F) + 0.45f) * 0.75f;
        float spots =
            TexelMath.Smooth(from, from + 0.1f, 0.6f * Noise(1, 0) + 0.28f * Noise(2.3f, 0x165667B1) + 0.12f * Noise(5.7f, 0xD3A2646C));
        // Small dots that ignore the grain. With noise up to 1 they need a from below 0.67, which
        // means an amount above about 0.43.
        return MathF.Max(grain * spots, 0.45f * TexelMath.Smooth(from + 0.33f, from + 0.4f, Noise(4.1f, 0x9E3779B9)));

        float Noise(float scale, uint salt) => PlaceNoise.Noise3(place * scale, seed ^ salt);
    }

    // From three sides, each as far as the surface faces it.
    Vector4 LightTexAt(Vector3 place, Vector3 normal)
    {
        // The fourth power drops the sign and favours the closest axis: 0.9 against 0.44 gives it
        // about 95 percent. Without a normal all three weigh the same, so the sum is not zero.
        var weights = normal == default ? Vector3.One : normal * normal * normal * normal;
        var sum = lightTex!.Sample(new Vector2(place.Z, place.Y)).Rgba * weights.X
            + lightTex.Sample(place.XZ).Rgba * weights.Y + lightTex.Sample(place.XY).Rgba * weights.Z;
        return sum / MathF.Max(Vector3.Sum(weights), 0.000001f);
    }

    // The places of the dirty face's strong texels, their mean (premultiplied), and the part's longest side.
    (List<Vector3> Sources, Vector4 Mean, float Size)? EdgeSetup()
    {
        if (dirt is not { Positions: { } positions, sides: { } sides })
            return null;
        int[] onSides = Array.FindAll(positions.Placed, texel => sides.Contains(dirt.Cells.CellOfTexel(texel)));
        float strongest = onSides.Select(texel => dirt.Texels[texel].W).DefaultIfEmpty(0).Max();
        if (strongest <= 0.01f || positions.Box.Size.Largest <= 0.000001f)
            return null;
        // Measured against the strongest, so faint dirt has sources too: at 0.5 the limit is 0.15.
        // The strongest texel itself passes, so the list has at least one.
        int[] strong = Array.FindAll(onSides, texel => dirt.Texels[texel].W >= 0.3f * strongest);
        var mean = strong.Aggregate(Vector4.Zero, (sum, texel) => sum + dirt.Texels[texel] / strong.Length);
        return ([.. strong.Select(texel => positions.posMap[texel])], mean, positions.Box.Size.Largest);
    }

    // For the texels of the faces round the dirty one, the squared distance to the nearest source; else the largest float.
    float[] EdgeD2(List<Vector3> sources, float reach)
    {
        var positions = dirt.Positions!;
        int[] sides = dirt.sides!;
        var voxels = new VoxelFlood(positions.Box, sources, reach / 4, 4_000_000, 1.5f);
        // Counted from the edge the voxels really have; an edge of reach / 4 makes 5 rounds.
        voxels.Flood(rounds: TexelMath.Ceiling(reach / voxels.Edge) + 1);
        float[] squares = new float[positions.Count];
        Array.Fill(squares, float.MaxValue);
        foreach (int texel in positions.Placed)
        {
            if (Beside(texel) <= 0 || DirtCells.Facing(positions.Way3(texel), sides) < -0.3f)
                continue;
            // On squares, 1.6 is about 1.26 times reach, which is beyond the farthest ragged
            // border of both callers, 1.15 and 1.1.
            if (voxels.NearestSq(positions.posMap[texel]) is var square && square < 1.6f * reach * reach)
                squares[texel] = square;
        }
        return squares;
    }
}
