namespace GameTests;

/// <summary>What happens when all is fixed, and the wear that nobody has cleaned.</summary>
public class RenewalTests
{
    [Fact]
    public void ALightCrossesTheMatAndTheRestTurnsNewWithTheFirstPartBack() => Rig.Run(() =>
    {
        var level = CleanBench.Open(0);
        var sound = level.parts.FindAll(part => !part.screw && !Level.HasIssue(part) && DeviceLook.WearLeft(part.obj) > 0);
        var (onMat, onStage) = (sound.FindAll(part => !part.inDevice), sound.FindAll(part => part.inDevice));
        Assert.True(onMat.Count > 0 && onStage.Count > 0);
        level.parts.ForEach(static part => part.broken = false);
        level.Fetch();
        level.Cleaning.AutoCleanUp();
        Rig.Until(() => level.hud.headline.Words.StartsWith("All fixed!", StringComparison.Ordinal), seconds: 10);
        Assert.True(level.Assembling);
        Assert.All(onMat, part => Assert.NotNull(part.obj.FindDeep("sweep twin")));
        Rig.Seconds(4);
        Assert.Equal(0, Twins());
        Assert.All(sound, part => Assert.Equal(1, DeviceLook.WearLeft(part.obj)));

        var first = onMat.Find(level.Order.CanInstall)!;
        level.Moves.Install(first).Play();
        Rig.Seconds(2);
        Assert.All(onStage.Append(first), part => Assert.Equal(0, DeviceLook.WearLeft(part.obj)));
        Assert.All(onMat.Where(part => part != first), part => Assert.Equal(1, DeviceLook.WearLeft(part.obj)));

        int Twins() => level.parts.Count(part => part.obj.FindDeep("sweep twin") != null);
    });

    [Fact]
    public void ThatAllIsFixedIsSaidOnceAlsoWhereASoundPartWentBackEarly() => Rig.Run(() =>
    {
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

        static bool SaysSo(Level level) => level.hud.headline.Words.StartsWith("All fixed!", StringComparison.Ordinal);
    });
}
