/*
 * Tests the pieces of a show one at a time. Screen animations are ticked by hand and judged by
 * their pixels and their emission, sounds by their samples, and meshes by their geometry. Where a
 * live show is needed, Kit prepares one on the test bench's level, and JammedShow stands for one
 * that breaks. What touches the game's state runs inside Rig.Run; the tones are plain calculation
 * and don't need it.
 */
namespace GameTests;

/// <summary>What shows are made of: screen animations, the synthesiser, the win mix and the toolkit.</summary>
public class ShowKitTests
{
    /// <summary>
    /// The show is the toaster's but the level is the test bench's, and so its log lines say
    /// "testbox". Call it inside Rig.Run.
    /// </summary>
    static DeviceShow Kit()
    {
        var level = TestBench.Open();
        level.Finale.PrepareShow("toaster2");
        return level.Finale.Show!;
    }

    public static TheoryData<string> Kinds => [.. SampleBeats.ScreenKinds];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void EveryScreenAnimationKeepsMovingWithoutAllocating(string kind) => Rig.Run(() =>
    {
        using var anim = new ScreenAnim(kind, "brickgame", 0.45f);
        // Without this the changing pictures of the start would be counted as movement.
        anim.SkipBoot();
        var frames = new HashSet<string>();
        for (int frame = 0; frame < 40; frame++)
        {
            anim.Tick(0.2f);
            // The hash only tells pictures apart. In 40 steps, 8 seconds in all, more than five
            // must differ.
            frames.Add(Convert.ToHexString(System.Security.Cryptography.MD5.HashData(anim.tex.Pixels)));
        }
        Assert.True(frames.Count > 5);
        // Measured after 40 ticks, when what is allocated once has been allocated. The 300 bytes
        // are leeway for one tick.
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        anim.Tick(0.05f);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - bytes, 0, 300);
    });

    /// <summary>
    /// A picture of 200 by 100 gives 128 by 64, the same shape. One of 600 by 40 gives 300 by 32,
    /// though its shape alone would ask for a height of 20.
    /// </summary>
    [Theory]
    [InlineData("status", 0, 0, 48, 36)]
    [InlineData("status", 300, 100, 48, 24)]
    [InlineData("face", 0, 0, 48, 44)]
    [InlineData("nonsense", 200, 100, 128, 64)]
    [InlineData(null, 600, 40, 300, 32)]
    public void AScreenAnimationTakesTheShapeOfItsPicture(string? kind, int wide, int high, int w, int h) => Rig.Run(() =>
    {
        // The picture is registered under its width, and a width of 0 stands for no picture.
        Resources.AddPainter($"Screens/{wide}", () => wide > 0 ? new Texture(wide, high) : null);
        using var anim = new ScreenAnim(kind, $"{wide}", 0);
        Assert.Equal((w, h), (anim.tex.Width, anim.tex.Height));
    });

    /// <summary>
    /// The start takes 0.5 seconds, so the rows at 0.9 show the emission that stays, and those
    /// before it the flicker and the flare.
    /// </summary>
    [Theory]
    [InlineData("crt", 0.11f, 0.9f)]
    [InlineData("crt", 0.2f, 1.9f)]
    [InlineData("crt", 0.5f, 1.1f)]
    [InlineData("crt", 0.9f, 0.8f)]
    [InlineData("face", 0.9f, 0.3f)]
    public void AScreenFlickersFlaresAndSettles(string kind, float at, float emission) => Rig.Run(() =>
    {
        using var anim = new ScreenAnim(kind, null, 0.5f);
        anim.Tick(at);
        Assert.Equal(emission, anim.Emission, 0.001f);
    });

    [Fact]
    public void ALiquidCrystalWakesWithoutAFlash() => Rig.Run(() =>
    {
        using var anim = new ScreenAnim("bricks", "brickgame", 0.7f);
        // Every fourth byte from the first on is one colour channel. Its highest value in the
        // picture is the limit for each frame of the start.
        byte brightest = Resources.Load<Texture>("Screens/brickgame")!.Pixels.ToArray().Where((_, at) => at % 4 == 0).Max();
        var frames = new HashSet<string>();
        // Thirteen frames of 0.05 are looked at from 0 to 0.6 seconds, all within the start of
        // 0.7.
        for (int frame = 0; frame < 13; frame++)
        {
            Assert.InRange(anim.Emission, 0, 0.3f);
            Assert.InRange(anim.tex.Pixels.ToArray().Where((_, at) => at % 4 == 0).Max(), 0, brightest);
            frames.Add(Convert.ToHexString(anim.tex.Pixels));
            anim.Tick(0.05f);
        }
        Assert.True(frames.Count > 8);
    });

    [Fact]
    public void AFullRowOfBricksBlinksAndGoes() => Rig.Run(() =>
    {
        var game = new ScreenAnim("bricks", "brickgame", 0).Blocks!;
        // The well is one array with ten cells to a row, so 155 is column 5 of row 15, and 197
        // column 7 of row 19.
        Assert.All((int[])[155, 168, 171, 184, 197], gap => Assert.False(game.well[gap]));
        // Fills row 19, the lowest one used here. When it goes, row 18 comes down and its gap at
        // 184 lands at 194, which is checked below.
        Array.Fill(game.well, true, 190, 10);
        for (int frame = 0; frame < 90 && game.score == 0; frame++)
            game.Advance(0.05f);
        Assert.Equal((1, false), (game.score, game.well[194]));
    });

    [Fact]
    public void ALongTuneKeepsItsTimeAndLosesNoNote() => Rig.Run(() =>
    {
        var heard = new List<float>();
        Mixer.Tap = block => heard.AddRange(block);
        // A step is 0.2 seconds: the note and the rest (-1) take 0.4, and the hundred notes 20.
        Assert.Equal(0.4f + 20, Synth20.Tune(0.2f, "square", 0.1f, 0.5f, 0.1f, [(69, 1), (-1, 1), .. Enumerable.Repeat((81, 1f), 100)]),
            0.001f);
        Rig.Seconds(1);
        // The samples come in pairs, left and right. A note starts at a frame that sounds after
        // 400 silent ones, which is why the search begins at 400.
        int[] starts = [.. Enumerable.Range(400, heard.Count / 2 - 400).Where(i =>
            heard[2 * i] != 0 && heard.GetRange(2 * i - 800, 800).TrueForAll(s => s == 0))];
        // The rest leaves out 0.3. The next note would start at 1.1, after the second that was
        // heard.
        Assert.Equal([0.1, 0.5, 0.7, 0.9], starts.Select(frame => Math.Round((double)frame / Mixer.Rate, 3)));
        Assert.True(Synth20.Live(out _, out float left) && left > 19);
        Synth20.StopAll();
        // What still fades after the stop is let out and thrown away before the silence is
        // checked.
        Rig.Seconds(0.1);
        heard.Clear();
        Rig.Seconds(0.5);
        Assert.True(heard.TrueForAll(sample => sample == 0));
    });

    /// <summary>
    /// A steady 440 Hz makes 88 cycles in 0.2 seconds. A glide to 880 that is even in pitch
    /// averages 440 / ln 2, about 635 Hz, and so makes 127.
    /// </summary>
    [Theory]
    [InlineData("sine", 0, 88)]
    [InlineData("sawtooth", 0, 88)]
    [InlineData("triangle", 880, 127)]
    public void AToneHasItsPitchAndDiesAway(string type, float to, int cycles)
    {
        float[] samples = Synth20.ToneSamples(440, 0.2f, type, 0.11f, to, 0.005f, cutoff: 3000);
        Assert.Equal(11025, samples.Length);
        // Counts the cycles by the places where the wave rises through zero.
        Assert.InRange(samples.Zip(samples.Skip(1)).Count(pair => pair.First < 0 && pair.Second >= 0), cycles - 2, cycles + 2);
        Assert.InRange(Loudness.Peak(samples), 0.35f, 0.55f);
        Assert.InRange(Loudness.Peak(samples[8700..]), 0, 0.001f);
        Assert.Equal(0, Loudness.Peak(Synth20.NoiseSamples(0.2f, 900, 1, vol: 0, 0, 0.1f)));
    }

    [Fact]
    public void TheWinMixLocksOnTheSnapAndStaysBelowFullScale() => Rig.Run(() =>
    {
        var view = new ExplodeCurves { exDmax = 0.2f, exBackAt = 2, exSnapAt = 5 };
        var mix = WinMix.MixWinSeq(view, 20, "toaster2")!;
        // Mixed twice from the same curves, the samples must be the same, so nothing in the mix
        // may hang on chance.
        Assert.Equal(mix.Samples, WinMix.MixWinSeq(view, 20, "toaster2")!.Samples);
        Assert.Equal(5.1f + GameAudio.MadeLengthOf("fin_lock"), mix.Seconds, 0.01f);
        // The tenth of a second after the snap must be over twice as loud as the moment before it.
        Assert.True(Peak(5, 5.1f) > 2 * Peak(4.97f, 5) && Loudness.Peak(mix.Samples) <= 0.98f);

        float[] small = new float[6];
        // Pitch 2 takes each second sample: 0, 2, 4, 6. At 10 samples a second, 0.1 puts them from
        // index 1 on, and 0.49 makes the last 2.94, which Finish scales down to 0.98.
        WinMix.Put(small, 10, [0, 1, 2, 3, 4, 5, 6, 7], 0.1f, 0.49f, pitch: 2);
        Assert.Equal([0, 0, 0.327f, 0.653f, 0.98f, 0], WinMix.Finish(small, 10).Samples.Select(sample => MathF.Round(sample, 3)));

        float Peak(float from, float to) => Loudness.Peak(mix.Samples[(int)(from * mix.Rate)..(int)(to * mix.Rate)]);
    });

    [Fact]
    public void ALoopThatThrowsStopsButStillEnds() => Rig.Run(() =>
    {
        var (kit, steps) = (Kit(), new List<float>());
        // The first tick brings t to 0.5, and the second to 1, where it throws before anything is
        // added. The step is capped at 0.1 though the tick was 0.5.
        var loop = kit.ShowLoop(2, (t, _, step) => steps.Add(t < 1 ? step : throw new InvalidOperationException("jammed")));
        for (int frame = 0; frame < 4; frame++)
            BenchGame.Instance!.Level!.tw.Tick(0.5f);
        Assert.Equal([0.1f], steps);
        Assert.Equal((true, 1), (loop.IsCompleted, Rig.CountLogged("[show] testbox: jammed")));
    });

    [Theory]
    [InlineData(0)]
    [InlineData(0.2f)]
    public void AShowThatThrowsIsNamed(float after) => Rig.Run(() =>
    {
        // Expected before the start, since with 0 the show throws without waiting at all.
        Rig.ExpectLog("a routine threw");
        new JammedShow(TestBench.Open(), after).Start();
        Rig.Seconds(0.5);
        Assert.Equal(1, Rig.CountLogged("[show] testbox: jammed"));
    });

    [Fact]
    public void PressesNeverDriftAndSymbolsGoRoundAndAway() => Rig.Run(() =>
    {
        var kit = Kit();
        var (lid, symbols) = (kit.ShowFind("lid")!, ShowFx.FxLayer.stage.Node);
        var rest = lid.LocalPosition;
        kit.ShowPress(lid, Vector3.Right, 1);
        kit.ShowPress(lid, Vector3.Right, 1);
        // The second press starts from the place at rest and not from the pressed one, so the lid
        // is moved once and not twice.
        Assert.Equal(rest + Vector3.Left, lid.LocalPosition);
        // They rise at 0, 0.3 and 0.6 seconds, so all three are there at 0.7 and the last is gone
        // by 1.6.
        kit.ShowFloatUp(["a", "b"], 3, ["#f00"], dur: 1, every: 0.3f);
        Rig.Seconds(0.7);
        Assert.Equal((rest, "aba"), (lid.LocalPosition, string.Concat(symbols.AllUnder<Label>().Select(label => label.Text))));
        Rig.Seconds(1);
        Assert.Empty(symbols.Children);
        Assert.Equal("#00FF00 #4D4D4D #80BFFF",
            $"{DeviceShow.Hsl(1 / 3f, 1, 0.5f)} {DeviceShow.Hsl(0.5f, 0, 0.301f)} {DeviceShow.Hsl(7 / 12f, 1, 0.75f)}");
    });

    [Fact]
    public void TheShowsMeshesAreClosedAndFaceOutwards() => Rig.Run(() =>
    {
        Mesh[] meshes =
            [ShowMeshes.Hemisphere(true), ShowMeshes.Hemisphere(false), ShowMeshes.ToastSlice(3.3f, 1.5f), ShowMeshes.SliceMesh(0, 2)];
        Assert.Equal([253, 253, 688, 166], meshes.Select(mesh => mesh.VertexCount));
        Assert.All(meshes, mesh =>
        {
            // Half the cross product of two edges is a triangle's area as a vector along its
            // normal.
            var faces = mesh.Indices.ToArray().Chunk(3).Select(face => Array.ConvertAll(face, i => mesh.Positions[i]))
                .Select(face => (at: face[0], area: Vector3.Cross(face[1] - face[0], face[2] - face[0]) / 2)).ToList();
            var (volume, box) = (faces.Sum(face => Vector3.Dot(face.at, face.area)) / 3, mesh.Bounds.Size);
            // On a closed surface these vectors cancel out; a hole leaves a rest.
            Assert.InRange(faces.Aggregate(Vector3.Zero, (sum, face) => sum + face.area).Length(), 0, 0.001f);
            // The volume is positive only if the faces look outwards. A hemisphere fills pi / 6 of
            // its box, about 0.52, hence the lower bound.
            Assert.InRange(volume / (box.X * box.Y * box.Z), 0.5f, 1);
        });
    });

    [Fact]
    public void SmallLoosePiecesAreSplitOffAMesh() => Rig.Run(() =>
    {
        var (finale, part, mesh) = (TestBench.Open().Finale, new Node("lever"), new Mesh("lever"));
        // One large triangle, a small one that shares its corner at 0 by place though not by
        // vertex, and a small one apart at 5. Only the last is loose.
        mesh.SetPositions([new(0), new(9, 0, 0), new(0, 9, 0), new(0), new(1, 0, 0), new(0, 0, 1), new(5), new(6, 5, 5), new(5, 6, 5)]);
        mesh.SetIndices([.. Enumerable.Range(0, 9)]);
        var shown = part.Add(new MeshRenderer(mesh));
        Assert.Null(ShowMeshes.ShowSplitSmall(part, 0.1f, finale));
        var small = ShowMeshes.ShowSplitSmall(part, 0.35f, finale)!;
        Assert.Equal([6, 7, 8], small.GetUnder<MeshRenderer>()!.Mesh!.Indices.ToArray());
        // A second call gives back the piece already split off and takes nothing more from the
        // mesh.
        Assert.Equal((2, small), (shown.Mesh!.TriangleCount, ShowMeshes.ShowSplitSmall(part, 0.35f, finale)));
    });

    sealed class JammedShow(Level level, float after) : DeviceShow(level)
    {
        protected override async TweenTask Play()
        {
            if (after > 0)
                await Wait(after);
            throw new InvalidOperationException("jammed");
        }
    }
}
