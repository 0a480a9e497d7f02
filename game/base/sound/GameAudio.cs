using Tarvik.UI;

namespace Velmora.Base;

/// <summary>
/// The one door through which the game makes sounds, by name and with a loudness k from 0 to 1. Behind a name stands a take, else a
/// made clip, else a clip of the service layer's collection.
/// </summary>
public static partial class GameAudio
{
    const float TapGap = 0.09f, PanelGap = 0.15f;

    static readonly HashSet<string> CollectionKeys = [.. Enum.GetNames<SfxKey>().Where(key => key != nameof(SfxKey.None))];
    static readonly Dictionary<string, double> lastAt = [];
    static readonly List<Voice> madeSources = [];
    static readonly HashSet<Clip> fromCollection = [];
    static readonly Dictionary<string, (double End, float K, float Level, string Kind)> sounding = [];
    static double lastTapAt = -1, lastPanelAt = -1, lastOpenAt = -1;
    static Func<bool>? soundOn, musicOn;
    static bool awake;

    static GameAudio()
    {
        Resources.AddPainter(AudioCollection.ResourcePath, SoundCollection.Empty);
        App.Stopped += Forget;
    }

    /// <summary>Each sound that starts: name, kind ("code", "clip", "loop", "bed", "bgm"), k and mix level.</summary>
    public static event Action<string, string, float, float>? Played;

    /// <summary>The name of each one-shot, grain, loop or bed that has passed the gates. Listeners are dropped when the run ends.</summary>
    public static event Action<string>? Heard;

    public static bool Muted => soundOn?.Invoke() == false;

    public static bool MusicOn => musicOn?.Invoke() != false;

    /// <summary>The sounds' own dice, so that what is heard never changes what the game's seeded dice give.</summary>
    internal static Random Dice { get; private set; } = new();

    static double Now => Clock.UnscaledTime;

    /// <summary>While the game is put away its one-shots would wait, and then all burst out at once.</summary>
    static bool Silenced => Muted || Mixer.Paused;

    /// <summary>The gates here stand in for the collection player's own, which would keep a sound from being laid over itself.</summary>
    public static void LetSoundsLayer() => AudioHandler.DuplicateWindow = 0;

    public static void Play(string? name, float k = 1) => Play(name, k, name != null && Jitter.Contains(name) ? Between(0.92f, 1.08f) : 1);

    public static void Play(string? name, float k, float pitch)
    {
        if (string.IsNullOrEmpty(name) || Dropped.Contains(name))
            return;
        DuckFor(name);
        if ((name == "tap" && !TapMayPass()) || !GapHasPassed(name))
            return;
        Heard?.Invoke(name);
        if (MadeClip(name) is { } clip)
            PlayMade(VariantOf(name, clip), k, pitch);
        else if (!IsMade(name) && Known(name))
            PlayFromCollection(name, name, k, pitch);
    }

    /// <summary>The collection's clip, even where a made clip has the same name.</summary>
    public static void PlayCollection(string? name, float k = 1)
    {
        if (string.IsNullOrEmpty(name) || Dropped.Contains(name))
            return;
        string clip = ClipNamed(name);
        string own = CollectionName(clip)!;
        if (Muted || !Known(clip) || !GapHasPassed(clip))
            return;
        Heard?.Invoke(clip);
        DuckFor(own);
        PlayFromCollection(clip, own, k, Between(0.96f, 1.04f));
    }

    public static void PlayMade(Clip clip, float k, float pitch)
    {
        k = Maths.Clamp01(k);
        Report(clip.Name, "code", k, MixOf(clip.Name));
        PlayLevelled(clip, k, pitch);
    }

    /// <summary>Plays a clip of the caller's at the level of a name, never above full volume; none when it doesn't sound.</summary>
    public static Voice? PlayOwnClip(Clip? clip, string volName)
    {
        if (clip == null || Silenced)
            return null;
        Report(volName, "code", 1, MixOf(volName));
        return PlayOnPool(clip, OutOf(volName), 1);
    }

    /// <summary>Plays a copy of a collection clip that is louder by <paramref name="vol"/>; false when there is none to play.</summary>
    public static bool PlayLouder(string name, float k, float vol, float pitch, string? own)
    {
        if (CollectionClip(name) is not { } clip || Louder(clip, vol) is not { } copy)
            return false;
        if (own != null && own != copy.Name)
            copy = Renamed(clip, copy, own);
        fromCollection.Add(copy);
        if (!Silenced)
            PlayOnPool(copy, k, pitch);
        return true;
    }

    /// <summary>Only names that have a shortest gap are remembered.</summary>
    public static bool PlayedWithin(string name, float seconds) => lastAt.GetValueOrDefault(name) is > 0 and var at && Now - at < seconds;

    /// <summary>Also true for a sound that is still being made.</summary>
    public static bool Has(string? name) => !string.IsNullOrEmpty(name) && (IsMade(name) || InCollection(name));

    public static bool InCollection(string? name) => name != null && CollectionKeys.Contains(name);

    /// <summary>Like <see cref="InCollection"/>, with one warning for each name that isn't.</summary>
    public static bool Known(string name)
    {
        if (InCollection(name))
            return true;
        Log.WarnOnce($"[audio] no sound '{name}' in the AudioCollection");
        return false;
    }

    public static string ClipNamed(string name)
    {
        foreach (var (clip, own) in ClipVolumeName)
        {
            if (own == name)
                return clip;
        }
        return name;
    }

    public static string? CollectionName(string? clip) => clip == null ? null : ClipVolumeName.GetValueOrDefault(clip, clip);

    public static float LengthOf(string name) => CollectionClip(name)?.Seconds ?? 0;

    /// <summary>Also cuts the tap of the touch that opened the panel.</summary>
    public static void PanelOpen()
    {
        if (Now - lastPanelAt < PanelGap)
            return;
        lastPanelAt = lastOpenAt = Now;
        StopNow("tap");
        Play("open");
    }

    public static void PanelClose()
    {
        if (Now - lastPanelAt < PanelGap)
            return;
        lastPanelAt = Now;
        Play("close");
    }

    public static void Report(string name, string kind, float k, float vol) => Played?.Invoke(name, kind, k, vol);

    /// <summary>An idle voice of the pool, which grows as needed.</summary>
    public static Voice FreeMadeSource()
    {
        if (madeSources.Find(static source => !source.IsPlaying) is { } idle)
            return idle;
        madeSources.Add(new Voice());
        return madeSources[^1];
    }

    /// <summary>Notes for <see cref="Live"/> a sound that the collection player was handed.</summary>
    public static void Sounding(string name, string kind, float k, float vol, float pitch, string? clip)
    {
        float seconds = LengthOf(clip ?? name) / Speed(pitch);
        if (!Muted && k * vol > 0 && seconds > 0)
            sounding[name] = (Math.Max(Clock.Real + seconds, sounding.GetValueOrDefault(name).End), k, vol, kind);
    }

    internal static float Between(float min, float max) => float.Lerp(min, max, Dice.NextSingle());

    internal static float SecondsLeft(Voice voice) =>
        voice.Clip is { } clip ? (float)(clip.Frames - voice.Position) / clip.Rate / Speed(voice.Pitch) : 0;

    static float Speed(float pitch) => MathF.Max(MathF.Abs(pitch), 0.05f);

    static bool TapMayPass()
    {
        if (Now - lastTapAt < TapGap || Now - lastOpenAt < PanelGap)
            return false;
        lastTapAt = Now;
        return true;
    }

    static bool GapHasPassed(string name)
    {
        if (!MinGap.TryGetValue(name, out float gap))
            return true;
        if (PlayedWithin(name, gap))
            return false;
        lastAt[name] = Now;
        return true;
    }

    static void PlayFromCollection(string clip, string own, float k, float pitch)
    {
        float level = MixOf(own);
        float gain = level * Master;
        k = Maths.Clamp01(k);
        Report(own, "clip", k, level);
        if (Mixer.Paused || (gain > 1 && PlayLouder(clip, k, gain, pitch, own)))
            return;
        CollectionPlayer().PlaySfx(clip, k * gain, pitch, allowOverlap: false);
        Sounding(own, "clip", k, level, pitch, clip);
    }

    static void PlayLevelled(Clip clip, float k, float pitch)
    {
        if (Silenced)
            return;
        float gain = OutOf(clip.Name);
        PlayOnPool(Louder(clip, gain) ?? clip, k * MathF.Min(gain, 1), pitch);
    }

    static Voice PlayOnPool(Clip clip, float volume, float pitch)
    {
        var source = FreeMadeSource();
        source.Stop();
        (source.Clip, source.Volume, source.Pitch, source.Loop) = (clip, volume, pitch, false);
        source.Play();
        return source;
    }

    /// <summary>Sets the workers going and starts the watch, once in a run.</summary>
    static void Wake()
    {
        if (awake || !App.Running)
            return;
        awake = true;
        LetSoundsLayer();
        StartMaking();
        App.BeforeDraw += Watch;
    }

    /// <summary>After all that a frame has played, so that a duck takes hold in the frame of its sound.</summary>
    static void Watch()
    {
        TakeInWhatIsReady();
        FollowMusic();
        // Two tunes at once: the device's own must be the one that is heard.
        if (WinTunes.Playing || Synth20.TunePlays)
            duckAt = Now;
        DuckMusic();
        WatchBeds();
        if (Muted)
            loopsOn.Clear();
    }

    static void Forget()
    {
        (Played, Heard, soundOn, musicOn, awake, Dice) = (null, null, null, null, false, new Random());
        lastTapAt = lastPanelAt = lastOpenAt = -1;
        lastAt.Clear();
        madeSources.Clear();
        fromCollection.Clear();
        sounding.Clear();
        ForgetLevels();
        ForgetClips();
        ForgetGrains();
        ForgetBeds();
        ForgetBackground();
    }
}
