using System.Diagnostics;

namespace Velmora.Device;

/// <summary>
/// Finds a device by its key: by its recipe, else by its model file and record, else in a bundle. A road that fails gives null.
/// </summary>
public static class DeviceLoader
{
    public const string BundleDir = "Devices";
    public const string DevicesPath = "Assets/Velmora/Devices";
    public const string ModelDir = "Models";
    public const string ModelExt = ModelTxtCodec.BytesExt;
    public const string ModelList = "ModelTxtJobs";
    public const string BundledList = "BundledJobs";

    /// <summary>Try the model file of every key, listed or not.</summary>
    public static bool PreferModelTxt;

    static Lazy<HashSet<string>?> modelKeys = KeyList(ModelList), bundleKeys = KeyList(BundledList);
    static bool? useRecipes;
    static Node? holder;

    static DeviceLoader() => App.Stopped += () =>
    {
        (modelKeys, bundleKeys) = (KeyList(ModelList), KeyList(BundledList));
        useRecipes = null;
        PreferModelTxt = false;
    };

    /// <summary>Build every device that has a recipe from it, not only those that must be.</summary>
    public static bool UseRecipes
    {
        get => useRecipes ??= Switches.Has("-recipes")
            || Environment.GetEnvironmentVariable("VELMORA_RECIPES") == "1"
            || Preferences.GetInt("studio.recipes") == 1;
        set => useRecipes = value;
    }

    /// <summary>The switched-off node under which templates wait.</summary>
    public static Node ModelHolder => holder is { Alive: true } ? holder : holder = new Node("Model txt templates") { Active = false };

    /// <summary>The devices whose model files ship with the game.</summary>
    public static IReadOnlyCollection<string> ModelKeys => modelKeys.Value ?? [];

    public static bool CanLoad(string? key) => HasModelTxt(key) || HasBundle(key);

    public static bool HasModelTxt(string? key) =>
        PlainName.IsKey(key) && (LevelPacks.ModelPath(key, ModelExt) != null || modelKeys.Value?.Contains(key) == true);

    public static bool HasBundle(string? key) =>
        PlainName.IsKey(key) && (bundleKeys.Value?.Contains(key.ToLowerInvariant()) ?? File.Exists(BundlePath(key)));

    public static string BundlePath(string key)
    {
        string relative = $"{BundleDir}/{key.ToLowerInvariant()}";
        return Resources.FileOf(relative) ?? Path.Join(Resources.ContentFolder, relative);
    }

    /// <summary>A file that the game ships; null when it is missing.</summary>
    public static byte[]? ReadStreaming(string relativePath) => Resources.Bytes(relativePath);

    public static LoadedDevice? Load(string key) => RecipeLoader.TryLoad(key, LoadLegacy, onlyChanged: !UseRecipes) ?? LoadLegacy(key);

    /// <summary>Lets a worker unpack a device that will be loaded soon.</summary>
    public static void Prepare(string? key)
    {
        if (HasModelTxt(key) && ShippedModel(key!) is { } path)
            ModelsAhead.Begin(path);
    }

    /// <summary>Without the recipe road, which loads its base devices by this.</summary>
    public static LoadedDevice? LoadLegacy(string key)
    {
        bool refused = false;
        if ((HasModelTxt(key) || PreferModelTxt) && LoadModelTxt(key, out refused) is { } device)
            return device;

        // The refusal has said what is wrong; few devices have a bundle as well.
        return refused && !HasBundle(key) ? null : LoadBundle(key);
    }

    public static LoadedDevice? LoadModelTxt(string key) => LoadModelTxt(key, out _);

    static LoadedDevice? LoadModelTxt(string key, out bool refused)
    {
        refused = false;
        try
        {
            var watch = Stopwatch.StartNew();
            if (ModelFile(key, ModelExt) is not { } model || ModelFile(key, ".json") is not { } json)
                return null;

            // Both are read, side by side, before anything is built that would need releasing if either were broken.
            var unpacking = (ShippedModel(key) is { } path ? ModelsAhead.Take(path) : null)
                ?? Task.Run(() => ModelsAhead.Unpacked.From(model));
            var data = RecordIn(Packing.Text(json));
            GltfShaders.Ensure();
            var template = unpacking.GetAwaiter().GetResult().Build(ModelHolder, out var resources);
            template.Active = true;
            Log.Info($"[Velmora] device {key} from its model txt ({model.Length / 1024} KB, {watch.ElapsedMilliseconds} ms)");
            return new LoadedDevice { key = key, template = template, data = data, ownMeshes = resources.meshes, releaseModel = Release };

            void Release()
            {
                template.Destroy();
                resources.Destroy();
            }
        }
        catch (Exception fault)
        {
            Log.Error($"[Velmora] device {key}: its model txt failed ({fault.Message}): its bundle instead");
            refused = true;
            return null;
        }
    }

    /// <summary>Null when a level pack brings the model.</summary>
    static string? ShippedModel(string key) => LevelPacks.ModelPath(key, ModelExt) == null ? $"{ModelDir}/{key}{ModelExt}" : null;

    static byte[]? ModelFile(string key, string ending)
    {
        if (!PlainName.IsKey(key))
            return null;
        return LevelPacks.ModelPath(key, ending) is { } packed ? File.ReadAllBytes(packed) : ReadStreaming($"{ModelDir}/{key}{ending}");
    }

    static LoadedDevice? LoadBundle(string key)
    {
        string path = BundlePath(key);
        if (!HasBundle(key))
        {
            Log.Error("[Velmora] device bundle missing: " + path);
            return null;
        }
        if (DeviceBundle.Open(path) is not { } bundle)
        {
            Log.Error("[Velmora] could not open " + path);
            return null;
        }

        try
        {
            var model = bundle.LoadModel($"{DevicesPath}/{key}.glb", ModelHolder);
            string? json = bundle.LoadText($"{DevicesPath}/{key}.json");
            if (model != null && json != null)
                return new LoadedDevice { key = key, template = model, data = RecordIn(json), bundle = bundle };
            Log.Error($"[Velmora] device {key}: its bundle is incomplete (model {model != null}, json {json != null})");
        }
        catch (Exception fault)
        {
            Log.Error($"[Velmora] device {key}: its bundle failed ({fault.Message})");
        }
        bundle.Unload();
        return null;
    }

    /// <summary>The format allows any field to be null; without these no level can be built.</summary>
    static DeviceData RecordIn(string json)
    {
        var data = DeviceData.Parse(json);
        bool whole = data is { key: not null, parts: not null } && data.parts.TrueForAll(part => part is { id: not null, after: not null });
        return whole ? data : throw new FormatException("the record lacks its key, its parts, or a part's id or waits");
    }

    static Lazy<HashSet<string>?> KeyList(string resource) =>
        new(() => Resources.Text(resource)?.Split(['\n', '\r', ' '], StringSplitOptions.RemoveEmptyEntries).ToHashSet());
}
