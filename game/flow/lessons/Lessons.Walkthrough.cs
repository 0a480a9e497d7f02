namespace Velmora.Flow;

// The first job, step by step.
public sealed partial class Lessons
{
    static readonly Vector2[] GripMargin = [new(0, 0), new(3, 0), new(-3, 0), new(0, 3), new(0, -3)];

    Part? ftuePart;

    /// <summary>Where a part is taken and let go. The search takes many rays, so its answer holds while nothing moves.</summary>
    ((Part part, Matrix4x4 pose, Matrix4x4 device, Rect stage) key, float at, Vector2 grab, Vector2 seat) aim;

    /// <summary>Rings the next screw or hole while the screwdriver is in hand, for the first two each way.</summary>
    void TickScrewRing()
    {
        Pointer.ScrewRingColour = Colour.White;
        Vector2? at = null;
        if (L is { index: 0, Screwdriver.DriverOn: true, phase: Phase.Work, lost: false, Queries.Hint: { screw: true } screw }
            && Screws(L.Queries.IsAssembling) < 2)
        {
            if (screw.inDevice ? L.Queries.PartFacesCamera(screw) : L.Marks.Ghosts.HoleShown(screw) && L.Queries.HoleFacing(screw))
                at = At(screw.inDevice ? screw.obj.Position : L.Marks.Ghosts.HoleAt(screw));
        }
        Pointer.ScrewRing(at);
    }

    void TickTutorial()
    {
        // The style step has tips of its own.
        if (L.index != 0 || styleTipOn || paintTipOn || toyTipOn)
            return;
        // Whatever it points at may hop aside, and the hand waits until that lies.
        if (L.lost || L.phase != Phase.Work || L.time < 1 || L.Script.DeviceTurning || Hints.DemoOn || aim.key.part is { busy: true })
            Pointer.Hide();
        else if (PartMoves())
            return;
        else if (L.Hands.GestureOn)
            Pointer.Hide();
        else if (L.RepairBench.benchPart != null)
            GuideBench();
        else if (HighestDirtBadge() is { } badge)
            GuideToBadge(badge + new Vector2(0, 8));
        else if (L.Queries.LastIssue != null || (L.Order.tearDone && L.parts.Exists(static part => !part.inDevice && Level.HasIssue(part))))
            Pointer.Hide();
        else if (L.Queries.IsAssembling)
            GuideRefit(L.Queries.Hint);
        else
            GuideTakeApart(L.Queries.Hint);
    }

    bool PartMoves()
    {
        foreach (var part in L.parts)
        {
            if (part is { busy: true, screw: false } && part != L.RepairBench.benchPart)
                return true;
        }
        return false;
    }

    void GuideBench()
    {
        if (!Hints.BrushLessonOn)
            Show(Hints.TutorialBenchHint(out _), "tutorial_brush");
    }

    static void GuideToBadge(Vector2 at) =>
        Show(new TeachHint(at, Lang.T("Lesson/TAP_The_Icon_To_Clean", "TAP the icon to clean"), "tap"), "tutorial_clean_icon");

    Vector2? HighestDirtBadge()
    {
        Vector2? highest = null;
        foreach (var part in L.parts)
        {
            if (!part.busy && L.Queries.Need(part) == "dirt" && L.Badges.BadgeOf(part) is { } badge && !(highest?.Y <= badge.Y))
                highest = badge;
        }
        return highest;
    }

    void GuideRefit(Part? next)
    {
        if (next == null || (L.Moves.Refits >= 3 && !(next.screw && Screws(inDevice: true) == 0))
            || (next.screw && !L.Queries.HoleFacing(next)))
        {
            Pointer.Hide();
        }
        else if (!next.screw)
        {
            var (grab, seat) = AimAt(next);
            Show(new TeachHint(grab, RebuildText(next), "drag", seat - Carrying.CarryOffset - grab, full: true), "tutorial_refit");
        }
        else if (DriverTaught)
        {
            PointDriver(Lang.T("Lesson/DRAG_The_Screwdriver_To_The", "DRAG the screwdriver to the hole"), "tutorial_refit_screw");
        }
        else
        {
            Show(new TeachHint(At(L.Marks.Ghosts.HoleAt(next)), Lang.T("Lesson/TAP_To_Screw_It_Back", "TAP to screw it back"), "tap"));
        }
    }

    void GuideTakeApart(Part? next)
    {
        if (next == null || !L.Queries.PartFacesCamera(next))
        {
            // The hand keeps this lesson to itself, but not from whoever has tried in vain.
            var hint = L.Leaning.InVain ? Hints.TurnToPartHint() : null;
            Show(hint ?? new TeachHint(Hints.TurningPlace, Lang.T("Lesson/DRAG_To_Turn", "DRAG to turn"), "rotate"), "tutorial_turn");
        }
        else if (!next.inDevice)
            Pointer.Hide();
        else if (!next.screw)
            GuidePull(next);
        else if (DriverTaught)
            GuideDriver(next);
        else
            Show(new TeachHint(At(next.obj.Position), HoldWords(first: L.AllHomeStill), "hold"));
    }

    static string HoldWords(bool first) => first
        ? Lang.T("Lesson/HOLD_To_Unscrew", "HOLD to unscrew")
        : Lang.T("Lesson/HOLD_The_Next_Screw", "HOLD the next screw");

    void GuideDriver(Part screw)
    {
        var (text, first) = (Lang.T("Lesson/DRAG_The_Screwdriver_To_A", "DRAG the screwdriver to a screw"), Screws(inDevice: false) == 0);
        if (first && Hints.DemoDone)
        {
            PointDriver(text, "tutorial_driver");
            return;
        }
        Pointer.Hide();
        if (!first || Automatic || L.time <= 1.5f || !Ready || L.Lock.InputLocked)
            return;
        FtueLog.Step("tutorial_driver_demo");
        _ = Hints.DriverDemo(screw, text);
    }

    /// <summary>On the handle, or where a part lies over that, on what is left free of the tool.</summary>
    void PointDriver(string text, string step)
    {
        for (float along = 0.7f; along > 0.2f; along -= 0.1f)
        {
            // Where it lies at rest: the hand doesn't shake with it.
            var at = At(L.driver!.DockLine() is var (tip, end, _, _) ? Vector3.Lerp(tip, end, along) : L.driver.AlongTool(along));
            if (!L.Picking.TakesDriver(at.X, at.Y))
                continue;
            Show(new TeachHint(at, text, "hold"), step);
            return;
        }
        Pointer.Hide();
    }

    /// <summary>Parts that are simply pulled off are shown only twice.</summary>
    void GuidePull(Part next)
    {
        int plainOut = 0;
        foreach (var part in L.parts)
            plainOut += !part.inDevice && IsPlain(part) ? 1 : 0;
        if (IsPlain(next) && plainOut > 1)
        {
            Pointer.Hide();
            return;
        }

        if (next != ftuePart)
            FtueLog.Step("tutorial_part_" + (ftuePart = next).Id);
        var (way, text) = SwipeFor(next);
        Show(new TeachHint(AimAt(next).grab, text, way == Vector2.Zero ? "tap" : "drag", way));
    }

    static bool IsPlain(Part part) => !part.screw && !Named(part, "battery");

    static bool Named(Part part, string word) => part.def.name?.Contains(word, StringComparison.OrdinalIgnoreCase) == true;

    /// <summary>The gesture that is taught for a part: no way at all is a tap.</summary>
    public static (Vector2 way, string text) SwipeFor(Part part)
    {
        if (Named(part, "battery cover") || Named(part, "battery door") || Named(part, "battery lid"))
            return (new Vector2(0, 90), Lang.T("Lesson/SWIPE_To_Pry_The_Battery", "SWIPE to pry the battery door off"));
        if (Named(part, "battery"))
            return (Vector2.Zero, Lang.T("Lesson/TAP_The_Battery", "TAP the battery"));
        if (Named(part, "cover"))
            return (new Vector2(-90, 85), Lang.T("Lesson/SWIPE_Down_Left_To_Take", "SWIPE down-left to take the cover off"));
        if (Named(part, "movement"))
            return (new Vector2(0, 110), Lang.T("Lesson/SWIPE_Down_To_Lift_The", "SWIPE down to lift the movement out"));
        return (new Vector2(-110, 0), Named(part, "shell")
            ? Lang.T("Lesson/SWIPE_Left_To_Take_The", "SWIPE left to take the shell off")
            : Lang.T("Lesson/SWIPE_It_Left", "SWIPE it left"));
    }

    (Vector2 grab, Vector2 seat) AimAt(Part part)
    {
        // A seated part hops now and then to call for attention; the hand stays where it is.
        var key = (part, part.inDevice ? default : part.obj.LocalToWorld, L.inner.LocalToWorld, game.World.screenRect);
        // It may have been out of sight at the last search, or another part may have landed on it since.
        if (key != aim.key || (L.time - aim.at > 0.25f && L.Queries.PickAt(aim.grab.X, aim.grab.Y) != part))
            aim = (key, L.time, GripOn(part), part.inDevice ? default : L.Picking.InstallTarget(part));
        return (aim.grab, aim.seat);
    }

    /// <summary>A point well on the part itself. A ring or a frame is taken from beside it too, but a hand there shows nothing.</summary>
    Vector2 GripOn(Part part)
    {
        const int Grid = 15;
        var (usual, outline) = (Vector2.Round(L.Picking.GrabPoint(part)), L.StageRectOf(Level.WorldBounds(part)));
        if (Room(usual) == GripMargin.Length)
            return usual;
        var points = Enumerable.Range(0, Grid * Grid)
            .Select(i => outline.Min + outline.Size * new Vector2(i % Grid + 0.5f, i / Grid + 0.5f) / Grid);
        return points.Select(Vector2.Round).Prepend(usual).MaxBy(at => (Room(at), -Vector2.Distance(at, usual)));

        int Room(Vector2 at) => GripMargin.TakeWhile(miss => L.Queries.PickAt(at.X + miss.X, at.Y + miss.Y) == part).Count();
    }
}
