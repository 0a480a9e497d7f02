using static GameTests.MouseTests;

namespace GameTests;

/// <summary>Putting parts back: what goes into a device is seen going in, and comes however it is asked for.</summary>
public class SeatTests
{
    /// <summary>The whole game, at a job of which only the rebuild is left.</summary>
    static Level AllMended(int job)
    {
        Save.Data.job = job;
        App.RunSteps(Startup.Steps);
        var level = BenchGame.Instance!.Level!.TornDown();
        level.Mended();
        Rig.Seconds(3);
        return level;
    }

    /// <summary>Each part in its turn is let go on the device, whose other side shows.</summary>
    [Theory]
    [MemberData(nameof(WholeJobTests.Jobs), MemberType = typeof(WholeJobTests))]
    public void APartThatIsLetGoOnTheFarSideGoesInOnceTheDeviceHasTurned(int job) => Rig.Run(() =>
    {
        var level = AllMended(job);
        while (level.Hints.HintPart() is { inDevice: false } next)
        {
            if (next.screw || !level.AnyInDevice)
            {
                level.Moves.Install(next).Play();
                level.Still();
                continue;
            }
            var away = Level.ThreeFromTo(level.View.WayOut(next), -level.ToCamera(level.device.Position));
            level.device.Rotation = (away * level.device.Rotation).Normalised;
            var to = level.world.Project(level.SeatCentre(next)) - Carrying.CarryOffset;
            level.Carrying.StartDrag(next, to.X, to.Y);
            level.Hands.g.Last = to;
            level.Carrying.EndDrag();
            Rig.Until(() => next.obj.Parent == level.inner, seconds: 3);
            // The lesson on the double tap holds the device still.
            Assert.True(level.Sight.FitFacing(next) || level.View.TurnLocked, next.ToString());
            level.Still();
        }
    });

    [Theory]
    [InlineData("cdboombox", "speakerL", "speakerR")]
    [InlineData("boombox", "speakerL", "speakerR")]
    [InlineData("pinball", "bump0", "bump2")]
    public void ALikePartTakesTheSeatOnWhichItIsLetGo(string key, string id, string twin) => Rig.Run(() =>
    {
        var level = MatBench.Open(key, 475, 844).TornDown();
        level.Mended();
        var (part, other) = (level.byId[id], level.byId[twin]);
        while (!level.Order.MayGoIn(part) || !level.Order.MayGoIn(other))
            level.Moves.Install(level.Hints.HintPart()!).Play();
        level.Still();
        var seat = other.homePos;
        var to = level.world.Project(level.SeatCentre(other)) - Carrying.CarryOffset;
        level.Carrying.StartDrag(part, to.X, to.Y);
        level.Hands.g.Last = to;
        level.Carrying.EndDrag();
        level.Still();
        Assert.Equal((true, false, seat), (part.inDevice, other.inDevice, part.obj.LocalPosition));
    });

    /// <summary>Its holder lies open until the cover is on, which has a hatch for it.</summary>
    [Fact]
    public void TheClocksBatteryGoesInBeforeTheCoverToo() => Rig.Run(() =>
    {
        var level = MatBench.Open("bellclock", 475, 844).TornDown();
        level.Mended();
        foreach (string id in (string[])["shell", "movement", "battery", "coil", "cover"])
        {
            Assert.True(level.Order.MayGoIn(level.byId[id]), id);
            level.Moves.Install(level.byId[id]).Play();
        }
    });
}
