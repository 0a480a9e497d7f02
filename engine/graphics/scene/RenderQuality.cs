namespace Engine;

/// <summary>What the pictures of all cameras may cost. Each can be changed between frames, and is the best again when a run ends.</summary>
public static class RenderQuality
{
    static RenderQuality()
    {
        Reset();
        App.Stopped += Reset;
    }

    /// <summary>The scene's size over the camera's; overlays are always drawn in full size.</summary>
    public static float Scale { get; set; }

    /// <summary>A camera's scene has no more than this many: a larger window gets a coarser scene instead of slower frames.</summary>
    public static int MostPixels { get; set; }

    /// <summary>Samples a pixel, which smooth edges: 1, 2 or 4.</summary>
    public static int Samples { get; set; }

    /// <summary>Of the sun's depth map; the lamp's is half as wide. 0 draws no shadows.</summary>
    public static int ShadowMapSize { get; set; }

    /// <summary>Darkens where things stand close to each other. What a thing does to itself is baked and stays.</summary>
    public static bool AmbientOcclusion { get; set; }

    /// <summary>For a software driver, to which every pixel is dear: textures that are seen aslant read one mip.</summary>
    public static bool Frugal { get; set; }

    public static void Reset()
    {
        (Scale, Samples, ShadowMapSize) = (1, 4, 2048);
        AmbientOcclusion = true;
        (Frugal, MostPixels) = (false, int.MaxValue);
        (Texture.SkippedMips, Texture.SharedMipBias) = (0, 0);
    }
}
