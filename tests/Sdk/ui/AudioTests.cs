/*
 * Checks which sounds are heard after play, stop and settings calls. Open installs a collection of
 * one-second clips and answers the settings request, and Playing lists the clips of the players
 * still running, which the tests compare as text.
 */
using Tarvik.UI;

namespace SdkTests;

public class AudioTests
{
    static AudioCollection Open(int music = 1)
    {
        // "music" is announced but not delivered, so asking for it must wait without logging "not
        // found".
        var collection = new AudioCollection { Coming = { "music" } };
        collection.sfxClips.AddRange(((string[])["tap", "pop"]).Select(Second));
        Resources.AddPainter(AudioCollection.ResourcePath, () => collection);
        GameRequest<(int, int, int, int)>.Register(HapticConst.UI_SETTINGS_EVENT_GET, () => (1, 1, music, 0));
        return collection;
    }

    static Clip Second(string name) => new(name, new float[Mixer.Rate]);

    static string Playing() => string.Join(' ', Scene.All<AudioPlayer>().Where(one => one.IsPlaying).Select(one => one.Source.Clip!.Name));

    [Fact]
    public void RepeatsAreDroppedAndLoopsNeverDoubled() => Rig.Run(() =>
    {
        Open();
        for (int i = 0; i < 3; i++)
        {
            SfxKey.tap.Play();
            SfxKey.pop.PlayLoop();
            Rig.Frames(2);
        }
        // The second tap comes two frames after the first and is dropped; the third, after four,
        // is heard. The loop starts once.
        Assert.Equal("tap pop tap", Playing());
        SfxKey.tap.StopSfx(stopAll: false);
        // Without stopAll only the older tap ends.
        Assert.Equal("pop tap", Playing());
    });

    [Fact]
    public void MusicWaitsForItsSwitchAndItsClip() => Rig.Run(() =>
    {
        var collection = Open(music: 0);
        MusicKey.music.PlayBackground();
        GameEvent<(string, int)>.Emit(HapticConst.UI_SETTINGS_EVENT_SAVE, ("music", 1));
        Assert.Equal(("", 0), (Playing(), Rig.CountLogged("not found")));
        collection.Deliver([Second("music")], music: true);
        Assert.Equal("music", Playing());
    });

    [Fact]
    public void ASequenceStaysOnItsLastKeyUntilItStartsOver() => Rig.Run(() =>
    {
        Open();
        var library = new Node().Add(new SfxPlaySequence { _keys = [SfxKey.tap, SfxKey.pop], _autoReset = true });
        // Waits are counted from the previous call: 4 seconds keeps the last key, 5.1 starts over.
        foreach (var (wait, key) in ((double, string)[])[(0, "tap"), (2, "pop"), (4, "pop"), (5.1, "tap")])
        {
            Rig.Seconds(wait);
            library.PlaySfx();
            Assert.Equal(key, Playing());
        }
    });
}
