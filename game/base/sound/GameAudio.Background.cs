using Tarvik.UI;

namespace Velmora.Base;

// The music, which the service layer plays and this class levels and ducks, and the street behind it.
public static partial class GameAudio
{
    static string? musicName;
    static AudioPlayer? musicPlayer;
    static float musicMaster = 1;
    static bool musicDucked;
    static Ambience? ambience;

    public static bool Raining { get; private set; }

    /// <summary>An empty name stops the music.</summary>
    public static void PlayMusic(string? name)
    {
        Wake();
        musicName = string.IsNullOrEmpty(name) ? null : name;
        if (musicName == null)
        {
            AudioHandler.IfMade?.StopMusic();
            return;
        }
        Report(musicName, "bgm", 1, MixOf(musicName));
        ApplyMusicVolume();
    }

    public static void StopMusic() => PlayMusic(null);

    public static Voice? MusicSource()
    {
        musicPlayer = musicPlayer.IfAlive() ?? Scene.Find("AudioHandlerHost/MusicPlayer")?.Get<AudioPlayer>();
        return musicPlayer?.Source;
    }

    public static void ApplyMusicVolume()
    {
        if (musicName == null)
            return;
        musicMaster = Master;
        AudioHandler.Instance.PlayMusic(musicName, MusicVolume());
        SetLevel(MusicSource(), OutOf(musicName));
    }

    public static void DuckMusic()
    {
        float duck = DuckK;
        if (duck >= 1 && !musicDucked)
            return;
        if (musicName != null && MusicSource() is { } source)
            source.Volume = duck * MusicVolume();
        musicDucked = duck < 1;
    }

    public static Voice? BackgroundSource(string? name) =>
        string.IsNullOrEmpty(name) ? null : name == musicName ? MusicSource() : ambience?.SourceOf(name);

    /// <summary>Goes on with music or ambience that <see cref="StopNow"/> paused; false when there is nothing to go on with.</summary>
    public static bool Resume(string? name)
    {
        if (BackgroundSource(name) is not { IsPlaying: false } source)
            return false;
        source.Resume();
        if (!source.IsPlaying && name == musicName)
            PlayMusic(name);
        return true;
    }

    public static void Suspend(bool on) => Mixer.Paused = on;

    /// <summary>Installs the player's switches and starts the street; a second call changes nothing.</summary>
    public static void StartAmbience(Func<bool>? soundOn, Func<bool>? musicOn)
    {
        if (ambience.Exists())
            return;
        Wake();
        (GameAudio.soundOn, GameAudio.musicOn) = (soundOn, musicOn);
        ambience = new Node("Ambience").Add<Ambience>();
    }

    public static void SetRain(bool on)
    {
        if (on && !Raining)
            ambience?.ReportRain();
        Raining = on;
    }

    /// <summary>Takes the tune in once it is made, and lets a new master reach it.</summary>
    static void FollowMusic()
    {
        if (musicName == null)
            return;
        bool awaited = MusicOn && Collection?.Coming.Contains(nameof(MusicKey.music)) == true;
        if (awaited && ShopTune.Clip.Get() is { } tune)
        {
            Collection!.Deliver([tune], music: true);
            ApplyMusicVolume();
        }
        // The service layer starts the track again, at no more than full volume, when its switch comes back on.
        if (!Alike(Master, musicMaster))
            ApplyMusicVolume();
        else if (MusicSource() is { } source)
            source.Gain = OutOf(musicName);
    }

    static float MusicVolume() => Math.Clamp(OutOf(musicName), Negligible, 1);

    static void ForgetBackground() =>
        (musicName, musicPlayer, musicMaster, musicDucked, ambience, Raining) = (null, null, 1, false, null, false);
}
