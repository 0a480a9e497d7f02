/*
 * Makes one engine Material from one QE_ModelMaterial. BuildMaterial finds the shader, then has
 * SetSurface, SetAlpha and SetGlow fill in their shares, and adds culling, base colour and clear
 * coat itself. Slots name textures by index, so the list passed in must be in the order of the
 * model's textures. Property, keyword and pass names must match the shaders exactly.
 */
namespace Velmora.Device;

// A model's material as values of the glTF shader family. The device look reads them back by these names.
public static partial class QE_ModelBuild
{
    /// <summary>
    /// The square of a length of 0.00001; a fainter glow counts as black.
    /// </summary>
    const float LeastGlowSquared = 1e-10f;

    static readonly string[] TransparentKeywords = ["_SURFACE_TYPE_TRANSPARENT", "_DISABLE_SSR_TRANSPARENT", "_ENABLE_FOG_ON_TRANSPARENT"];

    static readonly string[] OpaqueOnlyPasses =
        ["TransparentDepthPrepass", "TransparentDepthPostpass", "TransparentBackface", "RayTracingPrepass", "DepthOnly"];

    public static Material BuildMaterial(QE_ModelMaterial source, IReadOnlyList<Texture?> textures)
    {
        // FindShader already tries the metallic shader in place of a missing clearcoat one, so
        // null means that nothing fits. The exception makes Build destroy what it had made so far.
        var shader = FindShader(source.shader)
            ?? throw new InvalidOperationException($"QE_ModelBuild: no shader '{ShaderName(source.shader)}' for material '{source.name}'.");
        var material = new Material(shader) { Name = source.name ?? "" };
        SetSurface(material, source, textures);
        SetAlpha(material, source);
        SetGlow(material, source, textures);
        // Caps a byte beyond the enum's known values, so 200 becomes Cull.Back.
        material.Cull = (Cull)Math.Min(source.cull, (byte)Cull.Back);
        SetLinearColour(material, "baseColorFactor", Colour.From(new Vector4(source.baseColor)));
        if (source.clearcoat > 0)
        {
            material.Set("clearcoatFactor", source.clearcoat);
            material.Set("clearcoatRoughnessFactor", source.clearcoatRoughness);
            material.SetKeyword("_CLEARCOAT", true);
        }
        if (source.textureTransform)
            material.SetKeyword("_TEXTURE_TRANSFORM", true);
        return material;
    }

    /// <returns>False when there is no slot, or it names no texture.</returns>
    public static bool SetTexture(Material material, string property, QE_ModelTextureSlot? slot, IReadOnlyList<Texture?> textures)
    {
        // An index outside the list gives null here instead of an exception, just like an empty
        // entry.
        if (slot == null || textures.ElementAtOrDefault(slot.texture) is not { } texture)
            return false;
        material.Set(property, texture);
        // The four values are scale x, scale y, offset x and offset y.
        material.Set(property + "_ST", new Vector4(slot.st));
        if (material.Has(property + "_Rotation"))
            material.Set(property + "_Rotation", new Vector2(slot.rotation));
        // The keyword holds for the whole material, so one slot on another UV channel is enough to
        // switch it on.
        if (slot.texCoord != 0)
        {
            material.SetKeyword("_UV_CHANNEL_SELECT", true);
            material.Set(property + "_texCoord", slot.texCoord);
        }
        return true;
    }

    static void SetSurface(Material material, QE_ModelMaterial source, IReadOnlyList<Texture?> textures)
    {
        // For this kind only the keyword is set: textures and metallic values are skipped, while
        // alpha, glow and base colour still follow in BuildMaterial.
        if (source.shader == QE_ModelShader.Specular)
        {
            material.SetKeyword("_SPECULAR_SETUP", true);
            return;
        }
        // This comes before the return for unlit, which shows a base texture too but has no use
        // for metal or roughness.
        SetTexture(material, "baseColorTexture", source.baseColorTexture, textures);
        if (source.shader == QE_ModelShader.Unlit)
            return;
        material.Set("metallicFactor", source.metallic);
        material.Set("roughnessFactor", source.roughness);
        // The texture is plain white. In glTF the factors are multiplied by the texture's values,
        // so multiplying by 1 leaves them as set above.
        if (source.hasMetallicRoughness)
            material.Set("metallicRoughnessTexture", MetallicRoughnessStandIn);
    }

    static void SetAlpha(Material material, QE_ModelMaterial source)
    {
        if (source.alphaMode == QE_ModelAlpha.Mask)
        {
            material.Set("alphaCutoff", source.alphaCutoff);
            material.SetKeyword("_ALPHATEST_ON", true);
            material.SetTag("RenderType", "TransparentCutout");
            material.Set("_ZTestGBuffer", (float)Comparison.Equal);
            material.Set("_AlphaClip", 1);
            material.Queue = RenderQueue.Cutout;
            return;
        }

        // Opaque and blended materials discard no pixel by alpha, so their cutoff is 0.
        material.Set("alphaCutoff", 0);
        material.SetTag("MotionVector", "User");
        material.SetPass("MOTIONVECTORS", false);
        material.Queue = RenderQueue.Opaque;
        if (source.alphaMode != QE_ModelAlpha.Blend)
            return;

        // Blending builds on the opaque settings above. It must come after them, or they would
        // overwrite the tag and whatever MakeTransparent sets in common with them.
        material.MakeTransparent();
        material.SetTag("RenderType", "Transparent");
        material.Set("_ZTestGBuffer", (float)Comparison.Equal);
        // The alpha already there is weighted by one minus the new alpha: 0.5 under a layer of 0.4
        // counts as 0.3.
        material.Set("_AlphaDstBlend", (float)BlendFactor.OneMinusSourceAlpha);
        foreach (string keyword in TransparentKeywords)
            material.SetKeyword(keyword, true);
        foreach (string pass in OpaqueOnlyPasses)
            material.SetPass(pass, false);
    }

    static void SetGlow(Material material, QE_ModelMaterial source, IReadOnlyList<Texture?> textures)
    {
        var glow = new Vector3(source.emissive);
        bool glows = glow.LengthSquared() >= LeastGlowSquared;
        if (glows)
            SetLinearColour(material, "emissiveFactor", Colour.From(glow));
        // SetTexture must stand first: with glows in front, || would skip it and a glowing
        // material would lose its texture. A texture alone also switches the keyword on, even when
        // the factor is black and was not set.
        if (SetTexture(material, "emissiveTexture", source.emissiveTexture, textures) || glows)
            material.SetKeyword("_EMISSIVE", true);
    }

    /// <summary>
    /// A property marked HDR takes linear values as they are, others expect sRGB: a linear 0.5 is
    /// then stored as about 0.735.
    /// </summary>
    static void SetLinearColour(Material material, string property, Colour linear) =>
        material.Set(property, QE_ModelMeshBuilder.IsHdr(material, property) ? linear : linear.Srgb);
}
