/*
 * Decides whether a part can be refinished and with which kind of coat, turns ray hits into wear
 * space, and scatters measuring points over the coated meshes. Suits is static and works from the
 * node and its data alone, while WearAt and Sampling use the coat's own root, mats and colliders.
 * Both of these read wear space from two extra UV sets, so a mesh without them gives no hit and no
 * points. Sampling draws triangles by area, has SampleOn build each point, and lets Escapes weed
 * out the enclosed ones; the result stays in pts.
 */
namespace Velmora.Bench;

// The surfaces under a coat: which can be refinished, where the work is measured, and where in wear space a ray has met them.
public sealed partial class RefinishCoat
{
    /// <summary>
    /// The number of draws, not of points kept: Sampling may drop those that no spray could reach.
    /// </summary>
    public const int SAMPLES = 640;

    /// <summary>The UV sets that hold a vertex's place and normal in wear space.</summary>
    const int PlaceSet = 1, NormalSet = 2;

    /// <summary>With fewer points than this in a spray's reach, all are measured.</summary>
    const int FewestInReach = 24;

    static readonly Colour Amber = new(0.8f, 0.52f, 0.2f);

    /// <summary>
    /// Filled by Sampling, and left without new points when no coated triangle has any area in wear
    /// space.
    /// </summary>
    List<Sample> pts = [];

    /// <summary>A point of the surface: in wear space, and in the space of its mesh's node.</summary>
    readonly record struct Sample(Vector3 wp, Vector3 wn, Node t, Vector3 local, Vector3 ln)
    {
        /// <summary>
        /// Worked out from the node at each call, so a sample follows its part when that is moved
        /// or turned.
        /// </summary>
        public Vector3 World => t.PointToWorld(local);
        public Vector3 WorldNormal => t.DirectionToWorld(ln).Normalised;
    }

    /// <summary>
    /// Can be 0, so a share worked out from it needs a guard.
    /// </summary>
    public int SampleCount => pts.Count;

    /// <summary>Whether the part has a wear that a refinish mends. The rest is answered for any part with something to refinish.</summary>
    /// <param name="targets">Gets the materials of the same class as that of its largest mesh that can be refinished.</param>
    public static bool Suits(Node? obj, PartData? def, out Kind kind, out bool sand, out Colour tint, List<Material>? targets)
    {
        (kind, sand, tint) = (Kind.Paint, false, Colour.White);
        targets?.Clear();
        // Hidden meshes count too. A renderer with several materials gives one entry for each, all
        // with the size of the whole renderer's bounds.
        var worn = (from shown in obj?.AllUnder<MeshRenderer>(inactiveToo: true) ?? []
                    from material in shown.Materials
                    where Target(ClassOf(material))
                    select (material, size: shown.Bounds.Size.LengthSquared())).ToList();
        if (worn.Count == 0)
            return false;

        // The largest mesh decides the class for the whole part; materials of other classes stay
        // out of targets, even if they could be refinished themselves.
        var main = worn.MaxBy(each => each.size).material;
        var made = ClassOf(main);
        targets?.AddRange(worn.Select(each => each.material).Where(material => ClassOf(material) == made).Distinct());
        kind = made switch { OldClass.Wood => Kind.Varnish, OldClass.PaintedMetal => Kind.Paint, _ => Kind.Plastic };
        tint = kind == Kind.Varnish ? Amber : main.GetColour(LookIds.BaseColor).WithAlpha(1);
        // Without a list of wears the part is accepted as it is, and sanding depends on the kind
        // alone.
        if (def?.wear is not { } wears || wears.Count == 0)
        {
            sand = kind != Kind.Plastic;
            return true;
        }

        var (mends, chipped) = (false, 0f);
        foreach (var wear in wears)
        {
            // A wear that names no surface passes the filter below; one on a surface outside that
            // list neither mends nor counts towards sanding.
            var (what, on) = (KindOf(wear.kind), wear.on?.ToLowerInvariant() ?? "");
            if (on is not ("" or "paint" or "plastic" or "wood"))
                continue;
            // One suitable wear is enough. Rust with no surface named counts on a painted part but
            // not on wood or plastic, and water only matters under varnish.
            mends |= what switch
            {
                WearKind.Chipped or WearKind.Faded or WearKind.Yellowed or WearKind.Scratched => true,
                WearKind.Rust => on == "paint" || (on == "" && kind == Kind.Paint),
                WearKind.Water => kind == Kind.Varnish,
                _ => false,
            };
            if (what == WearKind.Chipped)
                chipped = MathF.Max(chipped, wear.amount);
        }
        // The worst chipping decides. At 0.5 a varnished part needs sanding, since any amount
        // above 0 does, while a painted or plastic one needs more than 0.7.
        sand = chipped > (kind == Kind.Varnish ? 0 : 0.7f);
        return mends;
    }

    /// <summary>
    /// A material with another shader gets None, which Target rejects, so it is never refinished.
    /// </summary>
    public static OldClass ClassOf(Material? material) =>
        material.Exists() && material.Shader == DeviceLook.Shader ? OldLook.ClassOf(material) : OldClass.None;

    public static bool Target(OldClass made) =>
        made is OldClass.PaintedMetal or OldClass.LightPlastic or OldClass.DarkPlastic or OldClass.ColourPlastic or OldClass.Wood;

    /// <summary>
    /// An unknown or missing word becomes None, which mends nothing in Suits.
    /// </summary>
    public static WearKind KindOf(string? word) => OldLook.Parse(word, WearKind.None);

    /// <summary>Where in wear space a ray has met the part.</summary>
    /// <param name="perWorld">The length there of one unit of the world.</param>
    public bool WearAt(in RayHit h, out Vector3 wp, out Vector3 wn, out float perWorld)
    {
        (wp, wn, perWorld) = (default, default, 0);
        if (!h.Collider.Exists() || !h.Node.IsUnder(root))
            return false;
        // A triangle number only makes sense in the mesh it was counted in. When the collider's
        // mesh has another vertex count than the shown one, the collider's is read, and it then
        // needs the wear UV sets itself.
        var (shown, met) = (h.Node.Get<MeshRenderer>()?.Mesh, h.Collider.Mesh);
        var mesh = met != null && met.VertexCount != shown?.VertexCount ? met : shown;
        // The cast turns a negative triangle number into a huge one, so a single comparison
        // rejects both ends of the range.
        if (mesh == null || !HasWearSpace(mesh) || (uint)h.Triangle >= mesh.TriangleCount)
            return false;

        var corners = mesh.Indices.Slice(3 * h.Triangle, 3);
        var places = mesh.Uvs<Vector4>(PlaceSet);
        (wp, wn) = (Blend(places, corners, h.Weights), Blend(mesh.Uvs<Vector4>(NormalSet), corners, h.Weights).Normalised);
        // The scale is taken from the triangle's longest edge in the world, the least sensitive to
        // rounding. An edge 0.5 long that spans 0.1 in wear space gives 0.2. Edges of no length
        // never pass the comparison, so nothing is divided by zero.
        float longest = 0f;
        for (int i = 0; i < 3; i++)
        {
            var (from, to) = (corners[i], corners[(i + 1) % 3]);
            float length = h.Node.VectorToWorld(mesh.Positions[to] - mesh.Positions[from]).Length();
            if (length > longest)
                (longest, perWorld) = (length, (places[to] - places[from]).AsVector3().Length() / length);
        }
        // A hit is refused when the triangle has no extent in either space or no usable normal,
        // though the out values may already be partly filled.
        return perWorld > 0 && wn != Vector3.Zero;
    }

    /// <summary>Whether a spray from outside could reach the point: straight on, or from one of four sides.</summary>
    public static bool Escapes(Vector3 p, Vector3 n, List<MeshCollider> colliders, float size)
    {
        // The helper axis must not run along the normal, or the cross product would vanish; hence
        // Right for a normal that points nearly straight up or down.
        var a = Vector3.Cross(n, MathF.Abs(n.Y) < 0.9f ? Vector3.Up : Vector3.Right).Normalised;
        var b = Vector3.Cross(n, a);
        foreach (var aside in (ReadOnlySpan<Vector3>)[Vector3.Zero, a, -a, b, -b])
        {
            // The start is lifted off the surface by a small share of the size, so that the ray
            // doesn't hit the triangle it leaves. The slanted rays lean about 35 degrees from the
            // normal, and one clear ray is enough.
            if (!Blocked(new Ray(p + n * 0.004f * size, (n + 0.7f * aside).Normalised), colliders, 2 * size))
                return true;
        }
        return false;
    }

    static bool Blocked(Ray ray, List<MeshCollider> colliders, float length)
    {
        foreach (var collider in colliders)
        {
            if (collider.Cast(ray, out _, length))
                return true;
        }
        return false;
    }

    /// <summary>
    /// The component counts are checked before the sets are read as Vector4, and each set must have
    /// one entry per vertex because both are looked up by vertex index.
    /// </summary>
    static bool HasWearSpace(Mesh mesh) =>
        mesh.VertexCount > 0 && mesh.UvComponents(PlaceSet) == 4 && mesh.UvComponents(NormalSet) == 4
        && mesh.Uvs<Vector4>(PlaceSet).Length == mesh.VertexCount && mesh.Uvs<Vector4>(NormalSet).Length == mesh.VertexCount;

    static Vector3 Blend(ReadOnlySpan<Vector4> values, ReadOnlySpan<int> corners, Vector3 weights) =>
        (values[corners[0]] * weights.X + values[corners[1]] * weights.Y + values[corners[2]] * weights.Z).AsVector3();

    static Vector3 Blend(ReadOnlySpan<Vector3> values, ReadOnlySpan<int> corners, Vector3 weights) =>
        values[corners[0]] * weights.X + values[corners[1]] * weights.Y + values[corners[2]] * weights.Z;

    /// <summary>
    /// Submesh and material are paired by index; a submesh whose material isn't among mats gives no
    /// points.
    /// </summary>
    IEnumerable<Submesh> CoatedSubmeshes(MeshRenderer shown) => shown.Mesh is { } mesh && HasWearSpace(mesh)
        ? Enumerable.Range(0, mesh.SubmeshCount).Where(i => mats.Contains(shown.Materials.ElementAtOrDefault(i)!)).Select(mesh.SubmeshAt)
        : [];

    /// <summary>Spreads points evenly over the coated surfaces, and keeps those that are open to the outside.</summary>
    void Sampling(List<MeshRenderer> coated, int seed)
    {
        List<(MeshRenderer shown, int first)> triangles = [];
        List<double> areaUpTo = [];
        double total = 0.0;
        foreach (var (shown, submesh) in coated.SelectMany(CoatedSubmeshes, (shown, submesh) => (shown, submesh)))
        {
            var places = shown.Mesh!.Uvs<Vector4>(PlaceSet);
            var indices = shown.Mesh.Indices;
            for (int i = submesh.First; i + 2 < submesh.First + submesh.Count; i += 3)
            {
                var (a, b, c) = (places[indices[i]], places[indices[i + 1]], places[indices[i + 2]]);
                // Area is measured in wear space, so the points are even there and not necessarily
                // in the world. Slivers are skipped, which also keeps the running total strictly
                // rising for the search.
                if (Vector3.Cross((b - a).AsVector3(), (c - a).AsVector3()).Length() / 2 is not (> 1e-9f and var area))
                    continue;
                triangles.Add((shown, i));
                areaUpTo.Add(total += area);
            }
        }
        if (triangles.Count == 0)
            return;

        var dice = new Random(seed);
        for (int draw = 0; draw < SAMPLES; draw++)
        {
            // Picks a triangle with a chance in proportion to its area. With areas 1 and 3 the
            // totals are 1 and 4; a draw of 2.5 isn't found, and the complement of the result is
            // index 1, the first total above it.
            int found = areaUpTo.BinarySearch(total * dice.NextDouble());
            var (shown, first) = triangles[found < 0 ? ~found : found];
            var (u, v) = (dice.NextSingle(), dice.NextSingle());
            // Two dice cover a square, so the half beyond the triangle is folded back to keep the
            // spread even. For 0.8 and 0.6 the weights become 0.4, 0.2 and 0.4, which again add up
            // to 1.
            pts.Add(SampleOn(shown, first, u + v > 1 ? new Vector3(u + v - 1, 1 - u, 1 - v) : new Vector3(1 - u - v, u, v)));
        }

        // The largest collider's diagonal sets how far Escapes looks; 1 stands in when no collider
        // has a size.
        float reach = colliders.Select(collider => collider.Bounds.Size.Length()).Where(length => length > 0).DefaultIfEmpty(1).Max();
        var open = pts.FindAll(point => point.WorldNormal != Vector3.Zero && Escapes(point.World, point.WorldNormal, colliders, reach));
        // If too few points are open, all the draws are kept, enclosed ones included, so that
        // there is still enough to measure.
        if (open.Count >= FewestInReach)
            pts = open;
    }

    static Sample SampleOn(MeshRenderer shown, int first, Vector3 weights)
    {
        var mesh = shown.Mesh!;
        var corners = mesh.Indices.Slice(first, 3);
        var (a, b, c) = (mesh.Positions[corners[0]], mesh.Positions[corners[1]], mesh.Positions[corners[2]]);
        // A mesh without a normal for each vertex gets the flat normal of the triangle. Its length
        // doesn't matter, as WorldNormal normalises it.
        var normal = mesh.Normals.Length == mesh.VertexCount ? Blend(mesh.Normals, corners, weights) : Vector3.Cross(b - a, c - a);
        return new Sample(Blend(mesh.Uvs<Vector4>(PlaceSet), corners, weights),
            Blend(mesh.Uvs<Vector4>(NormalSet), corners, weights).Normalised, shown.Node, Blend(mesh.Positions, corners, weights), normal);
    }
}
