/*
 * Checks the shipped content with the workshop's own tools and the game's loaders: that it is up
 * to date, that devices pass the check and can be played, that props load, and that models survive
 * their coding. Devices and props are listed from the scripts, so a new script brings its own test
 * cases. The tests of the coding start from a GLB file, encode it with ModelTxtCodec and look at
 * the result, the cube's by ray and by picture.
 */
namespace WorkshopTests;

/// <summary>What lies in content/made.</summary>
public class MadeContentTests
{
    public static TheoryData<string> Devices => NamesOf(script => script.IsDevice);

    public static TheoryData<string> AllProps => NamesOf(script => script.Kind == ScriptKind.Prop);

    static TheoryData<string> NamesOf(Func<Script, bool> which) =>
        [.. Script.All(Folders.Shipped).Where(which).Select(script => script.Name)];

    [Fact]
    public void NothingIsOlderThanItsSources()
    {
        var stale = new Maker(Folders.Shipped).Stale();
        Assert.True(stale.Count == 0, $"Run `workshop/make stale` for: {string.Join(", ", stale)}");
    }

    [Theory]
    [MemberData(nameof(Devices))]
    public void EveryDevicePassesTheCheck(string key) => Rig.Run(() =>
    {
        var faults = DeviceCheck.FaultsOf(key);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    });

    /// <summary>Not part of the check, which a first small device should pass too.</summary>
    [Theory]
    [MemberData(nameof(Devices))]
    public void EveryShippedDeviceIsFullSizeAndMendedInAPuzzleThatExists(string key) => Rig.Run(() =>
    {
        var device = Specimen.Load(key)!;
        Assert.InRange(device.Data.partCount, 8, 16);
        // Inactive meshes count too, so parts that are hidden at first can't slip past the limit.
        Assert.InRange(device.Model.AllUnder<MeshRenderer>(inactiveToo: true).Sum(renderer => renderer.Mesh!.TriangleCount), 20_000, 60_000);
        string[] games = [.. device.Plan.tasks.Select(task => task.game).OfType<string>()];
        // Needed because Assert.All passes on an empty list; tasks without a game were dropped
        // above.
        Assert.NotEmpty(games);
        Assert.All(games, game => Assert.Contains(game, Velmora.MiniGames.MiniGames.Kinds.Keys));
    });

    [Fact]
    public void EveryDeviceIsAPlayableJob() => Rig.Run(() =>
    {
        string[] devices = [.. Script.All(Folders.Shipped).Where(script => script.IsDevice).Select(script => script.Name).Order()];
        // Sorted on both sides, so only the names matter: a device without a level fails, and so
        // does a level without a device. Below, jobs count from 1 and levels from 0, so job 1 is
        // level 0.
        Assert.Equal(devices, GameLevels.Keys.Order());
        Assert.All(JobInfo.All, info => Assert.True(GameLevels.Playable(info.job - 1) && LevelPlan.For(info.key)?.lv == info.job, info.key));
    });

    [Theory]
    [MemberData(nameof(AllProps))]
    public void EveryPropLoadsByItsName(string name) => Rig.Run(() => Assert.NotNull(Props.Load(name)?.GetUnder<MeshRenderer>()));

    // The cube's faces are named for a viewer who looks at its front with y up; each has a mustard dot at its lower left.
    [Theory]
    [InlineData("front", 0, 0, 1, 0, 1, 0)]
    [InlineData("back", 0, 0, -1, 0, 1, 0)]
    [InlineData("right", -1, 0, 0, 0, 1, 0)]
    [InlineData("left", 1, 0, 0, 0, 1, 0)]
    [InlineData("top", 0, 1, 0, 0, 0, -1)]
    [InlineData("bottom", 0, -1, 0, 0, 0, 1)]
    public void TheLetteredCubeComesThroughUnmirrored(string face, int x, int y, int z, int upX, int upY, int upZ) => Rig.Run(120, 120, () =>
    {
        // In the right-handed file the right face looks along x 1. Loading mirrors x, so the cases
        // above expect it at x -1.
        var cube = ThroughAModelFile("look/cube.glb");
        foreach (var renderer in cube.AllUnder<MeshRenderer>())
            renderer.Node.Add(new MeshCollider { Mesh = renderer.Mesh });
        var outward = new Vector3(x, y, z);
        // An orthographic size of 1 makes the square picture span 2 units, from -1 to 1 across the
        // face.
        var camera = new Node { Position = outward * 5 }.Add(new Camera { Orthographic = true, OrthographicSize = 1, Grade = null });
        camera.Node.LookAt(Vector3.Zero, new Vector3(upX, upY, upZ));
        // Hangs on the camera and turns with it, so every face is lit from the same angle and one
        // range of colours fits all.
        new Node("Sun", camera.Node) { LocalRotation = Maths.Euler(50, 0, 0) }.Add(new Light { Kind = LightKind.Sun, CastsShadows = false });

        // On the face this is x 2 * 0.175 - 1 = -0.65 and y 2 * 0.19 - 1 = -0.62. The printed
        // panel is 1.8 wide, so the UV expected below is -0.65 / 1.8 + 0.5 = 0.139 and -0.62 / 1.8
        // + 0.5 = 0.156.
        var dot = new Vector2(0.175f, 0.19f);
        Assert.True(Rays.Nearest(camera.ViewportToRay(dot), out var hit));
        var panel = hit.Node.Get<MeshRenderer>()!;
        Assert.Equal(face, panel.Material!.Texture!.Name);
        Near.Equal(new Vector2(0.139f, 0.156f), hit.Uv, 0.01f);
        Near.Equal(outward, hit.Normal);
        // Each triangle has three indices, so this is the normal stored at the first corner of the
        // triangle that was hit.
        Near.Equal(outward, panel.Mesh!.Normals[panel.Mesh.Indices[3 * hit.Triangle]], 0.05f);

        Rig.Frames();
        (float hue, float saturation, _) = Rig.Picture().Sample(dot).ToHsv();
        // Mustard lies between 32 and 54 degrees of hue; the saturation rules out a grey that
        // happens to have such a hue.
        Assert.True(hue is > 0.09f and < 0.15f && saturation > 0.4f, $"hue {hue}, saturation {saturation}");
    });

    [Fact]
    public void ShadeAndSmoothNormalsSurviveTheCoding() => Rig.Run(() =>
    {
        string file = Resources.FileOf("look/table.glb")!;
        var result = ModelTxtCodec.Encode(GlbFile.Load(file), file);
        Assert.Null(result.Error);
        Assert.Empty(result.Warnings);
        Assert.InRange(result.Diff.normalDegrees, 0, 0.1);
        // The shade is stored as vertex colours, so a model that had lost it would have few
        // different ones.
        Assert.True(result.Model!.MeshNodes.SelectMany(node => node.mesh!.colors!).Distinct().Count() > 100);
    });

    static Node ThroughAModelFile(string resource)
    {
        string file = Resources.FileOf(resource)!;
        var exported = GlbFile.Load(file);
        byte[] modelFile = ModelTxtCodec.Encode(exported, file).Bytes!;
        // Leaves only the decoded model in the scene, so neither ray nor picture can meet the one
        // it came from.
        exported.DestroyNow();
        var built = ModelTxtCodec.DecodeToTemplate(modelFile, null, out _);
        // The template has to be active to be hit by the ray and drawn in the picture.
        built.Active = true;
        return built;
    }
}
