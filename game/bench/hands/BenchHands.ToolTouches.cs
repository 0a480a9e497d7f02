namespace Velmora.Bench;

/// <summary>Who has a press. From the dock to the tool they are asked in this order, and the first that wants it has it.</summary>
public enum Taker
{
    /// <summary>None of those below. It is for the part, or whatever else <see cref="Picking.AimAt"/> finds there.</summary>
    None,

    /// <summary>The dock, with its buttons and its card.</summary>
    Dock,

    /// <summary>A sticker that is on the device already.</summary>
    Sticker,

    /// <summary>A part that has just got clean. The hand hasn't noticed, and doesn't mean to turn it: nothing happens.</summary>
    CleanPart,

    /// <summary>The work. A mouse means that by a press on it or just beside it, and the tool comes there.</summary>
    Work,

    /// <summary>The tool, where it waits or on its way home.</summary>
    Tool,

    /// <summary>
    /// Nobody, as no part wants it either, and so not known until it moves: the tool, if the stroke leads onto work, or else it is a turn.
    /// </summary>
    ShownAsItMoves,
}

// Whose a press is, before any part may have it. Asking changes nothing; what comes of it is in BenchHands.Strokes.cs.
public sealed partial class BenchHands
{
    /// <summary>
    /// Stage units beside the work within which a stroke begins as well as on it. With more, one that is to turn the part must begin farther away.
    /// </summary>
    const float StrokeReach = 30;

    /// <summary>
    /// Stage units from the last of the work within which a cursor means that. With more, a press farther from the last speck goes for it, and doesn't
    /// turn the side that is done.
    /// </summary>
    const float Speck = 20;

    /// <summary>
    /// Stage units from the tip of the tool, or from its way home, within which a press takes it. With more, fewer presses there turn the part.
    /// </summary>
    const float ToolReach = 52;

    Taker TakerAt(Vector2 at) =>
        Dock.ui?.Takes(g.id, at.X, at.Y) == true ? Taker.Dock
        : !BenchToolOut && level.Styling.Sticking.StickerAt(at.X, at.Y) != null ? Taker.Sticker
        : level.Cleaning.RubsOn && OnBenchPart(at) ? Taker.CleanPart
        : MeansWork(at) ? Taker.Work
        : ToolAtHand && ToolHit(at.X, at.Y) ? Taker.Tool
        : Taker.None;

    bool BenchToolOut => level.Cleaning.On || level.Refinishing.On;

    bool ToolAtHand => level.phase == Phase.Style ? level.Styling.PaintLoaded() : BenchToolOut;

    /// <summary>
    /// A cursor on the part that is worked on, or at its rim, means the work. The part is turned from farther off, with the right button, and, while
    /// it is cleaned, on a side that is done.
    /// </summary>
    bool MeansWork(Vector2 at) => ToolAtHand && Input.ByMouse && !level.Lock.InputLocked
        && (IsNextStroke(at) || (level.phase == Phase.Style ? MeansPaint(at) : level.Cleaning.On ? MeansDirt(at) : MeansFinish(at)));

    /// <summary>Whoever rubs to and fro rubs on, be it that nothing is left to do here.</summary>
    bool IsNextStroke(Vector2 at) => g.turnAsked == null && RubsToAndFro && level.Picking.IsNear(IsWorkedOn, at, StrokeReach);

    /// <summary>
    /// What takes paint is brushed wherever it is pressed, also where it is done; by whoever was told of another side, only where it is bare. A stroke
    /// may begin beside it while this side has work.
    /// </summary>
    bool MeansPaint(Vector2 at)
    {
        var styling = level.Styling;
        return JustBeside(styling.TakesPaint, at) ? g.turnAsked == null && styling.WantsPaintHere
            : styling.LiesAmidWork(at) && (!styling.Told || styling.BareWithin(at, at, Speck));
    }

    /// <summary>
    /// A dirty side is rubbed wherever it is pressed, a clean one at its last speck. A stroke may begin beside the part while this side has work, and
    /// words don't name another.
    /// </summary>
    bool MeansDirt(Vector2 at)
    {
        var cleaning = level.Cleaning;
        if (MeansGlow(at))
            return true;
        // The hand that asks for a turn drags over what is clean.
        if (g.turnAsked != null)
            return IsTouched(at) && cleaning.Audit.DirtNear(at, Speck);
        // Looking all over the part takes long, and most strokes begin on dirt.
        return IsTouched(at) ? cleaning.Audit.DirtNear(at, Speck) || !cleaning.InView.NothingHere
            : JustBeside(IsOnBench, at) && !cleaning.Tips.Told && !cleaning.InView.NothingHere;
    }

    /// <summary>Whoever sees something glow means that, whatever the words ask for, and may begin to rub anywhere on the part.</summary>
    bool MeansGlow(Vector2 at)
    {
        var cleaning = level.Cleaning;
        return cleaning.Glow.On && level.Picking.IsNear(IsOnBench, at, Speck)
            && (cleaning.Audit.DirtNear(at, Speck) || (IsTouched(at) && !cleaning.InView.NothingHere));
    }

    /// <summary>A side that is still to be sanded or sprayed, or all but done, is worked wherever it is pressed, and from beside it.</summary>
    bool MeansFinish(Vector2 at)
    {
        // With more, smaller patches are found, and the search takes longer.
        const int Looks = 33;
        return g.turnAsked == null && (OnBenchPart(at) || JustBeside(IsOnBench, at))
            && (level.Refinishing.RefinishScreenPoints(Looks).Count > 0 || level.Refinishing.EndsSoon);
    }

    /// <summary>On the mat, so close to what is worked on that a stroke may begin here: as long as there is other mat from which to turn that.</summary>
    bool JustBeside(Func<Part, bool> worked, Vector2 at)
    {
        var shown = level.StageRectOf(WorldFx.BoundsOf(level.RepairBench.benchPart?.obj ?? level.device));
        return shown.Grown(StrokeReach).Contains(at) && OnMat(at) && level.Badges.BadgeHit(at.X, at.Y) == null
            && level.Picking.IsNear(worked, at, StrokeReach) && LeavesRoomToTurn(shown);
    }

    /// <summary>Beside what shows there, or off one of its corners, is room for a hand that turns it.</summary>
    bool LeavesRoomToTurn(Rect shown)
    {
        // More than StrokeReach. With more, smaller things already count as filling the stage, and are turned from right beside them.
        const float Aside = 60;
        var (frame, stage) = (shown.Grown(Aside), new Rect(0, world.topInset, world.w, world.h - world.topInset));
        var round =
            from x in Enumerable.Range(0, 3)
            from y in Enumerable.Range(0, 3)
            where (x, y) != (1, 1)
            select frame.Min + frame.Size * new Vector2(x, y) / 2;
        return round.Any(at => stage.Contains(at) && OnMat(at) && UiInput.Hit(at) == null);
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
        && (level.phase == Phase.Style ? !level.Styling.WantsPaint : level.Cleaning.InView.NothingHere);

    /// <summary>A finger that lands on the tool while another still turns the part takes the tool again, instead of pinching.</summary>
    bool RetakeTool(float x, float y) =>
        ptrs.ContainsKey(turnId) && g.id == -1 && level.phase != Phase.Style && BenchToolOut && ToolHit(x, y);

    /// <summary>A press that no part took may be on its way to the work, unless a turn was asked for.</summary>
    bool MayLeadOntoWork => Input.ByMouse && g.aim.part == null && g.turnAsked == null;

    /// <summary>The press that was open until it moves is the tool's after all.</summary>
    bool LeadsOntoWork(Vector2 at)
    {
        // So far on, a stroke must have come near the part. With more, it may begin farther off.
        const float Ahead = 12;
        if (g is not { taker: Taker.ShownAsItMoves, mode: Mode.Pending } || level.Lock.InputLocked)
            return false;
        var way = (at - g.Start).Normalised;
        var next = g.Start + Ahead * way;
        if (!level.Cleaning.On)
            return IsBesideDevice(g.Start) ? LeadsOntoBare(way) : MeansWork(next);
        // Let go where it landed, it was a dab, which may miss the dirt, too.
        return Vector2.Distance(g.Start, at) <= RestSlop ? level.Cleaning.Audit.DirtNear(g.Start, Speck)
            : (OnBenchPart(next) || IsInGap(g.Start)) && level.Cleaning.Audit.DirtOnWay(g.Start, way);
    }

    /// <summary>Between two pieces of the part.</summary>
    bool IsInGap(Vector2 at)
    {
        // With more, strokes begin in wider gaps.
        const float Reach = 90;
        return level.Picking.IsAmid(IsOnBench, at, Reach);
    }

    /// <summary>The brush has paint, and the part that is near may be one that takes none.</summary>
    bool IsBesideDevice(Vector2 at) =>
        level.phase == Phase.Style && ToolAtHand && level.Picking.IsNear(static part => part.inDevice, at, StrokeReach);

    bool LeadsOntoBare(Vector2 way)
    {
        // With more, a stroke paints for what is bare farther on, and doesn't turn the device.
        const float Ahead = 90;
        return level.Styling.BareWithin(g.Start, g.Start + Ahead * way, Speck);
    }

    bool OnMat(Vector2 at) => level.Picking.PickPart(at) is not { } touched || (!touched.inDevice && !IsOnBench(touched));

    bool OnBenchPart(Vector2 at) => level.Picking.OnOrNear(IsOnBench, at);

    bool IsTouched(Vector2 at) => level.Picking.PickPart(at) == level.RepairBench.benchPart;

    bool IsOnBench(Part part) => part == level.RepairBench.benchPart;

    bool IsWorkedOn(Part part) => level.phase == Phase.Style ? level.Styling.TakesPaint(part) : IsOnBench(part);
}
