namespace Velmora.Bench;

/// <summary>The glowing rings round the holes to which a screw may go back.</summary>
public sealed class HoleGhosts(Level level) : Topic(level)
{
    /// <summary>The width of a screw's head that a ghost of scale 1 fits: its ring lies a little further out.</summary>
    public const float GhostHead = 0.62f;

    /// <summary>Of the ghost at scale 1, glow and all.</summary>
    const float Width = 1, RingRadius = 0.35f, Lift = 0.08f;

    /// <summary>The widest hole that still is one, in the ghost's units.</summary>
    const float MouthRadius = 0.7f;

    /// <summary>No screw is sunk deeper than this, in the ghost's units.</summary>
    const float Deepest = 3;

    [Lasts(As.Cache)] static Texture? ring;

    /// <summary>For each screw, the ring round its hole; active while the screw may go back in.</summary>
    public readonly Dictionary<Part, (Node node, Material mat)> ghosts = [];

    /// <summary>How far above its place the hole of a sunken screw opens, in the ghost's units.</summary>
    readonly Dictionary<Part, float> depths = [];

    /// <summary>The rings round wells, for the screws deep in them, and how far above these the wells open.</summary>
    readonly Dictionary<Part, (Node node, Material mat)> wells = [];
    readonly Dictionary<Part, float> mouths = [];

    public static readonly Colour HoleGold = Cues.Gold.WithAlpha(0.6f), HoleBrown = new(1, 1, 1, 0.8f);

    public void MakeHoleGhosts()
    {
        var body = level.parts.Where(part => !part.screw).MaxBy(part => part.box.Size.Length());
        var usual = GhostColourOn(body?.obj.GetUnder<MeshRenderer>()?.Material?.Colour) ?? HoleGold;
        foreach (var screw in level.parts.Where(part => part.screw))
        {
            var colour =
                Colour.TryParse(level.plan?.ghost, out var planned) ? planned.WithAlpha(0.7f) : GhostColourOn(SurfaceUnder(screw)) ?? usual;
            var material = level.Own(new Material("Sprites/Default") { Texture = Ring(), Colour = colour, Queue = 3100 });
            float size = GhostScale(screw);
            var ghost = new Node("hole " + screw.Id, level.inner)
            {
                LocalScale = new Vector3(size),
                LocalRotation = Level.ThreeFromTo(Vector3.Up, screw.outDir),
                LocalPosition = screw.homePos + screw.outDir * Lift * size,
                Active = false,
            };
            var lying = new Node("ring", ghost)
            {
                LocalPosition = FreeHeight(screw, RingRadius) * Vector3.Up,
                LocalRotation = Maths.Euler(90, 0, 0),
                LocalScale = new Vector3(Width),
            };
            Level.AddFlat(lying, Primitives.Quad, material);
            ghosts[screw] = (ghost, material);
            depths[screw] = FreeHeight(screw, MouthRadius);
        }
    }

    /// <summary>The size of a screw's ghost at rest.</summary>
    public static float GhostScale(Part screw) => screw.scale * MathF.Max(screw.box.Size.X, screw.box.Size.Z) / GhostHead;

    /// <summary>White, for the material to colour, with a soft glow on both sides; the hole inside it is dark.</summary>
    static Texture Ring()
    {
        const int Side = 128;
        const float Half = 0.045f, Glow = 0.1f, Hole = 0.27f;
        if (ring.Exists())
            return ring;
        var pixels = new Pixel[Side * Side];
        for (int i = 0; i < pixels.Length; i++)
        {
            float radius = Width * (new Vector2(i % Side + 0.5f, i / Side + 0.5f) / Side - new Vector2(0.5f)).Length();
            float off = MathF.Abs(radius - RingRadius) - Half;
            float light = MathF.Max(Maths.Clamp01(0.5f - 60 * off), 0.55f * (1 - Maths.Smooth(off / Glow)));
            float dark = 0.8f * Maths.Smooth((Hole - radius) / 0.03f);
            float alpha = light + dark * (1 - light);
            byte white = Colour.ToByte(light / MathF.Max(alpha, 0.01f));
            pixels[i] = new Pixel(white, white, white, Colour.ToByte(alpha));
        }
        ring = new Texture(Side, Side, mips: true) { Name = "hole ring", Wrap = TextureWrap.Clamp };
        ring.Write<Pixel>(pixels);
        return ring;
    }

    /// <summary>A golden ghost wouldn't show on a golden surface.</summary>
    static Colour? GhostColourOn(Colour? surface) => surface is { } known ? Surfaces.Yellowish(known) ? HoleBrown : HoleGold : null;

    Colour? SurfaceUnder(Part screw)
    {
        float reach = MathF.Max(screw.box.Size.Length() * screw.scale, 0.01f);
        var axis = level.inner.DirectionToWorld(screw.outDir);
        var hits = new List<RayHit>();
        Rays.All(new Ray(level.inner.PointToWorld(screw.homePos) + 2 * reach * axis, -axis), hits, 6 * reach);
        foreach (var hit in hits)
        {
            if (level.colliderPart.TryGetValue(hit.Collider, out var host) && !host.screw)
                return Surfaces.SurfaceColour(hit, host);
        }
        return null;
    }

    /// <summary>
    /// How far above the screw's place a ring of that radius lies, in the ghost's units: that of a sunken screw would hide in the walls round
    /// it, so it rises until most of it is free.
    /// </summary>
    float FreeHeight(Part screw, float radius, float deepest = Deepest)
    {
        const int Probes = 8;
        const float Lowest = 0.09f, Step = 0.15f;
        float unit = GhostScale(screw) * MathF.Abs(level.inner.WorldScale.X);
        var (at, axis) = (level.inner.PointToWorld(screw.homePos), level.inner.DirectionToWorld(screw.outDir));
        var across = Maths.Perpendicular(axis);
        var along = Vector3.Cross(axis, across);
        var covers = level.Order.Blockers(screw);
        var hits = new List<RayHit>();
        for (float height = Lowest; height < deepest; height += Step)
        {
            if (Enumerable.Range(0, Probes).Count(probe => IsWalled(probe, height)) <= Probes / 2)
                return height;
        }
        return Lowest;

        bool IsWalled(int probe, float height)
        {
            var (sin, cos) = MathF.SinCos(probe * MathF.Tau / Probes);
            Rays.All(new Ray(at + height * unit * axis, cos * across + sin * along), hits, radius * unit);
            return hits.Exists(hit => level.colliderPart.GetValueOrDefault(hit.Collider) is { screw: false } wall && !covers.Contains(wall));
        }
    }

    /// <summary>The ghosts blink in the second job, and while a hint is up or means a hole; otherwise only the holes themselves show.</summary>
    public bool Blinking => level.index == 1 || level.Hints is { ButtonHintOn: true } or { idleHintGhost: true };

    public void TickGhosts()
    {
        level.Marks.Holes.TickHoles();
        float alpha = Blinking ? 0.92f * Maths.Smooth(1.4f * MathF.Sin(4.2f * level.time)) : 0;
        foreach (var (node, material) in ghosts.Values)
        {
            if (node.Active && material.Colour.A != alpha)
                material.Colour = material.Colour.WithAlpha(alpha);
        }
    }

    /// <summary>
    /// A copy of the screw's ghost that the caller may fade, then hands to <see cref="DropFader"/>. Empty when none shows.
    /// </summary>
    public (Node? node, Material? mat) HoleFader(Part screw)
    {
        return ghosts.TryGetValue(screw, out var ghost) && ghost.node.ActiveInScene ? CopyOf(ghost, "hole fading " + screw.Id) : (null, null);
    }

    (Node node, Material mat) CopyOf((Node node, Material mat) ghost, string name)
    {
        var copy = ghost.node.Clone(ghost.node.Parent);
        copy.Name = name;
        var material = level.Own(new Material(ghost.mat));
        foreach (var renderer in copy.AllUnder<MeshRenderer>(inactiveToo: true))
            renderer.Material = material;
        return (copy, material);
    }

    /// <summary>Rings the well in which a screw can't be seen, or with no strength takes the ring away.</summary>
    public void RingWell(Part screw, float? strength)
    {
        if (strength is not { } shown)
        {
            if (wells.Remove(screw, out var gone))
                DropFader(gone);
            return;
        }
        if (!wells.TryGetValue(screw, out var well))
        {
            wells[screw] = well = CopyOf(ghosts[screw], "well " + screw.Id);
            well.node.Active = true;
            well.node.Find("ring")!.LocalPosition = MouthOf(screw) * Vector3.Up;
        }
        well.mat.Colour = Cues.Gold.WithAlpha(shown);
    }

    public static void DropFader((Node? node, Material? mat) fader)
    {
        Level.Kill(fader.node);
        Level.Kill(fader.mat);
    }

    public bool HoleShown(Part part) => ghosts.TryGetValue(part, out var ghost) && ghost.node.Active;

    /// <summary>Where in the world the screw's hole is; for any other part, its seat.</summary>
    public Vector3 HoleAt(Part part) =>
        ghosts.TryGetValue(part, out var ghost) ? ghost.node.Position : level.DeviceXf(part, approach: false).pos;

    /// <summary>
    /// The point of the hole, from its mouth down to the screw's place, that shows nearest to a point of the stage. Seen at a slant, a deep hole's
    /// mouth is where the player sees the hole, and its bottom may be far from there.
    /// </summary>
    public Vector3 HoleNearest(Part screw, Vector2 to) => NearestUpTo(depths[screw], screw, to);

    /// <summary>The same of the whole well in which a screw sits.</summary>
    public Vector3 WellNearest(Part screw, Vector2 to) => NearestUpTo(MouthOf(screw), screw, to);

    Vector3 NearestUpTo(float height, Part screw, Vector2 to)
    {
        var ghost = ghosts[screw].node;
        var (bottom, mouth) = (ghost.Position, ghost.PointToWorld(height * Vector3.Up));
        var (from, way) = (world.Project(bottom), world.Project(mouth) - world.Project(bottom));
        return Vector3.Lerp(bottom, mouth, Maths.Clamp01(Vector2.Dot(to - from, way) / MathF.Max(way.LengthSquared(), 1e-3f)));
    }

    public bool HoleReachable(Part part) => ghosts.ContainsKey(part) && level.Screwdriver.HoleSeen(part);

    public bool HoleFaces(Part part) =>
        ghosts.TryGetValue(part, out var ghost) && Vector3.Dot(level.View.WayOut(part), level.ToCamera(ghost.node.Position)) > 0.2f;

    /// <summary>The screw lies so deep that from here one sees its well only.</summary>
    public bool ShowsWellOnly(Part screw) => screw is { screw: true, inDevice: true } && HoleFaces(screw) && !level.Sight.ScrewSeen(screw)
        && level.Sight.SeatInView(ghosts[screw].node.PointToWorld(MouthOf(screw) * Vector3.Up));

    float MouthOf(Part screw)
    {
        if (!mouths.TryGetValue(screw, out float mouth))
            mouths[screw] = mouth = FreeHeight(screw, 2 * MouthRadius, deepest: 12);
        return mouth;
    }

    /// <summary>It is on the side in view, and nothing of the device lies before its mouth, not even as near as a lamp's shade to its joint.</summary>
    public bool HoleShows(Part part) => HoleFaces(part) && ghosts[part].node is var hole
        && level.Sight.SeatInView(hole.PointToWorld(depths[part] * Vector3.Up), Width / 2 * hole.WorldScale.X);

    /// <summary>The hole of a screw that may go in now can be seen.</summary>
    public bool AnyShows
    {
        get
        {
            foreach (var (screw, ghost) in ghosts)
            {
                if (ghost.node.Active && HoleShows(screw))
                    return true;
            }
            return false;
        }
    }

    /// <summary>While the device goes back together, shows the hole of each screw that may go in now.</summary>
    public void RefreshGhosts()
    {
        bool rebuilding = level.phase == Phase.Work && level.Assembling;
        // A screw that is only settling in the dish counts too: nobody would look again once it lies still.
        foreach (var (screw, ghost) in ghosts)
            ghost.node.Active = rebuilding && !screw.inDevice && screw.obj.Parent != level.inner && level.Order.MayGoIn(screw);
        level.Marks.Holes.RefreshHoles();
        level.Marks.Plates.RefreshMounts();
    }
}
