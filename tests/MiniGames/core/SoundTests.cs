/*
 * Tests the made clips, the routing of sounds and the haptic pulses through the static hooks of
 * MiniAudio, MiniHaptics and MiniGames. Record puts a fake host collection in place and returns
 * its call list, which shows what the host was asked to do; Live shows what MiniAudio itself
 * counts as sounding. A test therefore sets its hooks first, plays, and then compares both views.
 */
namespace MiniGameTests;

public class SoundTests
{
    sealed class Recordings : ITakes
    {
        public readonly List<string> Calls = [];

        public IReadOnlyList<string> Keys { get; } = ["None", "mg_tap", "mg_scrub_1", "mg_scrub_2", "mg_beep", "SFX_Wire"];

        /// <summary>
        /// A clip lasts one second at normal pitch, which is the SecondsLeft that the loud mix test
        /// expects.
        /// </summary>
        public Clip? ClipOf(string key) => new(key, new float[Mixer.Rate]);

        public void Play(string key, float volume, float pitch) => Calls.Add($"{key} {volume} {pitch}");

        public void StopAll(string key) => Calls.Add($"stop {key}");
    }

    /// <summary>
    /// The assignment yields the new Recordings itself, so the returned list is the one that later
    /// calls fill.
    /// </summary>
    static List<string> Record() => ((Recordings)(MiniAudio.Collection = new Recordings())).Calls;

    static List<(string Name, string Kind, float Volume, float Mix, float Level, float SecondsLeft)> Live()
    {
        List<(string, string, float, float, float, float)> live = [];
        MiniAudio.Live(live);
        return live;
    }

    [Fact]
    public void MadeClipsHaveTheirLengthsAndFullPeaks() => Rig.Run(() =>
    {
        MiniAudio.Warm();
        Assert.Equal(
            ["sizzle 9702", "squeeze 8820", "squish 22050", "static 52921", "carrier 44100", "beep 14112"],
            MiniAudio.MadeClips.Select(clip => $"{clip.Name} {clip.Frames}"));
        Assert.All(MiniAudio.MadeClips, clip => Assert.Equal(1, clip.Samples.Max(MathF.Abs), 0.0001f));
        // Squish is half a second long, but falls silent by frame 9200, about 0.21 seconds in.
        Assert.All(MiniAudio.MadeClips.Single(clip => clip.Name == "squish").Samples[9200..], sample => Assert.Equal(0, sample, 0.001f));
    });

    [Fact]
    public void ALoopRunsOnIntoItsStartAndSilenceStaysSilent()
    {
        float[] rising = MiniSynth.Make("ramp", 1, (n, _) => [.. Enumerable.Range(0, n).Select(i => (float)i)], loop: true).Samples;
        Assert.Equal(rising[^1], rising[0], 0.0001f);
        // Scaling silence by its own peak would divide zero by zero, and a NaN sample would fail
        // here.
        Assert.All(MiniSynth.Make("none", 0.01f, (n, _) => new float[n], loop: false).Samples, sample => Assert.Equal(0, sample));
    }

    [Fact]
    public void TakesGoToTheHostThroughItsMix() => Rig.Run(() =>
    {
        var calls = Record();
        (MiniAudio.MixOf, MiniAudio.Master) = (key => key == "mg_tap" ? 0.5f : 1, () => 0.5f);
        // Volume 2 counts as 1 and pitch 5 as 3, so the host hears 1 * 0.5 * 0.5 = 0.25 at pitch
        // 3. The beep stays out of the host's calls though its key is listed.
        MiniAudio.Play("tap", 2, 5);
        MiniAudio.PlayKey("SFX_Wire", 0.4f);
        MiniAudio.Play("beep");
        Assert.Equal([("mg_tap", 0.25f), ("SFX_Wire", 0.2f), ("mg_beep", 0.5f)], Live().Select(sound => (sound.Name, sound.Level)));

        MiniAudio.Stop("mg_scrub");
        MiniAudio.Stop("SFX_Wire");
        MiniGames.Paused = true;
        MiniAudio.Play("tap");
        Assert.Equal(["mg_tap 0.25 3", "SFX_Wire 0.2 1", "stop mg_scrub_1", "stop mg_scrub_2", "stop SFX_Wire"], calls);
        Rig.Seconds(0.5);
        Assert.Empty(Live());
    });

    [Fact]
    public void ALoudMixPlaysALouderCopy() => Rig.Run(() =>
    {
        var calls = Record();
        MiniAudio.Master = () => 2;
        MiniAudio.Play("tap", 0.25f);
        MiniAudio.Stop("mg_tap");
        // With Louder set, the second tap no longer reaches the host's Play, yet Live gives its
        // level as 0.25 * 1 * 2 = 0.5.
        MiniAudio.Louder = (clip, _) => clip;
        MiniAudio.Play("tap", 0.25f);
        Assert.Equal(["mg_tap 0.5 1", "stop mg_tap"], calls);
        Assert.Equal(("mg_tap", "mini", 0.25f, 1f, 0.5f, 1f), Live().Single());
    });

    [Fact]
    public void ScrubbingIsThinnedAndUnknownNamesWarnOnce() => Rig.Run(() =>
    {
        Rig.ExpectLog("[audio] no ");
        var calls = Record();
        // Scrub is asked for at frames 0, 3, 6 and 9, and two of the four reach the host.
        for (int i = 0; i < 4; i++)
        {
            MiniAudio.Play("scrub");
            MiniAudio.Play("kazoo");
            MiniAudio.PlayKey("46");
            Rig.Frames(3);
        }
        Assert.Equal((2, 1, 1), (calls.Count, Rig.CountLogged("sound 'kazoo'"), Rig.CountLogged("no sound '46'")));

        List<(string Name, string Kind)> catalog = [];
        MiniAudio.Catalog(catalog);
        Assert.Equal(["mg_tap", "mg_scrub"], catalog.Where(entry => entry.Kind == "mini").Select(entry => entry.Name));
    });

    [Fact]
    public void ThePoolHasEightVoicesAndObeysTheSwitch() => Rig.Run(() =>
    {
        for (int i = 0; i < 9; i++)
            MiniAudio.Play("beep");
        Assert.Equal(8, Live().Count);
        // Beeps last 14112 / 44100 = 0.32 seconds, so the pool is empty before squish plays.
        Rig.Seconds(0.5);
        MiniAudio.Play("squish");
        Assert.Equal(0.5f, Live().Single().SecondsLeft, 0.001f);
        MiniAudio.Stop("mg_squish");
        MiniAudio.SoundOn = () => false;
        MiniAudio.Play("beep");
        Assert.Empty(Live());
    });

    [Fact]
    public void ALoopSoundsOnlyWhileItIsAskedFor() => Rig.Run(() =>
    {
        // The level climbs by 0.1 a frame up to the 0.4 asked for; once the asking stops, it fades
        // out within a quarter of a second.
        foreach (float expected in new[] { 0.1f, 0.2f, 0.3f, 0.4f, 0.4f })
        {
            MiniAudio.Loop("static", 0.4f);
            Rig.Frames();
            Assert.Equal(expected, Live().Single().Level, 0.001f);
        }
        Rig.Seconds(0.15);
        Assert.InRange(Live().Single().Level, 0.1f, 0.3f);
        Rig.Seconds(0.1);
        Assert.Empty(Live());
    });

    [Fact]
    public void PatternsBecomePulsesWhereTheHostPlaysNone() => Rig.Run(() =>
    {
        var felt = new List<string>();
        MiniHaptics.OnVibrate = ms => felt.Add($"{ms}");
        // Without a pattern hook, the entries at even places are added up and the pauses between
        // them dropped: 30, 40, 30 gives 60. Empty and null patterns give no pulse.
        foreach (int[]? pattern in new int[]?[] { [30, 40, 30], [25], [10, 50], [], null })
            MiniHaptics.VibratePattern(pattern);
        MiniHaptics.OnVibratePattern = pattern => felt.Add(string.Join('-', pattern));
        MiniHaptics.VibratePattern(1, 2, 3);
        MiniGames.Paused = true;
        MiniHaptics.Vibrate(5);
        MiniHaptics.VibratePattern(5);
        Assert.Equal(["60", "25", "10", "1-2-3"], felt);
    });
}
