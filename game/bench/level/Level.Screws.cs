namespace Velmora.Bench;

// Screws as the game shows them: their size and place, their tints, and the ghosts that mark their empty holes.
public sealed partial class Level
{
    /// <summary>The width of the ghost's disc is 0.72 at scale 1; this makes it a little wider than the screw's head.</summary>
    public const float GhostHead = 0.62f;

    /// <summary>The size of screws from the fifth job on.</summary>
    public const float ScrewK = 0.75f;
    static readonly PropertyId[] MetalIds = ["_Metallic", "metallicFactor"];
    public static readonly Colour HoleGold = Gold.WithAlpha(0.6f), HoleBrown = new(1, 1, 1, 0.8f);

    /// <summary>For each screw, the disc over its hole; active while the screw may go back in.</summary>
    public readonly Dictionary<Part, (Node node, Material mat)> ghosts = [];

    public static (float scale, Vector3 offset) PoseScrewAsGame(
        Node screw, Node inner, PartData record, LivePart? live, int index, string key, float baked) =>
        PoseScrewAsGame(screw, inner, record, live, index, LevelPlan.For(key), baked);

    /// <summary>
    /// Resizes a screw about its head, places it as the plan asks, and moves its pivot onto its axis. <paramref name="baked"/> is the
    /// scale that the node has already. Gives the screw's new scale and how far, in the world, its pivot moved.
    /// </summary>
    public static (float scale, Vector3 offset) PoseScrewAsGame(
        Node screw, Node inner, PartData record, LivePart? live, int index, LevelPlan.Entry? plan, float baked)
    {
        // An override that names no scale must not shrink its screw to nothing.
        float scale = (live is { scale: > 0 } ? live.scale : record.scale) * (index < 4 ? 1 : ScrewK);
        foreach (var (id, factor) in plan?.Lines.ScrewScale ?? [])
            scale *= id == record.id ? factor : 1;

        var axis = inner.DirectionToWorld(OutDirOf(record, live));
        float before = OuterAlong(screw, axis);
        screw.LocalScale *= scale / MathF.Max(baked, 0.0001f);
        if (float.IsFinite(before))
            screw.Position += axis * (before - OuterAlong(screw, axis));

        foreach (var (id, seat) in plan?.Lines.ScrewAt ?? [])
        {
            if (id == record.id)
                screw.LocalPosition = seat;
        }
        return (scale, CentreOnAxis(screw, axis));
    }

    /// <summary>How far the node's meshes reach along a direction of the world; negative infinity when it has none.</summary>
    public static float OuterAlong(Node node, Vector3 direction) =>
        WorldVertices(node, withHidden: false, count => count / 300)
            .Aggregate(float.NegativeInfinity, (far, point) => MathF.Max(far, Vector3.Dot(direction, point)));

    /// <summary>Moves a group's pivot onto the axis through the middle of its meshes, which stay where they are. Gives the move.</summary>
    public static Vector3 CentreOnAxis(Node group, Vector3 axis)
    {
        if (group.Children.Count == 0 || group.Get<MeshRenderer>()?.Mesh != null || axis.LengthSquared() < 0.5f)
            return Vector3.Zero;
        var across = Maths.ProjectOnPlane(group.PointToWorld(MeshMid(group)) - group.Position, axis);
        if (across.LengthSquared() < 1e-12f)
            return Vector3.Zero;

        group.Position += across;
        foreach (var child in group.Children)
            child.Position -= across;
        return across;
    }

    void TintScrews()
    {
        foreach (var (id, tint) in plan?.Lines.ScrewTint ?? [])
        {
            if (parts.Find(part => part.screw && part.Id == id) is not { } screw)
                continue;
            var surfaces = screw.renderers.Where(renderer => !renderer.Node.Name.EndsWith("(dirt)", StringComparison.Ordinal));
            foreach (var material in surfaces.SelectMany(renderer => renderer.Materials).OfType<Material>())
                Tint(material, tint);
        }
    }

    /// <summary>Dark pieces, such as the slot, keep their colour. A textured metal is dark in itself, so its tint is raised.</summary>
    static void Tint(Material material, Colour tint)
    {
        if (Vector3.Dot(material.Colour.Rgb, new Vector3(0.2126f, 0.7152f, 0.0722f)) < 0.3f)
            return;
        material.Colour = material.Texture is { Width: > 128 } ? Colour.From(tint.Rgb * 2.4f) : tint;
        foreach (var metal in MetalIds.Where(material.Has))
            material.Set(metal, 0.15f);
    }

    void MakeHoleGhosts()
    {
        var body = parts.Where(part => !part.screw).MaxBy(part => part.box.Size.Length());
        var usual = GhostColourOn(body?.obj.GetUnder<MeshRenderer>()?.Material?.Colour) ?? HoleGold;
        foreach (var screw in parts.Where(part => part.screw))
        {
            var colour =
                Colour.TryParse(plan?.ghost, out var planned) ? planned.WithAlpha(0.7f) : GhostColourOn(SurfaceUnder(screw)) ?? usual;
            var material = Own(new Material("Sprites/Default") { Colour = colour, Queue = 3100 });
            float size = GhostScale(screw);
            var ghost = new Node("hole " + screw.Id, inner)
            {
                LocalScale = new Vector3(size),
                LocalRotation = ThreeFromTo(Vector3.Up, screw.outDir),
                LocalPosition = screw.homePos + screw.outDir * 0.08f * size,
                Active = false,
            };
            AddFlat(new Node("disc", ghost) { LocalScale = new Vector3(0.72f, 0.09f, 0.72f) }, Primitives.Cylinder, material);
            ghosts[screw] = (ghost, material);
        }
    }

    /// <summary>The size of a screw's ghost at rest.</summary>
    public static float GhostScale(Part screw) => screw.scale * MathF.Max(screw.box.Size.X, screw.box.Size.Z) / GhostHead;

    /// <summary>A golden ghost wouldn't show on a golden surface.</summary>
    static Colour? GhostColourOn(Colour? surface) => surface is { } known ? Surfaces.Yellowish(known) ? HoleBrown : HoleGold : null;

    Colour? SurfaceUnder(Part screw)
    {
        float reach = MathF.Max(screw.box.Size.Length() * screw.scale, 0.01f);
        var axis = inner.DirectionToWorld(screw.outDir);
        var hits = new List<RayHit>();
        Rays.All(new Ray(inner.PointToWorld(screw.homePos) + 2 * reach * axis, -axis), hits, 6 * reach);
        foreach (var hit in hits)
        {
            if (colliderPart.TryGetValue(hit.Collider, out var host) && !host.screw)
                return Surfaces.SurfaceColour(hit, host);
        }
        return null;
    }

    public bool GhostBlink => index is 1 or 2;

    /// <summary>The ghosts breathe in the second and third job and while hints are up; otherwise only the holes themselves show.</summary>
    void TickGhosts()
    {
        Marks.Holes.TickHoles();
        float alpha = GhostBlink || Hints.btnHints.Count > 0 ? 0.92f * Maths.Smooth(Maths.Clamp01(1.4f * MathF.Sin(4.2f * time))) : 0;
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
        if (!ghosts.TryGetValue(screw, out var ghost) || !ghost.node.ActiveInScene)
            return (null, null);
        var copy = ghost.node.Clone(ghost.node.Parent);
        copy.Name = "hole fading " + screw.Id;
        var material = Own(new Material(ghost.mat));
        foreach (var renderer in copy.AllUnder<MeshRenderer>(inactiveToo: true))
            renderer.Material = material;
        return (copy, material);
    }

    public static void DropFader((Node? node, Material? mat) fader)
    {
        Kill(fader.node);
        Kill(fader.mat);
    }

    public bool HoleShown(Part part) => ghosts.TryGetValue(part, out var ghost) && ghost.node.Active;
}
