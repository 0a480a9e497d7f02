namespace Velmora.Player;

/// <summary>Binds the save's sound, music and vibration switches to the game's audio and to the service layer.</summary>
public static class Music
{
    public static bool Enabled
    {
        get => Get("music");
        set => Set("music", value);
    }

    public static bool Sound
    {
        get => Get("sound");
        set => Set("sound", value);
    }

    public static bool Haptic
    {
        get => Get("haptic");
        set => Set("haptic", value);
    }

    public static string Mood { get; private set; } = "bench";

    public static bool Raining => GameAudio.Raining;

    public static void Init()
    {
        GameAudio.PlayMusic("music");
        GameAudio.StartAmbience(() => Sound, () => Enabled);
    }

    /// <summary>"music" or "haptic"; any other flag means "sound".</summary>
    public static bool Get(string flag) => Field(flag);

    /// <inheritdoc cref="Get"/>
    public static void Set(string flag, bool on)
    {
        Field(flag) = on;
        Save.Write();
        MediaSettings.Publish(flag is "music" or "haptic" ? flag : "sound", on);
    }

    public static void SetMood(string mood) => Mood = mood;

    public static void SetRain(bool on) => GameAudio.SetRain(on);

    /// <summary>The game has been put away, or is back.</summary>
    public static void Suspend(bool on)
    {
        GameAudio.Suspend(on);
        if (on)
            HapticUtility.StopAll();
    }

    static ref bool Field(string flag)
    {
        if (flag == "music")
            return ref Save.Data.music;
        return ref flag == "haptic" ? ref Save.Data.haptic : ref Save.Data.sound;
    }
}
