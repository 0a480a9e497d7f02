/*
 * Finds a customer by id or alias and turns an expression into a pose. The tables are read from
 * Counter/cast at first use and kept until the app stops. ExprPoses gathers the poses for an
 * expression, CastPose narrows them to one with a picture, and PickPose varies them by seed.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Shop;

/// <summary>Who the customers are, and which of their pictures shows an expression.</summary>
public static class CastBook
{
    const string Neutral = "neutral";

    /// <summary>
    /// Applied before Near is looked up, so "angry" is sought as "serious".
    /// </summary>
    static readonly Dictionary<string, string> MoodAlias = new() { ["speaking"] = Neutral, ["relieved"] = "happy", ["angry"] = "serious" };

    /// <summary>What is tried, in this order, for an expression that a customer doesn't have.</summary>
    static readonly Dictionary<string, string[]> Near = new()
    {
        ["laugh"] = ["happy", "cheer"],
        ["smirk"] = ["happy"],
        ["proud"] = ["cheer", "happy"],
        ["cheer"] = ["happy"],
        ["wave"] = ["happy"],
        ["shy"] = ["worried"],
        ["sad"] = ["worried", "tired"],
        ["tired"] = ["worried"],
        ["annoyed"] = ["serious", "worried"],
        ["surprised"] = ["happy"],
        ["thinking"] = ["serious"],
        ["worried"] = ["serious"],
    };

    static (Dictionary<string, CastDef> Cast, Dictionary<string, string> Alias)? tables;

    /// <summary>
    /// Dropping the tables makes the next lookup read the file again.
    /// </summary>
    static CastBook() => App.Stopped += () => tables = null;

    static (Dictionary<string, CastDef> Cast, Dictionary<string, string> Alias) Tables => tables ??= LoadCast();

    /// <summary>
    /// A name without an alias comes back as it is, so the result may be no customer's id; Find
    /// tells.
    /// </summary>
    public static string? CastId(string? who) => Tables.Alias.GetValueOrDefault(who ?? "") ?? who;

    public static CastDef? Find(string? id) => id == null ? null : Tables.Cast.GetValueOrDefault(id);

    /// <summary>The poses for an expression, or for the nearest one that has any.</summary>
    public static List<string> ExprPoses(CastDef def, string want)
    {
        string mood = MoodAlias.GetValueOrDefault(want, want);
        // Neighbours aren't followed further: "tired" tries "worried" but not its neighbour
        // "serious". Poses here need an entry, not yet a picture.
        return Near.GetValueOrDefault(mood, []).Prepend(mood)
            .Select(key => def.expr.GetValueOrDefault(key, []).Where(def.poses.ContainsKey).Distinct().ToList())
            .FirstOrDefault(poses => poses.Count > 0) ?? [];
    }

    /// <summary>The pose to show for an expression; it has a picture.</summary>
    public static string? CastPose(string? id, string? want)
    {
        if (Find(id) is not { } def)
            return null;
        want ??= Neutral;
        string? atRest = def.expr.GetValueOrDefault(Neutral)?.FirstOrDefault();
        // The wanted word may itself be a pose's name, so it goes first. With no match the result
        // is null, and Cut.UsePose then changes nothing.
        string?[] candidates = [want, .. ExprPoses(def, want), atRest, Neutral, def.fallback];
        return candidates.FirstOrDefault(pose => !string.IsNullOrEmpty(pose) && def.poses.ContainsKey(pose) && def.files.Contains(pose));
    }

    /// <summary>One of an expression's poses, chosen by the seed; if possible not the one to avoid.</summary>
    public static string PickPose(string? who, string want, string? avoid, int seed)
    {
        string? id = CastId(who);
        // An unknown customer, or a word that names a pose but no expression, gives the word back.
        if (Find(id) is not { } def || (def.poses.ContainsKey(want) && !def.expr.ContainsKey(want)))
            return want;
        var poses = ExprPoses(def, want);
        if (poses.Count == 0)
            return CastPose(id, want) ?? want;
        // A remainder keeps the seed's sign, so the count is added: seed -1 with 3 poses starts at
        // 2. The search wraps round, and a lone pose is returned even if it is the one to avoid.
        int start = (poses.Count + seed % poses.Count) % poses.Count;
        return poses[start..].Concat(poses[..start]).FirstOrDefault(pose => pose != avoid) ?? poses[start];
    }

    static (Dictionary<string, CastDef>, Dictionary<string, string>) LoadCast()
    {
        try
        {
            if (UiKit.Json("Counter/cast") is not { } file)
                return ([], []);
            var (cast, alias) = ((JObject)file["cast"]!, (JObject)file["alias"]!);
            // One bad entry throws and empties both tables, not just its own customer. A customer
            // missing from "files" still loads, but CastPose finds it no pose.
            return (
                cast.Properties().ToDictionary(one => one.Name, one => CastDef.Parse(one.Value, file["files"]?[one.Name])),
                alias.Properties().ToDictionary(name => name.Name, name => (string)name.Value!));
        }
        catch (Exception fault)
        {
            Log.Error("[counter] the cast can't be read", fault);
            return ([], []);
        }
    }
}
