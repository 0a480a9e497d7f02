/*
 * Works out how the dirt layer must look over one material slot of a mesh, and builds the overlay
 * material for it. The constructor fixes colour, glow, coat and darkness from the base material
 * and the dirt's look; MakeMaterial then turns these and the dirt's settings into shader values.
 * DirtOverlay makes the covers, gives those of one renderer the same over, calls MakeMaterial and
 * finally destroys the material. MakeMaterial needs over and dirt.Picture, so both must be set
 * first.
 */
namespace Velmora.Look;

/// <summary>The overlay of one material slot of the part, and how dirt must look on that material.</summary>
sealed class DirtCover
{
    const float DustMatte = 0.35f, MudMatte = 0.9f;

    public readonly MeshRenderer under;
    public readonly int sub;

    /// <summary>All covers of one renderer share it.</summary>
    public MeshRenderer? over;

    /// <summary>
    /// Null until MakeMaterial has run, which is why DirtOverlay reaches it with a null check.
    /// </summary>
    public Material? mat;

    readonly Dirt dirt;
    readonly Colour colour, glow;

    // How far the dirt dulls what is under it, and how dark that is.
    readonly float coat, dark;

    public DirtCover(Dirt dirt, MeshRenderer under, int sub)
    {
        (this.dirt, this.under, this.sub) = (dirt, under, sub);
        var material = Base;
        var style = DirtStyle.StyleOf(dirt.MainLook);
        bool isPhoto = WebDirtLooks.Own(dirt.forceLook);
        float light = material == null ? 1 : dirt.Materials.LightOf(material), metal = Maths.Clamp01(DirtyMaterials.MetalOf(material));
        // A light of 0.6 or more gives 0, 0.4 gives 0.5, and 0.2 or less gives 1. Without a
        // material light is 1, so nothing counts as dark.
        dark = Maths.Clamp01((0.6f - light) / 0.4f);
        coat = material != null && dirt.Materials.IsBase(material) ? 1 : metal > 0.2f ? metal : 0;
        colour = dirt.Materials.BaseColour(material);
        if (metal > 0.2f)
            colour = Colour.Lerp(colour, colour * new Colour(0.46f, 0.40f, 0.32f), metal);

        // A strength below 1 does not dim the glow, and the upper bound is held at 1 or more so
        // that the range stays valid.
        float heavy = Maths.Clamp(dirt.strength, 1, MathF.Max(Ageing.DirtGlowMax, 1));
        // The darker the material, the less the strength counts: at dark 1 its factor is 1, at
        // dark 0 it is heavy in full.
        float emission = isPhoto ? 0.05f : (style.eBase + dark * style.eDark) * float.Lerp(heavy, 1, dark);
        // At metal 1 and metalKeep 0 only 0.15 of the glow is left, while metalKeep 1 cancels that
        // cut. The fade matters only on materials with light below 0.35.
        emission *= (dirt.fade < 1 && light < 0.35f ? dirt.fade : 1) * (1 - 0.85f * metal * (1 - Maths.Clamp01(dirt.metalKeep)));
        glow = Colour.Hex(isPhoto ? 0x2A1C18 : style.hex).Linear.Scaled(emission);
    }

    /// <summary>
    /// A slot beyond the renderer's materials, or an empty one, falls back to the renderer's first
    /// material, and that may be null too.
    /// </summary>
    Material? Base => under.Materials.ElementAtOrDefault(sub) ?? DirtyMaterials.FirstOf(under);

    /// <summary>How wet it shines and how tightly; how it dulls a dark material, and how much more it shines on one.</summary>
    public static (float gloss, float shine, float dull, float darkGloss) GlossOf(DirtLook look) => look switch
    {
        DirtLook.Oil or DirtLook.Coffee or DirtLook.Mold => (0.45f, 24, 0, 0.2f),
        DirtLook.Glue => (0.8f, 48, 0, 0),
        DirtLook.Burnt or DirtLook.Soot => (0, 16, 1, 0),
        DirtLook.Grime or DirtLook.WebGrime or DirtLook.LampGrime => (0.1f, 16, 0.25f, 0.35f),
        DirtLook.Sticky => (0.6f, 40, 0, 0),
        DirtLook.BlackMold or DirtLook.BlackRust => (0, 16, 0.6f, 0),
        _ => (0, 16, 0, 0),
    };

    /// <summary>
    /// The order matters: Follow sets the culling that the next step may override, and ApplyTex
    /// must follow ApplyDustV2 because it turns _DustV2 off again.
    /// </summary>
    public Material MakeMaterial()
    {
        mat = new Material(DirtOverlay.ShaderName) { Name = sub < 1 ? over!.Node.Name : $"{over!.Node.Name} {sub}" };
        mat.Set(LookIds.BaseMap, dirt.Picture!.Texture);
        mat.Set(LookIds.BaseColor, colour);
        mat.Set("_Glow", glow);
        mat.Set("_Over", coat);
        if (dirt.sharpEdge)
            mat.Set("_Ragged", 0);
        // An own look takes 2.2 for grime and 3 otherwise, not the style's value. An atlas scales
        // it down, so 3 becomes 0.36.
        float bump = !WebDirtLooks.Own(dirt.forceLook) ? DirtStyle.StyleOf(dirt.MainLook).bump : dirt.kind == "grime" ? 2.2f : 3;
        mat.Set(LookIds.BumpHeightScale, dirt.atlas ? bump * 0.12f : bump);
        if (Base is { } material)
            Follow(mat, material);
        if (dirt.Overlay.insideSheet && !ShowsOneFace)
            mat.Cull = Cull.Front;
        ApplyGloss(mat);
        ApplyDustV2(mat);
        if (dirt.Texture.lookTex is { } texture)
            ApplyTex(mat, texture);
        return mat;
    }

    // A sheet that is drawn from both sides is dirty on one.
    bool ShowsOneFace => dirt.OneSheet && dirt.inside != "both" && Base is { Cull: Cull.Off };

    /// <summary>
    /// Held at 0.05 or more; a dustAmount of 1 at strength 1 gives 0.95.
    /// </summary>
    float FullCoat => MathF.Max(0.05f, dirt.Coat.Dust.dustAmount * DirtPicture.GainOf(dirt.strength));

    void Follow(Material overlay, Material material)
    {
        if (material.Has(LookIds.EnvScale))
            overlay.Set(LookIds.EnvScale, material.GetFloat(LookIds.EnvScale));
        overlay.Cull = material.Cull;
        if (DirtyMaterials.IsSeeThrough(material))
        {
            overlay.Cull = Cull.Off;
            overlay.Set("_BackFade", 0.4f);
        }
        // Comes after both cull settings above, so that one face wins even over a see-through
        // material.
        if (ShowsOneFace)
            overlay.Cull = dirt.sheetFlip ? Cull.Front : Cull.Back;
        if (DirtyMaterials.PictureOf(material) is { } picture)
        {
            overlay.Set("_PicMap", picture);
            overlay.Set("_PicMap_ST", material.GetTiling(LookIds.BaseMap));
            overlay.Set("_PicUv4", dirt.atlas || dirt.Layout.ownSplit ? 1 : 0);
        }
        // Drawn after the material it covers, and not before the transparent queue, even when that
        // material is opaque.
        overlay.Queue = Math.Max(material.Queue + 1, RenderQueue.Transparent);
    }

    void ApplyGloss(Material overlay)
    {
        var (gloss, shine, dull, darkGloss) = GlossOf(dirt.MainLook);
        // Oil has 0.45 on a light material and 0.65 at dark 1.
        overlay.Set("_DirtGloss", Dirt.OldGloss ? 0 : Maths.Clamp01(gloss + darkGloss * dark));
        overlay.Set("_DirtShine", shine);
        overlay.Set("_DarkDull", Dirt.OldGloss ? 0 : Maths.Clamp01(dull * dark));
    }

    void ApplyDustV2(Material overlay)
    {
        Shader.Globals.Set("_DustOld", Dirt.OldDustArg ? 1 : 0);
        overlay.Set("_DustV2", dirt.IsDust ? 1 : 0);
        overlay.Set("_DustNoise", TexelDensity.TexelsPerObjectUnit(over!.Mesh, dirt.S));
        overlay.Set("_Mud", dirt.MainLook == DirtLook.Mud ? 1 : 0);
        overlay.Set("_DustMatte", dirt.IsDust ? DustMatte : dirt.MainLook == DirtLook.Mud ? MudMatte : 0);
        overlay.Set("_DustAmount", dirt.Coat.Dust.uniformDust ? FullCoat : 1);
    }

    void ApplyTex(Material overlay, Texture texture)
    {
        var look = dirt.Texture;
        overlay.Set("_TexOn", 1);
        overlay.Set("_LookTex", texture);
        overlay.Set("_DustV2", 0);

        var toRoot = DirtSurface.Rel(dirt.root, under.Node);
        // The texture repeats over half the part's size, times the scale.
        float scale = Maths.Clamp(look.texScale, 0.05f, 20), tile = look.texPartSize * 0.5f * scale;
        // A small piece of a large part would show only a smear of the texture.
        if (under.Mesh?.Bounds.Transformed(toRoot).Size.Length() is { } piece && piece < 0.35f * look.texPartSize)
            tile = MathF.Min(tile, piece * 0.75f * scale);
        float unit = Enumerable.Range(0, 3).Average(axis => toRoot.GetRow(axis).AsVector3().Length());
        // The shader value is per unit of the mesh's own space, hence the average axis length of
        // toRoot. With texPartSize 2, scale 1 and a piece of 0.5, tile drops from 1 to 0.375, and
        // a unit of 1 gives about 2.67.
        overlay.Set("_TexScale", unit / MathF.Max(1e-5f, tile));

        var (seed, mirror) = LookTexture.TexSeedOf(dirt.Name);
        overlay.Set("_TexSeed", seed);
        overlay.Set("_TexMir", mirror);
        overlay.Set("_TexRand", Maths.Clamp01(look.texRand));
        // Without a tint, or without a mean colour to compare with, _TexTint and _TexAvg stay
        // unset.
        if (look.texTint.A <= 0 || !look.TryRawLook(out var mean))
            return;
        overlay.Set("_TexTint", new Vector4(look.texTint.Rgb, LookTexture.TintMix));
        // The fourth number is the brightness of the mean colour, by the usual luma weights.
        overlay.Set("_TexAvg", new Vector4(mean.Rgb, Vector3.Dot(mean.Rgb, new Vector3(0.299f, 0.587f, 0.114f))));
    }
}
