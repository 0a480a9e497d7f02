using System.Diagnostics.CodeAnalysis;

namespace Velmora.Player;

/// <summary>The developer's view switches, for this run only, and the colour that can stand in for the backdrop.</summary>
public static class CheatView
{
    public const string PrefHex = "velmora.cheat.bg_hex", DefaultHex = "#00FF00";

    /// <summary>Wanted: the plain backdrop, the game's interface hidden, a lower frame rate while nobody touches anything.</summary>
    public static bool Solid, HideUi, Rest;

    /// <summary>The server is having a picture taken, which must show the game as a player sees it.</summary>
    public static bool Shooting;

    public static readonly string[] Swatches = ["#0000FF", "#00FF00", "#FF00FF", "#FFFFFF", "#000000"];

    static string? hex;
    static Colour color;

    /// <summary>The developer's lists and sheet that cover the game; the tools say so.</summary>
    public static Func<bool> PickerOpen, SheetOpen;

    static CheatView()
    {
        Reset();
        App.Stopped += Reset;
    }

    public static bool UiHidden => HideUi && CheatAccess.On;

    public static bool FramesRest => Rest && CheatAccess.On;

    /// <summary>The backdrop's colour, as "#" and six hex digits.</summary>
    public static string Hex
    {
        get
        {
            if (hex == null && !TrySetHex(Preferences.GetText(PrefHex, DefaultHex)))
                TrySetHex(DefaultHex);
            return hex!;
        }
    }

    public static Colour Colour
    {
        get
        {
            _ = Hex;
            return color;
        }
    }

    /// <summary>Takes three or six hex digits, with or without "#", and keeps them; false for anything else.</summary>
    public static bool TrySetHex(string? text)
    {
        string digits = (text ?? "").Trim().TrimStart('#');
        if (digits.Length is not (3 or 6) || !digits.All(char.IsAsciiHexDigit))
            return false;
        if (digits.Length == 3)
            digits = string.Concat(digits.Select(digit => $"{digit}{digit}"));
        hex = "#" + digits.ToUpperInvariant();
        color = Colour.Parse(hex);
        Preferences.Set(PrefHex, hex);
        Preferences.Flush();
        return true;
    }

    [MemberNotNull(nameof(PickerOpen), nameof(SheetOpen))]
    static void Reset()
    {
        PickerOpen = SheetOpen = () => false;
        Solid = HideUi = Rest = Shooting = false;
        (hex, color) = (null, default);
    }
}
