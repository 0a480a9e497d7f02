namespace Velmora.Bench;

/// <summary>
/// The size and colours of a job's holes, as its plan has them. Where the plan is silent, each is chosen so that it shows.
/// </summary>
public sealed class HoleLooks(LevelPlan.Entry? plan)
{
    public const float HoleSizeDefault = 1, HoleDarkDefault = 0.5f;

    public static readonly Colour HoleRimDefault = new(0.3f, 0.28f, 0.27f, 0.9f), HoleCoreDefault = new(0.24f, 0.21f, 0.19f);

    /// <summary>Bare metal, for a hole in a surface that is as dark as the usual rim.</summary>
    static readonly Colour BrightRim = new(0.56f, 0.55f, 0.53f, 0.9f);

    static readonly Dictionary<(Colour, bool deep, bool dark), (Material rim, Material core)> holeTints = [];

    static HoleLooks() => App.Stopped += holeTints.Clear;

    public float HoleSize => Maths.Clamp(plan?.holeSize ?? HoleSizeDefault, 0.3f, 3);
    public float HoleDark => Maths.Clamp01(plan?.holeDark ?? HoleDarkDefault);
    public bool DarkHoles => plan?.darkHoles ?? false;

    public bool IsOff(string id) => plan?.noHoles?.Contains(id) == true;

    /// <summary>None when the plan says nothing of this mark's size.</summary>
    public float? SizeOf(string id) => plan == null ? null
        : plan.Lines.HoleScales.TryGetValue(id, out float own) ? own * HoleSize
        : plan.holeSize != null ? HoleSize
        : null;

    /// <summary>In head widths, in the mark's own frame.</summary>
    public Vector3 NudgeOf(string id) =>
        plan?.Lines.HoleNudges.GetValueOrDefault(id) is { } nudge ? new Vector3(nudge.X, nudge.Z, nudge.Y) : default;

    /// <summary>As light, for the vertices.</summary>
    public (Colour rim, Colour core) ColoursOf(HoleMark mark)
    {
        var own = plan?.Lines.HoleColours.GetValueOrDefault(mark.screw) ?? default;
        var (rimText, coreText) = (own.Rim ?? plan?.holeRim, own.Core ?? plan?.holeCore);
        var rim = HoleVertexColour(HoleColourOf(rimText, HoleRimDefault), HoleDark);
        var core = HoleVertexColour(HoleColourOf(coreText, HoleCoreDefault), HoleDark);
        bool unplanned = string.IsNullOrEmpty(rimText) && string.IsNullOrEmpty(coreText) && plan?.holeDark == null;
        return (unplanned && Contrast(rim.Srgb, core.Srgb, mark.col).faint ? BrightRim.Linear : rim, core);
    }

    public static (float contrast, bool faint) Contrast(Colour rim, Colour core, Colour surface)
    {
        var weights = new Vector3(0.299f, 0.587f, 0.114f);
        var (toRim, toCore) = (rim.Rgb - surface.Rgb, core.Rgb - surface.Rgb);
        float contrast = MathF.Max(MathF.Abs(Vector3.Dot(toRim, weights)), MathF.Abs(Vector3.Dot(toCore, weights)));
        return (contrast, contrast < 0.15f && toRim.Length() < 0.2f && toCore.Length() < 0.2f);
    }

    /// <summary>A text changes the hue, never the opacity.</summary>
    public static Colour HoleColourOf(string? hex, Colour usual) =>
        Colour.TryParse(hex, out var colour) ? colour.WithAlpha(usual.A) : usual;

    public static Colour HoleVertexColour(Colour colour, float dark) =>
        Colour.From(Vector3.Min(colour.Rgb * Maths.Lerp(1.7f, 0.3f, dark), Vector3.One), colour.A).Linear;

    /// <summary>Materials for a rim and a core that take after a surface's colour.</summary>
    public static (Material rim, Material core) Tinted(Colour surface, bool deep, bool dark)
    {
        var c = Vector3.Round(surface.Rgb * 64) / 64;
        var key = (Colour.From(c), deep && !dark, dark);
        if (holeTints.TryGetValue(key, out var known))
            return known;

        var (rim, core) = Vector3.Dot(c, new Vector3(0.2126f, 0.7152f, 0.0722f)) switch
        {
            > 0.42f when !dark => (Colour.From(Grey(0.35f) * 0.5f, 0.95f), Grey(0.45f) * 0.22f),
            < 0.12f => (Colour.From(Vector3.Lerp(c, new(0.92f, 0.88f, 0.8f), 0.6f), 0.95f),
                Vector3.Lerp(c, new(0.78f, 0.74f, 0.68f), 0.45f)),
            _ when dark => (Colour.From(Grey(0.4f) * 0.45f, 0.95f), Grey(0.5f) * 0.16f),
            _ when deep => (Colour.From(Grey(0.3f) * 0.7f, 0.9f), Grey(0.4f) * 0.44f),
            _ => (Colour.From(Grey(0.2f) * 0.9f, 0.9f), Grey(0.3f) * 0.8f),
        };
        return holeTints[key] = (Flat(rim, HoleMeshes.HoleQueue), Flat(Colour.From(core), HoleMeshes.HoleQueue + 1));

        Vector3 Grey(float share) => Vector3.Lerp(c, new Vector3(Vector3.Sum(c) / 3), share);
        static Material Flat(Colour colour, int queue) => new(Shader.SpriteName) { Colour = colour, Queue = queue };
    }
}
