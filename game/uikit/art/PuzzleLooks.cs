namespace Velmora.UIKit;

/// <summary>How the repair game shows each puzzle, by its key.</summary>
public static class PuzzleLooks
{
    /// <summary>The sign on the badge of a repair whose puzzle has none of its own.</summary>
    public const string AnyRepair = "fix";

    const string AnyDamage = "burn";

    /// <param name="Damage">The kind of mark on a part that the puzzle mends.</param>
    /// <param name="Sign">None where <see cref="AnyRepair"/> serves.</param>
    public sealed record Look(string Damage, Action<Easel>? Sign = null, float Slant = 0);

    public static readonly IReadOnlyDictionary<string, Look> All = new Dictionary<string, Look>
    {
        ["traces"] = new("burn", PuzzleSigns.Traces, Slant: -6),
        ["tape"] = new("fray", PuzzleSigns.Tape),
        ["rotate"] = new("crack", PuzzleSigns.Rotate),
        ["solder"] = new("joint", PuzzleSigns.Solder, Slant: 45),
        ["rewire"] = new("burn", PuzzleSigns.Rewire),
        ["radio"] = new("glitch", PuzzleSigns.Radio),
        ["untangle"] = new("fray", PuzzleSigns.Untangle),
        ["simon"] = new("burn", PuzzleSigns.Simon),
        ["manifold"] = new("crack", PuzzleSigns.Manifold),
        ["paste"] = new("burn"),
        ["plugmatch"] = new("burn"),
        ["safelock"] = new("burn"),
        ["slidecircuit"] = new("burn"),
        ["lightboard"] = new("burn"),
        ["battery"] = new("burn"),
        ["laser"] = new("burn"),
        ["currentmaze"] = new("burn"),
        ["pullcord"] = new("burn"),
    };

    /// <summary>The puzzles that have a sign of their own.</summary>
    public static IEnumerable<string> Signed => All.Where(puzzle => puzzle.Value.Sign != null).Select(puzzle => puzzle.Key);

    /// <summary>The sign of a repair by this puzzle, which may be one of the web's, or not known yet.</summary>
    public static string SignOf(string? game) => All.GetValueOrDefault(game ?? "")?.Sign != null ? game! : AnyRepair;

    public static string DamageOf(string? game) => All.GetValueOrDefault(game ?? "")?.Damage ?? AnyDamage;
}
