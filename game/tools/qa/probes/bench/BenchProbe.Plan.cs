/*
 * Takes a device apart, has it mended and puts it together again, with a scene for each kind of
 * gesture on the way. FullPlan runs TakeApart, Work and Rebuild in that order, as each needs the
 * state that the one before leaves; Job1 is a separate plan for the taught gestures. The loops ask
 * the game afresh in each pass which part is next, play a scene if one is due, and let the game
 * move the part itself if it is still not where it belongs. So a gesture that fails shows in the
 * log but doesn't stop the plan. While a part is being handled, watch points to it.
 */
using System.Collections;

namespace Velmora.Tools;

// Which scenes are played, in which order, and where they aim. What no gesture is written for, the game does by itself.
public sealed partial class BenchProbe
{
    /// <summary>
    /// Keeps both big loops from running for ever. Passes that only wait for a part count too.
    /// </summary>
    const int MostPasses = 200;
    /// <summary>
    /// The longest that the automatic player may work, in real seconds.
    /// </summary>
    const float WorkSeconds = 150;

    /// <summary>How far from its place each carried part is let go.</summary>
    static readonly float[] CarryMisses = [0, 55, 95];

    IEnumerator FullPlan(Level lv)
    {
        // Both points are taken once, before the first turn, and serve all four opening scenes.
        Vector2 mid = DeviceMid(lv), turnAt = TurnPoint(lv, mid);
        yield return Scene("turn_flick", 1.6f, Swipe(1, turnAt, turnAt + new Vector2(170, 10), 0.22f));
        yield return Scene("turn_slow_release", 1.8f, Swipe(1, turnAt, turnAt + new Vector2(20, -95), 0.9f));
        yield return Scene("pinch_out_in", 2.4f, Pinch(mid));
        yield return Scene("double_tap_flip", 1.4f, DoubleTap(mid));
        yield return Settle(lv);

        yield return TakeApart(lv, mid);
        yield return Work(lv);
        // The automatic player may stop before the level is ready to be rebuilt, so it gets a last
        // chance here. If it still isn't, the run fails, but Rebuild is tried all the same.
        yield return Until(() => !lv.Busy && lv.Queries.IsAssembling, 8);
        yield return Frames(40);
        if (!lv.Queries.IsAssembling)
            Fail("FAIL: NOT rebuilding after the work: the rebuild scenes are not what they say");
        yield return Rebuild(lv);
    }

    IEnumerator TakeApart(Level lv, Vector2 mid)
    {
        // The counters choose the scene by how many screws or other parts have come; the flags let
        // a scene be played once only.
        var (screws, others, wrongDone, pryDone) = (0, 0, false, false);
        for (int i = 0; i < MostPasses && !lv.Order.tearDone; i++)
        {
            yield return Until(() => !lv.Busy, 4);
            // Nothing can come out at the moment: a frame goes by and the question is put again.
            if (Autoplay.NextOut(lv) is not { } next)
            {
                yield return null;
                continue;
            }
            // Looked for in every pass until one is found, as a blocked part may come into view
            // only later. Blocked returns only parts that OnPart can find, so the point used below
            // exists. The pass then ends, and the next part is asked for anew.
            if (!wrongDone && Blocked(lv) is { } blocked)
            {
                wrongDone = true;
                yield return Scene("tap_blocked_part", 2.2f, Tap(1, OnPart(lv, blocked)!.Value));
                continue;
            }
            // A gesture needs something to aim at, so the device is turned first. A screw must
            // also be visible, not just face the camera.
            if (!lv.Queries.PartFacesCamera(next) || (next.screw && !lv.Queries.PartScrewVisible(next)))
                yield return Turned(lv, lv.Queries.AutoTurnToFaceWeb(next, 0.45f), next);

            watch = next;
            if (next.screw)
            {
                yield return TakeScrew(lv, next, ++screws);
            }
            else
            {
                others++;
                // Found only after the turn, since the turn changes where the part shows. The
                // first part is carried, the second tapped, and one from the third on is pried. If
                // the first or second has no point to press, its scene is passed over, while
                // prying waits for a later part.
                var at = OnPart(lv, next);
                if (others == 1 && at is { } first)
                {
                    yield return CarryToMat(lv, next, first, mid);
                }
                else if (others == 2 && at is { } second)
                {
                    yield return Scene("part_tap_off", 2, Tap(1, second));
                }
                else if (others >= 3 && !pryDone && at != null)
                {
                    pryDone = true;
                    yield return Pry(lv, next);
                }
                // Whatever the gesture did, the part has to be out before the next pass, or the
                // same one would come up again.
                if (next.inDevice)
                    yield return Quick(lv.Queries.AutoRemove(next), $"taking out {next}");
            }
            watch = null;
        }
        if (!lv.Order.tearDone)
            Fail($"FAIL: {lv.parts.Count(part => part.inDevice)} parts are still in the device after {MostPasses} passes");
    }

    /// <summary>
    /// OnPart stands last because it may try 28 points, and the cheaper tests spare it for most
    /// parts that don't qualify.
    /// </summary>
    static Part? Blocked(Level lv) => lv.parts.Find(part =>
        part is { inDevice: true, screw: false } && !lv.Queries.PartCanRemove(part) && lv.Queries.PartFacesCamera(part)
            && OnPart(lv, part) != null);

    IEnumerator Turned(Level lv, TweenTask turn, Part part)
    {
        yield return Finished(turn, $"turning to {part}");
        yield return Until(() => !lv.Busy, 2);
    }

    IEnumerator TakeScrew(Level lv, Part screw, int number)
    {
        // The first screw gets a short tap and then a held finger, the second the screwdriver, and
        // the rest are taken out by the game, so the scenes are not repeated for each screw.
        var at = Projected(screw);
        if (number == 1)
        {
            yield return Scene("screw_short_tap", 1.6f, Tap(1, at + new Vector2(5, -4)));
            yield return Scene("screw_hold_finger", 2.2f, HoldUntil(2, at + new Vector2(7, 5), () => !screw.inDevice, 3));
        }
        else if (number == 2)
        {
            // The place is given as a function, so that the tip follows the screw if it moves
            // while being turned.
            yield return Scene("screw_driver", 2.6f, DriverOnto(lv, () => Projected(screw), () => !screw.inDevice, 0.45f));
        }
        else
        {
            yield return Quick(lv.Queries.AutoRemove(screw), $"taking out {screw}");
        }
    }

    IEnumerator CarryToMat(Level lv, Part part, Vector2 at, Vector2 mid)
    {
        // The part is first drawn straight away from the device's middle: pressed at (300, 200)
        // with the middle at (300, 260), it goes up 70 units to (300, 130). Within one unit of the
        // middle there is no direction worth normalizing, so it goes down.
        var way = Vector2.DistanceSquared(at, mid) > 1 ? Vector2.Normalize(at - mid) : Vector2.UnitY;
        Vector2 free = at + 70 * way, mat = MatPoint(0);
        yield return Scene("part_slide_carry_drop", 3.2f, Seq(
            Down(3, at), Slide(3, at, free, 0.18f), Slide(3, free, mat, 0.45f), Wait(0.15f), Up(3, mat)));
        if (part.inDevice)
            yield return Quick(lv.Queries.AutoRemove(part), $"taking out {part}");
        yield return Settle(lv);
        LogLetGo(part);
        // Only a part that has a spot on the mat can be double-tapped there.
        if (part is not { inDevice: false, spot: not null })
            yield break;

        // Kept from before the double tap, to log by how many degrees it turned the part.
        var before = part.obj.Rotation;
        var grab = lv.Picking.GrabPoint(part);
        yield return Scene("mat_double_tap_flip", 2, DoubleTap(grab));
        Log($"    {part} double-tapped on the mat at {Autoplay.Point(grab)}: turned {Maths.Angle(before, part.obj.Rotation):0} deg");
    }

    /// <summary>
    /// A part without a spot logs NaN instead of an angle.
    /// </summary>
    void LogLetGo(Part part) =>
        Log($"    {part} let go on the mat: lies at {(part.spot?.yaw ?? float.NaN) * Maths.RadToDeg:0.0} deg to the grid");

    IEnumerator Pry(Level lv, Part part)
    {
        // Worked out once and used by both scenes, so the pass and the pry meet the same edge.
        var edge = EdgePoint(lv, part);
        // The tip sweeps from 100 units left of the edge point to 100 units right without a stop.
        // The log tells whether that alone moved the part; neither answer fails the run.
        yield return Scene("driver_pass_over_part", 2.6f, DriverPass(lv, edge - new Vector2(100, 0), edge + new Vector2(100, 0), 1.35f));
        Log($"    {part} after the screwdriver passed over it: "
            + (!part.inDevice || part.busy ? "WORKED (came out / moved)" : "left alone"));
        yield return Settle(lv);
        // If the pass already brought the part out, the work counts as done from the start and the
        // tip is only led there and lifted.
        yield return Scene("part_pry_driver", 2.8f, DriverOnto(lv, () => edge, () => !part.inDevice, 0.45f));
    }

    /// <summary>The automatic player cleans and mends.</summary>
    IEnumerator Work(Level lv)
    {
        var player = Autoplay.At(flow.game);
        player.BeginLive();
        double t0 = Clock.Real;
        // Flattened into a single iterator, so that the loop below can step it by hand and leave
        // it at any frame.
        var play = Autoplay.Flatten(player.PlayBench(lv, lv.index + 1));
        // The goal is a level that is assembling, not busy, and with no part on the repair bench.
        // MoveNext stands last, so the player makes no further step once the goal or the time
        // limit is reached.
        while ((!lv.Queries.IsAssembling || lv.Busy || lv.RepairBench.benchPart != null) && Clock.Real - t0 < WorkSeconds
            && play.MoveNext())
        {
            BenchGame.ProbeTouch = true;
            yield return null;
        }
        (play as IDisposable)?.Dispose();
        // The player may have been stopped in the middle of something, so whatever its hands hold
        // is let go before the rebuild begins.
        player.live = false;
        lv.Hands.ReleaseAll(Level.Now);
        string end = $"work (auto play) over: assembling {lv.Queries.IsAssembling}, {Clock.Real - t0:0.0} s, {player.misses} auto misses";
        // A single miss fails the run, even if the work got done.
        if (player.misses == 0)
            Log(end);
        else
            Fail(end);
    }

    IEnumerator Rebuild(Level lv)
    {
        var (carried, holes, wrongFits, idleDone) = (0, 0, 0, false);
        // Ends when all parts are in, when the phase leaves Work, or when the passes run out; the
        // count after the loop tells whether parts are left over.
        for (int i = 0; i < MostPasses && lv.phase == Phase.Work && lv.parts.Exists(part => !part.inDevice); i++)
        {
            yield return Until(() => !lv.Busy, 4);
            if (lv.parts.FindLast(lv.Queries.PartCanInstall) is not { } fit)
            {
                yield return null;
                continue;
            }
            watch = fit;
            // Played once, after a first part has been carried. The first five levels (index 0 to
            // 4) wait 9.3 s and later ones 26.8 s, and the scene is a little longer than its wait.
            if (!idleDone && carried >= 1)
            {
                idleDone = true;
                bool early = lv.index <= 4;
                yield return Scene("rebuild_idle_hint", early ? 9.5f : 27, Wait(early ? 9.3f : 26.8f), early ? 100 : 250);
            }
            // At most three parts are tried too early, named 1 to 3, and only after one proper
            // carry. The pass then ends, so the part that fits is chosen anew.
            if (wrongFits <= 2 && carried > 0 && TooEarly(lv) is { } wrong)
            {
                wrongFits++;
                watch = wrong;
                yield return Scene($"rebuild_too_early_{wrongFits}", 2.6f, CarryTo(lv, wrong, Vector2.Zero));
                yield return Settle(lv);
                LogLetGo(wrong);
                continue;
            }
            // Holes are counted from 1, as the scenes speak of the first and second screw; carried
            // parts from 0, as the number is an index into CarryMisses.
            if (fit.screw)
                yield return FitScrew(lv, fit, ++holes);
            else
                yield return FitPart(lv, fit, carried++);
            // Covers a gesture that missed as well as a part for which none was played.
            if (!fit.inDevice)
                yield return Quick(lv.Queries.AutoInstall(fit), $"fitting {fit}");
            watch = null;
        }
        yield return Frames(30);
        int left = lv.parts.Count(part => !part.inDevice);
        Log($"rebuild over: phase {lv.phase}, parts out {left}");
        if (left > 0)
            Fail($"FAIL: {left} parts don't go back in");
    }

    /// <summary>
    /// A part that lies free with its seat in view but may not go in yet. It must also be open to a
    /// press, or the carry would have nothing to take.
    /// </summary>
    static Part? TooEarly(Level lv) => lv.parts.Find(part =>
        part is { inDevice: false, screw: false, busy: false } && !lv.Queries.PartCanInstall(part) && lv.Queries.FitFacingNow(part)
            && OnPart(lv, part) != null);

    IEnumerator FitPart(Level lv, Part part, int carried)
    {
        if (!lv.Queries.FitFacingNow(part))
            yield return Finished(lv.View.AutoTurnToFace(part, 0.35f), $"turning to the seat of {part}");
        // Only the first three parts are carried by hand; the rest are left to Rebuild, which has
        // the game fit them.
        if (carried >= CarryMisses.Length)
            yield break;
        float off = CarryMisses[carried];
        // The miss points from the device's middle towards the seat and beyond: for a seat to the
        // right, the 55 lands 55 units further right. A seat within one unit of the middle gives
        // no direction, so the miss goes sideways.
        var way = lv.world.Project(lv.SeatCentre(part)) - DeviceMid(lv);
        way = way.LengthSquared() > 1 ? Vector2.Normalize(way) : Vector2.UnitX;
        yield return Scene($"rebuild_carry_{off:0}px", 2.8f, CarryTo(lv, part, off * way));
        Log($"    {part} let go {off:0} px off its place: {(part.inDevice ? "went in" : "did NOT go in")}");
    }

    IEnumerator FitScrew(Level lv, Part screw, int number)
    {
        if (!lv.Marks.Ghosts.HoleReachable(screw))
            yield return Finished(lv.Queries.AutoTurnToHole(screw, 0.45f), $"turning to the hole of {screw}");
        // Asked anew at each use, because the hole's place on the stage changes with the view;
        // DriverOnto gets the function itself and follows it.
        Vector2 Hole() => lv.world.Project(lv.Marks.Ghosts.HoleAt(screw));
        if (number == 1)
        {
            SheetRows(lv, "screws out");
            // The sheet is opened and closed through Do, since direct calls would both run while
            // the sequence is being built, before the scene starts. It stays open for 1.7 s.
            yield return Scene("sheet_screws_out", 2.4f, Seq(
                Wait(0.3f), Do(() => flow.sheet.SetOpen(true)), Wait(1.7f), Do(() => flow.sheet.SetOpen(false))));
            yield return Scene("ghost_driver", 2.6f, DriverOnto(lv, Hole, () => screw.inDevice, 0.45f));
        }
        else if (number == 2)
        {
            yield return Scene("ghost_tap", 2, Tap(1, Hole() + new Vector2(-6, 6)));
        }
    }

    void SheetRows(Level lv, string when)
    {
        var sheet = JobSheet.Read(lv);
        // Only rows marked as next get a remark. It sets what the sheet promises against what the
        // level allows, so a row that can't be followed shows in the log.
        string More(JobSheet.SheetPart row) => row.state != JobSheet.PartState.Next ? ""
            : lv.Queries.PartCanInstall(row.part) ? " [can go in]" : row.part.inDevice ? " [in, screws out]" : " [CANNOT go in now]";
        Log($"    sheet ({when}, {sheet.phase}): "
            + string.Join(", ", sheet.parts.Select(row => $"{row.part}={row.state}{(row.part.inDevice ? "" : " (out)")}{More(row)}")));
    }

    /// <summary>The first job's lessons ask for one gesture a part: this plays each.</summary>
    IEnumerator Job1(Level lv)
    {
        // The screwdriver shows what it does first, and until it has, touches mean nothing.
        yield return Until(() => lv.Hints is { DemoDone: true, DemoOn: false }, 10);
        // The loop has its own limit of 60 passes, waits included.
        for (int i = 0; i < 60 && !lv.Order.tearDone; i++)
        {
            yield return Until(() => !lv.Busy, 10);
            yield return Frames(20);
            if (Autoplay.NextOut(lv) is not { } next)
            {
                yield return null;
                continue;
            }
            if (next.screw)
            {
                // No scene for screws here: the game takes them out, and only the other parts get
                // their taught gesture.
                yield return Quick(lv.Queries.AutoRemove(next), $"taking out {next}");
                continue;
            }
            if (!lv.Queries.PartFacesCamera(next))
                yield return Turned(lv, lv.View.AutoTurnToFace(next, 0.35f), next);
            watch = next;
            // If no point of the part is open to a press, its projected centre is used, so the
            // gesture is played in any case.
            yield return TaughtGesture(next, OnPart(lv, next) ?? lv.world.Project(lv.PartCentre(next)));
            watch = null;
            if (next.inDevice)
                yield return Quick(lv.Queries.AutoRemove(next), $"taking out {next}");
            yield return Settle(lv);
            Log($"    {next} ({next.def.name}): " + (next.spot is { } spot
                ? $"on the mat at screen {Autoplay.Point(lv.ScreenOf(spot.x, spot.baseY + spot.y, spot.z))}, {spot.yaw * Maths.RadToDeg:0} deg"
                : "not on the mat (bench)"));
        }
        yield return Frames(30);
        yield return Scene("job1_mat_after_teardown", 1.2f, Wait(1.1f), 300);
    }

    IEnumerator TaughtGesture(Part part, Vector2 at)
    {
        // The lesson's own vector serves as the finger's path, and a zero vector means that the
        // part is taught with a tap.
        var way = Lessons.SwipeFor(part).way;
        if (way == Vector2.Zero)
            return Scene($"job1_{part}_tap", 2.4f, Seq(Wait(0.6f), Tap(1, at)));
        // The name only labels the scene. Y grows downwards, so (-80, 0) is "left", (0, 80) "down"
        // and (-60, 60) "down_left".
        string name = way.Y <= 0 ? "left" : way.X == 0 ? "down" : "down_left";
        return Scene($"job1_{part}_swipe_{name}", 2.6f, Seq(Wait(0.6f), Swipe(1, at, at + way, 0.22f)));
    }
}
