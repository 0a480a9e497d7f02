/*
 * Drops, glides and stacks parts on the mat and judges their way down by what can be measured from
 * outside: the height of the lowest vertex, the sounds heard and the place on screen. Three tests
 * go through Watch, which starts a fall, steps frames until its task ends and hands back a log of
 * heights in which zero means touching the spot. The others start the move themselves and compare
 * projected points, lifts above the desk or offsets from the dish. In all of them the pose from
 * DeskXf, or the spot behind it, is the yardstick.
 */
namespace GameTests;

public class FallTests
{
    /// <summary>Lets the part fall to its spot from that height; gives the height of its lowest vertex in each frame, and the sounds.</summary>
    static (List<float> lowest, List<string> sounds) Watch(Level level, Part part, float height, float tumble = 0)
    {
        var (lowest, sounds) = (new List<float>(), new List<string>());
        var rest = level.Mat.DeskXf(part);
        // One unit to the side as well, so the fall has to bring the part sideways onto its spot,
        // not just down.
        part.obj.Position = rest.pos + new Vector3(1, height, 0);
        GameAudio.Heard += sounds.Add;
        var fall = level.Mat.Fall(part, rest, 0, tumble, null);
        while (!fall.IsCompleted)
        {
            Rig.Frames();
            lowest.Add(MatAudit.Points(part.obj).Min(point => point.Y) - part.spot!.baseY - part.spot.y);
        }
        // The same list and method make an equal delegate, so this takes off the handler added
        // above. Left on, it would go on filling the list during later falls.
        GameAudio.Heard -= sounds.Add;
        Near.Equal(rest.pos, part.obj.Position);
        Assert.Equal(0, Maths.Angle(rest.quat, part.obj.Rotation));
        return (lowest, sounds);
    }

    [Theory]
    [InlineData("a", "thud", 1)]
    [InlineData("s1", "SFX_Dropping_Screws", 3)]
    public void AFallKnocksAndHopsButNeverDipsIntoTheDesk(string id, string sound, int knocks) => Rig.Run(() =>
    {
        var level = Slabs.Open();
        var (lowest, sounds) = Watch(level, level.Put(id, level.Mat.FindSpot), height: 8, tumble: 3);
        Assert.Equal(Enumerable.Repeat(sound, knocks), sounds);
        // Holds both ways: a minimum under -0.001 means that the part dipped into the desk, one
        // over 0.001 that it never touched down.
        Assert.InRange(lowest.Min(), -1e-3f, 1e-3f);
        // Drops the descent up to the first frame within 0.1 of the spot. A later frame that is
        // higher than the one before it by more than 0.005 is a hop: 0.00 then 0.03 counts, 0.030
        // then 0.032 doesn't.
        var landed = lowest.SkipWhile(y => y > 0.1f).ToList();
        Assert.True(landed.Zip(landed.Skip(1)).Any(pair => pair.Second > pair.First + 0.005f), "it should hop");
    });

    [Theory]
    [InlineData("a")]
    [InlineData("s1")]
    public void APartBelowItsSpotRisesToItInTheShortestTime(string id) => Rig.Run(() =>
    {
        var level = Slabs.Open();
        var (lowest, _) = Watch(level, level.Put(id, level.Mat.FindSpot), height: -0.3f);
        // At 60 frames a second this leaves 35 or 36 frames; 34 would give 0.567.
        Assert.InRange(lowest.Count / 60f, 0.57f, 0.6f);
        Assert.Equal(lowest.Take(8).Order(), lowest.Take(8));
        Assert.True(lowest[0] > -0.3f);
    });

    [Fact]
    public void APartThatIsLetGoSetsOffSoftly() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        var part = level.Put("a", level.Mat.FindSpot);
        var rest = level.Mat.DeskXf(part);
        part.obj.Position = rest.pos + new Vector3(4, 8, 0);
        // Taken before the fall starts. Two frames later the part must have moved on screen, but
        // by no more than 4, so a jump at the start fails.
        var letGo = level.world.Project(part.obj.Position);
        _ = level.Mat.Fall(part, rest, 0, 0, null);
        Rig.Frames(2);
        Assert.InRange(Vector2.Distance(letGo, level.world.Project(part.obj.Position)), 0.01f, 4);
    });

    /// <summary>High above the mat, a part shows far beside its place. It mustn't leap there on its way down.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APartComesDownUnderTheHandThatLetsItGo(bool glides) => Rig.Run(new NoWindow(1280, 800), () =>
    {
        var level = Slabs.Open();
        var part = level.Put("a", level.Mat.FindSpot);
        var rest = level.Mat.DeskXf(part);
        var (middle, letGo) = (Level.ShapeCentre(part, rest), Shown(rest));
        // Lifts the part by twice the world's radius along the line of sight: GroundAt finds the
        // point at that height which shows at the same place as the resting part. Whatever
        // distance is measured later comes from the path, not from the start.
        part.obj.Position += level.world.GroundAt(letGo.X, letGo.Y, middle.Y + 2 * level.world.radius) - middle;
        var move = glides ? level.Moves.Glide(part, rest) : level.Mat.Fall(part, rest, 0, 0, null);
        float most = 0;
        Rig.Until(() =>
        {
            most = MathF.Max(most, Vector2.Distance(letGo, Shown(Xf.Of(part.obj))));
            return move.IsCompleted;
        });
        Assert.InRange(most, 0, 8);

        Vector2 Shown(Xf pose) => level.world.Project(Level.ShapeCentre(part, pose));
    });

    [Fact]
    public void GlassNeitherHopsNorRocks() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        var part = level.Put("a", 2, 6);
        part.renderers[0].Material!.Colour = Colour.White.WithAlpha(0.3f);
        var (lowest, _) = Watch(level, part, height: 8);
        Assert.Equal(lowest.OrderDescending(), lowest);
    });

    [Fact]
    public void PartsRestOnEachOtherAndFallWhenTheirSupportGoes() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        var (a, b, c) = (level.Put("a", 2, 6), level.Put("b", 2.3f, 6), level.Put("c", 2, 6.2f));
        // The height from one layer to the next. The three spots overlap, so b should lie one
        // storey up and c two.
        float storey = a.spot!.h + level.Mat.StackGap;
        ExpectLifts(0, storey, 2 * storey);

        // A busy part still carries the others; one in the hand doesn't.
        a.Take();
        level.Mat.Settle();
        Assert.False(b.busy);
        a.Free();
        level.Carrying.StartDrag(a, 0, 0);
        // With a in the hand, b comes down to the desk and c to one storey. Null leaves a
        // unchecked.
        ExpectLifts(null, 0, storey);

        void ExpectLifts(params float?[] lifts)
        {
            level.Mat.Settle();
            Rig.Until(() => !b.busy && !c.busy);
            foreach (var (part, lift) in new[] { a, b, c }.Zip(lifts).Where(rest => rest.Second != null))
                Assert.Equal(BenchWorld.DeskTop + lift!.Value, MatAudit.Points(part.obj).Min(point => point.Y), 1e-3f);
        }
    });

    [Fact]
    public void ScrewsGoAlongWithTheDishEvenInTheAir() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        level.Put("s1", level.Mat.FindSpot);
        var drop = level.Mat.Drop(level.Lift("s2"));
        Rig.Frames(5);
        var before = level.Mat.deskOrder.ConvertAll(screw => level.Mat.DeskXf(screw).pos - level.world.ScrewBoxCentre);
        Screen.Resize(800, 844);
        drop.Play();
        // Compares directions from the dish's centre, not distances, so the dish may change its
        // size on screen. Zip relies on deskOrder keeping its order through the resize.
        foreach (var (screw, offset) in level.Mat.deskOrder.Zip(before))
            Near.Equal(offset.XZ.Normalised, (screw.obj.Position - level.world.ScrewBoxCentre).XZ.Normalised, tolerance: 0.1f);
        Slabs.ExpectTidy();
        Rig.ExpectLog("2 screws follow");
    });

    /// <summary>The dish's floor isn't quite as high in both windows.</summary>
    [Fact]
    public void AScrewKeepsOffTheOnesThatWereInTheDishBeforeTheWindowChanged() => Rig.Run(1280, 800, () =>
    {
        var level = Slabs.Open();
        var first = level.Put("s1", level.Mat.FindSpot);
        Screen.Resize(1366, 768);
        Rig.Seconds(1);
        // The second screw is tried on the first one's spot, with the floor height of the new
        // window. A depth of zero would mean that the first was overlooked.
        Assert.NotEqual(0, level.Mat.StackAt(level.Lift("s2"), first.spot!, level.world.screwFloor).depth);
    });
}
