using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Velmora.Device;

/// <summary>
/// The triangles of a kit piece while it is put together. Right-handed: x right, y up, z towards the viewer; angles in radians.
/// Triangle a, b, c faces the side that cross(b - a, c - a) points to, and so do its normals. Only <see cref="ToMesh"/> goes over to
/// the engine's space. In a product of matrices, the left one acts first.
/// </summary>
public sealed partial class KitGeo
{
    public readonly List<Vector3> pos = [];
    public readonly List<Vector3> nrm = [];
    public readonly List<Vector2> uv = [];

    /// <summary>Three vertices a triangle.</summary>
    public readonly List<int> tri = [];

    public int Tris => tri.Count / 3;

    /// <summary>Scales, then turns, then moves.</summary>
    public static Matrix4x4 M(
        float x, float y, float z, float rx = 0, float ry = 0, float rz = 0, float sx = 1, float sy = 1, float sz = 1) =>
        Maths.Trs(new(x, y, z), Euler(rx, ry, rz), new(sx, sy, sz));

    public static Matrix4x4 Move(float x, float y, float z) => Matrix4x4.CreateTranslation(x, y, z);

    public static Matrix4x4 RotX(float a) => Matrix4x4.CreateRotationX(a);
    public static Matrix4x4 RotY(float a) => Matrix4x4.CreateRotationY(a);
    public static Matrix4x4 RotZ(float a) => Matrix4x4.CreateRotationZ(a);

    /// <summary>Turns about z, then y, then x.</summary>
    public static Quaternion Euler(float rx, float ry, float rz) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitX, rx) *
        Quaternion.CreateFromAxisAngle(Vector3.UnitY, ry) *
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, rz);

    /// <summary>Adds a vertex and gives its index.</summary>
    public int V(Vector3 p, Vector3 n, Vector2 t)
    {
        pos.Add(p);
        nrm.Add(n);
        uv.Add(t);
        return pos.Count - 1;
    }

    /// <summary>Adds a triangle.</summary>
    public void T(int a, int b, int c)
    {
        tri.Add(a);
        tri.Add(b);
        tri.Add(c);
    }

    /// <summary>Transforms everything. Under a mirroring matrix the faces stay outside.</summary>
    public KitGeo Apply(Matrix4x4 m)
    {
        Transform(CollectionsMarshal.AsSpan(pos), CollectionsMarshal.AsSpan(nrm), m);
        if (m.GetDeterminant() < 0)
            Flip(CollectionsMarshal.AsSpan(tri));
        return this;
    }

    /// <summary>Adds a transformed copy of another piece.</summary>
    public KitGeo Append(KitGeo g, Matrix4x4 m)
    {
        int firstVertex = pos.Count, firstIndex = tri.Count;
        pos.AddRange(g.pos);
        nrm.AddRange(g.nrm);
        uv.AddRange(g.uv);
        tri.AddRange(g.tri);
        Transform(CollectionsMarshal.AsSpan(pos)[firstVertex..], CollectionsMarshal.AsSpan(nrm)[firstVertex..], m);

        var added = CollectionsMarshal.AsSpan(tri)[firstIndex..];
        foreach (ref int index in added)
            index += firstVertex;
        if (m.GetDeterminant() < 0)
            Flip(added);
        return this;
    }

    /// <summary>Adds a copy of everything that faces the other way.</summary>
    public KitGeo TwoSided()
    {
        int vertices = pos.Count, indices = tri.Count;
        for (int i = 0; i < vertices; i++)
            V(pos[i], -nrm[i], uv[i]);
        for (int i = 0; i < indices; i += 3)
            T(tri[i] + vertices, tri[i + 2] + vertices, tri[i + 1] + vertices);
        return this;
    }

    /// <summary>One mesh in engine space, with a submesh for each of the pieces.</summary>
    public static Mesh ToMesh(IReadOnlyList<KitGeo> subs, string name)
    {
        int total = subs.Sum(sub => sub.pos.Count);
        var positions = new List<Vector3>(total);
        var normals = new List<Vector3>(total);
        var uvs = new List<Vector2>(total);
        var mesh = new Mesh(name);
        foreach (var sub in subs)
        {
            int first = positions.Count;
            positions.AddRange(sub.pos);
            normals.AddRange(sub.nrm);
            uvs.AddRange(sub.uv);

            int[] indices = [.. sub.tri];
            foreach (ref int index in indices.AsSpan())
                index += first;
            Flip(indices);
            mesh.AddSubmesh(indices);
        }
        foreach (ref var position in CollectionsMarshal.AsSpan(positions))
            position = Maths.Mirror(position);
        foreach (ref var normal in CollectionsMarshal.AsSpan(normals))
            normal = Maths.Mirror(normal);
        mesh.SetPositions(CollectionsMarshal.AsSpan(positions));
        mesh.SetNormals(CollectionsMarshal.AsSpan(normals));
        mesh.SetUvs(0, CollectionsMarshal.AsSpan(uvs));
        return mesh;
    }

    /// <summary>Whether two numbers differ by no more than rounding.</summary>
    internal static bool Near(float a, float b) =>
        MathF.Abs(b - a) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Transform(Span<Vector3> positions, Span<Vector3> normals, Matrix4x4 m)
    {
        var forNormals = m.ForNormals;
        foreach (ref var position in positions)
            position = Vector3.Transform(position, m);
        foreach (ref var normal in normals)
        {
            normal = Vector3.TransformNormal(normal, forNormals);
            if (normal.LengthSquared() > 1e-20f)
                normal = normal.Normalised;
        }
    }

    static void Flip(Span<int> triangles)
    {
        for (int i = 0; i < triangles.Length; i += 3)
            (triangles[i + 1], triangles[i + 2]) = (triangles[i + 2], triangles[i + 1]);
    }
}
