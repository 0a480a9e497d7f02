/*
 * Builds the lists from the receipts that have a plan: model names, level plans and short names.
 * Wanted works out the full lines in memory; Write puts them into the made folder, and Stale
 * compares the same lines with the files there, so the two can't disagree about the content. One
 * sorting by the plan's "lv" gives the lists a common order of devices.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Workshop.Making;

/// <summary>The lists that have a line for every device. They are written from the receipts, without the modelling program.</summary>
public static class SharedLists
{
    public static void Write(Folders folders)
    {
        foreach ((string path, string[] lines) in Wanted(folders))
            Files.Write(Path.Join(folders.Made, path), string.Concat(lines.Select(line => line + "\n")));
    }

    /// <summary>The lists that don't hold what was made.</summary>
    public static IEnumerable<string> Stale(Folders folders) =>
        from list in Wanted(folders)
        let file = Path.Join(folders.Made, list.path)
        where !File.Exists(file) || !File.ReadAllLines(file).SequenceEqual(list.lines)
        select list.path;

    static (string path, string[] lines)[] Wanted(Folders folders)
    {
        // The sort is stable and puts a plan without "lv" first; devices with equal levels keep
        // the order of Receipt.All.
        Receipt[] devices = [.. Receipt.All(folders).Where(receipt => receipt.Plan != null).OrderBy(receipt => (int?)receipt.Plan!["lv"])];
        return
        [
            (DeviceLoader.ModelList + ".txt", [.. devices.Where(HasModelFile).Select(device => device.Name)]),
            ("LevelPlan.json", ["[", .. WithCommas(devices, device => Line(device.Plan)), "]"]),
            ("Counter/shortnames.json", ["{\"names\":{", .. WithCommas(devices, device => $"\"{device.Name}\":{Line(device.ShortName)}"), "}}"]),
        ];
    }

    // Others are built from their recipes.
    static bool HasModelFile(Receipt device) => device.Files.ContainsKey($"{DeviceLoader.ModelDir}/{device.Name}{DeviceLoader.ModelExt}");

    static string Line(JObject? entry) => JsonConvert.SerializeObject(entry);

    /// <summary>
    /// JSON takes no comma after the last entry, so three devices give two lines with a comma and
    /// one without.
    /// </summary>
    static IEnumerable<string> WithCommas(Receipt[] devices, Func<Receipt, string> line) =>
        devices.Select((device, index) => index < devices.Length - 1 ? line(device) + "," : line(device));
}
