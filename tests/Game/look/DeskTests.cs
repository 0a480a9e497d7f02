/*
 * Tests the dressed desk: its props, mats, tool colours and the cheaper ways of drawing them. Open
 * builds the whole bench scene around a simple box device, and LookScene then dresses it, after
 * which the tests tap it, change cosmetics or quality and look at nodes, materials or rendered
 * pixels. Quality, LookScene, LookPost and Cosmetics are shared static state, so the order of
 * steps inside a test matters. Several tests count log lines to prove that costly work was done
 * once.
 */
namespace GameTests;

public class DeskTests
{
    static LookScene Desk => LookScene.Instance!;

    /// <summary>The box device on the whole desk.</summary>
    internal static BenchGame Open()
    {
        // The loader is replaced before Boot and StartJob, so that whichever job is started loads
        // the box device.
        var bench = BenchScene.Build();
        (bench.externalStart, bench.loadOverride) = (true, _ => BoxDevice.Load(BoxDevice.Record()));
        bench.Boot(Screen.Width, Screen.Height);
        bench.StartJob(0);
        Rig.Frames(2);
        return bench;
    }

    /// <summary>
    /// While the hold is on, the bench works but has no desk and no LookCamera. The second release
    /// must change nothing: there is still one camera, and the mug was baked once.
    /// </summary>
    [Fact]
    public void UnderTheDayCardNothingIsDressedUntilItIsReleased() => Rig.Run(() =>
    {
        LookScene.HoldBind = true;
        var bench = Open();
        Assert.Equal((null, null), (Desk.Desk, bench.cam.Node.Get<LookCamera>()));
        LookScene.ReleaseBind();
        LookScene.ReleaseBind();
        Assert.NotNull(Desk.Desk);
        Assert.Single(bench.cam.Node.AllUnder<LookCamera>());
        Assert.Equal(1, Rig.CountLogged("[propbake] mug"));
    });

    /// <summary>
    /// The prop must lean more than 3 degrees within 0.3 seconds. It is tapped again while still
    /// rocking, and must yet end at exactly its first rotation, so the second tap may not take the
    /// leaning pose as its rest.
    /// </summary>
    [Theory]
    [InlineData("mug", 40, 130), InlineData("lamp", 455, 185)]
    public void ATappedPropRocksAndComesToRest(string name, float x, float y) => Rig.Run(() =>
    {
        var bench = Open();
        var prop = bench.deskProps!.Find(name)!;
        var rest = prop.LocalRotation;
        TouchScreen.Tap(bench.World.ToScreen(x, y));
        Rig.Until(() => Maths.Angle(rest, prop.LocalRotation) > 3, seconds: 0.3);
        Assert.Equal("prop", Desk.TapDesk(x, y));
        Rig.Seconds(0.7);
        Assert.Equal(rest, prop.LocalRotation);
        Assert.Null(Desk.TapDesk(30, 600));
    });

    /// <summary>What flies off a part mustn't outlast its way back to the mat.</summary>
    [Fact]
    public void WherePicturesTakeLongTheEffectsKeepPaceWithTheBench() => Rig.Run(() =>
    {
        var bench = Open();
        // One frame passes with the long step before anything is measured, so both times below
        // grow by the same three frames.
        Clock.FixedStep = 0.2f;
        Rig.Frames();
        WorldFx.Sparkle(Vector3.Zero, Colour.White, count: 1, spread: 1);
        float before = bench.Level!.time;
        Rig.Frames(3);
        // The bench may count less than the clock's 0.2 seconds a frame, and a spark has to age by
        // the bench's time.
        Assert.Equal(bench.Level.time - before, WorldFx.sparks[0].Age, 0.01f);
    });

    /// <summary>
    /// The dish is reported as tapped like a prop, but does not rock.
    /// </summary>
    [Fact]
    public void TheDishAnswersATapAndStandsStill() => Rig.Run(() =>
    {
        var bench = Open();
        var (place, rest) = (bench.World.Project(bench.World.ScrewBoxCentre), bench.screwDish!.LocalRotation);
        Assert.Equal("dish", Desk.TapDesk(place.X, place.Y));
        Rig.Frames(3);
        Assert.Equal(rest, bench.screwDish.LocalRotation);
    });

    /// <summary>In a narrow window.</summary>
    [Fact]
    public void TheScrewdriverIsTakenAlsoWhereItLiesBeforeTheDish() => Rig.Run(200, 1000, () =>
    {
        // Twelve points along the tool are projected to the screen, and those kept are where a tap
        // on the desk would find the dish. There the screwdriver has to win.
        var bench = Open();
        Rig.Seconds(1);
        var handle = Enumerable.Range(0, 12).Select(i => bench.World.Project(bench.Driver.AlongTool(0.08f * i)))
            .Where(at => Desk.TapDesk(at.X, at.Y) == "dish").ToList();
        // Without such an overlap the loop below would test nothing.
        Assert.NotEmpty(handle);
        foreach (var at in handle)
        {
            var finger = TouchScreen.Press(bench.World.ToScreen(at));
            Rig.Frames();
            Assert.True(bench.Level!.Screwdriver.DriverOn, $"at {at}");
            finger.Lift();
            // Time for the tool to be let go, so that the next press is judged by itself.
            Rig.Seconds(0.5);
        }
    });

    /// <summary>
    /// Colours are compared by ratio rather than by value, because light and quality tier change
    /// the brightness.
    /// </summary>
    [Theory]
    [InlineData("high"), InlineData("low")]
    public void AChosenMatShowsAtOnceAndOnlyTheLastDrawnOneIsKept(string tier) => Rig.Run(190, 338, () =>
    {
        var bench = Open();
        Quality.Apply(tier);
        Texture Print() => bench.cuttingMat!.GetUnder<MeshRenderer>()!.Material!.GetTexture("_BaseMap")!;
        // Grants a mat and takes a picture at once, so that a mat which needed more frames to
        // appear would fail.
        Colour Shown(string key)
        {
            Cosmetics.Grant(Cosmetics.MatOf(key)!);
            return Rig.Picture().GetPixel(30, 70);
        }

        Assert.True(Shown("orange") is var orange && orange.R > 1.3f * orange.B);
        var drawn = Print();
        // Asking again for the mat in use must not draw it anew, as the count of orange's log line
        // shows.
        Desk.SetMatPrint();
        Assert.True(Shown("green") is var green && green.G > 1.3f * green.R && green.G > green.B);
        // By now orange's texture must have been released. The shared print, though, was taken
        // apart only once for all three mats.
        Assert.True(Shown("navy") is var navy && navy.B > navy.G && !drawn.Alive);
        Assert.Equal((1, 1), (Rig.CountLogged("[mat] orange drawn"), Rig.CountLogged("[mat] print taken apart")));
    });

    /// <summary>
    /// Walks through the slots from 1 on and looks at a patch of 100 by 30 pixels on the mat. Only
    /// its brightest quarter, 750 pixels, is judged, which is where warm light would tint the slate
    /// most. Its blue may fall to no less than 0.92 of its red.
    /// </summary>
    [Theory]
    [InlineData("high"), InlineData("low")]
    public void SlateIsNeverBrownAtWhateverHour(string tier) => Rig.Run(190, 338, () =>
    {
        Open();
        Quality.Apply(tier);
        Cosmetics.Grant(Cosmetics.MatOf("slate")!);
        foreach (int slot in Enumerable.Range(1, LookPreset.SlotNames.Count - 1))
        {
            LookPreset.SetSlot(slot);
            Desk.OnJob(0);
            Rig.Frames(45);
            var picture = Rig.Picture();
            var mat = Enumerable.Range(0, 100 * 30).Select(i => picture.GetPixel(20 + i % 100, 45 + i / 100)).ToList();
            var sunlit = mat.OrderByDescending(pixel => pixel.R + pixel.G + pixel.B).Take(mat.Count / 4).ToList();
            Assert.InRange(sunlit.Average(pixel => pixel.B) / sunlit.Average(pixel => pixel.R), 0.92f, 1.5f);
        }
    });

    /// <summary>
    /// With a graphics card the print is 2048 high whatever the cores. Without one, 8 cores get
    /// half of that and 32 cores the full height.
    /// </summary>
    [Theory]
    [InlineData(false, 8, 2048), InlineData(true, 8, 1024), InlineData(true, 32, 2048)]
    public void TheMatsPrintIsNoFinerThanAProcessorCanShow(bool withoutCard, int cores, int height) => Rig.Run(() =>
    {
        (Quality.WithoutCard, Quality.Hardware) = (withoutCard, Quality.Hardware with { Cores = cores });
        Assert.Equal(height, LookUtil.MaterialsUnder(Props.Load("mat")).Max(material => material.Texture?.Height));
    });

    /// <summary>
    /// The small print has a ground of 0.4, a darker band of 0.2 in its lowest five rows and a
    /// white line in column 20. The ground becomes the swatch colour itself, the band 0.2 / 0.4 =
    /// half of it, and the line goes 85% of the way to white.
    /// </summary>
    [Fact]
    public void ADrawnMatKeepsThePrintsLinesAndShading() => Rig.Run(() =>
    {
        var print = new Texture(40, 40);
        for (int i = 0; i < 40 * 40; i++)
            print.SetPixel(i % 40, i / 40, Colour.White.Scaled(i % 40 == 20 ? 1 : i / 40 < 5 ? 0.2f : 0.4f));
        var ink = Cosmetics.MatOf("ink")!;
        var picture = MatArt.Bench(ink, print)!;
        Rig.ExpectPixel(picture, 10, 20, Cosmetics.Hex(ink.swatch), tolerance: 1);
        Rig.ExpectPixel(picture, 10, 1, Cosmetics.Hex(ink.swatch).Scaled(0.5f), tolerance: 1);
        Rig.ExpectPixel(picture, 20, 20, Colour.Lerp(Cosmetics.Hex(ink.swatch), Colour.White, 0.85f), tolerance: 1);
    });

    /// <summary>
    /// The made-up mats share the same two colours, so only their pattern can tell them apart.
    /// </summary>
    [Fact]
    public void EveryMatHasItsOwnSwatchAndEveryStyleItsOwnPattern() => Rig.Run(() =>
    {
        static string Look(Cosmetics.Mat mat) => Convert.ToHexString(MatArt.Swatch(mat).Pixels);
        var styled = Enum.GetValues<Cosmetics.MatStyle>()
            .Select(style => new Cosmetics.Mat($"{style}", "", "", 1, 0, style, "#345", "#a63"));
        Assert.Distinct(Cosmetics.Mats.Concat(styled).Select(Look));
        // The first mat with a print is left out; the others must each have a picture to load.
        Assert.All(Cosmetics.Mats.Where(mat => mat.print).Skip(1), mat => Assert.NotNull(MatPrints.Load(mat.key)));
    });

    /// <summary>
    /// Values writes down each shader property of the driver's materials. The same text at the end
    /// proves two things: that the base skin undoes titanium and gold, and that dressing a clone
    /// leaves the driver's own materials alone.
    /// </summary>
    [Fact]
    public void AColourwayPaintsByRoleAndLeavesNoTrace() => Rig.Run(() =>
    {
        var driver = Open().Driver.root;
        Material Named(string role) => LookUtil.MaterialsUnder(driver).First(material => material.Name.StartsWith(role));
        string Values() => string.Join(' ', LookUtil.MaterialsUnder(driver)
            .SelectMany(material => material.Shader.Properties.Select(property => material.GetVector(property.Id))));
        string first = Values();
        Assert.Equal(PropPaint.OriginalCss("screwdriver"), Named("main").Colour.ToString(), ignoreCase: true);

        Cosmetics.Grant(Cosmetics.PropSkinOf("screwdriver:titanium")!);
        Assert.Equal(
            ["#2C5F9F", "#1D1E22", "#7F93D8"], ((string[])["main", "grip", "shaft"]).Select(role => Named(role).Colour.ToString()));
        Cosmetics.Grant(Cosmetics.PropSkinOf("screwdriver:solidgold")!);
        Assert.All(LookUtil.MaterialsUnder(driver), material => Assert.Equal(1, material.GetFloat("_Metallic")));
        Cosmetics.SetPropSkin("screwdriver:base");

        List<Material> made = [];
        // The new materials are gathered in the list, where the red must turn up.
        PropPaint.Dress(driver.Clone(), "screwdriver", Cosmetics.PropSkinOf("screwdriver:red"), made);
        Assert.Contains(made, material => material.Colour == Cosmetics.Hex("#d3322c"));
        Assert.Equal(first, Values());
    });

    /// <summary>
    /// Baking hides a prop's pieces and shows one merged mesh in their place, so its vertices must
    /// add up to those of the hidden pieces, and the lamp's glow must be kept.
    /// </summary>
    [Fact]
    public void ABakedPropTakesFewerDrawsKeepsItsGlowAndFollowsItsPieces() => Rig.Run(() =>
    {
        var lamp = Open().deskProps!.Find("lamp")!;
        var merged = lamp.Find(PropBake.Child)!.Get<MeshRenderer>()!;
        var hidden = LookUtil.RenderersUnder(lamp).Where(renderer => !renderer.Enabled).ToList();
        Assert.Equal(hidden.Sum(piece => piece.Mesh!.VertexCount), merged.Mesh!.VertexCount);
        Assert.Contains(merged.Materials, material => material!.GetColour("_EmissionColor").R > 0.1f);
        Assert.Equal(ShadowCasting.On, merged.Shadows);

        // Piece colours live in the merged mesh as vertex colours, so a change to a piece shows
        // only after a refresh.
        hidden.SelectMany(piece => piece.Materials).ToList().ForEach(material => material!.Colour = Colour.Black);
        PropBake.RefreshAll();
        Assert.All(merged.Mesh.Colours.ToArray(), colour => Assert.Equal(Vector3.Zero, colour.Rgb));
        // Ensure has to build the mesh again once it is gone. The clone then carries a baked mesh
        // too, and taking it off there must leave the lamp's own in place.
        merged.Node.DestroyNow();
        PropBake.Ensure(lamp);
        var copy = lamp.Clone();
        PropBake.Unbake(copy);
        Assert.True(lamp.Find(PropBake.Child) is not null && copy.Find(PropBake.Child) is null);
        Assert.All(LookUtil.RenderersUnder(copy), renderer => Assert.True(renderer.Enabled));
    });

    /// <summary>
    /// The cheap materials and the bare view are switched on one after the other, then both off,
    /// and the very same list of materials must be back in the same order.
    /// </summary>
    [Fact]
    public void TheCheapMaterialsAndTheBareViewComeAndGo() => Rig.Run(() =>
    {
        var bench = Open();
        // A renderer that is forced off is still active, so both have to be asked.
        List<MeshRenderer> Shown() => [.. Scene.All<MeshRenderer>().Where(renderer => renderer.Active && !renderer.ForcedOff)];
        List<Material?> Materials() => [.. Shown().SelectMany(renderer => renderer.Materials)];
        var full = Materials();

        LookPost.PlanarShadows = LookPost.Lite = true;
        Rig.Frames();
        Assert.Equal(LookScene.DeskShader, Desk.Desk!.Material!.Shader.Name);
        Assert.Contains(Materials(), material => material!.Shader.Name == LookScene.PropShader);
        LookScene.Bare = true;
        Rig.Frames();
        // Of the props only the screw dish stays in the bare view.
        Assert.All(
            Shown().Where(renderer => renderer.Node.IsUnder(bench.deskProps)), each => Assert.True(each.Node.IsUnder(bench.screwDish)));
        Assert.DoesNotContain(Desk.Desk, Shown());

        // Lite stays on, and the full materials return all the same.
        LookPost.PlanarShadows = LookScene.Bare = false;
        Rig.Frames();
        Assert.Equal(full, Materials());
    });
}
