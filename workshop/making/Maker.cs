/*
 * Runs modelling scripts and stores what they give in content/made, with a receipt for each that
 * holds the hashes of its sources and files. Choose turns command words into scripts, and Make
 * models them side by side in the scratch folder, then stores the results one after another.
 * Staleness is judged from the receipts on disk alone, so Store must keep them true to the files.
 */
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Workshop.Making;

/// <summary>Keeps content/made in step with the modelling scripts.</summary>
/// <param name="model">Runs a script, which exports into the given folder.</param>
public sealed class Maker(Folders folders, Action<Script, string>? model = null)
{
    /// <summary>
    /// Called from several tasks at once, so a replacement for Blender.Run must bear that.
    /// </summary>
    readonly Action<Script, string> model = model ?? Blender.Run;

    /// <summary>The scripts that a command line means: by name, "all" or "stale".</summary>
    public List<Script> Choose(IEnumerable<string> words)
    {
        var all = Script.All(folders);
        // Exports and receipts are found by a script's name alone, so two of one name would
        // overwrite each other's.
        if (all.GroupBy(script => script.Name).FirstOrDefault(named => named.Count() > 1) is { } twice)
            throw new WorkshopException($"Two scripts are called {twice.Key}.");
        // "all stale" names some scripts twice. Without Distinct two tasks would write the same
        // export files.
        return [.. words.SelectMany(Meant).Distinct()];

        List<Script> Meant(string word) => word switch
        {
            "all" => all,
            "stale" => all.FindAll(IsStale),
            _ => [all.Find(script => script.Name == word)
                ?? throw new WorkshopException(
                    $"No script is called {word}. There are: {string.Join(' ', all.Select(script => script.Name))}")],
        };
    }

    /// <summary>Things that are older than their sources or have lost their script, and lists that don't match them.</summary>
    public List<string> Stale() =>
        [.. Choose(["stale"]).Select(script => script.Name), .. Orphans().Select(receipt => receipt.Name), .. SharedLists.Stale(folders)];

    /// <summary>Makes these things, then the shared lists. One that fails is reported and keeps its old files.</summary>
    /// <returns>Those that were made.</returns>
    public List<Script> Make(List<Script> scripts)
    {
        // Before anything is stored, because Delete goes by path and hash: run later, it could
        // remove a new file that equals an orphan's.
        Orphans().ForEach(receipt => receipt.Delete(folders));
        // Half of the processors are put to use, at Blender.Threads each: 16 / 2 / 2 gives 4
        // scripts at a time, and 2 / 2 / 2 gives 0, which is raised to 1.
        var seats = new SemaphoreSlim(Math.Max(1, Environment.ProcessorCount / Blender.Threads / 2));
        Task<string>[] runs = [.. scripts.Select(script => Task.Run(() => Model(script, seats)))];

        var made = new List<Script>();
        // Results are stored on this one thread in the order of the scripts, while later ones may
        // still be modelling.
        foreach ((var script, var run) in scripts.Zip(runs))
        {
            try
            {
                // GetResult throws the task's own exception, where Result would wrap it in an
                // AggregateException that the filter below doesn't match.
                Store(script, sourceHash: run.GetAwaiter().GetResult());
                made.Add(script);
            }
            catch (Exception fault) when (fault is WorkshopException or FormatException or JsonException or IOException)
            {
                Console.Error.WriteLine($"{script.Name} was not made: {fault.Message}");
            }
        }
        SharedLists.Write(folders);
        return made;
    }

    internal static int LevelIn(JObject plan)
    {
        // The level becomes the name of the level's file, so it is checked before anything is
        // written. RecipeFiles uses this check too.
        int level = plan.ToObject<LevelPlan.Entry>()!.lv;
        return level is >= 1 and <= GameLevels.AppFiles ? level
            : throw new WorkshopException($"its level, {level}, is not from 1 to {GameLevels.AppFiles}");
    }

    /// <summary>
    /// A receipt that couldn't be read lists no files, and FilesAreAsMade is false for none, so its
    /// script counts as stale.
    /// </summary>
    bool IsStale(Script script) =>
        ReceiptOf(script) is not { } receipt || receipt.SourceHash != script.SourceHash() || !receipt.FilesAreAsMade(folders);

    Receipt? ReceiptOf(Script script) => Receipt.All(folders).Find(receipt => receipt.Name == script.Name);

    List<Receipt> Orphans()
    {
        var scripts = Script.All(folders);
        return Receipt.All(folders).FindAll(receipt => !scripts.Exists(script => script.Name == receipt.Name));
    }

    string Exported(Script script, string ending) => Path.Join(folders.Scratch, script.Name + ending);

    /// <returns>The hash of the sources as they were when the script started.</returns>
    async Task<string> Model(Script script, SemaphoreSlim seats)
    {
        await seats.WaitAsync();
        try
        {
            // Taken before the script runs: if a source is edited meanwhile, the receipt holds the
            // older hash and the script is stale again.
            string hash = script.SourceHash();
            if (!script.IsModelled)
                return hash;
            Directory.CreateDirectory(folders.Scratch);
            // Old exports must go, or the check after the run would take them for this run's. The
            // folder is created first, since File.Delete throws when it is missing.
            File.Delete(Exported(script, ".glb"));
            File.Delete(Exported(script, ".json"));
            model(script, folders.Scratch);
            return File.Exists(Exported(script, ".glb")) || File.Exists(Exported(script, ".json")) ? hash
                : throw new WorkshopException($"its script wrote no {script.Name}.glb");
        }
        finally
        {
            // Also after a failure, or the tasks still waiting for a seat would never start and
            // Make would hang.
            seats.Release();
        }
    }

    void Store(Script script, string sourceHash)
    {
        var receipt = new Receipt { Name = script.Name, SourceHash = sourceHash };
        (string path, byte[] bytes)[] files = script.Kind switch
        {
            ScriptKind.Device => DeviceFiles(script, receipt),
            ScriptKind.Recipe => RecipeFiles.Of(JObject.Parse(File.ReadAllText(script.File)), script, receipt),
            ScriptKind.Prop => [($"{Props.Folder}/{script.Name}{ModelTxtCodec.BytesExt}", ModelFile(script))],
            _ => [($"look/{script.Name}.glb", File.ReadAllBytes(Exported(script, ".glb")))],
        };

        // By now all new files are ready in memory, so a script that failed earlier keeps its old
        // ones. Deleting by the old receipt clears paths no longer made: a device moved from level
        // 3 to 5 leaves no file for level 3.
        ReceiptOf(script)?.Delete(folders);
        foreach ((string path, byte[] bytes) in files)
        {
            Files.Write(Path.Join(folders.Made, path), bytes);
            receipt.Files[path] = Receipt.HashOf(bytes);
        }
        // Saved last: if writing breaks off, there is no receipt and the script stays stale.
        receipt.Save(folders);
        Console.WriteLine($"{script.Name}: made {string.Join(", ", files.Select(file => $"{file.path} ({file.bytes.Length / 1024} KB)"))}");
    }

    byte[] ModelFile(Script script)
    {
        var root = GlbFile.Load(Exported(script, ".glb"));
        var result = ModelTxtCodec.Encode(root, Exported(script, ".glb"));
        root.DestroyNow();
        result.Warnings.ForEach(warning => Console.Error.WriteLine($"{script.Name}: {warning}"));
        // Warnings are only printed, but missing bytes end this script's making before Store has
        // deleted anything.
        return result.Bytes ?? throw new WorkshopException(result.Error!);
    }

    (string, byte[])[] DeviceFiles(Script script, Receipt receipt)
    {
        // A sheet with a "recipe" goes the way of handwritten recipes, and its .glb is optional.
        // Any other must have "record", "plan", "shortName" and "story".
        var sheet = JObject.Parse(File.ReadAllText(Exported(script, ".json")));
        if (sheet["recipe"] is JObject recipe)
        {
            // As the game writes such files: in two thirds of the room that the modelling program takes.
            byte[]? meshes = File.Exists(Exported(script, ".glb")) ? GlbFile.Write(GlbFile.Read(Exported(script, ".glb"))) : null;
            return [.. RecipeFiles.Of(recipe, script, receipt, meshes), .. DamageFile(script.Name, sheet["damage"])];
        }
        JObject Section(string name) => sheet[name] as JObject ?? throw new WorkshopException($"{script.Name}.json has no \"{name}\"");

        var record = Section("record");
        var device = DeviceData.Parse(record.ToString());
        if (device.key != script.Name)
            throw new WorkshopException($"its key is \"{device.key}\", which is not its script's name");
        (receipt.Plan, receipt.ShortName) = (Section("plan"), Section("shortName"));
        int level = LevelIn(receipt.Plan);

        // Damage gets a file of its own, so it is taken out before the record is written, though
        // after DeviceData.Parse has seen it.
        var damage = record["damage"];
        record.Remove("damage");

        byte[] modelFile = ModelFile(script);
        // Ties the record to the very bytes stored beside it, so it must be set before the record
        // is turned into text below.
        record["glbHash"] = Receipt.HashOf(modelFile);
        string levelText = LevelTxt.Encode(RecipeOf(device, Section("story")), receipt.SourceHash);
        return
        [
            ($"{DeviceLoader.ModelDir}/{device.key}{DeviceLoader.ModelExt}", modelFile),
            ($"{DeviceLoader.ModelDir}/{device.key}.json", Encoding.UTF8.GetBytes(record.ToString(Formatting.None) + "\n")),
            ($"{GameLevels.ResourceDir}/{level}{LevelTxt.Ext}", Encoding.UTF8.GetBytes(levelText + "\n")),
            .. DamageFile(device.key, damage),
        ];
    }

    /// <summary>What hangs on a device's broken parts, if it has any such thing.</summary>
    static (string, byte[])[] DamageFile(string key, JToken? damage) =>
        damage == null ? [] : [($"Damage/{key}.json", Encoding.UTF8.GetBytes(damage.ToString(Formatting.None) + "\n"))];

    // A recipe without parts of its own: it names the model and tells the story.
    static string RecipeOf(DeviceData device, JObject story) => new JObject
    {
        ["format"] = Recipe.Format,
        ["version"] = 1,
        ["key"] = device.key,
        ["base"] = new JObject { ["glb"] = device.key + ".glb" },
        ["name"] = device.name,
        ["nameVi"] = device.nameVi,
        ["story"] = story,
    }.ToString();
}
