namespace Velmora.Bench;

// How a part flies, and what follows when it is fitted or refused.
public sealed partial class Level
{
    /// <summary>After this many missed taps in a row the device turns to the next part by itself.</summary>
    const int MISS_TURN = 5;

    public int missStreak;

    /// <summary>Flies a part in an arc to a pose that may move meanwhile.</summary>
    public TweenTask Fly(Part part, Func<Xf> target, float seconds, float arc)
    {
        var from = Xf.Of(part.obj);
        float lift = world.radius * arc * 0.35f;
        return tw.Run(seconds, k =>
        {
            var to = target();
            var position = Vector3.Lerp(from.pos, to.pos, k) + Vector3.Up * lift * MathF.Sin(MathF.PI * k);
            Snap(part, new Xf(position, Maths.SlerpUnclamped(from.quat, to.quat, k), float.Lerp(from.scale, to.scale, k)));
        }, Ease.InOutCubic);
    }

    public static void Knock(string sound, float loudness)
    {
        GameAudio.Play(sound, loudness);
        HapticUtility.Play(HapticCode.H1);
    }

    /// <summary>Where on the stage a flight between two poses may show: below the ticket, and wherever it begins and ends.</summary>
    public Rect FlightRoom(Part part, Xf from, Xf to) =>
        new Rect(0, world.playRect.y, world.w, world.h - world.playRect.y).With(StageRectOf(part, from)).With(StageRectOf(part, to));

    /// <summary>
    /// The pose, moved level until the part shows within the room. High above its place on the mat, a part would show far above it.
    /// </summary>
    public Xf KeptInSight(Part part, Xf pose, Rect room)
    {
        var shown = StageRectOf(part, pose);
        var push = Vector2.Max(room.Min - shown.Min, Vector2.Zero) + Vector2.Min(room.Max - shown.Max, Vector2.Zero);
        if (push == Vector2.Zero)
            return pose;
        var middle = ShapeCentre(part, pose);
        var at = world.Project(middle) + push;
        return pose with { pos = pose.pos + world.GroundAt(at.X, at.Y, middle.Y) - middle };
    }

    Rect StageRectOf(Part part, Xf pose) =>
        StageRectOf(part.box.Transformed(Maths.Trs(pose.pos, pose.quat * part.homeQuat.Inverted, new Vector3(pose.scale))));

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
    public async TweenTask ShowScrewHoles()
    {
        if (!alive || index == 0 || !GuidesOn || phase != Phase.Work || lost || !Assembling)
            return;
        var waiting = parts.FindAll(part => !part.inDevice && !part.busy && ghosts.TryGetValue(part, out var ghost) && ghost.node.Active);
        if (waiting.Count > 0 && !waiting.Exists(HoleFaces))
            await TurnToHole(waiting[0], 0.45f);
    }

    /// <summary>Makes the device turn about what is left of it: nothing jumps, then it glides back to the middle of the stage.</summary>
    public void Recenter()
    {
        if (phase != Phase.Work || benchPart != null || AnyBusy || SeatsBox(part => part.inDevice) is not { } seats)
            return;
        var centre = (CentreBox(inDeviceOnly: true) ?? seats).Centre;
        var shift = centre + inner.LocalPosition;
        if (shift.LengthSquared() < 1e-6f)
            return;

        inner.LocalPosition = -centre;
        device.Position += device.Rotation * shift * device.LocalScale.X;
        var from = device.Position - reachOff;
        tw.Run(0.45f, k => device.Position = reachOff + Vector3.Lerp(from, world.anchor, k), Ease.InOutCubic);
    }

    /// <summary>Fits a part, or shows which one must go in first.</summary>
    public void TryInstall(Part part)
    {
        if (part.busy || part.inDevice)
            return;
        if (MissingBelow(part) is not [var missing, ..])
        {
            _ = Install(part);
            return;
        }
        GameAudio.Play("SFX_Plastic_Shake");
        HapticUtility.Play(HapticCode.E1);
        Shake(part);
        Slip();
        var first = FirstToFit(part) ?? missing;
        Guide([first], null);
        WhyNot(first, outWay: false);
    }

    /// <summary>Counts a missed tap. The first three jobs have their lessons instead.</summary>
    public void MissStreak()
    {
        if (++missStreak < MISS_TURN || index <= 2)
            return;
        missStreak = 0;
        tw.Wait(0.5f).Then(() =>
        {
            if (alive && !lost && benchPart == null && !AnyBusy && Hints.HintPart() is { } part && !InView(part))
                _ = AutoTurnToFace(part, 1.1f);
        });
    }

    /// <summary>The player can see the part, or for one that is out its seat, without turning the device.</summary>
    public bool InView(Part part) =>
        part.inDevice ? FacesCamera(part) && (part.screw ? ScrewVisible(part) : VisibleNow(part, 10) >= 0.45f) : FitFacing(part);
}
