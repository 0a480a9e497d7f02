namespace Velmora.Bench;

/// <summary>One part at a time is shown large in the middle, while the device and the mat wait out of sight.</summary>
public sealed partial class RepairBench(Level level) : Topic(level)
{
    /// <summary>Holds the part on the bench; made on first use.</summary>
    public Node? bench { get; private set; }
    public Part? benchPart { get; private set; }

    /// <summary>A move to or from the bench is under way; a second one is refused.</summary>
    public bool benchBusy { get; private set; }

    /// <summary>The last part is still about to go back to the mat, or on its way, or the last one that came off is.</summary>
    public bool MakesReady => benchBusy || Leaves || (!level.Order.tearDone && level.Order.TornAll);

    /// <summary>The part up close is done, and about to go back to the mat.</summary>
    public bool Leaves => benchPart is { } part && (Level.NextNeed(part) == null
        || (level.Cleaning.Finishes(part) && part is { broken: false, HasRefinish: false }));

    /// <summary>The part that is falling back to the mat.</summary>
    public Part? benchReturning { get; private set; }

    readonly HashSet<Part> matHidden = [];
    Node? benchDish;
    bool benchDishLooked;
    bool driverBenchHidden;

    /// <summary>The player has turned a part over on the repair bench.</summary>
    public bool flipLessonDone;

    public Node Bench() => bench ??= new Node("bench", level.root) { Position = world.anchor };

    public float BenchFit(Part part) => 0.95f * world.radius / MathF.Max(0.5f, part.box.Extents.Length());

    public Xf BenchXf(Part part) => new(Bench().PointToWorld(-part.box.Centre), Bench().Rotation * part.homeQuat, Bench().LocalScale.X);

    /// <summary>
    /// The turn of the bench that shows the part's broadest face: of the two such sides the one that lies up on the mat, since a board's
    /// back has little to see.
    /// </summary>
    public Quaternion BroadFaceTurn(Part part)
    {
        var points = Level.OwnVertices(part.obj, withHidden: false, count => Math.Max(1, count / 400));
        if (points.Count < 4)
            return Quaternion.Identity;

        var normal = (part.homeQuat * ThinnestDirection(points)).Normalised;
        var toCamera = level.ToCamera(world.anchor);
        var lay = level.Mat.RestPoses.Lay(part).q;
        var lying = lay * normal;
        return MathF.Abs(lying.Y) > 0.5f ? Level.ThreeFromTo(lying.Y < 0 ? -lying : lying, toCamera) * lay
            : Level.ThreeFromTo(Vector3.Dot(normal, toCamera) < 0 ? -normal : normal, toCamera);
    }

    /// <summary>Tries directions on a spiral over half a sphere.</summary>
    static Vector3 ThinnestDirection(List<Vector3> points)
    {
        const int Directions = 80;
        const float GoldenAngle = 2.39996f;
        var (best, bestSpread) = (Vector3.UnitY, float.PositiveInfinity);
        for (int i = 0; i < Directions; i++)
        {
            float y = 1 - (i + 0.5f) / Directions;
            float ring = MathF.Sqrt(MathF.Max(0, 1 - y * y));
            var direction = new Vector3(-MathF.Cos(GoldenAngle * i) * ring, y, MathF.Sin(GoldenAngle * i) * ring);
            var (low, high) = (float.PositiveInfinity, float.NegativeInfinity);
            foreach (var point in points)
            {
                float along = Vector3.Dot(direction, point);
                (low, high) = (MathF.Min(low, along), MathF.Max(high, along));
            }
            if (high - low < bestSpread - 1e-6f)
                (best, bestSpread) = (direction, high - low);
        }
        return best;
    }

    public async TweenTask ToBench(Part part)
    {
        if (benchBusy || part.busy || !MayGoToBench(part))
            return;
        benchBusy = true;
        await FromBench();
        if (!level.alive)
            return;

        using var lease = part.Take();
        ClearStageFor(part);
        bool straightToRepair = !level.autoMode && Level.NextNeed(part) == "broken";
        if (!straightToRepair)
            GameAudio.Play("close");
        HapticUtility.Play(HapticCode.H1);

        StyleArt.PaintAhead("meter");
        var flight = level.Moves.Fly(part, () => BenchXf(part), 0.5f, 0.6f);
        if (straightToRepair)
        {
            await tw.Wait(0.32f);
            if (!level.alive || benchPart != part)
                return;
            RunWires(part);
        }
        await flight;
        if (level.alive && benchPart == part)
            LandOnBench(part, lease, straightToRepair);
    }

    /// <summary>Tells the player why when the answer is no.</summary>
    bool MayGoToBench(Part part)
    {
        if (benchPart != null && benchPart != part && Level.NextNeed(benchPart) != null)
        {
            hud.Headline(Lang.T("Bench/Finish_This_Part_First", "Finish this part first"), 1.6f);
            level.Cues.Flash(benchPart, Cues.Gold, 1, 1, 0.35f);
            return false;
        }
        level.UpdateProgress();
        if (!level.Order.tearDone)
        {
            hud.Headline(Lang.T("Bench/Take_It_All_Apart_First", "Take it all apart first"), 1.6f);
            _ = level.Refusals.Guide([]);
        }
        return level.Order.tearDone;
    }

    void ClearStageFor(Part part)
    {
        Dissolve.Around(world.PixelsOf(part.obj));
        benchPart = part;
        hud.MoveOn();
        level.Unscrewing.CancelHold();
        level.Marks.Ghosts.RefreshGhosts();
        level.device.Active = false;
        level.Mat.Settle();
        level.View.ResetZoom();
        level.View.ComeHome();

        var holder = Bench();
        holder.Position = world.anchor;
        holder.Rotation = level.Cleaning.Turning.EntryTurn(part) ?? BroadFaceTurn(part);
        holder.LocalScale = new Vector3(BenchFit(part));
    }

    void LandOnBench(Part part, Lease lease, bool repairOpened)
    {
        part.obj.SetParent(Bench(), keepWorldPose: true);
        lease.Return();
        benchBusy = false;
        var early = landRepair;
        bool left = leftEarly == part;
        (landRepair, leftEarly) = (null, null);
        if (left)
            _ = PutBack();
        else if (early?.part == part)
            _ = Replace(early.Value.bought);
        else if (!repairOpened)
            NextBenchTask(part);
    }

    /// <summary>Opens the next piece of work on the bench part; each piece calls this again when it ends.</summary>
    public void NextBenchTask(Part part)
    {
        if (!level.alive || level.lost || part != benchPart)
            return;
        switch (Level.NextNeed(part))
        {
            case "dirt":
                level.Cleaning.ShowCleaning(part);
                break;
            case "broken" when !level.autoMode:
                RunWires(part);
                break;
            case "refinish":
                level.Refinishing.ShowRefinish(part);
                break;
            case null:
                _ = BenchDone(part);
                break;
        }
    }

    public async TweenTask BenchDone(Part part)
    {
        level.UpdateProgress();
        await tw.Wait(0.6f);
        if (level.alive && benchPart == part)
            await PutBack();
    }

    /// <summary>Takes the part back to where it came from, whatever it still needs.</summary>
    public async TweenTask PutBack()
    {
        if (benchPart is not { } part || benchBusy)
            return;
        benchBusy = true;
        bool toStand = part.kept;
        part.kept = false;
        await (toStand ? BackOnStand(part) : FromBench());
        if (!level.alive)
            return;
        benchBusy = false;
        level.AfterChange();
    }

    public async TweenTask FromBench()
    {
        if (benchPart is not { } part)
            return;
        using var lease = part.Take();
        LeaveBench(part);
        level.Mat.Return(part);
        if (Mat.NewMatOrder)
            level.Mat.Settle();

        GameAudio.Play("lift");
        benchReturning = part;
        Dissolve.Around(world.PixelsOf(part.obj));
        // Whoever sees a mended part alone on the mat takes the rest for lost.
        level.device.Active = true;
        TickMatHide();
        await level.Mat.Fall(part, level.Mat.DeskXf(part), 0.15f * world.radius, 0.3f * MathF.PI, null);
        if (!level.alive)
            return;
        benchReturning = null;
        // Its place or its size may have changed on the way.
        if (part.spot != null)
            Level.Snap(part, level.Mat.DeskXf(part));
        lease.Return();
        level.Mat.Settle();
        // An overlay may have stopped the job's tick meanwhile, and its still picture must not show an empty mat.
        TickMatHide();
        BenchGame.StillStale = true;
    }

    /// <summary>The device and all that lies on the mat show again at once, and the bench is empty.</summary>
    public void Abandon()
    {
        foreach (var part in matHidden)
            part.obj.Active = true;
        matHidden.Clear();
        benchPart = null;
        Free();
        level.device.Active = true;
        level.View.ResetZoom();
    }

    /// <summary>Nothing is on its way to or from the bench any more.</summary>
    public void Free() => (benchBusy, benchReturning) = (false, null);

    /// <summary>For the watchdog's own tests: a move, or a puzzle, that never ends.</summary>
    public void Jam(bool task) => (benchBusy, taskOpen) = (benchBusy || !task, taskOpen || task);

    async TweenTask BackOnStand(Part part)
    {
        LeaveBench(part);
        Dissolve.Around(world.PixelsOf(part.obj));
        level.device.Active = true;
        TickMatHide();
        await level.Moves.Install(part);
    }

    void LeaveBench(Part part)
    {
        part.obj.SetParent(level.loose, keepWorldPose: true);
        benchPart = null;
        level.View.ResetZoom();
    }

    /// <summary>
    /// Whoever has just finished a part remembers where the next one lies, and clicks there before the mat shows again.
    /// </summary>
    public Part? NextAt(Vector2 at) => !Leaves ? null : matHidden.Where(part => Level.HasIssue(part) && part.spot is { } spot
            && (level.StageRectOf(part, level.Mat.DeskXf(part)).Contains(at) || level.Badges.Over(spot).Hits(at.X, at.Y, at.X, at.Y)))
        .MinBy(part => Vector2.Distance(world.Project(part.spot!.At), at));

    /// <summary>While a part is on the bench, the other loose parts, the dish and the screwdriver are put away.</summary>
    public void TickMatHide()
    {
        bool hiding = benchPart != null && level.phase == Phase.Work;
        foreach (var part in level.parts)
        {
            bool hidden = hiding && part != benchPart && !part.inDevice;
            if (hidden ? matHidden.Add(part) : matHidden.Remove(part))
                part.obj.Active = !hidden;
        }

        if (!benchDishLooked)
            (benchDish, benchDishLooked) = (Scene.Find("Desk Props")?.Find("screwdish"), true);
        if (benchDish is { Alive: true })
            benchDish.Active = !hiding;

        if (hiding && level.driver is { Shown: true })
        {
            level.driver.Shown = false;
            driverBenchHidden = true;
        }
        else if (!hiding && driverBenchHidden)
        {
            driverBenchHidden = false;
            level.driver?.Shown = true;
            level.driver?.Dock();
        }
    }

    /// <summary>The base part, when it stands alone on the stand and waits for the bench.</summary>
    public Part? LastWithIssue()
    {
        Part? last = null;
        foreach (var part in level.parts)
        {
            if (!part.inDevice)
                continue;
            if (last != null)
                return null;
            last = part;
        }
        return last is { screw: false } && Level.HasIssue(last) && benchPart == null && !benchBusy ? last : null;
    }

    public void FlipBenchPart()
    {
        const float Seconds = 0.5f;
        flipLessonDone = true;
        var (from, turning) = (Bench().Rotation, level.Cleaning.Turning);
        var otherSide = benchPart!.obj.DirectionToLocal(-level.ToCamera(benchPart.obj.Position));
        var axis = turning.StandsUpright(benchPart, otherSide) ? world.cam.Node.Up : world.cam.Node.Right;
        GameAudio.Play("tap");
        HapticUtility.Play(HapticCode.H1);
        level.View.TakeOverTurn(Seconds);
        var showsRest = turning.ShowingRest(Maths.AngleAxis(180, axis) * from);
        if (showsRest != null)
            level.Cleaning.Glow.Seek();
        turning.Turn(Seconds, k => showsRest is { } goal ? Maths.Slerp(from, goal, k) : Maths.AngleAxis(180 * k, axis) * from);
    }
}
