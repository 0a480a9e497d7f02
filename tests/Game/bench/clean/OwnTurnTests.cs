/*
 * Drives the lid on the bench with a simulated mouse to check how the bench's own turning gives
 * way to the hand. Both theories start from OpenHalfClean, wait until Turning.TurnsTo holds a
 * goal, and only then press, so that the press falls into a turn that is under way. Afterwards
 * they compare the bench's rotation with the one they noted before.
 */
using static GameTests.StrokeTests;

namespace GameTests;

/// <summary>A part turns by itself to where dirt is left, but never against the hand that turns it.</summary>
public class OwnTurnTests
{
    /// <summary>The side in view is clean, the other isn't, and the hand rests.</summary>
    static Level OpenHalfClean()
    {
        // The rows run from -1 to 0.9 and then start over, so the loop ends only when NothingHere
        // holds. Letting go comes before the frame, which gives the level one update with the hand
        // at rest.
        var level = Open("brush");
        var hand = level.TakeTool();
        for (int row = 0; !level.Cleaning.Turning.NothingHere; row++)
            hand.Sweep(level.OnPart(row % 2 == 0 ? -1.2f : 1.2f, row % 20 / 10f - 1), 12);
        hand.LetGo();
        Rig.Frames();
        return level;
    }

    static float DirtInView(Level level) => level.Cleaning.BenchDirt!.ShownToward(level.Cleaning.Turning.ToCamPart(level.RepairBench.benchPart!));

    /// <summary>Both buttons turn, and a hand that is quick is done between two pictures.</summary>
    [Theory]
    [InlineData(MouseButton.Left, false)]
    [InlineData(MouseButton.Left, true)]
    [InlineData(MouseButton.Right, false)]
    [InlineData(MouseButton.Right, true)]
    public void WhatTheHandTurnsStaysAsTheHandLeavesIt(MouseButton button, bool quick) => Rig.Run(() =>
    {
        // At 0.6 degrees a unit, 60 units make 36 degrees. The check below takes 18 to 56, which
        // leaves room for what the part had already turned by itself.
        const float Way = 60, DegreesAUnit = 0.6f;
        var (level, hand) = (OpenHalfClean(), new Fingertip(mouse: true));
        var bench = level.RepairBench.Bench();
        Rig.Until(() => level.Cleaning.Turning.TurnsTo != null);
        Rig.Seconds(0.2);
        var (seen, from) = (bench.Rotation, level.world.ToScreen(new Vector2(40, 300)));
        hand.Press(from, button).MoveNext();
        Rig.Frames();
        hand.MoveTo(from + level.world.ToScreen(new Vector2(Way, 0)) - level.world.ToScreen(Vector2.Zero));
        if (!quick)
            Rig.Frames();
        hand.LetGo(button);
        Rig.Seconds(3.5);
        Assert.InRange(Maths.Angle(seen, bench.Rotation), 0.5f * Way * DegreesAUnit, Way * DegreesAUnit + 20);

        Rig.Seconds(4);
        Assert.True(DirtInView(level) > 0.2f);
    });

    [Theory]
    [InlineData(0)]
    [InlineData(6)]
    public void ATurnToTheDirtOutlastsAClickAndARub(int strokes) => Rig.Run(() =>
    {
        var (level, hand) = (OpenHalfClean(), new Fingertip(mouse: true));
        Rig.Until(() => level.Cleaning.Turning.TurnsTo != null);
        // Noted before the press, since the final rotation is held against this first goal.
        var goal = level.Cleaning.Turning.TurnsTo!.Value;
        Rig.Seconds(0.15);
        var at = level.OnPart(0, 0);
        hand.Press(level.world.ToScreen(at)).MoveNext();
        Rig.Frames(3);
        for (int stroke = 0; stroke < strokes; stroke++)
            hand.Sweep(at + new Vector2(stroke % 2 == 0 ? 90 : 0, 0), 8);
        hand.LetGo();
        Rig.Seconds(1);
        Assert.InRange(Maths.Angle(goal, level.RepairBench.Bench().Rotation), 0, 1);
    });
}
