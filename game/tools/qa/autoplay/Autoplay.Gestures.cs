/*
 * Plays taps, swipes, carries and the screwdriver's moves as presses, moves and lifts on the
 * level's Hands. Down, Move and Up are the base, Slide and Glide move a pointer that is already
 * down, and the longer gestures press, wait for a part's inDevice and busy to change, and lift.
 * Those that take a part out or put one in check the result at the end; if it failed they log a
 * miss and use the game's own shortcut, so that the job can go on. Screen points are worked out
 * again during a gesture where the part or the device may move.
 */
using System.Collections;

namespace Velmora.Tools;

using Velmora.MiniGames;
// One gesture each, in stage units and the job's seconds. Each checks that it took.
public sealed partial class Autoplay
{
    // Each kind of gesture has a pointer of its own.
    const int TapId = 1, DriverId = 2, CarryId = 3, BadgeId = 4, TurnId = 5, ToolId = 6, ButtonId = 7, BrushId = 8, StickerId = 9;

    /// <summary>Seconds that the level may take over a turn or a shortcut.</summary>
    const float TaskSeconds = 10;

    /// <summary>The first move of a carry, far enough to be no tap.</summary>
    static readonly Vector2 Nudge = new(0, -12);

    /// <summary>Frames of a cleaning's strokes, and of those the ones in which the lesson's hand stayed up.</summary>
    public int rubFrames, rubHandFrames;

    static void Down(Level lv, int id, Vector2 at) => lv.Hands.Down(id, at.X, at.Y, Now);

    static void Move(Level lv, int id, Vector2 at) => lv.Hands.Move(id, at.X, at.Y);

    static void Up(Level lv, int id, Vector2 at) => lv.Hands.Up(id, at.X, at.Y, Now);

    static Vector2 PlaceOf(Level lv, Part p) => lv.world.Project(p.obj.Position);

    static Vector2 CentreOf(Level lv, Part p) => lv.world.Project(lv.PartCentre(p));

    static Vector2 SeatOf(Level lv, Part p) => lv.world.Project(lv.SeatCentre(p));

    static Part? GrabAt(Level lv, Vector2 at) => lv.Picking.MatGrabAt(at.X, at.Y);

    public IEnumerator Tap(Level lv, int id, Vector2 at)
    {
        yield return Touch(lv, id, at);
        yield return null;
    }

    static IEnumerator Touch(Level lv, int id, Vector2 at)
    {
        Down(lv, id, at);
        yield return TapGap();
        Up(lv, id, at);
    }

    /// <summary>Under fast-forward, two frames would make a tap a hold.</summary>
    public static IEnumerator TapGap()
    {
        // With no frame between press and lift, both fall into the same frame, however much of the
        // job's time a frame covers.
        if (Speed.K > 1)
            yield break;
        yield return null;
        yield return null;
    }

    /// <summary>Moves a pointer that is down; neither presses nor lifts it.</summary>
    public IEnumerator Slide(Level lv, int id, Vector2 a, Vector2 b, float sec)
    {
        foreach (float share in Span(sec))
        {
            Move(lv, id, Vector2.Lerp(a, b, share));
            yield return null;
            if (lv.Hands.toolHeld && lv.Cleaning.On)
                (rubFrames, rubHandFrames) = (rubFrames + 1, rubHandFrames + (Pointer.shown ? 1 : 0));
        }
        // The last share may fall short of the end, so the pointer is put exactly on b, where the
        // caller goes on or lifts it.
        Move(lv, id, b);
    }

    /// <summary>Speeds up and slows down, towards a goal that may move.</summary>
    IEnumerator Glide(Level lv, int id, Vector2 from, Func<Vector2> goal, float sec)
    {
        // The goal is asked for again in each frame. Unlike Slide there is no last move onto it,
        // so the caller has to place the pointer itself, as HoldTipOn and DragHome do.
        foreach (float share in Span(sec))
        {
            Move(lv, id, Vector2.Lerp(from, goal(), Ease.InOutCubic(share)));
            yield return null;
        }
    }

    IEnumerator Await(Level lv, TweenTask task, string what)
    {
        yield return Until(() => task.IsCompleted, TaskSeconds);
        // A task that belonged to a level since replaced is no miss, even if it didn't complete.
        if (!task.IsCompleted && game.Level == lv)
            Miss($"{what} did not end");
    }

    /// <summary>
    /// AutoTurnToFace is called as soon as Turn is, not when the routine takes its first step;
    /// Turning only waits for the task. Call Turn just where its result is yielded at once.
    /// </summary>
    public IEnumerator Turn(Level lv, Part p) => Turning(lv, p, lv.View.AutoTurnToFace(p, 0.35f));

    public IEnumerator TurnHole(Level lv, Part p) => Turning(lv, p, lv.Queries.AutoTurnToHole(p, 0.45f));

    /// <summary>The lesson of the double tap lets nothing else turn the device.</summary>
    IEnumerator Flip(Level lv)
    {
        lv.View.FlipNext(lv.View.LessonFlipFace());
        yield return Until(() => !lv.Busy, 2);
    }

    IEnumerator Turning(Level lv, Part p, TweenTask turn)
    {
        yield return Await(lv, turn, $"the turn to {p.Id}");
        yield return Until(() => !lv.Busy, 2);
    }

    /// <summary>Turns the device until the player sees a part that sits in it.</summary>
    internal IEnumerator BringIntoView(Level lv, Part p)
    {
        if (!lv.Queries.PartFacesCamera(p))
            yield return lv.View.TurnLocked ? Flip(lv) : Turn(lv, p);
        if (p.screw && !lv.Queries.PartScrewVisible(p))
            yield return Turning(lv, p, lv.Queries.AutoTurnToFaceWeb(p, 0.45f));
        // The first job turns nothing by itself.
        for (int swipes = 0; swipes < 8 && !lv.View.TurnLocked && !InReach(lv, p); swipes++)
            yield return SwipeTurn(lv);
    }

    IEnumerator ForceOut(Level lv, Part p, string why, Vector2? at)
    {
        // WhyNot is asked before AutoRemove starts, so the log tells the state in which the
        // gesture failed.
        Miss($"{why}; remove() [{lv.Queries.WhyNot(p, at)}]");
        yield return Await(lv, lv.Queries.AutoRemove(p), $"remove() of {p.Id}");
    }

    public IEnumerator SwipeTurn(Level lv)
    {
        int side = R01() < 0.5f ? -1 : 1;
        // The swipe starts beside the device and crosses towards the other side. If R01 gave 0.5
        // each time, side would be 1, the start 150 to the right of the device's point, and the
        // move 180 to the left with no change in height, ending 30 to the left of that point.
        var from = lv.world.Project(lv.device.Position) + new Vector2(150 * side, 120);
        var to = from + new Vector2(-side * (120 + 120 * R01()), (R01() - 0.5f) * 80);
        Down(lv, TurnId, from);
        yield return null;
        yield return Slide(lv, TurnId, from, to, 0.35f);
        Up(lv, TurnId, to);
        yield return Until(() => !lv.Busy, 2);
    }

    /// <summary>Picks the screwdriver up and brings its tip to a stage point. The pointer stays down.</summary>
    public IEnumerator DriverTo(Level lv, Func<Vector2> target, float moveSec)
    {
        var grip = lv.world.Project(game.Driver.AlongTool(0.55f));
        Down(lv, DriverId, grip);
        yield return null;
        // The pointer stays down only if the tool was picked up; otherwise it is lifted here. The
        // callers carry on in both cases, and their check at the end catches the failure.
        if (lv.Screwdriver.DriverOn)
        {
            yield return Glide(lv, DriverId, grip, () => target() + Screwdriver.DriverTipOffset, moveSec);
            yield break;
        }
        Miss($"the screwdriver was not picked up at {Point(grip)}");
        Up(lv, DriverId, grip);
    }

    IEnumerator HoldTipOn(Level lv, Func<Vector2> target, Func<bool> enough, float max)
    {
        // The target is projected anew for each frame, so the tip stays on a screw that moves.
        // Running out of time isn't reported here: the caller looks at the part.
        foreach (float _ in Span(max).TakeWhile(_ => !enough()))
        {
            Move(lv, DriverId, target() + Screwdriver.DriverTipOffset);
            yield return null;
        }
    }

    public IEnumerator DriveScrew(Level lv, Part p)
    {
        yield return DriverTo(lv, Head, 0.3f);
        yield return HoldTipOn(lv, Head, () => !p.inDevice || p.busy, 3);
        // Taken before the wait, because Head follows the screw, which may be on its way out by
        // the time the pointer is lifted.
        var end = Head() + Screwdriver.DriverTipOffset;
        yield return Until(() => !p.inDevice, 1);
        Up(lv, DriverId, end);
        yield return Until(() => !p.busy, 4);
        if (p is { inDevice: true, busy: false })
            yield return ForceOut(lv, p, $"the screwdriver did not take {p.Id} out", Head());

        Vector2 Head() => PlaceOf(lv, p);
    }

    public IEnumerator HoldScrew(Level lv, Part p)
    {
        var at = PlaceOf(lv, p);
        Down(lv, TurnId, at);
        yield return Until(() => !p.inDevice, 2);
        Up(lv, TurnId, at);
        yield return Until(() => !p.busy, 4);
        if (p is { inDevice: true, busy: false })
            yield return ForceOut(lv, p, $"holding {p.Id} did not take it out (point {Point(at)})", at);
    }

    public IEnumerator DriveHole(Level lv, Part p)
    {
        if (!lv.Marks.Ghosts.HoleReachable(p))
            yield return lv.View.TurnLocked ? Flip(lv) : TurnHole(lv, p);
        yield return DriverTo(lv, Hole, 0.3f);
        yield return HoldTipOn(lv, Hole, () => p.inDevice, 2);
        yield return Until(() => !p.busy, 2);
        Up(lv, DriverId, Hole() + Screwdriver.DriverTipOffset);
        if (p.inDevice)
            yield break;
        Miss($"the screwdriver did not drive {p.Id} in; install()");
        yield return Await(lv, lv.Queries.AutoInstall(p), $"install() of {p.Id}");

        Vector2 Hole() => lv.world.Project(lv.Marks.Ghosts.HoleAt(p));
    }

    public IEnumerator TapPart(Level lv, Part p)
    {
        // It may look this way and yet be hidden behind another part.
        if (PointOn(lv, p) == null && !lv.View.TurnLocked)
            yield return Turn(lv, p);
        var at = PointOn(lv, p);
        yield return Tap();

        // A device that was still gliding has moved on under the finger: aim again, as anybody would.
        if (p is { inDevice: true, busy: false } && PointOn(lv, p) is { } now && (at is not { } before || Vector2.Distance(now, before) > 2))
        {
            // Done only if the first tap had no point, or the point has moved by more than 2
            // units: from (200, 150) to (203, 150) is tapped again, to (201, 150) isn't. The local
            // Tap reads the variable at, so it has to be set first.
            at = now;
            yield return Tap();
        }
        if (p is { inDevice: true, busy: false })
            yield return ForceOut(lv, p, $"tap on {p.Id} did not take it off (point {Point(at)})", at);

        IEnumerator Tap()
        {
            if (at is { } point)
            {
                yield return Touch(lv, TapId, point);
                yield return Until(() => !p.inDevice || p.busy, 0.6f);
            }
            yield return Until(() => !p.busy, 4);
        }
    }

    /// <summary>Brings a part that needs work to the repair bench. There is no shortcut for that: the caller tries again.</summary>
    public IEnumerator TapWork(Level lv, Part p)
    {
        var at = lv.Badges.BadgeOf(p) ?? PointOn(lv, p);
        if (at is { } point)
        {
            yield return Touch(lv, BadgeId, point);
            yield return Until(Taken, 2);
        }
        if (!Taken())
        {
            Miss($"a tap on {p.Id}'s badge did not bring it to the bench (point {Point(at)})");
            yield return Wait(0.5f);
        }
        else if (repairShot && lv.RepairBench.benchPart == p && p.broken)
        {
            yield return ShootRepair(lv, p);
        }

        // A part that no longer has an issue counts as taken, too, since it may have been dealt
        // with before this look at the bench.
        bool Taken() => lv.RepairBench.benchPart == p || !lv.Queries.PartHasIssue(p);
    }

    IEnumerator ShootRepair(Level lv, Part p)
    {
        // Cleared first, so the picture is taken for one part only. The puzzle is closed unsolved
        // after 100 frames and autoMode is set back; the part is still broken then, and a later
        // move has to mend it.
        repairShot = false;
        yield return Until(() => !p.busy, 2);
        lv.autoMode = false;
        lv.RepairBench.OpenRepair();
        for (int frame = 1; frame <= 100; frame++)
        {
            yield return null;
            if (frame == 90)
                Shot(lv.index + 1, lv, "5_repair");
        }
        MiniGames.Close();
        lv.autoMode = true;
        yield return null;
    }

    /// <summary>
    /// Leaves the pointer down at the point plus Nudge, which is why SlideAside begins its slide
    /// there and not at the point.
    /// </summary>
    static IEnumerator Lift(Level lv, Vector2 at)
    {
        Down(lv, CarryId, at);
        yield return null;
        Move(lv, CarryId, at + Nudge);
        yield return null;
    }

    /// <summary>Carries a part from the mat into its seat.</summary>
    public IEnumerator DragHome(Level lv, Part p)
    {
        if (!lv.Queries.FitFacingNow(p))
            yield return Turn(lv, p);
        if (Hidden())
            yield return MoveIntoSight(lv, p, Hidden);
        // Whatever lies on top of the part is slid away, up to four times, with the test made anew
        // after each. The loop also ends when a press at the centre would pick the part itself, or
        // nothing.
        for (int pass = 0; pass < 4 && FreeGrip() == null && GrabAt(lv, CentreOf(lv, p)) is { } top && top != p; pass++)
            yield return SlideAside(lv, p, top);

        var at = PointOn(lv, p);
        // The part shows no spot of its own to hold, yet a press at its centre would still pick
        // it, so the centre serves as the grip. If no point is left at all, the carry is skipped
        // and the shortcut follows.
        if (FreeGrip() == null && CentreOf(lv, p) is var centre && GrabAt(lv, centre) == p)
        {
            at = centre;
            Log($"  {p.Id} lies under another part on the mat: pressed over it at {Point(centre)}");
        }
        if (at is { } grip)
        {
            yield return Lift(lv, grip);
            yield return Glide(lv, CarryId, grip, Goal, 0.45f);
            // Glide may stop short of the goal, and the seat may have moved on the screen, so the
            // goal is worked out once more before the part is let go.
            var end = Goal();
            Move(lv, CarryId, end);
            yield return Wait(0.1f);
            Up(lv, CarryId, end);
            yield return Until(() => p.inDevice || !p.busy, 2);
            yield return Until(() => !p.busy, 2);
        }
        if (p.inDevice)
            yield break;
        Miss($"{p.Id} carried to its place did not go in (point {Point(at)}, facing {lv.Queries.FitFacingNow(p)}, can {lv.Queries.PartCanInstall(p)}, "
            + $"seat {Point(SeatOf(lv, p))}); install() [{lv.Queries.WhyNot(p, at)}]");
        yield return Await(lv, lv.Queries.AutoInstall(p), $"install() of {p.Id}");

        bool Hidden() => PointOn(lv, p) == null && GrabAt(lv, CentreOf(lv, p)) == null;
        Vector2? FreeGrip() => PointOn(lv, p) is { } point && GrabAt(lv, point) == p ? point : null;
        // The carried part is held off the finger by CarryOffset, so the finger has to stop that
        // much away from the seat for the part to be over it.
        Vector2 Goal() => SeatOf(lv, p) - Carrying.CarryOffset;
    }

    /// <summary>The device hangs over the part: it is turned away, the part laid beside it, and the device turned back.</summary>
    IEnumerator MoveIntoSight(Level lv, Part p, Func<bool> hidden)
    {
        // Six swipes at most, ended as soon as the part can be seen. If it is still hidden,
        // nothing is moved, and DragHome goes on to its other ways.
        for (int turns = 0; turns < 6 && hidden(); turns++)
            yield return SwipeTurn(lv);
        if (hidden())
            yield break;
        yield return SlideAside(lv, p, p);
        yield return Turn(lv, p);
    }

    IEnumerator SlideAside(Level lv, Part p, Part top)
    {
        var (from, seat) = (CentreOf(lv, p), SeatOf(lv, p));
        // Moves 160 units sideways, towards the seat's side, kept between 30 and twice the seat's
        // X less 30. With the seat at 400, a start at 300 ends at 460 and one at 500 at 340; with
        // the seat at 110, a start at 100 would reach 260 but stops at 190.
        var to = new Vector2(MathF.Max(30, MathF.Min(from.X + (from.X < seat.X ? 160 : -160), 2 * seat.X - 30)), from.Y);
        Log($"  {p.Id} lies under {top.Id} on the mat: {top.Id} slid aside {Point(from)} -> {Point(to)}");
        yield return Lift(lv, from);
        yield return Slide(lv, CarryId, from + Nudge, to, 0.3f);
        yield return Wait(0.1f);
        Up(lv, CarryId, to);
        yield return Until(() => !top.busy, 2);
        yield return Wait(0.2f);
    }
}
