/*
 * Follows recipes from the data folder to a playing device and back out of memory. A saved recipe
 * is read again at each start of its job, a recipe that adds nothing isn't played, and a failed
 * one leaves no nodes behind. The last tests pin ownership: a loaded device destroys its materials
 * when it is unloaded, while kit meshes and textures may outlast it.
 */
using Newtonsoft.Json.Linq;

namespace GameTests;

public class RecipeLoaderTests
{
    [Fact]
    public void ARecipeDroppedIntoTheDataFolderPlaysAtTheNextStartOfItsJob() => Rig.Run(() =>
    {
        var bench = BenchScene.Build(withDesk: false);
        (bench.externalStart, bench.autoNext) = (true, false);
        bench.Boot(Screen.Width, Screen.Height);
        // The job list holds only the recipe's key, so job 0 is the device saved next.
        bench.order = [Recipes.Key];
        Recipes.Save(Recipes.Key, Recipes.FromTheManual);
        bench.StartJob(0);
        Assert.Equal("foot,board,shade,s0,s1", bench.Level!.parts.Ids());
        Assert.Single(Rig.Lines, line => line.Text.StartsWith("[Studio]"));

        Recipes.Save(Recipes.Key, Recipes.FromTheManual.Replace("\"pos\": [0, 1.42, 0]", "\"pos\": [0, 2, 0]"));
        bench.ReleaseJob();
        bench.StartJob(0);
        // The height was 1.42 in the first text; 2 shows that the second start read the file
        // again.
        Assert.Equal(2, bench.Level!.byId["shade"].def.pos![1]);
    });

    [Theory]
    [InlineData("{}", false)]
    [InlineData("{'version':2}", true)]
    [InlineData("{'base':null}", true)]
    [InlineData("{'base':{'glb':'models/other.glb'}}", true)]
    public void ARecipeOfADeviceThatIsNoLevelPlaysWhenItAddsSomething(string change, bool plays)
    {
        Recipe recipe = new() { baseGlb = new() { glb = "models/radio.glb" } };
        // Starts from a recipe that names only the model file of the key itself, which adds
        // nothing, and lays the change over it. A version of 2, no base or another base is enough
        // to make it play.
        Newtonsoft.Json.JsonConvert.PopulateObject(change, recipe);
        Assert.Equal(plays, RecipeLoader.Plays(recipe, "radio"));
        Assert.False(RecipeLoader.Plays(null, "radio"));
    }

    [Fact]
    public void WhatFailsLeavesTheDeviceToItsModelFile() => Rig.Run(() =>
    {
        var recipe = Recipes.OnBoxes();
        recipe["base"]!["glb"] = "gone.glb";
        Assert.Null(Recipes.Load(recipe));
        Assert.Contains("base gone missing, legacy path", Assert.Single(Rig.Lines).Text);

        Rig.ExpectLog("[Studio] recipe copy failed (");
        Recipes.Save("copy", Recipes.OnBoxes().ToString());
        // The base device lists its first part twice, which makes the copy fail. Whatever was
        // built up to then must be gone from both holders.
        var twice = BoxDevice.Record().With(record => record.parts.Add(record.parts[0]));
        Assert.Null(RecipeLoader.TryLoad("copy", _ => BoxDevice.Load(twice), onlyChanged: false));
        Assert.Empty(RecipeBuilder.Holder.Children);
        Assert.Empty(DeviceLoader.ModelHolder.Children);
    });

    [Fact]
    public void AReleasedDeviceTakesOnlyItsOwnThingsAlong() => Rig.Run(() =>
    {
        Recipes.Save(Recipes.Key, Recipes.FromTheManual);
        LoadedDevice first = DeviceLoader.Load(Recipes.Key)!, second = DeviceLoader.Load(Recipes.Key)!;
        // Loading the same key again has already destroyed the first template; unloading the first
        // device must then not touch the second.
        Assert.False(first.template!.Alive);
        first.Unload();
        // Collected before the template goes, as they can't be reached through it afterwards.
        Material[] materials = [.. Level.MaterialsUnder(second.template)];
        var mesh = second.template!.GetUnder<MeshRenderer>(inactiveToo: true)!.Mesh!;
        Assert.NotEmpty(materials);

        // The job has made its copy, and shows some of them as they are.
        second.ReleaseTemplate();
        Assert.All(materials, material => Assert.True(material.Alive));
        second.Unload();
        Assert.False(second.template.Exists() || materials.Any(material => material.Alive));
        // The mesh is a kit shape that other devices may show, so it outlives this one.
        Assert.True(mesh.Alive);
    });

    [Fact]
    public void KitPiecesStayUntilTheirDeviceIsUnloaded() => Rig.Run(() =>
    {
        Recipes.Save(Recipes.Key, Recipes.FromTheManual);
        var shown = DeviceLoader.Load(Recipes.Key)!;
        Asset[] pieces =
        [
            .. shown.template!.AllUnder<MeshRenderer>(inactiveToo: true).Select(renderer => renderer.Mesh!),
            .. Level.MaterialsUnder(shown.template).SelectMany(material => material.Textures),
        ];
        // Other recipes load while the device is still shown, and none of its pieces may be
        // cleared away.
        Recipes.Load(Recipes.OnBoxes());
        Recipes.Load(Recipes.OnBoxes());
        Assert.All(pieces, piece => Assert.True(piece.Alive));

        shown.Unload();
        // Unloading ends the device's hold on the pieces; they are checked after one more load, by
        // which time they must be gone.
        Recipes.Load(Recipes.OnBoxes());
        Assert.All(pieces, piece => Assert.False(piece.Alive));
    });
}
