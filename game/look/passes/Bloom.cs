using System.Globalization;

namespace Velmora.Look;

/// <summary>The glow round what is brighter than white, by the full chain or the cheap one.</summary>
public sealed class Bloom
{
    const int Levels = 5;
    const float Knee = 0.01f, FadeSeconds = 0.4f;

    /// <summary>The number of weights of each level of the full chain, which is also its Gaussian's width.</summary>
    public static readonly int[] Kernels = [3, 5, 7, 9, 11];

    public static readonly float[][] Coeffs = [.. Kernels.Select(WeightsOf)];

    static readonly string[] DownNames = Numbered("Bloom down"), UpNames = Numbered("Bloom up");
    static readonly string[] AcrossNames = Numbered("Bloom h"), LevelNames = Numbered("Bloom v");

    readonly LookFeature look;
    readonly Texture[] levels = new Texture[Levels + 1];
    double drawnAt = double.NegativeInfinity;

    public Bloom(LookFeature look)
    {
        this.look = look;
        if (Switches.Value("-bloomw")?.Split(',') is not { Length: 5 } words || Number(words[0]) is not { } tight)
            return;
        TightW = tight;
        for (int i = 1; i < Levels; i++)
            ChainW[i] = Number(words[i]) ?? 0;
    }

    /// <summary>The weights of the cheap chain's tight glow and of its levels; "-bloomw" gives others.</summary>
    public float TightW { get; } = 1.1f;

    public float[] ChainW { get; } = [0, 1, 1, 0.35f, 0.25f];

    /// <summary>How much of it shows, 0 to 1.</summary>
    public float Share { get; private set; }

    /// <summary>To be called in each frame: all that is bright changes with the glow, and would be seen to jump.</summary>
    public void Fade(bool wanted)
    {
        float step = App.Headless ? 1 : (float)(Clock.UnscaledTime - drawnAt) / FadeSeconds;
        Share = LookPost.BloomAllowed ? Maths.MoveTowards(Share, wanted ? 1 : 0, step) : 0;
        drawnAt = Clock.UnscaledTime;
    }

    /// <summary>Gives the wide and the tight glow, for the grade to add.</summary>
    public (Texture wide, Texture tight) DrawCheap(Texture picture)
    {
        var size = LookFeature.SizeOf(picture);
        var half = look.Make(LookFeature.Halved(size), "Bloom half", TextureFormat.PackedHdr);
        levels[0] = look.Full("Bloom prefilter", LookPass.BloomPrefilter, half, picture, size, p0: LookPost.BloomThreshold, p1: Knee);
        for (int i = 1; i <= Levels; i++)
        {
            size = LookFeature.SizeOf(levels[i - 1]);
            var smaller = look.Make(LookFeature.Halved(size), DownNames[i], TextureFormat.PackedHdr);
            levels[i] = look.Full("Bloom down", LookPass.BloomDown, smaller, levels[i - 1], size);
        }

        var glow = levels[Levels];
        for (int i = Levels - 1; i >= 1; i--)
        {
            var larger = look.Make(LookFeature.SizeOf(levels[i]), UpNames[i], TextureFormat.PackedHdr);
            glow = look.Full("Bloom up", LookPass.BloomUp, larger, glow, LookFeature.SizeOf(glow), p0: ChainW[i], tex: [levels[i]]);
        }
        return (glow, half);
    }

    /// <summary>Adds the glow to the picture itself.</summary>
    public void DrawFull(RenderTarget picture)
    {
        Vector2 whole = LookFeature.SizeOf(picture), half = LookFeature.Halved(whole), size = half;
        Texture source = look.Full("Bloom high pass", LookPass.BloomHighPass, Make(half, "Bloom bright"), picture, whole,
            p0: LookPost.BloomThreshold, p1: Knee);
        for (int i = 0; i < Levels; i++, size = LookFeature.Halved(size))
        {
            source = look.Full("Bloom blur x", LookPass.BloomGauss, Make(size, AcrossNames[i]), source, size, Vector2.UnitX, Kernels[i],
                coeffs: Coeffs[i]);
            source = levels[i] = look.Full("Bloom blur y", LookPass.BloomGauss, Make(size, LevelNames[i]), source, size, Vector2.UnitY,
                Kernels[i], coeffs: Coeffs[i]);
        }
        var glow = look.Full("Bloom composite", LookPass.BloomComposite, Make(half, "Bloom composite"), null, half,
            p0: LookPost.BloomStrength * Share, p1: LookPost.BloomRadius, tex: levels);
        look.Full("Bloom add", LookPass.BloomAdd, picture, glow, half);
    }

    static float[] WeightsOf(int count) =>
        [.. Enumerable.Range(0, Kernels[^1]).Select(i => i < count ? MathF.Exp(i * -0.5f * i / (count * count)) * 0.39894f / count : 0)];

    static string[] Numbered(string name) => [.. Enumerable.Range(0, Levels + 1).Select(level => name + level)];

    static float? Number(string word) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) && float.IsFinite(number) ? number : null;

    RenderTarget Make(Vector2 size, string name) => look.Make(size, name, TextureFormat.RgbaHalf);
}
