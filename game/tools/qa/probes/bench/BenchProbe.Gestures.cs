/*
 * Builds gestures from single touches and finds the stage points at which to aim them. Every
 * gesture comes down to Touch and Lift, which keep the fingers that are down in one table by id;
 * Down, Slide and Up add the frames in which the game can see them. Taps use finger 1, the
 * screwdriver 2, carried parts 3, and a pinch 5 and 6. A gesture has to lift what it put down, or
 * the next Touch with that id moves the old finger instead of pressing; ReleaseAll clears what is
 * left. The aiming helpers project points of the scene and ask the level what a press there would
 * take.
 */
using System.Collections;

namespace Velmora.Tools;

// Fingers on the simulated touch screen, the gestures made of them, and where to aim. Points are the stage's; times are real seconds.
public sealed partial class BenchProbe
{
    const float PressSeconds = 0.07f;

    /// <summary>From the tip of the screwdriver to the finger that holds it.</summary>
    static readonly Vector2 TipToGrip = new(58, 118);

    /// <summary>
    /// Beside each touch stands its last stage point, so that a finger can be lifted where it is by
    /// code that did not move it.
    /// </summary>
    readonly Dictionary<int, (TouchScreen.Finger Touch, Vector2 At)> fingers = [];

    /// <summary>
    /// Presses when the id is new and moves the finger when it is already down, so callers need not
    /// know which it is.
    /// </summary>
    void Touch(int id, Vector2 at)
    {
        // Only the first touch of a running scene sets the time; touches outside a scene leave it
        // alone.
        if (firstInputMs < 0 && scene.Length > 0)
            firstInputMs = Ms;
        if (fingers.TryGetValue(id, out var finger))
            finger.Touch.MoveTo(W.ToScreen(at));
        // For an unknown id the lookup leaves an empty entry whose touch is null, and that is what
        // leads to a new press.
        fingers[id] = (finger.Touch ?? TouchScreen.Press(W.ToScreen(at)), at);
    }

    /// <summary>
    /// An id that is not down is ignored, so lifting twice does no harm. The finger is moved first,
    /// so that the release happens at the given point.
    /// </summary>
    void Lift(int id, Vector2 at)
    {
        if (!fingers.Remove(id, out var finger))
            return;
        finger.Touch.MoveTo(W.ToScreen(at));
        finger.Touch.Lift();
    }

    void ReleaseAll()
    {
        // Goes over a copy, because Lift takes entries out of the table.
        foreach (var (id, finger) in fingers.ToList())
            Lift(id, finger.At);
    }

    IEnumerator Down(int id, Vector2 at)
    {
        Touch(id, at);
        yield return null;
    }

    IEnumerator Up(int id, Vector2 at)
    {
        Lift(id, at);
        yield return null;
    }

    /// <summary>
    /// The steps arrive unstarted: an iterator's body runs only when its turn comes, so building a
    /// sequence presses nothing yet. Their arguments, though, are worked out at once.
    /// </summary>
    static IEnumerator Seq(params IEnumerator[] steps)
    {
        foreach (var step in steps)
            yield return step;
    }

    /// <summary>
    /// Makes a plain call into a step, so that in a Seq it happens in its turn and not while the
    /// sequence is being built.
    /// </summary>
    static IEnumerator Do(Action action)
    {
        action();
        yield return null;
    }

    /// <summary>A move that the game makes by itself.</summary>
    IEnumerator Quick(TweenTask move, string what)
    {
        yield return Finished(move, what);
        yield return Frames(6);
    }

    /// <summary>
    /// The extra frames come after the level stops being busy, to let the picture come to rest
    /// before the next step.
    /// </summary>
    static IEnumerator Settle(Level level)
    {
        yield return Until(() => !level.Busy, 3);
        yield return Frames(20);
    }

    IEnumerator Tap(int id, Vector2 at)
    {
        yield return Down(id, at);
        yield return Wait(PressSeconds);
        yield return Up(id, at);
    }

    /// <summary>The second tap lands beside the first, as a person's does.</summary>
    IEnumerator DoubleTap(Vector2 at)
    {
        yield return Tap(1, at);
        yield return Wait(0.12f);
        yield return Tap(1, at + new Vector2(4, 3));
    }

    IEnumerator HoldUntil(int id, Vector2 at, Func<bool> done, float seconds)
    {
        // The finger is held a moment longer after the wait and then lifted, so the caller has to
        // look for itself whether the work got done.
        yield return Down(id, at);
        yield return Until(done, seconds);
        yield return Wait(0.1f);
        yield return Up(id, at);
    }

    IEnumerator Swipe(int id, Vector2 from, Vector2 to, float seconds)
    {
        yield return Down(id, from);
        yield return Slide(id, from, to, seconds);
        yield return Up(id, to);
    }

    /// <summary>The finger stays down.</summary>
    IEnumerator Slide(int id, Vector2 from, Vector2 to, float seconds)
    {
        // The finger should be down already; if it isn't, the first Touch presses it near the
        // start of the way.
        foreach (float way in Eased(seconds))
        {
            Touch(id, Vector2.Lerp(from, to, way));
            yield return null;
        }
    }

    /// <summary>From 0 to 1, one value a frame; the last is 1.</summary>
    static IEnumerable<float> Eased(float seconds)
    {
        // Goes by real time, so a slow frame rate gives fewer steps but not a longer move. The
        // caller must yield after each value, or the loop spins within one frame. Of 0.5 s, 0.125
        // s is a quarter of the time but only 0.0625 of the way; half the time is half the way.
        double t0 = Clock.Real;
        for (float k = 0; k < 1;)
        {
            k = Maths.Clamp01((float)(Clock.Real - t0) / seconds);
            yield return Maths.Clamp01(Ease.InOutCubic(k));
        }
    }

    IEnumerator Pinch(Vector2 mid)
    {
        // The second pinch begins at the spread where the first ended, so the two undo each other.
        yield return Pinch(mid, 1, 2, pause: 0.05f, rest: 0.15f);
        yield return Wait(0.45f);
        yield return Pinch(mid, 2, 1, pause: 0, rest: 0);
    }

    /// <summary>Two fingers that move from one spread to another, with a pause before and a rest after that.</summary>
    IEnumerator Pinch(Vector2 mid, float from, float to, float pause, float rest)
    {
        // Half the distance between the fingers at spread 1: they stand about 125 units apart
        // there, and about 250 at spread 2.
        var spread = new Vector2(55, -30);
        Touch(5, mid - from * spread);
        Touch(6, mid + from * spread);
        yield return null;
        yield return Wait(pause);
        foreach (float way in Eased(0.5f))
        {
            Touch(5, mid - float.Lerp(from, to, way) * spread);
            Touch(6, mid + float.Lerp(from, to, way) * spread);
            yield return null;
        }
        yield return Wait(rest);
        Lift(5, mid - to * spread);
        Lift(6, mid + to * spread);
    }

    /// <summary>Leads the screwdriver's tip onto a point that may move, and holds it there until the work is done.</summary>
    IEnumerator DriverOnto(Level level, Func<Vector2> target, Func<bool> done, float seconds)
    {
        // The tool is taken by a point on its shaft as it lies now, projected to the stage.
        var grab = level.world.Project(flow.game.Driver.AlongTool(0.55f));
        yield return Down(2, grab);
        yield return Wait(0.08f);
        foreach (float way in Eased(seconds))
        {
            // The target is asked for anew each frame because it may move with the device. The
            // finger goes to the grip's place, so that the tip, not the finger, meets the target.
            Touch(2, Vector2.Lerp(grab, target() + TipToGrip, way));
            yield return null;
        }
        // Holds for at most 2.5 s. Work that never gets done only ends the wait; the caller has to
        // check the part.
        for (double end = Clock.Real + 2.5; !done() && Clock.Real < end;)
        {
            float g = (float)Clock.Time;
            // A tremble of up to 1.5 units each way keeps the finger from standing perfectly
            // still.
            Touch(2, target() + TipToGrip + 1.5f * new Vector2(MathF.Sin(13 * g), MathF.Cos(11 * g)));
            yield return null;
        }
        yield return Wait(0.12f);
        // Lifts at the finger's last point, tremble included; the grab point serves only if the
        // finger is no longer in the table.
        yield return Up(2, fingers.TryGetValue(2, out var finger) ? finger.At : grab);
    }

    /// <summary>Leads the screwdriver's tip over something without stopping.</summary>
    IEnumerator DriverPass(Level level, Vector2 from, Vector2 to, float seconds)
    {
        var grab = level.world.Project(flow.game.Driver.AlongTool(0.55f));
        yield return Down(2, grab);
        yield return Wait(0.08f);
        yield return Slide(2, grab, from + TipToGrip, 0.35f);
        double t0 = Clock.Real;
        // Unlike Slide this is not eased, so the tip crosses at an even speed.
        for (float k = 0; k < 1;)
        {
            k = Maths.Clamp01((float)(Clock.Real - t0) / seconds);
            Touch(2, Vector2.Lerp(from, to, k) + TipToGrip);
            yield return null;
        }
        yield return Up(2, to + TipToGrip);
    }

    /// <summary>Carries a part to its seat, or so far beside it.</summary>
    IEnumerator CarryTo(Level level, Part part, Vector2 off)
    {
        var at = level.Picking.GrabPoint(part);
        Log($"    {part}: pressed at {Autoplay.Point(at)} where a press takes {Name(level.Picking.MatGrabAt(at.X, at.Y))}, "
            + $"under it {Name(level.Queries.PartAt(at.X, at.Y))}");
        yield return Down(3, at);
        yield return Wait(0.06f);
        // A short pull of 14 units upwards comes first, as its own move, before the long way to
        // the seat.
        var lifted = at - new Vector2(0, 14);
        yield return Slide(3, at, lifted, 0.08f);
        // Y grows downwards, so the finger stops 70 units below the aim. With a zero offset the
        // aim is the seat itself.
        var end = level.world.Project(level.SeatCentre(part)) + off + new Vector2(0, 70);
        yield return Slide(3, lifted, end, 0.55f);
        // Logged before the finger goes up, while a carried part is still busy and out of the
        // device.
        Log($"    carried: {level.parts.Find(other => other is { busy: true, inDevice: false })?.Id ?? "none"}");
        yield return Wait(0.12f);
        yield return Up(3, end);
    }

    static string Name(Part? part) => part?.Id ?? "nothing";

    static Vector2 DeviceMid(Level level)
    {
        var inside = level.parts.FindAll(part => part.inDevice);
        // With no part left inside there are no bounds to join, and Aggregate would throw on the
        // empty list, so the device's own position stands in.
        return level.world.Project(inside.Count == 0
            ? level.device.Position
            : inside.Select(level.Queries.PartBounds).Aggregate((all, part) => all.With(part)).Centre);
    }

    /// <summary>Near the middle, where a press lands on something fixed: a drag from there turns the device.</summary>
    static Vector2 TurnPoint(Level level, Vector2 mid)
    {
        // Tries five rings of eight directions, with radii 0, 15, 30, 45 and 60. Try 11 is ring 1,
        // direction 3: 15 units away at 135 degrees. The first eight tries all fall on the middle.
        for (int i = 0; i < 5 * 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i % 8 * MathF.PI / 4);
            var at = mid + i / 8 * 15 * new Vector2(cos, sin);
            // A part that can be removed might come away under the finger; one that can't leaves
            // the drag to turn the device.
            if (level.Queries.PartAt(at.X, at.Y) is { inDevice: true } part && !level.Queries.PartCanRemove(part))
                return at;
        }
        return mid + new Vector2(0, 150);
    }

    /// <summary>Where a press finds this very part, if anywhere.</summary>
    static Vector2? OnPart(Level level, Part part)
    {
        // Tries the centre first, then 27 points inside the box. Each is checked with a press
        // query, since the box also holds space that the part doesn't fill and other parts may
        // cover it.
        var box = level.Queries.PartBounds(part);
        float[] shares = [0.2f, 0.5f, 0.8f];
        var inside = from z in shares from y in shares from x in shares select box.Min + new Vector3(x, y, z) * box.Size;
        foreach (var point in inside.Prepend(level.PartCentre(part)))
        {
            var at = level.world.Project(point);
            if (level.Queries.PartAt(at.X, at.Y) == part)
                return at;
        }
        return null;
    }

    /// <summary>The middle of its lowest edge on the screen, a little inside.</summary>
    static Vector2 EdgePoint(Level level, Part part)
    {
        // Y grows downwards, so the greatest Y is the lowest edge on the screen.
        var shown = ShownBox(level, level.Queries.PartBounds(part));
        return new(shown.Centre.X, shown.YMax - 4);
    }

    static Rect ShownBox(Level level, Bounds box)
    {
        var (low, high) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        for (int corner = 0; corner < 8; corner++)
        {
            // The three bits of the number choose the corner: 5 is 101 in binary and gives (1, 0,
            // 1). All eight are needed, as any of them may be the outermost once projected.
            var at = level.world.Project(box.Min + new Vector3(corner & 1, corner >> 1 & 1, corner >> 2) * box.Size);
            (low, high) = (Vector2.Min(low, at), Vector2.Max(high, at));
        }
        return Rect.FromCorners(low, high);
    }

    /// <summary>
    /// Even numbers lie on the left and odd ones on the right: on a stage 1000 wide, at 300 and
    /// 700.
    /// </summary>
    Vector2 MatPoint(int n) => new((n % 2 == 0 ? 0.3f : 0.7f) * W.w, 0.74f * W.h);
}
