/*
 * Maps the words of a part's name and fault to repair mini-games. FaultGames walks one table in
 * order and stops at the first matching row, so row order is a priority there; FaultHints gathers
 * the games of all matching rows in a second table with its own patterns. Both match the lowercase
 * text that FaultText joins, and Part calls them for parts that are not screws.
 */
using System.Text.RegularExpressions;

namespace Velmora.Device;

// Which mini-games suit a fault, by its words.
public static partial class JobBaker
{
    /// <summary>
    /// IgnoreCase is not set, so a pattern with a capital letter would match nothing in FaultText's
    /// result.
    /// </summary>
    const RegexOptions Words = RegexOptions.ECMAScript | RegexOptions.CultureInvariant;

    /// <summary>The first that matches decides.</summary>
    static readonly (Regex fault, string[] games)[] games =
    [
        (TapeA, ["tape"]), (SolderA, ["solder"]), (RotateA, ["rotate"]), (TracesA, ["traces"]), (BoardA, ["solder", "traces"]),
    ];

    /// <summary>All that match count.</summary>
    static readonly (Regex fault, string[] games)[] hints =
    [
        (TapeB, ["tape"]), (SolderB, ["solder"]), (RotateB, ["rotate"]), (TracesB, ["traces"]), (BoardB, ["solder", "traces"]),
    ];

    /// <summary>
    /// Being first in its table, it wins over later rows: "shorted wire" gives tape, although
    /// TracesA matches it too.
    /// </summary>
    [GeneratedRegex("burn|scorch|short|melt|overheat|swollen|smok|fuse|batter|power|charg|supply|adapter|heater|heating|element|transformer"
        + "|winding", Words)]
    private static partial Regex TapeA { get; }

    [GeneratedRegex(@"solder|joint|\bcold\b", Words)]
    private static partial Regex SolderA { get; }

    /// <summary>
    /// The bounds matter: "failed" ends in "led" and would otherwise count as a light.
    /// </summary>
    [GeneratedRegex(@"\bleds?\b|light|\blamps?\b|display|screen|lcd|oled|bulb|backlight|indicator|\bcrt\b|picture|pixel|monitor|flicker"
        + @"|\bdim\b|neon", Words)]
    private static partial Regex RotateA { get; }

    [GeneratedRegex(@"wire|cable|harness|ribbon|connector|jack|socket|\bcord\b|plug|\bports?\b|loose|disconnect|antenna"
        + @"|contacts?\b", Words)]
    private static partial Regex TracesA { get; }

    /// <summary>
    /// Without its bounds, "amp" would also be found in "lamp" and "clamp".
    /// </summary>
    [GeneratedRegex(@"board|pcb|logic|controller|module|chip|circuit|processor|\bcpu\b|sensor|\bcard\b|\bamp(lifier)?\b|relay|thermostat"
        + "|switch", Words)]
    private static partial Regex BoardA { get; }

    [GeneratedRegex(@"burn|scorch|\bshort|melt|overheat|swollen|smok|\bfuse|batter|\bpower|charg|supply|adapter|heater|heating|element"
        + "|transformer|winding", Words)]
    private static partial Regex TapeB { get; }

    [GeneratedRegex(@"solder|joint|\bcold\b|capacitor|\bcoil|\bleads?\b", Words)]
    private static partial Regex SolderB { get; }

    [GeneratedRegex(@"\bleds?\b|light|\blamps?\b|display|screen|\blcd|oled|bulb|backlight|indicator|\bcrt\b|picture|pixel|monitor|flicker"
        + @"|\bdim\b|neon", Words)]
    private static partial Regex RotateB { get; }

    [GeneratedRegex(@"wire|wiring|cable|harness|ribbon|connector|\bjack|socket|\bcord\b|plug|\bports?\b|loose|disconnect|antenna"
        + @"|contacts?\b|\bpins?\b|trace|corrod", Words)]
    private static partial Regex TracesB { get; }

    /// <summary>
    /// "chipped" is no hint here, because chip must be a whole word, whereas BoardA takes it.
    /// </summary>
    [GeneratedRegex(@"board|\bpcb|logic|controller|module|\bchips?\b|chipset|circuit|processor|\bcpu\b|sensor|\bcard\b|\bamp(lifier)?\b"
        + "|relay|thermostat|switch", Words)]
    private static partial Regex BoardB { get; }

    /// <summary>
    /// No match yields a default tuple whose games are null, hence the empty list.
    /// </summary>
    public static List<string> FaultGames(string? name, string? breaks) =>
        [.. games.FirstOrDefault(row => row.fault.IsMatch(FaultText(name, breaks))).games ?? []];

    /// <summary>
    /// "circuit board" with "burnt trace" gives tape, traces, solder: row order, repeats dropped.
    /// </summary>
    public static List<string> FaultHints(string? name, string? breaks) =>
        [.. hints.Where(row => row.fault.IsMatch(FaultText(name, breaks))).SelectMany(row => row.games).Distinct()];

    /// <summary>
    /// The space keeps the two texts from fusing into one word; a null adds nothing.
    /// </summary>
    static string FaultText(string? name, string? breaks) => $"{name} {breaks}".ToLowerInvariant();
}
