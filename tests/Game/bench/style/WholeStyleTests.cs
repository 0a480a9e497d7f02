/*
 * Plays the style step of the shipped jobs that have wishes, one test case per job. The first test
 * works through the wishes part by part until none is left, then checks how they were judged and
 * that nothing was logged or stalled. The second only loads the job and turns the device about, to
 * see that the paint reference of a part doesn't depend on its pose.
 */
using Xunit.Abstractions;

namespace GameTests;

/// <summary>The style step of every shipped job that has one.</summary>
public class WholeStyleTests(ITestOutputHelper output)
{
    /// <summary>
    /// JobsWithWishes starts a run of its own, so this has to be called outside Rig.Run.
    /// </summary>
    public static TheoryData<int> Jobs() => [.. StyleBench.JobsWithWishes()];

    [Theory]
    [MemberData(nameof(Jobs))]
    public void EveryWishIsMetInFullWithTheMouse(int job) => Rig.Run(() =>
    {
        var level = StyleBench.Open(job);
        var (style, began) = (level.Styling, level.time);
        while (level.StyleLeft)
        {
            // Held for the whole pass, since the conditions below ask about this part even if the
            // step moves on.
            var part = style.stylePart!;
            if (style.styleTab == "paint")
                BrushUntilDone(level, part);
            else
                level.PlayUntil(() => part.style.stuck);
        }
        output.WriteLine($"{level.data.key}: {level.time - began:0} s. {PaintCoat.ProfText}");

        Assert.Equal(level.parts.Exists(part => part.style.paintWant) ? Economy.Ask.Right : Economy.Ask.None, style.paintAsk);
        Assert.Equal(level.parts.Exists(part => part.style.stickerWant) ? Economy.Ask.Right : Economy.Ask.None, style.stickerAsk);
        Rig.Until(() => level.phase == Phase.Done);
        Assert.Equal((0, 0), (Rig.CountLogged("no sample points"), Watchdog.WatchdogFires));
    });

    /// <summary>
    /// Done is offered before the part counts as painted, so the materials are looked at in
    /// between, and full coverage is asked for only at the end.
    /// </summary>
    static void BrushUntilDone(Level level, Part part)
    {
        level.PlayUntil(() => level.Styling.paintCanDone);
        Assert.False(part.style.painted);
        var painted = level.parts.SelectMany(owner => owner.renderers.Where(shown => shown.Material?.HasKeyword("_FLOOD") == true)
            .Select(shown => (owner, shown.Material!))).ToList();
        // Without this, an empty list would pass the next check.
        Assert.NotEmpty(painted);
        Assert.DoesNotContain(painted, each => each.owner.screw || Level.Blended(each.Item2));
        level.PlayUntil(() => part.style.painted);
        Assert.Equal(1, part.style.coat!.Coverage());
    }

    /// <summary>A whale that lies on its side as its last screw goes in is the same whale.</summary>
    [Theory]
    [MemberData(nameof(Jobs))]
    public void TheSameColourIsPaintedHoweverTheDeviceIsTurned(int job) => Rig.Run(1280, 800, () =>
    {
        Save.Data.job = job;
        App.RunSteps(Startup.Steps);
        Rig.UntilWorkersDo(() => BenchGame.Instance?.Level != null);
        var level = BenchGame.Instance!.Level!;
        foreach (var part in level.parts.Where(static part => part.style.paintWant))
        {
            var asItCame = level.Styling.PaintRef(part);
            for (int turn = 0; turn < 16; turn++)
            {
                // Whole-number division gives four tilts with four turns each: turn 6 is 90 and
                // 180 degrees.
                level.device.Rotation = Maths.Euler(turn / 4 * 90, turn % 4 * 90, 0);
                Assert.Same(asItCame, level.Styling.PaintRef(part));
            }
        }
    });
}
