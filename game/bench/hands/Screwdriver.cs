namespace Velmora.Bench;

/// <summary>The screwdriver in the hand: where its tip rests, it turns a screw out, drives one in, or pries.</summary>
public sealed partial class Screwdriver(Level level) : Topic(level)
{
    /// <summary>
    /// Seconds: the pause after a piece of work, and how long the tip rests on a screw or seam, or on a hole, before it acts.
    /// </summary>
    const float DRIVER_REST = 0.25f, DRIVER_DWELL = 0.22f, HoleDwell = 0.35f;

    /// <summary>Stage units from its work at which the tip has left it.</summary>
    const float LeavingReach = 44;

    /// <summary>Stage units a second from which the tip is only passing over a screw.</summary>
    const float PassingSpeed = 300;

    public readonly Drv drv = new();

    /// <summary>Seconds for which the tip has rested on a hole that is out of sight.</summary>
    float hiddenHoleFor;

    /// <summary>Milliseconds of its last tick.</summary>
    float driverTickedAt;

    /// <summary>A screw is what to work on next; looked at twice a second.</summary>
    bool screwNext;
    float nudgeCheck;
    float driverRemindAt = -99;

    readonly List<(Part part, Vector3 at)> screwsToTurn = [], holesToFill = [];

    public bool DriverOn => drv.on;
    public bool DriverReady =>
        level.driver is { Shown: true } && level.AtDevice && !level.Lock.InputLocked;

    /// <summary>A screw is being turned or aimed at; the device must not turn under it.</summary>
    public bool DriverCaught =>
        level.Unscrewing.hold is { live: true } || drv.alone is { busy: true, inDevice: true }
            || (drv.on && (drv.fit != null || (drv.ghost != null && drv.gt >= 0)));

    bool OnlyScrewsLeft => level.Assembling && level.parts.TrueForAll(part => part.screw || part.inDevice);

    /// <summary>The part's way out in the world, for a node that stands in its seat.</summary>
    static Vector3 WorldAxis(Part part, Node seat) => (seat.Parent ?? seat).DirectionToWorld(part.outDir).Normalised;

    public void GrabDriver(float x, float y)
    {
        (drv.on, drv.x, drv.y, drv.top) = (true, x, y, level.DeviceTop());
        (drv.taken, drv.toTip) = Input.ByMouse && level.driver!.TipTakenBy(drv.Finger) is { } tip
            ? (drv.Finger, tip - drv.Finger) : default;
        (drv.ghost, drv.cand, drv.pry, drv.pried, drv.gt, drv.worked) = (null, null, null, null, 0, false);
        // Whatever the tool was still busy with goes on without it.
        (drv.alone, drv.fit, drv.follow) = (null, null, null);
        (drv.lx, drv.ly) = (Tip.X, Tip.Y);
        tipSpeed = 0;
        level.driver!.Grab();
        HapticUtility.Play(HapticCode.H2);
        GameAudio.Play("lift");
        ShowHoleToFill();
    }

    /// <summary>Whoever takes the screwdriver, asks for a screw, or has only screws left, wants to see a hole for it: the nearest.</summary>
    /// <param name="plainly">It isn't enough that one can be seen: it must be easy to find.</param>
    public void ShowHoleToFill(bool plainly = false)
    {
        if (HolesToFill() is [_, ..] holes
            && !holes.Exists(hole => plainly ? level.Marks.Ghosts.HoleEasyToFind(hole.part) : level.Marks.Ghosts.HoleInView(hole.part)))
            _ = level.View.TurnToHole(holes.MaxBy(hole => Vector3.Dot(level.View.WayOut(hole.part), level.ToCamera(hole.at))).part, 0.6f);
    }

    public void TickDriver(float dt)
    {
        if (level.driver is not { } tool)
            return;
        dt = HandTime(dt);
        tool.Shown = level.AtDevice && level.RepairBench.benchReturning == null;
        Remind(tool, dt);
        if (!tool.Shown)
        {
            drv.on = false;
            return;
        }
        if (LessonDemoTick(dt))
            return;

        if (!RideScrewIn(tool))
        {
            float speed = drv.on ? TrackTip(dt) : 0;
            if (FollowOut(dt))
                return;
            if (drv.on)
                Work(tool, speed, dt);
            else if (level.Unscrewing.hold is { live: true })
                TurnWith(tool, level.Unscrewing.hold.p);
            else if (drv.alone is { busy: true, inDevice: true } screw)
                TurnWith(tool, screw);
            else
                tool.Dock();
        }
        tool.Tick(dt);
    }

    /// <summary>
    /// Where a picture takes long, the bench falls behind the clock, but the hand doesn't: how fast it moves and how long it rests is
    /// measured in real seconds. After a stall, nobody knows what it did meanwhile.
    /// </summary>
    float HandTime(float dt)
    {
        const float LongestPicture = 0.35f;
        float passed = (Level.Now - driverTickedAt) / 1000;
        driverTickedAt = Level.Now;
        return Math.Clamp(passed, dt, MathF.Max(dt, LongestPicture));
    }

    void Remind(DriverTool tool, float dt)
    {
        nudgeCheck -= dt;
        if (nudgeCheck <= 0)
        {
            nudgeCheck = 0.5f;
            screwNext = false;
            foreach (var part in level.parts)
                screwNext |= part.screw && (level.Order.CanRemove(part) || (level.Assembling && level.Order.CanInstall(part)));
        }
        tool.nudge = tool.Shown && screwNext && !level.Hints.demo.on;
        if (level.View.untouched > 3 && level.time - driverRemindAt > 5 && !level.Hands.Touching && OnlyScrewsLeft)
            DriverRemind(strong: true);
    }

    /// <summary>In the first jobs the docked tool shakes when a screw is due and the player tries something else.</summary>
    public void DriverRemind(bool strong)
    {
        if (level.index > Taps.LastScrewTipJob || level.driver is not { Shown: true } || !screwNext || drv.on)
            return;
        bool urgent = strong || OnlyScrewsLeft;
        level.driver.Shake(urgent ? 2 : 1);
        if (urgent)
            driverRemindAt = level.time;
    }

    /// <summary>True while the lesson's hand holds the tool.</summary>
    bool LessonDemoTick(float dt)
    {
        if (level.driver == null || level.Hints.demo is not { on: true, posed: true })
            return false;
        if (level.Hints.demo.onScrew is { } screw)
            TurnWith(level.driver, screw);
        else
            Hover(level.driver, new Vector2(level.Hints.demo.x, level.Hints.demo.y) - DriverTipOffset, level.DeviceTop());
        level.driver.Tick(dt);
        return true;
    }

    /// <summary>True while the tool stays with what it has just loosened.</summary>
    bool FollowOut(float dt)
    {
        if (level.driver == null || drv.follow is not { } follow)
            return false;
        follow.t -= dt;
        if (follow.t <= 0 || !follow.p.busy || HandHasLeft(follow.at))
        {
            drv.follow = null;
            return false;
        }
        Stand(level.driver, follow.at + follow.axis * 0.04f * world.radius, follow.axis, follow.p.screw ? 0.6f : 0);
        level.driver.Tick(dt);
        return true;
    }

    public void MoveTo(Vector2 finger) => drv.Finger = finger;

    /// <summary>After a piece of work the tool only hovers for a moment.</summary>
    public void Rest()
    {
        if (drv.on)
            drv.rest = DRIVER_REST;
    }

    /// <summary>The tool stays for a moment with the screw that comes out.</summary>
    public void Follow(Part screw) => drv.follow = new Follow(screw, screw.obj.Position, WorldAxis(screw, screw.obj));

    bool RideScrewIn(DriverTool tool)
    {
        if (drv.fit is not { } screw)
            return false;
        if (!screw.busy || !screw.inDevice)
        {
            (drv.fit, drv.rest) = (null, DRIVER_REST);
            return false;
        }
        if (HandHasLeft(level.Marks.Ghosts.HoleAt(screw)))
        {
            drv.fit = null;
            return false;
        }
        if (screw.obj.Parent == level.inner)
            TurnWith(tool, screw);
        else
            Stand(tool, level.DeviceXf(screw, approach: true).pos, level.View.WayOut(screw), turning: 0);
        return true;
    }

    /// <summary>
    /// The hand has gone on to the next piece of work. The tool goes along at once, and what it had begun ends by itself: in a quick or a
    /// slow-running round of several screws none is left out.
    /// </summary>
    bool HandHasLeft(Vector3 work)
    {
        var at = world.Project(work);
        return drv.on && MathF.Min(Vector2.Distance(Tip, at), Vector2.Distance(drv.Finger, at)) > LeavingReach;
    }

    void LeaveScrew()
    {
        if (level.Unscrewing.hold is not { } left)
            return;
        level.Unscrewing.CancelHold();
        // A tip that only crept past has turned for less than this.
        if (left.live && Level.Now - left.since >= Unscrewing.HoldWaitMs && level.Order.CanRemove(left.p))
            _ = TurnOutAlone(left.p, left.t / Unscrewing.HoldSeconds);
    }

    void Work(DriverTool tool, float speed, float dt)
    {
        // Whatever the tip finds to do poses the tool anew.
        Hover(tool, Tip, drv.top);
        drv.rest -= dt;
        if (drv.rest > 0 && drv.pried is { } last && Vector2.Distance(Tip, last) < LeavingReach)
            return;
        if (ScrewUnderTip() is { } screw)
        {
            WorkScrew(tool, screw, speed < PassingSpeed ? dt : 0);
            return;
        }

        if (drv.cand is { screw: true })
            drv.cand = null;
        LeaveScrew();
        if (WorkHole(tool, dt))
            return;
        WorkSeam(dt);
        TickStuck(dt);
    }

    void Hover(DriverTool tool, Vector2 tip, float top)
    {
        // The tool floats over the point that it is given; under a cursor that must not move its tip on the screen.
        float sink = tool.HoverHeight - Input.Lift(tool.HoverHeight);
        tool.Hand(world.GroundAt(tip.X, tip.Y, top + 0.03f * world.radius + sink) - sink * Vector3.Up);
    }

    void TurnWith(DriverTool tool, Part screw) => Stand(tool, screw.obj.Position, WorldAxis(screw, screw.obj), turning: 1);

    /// <summary>Seen end on, the handle would hide the screw and its own shaft, so there it leans towards the hand.</summary>
    void Stand(DriverTool tool, Vector3 at, Vector3 axis, float turning)
    {
        var camera = world.cam.Node;
        float endOn = View.Smooth(Vector3.Dot(axis, level.ToCamera(at)), 0.75f, 0.95f);
        var toHand = (camera.Right * DriverGrip.X - camera.Up * DriverGrip.Y).Normalised;
        tool.OnScrew(at, Maths.Lerp(axis, 0.4f * axis + 0.6f * level.ToCamera(at) + 0.55f * toHand, endOn).Normalised, turning);
    }

    /// <summary>The ticks ask, so the list is used again: it is good until the next call.</summary>
    public List<(Part part, Vector3 at)> ScrewsToTurn()
    {
        screwsToTurn.Clear();
        foreach (var part in level.parts)
        {
            if (part.screw && level.Order.CanRemove(part)
                && (part == level.Unscrewing.hold?.p || (level.Sight.HeadFaces(part) && level.Sight.ScrewSeen(part))))
                screwsToTurn.Add((part, part.obj.Position));
        }
        return screwsToTurn;
    }

    /// <inheritdoc cref="ScrewsToTurn"/>
    public List<(Part part, Vector3 at)> HolesToFill()
    {
        holesToFill.Clear();
        foreach (var (screw, ghost) in level.Marks.Ghosts.ghosts)
        {
            if (ghost.node.Active && level.Order.CanInstall(screw))
                holesToFill.Add((screw, ghost.node.Position));
        }
        return holesToFill;
    }

    /// <summary>A screw that turns is held on to longer.</summary>
    Part? ScrewUnderTip() =>
        level.Unscrewing.hold is { p: var held } && level.Order.CanRemove(held) && !HandHasLeft(held.obj.Position)
            ? held : Aimed(ScrewsToTurn(), 28, 30);

    void WorkScrew(DriverTool tool, Part screw, float rested)
    {
        if (screw != level.Unscrewing.hold?.p)
        {
            drv.candT = (screw == drv.cand ? drv.candT : 0) + rested;
            drv.cand = screw;
            if (drv.candT < DRIVER_DWELL)
                return;
            LeaveScrew();
            level.Unscrewing.Drive(screw);
        }
        CancelPry();
        (drv.pried, drv.worked) = (Tip, true);
        TurnWith(tool, screw);
    }

    /// <summary>
    /// True while the tip rests on a hole that it can fill. One that is out of sight is shown first, unless the tip only passes over it.
    /// </summary>
    bool WorkHole(DriverTool tool, float dt)
    {
        var part = HoleUnderTip();
        if (part != null && HoleSeen(part))
        {
            DwellOnHole(tool, part, dt);
            return true;
        }

        if (drv.ghost != null)
            hud.Ring(0, 0, null);
        float restedBefore = part == drv.ghost ? hiddenHoleFor : 0;
        hiddenHoleFor = part != null && tipSpeed < PassingSpeed ? restedBefore + dt : 0;
        if (restedBefore < HoleDwell && hiddenHoleFor >= HoleDwell)
            _ = level.View.TurnToHole(part!, 0.6f);
        (drv.ghost, drv.gt) = (part, -1);
        return false;
    }

    Part? HoleUnderTip() => Aimed(HolesToFill(), 46, 34);

    /// <summary>The device needn't be turned before the tool can get at the hole.</summary>
    public bool HoleSeen(Part part) =>
        level.index == 0 || level.Sight.SeatFaces(part) || level.Sight.SeatOpen(part, level.Marks.Ghosts.HoleAt(part));

    void DwellOnHole(DriverTool tool, Part part, float dt)
    {
        drv.gt = (part == drv.ghost ? MathF.Max(drv.gt, 0) : 0) + dt;
        drv.ghost = part;
        var hole = level.Marks.Ghosts.ghosts[part].node;
        Stand(tool, part.screw ? level.DeviceXf(part, approach: true).pos : hole.Position, WorldAxis(part, hole), turning: 0);
        var at = world.Project(hole.Position);
        hud.Ring(at.X, at.Y, drv.gt < HoleDwell ? drv.gt / HoleDwell : null);
        if (drv.gt < HoleDwell)
            return;

        (drv.ghost, drv.rest) = (null, DRIVER_REST);
        DriveIn(part);
    }

    void DriveIn(Part part)
    {
        (drv.pried, drv.worked) = (Tip, true);
        if (part.screw)
            drv.fit = part;
        _ = level.Moves.Install(part);
    }
}
