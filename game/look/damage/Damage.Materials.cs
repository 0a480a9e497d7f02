/*
 * Builds the materials of marks and keeps the textures they use. Build calls DressDecal for a
 * decal, which makes the main material and hangs further layers that draw the same mesh under the
 * mark; other entries get SolidMaterial. Tex notes each name in asked, which Add empties before it
 * marks, so that ForgetUnasked can then destroy the textures that the new marks did not ask for.
 * Materials are freed through made, but textures live on in tex and halo until ForgetUnasked or
 * ForgetTextures.
 */
namespace Velmora.Look;

// How a mark looks: its materials, and the layers that deepen it.
public static partial class Damage
{
    const int DecalQueue = 3002, HaloSize = 256;

    /// <summary>
    /// By name. A value may be null or already destroyed, and Tex then makes or loads it again.
    /// </summary>
    static readonly Dictionary<string, Texture?> tex = [];

    /// <summary>The textures that the marks now on the bench have asked for.</summary>
    static readonly HashSet<string> asked = [];

    static Texture? halo;

    /// <summary>A kind's own texture: its name with "_map", "_bump" or "_ember".</summary>
    public static Texture? Tex(string name)
    {
        // Noted before the cache is tried; otherwise ForgetUnasked would destroy a cached texture
        // that a new mark uses.
        asked.Add(name);
        if (tex.GetValueOrDefault(name) is { Alive: true } known)
            return known;
        if (name is "glass_map" or "glass_bump")
        {
            GlassCrack.Make(out var map, out var bump);
            (tex["glass_map"], tex["glass_bump"]) = (map, bump);
        }
        else if (name is "glitch_map" or "glitch_bump")
        {
            LcdFade.Make(out var map, out var bump);
            (tex["glitch_map"], tex["glitch_bump"]) = (map, bump);
        }
        else
        {
            tex[name] = Resources.Load<Texture>("Damage/" + name);
        }
        return tex[name];
    }

    /// <param name="lk">A picture of the library, in place of the kind's own.</param>
    public static Material DecalMaterial(string kind, float rough, float bump, bool ember, float emissive, Look? lk)
    {
        // A library picture without embers gives none at all: the kind's own would not fit its
        // shapes. The same holds for the heights below.
        var embers = !ember ? null : lk != null ? lk.ember : Tex(kind + DamageTex.EmberSuffix);
        var material = Plain($"{Prefix} {kind}", Colour.White, rough, 0);
        // A kind that has no picture would be a white square.
        material.Set(LookIds.BaseMap, lk?.map ?? Tex(kind + "_map") ?? Tex("burn_map"));
        if (bump != 0 && (lk != null ? lk.bump : Tex(kind + DamageTex.BumpSuffix)) is { } heights)
        {
            material.Set(LookIds.BumpHeightMap, heights);
            material.Set(LookIds.BumpHeightScale, bump);
        }
        // Without embers the black emission map from Plain stays, and the mark doesn't glow.
        if (embers != null)
        {
            material.Set(LookIds.EmissionMap, embers);
            material.Set(LookIds.EmissionColor, new Colour(emissive, emissive, emissive));
        }
        DeviceLook.MakeSeeThrough(material, Blend.Alpha);
        material.SetPass("ShadowCaster", false);
        // What is swollen has round edges. Seen edge-on, they would come through its cover.
        material.DepthOffset = (kind == "bulge" ? -0.25f : -4, -4);
        material.Queue = DecalQueue;
        return material;
    }

    public static Material SolidMaterial(Solid? so)
    {
        var material = Plain(Prefix + " bit", Colour.Parse(so?.Colour ?? "#9aa2aa"), so?.Rough ?? 0.5f, so?.Metal ?? 0);
        material.Set(LookIds.BaseMap, LookTextures.White);
        material.Set(LookIds.Comic, 1);
        return material;
    }

    /// <summary>Draws a mark's mesh once more, with another material.</summary>
    public static void Layer(Node parent, Mesh mesh, Material mat, string name)
    {
        // Clear frees the material through this list. The mesh is not added, because Build has
        // already listed it for the mark itself.
        made.Add(mat);
        var layer = new Node(name, parent) { Layer = parent.Layer };
        layer.Add(new MeshRenderer(mesh, mat) { Shadows = ShadowCasting.Off, ReceivesShadows = false });
    }

    /// <summary>A stain of soot, thickest in its middle.</summary>
    public static Texture SootHalo()
    {
        if (halo.Exists())
            return halo;
        var dice = Seeded.Rng(4421);
        var offsets = new Vector4(dice(), dice(), dice(), dice()) * 100;
        var pixels = new Colour32[HaloSize * HaloSize];
        for (int i = 0; i < pixels.Length; i++)
        {
            int x = i % HaloSize, y = i / HaloSize;
            // Measured at pixel centres: outward is 0 in the middle, 1 at the middle of an edge
            // and about 1.4 in a corner.
            float u = (x + 0.5f) / HaloSize - 0.5f, v = (y + 0.5f) / HaloSize - 0.5f, outward = 2 * MathF.Sqrt(u * u + v * v);
            float broad = Noise.Perlin(offsets.X + u * 5, offsets.Y + v * 5), fine = Noise.Perlin(offsets.Z + u * 22, offsets.W + v * 22);
            // The broad noise stretches the radius by 0.65 to 1.05, so the stain has a ragged
            // outline and not a circle.
            float ring = Maths.Smooth(outward * ((broad - 0.5f) * 0.4f + 0.85f)), far = Maths.Smooth(outward);
            float cloud = (1 - float.Lerp(0.18f, 0.9f, ring)) * (fine * 0.38f + 0.62f) * 0.8f;
            float haze = (1 - float.Lerp(0.5f, 0.85f, far)) * float.Lerp(0.72f, 0.82f, Maths.Smooth(fine)) * 0.35f;
            // Neither cloud nor haze reaches zero at the rim, so the last 14 pixels fade out;
            // without this the square's edge would show.
            float border = Maths.Clamp01(Math.Min(Math.Min(x, HaloSize - 1 - x), Math.Min(y, HaloSize - 1 - y)) / 14f);
            float tone = float.Lerp(0.2f, 0.9f, far);
            var soot = new Vector3(0.13f, 0.12f, 0.105f) * tone + new Vector3(0.07f, 0.06f, 0.055f);
            pixels[i] = MarkPicture.Truncated(soot, MathF.Max(cloud, haze) * border);
        }
        return halo = MarkPicture.From(pixels, linear: false, "soot_halo (drawn)");
    }

    /// <summary>Gives the mark its embers and layers, and returns its main material.</summary>
    static Material DressDecal(Node mark, Mesh mesh, (Decal Decal, Look? Picture) chosen, int k, float phase)
    {
        var (decal, picture) = chosen;
        string kind = decal.Kind!;
        var main = DecalMaterial(kind, decal.Rough, decal.Bump, decal.Ember, decal.Emissive, picture);
        // Only a burn gets the component. Other kinds with embers keep the steady emission that
        // DecalMaterial has set.
        if (decal.Ember && kind == "burn")
            mark.Add<DamageEmber>().Init(main, phase);
        if (kind is "burn" or "pop")
            AddLayer("halo", DecalMaterial(kind, 1, 0, false, 1, new Look(SootHalo(), null, null)), Ageing.DamageHalo, -1);
        // Repeats the picture over itself to deepen it. A contrast of 1.3 adds a coat of opacity
        // 0.3, and one of 1 adds none.
        if (kind is not ("glass" or "glitch" or "scratch"))
            AddLayer("coat", DecalMaterial(kind, decal.Rough, 0, false, 1, picture), Ageing.DamageContrast - 1, 1);
        if (kind is "rust" or "gunk")
            AddLayer("crack", DecalMaterial("crack", 0.6f, 0.63f, false, 1, null), 1, 2);
        return main;

        void AddLayer(string what, Material material, float opacity, int later)
        {
            if (opacity <= 0.01f)
                return;
            material.Colour = Colour.White.WithAlpha(Maths.Clamp01(opacity));
            // Counted from DecalQueue, the halo gets 3001, the mark 3002, the coat 3003 and the
            // cracks 3004.
            material.Queue += later;
            Layer(mark, mesh, material, $"{Prefix} {kind} {what} {k}");
        }
    }

    static Material Plain(string name, Colour colour, float rough, float metal)
    {
        var material = new Material(DeviceLook.Shader) { Name = name, Colour = colour };
        material.Set(LookIds.Roughness, rough);
        material.Set(LookIds.Metallic, metal);
        material.Set(LookIds.EmissionMap, LookTextures.Black);
        material.Set(LookIds.WearWipe, LookTextures.Black);
        return material;
    }

    /// <summary>Every job has other faults, and all their pictures together are large.</summary>
    static void ForgetUnasked()
    {
        // Dictionary allows Remove during its own enumeration in modern .NET, but not the adding
        // of a key.
        foreach (var (name, texture) in tex)
        {
            if (asked.Contains(name))
                continue;
            texture?.Destroy();
            tex.Remove(name);
        }
        DamageArt.PutAway();
    }

    static void ForgetTextures()
    {
        // Runs after Clear when the app stops, so marks go before their textures. The field halo
        // keeps its destroyed texture, which is why SootHalo tests Exists and not null.
        foreach (var texture in tex.Values.Append(halo))
            texture?.Destroy();
        tex.Clear();
        asked.Clear();
    }

    /// <summary>A picture of the library, with what lies beside it.</summary>
    public sealed record Look(Texture map, Texture? bump, Texture? ember);
}
