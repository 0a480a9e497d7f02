using System.Globalization;

namespace Velmora.Tools;

/// <summary>All that must be the same when a job has been left and opened again, as keys and texts.</summary>
sealed class JobSnapshot
{
    /// <summary>World units that a part may have moved, on each axis.</summary>
    const double SamePlace = 0.02;

    /// <summary>
    /// What a part is. Missing are what only a motion owns ("busy", "kept"), whether its screw was seen just now, and the face that is
    /// asked for anew with the paint.
    /// </summary>
    static readonly (string name, Func<Part, object?> value)[] Fields =
    [
        ("swings", part => part.swings), ("dist", part => part.dist), ("screw", part => part.screw),
        ("inDevice", part => part.inDevice || part.kept), ("scale", part => part.scale), ("dirt", part => part.dirt),
        ("dirtClean", part => part.dirtClean), ("broken", part => part.broken), ("wasBroken", part => part.wasBroken),
        ("told", part => part.told), ("fitted", part => part.fitted), ("paintWant", part => part.style.paintWant),
        ("painted", part => part.style.painted), ("stickerWant", part => part.style.stickerWant), ("stuck", part => part.style.stuck),
        ("refinish", part => part.refinish), ("refinished", part => part.refinished), ("stickerFace", part => part.style.stickerFace),
        ("stickerCount", part => part.style.stickerCount),
        ("coat", part => part is { style.painted: true, style.coat.done: true }),
    ];

    readonly OrderedDictionary<string, string> values = [];

    public JobSnapshot(Level level, bool places = true)
    {
        foreach (var part in level.parts)
        {
            foreach (var (name, value) in Fields)
                values[$"{part.Id}.{name}"] = Convert.ToString(value(part), CultureInfo.InvariantCulture) ?? "";
            float wear = level.Marks.AgesNoMore(part) ? 0 : DeviceLook.WearLeft(part.obj);
            values[part.Id + ".wear"] = wear.ToString("0.00", CultureInfo.InvariantCulture);
            if (!places || part == level.RepairBench.benchPart || part.kept)
                continue;
            values[part.Id + ".at"] = Numbers(part.inDevice ? part.obj.LocalPosition : part.obj.Position);
            if (!part.inDevice)
                values[part.Id + ".lies"] = $"{Numbers(part.obj.Rotation * Vector3.UnitY)} {Numbers(part.obj.Rotation * Vector3.UnitZ)}";
        }
        values["job"] = level.Memory.MemoryCheck();
    }

    /// <summary>A line for each value that is another one now. What only the later snapshot has doesn't count.</summary>
    public List<string> Changes(JobSnapshot after) =>
    [
        .. from entry in values
           let now = after.values.GetValueOrDefault(entry.Key)
           where now == null || !Same(entry.Key, entry.Value, now)
           select $"{entry.Key}: {entry.Value} -> {now ?? "(none)"}",
    ];

    public static bool Same(string key, string a, string b)
    {
        if (a == b)
            return true;
        if (!key.EndsWith(".at") && !key.EndsWith(".lies"))
            return false;
        double[] one = Parse(a), other = Parse(b);
        return one.Length == other.Length && one.Zip(other).All(pair => Math.Abs(pair.First - pair.Second) <= SamePlace + 1e-9);
    }

    static double[] Parse(string text) => [.. text.Split(',', ' ').Select(number => double.Parse(number, CultureInfo.InvariantCulture))];

    static string Numbers(Vector3 v) => string.Create(CultureInfo.InvariantCulture, $"{v.X:0.000},{v.Y:0.000},{v.Z:0.000}");
}
