namespace Velmora.Bench;

/// <summary>The screwdriver in the hand: where its tip rests, it turns a screw out, drives one in, or pries.</summary>
public sealed partial class Screwdriver(Level level) : Topic(level)
{
    /// <summary>
    /// Seconds: the pause after a piece of work, and how long the tip rests on a screw or seam, or on a hole, before it acts.
    /// </summary>
    const float DRIVER_REST = 0.25f, DRIVER_DWELL = 0.22f, HoleDwell = 0.35f;

    /// <summary>Stage units from the tip within which a screw goes on turning.</summary>
    const float HeldReach = 44;

    /// <summary>Stage units a second from which the tip is only passing over a screw.</summary>
    const float PassingSpeed = 300;

    public Drv drv { get; private set; } = new();

    /// <summary>Milliseconds of its last tick.</summary>
    double driverTickedAt;

    /// <summary>A screw is what to work on next; looked at twice a second.</summary>
    bool screwNext;
    float nudgeCheck;
    float driverRemindAt = -99;

    readonly List<(Part part, Vector3 at)> screwsToTurn = [], holesToFill = [];

    public bool DriverOn => drv.on;
    /// <summary>It can be taken, even while the device turns by itself.</summary>
    public bool DriverReady => level is { driver.Shown: true, AtDevice: true, FoundItems.FoundOpen: false };

    /// <summary>A screw is being turned or aimed at; the device must not turn under it.</summary>
    public bool DriverCaught =>
        level.Unscrewing.hold is { live: true } || drv.alone is { busy: true, inDevice: true }
            || (drv.on ? drv.fit != null || (drv.ghost != null && drv.gt >= 0) : drv.pry != null);

    bool OnlyScrewsLeft => level.Assembling && level.parts.TrueForAll(part => part.screw || part.inDevice);

    /// <summary>The part's way out in the world, for a node that stands in its seat.</summary>
    static Vector3 WorldAxis(Part part, Node seat) => (seat.Parent ?? seat).DirectionToWorld(part.outDir).Normalised;

    public void GrabDriver(Vector2 finger)
    {
        CancelPry();
        // Whatever the tool was still busy with goes on without it.
        drv = new Drv { on = true, Finger = finger, top = level.DeviceTop(), rest = drv.rest };
        if (Input.ByMouse && level.driver!.TipTakenBy(finger) is { } tip)
            (drv.taken, drv.toTip) = (finger, tip - finger);
        (drv.lastTip, tipSpeed) = (Tip, 0);
        level.driver!.Grab();
        HapticUtility.Play(HapticCode.H2);
        GameAudio.Play("lift");
    }

    /// <summary>The hand lets it go: on a screw or a hole, and a mouse on a seam too, it finishes its work before it goes home.</summary>
    /// <param name="byPlayer">False when the hand is taken off it, as by another window.</param>
    public void PutDriverDown(bool byPlayer = true)
    {
        var turned = byPlayer && level.Unscrewing.hold is { live: true } hold ? hold : null;
        bool tapped = byPlayer && level.Hands.Clicks;
        // Where it has just done its work, the next screw or hole isn't meant.
        bool aims = byPlayer && level.AtDevice && !tapped && drv.fit == null && !(drv.pried is { } worked && Vector2.Distance(worked, Tip) < HeldReach);
        var screw = turned?.p ?? (aims ? ScrewUnderTip() : null);
        var hole = aims && HoleUnderTip() is { } found && HoleSeen(found) ? found : null;
        var seam = Input.ByMouse && aims && screw == null && hole == null ? drv.pry ?? SeamLetGoOn() : null;

        CancelPry();
        level.Unscrewing.CancelHold();
        hud.Ring(0, 0, null);
        (drv.on, drv.ghost) = (false, null);
        level.driver!.LeaveHand();
        GameAudio.Play("place");
        if (screw != null)
            _ = TurnOutAlone(drv.alone = screw, (turned?.t ?? 0) / Unscrewing.HoldSeconds);
        else if (hole != null)
            level.Errands.Run(hole, () => hole.busy || level.Lock.HandsOff, () => DriveIn(hole), inTurn: true);
        else if (seam != null)
            drv.pry = seam;
        else if (tapped && level.AtDevice)
            ExplainDriver();
        else if (Input.ByMouse && aims && !drv.worked && !level.driver.HitInSlot(drv.Finger.X, drv.Finger.Y)
            && level.Picking.PointedAt(Tip.X, Tip.Y) is { inDevice: true } part)
            AnswerIdleTip(part);
    }

    void NoteWork() => (drv.pried, drv.worked) = (Tip, true);

    /// <summary>A cursor has let it go on the device, where it has nothing to do.</summary>
    void AnswerIdleTip(Part part)
    {
        var holes = HolesToFill();
        if (holes.Count > 0 && !holes.Exists(hole => HoleSeen(hole.part)))
            _ = level.View.TurnToHole(holes[0].part, 0.6f);
        else if (level.Assembling)
            _ = level.Refusals.Guide([.. holes.Select(static hole => hole.part).Where(HoleSeen)]);
        else if (level.Order.MayComeOut(part))
            level.Cues.FlashGold(part);
        else
            _ = level.Refusals.Answer(part, Asked.Pull);
    }

    /// <summary>It was only tapped.</summary>
    void ExplainDriver()
    {
        if (level.parts.Find(part => part.screw && level.Order.CanRemove(part)) is { } screw)
            level.Taps.HoldTip(screw);
        else if (HolesToFill().Count > 0)
            SayScrewsGoBack();
    }

    public void SayScrewsGoBack()
    {
        level.driver?.Shake(2);
        Dock.ToastMsg(Lang.T("Bench/Screws_Go_Back_With_The", "Screws go back with the SCREWDRIVER: drag it to the hole"), 2400);
    }

    /// <summary>The tool turns it out from a share of its first turns, whatever the hand does meanwhile.</summary>
    async TweenTask TurnOutAlone(Part screw, float begun)
    {
        using var lease = screw.Take();
        level.Unscrewing.Turning(screw, true);
        HapticUtility.Play(HapticCode.H1);
        await tw.Run(Unscrewing.HoldSeconds * (1 - begun), k =>
        {
            if (screw is { busy: true, inDevice: true })
                level.Unscrewing.Loosen(screw, float.Lerp(begun, 1, k));
        }, Ease.Linear);
        // A shortcut may have ended the step meanwhile.
        if (!level.alive || screw is not { busy: true, inDevice: true })
            return;
        lease.Return();
        level.Unscrewing.ComeOut(screw, withTool: drv.alone == screw);
    }

    public void TickDriver(float dt)
    {
        if (level.driver is not { } tool)
            return;
        dt = HandTime(dt);
        if (tool.Shown && !level.AtDevice)
            Dissolve.Within(world.PixelsOf(tool.root));
        tool.Shown = level.AtDevice;
        Remind(tool, dt);
        if (!tool.Shown)
        {
            CancelPry();
            drv.on = false;
            return;
        }
        if (!LessonDemoTick(tool) && !RideScrewIn(tool))
            Use(tool, dt);
        tool.Tick(dt);
    }

    void Use(DriverTool tool, float dt)
    {
        float speed = drv.on ? TrackTip(dt) : 0;
        if (FollowOut(tool, dt))
            return;
        if (drv.on)
            Work(tool, speed, dt);
        else if (level.Unscrewing.hold is { live: true, p: var held })
            TurnWith(tool, held);
        else if (drv.alone is { busy: true, inDevice: true } screw)
            TurnWith(tool, screw);
        else if (drv.pry is { p: { busy: false, inDevice: true } } pry)
            Lever(pry, dt);
        else
            GoHome(tool);
    }

    void GoHome(DriverTool tool)
    {
        // The hand may have taken the part that the tool was levering off alone.
        CancelPry();
        tool.Dock();
    }

    /// <summary>
    /// Where a picture takes long, the bench falls behind the clock, but the hand doesn't: how fast it moves and how long it rests is
    /// measured in real seconds. After a stall, nobody knows what it did meanwhile.
    /// </summary>
    float HandTime(float dt)
    {
        const float LongestPicture = 0.35f;
        float passed = (float)(Level.Now - driverTickedAt) / 1000;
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
    bool LessonDemoTick(DriverTool tool)
    {
        if (level.Hints.demo is not { on: true, posed: true } demo)
            return false;
        if (demo.onScrew is { } screw)
            TurnWith(tool, screw);
        else
            Hover(tool, new Vector2(demo.x, demo.y) - DriverTipOffset, level.DeviceTop());
        return true;
    }

    /// <summary>True while the tool stays with what it has just loosened.</summary>
    bool FollowOut(DriverTool tool, float dt)
    {
        if (drv.follow is not { } follow)
            return false;
        follow.t -= dt;
        if (follow.t <= 0 || !follow.p.busy)
        {
            drv.follow = null;
            return false;
        }
        Stand(tool, follow.at + follow.axis * 0.04f * world.radius, follow.axis, follow.p.screw ? 0.6f : 0);
        return true;
    }

    /// <summary>The tool stays for a moment with the screw that comes out, and then only hovers for another.</summary>
    public void Follow(Part screw)
    {
        drv.follow = new Follow(screw, screw.obj.Position, WorldAxis(screw, screw.obj));
        if (drv.on)
            drv.rest = DRIVER_REST;
    }

    bool RideScrewIn(DriverTool tool)
    {
        if (drv.fit is not { } screw)
            return false;
        if (!screw.busy || !screw.inDevice)
        {
            (drv.fit, drv.rest) = (null, DRIVER_REST);
            return false;
        }
        if (screw.obj.Parent == level.inner)
            TurnWith(tool, screw);
        else
            Stand(tool, level.DeviceXf(screw, approach: true).pos, level.View.WayOut(screw), turning: 0);
        return true;
    }

    void Work(DriverTool tool, float speed, float dt)
    {
        // Whatever the tip finds to do poses the tool anew.
        Hover(tool, Tip, drv.top);
        if (drv.rest > 0)
        {
            drv.rest -= dt;
        }
        else if (ScrewUnderTip() is { } screw)
        {
            WorkScrew(tool, screw, speed < PassingSpeed ? dt : 0);
        }
        else
        {
            if (drv.cand is { screw: true })
                drv.cand = null;
            if (level.Unscrewing.Holding)
                level.Unscrewing.CancelHold();
            if (!WorkHole(tool, dt))
                WorkSeam(dt);
        }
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
    /// <param name="back">Those that were fitted already, and may be taken back out.</param>
    public List<(Part part, Vector3 at)> ScrewsToTurn(bool back = false)
    {
        screwsToTurn.Clear();
        foreach (var part in level.parts)
        {
            if (part.screw && (back ? level.Order.CanTakeBack(part) : level.Order.CanRemove(part))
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
            if (ghost.node.Active)
                holesToFill.Add((screw, ghost.node.Position));
        }
        return holesToFill;
    }

    /// <summary>A screw that turns is held on to longer. A player who aims with the finger instead of the tip is understood too.</summary>
    Part? ScrewUnderTip() =>
        level.Unscrewing.hold is { p: var held } && level.Order.CanRemove(held)
            && Vector2.Distance(world.Project(held.obj.Position), Tip) < HeldReach ? held : Aimed(ScrewsToTurn(), 28, 30);

    Part? HoleUnderTip() => Aimed(HolesToFill(), 46, 34);

    Part? Aimed(List<(Part part, Vector3 at)> work, float byTip, float byHand) =>
        level.Picking.Nearest(Tip, work, byTip) ?? level.Picking.Nearest(drv.Finger, work, byHand);

    void WorkScrew(DriverTool tool, Part screw, float rested)
    {
        if (screw != level.Unscrewing.hold?.p)
        {
            drv.candT = (screw == drv.cand ? drv.candT : 0) + rested;
            drv.cand = screw;
            if (drv.candT < DRIVER_DWELL)
                return;
            level.Unscrewing.CancelHold();
            level.Unscrewing.Drive(screw);
        }
        CancelPry();
        NoteWork();
        TurnWith(tool, screw);
    }

    /// <summary>True while the tip rests on a hole that it can fill. One that is out of sight is pointed at.</summary>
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
        if (part != null && part != drv.ghost)
            _ = level.Refusals.Guide([part]);
        (drv.ghost, drv.gt) = (part, -1);
        return false;
    }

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

        // Whenever a screw is taken from the dish, the others roll about in it.
        if (part.busy || level.Lock.HandsOff)
            return;
        (drv.ghost, drv.rest) = (null, DRIVER_REST);
        DriveIn(part);
    }

    void DriveIn(Part part)
    {
        if (!level.Order.CanInstall(part))
            return;
        NoteWork();
        if (part.screw)
            drv.fit = part;
        _ = level.Moves.Install(part);
    }

    /// <summary>A tap asks for the screw, which flies to its hole; the tool comes and drives it in.</summary>
    public void Fill(Part screw)
    {
        if (!level.Order.CanInstall(screw))
            return;
        _ = level.Moves.Install(screw);
        // Only now: a screw that the tool brought itself wouldn't fly.
        if (!drv.on)
            drv.fit = screw;
    }
}
