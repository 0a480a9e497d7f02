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

    /// <summary>The lamp's bottom, which was screwed on last, would hide most of what goes in at its head.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void ADeviceThatLiesOnItsHeadStandsUpForThePartThatItWouldHide(double pause) => Rig.Run(() =>
    {
        var level = AllMended(GameLevels.IndexOf("oldlamp"));
        foreach (string id in new[] { "weight", "post", "arm", "wing", "head", "cord", "t0", "felt", "s1", "s2", "s3" })
        {
            level.Moves.Fit(level.byId[id]).Play();
            level.Still();
        }
        Rig.Seconds(pause);
        var shade = level.byId["shade"];
        level.Moves.Fit(shade).Play();
        Assert.InRange(level.Sight.Showing(shade).share, 0.9f, 1);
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

    /// <summary>The gallery's holes lie flat behind its railing: whoever hears of them is shown them from above.</summary>
    [Fact]
    public void HolesThatLieTooFlatAreTurnedToThePlayer() => Rig.Run(() =>
    {
        var level = AllMended(11);
        while (level.Hints.HintPart() is { screw: false } next)
        {
            level.Moves.Install(next).Play();
            level.Still();
        }
        var holes = level.Screwdriver.HolesToFill().ConvertAll(static hole => hole.part);
        Assert.DoesNotContain(holes, level.Marks.Ghosts.HoleEasyToFind);
        level.Refusals.RefuseFit(level.parts.Find(part => part is { screw: false, inDevice: false })!);
        Rig.Seconds(2);
        Assert.Equal("Screws first", level.hud.headline.Words);
        Assert.All(holes, hole => Assert.True(level.Marks.Ghosts.HoleEasyToFind(hole)));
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

    /// <summary>From above, the lighthouse hides the wheel at its door.</summary>
    [Theory]
    [InlineData(-60)]
    [InlineData(-30)]
    public void APartThatIsClickedIsSeenInItsSeat(float tilt) => Rig.Run(475, 844, () =>
    {
        var level = FinaleBench.Open("gachapon", withDesk: true).TornDown();
        level.Mended();
        foreach (string id in (string[])["tower", "coinplate", "gallery"])
            level.Moves.Install(level.byId[id]).Play();
        Rig.Seconds(2);
        var (helm, tilted) = (level.byId["helm"], Maths.AngleAxis(tilt, level.world.cam.Node.Right) * level.View.startQuat);
        level.device.LocalRotation = tilted;
        level.Moves.Fit(helm).Play();
        Assert.True(helm.inDevice && level.Sight.ShownArea(helm) > 500);
        Assert.Equal(tilt > -45, Maths.Angle(tilted, level.device.LocalRotation) < 1);
    });

    /// <summary>The lighthouse tips forward for the last screw of its gallery. What stands on that is seen from the front as well.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AfterItsScrewsTheDeviceStandsAsBeforeUnlessThePlayerHasTurnedIt(bool byHand) => Rig.Run(475, 844, () =>
    {
        var level = MatBench.Open("gachapon", 475, 844).TornDown();
        level.Mended();
        Rig.Seconds(2);
        float tipped = 0;
        while (level.Hints.HintPart() is { inDevice: false } next && next != level.byId["wheel"])
        {
            tipped = Maths.Angle(level.View.startQuat, level.device.LocalRotation);
            if (byHand && tipped > 45)
                level.View.AddTurn(Vector2.UnitX);
            level.Moves.Fit(next).Play();
            Rig.Seconds(2);
        }
        Assert.True(tipped > 45);
        Assert.Equal(byHand, Maths.Angle(level.View.startQuat, level.device.LocalRotation) > 1);
    });

    /// <summary>Between two parts the device turns to the next seat, while the player already reaches for that part.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.4)]
    [InlineData(3)]
    public void APartGoesInThroughTheHoleThatThePlayerSawWhenReachingForIt(double later) => Rig.Run(() =>
    {
        var level = MatBench.Open("brickgame", 475, 844).TornDown();
        level.Mended();
        Rig.Seconds(2);
        level.Moves.Install(level.byId["glass"]).Play();
        var (cross, front) = (level.byId["dpad"], level.device.LocalRotation);
        var hole = level.world.Project(level.SeatCentre(cross));
        Rig.Seconds(later);
        var grip = level.Picking.GrabPoint(cross);
        Drag(grip, hole - grip, steps: 30);
        Rig.Seconds(2);
        Assert.True(cross.inDevice && Maths.Angle(front, level.device.LocalRotation) > 90);
    });

    /// <summary>Seen from below, the hole of the lamp's last screw looks at the player from behind the shade.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheLastHoleIsShownWhereverItHides(bool asks) => Rig.Run(() =>
    {
        var level = MatBench.Open("oldlamp", 475, 844).TornDown();
        level.Mended();
        var (last, foot) = (level.byId["s0"], level.byId["s1"]);
        while (level.parts.Find(part => part != last && part != foot && level.Order.CanInstall(part)) is { } next)
            level.Moves.Install(next).Play();
        var fromBelow = Maths.AngleAxis(-60, Vector3.Right) * Maths.AngleAxis(-40, Vector3.Up) * level.View.startQuat;
        level.device.LocalRotation = fromBelow;
        level.Moves.Install(foot).Play();
        Assert.True(level.Marks.Ghosts.HoleFaces(last) && !level.Marks.Ghosts.HoleInView(last));
        if (asks)
        {
            Rig.Seconds(2);
            level.device.LocalRotation = fromBelow;
            Drag(level.At("s0"), Vector2.Zero);
        }
        Rig.Seconds(2);
        Assert.True(level.Marks.Ghosts.HoleInView(last));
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
