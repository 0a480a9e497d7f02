namespace Velmora.Bench;

// Where things are: seats and hinges, boxes and vertices.
public sealed partial class Level
{
    /// <summary>Shows a mark that neither casts nor takes shadows, and that no ray meets.</summary>
    public static void AddFlat(Node node, Mesh mesh, Material material) =>
        node.Add(new MeshRenderer(mesh, material) { Shadows = ShadowCasting.Off, ReceivesShadows = false });

    /// <summary>Puts the part's node in its seat at once.</summary>
    public void Seat(Part part)
    {
        part.obj.SetParent(inner);
        (part.obj.LocalPosition, part.obj.LocalRotation, part.obj.LocalScale) = (part.homePos, part.homeQuat, new Vector3(part.scale));
    }

    /// <summary>Opens a hinged part by the fraction k.</summary>
    public static void SwingPose(Part part, float k)
    {
        var turn = Maths.Slerp(Quaternion.Identity, part.swingQ, k);
        part.obj.LocalRotation = turn * part.homeQuat;
        part.obj.LocalPosition = part.swingPivot + turn * (part.homePos - part.swingPivot);
    }

    public static Vector3 SwungPos(Part part) =>
        part.swings ? part.swingPivot + part.swingQ * (part.homePos - part.swingPivot) : part.homePos;

    /// <summary>The box round the seats of the parts that the plan centres the device on; null when there are none.</summary>
    public Bounds? CentreBox(bool inDeviceOnly) =>
        SeatsBox(part => plan?.centreOn?.Contains(part.Id) == true && (part.inDevice || !inDeviceOnly));

    public Bounds? SeatsBox(Func<Part, bool> which) =>
        parts.Where(which).Aggregate(Bounds.Empty, (box, part) => box.With(Order.HomeBox(part))) is { IsEmpty: false } seats ? seats : null;

    /// <summary>The box round all seats, in the inner node's frame.</summary>
    public Bounds InnerBoundsLocal() =>
        parts.Select(part => Bounds.Around(part.homePos + part.box.Centre * part.scale, part.box.Size * part.scale))
            .DefaultIfEmpty().Aggregate((all, seat) => all.With(seat));

    /// <summary>Where the middle of the part's box is when its node has this pose.</summary>
    public static Vector3 ShapeCentre(Part part, Xf pose) => pose.pos + pose.quat * (part.homeQuat.Inverted * part.box.Centre * pose.scale);

    public static Bounds WorldBounds(Part part)
    {
        var box = Bounds.Empty;
        foreach (var renderer in part.renderers)
        {
            if (renderer is { Alive: true, Enabled: true })
                box = box.With(renderer.Bounds);
        }
        return box.IsEmpty ? new Bounds(part.obj.Position, part.obj.Position) : box;
    }

    /// <summary>The middle of the node's shown meshes in its own frame; zero when it has none.</summary>
    public static Vector3 MeshMid(Node node) =>
        MeshesUnder(node, withHidden: false)
            .Aggregate(Bounds.Empty, (box, piece) => box.With(piece.mesh.Bounds.Transformed(piece.node.LocalToWorld * node.WorldToLocal)))
            .Centre;

    /// <summary>Hidden means switched off at or under this node: a part keeps its meshes while the whole device is out of sight.</summary>
    public static IEnumerable<(Node node, Mesh mesh)> MeshesUnder(Node node, bool withHidden)
    {
        if (node.Get<MeshRenderer>()?.Mesh is { VertexCount: > 0 } mesh && !Marks.IsMark(node))
            yield return (node, mesh);
        foreach (var piece in node.Children.Where(child => withHidden || child.Active).SelectMany(child => MeshesUnder(child, withHidden)))
            yield return piece;
    }

    /// <summary>Vertices of the meshes under a node; <paramref name="stride"/> says, from a mesh's count, every how many to take.</summary>
    public static List<Vector3> WorldVertices(Node node, bool withHidden, Func<int, int> stride) =>
        Vertices(node, withHidden, stride, Matrix4x4.Identity);

    /// <summary>Like <see cref="WorldVertices"/>, in the node's own frame.</summary>
    public static List<Vector3> OwnVertices(Node node, bool withHidden, Func<int, int> stride) =>
        Vertices(node, withHidden, stride, node.WorldToLocal);

    static List<Vector3> Vertices(Node node, bool withHidden, Func<int, int> stride, Matrix4x4 fromWorld)
    {
        var points = new List<Vector3>();
        foreach (var (holder, mesh) in MeshesUnder(node, withHidden))
        {
            var matrix = holder.LocalToWorld * fromWorld;
            int step = Math.Max(1, stride(mesh.VertexCount));
            var positions = mesh.Positions;
            for (int i = 0; i < positions.Length; i += step)
                points.Add(Vector3.Transform(positions[i], matrix));
        }
        return points;
    }

    /// <summary>
    /// The shortest turn from one direction to another. It is worked out in the mirrored space of the device records, which settles
    /// the axis of a half turn.
    /// </summary>
    public static Quaternion ThreeFromTo(Vector3 from, Vector3 to)
    {
        var (a, b) = (Maths.Mirror(from).Normalised, Maths.Mirror(to).Normalised);
        float w = Vector3.Dot(a, b) + 1;
        var turn = w >= 2e-4f ? new Quaternion(Vector3.Cross(a, b), w)
            : MathF.Abs(a.X) > MathF.Abs(a.Z) ? new Quaternion(-a.Y, a.X, 0, 0) : new Quaternion(0, -a.Z, a.Y, 0);
        return Maths.Mirror(turn.Normalised);
    }

    public bool OnStand(Part part) => (part.inDevice || part.kept) && part != RepairBench.benchPart;

    public Vector3 PartCentre(Part part) => ShapeCentre(part, new Xf(part.obj.Position, part.obj.Rotation, part.obj.WorldScale.X));

    /// <summary>The part's pose in its seat; with <paramref name="approach"/>, where it starts to slide in.</summary>
    public Xf DeviceXf(Part part, bool approach)
    {
        var position = approach ? SwungPos(part) + part.outDir * part.dist : part.homePos;
        var turn = approach && part.swings ? part.swingQ * part.homeQuat : part.homeQuat;
        return new Xf(inner.PointToWorld(position), device.Rotation * turn, device.LocalScale.X * part.scale);
    }

    public Vector3 SeatCentre(Part part) => ShapeCentre(part, DeviceXf(part, approach: false));

    public Vector2 ScreenOf(float x, float y, float z) => world.Project(x, y, z);

    /// <summary>The world bounds of the parts in the device; <paramref name="flyingToo"/> counts those on their way into it.</summary>
    public Bounds SeatedBounds(bool flyingToo, Part? except = null)
    {
        var box = Bounds.Empty;
        foreach (var part in parts)
        {
            if (part.inDevice && part != except && (flyingToo || part.obj.Parent == inner))
                box = box.With(WorldBounds(part));
        }
        return box;
    }

    public float DeviceTop() => MathF.Max(SeatedBounds(flyingToo: true).Max.Y, BenchWorld.DeskTop);

    public Rect StageRectOf(Part part, Xf pose) =>
        StageRectOf(part.box.Transformed(Maths.Trs(pose.pos, pose.quat * part.homeQuat.Inverted, new Vector3(pose.scale))));

    /// <summary>What a box of the world covers of the stage.</summary>
    public Rect StageRectOf(Bounds box)
    {
        var (min, max) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        for (int corner = 0; corner < 8; corner++)
        {
            var at = world.Project(box.Corner(corner));
            (min, max) = (Vector2.Min(min, at), Vector2.Max(max, at));
        }
        return Rect.FromCorners(min, max);
    }

    public static void Snap(Part part, Xf to) =>
        (part.obj.Position, part.obj.Rotation, part.obj.LocalScale) = (to.pos, to.quat, new Vector3(to.scale));

    /// <summary>Places a seated part turned about its way out, through its own middle.</summary>
    public static void Turn(Part part, Vector3 position, float degrees)
    {
        var turn = Maths.AngleAxis(degrees, part.outDir);
        var middle = part.homeQuat * (part.obj.LocalScale * part.mid);
        part.obj.LocalRotation = turn * part.homeQuat;
        part.obj.LocalPosition = position + middle - turn * middle;
    }

    /// <summary>The unit vector from a point of the world to the camera.</summary>
    public Vector3 ToCamera(Vector3 from) => (world.cam.Node.Position - from).Normalised;

    /// <summary>The normal of a hit, turned to the camera.</summary>
    public Vector3 NormalToCamera(in RayHit hit) =>
        Vector3.Dot(hit.Normal, world.cam.Node.Position - hit.Point) < 0 ? -hit.Normal : hit.Normal;
}
