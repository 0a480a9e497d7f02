using Newtonsoft.Json.Linq;

namespace GameTests;

/// <summary>Recipes to load: the one that the manual explains, and one that stands on <see cref="BoxDevice"/>.</summary>
static class Recipes
{
    public const string Key = "nightlight";

    /// <summary>As a reader of docs/recipes.md would copy it.</summary>
    public static string FromTheManual =>
        File.ReadAllText(Path.Join(Resources.ContentFolder, "..", "docs", "recipes.md")).Split("```")[1]["json".Length..];

    /// <summary>Changes nothing of the box device.</summary>
    public static JObject OnBoxes() => new()
    {
        ["format"] = Recipe.Format,
        ["key"] = "copy",
        ["base"] = new JObject { ["glb"] = BoxDevice.Key + ".glb" },
        ["parts"] = new JArray(BoxDevice.Record().parts.Select(part => new JObject
        {
            ["id"] = part.id,
            ["pieces"] = new JArray(new JObject { ["base"] = part.id }),
            ["pos"] = new JArray(part.pos!),
            ["screw"] = part.screw ? new JObject() : null,
        })),
    };

    /// <summary>Puts it where the editing tool saves recipes.</summary>
    public static void Save(string key, string text) => Files.Write(StudioDir.Of("official", key + ".json"), text);

    public static LoadedDevice? Load(JObject recipe, bool onlyChanged = false)
    {
        string key = (string)recipe["key"]!;
        Save(key, recipe.ToString());
        return RecipeLoader.TryLoad(key, name => name == BoxDevice.Key ? BoxDevice.Load(BoxDevice.Record()) : null, onlyChanged);
    }

    public static JToken Part(this JObject recipe, string id) => recipe["parts"]!.Single(part => (string?)part["id"] == id);
}
