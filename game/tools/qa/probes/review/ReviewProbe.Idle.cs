/*
 * Leaves the game without input and logs when help comes, in two modes. Idle waits for the hint at
 * the start, after a tap, with the next part turned away and in the rebuild; RebuildTip follows
 * the hand that teaches the rebuild. WaitHint does the waiting for Idle and leaves its finding in
 * helped, which ExpectHelp judges, so ExpectHelp has to run before the next WaitHint clears it.
 */
using System.Collections;

namespace Velmora.Tools;

// The help that a player gets who stops: the hint at the next part, and the hand that shows how to put the device together.
public sealed partial class ReviewProbe
{
    const float LongestHint = 15, LongestLesson = 24;

    /// <summary>Something showed the player what to do, or a lesson had the word.</summary>
    bool helped;

    /// <summary>
    /// Ends at a hint, at a change of level or after LongestHint seconds. A pointing hand counts as
    /// help but doesn't end the wait, so the logged time is that of the hint and not of the hand.
    /// </summary>
    IEnumerator WaitHint(Level level)
    {
        helped = false;
        yield return Until(
            () =>
            {
                // Once set it stays set, so a hand that was up for a moment and went away still
                // counts.
                helped |= level.Hints.idleHinted != null || Pointer.Pointing || Pointer.PinchAt != null;
                return level.Hints.idleHinted != null || flow.Level != level;
            },
            LongestHint);
    }

    /// <summary>A tap on the mat, which means nothing but that somebody is there.</summary>
    void IdleTap(Level level) => TapAt(level, new Vector2(24, 0.55f * flow.World.h));

    /// <summary>
    /// After a wait that ran out this gives about 15 s and "none".
    /// </summary>
    string HintAfter(double began, Level level) => $"{Clock.UnscaledTime - began:0.0} s: {NameOf(level.Hints.idleHinted)}";

    IEnumerator Idle()
    {
        yield return BenchReady();
        var level = Level;
        string tag = JobTag;
        reportName = $"idlecheck_{tag}.txt";
        Log($"{tag}: idle hint check, {Screen.Width}x{Screen.Height}");
        yield return Shot($"idle_{tag}_1_start", fine: true);
        // The count starts after the first shot, so time spent on BenchReady and the shot isn't in
        // it.
        double began = Clock.UnscaledTime;
        yield return WaitHint(level);
        Log($"left alone: the hint after {HintAfter(began, level)}{(level.Hints.idleHinted is { screw: true } ? " (screw)" : "")}, " +
            $"the lesson hand up {Pointer.Pointing}");
        // Comes before the shots and the tap, while helped still speaks of the opening wait.
        ExpectHelp(level, "the job begins");
        yield return Wait(0.8f);
        yield return Shot($"idle_{tag}_2_glow", fine: true);
        yield return Wait(0.8f);
        yield return Shot($"idle_{tag}_2b_glow_soft", fine: true);

        IdleTap(level);
        yield return Frames(3);
        Log($"a tap: hint now {NameOf(level.Hints.idleHinted)}, idle {level.Hints.hintIdle:0.0} s");
        if (level.Hints.idleHinted != null)
            Fail("FAIL: a tap doesn't end the hint");
        yield return Shot($"idle_{tag}_3_tapped", fine: true);
        began = Clock.UnscaledTime;
        yield return WaitHint(level);
        Log($"back after {HintAfter(began, level)}");
        IdleTap(level);
        yield return Frames(3);
        // With no next part to hint at there is nothing to turn away, and the check goes on to the
        // rebuild.
        if (level.Queries.Hint is { } next)
            yield return TurnedAway(level, next, tag);
        IdleTap(level);
        yield return SkipTo("build");
        yield return Frames(30);
        yield return IdleInRebuild(level, tag);
    }

    /// <summary>
    /// Logs and takes shots only. Whether the part comes round to the camera again is for the
    /// reader of the report to judge.
    /// </summary>
    IEnumerator TurnedAway(Level level, Part next, string tag)
    {
        TurnRound(level.device, flow.World.cam);
        // Set while the turned device is photographed and cleared before the clock starts, so the
        // measured wait runs without it.
        level.Hints.lessonHoldStill = true;
        yield return Frames(5);
        Log($"turned away: {next} faces the camera {level.Queries.PartFacesCamera(next)}");
        yield return Shot($"idle_{tag}_4_turned_away", fine: true);
        level.Hints.lessonHoldStill = false;

        double began = Clock.UnscaledTime;
        // Two lists in step, a direction and its share. Zip stops at the end of the shorter one.
        var (directions, shares) = level.Queries.DebugFaces(next);
        Log($"  {next}'s sides, best first: {string.Join(' ', directions.Zip(shares, (way, share) => $"{Point(way)}:{share:0.00}"))}");
        yield return WaitHint(level);
        Log($"the hint after {HintAfter(began, level)}");
        // Nine samples from 0.00 to 1.20 s. The printed times are i times 0.15 and not read from
        // the clock, so the time the frames really take can make them lag.
        for (int i = 0; i < 9; i++)
        {
            Log($"  +{0.15 * i:0.00} s: device {Point(Maths.EulerAngles(level.device.LocalRotation))}, faces " +
                $"{level.Queries.PartFacesCamera(next)}, " +
                $"hinted {NameOf(level.Hints.idleHinted)}");
            yield return Wait(0.15f);
        }
        Log($"after the turn: {next} faces the camera {level.Queries.PartFacesCamera(next)}");
        yield return Shot($"idle_{tag}_5_turned_back", fine: true);
    }

    IEnumerator IdleInRebuild(Level level, string tag)
    {
        // Counts as input, so the idle time starts anew after the skip to the rebuild.
        level.Hints.NoteInput();
        double began = Clock.UnscaledTime;
        yield return WaitHint(level);
        // Kept now, as the line about the hole comes after the long state dump.
        var hinted = level.Hints.idleHinted;
        Log($"  rebuild state: idle {level.Hints.hintIdle:0.0} s, assembling {level.Assembling}, tear done {level.Order.tearDone}, phase " +
            $"{level.phase}, " +
            $"bench part {level.RepairBench.benchPart}, busy [{Ids(level.parts.Where(part => part.busy))}], level busy {level.Busy}, " +
            $"hint {NameOf(level.Queries.Hint)}, sheet open {flow.sheet.IsOpen}, pointer {Pointer.Pointing}, step ready {flow.StepReady}");
        Log($"  in the device [{Ids(level.parts.Where(part => part.inDevice))}], can go in " +
            $"[{Ids(level.parts.Where(level.Queries.PartCanInstall))}]");
        Log($"rebuild, left alone: the hint after {HintAfter(began, level)}{(hinted is { screw: true } ? " (a hole)" : "")}, " +
            $"the lesson hand up {Pointer.Pointing}");
        ExpectHelp(level, "the rebuild waits");
        yield return Wait(0.8f);
        yield return Shot($"idle_{tag}_6_rebuild", fine: true);
    }

    /// <summary>
    /// Later jobs leave the player alone. A part that needs work isn't hinted at, nor a hole in the second job; the first has its hand.
    /// </summary>
    void ExpectHelp(Level level, string when)
    {
        // A hint is only expected for a part without an issue. In the second job (index 1) a screw
        // that is out of the device doesn't count either; from index 2 on it does.
        bool hintable = level.Queries.Hint is { } next && !level.Queries.PartHasIssue(next)
            && (level.index > 1 || !next.screw || next.inDevice);
        // The first job is due help whatever the next part is. Later ones are due it only below
        // FreeHintsUntil and with a hintable part; elsewhere silence passes.
        bool due = level.index == 0 || (level.index < Hints.FreeHintsUntil && hintable);
        if (due && !helped)
            Fail($"FAIL: {when}, and a player who stops gets no help within {LongestHint:0} s");
    }

    /// <summary>
    /// Watches until two drag lessons are photographed or LongestLesson seconds are over. It has no
    /// verdict of its own. The time is checked only between rounds, so a round that began in time
    /// is finished even if it runs past the limit.
    /// </summary>
    IEnumerator RebuildTip()
    {
        yield return BenchReady();
        var level = Level;
        string tag = JobTag;
        reportName = $"rebuildtip_{tag}.txt";
        Log($"{tag}: the rebuild lesson hand, {Screen.Width}x{Screen.Height}, stage {flow.World.w}x{flow.World.h}");
        yield return SkipTo("build");
        double began = Clock.UnscaledTime;
        for (int shots = 0; shots < 2 && Clock.UnscaledTime - began < LongestLesson;)
        {
            yield return Wait(1);
            // Searches the removal order from its end, so of the loose parts that fit now it takes
            // the one that comes out last. Screws are passed over. It is for the log only and
            // steers nothing.
            var next =
                level.Order.RemovalOrder().FindLast(part => part is { screw: false, inDevice: false } && level.Queries.CanInstallNow(part));
            Log($"  +{Clock.UnscaledTime - began:0.0} s: hand {Pointer.Pointing} {Pointer.Gesture} at {Point(Pointer.Target)} drag " +
                $"{Point(Pointer.DragBy)} → ends {Point(Pointer.Target + Pointer.DragBy)}; sheet open {flow.sheet.IsOpen}; next fit " +
                $"{Seat(level, next)}");
            // The sheet has to be closed for a drag to count. Four shots with 0.55 s between them
            // catch the hand at different points of its way.
            if (Pointer.Pointing && Pointer.Gesture == "drag" && !flow.sheet.IsOpen)
            {
                for (int j = 0; j < 4; j++)
                {
                    yield return Shot($"rebuildtip_{tag}_{shots}_{j}", fine: true);
                    yield return Wait(0.55f);
                }
                // Counts photographed drags, not pictures: two rounds give eight files, numbered
                // 0_0 to 1_3.
                shots++;
            }
            else if (flow.sheet.IsOpen)
            {
                // An open sheet would keep the branch above from being reached, so it is closed
                // and the next round looks again.
                flow.sheet.SetOpen(false);
            }
            else if (Pointer.Pointing && Pointer.Gesture == "tap")
            {
                // A tap gesture is taken as the sheet lesson and answered as a player would, so
                // that the hand can go on to the drag.
                Log("  the sheet lesson: a tap on the ticket");
                flow.sheet.TapTicket();
            }
        }
    }

    /// <summary>
    /// Puts the part's own origin, its seat and the device through the same projection, so they can
    /// be compared with the hand's logged target and end.
    /// </summary>
    string Seat(Level level, Part? part) => part == null ? "none"
        : $"{part} origin {Point(flow.World.Project(part.obj.Position))} grab {Point(level.Picking.GrabPoint(part))} " +
            $"seat middle {Point(flow.World.Project(level.SeatCentre(part)))} target {Point(level.Picking.InstallTarget(part))} " +
            $"device {Point(flow.World.Project(level.device.Position))}";
}
