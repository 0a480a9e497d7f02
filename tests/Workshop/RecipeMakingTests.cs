/*
 * Checks that a device given as a recipe, whether exported by a script or written by hand, turns
 * into a level that the game can load, and that a faulty recipe is refused with a message naming
 * the fault. RecipeOf builds the recipes, Export stands in for modelling, and MakeStale runs the
 * maker and points the game at its output. The last test skips the maker and hands recipes
 * straight to RecipeFiles.
 */
using Newtonsoft.Json.Linq;
using Receipt = Workshop.Making.Receipt;

namespace WorkshopTests;

/// <summary>Devices that are recipes: one that a script writes, with a mesh, and one written by hand.</summary>
public class RecipeMakingTests
{
    static Folders Here => new(Files.InData("repository"));

    static Maker Maker => new(Here, Export);

    /// <summary>
    /// The height 1.00004 is there on purpose: the recipe written for radio must hold it rounded,
    /// as [0, 1, 0]. With three dollar signs only triple braces are filled in, so the JSON keeps
    /// its own.
    /// </summary>
    static JObject RecipeOf(string key, int level, string piece) => JObject.Parse($$$"""
        {'format':'velmora.recipe/1','key':'{{{key}}}','slot':{{{level}}},
         'parts':[{'id':'lid','pos':[0,1.00004,0.0],'pieces':[{{{piece}}}]}],'story':{'who':'zoe'},'shortName':{'en':'{{{key}}}'},
         'plan':{'lv':{{{level}}},'key':'{{{key}}}','tasks':[{'part':'lid','tool':'brush'}]}}
        """);

    static void Export(Script script, string folder)
    {
        File.Copy(Path.Join(Folders.Shipped.Made, "look", "cube.glb"), Path.Join(folder, script.Name + ".glb"));
        // The mesh piece names the .glb copied just above, so the two names must stay alike.
        var recipe = RecipeOf(script.Name, 1, $"{{'kind':'mesh','p':{{'file':'{script.Name}.glb'}}}},{{'kind':'knob'}}");
        File.WriteAllText(Path.Join(folder, script.Name + ".json"), new JObject { ["recipe"] = recipe }.ToString());
    }

    /// <summary>
    /// The folders are set before the reloads, since GameLevels and LevelPlan would otherwise read
    /// their lists from the folders used before.
    /// </summary>
    static void MakeStale()
    {
        Maker.Make(Maker.Choose(["stale"]));
        Assert.Empty(Maker.Stale());
        Resources.Folders = [Here.Made];
        GameLevels.Reload();
        LevelPlan.Reload();
    }

    [Fact]
    public void BothKindsBecomeLevelsThatTheGameBuilds() => Rig.Run(() =>
    {
        Files.Write(Path.Join(Here.Models, "devices/radio.py"), "");
        Files.Write(Path.Join(Here.Recipes, "lamp.json"), RecipeOf("lamp", 2, "{'kind':'box'}").ToString());
        MakeStale();
        // Radio has level 1 and lamp level 2, and the keys come in that order.
        Assert.Equal(["radio", "lamp"], GameLevels.Keys);
        Assert.Empty(DeviceLoader.ModelKeys);
        Assert.Equal(("zoe", "lamp", 2), (JobInfo.All[1].who, JobInfo.All[1].TicketName, LevelPlan.For("lamp")!.lv));
        Assert.NotNull(DeviceLoader.Load("radio")!.template!.FindDeep("lid.mesh")!.GetUnder<MeshRenderer>(inactiveToo: true));
        Assert.NotNull(DeviceLoader.Load("lamp")!.template!.FindDeep("lid.kit.box"));
        Assert.Contains("\"pos\": [0, 1, 0]", File.ReadAllText(Path.Join(Here.Recipes, "radio.json")));

        // What was written by hand stays when its script never was, and what a script wrote goes with the script.
        File.Delete(Path.Join(Here.Models, "devices/radio.py"));
        // Lamp moves to level 1, which radio leaves free, and changes its piece, so that a
        // leftover of the first make would be noticed.
        Files.Write(Path.Join(Here.Recipes, "lamp.json"), RecipeOf("lamp", 1, "{'kind':'sphere'}").ToString());
        MakeStale();
        Assert.Equal(["lamp"], GameLevels.Keys);
        Assert.Equal([Path.Join(Here.Recipes, "lamp.json")], Directory.GetFiles(Here.Recipes));
        Assert.NotNull(DeviceLoader.Load("lamp")!.template!.FindDeep("lid.kit.sphere"));
    });

    [Theory]
    [InlineData("'slot':1", "its recipe has no \"plan\"")]
    [InlineData("'plan':{'lv':0},'shortName':{}", "its level, 0, is not from 1 to 100")]
    [InlineData("'key':'other'", "its key is \"other\", which is not its file's name")]
    [InlineData("'format':'velmora.recipe/2'", "its recipe is not velmora.recipe/1")]
    [InlineData("'parts':[{'id':'a','after':['a']}]", "can't be built: a waits for itself")]
    public void AFaultIsNamed(string more, string complaint)
    {
        var recipe = JObject.Parse("{'format':'velmora.recipe/1','key':'lamp'}");
        // Merge replaces a property that is already there, such as the key or format, and adds the
        // others, so each case differs from the bare recipe only by its own text.
        recipe.Merge(JObject.Parse($"{{{more}}}"));
        var script = new Script("lamp", ScriptKind.Recipe, "", "");
        Assert.Contains(complaint, Assert.Throws<WorkshopException>(() => RecipeFiles.Of(recipe, script, new Receipt())).Message);
    }
}
