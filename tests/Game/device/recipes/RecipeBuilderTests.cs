/*
 * Checks the device that a recipe is built into: which parts stay as in the base device, where
 * scales end up, when a material is copied, and how kit pieces are dressed. Tests clone the shared
 * recipe Sound or parse their own, change it and pass it to Build, which loads it and returns
 * RecipeLoader.Current. Then they read the nodes, materials and lists of the built device. Sound
 * itself must stay unchanged, since the tests share it.
 */
using Newtonsoft.Json.Linq;

namespace GameTests;

public class RecipeBuilderTests
{
    static readonly JObject Sound = Recipes.OnBoxes();

    static BuiltDevice Build(JObject recipe)
    {
        Assert.NotNull(Recipes.Load(recipe));
        return RecipeLoader.Current!;
    }

    /// <summary>
    /// Each row changes one thing and lists the parts that must still count as the base's. A shift
    /// of 5e-6 is ignored, one of 2e-5 is not. A new recipe is cloned for each row, so the changes
    /// don't add up.
    /// </summary>
    public static TheoryData<string, Action<JObject>, string> Edits => new()
    {
        { "nothing", _ => { }, "base board lid s1 s2" },
        { "a hair", recipe => recipe.Part("lid")["pos"] = new JArray(5e-6, 1.1, 0), "base board lid s1 s2" },
        { "moved", recipe => recipe.Part("lid")["pos"] = new JArray(2e-5, 1.1, 0), "base board s1 s2" },
        { "turned", recipe => recipe.Part("board")["rot"] = new JArray(0, 0.1), "base lid s1 s2" },
        { "larger screw", recipe => recipe.Part("s1")["screw"]!["scale"] = 2, "base board lid s2" },
        { "placed piece", recipe => recipe.Part("lid")["pieces"]![0]!["scale"] = null, "base board s1 s2" },
        { "left out", recipe => recipe.Part("s2").Remove(), "base board lid s1" },
    };

    [Theory]
    [MemberData(nameof(Edits))]
    public void APartStaysAsInTheBaseDeviceUntilItsPlaceOrShapeChanges(string edit, Action<JObject> change, string asBase) => Rig.Run(() =>
    {
        var recipe = (JObject)Sound.DeepClone();
        change(recipe);
        var built = Build(recipe);
        Assert.Equal(asBase, string.Join(' ', built.asBase));
        // Leaving out a part counts as an edit too, although the parts that remain are all as in
        // the base.
        Assert.Equal(edit is not ("nothing" or "a hair"), built.geometryEdited);
        string?[] nodes = [.. built.keyNode.Children.ToArray().Select(node => node.Name).Order()];
        // Every part of the recipe has one node under keyNode, whether it was changed or not.
        Assert.Equal(recipe["parts"]!.Select(part => (string?)part["id"]).Order(), nodes);
        Assert.Empty(built.warnings);
    });

    [Fact]
    public void APartNeverShowsItsScale() => Rig.Run(() =>
    {
        var recipe = (JObject)Sound.DeepClone();
        recipe.Part("lid")["scale"] = new JArray(2, 1, 1);
        recipe.Part("s1")["scale"] = 3;
        recipe.Part("s1")["screw"]!["scale"] = 0.5f;
        var built = Build(recipe);
        Node lid = built.keyNode.Find("lid")!, screw = built.keyNode.Find("s1")!;
        // The scale sits on an inner node, so the part's own node keeps a scale of 1.
        Assert.Equal((Vector3.One, "lid#s", new Vector3(2, 1, 1)), (lid.LocalScale, lid.Children[0].Name, lid.Children[0].LocalScale));
        // A screw takes its scale from the screw entry, 0.5, and the part's scale of 3 has no
        // effect.
        Assert.Equal((new Vector3(0.5f), "s1 mesh"), (screw.LocalScale, screw.Children[0].Name));
    });

    [Theory]
    [InlineData("'color':'$same'", null)]
    [InlineData("'color':'$step','preset':'unheard of'", "step")]
    [InlineData("'color':'red','alpha':1", null)]
    [InlineData("'alpha':0.5", "alpha 0.5")]
    [InlineData("'preset':'chrome'", "finish 0.12 1")]
    [InlineData("'preset':'chrome','rough':0.3,'glow':'#ff8000'", "finish 0.3 1, glow")]
    [InlineData("'slot':7,'alpha':0.5", null)]
    public void AMaterialIsCopiedOnlyWhenItHasToChange(string mat, string? change) => Rig.Run(() =>
    {
        var recipe = (JObject)Sound.DeepClone();
        var original = BoxDevice.Load(BoxDevice.Record()).template!.Find("lid")!.GetUnder<MeshRenderer>(inactiveToo: true)!.Material!;
        var colour = RecipeBuilder.SrgbOf(original);
        // Writing a colour as hex rounds it by up to half a step of 255. Lowered by 1.2 steps, red
        // still ends at least 0.7 below the original, clear of the 0.5 checked further down; the
        // plain colour stays within rounding and must not count as a change.
        var step = colour with { R = colour.R - 1.2f / 255 };
        recipe["palette"] = new JObject { ["same"] = RecipeBuilder.Hex(colour), ["step"] = RecipeBuilder.Hex(step) };
        recipe.Part("lid")["mats"] = new JArray(JObject.Parse($"{{{mat}}}"));
        var built = Build(recipe);
        var worn = built.keyNode.Find("lid")!.GetUnder<MeshRenderer>(inactiveToo: true)!.Material!;

        Assert.False(built.geometryEdited);
        // A colour that can't be read, an unknown preset, an alpha of 1 and a slot that the part
        // lacks leave the material as it is.
        Assert.Equal(change == null ? [] : ["lid.m0"], built.overridden);
        if (change == null)
            return;
        Assert.Equal("lid.m0@copy#edit", worn.Name);
        // The copy's name leads back to the material that it was made from, with its colour
        // unchanged.
        Assert.Equal(original.GetColour("baseColorFactor"), RecipeBuilder.EditedFrom[worn.Name].GetColour("baseColorFactor"));
        Assert.Equal(change.Contains("step"), RecipeBuilder.SrgbOf(worn).R < colour.R - 0.5f / 255);
        Assert.Equal(change.Contains("alpha") ? 0.5f : 1, worn.GetColour("baseColorFactor").A);
        string finish = $"finish {worn.GetFloat("roughnessFactor"):0.##} {worn.GetFloat("metallicFactor")}";
        // The text is compared as a prefix, since a glow may follow it. A roughness of its own
        // wins over the preset's: 0.3 instead of 0.12, while the metal stays 1.
        if (change.StartsWith("finish"))
            Assert.StartsWith(finish, change);
        Assert.Equal(change.Contains("glow"), worn.GetColour("emissiveFactor").R > 0.9f);
    });

    [Fact]
    public void KitPiecesWearTheirSlotOrTheirOwnColour() => Rig.Run(() =>
    {
        // A piece's mat is looked up by slot number, not by its place in the list. The kind
        // 'teapot' is unknown on purpose.
        var recipe = JObject.Parse("""
            {'format':'velmora.recipe/1','key':'k','parts':[{'id':'p',
             'mats':[{'slot':3,'color':'#ff0000','preset':'chrome'},{'slot':4,'preset':'glass'}],
             'pieces':[{'kind':'box','mat':3,'scale':[2,3]},{'kind':'box','mat':4,'scale':2,'at':[1,2,3]},
                       {'kind':'sphere','p':{'color':'#0000ff'}},{'kind':'teapot','p':{'w':2,'h':3,'d':4},'scale':9}]}]}
            """);
        var built = Build(recipe);
        Node[] pieces = [.. built.keyNode.Children[0].Children];
        Material[] worn = [.. pieces.Select(piece => piece.Get<MeshRenderer>()!.Material!)];
        Assert.Equal(["p.kit.box", "p.kit.box", "p.kit.sphere", "p.kit.teapot"], pieces.Select(piece => piece.Name));
        // A scale needs one number or three, so [2, 3] is ignored. The stub is a unit box
        // stretched to its w, h and d, and its scale of 9 is left out.
        Assert.Equal([Vector3.One, new(2), Vector3.One, new(2, 3, 4)], pieces.Select(piece => piece.LocalScale));
        // x changes its sign between the recipe's right-handed space and the scene.
        Assert.Equal(new Vector3(-1, 2, 3), pieces[1].LocalPosition);
        string[] colours = [.. worn.Select(RecipeBuilder.SrgbOf).Select(RecipeBuilder.Hex)];
        // Without a colour of its own or from its slot, a piece is grey.
        Assert.Equal(["#ff0000", "#808080", "#0000ff", "#808080"], colours);
        Assert.Equal((0.12f, 1f), (worn[0].GetFloat("roughnessFactor"), worn[0].GetFloat("metallicFactor")));
        Assert.Equal((0.26f, RenderQueue.Transparent), (worn[1].GetColour("baseColorFactor").A, worn[1].Queue));
        Assert.All(worn, material => Assert.True(DeviceLook.IsGltf(material)));
        Assert.Equal(["p: kit piece 'teapot' stubbed as a box"], built.warnings);
        // Two boxes with equal parameters share a mesh; their size and colour come from the node
        // and the material.
        Assert.Equal(pieces[0].Get<MeshRenderer>()!.Mesh, pieces[1].Get<MeshRenderer>()!.Mesh);
    });
}
