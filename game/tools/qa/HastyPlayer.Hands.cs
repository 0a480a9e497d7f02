/*
 * Carries out what the choosing side of the class has picked: clicks, holds, pulls, drops, turns
 * and wheel notches, as routines that run over several frames. An act first reaches for its goal,
 * then checks that the goal is still good, and only then opens a HastyAct with the judge, moves
 * the finger and closes the act. If the check fails, the routine ends without an act, which Play
 * sees from the unchanged count. The routines share one hand, the time the next press is due, the
 * last release and the outcome of the last reach, so they must run one after the other.
 */
using System.Collections;

namespace Velmora.Tools;

// The acts themselves. Points are stage points until they go to the mouse.
public sealed partial class HastyPlayer
{
    /// <summary>Seconds from one press to the next.</summary>
    const float Shortest = 0.25f, Longest = 0.45f;

    /// <summary>How far off its aim the hand is at most.</summary>
    const float Off = 4;

    /// <summary>Two clicks within so many seconds and units would be a double-click, which nobody means who aims at two things.</summary>
    const float Apart = 0.36f, ApartBy = 46;

    /// <summary>
    /// Serves as a label for the judge and also tells the left-button turn apart in Turn, which
    /// then checks for bare ground.
    /// </summary>
    const string Beside = "turn beside it";

    /// <summary>When the next press is due.</summary>
    double nextPress;

    (Vector2 at, double time) lastClick;

    float Between(float least, float most) => least + (most - least) * dice.NextSingle();

    /// <summary>
    /// The root spreads the slips evenly over the disc; without it they would crowd around the aim.
    /// A draw of 0.25 gives half of most, and a quarter of the disc lies within that.
    /// </summary>
    Vector2 Slip(float most) => most * MathF.Sqrt(dice.NextSingle()) * Maths.Direction(MathF.Tau * dice.NextSingle());

    /// <summary>
    /// The hand keeps screen pixels, so its place is converted before it is compared with stage
    /// points.
    /// </summary>
    Vector2 Here => World.ToStage(hand.At);

    /// <summary>
    /// The goal is asked for anew each frame, so the hand follows a part that moves or a device
    /// that turns.
    /// </summary>
    IEnumerator Reach(Func<Vector2> goal)
    {
        // The slide fills the time until the next press is due: 0.3 s if that is 0.3 s away, and
        // 0.07 s if it is overdue.
        yield return hand.Slide(() => World.ToScreen(goal()), MathF.Max(0.07f, (float)(nextPress - Clock.Real)));
        // A release 0.2 s ago and 30 units away leaves 0.16 s to wait, spent following the goal.
        // Farther off than 46 units, nothing is waited for.
        if (Vector2.Distance(lastClick.at, Here) < ApartBy && lastClick.time + Apart - Clock.Real is > 0 and var early)
            yield return hand.Slide(() => World.ToScreen(goal()), (float)early);
    }

    /// <summary>Reaches for a point of the part, and sets <see cref="onIt"/> when that still shows and lies still.</summary>
    IEnumerator ReachFor(Part part, Vector3 own, bool held = false)
    {
        // Drawn once for the whole reach; a new slip each frame would make the hand tremble.
        var slip = Slip(Off);
        yield return Reach(() => eye.Now(part, own) + slip);
        // Judged where the hand really ended up, slip included, since the part may have moved,
        // been covered or become busy during the slide. A screw in the device must also still face
        // the viewer with its head.
        onIt = !part.busy && eye.Shows(part, own) && eye.At(Here) == part && Interlude() == null && (!held || eye.Alone(Here, Free))
            && !(part is { screw: true, inDevice: true } && !level.Sight.HeadFaces(part));
    }

    /// <summary>
    /// An iterator can't return a value, so the reach leaves its outcome here. Read it right after
    /// the reach, before another one overwrites it.
    /// </summary>
    bool onIt;

    /// <summary>
    /// Call it before the button goes down, so that the judge knows the act first. The rhythm
    /// counts from press to press, so time spent holding shortens the next reach.
    /// </summary>
    HastyAct Press(HastyAct act)
    {
        nextPress = Clock.Real + Between(Shortest, Longest);
        return Judge.Begin(act, Here);
    }

    /// <summary>
    /// The lift takes a frame, and only after it does the judge hear of the end. Drags and holds
    /// set lastClick too, at the place where they let go.
    /// </summary>
    IEnumerator Release(HastyAct act, MouseButton button = MouseButton.Left)
    {
        act.pressed = false;
        yield return hand.Lift(button);
        lastClick = (Here, Clock.Real);
        Judge.End(act);
    }

    IEnumerator Tap(HastyAct act)
    {
        Press(act);
        yield return hand.Press(hand.At);
        yield return Pause(Between(0.04f, 0.09f));
        yield return Release(act);
    }

    /// <summary>Now and then the hand waits to see what comes of it.</summary>
    IEnumerator Look(HastyAct act, int percent = 45)
    {
        // With 100 it waits without exception, with 45 in 45 of 100 cases, and for 12 seconds at
        // most.
        if (dice.Next(100) < percent)
            yield return Until(() => !act.Open, 12);
    }

    IEnumerator Click(string kind, Asks asks, Part part, Vector3 own)
    {
        yield return ReachFor(part, own, Held(part));
        if (!onIt)
            yield break;
        var act = new HastyAct(kind, asks, part);
        yield return Tap(act);
        yield return Look(act, kind == "click a dirty part" ? 100 : 45);
    }

    IEnumerator ReachForBadge(Part part)
    {
        var slip = Slip(2 * Off);
        // If the badge goes away during the slide, the hand's own place stands in for it, and the
        // check below then fails.
        yield return Reach(() => (level.Badges.BadgeOf(part) ?? Here) + slip);
        onIt = level.Badges.BadgeOf(part) != null && Interlude() == null;
    }

    IEnumerator ClickBadge(Part part)
    {
        yield return ReachForBadge(part);
        if (!onIt)
            yield break;
        var act = new HastyAct("click a badge", Asks.Part, part);
        yield return Tap(act);
        yield return Look(act, 100);
    }

    IEnumerator PullBadge(Part part)
    {
        yield return ReachForBadge(part);
        if (onIt)
            yield return Pull(new HastyAct("pull a badge", Asks.Part, part));
    }

    /// <summary>
    /// Clicks one hole after another without looking in between, and waits for all the answers
    /// together at the end. It slides by itself instead of through Reach, so holes close together
    /// get no extra pause.
    /// </summary>
    IEnumerator ClickHoles(List<Part> screws)
    {
        List<HastyAct> acts = [];
        foreach (var screw in screws)
        {
            var slip = Slip(Off);
            yield return hand.Slide(
                () => World.ToScreen(World.Project(level.Marks.Ghosts.HoleAt(screw)) + slip), MathF.Max(0.07f, (float)(nextPress - Clock.Real)));
            // A hole that has been filled or hidden meanwhile is passed over; the others are still
            // tried.
            if (!eye.HoleShows(screw) || Interlude() != null)
                continue;
            acts.Add(new HastyAct(HastyJudge.Hole, Asks.Part, screw));
            yield return Tap(acts[^1]);
        }
        yield return Until(() => !acts.Exists(static act => act.Open), 20);
    }

    IEnumerator DoubleClick(Part part, Vector3 own)
    {
        yield return ReachFor(part, own, held: true);
        // While the device comes apart, the part may have come free during the reach, and the
        // first click would then take it off.
        if (!onIt || !(level.Rebuilding || Held(part)))
            yield break;
        // One act covers both clicks. The second press follows the first by roughly 0.11 to 0.18 s
        // plus frames, well within Apart.
        var act = Press(new HastyAct("double-click", Asks.Flip, part));
        yield return hand.Press(hand.At);
        yield return Pause(0.05f);
        yield return hand.Lift();
        yield return Pause(Between(0.06f, 0.13f));
        yield return hand.Press(hand.At);
        yield return Pause(0.05f);
        yield return Release(act);
        yield return Look(act);
    }

    IEnumerator HoldScrew(Part screw, Vector3 own)
    {
        const float LongestHold = 3.5f;
        yield return ReachFor(screw, own);
        if (!onIt)
            yield break;
        var act = Press(new HastyAct("hold a screw", Asks.Part, screw));
        yield return hand.Press(hand.At);
        // Lets go as soon as the screw is out or the act is settled.
        yield return Until(() => !screw.inDevice || !act.Open, LongestHold);
        yield return Release(act);
        yield return Look(act);
    }

    IEnumerator Pull(string kind, Asks asks, Part part, Vector3 own)
    {
        yield return ReachFor(part, own, Held(part));
        if (onIt)
            yield return Pull(new HastyAct(kind, asks, part));
    }

    /// <summary>Any way, not only the way out.</summary>
    IEnumerator Pull(HastyAct act)
    {
        Press(act);
        yield return hand.Press(hand.At);
        yield return hand.Slide(World.ToScreen(Here + Between(80, 150) * Maths.Direction(MathF.Tau * dice.NextSingle())), Between(0.1f, 0.22f));
        yield return Release(act);
        yield return Look(act);
    }

    /// <param name="beside">The goal is a point of the device itself.</param>
    IEnumerator Drop(string kind, Asks asks, Part part, Vector3 own, Func<Vector2> goal, bool beside = false)
    {
        yield return ReachFor(part, own);
        if (!onIt)
            yield break;
        var act = Press(new HastyAct(kind, asks, part));
        // Up to 12 units off for a seat, but only 4 beside it, where the point aimed at lies on a
        // part.
        var slip = Slip(beside ? Off : 3 * Off);
        yield return hand.Press(hand.At);
        yield return hand.Slide(() => World.ToScreen(goal() + slip), Between(0.2f, 0.35f));
        // The goal had the carry offset taken away, so adding it gives the point meant. If no
        // seated part is there any more, the act is given up before its release.
        if (beside && eye.At(Here + Carrying.CarryOffset) is not { inDevice: true })
            HastyJudge.GiveUp(act);
        yield return Release(act);
        yield return Look(act, 60);
    }

    /// <summary>Takes the screwdriver from its slot, and lets it go on the screw or the hole.</summary>
    /// <param name="shows">The goal is still in sight.</param>
    IEnumerator? TakeDriverTo(string kind, Part screw, Func<Vector2> goal, Func<bool> shows)
    {
        // Checked at the call and not in the routine, because only a plain method can return null,
        // which lets the caller choose another act.
        if (level.driver is not { Shown: true, held: false } driver || eye.At(World.Project(driver.AlongTool(0.6f))) != null)
            return null;
        return Drive();

        IEnumerator Drive()
        {
            yield return Reach(() => World.Project(driver.AlongTool(0.6f)));
            // The reach took time, so tool, screw and goal are checked again before the press.
            if (driver is not { Shown: true, held: false } || screw is { inDevice: true, busy: true } || !shows() || Interlude() != null)
                yield break;
            var act = Press(new HastyAct(kind, Asks.Part, screw));
            yield return hand.Press(hand.At);
            yield return hand.Slide(() => World.ToScreen(goal() + Screwdriver.DriverTipOffset), Between(0.2f, 0.35f));
            if (screw is { busy: false } && !shows())
                HastyJudge.GiveUp(act);
            yield return Release(act);
            yield return Look(act);
        }
    }

    /// <summary>With the right button from anywhere, or with the left one from beside the device.</summary>
    IEnumerator Turn(Vector2 swipe)
    {
        const float LongestSwipe = 260;
        // Keeps the direction and caps the length: 400 becomes 260, while 80 stays. Starting half
        // a swipe before the middle makes the stroke pass over the device's centre.
        swipe = swipe.Normalised * MathF.Min(swipe.Length(), LongestSwipe);
        var middle = World.Project(level.device.Position);
        return dice.Next(2) == 0 && eye.BareSpot(middle - swipe / 2) is { } bare
            ? Turn(Beside, () => bare, swipe, MouseButton.Left) : Turn("turn, right button", () => middle - swipe / 2, swipe, MouseButton.Right);
    }

    IEnumerator Turn(string kind, Func<Vector2> from, Vector2 swipe, MouseButton button)
    {
        yield return Reach(from);
        // The device may have come to stand there meanwhile.
        if (Interlude() != null || (kind == Beside && !eye.IsBare(Here)))
            yield break;
        var act = Press(new HastyAct(kind, Asks.Turn, null));
        yield return hand.Press(hand.At, button);
        yield return hand.Slide(World.ToScreen(Here + swipe), Between(0.15f, 0.3f));
        yield return Release(act, button);
        yield return Look(act);
    }

    IEnumerator Wheel(int notches)
    {
        yield return Reach(() => World.Project(level.device.Position));
        if (!level.AtDevice)
            yield break;
        var act = Press(new HastyAct("wheel", Asks.Zoom, null));
        // No button is pressed, so the act is closed by hand below instead of through Release, and
        // lastClick stays as it was.
        hand.Mouse.Wheel(notches);
        yield return null;
        act.pressed = false;
        Judge.End(act);
        yield return Look(act);
    }
}
