using Xunit.Abstractions;

namespace GameTests;

/// <summary>Who brushes calmly over what is in view, edge to edge, and turns the device, has it painted, and hunts for nothing.</summary>
public class CalmPaintingTests(ITestOutputHelper output)
{
    public static TheoryData<int> Jobs() => [.. StyleBench.JobsWithWishes().Where(job => job is 1 or 7 or 16 or 22 or 28 or 34)];

    /// <summary>A calm pass over what is in view, then the device turned to where paint is missing, and so on.</summary>
    [Theory]
    [MemberData(nameof(Jobs))]
    public void AFewTurnsPaintAPart(int job) => Rig.Run(1280, 800, () =>
    {
        var level = StyleBench.Open(job);
        var coat = level.Styling.stylePart!.style.coat!;
        for (int view = 1; view <= 9 && !level.Styling.paintCanDone; view++)
        {
            if (view > 1)
                level.Styling.AutoTurnToDry();
            Rig.Seconds(0.8);
            level.BrushOver();
            Rig.Seconds(1);
            output.WriteLine($"job {job + 1}, view {view}: {coat.Coverage():0.000}, largest gap {coat.BiggestGap():0.000}, next {coat.MostDrySide()}");
        }
        Assert.True(level.Styling.paintCanDone);
    });

    /// <summary>Not on its side, nor from above: upright, and with the flank before the player on which it arrived.</summary>
    [Theory]
    [InlineData(7)]
    [InlineData(16)]
    public void PaintingBeginsWithTheDeviceAsItStoodOnTheCounter(int job) => Rig.Run(1280, 800, () =>
    {
        var level = StyleBench.Open(job);
        var (view, flank) = (level.View, Maths.Mirror(PaintCoat.FaceDir(level.Styling.stylePart!.style.paintFace)));
        var toCamera = level.ToCamera(level.device.Position);
        Assert.InRange(Vector3.Dot(level.device.DirectionToWorld(view.Top), level.world.cam.Node.Up), 0.8f, 1);
        Assert.InRange(Vector3.Dot(level.device.DirectionToWorld(view.Top), toCamera), 0.2f, 0.6f);
        Assert.InRange(Vector3.Dot(level.device.DirectionToWorld(flank), toCamera), 0.8f, 1);
        Assert.True(Vector3.Dot(view.startQuat * flank, toCamera) > 0.2f);
    });

    /// <summary>The telephone's front: round its dial, between its slits, and where its slopes meet. One look may hit a mere pinprick.</summary>
    [Fact]
    public void AStrokeLeavesNoFlecksBehind() => Rig.Run(1280, 800, () =>
    {
        const float Step = 6;
        var level = StyleBench.Open(StyleBench.PaintJob);
        var coat = level.Styling.stylePart!.style.coat!;
        level.BrushOver();
        var flecks = coat.BareInSight(at => level.world.RayAt(at.X, at.Y), level.StageRectOf(level.byId["shell"].renderers[0].Bounds), Step)
            .FindAll(patch => patch.Count is > 1 and <= 10);
        output.WriteLine($"{flecks.Count} flecks of {flecks.Sum(patch => patch.Count)} looks");
        Assert.InRange(flecks.Count, 0, 2);
    });

    /// <summary>Not half of a telephone, a dinosaur's head or a row of keys: the paint creeps no farther than just beside the brush.</summary>
    [Theory]
    [InlineData(1, 1280, 800)]
    [InlineData(16, 1280, 800)]
    [InlineData(34, 1280, 800)]
    [InlineData(28, 475, 844)]
    public void AShortStrokeAddsLittleOnceTheHandHasLetGo(int job, int width, int height) => Rig.Run(width, height, () =>
    {
        var level = StyleBench.Open(job);
        var coat = level.Styling.stylePart!.style.coat!;
        var hand = level.Dip();
        var bare = level.Styling.DryScreenPoints();
        var middle = bare.Aggregate((sum, at) => sum + at) / bare.Count;
        foreach (var from in new[] { bare.MinBy(at => at.Y), bare.MinBy(at => Vector2.Distance(at, middle)) })
        {
            hand.Sweep(from, 6);
            hand.Sweep(from + new Vector2(0, 40), 10);
            float brushed = coat.Coverage();
            hand.Release();
            Rig.Seconds(4);
            output.WriteLine($"job {job + 1}: {brushed:0.000}, and at rest {coat.Coverage():0.000}");
            Assert.InRange(coat.Coverage() - brushed, 0, 0.12f);
            hand = level.Dip();
        }
    });
}
