/*
 * Builds, for a material loaded from a glTF model, a new one on the device shader, and only reads
 * the source. ConvertRenderer does this slot by slot for devices and hands the results to the
 * owner; props reach Convert through PropMaterial. Convert lets ConvertLook carry over colour,
 * finish, textures and blending, then adds the class that ageing goes by. The look tables supply
 * what the source can't hold, and a broken part's clean finish is noted in unaged for Renew.
 */
using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;

namespace Velmora.Look;

// From the material of a model file to one of the device shader.
public static partial class DeviceLook
{
    public const string ShaderName = "Velmora/DeviceLit";
    public const float AtlasPlasticRough = 0.4f;

    /// <summary>
    /// Kept in linear light, because ConvertLook mixes it with a linear colour.
    /// </summary>
    static readonly Colour BrokenTint = Colour.FromBytes(90, 70, 50).Linear;

    [field: Lasts(As.Cache)] public static Shader Shader => field ??= Shader.Get(ShaderName);

    /// <summary>
    /// Takes "paint_sampler" and "paint_sampler2" both to "paint", so that AtlasSelfGlow sees one
    /// picture behind two samplers.
    /// </summary>
    [GeneratedRegex(@"_sampler\d*$")]
    private static partial Regex SamplerEnding { get; }

    /// <summary>
    /// "nlit" fits both "Unlit" and "unlit", so unlit materials stay as they are. The device
    /// shader's own name starts with neither prefix, so converting a renderer again leaves the
    /// first result in place.
    /// </summary>
    public static bool IsGltf(Material? m) => m?.Shader.Name is { } name && !name.Contains("nlit", StringComparison.Ordinal)
        && (name.StartsWith("Shader Graphs/glTF", StringComparison.Ordinal) || name.StartsWith("glTF", StringComparison.Ordinal));

    /// <summary>Some models name their colour atlas as their glow, only to look brighter.</summary>
    public static bool AtlasSelfGlow(Material? src) =>
        src != null && IsAtlas(src) && TextureOf(src, Source.GlowTexture) is { } glow && TextureOf(src, Source.BaseTexture) is { } colours
        && (glow == colours || SamplerEnding.Replace(glow.Name, "") == SamplerEnding.Replace(colours.Name, ""));

    /// <summary>True when one of the renderer's materials takes wear. The model's own materials stay with whoever loaded them.</summary>
    public static bool ConvertRenderer(MeshRenderer rend, JArray entries, LookOwner owner, bool broken, string? hint, string? key,
        string? partId)
    {
        bool wears = false, replaced = false;
        var slots = rend.Materials;
        for (int slot = 0; slot < slots.Length; slot++)
        {
            if (IsGltf(slots[slot]))
            {
                bool opaque = true;
                var made = Convert(slots[slot]!, entries, broken, ref opaque, hint, key, partId, slot);
                // Opaque things take wear; see-through ones only if Classify gave them a class.
                // Dress bakes a mesh only when some slot ends up with 1 here.
                made.Set(LookIds.Wear, opaque || OldLook.ClassOf(made) != OldClass.None ? 1 : 0);
                made.Set(OldLook.OnlyId, opaque ? 0 : 1);
                made.Set(LookIds.Comic, opaque ? 1 : 0);
                // Overrides the culling that ConvertLook took from the source: an opaque part
                // shows both sides of its faces.
                if (opaque)
                    made.Cull = Cull.Off;
                owner.materials.Add(made);
                slots[slot] = made;
                replaced = true;
            }
            // Looks at the slot as it stands now, so a material converted by an earlier call
            // counts too.
            wears |= slots[slot] is { } material && material.Shader == Shader && material.GetFloat(LookIds.Wear) > 0.5f;
        }
        if (replaced)
            SetVertexColors(rend);
        return wears;
    }

    /// <summary>
    /// Call it after the materials are swapped, since it writes to those that the renderer has now.
    /// A missing mesh counts as one without colours.
    /// </summary>
    public static void SetVertexColors(MeshRenderer rend)
    {
        foreach (var material in rend.Materials)
        {
            if (material?.Shader == Shader)
                material.Set(LookIds.VertexColors, rend.Mesh is { Colours.IsEmpty: false } ? 1 : 0);
        }
    }

    /// <param name="hint">The words that tell what the thing is made of; without them it gets no class and never ages.</param>
    public static Material Convert(Material src, JArray entries, bool broken, ref bool opaque, string? hint, string? key, string? partId,
        int slot)
    {
        // Has to come first: it settles opaque, and it writes the sheen colour that is read back
        // below.
        var made = ConvertLook(src, entries, broken, ref opaque);
        var kind = OldClass.None;
        if (hint != null)
        {
            var origin = OriginOf(src);
            bool map = TextureOf(src, Source.BaseTexture) != null, sheen = made.GetColour(LookIds.SheenColor).Rgb.Largest > 0.01f;
            kind = OldLook.Classify(origin.baseLin.Srgb, origin.rough, origin.metal, !opaque, map, sheen, hint, key, partId, slot);
        }
        // A glow picture of its own makes a part age as glass, whatever Classify said. A part
        // without a class stays without one, and an atlas that only names itself as its glow
        // doesn't count.
        if (kind != OldClass.None && TextureOf(src, Source.GlowTexture) != null && !AtlasSelfGlow(src))
            kind = OldClass.Glass;
        made.Set(OldLook.ClassId, (float)kind);
        made.Set(OldLook.BrokenId, broken ? 1 : 0);
        return made;
    }

    public static Material ConvertLook(Material src, JArray entries, bool broken, ref bool opaque)
    {
        var made = new Material(Shader) { Name = src.Name + " (look)" };
        // The finish is what gets shown, the origin is what the tables are searched with. They
        // differ once a recipe has changed the material, and a search by the finish could then
        // miss the entry written for the model.
        LookOrigin finish = LookOrigin.Of(src), origin = OriginOf(src);
        var picture = TextureOf(src, Source.BaseTexture);
        bool grained = TextureOf(src, Source.FinishTexture) != null, clipped = Get(src, Source.AlphaClip, 0) > 0.5f;
        // Written whatever the caller passed in. A source without this property counts as opaque.
        opaque = !(Get(src, LookIds.Surface, 0) > 0.5f);
        // Colour weighs fourfold against a limit of 0.05: an entry that is 0.013 off in one
        // channel scores 0.052 and is passed over. With no match the entry is null, and the
        // defaults in SetFinish apply.
        var entry =
            Match(src, entries, origin.baseLin, origin.rough, origin.metal, origin.cc, origin.ccr, picture != null, grained, !opaque);

        var colour = finish.baseLin;
        // Rough plastic on an atlas is smoothed: 0.9 becomes 0.4, while 0.43 is near enough to
        // stay. Metals keep their roughness.
        float rough = finish.metal < 0.5f && finish.rough > AtlasPlasticRough + 0.05f && IsAtlas(src) ? AtlasPlasticRough : finish.rough;
        if (broken)
        {
            // Saved before the tint goes on, because Renew puts these values back. For the plastic
            // that went from 0.9 to 0.4, 0.4 is saved and 0.55 is shown.
            unaged[made] = (colour.Srgb, rough);
            // The tint borrows the part's own alpha, so the mix doesn't change how see-through the
            // part is.
            colour = Colour.Lerp(colour, BrokenTint.WithAlpha(colour.A), 0.14f);
            rough = MathF.Min(rough + 0.15f, 1);
        }
        made.Set(LookIds.BaseColor, colour.Srgb);
        made.Set(LookIds.Roughness, rough);
        made.Set(LookIds.Metallic, finish.metal);
        made.Set(LookIds.Clearcoat, finish.cc);
        made.Set(LookIds.ClearcoatRoughness, finish.ccr);
        // Black rubs nothing off; SetWearWipe swaps in a mask later.
        made.Set(LookIds.WearWipe, LookTextures.Black);
        if (picture != null)
        {
            var tiling = src.GetTiling(Source.BaseTexture);
            made.Set(LookIds.BaseMap, picture);
            made.SetTiling(LookIds.BaseMap, new Vector2(tiling.X, tiling.Y), new Vector2(tiling.Z, tiling.W));
        }
        // Brushed metal has no texture of its own: its entry asks for the grain.
        if (F(entry, "bump", 0) is var bump && (grained || bump != 0))
            SetGrain(made, bump);
        SetFinish(made, entry);
        SetGlow(made, src);
        if (clipped)
        {
            // A missing cutoff becomes 0.5. One of 0 is raised to 0.001, so that a texel with
            // alpha 0 still falls below it.
            made.Set(LookIds.Cutoff, MathF.Max(Get(src, Source.Cutoff, 0.5f), 0.001f));
            made.SetKeyword(LookIds.AlphaTestKeyword, true);
        }
        // AlphaMapFor searches under alphaKey, which ApplyLook therefore sets before any part is
        // converted.
        if (clipped || !opaque)
            SetAlphaMap(made, AlphaMapFor(origin.baseLin, origin.rough, origin.metal));

        made.Set(LookIds.Cull, Get(src, LookIds.Cull, (float)Cull.Back));
        made.Queue = clipped ? RenderQueue.Cutout : RenderQueue.Opaque;
        // Alpha blending would paint a black of full alpha solidly over what lies behind; adding
        // it leaves that in view and brings only highlights. The broken tint lifts pure black to
        // about 0.014, which still passes as black here.
        if (!opaque)
            MakeSeeThrough(made, colour.A >= 0.99f && colour.Rgb.Largest < 0.02f ? Blend.Additive : Blend.Alpha);
        return made;
    }

    /// <summary>Blends a material of the device shader over the opaque things, and keeps it out of their depth.</summary>
    public static void MakeSeeThrough(Material material, Blend blend)
    {
        material.MakeTransparent();
        material.Blend = blend;
        material.SetTag("RenderType", "Transparent");
        material.SetPass("DepthOnly", false);
        material.SetPass("DepthNormals", false);
    }

    /// <summary>
    /// The source's finish texture is not carried over: Micro stands in for it. At a bump of 0 it
    /// varies the roughness only, otherwise it serves as the height map as well.
    /// </summary>
    static void SetGrain(Material made, float bump)
    {
        made.Set(LookIds.RoughnessMap, LookTextures.Micro);
        if (bump == 0)
            return;
        made.Set(LookIds.BumpHeightMap, LookTextures.Micro);
        made.Set(LookIds.BumpHeightScale, bump);
    }

    /// <summary>
    /// A null entry, or one without the member, gives the default written in each line. Sound has
    /// already dropped entries whose numbers can't be read.
    /// </summary>
    static void SetFinish(Material made, JToken? entry)
    {
        made.Set(LookIds.SpecularIntensity, F(entry, "spec", 1));
        made.Set(LookIds.Ior, F(entry, "ior", 1.5f));
        made.Set(LookIds.Iridescence, F(entry, "iri", 0));
        made.Set(LookIds.IridescenceIor, F(entry, "iriIor", 1.3f));
        made.Set(LookIds.IridescenceThickness, F(entry, "iriMax", 400));
        // The table's colours are taken as linear light, hence the conversion before they are set.
        if (entry?["specC"] is JArray specular)
            made.Set(LookIds.SpecularColor, ColourOf(specular).Srgb);
        if (entry?["sheenC"] is not JArray sheen)
            return;
        // These three come from models whose sheen was meant for a brighter light.
        float share = ColourOf(sheen).Srgb.ToString() switch { "#8A7A6A" => 0.35f, "#F6E2DE" => 0.15f, "#FFFFFF" => 0.2f, _ => 1 };
        // The share dims the colour in linear light and is also stored in its alpha. A sheen that
        // reads #F6E2DE keeps 0.15 of its light and gets alpha 0.15; one not listed keeps
        // everything, with alpha 1.
        made.Set(LookIds.SheenColor, ColourOf(sheen).Scaled(share).Srgb.WithAlpha(share));
        made.Set(LookIds.SheenRoughness, F(entry, "sheenR", 0));

        static Colour ColourOf(JArray rgb) => new((float)rgb[0], (float)rgb[1], (float)rgb[2]);
    }

    static void SetGlow(Material made, Material src)
    {
        // An atlas used as its own glow gives black, which also keeps HasGlow from counting the
        // material.
        var (glow, picture) = AtlasSelfGlow(src) ? (Colour.Black, null)
            : (Linear(src, Source.Glow, Colour.Black), TextureOf(src, Source.GlowTexture));
        made.Set(LookIds.EmissionColor, glow.WithAlpha(1));
        // A glow colour without a picture needs a white map to show evenly; without either, the
        // map is black.
        made.Set(LookIds.EmissionMap, picture ?? (glow.Rgb.Largest > 0 ? LookTextures.White : LookTextures.Black));
    }

    static void SetAlphaMap(Material made, JToken? alpha)
    {
        // No entry, no path or no such texture: the material simply stays without a mask.
        if ((string?)alpha?["tex"] is not { } path || Resources.Load<Texture>(path) is not { } mask)
            return;
        // Only an explicit false clamps; a missing or null "wrap" repeats.
        mask.Wrap = (bool?)alpha["wrap"] == false ? TextureWrap.Clamp : TextureWrap.Repeat;
        made.Set(LookIds.AlphaMap, mask);
        made.SetTiling(LookIds.AlphaMap, PairOr(alpha["repeat"], Vector2.One), PairOr(alpha["offset"], Vector2.Zero));

        static Vector2 PairOr(JToken? value, Vector2 usual) => value is JArray pair ? new Vector2((float)pair[0], (float)pair[1]) : usual;
    }

    static bool IsAtlas(Material material) => material.Name.Contains("_atlas", StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Null both for a shader without the property and for an empty slot, so callers needn't tell
    /// the two apart.
    /// </summary>
    static Texture? TextureOf(Material material, PropertyId id) => material.Has(id) ? material.GetTexture(id) : null;

    /// <summary>The finish before a recipe changed it, which look entries and classes go by.</summary>
    static LookOrigin OriginOf(Material src) => LookOrigin.Of(RecipeBuilder.EditedFrom.GetValueOrDefault(src.Name, src));

    /// <summary>The finish of a model's material.</summary>
    public readonly record struct LookOrigin(Colour baseLin, float rough, float metal, float cc, float ccr)
    {
        /// <summary>
        /// Roughness, metal and coat default to the same numbers that Match assumes for an entry
        /// without them, so leaving them out on both sides costs no score.
        /// </summary>
        public static LookOrigin Of(Material source) => new(
            Linear(source, Source.Colour, Colour.White), Get(source, Source.Roughness, 1), Get(source, Source.Metal, 1),
            Get(source, Source.Coat, 0), Get(source, Source.CoatRoughness, 0));
    }

    /// <summary>The inputs of a model's material.</summary>
    static class Source
    {
        public static readonly PropertyId Colour = "baseColorFactor", Roughness = "roughnessFactor", Metal = "metallicFactor";
        public static readonly PropertyId Coat = "clearcoatFactor", CoatRoughness = "clearcoatRoughnessFactor", Glow = "emissiveFactor";
        public static readonly PropertyId BaseTexture = "baseColorTexture", FinishTexture = "metallicRoughnessTexture";
        public static readonly PropertyId GlowTexture = "emissiveTexture", AlphaClip = "_AlphaClip", Cutoff = "alphaCutoff";
    }
}
