using System.Diagnostics.CodeAnalysis;

namespace Velmora.MiniGames;

/// <summary>
/// The sounds of the mini-games, by short names. A name is a clip made in code or else the host's recorded takes "mg_name" and
/// "mg_name_1", "mg_name_2" and so on; either way it passes through the host's mix.
/// </summary>
public static partial class MiniAudio
{
    public const string Prefix = "mg_";
    public const int MaxSources = 8;

    const string TakeKind = "mini";
    const string MadeKind = "mini code";
    const string LoopKind = "mini loop";
    const double ScrubGap = 0.07;

    public static Func<bool> SoundOn;

    /// <summary>The gain of an "mg_" name in the host's mix.</summary>
    public static Func<string, float> MixOf;

    public static Func<float> Master;

    /// <summary>A copy of a clip that is louder by a gain above 1, if the host can make one.</summary>
    public static Func<Clip, float, Clip?> Louder;

    /// <summary>For tools: told (name, kind, volume, mix) of every sound that is asked for and exists.</summary>
    public static Action<string, string, float, float>? Played;

    [Lasts(As.Cache)] static readonly Dictionary<string, Clip> _made = [];
    static readonly Dictionary<string, List<string>> _takes = [];
    [Lasts(As.Cache)] static readonly Dictionary<string, string> _keys = [];
    static readonly List<Source> _pool = [];
    static readonly Dictionary<string, (double End, float Volume, float Mix)> _sounding = [];
    static Node? _host;
    static double _lastScrub = -1;

    static MiniAudio()
    {
        Reset();
        App.Stopped += Reset;
    }

    /// <summary>The host's recorded sounds. Without them only the made clips are heard.</summary>
    public static ITakes? Collection
    {
        get;
        set
        {
            field = value;
            BuildTakes();
        }
    }

    public static IReadOnlyCollection<Clip> MadeClips => _made.Values;

    /// <summary>Makes the clips ahead of the first sound.</summary>
    public static void Warm()
    {
        if (App.Running)
            Init();
    }

    public static void Add(Clip clip) => _made[clip.Name] = clip;

    public static void Play(string? name)
    {
        if (name == "scrub" && MayPlay(name))
        {
            Init();
            if (Clock.Real - _lastScrub < ScrubGap)
                return;
            _lastScrub = Clock.Real;
        }
        Play(name, 1, 1);
    }

    public static void Play(string? name, float volume, float pitch = 1)
    {
        if (!MayPlay(name))
            return;
        Init();
        volume = Math.Clamp(volume, 0, 1);
        pitch = ClampPitch(pitch);
        if (_made.TryGetValue(name, out var clip))
            PlayMadeClip(clip, KeyOf(name), volume, pitch);
        else if (Takes(name) is { Count: > 0 } takes)
            PlayTake(takes[Chance.Below(takes.Count)], KeyOf(name), volume, pitch);
    }

    /// <summary>Plays a key of the host's collection by its exact name.</summary>
    public static void PlayKey(string? key, float volume = 1)
    {
        if (!MayPlay(key) || Collection == null)
            return;
        Init();
        if (IsHostKey(key))
            PlayTake(key, key, Math.Clamp(volume, 0, 1), 1);
        else
            Log.WarnOnce($"[audio] no sound '{key}' in the AudioCollection");
    }

    /// <summary>Stops what plays under an "mg_" name or a key of the host.</summary>
    public static void Stop(string? name)
    {
        if (string.IsNullOrEmpty(name) || !App.Running)
            return;
        _sounding.Remove(name);
        foreach (var source in _pool.Where(source => source.Name == name))
            source.Voice.Stop();

        if (name.StartsWith(Prefix, StringComparison.Ordinal))
        {
            string bare = name[Prefix.Length..];
            _loops.GetValueOrDefault(bare)?.Voice.Stop();
            foreach (string take in _takes.GetValueOrDefault(bare, []))
                Collection?.StopAll(take);
        }
        else if (IsHostKey(name))
        {
            Collection?.StopAll(name);
        }
    }

    /// <summary>For tools: adds every name that can be played.</summary>
    public static void Catalog(List<(string Name, string Kind)> into)
    {
        Warm();
        into.AddRange(_takes.Keys.Where(name => !_made.ContainsKey(name)).Select(name => (KeyOf(name), TakeKind)));
        into.AddRange(_made.Keys.Select(name => (KeyOf(name), MadeKind)));
    }

    /// <summary>For tools: adds everything that sounds now. A loop has -1 seconds left.</summary>
    public static void Live(List<(string Name, string Kind, float Volume, float Mix, float Level, float SecondsLeft)> into)
    {
        foreach (var (key, (end, volume, mix)) in _sounding)
        {
            if (Clock.Real >= end)
                _sounding.Remove(key);
            else
                into.Add((key, TakeKind, volume, mix, volume * mix * Master(), (float)(end - Clock.Real)));
        }
        foreach (var source in _pool)
        {
            if (source.Voice is not { IsPlaying: true, Clip: { } clip } voice)
                continue;
            float mix = MixOf(source.Name);
            float gain = mix * Master();
            float nominal = gain > 0 ? voice.Volume / Math.Clamp(gain, 0.0001f, 1) : 0;
            into.Add((source.Name, source.Kind, nominal, mix, gain * nominal, (clip.Frames - voice.Position) / (clip.Rate * voice.Pitch)));
        }
        foreach (var (name, loop) in _loops.Where(loop => loop.Value.Voice.IsPlaying))
            into.Add((KeyOf(name), LoopKind, loop.Nominal, MixOf(KeyOf(name)), loop.Voice.Volume, -1));
    }

    static bool MayPlay([NotNullWhen(true)] string? name) =>
        !string.IsNullOrEmpty(name) && !MiniGames.Paused && App.Running;

    static bool IsHostKey(string key) => key != "None" && Collection?.Keys.Contains(key) == true;

    static float ClampPitch(float pitch) => Math.Clamp(pitch, 0.25f, 3);

    /// <summary>"mg_" + name, made only once: loops ask in every frame.</summary>
    static string KeyOf(string name) => _keys.TryGetValue(name, out string? key) ? key : _keys[name] = Prefix + name;

    [MemberNotNull(nameof(SoundOn), nameof(MixOf), nameof(Master), nameof(Louder))]
    static void Reset() =>
        (SoundOn, MixOf, Master, Louder, Played, Collection) = (() => true, _ => 1, () => 1, (_, _) => null, null, null);

    static void Init()
    {
        if (_host is { Alive: true })
            return;
        _host = new Node("MiniAudio");
        _host.Add(new LoopRunner());
        _made.Clear();
        MiniSynth.AddAll();
    }

    /// <summary>The host node is going: nothing may sound on, and no time of this run may be kept for the next.</summary>
    static void Forget()
    {
        foreach (var voice in _pool.Select(source => source.Voice).Concat(_loops.Values.Select(loop => loop.Voice)))
            voice.Stop();
        _pool.Clear();
        _loops.Clear();
        _sounding.Clear();
        _lastScrub = -1;
    }

    static void BuildTakes()
    {
        _takes.Clear();
        foreach (string key in Collection?.Keys.Where(key => key.StartsWith(Prefix, StringComparison.Ordinal)) ?? [])
        {
            string name = key[Prefix.Length..];
            int cut = name.LastIndexOf('_');
            if (cut > 0 && int.TryParse(name.AsSpan(cut + 1), out _))
                name = name[..cut];
            _takes.TryAdd(name, []);
            _takes[name].Add(key);
        }
    }

    static List<string>? Takes(string name)
    {
        if (!_takes.TryGetValue(name, out var takes) && Collection != null)
            Log.WarnOnce($"[audio] no mini game sound '{name}' (mg_{name} or mg_{name}_<n>) in the AudioCollection");
        return takes;
    }

    static void PlayMadeClip(Clip clip, string key, float volume, float pitch)
    {
        float mix = MixOf(key);
        float gain = mix * Master();
        Played?.Invoke(key, MadeKind, volume, mix);
        var louder = gain > 1 ? Louder(clip, gain) : null;
        PlayOnPool(louder ?? clip, volume * MathF.Min(gain, 1), pitch, key, MadeKind);
    }

    static void PlayTake(string take, string key, float volume, float pitch)
    {
        float mix = MixOf(key);
        float gain = mix * Master();
        Played?.Invoke(key, TakeKind, volume, mix);
        var clip = Collection?.ClipOf(take);
        if (gain > 1 && clip != null && Louder(clip, gain) is { } louder)
        {
            PlayOnPool(louder, volume, pitch, key, TakeKind);
            return;
        }

        Collection?.Play(take, volume * gain, pitch);
        if (volume * mix > 0 && SoundOn() && clip is { Seconds: > 0 })
            _sounding[key] = (Math.Max(Clock.Real + clip.Seconds / pitch, _sounding.GetValueOrDefault(key).End), volume, mix);
    }

    static void PlayOnPool(Clip clip, float volume, float pitch, string name, string kind)
    {
        if (!SoundOn())
            return;
        Source? source = _pool.Find(source => !source.Voice.IsPlaying);
        if (source == null && _pool.Count >= MaxSources)
        {
            // Heard beside the others, but it can't be stopped and isn't listed.
            Mixer.Play(clip, volume, pitch);
            return;
        }
        if (source == null)
            _pool.Add(source = new Source());
        (source.Name, source.Kind) = (name, kind);
        source.Voice.Clip = clip;
        source.Voice.Volume = volume;
        source.Voice.Pitch = pitch;
        source.Voice.Play();
    }

    sealed class Source
    {
        public readonly Voice Voice = new();
        public string Name = "";
        public string Kind = "";
    }
}
