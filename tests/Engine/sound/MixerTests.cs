/*
 * Checks the mixer sample by sample, and the sound device as devices come, go or fall silent.
 * Clips with known samples are played, then Mix or Counts renders the next frames and the numbers
 * are compared; rendering moves a running mixer on, so successive calls hear successive frames.
 * Mixer.RampFrames is set to 0 where fades would blur exact samples. The device tests choose an
 * SDL driver through OpenDevice: disk to read the output back, dummy for a device without sound,
 * and an unknown name for failure.
 */
namespace EngineTests;

public class MixerTests
{
    static Clip Steady(float level, int frames = Mixer.Rate) => new("steady", [.. Enumerable.Repeat(level, frames)]);

    /// <summary>
    /// Sample n has the value n / 1000, so Counts can tell by a whole number which sample was
    /// heard.
    /// </summary>
    static Clip Counting(int frames) => new("counting", [.. Enumerable.Range(1, frames).Select(n => n / 1000f)]);

    /// <summary>
    /// The clip lasts one second, so a whole number of hertz gives whole waves and the loop has no
    /// seam.
    /// </summary>
    static Clip Tone(float hertz, int rate, bool compact = false) =>
        new("tone", [.. Enumerable.Range(0, rate).Select(i => 0.5f * (float)Math.Sin(Math.Tau * hertz * i / rate))], 1, rate, compact);

    static float[] Mix(int frames, int channel = 0)
    {
        float[] stereo = new float[frames * 2];
        Mixer.Render(stereo);
        return [.. stereo.Where((_, i) => i % 2 == channel)];
    }

    static int[] Counts(int frames) => [.. Mix(frames).Select(sample => (int)MathF.Round(sample * 1000))];

    [Fact]
    public void VoicesAddUpEndAndLoop() => Rig.Run(() =>
    {
        Mixer.RampFrames = 0;
        var once = Mixer.Play(Counting(3));
        var loop = new Voice { Clip = Counting(2), Loop = true, Position = 1 };
        loop.Play();
        // once gives 1, 2, 3 and the loop, begun at its second sample, 2, 1, 2, 1, 2: together 3,
        // 3, 5, 1, 2.
        Assert.Equal([3, 3, 5, 1, 2], Counts(5));
        Assert.True(loop.IsPlaying && !once.IsPlaying);
        loop.Stop();
        once.Play();
        Assert.Equal([1, 2, 3, 0], Counts(4));
    });

    [Theory]
    [InlineData(44100, 1.5f)]
    [InlineData(22050, 1f)]
    [InlineData(48000, 0.37f)]
    [InlineData(44100, 1.5f, true)]
    public void PitchAndClipRateGiveACleanTone(int rate, float pitch, bool compact = false) => Rig.Run(() =>
    {
        Mixer.RampFrames = 0;
        new Voice { Clip = Tone(440, rate, compact), Pitch = pitch, Loop = true }.Play();
        // Two seconds carry the tone across its loop point at pitch 1 and 1.5, so a click there
        // would count as the worst error.
        float[] heard = Mix(Mixer.Rate * 2);
        double worst = heard.Select((sample, i) => Math.Abs(sample - 0.5 * Math.Sin(Math.Tau * 440 * pitch * i / Mixer.Rate))).Max();
        Assert.InRange(worst, 0, 0.0002);
    });

    [Theory]
    [InlineData(0f, 0.2f, 0.4f)]
    [InlineData(-1f, 0.2f, 0f)]
    [InlineData(0.5f, 0.1f, 0.4f)]
    public void PanFadesTheOtherSide(float pan, float left, float right) => Rig.Run(() =>
    {
        // The clip holds two equal frames because each Mix call uses up one. Volume makes 0.4 and
        // 0.8 into 0.2 and 0.4; a pan of 0.5 then halves the left and leaves the right alone.
        Mixer.Play(new Clip("stereo", [0.4f, 0.8f, 0.4f, 0.8f], channels: 2), volume: 0.5f, pan: pan);
        Assert.Equal((left, right), (Mix(1)[0], Mix(1, channel: 1)[0]));
    });

    [Fact]
    public void AChangeOfVolumeGlides() => Rig.Run(() =>
    {
        var voice = Mixer.Play(Steady(0.8f));
        Mix(10);
        voice.Volume = 0;
        // The 0.8 in front is the level before the change, so a jump at the very first sample is
        // seen too. At 0.005 a sample the way down takes at least 160 frames.
        float[] heard = [0.8f, .. Mix(600)];
        Assert.All(heard.Zip(heard[1..]), pair => Assert.InRange(pair.First - pair.Second, -0.0001f, 0.005f));
        Assert.Equal(0, heard[^1]);
    });

    [Theory]
    [InlineData("stop", 0)]
    [InlineData("pause", 0)]
    [InlineData("start over", 0.8f)]
    [InlineData("jump", 0.8f)]
    [InlineData("swap", -0.8f)]
    [InlineData("put away", 0)]
    public void AWaveNeverBreaksOff(string how, float settlesAt) => Rig.Run(() =>
    {
        // The voice starts inside its clip and a 0 is put before the first mix, so its entry has
        // to be smooth as well.
        var voice = new Voice { Clip = Steady(0.8f), Loop = true, Position = 100 };
        voice.Play();
        List<float> heard = [0, .. Mix(300)];
        Assert.Equal(0.8f, heard[^1]);
        Action act = how switch
        {
            "stop" => voice.Stop,
            "pause" => voice.Pause,
            "start over" => voice.Play,
            "jump" => () => voice.Position = 5000,
            "swap" => () => voice.Clip = Steady(-0.8f),
            _ => () => Mixer.Paused = true,
        };
        act();
        heard.AddRange(Mix(300));
        Assert.Equal(settlesAt, heard[^1]);
        voice.Resume();
        Mixer.Paused = false;
        heard.AddRange(Mix(300));
        // The longest way is the swap from 0.8 to -0.8: at 0.008 a sample it takes at least 200 of
        // the 300 frames.
        Assert.All(heard.Zip(heard.Skip(1)), pair => Assert.InRange(pair.First - pair.Second, -0.008f, 0.008f));
    });

    [Fact]
    public void AVoiceStartsOnItsVerySample() => Rig.Run(() =>
    {
        // Moves the mixer off its starting point, so that the start time is not counted from zero.
        Mix(77);
        new Voice { Clip = Counting(2) }.PlayAt(Mixer.Time + 1000.0 / Mixer.Rate);
        Assert.Equal([.. new int[1000], 1, 2, 0], Counts(1003));
    });

    [Fact]
    public void GainAmplifiesTheQuietHoldsTheLoudAndRecovers() => Rig.Run(() =>
    {
        Mixer.RampFrames = 0;
        var voice = Mixer.Play(Steady(0.1f), volume: 4);
        Assert.Equal(0.4f, Mix(1)[0], 0.0001f);

        // 0.5 times 4 would be 2, so the gain has to fall to 1.96 to hold 0.98. The quiet clip
        // then begins at about 0.196 and climbs back to 0.4 within half a second.
        voice.Clip = Steady(0.5f);
        float loudest = 0;
        Mixer.Filter = block => loudest = Math.Max(loudest, block.ToArray().Max());
        Mix(100);
        Assert.Equal(0.98f, loudest, 0.0001f);

        voice.Clip = Steady(0.1f);
        float[] after = Mix(Mixer.Rate / 2);
        Assert.InRange(after[0], 0.19f, 0.2f);
        Assert.Equal(0.4f, after[^1], 0.001f);
    });

    /// <summary>
    /// The expected values fit 0.9 + 0.1 * d / (d + 0.1), where d is the excess over 0.9: for 2 it
    /// is 1.1, which gives 0.99167. NaN becomes silence.
    /// </summary>
    [Theory]
    [InlineData(0.9f, 0.9f)]
    [InlineData(-1f, -0.95f)]
    [InlineData(2f, 0.99167f)]
    [InlineData(float.NaN, 0f)]
    public void TheMixIsClippedSoftly(float sample, float heard) => Rig.Run(() =>
    {
        Mixer.Play(Steady(sample));
        Assert.Equal(heard, Mix(1)[0], 0.00001f);
    });

    [Fact]
    public void PausesAndClipSwapsKeepThePlace() => Rig.Run(() =>
    {
        Mixer.RampFrames = 0;
        var voice = Mixer.Play(Counting(10));
        Mix(2);
        voice.Pause();
        Assert.Equal([0], Counts(1));
        voice.Resume();
        Mixer.Paused = true;
        double time = Mixer.Time;
        Assert.Equal([0], Counts(1));
        Assert.Equal((time, 2), (Mixer.Time, voice.Position));
        Mixer.Paused = false;
        // The new clip goes on from position 2, so its third sample comes next.
        voice.Clip = Counting(4);
        Assert.Equal([3, 4, 0], Counts(3));
    });

    [Fact]
    public void FiltersShapeTheSoundAndAFailingOneIsDropped() => Rig.Run(() =>
    {
        Rig.ExpectLog("a filter threw");
        // Halves just the first sample. The mixer's own filter throws, which has to leave the mix
        // as it was.
        Mixer.Play(Steady(0.5f)).Filter = block => block[0] /= 2;
        Mixer.Filter = _ => throw new InvalidOperationException();
        Assert.Equal([0.25f, 0.5f], Mix(2));
        Assert.Null(Mixer.Filter);
    });

    [Fact]
    public void TooManyVoicesEndTheOldestButSpareLoops() => Rig.Run(() =>
    {
        var clip = Steady(0);
        var voices = Enumerable.Range(0, Mixer.MostVoices).Select(_ => Mixer.Play(clip)).ToArray();
        // The oldest voice now loops, so the next oldest has to make room.
        voices[0].Loop = true;
        Mixer.Play(clip);
        Assert.Same(voices[1], Assert.Single(voices, voice => !voice.IsPlaying));
    });

    [Fact]
    public void WithoutADeviceAPaintedSoundStillTakesItsTime() => Rig.Run(() =>
    {
        Resources.AddPainter("test/second", () => Steady(0.1f));
        // Scaled time stands still, yet the one-second clip has to end: it still plays after 59
        // frames and no longer after 61.
        Clock.Scale = 0;
        var voice = Mixer.Play("test/second");
        Mixer.Play("test/missing");
        Rig.Frames(59);
        Assert.True(voice.IsPlaying);
        Rig.Frames(2);
        Assert.False(voice.IsPlaying);
        Assert.Equal((1, 1), (Rig.CountLogged("no sound device"), Rig.CountLogged("test/missing")));
    });

    [Fact]
    public void TheDeviceGetsWhatWasMixed() => Rig.Run(() =>
    {
        string file = Files.InData("heard.raw");
        SDL.SDL3.SDL_SetHint("SDL_AUDIO_DISK_OUTPUT_FILE", file);
        Mixer.Play(Steady(0.25f, Mixer.Rate / 10));
        // The wait is longer than the clip's 0.1 seconds, and leaving the using block closes the
        // device before the file is read. Two channels make 2 * Rate / 10 samples.
        using (OpenDevice("disk"))
            Assert.True(SpinWait.SpinUntil(() => Mixer.Time > 0.3, 20_000));

        float[] heard = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(file)).ToArray();
        Assert.Equal(2 * Mixer.Rate / 10, heard.Count(sample => sample == 0.25f));
    });

    [Fact]
    public void AHeadsetThatIsSwitchedOnLaterIsHeard() => Rig.Run(() =>
    {
        string file = Files.InData("heard.raw");
        // With this path the device does not open, as the log line shows. The event further down
        // makes it try again, by then with a path that works.
        SDL.SDL3.SDL_SetHint("SDL_AUDIO_DISK_OUTPUT_FILE", Files.InData("switched off", "heard.raw"));
        Mixer.Use(OpenDevice("disk"));
        Assert.Equal(1, Rig.CountLogged("no sound device"));

        SDL.SDL3.SDL_SetHint("SDL_AUDIO_DISK_OUTPUT_FILE", file);
        var added = new SDL.SDL_Event { type = (uint)SDL.SDL_EventType.SDL_EVENT_AUDIO_DEVICE_ADDED };
        WindowEvents.Handle(added, density: 1);
        // Others that are plugged in then change nothing.
        WindowEvents.Handle(added, density: 1);
        Mixer.Play(Steady(0.25f, Mixer.Rate / 10));
        Assert.True(SpinWait.SpinUntil(() => Mixer.Time > 0.3, 20_000));
        App.Stop();
        Assert.Contains(0.25f, System.Runtime.InteropServices.MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(file)).ToArray());
    });

    [Fact]
    public void ASoundServerThatComesUpLaterIsFound() => Rig.Run(() =>
    {
        string? before = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR");
        try
        {
            Environment.SetEnvironmentVariable("XDG_RUNTIME_DIR", Files.DataFolder);
            var device = OpenDevice("none such");
            Mixer.Use(device);
            // From here on the dummy driver could open, yet nothing is pulled for ten seconds: a
            // new try waits until pipewire-0 appears in the runtime folder.
            SDL.SDL3.SDL_SetHintWithPriority("SDL_AUDIO_DRIVER", "dummy", SDL.SDL_HintPriority.SDL_HINT_OVERRIDE);
            Rig.Seconds(10);
            Assert.False(device.Pulling);
            File.WriteAllText(Files.InData("pipewire-0"), "");
            Rig.Seconds(4);
            Assert.True(device.Pulling);
            Assert.Equal(1, Rig.CountLogged("no sound device"));
        }
        finally
        {
            // Hint and environment belong to the whole process, so they are put back even if an
            // assertion fails.
            SDL.SDL3.SDL_ResetHint("SDL_AUDIO_DRIVER");
            Environment.SetEnvironmentVariable("XDG_RUNTIME_DIR", before);
        }
    });

    [Fact]
    public void ASoundServerThatWasStartedAgainIsFound() => Rig.Run(() =>
    {
        var device = OpenDevice("dummy");
        Mixer.Use(device);
        // Disposing and reporting a removal imitate the loss of the server. OpenDevice has reset
        // the hint by now, yet the driver has to be dummy again.
        device.Dispose();
        device.Removed();
        Rig.Seconds(4);
        Assert.Equal(("dummy", true), (SDL.SDL3.SDL_GetCurrentAudioDriver(), device.Pulling));
    });

    [Fact]
    public void AfterANightsSleepOnlyAMinuteIsMadeUpFor() => Rig.Run(() =>
    {
        double before = Mixer.Time;
        // One frame now lasts 28800 seconds, of which the mixer may make up about 60.
        Clock.FixedStep = 8 * 3600;
        Rig.Frames(1);
        Assert.InRange(Mixer.Time - before, 59, 61);
    });

    [Fact]
    public unsafe void WhenTheDeviceStopsAskingSoundsStillEnd() => Rig.Run(() =>
    {
        var device = OpenDevice("dummy");
        Mixer.Use(device);
        // A paused stream asks for no samples, so the voice can end only if the mixer is moved on
        // in another way. Once resumed, the device has to take over again.
        SDL.SDL3.SDL_PauseAudioStreamDevice(device.Stream);
        var voice = Mixer.Play(Steady(0.25f));
        Rig.UntilWorkersDo(() => !voice.IsPlaying);
        SDL.SDL3.SDL_ResumeAudioStreamDevice(device.Stream);
        Assert.True(SpinWait.SpinUntil(() => device.Pulling, 20_000));
    });

    [Fact]
    public void MixingAllocatesNothing() => Rig.Run(() =>
    {
        float[] stereo = new float[Mixer.Rate];
        var tone = Tone(440, 22050);
        long allocated = 0;
        // allocated is overwritten, not summed, so the first round only warms up and the second
        // counts.
        for (int round = 0; round < 2; round++)
        {
            Voice[] voices = [.. Enumerable.Range(0, 32).Select(i => Mixer.Play(tone, volume: 0.1f * i, pitch: 1 + 0.1f * i))];
            Mixer.Render(stereo.AsSpan(0, 100));
            // The stopped voice, and the fast ones that run out within the half second, bring the
            // ending of voices into the measurement.
            voices[0].Stop();
            long before = GC.GetAllocatedBytesForCurrentThread();
            Mixer.Render(stereo);
            allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        }
        Assert.Equal(0, allocated);
    });

    [Fact]
    public void AMissingDeviceIsOneLogLine() => Rig.Run(() =>
    {
        using var device = OpenDevice("none such");
        Assert.False(device.Pulling);
        Assert.Contains("no sound device", Assert.Single(Rig.Lines).Text);
    });

    static SoundDevice OpenDevice(string driver)
    {
        // Override priority beats a driver named in the environment. The hint has to stand while
        // the constructor runs and is reset afterwards, so that it does not bind later openings.
        SDL.SDL3.SDL_SetHintWithPriority("SDL_AUDIO_DRIVER", driver, SDL.SDL_HintPriority.SDL_HINT_OVERRIDE);
        var device = new SoundDevice();
        SDL.SDL3.SDL_ResetHint("SDL_AUDIO_DRIVER");
        return device;
    }
}
