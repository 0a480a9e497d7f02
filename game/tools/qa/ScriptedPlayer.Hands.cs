/*
 * Turns one decision of the player into presses, slides and lifts on the device. TakeOut and Fit
 * get a part from Choose, turn the device with Show if the part can't be reached, and then hold,
 * drive, pry, pull or carry it. These routines return no result: Play compares Standing before and
 * after the move, and the fruitless count it keeps makes the next try use another view or grip.
 * Points are worked out in stage units and go through World.ToScreen just before the finger gets
 * them.
 */
using System.Collections;

namespace Velmora.Tools;

// The moves at the device. Points are stage points until they go to the finger.
public sealed partial class ScriptedPlayer
{
    IEnumerator TakeOut(Part part)
    {
        // A first try skips the turn when the part can already be got at. After a failure the view
        // changes regardless, so that the same try isn't simply repeated.
        if (fruitless > 0 || !(part.screw ? CanTurnOut(part) : PullPoint(part) != null))
            yield return Show(SideToTry(part));

        // Seam and grip are looked for after Show, because they depend on the view. Prying is for
        // the first try only, so a seam that didn't give is followed by a pull.
        if (part.screw)
            yield return HoldsScrews ? HoldScrew(part) : Drive(ScrewsOut);
        else if (Pries && fruitless == 0 && SeamOf(part) is { } seam)
            yield return Pry(part, seam);
        else if (PullPoint(part) is { } grip)
            yield return Pull(part, grip);
    }

    IEnumerator Fit(Part part)
    {
        if (!part.screw)
        {
            yield return Carry(part);
            yield break;
        }
        if (fruitless > 0 || !level.Marks.Ghosts.HoleFaces(part))
            yield return Show(SideToTry(part));
        // The part only decides the view: ScrewsIn takes whichever screws have their holes facing
        // the camera, so one move may fit several.
        yield return Drive(ScrewsIn);
    }

    bool CanTurnOut(Part screw) => level.Order.CanRemove(screw) && level.Sight.FacesCamera(screw) && level.Sight.ScrewVisible(screw);

    /// <summary>Straight along the way out; after a failure, aslant from one side after another.</summary>
    Vector3 SideToTry(Part part)
    {
        // With unit vectors, the first failure leans the view about 31 degrees off the way out
        // (0.6 sideways to 1), the second about 56 degrees (1.5 to 1) and 100 degrees further
        // round.
        var aside = Maths.AngleAxis(100 * fruitless, part.outDir) * Maths.Perpendicular(part.outDir);
        return fruitless == 0 ? part.outDir : (part.outDir + (fruitless % 2 == 1 ? 0.6f : 1.5f) * aside).Normalised;
    }

    /// <summary>Swipes until a direction of the device points at the camera.</summary>
    IEnumerator Show(Vector3 side) => Show(side, level.device);

    /// <summary>The same for the thing's own direction, in its own frame.</summary>
    public IEnumerator Show(Vector3 side, Node thing)
    {
        const int MostSwipes = 4;
        var button = finger.IsMouse ? MouseButton.Right : MouseButton.Left;
        for (int swipes = 0; swipes < MostSwipes; swipes++)
        {
            // The turn still needed is measured afresh before each swipe, so the next swipe makes
            // up for one that fell short.
            var (degrees, axis) = Maths.ToAngleAxis(Maths.FromTo(thing.Rotation * side, level.ToCamera(thing.Position)));
            if (degrees < 12)
                break;
            var camera = World.cam.Node;
            // A turn about the camera's up becomes a sideways swipe, one about its right an
            // upright swipe. A turn of 60 degrees is 1.05 radians, which is then divided by the
            // radians that the view turns per stage unit.
            var swipe =
                -new Vector2(Vector3.Dot(axis, camera.Up), Vector3.Dot(axis, camera.Right)) * degrees * Maths.DegToRad / level.View.RadiansPerUnit;
            // Starting half a swipe back centres the stroke on the stage, unless BareSpot has to
            // move it off something a finger would take.
            var start = BareSpot(new Vector2(World.w, World.h) / 2 - swipe / 2);

            yield return finger.Press(World.ToScreen(start), button);
            yield return finger.Slide(World.ToScreen(start + swipe), 0.4f);
            // Resting before the lift keeps the device from spinning on.
            yield return Pause(0.25f);
            yield return finger.Lift(button);
            yield return Pause(0.1f);
        }
        // A view that is nearly square still snaps.
        yield return Until(() => !level.tw.Busy, 0.8f);
    }

    /// <summary>A device that somebody left enlarged covers the mat.</summary>
    IEnumerator ZoomOut()
    {
        const float Spread = 300;
        var first = new Vector2(30, World.h / 2);
        if (finger.IsMouse)
        {
            // A zoom of 1.5 gives ln 1.5 / 0.135, about 3 notches, negative because that is
            // towards the player.
            finger.Mouse.Wheel(-MathF.Log(level.View.Zoom) / 0.135f);
            yield break;
        }
        var second = new Fingertip();
        yield return finger.Press(World.ToScreen(first));
        try
        {
            yield return second.Press(World.ToScreen(first + new Vector2(Spread, 0)));
            // At a zoom of 1.5 the fingers close from 300 units apart to about 181; the higher the
            // zoom, the tighter the pinch.
            yield return second.Slide(World.ToScreen(first + new Vector2(Spread * MathF.Pow(level.View.Zoom, -1.25f), 0)), 0.4f);
        }
        finally
        {
            // Whoever stops the player knows nothing of this finger.
            second.LetGo();
        }
        yield return finger.Lift();
    }

    /// <summary>The nearest place at which a finger takes nothing.</summary>
    Vector2 BareSpot(Vector2 near)
    {
        const int Columns = 12, Rows = 20;
        // Candidates are the centres of the grid's cells: number 13 is column 1, row 1, at 1.5/12
        // of the width and 1.5/20 of the height. If none is bare, the wished point itself is used.
        var grid = Enumerable.Range(0, Columns * Rows)
            .Select(i => new Vector2(World.w * (i % Columns + 0.5f) / Columns, World.h * (i / Columns + 0.5f) / Rows));
        return grid.OrderBy(at => Vector2.Distance(at, near)).FirstOrDefault(IsBare, near);

        // The conditional takes in the whole && chain, so the mat, driver and UI tests belong to
        // the steps other than style; IsBareInStyle brings its own.
        bool IsBare(Vector2 at) => level.phase == Phase.Style ? IsBareInStyle(at) :
            (level.Cleaning.On ? !level.Hands.ToolHit(at.X, at.Y) : level.Picking.TapOutcome(at.X, at.Y, old: false) == "none")
            && level.Picking.MatGrabAt(at.X, at.Y) == null && !level.Picking.TakesDriver(at.X, at.Y) && UiInput.Hit(at) == null;
    }

    IEnumerator HoldScrew(Part screw)
    {
        yield return finger.Press(World.ToScreen(World.Project(screw.obj.Position)));
        yield return Until(() => !screw.inDevice, 1.5f);
        yield return finger.Lift();
    }

    /// <summary>Picks the screwdriver up, works with it, and lets it go.</summary>
    IEnumerator Drive(Func<IEnumerator> work)
    {
        // Eight points from 0.7 down to 0.21 along the tool are tried, as some may not take the
        // driver; if none does, the first is pressed all the same.
        var handle = Enumerable.Range(0, 8).Select(i => World.Project(level.driver!.AlongTool(0.7f - 0.07f * i)));
        yield return finger.Press(World.ToScreen(handle.FirstOrDefault(at => level.Picking.TakesDriver(at.X, at.Y), handle.First())));
        // The level gets a frame to take in the press before DriverOn is read. If the driver
        // wasn't picked up, the work is skipped and the finger still lifts.
        yield return null;
        if (level.Screwdriver.DriverOn)
            yield return work();
        yield return finger.Lift();
    }

    /// <summary>
    /// The target is a function so that it can be worked out again during the slide, and the offset
    /// puts the tip, not the finger, on it.
    /// </summary>
    IEnumerator AimTip(Func<Vector2> at) => finger.Slide(() => World.ToScreen(at() + Screwdriver.DriverTipOffset), 0.3f);

    IEnumerator ScrewsOut()
    {
        while (level.parts.Find(part => part.screw && CanTurnOut(part)) is { } screw)
        {
            yield return AimTip(() => World.Project(screw.obj.Position));
            yield return Until(() => level.Unscrewing.hold is { t: > 0.4f }, 2);
            // The screw being turned need not be the one aimed at, so the wait follows the one the
            // level reports. Both breaks are needed, or Find could go on offering the same screw.
            if (level.Unscrewing.hold is not { p: var turned })
                break;
            Reached?.Invoke("unscrewing");
            yield return Until(() => !turned.inDevice, 1);
            if (turned.inDevice)
                break;
            yield return Pause(0.3f);
        }
    }

    IEnumerator ScrewsIn()
    {
        while (level.parts.Find(part => part.screw && level.Order.CanInstall(part) && level.Marks.Ghosts.HoleFaces(part)) is { } screw)
        {
            yield return AimTip(() => World.Project(level.Marks.Ghosts.HoleAt(screw)));
            yield return Until(() => level.Screwdriver.drv.fit != null, 2);
            if (level.Screwdriver.drv.fit is not { } driven)
                break;
            yield return Pause(0.25f);
            Reached?.Invoke("screwing");
            yield return Until(() => !driven.busy, 1);
            yield return Pause(0.1f);
        }
    }

    /// <summary>A place on the part's outline at which the blade finds it.</summary>
    Vector2? SeamOf(Part part)
    {
        var outline = level.StageRectOf(Level.WorldBounds(part));
        var middle = outline.Centre;
        Vector2[] edges = [new(middle.X, outline.YMax), new(outline.X, middle.Y), new(outline.XMax, middle.Y), new(middle.X, outline.Y)];
        // The cast to a nullable makes a part without a seam give null; a plain Vector2 would give
        // (0, 0), which looks like a real place.
        return edges.Where(at => level.Screwdriver.SeamAt(at.X, at.Y)?.p == part).Cast<Vector2?>().FirstOrDefault();
    }

    IEnumerator Pry(Part part, Vector2 seam)
    {
        return Drive(Lever);

        IEnumerator Lever()
        {
            yield return AimTip(() => seam);
            yield return Until(() => level.Screwdriver.drv.pry is { t: > 0.3f }, 2);
            Reached?.Invoke("prying");
            yield return Until(() => !part.inDevice, 1);
        }
    }

    /// <summary>
    /// A grip counts only if a tap there would take this very part, so anything in front of it
    /// gives null and makes TakeOut turn the device.
    /// </summary>
    Vector2? PullPoint(Part part) =>
        level.Sight.FacesCamera(part) && level.Picking.GrabPoint(part) is var at
            && level.Picking.TapOutcome(at.X, at.Y, old: false) == "take:" + part.Id
            // What shows of an enlarged device may lie under the ticket.
            && UiInput.Hit(at) == null
            ? at
            : null;

    /// <summary>Pulls the part out and aside, until its seat no longer wants it back.</summary>
    IEnumerator Pull(Part part, Vector2 grip)
    {
        var way = level.Sight.OutOnScreen(part) ?? new Vector2(grip.X < World.w / 2 - 10 ? -0.9f : 0.9f, -0.44f);
        yield return finger.Press(World.ToScreen(grip));
        yield return finger.Slide(World.ToScreen(grip + 110 * way), 0.3f);
        // Up to 12 further steps of 25 units, 300 at most, each from where the finger is now. They
        // stop early once the part is no longer held or is far enough from its seat.
        for (int step = 0; step < 12 && level.Carrying.dragging == part && level.Carrying.DragNearNow; step++)
            yield return finger.Slide(World.ToScreen(World.ToStage(finger.At) - 25 * level.Carrying.DragOffHome(part).Normalised), 0.06f);
        yield return Pause(0.15f);
        if (level.Carrying.dragging == part)
            Reached?.Invoke("pulling");
        yield return finger.Lift();
    }

    IEnumerator Carry(Part part)
    {
        var grip = level.Picking.GrabPoint(part);
        // Asked before pressing, as a press could pick up something else. Clearing the way is a
        // move of its own, and the part waits for a later one.
        if (level.Picking.MatGrabAt(grip.X, grip.Y) is var taken && taken != part)
        {
            // Another part lies on it, or the device stands in front of it.
            yield return taken != null ? MoveAside(grip) : Show(SideToTry(part));
            yield break;
        }
        yield return finger.Press(World.ToScreen(grip));
        // From a part that shows right before its seat the way there is too short to be a drag.
        if (fruitless > 0)
            yield return finger.Slide(World.ToScreen(grip + new Vector2(grip.X < World.w / 2 ? 90 : -90, 0)), 0.2f);
        yield return finger.Slide(() => World.ToScreen(World.Project(level.SeatCentre(part)) - Carrying.CarryOffset), 0.45f);
        yield return Pause(0.2f);
        Reached?.Invoke("fitting");
        yield return finger.Lift();
    }

    IEnumerator MoveAside(Vector2 grip)
    {
        // The grip is mirrored through the middle of the stage: one at a quarter of the width goes
        // to three quarters. CarryOffset is taken off below so that the part, not the finger, ends
        // on the bare spot.
        var across = new Vector2(World.w, World.h) - grip;
        yield return finger.Press(World.ToScreen(grip));
        yield return finger.Slide(World.ToScreen(BareSpot(across) - Carrying.CarryOffset), 0.4f);
        yield return finger.Lift();
    }
}
