using static GameTests.MouseTests;

namespace GameTests;

/// <summary>A mouse puts a device together again, most often the third job's lamp, with its lessons and in the window as it opens.</summary>
public class RebuildHandTests
{
    static BenchWorld World => BenchGame.Instance!.World;

    static void Run(Action<Level> test) => Run(2, test);

    static void Run(int job, Action<Level> test) => Rig.Run(new NoWindow(1280, 800), () =>
    {
        var level = Pupil.Launch(job, mouse: true);
        Rig.Seconds(3);
        Input.ReportWheel(1);
        Rig.Seconds(1);
        level.TornDown().Mended();
        test(level);
    });

    /// <summary>
    /// Where the part belongs is looked for as soon as the one before it is in, then the hand pauses. The lines name another order, so the lamp turns to
    /// other places, too.
    /// </summary>
    [Theory]
    [InlineData(0.3)]
    [InlineData(2)]
    [InlineData(5)]
    public void APartGoesInWhereItsPlaceWasSeen(double pause) => Run(level =>
    {
        var missed = new List<Part>();
        foreach (string id in (string[])["weight", "felt", "post", "arm", "head", "wing", "t0", "shade", "ring", "cord", "bulb"])
        {
            Rig.Seconds(0.3);
            var (part, seen) = (level.byId[id], Joint(level, level.byId[id]));
            Rig.Seconds(pause);
            Carry(level, part, seen);
            if (Goes(part))
                continue;
            missed.Add(part);
            level.Moves.Install(part).Play();
        }
        Assert.Equal("", missed.Ids());
    });

    /// <summary>The player has turned the lamp, and lets the upper arm go on its foot.</summary>
    [Fact]
    public void APartThatMissesItsPlaceIsToldOfThat() => Run(level =>
    {
        foreach (string id in (string[])["weight", "felt", "post"])
            level.Moves.Install(level.byId[id]).Play();
        Rig.Seconds(2);
        Drag(new Vector2(300, 400), new Vector2(30, 0), button: MouseButton.Right);
        Rig.Seconds(1);
        var (arm, seat) = (level.byId["arm"], World.Project(level.SeatCentre(level.byId["arm"])));
        Carry(level, arm, OnLamp(level).MaxBy(at => Vector2.Distance(at, seat)));
        Rig.Seconds(0.5);
        Assert.Equal((false, "Its place lights up", true), (arm.inDevice, level.hud.headline.Words, level.Hints.Ghosts.Shows(arm)));
    });

    /// <summary>The shade lies over the lamp's arm, beside which its middle is.</summary>
    [Fact]
    public void ALargePartLetGoOnTheLampTooEarlyIsToldWhatGoesFirst() => Run(level =>
    {
        foreach (string id in (string[])["weight", "felt", "post", "arm"])
            level.Moves.Install(level.byId[id]).Play();
        Rig.Seconds(2);
        var (shade, beside) = (level.byId["shade"], Joint(level, level.byId["shade"]) - new Vector2(40, 0));
        Assert.Null(level.Picking.DeviceHit(beside.X, beside.Y));
        Carry(level, shade, beside);
        Rig.Seconds(1.2);
        Assert.Equal((false, "Lamp holder first", true), (shade.inDevice, level.hud.headline.Words, level.byId["head"].Glows()));
    });

    /// <summary>The telephone's base still lies on the mat, and whoever lets its board go there wants it in.</summary>
    [Fact]
    public void APartLetGoOnWhatGoesFirstIsShownThat() => Run(1, level =>
    {
        var (board, first) = (level.byId["board"], level.byId["base"]);
        level.Moves.Remove(first).Play();
        Rig.Seconds(2);
        Carry(level, board, World.Project(Level.WorldBounds(first).Centre));
        Rig.Seconds(1.2);
        Assert.Equal((false, first, true), (board.inDevice, level.Hints.idleHinted, first.Glows()));
        Assert.Equal("Base first", level.hud.headline.Words);
    });

    /// <summary>From its underside the telephone shows four empty holes, and the handset's place is on top.</summary>
    [Fact]
    public void WhatIsAskedForNextIsInView() => Run(1, level =>
    {
        foreach (var part in level.Order.RemovalOrder().AsEnumerable().Reverse().Where(static part => !part.screw && part.Id != "handset"))
            level.Moves.Install(part).Play();
        Rig.Seconds(2);
        foreach (bool below in (bool[])[false, true])
        {
            var side = level.Marks.Ghosts.ghosts.Keys.First(level.Order.CanInstall).outDir;
            level.View.TurnOutToCam(below ? side : -side, 0.3f, 0.95f).Play();
            Rig.Seconds(0.5);
            Assert.Equal((below, false), (level.Hints.PartToName()!.screw, level.Hints.HintPart()!.screw));
        }
    });

    /// <summary>
    /// The dinosaur looks finished, and one screw is left, for its far side. The player turns it a little this way and that, and never rests for long.
    /// </summary>
    [Fact]
    public void WhoLooksAboutInVainIsShownWhatComesNext() => Run(16, level =>
    {
        var last = level.byId["hipR"];
        foreach (var part in level.Order.RemovalOrder().AsEnumerable().Reverse().Where(part => !part.inDevice && part != last))
            level.Moves.Install(part).Play();
        level.View.TurnOutToCam(-last.outDir, 0.3f, 0.95f).Play();
        Rig.Seconds(1);
        for (int second = 0; second < 42; second += 2)
        {
            Assert.Null(level.Hints.idleHinted);
            Drag(new Vector2(1000, 250), new Vector2(second % 4 == 0 ? 60 : -60, 0));
            Rig.Seconds(2);
        }
        Rig.Until(() => level.Hints.idleHinted != null, seconds: 4);
        Assert.Equal(last, level.Hints.idleHinted);
        Rig.Seconds(2);
        Assert.True(Pointer.Pointing && Pointer.Gesture is "turn" or Pointer.RightTurn, Pointer.Gesture);
    });

    /// <summary>The lesson on zooming is up.</summary>
    [Fact]
    public void AsManyNotchesOutAsInLeaveTheLampAsItWas() => Rig.Run(new NoWindow(1280, 800), () =>
    {
        var level = Pupil.Launch(2, mouse: true);
        Rig.Until(() => Pointer.PinchAt != null, seconds: 20);
        float before = level.View.zoom;
        for (int notch = 0; notch < 6; notch++)
        {
            Input.ReportWheel(notch < 3 ? 1 : -1);
            Rig.Seconds(notch == 2 ? 1.5 : 0.1);
        }
        Assert.Equal(before, level.View.zoom, 0.02f);
        Assert.False(level.hud.TutLineOn);
    });

    static bool Goes(Part part)
    {
        for (int tenth = 0; tenth < 25 && part is not { inDevice: true, busy: false }; tenth++)
            Rig.Seconds(0.1);
        return part.inDevice;
    }

    /// <summary>Most aim at the end by which it is put in: the place of the device that lies nearest to its seat.</summary>
    static Vector2 Joint(Level level, Part part)
    {
        var seat = World.Project(level.SeatCentre(part));
        return OnLamp(level).MinBy(at => Vector2.Distance(at, seat));
    }

    static IEnumerable<Vector2> OnLamp(Level level) =>
        (from x in Enumerable.Range(0, 128) from y in Enumerable.Range(0, 84) select 10 * new Vector2(x, y))
            .Where(at => level.Picking.DeviceHit(at.X, at.Y) != null);

    /// <summary>As quickly as a hand does: half a second there, and as much back.</summary>
    static void Carry(Level level, Part part, Vector2 to)
    {
        Sweep(level.Picking.GrabPoint(part));
        Button(pressed: true);
        Rig.Seconds(0.1);
        Sweep(to);
        Rig.Seconds(0.1);
        Button(pressed: false);
    }

    static void Sweep(Vector2 to)
    {
        var from = World.ToStage(Input.MousePosition);
        for (int step = 1; step <= 25; step++)
            Move(Vector2.Lerp(from, to, step / 25f));
    }
}
