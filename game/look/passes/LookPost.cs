namespace Velmora.Look;

/// <summary>The switches of the look's passes. The graphics tiers, the desk, the finale and the tools set them between frames.</summary>
public static class LookPost
{
    public const float BloomStrength = 0.45f, BloomRadius = 0.5f, BloomThreshold = 2.6f, UpscaleSharp = 0.18f;
    public const float UsualExposure = 1.1f, UsualAoBlend = 1.6f;

    /// <summary>The stickers on the device, whose printed colours the grade leaves alone.</summary>
    public static readonly List<MeshRenderer> Stickers = [];

    public static float Exposure;

    /// <summary>A flash over the whole picture, as a share on top of the exposure.</summary>
    public static float Kick;

    /// <summary>How much of the grade is applied; how warm the lamp makes it; how far it is dimmed towards dusk.</summary>
    public static float Amount, Warm, Low;

    /// <summary>Seconds, below 100.</summary>
    public static float Time;

    /// <summary>Ambient occlusion is wanted, and how deep it is.</summary>
    public static bool AoOn;
    public static float AoBlend;

    /// <summary>Something on the bench glows by itself.</summary>
    public static bool GlowWanted;

    // Set by the graphics tiers.
    public static bool BloomAllowed, PlanarShadows, CheapBloom, LdrGrade, UpscaleInGrade, Lite, Fxaa, LongExposure, NoGrain, DepthFirst;
    public static float DrawnSharp, UpscaledSharp;

    public static bool ProbeNoOutlines, ProbeNoGrade, ProbeNoDepthFirst, ProbeUpscaleInGrade, ProbeNoFxaa;

    /// <summary>Where nothing is drawn the picture has exactly <see cref="KeyColor"/>, for cutting the device out of a recording.</summary>
    public static bool KeyOn;
    public static Colour KeyColor;

    static LookPost()
    {
        Reset();
        App.Stopped += Reset;
    }

    public static bool BloomActive => BloomAllowed && (GlowWanted || WorldFx.Sparkling);
    public static float SharpNow => UpscaleInGrade ? UpscaledSharp : DrawnSharp;

    static void Reset()
    {
        (Exposure, Amount, Warm, Low, Time, AoBlend) = (UsualExposure, 1, 0, 0, 0, UsualAoBlend);
        (BloomAllowed, DrawnSharp, UpscaledSharp, KeyColor) = (true, 0, UpscaleSharp, Colour.Clear);
        Kick = 0;
        AoOn = GlowWanted = KeyOn = false;
        PlanarShadows = CheapBloom = LdrGrade = UpscaleInGrade = Lite = Fxaa = LongExposure = NoGrain = DepthFirst = false;
        ProbeNoOutlines = ProbeNoGrade = ProbeNoDepthFirst = ProbeUpscaleInGrade = ProbeNoFxaa = false;
        Stickers.Clear();
    }
}
