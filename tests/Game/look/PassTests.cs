namespace GameTests;

public class PassTests
{
    [Fact]
    public void ThePassesRunInTheirOrderAndOnlyWhenWanted() => Rig.Run(64, 64, () =>
    {
        var cube = Stage();
        Assert.Equal(["Look grade"], Steps());

        var sticker = new Node().Add(new MeshRenderer(Primitives.Quad, new Material(DeviceLook.Shader)));
        LookPost.Stickers.Add(sticker);
        LookPost.PlanarShadows = LookPost.KeyOn = LookPost.DepthFirst = LookPost.GlowWanted = true;
        Outlines.SetHint([cube]);
        Outlines.SetIssue([cube]);
        string[] expected =
        [
            "Planar shadow mask: desk props", "Look key clear", "Look depth first", "Outline mask issue", "Outline glow x",
            "Outline overlay issue", "Outline overlay hint", "Bloom add", "Sticker mask", "Look grade",
        ];
        Assert.Equal(expected, Steps().Intersect(expected));

        sticker.Node.DestroyNow();
        LookPost.ProbeNoDepthFirst = LookPost.Lite = LookPost.CheapBloom = true;
        Assert.Equal(["Bloom up"], Steps().Intersect(["Look depth first", "Outline glow x", "Bloom add", "Bloom up", "Sticker mask"]));
        Assert.Empty(LookPost.Stickers);
        LookPost.ProbeNoOutlines = LookPost.ProbeNoGrade = true;
        Assert.Equal(["Look key clear"], Steps());
    });

    [Fact]
    public void ATargetThatNoPictureAsksForAnyMoreGoes() => Rig.Run(64, 64, () =>
    {
        using var look = LookFeature.Create(new Node().Add<Camera>())!;
        RenderTarget Mask() => look.Make(new Vector2(64), "mask", TextureFormat.Rgba8);
        var mask = Mask();
        Rig.Picture();
        Assert.Same(mask, Mask());
        Rig.Seconds(3);
        Rig.Picture();
        Assert.False(mask.Alive);
        Assert.True(Mask().Alive);
    });

    [Theory]
    [InlineData(false), InlineData(true)]
    public void AnOutlineLiesRoundItsThingAndAHintsShowsDarklyThroughWhatCoversIt(bool lite) => Rig.Run(200, 200, () =>
    {
        var cube = Stage();
        LookPost.Lite = LookPost.LdrGrade = lite;
        int rim = (int)Camera.Main!.WorldToScreen(new Vector3(0.5f, 0, -0.5f)).X + 1;
        Colour At(int x) => Rig.Picture().GetPixel(x, 100);
        var (inside, outside) = (At(rim - 5), At(rim + 40));

        Outlines.SetHint([cube]);
        var inView = At(rim);
        Assert.True(inView is { R: > 0.8f, G: > 0.7f, B: < 0.5f });
        Outlines.HintShare = 0.3f;
        Assert.InRange(At(rim).R, 0.2f, inView.R - 0.2f);
        Outlines.HintShare = 1;
        Assert.Equal((inside, outside), (At(rim - 5), At(rim + 40)));
        var wall = new Node { Position = new Vector3(0, 0, -2), LocalScale = new Vector3(9, 9, 0.1f) };
        wall.Add(new MeshRenderer(Primitives.Cube, Unlit(0)));
        Assert.InRange(At(rim).R, 0.4f, inView.R - 0.1f);
        Outlines.HintGain = -0.2f;
        Outlines.SetIssue([cube]);
        Assert.True(At(rim).R < 0.1f);
        wall.DestroyNow();
        Assert.True(At(rim) is { R: > 0.8f, G: < 0.7f });
        Outlines.SetIssue(null);
        Assert.True(At(rim).R < 0.1f);
    });

    [Theory]
    [InlineData(false), InlineData(true)]
    public void WhatIsBrighterThanWhiteGlowsWhileThatIsWanted(bool cheap) => Rig.Run(200, 200, () =>
    {
        var cube = Stage();
        (cube.Material, LookPost.CheapBloom) = (Material.Lit(Colour.Black), cheap);
        cube.Material.Set("emissiveFactor", new Vector3(4));
        float Beside() => Rig.Picture().GetPixel(140, 100).G;
        Assert.True(Beside() < 0.05f);
        LookPost.GlowWanted = true;
        Assert.InRange(Beside(), 0.2f, 0.8f);
        LookPost.BloomAllowed = false;
        Assert.True(Beside() < 0.05f);
    });

    [Theory]
    [InlineData("1.3,1,x,0.5,0.2", 1.3f, 0), InlineData("1.3,1,1", 1.1f, 1), InlineData("x,0,0,0,0", 1.1f, 1)]
    public void TheBloomsWeightsCanBeGiven(string given, float tight, float second) => Rig.Run(() =>
    {
        var bloom = new Bloom(LookFeature.Create(new Node().Add<Camera>())!);
        Assert.Equal((tight, second), (bloom.TightW, bloom.ChainW[2]));
    }, "-bloomw", given);

    [Fact]
    public void TheKeyColourComesThroughUngradedAndAStickerUntinted() => Rig.Run(64, 64, () =>
    {
        var cube = Stage();
        (LookPost.KeyOn, LookPost.KeyColor, LookPost.Warm) = (true, Colour.Hex(0x00B140), 1);
        Rig.ExpectPixel(Rig.Picture(), 2, 2, LookPost.KeyColor, tolerance: 1);
        Assert.True(Rig.Picture().GetPixel(32, 32) is var warm && warm.R > warm.B + 0.08f);

        var print = new Material(DeviceLook.Shader);
        print.Set("_Sticker", 1);
        var sticker = new Node { Position = new Vector3(0, 0, 0.6f) };
        LookPost.Stickers.Add(sticker.Add(new MeshRenderer(Primitives.Quad, print)));
        Assert.Equal(warm, Rig.Picture().GetPixel(32, 32));
        sticker.Position = new Vector3(0, 0, -0.6f);
        Assert.True(Rig.Picture().GetPixel(32, 32) is var plain && plain.R < plain.B + 0.03f);
    });

    [Theory]
    [InlineData(0xFF9F55), InlineData(0xA9C8F7)]
    public void AStickerShowsTheHueInWhichItIsPrinted(int hue) => Rig.Run(64, 64, () =>
    {
        var print = new Material(DeviceLook.Shader);
        print.Set("_Sticker", 1);
        print.Set(LookIds.BaseColor, Colour.Hex(hue));
        var sticker = Stage();
        sticker.Material = print;
        LookPost.Stickers.Add(sticker);
        LookPost.Exposure *= 2;
        var (seen, printed) = (Rig.Picture().GetPixel(32, 32).Linear, Colour.Hex(hue).Linear);
        Assert.InRange(seen.G / printed.G, 0.6f, 1);
        Assert.Equal(seen.G / printed.G, seen.R / printed.R, 0.04f);
        Assert.Equal(seen.G / printed.G, seen.B / printed.B, 0.04f);
    });

    [Fact]
    public void SmoothingSoftensAStairAndTheGradeCanEnlarge() => Rig.Run(100, 100, () =>
    {
        Stage().Node.Rotation = Maths.Euler(0, 0, 20);
        RenderQuality.Samples = 1;
        int Blended() => Rig.Picture().Pixels.ToArray().Where((_, i) => i % 4 == 1).Count(green => green is > 30 and < 105);
        Assert.Equal(0, Blended());
        LookPost.Fxaa = true;
        Assert.True(Blended() > 30);

        (RenderQuality.Scale, LookPost.UpscaleInGrade) = (0.5f, true);
        Texture? graded = null;
        Camera.Main!.AddPass(RenderStage.BeforePost, frame => graded = frame.Picture);
        Rig.Picture();
        Assert.Equal(100, graded!.Width);
        LookPost.UpscaleInGrade = false;
        Rig.Picture();
        Assert.Equal((50, "Look graded"), (graded.Width, graded.Name));
    });

    [Fact]
    public void ThePageLiesRoundANarrowStageAlsoWhileItsCameraRests() => Rig.Run(200, 100, () =>
    {
        Stage();
        var stage = Camera.Main!;
        var page = new Node().Add(new PageBackdrop(stage));
        Rig.Picture();
        Assert.Null(page.Mat);

        stage.Viewport = new Rect(0.25f, 0, 0.5f, 1);
        var picture = Rig.Picture();
        Assert.Equal(new Vector4(50, 0, 100, 100), page.Mat!.GetVector("_StageRect"));
        Assert.True(picture.GetPixel(100, 50).G > 0.4f && picture.GetPixel(42, 50) != picture.GetPixel(2, 50));
        stage.Enabled = false;
        Assert.Equal(picture.GetPixel(42, 50), Rig.Picture().GetPixel(42, 50));
    });

    [Theory]
    [InlineData(1, 1, RenderQueue.Opaque, 0b1), InlineData(3, 1, RenderQueue.Opaque, 0b111)]
    [InlineData(40, 2, RenderQueue.Opaque, int.MaxValue)]
    [InlineData(1, 1, RenderQueue.Cutout, 0), InlineData(1, 0, RenderQueue.Opaque, 0)]
    public void OnlySolidSubmeshesCast(int submeshes, int materials, int queue, int mask) => Rig.Run(() =>
    {
        var renderer = new MeshRenderer(null, [.. Enumerable.Repeat(new Material(Shader.LitName) { Queue = queue }, materials)]);
        Assert.Equal(mask, PlanarShadows.CasterMask(renderer, submeshes));
    });

    [Fact]
    public void TheMaskRedrawsOnlyTheLayersThatChanged() => Rig.Run(120, 213, () =>
    {
        var bench = DeskTests.Open();
        Quality.Apply("low");
        bench.Flow = new StandInFlow { Holds = () => true };
        Rig.Seconds(2);
        string Layers() =>
            string.Concat(Steps().Where(step => step.StartsWith("Planar") && !step.EndsWith("softened")).Select(step => step[20]));
        Assert.Equal(["ds", ""], [Layers(), Layers()]);
        Assert.False(LookScene.Instance!.sun!.CastsShadows);

        var device = bench.Level!.device;
        foreach (string expected in (string[])["sm", "m", "m"])
        {
            device.Position += Vector3.Right * 0.1f;
            Assert.Equal(expected, Layers());
        }
        Rig.Seconds(1.1);
        Assert.Equal(["s", ""], [Layers(), Layers()]);
        bench.deskProps!.Find("mug")!.Position += Vector3.Right;
        Assert.Equal("ds", Layers());
        Assert.Contains("prop live mask", PlanarShadows.DumpCasters());

        Quality.Apply("high");
        Assert.Equal("", Layers());
        Assert.True(LookScene.Instance.sun.CastsShadows);
    });

    [Theory]
    [InlineData("high"), InlineData("medium"), InlineData("low")]
    public void TheDevicesShadowLiesCloseBesideIt(string tier) => Rig.Run(190, 338, () =>
    {
        var bench = DeskTests.Open();
        Quality.Apply(tier);
        Rig.Seconds(2);
        var with = Rig.Picture();
        var pieces = bench.Level!.device.AllUnder<MeshRenderer>();
        pieces.ForEach(piece => piece.Shadows = ShadowCasting.Off);
        var without = Rig.Picture();

        var darker = Enumerable.Range(0, 190 * 338).Select(i => new Vector2(i % 190, i / 190))
            .Where(at => without.GetPixel((int)at.X, (int)at.Y).G - with.GetPixel((int)at.X, (int)at.Y).G > 0.04f).ToList();
        var middle = bench.World.ToScreen(bench.World.Project(bench.World.anchor));
        var shadow = darker.Aggregate(Vector2.Add) / darker.Count;
        Assert.True(darker.Count > 200, $"{darker.Count} pixels of shadow");
        Assert.True(shadow.X > middle.X && shadow.Y < middle.Y, $"{shadow - middle}");
        var corners = pieces.SelectMany(piece => piece.Mesh!.Positions.ToArray().Select(piece.Node.PointToWorld));
        float lowest = corners.Min(corner => bench.cam.WorldToScreen(corner).Y), beyond = lowest - darker.Min(at => at.Y);
        Assert.InRange(beyond / bench.World.pxPerStage, 5, 90);
    });

    [Theory]
    [InlineData("high"), InlineData("low")]
    public void WhatIsDrawnOverTheEffectsKeepsItsLight(string tier) => Rig.Run(95, 169, () =>
    {
        var (bench, plate) = HoldUpAPlate(tier);
        var (x, y) = PixelOf(bench, plate.Node.Position);
        WorldFx.Halo(bench.World.anchor + Vector3.Forward * 5, size: 0.1f, Colour.White, life: 100);
        var once = Rig.Picture().GetPixel(x, y);
        WorldFx.Over.Add(plate);
        Rig.ExpectPixel(Rig.Picture(), x, y, once, tolerance: 2);
    });

    [Theory]
    [InlineData("high"), InlineData("low")]
    public void ABandOfLightSlidesOverAGlossyFaceAsItTilts(string tier) => Rig.Run(95, 169, () =>
    {
        var (bench, plate) = HoldUpAPlate(tier);
        plate.Material!.Set(LookIds.Clearcoat, 0.55f);
        var (x, y) = PixelOf(bench, plate.Node.Position);
        (int At, float Contrast) Band()
        {
            var picture = Rig.Picture();
            var row = Enumerable.Range(-20, 41).Select(aside => (aside, blue: picture.GetPixel(x + aside, y).B)).ToList();
            return (row.MaxBy(pixel => pixel.blue).aside, row.Max(pixel => pixel.blue) - row.Min(pixel => pixel.blue));
        }
        var level = Band();
        plate.Node.Rotation *= Maths.Euler(0, 12, 0);
        var tilted = Band();
        Assert.True(level.Contrast > 0.2f && tilted.Contrast > 0.2f, $"{level}, {tilted}");
        Assert.InRange(Math.Abs(tilted.At - level.At), 6, 30);
    });

    [Theory]
    [InlineData("high"), InlineData("low")]
    public void TheSunLaysBrightPanesOnABlueMatAndTurnsAmberInTheEvening(string tier) => Rig.Run(95, 169, () =>
    {
        HoldUpAPlate(tier).Plate.Enabled = false;
        (Colour Pane, Colour Shade) MatIn(int slot)
        {
            LookPreset.SetSlot(slot);
            var picture = Rig.Picture();
            var left = Enumerable.Range(10, 100).Select(y => picture.GetPixel(21, y)).OrderBy(PropPaint.Lum).ToList();
            return (left[^12], left[12]);
        }
        var (morning, afternoon, evening) = (MatIn(1), MatIn(3), MatIn(4));
        Assert.True(morning.Pane.G > 1.7f * morning.Shade.G && morning.Pane.B > 1.3f * morning.Pane.R, $"{morning}");
        // Amber, but the mat is still seen to be blue: whoever has bought one expects its colour.
        float warmer = evening.Pane.R / evening.Pane.B / (afternoon.Pane.R / afternoon.Pane.B);
        Assert.True(warmer > 1.2f && evening.Pane.R < 1.1f * evening.Pane.B, $"{afternoon}, {evening}");
        Assert.All([morning.Shade, afternoon.Shade, evening.Shade], shade => Assert.True(shade.B > 1.7f * shade.R, $"{shade}"));
    });

    [Theory]
    [InlineData("high"), InlineData("low")]
    public void AnIdleFrameWithAllPassesAllocatesNothing(string tier) => Rig.Run(60, 106, () =>
    {
        var bench = DeskTests.Open();
        Quality.WithoutCard = tier == "low";
        Quality.Apply(tier);
        LookPost.BloomAllowed = LookPost.GlowWanted = true;
        Outlines.SetIssue(bench.Level!.device.AllUnder<MeshRenderer>());
        long AllocatedInASecond()
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int frame = 0; frame < 60; frame++)
            {
                App.Frame();
                if (frame % 20 == 0)
                    Display.Draw();
            }
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
        Assert.Equal(0, Enumerable.Range(0, 5).Min(_ => AllocatedInASecond()));
    });

    /// <summary>An orange plate that faces the camera, in the device's place.</summary>
    /// <summary>Or a software driver translates every lit shader anew when a zoom happens to bring such a side.</summary>
    [Fact]
    public void NoSideOfTheShadowMaskIsAPowerOfTwo() => Rig.Run(64, 64, () =>
    {
        const float Texels512 = 0.028f * 511.5f;
        Stage();
        var camera = Camera.Main!;
        (camera.Node.Position, camera.Node.Rotation) = (new Vector3(0, 10, 0), Maths.Euler(90, 0, 0));
        while (PlanarShadows.Rect(camera, LookScene.DeskTop).Width < Texels512)
            camera.FieldOfView += 0.01f;
        LookPost.PlanarShadows = true;
        Rig.Picture();
        foreach (string mask in (string[])["_LookPlanarTex", "_LookPlanarSoft"])
        {
            var picture = Shader.Globals.GetTexture(mask)!;
            Assert.False(BitOperations.IsPow2(picture.Width) || BitOperations.IsPow2(picture.Height), $"{mask}: {picture.Width} x {picture.Height}");
        }
    });

    [Fact]
    public void NoLineLiesRoundTheSoftShadowOfWhatIsHeldHigh() => Rig.Run(64, 64, () =>
    {
        var plate = Stage();
        plate.Material = new Material(Shader.LitName);
        plate.Node.SetParent(new Node("inner"));
        (plate.Node.Position, plate.Node.LocalScale) = (new Vector3(0, 4, 0), new Vector3(3, 0.1f, 3));
        (Camera.Main!.Node.Position, Camera.Main.Node.Rotation) = (new Vector3(0, 30, 0), Maths.Euler(90, 0, 0));
        LookPost.PlanarShadows = true;
        Rig.Picture();

        var mask = ((RenderTarget)Shader.Globals.GetTexture("_LookPlanarSoft")!).Read();
        List<float> Row(int y) => [.. Enumerable.Range(0, mask.Width).Select(x => mask.GetPixel(x, y).R + mask.GetPixel(x, y).G)];
        var across = Enumerable.Range(0, mask.Height).Select(Row).MaxBy(row => row.Sum())!;
        int darkest = across.IndexOf(across.Max());
        Assert.True(across[darkest] > 0.9f);
        for (int x = 1; x < across.Count; x++)
            Assert.True((across[x] - across[x - 1]) * (x <= darkest ? 1 : -1) > -0.02f, $"{across[x - 1]}, then {across[x]} at {x}");
    });

    static (BenchGame Bench, MeshRenderer Plate) HoldUpAPlate(string tier)
    {
        var bench = DeskTests.Open();
        Quality.WithoutCard = tier == "low";
        Quality.Apply(tier);
        Rig.Seconds(2);
        (bench.Flow, bench.Level!.device.Active, LookPost.BloomAllowed) = (new StandInFlow { Holds = () => true }, false, false);
        var enamel = new Material(DeviceLook.Shader);
        enamel.Set(LookIds.BaseColor, Colour.Hex(0xEE7416));
        var node = new Node { Position = bench.World.anchor, Rotation = bench.cam.Node.Rotation, LocalScale = new Vector3(5, 3, 0.1f) };
        var plate = node.Add(new MeshRenderer(Primitives.Cube, enamel));
        PlanarShadows.Refresh();
        return (bench, plate);
    }

    static (int x, int y) PixelOf(BenchGame bench, Vector3 point) =>
        ((int)bench.cam.WorldToScreen(point).X, (int)bench.cam.WorldToScreen(point).Y);

    static Material Unlit(float grey) => new(Shader.UnlitName) { Colour = Colour.White.Scaled(grey) };

    /// <summary>A grey cube before a black background.</summary>
    static MeshRenderer Stage()
    {
        LookPost.NoGrain = true;
        LookScene.EnsureGlobals();
        new Node { Position = new Vector3(0, 0, -5) }.Add(new Camera { Background = Colour.Black }).Node.Add<LookCamera>();
        return new Node().Add(new MeshRenderer(Primitives.Cube, Unlit(0.5f)));
    }

    /// <summary>The look's own steps in a picture.</summary>
    static List<string> Steps()
    {
        List<string> steps = [];
        LookFeature.Drawn += steps.Add;
        Rig.Picture();
        LookFeature.Drawn -= steps.Add;
        return [.. steps.Where(step => step is not ("Scene" or "Samples merged" or "Depth maps and occlusion"))];
    }
}
