namespace Velmora.Bench;

/// <summary>The fingers on the bench, in stage units and the milliseconds of the level's clock: what each touch becomes.</summary>
public sealed partial class BenchHands(Level level) : Topic(level)
{
    public const float SCREW_REACH = 40;

    /// <summary>How far a finger may wander and still rest; one that turns a screw is forgiven more.</summary>
    public const float RestSlop = 8, TurningSlop = 24;

    const float LongestTapMs = 600;

    /// <summary>Let go now, the press is a click, though a mouse may be holding something already.</summary>
    public bool Clicks => g.strayed <= Input.ClickSlop(RestSlop);

    /// <summary>Milliseconds for which a swipe that leads another way than the part comes out turns the device instead.</summary>
    const float PULL_DWELL = 160;

    public Gesture g { get; private set; } = new();

    /// <summary>The last stage point of each finger that is down.</summary>
    public readonly Dictionary<int, Vector2> ptrs = [];

    /// <summary>What the hand turns. Whatever takes its place on the stage stays as it is.</summary>
    Node? turned;

    /// <summary>The part that a hint has just pointed at, and the job's time until which a finger pulls it out whichever way it swipes.</summary>
    (Part part, float until)? pointed;

    /// <summary>How often a first finger has landed.</summary>
    public int LessonDowns { get; private set; }

    /// <summary>A finger is down, or the mouse's other button.</summary>
    public bool Touching => ptrs.Count > 0 || turnId != -1;

    /// <summary>A lift is only seen with the next frame: what a stalled frame adds to a press is not the player's.</summary>
    public static float StallMs => Maths.Clamp(1000 * Engine.Clock.UnscaledDelta - 100, 0, 2000);

    public void Down(int id, float x, float y, double t)
    {
        TouchDots.Down(id, x, y);
        level.View.NoteTouch();
        var at = ptrs[id] = new Vector2(x, y);

        if (level.Finale.ShowTakesTouch() || ptrs.Count > 2)
            return;
        if (ptrs.Count == 2 && !RetakeTool(x, y))
        {
            SecondFingerDown(id, at);
            return;
        }

        g.id = id;
        if (Input.ByMouse && level.Hints.demo.on && level.Picking.AimAt(x, y).on is Touched.Screw or Touched.Driver)
            level.Hints.EndDriverDemo();
        if (level.Hints.demo.on || level.Script.Down(x, y))
        {
            g.mode = Mode.None;
            return;
        }
        BeginGesture(at, t);
        if (level.Finale.Toy.Press(x, y) || GiveTo(TakerAt(at), at))
            g.mode = Mode.None;
        else
            TakeAim(x, y);
    }

    void BeginGesture(Vector2 at, double t)
    {
        g = new Gesture { id = g.id, mode = Mode.Pending, Start = at, Last = at, t = t, turnAsked = Pointer.TurnAsked };
        if (ptrs.Count == 1)
            LessonDowns++;
        bool fetches = level is { Rebuilding: true, View.TurnsByItself: true }
            && (level.Picking.AimAt(at.X, at.Y).on is Touched.Loose or Touched.Dish or Touched.Driver);
        level.View.StopSpin(turnsOn: fetches);
    }

    /// <summary>What the press means is decided here, once, and holds until the finger is lifted.</summary>
    void TakeAim(float x, float y)
    {
        (g.aim, g.early) = (level.Picking.AimAt(x, y), Input.ByMouse && level.View.TurnsByItself);
        g.taker = MayLeadOntoWork ? Taker.ShownAsItMoves : Taker.None;
        if (g.aim.part != null)
            level.Errands.GiveWay(g.aim.part);
        switch (g.aim)
        {
            case (Touched.Driver, _, _):
                TakeDriver(g.Start);
                break;
            // A mouse may drag a screw out.
            case (Touched.Dish, _, _) when !Input.ByMouse:
                g.mode = Mode.None;
                level.Screwdriver.SayScrewsGoBack();
                break;
            case (Touched.Screw, { } screw, _) when !level.Lock.HandsOff:
                TakeScrew(screw);
                break;
            case (Touched.Seated, { } part, _):
                PressFitted(part);
                g.glowed = HiddenScrewAt(g.Start);
                // Whether the click is the first of two, and what is in the way, shows only later.
                if (Input.ByMouse && !level.Rebuilding && !part.busy && !level.Order.MayComeOut(part))
                    level.Cues.Dip(part);
                break;
            // A plain thing only rocks, and a swipe that begins there still turns the device.
            case (Touched.Desk, _, _):
                GameAudio.Play("tap");
                if (LookScene.Instance?.TapDesk(x, y) != "prop")
                    g.mode = Mode.None;
                break;
        }
    }

    void TakeDriver(Vector2 at)
    {
        level.Errands.GiveWay();
        level.Screwdriver.GrabDriver(at);
        g.mode = Mode.Driver;
    }

    void TakeScrew(Part screw)
    {
        level.Errands.GiveWay();
        g.mode = Mode.Hold;
        level.Unscrewing.Grip(screw, back: level.Rebuilding);
    }

    /// <summary>What still moved as the finger landed may lie still now, with the finger still on it.</summary>
    public void TickPress()
    {
        // Whoever pressed anew while the part's next tool was on its way has it as soon as it has come.
        if (g is { id: not -1, taker: Taker.CleanPart } && level.Refinishing.On && level.Cleaning.IsAnew(g.t) && MeansWork(g.Last))
            GiveTo(Taker.Work, g.Last);
        if (g.mode != Mode.Pending || level.Lock.HandsOff)
            return;
        // Whoever has turned it over sees the screw coming.
        if (g.early && Clicks && !level.View.TurnsByItself)
            g.aim = level.Picking.AimAt(g.Last.X, g.Last.Y) is { on: Touched.Screw } screw ? screw : g.aim;
        g.early &= level.View.TurnsByItself;
        if (g.aim.on == Touched.OnBench && MeansWork(g.Last))
            GiveTo(Taker.Work, g.Last);
        else if (Clicks && g.aim is (Touched.Screw, { busy: false, inDevice: true } screw, _))
            TakeScrew(screw);
        else if (Clicks && HoldsInVain)
            AnswerHold(g.aim.part!);
        else if (Vector2.Distance(g.Start, g.Last) > RestSlop)
            DecideSwipe(g.Last);
    }

    void AnswerHold(Part held)
    {
        if (g.glowed is not { } hidden)
        {
            _ = level.Refusals.Answer(held, Asked.Pull);
            return;
        }
        g.answered = true;
        _ = level.View.LookInto(hidden, 0.6f);
    }

    /// <summary>
    /// A screw that can't be seen from here: who presses the well in which it sits means that, and so does who presses where it glows as the
    /// answer through what hides it, and would pass for something on this side.
    /// </summary>
    Part? HiddenScrewAt(Vector2 at)
    {
        const float Reach = 24;
        var ghosts = level.Marks.Ghosts;
        return !Input.ByMouse ? null : level.parts.Find(part => part is { screw: true, inDevice: true } && !level.Sight.ScrewSeen(part)
            && ((level.Hints.PointsOut(part) && IsNear(ghosts.HoleNearest(part, at))) || InWell(part)));

        bool IsNear(Vector3 point) => Vector2.Distance(world.Project(point), at) < Reach;

        bool InWell(Part screw) => !level.Rebuilding && level.Order.CanRemove(screw) && !level.Order.MayComeOut(g.aim.part!)
            && IsNear(ghosts.WellNearest(screw, at)) && ghosts.ShowsWellOnly(screw);
    }

    /// <summary>The button rests on a screw or a part as if that could be turned out, and it can't come yet.</summary>
    bool HoldsInVain => Input.ByMouse && !g.answered && !g.early && g.aim is (Touched.Seated, { busy: false } part, _) && !level.Rebuilding
        && Level.Now - g.t > BackDwellMs + StallMs && !level.Order.MayComeOut(part);

    void SecondFingerDown(int id, Vector2 at)
    {
        if (TurnFingerDown(id, at))
            return;
        if (turnId != -1)
        {
            turnId = -1;
            level.View.SnapSoon();
        }
        if (level.Carrying.dragging != null || g.mode is Mode.Drag or Mode.Driver || scrubMode || g.taker == Taker.Dock
            || level.Styling.Sticking.StickerTouched)
            return;

        if (g.mode == Mode.Hold)
            level.Unscrewing.CancelHold();
        g.mode = Mode.Pinch;
        g.pinchD = MathF.Max(10, FingerSpread());
        g.pinchZ = level.View.zoom;
    }

    float FingerSpread() => Vector2.Distance(ptrs.Values.First(), ptrs.Values.ElementAt(1));

    public void Move(int id, float x, float y)
    {
        TouchDots.Move(id, x, y);
        if (!ptrs.ContainsKey(id))
            return;
        var at = ptrs[id] = new Vector2(x, y);
        if (id == g.id)
            g.StrayTo(at);

        if (id == turnId)
            TurnFingerMove(at);
        else if (g.mode == Mode.Pinch && ptrs.Count >= 2)
            level.View.SetZoom(g.pinchZ * MathF.Pow(FingerSpread() / g.pinchD, 0.8f), soft: true);
        else if (id == g.id && g.mode == Mode.Driver)
            level.Screwdriver.drv.Finger = level.Carrying.OnStage(at);
        else if (id == g.id && !ToolMove(at))
            MoveGesture(at);
    }

    /// <summary>With the window's size, the stage has changed under a cursor that rests. That was no way of the hand.</summary>
    public void StageSlid(Vector2 by)
    {
        (g.Start, g.Last, turnLast) = (g.Start + by, g.Last + by, turnLast + by);
        if (scrubMode && level.phase == Phase.Style)
            level.Styling.BeginStroke();
    }

    /// <summary>The mouse has been here since the last frame. A rub goes all the way, not just from where it was to where it is.</summary>
    public void Pass(Vector2 at)
    {
        const float Apart = 10;
        if (scrubMode && Vector2.Distance(at, g.Last) >= Apart)
            Move(g.id, at.X, at.Y);
    }

    void MoveGesture(Vector2 at)
    {
        float moved = Vector2.Distance(g.Start, at);
        if (g.mode == Mode.Hold && moved > (level.Unscrewing.hold is { live: true } ? TurningSlop : Input.ClickSlop(RestSlop)))
        {
            level.Unscrewing.CancelHold();
            TurnOrLean(at);
        }
        if (g.mode == Mode.Pending && moved > RestSlop)
            DecideSwipe(at);

        if (g.mode == Mode.Drag)
            level.Carrying.DragTo(at.X, at.Y);
        else if (g.mode == Mode.Rotate && turned != level.View.OnStage)
            g.mode = Mode.None;
        // Both buttons turn no faster than one.
        else if (g.mode == Mode.Rotate && !HoldsOffTurns && turnId == -1)
            level.View.AddTurn(at - g.Last);
        g.Last = at;
    }

    /// <summary>While the device turns by itself, what a mouse swipes is kept until then.</summary>
    bool HoldsOffTurns => Input.ByMouse ? level.Lock.HandsOff : level.Lock.InputLocked;

    /// <summary>
    /// A swipe takes the part on which it began, or turns the device. While the part can't be had yet, since something still moves, it stays
    /// undecided.
    /// </summary>
    void DecideSwipe(Vector2 at)
    {
        // It has only just come there, and its tool with it.
        if (Input.ByMouse && g.aim.on == Touched.OnBench && level.RepairBench.benchBusy)
            return;
        // Nor does what lies there now follow the second of two clicks.
        if (Clicks && level.Taps.IsSecondOfTwo)
            return;
        // Who rubs on where a part got clean doesn't mean to take or turn the device that stands there again.
        if (Input.ByMouse && g.aim.on is (Touched.Nothing or Touched.Seated) && level.Cleaning.RubsOnAt(g.Start, g.t))
        {
            (g.mode, g.taker) = (Mode.None, Taker.CleanPart);
            return;
        }
        // A screw that is dragged out of the dish goes where it is meant to, but at the tip of the screwdriver.
        if (g.aim.on == Touched.Dish)
        {
            TakeDriver(at);
            return;
        }
        var part = g.aim.part;
        bool loose = g.aim.on == Touched.Loose && StillThere && (Input.ByMouse || !part!.busy);
        bool seated = g.aim.on == Touched.Seated && (level.Rebuilding ? ComesBack(part!) : ComesOut(part!, at - g.Start));
        if ((seated || loose) && (level.Lock.HandsOff || part!.busy || (seated && level.Order.ComesFree(part))))
        {
            if (!Clicks)
                level.Errands.GiveWay();
            return;
        }
        if (seated)
            level.Carrying.PullOut(part!, at.X, at.Y);
        else if (loose)
            level.Carrying.StartDrag(part!, at.X, at.Y);
        else
            TurnOrLean(at);
    }

    bool ComesOut(Part part, Vector2 swipe) => Input.ByMouse
        ? !part.screw && (level.Order.MayComeOut(part) || level.Order.ComesFree(part))
        : level.Order.ReadyToPull(part) && (Level.Now - g.t >= PULL_DWELL || PullAnyWay(part) || SlidesOut(part, swipe));

    bool PullAnyWay(Part part) => level.index == 0 || (pointed is var (shown, until) && shown == part && level.time < until);

    /// <summary>A part that comes towards the player does so for any swipe.</summary>
    bool SlidesOut(Part part, Vector2 swipe) =>
        level.Sight.OutOnScreen(part) is not { } way || Vector2.Dot(way, swipe.Normalised) > -0.3f;

    public void PointPart(Part part, float seconds) => pointed = (part, level.time + seconds);

    void TurnOrLean(Vector2 at)
    {
        if (PulledInVain(at - g.Start) is { } held)
        {
            // It wouldn't follow anyway.
            if (Clicks)
                return;
            g.mode = Mode.Lean;
            level.Leaning.Begin(held);
            return;
        }
        level.Errands.GiveWay();
        level.Leaning.Forget();
        (g.mode, turned, g.Last) = (Mode.Rotate, level.View.OnStage, g.Start);
        if (Input.ByMouse && level.Picking.PickPart(g.Start) is { inDevice: true })
            level.Styling.BrushedAstray();
        level.Script.TurnedByPlayer();
    }

    /// <summary>
    /// A cursor points at one part of the device, so a drag there means that, and not a turn: unless a turn was asked for, the device fills
    /// the picture, or little else is left of it.
    /// </summary>
    Part? PulledInVain(Vector2 swipe)
    {
        bool asked = g.turnAsked is { } way && Vector2.Dot(way == Vector2.Zero ? new(MathF.Sign(swipe.X), 0) : way, swipe.Normalised) > 0.7f;
        if (!Input.ByMouse || !level.AtDevice || level.Rebuilding || asked || level.View.FillsPicture || NothingToTakeHere())
            return null;
        return g.aim switch
        {
            (Touched.Screw, _, { } beside) => beside,
            (Touched.Seated, var part, _) => part,
            (Touched.Loose, _, _) => null,
            _ => level.Picking.JustMissed(g.Start),
        };
    }

    /// <summary>The last part to take out is on another side.</summary>
    bool NothingToTakeHere() => level.Order.LeftToTakeOut <= 1
        && !level.parts.Exists(part => part.inDevice && level.Order.TearSet.Contains(part) && !level.Sight.IsHidden(part));

    public void Up(int id, float x, float y, double t)
    {
        TouchDots.Up(id, x, y);
        if (!ptrs.Remove(id))
            return;
        if (id == turnId)
        {
            TurnFingerUp(t);
            return;
        }
        if (id != g.id && g.mode != Mode.Pinch)
            return;

        var at = new Vector2(x, y);
        if (id == g.id)
        {
            g.StrayTo(at);
            if (Clicks)
                LeaveAsItWas(t);
            level.Finale.TouchEnded(turned: g.mode == Mode.Rotate);
        }
        ClearBack();
        if (g.taker == Taker.CleanPart)
            level.Cleaning.NoteRub();
        if (!ToolUp(at))
            EndGesture(at, t);
        else if (g.taker == Taker.Work && Vector2.Distance(g.Start, at) <= RestSlop)
            level.Taps.DoubleTap(at, t);
        (g.mode, g.id, g.aim) = (Mode.None, -1, default);
    }

    /// <summary>It was a click after all: what had begun to follow the mouse goes back, and the press means what it did as it landed.</summary>
    void LeaveAsItWas(double t)
    {
        // A small turn that takes its time was meant.
        if (g.mode == Mode.Rotate && t - g.t > LongestTapMs + StallMs)
            return;
        if (g.mode == Mode.Rotate)
            level.View.TurnBack();
        if (g.mode == Mode.Rotate || (g.mode == Mode.Drag && level.Carrying.LieBack()))
            g.mode = Mode.Pending;
    }

    void EndGesture(Vector2 at, double t)
    {
        level.View.LetGo(t, turned: g.mode == Mode.Rotate);
        switch (g.mode)
        {
            case Mode.Pinch:
                level.View.EndFirstZoom();
                level.View.SetZoom(level.View.zoom, soft: false);
                break;
            case Mode.Pending when Input.ByMouse && !Clicks && PulledAt is { } part:
                level.Carrying.CarryLater(part, g.Start, at);
                break;
            case Mode.Pending when g.aim.on == Touched.Dish:
                level.Screwdriver.SayScrewsGoBack();
                break;
            case Mode.Pending when !g.answered && (Input.ByMouse || t - g.t < LongestTapMs + StallMs) && Clicks:
                // Two holes that are clicked quickly may lie side by side.
                if (g.aim.on == Touched.Hole || OnScrew
                    || (!level.Taps.DoubleTap(at, t) && !(Mat.TidyMat && g.strayed <= RestSlop && level.Taps.BareMatDoubleTap(at, t))))
                    level.Taps.Tap(g.aim, g.Start);
                break;
            case Mode.Rotate:
                level.View.SnapSoon();
                break;
            case Mode.Drag:
                if (Clicks)
                    level.Taps.NoteTaken(g.Start);
                level.Carrying.EndDrag();
                break;
            case Mode.Hold:
                LetGoOfScrew(at, t);
                break;
            case Mode.Driver:
                level.Screwdriver.PutDriverDown();
                break;
        }
    }

    /// <summary>What the finger landed on may have gone in or out since, or to the repair bench.</summary>
    bool StillThere => level.Errands.PlaceOf(g.aim.part) == g.aim.on;

    /// <summary>What a mouse has pulled at before it could come.</summary>
    Part? PulledAt => StillThere && (g.aim.on == Touched.Loose || (g.aim.on == Touched.Seated && !level.Rebuilding)) ? g.aim.part : null;

    /// <summary>Whoever clicks twice on a screw wants that out, and not another side.</summary>
    bool OnScrew => Input.ByMouse && g.aim.on == Touched.Screw && g.aim.beside == g.aim.part;

    void LetGoOfScrew(Vector2 at, double t)
    {
        const float Tapped = 0.3f;
        float turnedFor = level.Unscrewing.hold?.t ?? Tapped;
        // A slow frame shows the release before the screw has turned for all of the press.
        if (level.Unscrewing.FinishedAfter(t - g.t - StallMs))
            return;
        bool tooEarly = Input.ByMouse && level.Unscrewing.Holding && !level.Rebuilding && turnedFor >= Tapped;
        level.Unscrewing.CancelHold();
        if (tooEarly)
            level.Taps.HoldTip(g.aim.part!);
        else if (turnedFor < Tapped && (OnScrew || !level.Taps.DoubleTap(at, t)))
            level.Taps.Tap(g.aim, g.Start);
    }

    /// <summary>The hand is taken off whatever it holds, as by another window. What it has only pressed stays as it is.</summary>
    public void ReleaseAll(double t)
    {
        if (g.mode == Mode.Driver)
            level.Screwdriver.PutDriverDown(byPlayer: false);
        level.Unscrewing.CancelHold();
        if (g.mode is Mode.Driver or Mode.Hold or Mode.Pending)
            g.mode = Mode.None;
        g.strayed = float.PositiveInfinity;
        if (g.taker == Taker.Dock)
            Dock.ui?.Cancel(g.id);
        foreach (var (id, at) in ptrs.ToList())
            Up(id, at.X, at.Y, t);
        TurnButtonUp(t);
    }

    public bool HoldingSomething =>
        level.Screwdriver.drv.on || toolHeld || level.Styling.Sticking.stickerDrag != null || level.Carrying.Dragging
            || level.RepairBench.taskOpen;

    /// <summary>A sequence, a finger or the screwdriver is moving this part.</summary>
    public bool InHand(Part part) =>
        part.busy || part == level.Carrying.dragging || part == level.Unscrewing.hold?.p || part == level.Screwdriver.drv.pry?.p;

    public bool HandsBusy => Touching || HoldingSomething;

    public int Fingers => ptrs.Count;

    public bool GestureOn => g.mode != Mode.None;

    public bool Pinching => g.mode == Mode.Pinch;

    public bool Scrubbing => scrubMode;
}
