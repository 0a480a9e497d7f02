namespace Velmora.Bench;

/// <summary>The fingers on the bench, in stage units and the milliseconds of the level's clock: what each touch becomes.</summary>
public sealed partial class BenchHands(Level level) : Topic(level)
{
    public const float SCREW_REACH = 40;

    /// <summary>How far a finger may wander and still rest; one that turns a screw is forgiven more.</summary>
    public const float RestSlop = 8, TurningSlop = 24;

    const float LongestTapMs = 600;

    public readonly Gesture g = new();

    /// <summary>The last stage point of each finger that is down.</summary>
    public readonly Dictionary<int, Vector2> ptrs = [];

    /// <summary>What the hand turns. Whatever takes its place on the stage stays as it is.</summary>
    Node? turned;

    /// <summary>The hand goes to and fro with the part that it has pulled out.</summary>
    bool rubsPart;
    readonly ToAndFro toAndFro = new();

    /// <summary>How often a first finger has landed.</summary>
    public int lessonDowns { get; private set; }

    /// <summary>A finger is down, or the mouse's other button.</summary>
    public bool Touching => ptrs.Count > 0 || turnId != -1;

    /// <summary>A lift is only seen with the next frame: what a stalled frame adds to a press is not the player's.</summary>
    public static float StallMs => Maths.Clamp(1000 * Engine.Clock.UnscaledDelta - 100, 0, 2000);

    public static string ScrewsGoBack =>
        Lang.T("Bench/Screws_Go_Back_With_The", "Screws go back with the SCREWDRIVER: drag it to the hole");

    public void Down(int id, float x, float y, float t)
    {
        TouchDots.Down(id, x, y);
        level.View.NoteTouch(t);
        ptrs[id] = new Vector2(x, y);

        if (level.Finale.ShowTakesTouch() || ptrs.Count > 2)
            return;
        if (ptrs.Count == 2 && !RetakeTool(x, y))
        {
            SecondFingerDown(id, x, y);
            return;
        }

        g.id = id;
        if ((level.Hints.demo.on && !TakesOverDemo(x, y)) || level.Script.Down(x, y))
        {
            g.mode = Mode.None;
            return;
        }
        BeginGesture(x, y, t);
        if (level.Finale.Toy.Press(x, y))
        {
            g.mode = Mode.None;
            return;
        }
        if (ToolDown(x, y) || DriverDown(x, y) || (level.phase == Phase.Work && DeviceDown(x, y)) || BackDown(x, y))
            return;
        g.dragPart = level.phase == Phase.Done || level.lost ? null
            : level.Picking.ScrewOfDish(x, y) ?? level.Picking.LooseAt(x, y) ?? level.Mat.Landing(x, y)
                ?? level.Picking.ScrewInDish(x, y);
    }

    void SecondFingerDown(int id, float x, float y)
    {
        if (TurnFingerDown(id, x, y))
            return;
        if (turnId != -1)
        {
            turnId = -1;
            level.View.SnapSoon();
        }
        if (level.Carrying.dragging != null || g.mode is Mode.Drag or Mode.Driver || scrubMode || uiPtr != -1
            || level.Styling.Sticking.StickerTouched)
            return;

        if (g.mode == Mode.Hold)
            level.Unscrewing.CancelHold();
        g.dragPart = g.takePart = null;
        g.mode = Mode.Pinch;
        g.pinchD = MathF.Max(10, FingerSpread());
        g.pinchZ = level.View.zoom;
    }

    float FingerSpread() => Vector2.Distance(ptrs.Values.First(), ptrs.Values.ElementAt(1));

    /// <summary>What the finger holds has changed under it.</summary>
    public void SwitchTo(Mode mode) => g.mode = mode;

    void BeginGesture(float x, float y, float t)
    {
        (g.sx, g.sy, g.lx, g.ly, g.t) = (x, y, x, y, t);
        g.mode = Mode.Pending;
        g.dragPart = g.takePart = stuckPart = null;
        owed = null;
        rubsPart = false;
        if (ptrs.Count == 1)
            lessonDowns++;
        level.View.StopSpin();
    }

    /// <summary>
    /// A loose part or a badge that lies over the screwdriver is taken first; so is a screw from the dish beside it, and the next screw,
    /// which the tool only passes on its way home.
    /// </summary>
    public bool TakesDriver(float x, float y) =>
        level.Screwdriver.DriverReady && level.driver!.Hit(x, y) && level.Picking.PickPart(x, y) is not { inDevice: false, busy: false }
            && level.Badges.BadgeHit(x, y) == null && level.Picking.ScrewOfDish(x, y) == null
            && (AtDock(x, y) || !level.Taps.MeansScrew(new Vector2(x, y)));

    /// <summary>
    /// Whoever reaches for the tool that shows itself, or for a screw, has understood. The tool is also reached for where it lay.
    /// </summary>
    bool TakesOverDemo(float x, float y)
    {
        bool atDock = AtDock(x, y);
        if (!atDock && !TakesDriver(x, y) && ScrewAt(x, y) == null)
            return false;
        level.Hints.EndDriverDemo();
        if (atDock)
            level.driver!.BackInDock();
        return true;
    }

    /// <summary>Where the screwdriver lies when nobody uses it. The lessons ask in every frame.</summary>
    bool AtDock(float x, float y)
    {
        const float Beside = 34;
        if (level.driver!.DockLine() is not var (tip, end, _, _))
            return false;
        for (int tenth = 1; tenth < 10; tenth++)
        {
            if (Vector2.Distance(world.Project(Vector3.Lerp(tip, end, tenth / 10f)), new Vector2(x, y)) < Beside)
                return true;
        }
        return false;
    }

    bool DriverDown(float x, float y)
    {
        if (!TakesDriver(x, y))
        {
            // Still at work or on its way home, it is reached for where it lay.
            if (!level.Screwdriver.DriverReady || !AtDock(x, y) || level.Picking.PickPart(x, y) != null
                || level.Picking.ScrewOfDish(x, y) != null)
                return false;
            level.driver!.BackInDock();
        }
        level.Screwdriver.GrabDriver(x, y);
        g.mode = Mode.Driver;
        return true;
    }

    /// <summary>Whoever taps a screw in the dish is shown the holes that wait, and how it gets there.</summary>
    public void ExplainScrews()
    {
        level.driver?.Shake(2);
        Dock.ToastMsg(ScrewsGoBack, 2400);
        level.Screwdriver.ShowHoleToFill(plainly: true);
        if (level.Screwdriver.HolesToFill() is [var (screw, _), ..])
            level.Hints.onDriverTip?.Invoke([screw], Refusals.DriverTipSeconds);
    }

    /// <summary>True when the touch is used up; otherwise it may have noted a part to pull out.</summary>
    bool DeviceDown(float x, float y)
    {
        bool turning = level.Lock.InputLocked;
        if (!level.AtDevice || (turning && !level.View.LockedOnlyToShow) || level.Badges.BadgeHit(x, y) != null)
            return false;

        var aimed = level.View.AsAimed(() => ScrewAt(x, y) ?? level.Picking.FreeAt(x, y));
        if (((aimed is { screw: true } ? aimed : null) ?? (turning ? GlowingScrewAt(x, y) : ScrewAt(x, y))
            ?? level.Picking.GlowingOnTheWay(x, y)) is { screw: true } screw)
        {
            level.View.StopShowing();
            level.Unscrewing.Grip(screw, back: false);
            g.mode = Mode.Hold;
            if (Input.ByMouse)
                NoteStuck(level.Picking.PickPart(x, y));
            return true;
        }
        var meant = level.Picking.TakeAimed(x, y);
        // A lesson that asks for a turn gets one, wherever a finger lands but on what glows as an answer. A mouse still pulls at the part
        // that it is on.
        if (Pointer.AsksToTurn && (meant == null || !level.Hints.GlowedAtPress(meant)))
            meant = Input.ByMouse ? level.Picking.PickPart(x, y) : null;
        if (Input.ByMouse && meant is { inDevice: true })
            meant = level.Picking.RingAround(meant, new Vector2(x, y)) ?? meant;
        g.takePart = meant != null && level.Order.ComesOff(meant) ? meant : null;
        if (g.takePart != null)
            NoteStuck(level.Picking.PulledAt(g.takePart, new Vector2(x, y)));
        else if (!turning)
            NoteStuck(meant);
        else if (Input.ByMouse)
            NoteStuck(level.View.AsAimed(() => level.Picking.PickPart(x, y)) ?? meant);
        return false;
    }

    Part? ScrewAt(float x, float y) => level.Picking.ScrewAt(x, y, level.Order.CanRemove);

    /// <summary>The device still turns to show it, but whoever has seen it needn't wait for that.</summary>
    Part? GlowingScrewAt(float x, float y) =>
        level.Picking.ScrewAt(x, y, part => level.Order.CanRemove(part) && level.Hints.GlowedAtPress(part));

    public void Move(int id, float x, float y)
    {
        TouchDots.Move(id, x, y);
        if (!ptrs.ContainsKey(id))
            return;
        ptrs[id] = new Vector2(x, y);

        if (id == turnId)
            TurnFingerMove(x, y);
        else if (g.mode == Mode.Pinch && ptrs.Count >= 2)
            level.View.SetZoom(g.pinchZ * MathF.Pow(FingerSpread() / g.pinchD, 0.8f), soft: true);
        else if (id == g.id && g.mode == Mode.Driver)
            level.Screwdriver.MoveTo(level.Carrying.OnStage(new Vector2(x, y)));
        else if (id == g.id && !ToolMove(x, y))
            MoveGesture(new Vector2(x, y));
    }

    /// <summary>The mouse has been here since the last frame. A rub goes all the way, not just from where it was to where it is.</summary>
    public void Pass(Vector2 at)
    {
        const float Apart = 10;
        if (Vector2.Distance(at, g.Last) < Apart)
            return;
        if (scrubMode)
            Move(g.id, at.X, at.Y);
    }

    void MoveGesture(Vector2 at)
    {
        float moved = Vector2.Distance(g.Start, at);
        if (g.mode == Mode.Hold && moved > (level.Unscrewing.hold is { live: true } ? TurningSlop : RestSlop))
        {
            level.Unscrewing.CancelHold();
            if (PullsInVain())
                g.mode = Mode.None;
            else
                BeginToTurn();
        }
        BackMove(at.X, at.Y, moved);
        if (g.mode == Mode.Pending && moved > RestSlop)
            DecideSwipe(at);

        if (g.mode == Mode.Drag)
        {
            level.Carrying.DragTo(at.X, at.Y);
            rubsPart |= level.Carrying.dragFromDevice && toAndFro.Rubs(at, Level.Now);
        }
        else if (g.mode == Mode.Rotate && turned != level.View.OnStage)
        {
            g.mode = Mode.None;
        }
        else if (g.mode == Mode.Rotate && !level.Lock.InputLocked)
        {
            level.View.AddTurn(at - g.Last);
        }
        g.Last = at;
    }

    void BeginToTurn()
    {
        (g.mode, turned) = (Mode.Rotate, level.View.OnStage);
        level.Script.TurnedByPlayer();
    }

    /// <summary>
    /// Under the input lock, a finger on a part that could be moved stays undecided: it may still do so when the lock ends. While the
    /// device only turns to show something, parts can be taken, and one that comes out of it ends the turn; one that can't come is answered.
    /// </summary>
    void DecideSwipe(Vector2 at)
    {
        bool free = !level.Lock.InputLocked || level.View.LockedOnlyToShow;
        var missed = level.Lock.InputLocked ? null : level.Picking.MissedByDrag(g.Start, at - g.Start);
        if (free && ((stuckPart == null ? g.takePart : null) ?? missed) is { } seated && level.Order.CanRemove(seated))
        {
            level.View.StopShowing();
            toAndFro.Begin(g.Start);
            level.Carrying.PullOut(seated, at.X, at.Y);
            level.Hints.GlowOnWithout(seated);
            g.takePart = null;
        }
        else if (free && g.dragPart is { busy: false, inDevice: false } lying)
        {
            level.Carrying.StartDrag(lying, at.X, at.Y);
        }
        else if (free && g.dragPart is { busy: true })
        {
            // It still hops aside, and comes to the hand once it has landed.
        }
        else if (free && PullsInVain())
        {
            g.mode = Mode.None;
        }
        else if (!level.Lock.InputLocked || (g.takePart == null && g.dragPart == null))
        {
            BeginToTurn();
            g.Last = g.Start;
        }
    }

    public void Up(int id, float x, float y, float t)
    {
        TouchDots.Up(id, x, y);
        if (!ptrs.Remove(id))
            return;
        if (id == turnId)
        {
            TurnFingerUp(t);
            return;
        }
        if (id == g.id)
            level.Finale.TouchEnded(turned: g.mode == Mode.Rotate);
        if (id != g.id && g.mode != Mode.Pinch)
            return;

        ClearBack();
        NoteOwed(new Vector2(x, y));
        if (g.mode == Mode.Pinch)
            EndPinch();
        else if (!ToolUp(x, y, t))
            EndGesture(x, y, t);
        g.dragPart = g.takePart = null;
        g.mode = Mode.None;
        g.id = -1;
    }

    void EndGesture(float x, float y, float t)
    {
        level.View.LetGo(t, turned: g.mode == Mode.Rotate);
        switch (g.mode)
        {
            case Mode.Pending when t - g.t < LongestTapMs + StallMs && Vector2.Distance(g.Start, new Vector2(x, y)) <= RestSlop:
                if (!level.Taps.DoubleTap(x, y, g.t, t) && !(Mat.TidyMat && level.Taps.BareMatDoubleTap(x, y, t)))
                    level.Taps.Tap(x, y);
                break;
            case Mode.Rotate:
                if (!AnswerPull(new Vector2(x, y), t))
                    level.View.SnapSoon();
                break;
            case Mode.Drag:
                LetGoOfPart();
                break;
            case Mode.Hold:
                LetGoOfScrew(x, y, t);
                break;
            case Mode.Driver:
                level.Screwdriver.PutDriverDown();
                break;
        }
    }

    /// <summary>Whoever only rubs the dirt that shows on a part, and leaves that in the device, is told when it is cleaned.</summary>
    void LetGoOfPart()
    {
        var part = level.Carrying.dragging;
        level.Carrying.EndDrag();
        if (rubsPart && part is { inDevice: true } && Level.HasIssue(part))
            level.RepairBench.SayApartFirst(part);
    }

    void EndPinch()
    {
        level.View.EndFirstZoom();
        level.View.SetZoom(level.View.zoom, soft: false);
    }

    void LetGoOfScrew(float x, float y, float t)
    {
        var held = level.Unscrewing.hold;
        level.Unscrewing.CancelHold();
        if (held is { back: true, live: false } && !level.Taps.DoubleTap(x, y, g.t, t))
            level.Taps.Tap(x, y);
        else if (held is { back: false, t: < 0.3f } && !level.Taps.DoubleTap(x, y, g.t, t))
            level.Taps.TapByScrew(held.p, new Vector2(x, y));
    }

    public void ReleaseAll(float t)
    {
        foreach (var (id, at) in ptrs.ToList())
            Up(id, at.X, at.Y, t);
        TurnButtonUp(t);
    }

    public bool HoldingSomething =>
        level.Screwdriver.drv.on || toolHeld || level.Styling.Sticking.stickerDrag != null || level.Carrying.Dragging
            || level.RepairBench.taskOpen;

    public bool HandsBusy => Touching || HoldingSomething;

    public int Fingers => ptrs.Count;

    public bool GestureOn => g.mode != Mode.None;

    public bool Pinching => g.mode == Mode.Pinch;

    public bool Scrubbing => scrubMode;

    public int LessonDowns => lessonDowns;
}
