using System.Text.RegularExpressions;

namespace Velmora.Bench;

// The switches and fixed tables of the finale.
public sealed partial class Finale
{
    public static bool CameraDogeShow;

    public static bool UseBakedFinale = true, RestoreFx = true, ReviveLayer = true, RevivePush = true;
    public static bool FinalePush;
    public static float ExplodeHoldAt = -1;

    /// <summary>The knots of the showcase turn: times, degrees and slopes.</summary>
    public static readonly float[] TurnU = [0, 0.14f, 0.52f, 0.76f, 1], TurnDeg = [0, 45, 95, 285, 360],
        TurnSlope = [520, 180, 160, 600, 0];

    /// <summary>The exploded view's corrections, a row each: kind, flag and amount.</summary>
    public static readonly int[] FixKind = [0, 1, 2, 0, 1, 1, 0, 2, 1, 1, 1, 0, 3, 3], FixX = [1, 1, 0, 1, 1, 0, 1, 0, 1, 0, 0, 0, 1, 0];
    public static readonly float[] FixAmt = [0.05f, 0.75f, 1.3f, 0.1f, 0.5f, 0.75f, 0.2f, 1.7f, 0.25f, 0.5f, 0.25f, 0.1f, 0, 0];

    /// <summary>The seconds of each device's own power-on show.</summary>
    public static readonly Dictionary<string, float> ShowTime = new()
    {
        ["brickgame"] = 6.2f,
        ["toaster2"] = 4.4f,
        ["starprojector"] = 4.6f,
        ["instantcamera"] = 1.6f,
        ["bubblemachine"] = 4.6f,
        ["cdboombox"] = 4,
        ["boombox"] = 4,
        ["gramophone"] = 4,
        ["easycube"] = 2.4f,
        ["twistcube"] = 2.4f,
        ["airfryer"] = 3.8f,
        ["gachapon"] = 3.4f,
        ["tealtv"] = 2.6f,
        ["musicbox"] = 5.6f,
        ["spacecatbot"] = 2.8f,
        ["kittyheadset"] = 4.2f,
        ["cottoncandy"] = 4.2f,
        ["dinorobot"] = 3.8f,
        ["pinball"] = 6.4f,
        ["jukebox"] = 5.4f,
        ["gamingpc"] = 4.2f,
        ["miniarcade"] = 3.6f,
    };
    public static bool ScreenDebug => Switches.Has("-finaledebug");
    public static bool FinaleDebug => Switches.Has("-finaledebug");

    // The finale.
    /// <summary>Names of screens and glass.</summary>
    [GeneratedRegex("screen|display|lcd|lens|glass|viewfinder|visor|window|picture tube|crt|monitor", RegexOptions.IgnoreCase)]
    public static partial Regex Optic { get; }
}
