/*
 * Holds the shader property names as ready-made ids in one place, so that the code that sets a
 * material's values shares one spelling of each.
 */
namespace Velmora.Bench;

/// <summary>What a <see cref="PaintCoat"/> tells the device shader.</summary>
static class FloodIds
{
    public static readonly PropertyId Map = "_FloodMap", Inv = "_FloodInv", Centre = "_FloodC", Scale = "_FloodS", Texel = "_FloodTexel";
    public static readonly PropertyId Tone = "_FloodTone", Same = "_FloodSame", Edge = "_FloodEdge", Shine = "_FloodShine";
    /// <summary>
    /// SetFx writes Fx to every target material at once, while SetColors only marks a push as due.
    /// </summary>
    public static readonly PropertyId Fx = "_FloodFx", Pal = "_FloodPal", PalFx = "_FloodPalFx", PalN = "_FloodPalN";
    public static readonly PropertyId Bare = "_FloodBare";
    public static readonly PropertyId Depth = "_FloodDepth", DepthOn = "_FloodDepthOn", DepthEps = "_FloodDepthEps";
}
