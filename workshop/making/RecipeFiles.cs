using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Workshop.Making;

/// <summary>What is made of a device's recipe: its level, and the file of its mesh pieces.</summary>
static class RecipeFiles
{
    const int LineLength = 140;

    /// <summary>A device's recipe, from the folder of made things.</summary>
    public static string PathOf(string name) => $"../recipes/{name}.json";

    /// <param name="script">It wrote the recipe, or is the recipe.</param>
    /// <param name="meshes">The .glb file that goes with it, if a script has made one.</param>
    public static (string path, byte[] bytes)[] Of(JObject recipe, Script script, Receipt receipt, byte[]? meshes = null)
    {
        JObject Section(string name) => recipe[name] as JObject ?? throw new WorkshopException($"its recipe has no \"{name}\"");
        string folder = $"{RecipeStore.PackagedDir}{script.Name}/", file = script.Name + ".glb";
        if (meshes != null)
            Stamp(recipe, file, RecipeMeshes.Hash(meshes));

        // As the level will hold it: without needless decimals.
        string text = Text(JObject.Parse(LevelTxt.Decode(LevelTxt.Encode(recipe.ToString()), out _)!));
        if (Recipe.Parse(text) is not { format: Recipe.Format } read)
            throw new WorkshopException($"its recipe is not {Recipe.Format}");
        if (read.key != script.Name)
            throw new WorkshopException($"its key is \"{read.key}\", which is not its file's name");
        if (RecipeCheck.FaultIn(read) is { } fault)
            throw new WorkshopException("its recipe can't be built: " + fault);
        (receipt.Plan, receipt.ShortName) = (Section("plan"), Section("shortName"));
        int level = Maker.LevelIn(receipt.Plan);

        string levelText = LevelTxt.Encode(text, receipt.SourceHash) + "\n";
        List<(string, byte[])> files = [($"{GameLevels.ResourceDir}/{level}{LevelTxt.Ext}", Encoding.UTF8.GetBytes(levelText))];
        if (meshes != null)
            files.Add((folder + file, meshes));
        if (script.Kind == ScriptKind.Device)
            files.Add((PathOf(script.Name), Encoding.UTF8.GetBytes(text)));
        return [.. files];
    }

    static void Stamp(JObject recipe, string file, string hash)
    {
        foreach (var parameters in recipe.SelectTokens("parts[*].pieces[*].p").Where(p => (string?)p["file"] == file))
            parameters["hash"] = hash;
    }

    /// <summary>A line for whatever fits on one, so that a recipe reads as a person would write it.</summary>
    static string Text(JToken token, string indent = "")
    {
        string line = JsonConvert.SerializeObject(token);
        if (line.Length + indent.Length <= LineLength || !token.HasValues)
            return Spaced(token) + (indent == "" ? "\n" : "");
        string inner = indent + "  ";
        var lines = token is JObject members
            ? members.Properties().Select(member => $"{inner}{JsonConvert.ToString(member.Name)}: {Text(member.Value, inner)}")
            : token.Select(entry => inner + Text(entry, inner));
        (char open, char close) = token is JObject ? ('{', '}') : ('[', ']');
        return $"{open}\n{string.Join(",\n", lines)}\n{indent}{close}{(indent == "" ? "\n" : "")}";
    }

    static string Spaced(JToken token) => token switch
    {
        JObject { HasValues: true } members => $"{{ {string.Join(", ", members.Properties().Select(SpacedMember))} }}",
        JArray entries => $"[{string.Join(", ", entries.Select(Spaced))}]",
        _ => JsonConvert.SerializeObject(token),
    };

    static string SpacedMember(JProperty member) => $"{JsonConvert.ToString(member.Name)}: {Spaced(member.Value)}";
}
