/*
 * Lays a flat plate on the face under a part and shows it while the part is out of the device. The
 * first refresh with the option on builds the plates by casting a ray inwards from each part;
 * later ones only switch them. Places are measured in that first refresh, so the parts must still
 * sit in the device then.
 */
namespace Velmora.Bench;

/// <summary>
/// Another look for the place that a part was taken from, while <see cref="Marks.MountMarks"/> is on: a plate with two holes.
/// </summary>
public sealed class MountPlates(Level level) : Topic(level)
{
    public readonly Dictionary<Part, Node> mounts = [];
    bool mountsBuilt;

    public void RefreshMounts()
    {
        if (!Marks.MountMarks)
            return;
        if (!mountsBuilt)
            BuildMounts();
        foreach (var (part, plate) in mounts)
            plate.Active = !part.inDevice;
    }

    void BuildMounts()
    {
        // Set before the work, so that a failed build is not tried again at each refresh.
        mountsBuilt = true;
        foreach (var part in level.parts.Where(part => !part.screw && part.renderers.Count > 0 && part.outDir.LengthSquared() >= 0.5f))
            BuildMount(part);
    }

    /// <summary>
    /// Gives up without a plate, and without an entry in the dictionary, when no fitting face is
    /// found.
    /// </summary>
    void BuildMount(Part part)
    {
        var (box, way) = (WorldFx.BoundsOf(part.obj), level.inner.DirectionToWorld(part.outDir));
        float diag = box.Size.Length();
        var hits = new List<RayHit>();
        Rays.All(new Ray(box.Centre + way * 0.05f * diag, -way), hits, 1.2f * diag);
        // Leaves only faces of other parts that are neither screws nor see-through.
        hits.RemoveAll(hit =>
            level.colliderPart.GetValueOrDefault(hit.Collider) is not { screw: false } other || other == part || Surfaces.SeeThrough(hit));
        // The face must lie in or just round the part's box and look its way out, within about 41
        // degrees (cosine 0.75).
        if (hits is not [var face, ..] || !box.Grown(0.04f * diag).Contains(face.Point) || Vector3.Dot(face.Normal, way) < 0.75f)
            return;

        var host = level.colliderPart[face.Collider];
        // A normal near the vertical would make the cross product with Up almost zero, so Right
        // stands in.
        var t1 = Vector3.Cross(face.Normal, MathF.Abs(face.Normal.Y) < 0.9f ? Vector3.Up : Vector3.Right).Normalised;
        var t2 = Vector3.Cross(face.Normal, t1);
        // Both boxes are measured along the face's own two axes. A plate over a quarter of the
        // host's area is dropped: 6 by 5 on a host of 10 by 10 is 30 against 25.
        var (size, room) = (0.92f * Extent(box), Extent(WorldFx.BoundsOf(host.obj)));
        if (MathF.Min(size.X, size.Y) <= 0.0001f || size.X * size.Y > 0.25f * room.X * room.Y)
            return;

        var plate = mounts[part] = new Node("mount " + part.Id)
        {
            Position = face.Point + face.Normal * 0.004f * diag,
            Rotation = Maths.LookRotation(face.Normal, t2),
            Layer = host.obj.Layer,
            Active = false,
        };
        Furnish(plate, size, 0.001f * diag, Surfaces.SurfaceColour(face, host, withPicture: false) ?? new Colour(0.6f, 0.6f, 0.6f));
        // Only now, since the sizes above are in world units and the host may be scaled.
        plate.SetParent(host.obj, keepWorldPose: true);

        Vector2 Extent(Bounds of) => new(Vector3.Dot(of.Size, Vector3.Abs(t1)), Vector3.Dot(of.Size, Vector3.Abs(t2)));
    }

    /// <summary>While the plate still has the world's scale.</summary>
    void Furnish(Node plate, Vector2 size, float lift, Colour surface)
    {
        var (rim, ring) = (0.05f * MathF.Min(size.X, size.Y), 0.09f * MathF.Min(size.X, size.Y));
        // Turned a quarter, so that an offset along its height runs across the plate and one Quad
        // call serves all four rims.
        var sides = new Node("rimS", plate) { LocalRotation = Maths.Euler(0, 0, 90), Layer = plate.Layer };
        // The queues rise from patch to rims, ring and core, so that each is drawn over the one
        // before.
        Quad(plate, "patch", size.X, size.Y, 0, surface.Scaled(0.88f).WithAlpha(0.4f), 2455);
        foreach (float side in (float[])[-1, 1])
        {
            Quad(plate, side > 0 ? "rimT" : "rimB", size.X, rim, side * size.Y / 2, Darker(0.62f), 2456);
            Quad(sides, side > 0 ? "rimL" : "rimR", size.Y, rim, side * size.X / 2, Darker(0.62f), 2456);
            var hole = new Node("hole", plate)
            {
                LocalPosition = new Vector3(0.32f * size.X * side, 0, lift),
                LocalRotation = Maths.Euler(-90, 0, 0),
                Layer = plate.Layer,
            };
            Disc(hole, "ring", ring, 0, Flat(Darker(0.7f), 2457));
            Disc(hole, "core", 0.55f * ring, 0.02f * ring, Flat(Darker(0.45f), 2458));
        }

        Colour Darker(float k) => surface.Scaled(k).WithAlpha(0.9f);
    }

    void Quad(Node root, string name, float w, float h, float y, Colour colour, int queue)
    {
        var quad = Marks.Lay(name, root, Primitives.Quad, Flat(colour, queue));
        (quad.LocalPosition, quad.LocalRotation, quad.LocalScale) = (Vector3.Up * y, Maths.Euler(0, 180, 0), new Vector3(w, h, 1));
    }

    static void Disc(Node parent, string name, float across, float lift, Material material)
    {
        var disc = Marks.Lay(name, parent, Primitives.Cylinder, material);
        (disc.LocalPosition, disc.LocalScale) = (Vector3.Up * lift, new Vector3(across, 0.001f, across));
    }

    Material Flat(Colour colour, int queue) => level.Own(new Material(Shader.SpriteName) { Colour = colour, Queue = queue });
}
