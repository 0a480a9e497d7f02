namespace Velmora.Bench;

/// <summary>The fixed rules of the first twenty jobs. Job indices count from 0.</summary>
public static class Script20
{
    public static bool SheetShown(int index) => index > 2;

    /// <summary>The guiding hand keeps still.</summary>
    public static bool QuietHand(int index) => index == 0;

    /// <summary>The most lines in a solder puzzle; 0 for no limit.</summary>
    public static int SolderCap(int index) => index switch
    {
        < 4 => 5,
        < 7 => 6,
        < 14 => 7,
        < 20 => 8,
        _ => 0,
    };

    /// <summary>An extra line on the bill.</summary>
    public static (string text, int amount)? Bonus(string? deviceKey) =>
        deviceKey == "bellclock" ? (Lang.T("Bill/Tip_Old_Photo_Returned", "📷 Tip: old photo returned"), 5) : null;

    /// <summary>The part that still holds this one, so that taking it off plays a tug.</summary>
    public static string? TugHold(string? deviceKey, string? partId) =>
        (deviceKey, partId) is ("yellowphone", "handset") ? "yp-plug" : null;
}
