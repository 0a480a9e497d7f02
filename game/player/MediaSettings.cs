using Tarvik.Core;

namespace Velmora.Player;

/// <summary>Shares the player's sound, music, vibration and graphics choices with the service layer, which can't see the save.</summary>
public static class MediaSettings
{
    public const string Request = "tarvik.modules.ui.settings_get_media";
    public const string Saved = "tarvik.modules.ui.settings_media_save";

    /// <summary>From now on the request is answered with sound, haptic, music (1 or 0 each) and graphics.</summary>
    public static void Answer()
    {
        GameRequest<(int, int, int, int)>.Unregister(Request);
        GameRequest<(int, int, int, int)>.Register(
            Request, () => (Bit(Save.Data.sound), Bit(Save.Data.haptic), Bit(Save.Data.music), Graphics(Save.Data.gfx)));
    }

    public static int Graphics(string? gfx) => gfx switch { "high" => 1, "medium" => 2, "low" => 3, _ => 0 };

    public static void Publish(string flag, bool on) =>
        GameEvent<(string, int)>.Emit(Saved, (flag == "haptic" ? "vibrate" : flag, Bit(on)));

    /// <summary>After the record has been replaced.</summary>
    public static void PublishAll()
    {
        Publish("sound", Save.Data.sound);
        Publish("music", Save.Data.music);
        Publish("haptic", Save.Data.haptic);
    }

    static int Bit(bool on) => on ? 1 : 0;
}
