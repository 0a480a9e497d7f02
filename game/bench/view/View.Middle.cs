namespace Velmora.Bench;

// Where on the stage the device stands. It turns about the middle of what is left of it, but a part that comes or goes doesn't move it:
// whoever works from part to part finds the next one where it was. It comes back to the middle of the stage with the next turn or zoom, when
// the work goes on elsewhere, or when it has grown over the picture's edge.
public sealed partial class View
{
    /// <summary>It is on its way to the middle of the stage.</summary>
    public bool comesHome { get; private set; }

    /// <summary>In stage units: what is nearer to the picture's side than this looks cut off.</summary>
    const float Rim = 16;

    /// <summary>In stage units: a device that has grown by so much to one side comes home in the rebuild.</summary>
    public const float FarAside = 90;

    /// <summary>The same for one that is taken apart.</summary>
    const float TooFarAside = 150;

    /// <summary>The middle of the stage, or where a tool needs the work to be.</summary>
    public Vector3 Home => world.anchor + reachOff - stepped;

    /// <summary>
    /// On a wide stage, what a part leaves far aside comes home while that part is still on its way: by the time that the hand aims at the next
    /// one, it stands still.
    /// </summary>
    public void PartLeaves()
    {
        if (world.Wide)
            Recenter();
    }

    /// <summary>The same for a part that goes in: the device comes home under it, and not when the hand is already at the next one.</summary>
    public void PartComes(Part part)
    {
        if (world.Wide && !part.screw)
            Recenter(part);
    }

    /// <summary>From now on the device turns about what is left of it, which moves nothing, and comes home if that is far aside.</summary>
    /// <param name="coming">It counts as being in its seat already.</param>
    public void Recenter(Part? coming = null)
    {
        if (level.phase != Phase.Work || level.RepairBench.benchPart != null || level.parts.Exists(part => part != coming && Holds(part))
            || level.SeatsBox(part => part.inDevice) is not { } seats)
            return;
        var centre = (level.CentreBox(inDeviceOnly: true) ?? seats).Centre;
        var shift = centre + level.inner.LocalPosition;
        if (shift.LengthSquared() >= 1e-6f)
        {
            level.inner.LocalPosition = -centre;
            level.device.Position += level.device.Rotation * shift * level.device.LocalScale.X;
        }
        float aside = Vector2.Distance(world.Project(level.device.Position), world.Project(Home + stepped));
        if (level.Rebuilding ? level.AllHomeStill || aside > FarAside || GrownOverEdge(coming) : aside > TooFarAside)
            ComeHome();
    }

    /// <summary>Once the part lies still, the middle may be another.</summary>
    bool Holds(Part part) => part.busy && (part.inDevice || level.Rebuilding || !world.Wide);

    /// <summary>Where the device stands when nobody looks closely, and on a wide stage where it will as soon as it has come home.</summary>
    public Vector3 Place => comesHome && world.Wide ? Home : level.device.Position - stepped;

    /// <summary>At once, with nobody looking yet.</summary>
    public void StandInTheMiddle()
    {
        Recenter();
        level.device.Position = Home + stepped;
    }

    /// <summary>The device glides back to the middle of the stage. What is on the repair bench stays where the player looks at it closely.</summary>
    public void ComeHome()
    {
        comesHome = true;
        if (level.RepairBench.benchPart == null)
            (reachOff, stepped) = (reachOff - stepped, Vector3.Zero);
    }

    /// <summary>A part that has gone in, or will be, is cut off by the picture's side.</summary>
    bool GrownOverEdge(Part? coming) => !LooksClosely && level.parts.Exists(part => part.inDevice && (part == coming || !part.busy)
        && StageBox(part) is var box && (box.Min.X < Rim || box.Max.X > world.w - Rim));

    /// <summary>Of a part on its way, where it will be.</summary>
    Rect StageBox(Part part) => level.StageRectOf(part.busy ? Order.HomeBox(part).Transformed(level.inner.LocalToWorld) : Level.WorldBounds(part));

    void TickHome(float dt)
    {
        TickClear();
        if (!comesHome || level.Screwdriver.DriverCaught)
            return;
        level.device.Position = Vector3.Lerp(level.device.Position, Home + stepped, Closing(7, HandTime(dt)));
        if (Vector3.Distance(level.device.Position, Home + stepped) > 0.003f * world.radius)
            return;
        (level.device.Position, comesHome) = (Home + stepped, false);
        ClearMat();
    }
}
