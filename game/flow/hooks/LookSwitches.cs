namespace Velmora.Flow;

/// <summary>What the graphics tiers ask of the finishing passes.</summary>
public static class LookPost
{
    public static bool BloomAllowed = true;
    public static bool PlanarShadows, CheapBloom, LdrGrade, UpscaleInGrade, Fxaa, NoGrain, DepthFirst, Lite;
    public static float DrawnSharp, UpscaledSharp;

    public static float SharpNow => UpscaleInGrade ? UpscaledSharp : DrawnSharp;
}

/// <summary>The display's refresh rate.</summary>
public static class PanelRate
{
    /// <summary>In whole hertz, at least 30.</summary>
    public static int Own => Math.Max(30, (int)MathF.Round(Screen.RefreshRate));

    /// <summary>Asks for a refresh rate that suits this frame rate. A desktop's display isn't the game's to switch.</summary>
    public static void For(int fps)
    {
    }
}

/// <summary>How much the dust may cost. There is no dust yet.</summary>
public static class DustQuality
{
    public static void Apply()
    {
    }

    public static string Describe() => "Dust: -";
}
