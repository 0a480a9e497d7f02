/*
 * Gathers the shader input names as PropertyId values, so that code such as Finish and
 * LookTextures shares one spelling of each. The first group is set per material, the second once
 * for the whole scene, and the names in the second start with "_Look". A string here has to match
 * the shader's own name for the input, so the two must be renamed together.
 */
namespace Velmora.Look;

/// <summary>The inputs of the device, desk and prop shaders.</summary>
public static class LookIds
{
    /// <summary>
    /// A keyword is a plain string, not a PropertyId, because it is no input that holds a value.
    /// </summary>
    public const string AlphaTestKeyword = "_ALPHATEST_ON";

    // Of a material.
    public static readonly PropertyId BaseColor = "_BaseColor", Calm = "_Calm", BaseMap = "_BaseMap", Roughness = "_Roughness";
    public static readonly PropertyId Metallic = "_Metallic", RoughnessMap = "_RoughnessMap", MetalnessMap = "_MetalnessMap";
    public static readonly PropertyId BumpHeightMap = "_BumpHeightMap", BumpHeightScale = "_BumpHeightScale";
    public static readonly PropertyId EmissionColor = "_EmissionColor", EmissionMap = "_EmissionMap", Clearcoat = "_Clearcoat";
    public static readonly PropertyId RoundGlow = "_RoundGlow";
    public static readonly PropertyId ClearcoatRoughness = "_ClearcoatRoughness", SpecularIntensity = "_SpecularIntensity";
    public static readonly PropertyId SpecularColor = "_SpecularColor", Ior = "_Ior", SheenColor = "_SheenColor";
    public static readonly PropertyId SheenRoughness = "_SheenRoughness", Cutoff = "_Cutoff", AlphaMap = "_AlphaMap";
    public static readonly PropertyId Iridescence = "_Iridescence", IridescenceIor = "_IridescenceIor";
    public static readonly PropertyId IridescenceThickness = "_IridescenceThickness", WearWipe = "_WearWipe", Soiled = "_Soiled";
    public static readonly PropertyId VertexColors = "_VertexColors", Wear = "_Wear", Comic = "_Comic", ObjSpaceWear = "_ObjSpaceWear";
    /// <summary>
    /// EnvScale belongs to one material, and KitPaint sets it as high as 1.4; EnvIntensity below is
    /// its counterpart for the scene.
    /// </summary>
    public static readonly PropertyId Desk = "_Desk", Shadowed = "_Shadowed", EnvScale = "_EnvScale", Cull = "_Cull";
    public static readonly PropertyId SrcBlend = "_SrcBlend", DstBlend = "_DstBlend", ZWrite = "_ZWrite", Surface = "_Surface";

    // Of the whole scene.
    public static readonly PropertyId SunDir = "_LookSunDir", SunColor = "_LookSunColor", RoomDir = "_LookRoomDir";
    public static readonly PropertyId RoomColor = "_LookRoomColor", EnvIntensity = "_LookEnvIntensity", WearAll = "_LookWearAll";
    public static readonly PropertyId ComicAmt = "_LookComicAmt", ShadowRadius = "_LookShadowRadius", SunEdgeAmt = "_LookSunEdgeAmt";
    /// <summary>
    /// LookTextures.Bind puts WearTex and PaintTex on Shader.Globals.
    /// </summary>
    public static readonly PropertyId EnvTex = "_LookEnvTex", WearTex = "_LookWearTex", PaintTex = "_LookPaintTex";
}
