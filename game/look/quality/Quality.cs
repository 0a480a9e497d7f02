using System.Text.RegularExpressions;

namespace Velmora.Look;

/// <summary>Decides how expensively the game draws, in the tiers "low", "medium" and "high".</summary>
public static partial class Quality
{
    const float LowFloor = 0.55f, LowCut = 0.25f, LowStep = 0.05f;
    const float LowSharp = 0.15f, UpscaledSharp = 0.18f;
    const float LowSurface = 0.75f;
    const float LeastScale = 0.75f;
    const int LeastMemoryMb = 3300, LeastCores = 5;
    const int PixelsForACore = 60_000, FewestCoresCounted = 4;

    static string baseTier = "high";
    static (int w, int h)? panel;
    static bool applied, counterUp;
    static bool? withoutCard;

    static Quality() => App.Stopped += () =>
    {
        (Tier, Choice, baseTier, Scale, Msaa, SurfaceShare) = ("high", "auto", "high", 1, 1, 1);
        (panel, applied, counterUp, FpsCap, lowDown, cardScale) = (null, false, false, 0, null, 1);
        (withoutCard, frugal, finishedRests) = (null, default, false);
        NewJob();
    };

    [GeneratedRegex(
        @"Mali-T|Mali-G(31|310|51|510|52|53|57|68|71|72|76)\b|Mali-4|Adreno (\(TM\) )?([3-5]\d\d|6[01]\d)|PowerVR|PVR",
        RegexOptions.IgnoreCase)]
    private static partial Regex WeakGpu { get; }

    [GeneratedRegex(
        @"Adreno (\(TM\) )?(730|740|750|8[3-9]\d|9\d\d)|Mali-G7[12]\d|Mali-G[89]\d\d|Immortalis|Xclipse 9\d\d|Apple (A1[5-9]|A[2-9]\d|M\d)",
        RegexOptions.IgnoreCase)]
    private static partial Regex StrongGpu { get; }

    public static Hardware Hardware
    {
        get => Hardware.Current;
        internal set => Hardware.Current = value;
    }

    public static string Tier { get; private set; } = "high";

    /// <summary>"auto" or the tier that was asked for.</summary>
    public static string Choice { get; private set; } = "auto";

    /// <summary>The scene's size over the surface's.</summary>
    public static float Scale { get; private set; } = 1;

    public static int Msaa { get; private set; } = 1;

    /// <summary>The surface's size, at which the interface is drawn, over the panel's.</summary>
    public static float SurfaceShare { get; private set; } = 1;

    public static float SceneShare => Scale * SurfaceShare;

    /// <summary>The window's own pixels.</summary>
    public static (int w, int h) Panel => panel ??= (Screen.Width, Screen.Height);

    public static int PanelWidth => Panel.w;
    public static bool Phone => Hardware.Mobile || ForcedPhone;
    public static bool ForcedPhone => Switches.Has("-phone");
    public static bool FullSurface => Switches.Has("-fullsurface");
    public static float Dpr => Phone && Screen.Dpi > 0 ? Math.Clamp(Screen.Dpi / 160, 1, 4) : 1;
    public static int ProbeFps => Switches.Int("-maxfps", 0);

    /// <summary>A phone that has to save somewhere.</summary>
    static bool Lowish => Phone && Tier != "high";

    /// <summary>A player waits for frames that the processor draws. Pictures taken without a window may take their time.</summary>
    public static bool WithoutCard
    {
        get => withoutCard ?? (Gpu.IsSoftware && !App.Headless);
        set => withoutCard = value;
    }

    static int ForTheCores => PixelsForACore * Math.Max(Hardware.Cores, FewestCoresCounted);

    static bool Frugal => WithoutCard && Tier == "low";

    public static string? ArgAfter(string name) => Switches.Value(name);

    public static int Rank(string? tier) => tier switch { "low" => 0, "medium" => 1, _ => 2 };

    public static string OfRank(int rank) => rank switch { < 1 => "low", 1 => "medium", _ => "high" };

    /// <summary>Takes the player's setting, "auto" or a tier. "-tier" overrules it, and a developer's tuning both.</summary>
    public static void Choose(string? setting)
    {
        string? forced = ArgAfter("-tier") is ("high" or "medium" or "low") and var tier ? tier : null;
        Choice = GfxTune.Tier ?? forced ?? (string.IsNullOrEmpty(setting) ? "auto" : setting);
        (baseTier, cardScale) = (Guess(), 1);
        Apply(Choice == "auto" ? baseTier : Choice);
    }

    public static string Guess()
    {
        if (!Phone)
            return WithoutCard ? "low" : "high";
        if (WeakGpu.IsMatch(Hardware.GpuName) || Hardware.MemoryMb < LeastMemoryMb || Hardware.Cores < LeastCores)
            return "low";
        return StrongGpu.IsMatch(Hardware.GpuName) ? "high" : "medium";
    }

    /// <param name="force">Chooses the surface anew; otherwise the first one stays, since changing it makes the screen blink.</param>
    public static void Apply(string tier, bool force = false)
    {
        Tier = tier;
        if (tier != "low")
            LiftCap();
        SetLookSwitches();
        DustQuality.Apply();

        float surface = GfxTune.Surface ?? (applied && !force ? SurfaceShare : Lowish ? LowSurface : 1);
        SurfaceShare = SurfaceFor(surface, force);
        Scale = Math.Min((GfxTune.Scale ?? WantedSceneShare()) / SurfaceShare, 1);
        Msaa = GfxTune.Msaa ?? WantedSamples();
        applied = true;

        SetRenderer();
        Log.Info(Summary());
    }

    /// <summary>The window has another size.</summary>
    public static void Window(int w, int h)
    {
        panel = (Math.Max(w, 1), Math.Max(h, 1));
        if (applied)
            Apply(Tier, force: true);
        else
            SurfaceShare = SurfaceFor(SurfaceShare, force: true);
    }

    /// <summary>The counter scene is simple and shows faces close up, so it is drawn finer than the bench.</summary>
    public static void CounterUp(bool on)
    {
        if (on == counterUp)
            return;
        counterUp = on;
        if (applied)
            Apply(Tier);
    }

    /// <summary>Draws on a share of the panel's pixels, which only a phone scales up for free. Gives the share in use.</summary>
    public static float SurfaceFor(float share, bool force = false)
    {
        var (w, h) = Panel;
        if (!Hardware.Mobile)
            return 1;
        if (FullSurface)
            share = 1;
        if (share < 1)
            (w, h) = (Even(share * w), Even(share * h));
        if (force || !FullSurface)
            Screen.Resize(w, h);
        return share;
    }

    public static float LowShare(float own) => Math.Max(own - LowCut, LowFloor) - (LowIsDown ? LowStep : 0);

    /// <summary>While textures are halved, keeps those under this node sharp: the device in the player's hands.</summary>
    public static void FullTextures(Node? root)
    {
        if (!root.Exists() || Texture.SkippedMips <= 0)
            return;
        var materials = root.AllUnder<MeshRenderer>(inactiveToo: true).SelectMany(renderer => renderer.Materials).OfType<Material>();
        foreach (var texture in materials.SelectMany(material => material.Textures))
            texture.KeepsAllMips |= texture.Shape == TextureShape.Flat;
    }

    static int Even(float size) => 2 * (int)MathF.Round(size / 2);

    static float WantedSceneShare()
    {
        float share = Phone ? PhoneSceneShare() : Tier == "low" ? cardScale : 1;
        float forced = Switches.Float("-renderscale", float.NaN);
        if (!float.IsNaN(forced))
            share = Math.Clamp(forced, 0.1f, 2);
        return counterUp ? Math.Max(share, Lowish ? LeastScale : 1) : share;
    }

    static float PhoneSceneShare()
    {
        var (width, most) = Tier switch { "high" => (1440f, 0.9f), "medium" => (900f, 0.85f), _ => (720f, 0.85f) };
        float share = Math.Clamp(width / PanelWidth, LeastScale, most);
        return Tier == "low" ? LowShare(share) : share;
    }

    static int WantedSamples()
    {
        // A software driver takes five times as long with any number above one.
        if (Frugal)
            return 1;
        return (counterUp ? !Lowish : Tier == "high" && !Phone) ? 4 : 2;
    }

    static void SetLookSwitches()
    {
        LookPost.BloomAllowed = GfxTune.Bloom ?? Tier != "low";
        LookPost.PlanarShadows = Phone || Tier != "high";
        LookPost.CheapBloom = LookPost.LdrGrade = Phone || Frugal;
        LookPost.DepthFirst = Phone || Gpu.IsSoftware;
        LookPost.UpscaleInGrade = GfxTune.GradeUpscale ?? (Phone && Tier == "high");
        LookPost.DrawnSharp = GfxTune.Sharp ?? (Phone && Tier == "low" ? LowSharp : 0);
        LookPost.UpscaledSharp = GfxTune.Sharp ?? UpscaledSharp;
        LookPost.Fxaa = GfxTune.Fxaa ?? Frugal;
        LookPost.LongExposure = Frugal;
        LookPost.NoGrain = !GfxTune.Grain ?? Lowish;
        LookPost.Lite = GfxTune.Lite ?? (Phone || Frugal);
    }

    static void SetRenderer()
    {
        RenderQuality.Scale = Frugal && Scale == 1 ? FrugalScale : Scale;
        RenderQuality.Samples = Msaa;
        RenderQuality.Frugal = Frugal;
        RenderQuality.MostPixels = Frugal ? MostFrugalPixels : int.MaxValue;
        RenderQuality.ShadowMapSize = Tier == "low" ? 1024 : 2048;
        RenderQuality.AmbientOcclusion = Tier == "high" && !Phone;
        GfxTune.ApplyMipBias(GfxTune.MipBias ?? (Frugal ? FrugalMipBias : 0));
    }

    static string Summary() =>
        $"[quality] tier {Tier} (choice {Choice}, base {baseTier}{(GfxTune.Tuned ? ", tuned" : "")}): render scale {Scale:0.00}, " +
        $"msaa {Msaa}{(counterUp ? " (counter)" : "")}, shadows {(LookPost.PlanarShadows ? "planar" : RenderQuality.ShadowMapSize)}, " +
        $"bloom {(LookPost.CheapBloom ? "quarter" : "full")}, dpr {Dpr:0.0}, gpu {Hardware.GpuName}";
}
