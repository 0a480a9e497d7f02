/*
 * Plays effects through a pool of players and music through one player of its own, finding clips
 * by key. An effect needs the sound switch on and a real key; PlayerFor then takes a free player
 * and notes the key, so that StopSfx and PlaySfxLoop can find it. The music asked for is
 * remembered as a key and a volume, and starts later if the switch is off or the clip is still
 * being made. The collection's Grew event and the settings events drive those later starts.
 */
using System.Collections;
using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using Tarvik.Services;
using Tarvik.Services.Network;
using Media = (int Sound, int Vibrate, int Music, int GraphicSettings);

namespace Tarvik.UI;

/// <summary>Plays the collection's music and effects by key, under the player's sound and music switches.</summary>
public sealed class AudioHandler
{
    public const int SFX_POOL_SIZE = 10;
    public const string MediaChanged = "tarvik.modules.ui.settings_media_changed";

    const string NoKey = "None";
    const float UsualWindow = 0.05f, RestingVolume = 0.08f, SfxVolume = 0.65f, MusicVolume = 0.3f;

    /// <summary>Seconds within which a repeat of one effect is dropped; 0 lets every repeat through.</summary>
    public static float DuplicateWindow = UsualWindow;

    static AudioHandler? _instance;

    readonly AudioCollection? _collection = Resources.Load<AudioCollection>(AudioCollection.ResourcePath);
    readonly Dictionary<string, Clip> _sfxClips = [], _musicClips = [];
    readonly List<AudioPlayer> _sfxPool = [];
    /// <summary>
    /// An entry stays after its sound has ended, until the player is reused or dies, so readers
    /// must check IsPlaying as well as the key.
    /// </summary>
    readonly OrderedDictionary<AudioPlayer, string> _sfxPlayerMap = [];
    readonly Dictionary<string, double> _lastSfxTime = [];
    readonly AudioPlayer? _musicPlayer;
    readonly Node? _audioHost;
    string? _cachedMusicKey;
    float _cachedVolume = RestingVolume;
    bool _isSoundOn = true, _isMusicOn = true;
    /// <summary>
    /// True only while the remembered track waits for its clip; ReadCollection then asks for it
    /// again.
    /// </summary>
    bool _musicAwaited;

    static AudioHandler() => App.Stopped += () => (_instance, DuplicateWindow) = (null, UsualWindow);

    AudioHandler()
    {
        // Without a collection there are no players, no host and no listeners, so the calls that
        // play find nothing to play on.
        if (_collection == null)
        {
            Log.Error("AudioCollection not found in Resources. Please create one.");
            return;
        }
        ReadCollection();
        _collection.Grew += ReadCollection;
        _audioHost = new Node("AudioHandlerHost");
        for (int i = 0; i < SFX_POOL_SIZE; i++)
            CreateSfxPlayer();
        _musicPlayer = NewPlayer("MusicPlayer");
        InitializeSettings();
    }

    public static AudioHandler Instance => _instance ??= new AudioHandler();

    /// <summary>For those who only want to stop something: none until the handler is first used.</summary>
    public static AudioHandler? IfMade => _instance;

    public void PlaySfx(string? key, float volumeScale = SfxVolume, bool allowOverlap = false) =>
        PlaySfx(key, volumeScale, 1, allowOverlap);

    public void PlaySfx(string? key, float volumeScale, float pitch, bool allowOverlap)
    {
        // IsDuplicate comes last because it records the time: a call that is muted, silent or
        // without a key mustn't block a later one.
        if (volumeScale <= 0 || !MayPlay(key) || IsDuplicate(key, allowOverlap))
            return;
        if (SfxClip(key) is { } clip)
            PlayerFor(key)?.PlayOneShot(clip, volumeScale, pitch);
    }

    /// <summary>Does nothing while the key sounds, as a loop or otherwise.</summary>
    public void PlaySfxLoop(string? key, float volumeScale = SfxVolume)
    {
        if (volumeScale <= 0 || !MayPlay(key))
            return;
        PruneDeadPlayers();
        foreach (var (player, playing) in _sfxPlayerMap)
        {
            if (playing == key && player.IsPlaying)
                return;
        }
        if (SfxClip(key) is { } clip)
            PlayerFor(key)?.Play(clip, loop: true, volumeScale);
    }

    /// <summary>
    /// With stopAll false, only the first player found sounding this key is stopped.
    /// </summary>
    public void StopSfx(string? sfxName, bool stopAll = true)
    {
        PruneDeadPlayers();
        foreach (var (player, playing) in _sfxPlayerMap)
        {
            if (playing != sfxName || !player.IsPlaying)
                continue;
            player.Stop();
            if (!stopAll)
                return;
        }
    }

    public void PlaySfxSequence(params string[]? keys)
    {
        if (keys is not [_, ..] || !_isSoundOn)
            return;
        // One player serves the whole sequence, so its clips follow each other and don't overlap.
        if (GetAvailableSfxPlayer() is { } player)
            CoroutineRunner.Instance.StartRoutine(Sequence(player, keys));
        else
            Log.Warn("No available SFX player for sequence.");
    }

    public void PlayRandomSfx(params string[]? keys)
    {
        if (keys is [_, ..] && _isSoundOn)
            PlaySfx(keys[Chance.Below(keys.Length)]);
    }

    public void PlaySfxWithRandomPitch(string? key, float minPitch = 0.9f, float maxPitch = 1.1f)
    {
        // Looks the clip up directly, so a missing key gives no warning and the repeat filter
        // doesn't apply.
        if (MayPlay(key) && _sfxClips.TryGetValue(key, out var clip))
            PlayerFor(key)?.PlayOneShot(clip, pitch: Chance.Between(minPitch, maxPitch));
    }

    /// <summary>Asked for while music is off, or before its clip is made, it starts when it can.</summary>
    public void PlayMusic(string? key, float volumeScale = MusicVolume)
    {
        if (volumeScale <= 0)
            return;
        (_cachedMusicKey, _cachedVolume, _musicAwaited) = (key, volumeScale, false);
        // Null, empty and "None" all mean silence; StopMusic also clears the request stored just
        // above.
        if (!IsKey(key))
        {
            StopMusic();
            return;
        }
        // The request is already stored, so OnMusicChanged can start it when the switch goes on.
        if (!_isMusicOn || !_musicPlayer.Exists())
            return;

        if (_musicClips.TryGetValue(key, out var clip))
        {
            // Asking again for the track that is playing doesn't restart it.
            if (_musicPlayer.Source.Clip != clip || !_musicPlayer.IsPlaying)
                _musicPlayer.Play(clip, loop: true, volumeScale);
        }
        else if (IsComing(key))
        {
            _musicAwaited = true;
        }
        else
        {
            Log.Warn($"Music with key '{key}' not found in AudioCollection.");
        }
    }

    /// <summary>
    /// Forgets the track too, so switching music on later doesn't bring it back. Switching music
    /// off stops the player but keeps the key.
    /// </summary>
    public void StopMusic()
    {
        (_cachedMusicKey, _cachedVolume, _musicAwaited) = (null, RestingVolume, false);
        _musicPlayer?.Stop();
    }

    public void PauseMusic()
    {
        if (_isMusicOn)
            _musicPlayer?.Pause();
    }

    public void ContinueMusic()
    {
        if (_isMusicOn)
            _musicPlayer?.Continue();
    }

    /// <summary>Only chooses the track that starts when music is switched on; one that plays is left alone.</summary>
    public void CrossFadeMusic(string? newMusicKey, float fadeDuration = 1)
    {
        if (!_isMusicOn)
            PlayMusic(newMusicKey);
    }

    static bool IsKey([NotNullWhen(true)] string? key) => !string.IsNullOrEmpty(key) && key != NoKey;

    /// <summary>
    /// Alive is asked before each clip, so the routine ends once its player is gone. Clips of 0.5
    /// and 1.2 seconds start at 0 and 0.5, and the wait ends at 1.7.
    /// </summary>
    static IEnumerator Sequence(AudioPlayer player, IEnumerable<Clip> clips)
    {
        foreach (var clip in clips.TakeWhile(_ => player.Alive))
        {
            player.Play(clip);
            yield return Wait.Seconds(clip.Seconds);
        }
    }

    /// <summary>
    /// Unless the symbol is defined, calls to this are left out along with their arguments, so no
    /// stack trace is taken.
    /// </summary>
    [Conditional("TARVIK_DEBUG_LOG")]
    static void LogDuplicate(string key, double gapMs, bool suppressed) => Log.Warn(
        $"[SFX-DUP] '{key}' bi goi lai sau {gapMs:F0}ms -> {(suppressed ? "da chan" : "van phat (allowOverlap)")}\n{new StackTrace()}");

    /// <summary>
    /// Keys without a clip are skipped. The query is lazy: each key is looked up when its turn
    /// comes, so a clip delivered meanwhile is found.
    /// </summary>
    IEnumerator Sequence(AudioPlayer player, string[] keys) =>
        Sequence(player, keys.Select(key => _sfxClips.GetValueOrDefault(key)).OfType<Clip>());

    bool MayPlay([NotNullWhen(true)] string? key) => _isSoundOn && IsKey(key);

    bool IsComing(string key) => _collection?.Coming.Contains(key) == true;

    void ReadCollection()
    {
        Read(_collection!.sfxClips, _sfxClips);
        Read(_collection.musicClips, _musicClips);
        // If the clip still hasn't come, PlayMusic sets the flag again for the next delivery.
        // During construction the flag is false, so the music player needn't exist yet.
        if (_musicAwaited)
            PlayMusic(_cachedMusicKey, _cachedVolume);

        static void Read(List<Clip?> clips, Dictionary<string, Clip> byKey)
        {
            byKey.Clear();
            foreach (var clip in clips.OfType<Clip>())
            {
                if (!byKey.TryAdd(clip.Name, clip))
                    Log.WarnOnce($"[audio] two clips named '{clip.Name}' in the AudioCollection: the first plays");
            }
        }
    }

    void InitializeSettings()
    {
        var media = GameRequest<Media>.Request(HapticConst.UI_SETTINGS_EVENT_GET);
        (_isSoundOn, _isMusicOn) = (media.Sound == 1, media.Music == 1);
        GameEvent<(string Name, int Value)>.Register(HapticConst.UI_SETTINGS_EVENT_SAVE, setting =>
        {
            if (setting.Name == "sound")
                SwitchSound(setting.Value == 1);
            else if (setting.Name == "music")
                SwitchMusic(setting.Value == 1);
        });
        GameEvent<Media>.Register(MediaChanged, changed =>
        {
            SwitchSound(changed.Sound == 1);
            // Only a real change gets through, so altering another setting leaves the music alone.
            if (_isMusicOn != (changed.Music == 1))
                SwitchMusic(!_isMusicOn);
        });
    }

    /// <summary>One-shots end by themselves; a loop would sound on for ever.</summary>
    void SwitchSound(bool on)
    {
        _isSoundOn = on;
        // The test of "on" sits in the filter: switching sound on stops nothing.
        foreach (var player in _sfxPool.Where(player => !on && player.Source.Loop))
            player.Stop();
    }

    void SwitchMusic(bool on)
    {
        _isMusicOn = on;
        OnMusicChanged();
    }

    void OnMusicChanged()
    {
        if (!_isMusicOn)
            _musicPlayer?.Stop();
        else if (_cachedMusicKey != null)
            PlayMusic(_cachedMusicKey, _cachedVolume);
    }

    /// <summary>
    /// With a window of 0.05, a play at 1.00 drops a repeat at 1.03, but one at 1.06 passes: a
    /// dropped call isn't recorded, so the gap still counts from 1.00. Unscaled time keeps the
    /// window the same when the game slows or pauses. With allowOverlap the repeat plays and is
    /// recorded.
    /// </summary>
    bool IsDuplicate(string key, bool allowOverlap)
    {
        if (DuplicateWindow <= 0)
            return false;
        double now = Clock.UnscaledTime;
        if (_lastSfxTime.TryGetValue(key, out double last) && now - last < DuplicateWindow)
        {
            LogDuplicate(key, (now - last) * 1000, suppressed: !allowOverlap);
            if (!allowOverlap)
                return true;
        }
        _lastSfxTime[key] = now;
        return false;
    }

    Clip? SfxClip(string key)
    {
        if (!_sfxClips.TryGetValue(key, out var clip) && !IsComing(key))
            Log.Warn($"SFX with key '{key}' not found in AudioCollection.");
        return clip;
    }

    AudioPlayer? PlayerFor(string key)
    {
        var player = GetAvailableSfxPlayer();
        if (player != null)
            _sfxPlayerMap[player] = key;
        return player;
    }

    AudioPlayer? GetAvailableSfxPlayer()
    {
        PruneDeadPlayers();
        // When all players are busy the pool grows beyond SFX_POOL_SIZE. Null comes back only when
        // none is free and the host is gone.
        return _sfxPool.Find(static player => !player.IsPlaying) ?? (_audioHost.Exists() ? CreateSfxPlayer() : null);
    }

    void PruneDeadPlayers()
    {
        _sfxPool.RemoveAll(static player => !player.Alive);
        // Goes backwards, so removing an entry doesn't shift those still to be checked.
        for (int i = _sfxPlayerMap.Count - 1; i >= 0; i--)
        {
            if (!_sfxPlayerMap.GetAt(i).Key.Alive)
                _sfxPlayerMap.RemoveAt(i);
        }
    }

    AudioPlayer CreateSfxPlayer()
    {
        var player = NewPlayer($"SfxPlayer_{_sfxPool.Count}");
        _sfxPool.Add(player);
        return player;
    }

    AudioPlayer NewPlayer(string name) => new Node(name, _audioHost).Add<AudioPlayer>();
}
