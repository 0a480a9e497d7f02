namespace Velmora.Bench;

// The repair bench: one part at a time is shown large in the middle, while the device and the mat wait out of sight.
public sealed partial class Level
{
    /// <summary>Holds the part on the bench; made on first use.</summary>
    public Node? bench;
    public Part? benchPart;

    /// <summary>A move to or from the bench is under way; a second one is refused.</summary>
    public bool benchBusy;

    /// <summary>The part that is falling back to the mat.</summary>
    public Part? benchReturning;

    readonly HashSet<Part> matHidden = [];
    Node? benchDish;
    bool benchDishLooked;
    bool driverBenchHidden;

    public Part? BenchPart => benchPart;
    public bool BenchBusy => benchBusy;

    public static bool HasIssue(Part part) => part.broken || part.HasDirt || part.HasRefinish;

    /// <summary>A part is cleaned first, then mended, then refinished.</summary>
    public static string? NextNeed(Part part) => part.HasDirt ? "dirt" : part.broken ? "broken" : part.HasRefinish ? "refinish" : null;

    public Node Bench() => bench ??= new Node("bench", root) { Position = world.anchor };

    public float BenchFit(Part part) => 0.95f * world.radius / MathF.Max(0.5f, part.box.Extents.Length());

    public Xf BenchXf(Part part) => new(Bench().PointToWorld(-part.box.Centre), Bench().Rotation * part.homeQuat, Bench().LocalScale.X);

    /// <summary>
    /// The turn of the bench that shows the part's broadest face: of the two such sides the one that lies up on the mat, since a board's
    /// back has little to see.
    /// </summary>
    public Quaternion BroadFaceTurn(Part part)
    {
        var points = OwnVertices(part.obj, withHidden: false, count => Math.Max(1, count / 400));
        if (points.Count < 4)
            return Quaternion.Identity;

        var normal = (part.homeQuat * ThinnestDirection(points)).Normalised;
        var toCamera = ToCamera(world.anchor);
        var lay = Mat.Lay(part).q;
        var lying = lay * normal;
        return MathF.Abs(lying.Y) > 0.5f ? ThreeFromTo(lying.Y < 0 ? -lying : lying, toCamera) * lay
            : ThreeFromTo(Vector3.Dot(normal, toCamera) < 0 ? -normal : normal, toCamera);
    }

    public Quaternion? DirtyFaceTurn(Part part) =>
        Cleaning.Turning.EntrySide(part) is { } side
            ? Cleaning.Turning.SquareTurn(part.homeQuat, side, DirtySides.PartSize(part), Cleaning.Turning.NaturalUp(part)) : null;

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
        if (!alive)
            return;

        ClearStageFor(part);
        bool straightToRepair = !autoMode && NextNeed(part) == "broken";
        if (!straightToRepair)
            GameAudio.Play("close");
        HapticUtility.Play(HapticCode.H1);

        StyleArt.PaintAhead("meter");
        var flight = Fly(part, () => BenchXf(part), 0.5f, 0.6f);
        if (straightToRepair)
        {
            await tw.Wait(0.32f);
            if (!alive || benchPart != part)
                return;
            RunWires(part);
        }
        await flight;
        if (alive && benchPart == part)
            LandOnBench(part, straightToRepair);
    }

    /// <summary>Tells the player why when the answer is no.</summary>
    bool MayGoToBench(Part part)
    {
        if (benchPart != null && benchPart != part && NextNeed(benchPart) != null)
        {
            hud.Headline(Lang.T("Bench/Finish_This_Part_First", "Finish this part first"), 1.6f);
            Flash(benchPart, Gold, 1, 1, 0.35f);
            return false;
        }
        UpdateProgress();
        if (!tearDone)
        {
            hud.Headline(Lang.T("Bench/Take_It_All_Apart_First", "Take it all apart first"), 1.6f);
            Guide(null, null);
        }
        return tearDone;
    }

    void ClearStageFor(Part part)
    {
        part.busy = true;
        benchPart = part;
        CancelHold();
        RefreshGhosts();
        device.Active = false;
        Mat.Settle();
        ResetZoom();

        var holder = Bench();
        holder.Position = world.anchor;
        holder.Rotation = DirtyFaceTurn(part) ?? BroadFaceTurn(part);
        holder.LocalScale = new Vector3(BenchFit(part));
    }

    void LandOnBench(Part part, bool repairOpened)
    {
        part.obj.SetParent(Bench(), keepWorldPose: true);
        part.busy = benchBusy = false;
        var early = landRepair;
        landRepair = null;
        if (early?.part == part)
            _ = Replace(early.Value.bought);
        else if (!repairOpened)
            NextBenchTask(part);
    }

    public void ResetZoom()
    {
        zoom = zoomShow = 1;
        zoomVel = 0;
        device.LocalScale = new Vector3(baseScale);
    }

    /// <summary>Opens the next piece of work on the bench part; each piece calls this again when it ends.</summary>
    public void NextBenchTask(Part part)
    {
        if (!alive || lost || part != benchPart)
            return;
        switch (NextNeed(part))
        {
            case "dirt":
                Cleaning.ShowCleaning(part);
                break;
            case "broken" when !autoMode:
                RunWires(part);
                break;
            case "refinish":
                Refinishing.ShowRefinish(part);
                break;
            case null:
                _ = BenchDone(part);
                break;
        }
    }

    public async TweenTask BenchDone(Part part)
    {
        UpdateProgress();
        await tw.Wait(0.6f);
        if (!alive || benchPart != part || benchBusy)
            return;

        benchBusy = true;
        bool toStand = part.kept;
        part.kept = false;
        await (toStand ? BackOnStand(part) : FromBench());
        if (!alive)
            return;
        benchBusy = false;
        AfterChange();
    }

    public async TweenTask FromBench()
    {
        if (benchPart is not { } part)
            return;
        part.busy = true;
        LeaveBench(part);
        Mat.Add(part);
        if (part.spot is { } old)
            part.spot = Mat.DropSpot(part, new Vector3(old.x, 0, old.z), old.yaw, byHand: false);
        if (Mat.NewMatOrder)
            Mat.Settle();

        GameAudio.Play("lift");
        benchReturning = part;
        await Mat.Fall(part, Mat.DeskXf(part), 0.15f * world.radius, 0.3f * MathF.PI, null);
        if (!alive)
            return;
        device.Active = true;
        benchReturning = null;
        part.busy = false;
        Mat.Settle();
        // An overlay may have stopped the job's tick meanwhile, and its still picture must not show an empty mat.
        TickMatHide();
        BenchGame.StillStale = true;
    }

    public async TweenTask BackOnStand(Part part)
    {
        LeaveBench(part);
        device.Active = true;
        await Install(part);
    }

    void LeaveBench(Part part)
    {
        part.obj.SetParent(loose, keepWorldPose: true);
        benchPart = null;
        ResetZoom();
    }

    /// <summary>While a part is on the bench or falling back, the other loose parts, the dish and the screwdriver are put away.</summary>
    void TickMatHide()
    {
        var shown = benchPart ?? benchReturning;
        bool hiding = shown != null && phase == Phase.Work;
        foreach (var part in parts)
        {
            bool hidden = hiding && part != shown && !part.inDevice;
            if (hidden ? matHidden.Add(part) : matHidden.Remove(part))
                part.obj.Active = !hidden;
        }

        if (!benchDishLooked)
            (benchDish, benchDishLooked) = (Scene.Find("Desk Props")?.Find("screwdish"), true);
        if (benchDish is { Alive: true })
            benchDish.Active = !hiding;

        if (hiding && driver is { Shown: true })
        {
            driver.Shown = false;
            driverBenchHidden = true;
        }
        else if (!hiding && driverBenchHidden)
        {
            driverBenchHidden = false;
            driver?.Shown = true;
            driver?.Dock();
        }
    }

    /// <summary>Ends a press-and-hold, and lets its screw sink back.</summary>
    public void CancelHold()
    {
        var part = hold?.p;
        hold = null;
        hud.Ring(0, 0, null);
        if (part == null)
            return;
        SoftGlow(part, 0);
        Turning(part, false);
        if (part.inDevice && !part.busy)
            (part.obj.LocalPosition, part.obj.LocalRotation) = (part.homePos, part.homeQuat);
    }

    /// <summary>Clears the bench for handing the job back. Gives the node that holds the device, and the loose parts beside it.</summary>
    public (Node parent, List<Node> loose) PutAway()
    {
        CancelHold();
        HideDock();
        foreach (var rig in Cleaning.Tools.AllRigs().Where(rig => rig is { visible: true }))
            rig!.Show(false);
        hud.BeginBadges();
        hud.EndBadges();
        contact.Active = false;

        var parent = benchPart != null && bench != null ? bench : device;
        var beside = parts.Where(part => !part.inDevice && part != benchPart).Select(part => part.obj);
        return (parent, [.. beside.Where(node => node is { Alive: true, Active: true } && !node.IsUnder(parent))]);
    }

    /// <summary>The base part, when it stands alone on the stand and waits for the bench.</summary>
    public Part? LastWithIssue()
    {
        Part? last = null;
        foreach (var part in parts)
        {
            if (!part.inDevice)
                continue;
            if (last != null)
                return null;
            last = part;
        }
        return last is { screw: false } && HasIssue(last) && benchPart == null && !benchBusy ? last : null;
    }
}
