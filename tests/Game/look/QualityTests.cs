namespace GameTests;

public class QualityTests
{
    static void BePhone(string gpu = "Adreno (TM) 740", int width = 1080, int memoryMb = 8000, int cores = 8)
    {
        Quality.Hardware = new Hardware("test", Mobile: true, gpu, memoryMb, cores);
        Screen.Resize(width, 2400);
    }

    /// <summary>Plays for one judging window.</summary>
    static void Play(float fps, float gpuMs = 0)
    {
        for (float time = 0; time < 5; time += 1 / fps)
            Quality.Frame(1 / fps, judged: true, () => gpuMs);
    }

    [Theory]
    [InlineData("Mali-G52 MC2", 8000, 8, "low")]
    [InlineData("Mali-G71", 8000, 8, "low")]
    [InlineData("mali-g710", 8000, 8, "high")]
    [InlineData("Mali-G78", 8000, 8, "medium")]
    [InlineData("Adreno (TM) 660", 8000, 8, "medium")]
    [InlineData("Adreno (TM) 740", 8000, 8, "high")]
    [InlineData("Adreno (TM) 740", 3000, 8, "low")]
    [InlineData("Adreno (TM) 740", 8000, 4, "low")]
    public void PhonesAreGuessedFromTheirHardware(string gpu, int memoryMb, int cores, string tier) => Rig.Run(() =>
    {
        BePhone(gpu, memoryMb: memoryMb, cores: cores);
        Assert.Equal(tier, Quality.Guess());
    });

    [Theory]
    [InlineData("auto", "", 1f, 4, 2048, true)]
    [InlineData("medium", "-renderscale 0.5", 0.5f, 2, 2048, false)]
    [InlineData("high", "-tier low -renderscale much", 1f, 2, 1024, false)]
    [InlineData("high", "-phone", 0.9f, 2, 2048, false)]
    public void ATierReachesTheRenderer(string choice, string line, float scale, int samples, int shadows, bool occlusion) => Rig.Run(() =>
    {
        Quality.Choose(choice);
        Assert.Equal((scale, samples, shadows), (RenderQuality.Scale, RenderQuality.Samples, RenderQuality.ShadowMapSize));
        Assert.Equal((occlusion, shadows > 1024), (RenderQuality.AmbientOcclusion, LookPost.BloomAllowed));
    }, line.Split(' '));

    [Theory]
    [InlineData("high", 720, false, 720, 0.9f)]
    [InlineData("medium", 1080, false, 810, 0.75f)]
    [InlineData("low", 1080, false, 810, 0.55f)]
    [InlineData("low", 1080, true, 810, 0.75f)]
    [InlineData("high", 1080, true, 1080, 1f)]
    public void APhoneDrawsOnAShareOfItsPanel(string tier, int panel, bool atCounter, int surface, float scene) => Rig.Run(() =>
    {
        BePhone(width: panel);
        Quality.Choose(tier);
        Quality.CounterUp(atCounter);
        Assert.Equal((surface, panel), (Screen.Width, Quality.PanelWidth));
        Assert.Equal(scene, Quality.SceneShare, 0.001f);
    });

    [Fact]
    public void WithoutACardTheFinerSceneGoesWhileFramesAreShortAndComesBack() => Rig.Run(() =>
    {
        Quality.WithoutCard = true;
        Quality.Choose("auto");
        float After(float fps, int seconds)
        {
            for (int frame = 0; frame <= fps * seconds; frame++)
                Quality.Frame(1 / fps, judged: false);
            return RenderQuality.Scale;
        }
        Assert.Equal([1.41f, 0.88f, 0.69f, 0.69f, 1.12f], [After(32, 2), After(14, 2), After(14, 9), After(32, 9), After(40, 9)]);
        Assert.Equal(("low", 1, true), (Quality.Tier, RenderQuality.Samples, LookPost.Lite));

        // However slow the shop or a finished device is, it keeps the window's pixels, and the bench doesn't pay for it.
        foreach (var shows in (Action<bool>[])[Quality.CounterUp, Quality.FinishedRests])
        {
            shows(true);
            Assert.Equal(1, After(5, 20));
            Assert.True(RenderQuality.MostPixels >= Screen.Width * Screen.Height);
            shows(false);
            Assert.Equal(1, RenderQuality.Scale);
        }
    });

    [Theory]
    [InlineData("auto", 35, 27, 60, "medium low low")]
    [InlineData("auto", 35, 10, 60, "high high high")]
    [InlineData("auto", 35, 0, 60, "high high high")]
    [InlineData("auto", 45, 20, 60, "high high high")]
    [InlineData("auto", 29, 34, 30, "high high high")]
    [InlineData("high", 35, 27, 60, "high high high")]
    public void APcWithASlowCardGetsALighterPicture(string choice, float fps, float gpuMs, int limit, string tiers) => Rig.Run(() =>
    {
        Pacing.MaxFps = limit;
        Quality.Choose(choice);
        Assert.Equal(tiers, string.Join(' ', Enumerable.Range(0, 3).Select(_ =>
        {
            Play(fps, gpuMs);
            return Quality.Tier;
        })));
        Assert.False(Quality.LowIsDown);
        Quality.Choose(choice);
        Assert.Equal("high", Quality.Tier);
    });

    [Fact]
    public void InTheLowTierASlowCardDrawsFewerPixelsUntilThePlayerChooses() => Rig.Run(() =>
    {
        Pacing.MaxFps = 60;
        Quality.Choose("auto");
        Assert.Equal([1, 1, 0.71f, 0.5f, 0.5f], Enumerable.Range(0, 5).Select(_ =>
        {
            Play(20, gpuMs: 45);
            return MathF.Round(RenderQuality.Scale, 2);
        }));
        Quality.Choose("low");
        Assert.Equal(1, RenderQuality.Scale);
        Play(20, gpuMs: 45);
        Assert.Equal(0.71f, RenderQuality.Scale, 0.01f);
    });

    [Fact]
    public void ASlowPhoneStepsDownThenLowersItsScaleForGoodThenCapsItsFrames() => Rig.Run(() =>
    {
        BePhone();
        Quality.Choose("auto");
        Play(35, gpuMs: 10);
        Play(1.5f);
        Assert.Equal("high", Quality.Tier);
        Play(35, gpuMs: 27);
        Assert.Equal("medium", Quality.Tier);
        Play(35);
        Assert.Equal("low", Quality.Tier);

        foreach (float fps in (float[])[35, 35, 60, 35, 35])
            Play(fps);
        Assert.False(Quality.LowIsDown);
        Play(35);
        Assert.Equal(0.5f, Quality.SceneShare, 0.001f);

        Pacing.LowCapOk = () => true;
        Play(47);
        Play(20);
        Assert.Equal((30, 1), (Quality.FpsCap, Rig.CountLogged("frames capped")));
        Quality.Choose("medium");
        Assert.Equal(0, Quality.FpsCap);
        Rig.Restart();
        Assert.True(Quality.LowIsDown);
    });

    [Theory]
    [InlineData(90, 39f, 45)]
    [InlineData(90, 38f, 30)]
    [InlineData(120, 34.1f, 40)]
    [InlineData(60, 47f, 30)]
    public void TheCapSuitsThePanel(int hertz, float fps, int cap) => Rig.Run(() =>
    {
        Screen.RefreshRate = hertz;
        int chosen = Quality.NextCap(fps);
        Screen.RefreshRate = 60;
        Assert.Equal(cap, chosen);
    });

    [Fact]
    public void TuningOverrulesTheTierAndStopsTheJudging() => Rig.Run(() =>
    {
        BePhone();
        (GfxTune.Tier, GfxTune.Msaa, GfxTune.Grain, GfxTune.MipBias) = ("auto", 1, false, -0.5f);
        Quality.Choose("medium");
        GfxTune.Tick(0.1f);
        Play(20);
        Assert.Equal(("high", 1, true, -0.5f), (Quality.Tier, RenderQuality.Samples, LookPost.NoGrain, Texture.SharedMipBias));
        GfxTune.Clear();
        Assert.Equal((false, 0f), (GfxTune.Active, Texture.SharedMipBias));
    }, "-tier", "low");

    [Fact]
    public void MeasurementsAndRatingsAreAppendedToTheReport() => Rig.Run(() =>
    {
        int ended = 0;
        App.FrameRateTarget = 0;
        GfxTune.Measure("bench", () => ended++);
        GfxTune.Tick(0.4f);
        for (int frame = 0; frame < 45; frame++)
            GfxTune.Tick(0.25f);
        GfxTune.Rate("ok", "counter");

        string[][] records = [.. GfxTune.Report().Split('\n')[1..^1].Select(line => line.Split('\t'))];
        Assert.Equal(1, ended);
        Assert.Equal(
            [("bench", "fps 4.0 (cap -) · GPU - · CPU 0.0 ms · worst 250 ms"), ("counter", "rate ok")],
            records.Select(fields => (fields[1], fields[3])));
        GfxTune.ClearReport();
        Assert.Equal($"Device: {GfxTune.Device()}\n", GfxTune.Report());
    }, "-syslang", "en");

    [Fact]
    public void HalvedTexturesSpareTheDevice() => Rig.Run(() =>
    {
        var texture = new Texture(4, 4, mips: true);
        var part = new Node("part", new Node("device")) { Active = false };
        part.Add(new MeshRenderer(null, new Material("Sprites/Default") { Texture = texture }, null));
        Texture.SkippedMips = 1;
        Quality.FullTextures(part.Parent);
        Assert.True(texture.KeepsAllMips);
    });

    [Fact]
    public void ANewWindowSizeCountsAfterTwoReadsAndIsTriedThreeTimes() => Rig.Run(() =>
    {
        Quality.Choose("auto");
        WindowWatch.Boot();
        var watch = Scene.First<WindowWatch>()!;
        watch.Read = () => (2400, 1080);
        Rig.Seconds(0.4);
        Assert.Equal(Screen.Width, Quality.PanelWidth);
        Rig.Seconds(0.4);
        Assert.Equal((2400, 1080), Quality.Panel);
        Rig.Seconds(10);
        Assert.Equal(3, Rig.CountLogged("measures again"));

        watch.Read = () => throw new InvalidOperationException("gone");
        Rig.Seconds(2);
        Assert.Equal(1, Rig.CountLogged("[screen] window size: gone"));
    });
}
