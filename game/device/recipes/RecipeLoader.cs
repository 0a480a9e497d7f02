namespace Velmora.Device;

/// <summary>The road by which a device is built from its recipe. Whatever fails on it leaves the device to its model file.</summary>
public static class RecipeLoader
{
    static RecipeLoader() => App.Stopped += () => Current = null;

    /// <summary>The last device that was built on this road.</summary>
    public static BuiltDevice? Current { get; set; }

    /// <summary>The device whose model a recipe builds on; null when it is all of its own pieces.</summary>
    public static string? BaseKey(Recipe r) => r.baseGlb?.glb is { Length: > 0 } glb ? Path.GetFileNameWithoutExtension(glb) : null;

    /// <summary>The recipe makes something that the device's own model file doesn't hold.</summary>
    public static bool Plays(Recipe? r, string key) => r != null && (r.version > 1 || BaseKey(r) != key);

    public static bool PlaysRecipe(Recipe? r, string key) => Plays(r, key) || (r != null && GameLevels.IndexOf(key) >= 0);

    /// <summary>Null sends the device down the model-file road.</summary>
    public static LoadedDevice? TryLoad(string key, Func<string, LoadedDevice?> loadBase, bool onlyChanged)
    {
        LoadedDevice? baseDev = null;
        try
        {
            if (RecipeStore.Find(key) is not { } recipe || (onlyChanged && !PlaysRecipe(recipe, key)))
                return null;
            RecipeMeshes.PreloadSaved();
            if (!HasPieces(recipe, key))
                return null;
            if (BaseKey(recipe) is { } baseKey)
            {
                baseDev = loadBase(baseKey);
                if (baseDev == null)
                {
                    Log.Warn($"[Studio] recipe {key}: base {baseKey} missing, legacy path");
                    return null;
                }
                UseOwnModel(recipe, key, baseDev);
            }
            return Build(recipe, key, baseDev);
        }
        catch (Exception fault)
        {
            Log.Error($"[Studio] recipe {key} failed ({fault.Message}): legacy path", fault);
            baseDev?.Unload();
            return null;
        }
    }

    /// <summary>A device with a model to fall back on is played from that as long as a mesh piece is missing.</summary>
    static bool HasPieces(Recipe recipe, string key)
    {
        if (RecipeMeshes.Missing(recipe).Count == 0)
            return true;
        if (DeviceLoader.CanLoad(key))
        {
            Log.Warn($"[Studio] recipe {key}: its mesh pieces are still loading: legacy path this time");
            _ = RecipeMeshes.Preload(recipe, key);
            return false;
        }
        RecipeMeshes.LoadAtOnce(recipe, key);
        return true;
    }

    static void UseOwnModel(Recipe recipe, string key, LoadedDevice baseDev)
    {
        if (recipe.baseGlb is not { own: { Length: > 0 } own, ownHash: var hash })
            return;
        if (RecipeMeshes.Get(hash) is { } model)
        {
            baseDev.template = model;
            return;
        }
        Log.Warn($"[Studio] recipe {key}: its own model {own} is still loading: the base model this time");
        _ = RecipeMeshes.Preload(recipe, key);
    }

    static LoadedDevice Build(Recipe recipe, string key, LoadedDevice? baseDev)
    {
        var built = RecipeBuilder.BuildForLoad(recipe, baseDev);
        built.warnings.ForEach(warning => Log.Warn($"[Studio] {key}: {warning}"));
        var data = JobBaker.Bake(built);
        Current = built;
        string geometry = built.geometryEdited ? "edited" : "as the base";
        Log.Info($"[Studio] {key}: built from its recipe ({RecipeStore.LastSource}), {built.overridden.Count} material overrides, "
            + $"geometry {geometry}");
        return new LoadedDevice
        {
            key = key,
            template = built.template,
            data = data,
            bundle = baseDev?.bundle,
            // An unlit surface shows the recipe's own material until the job ends.
            releaseModel = (() => RecipeBuilder.Release(built)) + KitMesh.Use(built.shapes) + RecipeMeshes.Use(recipe)
                + baseDev?.releaseModel,
            ownMeshes = baseDev?.ownMeshes,
            releaseTemplate = () => RecipeBuilder.Kill(built.template),
        };
    }
}
