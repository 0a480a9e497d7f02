namespace Velmora.Bench;

/// <summary>How parts move: out of the device, to the mat, and back into their seats.</summary>
public sealed partial class Moves(Level level) : Topic(level)
{
    /// <summary>How many parts have been put back.</summary>
    public int Refits { get; set; }

    /// <summary>The turn that the empty device took to receive its first part.</summary>
    public Quaternion? firstBackRot { get; private set; }

    /// <summary>Takes a part out, unless something still holds it.</summary>
    /// <param name="asked">The headline's count and the job's time when that was asked, if it wasn't just now.</param>
    public void TryRemove(Part part, (int line, float at)? asked = null)
    {
        if (part.busy || !part.inDevice || level.Rebuilding)
            return;
        if (level.Order.NoBlocker(part))
            _ = Remove(part);
        else
            _ = level.Refusals.Answer(part, Asked.Click, asked);
    }

    /// <summary>Takes a part out and lays it on the mat; the last one goes straight to the repair bench when it needs work.</summary>
    public async TweenTask Remove(Part part)
    {
        level.Refusals.NoteMove(part);
        if (part == level.RepairBench.LastWithIssue())
        {
            part.inDevice = false;
            part.obj.SetParent(level.loose, keepWorldPose: true);
            level.Marks.Ghosts.RefreshGhosts();
            GameAudio.Play("tap");
            await KeepOnBench(part);
            return;
        }

        part.inDevice = false;
        using var lease = part.Take();
        level.idle = 0;
        level.Mat.LandUp(part);
        level.View.PartLeaves();
        level.Mat.LayAhead(part);
        await SlideOut(part);
        if (!level.alive)
            return;
        level.Hints.Glints.ScrewSparkle(part);
        part.obj.SetParent(level.loose, keepWorldPose: true);

        if (FoundItems.IsFound(part))
        {
            level.Mat.LayDrop();
            await level.FoundItems.Found(part);
        }
        else if (!part.screw && Level.HasIssue(part) && !level.AnyInDevice && level.RepairBench.benchPart == null
            && !level.RepairBench.benchBusy)
        {
            level.Mat.LayDrop();
            lease.Return();
            await KeepOnBench(part);
        }
        else
        {
            await level.Mat.Drop(part);
            if (!level.alive)
                return;
            lease.Return();
            level.Mat.Settle();
            level.AfterChange();
        }
    }

    TweenTask KeepOnBench(Part part)
    {
        part.kept = true;
        level.UpdateProgress();
        level.Order.tearDone |= level.Order.TornAll;
        return level.RepairBench.ToBench(part);
    }

    async TweenTask SlideOut(Part part)
    {
        if (part.screw)
            level.Unscrewing.Turning(part, true);
        else
            GameAudio.Play("unclip");
        FeelSeat(part);
        level.Marks.Ghosts.RefreshGhosts();

        if (Script20.TugHold(level.data.key, part.Id) is { } tether)
            await level.Hints.Tug(part, tether);
        if (level.alive && part.swings)
        {
            GameAudio.Play("hinge");
            await tw.Run(0.45f, k => Level.SwingPose(part, k), Ease.InOutCubic);
        }
        if (!level.alive)
            return;

        var (from, room) = (part.obj.LocalPosition, SeatRoom(part));
        await tw.Run(part.screw ? Unscrewing.FlightSeconds : part.def.twist ? 0.5f : 0.35f, k =>
        {
            level.Mat.LayStep();
            Slide(part, from + part.outDir * part.dist * k, -k, room);
        }, part.screw ? Ease.Linear : Ease.OutCubic);
        level.Unscrewing.Turning(part, false);
    }

    /// <summary>Puts a part on its way in or out. Over the whole way a screw makes three turns, and a part that twists makes one.</summary>
    void Slide(Part part, Vector3 position, float turned, Rect room)
    {
        if (part.screw || part.def.twist)
            Level.Turn(part, position, 360 * (part.screw ? 3 : 1) * turned);
        else
            part.obj.LocalPosition = position;
        part.obj.Position = OnStage(part, new Xf(part.obj.Position, part.obj.Rotation, part.obj.WorldScale.X), room).pos;
    }

    static void FeelSeat(Part part) => HapticUtility.Play(part.screw ? HapticCode.H2 : HapticCode.H3);

    /// <summary>Puts a part in where the player sees it go in.</summary>
    public TweenTask Fit(Part part) => level.Sight.FitFacing(part) ? Install(part) : TurnThenFit(part);

    /// <summary>The part that goes in as soon as the device has turned its seat to the player.</summary>
    public Part? waitsForTurn { get; private set; }

    /// <summary>The part waits where it is while the device turns its seat to the player.</summary>
    async TweenTask TurnThenFit(Part part)
    {
        using (var lease = part.Take())
        {
            waitsForTurn = part;
            await level.View.TurnToHole(part, 0.45f);
            if (waitsForTurn == part)
                waitsForTurn = null;
            lease.Return();
        }
        if (level.alive && !part.inDevice)
            await (level.Order.CanInstall(part) ? Install(part) : level.Carrying.LayDown(part, whereLetGo: false));
    }

    /// <summary>Flies a loose part to its seat, and slides or screws it in.</summary>
    public async TweenTask Install(Part part)
    {
        level.Refusals.NoteMove(part);
        if (!level.AnyInDevice)
            TurnToReceive(part);
        part.inDevice = true;
        using var lease = part.Take();
        level.View.PartComes(part);
        if (part.screw)
            level.Errands.Renew();
        LeaveMat(part);

        var fader = level.Marks.Ghosts.HoleFader(part);
        level.Marks.Ghosts.RefreshGhosts();
        if (part.screw && part == level.Screwdriver.drv.fit)
            Level.Snap(part, level.DeviceXf(part, approach: true));
        else
            await Approach(part);
        if (level.alive)
            await SlideIn(part, fader.mat);
        HoleGhosts.DropFader(fader);

        if (level.alive && part.swings)
        {
            GameAudio.Play("hinge", 1, 0.9f);
            await tw.Run(0.4f, k => Level.SwingPose(part, 1 - k), Ease.InOutCubic);
        }
        if (!level.alive)
            return;
        ClickHome(part, lease);
        if (!part.screw)
            await ShowScrewHoles();
    }

    /// <summary>Nobody sees an empty device turn, so it takes the turn in which the part lies.</summary>
    void TurnToReceive(Part part)
    {
        level.View.StopSpin();
        level.device.Rotation = (part.obj.Rotation * part.homeQuat.Inverted * level.inner.LocalRotation.Inverted).Normalised;
        firstBackRot = level.device.LocalRotation;
    }

    void LeaveMat(Part part)
    {
        level.Marks.OldPolish(part);
        level.idle = 0;
        Refits++;
        level.Mat.Remove(part);
        level.Mat.Settle();
        GameAudio.Play("lift");
    }

    /// <summary>From the mat it is a flight in an arc; a part that the hand has brought nearly there only closes the gap.</summary>
    TweenTask Approach(Part part)
    {
        float way = Maths.Clamp01(Vector3.Distance(part.obj.Position, level.DeviceXf(part, approach: true).pos) / world.radius);
        return Fly(part, () => OnStage(part, level.DeviceXf(part, approach: true), SeatRoom(part)), float.Lerp(0.08f, 0.5f, way), way * way);
    }

    async TweenTask SlideIn(Part part, Material? fadingHole)
    {
        part.obj.SetParent(level.inner, keepWorldPose: true);
        var seat = Level.SwungPos(part);
        var (from, room) = (seat + part.outDir * part.dist, SeatRoom(part));
        var holeColour = fadingHole?.Colour ?? default;
        level.Unscrewing.Turning(part, part.screw);
        await tw.Run(part.screw ? Unscrewing.FlightSeconds : 0.3f, k =>
        {
            Slide(part, Vector3.Lerp(from, seat, k), k, room);
            fadingHole?.Colour = holeColour.WithAlpha((1 - k) * (1 - k) * holeColour.A);
        }, part.screw ? Ease.Linear : Ease.InOutCubic);
        level.Unscrewing.Turning(part, false);
    }

    void ClickHome(Part part, Lease lease)
    {
        level.Seat(part);
        lease.Return();
        if (!part.screw)
        {
            GameAudio.Play(PartSounds.Of(part));
            Bounce(part);
        }
        FeelSeat(part);
        level.Hints.Glints.ScrewSparkle(part);
        level.Marks.OldSeated(part);
        OnFit(part);
        level.View.ClearMat();
        level.AfterChange();
    }

    void Bounce(Part part) => tw.Run(0.24f, k =>
    {
        if (part is { inDevice: true, busy: false })
            part.obj.LocalScale = new Vector3(part.scale * (1 + (1 - k) * MathF.Sin(MathF.Tau * k) * 0.05f));
    });

    public void OnFit(Part part)
    {
        part.fitted = true;
        foreach (var film in GrimeFilms(part).Where(film => film.Active))
            _ = FadeOut(film);
    }

    async TweenTask FadeOut(Node film)
    {
        var surfaces = film.AllUnder<MeshRenderer>(inactiveToo: true).SelectMany(renderer => renderer.Materials).OfType<Material>()
            .Select(material => (material, material.Colour)).ToList();
        await tw.Run(0.7f, k =>
        {
            foreach (var (material, colour) in surfaces)
                material.Colour = colour.WithAlpha(colour.A * (1 - k));
        }, Ease.Linear);
        film.Active = false;
    }

    public static IEnumerable<Node> GrimeFilms(Part part) => part.obj.Tree().Where(node => node.Name == "grubby");

    /// <summary>Turns the device to a hole that waits for its screw, when none of them faces the player.</summary>
    async TweenTask ShowScrewHoles()
    {
        if (!level.alive || level.index == 0 || !level.Refusals.GuidesOn || level.phase != Phase.Work || level.lost || !level.Assembling)
            return;
        var waiting = level.parts.FindAll(part => !part.inDevice && !part.busy
            && level.Marks.Ghosts.ghosts.TryGetValue(part, out var ghost) && ghost.node.Active);
        if (waiting.Count > 0 && !waiting.Exists(level.Marks.Ghosts.HoleFaces))
            await level.View.TurnToHole(waiting[0], 0.45f);
    }
}
