namespace Velmora.Bench;

/// <summary>
/// Things that somebody left inside a device. Taken out, one floats before the player under a card that names it, and then flies to the
/// ticket: it goes back to the customer.
/// </summary>
public sealed class FoundItems(Level level) : Topic(level)
{
    const float FoundAutoSeconds = 1.4f, FoundFlySeconds = 0.9f;

    /// <summary>
    /// The card waits for a tap. It goes by itself only when nobody is reading any more: a tap that came just after would land on the
    /// device.
    /// </summary>
    const float FoundCardSeconds = 8;

    /// <summary>
    /// Seconds since the thing arrived before the card asks for a tap, and takes one: whoever clicks on at once would never learn what it
    /// was, nor where it has gone.
    /// </summary>
    const float FoundTapAfter = 0.7f;

    public readonly List<PartData> foundItems = [];

    /// <summary>The things themselves, hidden until their owner gets them back.</summary>
    public readonly List<Keepsake> Keepsakes = [];

    public Part? foundShown { get; private set; }

    /// <summary>Seconds since it arrived, below 0 before; where its middle floats, and in what size and turn.</summary>
    float foundSpin;
    Vector3 foundHome;
    float foundScale;
    Quaternion foundQ;

    FoundCard? foundCard;
    Action? foundClose;

    public bool FoundOpen => foundShown != null;

    public static bool IsFound(Part? part) => part is { screw: false, def.found: { } found } && found.vi + found.en != "";

    public async TweenTask Found(Part part)
    {
        using var lease = part.Take();
        foundShown = part;
        foundSpin = -1;
        level.Lock.LockInput(this);

        foundHome = Vector3.Lerp(level.device.Position, world.cam.Node.Position, 0.32f) + Vector3.Up * 0.12f * world.radius;
        foundScale = 0.62f * world.radius / MathF.Max(part.box.Size.Largest, 0.0001f);
        foundQ = FaceCamera(part);
        var closed = new Signal();
        _ = LightUpFound(until: closed.task);
        var flight = level.Moves.Fly(part, () => FloatingAt(part, foundHome, foundQ), 0.65f, 0.5f);
        // Whoever clicks on at once has still read what it is.
        await tw.Wait(0.25f);
        if (!level.alive)
            return;
        ShowFoundCard(part.def.found!, closed.Fire);
        await flight;
        if (!level.alive)
            return;

        foundSpin = 0;
        GameAudio.Play("sparkle");
        HapticUtility.Play(HapticCode.H3);
        WorldFx.Sparkle(foundHome, new Colour(1, 0.92f, 0.7f), 16, 0.35f * world.radius, ring: true);
        await closed.task;
        if (level.alive)
            await FlyToTicket(part);
        if (!level.alive)
            return;

        lease.Return();
        RecallFound(part);
        level.Lock.Unlock(this);
        level.Mat.Settle();
        level.AfterChange();
    }

    /// <summary>Takes it out of the job, as found.</summary>
    public void RecallFound(Part part)
    {
        foundItems.Add(part.def);
        level.Forget(part);
        Keepsakes.Add(KeepsakeOf(part));
    }

    /// <summary>It hangs in the device again as it was, but unseen.</summary>
    Keepsake KeepsakeOf(Part part)
    {
        part.obj.SetParent(level.inner);
        (part.obj.LocalRotation, part.obj.LocalScale) = (part.homeQuat, Vector3.One);
        return new Keepsake(part.obj, part.homeQuat.Inverted * FrontOf(part));
    }

    /// <summary>Which way, in the device, its broad side looks that shows as it comes out. A picture's other side is blank.</summary>
    static Vector3 FrontOf(Part part)
    {
        var size = part.box.Size;
        var thin = size.X == size.Smallest ? Vector3.Right : size.Y == size.Smallest ? Vector3.Up : Vector3.Forward;
        return Vector3.Dot(thin, part.outDir) < 0 ? -thin : thin;
    }

    /// <summary>It floats outside the window's light, so it has a light of its own while it is shown.</summary>
    async TweenTask LightUpFound(TweenTask until)
    {
        float reach = 0.8f * world.radius;
        var light = new Node("found light", level.root) { Position = foundHome - world.cam.Node.Forward * reach }
            .Add(new Light { Colour = Colour.Hex(0xFFF1DE), Intensity = 0, Range = 2.4f * reach });
        float full = 0.45f * reach * reach;
        await tw.Run(0.65f, k => light.Intensity = k * full);
        await until;
        await tw.Run(FoundFlySeconds, k => light.Intensity = (1 - k) * full);
        light.Node.Destroy();
    }

    Xf FloatingAt(Part part, Vector3 middle, Quaternion turn) =>
        new(middle - Level.ShapeCentre(part, new Xf(Vector3.Zero, turn, foundScale)), turn, foundScale);

    async TweenTask FlyToTicket(Part part)
    {
        GameAudio.Play("lift");
        foundShown = null;
        level.Lock.Unlock(this);
        level.Lock.LockInput(this, 2 * FoundFlySeconds);
        var (start, ticket) = (Xf.Of(part.obj), hud.ticket.Centre);
        var (from, ray) = (Level.ShapeCentre(part, start), world.RayAt(ticket.X, ticket.Y));
        var to = ray.Origin + ray.Direction * Vector3.Distance(ray.Origin, from);
        await tw.Run(FoundFlySeconds, k =>
        {
            var middle = Vector3.Lerp(from, to, k) + world.cam.Node.Up * 0.2f * world.radius * MathF.Sin(MathF.PI * k);
            var pose = new Xf(Vector3.Zero, start.quat, start.scale * float.Lerp(1, 0.12f, k));
            Level.Snap(part, pose with { pos = middle - Level.ShapeCentre(part, pose) });
        }, Ease.InOutCubic);
        GameAudio.Play("pop");
        level.Hints.Glints.ScrewGlint(ticket.X, ticket.Y);
    }

    /// <summary>
    /// The turn in the world that shows the part's front to the camera, upright as in the device when it came, however the player has
    /// turned that since.
    /// </summary>
    public Quaternion FaceCamera(Part part)
    {
        var (toViewer, screenUp) = (-world.cam.Node.Forward, world.cam.Node.Up);
        var facing = Maths.FromTo(level.device.Rotation * FrontOf(part), toViewer) * level.device.Rotation * part.homeQuat;
        var cameUp = (level.View.startQuat * part.homeQuat).Inverted * screenUp;
        float askew = Maths.SignedAngle(Maths.ProjectOnPlane(facing * cameUp, toViewer), screenUp, toViewer);
        return Maths.AngleAxis(askew, toViewer) * facing;
    }

    public void TickFound(float dt)
    {
        if (foundShown is not { obj.Alive: true } part || foundCard == null || foundSpin < 0)
            return;
        if ((level.autoMode || WhoPlays.AutoRun) && foundSpin > FoundAutoSeconds)
            foundClose?.Invoke();

        float t = foundSpin += dt;
        foundCard.TellToGoOn(Maths.Clamp01((t - FoundTapAfter) / 0.3f));
        var turn = Maths.AngleAxis(16 * MathF.Sin(1.3f * t), Vector3.Up) * Maths.AngleAxis(5 * MathF.Sin(0.9f * t), Vector3.Right) * foundQ;
        Level.Snap(part, FloatingAt(part, foundHome + Vector3.Up * 0.02f * world.radius * MathF.Sin(2.1f * t), turn));
    }

    /// <param name="closed">Called once, when the card has gone.</param>
    public void ShowFoundCard(FoundData found, Action closed)
    {
        CloseFoundCard();
        var card = foundCard = new FoundCard(level.D(found.vi, found.en), world.safeBottom, Tapped);
        foundClose = Close;
        tw.Run(0.32f, card.Appear);
        tw.Wait(FoundCardSeconds).Then(Close);

        void Tapped()
        {
            if (foundSpin >= FoundTapAfter)
                foundClose?.Invoke();
        }

        void Close()
        {
            if (foundCard != card || foundClose == null)
                return;
            foundClose = null;
            GameAudio.Play("tap");
            tw.Run(0.22f, card.Fade, Ease.Linear).Then(CloseFoundCard).Then(closed);
        }
    }

    /// <summary>As a tap on its card would, however long that is up.</summary>
    public void PutAway() => foundClose?.Invoke();

    public void CloseFoundCard()
    {
        foundCard?.Destroy();
        (foundCard, foundClose) = (null, null);
    }

    public void Dispose()
    {
        CloseFoundCard();
        foundShown = null;
    }
}
