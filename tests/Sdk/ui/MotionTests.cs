/*
 * Checks animated moves, fades, jumps, shakes and panel slides by starting them and letting the
 * rig run frames or seconds. The tests look at values in mid-flight as well as at the end, since
 * much of what matters is when a motion reads its start, when it gives way and whether its
 * callbacks run. Time windows are kept loose, because a frame seldom falls exactly on a chosen
 * moment.
 */
using Tarvik.UI;

namespace SdkTests;

public class MotionTests
{
    [Fact]
    public void EveryCurveGoesFromNothingToAll() => Rig.Run(() =>
    {
        foreach (var ease in Enum.GetValues<MotionEase>())
        {
            // Curves may leave the range from 0 to 1 on the way, as OutBack does below with
            // 1.0877, but have to meet both ends.
            Assert.Equal(0, ease.Curve()(0), 4);
            Assert.Equal(1, ease.Curve()(1), 4);
        }
        (MotionEase, float, float)[] points =
        [
            (MotionEase.InOutSine, 0.25f, 0.14645f), (MotionEase.OutQuart, 0.5f, 0.9375f), (MotionEase.InOutExpo, 0.25f, 0.015625f),
            (MotionEase.OutBack, 0.5f, 1.0877f), (MotionEase.InOutBack, 0.25f, -0.09968f), (MotionEase.OutBounce, 0.5f, 0.765625f),
            (MotionEase.OutElastic, 0.5f, 1.015625f), (MotionEase.InOutElastic, 0.75f, 0.98803f), (MotionEase.OutCirc, 0.5f, 0.86603f),
        ];
        // Worked by hand, for example OutQuart at 0.5: 1 - 0.5^4 = 0.9375, and OutCirc at 0.5: the
        // root of 1 - 0.25, 0.86603.
        foreach (var (ease, t, expected) in points)
            Assert.Equal(expected, ease.Curve()(t), 4);
    });

    [Fact]
    public void ADelayedMotionStartsFromWhatWasThereAtTheCall() => Rig.Run(() =>
    {
        var group = Canvas.Create("canvas").Node.Add<CanvasGroup>();
        group.Alpha = 0.2f;
        int done = 0;
        var handle = group.SetAlphaTo(1, 0.3f, delay: 1, onComplete: () => done++);
        group.Alpha = 0.7f;
        Rig.Seconds(0.9);
        // During the delay the motion writes nothing, so the value set after the call stands.
        Assert.Equal(0.7f, group.Alpha);
        Rig.Seconds(0.25);
        // About halfway through the 0.3 seconds. From 0.2 to 1 the middle is 0.6; a start from 0.7
        // could not give a value below 0.7.
        Assert.InRange(group.Alpha, 0.5f, 0.7f);
        Rig.Seconds(0.3);
        Assert.Equal((1, 1, false), (group.Alpha, done, handle.IsActive));
        handle.Cancel();

        // With the scale at 0 a motion holds its value and stays active, unless it was told to
        // ignore the scale.
        Clock.Scale = 0;
        var held = group.SetAlphaTo(0, 0.1f);
        Rig.Seconds(0.2);
        Assert.Equal((1, true), (group.Alpha, held.IsActive));
        held.Cancel();
        group.SetAlphaTo(0.5f, 0.1f, ignoreTimeScale: true);
        Rig.Seconds(0.2);
        Assert.Equal(0.5f, group.Alpha);
    });

    [Fact]
    public void AMotionEndsWithItsTargetAndItsWaitersGoOn() => Rig.Run(() =>
    {
        var told = new List<string>();
        var node = new Node("flyer");
        Follow(node.MoveTo(Vector3.UnitX, 1, onComplete: () => told.Add("complete")), "destroyed");
        var cancelled = new Node("other").MoveTo(Vector3.UnitX, 1);
        Follow(cancelled, "cancelled");
        Rig.Frames(3);
        node.DestroyNow();
        cancelled.Cancel();
        Rig.Frames(2);
        // Both waiters go on, the cancelled one first although the node was destroyed before it,
        // and the completion callback stays silent.
        Assert.Equal(["cancelled", "destroyed"], told);

        // Runs at once up to the await, then notes the name when the motion ends, in whichever
        // way.
        async void Follow(TweenHandle handle, string name)
        {
            await handle;
            told.Add(name);
        }
    });

    [Fact]
    public void JumpsHopAndLand() => Rig.Run(() =>
    {
        var node = new Node("frog");
        node.Jump(new Vector3(6, 1, 2), 3, 1.2f, numJumps: 3, avoidGc: true);
        var heights = new List<float>();
        for (int frame = 0; frame < 80; frame++)
        {
            Rig.Frames();
            heights.Add(node.Position.Y);
        }
        Near.Equal(new Vector3(6, 1, 2), node.Position);
        // A peak is higher than the frame before and no lower than the one after, so two equal
        // frames at the top count once. The range stops at 78 to keep i + 1 inside the 80 heights.
        Assert.Equal(3, Enumerable.Range(1, 78).Count(i => heights[i] > heights[i - 1] && heights[i] >= heights[i + 1]));

        var rect = CanvasRect.Create("token", Canvas.Create("canvas").Node);
        rect.JumpAnchored(new Vector2(100, 0), 50, 1, numJumps: 0);
        Rig.Seconds(0.5);
        // Zero jumps act as one: halfway along, the token is at half the distance and at the full
        // height of 50.
        Near.Equal(new Vector2(50, 50), rect.Position, 2);
        Rig.Seconds(0.6);
        Near.Equal(new Vector2(100, 0), rect.Position);
    });

    [Fact]
    public void ShakesEndWhereTheyBegan() => Rig.Run(() =>
    {
        var rect = CanvasRect.Create("card", Canvas.Create("canvas").Node);
        rect.Position = new Vector2(7, 8);
        rect.Node.ShakeRotation(20, 0.5f, direction: ShakeDirection.LeftFirst);
        rect.ShakeAnchoredPosition(30, 0.5f);
        Rig.Frames(5);
        Assert.True(rect.Rotation > 0);
        Assert.NotEqual(new Vector2(7, 8), rect.Position);
        Rig.Seconds(0.6);
        Near.Equal(new Vector3(7, 8, 0), new Vector3(rect.Position, rect.Rotation));

        rect.MoveAnchoredWithShake(Vector2.Zero, 0, MotionEase.Linear, 0, 0, moveDelay: 0.5f);
        Rig.Seconds(0.4);
        // The move waits out its 0.5 seconds: nothing has changed at 0.4, and by 0.6 it has
        // arrived.
        Near.Equal(new Vector2(7, 8), rect.Position);
        Rig.Seconds(0.2);
        Near.Equal(Vector2.Zero, rect.Position);
        // The control point is the middle of the two ends, raised by the given 2.
        Near.Equal(new Vector3(5, 2, 0), MotionExtensions.ComputeCurveControlPoint(default, new Vector3(10, 0, 0), 2));
    });

    [Fact]
    public void APanelThatIsOpenedWhileItClosesStays() => Rig.Run(() =>
    {
        var slide = CanvasRect.Create("panel", Canvas.Create("canvas").Node).Node.Add(new UISlide { _hideOffset = new Vector2(0, -300) });
        slide.Close();
        Rig.Frames(10);
        slide.Open();
        Rig.Seconds(1);
        // The close that was under way must not switch the panel off after it has been opened
        // again.
        Assert.True(slide.Node.Active);
        Near.Equal(Vector2.Zero, slide.Rect.Position);
        bool closed = false;
        slide.Close(instantly: true, () => closed = true);
        // An instant close has moved the panel, switched it off and called back before it returns.
        Assert.Equal((true, false, -300), (closed, slide.Node.Active, slide.Rect.Position.Y));
    });
}
