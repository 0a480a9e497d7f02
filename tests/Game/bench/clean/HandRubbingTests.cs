/*
 * Plays a person who cleans by eye, to measure how many strokes a part takes and what stray
 * strokes do. Each test brings a part to the bench and waits until its tool can be taken. Then
 * Dirtiest looks for the largest patch in sight, Rub goes over it, and after a pause the part is
 * looked at again. Where nothing in sight looks dirty, a test either has the part turned or stops
 * there. Both helpers work on the part that is on the bench at that moment, so they can't be
 * called once it has left.
 */
namespace GameTests;

/// <summary>A hand that rubs to and fro across the part where that looks dirtiest, looks, and rubs again.</summary>
public class HandRubbingTests
{
    /// <summary>
    /// A stroke is 4 sweeps of 24 frames, 96 frames in all. A look samples 40 by 40 points of the
    /// outline.
    /// </summary>
    const int Sweeps = 4, SweepFrames = 24, Grid = 40;
    /// <summary>
    /// Once the rest glows, the eye finds fainter dirt: 0.05 is overlooked before, but seen then.
    /// </summary>
    const float LooksDirty = 0.12f, Glows = 0.04f;

    /// <summary>Neither a wipe nor a chore.</summary>
    [Theory]
    [InlineData(1, "shell", 6, 12)]
    [InlineData(1, "wheel", 3, 8)]
    [InlineData(1, "base", 3, 8)]
    [InlineData(2, "stand", 3, 8)]
    [InlineData(2, "shade", 5, 12)]
    [InlineData(7, "shell", 6, 18)]
    [InlineData(16, "tail", 3, 8)]
    [InlineData(16, "head", 5, 12)]
    public void APartTakesSeveralStrokes(int job, string id, int least, int most) => Rig.Run(new NoWindow(1280, 800) { Unseen = true }, () =>
    {
        var level = CleanBench.Open(job);
        var part = level.byId[id];
        // The last one is still the device.
        _ = part.inDevice ? level.Moves.Remove(part) : level.RepairBench.ToBench(part);
        Rig.Until(() => level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        Rig.Seconds(0.5);
        var hand = new Fingertip(mouse: true);
        int strokes = 0;
        // Turning the part uses up a look but is no stroke. The limit, 24 looks where 12 strokes
        // are allowed, ends the loop if the part never gets clean, and the check after it then
        // fails.
        for (int looks = 0; looks < 2 * most && level.Cleaning.On; looks++)
        {
            if (Dirtiest(level) is { } at)
            {
                Rub(level, hand, at);
                strokes++;
            }
            else
            {
                level.Cleaning.Turning.AutoTurnDirty();
            }
            // Gives a turn, or the end of the cleaning, time to happen before the next look.
            Rig.Seconds(0.7);
        }
        Assert.False(level.Cleaning.On);
        Assert.InRange(strokes, least, most);
    });

    [Fact]
    public void WhoRubsAShellFromAboveFindsItsSideStillDirty() => Rig.Run(new NoWindow(1280, 800) { Unseen = true }, () =>
    {
        const int Side = 2;
        var level = CleanBench.Open(1);
        _ = level.RepairBench.ToBench(level.byId["shell"]);
        Rig.Until(() => level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        Rig.Seconds(0.5);
        var (hand, layer) = (new Fingertip(mouse: true), level.Cleaning.BenchDirt!);
        // Never turns the part, so only what shows from above is rubbed, until that looks clean or
        // 12 strokes are done.
        for (int strokes = 0; strokes < 12 && Dirtiest(level) is { } at; strokes++)
        {
            Rub(level, hand, at);
            Rig.Seconds(0.7);
        }
        Assert.True(level.Cleaning.On);
        // At least 0.4 of this side's dirt must be left, though the view from above may look
        // clean.
        Assert.InRange(layer.SidesLeft().Single(one => one.side == Side).left, 0.4f, 1);
    });

    /// <summary>The hand hasn't noticed yet that the part is clean, gone, or back in its place. It does so after a few strokes.</summary>
    [Theory]
    [InlineData(0.1, 60)]
    [InlineData(0.3, 60)]
    [InlineData(0.5, 60)]
    [InlineData(0.3, 6)]
    public void AHandThatRubsOnAfterThePartIsCleanTurnsNothing(double pause, int rate) => Rig.Run(new NoWindow(1280, 800) { Unseen = true }, () =>
    {
        var level = CleanBench.Open(2);
        var stood = level.device.LocalRotation;
        _ = level.RepairBench.ToBench(level.byId["shade"]);
        Rig.Until(() => level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        Rig.Seconds(0.5);
        // Measured once, while the part is surely on the bench. The late strokes below reuse it,
        // when there may be no bench part to measure.
        var (hand, outline) = (new Fingertip(mouse: true), Outline(level));
        // Stops the moment the verdict is full, which may be before the part leaves, so that the
        // next strokes fall into that time.
        while (!level.Cleaning.Verdict.IsFull && level.Cleaning.On)
        {
            if (Dirtiest(level) is { } at)
                Rub(level, hand, at);
            else
                level.Cleaning.Turning.AutoTurnDirty();
            Rig.Seconds(0.1);
        }
        // Set only now, so that the cleaning ran at the usual step. At a rate of 6 each frame
        // lasts a sixth of a second.
        Clock.FixedStep = 1f / rate;
        var (part, faced) = (level.RepairBench.benchPart, level.RepairBench.Bench().Rotation);
        for (int stroke = 0; stroke < 3; stroke++)
        {
            // The three strokes start at 0.2, 0.3 and 0.4 of the height and go from 0.3 to 0.8 of
            // the width.
            hand.Press(level.world.ToScreen(outline.Min + outline.Size * new Vector2(0.3f, 0.2f + 0.1f * stroke))).MoveNext();
            Rig.Frames();
            // A rate of 60 gives 12 frames. A rate of 6 would give one, so at least 2 are made to
            // keep it a movement.
            hand.Sweep(outline.Centre + new Vector2(0.3f * outline.Width, 0), Math.Max(2, rate / 5));
            // The rotation counts only while the same part lies idle on the bench. One that is on
            // its way or gone turns for reasons of its own, and passes as 0.
            Assert.InRange(part is { busy: false } && part == level.RepairBench.benchPart ? Maths.Angle(faced, level.RepairBench.Bench().Rotation) : 0, 0, 1);
            hand.LetGo();
            Rig.Seconds(pause);
        }
        Rig.Until(() => level.RepairBench.benchPart == null);
        // With the bench empty, the strokes could have turned the device instead; it must stand as
        // it did at the start.
        Assert.InRange(Maths.Angle(stood, level.device.LocalRotation), 0, 1);
    });

    /// <summary>Between the telephone's bells, where neither is near.</summary>
    [Fact]
    public void AStrokeThatBeginsInAGapOfThePartCleansIt() => Rig.Run(new NoWindow(1280, 800) { Unseen = true }, () =>
    {
        var level = CleanBench.Open(1);
        var part = level.Fetch("bells");
        var (outline, stood, dirt) = (Outline(level), level.RepairBench.Bench().Rotation, level.Cleaning.BenchDirt!.Amount());
        // Goes through the grid row by row and keeps points of the lower half, within 0.15 of the
        // width from the middle, where nothing is picked. The first of them with the part no
        // nearer than 30 is taken; if there is none, First throws and the test fails.
        var gap = Enumerable.Range(0, Grid * Grid).Select(i => outline.Min + outline.Size * new Vector2(i % Grid, i / Grid) / Grid)
            .Where(at => MathF.Abs(at.X - outline.Centre.X) < 0.15f * outline.Width && at.Y > outline.Centre.Y && level.Picking.PickPart(at) == null)
            .First(at => !level.Picking.IsNear(near => near == part, at, 30));
        MouseTests.Drag(gap, new Vector2(0.4f * outline.Width, -0.1f * outline.Height));
        // At least a twentieth of the dirt must go, and the bench must hardly turn: the drag has
        // to count as rubbing, not as turning the part.
        Assert.InRange(level.Cleaning.BenchDirt!.Amount(), 0, 0.95f * dirt);
        Assert.InRange(Maths.Angle(stood, level.RepairBench.Bench().Rotation), 0, 1);
    });

    /// <summary>
    /// The stage rectangle around the part's bounds, gaps included. It changes as the part turns,
    /// so Rub and Dirtiest measure it anew.
    /// </summary>
    static Rect Outline(Level level) => level.StageRectOf(Level.WorldBounds(level.RepairBench.benchPart!));

    /// <summary>
    /// Sweeps right, left, right, left, to 0.4 of the width from the middle. The heights are 30 and
    /// 10 above the spot, then 10 and 30 below, so the spot lies in the middle of the strip.
    /// </summary>
    static void Rub(Level level, Fingertip hand, Vector2 at)
    {
        var outline = Outline(level);
        hand.Press(level.world.ToScreen(at)).MoveNext();
        Rig.Frames();
        for (int sweep = 0; sweep < Sweeps; sweep++)
            hand.Sweep(new Vector2(outline.Centre.X + (sweep % 2 == 0 ? 0.4f : -0.4f) * outline.Width, at.Y - 30 + 20 * sweep), SweepFrames);
        hand.LetGo();
    }

    /// <summary>The middle of the largest patch; none where this side looks clean.</summary>
    static Vector2? Dirtiest(Level level)
    {
        const float Patch = 50;
        var (outline, layer, least) = (Outline(level), level.Cleaning.BenchDirt!, level.Cleaning.Glow.On ? Glows : LooksDirty);
        var dirty = new List<Vector2>();
        for (int i = 0; i < Grid * Grid; i++)
        {
            // The middle of a grid cell: i = 41 is column 1, row 1, at 0.0375 of the width and
            // height.
            var at = outline.Min + outline.Size * new Vector2(i % Grid + 0.5f, i / Grid + 0.5f) / Grid;
            level.world.PickShared(at.X, at.Y, out var hits);
            // Dirt counts only where a wipe could reach it, or the hand would rub for ever at a
            // spot that can't get clean.
            if (Cleaning.FirstOnLayer(hits, layer) is { } hit && Cleaning.CanWipe(layer, hit) && layer.DirtAt(hit.Uv) > least)
                dirty.Add(at);
        }
        // The point with the most dirty points within 50 around it wins, so a lone speck loses to
        // a patch. On a tie it is the first one, nearest the top.
        return dirty.Count == 0 ? null : dirty.MaxBy(one => dirty.Count(other => Vector2.Distance(one, other) < Patch));
    }
}
