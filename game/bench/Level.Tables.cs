using System.Text.RegularExpressions;

namespace Velmora.Bench;

// The fixed tables that all jobs share, by the topic that reads them.
public sealed partial class Level
{
    /// <summary>Stands in for a list that a plan lacks. Never filled.</summary>
    public static readonly List<string> NoWords = [];

    public static readonly PropertyId EmissiveId = "emissiveFactor", EmissiveFactorId = EmissiveId, StickerId = "_Sticker";
    static readonly PropertyId SurfaceId = "_Surface";
    static readonly PropertyId[] MetalIds = ["_Metallic", "metallicFactor"];

    /// <summary>The puzzles of repairs for which nothing else is given.</summary>
    public static readonly string[] MiniKeys = ["traces", "tape", "rotate", "solder"];

    // Hands and mat.
    public static readonly Quaternion[] CleanViews = BuildCleanViews();
    public static readonly float[] CornerSx = [-1, 1, -1, 1], CornerSz = [-1, -1, 1, 1];
    public static readonly int[] ShowSteps = [8, 18, 32];
    public static readonly Colour Gold = new(1, 209 / 255f, 0.4f), SoftGlowCol = new(1, 0.86f, 0.6f);
    public static bool PhysicalRest = true, TipLanding = true, LampAutoOff = true;
    public static bool FreeGuides, CameraDogeShow;

    // Screws, their holes and mount marks.
    /// <summary>The size of screws from the fifth job on.</summary>
    public const float ScrewK = 0.75f;
    public static readonly Colour HoleGold = Gold.WithAlpha(0.6f), HoleBrown = new(1, 1, 1, 0.8f);
    public static readonly Colour HoleRimDefault = new(0.3f, 0.28f, 0.27f, 0.9f), HoleCoreDefault = new(0.24f, 0.21f, 0.19f);
    public static bool MountMarksOn = true;
    public static bool MountMarks;

    // Cleaning.
    /// <summary>Top, bottom, left, right, front, back.</summary>
    public static readonly string[] SideNames = ["trên", "dưới", "trái", "phải", "trước", "sau"];
    public static readonly Vector3[] SideAxes = [new(0, 1, 0), new(0, -1, 0), new(1, 0, 0), new(-1, 0, 0), new(0, 0, 1), new(0, 0, -1)];
    public static readonly string[] FaceNames = ["+y", "-y", "-x", "+x", "+z", "-z"];
    public static readonly Vector2 SPONGE_FACE = new(1.3f, 0.85f), BRUSH_FACE = new(1.09f, 0.38f);
    public static readonly Vector2 WIRE_FACE = new(1.35f, 0.32f), VAC_FACE = new(1.05f, 0.44f);
    public static bool SprayOval;

    /// <summary>Where a brush's head is sampled.</summary>
    public static readonly Vector2[] HeadPts =
    [
        new(0.5f, 0), new(-0.5f, 0), new(0, 0.5f), new(0, -0.5f), new(1, 0), new(-1, 0),
        new(0, 1), new(0, -1), new(1, 1), new(1, -1), new(-1, 1), new(-1, -1),
    ];

    /// <summary>Where a tool's clearance is probed.</summary>
    public static readonly Vector2[] ClearOffsets =
        [new(0, 0), new(1, 0), new(-1, 0), new(0, 1), new(0, -1), new(0.7f, 0.7f), new(-0.7f, 0.7f), new(0.7f, -0.7f), new(-0.7f, -0.7f)];

    /// <summary>Names of parts with gaps.</summary>
    [GeneratedRegex(@"fan|vent|grille|grill|heat ?sink|radiator|\bfins?\b|slot|turret|rack|filter|keyboard|\bkeys?\b|mesh|guard|coil|gear"
        + "|blade|louver|louvre|duct|intake|cooler|rotor|impeller|comb|cage", RegexOptions.IgnoreCase)]
    public static partial Regex GapName { get; }

    /// <summary>Names of parts that hold things.</summary>
    [GeneratedRegex(@"hopper|chute|tray|bowl|base|skid|seat|\bbin\b|basket|drum|cup|\bpan\b|box|auger|\bbed\b|floor|deck|tub|well|pocket"
        + "|nest|crate|bucket|trough|funnel|feed|screw|cradle|dish|drawer|compartment", RegexOptions.IgnoreCase)]
    public static partial Regex HoldName { get; }

    // Painting.
    /// <summary>One paint of the palette; <c>hex</c> is 0xRRGGBB.</summary>
    public sealed record Paint(int hex, string css, string name, int baseIx)
    {
        public Vector4 fx;
        public string? vi;
    }

    public static readonly Paint[] BasePaints =
    [
        new(0xe5484d, "#e5484d", "cherry red", 0),
        new(0x3b82f6, "#3b82f6", "sky blue", 1),
        new(0xf5c518, "#f5c518", "sunny yellow", 2),
        new(0x30a46c, "#30a46c", "mint green", 3),
        new(0x8e4ec6, "#8e4ec6", "grape purple", 4),
        new(0xf97316, "#f97316", "tangerine", 5),
        new(0xf4a6c6, "#f4a6c6", "bubblegum pink", 6),
        new(0x2b2d33, "#2b2d33", "midnight black", 7),
        new(0xf4f1ea, "#f4f1ea", "milk white", 8),
    ];

    public static Paint[] palette = BasePaints;

    // The finale.
    /// <summary>Names of screens and glass.</summary>
    [GeneratedRegex("screen|display|lcd|lens|glass|viewfinder|visor|window|picture tube|crt|monitor", RegexOptions.IgnoreCase)]
    public static partial Regex Optic { get; }

    public static bool UseBakedFinale = true, RestoreFx = true, ReviveLayer = true, RevivePush = true;
    public static bool FinalePush;
    public static float ExplodeHoldAt = -1;

    /// <summary>The knots of the showcase turn: times, degrees and slopes.</summary>
    public static readonly float[] TurnU = [0, 0.14f, 0.52f, 0.76f, 1], TurnDeg = [0, 45, 95, 285, 360], TurnSlope = [520, 180, 160, 600, 0];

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
}
