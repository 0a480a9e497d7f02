namespace Velmora.Bench;

// Fingers on the bench, in stage units and the milliseconds of Now: what each touch becomes.
public sealed partial class Level
{
    /// <summary>Seconds after a landing in which a swipe against a part's way out turns the device instead of pulling the part.</summary>
    const float PULL_DWELL = 0.16f;

    const float SCREW_REACH = 40;

    /// <summary>How far a finger may wander and still rest; one that turns a screw is forgiven more.</summary>
    const float RestSlop = 8, TurningSlop = 24;

    const float LongestTapMs = 600;

    public readonly Gesture g = new();

    /// <summary>The last stage point of each finger that is down.</summary>
    public readonly Dictionary<int, Vector2> ptrs = [];

    /// <summary>How often a first finger has landed.</summary>
    public int lessonDowns;

    public int PointerCount => ptrs.Count;
    public bool lessonDemoOn => Hints.demo.on;

    public bool InputLocked => time < inputLockedUntil;

    /// <summary>A finger is down, or the mouse's other button.</summary>
    public bool Touching => ptrs.Count > 0 || turnId != -1;

    /// <summary>The device is on its stand and the job is being worked on.</summary>
    public bool AtDevice => phase == Phase.Work && benchPart == null && !lost;

    /// <summary>A lift is only seen with the next frame: what a stalled frame adds to a press is not the player's.</summary>
    static float StallMs => Maths.Clamp(1000 * Engine.Clock.UnscaledDelta - 100, 0, 2000);

    static string ScrewsGoBack =>
        Lang.T("Bench/Screws_Go_Back_With_The", "Screws go back with the SCREWDRIVER: drag it to the hole");

    void LockInput(float seconds) => inputLockedUntil = MathF.Max(inputLockedUntil, time + seconds);

    public void Down(int id, float x, float y, float t)
    {
        TouchDots.Down(id, x, y);
        untouched = 0;
        Hints.NoteInput();
        ptrs[id] = new Vector2(x, y);

        if (Finale.ShowTakesTouch() || ptrs.Count > 2)
            return;
        if (ptrs.Count == 2 && !RetakeTool(x, y))
        {
            SecondFingerDown(id, x, y);
            return;
        }

        g.id = id;
        if ((Hints.demo.on && !TakesOverDemo(x, y)) || Script.Down(x, y))
        {
            g.mode = Mode.None;
            return;
        }
        BeginGesture(x, y, t);
        if (ToolDown(x, y) || DriverDown(x, y) || (phase == Phase.Work && DeviceDown(x, y)) || BackDown(x, y))
            return;
        g.dragPart = phase == Phase.Done || lost ? null : LooseAt(x, y);
    }

    void SecondFingerDown(int id, float x, float y)
    {
        if (TurnFingerDown(id, x, y))
            return;
        if (turnId != -1)
            (turnId, snapPending) = (-1, true);
        if (dragging != null || g.mode is Mode.Drag or Mode.Driver || scrubMode || uiPtr != -1 || Styling.StickerTouched)
            return;

        if (g.mode == Mode.Hold)
            CancelHold();
        g.dragPart = g.takePart = null;
        g.mode = Mode.Pinch;
        g.pinchD = MathF.Max(10, FingerSpread());
        g.pinchZ = zoom;
    }

    float FingerSpread() => Vector2.Distance(ptrs.Values.First(), ptrs.Values.ElementAt(1));

    void BeginGesture(float x, float y, float t)
    {
        (g.sx, g.sy, g.lx, g.ly, g.t) = (x, y, x, y, t);
        g.mode = Mode.Pending;
        g.dragPart = g.takePart = stuckPart = null;
        if (ptrs.Count == 1)
            lessonDowns++;
        StopSpin();
    }

    /// <summary>A loose part or a badge that lies over the screwdriver is taken first.</summary>
    public bool TakesDriver(float x, float y) =>
        DriverReady && driver!.Hit(x, y) && PickPart(x, y) is not { inDevice: false, busy: false } && Badges.BadgeHit(x, y) == null;

    /// <summary>
    /// Whoever reaches for the tool that shows itself, or for a screw, has understood. The tool is also reached for where it lay.
    /// </summary>
    bool TakesOverDemo(float x, float y)
    {
        bool atDock = driver!.DockLine() is var (tip, end, _, _)
            && Enumerable.Range(1, 9).Any(tenth => Vector2.Distance(world.Project(Vector3.Lerp(tip, end, tenth / 10f)), new Vector2(x, y)) < 34);
        if (!atDock && !TakesDriver(x, y) && ScrewAt(x, y, CanRemove) == null)
            return false;
        Hints.EndDriverDemo();
        if (atDock)
            driver.BackInDock();
        return true;
    }

    bool DriverDown(float x, float y)
    {
        if (!TakesDriver(x, y))
            return false;
        GrabDriver(x, y);
        g.mode = Mode.Driver;
        return true;
    }

    /// <summary>True when the touch is used up; otherwise it may have noted a part to pull out.</summary>
    bool DeviceDown(float x, float y)
    {
        if (benchPart == null && tearDone && Assembling && Hints.HintPart() is { screw: true, inDevice: false }
            && LookScene.Instance?.TapDesk(x, y) == "dish")
        {
            driver?.Shake(2);
            ToastMsg(ScrewsGoBack, 2400);
            g.mode = Mode.None;
            return true;
        }
        if (!AtDevice || InputLocked || Badges.BadgeHit(x, y) != null)
            return false;

        if (ScrewAt(x, y, CanRemove) is { } screw)
        {
            hold = new Hold(screw);
            g.mode = Mode.Hold;
            return true;
        }
        var meant = ResolveTake(x, y);
        g.takePart = meant != null && ReadyToPull(meant) ? meant : null;
        NoteStuck(meant);
        return false;
    }

    public void Move(int id, float x, float y)
    {
        TouchDots.Move(id, x, y);
        if (!ptrs.ContainsKey(id))
            return;
        ptrs[id] = new Vector2(x, y);

        if (id == turnId)
            TurnFingerMove(x, y);
        else if (g.mode == Mode.Pinch && ptrs.Count >= 2)
            SetZoom(g.pinchZ * MathF.Pow(FingerSpread() / g.pinchD, 0.8f), soft: true);
        else if (id == g.id && g.mode == Mode.Driver)
            drv.Finger = OnStage(new Vector2(x, y));
        else if (id == g.id && !ToolMove(x, y))
            MoveGesture(new Vector2(x, y));
    }

    void MoveGesture(Vector2 at)
    {
        float moved = Vector2.Distance(g.Start, at);
        if (g.mode == Mode.Hold && moved > (hold is { live: true } ? TurningSlop : RestSlop))
        {
            CancelHold();
            g.mode = Mode.Rotate;
            Script.TurnedByPlayer();
        }
        BackMove(at.X, at.Y, moved);
        if (g.mode == Mode.Pending && moved > RestSlop)
            DecideSwipe(at);

        if (g.mode == Mode.Drag)
            DragTo(at.X, at.Y);
        else if (g.mode == Mode.Rotate && !InputLocked)
            AddTurn(at - g.Last);
        g.Last = at;
    }

    /// <summary>
    /// Under the input lock, a finger on a part that could come out stays undecided: it may still pull when the lock ends.
    /// </summary>
    void DecideSwipe(Vector2 at)
    {
        bool early = Now - g.t < PULL_DWELL * 1000;
        if (g.takePart is { } wanted && early && !PullAnyWay(wanted) && !SlidesOut(wanted, at.X - g.sx, at.Y - g.sy))
            g.takePart = null;

        if (!InputLocked && g.takePart is { } seated && CanRemove(seated))
        {
            PullOut(seated, at.X, at.Y);
            g.takePart = null;
        }
        else if (!InputLocked && g.dragPart is { busy: false, inDevice: false } lying)
        {
            StartDrag(lying, at.X, at.Y);
        }
        else if (!InputLocked && PullsInVain())
        {
            g.mode = Mode.None;
        }
        else if (!InputLocked || g.takePart == null)
        {
            g.mode = Mode.Rotate;
            Script.TurnedByPlayer();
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
            Finale.TouchEnded(turned: g.mode == Mode.Rotate);
        if (id != g.id && g.mode != Mode.Pinch)
            return;

        ClearBack();
        if (g.mode == Mode.Pinch)
            EndPinch();
        else if (!ToolUp(x, y))
            EndGesture(x, y, t);
        g.dragPart = g.takePart = null;
        g.mode = Mode.None;
        g.id = -1;
    }

    void EndGesture(float x, float y, float t)
    {
        if (g.mode != Mode.Rotate || t - spinAt > FlingMs)
            spin = Vector3.Zero;

        switch (g.mode)
        {
            case Mode.Pending when t - g.t < LongestTapMs + StallMs:
                if (!DoubleTap(x, y, g.t, t) && !(Mat.TidyMat && BareMatDoubleTap(x, y, t)))
                    Tap(x, y);
                break;
            case Mode.Rotate:
                snapPending = !AnswerPull(new Vector2(x, y), t);
                break;
            case Mode.Drag:
                EndDrag();
                break;
            case Mode.Hold:
                LetGoOfScrew(x, y, t);
                break;
            case Mode.Driver:
                PutDriverDown();
                break;
        }
    }

    void EndPinch()
    {
        EndFirstZoom();
        SetZoom(zoom, soft: false);
    }

    void LetGoOfScrew(float x, float y, float t)
    {
        var held = hold;
        CancelHold();
        if (held is { back: true, live: false } && !DoubleTap(x, y, g.t, t))
            Tap(x, y);
        else if (held is { back: false, t: < 0.3f } && !DoubleTap(x, y, g.t, t))
            HoldTip(held.p);
    }

    public void ReleaseAll(float t)
    {
        foreach (var (id, at) in ptrs.ToList())
            Up(id, at.X, at.Y, t);
        TurnButtonUp(t);
    }
}
