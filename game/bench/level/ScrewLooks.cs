namespace Velmora.Bench;

/// <summary>Screws as the game shows them: their size and place, and their tints.</summary>
public static class ScrewLooks
{
    /// <summary>The size of screws from the fifth job on.</summary>
    public const float ScrewK = 0.75f;
    static readonly PropertyId[] MetalIds = ["_Metallic", "metallicFactor"];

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

        var axis = inner.DirectionToWorld(Level.OutDirOf(record, live));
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
        Level.WorldVertices(node, withHidden: false, count => count / 300)
            .Aggregate(float.NegativeInfinity, (far, point) => MathF.Max(far, Vector3.Dot(direction, point)));

    /// <summary>Moves a group's pivot onto the axis through the middle of its meshes, which stay where they are. Gives the move.</summary>
    public static Vector3 CentreOnAxis(Node group, Vector3 axis)
    {
        if (group.Children.Count == 0 || group.Get<MeshRenderer>()?.Mesh != null || axis.LengthSquared() < 0.5f)
            return Vector3.Zero;
        var across = Maths.ProjectOnPlane(group.PointToWorld(Level.MeshMid(group)) - group.Position, axis);
        if (across.LengthSquared() < 1e-12f)
            return Vector3.Zero;

        group.Position += across;
        foreach (var child in group.Children)
            child.Position -= across;
        return across;
    }

    public static void Tint(Level level)
    {
        foreach (var (id, tint) in level.plan?.Lines.ScrewTint ?? [])
        {
            if (level.parts.Find(part => part.screw && part.Id == id) is not { } screw)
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
}
