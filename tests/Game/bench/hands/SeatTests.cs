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
    public void APartThatIsLetGoOnTheFarSideIsSeenGoingIn(int job) => Rig.Run(() =>
    {
        const float Seen = 100;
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
            float shown = 0;
            for (int frame = 0; frame < 200 && (next.busy || !next.inDevice); frame++, Rig.Frames())
                shown = next.obj.Parent == level.inner ? MathF.Max(shown, level.Sight.ShownArea(next)) : 0;
            Assert.True(next.inDevice && shown > Seen, $"{next}: {shown:0}");
            level.Still();
        }
    });

    /// <summary>Parts come out by clicks, so they go in by clicks; two quick ones turn the part over.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    public void AClickPutsAPartInAndTwoTurnItOver(int clicks, bool goesIn) => Rig.Run(() =>
    {
        var level = HandlingTests.ReadyToRebuild(3);
        Rig.Seconds(4);
        level.device.LocalRotation = Maths.Euler(0, 0, 180);
        var (board, at) = (level.byId["board"], level.At("board"));
        for (int click = 0; click < clicks; click++)
            Drag(at, Vector2.Zero, steps: 1);
        Rig.Seconds(3);
        Assert.Equal((goesIn, true), (board.inDevice, !goesIn || level.Sight.FacesCamera(board)));
    });

    /// <summary>The eye and the hand are at the next part while the last still flies, or while the device turns to its seat.</summary>
    [Theory]
    [InlineData(2, 0.6)]
    [InlineData(4, 0.6)]
    [InlineData(19, 0.2)]
    public void PartsThatAreClickedOneAfterTheOtherAllGoIn(int job, double pause) => Rig.Run(540, 960, () =>
    {
        var level = AllMended(job);
        while (level.Hints.HintPart() is { inDevice: false } next)
        {
            if (next.screw)
            {
                level.Moves.Install(next).Play();
                level.Still();
                continue;
            }
            var clicked = new List<Part>();
            while (level.parts.Find(part => part is { inDevice: false, screw: false } && level.Order.MayGoIn(part)) is { } follows)
            {
                clicked.Add(follows);
                follows.inDevice = true;
            }
            clicked.ForEach(static part => part.inDevice = false);
            var at = level.Picking.GrabPoint(clicked[0]);
            for (int i = 1; i <= clicked.Count; i++)
            {
                if (i < clicked.Count)
                    Rig.Until(() => !clicked[i].busy);
                var seen = i < clicked.Count ? level.Picking.GrabPoint(clicked[i]) : default;
                Drag(at, Vector2.Zero, steps: 1);
                Rig.Seconds(pause);
                at = seen;
            }
            Rig.Seconds(4);
            Assert.All(clicked, static part => Assert.True(part.inDevice, part.ToString()));
        }
        Assert.All(level.parts, static part => Assert.True(part.inDevice, part.ToString()));
    });

    /// <summary>The last part that was mended is still on its way back to the mat when the hand takes it to its seat.</summary>
    [Theory]
    [InlineData(5)]
    [InlineData(40)]
    public void APartThatIsTakenBeforeItLiesStillGoesIn(int steps) => Rig.Run(() =>
    {
        var level = HandlingTests.ReadyToRebuild(0);
        Rig.Seconds(4);
        var (board, at, turn) = (level.byId["board"], level.At("board"), level.device.LocalRotation);
        var (flight, lies) = (board.Take(), board.obj.Position);
        board.obj.Position += 3 * level.world.radius * Vector3.Up;
        level.tw.Wait(0.5f).Then(() =>
        {
            board.obj.Position = lies;
            flight.Return();
        });
        Drag(at, level.world.Project(level.SeatCentre(board)) - at, steps);
        Rig.Seconds(3);
        Assert.True(board.inDevice);
        Assert.InRange(Maths.Angle(turn, level.device.LocalRotation), 0, 1);
    });

    /// <summary>The click comes as the mat makes room, or just after.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.9)]
    public void AClickMeansThePartThatLayThereWhenTheHandSetOut(double later) => Rig.Run(() =>
    {
        var level = HandlingTests.ReadyToRebuild(0);
        var (board, at) = (level.byId["board"], level.At("board"));
        level.device.Position = level.world.GroundAt(at.X, at.Y, level.device.Position.Y);
        level.Mat.Unhide();
        Assert.True(board.busy);
        Rig.Seconds(later);
        Drag(at, Vector2.Zero, steps: 1);
        Rig.Seconds(3);
        Assert.True(board.inDevice);
    });

    /// <summary>The mat makes room just as the hand takes the part, and the hand is quicker.</summary>
    [Fact]
    public void APartThatStillHopsAsideFollowsTheHandThatHasLetGo() => Rig.Run(() =>
    {
        var level = HandlingTests.ReadyToRebuild(0);
        var (board, at) = (level.byId["board"], level.At("board"));
        var home = level.device.Position;
        level.device.Position = level.world.GroundAt(at.X, at.Y, home.Y);
        level.Mat.Unhide();
        Assert.True(board.busy);
        level.device.Position = home;
        Drag(at, level.world.Project(level.SeatCentre(board)) - at, steps: 4);
        Assert.False(board.inDevice);
        Rig.Seconds(2);
        Assert.True(board.inDevice);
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
