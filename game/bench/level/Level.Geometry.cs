namespace Velmora.Bench;

// Where things are: the layout on the stage, seats and hinges, boxes and vertices.
public sealed partial class Level
{
    /// <summary>The share of the fitted size that the device takes.</summary>
    const float DEVICE_SIZE = 0.92f;

    public static readonly Quaternion[] CleanViews = BuildCleanViews();

    /// <summary>The device's scale before zoom.</summary>
    public float baseScale = 1;

    /// <summary>The fitted scale without the device's share, from which parts on the mat take theirs.</summary>
    public float trayK = 1;

    /// <summary>The soft patch on the mat under the device; the hands place it each frame.</summary>
    public readonly Node contact;
    public readonly Material contactMat;

    /// <summary>The last layout had to leave out a part on its way, or was made while the device was out of sight.</summary>
    bool layoutDue;

    /// <summary>Fits the device, the loose parts and the repair bench to the stage.</summary>
    public void Layout()
    {
        trayK = data.viewScale * (world.radius / (radius > 0 ? radius : 1)) * 1.2f;
        baseScale = trayK * DEVICE_SIZE * (plan is { deviceScale: > 0 } ? plan.deviceScale : 1);
        device.Position = world.anchor + reachOff;
        device.LocalScale = new Vector3(baseScale * zoom);
        Mat.FollowDish();
        Mat.FitMatToStage();

        foreach (var part in Mat.deskOrder.FindAll(part => !part.busy && part != benchPart && part != dragging))
            Snap(part, Mat.DeskXf(part));
        LayOutCarried();
        layoutDue = !device.Active || Mat.deskOrder.Exists(part => part.busy);
        if (bench != null && benchPart != null)
        {
            bench.Position = world.anchor + reachOff;
            bench.LocalScale = new Vector3(BenchFit(benchPart) * zoomShow);
        }
    }

    void TickLayout()
    {
        if (layoutDue && device.Active && !AnyBusy)
            Layout();
    }

    Material MakeContactShadow()
    {
        const int Side = 128;
        var patch = Own(new Texture(Side, Side) { Wrap = TextureWrap.Clamp });
        var pixels = patch.Edit();
        for (int i = 0; i < Side * Side; i++)
        {
            float outward = Maths.Clamp01((new Vector2(i % Side - 63.5f, i / Side - 63.5f).Length() - 6) / 58);
            float alpha = outward < 0.55f ? Maths.Lerp(1, 0.55f, outward / 0.55f) : Maths.Lerp(0.55f, 0, (outward - 0.55f) / 0.45f);
            (pixels[4 * i], pixels[4 * i + 1], pixels[4 * i + 2], pixels[4 * i + 3]) = (46, 24, 64, Colour.ToByte(alpha));
        }

        var material = Own(new Material("Sprites/Default") { Texture = patch, Colour = Colour.White.WithAlpha(0.32f), Queue = 2990 });
        contact.Rotation = Maths.Euler(90, 0, 0);
        AddFlat(contact, Primitives.Quad, material);
        return material;
    }

    /// <summary>Shows a mark that neither casts nor takes shadows, and that no ray meets.</summary>
    static void AddFlat(Node node, Mesh mesh, Material material) =>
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
        parts.Where(which).Aggregate(Bounds.Empty, (box, part) => box.With(HomeBox(part))) is { IsEmpty: false } seats ? seats : null;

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
    static List<Vector3> WorldVertices(Node node, bool withHidden, Func<int, int> stride) =>
        Vertices(node, withHidden, stride, Matrix4x4.Identity);

    /// <summary>Like <see cref="WorldVertices"/>, in the node's own frame.</summary>
    static List<Vector3> OwnVertices(Node node, bool withHidden, Func<int, int> stride) =>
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

    /// <summary>The unit vector from a point of the world to the camera.</summary>
    public Vector3 ToCamera(Vector3 from) => (world.cam.Node.Position - from).Normalised;

    /// <summary>The normal of a hit, turned to the camera.</summary>
    public Vector3 NormalToCamera(in RayHit hit) =>
        Vector3.Dot(hit.Normal, world.cam.Node.Position - hit.Point) < 0 ? -hit.Normal : hit.Normal;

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

    /// <summary>The 24 turns that put a cube's axes on the world's; the first is no turn.</summary>
    public static Quaternion[] BuildCleanViews()
    {
        var views = new List<Quaternion>();
        for (int i = 0; i < 4 * 4 * 4; i++)
        {
            var view = Maths.Euler(90 * (i / 16), 0, 0) * Maths.Euler(0, 90 * (i / 4 % 4), 0) * Maths.Euler(0, 0, 90 * (i % 4));
            if (!views.Exists(known => MathF.Abs(Quaternion.Dot(known, view)) > 0.999f))
                views.Add(view);
        }
        return [.. views];
    }

    public bool OnStand(Part part) => (part.inDevice || part.kept) && part != benchPart;
}
