using Testing;

namespace GameTests;

public class RenewalTests
{
    [Fact]
    public void WearGoesOnlyUnderTheRingsThatSpreadFromWhatThePlayerHasMended() => Rig.Run(() =>
    {
        var level = CleanBench.Open(0);
        var sound = level.parts.FindAll(part => !part.screw && !Level.HasIssue(part) && DeviceLook.WearLeft(part.obj) > 0);
        var (onMat, onStage) = (sound.FindAll(part => !part.inDevice), sound.FindAll(part => part.inDevice));
        Assert.True(onMat.Count > 0 && onStage.Count > 0);
        Rig.Seconds(4);
        Assert.All(sound, part => Assert.Equal(1, DeviceLook.WearLeft(part.obj)));

        level.Fetch();
        level.Cleaning.AutoCleanUp();
        Rig.Until(() => level.RepairBench is { benchPart: null, benchBusy: false });
        Assert.All(sound, part => Assert.Equal(1, DeviceLook.WearLeft(part.obj)));
        Rig.Seconds(3);
        Assert.All(sound, part => Assert.InRange(DeviceLook.WearLeft(part.obj), 0.3f, 0.4f));

        level.parts.Find(Level.HasIssue)!.broken = false;
        Assert.True(level.Assembling);
        Rig.Seconds(3);
        Assert.All(onStage, part => Assert.Equal(0, DeviceLook.WearLeft(part.obj)));
        Assert.All(onMat, part => Assert.InRange(DeviceLook.WearLeft(part.obj), 0.3f, 0.4f));
    });

    [Fact]
    public void ThePlayerHearsThatAllIsFixedWhileTheLastPartIsStillUpClose() => Rig.Run(() =>
    {
        var level = CleanBench.Open(0);
        level.parts.ForEach(static part => part.broken = false);
        level.Fetch();
        level.Cleaning.AutoCleanUp();
        Rig.Until(() => level.hud.headline.Words.StartsWith("All fixed!", StringComparison.Ordinal));
        Assert.NotNull(level.RepairBench.benchPart);
    });
}
