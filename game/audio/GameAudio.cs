namespace Velmora.Audio;

/// <summary>The one door through which the game makes sounds, by name. It has none yet: it only tells who listens what was asked for.</summary>
public static class GameAudio
{
    /// <summary>Each sound as it is asked for. Listeners are dropped when the run ends.</summary>
    public static event Action<string>? Played;

    static GameAudio() => App.Stopped += () => (Played, Raining) = (null, false);

    public static float Master => RemoteValues.SoundMaster;

    public static bool Raining { get; private set; }

    /// <summary>A sound's level in the mix.</summary>
    public static float MixOf(string name) => 1;

    /// <summary>An amplified copy of a clip, or none when it can't be made.</summary>
    public static Clip? Louder(Clip clip, float gain) => null;

    public static void PlayMusic(string? name) { }

    public static void StartAmbience(Func<bool> soundOn, Func<bool> musicOn) { }

    public static void SetRain(bool on) => Raining = on;

    public static void Suspend(bool on) => Mixer.Paused = on;

    public static void Play(string name, float level = 1, float pitch = 1) => Played?.Invoke(name);

    public static void PlayCollection(string name, float level = 1) => Play(name, level);

    /// <summary>Ends a looping sound.</summary>
    public static void Stop(string name) { }

    public static void PanelOpen() { }

    public static void PanelClose() { }

    public static bool PlayedWithin(string name, float seconds) => false;
}

public static class FitSounds
{
    /// <summary>The name of the sound with which a part goes back into its seat.</summary>
    public static string Of(Part part) => "place";
}

public static class WinTunes
{
    public static void Prepare(string? name) { }

    public static void Stop(float fadeSeconds) { }
}
