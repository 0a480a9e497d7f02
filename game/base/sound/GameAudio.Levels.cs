namespace Velmora.Base;

// A sound's gain is k × its mix level × the master. Up to 1 that is its voice's volume; the rest goes into a louder copy of the clip.
public static partial class GameAudio
{
    public const float DuckHold = 0.12f, DuckBack = 0.5f, DuckFloor = 0.398f;
    public const float MasterMin = 0.01f, MasterMax = 10, DefaultMaster = 1.4125f, MaxBoost = Voice.MostGain;

    const double LongAgo = -99;
    const float Negligible = 0.0001f;

    /// <summary>Whether the remote configuration decides the master.</summary>
    public static bool UseCmsMaster;

    static readonly Dictionary<string, float> mix = [];
    static readonly Dictionary<Clip, (float Gain, Clip Copy)> louder = [];
    static double duckAt = LongAgo;

    public static IReadOnlyDictionary<string, float> Mixed => mix;
    public static IReadOnlyDictionary<string, float> Settled => Volumes;
    public static float? MasterSet { get; private set; }
    /// <summary>The loudness that the content service asks for.</summary>
    public static Func<float> CmsMaster = () => DefaultMaster;

    public static float Master => Math.Clamp(MasterSet ?? (UseCmsMaster ? CmsMaster() : DefaultMaster), MasterMin, MasterMax);
    public static float MasterDb => 20 * MathF.Log10(Master);

    /// <summary>The factor on the music and the beds: down at once under a ducker, held, and eased back.</summary>
    public static float DuckK => Now - duckAt >= DuckHold + DuckBack
        ? 1
        : float.Lerp(DuckFloor, 1, Maths.Smooth((float)(Now - duckAt - DuckHold) / DuckBack));

    public static float MixOf(string? name) => name != null && mix.TryGetValue(name, out float level) ? level : SettledOf(name);

    public static float SettledOf(string? name) => name == null ? 1 : Volumes.GetValueOrDefault(name, 1);

    public static float OutOf(string? name) => MixOf(name) * Master;

    public static void SetMix(string? name, float v)
    {
        if (string.IsNullOrEmpty(name))
            return;
        v = Math.Clamp(v, 0, MaxBoost);
        if (Alike(v, SettledOf(name)))
            mix.Remove(name);
        else
            mix[name] = v;
        if (name == musicName)
            ApplyMusicVolume();
    }

    public static void ClearMix()
    {
        mix.Clear();
        ApplyMusicVolume();
    }

    /// <summary>Forces the master; none lets it go again.</summary>
    public static void SetMaster(float? factor)
    {
        MasterSet = factor is { } value ? Math.Clamp(value, MasterMin, MasterMax) : null;
        ApplyMusicVolume();
    }

    public static void DuckFor(string name)
    {
        if (Duckers.Contains(name))
            duckAt = Now;
    }

    /// <summary>A level above 1 becomes the voice's gain, under its limiter.</summary>
    public static void SetLevel(Voice? s, float v)
    {
        if (s != null)
            (s.Volume, s.Gain) = (v, v);
    }

    public static float LevelOf(Voice? s) => s == null ? 0 : s.Volume * s.Gain;

    /// <summary>The clip itself for a gain up to 1, else its amplified and limited copy; none for a clip without samples.</summary>
    public static Clip? Louder(Clip? clip, float gain)
    {
        if (clip == null || gain <= 1 + Negligible)
            return clip;
        gain = MathF.Min(gain, MaxBoost);
        if (louder.TryGetValue(clip, out var kept) && MathF.Abs(kept.Gain - gain) < Negligible)
            return kept.Copy;
        if (clip.Frames < 1)
            return null;

        float[] samples = [.. clip.Samples];
        Loudness.Limit(samples, clip.Channels, gain, clip.Rate);
        DropLouder(clip);
        return (louder[clip] = (gain, new Clip(clip.Name, samples, clip.Channels, clip.Rate))).Copy;
    }

    static Clip Renamed(Clip original, Clip copy, string name)
    {
        var renamed = new Clip(name, copy.Samples, copy.Channels, copy.Rate);
        if (louder.TryGetValue(original, out var kept) && kept.Copy == copy)
            louder[original] = (kept.Gain, renamed);
        return renamed;
    }

    static void DropLouder(Clip clip)
    {
        if (louder.Remove(clip, out var old))
            fromCollection.Remove(old.Copy);
    }

    static bool Alike(float a, float b) => MathF.Abs(a - b) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);

    static void ForgetLevels()
    {
        (UseCmsMaster, MasterSet, duckAt) = (false, null, LongAgo);
        mix.Clear();
        louder.Clear();
    }
}
