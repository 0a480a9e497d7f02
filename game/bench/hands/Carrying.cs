namespace Velmora.Bench;

/// <summary>Carrying a part: pulling it out or lifting it, following the finger, and letting go.</summary>
public sealed class Carrying(Level level) : Topic(level)
{
    /// <summary>A carried part floats this far above the finger, which would hide it.</summary>
    public const float LIFT_PX = 70;

    /// <summary>A mouse may leave the window while it holds something, which then waits this far inside the stage.</summary>
    const float HeldMargin = 12;

    /// <summary>The carried part; it is busy, and has no spot.</summary>
    public Part? dragging { get; private set; }

    Lease? inHand;

    /// <summary>The drag began in the device.</summary>
    public bool dragFromDevice { get; private set; }

    /// <summary>It hovers at its seat and would go in.</summary>
    bool dragNear;

    /// <summary>The height at which it is carried, and the yaw in radians at which it will lie.</summary>
    float dragPlane, dragYaw;

    /// <summary>From the middle of its shape to its pivot; the place under the finger; and where it has come on its way there.</summary>
    Vector3 dragOffset, dragGoal, dragFree;
    Quaternion dragQuat = Quaternion.Identity;

    /// <summary>How far the seat has drawn the carried part from under the finger.</summary>
    Vector3 dragPull;

    /// <summary>Where it lay on the mat when it was taken.</summary>
    Spot? takenFrom;

    /// <summary>From the pointer to the part that it carries.</summary>
    public static Vector2 CarryOffset => Input.Lift(new Vector2(0, -LIFT_PX));

    /// <summary>How much smaller a part in the hand is than in its seat: nearer to the eye, it then looks about as large.</summary>
    float handShare;

    /// <summary>Clear above the device, whatever the size of either.</summary>
    float ClearHeight(Part part)
    {
        float top = level.device.Active ? level.SeatedBounds(flyingToo: true, except: part).Max.Y : BenchWorld.DeskTop;
        return 0.28f * world.radius + MathF.Max(top, 0.9f * world.radius + BenchWorld.DeskTop);
    }

    /// <summary>A crowded mat shrinks its parts. A wide one doesn't, and its large parts would fill half the stage in the hand.</summary>
    float HandScale(Part part)
    {
        float asSeated = handShare * level.View.baseScale * part.scale;
        return world.Wide ? asSeated : MathF.Max(level.Mat.DeskScale(part), asSeated);
    }

    Xf CarryXf(Part part) => new(dragFree, dragQuat, HandScale(part) * 1.05f);

    public void StartDrag(Part part, float x, float y)
    {
        (dragFromDevice, takenFrom) = (false, part.spot);
        dragYaw = Places.SquareYaw(part.spot?.yaw ?? 0);
        Carry(part, part.obj.Rotation);
        level.Mat.Settle();
        HapticUtility.Play(HapticCode.H2);
        DragTo(x, y);
    }

    public void PullOut(Part part, float x, float y)
    {
        // Neither of these goes to the mat, so there is nowhere to carry them.
        if (part == level.RepairBench.LastWithIssue() || FoundItems.IsFound(part))
        {
            level.Hands.g.mode = Mode.None;
            _ = level.Moves.Remove(part);
            return;
        }

        level.Refusals.NoteMove(part);
        part.inDevice = false;
        part.obj.SetParent(level.loose, keepWorldPose: true);
        level.Mat.LandUp(part);
        level.Mat.Add(part);
        level.View.PartLeaves();
        level.Mat.LayAhead(part);

        (dragFromDevice, takenFrom) = (true, null);
        dragYaw = Places.SquareYaw(level.Mat.FootprintOf(part).yaw);
        Carry(part, View.Radians(dragYaw, Vector3.Up) * level.Mat.RestPoses.Lay(part).q * part.homeQuat);
        level.Marks.Ghosts.RefreshGhosts();
        GameAudio.Play("unclip");
        DragTo(x, y);
        level.UpdateProgress();
    }

    /// <summary>The hand has let go before the part could be had: it is carried all that way as soon as it can.</summary>
    public void CarryLater(Part part, Vector2 from, Vector2 to) =>
        level.Errands.Run(part, () => part.busy || level.Lock.HandsOff || level.Hands.Touching || level.Order.ComesFree(part), () =>
        {
            if (part == level.RepairBench.benchPart)
                return;
            if (part.inDevice && !level.Order.CanRemove(part))
            {
                _ = level.Refusals.Answer(part, Asked.Pull);
                return;
            }
            if (part.inDevice)
                PullOut(part, from.X, from.Y);
            else
                StartDrag(part, from.X, from.Y);
            DragTo(to.X, to.Y);
            // The hand may have clicked somewhere else since.
            var g = level.Hands.g;
            (g.mode, g.Start, g.Last) = (Mode.None, from, to);
            EndDrag();
        });

    void Carry(Part part, Quaternion turn)
    {
        level.Hands.g.mode = Mode.Drag;
        level.Errands.GiveWay();
        dragging = part;
        inHand = part.Take();
        level.Mat.Lift(part);
        level.idle = 0;

        dragQuat = turn;
        MeasureCarry(part);
        dragFree = dragGoal = part.obj.Position;
    }

    void MeasureCarry(Part part)
    {
        float clear = ClearHeight(part);
        handShare = world.Wide ? SeenAt(clear) / SeenAt(level.device.Position.Y) : 0.7f;
        dragPlane = clear + part.box.Extents.Y * HandScale(part);
        dragOffset = -Level.ShapeCentre(part, new Xf(Vector3.Zero, dragQuat, HandScale(part)));
    }

    float SeenAt(float height) => world.cam.Node.Position.Y - height;

    public Vector2 OnStage(Vector2 pointer) =>
        Input.ByMouse ? Vector2.Clamp(pointer, new Vector2(HeldMargin), new Vector2(world.w - HeldMargin, world.h - HeldMargin)) : pointer;

    public void DragTo(float x, float y)
    {
        if (dragging == null)
            return;
        var at = OnStage(new Vector2(x, y)) + CarryOffset;
        // A middle that lies above or below the pivot shows a little beside its place, which only a cursor gives away.
        float middleHeight = dragPlane - dragOffset.Y + Input.Lift(dragOffset.Y);
        dragGoal = (world.GroundAt(at.X, at.Y, middleHeight) + dragOffset) with { Y = dragPlane };
    }

    /// <summary>The part trails the finger. Near its seat it is drawn most of the way there, and turns to fit.</summary>
    public void TickDrag(float dt)
    {
        if (dragging is not { } part)
            return;
        TwinSeat(part);
        if (dragFromDevice)
            level.Mat.LayStep(PulledTo());
        // A part that may only have been clicked doesn't rush into the hand.
        var (follow, turn) = level.Hands.Clicks ? (View.Closing(1.5f, dt), View.Closing(1.5f, dt)) : (View.Closing(26, dt), View.Closing(16, dt));
        dragFree = Vector3.Lerp(dragFree, dragGoal, follow);

        bool near = WouldGoIn(part);
        if (near && !dragNear)
            GameAudio.Play("tap");
        dragNear = near;

        var (goal, now) = (CarryXf(part), Xf.Of(part.obj));
        // A seat on the far side would draw the part out of sight.
        if (near && level.Sight.SeatFaces(part))
            goal = level.Moves.OnStage(part, DrawnToSeat(part, goal), level.Moves.SeatRoom(part));
        // What is left of the seat's pull fades, so that the part doesn't jump when it breaks free.
        dragPull = Vector3.Lerp(dragPull, goal.pos - dragFree, follow);
        Level.Snap(part, new Xf(dragFree + dragPull, Maths.Slerp(now.quat, goal.quat, turn), float.Lerp(now.scale, goal.scale, turn)));
    }

    /// <summary>
    /// A long way in, such as a drawer's, begins far from the seat: the part is never drawn so far that it leaves the finger.
    /// </summary>
    Xf DrawnToSeat(Part part, Xf carried)
    {
        const float FarthestPull = 90;
        var seat = level.DeviceXf(part, approach: true);
        float apart = Vector2.Distance(CarriedCentre(part), world.Project(Level.ShapeCentre(part, seat)));
        var position = Vector3.Lerp(carried.pos, seat.pos, MathF.Min(0.8f, FarthestPull / MathF.Max(apart, 1)));
        return new Xf(position, Maths.Slerp(carried.quat, seat.quat, 0.85f), float.Lerp(carried.scale, seat.scale, 0.8f));
    }

    /// <summary>The seat draws only a part that it would take if it were let go.</summary>
    bool WouldGoIn(Part part) =>
        level.phase == Phase.Work && level.RepairBench.benchPart == null && level.Order.MayGoIn(part)
        && (level.Assembling ? OverHome(part, tight: dragFromDevice) : level.Order.MayPutBack(part) && GoesBack(part, dragFromDevice));

    /// <summary>The hand has only clicked the part, which lies back where it was. False for one that it has pulled off the device.</summary>
    public bool LieBack()
    {
        if (dragging is not { } part || takenFrom is not { } spot)
            return false;
        LetGo();
        _ = GoBack(part, spot);
        return true;
    }

    async TweenTask GoBack(Part part, Spot spot)
    {
        level.Mat.Put(part, spot, part.rest.byHand);
        using var lease = part.Take();
        await level.Moves.Fly(part, () => level.Mat.DeskXf(part), 0.12f, 0);
        lease.Return();
        if (level.alive)
            level.Mat.Settle();
    }

    void LetGo()
    {
        (dragging, dragNear, dragFromDevice, dragPull) = (null, false, false, Vector3.Zero);
        inHand?.Return();
    }

    public void EndDrag()
    {
        if (dragging is not { } part)
            return;
        dragFree = dragGoal;
        TwinSeat(part);
        bool pulled = dragFromDevice, hovered = dragNear, onDevice = OnDevice(CarriedCentre(part));
        // Once it is no longer carried, it lies before the device itself.
        bool onItsBase = level.Rebuilding && Input.ByMouse && OnWhatGoesFirst(part);
        bool near = level.Rebuilding && (onDevice || (Input.ByMouse && CoversDevice(part)));
        LetGo();

        // Nobody has seen a part that was pulled off in one go hover at its seat.
        if (((hovered || !pulled) && PutBack(part, pulled)) || FitCarried(part, pulled))
            return;
        // Whoever lets it go on the device wants it there. A finger hides where that is, so it must be over the seat to be refused.
        bool refused = (level.Rebuilding || level.Order.MayPutBack(part)) && !level.Order.MayGoIn(part)
            && (((onDevice || near) && Input.ByMouse) || onItsBase || OverHome(part, tight: true));
        if (refused)
            _ = level.Refusals.Answer(part, Asked.Fit);
        else if (near && level.Order.MayGoIn(part))
            ShowItsPlace(part);
        if (level.Rebuilding && !pulled)
            level.Screwdriver.DriverRemind(strong: false);

        bool comesOff = pulled && level.phase == Phase.Work && !level.Assembling;
        _ = LayDown(part, whereLetGo: !refused && !(comesOff && !TakenAside()), back: refused ? takenFrom : null, comesOff);
    }

    /// <summary>It was meant to go in, and only missed.</summary>
    void ShowItsPlace(Part part)
    {
        level.Hints.Ghosts.ShowSeatOf(part);
        if (!level.Sight.FitFacing(part))
            return;
        hud.Answer(Lang.T("Bench/Its_Place_Lights_Up", "Its place lights up"), SeatGhosts.MissedSeconds);
        level.Refusals.SaidUntil(moved => moved == part);
    }

    /// <summary>Whoever lets a board go on the case that still lies on the mat wants it in there.</summary>
    bool OnWhatGoesFirst(Part part) => level.Order.FirstToFit(part) is { } first && CarriedCentre(part) is var at
        && level.Picking.FirstHit(at.X, at.Y, other => other == first) != null;

    bool OnDevice(Vector2 at) => level.Picking.DeviceHit(at.X, at.Y) != null;

    /// <summary>The middle of a large part, such as a lamp's shade, may miss what lies plainly under it.</summary>
    bool CoversDevice(Part part)
    {
        const float Inner = 0.3f;
        var (at, size) = (CarriedCentre(part), level.StageRectOf(part, CarryXf(part)).Size);
        return level.Picking.JustMissed(at) != null
            || level.Picking.IsNear(static other => other.inDevice, at, Inner * MathF.Min(size.X, size.Y));
    }

    /// <summary>How far, and which way, the hand has moved from where it took the part.</summary>
    Vector2 Pulled => level.Hands.g.Last - level.Hands.g.Start;

    /// <summary>
    /// Whoever only pulls a part off leaves it to the mat where it lies; whoever carries it farther has chosen, from the second job on. A cursor
    /// chooses with any pull that has a way, in every job.
    /// </summary>
    bool TakenAside()
    {
        const float NeatReach = 170, Nudge = 30;
        return (Input.ByMouse || level.index > 0) && Pulled.Length() >= (Input.ByMouse ? Nudge : NeatReach);
    }

    /// <summary>
    /// The point of the mat that the carried part's middle hides. For one that is let go while it is still over the device, that is beside it,
    /// the way it was pulled.
    /// </summary>
    Vector3 UnderHand(Part part, bool cameOff)
    {
        const float Step = 12, Farthest = 400;
        var (at, way) = (OnStage(level.Hands.g.Last) + CarryOffset, Pulled.Normalised);
        for (float gone = 0; cameOff && Input.ByMouse && gone < Farthest && OnDevice(at); gone += Step)
            at = OnStage(at + Step * way);
        return world.GroundAt(at.X, at.Y, BenchWorld.DeskTop + level.Mat.UsualFootprint(part, 0).h / 2);
    }

    /// <summary>
    /// A finger's part floats away from its seat at once. At a cursor, one that has plainly left the device stays off, however large it is,
    /// and so does one that was only clicked.
    /// </summary>
    bool GoesBack(Part part, bool pulled)
    {
        const float Undecided = 50;
        return OverHome(part, tight: true) && !(pulled && Input.ByMouse && (level.Hands.Clicks || Pulled.Length() > Undecided));
    }

    /// <summary>A part that was taken out by mistake goes straight back.</summary>
    bool PutBack(Part part, bool pulled)
    {
        if (!level.Order.CanPutBack(part) || !GoesBack(part, pulled))
            return false;
        if (!level.Sight.FitFacing(part))
        {
            _ = level.Refusals.Guide([part]);
            return false;
        }
        _ = level.Moves.Install(part);
        return true;
    }

    bool FitCarried(Part part, bool pulled)
    {
        if (!level.Rebuilding || !level.Order.CanInstall(part))
            return false;
        if (!IsMeant() && !(Input.ByMouse && !pulled && level.View.WasSo(IsMeant)))
            return false;
        level.View.ForgetHowItStood();
        _ = level.Moves.Fit(part);
        return true;

        // Nobody can aim at a seat on the far side, so a mouse lets the part go anywhere on the device.
        bool IsMeant() => OverHome(part, tight: pulled)
            || (Input.ByMouse && !pulled && !level.Sight.FitFacing(part) && OnDevice(CarriedCentre(part)));
    }

    /// <summary>
    /// The side of the device to which the pull leads, if the hand goes on as far again: negative for the left, 0 for neither.
    /// </summary>
    int PulledTo()
    {
        const float Aside = 24;
        float leadsTo = level.Hands.g.Last.X + Pulled.X - world.Project(level.device.Position).X;
        return MathF.Abs(leadsTo) > Aside ? MathF.Sign(leadsTo) : 0;
    }

    /// <param name="whereLetGo">Right there, or as near as there is room. Otherwise the mat chooses.</param>
    /// <param name="back">Where it lay before: it goes back there if nothing else has come to lie there.</param>
    public async TweenTask LayDown(Part part, bool whereLetGo, Spot? back = null, bool cameOff = false)
    {
        var (under, side, yaw) = (UnderHand(part, cameOff), PulledTo(), Places.SquareYaw(dragYaw));
        if (part.screw || back is not { y: 0 } || level.Mat.Crowded(part, back))
            back = null;
        using var lease = part.Take();
        // A part that comes off has a planned place, which also says how large it may lie.
        bool planned = !part.screw && back == null && (!whereLetGo || level.Mat.laySearch?.p == part);
        if (planned && Mat.TidyMat)
            await FinishSearch(part, side);
        if (!level.alive)
            return;

        var neat = back ?? (planned ? NeatPlace(part, under, yaw, side) : null);
        // Where the mat has room beside the device, the planned place is better than one partly under it.
        bool whole = world.Wide && neat is { y: 0 };
        var chosen = whereLetGo && neat != null
            ? level.Mat.AtHome(() => level.Mat.Places.NearHand(part, under, yaw, neat.Squeeze, neat, whole)) : null;
        var spot = chosen ?? neat ?? level.Mat.Places.DropSpot(part, under, yaw, byHand: true);
        level.Mat.Put(part, spot, byHand: spot != neat);
        level.Mat.KeepProportions();
        await (spot == neat ? level.Moves.Glide(part, level.Mat.DeskXf(part)) : level.Mat.Fall(part, level.Mat.DeskXf(part), 0, 0, null));
        if (level.alive && spot == neat && !Mat.GlassPart(part))
            await level.Moves.Bob(part, 0.12f, 0.015f);
        if (!level.alive)
            return;
        // The stage may have changed its size on the way.
        Level.Snap(part, level.Mat.DeskXf(part));
        lease.Return();
        level.Mat.Settle();
        level.AfterChange();
    }

    /// <summary>The search for a place runs while the part is carried. If it isn't over, the part waits, and not the frame.</summary>
    async TweenTask FinishSearch(Part part, int side)
    {
        const int MostWaits = 8;
        if (level.Mat.laySearch?.p != part)
            level.Mat.LayAhead(part, side);
        level.Mat.LayStep(side);
        // In a slow frame each wait is over at once, and the search gets no further: the landing then does the rest.
        for (int waits = 0; waits < MostWaits && level.Mat.laySearch is { done: false } search && search.p == part; waits++)
            await tw.Run(0.05f, _ => level.Mat.LayStep(side));
    }

    Spot? NeatPlace(Part part, Vector3 under, float yaw, int side)
    {
        var tidy = Mat.TidyMat ? (Mat.LayoutMat ? level.Mat.SpotAtLanding(part, side) : null) ?? level.Mat.Places.TidyRowSpot(part, side) : null;
        var spot = tidy ?? level.Mat.Places.NeatSpot(part, under, yaw, side);
        Log.Info($"[mat] neat {part.Id}: {(spot == null ? "no room, dropped" : $"at {spot.x:0.00},{spot.z:0.00}")}");
        return spot;
    }

    public bool Dragging => dragging != null;

    public bool DragNearNow => Dragging && dragNear;

    /// <summary>From the carried part to its seat, on the stage.</summary>
    public Vector2 DragOffHome(Part part) => part == dragging ? world.Project(level.SeatCentre(part)) - CarriedCentre(part) : Vector2.Zero;

    Vector2 CarriedCentre(Part part) => world.Project(Level.ShapeCentre(part, CarryXf(part)));

    /// <summary>The carried part is near its seat on the screen; how near goes with its size.</summary>
    public bool OverHome(Part part, bool tight)
    {
        var (size, seat) = (part.box.Size, level.SeatCentre(part));
        float width = size.X + size.Z > 0 ? (size.X + size.Z) / 2 : size.Length();
        var shown = world.Project(seat);
        float half = MathF.Abs(world.Project(seat - Vector3.Right * width / 2 * HandScale(part)).X - shown.X);
        float limit = tight ? Maths.Clamp(0.9f * half, 64, 150) : Maths.Clamp(1.8f * half, 130, 260);
        return Vector2.Distance(shown, CarriedCentre(part)) < limit || (!tight && Input.ByMouse && OnItsGhost(part));
    }

    /// <summary>A ghost asks for its part, and a long one reaches far from its middle.</summary>
    bool OnItsGhost(Part part) => level.Hints.ShowsSeatOf(part)
        && level.StageRectOf(part, Seated(part)).Overlaps(level.StageRectOf(part, CarryXf(part)));

    Xf Seated(Part part) => level.DeviceXf(part, approach: false) with { scale = level.device.LocalScale.X * part.scale };

    /// <summary>A carried part takes the seat of a like part when that is clearly nearer than its own.</summary>
    void TwinSeat(Part part)
    {
        if (!(Order.IsBattery(part) || level.Order.AnyTwins) || part.inDevice || !level.Assembling)
            return;
        var carried = CarriedCentre(part);
        var nearest = level.parts.Where(twin => twin is { inDevice: false, busy: false } && level.Order.Twins(part, twin)).MinBy(DistanceToSeatOf);
        if (nearest != null && DistanceToSeatOf(nearest) < 0.8f * DistanceToSeatOf(part))
            level.Order.SwapSeats(part, nearest);

        float DistanceToSeatOf(Part owner) => Vector2.Distance(carried, world.Project(Level.ShapeCentre(part, Seated(owner))));
    }

    /// <summary>The stage has changed under the hand.</summary>
    public void LayOutCarried()
    {
        if (dragging == null)
            return;
        MeasureCarry(dragging);
        DragTo(level.Hands.g.Last.X, level.Hands.g.Last.Y);
    }
}
