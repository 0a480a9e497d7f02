namespace Velmora.Bench;

// Touches that belong to the dock, to a sticker, or to a cleaning or painting tool.
public sealed partial class BenchHands
{
    /// <summary>From the finger to the tip of the tool that it holds.</summary>
    const float TOOL_DX = -40, TOOL_DY = -96;

    const float ToolReach = 52;

    /// <summary>Stage units from the last of the work within which a cursor means that.</summary>
    const float Speck = 20;

    /// <summary>Stage units beside the work within which a stroke begins as well as on it.</summary>
    const float StrokeReach = 30;

    /// <summary>A stroke is under way, and so the tool is in the hand.</summary>
    public bool scrubMode { get; private set; }
    public bool toolHeld => scrubMode;

    /// <summary>What there was of the work as the stroke began, and when the last one ended that did some of it.</summary>
    float workThen, workedAt = float.NegativeInfinity, tookAt = float.NegativeInfinity;

    /// <summary>The finger that the dock has taken; -1 for none.</summary>
    int uiPtr = -1;

    /// <summary>From the pointer to the tip of the tool that it holds.</summary>
    public static Vector2 ToolTipOffset => Input.Lift(new Vector2(TOOL_DX, TOOL_DY));

    bool BenchToolOut => level.Cleaning.On || level.Refinishing.On;

    bool ToolAtHand => level.phase == Phase.Style ? level.Styling.PaintLoaded() : BenchToolOut;

    /// <summary>True when the touch is the dock's, a sticker's or a tool's.</summary>
    bool ToolDown(Vector2 at)
    {
        if (Dock.ui?.Down(g.id, at.X, at.Y) == true)
        {
            uiPtr = g.id;
            return true;
        }
        if (!BenchToolOut && level.Styling.Sticking.StickerDown(at.X, at.Y))
            return true;
        // Whoever rubs on as the part gets clean doesn't mean to turn it.
        if (level.Cleaning.RubsOn && OnBenchPart(at))
            return g.rubsOn = true;
        if (ReachesWork(at) || (ToolAtHand && ToolHit(at.X, at.Y)))
            TakeTool(at);
        return scrubMode;
    }

    bool OnBenchPart(Vector2 at) => level.Picking.OnOrNear(IsOnBench, at);

    /// <summary>
    /// A cursor on the part that is worked on, or at its rim, means the work, and the tool comes to it. The part is turned from farther off,
    /// with the right button, and, while it is cleaned, on a side that is done.
    /// </summary>
    bool ReachesWork(Vector2 at) => g.onWork = ToolAtHand && MeansWork(at);

    bool MeansWork(Vector2 at)
    {
        const int Looks = 9;
        var cleaning = level.Cleaning;
        if (!Input.ByMouse || level.Lock.InputLocked)
            return false;
        if (g.turnAsked == null && RubsToAndFro && level.Picking.IsNear(IsWorkedOn, at, StrokeReach))
            return true;
        if (level.phase == Phase.Style)
        {
            var styling = level.Styling;
            return JustBeside(styling.TakesPaint, at) ? g.turnAsked == null && styling.WantsPaintHere
                : styling.LiesAmidWork(at) && (!styling.Told || styling.BareWithin(at, at, Speck));
        }
        // Whoever sees something glow means that, whatever the words ask for, and may begin to rub anywhere on the part.
        if (cleaning is { On: true, Turning.Glows: true } && level.Picking.IsNear(IsOnBench, at, Speck)
            && (cleaning.Audit.DirtNear(at, Speck) || (IsTouched(at) && !cleaning.Turning.NothingHere)))
            return true;
        if (g.turnAsked != null)
            return false;
        if (!cleaning.On)
            return (OnBenchPart(at) || JustBeside(IsOnBench, at)) && level.Refinishing.RefinishScreenPoints(Looks).Count > 0;
        // Looking all over the part takes long, and most strokes begin on dirt.
        return IsTouched(at)
            ? cleaning.Audit.DirtNear(at, Speck) || !cleaning.Turning.NothingHere
            : JustBeside(IsOnBench, at) && !cleaning.Turning.Told && !cleaning.Turning.NothingHere;
    }

    bool IsTouched(Vector2 at) => level.Picking.PickPart(at) == level.RepairBench.benchPart;

    bool IsOnBench(Part part) => part == level.RepairBench.benchPart;

    bool IsWorkedOn(Part part) => level.phase == Phase.Style ? level.Styling.TakesPaint(part) : IsOnBench(part);

    /// <summary>
    /// A stroke did some of the work, and the next ones follow at once, this one too. It may have been the last that this side needed, which no hand
    /// notices so soon.
    /// </summary>
    bool RubsToAndFro => g.t - workedAt < Cleaning.RubsOnMs + StallMs;

    /// <summary>Falls with each bit that is done.</summary>
    float WorkLeft => level.phase == Phase.Style ? -(level.Styling.stylePart?.style.coat?.Recoloured ?? 0) : level.Cleaning.BenchDirt?.Amount() ?? 0;

    /// <summary>On the mat, so close to what is worked on that a stroke may begin here: as long as there is other mat from which to turn that.</summary>
    bool JustBeside(Func<Part, bool> worked, Vector2 at)
    {
        // From there on a hand finds room to turn the thing.
        const float Aside = 60;
        var thing = level.RepairBench.benchPart?.obj ?? level.device;
        var shown = level.StageRectOf(WorldFx.BoundsOf(thing));
        return shown.Grown(StrokeReach).Contains(at) && OnMat(at) && level.Badges.BadgeHit(at.X, at.Y) == null
            && level.Picking.IsNear(worked, at, StrokeReach) && Around(shown.Grown(Aside)).Any(IsFree);

        bool OnMat(Vector2 at) => level.Picking.PickPart(at) is not { } touched || (!touched.inDevice && !IsOnBench(touched));

        bool IsFree(Vector2 at) => new Rect(0, world.topInset, world.w, world.h - world.topInset).Contains(at) && OnMat(at) && UiInput.Hit(at) == null;

        static IEnumerable<Vector2> Around(Rect frame) =>
            from x in Enumerable.Range(0, 3)
            from y in Enumerable.Range(0, 3)
            where (x, y) != (1, 1)
            select frame.Min + frame.Size * new Vector2(x, y) / 2;
    }

    /// <summary>
    /// What a press beside the part means shows only as it moves: the work, if it leads there, or else a turn. A mere dab may miss the dirt,
    /// too.
    /// </summary>
    bool LeadsOntoWork(Vector2 at)
    {
        // So far on, a stroke must have come near the part.
        const float Ahead = 12, PaintsAhead = 90, GapReach = 90;
        var (audit, way) = (level.Cleaning.Audit, (at - g.Start).Normalised);
        if (!Input.ByMouse || g.mode != Mode.Pending || g.aim.part != null || g.turnAsked != null || level.Lock.InputLocked)
            return false;
        if (level.phase == Phase.Style && ToolAtHand && level.Picking.IsNear(static part => part.inDevice, g.Start, StrokeReach))
            return level.Styling.BareWithin(g.Start, g.Start + PaintsAhead * way, Speck);
        return !level.Cleaning.On ? ReachesWork(g.Start + Ahead * way)
            : Vector2.Distance(g.Start, at) <= RestSlop ? audit.DirtNear(g.Start, Speck)
            : (OnBenchPart(g.Start + Ahead * way) || level.Picking.IsAmid(IsOnBench, g.Start, GapReach)) && audit.DirtOnWay(g.Start, way);
    }

    void TakeTool(Vector2 finger)
    {
        var tip = finger + ToolTipOffset;
        (scrubMode, g.mode, workThen) = (true, Mode.None, WorkLeft);
        GameAudio.Play("lift");
        if (level.phase == Phase.Style)
        {
            level.Styling.BeginStroke();
            level.Cleaning.Pose.ToolOn(tip.X, tip.Y, level.inner, null);
            return;
        }
        level.Cleaning.Motors.NewToolStartSfx();
        level.Refinishing.RefinishPickUp();
        level.Cleaning.Sounds.NoteRub(tip, fresh: true);
        level.Cleaning.ScrubAt(tip.X, tip.Y, place: true, streak: false);
    }

    bool ToolMove(Vector2 finger)
    {
        if (uiPtr != -1)
        {
            Dock.ui?.Move(uiPtr, finger.X, finger.Y);
            return true;
        }
        bool resting = Vector2.Distance(g.Start, finger) <= RestSlop;
        if (level.Styling.Sticking.StickerTouched)
        {
            if (level.Styling.Sticking.StickerDragging || !resting)
                level.Styling.Sticking.MoveTouched(finger.X, finger.Y);
            return true;
        }
        if (!resting && LeadsOntoWork(finger))
            TakeTool(g.Start);
        if (!scrubMode)
            return false;

        var tip = finger + ToolTipOffset;
        if (level.phase == Phase.Style)
            level.Styling.PaintPath(tip.X, tip.Y);
        else
            level.Cleaning.Stroke(g.Last + ToolTipOffset, tip);
        level.Cleaning.Pose.ToolFollow(tip.X, tip.Y);
        g.Last = finger;
        return true;
    }

    bool ToolUp(Vector2 finger)
    {
        if (uiPtr != -1)
        {
            uiPtr = -1;
            Dock.ui?.Up(g.id, finger.X, finger.Y);
            return true;
        }
        if (level.Styling.Sticking.StickerTouched)
        {
            level.Styling.Sticking.LetGoOfTouched(finger.X, finger.Y);
            return true;
        }

        bool painting = level.phase == Phase.Style && scrubMode;
        if (painting)
            level.Styling.PaintFlush();
        level.Styling.stylePart?.style.coat?.Lift();
        if (painting)
            level.Styling.PaintLiftFinish();

        if (LeadsOntoWork(finger))
            TakeTool(g.Start);
        if (!scrubMode)
            return false;
        scrubMode = false;
        if (WorkLeft < workThen)
            workedAt = tookAt = Level.Now;
        else if (RubsToAndFro)
            workedAt = Cleaning.StillUnaware(tookAt);
        level.Memory.NoteChange();
        level.Cleaning.Pose.LetGo(finger);
        level.Refinishing.RefinishLetGo();
        return true;
    }

    public bool ToolHit(float x, float y)
    {
        var (at, pose) = (new Vector2(x, y), level.Cleaning.Pose);
        if (pose.RigNow is not { visible: true } rig)
            return false;
        // A finger takes the paint brush at its hair; a cursor is aimed, and most often at the handle.
        bool hit = Vector2.Distance(world.Project(rig.outer.Position), at) < ToolReach || pose.TakesInFlight(at, ToolReach)
            || ((rig != level.Cleaning.Tools.paintT || Input.ByMouse) && pose.ToolDrawn(rig).Contains(at));
        return hit && !TurnsOn;
    }

    /// <summary>Whoever has finished the work in view and presses again at once wants to turn it, and not the tool that is still flying home.</summary>
    bool TurnsOn => Input.ByMouse && level.Cleaning.Pose.FliesHome
        && (level.phase == Phase.Style ? !level.Styling.WantsPaint : level.Cleaning.Turning.NothingHere);

    /// <summary>A finger that lands on the tool while another still turns the part takes the tool again, instead of pinching.</summary>
    bool RetakeTool(float x, float y) =>
        ptrs.ContainsKey(turnId) && g.id == -1 && level.phase != Phase.Style && BenchToolOut && ToolHit(x, y);
}
