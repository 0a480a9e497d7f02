/*
 * Checks how the mesh pieces of a recipe get from .glb files into a loaded device, and how long
 * their meshes stay in memory. Most tests write a file below the studio folder, build a recipe of
 * one part with WithPiece and Piece, load it through Recipes.Load and search the template by node
 * name. A file is known by the hash of its content, so a test can delete or replace it and still
 * ask RecipeMeshes.Loaded about it. Loading a device is also what drops meshes out of use, so the
 * order of loads, unloads and checks matters.
 */
using Newtonsoft.Json.Linq;

namespace GameTests;

public class RecipeMeshesTests
{
    /// <summary>
    /// Must stand before Hash, since static fields are set in the order of their text. The name
    /// hides System.IO.File, which is why the tests spell that one out.
    /// </summary>
    static readonly byte[] File = GlbFile.Write(Models.Varied());
    static readonly string Hash = RecipeMeshes.Hash(File);

    static string Official(params string[] path) => StudioDir.Of(["official", .. path]);

    /// <summary>A device with a model file of its own.</summary>
    const string Modelled = "bellclock";

    /// <summary>
    /// Three braces give one literal brace around an inserted value, so piece is the inside of the
    /// 'p' object. Without baseDevice the base is an empty object.
    /// </summary>
    static JObject WithPiece(string piece, string? baseDevice = null, string key = "k") => JObject.Parse($$"""
        {'format':'velmora.recipe/1','key':'{{key}}','base':{{{(baseDevice == null ? "" : $"'glb':'{baseDevice}'")}}},
         'parts':[{'id':'p','pieces':[{'kind':'mesh','p':{{{piece}}},'at':[1,0,0],'scale':2}]}]}
        """);

    /// <summary>
    /// The node text is appended as it is, so it has to bring its own comma, as in ",'node':'n3'".
    /// </summary>
    static string Piece(string file = "a.glb", string? hash = null, string node = "") => $"'file':'{file}','hash':'{hash ?? Hash}'{node}";

    [Fact]
    public void AFileIsLoadedOnceAndEveryDeviceSharesItsMeshes() => Rig.Run(() =>
    {
        Files.Write(Official("k", "a.glb"), File);
        var first = Recipes.Load(WithPiece(Piece()))!.template!.FindDeep("p.mesh")!;
        // The recipe's 'at' of [1,0,0] arrives as x = -1: the x axis is mirrored on the way in.
        Assert.Equal((new Vector3(-1, 0, 0), new Vector3(2), "R"), (first.LocalPosition, first.LocalScale, first.Children[0].Name));
        Mesh[] meshes = [.. first.AllUnder<MeshRenderer>(inactiveToo: true).Select(renderer => renderer.Mesh!)];

        // With the file gone, the second load can only succeed from the meshes already in memory.
        System.IO.File.Delete(Official("k", "a.glb"));
        var piece = Recipes.Load(WithPiece(Piece(node: ",'node':'n3'")))!.template!.FindDeep("p.mesh")!;
        var copy = Assert.Single(piece.Children.ToArray());
        // A piece that names a node gets just that node, and the place and scale it had in the
        // file are reset.
        Assert.Equal(("n3", Vector3.Zero, Vector3.One), (copy.Name, copy.LocalPosition, copy.LocalScale));
        Assert.Contains(copy.Get<MeshRenderer>()!.Mesh, meshes);

        // An unknown node costs one log line and leaves the piece empty, but the device still
        // loads.
        Assert.Empty(Recipes.Load(WithPiece(Piece(node: ",'node':'gone'")))!.template!.FindDeep("p.mesh")!.Children.ToArray());
        Assert.Equal(1, Rig.CountLogged("k: p: no node gone in a.glb"));
    });

    [Fact]
    public void FilesThatNoDeviceShowsGoWhenTheNextOneIsLoaded() => Rig.Run(() =>
    {
        Files.Write(Official("k", "a.glb"), File);
        var shown = Recipes.Load(WithPiece(Piece()))!;
        string[] others = [.. Enumerable.Range(1, 6).Select(LoadAnother)];

        // They may all belong to the device that comes next.
        Assert.All(others, hash => Assert.True(RecipeMeshes.Loaded(hash)));
        Recipes.Save(Recipes.Key, Recipes.FromTheManual);
        DeviceLoader.Load(Recipes.Key);
        // Loading an unrelated device drops the six files that no device shows. The first one
        // stays because the device in shown still uses it.
        Assert.All(others, hash => Assert.False(RecipeMeshes.Loaded(hash)));
        Assert.True(RecipeMeshes.Loaded(Hash));

        shown.Unload();
        DeviceLoader.Load(Recipes.Key);
        Assert.False(RecipeMeshes.Loaded(Hash));

        static string LoadAnother(int i)
        {
            var model = Models.Varied();
            // Moving a node by i changes the bytes, so each of the six files has a hash of its
            // own.
            model.nodes[0].position[0] = i;
            byte[] file = GlbFile.Write(model);
            var load = RecipeMeshes.Load(file, null);
            Rig.UntilWorkersDo(() => load.IsCompleted);
            return RecipeMeshes.Hash(file);
        }
    });

    [Fact]
    public void WhatSavedRecipesNeedStaysUntilItIsShown() => Rig.Run(() =>
    {
        Files.Write(Official("k", "a.glb"), File);
        Recipes.Save("k", WithPiece(Piece()).ToString());
        RecipeMeshes.PreloadSaved();
        Rig.UntilWorkersDo(() => RecipeMeshes.Loaded(Hash));
        Recipes.Save(Recipes.Key, Recipes.FromTheManual);
        DeviceLoader.Load(Recipes.Key);
        // Device k has not been shown yet, so its preloaded file outlives the load of another
        // device. Once k was loaded and unloaded, the next load drops it.
        Assert.True(RecipeMeshes.Loaded(Hash));
        DeviceLoader.Load("k")!.Unload();
        DeviceLoader.Load(Recipes.Key);
        Assert.False(RecipeMeshes.Loaded(Hash));
    });

    [Fact]
    public void ADeviceWithAModelPlaysFromItUntilItsPiecesAreThere() => Rig.Run(() =>
    {
        var recipe = WithPiece(Piece(), BoxDevice.Key + ".glb", Modelled);
        Files.Write(Official(Modelled, "a.glb"), File);
        // On a busy machine the worker may be there first.
        bool isEarly = Recipes.Load(recipe) == null;
        Assert.Equal(isEarly ? 1 : 0, Rig.CountLogged("its mesh pieces are still loading: legacy path this time"));
        Rig.UntilWorkersDo(() => RecipeMeshes.Loaded(Hash));
        Assert.NotNull(Recipes.Load(recipe)!.template!.FindDeep("n3"));
    });

    [Fact]
    public void ADeviceThatOnlyBorrowsAModelHasItsPiecesAtOnce() => Rig.Run(() =>
    {
        // Device k has no model of its own to fall back on, so this load doesn't return null but
        // comes back with the pieces in place.
        Files.Write(Official("k", "a.glb"), File);
        Assert.NotNull(Recipes.Load(WithPiece(Piece(), BoxDevice.Key + ".glb"))!.template!.FindDeep("n3"));
    });

    [Fact]
    public void AJobWaitsForItsPiecesAndLoadsTheNextOnesAhead() => Rig.Run(() =>
    {
        byte[] next = GlbFile.Write(Models.Of(Models.Ring()));
        Files.Write(Official(Modelled, "a.glb"), File);
        Files.Write(Official("next", "a.glb"), next);
        Recipes.Save(Modelled, WithPiece(Piece(), key: Modelled).ToString());
        // WithPiece was given no key, so the quoted "k" in its text is renamed; 'kind' isn't
        // touched because the quotes are part of the search.
        Recipes.Save("next", WithPiece(Piece(hash: RecipeMeshes.Hash(next))).ToString().Replace("\"k\"", "\"next\""));

        var flow = Shop.ByHand();
        (flow.game.loadOverride, flow.game.order) = (null, [Modelled, "next"]);
        // By the wall clock, as in a window.
        Clock.FixedStep = null;
        flow.StartLevel(0);
        // The job can't start before its pieces are there, so StartLevel returns without a level.
        Assert.Null(flow.Level);
        Rig.UntilWorkersDo(() => flow.Level != null);
        Assert.NotNull(flow.Level!.byId["p"].obj.FindDeep("n3"));
        // The second job's file loads while the first is played, which is why StartLevel(1) has
        // its level at once.
        Rig.UntilWorkersDo(() => RecipeMeshes.Loaded(RecipeMeshes.Hash(next)));
        flow.StartLevel(1);
        Assert.Equal("next", flow.Level!.data.key);

        // Starting the second job dropped the first one's meshes. Going back has to wait again,
        // and the old level stays up until then.
        Assert.False(RecipeMeshes.Loaded(Hash));
        flow.StartLevel(0);
        Rig.UntilWorkersDo(() => flow.Level!.data.key != "next");
        Assert.Equal(["p"], flow.Level!.byId.Keys);
    });

    /// <summary>
    /// In turn: no hash, a wrong hash, three paths that leave the folder, a missing file, an empty
    /// name and no fields at all.
    /// </summary>
    [Theory]
    [InlineData("'file':'a.glb'")]
    [InlineData("'file':'a.glb','hash':'sha256:0000'")]
    [InlineData("'file':'../k/a.glb','hash':'HASH'")]
    [InlineData("'file':'/k/a.glb','hash':'HASH'")]
    [InlineData("'file':'c:a.glb','hash':'HASH'")]
    [InlineData("'file':'b.glb','hash':'HASH'")]
    [InlineData("'file':'','hash':'HASH'")]
    [InlineData("")]
    public void WhatCanNotBeHadIsABoxUnlessTheDeviceHasAModel(string piece) => Rig.Run(() =>
    {
        Files.Write(Official("k", "a.glb"), File);
        // Attribute arguments must be constants, so the real hash is filled in here.
        piece = piece.Replace("HASH", Hash);
        Assert.NotNull(Recipes.Load(WithPiece(piece))!.template!.FindDeep("p.kit.box"));

        var recipe = WithPiece(piece, BoxDevice.Key, Modelled);
        Assert.Null(Recipes.Load(recipe));
        // Waiting for the log line makes sure that the second null comes from a failed piece and
        // not from one still loading.
        Rig.UntilWorkersDo(() => Rig.CountLogged($"{Modelled}: mesh piece") > 0);
        Assert.Null(Recipes.Load(recipe));
    });

    [Fact]
    public void AnOlderVersionWithTheRightContentWinsOverANewerFile() => Rig.Run(() =>
    {
        string version = RecipeMeshes.Short(Hash) + ".glb";
        Files.Write(Official("k", "a.glb"), [1, 2, 3]);
        // The file has the right name but the wrong content, so it isn't found until a version
        // named after the hash lies in .v.
        Assert.Null(RecipeMeshes.Find("k", "a.glb", Hash));
        Files.Write(Official("k", ".v", version), File);
        Assert.Equal(Official("k", ".v", version), RecipeMeshes.Find("k", "a.glb", Hash));
        Files.Write(StudioDir.Of("drafts", "k", "blender", ".v", version), File);
        Assert.StartsWith(StudioDir.Of("drafts"), RecipeMeshes.Find("k", "a.glb", Hash));
        // Without a hash the plain file is taken, whatever it contains.
        Assert.Equal(Official("k", "a.glb"), RecipeMeshes.Find("k", "a.glb", null));
        Assert.Null(RecipeMeshes.Find("../k", "a.glb", null));

        List<string?> missing = [];
        var recipe = Recipe.Parse(WithPiece(Piece()).ToString())!;
        recipe.baseGlb = new() { own = "../own.glb", ownHash = Hash };
        // The copy gets the piece's plain name but the content that matches the hash, here from a
        // .v folder. A path that leads out of the folder is listed as missing.
        Assert.Equal([Files.InData("out", "k", "a.glb")], RecipeStore.CopyMeshFiles(recipe, "k", Files.InData("out"), missing));
        Assert.Equal(["../own.glb"], missing);
        Assert.Equal(File, System.IO.File.ReadAllBytes(Files.InData("out", "k", "a.glb")));
    });

    [Fact]
    public void ARecipesOwnModelReplacesItsBases() => Rig.Run(() =>
    {
        var model = Models.Varied();
        (model.nodes[0].name, model.nodes[1].name) = (BoxDevice.Key, "base");
        byte[] own = GlbFile.Write(model);
        var recipe = Recipes.OnBoxes();
        recipe["base"]!["own"] = "own.glb";
        recipe["base"]!["ownHash"] = RecipeMeshes.Hash(own);
        Files.Write(Official("copy", "own.glb"), own);
        Assert.NotNull(Recipes.Load(recipe)!.template!.FindDeep("base mesh"));
        // A first load doesn't wait for the own model: it uses the base and says so once. Only a
        // load after the worker is done shows the replacement.
        Assert.Equal(1, Rig.CountLogged("its own model own.glb is still loading: the base model this time"));
        Rig.UntilWorkersDo(() => RecipeMeshes.Loaded(RecipeMeshes.Hash(own)));
        Assert.Null(Recipes.Load(recipe)!.template!.FindDeep("base mesh"));
    });
}
