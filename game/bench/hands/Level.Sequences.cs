namespace Velmora.Bench;

// Taking a part out and fitting it back.
public sealed partial class Level
{
    const float ScrewSeconds = 0.55f;

    /// <summary>How many parts have been put back.</summary>
    public int refits;

    /// <summary>The turn that the empty device took to receive its first part.</summary>
    public Quaternion? firstBackRot;

    public static void Snap(Part part, Xf to) =>
        (part.obj.Position, part.obj.Rotation, part.obj.LocalScale) = (to.pos, to.quat, new Vector3(to.scale));

    /// <summary>Takes a part out and lays it on the mat; the last one goes straight to the repair bench when it needs work.</summary>
    public async TweenTask Remove(Part part)
    {
        onMove?.Invoke(false);
        missStreak = 0;
        if (part == LastWithIssue())
        {
            part.inDevice = false;
            part.obj.SetParent(loose, keepWorldPose: true);
            RefreshGhosts();
            GameAudio.Play("tap");
            await KeepOnBench(part);
            return;
        }

        (part.inDevice, part.busy) = (false, true);
        idle = 0;
        Mat.LandUp(part);
        Mat.LayAhead(part);
        await SlideOut(part);
        if (!alive)
            return;
        Hints.Glints.ScrewSparkle(part);
        part.obj.SetParent(loose, keepWorldPose: true);

        if (FoundItems.IsFound(part))
        {
            Mat.LayDrop();
            await FoundItems.Found(part);
        }
        else if (!part.screw && HasIssue(part) && !AnyInDevice && benchPart == null && !benchBusy)
        {
            Mat.LayDrop();
            part.busy = false;
            await KeepOnBench(part);
        }
        else
        {
            await LayOnMat(part);
        }
    }

    TweenTask KeepOnBench(Part part)
    {
        part.kept = true;
        UpdateProgress();
        tearDone |= TornAll;
        return ToBench(part);
    }

    async TweenTask LayOnMat(Part part)
    {
        await Mat.Drop(part);
        if (!alive)
            return;
        part.busy = false;
        Mat.Settle();
        AfterChange();
    }

    async TweenTask SlideOut(Part part)
    {
        if (part.screw)
            Turning(part, true);
        else
            GameAudio.Play("unclip");
        FeelSeat(part);
        RefreshGhosts();

        if (Script20.TugHold(data.key, part.Id) is { } tether)
            await Hints.Tug(part, tether);
        if (alive && part.swings)
        {
            GameAudio.Play("hinge");
            await tw.Run(0.45f, k => SwingPose(part, k), Ease.InOutCubic);
        }
        if (!alive)
            return;

        var from = part.obj.LocalPosition;
        await tw.Run(part.screw ? ScrewSeconds : part.def.twist ? 0.5f : 0.35f, k =>
        {
            Mat.LayStep();
            Slide(part, from + part.outDir * part.dist * k, -k);
        }, part.screw ? Ease.Linear : Ease.OutCubic);
        Turning(part, false);
    }

    /// <summary>Puts a part on its way in or out. Over the whole way a screw makes three turns, and a part that twists makes one.</summary>
    static void Slide(Part part, Vector3 position, float turned)
    {
        if (part.screw || part.def.twist)
            Turn(part, position, 360 * (part.screw ? 3 : 1) * turned);
        else
            part.obj.LocalPosition = position;
    }

    static void FeelSeat(Part part) => HapticUtility.Play(part.screw ? HapticCode.H2 : HapticCode.H3);

    /// <summary>Moves a loose part to a pose: quickly across, gently down.</summary>
    public async TweenTask Glide(Part part, Xf to)
    {
        var from = Xf.Of(part.obj);
        var travel = to.pos - from.pos;
        float seconds = MathF.Min(0.3f + 0.12f * travel.Length() / MathF.Max(world.radius, 0.01f), 0.5f);
        // Over the device it keeps its height at first, or it would sink through.
        float aloft = PassesDevice(part, to) ? 0.45f : 0;
        var room = FlightRoom(part, from, to);
        bool landed = false;
        await tw.Run(seconds * (1 + aloft / 2), k =>
        {
            var (across, down) = (Ease.OutCubic(MathF.Min(k * (1 + aloft / 2), 1)), Smooth(k, aloft, 1));
            var turn = Maths.Slerp(from.quat, to.quat, Ease.OutCubic(MathF.Min(1.2f * k, 1)));
            var pose = new Xf(from.pos + travel * new Vector3(across, down, across), turn, float.Lerp(from.scale, to.scale, across));
            Snap(part, KeptInSight(part, pose, room));
            if (k >= 0.92f && !landed)
                Knock("thud", 1);
            landed = k >= 0.92f;
        }, Ease.Linear);
        if (alive)
            Snap(part, to);
    }

    bool PassesDevice(Part part, Xf to)
    {
        var (box, from) = (SeatedBounds(flyingToo: false), PartCentre(part));
        var way = ShapeCentre(part, to) - from;
        return !box.IsEmpty && box.Grown(part.box.Extents.Largest * to.scale).IsHitBy(new Ray(from, way.Normalised), out float distance)
            && distance < way.Length();
    }

    /// <summary>The part waits in the air while the device turns its seat to the player.</summary>
    public async TweenTask TurnThenFit(Part part)
    {
        part.busy = true;
        await TurnToHole(part, 0.45f);
        part.busy = false;
        if (alive && !part.inDevice)
            await (CanInstall(part) ? Install(part) : LayDown(part, neatly: true));
    }

    public void MissedFit() => DriverRemind(strong: false);

    /// <summary>Flies a loose part to its seat, and slides or screws it in.</summary>
    public async TweenTask Install(Part part)
    {
        onMove?.Invoke(false);
        misses = missStreak = 0;
        if (!AnyInDevice)
            TurnToReceive(part);
        LeaveMat(part);

        var fader = HoleFader(part);
        RefreshGhosts();
        if (part.screw && part == drv.fit)
            Snap(part, DeviceXf(part, approach: true));
        else
            await Approach(part);
        if (alive)
            await SlideIn(part, fader.mat);
        DropFader(fader);

        if (alive && part.swings)
        {
            GameAudio.Play("hinge", 1, 0.9f);
            await tw.Run(0.4f, k => SwingPose(part, 1 - k), Ease.InOutCubic);
        }
        if (!alive)
            return;
        ClickHome(part);
        if (!part.screw)
            await ShowScrewHoles();
    }

    /// <summary>Nobody sees an empty device turn, so it takes the turn in which the part lies.</summary>
    void TurnToReceive(Part part)
    {
        StopSpin();
        device.Rotation = (part.obj.Rotation * part.homeQuat.Inverted * inner.LocalRotation.Inverted).Normalised;
        firstBackRot = device.LocalRotation;
    }

    void LeaveMat(Part part)
    {
        part.inDevice = part.busy = true;
        Marks.OldPolish(part);
        idle = 0;
        refits++;
        Mat.Remove(part);
        part.spot = null;
        Mat.Settle();
        GameAudio.Play("lift");
    }

    /// <summary>From the mat it is a flight in an arc; a part that the hand has brought nearly there only closes the gap.</summary>
    TweenTask Approach(Part part)
    {
        float way = Maths.Clamp01(Vector3.Distance(part.obj.Position, DeviceXf(part, approach: true).pos) / world.radius);
        return Fly(part, () => DeviceXf(part, approach: true), float.Lerp(0.08f, 0.5f, way), way * way);
    }

    async TweenTask SlideIn(Part part, Material? fadingHole)
    {
        part.obj.SetParent(inner, keepWorldPose: true);
        var (from, seat) = (part.obj.LocalPosition, SwungPos(part));
        var holeColour = fadingHole?.Colour ?? default;
        Turning(part, part.screw);
        await tw.Run(part.screw ? ScrewSeconds : 0.3f, k =>
        {
            Slide(part, Vector3.Lerp(from, seat, k), k);
            fadingHole?.Colour = holeColour.WithAlpha((1 - k) * (1 - k) * holeColour.A);
        }, part.screw ? Ease.Linear : Ease.InOutCubic);
        Turning(part, false);
    }

    void ClickHome(Part part)
    {
        Seat(part);
        part.busy = false;
        if (!part.screw)
        {
            GameAudio.Play(PartSounds.Of(part));
            Bounce(part);
        }
        FeelSeat(part);
        Hints.Glints.ScrewSparkle(part);
        Marks.OldSeated(part);
        OnFit(part);
        Mat.Unhide();
        AfterChange();
    }

    void Bounce(Part part) => tw.Run(0.24f, k =>
    {
        if (part is { inDevice: true, busy: false })
            part.obj.LocalScale = new Vector3(part.scale * (1 + (1 - k) * MathF.Sin(MathF.Tau * k) * 0.05f));
    });
}
