/*
 * Holds the tuning numbers, fixed tables, switches and name patterns of cleaning, all static and
 * so shared by every level. The tuning numbers are plain mutable fields that ReadSwitches fills,
 * first from the static constructor and again whenever App.Starting is raised. The old-behaviour
 * switches are looked up anew at each read instead, so the two kinds can pick up a change at
 * different times.
 */
using System.Text.RegularExpressions;

namespace Velmora.Bench;

// The switches and fixed tables of cleaning.
public sealed partial class Cleaning
{
    // Tuning of the cleaning tools.
    public static float SCRAPER_K, BLADE_STRETCH, ScraperSizeNew;
    public static float BRUSH_K, BRUSH_SOFT, BRUSH_STREAK, BRUSH_SHARE, BRUSH_TURN;
    public static float SPONGE_K, SPONGE_SOFT, SPONGE_PAD;

    /// <summary>Wiping touches a second of a moving cleaning tool.</summary>
    public static float TOUCH_RATE;

    /// <summary>Top, bottom, left, right, front, back.</summary>
    public static readonly string[] SideNames = ["trên", "dưới", "trái", "phải", "trước", "sau"];
    /// <summary>
    /// Opposite sides stand next to each other, so index ^ 1 gives the other side: 2 is (1, 0, 0)
    /// and 3 is (-1, 0, 0). Keep the pairs together when reordering.
    /// </summary>
    public static readonly Vector3[] SideAxes = [new(0, 1, 0), new(0, -1, 0), new(1, 0, 0), new(-1, 0, 0), new(0, 0, 1), new(0, 0, -1)];
    public static readonly string[] FaceNames = ["+y", "-y", "-x", "+x", "+z", "-z"];
    /// <summary>
    /// X is the longer extent: the brush's face is about 2.9 times as long as it is wide (1.09 /
    /// 0.38), the sponge's about 1.5 times.
    /// </summary>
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
    public static bool LiftClean => Switches.Has("-liftclean");
    /// <summary>
    /// ShownLeft then takes MeterLeft as it is, without the addition for dirty zones. Otherwise an
    /// amount of 0.2 with 0.5 of the zones left shows as 0.2 + 0.8 * 0.035 = 0.228.
    /// </summary>
    public static bool OldMeter => Switches.Has("-oldmeter");
    public static bool OldEntryBox => Switches.Has("-oldentrybox");
    public static bool OldCleanFeel => Switches.Has("-oldclean");
    public static bool BladeLog => Switches.Has("-bladelog");

    /// <summary>Names of parts with gaps.</summary>
    [GeneratedRegex(@"fan|vent|grille|grill|heat ?sink|radiator|\bfins?\b|slot|turret|rack|filter|keyboard|\bkeys?\b|mesh|guard|coil|gear"
        + "|blade|louver|louvre|duct|intake|cooler|rotor|impeller|comb|cage", RegexOptions.IgnoreCase)]
    public static partial Regex GapName { get; }

    /// <summary>Names of parts that hold things.</summary>
    [GeneratedRegex(@"hopper|chute|tray|bowl|base|skid|seat|\bbin\b|basket|drum|cup|\bpan\b|box|auger|\bbed\b|floor|deck|tub|well|pocket"
        + "|nest|crate|bucket|trough|funnel|feed|screw|cradle|dish|drawer|compartment", RegexOptions.IgnoreCase)]
    public static partial Regex HoldName { get; }

    static Cleaning()
    {
        ReadSwitches();
        App.Starting += ReadSwitches;
    }

    /// <summary>
    /// Assigns each tuning number unconditionally, so a repeated run overwrites values set in
    /// between. A new number needs its line here, or it stays 0.
    /// </summary>
    static void ReadSwitches()
    {
        SCRAPER_K = Level.ArgF("-scraperk", 0);
        BLADE_STRETCH = Level.ArgF("-bladestretch", 1.5f);
        ScraperSizeNew = Level.ArgF("-scrapersize", 0.6f);
        BRUSH_K = Level.ArgF("-brushk", 3);
        BRUSH_SOFT = Level.ArgF("-brushsoft", 0.4f);
        BRUSH_STREAK = Level.ArgF("-brushstreak", 0.15f);
        BRUSH_SHARE = Level.ArgF("-brushshare", 0.5f);
        BRUSH_TURN = Level.ArgF("-brushturn", 18);
        SPONGE_K = Level.ArgF("-spongek", 0.5f);
        SPONGE_SOFT = Level.ArgF("-spongesoft", 0.9f);
        SPONGE_PAD = Level.ArgF("-spongepad", 1);
        TOUCH_RATE = Level.ArgF("-touchrate", 30);
    }
}
