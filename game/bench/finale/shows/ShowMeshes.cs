/*
 * Makes the meshes and the texture that shows add to devices, and splits small loose pieces off
 * existing meshes. The hemispheres and the toast texture are built once and shared, so callers
 * must not alter or destroy them; the slices are new on each call. Both slices are made as
 * outlines from Foot and Crown, set at depths by At and closed into a solid by Slab.
 * ShowSplitSmall finds connected islands with SmallVertices and has Only make two filtered copies.
 */
namespace Velmora.Bench;

/// <summary>What the shows add to their devices: the halves of a capsule, bread and toast.</summary>
public static class ShowMeshes
{
    const string SmallName = "show small";

    static readonly Mesh?[] hemi = new Mesh?[2];
    [Lasts(As.Cache)] static Texture? toast;

    /// <summary>Of radius 1, with a flat cap. Shared.</summary>
    public static Mesh Hemisphere(bool top)
    {
        // By reference, so that the assignment further down fills the cache slot itself.
        ref var cached = ref hemi[top ? 0 : 1];
        if (cached.Exists())
            return cached;
        var up = top ? Vector3.Up : Vector3.Down;
        // The 21st point lies on the first, so each ring is closed without wrapping its indices.
        Vector3[] rim = [.. Enumerable.Range(0, 21).Select(j => new Vector3(float.CosPi(j / 10f), 0, float.SinPi(j / 10f)))];
        // Eleven rings from the rim up to the pole, where all 21 points meet. They take indices 0
        // to 230.
        Vector3[] dome =
            [.. Enumerable.Range(0, 11).SelectMany(i => rim.Select(at => at * float.CosPi(i / 20f) + up * float.SinPi(i / 20f)))];
        // Ten bands of 20 cells. Adding cell / 20 skips the last point of each ring, which starts
        // no cell: cell 20 begins at vertex 21.
        var cells =
            Enumerable.Range(0, 200).Select(cell => cell + cell / 20).SelectMany(a => (int[])[a, a + 21, a + 1, a + 1, a + 21, a + 22]);
        // The cap is a fan around vertex 231, over a second copy of the rim at 232 to 252.
        var faces = cells.Concat(Enumerable.Range(232, 20).SelectMany(r => (int[])[231, r, r + 1]));

        cached = new Mesh(top ? "hemi top" : "hemi bottom");
        cached.SetPositions([.. dome, Vector3.Zero, .. rim]);
        // On a unit sphere a point is its own normal. The cap's 22 vertices are separate so that
        // they can face the other way and keep the edge sharp.
        cached.SetNormals([.. dome, .. Enumerable.Repeat(-up, 22)]);
        cached.SetIndices([.. top ? faces : faces.Chunk(3).SelectMany(face => (int[])[face[0], face[2], face[1]])]);
        return cached;
    }

    /// <summary>Moves the loose pieces of a part's meshes that are smaller than this share of them to a node of their own.</summary>
    public static Node? ShowSplitSmall(Node part, float frac, Finale finale)
    {
        // A part is split once only: later calls get the same node back, whatever share they ask
        // for.
        if (part.Find(SmallName) is { } known)
            return known;
        Node? holder = null;
        foreach (var shown in part.AllUnder<MeshRenderer>(inactiveToo: true).Where(shown => !Marks.IsMark(shown.Node)))
        {
            // Only a mesh with both small and large pieces is split; one that is wholly small or
            // wholly large stays as it is.
            if (shown.Mesh is not { } mesh || SmallVertices(mesh, frac) is var small && !(small.Contains(true) && small.Contains(false)))
                continue;
            // Made at the first split, so the result is null when nothing was split.
            holder ??= new Node(SmallName, part);
            var piece = new Node(shown.Node.Name + " (small)", holder) { Layer = shown.Node.Layer, Position = shown.Node.Position };
            (piece.Rotation, piece.LocalScale) = (shown.Node.Rotation, shown.Node.WorldScale / holder.WorldScale);
            var copy =
                new MeshRenderer(finale.Made(Only(mesh, " (small)", vertex => small[vertex])), shown.Materials) { Shadows = shown.Shadows };
            piece.Add(copy).Enabled = shown.Enabled;
            copy.Overrides.CopyFrom(shown.Overrides);
            // The renderer gets a copy, which leaves a mesh that others may share untouched.
            shown.Mesh = finale.Made(Only(mesh, " (rest)", vertex => !small[vertex]));
        }
        return holder;
    }

    /// <summary>Vertices belong together when a triangle joins them or they lie in one place.</summary>
    static bool[] SmallVertices(Mesh mesh, float frac)
    {
        var (points, corners) = (mesh.Positions.ToArray(), mesh.Indices.ToArray());
        // A union-find forest: each vertex starts as its own root, and vertices with the same root
        // form one island.
        int[] parent = [.. Enumerable.Range(0, points.Length)];
        // Joins each corner to the first of its triangle: corner 5 goes with corner 3.
        for (int i = 0; i < corners.Length; i++)
            parent[Root(corners[i])] = Root(corners[i - i % 3]);
        var owners = new Dictionary<Vector3, int>();
        foreach (var (i, point) in points.Index())
        {
            // Points that round to the same 1/10000 of a unit count as one place, which rejoins
            // vertices doubled along seams. Adding zero turns -0 into +0.
            var place = Vector3.Round(point * 10000) + Vector3.Zero;
            if (!owners.TryAdd(place, i))
                parent[Root(i)] = Root(owners[place]);
        }

        // Only the entries at roots are filled, hence the lookup through Root below.
        var islands = Enumerable.Repeat(Bounds.Empty, points.Length).ToArray();
        foreach (var (i, point) in points.Index())
            islands[Root(i)] = islands[Root(i)].With(point);
        return [.. points.Select((_, i) => islands[Root(i)].Size.Largest < mesh.Bounds.Size.Largest * frac)];

        int Root(int vertex)
        {
            // Halves the path while climbing, which keeps later lookups short.
            while (parent[vertex] != vertex)
                vertex = parent[vertex] = parent[parent[vertex]];
            return vertex;
        }
    }

    /// <summary>
    /// Keeps the vertices and filters only triangles. Testing the first corner is enough, as a
    /// triangle never spans two islands. Every submesh is added, even an empty one, so that the
    /// renderer's materials still line up.
    /// </summary>
    static Mesh Only(Mesh mesh, string ending, Func<int, bool> keeps)
    {
        var copy = mesh.Copy();
        copy.Name += ending;
        copy.SetIndices([], []);
        for (int submesh = 0; submesh < mesh.SubmeshCount; submesh++)
            copy.AddSubmesh([.. mesh.IndicesOf(submesh).ToArray().Chunk(3).Where(face => keeps(face[0])).SelectMany(face => face)]);
        return copy;
    }

    /// <summary>
    /// Pale in the middle, browner towards the crust, with pores and crumbs, and a heart where that of the heater was nearest. Shared.
    /// </summary>
    public static Texture ToastTexture()
    {
        const int Side = 256;
        if (toast.Exists())
            return toast;
        var colours = new Vector3[Side * Side];
        for (int i = 0; i < colours.Length; i++)
        {
            // Row and column each run from -1 to 1; u is the row, which is why Heart is given them
            // swapped.
            var (u, v) = (i / Side / 127.5f - 1, i % Side / 127.5f - 1);
            float edge = Maths.Smooth(MathF.Max(1.05f * MathF.Abs(u), MathF.Abs(v)));
            float patch = 0.08f * MathF.Sin(4.7f * u - 2.2f * v) * MathF.Sin(3.1f * u + 5.3f * v);
            colours[i] =
                new Vector3(0.97f, 0.88f, 0.7f) - new Vector3(0.05f, 0.12f, 0.18f) * Maths.Clamp01(patch + 0.6375f * edge + 0.3325f);
            colours[i] *= Vector3.Lerp(Vector3.One, new(0.8f, 0.66f, 0.5f), Heart(v, u));
        }

        // The fixed seed gives the same toast in every run. Another draw from it in between would
        // move all later pores and crumbs.
        var dice = new Random(9091);
        for (int pore = 0; pore < 520; pore++)
        {
            var (cx, cy, rx) = (Side * dice.NextSingle(), Side * dice.NextSingle(), 1.2f + 3.2f * dice.NextSingle());
            float ry = rx * (0.5f + 0.5f * dice.NextSingle());
            // The margin of 2 pixels holds the shaded rim, which reaches 1.3 radii: at most 1.4
            // pixels beyond the largest radius of 4.4.
            for (int y = Math.Max(0, (int)(cy - ry - 2)); y <= Math.Min(Side - 1, cy + ry + 2); y++)
            {
                for (int x = Math.Max(0, (int)(cx - rx - 2)); x <= Math.Min(Side - 1, cx + rx + 2); x++)
                {
                    ref var colour = ref colours[y * Side + x];
                    float far = new Vector2((x - cx) / rx, (y - cy) / ry).LengthSquared();
                    // Inside, the pore is lightened; just outside, only the side of lower y is
                    // darkened, which gives it depth.
                    colour = far < 1 ? Vector3.Lerp(colour, new(1, 0.95f, 0.82f), 0.35f) : y < cy && far < 1.7f ? colour * 0.95f : colour;
                }
            }
        }
        for (int crumb = 0; crumb < 160; crumb++)
        {
            ref var colour = ref colours[dice.Next(Side) + Side * dice.Next(Side)];
            colour = Vector3.Lerp(colour, new(0.8f, 0.6f, 0.38f), 0.35f);
        }

        toast = new Texture(Side, Side, mips: true) { Name = "toast", Wrap = TextureWrap.Clamp };
        toast.Write<Pixel>(Array.ConvertAll(colours, c => new Pixel(Colour.ToByte(c.X), Colour.ToByte(c.Y), Colour.ToByte(c.Z))));
        return toast;
    }

    /// <summary>1 inside a heart in the middle of what shows of a popped slice, with a soft edge.</summary>
    static float Heart(float x, float y)
    {
        (x, y) = (x / 0.38f, (y - 0.2f) / 0.42f);
        // The square root lifts the shape on both sides of the middle, leaving the notch at the
        // top.
        float far = float.Hypot(x, 1.1f * y - 0.75f * MathF.Sqrt(MathF.Abs(x)));
        return 1 - Maths.Smooth(Maths.Clamp01((far - 0.85f) / 0.3f));
    }

    /// <summary>A slice of toast, about 21.6 wide, anticlockwise from the lower left.</summary>
    public static List<Vector2> Outline(float inset)
    {
        // The inset shrinks the outline but never changes its count of 49 points, which Slab
        // relies on to join rings.
        var (half, crown) = (9.5f - inset, 10.2f - inset);
        List<Vector2> flank = [.. Enumerable.Range(0, 6).Select(k =>
            new Vector2(float.Lerp(half, 1.04f * crown, k * k / 25f), -0.8f + 2.4f * float.SinPi(k / 10f)))];
        // The flank ends at 1.04 times the crown's half width and at height 1.6, just where Crown
        // begins, so both ends of the crown are dropped to avoid double points.
        return
        [
            .. Foot(half, -11 + inset, 2.6f), .. flank, .. Crown(inset, 0.04f, 1, 7).Skip(1).SkipLast(1),
            .. Enumerable.Reverse(flank).Select(at => at with { X = -at.X }),
        ];
    }

    /// <summary>
    /// Two quarter circles of seven points: the left corner turns from 180 to 270 degrees, the
    /// right one from 270 to 360.
    /// </summary>
    static IEnumerable<Vector2> Foot(float half, float bottom, float radius) =>
        from side in (int[])[-1, 1]
        from k in Enumerable.Range(0, 7)
        let turn = (side < 0 ? 1 : 1.5f) + k / 12f
        select new Vector2(side * (half - radius) + radius * float.CosPi(turn), bottom + radius + radius * float.SinPi(turn));

    /// <summary>
    /// Runs from right to left. The bulge widens the ends, where the sine is 0, and the dent lowers
    /// the middle.
    /// </summary>
    static IEnumerable<Vector2> Crown(float inset, float bulge, float dent, float dentWidth) =>
        from k in Enumerable.Range(0, 25)
        let sin = float.SinPi(k / 24f)
        let x = (10.2f - inset) * float.CosPi(k / 24f) * (1 + bulge * MathF.Pow(1 - sin, 3))
        select new Vector2(x, (4.6f - inset) * sin + 1.6f - dent * MathF.Exp(-x * x / dentWidth));

    /// <summary>With edges rounded by <paramref name="rb"/>: its two faces are the first submesh, its crust the second.</summary>
    public static Mesh ToastSlice(float depth, float rb)
    {
        // A quarter circle from the face, inset by rb, out to the full outline at rb below it.
        // Mirrored in z, it makes 12 rings.
        var quarter =
            Enumerable.Range(0, 6).Select(k => (inset: (1 - float.SinPi(k / 10f)) * rb, z: depth / 2 - rb + float.CosPi(k / 10f) * rb));
        var rings =
            quarter.Concat(quarter.Reverse().Select(ring => ring with { z = -ring.z })).Select(ring => At(Outline(ring.inset), ring.z));
        return Slab("toast slice", [.. rings], 11, 17.2f, crustApart: true);
    }

    /// <summary>A flat slice of bread.</summary>
    public static Mesh SliceMesh(float inset, float depth)
    {
        float half = 9.5f - inset;
        List<Vector2> outline = [.. Foot(half, -5.5f + inset, 1.3f), new(half, 1), .. Crown(inset, 0.06f, 0.55f, 6), new(-half, 1)];
        return Slab("bread slice", [At(outline, depth / 2), At(outline, -depth / 2)], 5.5f, 11.7f, crustApart: false);
    }

    static List<Vector3> At(List<Vector2> outline, float z) => outline.ConvertAll(point => new Vector3(point, z));

    /// <summary>Rings of equal length from +z to -z, closed at both ends.</summary>
    static Mesh Slab(string name, List<Vector3>[] rings, float below, float tall, bool crustApart)
    {
        int n = rings[0].Count;
        // Index 0 is the front's middle, 1 to n its ring, n + 1 the back's middle, n + 2 to 2n + 1
        // its ring; the rings of the crust follow. The caps have their own copies, so their
        // normals stay apart from the crust's.
        Vector3[] points = [Middle(rings[0]), .. rings[0], Middle(rings[^1]), .. rings[^1], .. rings.SelectMany(ring => ring)];
        // The back is wound the other way round, so that it faces outwards too.
        var caps = Enumerable.Range(0, n).SelectMany(j => (int[])[0, 1 + j, 1 + (j + 1) % n, n + 1, n + 2 + (j + 1) % n, n + 2 + j]);
        var crust = from cell in Enumerable.Range(0, (rings.Length - 1) * n)
                    let a = 2 * n + 2 + cell
                    let e = a - cell % n + (cell + 1) % n
                    from corner in (int[])[a, a + n, e, e, a + n, e + n]
                    select corner;

        var mesh = new Mesh(name);
        mesh.SetPositions(points);
        mesh.SetUvs(0, Array.ConvertAll(points, at => new Vector2((at.X + 10.8f) / 21.6f, (at.Y + below) / tall)));
        mesh.SetIndices([.. crustApart ? caps : caps.Concat(crust)]);
        if (crustApart)
            mesh.AddSubmesh([.. crust]);
        // Has to come after all the triangles are set, because the normals are worked out from
        // them.
        mesh.ComputeNormals();
        return mesh;

        static Vector3 Middle(List<Vector3> ring) => ring.Aggregate(Vector3.Add) / ring.Count;
    }
}
