/*
 * Plays a pointer against a running level and checks whether a press brings the tool into the hand
 * or turns the thing instead. Most checks go through Rub, which makes one stroke and returns both
 * outcomes, so a test can demand the tool with no turn, or no tool with a clear turn. Each test
 * opens its own level inside Rig.Run, and game time passes only through the Rig calls between
 * pointer actions. Steps within a test build on each other: dirt or paint left by one stroke
 * decides what the next should do.
 */
using Testing;

namespace GameTests;

/// <summary>With a mouse the tool comes to the hand that presses on what needs it.</summary>
public class ToolComesTests
{
    static Level Clean(int job = 2)
    {
        var level = TestBench.Open(job, plan: "exact: true, tasks: [{part: 'lid', tool: 'brush', faces: ['+y', '-y']}]").TornDown();
        level.Fetch();
        return level;
    }

    /// <summary>Presses, slides on, and answers whether the tool was in the hand and how far the thing turned.</summary>
    static (bool held, float turned) Rub(Level level, Node thing, Vector2 from, Vector2 way, bool mouse = true)
    {
        // The rotation is kept before the press, so a turn begun by the press itself counts too.
        var (hand, before) = (new Fingertip(mouse), thing.Rotation);
        hand.Press(level.world.ToScreen(from)).MoveNext();
        Rig.Frames();
        for (int step = 1; step <= 10; step++)
        {
            // Ten equal steps with frames between make this a slide, not a jump: a way of 80 moves
            // 8 at a time.
            hand.MoveTo(level.world.ToScreen(from + way * step / 10));
            Rig.Frames();
        }
        // Read while the hand still presses; the angle waits 0.3 seconds past the release, to
        // include turning that runs on.
        bool held = level.Hands.toolHeld;
        hand.LetGo();
        Rig.Seconds(0.3);
        return (held, Maths.Angle(before, thing.Rotation));
    }

    [Fact]
    public void AsLongAsTheSideIsDirtyItRubsWhereverTheStrokeBeginsOnThePart() => Rig.Run(() =>
    {
        var level = Clean();
        var (bench, across) = (level.RepairBench.Bench(), new Vector2(80, 0));
        float before = level.Cleaning.BenchDirt!.Amount();
        Assert.Equal((true, 0), Rub(level, bench, level.OnPart(-0.3f, 0), across));
        Assert.True(level.Cleaning.BenchDirt.Amount() < before);

        var hand = level.TakeTool();
        // Cleans only one region: x runs between -0.4 and -0.1, while y climbs from -0.2 to 0.16
        // in steps of 0.04, three times over. The place at x 0.4 stays dirty.
        for (int row = 0; row < 30; row++)
            hand.Sweep(level.OnPart(row % 2 == 0 ? -0.4f : -0.1f, row % 10 / 25f - 0.2f), 12);
        hand.LetGo();
        Rig.Seconds(2);
        Assert.True(level.Cleaning.On);
        var (done, dirty) = (level.OnPart(-0.2f, 0), level.OnPart(0.4f, 0));
        Assert.Equal((false, true), (level.Cleaning.AwaitsTool(done), level.Cleaning.AwaitsTool(dirty)));
        Assert.Equal((true, 0), Rub(level, bench, done, 0.8f * (dirty - done)));
        // This stroke leads away from the dirty place and still has to rub, so the side's state
        // decides, not the spot under the hand.
        Assert.Equal((true, 0), Rub(level, bench, done, 0.2f * (done - dirty)));
        Assert.True(Rub(level, bench, level.OnPart(0, 0.8f), across) is (false, > 10));
    });

    /// <summary>The first stroke of such a hand often begins beside the part, where it would turn it.</summary>
    [Theory]
    [InlineData(0.2f, true)]
    [InlineData(1.5f, false)]
    public void WhoGoesToAndFroQuicklyRubs(float secondsEachWay, bool rubs) => Rig.Run(() =>
    {
        var level = Clean();
        var (bench, hand) = (level.RepairBench.Bench(), new Fingertip(mouse: true));
        var (before, edge) = (bench.Rotation, level.OnPart(-1, 0));
        var beside = edge + 50 * Vector2.Normalize(edge - level.OnPart(0, 0));
        hand.Press(level.world.ToScreen(beside)).MoveNext();
        Rig.Frames();
        int frames = (int)(60 * secondsEachWay);
        // Five crossings, ending at the middle: 0.2 seconds gives 12 frames each, 1.5 gives 90.
        for (int frame = 0; frame <= 5 * frames; frame++)
        {
            float way = (float)frame / frames;
            // Folds the count of crossings into a to and fro between 0 and 1: 0.5 gives 0.5, 1
            // gives 1, 1.5 gives 0.5 and 2 gives 0.
            hand.MoveTo(level.world.ToScreen(Vector2.Lerp(beside, level.OnPart(0, 0), MathF.Abs(way - 2 * MathF.Round(way / 2)))));
            Rig.Frames();
        }
        Assert.Equal(rubs, level.Hands.toolHeld);
        Rig.Seconds(0.3);
        // The quick hand must leave the part within 1 of its first rotation, although it stops far
        // from where it pressed.
        Assert.Equal(rubs, Maths.Angle(before, bench.Rotation) < 1);
    });

    [Fact]
    public void AFingerTurnsThePartWhereverItLands() => Rig.Run(() =>
    {
        var level = Clean();
        Assert.True(Rub(level, level.RepairBench.Bench(), level.OnPart(-0.3f, 0), new Vector2(80, 0), mouse: false) is (false, > 10));
    });

    /// <summary>Where the hand rests the tool comes too, as a jet works by that; two clicks turn the part over.</summary>
    [Fact]
    public void APressThatRestsBringsItAndTwoClicksDoNot() => Rig.Run(() =>
    {
        var level = Clean();
        var (hand, at) = (new Fingertip(mouse: true), level.world.ToScreen(level.OnPart(0.1f, 0.1f)));
        hand.Press(at).MoveNext();
        Rig.Seconds(0.4);
        Assert.True(level.Hands.toolHeld);
        hand.LetGo();
        // Gives the tool time to leave the hand, since the clicks below must find it empty.
        Rig.Seconds(3);

        var (bench, before) = (level.RepairBench.Bench(), level.RepairBench.Bench().Rotation);
        for (int click = 0; click < 2; click++)
        {
            hand.Press(at).MoveNext();
            Rig.Frames();
            Assert.False(level.Hands.toolHeld);
            hand.LetGo();
            Rig.Frames();
        }
        Rig.Seconds(1);
        Assert.InRange(Maths.Angle(before, bench.Rotation), 150, 180);
    });

    [Fact]
    public void ThePaintBrushComesToWhatLacksItsColour() => Rig.Run(() =>
    {
        var level = StyledBox.Open();
        var (coat, middle) = (level.Styling.stylePart!.style.coat!, level.At("lid"));
        level.Styling.PickColor(1);
        Rig.Seconds(0.5);
        Assert.Equal((true, 0), Rub(level, level.device, middle, new Vector2(60, 0)));
        // Some paint must be on, but not all, or the next stroke would have nothing left to
        // colour.
        Assert.InRange(coat.Coverage(), 0.01f, 0.9f);
        // Within the brush's breadth of a bare place, the next stroke begins on the last one.
        Assert.Equal((true, 0), Rub(level, level.device, middle, new Vector2(-60, 0)));
        level.Brush(StyledBox.Blue, -0.6f, -0.3f, 0, 0.3f);
        Rig.Seconds(2);
        Assert.True(Rub(level, level.device, middle, new Vector2(60, 0)) is (false, > 10));

        // Another colour makes the same painted place lack its colour again, so the stroke that
        // just turned the thing now paints.
        level.Styling.PickColor(2);
        Assert.Equal((true, 0), Rub(level, level.device, middle, new Vector2(60, 0)));
    });
}
