namespace Velmora.Bench;

// Which gesture is due on the repair bench and in the style step, and where. The lessons ask, and point the hand.
public sealed partial class Hints
{
    /// <summary>Seconds after a stroke in which the hand stays away, while there is something to rub in view.</summary>
    const float TUT_RUB_CALM = 3;

    float tutRubAt;

    /// <summary>Finding the dirtiest side is costly, and the answer holds until a stroke changes the dirt.</summary>
    (Dirt layer, Vector3? side)? dirtySide;

    (Matrix4x4 pose, Part? on, Vector2 at) stickerDrop;
    ((Matrix4x4 pose, int lying, Vector2 way) key, Vector2? at) turnFrom;

    public static bool OldTutRub => Switches.Has("-oldtutrub");

    public bool ColourPicked => level.Styling.paintPick >= 0;
    public bool StickerPlaced => level.Styling.Sticking.PlacedStickers > 0 || level.Styling.stylePart is { style.stuck: true };
    public Vector2 BenchScreen => world.Project(level.RepairBench.Bench().Position);
    public Vector2 InnerScreen => world.Project(level.inner.Position);

    /// <param name="hide">A part is on the bench, so other tips keep away.</param>
    public TeachHint? TutorialBenchHint(out bool hide)
    {
        hide = level.RepairBench.benchPart != null;
        if (level.RepairBench.benchPart is not { busy: false } part || level.RepairBench.taskOpen
            || level.Cleaning.BenchDirt is not { clean: false } layer)
            return null;
        if (level.Hands.scrubMode)
            tutRubAt = level.time;
        float calm = level.Cleaning.InView.MostIsElsewhere ? DirtTips.SaysAfter : TUT_RUB_CALM;
        if (!OldTutRub && (level.Hands.Touching || level.Hands.GestureOn || (tutRubAt > 0 && level.time - tutRubAt < calm)))
            return null;

        // The most of it may lie on another side long before this one is clean.
        if (level.Cleaning.InView.MostIsElsewhere)
        {
            return level.index == View.FlipLessonAt
                ? new TeachHint(BenchScreen, Lang.T("Teach/Double_Tap_To_Flip_The_Part", "DOUBLE-TAP to flip the part"), "doubletap")
                : new TeachHint(BenchScreen, TurnWords, "rotate");
        }
        return ToolHint(ToolWords, brush: level.Cleaning.cleanTool == "brush");
    }

    /// <summary>The tool waits at the part's side, and not below it.</summary>
    bool ToolLiesBeside => level.Cleaning.Pose.ToolScreen() is { } tool && MathF.Abs(BenchScreen.X - tool.X) > 120;

    /// <summary>A special tool has another name than the one that it stands in for, and is worked in its own way.</summary>
    string ToolWords => (level.Cleaning.Skins.skinNow?.mode ?? level.Cleaning.cleanTool) switch
    {
        "brush" when ToolLiesBeside => Lang.T("Lesson/DRAG_The_Brush_Over_The_Dirt", "DRAG the brush over the dirt"),
        "brush" => Lang.T("Teach/Drag_The_Brush_Up_To_Clean", "DRAG the brush up to clean"),
        "sponge" => Lang.T("Teach/Drag_The_Sponge_Rub", "DRAG the sponge, RUB back and forth"),
        "air" or "puff" => Lang.T("Teach/Hold_To_Blow", "HOLD to blow"),
        "vacuum" => Lang.T("Teach/Sweep_To_Suck_Up", "SWEEP to suck up"),
        "scraper" => Lang.T("Teach/Push_One_Way", "PUSH one way"),
        "spray" or "spraycan" or "jet" or "steam" or "laser" or "dwell" => Lang.T("Teach/Hold_And_Sweep", "HOLD and sweep"),
        _ => Lang.T("Teach/Scrub_Back_And_Forth", "SCRUB back and forth"),
    };

    /// <summary>The cosine between the bench part's dirtiest side and the way to the camera; none when no side is known.</summary>
    float? DirtFacing(Part part, Dirt layer)
    {
        if (dirtySide?.layer != layer)
            dirtySide = (layer, layer.DirtySide());
        if (dirtySide.Value.side is not { } side)
            return null;
        var bench = level.RepairBench.Bench();
        return Vector3.Dot((bench.Rotation * part.obj.LocalRotation * Maths.Mirror(side)).Normalised, level.ToCamera(bench.Position));
    }

    public static string TurnWords => Lang.T("Teach/Drag_To_Turn", "DRAG to turn");

    /// <summary>Shows which way to turn the part for the last of its dirt.</summary>
    public TeachHint? TurnToDirtHint() =>
        level.Cleaning.On && !level.Hands.Touching && level.Cleaning.Tips.DragToRest() is { } way
            ? new TeachHint(BenchScreen - way / 2, TurnWords, "turn", way, full: true)
            : null;

    /// <summary>Shows which way to turn the device for what is still to be painted.</summary>
    public TeachHint? TurnToBareHint()
    {
        if (level.Styling.DragToBare() is not { } way)
            return null;
        var grip = TurningGrip(way);
        return new TeachHint(
            grip ?? DeviceScreenCentre() - way / 2, TurnWords, grip == null ? Pointer.RightTurn : "turn", way, full: true);
    }

    /// <summary>
    /// Shows which way to turn the device for what is in the way and can't be seen from here, and how it is turned to whoever has only made it
    /// lean.
    /// </summary>
    public TeachHint? TurnToPartHint()
    {
        if (level.Refusals.Sought is { } sought && Faces(sought))
            level.Refusals.Sought = null;
        var part = level.Refusals.Sought ?? (level.Leaning.InVain ? HintPart() : null);
        if (part == null || !HintCalm || level.AnyBusy || level.View.TurnLocked)
            return null;
        // Whoever sees all that comes next may still want to know what the back is like.
        var way = level.View.DragFor(Faces(part) ? world.cam.Node.Forward : level.View.WayOut(part));
        var (text, grip) = (TurnWords, TurningGrip(way));
        return new TeachHint(grip ?? DeviceScreenCentre() - way / 2, text, grip == null ? Pointer.RightTurn : "turn", way, full: true);

        bool Faces(Part part) => Vector3.Dot(level.View.WayOut(part), level.ToCamera(level.device.Position)) > 0.6f;
    }

    /// <summary>Where a drag turns the device, whichever way it goes.</summary>
    public Vector2 TurningPlace => Input.ByMouse && TurningGrip(-Vector2.UnitX) is { } beside ? beside : world.Project(level.device.Position);

    /// <summary>Where a drag that way turns the device and takes nothing along; a mouse finds that beside the device only, or not at all.</summary>
    public Vector2? TurningGrip(Vector2 way)
    {
        var key = (level.inner.LocalToWorld, level.Mat.deskOrder.Count, way);
        bool turns = level.View.TurnsByHand || level.Lock.InputLocked || level.View.zoomAnim;
        if (turnFrom.key != key && (!turns || turnFrom.at == null))
            turnFrom = (key, FindTurningGrip(way));
        return turnFrom.at;
    }

    Vector2? FindTurningGrip(Vector2 way)
    {
        float[] steps = [0, 1, -1, 2, -2, 3, -3, 4, -4];
        var (middle, aside) = (DeviceScreenCentre() - way / 2, new Vector2(-way.Y, way.X) / 4);
        if (!Input.ByMouse)
            return steps.Select(step => middle + step * aside).FirstOrDefault(Turns, middle);

        const float FromEdge = 40, Apart = 20, FromDevice = 30;
        var room = Rect.FromEdges(FromEdge, world.topInset + FromEdge, world.w - FromEdge, world.h - FromEdge);
        var around = level.StageRectOf(WorldFx.BoundsOf(level.device)).Grown(4 * Apart).Within(room);
        var grid = from row in Enumerable.Range(0, (int)(around.Height / Apart))
                   from column in Enumerable.Range(0, (int)(around.Width / Apart))
                   select around.Min + Apart * new Vector2(column, row);
        // The cheapest question comes first.
        return grid.Where(at => room.Contains(at + way)).OrderBy(at => Vector2.DistanceSquared(at, middle))
            .Where(at => level.Picking.PickPart(at) == null && UiInput.Hit(at) == null && Turns(at) && !Enumerable.Range(0, 8).Any(i => OnDevice(at + FromDevice * Maths.Direction(i * MathF.Tau / 8))))
            .Cast<Vector2?>().FirstOrDefault();

        bool OnDevice(Vector2 at) => level.Picking.DeviceHit(at.X, at.Y) != null;

        bool Turns(Vector2 from) => level.Picking.AimAt(from.X, from.Y) switch
        {
            (Touched.Seated, { } part, _) => !Input.ByMouse && !level.Order.CanRemove(part),
            (var on, _, _) => on == Touched.Nothing,
        };
    }

    public TeachHint? ToolHint(string text, bool brush = false) => ToolDrag(BenchScreen, text, brush);

    /// <summary>From the tool to where the pointer must be for its tip to lie on the target.</summary>
    TeachHint? ToolDrag(Vector2 target, string text, bool brush) => level.Cleaning.Pose.ToolScreen() is { } tool
        ? new TeachHint(tool, text, "drag", target - BenchHands.ToolTipOffset - tool, full: true, brush)
        : null;

    /// <param name="taught">The brush is in hand.</param>
    public TeachHint? PaintTipHint(out bool taught)
    {
        bool loaded = level is { phase: Phase.Style, lost: false } && level.Styling.PaintLoaded();
        taught = loaded && level.Hands.toolHeld;
        if (!loaded || taught || level.Hands.GestureOn)
            return null;
        string words = Dock.ui is { CardBeside: true } ? Lang.T("Teach/Drag_The_Brush_Over_To_Paint", "DRAG the brush over to paint")
            : Lang.T("Teach/Drag_The_Brush_Up_To_Paint", "DRAG the brush up to paint");
        return ToolDrag(InnerScreen, words, brush: true);
    }

    /// <summary>
    /// Where the pointer lets a sticker go so that it holds: on the part that was asked for, or else as near to the device's middle as
    /// can be.
    /// </summary>
    public Vector2 StickerDrop()
    {
        var asked = level.Styling.stylePart;
        // The search takes many rays, so it waits until the device rests.
        bool turns = level.View.TurnsByHand || level.Lock.InputLocked;
        if (stickerDrop.on != asked || (stickerDrop.pose != level.inner.LocalToWorld && !turns))
            stickerDrop = (level.inner.LocalToWorld, asked, FindStickerDrop(asked));
        return stickerDrop.at - Sticking.StickerOffset;
    }

    Vector2 FindStickerDrop(Part? asked)
    {
        var (onAsked, device) = (asked == null ? [] : StickerPlaces(asked), DeviceScreenCentre());
        var elsewhere = Grid(device, 50).Concat(Grid(device, 18)).Prepend(Vector2.Round(InnerScreen));
        return Holding(onAsked).Concat(Holding(elsewhere)).FirstOrDefault(InnerScreen);

        // Nobody lets go just there, so a place with some room comes first.
        IEnumerable<Vector2> Holding(IEnumerable<Vector2> places) =>
            places.Where(at => StickerHolds(at) && StickerHolds(at + new Vector2(4)) && StickerHolds(at - new Vector2(4)))
                .Concat(places.Where(StickerHolds));
    }

    /// <summary>"colour", "sticker" or none. Whoever asks is told again, or that this can be "done".</summary>
    public string? StyleTipDue(bool colourTaught, bool stickerTaught)
    {
        var styling = level.Styling;
        if (level is not { phase: Phase.Style, lost: false, Hands.GestureOn: false, Lock.InputLocked: false }
            || styling.stylePart is not { } part)
            return null;
        if (WorkAsked && (styling.paintCanDone && WantsPaint(part) || PlayerSticks))
            return "done";
        bool picked = ColourPicked && !(WorkAsked && !styling.MeetsWish(styling.paintPick));
        if ((WorkAsked || !colourTaught) && styling.styleTab == "paint" && WantsPaint(part) && !picked)
            return "colour";
        bool untried = styling is { styleTab: "sticker", Sticking.StickerDragging: false } && WantsStickers(part) && !StickerPlaced;
        return (WorkAsked || !stickerTaught) && untried ? "sticker" : null;
    }
}
