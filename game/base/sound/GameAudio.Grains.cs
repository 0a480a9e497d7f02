namespace Velmora.Base;

public static partial class GameAudio
{
    public const int GrainCount = GrainSource.GrainCount, GrainSetsKept = 32;

    const float GrainReportGap = 0.25f;

    static readonly Dictionary<string, GrainSource> grainSource = [];
    static readonly Dictionary<(string Name, int LengthMs, int RiseMs), Clip[]> grainSets = [];
    static readonly Dictionary<string, int> grainLast = [];
    static readonly Dictionary<string, double> grainToldAt = [];

    /// <summary>Plays a slice of a made clip, <paramref name="len"/> seconds long, that fades in over <paramref name="rise"/>.</summary>
    public static void Grain(string? name, float k, float pitch, float len, float rise)
    {
        if (LoopedClip(name) is not { } clip || GrainsOf(clip.Name, clip, len, rise) is not { } grains)
            return;
        name = clip.Name;
        Heard?.Invoke(name);
        k = Maths.Clamp01(k);
        if (!grainToldAt.TryGetValue(name, out double told) || Now - told >= GrainReportGap)
        {
            grainToldAt[name] = Now;
            Report(name, "code", k, MixOf(name));
        }
        if (!Muted)
            PlayLevelled(grains[AnotherOf(GrainCount, grainLast, name)], k, pitch);
    }

    /// <summary>Lengths go in steps of 10 ms, so that a stroke whose speed wavers comes back to the same few sets.</summary>
    public static Clip[]? GrainsOf(string name, Clip clip, float len, float rise)
    {
        if (GrainSourceOf(name, clip) is not { } source)
            return null;
        int lengthMs = Math.Clamp(10 * Maths.RoundEven(100 * len), 20, 1000);
        int riseMs = Math.Clamp(10 * Maths.RoundEven(100 * rise), 0, 500);
        if (grainSets.TryGetValue((name, lengthMs, riseMs), out var grains))
            return grains;
        if (grainSets.Count >= GrainSetsKept)
            DropGrainSets();
        return grainSets[(name, lengthMs, riseMs)] = source.Grains(name, lengthMs, riseMs);
    }

    public static void DropGrainSets()
    {
        foreach (var grain in grainSets.Values.SelectMany(grains => grains))
            DropLouder(grain);
        grainSets.Clear();
    }

    /// <summary>The clip for a bed or a grain; a name that stands for nothing is warned of as a one-shot's is.</summary>
    static Clip? LoopedClip(string? name)
    {
        if (string.IsNullOrEmpty(name) || Dropped.Contains(name))
            return null;
        var clip = MadeClip(name);
        if (clip == null && !IsMade(name))
            Known(name);
        return clip;
    }

    static GrainSource? GrainSourceOf(string name, Clip clip)
    {
        if (grainSource.TryGetValue(name, out var source) && source.Clip == clip)
            return source;
        if (source != null)
            DropGrainSets();
        return clip.Frames > 0 ? grainSource[name] = GrainSource.Read(clip) : null;
    }

    static void ForgetGrains()
    {
        grainSource.Clear();
        grainSets.Clear();
        grainLast.Clear();
        grainToldAt.Clear();
    }
}
