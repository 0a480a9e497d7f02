/*
 * Appends to the caller's lists, without clearing them, the names that can be played and the
 * sounds going on now. Live reads the state the players leave behind: noted end times for
 * one-shots handed to the collection player, the voices themselves for the rest.
 */
using Tarvik.UI;

namespace Velmora.Base;

// For a sound check: what can be played, and what sounds now.
public static partial class GameAudio
{
    public static void Catalog(List<(string Name, string Kind)> into)
    {
        // The banks' own names add the clips that are still being made.
        string[] registered = [.. MadeClips.Select(clip => clip.Name).Union(Banks.Named.SelectMany(bank => bank.Names))];
        var keys = Enum.GetNames<SfxKey>().Where(key => InCollection(key) && !key.StartsWith("mg_", StringComparison.Ordinal));
        into.AddRange(registered.Except(Dropped).Select(name => (name, "code")));
        // A key that also has a made clip is listed once, as "code", since Play prefers the made
        // clip.
        into.AddRange(keys.Except(registered).Select(key => (key, "clip")));
        into.AddRange(ClipVolumeName.Where(entry => InCollection(entry.Key)).Select(entry => (entry.Value, "clip")));
        into.AddRange(Enum.GetNames<MusicKey>().Where(key => key != nameof(MusicKey.None)).Concat(Background).Select(key => (key, "bgm")));
        into.Add(("synth20", "show"));
    }

    /// <summary>What goes on until it is stopped has -1 seconds left.</summary>
    public static void Live(List<(string Name, string Kind, float K, float Level, float Out, float Left)> into)
    {
        foreach (var (name, (end, k, level, kind)) in sounding)
        {
            // Ended entries are dropped here; the player gives no sign of an end.
            if (Clock.Real >= end)
                sounding.Remove(name);
            else
                into.Add((name, kind, k, level, k * level * Master, (float)(end - Clock.Real)));
        }
        foreach (var (name, (k, level)) in loopsOn)
            into.Add((name, "loop", k, level, k * level * Master, -1));
        // Collection clips with a gain above 1 play on these voices and are never noted in
        // sounding, so none is listed twice.
        foreach (var source in madeSources)
        {
            if (source is not { IsPlaying: true, Clip: { } clip })
                continue;
            float gain = OutOf(clip.Name);
            // Undoes PlayLevelled's k × min(gain, 1): volume 0.25 at gain 0.5 gives k 0.5.
            float k = gain > 0 ? source.Volume / Math.Clamp(gain, Negligible, 1) : 0;
            into.Add((clip.Name, fromCollection.Contains(clip) ? "clip" : "code", k, MixOf(clip.Name), gain * k, SecondsLeft(source)));
        }
        foreach (var (name, bed) in beds.Where(entry => entry.Value.Voice.IsPlaying))
            into.Add((name, "bed", bed.K, MixOf(name), bed.Voice.Volume * MathF.Max(OutOf(name), 1), -1));
        if (musicName != null && MusicSource() is { IsPlaying: true } music)
            into.Add((musicName, "bgm", 1, MixOf(musicName), LevelOf(music), -1));
        foreach (var (name, source, k) in ambience?.Layers() ?? [])
        {
            if (source is { IsPlaying: true, Volume: > Inaudible })
                into.Add((name, "bgm", k, MixOf(name), LevelOf(source), -1));
        }
    }
}
