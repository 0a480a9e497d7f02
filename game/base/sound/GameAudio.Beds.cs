using Tarvik.UI;

namespace Velmora.Base;

// The sounds that go on: tool beds under a stroke, the collection's loops, and the ways to stop them.
public static partial class GameAudio
{
    const float BedHoldSeconds = 0.25f, BedFadePerSecond = 3, Inaudible = 0.001f;

    /// <summary>The cut-off in Hz above which a bed is dulled before its body loop is cut.</summary>
    static readonly Dictionary<string, float?> BodySoften = new() { ["paint_bed"] = 4500 };

    static readonly Dictionary<string, ToolBed> beds = [];
    static readonly Dictionary<string, (Clip Source, Clip Loop)> bodyLoops = [];
    static readonly Dictionary<string, (float K, float Level)> loopsOn = [];

    /// <summary>Keeps a bed sounding. Call it in every frame of the stroke: it fades when the calls stop, and k = 0 stops it.</summary>
    public static void Bed(string? name, float k, float pitch = 1, bool body = false)
    {
        if (string.IsNullOrEmpty(name))
            return;
        var bed = beds.GetValueOrDefault(name);
        if (k <= Inaudible || Muted || LoopedClip(name) is not { } clip)
        {
            bed?.Voice.Stop();
            return;
        }

        bed ??= beds[name] = new ToolBed();
        var voice = bed.Voice;
        float gain = OutOf(name);
        if (body)
            clip = BodyLoopOf(name, clip) ?? clip;
        clip = Louder(clip, gain) ?? clip;
        if (voice.Clip != clip)
        {
            voice.Clip = clip;
            voice.Position = Math.Min(voice.Position, clip.Frames - 1);
        }

        (bed.K, bed.SetAt) = (Maths.Clamp01(k), Now);
        (voice.Volume, voice.Pitch) = (bed.K * MathF.Min(gain, 1) * DuckK, pitch);
        if (voice.IsPlaying)
            return;
        voice.Position = Dice.Next(Math.Max(clip.Frames - 1, 1));
        voice.Play();
        Heard?.Invoke(name);
        Report(name, "bed", bed.K, MixOf(name));
    }

    /// <summary>Whether a bed is a stroke with a beginning and an end, which must be held on its body loop.</summary>
    public static bool HeldStroke(string? name) =>
        name == "sand" || (name is "wire_bed" or "scrape_bed" or "scrape_bed_plastic" or "paint_bed" && IsTake(name));

    public static Clip? BodyLoopOf(string name, Clip clip)
    {
        if (bodyLoops.TryGetValue(name, out var kept) && kept.Source == clip)
            return kept.Loop;
        if (GrainSourceOf(name, clip) is not { } source)
            return null;
        if (kept.Loop != null)
            DropLouder(kept.Loop);
        return (bodyLoops[name] = (clip, source.BodyLoop(name, BodySoften.GetValueOrDefault(name)))).Loop;
    }

    public static void StopBeds()
    {
        foreach (var bed in beds.Values)
            bed.Voice.Stop();
    }

    /// <summary>Loops a clip of the collection until <see cref="Stop"/>; one that is looping keeps its level.</summary>
    public static void PlayLoop(string? name, float k = 1)
    {
        if (string.IsNullOrEmpty(name) || Dropped.Contains(name))
            return;
        Heard?.Invoke(name);
        if (!Known(name))
            return;
        float level = MixOf(name);
        k = Maths.Clamp01(k);
        Report(name, "loop", k, level);
        CollectionPlayer().PlaySfxLoop(name, k * level * Master);
        if (!Muted && k * level > 0)
            loopsOn[name] = (k, level);
    }

    /// <summary>Stops a sound of the collection; a made clip of the same name plays on.</summary>
    public static void Stop(string? name)
    {
        if (InCollection(name))
            Stop(name!, name!, madeToo: false);
    }

    /// <summary>Stops whatever sounds under a name; music and ambience are paused instead.</summary>
    public static void StopNow(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return;
        Stop(name, ClipNamed(name), madeToo: true);
        beds.GetValueOrDefault(name)?.Voice.Stop();
        BackgroundSource(name)?.Pause();
    }

    static void Stop(string name, string key, bool madeToo)
    {
        AudioHandler.IfMade?.StopSfx(key);
        sounding.Remove(name);
        loopsOn.Remove(name);
        foreach (var source in madeSources)
        {
            if (source is { IsPlaying: true, Clip: { } clip } && clip.Name == name && (madeToo || fromCollection.Contains(clip)))
                source.Stop();
        }
    }

    static void WatchBeds()
    {
        foreach (var bed in beds.Values)
        {
            if (!bed.Voice.IsPlaying || Now - bed.SetAt < BedHoldSeconds)
                continue;
            bed.Voice.Volume -= BedFadePerSecond * Clock.UnscaledDelta;
            if (bed.Voice.Volume <= Inaudible || Muted)
                bed.Voice.Stop();
        }
    }

    static void ForgetBeds()
    {
        beds.Clear();
        bodyLoops.Clear();
        loopsOn.Clear();
    }

    sealed class ToolBed
    {
        public readonly Voice Voice = new() { Loop = true };
        public double SetAt;
        public float K;
    }
}
