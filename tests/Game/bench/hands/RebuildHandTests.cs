using static GameTests.MouseTests;

namespace GameTests;

/// <summary>A mouse puts the third job's lamp together again, with its lessons and in the window as it opens.</summary>
public class RebuildHandTests
{
    static BenchWorld World => BenchGame.Instance!.World;

    static void Run(Action<Level> test) => Rig.Run(new NoWindow(1280, 800), () =>
    {
        var level = Pupil.Launch(2, mouse: true);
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
        return (from x in Enumerable.Range(0, 128) from y in Enumerable.Range(0, 84) select 10 * new Vector2(x, y))
            .Where(at => level.Picking.DeviceHit(at.X, at.Y) != null).MinBy(at => Vector2.Distance(at, seat));
    }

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
