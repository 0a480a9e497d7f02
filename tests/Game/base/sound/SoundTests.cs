/*
 * Plays the game's sounds through the real mixer rows and checks levels, timing and which sounds
 * are live. Most tests call Boot first, ask for a sound, let time pass with Rig and then read the
 * level with Out, which sums the rows of GameAudio.Live. Others check the clips themselves, the
 * names used in the source code, baking on worker threads, or the choice of haptics and part
 * sounds. The levels are plain factors that multiply, so a ducked sound is its own level times the
 * duck.
 */
using System.Text.RegularExpressions;
using Velmora.MiniGames;
using Row = (string Name, string Kind, float K, float Level, float Out, float Left);

namespace GameTests;

public class SoundTests
{
    static List<Row> Live()
    {
        var rows = new List<Row>();
        GameAudio.Live(rows);
        return rows;
    }

    /// <summary>
    /// Adds up all rows of that name, so a sound that isn't playing gives 0 and not an error.
    /// </summary>
    static float Out(string name) => Live().Where(row => row.Name == name).Sum(row => row.Out);

    /// <summary>
    /// Baking.Background has to be set before Music.Init asks for its sounds. Tests that only look
    /// at effects, beds or haptics pass false. The two frames at the end let what was asked for
    /// start.
    /// </summary>
    static void Boot(bool background = true)
    {
        Baking.Background = background;
        MediaSettings.Answer();
        MiniGamesHost.Wire();
        Music.Init();
        Rig.Frames(2);
    }

    [Fact]
    public void NoSoundClicksClipsOrHasAnOffset() => Rig.Run(() =>
    {
        var sounds = Listening.Sound.All();
        // The faults of all sounds are gathered into one list, so a single failure shows every bad
        // clip by name.
        Assert.Empty(sounds.SelectMany(sound => sound.Faults().Select(fault => $"{sound.Name}: {fault}")));
        Assert.InRange(sounds.Single(sound => sound.Name == "music").Clip.Seconds, 120, 600);
        Assert.Equal((6616, 52921), (GameAudio.MadeClip("wire")!.Frames, GameAudio.MadeClip("fin_gather")!.Frames));
        Assert.Equal((107, 107), (PianoScores.FurQuavelScore().Count, PianoScores.GymnopedieScore().Count));
        // GetNames sorts by value, and the range leaves out the first key, the one with the lowest
        // value.
        Assert.All(Enum.GetNames<Tarvik.UI.SfxKey>()[1..], key => Assert.True(GameAudio.LengthOf(key) > 0, key));
    });

    [Fact]
    public void EveryNameThatTheCodeAsksForExists() => Rig.Run(() =>
    {
        string[] files = Directory.GetFiles(Path.Join(Resources.ContentFolder, "../game"), "*.cs", SearchOption.AllDirectories);
        // Only names written as literals straight after the bracket are found. A name passed in a
        // variable is not checked here.
        var asked = files.SelectMany(file => Regex.Matches(File.ReadAllText(file), @"GameAudio\.(?:Play|PlayLoop|Bed|Grain)\(""(\w+)"""));
        // Assert.All passes on an empty list, so a wrong folder or a pattern that no longer
        // matches would go unseen without this.
        Assert.NotEmpty(asked);
        Assert.All(asked, call => Assert.True(GameAudio.Has(call.Groups[1].Value), call.Value));
        // An unknown name must end in a log line and not in an exception.
        Rig.ExpectLog("no sound 'kazoo'");
        GameAudio.Play("kazoo");
    });

    /// <summary>
    /// A second "tap" is swallowed after 3 frames and heard after 6, and "win" is still held back
    /// after 30. "click" has no gate, even within one frame. "lift" is not heard at all.
    /// </summary>
    [Theory]
    [InlineData("tap", 3, 1)]
    [InlineData("tap", 6, 2)]
    [InlineData("win", 30, 1)]
    [InlineData("click", 0, 2)]
    [InlineData("lift", 60, 0)]
    public void GatesThinWhatIsAskedForTwice(string name, int framesApart, int heard) => Rig.Run(() =>
    {
        Boot(background: false);
        // Listening starts after Boot, so only the two calls below can be counted.
        var names = Touches.Listen();
        GameAudio.Play(name);
        Rig.Frames(framesApart);
        GameAudio.Play(name);
        Assert.Equal(heard, names.Count);
    });

    [Theory]
    [InlineData("sparkle_clean")]
    [InlineData("complete")]
    [InlineData("replace")]
    [InlineData("mg_win")]
    [InlineData("fit_cell")]
    [InlineData("win")]
    public void MusicAndBedsDuckAndComeBack(string name) => Rig.Run(() =>
    {
        Boot();
        // Two of the names are reached by other roads: "mg_win" through MiniAudio and
        // "sparkle_clean" through its collection.
        if (name == "mg_win")
            MiniAudio.Play("win");
        else if (name == "sparkle_clean")
            GameAudio.PlayCollection("sparkle");
        else
            GameAudio.Play(name);
        if (name != "mg_win")
            Assert.Equal(GameAudio.OutOf(name), Out(name), 0.001f);
        // The waits add up: at 0.05 s the duck is 0.398, and at 0.65 s it is gone. Music, itself
        // at 0.398, is therefore first at about 0.158 and then back at 0.398.
        foreach (var (seconds, duck) in ((double, float)[])[(0.05, 0.398f), (0.6, 1)])
        {
            Rig.Seconds(seconds);
            // A bed fades unless it is asked for again, so it is renewed after each wait, just
            // before it is measured.
            GameAudio.Bed("air_bed", 1);
            Assert.Equal(duck * 0.398f, Out("music"), 0.001f);
            Assert.Equal(duck * GameAudio.OutOf("air_bed"), Out("air_bed"), 0.001f);
        }
    });

    /// <summary>
    /// Only a tune that can be heard ducks the music. A single tone doesn't, nor does a tune while
    /// the sound switch is off.
    /// </summary>
    [Theory]
    [InlineData("a tune", 0.398f)]
    [InlineData("a job's tune", 0.398f)]
    [InlineData("a hum", 1)]
    [InlineData("a tune without sounds", 1)]
    public void MusicStepsBackWhileADevicePlaysItsOwn(string what, float duck) => Rig.Run(() =>
    {
        Boot();
        Music.Sound = what != "a tune without sounds";
        if (what == "a hum")
            Synth20.Tone(110, 2);
        else if (what == "a job's tune")
            WinTunes.Play("rock");
        else
            Synth20.Tune(0.5f, "sine", 0.1f, 1, 0, (60, 1), (-1, 2), (64, 1));
        Rig.Seconds(1);
        Assert.Equal(duck * 0.398f, Out("music"), 0.001f);
        // This ends only the job's tune. The Synth20 tune is not stopped and has to run out within
        // the 1.8 s.
        WinTunes.Stop(0);
        Rig.Seconds(1.8);
        Assert.Equal(0.398f, Out("music"), 0.001f);
    });

    [Fact]
    public void SwitchesAndAMinimisedWindowSilenceTheirKind() => Rig.Run(() =>
    {
        Boot();
        GameAudio.PlayLoop("SFX_Spray");
        GameAudio.Bed("wire_bed", 1, 1, body: true);
        GameAudio.SetRain(true);
        Assert.InRange(Loudest(), 0.1f, 1);
        // Suspending silences everything without touching the switches, so nothing has to be set
        // again after Suspend(false).
        Music.Suspend(true);
        Rig.Frames();
        Assert.Equal(0, Loudest());
        Music.Suspend(false);

        Music.Sound = Music.Enabled = false;
        // Half a second lets what was playing fade out. What is asked for after that must not be
        // heard at all.
        Rig.Seconds(0.5);
        GameAudio.Play("thud");
        GameAudio.Play("SFX_Cash");
        GameAudio.Grain("sponge_bed", 1, 1, 0.1f, 0.02f);
        WinTunes.Play("rock");
        Assert.Equal(0, Loudest());
        // Silence alone would not show this: the rain's source has to be stopped, not merely
        // turned down to 0.
        Assert.False(GameAudio.BackgroundSource("rain")!.IsPlaying);
        Music.Enabled = true;
        Rig.Seconds(1);
        // Only the music switch is back on, so the background rows return while the spray loop and
        // the wire bed stay away.
        Assert.Equal(["music", "street_dry", "rain"], Live().Select(row => row.Name));

        // Measures what leaves the mixer, over six frames, and not the levels in the rows. Each
        // call puts its own tap in place of the last one, with a peak that starts at 0.
        static float Loudest()
        {
            float peak = 0;
            Mixer.Tap = block => peak = MathF.Max(peak, Loudness.Peak(block));
            Rig.Frames(6);
            return peak;
        }
    });

    [Fact]
    public void BedsFadeWhenLetGoAndNothingOutlivesItsJob() => Rig.Run(() =>
    {
        Boot(background: false);
        var level = TestBench.Open();
        GameAudio.Bed("air_bed", 1);
        Rig.Seconds(0.2);
        Assert.Equal(GameAudio.OutOf("air_bed"), Out("air_bed"), 0.001f);
        // The bed was asked for once only, so 0.5 s after that it must be fully out.
        Rig.Seconds(0.3);
        Assert.Equal(0, Out("air_bed"));

        GameAudio.Bed("vac_bed", 1);
        level.Unscrewing.Turning(this, true);
        Assert.True(Out("vac_bed") > 0 && Out("SFX_Screwdiver_Ratchet") > 0);
        // No frame runs between StartJob and the check, so both sounds have to be cut at once and
        // not faded.
        BenchGame.Instance!.StartJob(0);
        Assert.Equal(0, Out("vac_bed") + Out("SFX_Screwdiver_Ratchet"));
    });

    [Fact]
    public void CopiesGrainsAndVariantsKeepTheirRules() => Rig.Run(() =>
    {
        var bed = GameAudio.MadeClip("sponge_bed")!;
        var loud = GameAudio.Louder(bed, 40)!;
        // A boost of 40 is cut to MaxBoost, and the louder copy is kept: both calls return the
        // same object, not just equal samples.
        Assert.Same(loud, GameAudio.Louder(bed, GameAudio.MaxBoost));
        Assert.Equal(0.95f, Loudness.Peak(loud.Samples), 0.001f);
        // A grain that began on a sample other than 0 would click.
        Assert.All(GameAudio.GrainsOf("sponge_bed", bed, 0.005f, 0)!, grain => Assert.Equal((882, 0f), (grain.Frames, grain.Samples[0])));

        var first = GameAudio.MadeClip("bubble")!;
        // The first clip stands at the head of the list, so the rule against repeats also covers
        // the first draw. Sixty draws are enough to meet all three variants.
        Clip[] picks = [first, .. Enumerable.Range(0, 60).Select(_ => GameAudio.VariantOf("bubble", first))];
        Assert.Equal(3, picks.Distinct().Count());
        Assert.DoesNotContain(picks.Zip(picks[1..]), pair => pair.First == pair.Second);
    });

    [Fact]
    public void WhatIsNotReadyStartsWhenItIsAndATuneThatFailsIsNotWaitedFor() => Rig.Run(() =>
    {
        // With Waits off, a sound that isn't baked yet is not waited for, so the calls below are
        // made before their clips are ready.
        Baking.Waits = false;
        Boot();
        // The train's clip is waited for here as well, so that the later check on the train
        // doesn't depend on how fast it bakes.
        Rig.UntilWorkersDo(() => Out("music") > 0 && Out("street_dry") > 0 && PassingTrain.Clip.Ready != null);
        WinTunes.Play("rock");
        Rig.UntilWorkersDo(() => WinTunes.Live(out _, out _, out _));
        PassingTrain.Now();
        WinTunes.Stop(0);
        Rig.Seconds(0.1);
        Assert.True(PassingTrain.Live(out _, out _) && !WinTunes.Live(out _, out _, out _));
        // This has to come before "polka" is asked for, since that failure is logged.
        Assert.DoesNotContain(Rig.Lines, line => line.Level != LogLevel.Info);

        Rig.ExpectLog("[tune] polka");
        WinTunes.Play("polka");
        // A tune that can't be made must not leave Playing set, or whatever waits for its end
        // would wait for good.
        Rig.UntilWorkersDo(() => !WinTunes.Playing);
    });

    [Fact]
    public void LongSoundsAreNotBegunBeforeTheFirstFramesAreOut() => Rig.Run(() =>
    {
        (Baking.Waits, Baking.Background) = (false, true);
        // Set by the bake itself, to the frame in which it runs. It stays -1, and fails the check,
        // if the bake never ran.
        int begunIn = -1;
        var tune = new Baked<string>("a tune", () => $"{begunIn = Clock.Frame}", background: true);
        tune.Get();
        // Real time passes but no frame does. A worker that wrongly began at once would have done
        // so here and noted a frame that is too low.
        Thread.Sleep(50);
        Rig.UntilWorkersDo(() => tune.Get() != null);
        Assert.True(begunIn >= 2, $"begun in frame {begunIn}");
    });

    [Fact]
    public void TheTrafficComesInPassesWithLongGapsBetween() => Rig.Run(() =>
    {
        Boot();
        // Half of the passing level is the border, so the fades at both ends count partly as
        // traffic and partly as gap.
        bool Passing() => Out("street_bed") > 0.0862f / 2;
        // Returns the game seconds until the traffic starts or stops. The limit of 70 lies above
        // the longest gap allowed below.
        double Until(bool passing)
        {
            double from = Clock.UnscaledTime;
            Rig.Until(() => Passing() == passing, 70);
            return Clock.UnscaledTime - from;
        }

        // Each call starts where the one before it ended: first the wait after Boot, then the
        // length of a pass, then the gap to the next.
        Assert.InRange(Until(passing: true), 5, 15.5);
        Assert.InRange(Until(passing: false), 7.9, 15.1);
        Assert.InRange(Until(passing: true), 29.9, 60.1);
    });

    [Fact]
    public void MixAndMasterReachTheMusicAndAPausedOneGoesOn() => Rig.Run(() =>
    {
        Boot();
        GameAudio.SetMaster(2);
        // A level is master times mix: 2 × 0.2818 = 0.5636, and with a mix of 1 it is 2. The usual
        // 0.398 thus means a master of about 1.41.
        Assert.Equal(0.5636f, Out("music"), 0.001f);
        GameAudio.SetMix("music", 1);
        Rig.Frames();
        Assert.Equal(2, Out("music"), 0.001f);
        // Setting the mix to its usual value takes it off the list of changed ones, and null
        // brings back the usual master. That is why Mixed is empty afterwards.
        GameAudio.SetMix("music", 0.2818f);
        GameAudio.SetMaster(null);
        Assert.Empty(GameAudio.Mixed);

        // Resume returns false for music that is still playing and true only once it has been
        // stopped.
        Assert.False(GameAudio.Resume("music"));
        GameAudio.StopNow("music");
        Rig.Frames();
        Assert.Equal(0, Out("music"));
        Assert.True(GameAudio.Resume("music"));
        Assert.Equal(0.398f, Out("music"), 0.001f);
    });

    [Fact]
    public void RepeatedTapsKeepATenthOfASecondApartUntilAllIsStopped() => Rig.Run(() =>
    {
        Boot(background: false);
        var times = new List<double>();
        Rumble.Played += _ => times.Add(Clock.Real);
        // The gap of 50 ms is raised to 100, so the taps fall near 0, 0.1 and 0.2 s. StopAll at
        // 0.28 s comes before the fourth. The copy made by "with" leaves None as it is.
        HapticUtility.Play(HapticCode.H2, HapticModifier.None with { repeatOverride = 4, repeatGapMsOverride = 50 });
        Rig.Seconds(0.28);
        HapticUtility.StopAll();
        Rig.Seconds(0.3);
        Assert.Equal(3, times.Count);
        Assert.InRange(times[1] - times[0], 0.099, 0.14);
    });

    /// <summary>
    /// A word in the name beats the material: "spring" sounds of metal at metal 0, and "battery
    /// cover 2" of plastic at metal 1.
    /// </summary>
    [Theory]
    [InlineData("battery cover 2", 1, PartSounds.Plastic)]
    [InlineData("aa cell 1", 0, "fit_cell")]
    [InlineData("spring", 0, "fit_metal")]
    [InlineData("cardboard", 0, PartSounds.Plastic)]
    [InlineData("bell", 1, "fit_metal")]
    public void APartSoundsByItsWordsAndElseByItsMaterial(string name, float metal, string sound) => Rig.Run(() =>
    {
        var node = new Node();
        node.Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.Hex(0x808080), metal: metal)));
        var part = new Part(new PartData { id = "p", name = name }, node);
        Assert.Equal(sound, PartSounds.Of(part));

        // Dirt and damage lie on the part as child nodes with their own materials. They must not
        // change what the part sounds like.
        foreach (string overlay in (string[])["body (dirt)", "body (dirt outside)", "damage fray 0"])
            new Node(overlay, node).Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.White))).Material!.Set(LookIds.Surface, 1);
        Assert.Equal(sound, PartSounds.Of(part));
    });

    /// <summary>
    /// The two patterns differ by 1 ms in their last pulse, which puts them on either side of the
    /// border between H4 and H5.
    /// </summary>
    [Theory]
    [InlineData(new[] { 3 }, "H1", 0.09f)]
    [InlineData(new[] { 9 }, "H2", 0.32f)]
    [InlineData(new[] { 16 }, "H3", 0.55f)]
    [InlineData(new[] { 40, 60, 39 }, "H4", 0.55f)]
    [InlineData(new[] { 40, 60, 40 }, "H5", 0.4f)]
    public void ABuzzFindsItsFeelUnlessVibrationIsOff(int[] ms, string code, float strength) => Rig.Run(() =>
    {
        Boot(background: false);
        Tarvik.Services.HapticHandler.InitHapticNative();
        var pulses = new List<Rumble.Pulse>();
        Rumble.Played += pulses.Add;
        Action buzz = ms.Length == 1 ? () => MiniHaptics.Vibrate(ms[0]) : () => MiniHaptics.VibratePattern(ms);
        buzz();
        // A pattern spreads its pulses over time, so it needs this wait before more than four have
        // come. A single buzz stays at four or fewer.
        Rig.Seconds(0.4);
        Assert.Equal(strength, pulses[0].Strength, 0.001f);
        Assert.Equal((code, ms.Length > 1), (HapticUtility.LastPlayed, pulses.Count > 4));
        pulses.Clear();
        Music.Haptic = false;
        buzz();
        // PlayCount is still 1, so the second buzz was stopped before it reached the player, not
        // just played without strength.
        Assert.Equal((1, 0), (HapticUtility.PlayCount, pulses.Count));
    });
}
