/*
 * Checks what follows once the last fault of a device is gone: the "All fixed!" headline, the
 * light that takes the wear off sound parts, and what a restart keeps of it. The first test cleans
 * a bench level to its end, while the others launch a saved job, tear the device down and call
 * Mended. Where a test restarts, it launches the same job again and reads the step and the wear
 * from the new level. SaysSo tells by the headline's first words whether the message is up.
 */
namespace GameTests;

/// <summary>What happens when all is fixed, and the wear that nobody has cleaned.</summary>
public class RenewalTests
{
    [Theory]
    [InlineData(0, true, true)]
    [InlineData(0, false, true)]
    [InlineData(0, true, false)]
    [InlineData(28, true, true)]
    public void WhenAllIsFixedOneLightMakesAllNewButWhatIsStillToBePainted(int job, bool sweeping, bool polished) => Rig.Run(() =>
    {
        var level = CleanBench.Open(job);
        (Shine.RestoreFx, OldLook.PolishOnInstall) = (sweeping, polished);
        // Sound parts that are worn all the same, noted before anything is cleaned. The two checks
        // below make sure that there are some in the device and some outside it.
        var worn = level.parts.FindAll(part => !Level.HasIssue(part) && DeviceLook.WearLeft(part.obj) > 0);
        Assert.Contains(worn, part => part.inDevice);
        Assert.Contains(worn, part => !part.inDevice);
        level.parts.ForEach(static part => (part.broken, part.refinished) = (false, part.refinish));
        // One dirty part is left over for the bench, so that the last cleaning goes through Fetch
        // and AutoCleanUp. ToList settles the choice before the loop changes a part.
        foreach (var part in level.parts.Where(static part => part.HasDirt).SkipLast(1).ToList())
            level.Cleaning.RecallClean(part);
        level.Fetch();
        level.Cleaning.AutoCleanUp();
        Rig.Until(() => level.hud.headline.Words.StartsWith("All fixed!", StringComparison.Ordinal), seconds: 10);
        Assert.True(level.Assembling);
        Assert.All(worn, part => Assert.Equal(1, DeviceLook.WearLeft(part.obj)));
        Rig.Seconds(4);
        // Wear goes to 0 only with polishing on and for a part that isn't to be painted. With
        // polished false, each of them stays at 1.
        Assert.All(worn, part => Assert.Equal(polished && !part.style.paintWant ? 0 : 1, DeviceLook.WearLeft(part.obj)));
        Assert.DoesNotContain(level.parts, static part => part.obj.FindDeep("sweep twin") != null);
    });

    [Fact]
    public void AJobThatIsLeftBeforeTheLightHasCrossedItGoesOnWithAllNew() => Rig.Run(() =>
    {
        Save.Data.job = 3;
        var level = RememberedJobTests.Launch().TornDown();
        level.Mended();
        Rig.Until(() => level.Cleaning.Shine.RebuildSwept, seconds: 3);
        // Some wear must be left here, or the restart wouldn't fall before the end of the light.
        Assert.Contains(level.parts, static part => DeviceLook.WearLeft(part.obj) > 0);

        Rig.Restart();
        level = RememberedJobTests.Launch();
        Assert.Equal("build", level.StepNow);
        Assert.All(level.parts, static part => Assert.Equal(0, DeviceLook.WearLeft(part.obj)));
    });

    [Fact]
    public void ThatAllIsFixedIsSaidOnceAlsoWhereASoundPartWentBackEarly() => Rig.Run(() =>
    {
        // Both launches need the same extra part, as the second one has to find the knob that the
        // first put back.
        static void WithAKnob(DeviceData record) => record.parts.Add(BoxDevice.Part("knob", new(3, 0.5f, 2.6f), new(1), Vector3.Up));
        Save.Data.job = 3;
        var level = RememberedJobTests.Launch(WithAKnob).TornDown();
        level.Moves.Install(level.byId["knob"]).Play();
        level.Mended();
        Rig.Until(() => SaysSo(level), seconds: 3);
        Rig.Seconds(2);

        Rig.Restart();
        level = RememberedJobTests.Launch(WithAKnob);
        Assert.Equal("build", level.StepNow);
        for (int frame = 0; frame < 200; frame++, Rig.Frames())
            Assert.False(SaysSo(level));
    });

    [Fact]
    public void ThatAllIsFixedIsSaidWhenWhatWasSaidBeforeHasGone() => Rig.Run(() =>
    {
        Save.Data.job = 3;
        var level = RememberedJobTests.Launch().TornDown();
        level.hud.Headline("Repaired!", 9);
        Assert.True(Gpu.Start());
        Display.Draw();
        Dissolve.Begin();
        level.Mended();
        // The old headline has to go while the dissolve still runs, and the new one may come only
        // after that.
        Rig.Until(() => !level.hud.HeadlineShown, seconds: 1);
        Assert.True(Dissolve.Runs);
        Rig.Until(() => SaysSo(level), seconds: 1);
        Assert.False(Dissolve.Runs);
    });

    static bool SaysSo(Level level) => level.hud.headline.Words.StartsWith("All fixed!", StringComparison.Ordinal);
}
