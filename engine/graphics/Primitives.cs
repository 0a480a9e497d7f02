/*
 * Builds a quad, cube, sphere and cylinder on first request and keeps each in a static field, to
 * be built anew once the kept mesh is no longer alive. Each maker describes its surfaces as
 * functions from u and v, both 0 to 1, to a position and a normal. A Shape samples these as grids,
 * one after another in the same lists, and ToMesh copies the lists into a Mesh.
 */
namespace Engine;

/// <summary>The simple shapes, centred on the origin. Each is one mesh that everybody shares: copy it before changing it.</summary>
public static class Primitives
{
    const int Segments = 32;

    [Lasts(As.Cache)] static Mesh? quad, cube, sphere, cylinder;

    /// <summary>1 x 1 in the xy plane, seen from -z.</summary>
    public static Mesh Quad => quad is { Alive: true } ? quad : quad = Faces("Quad", 0, [-Vector3.UnitZ]);

    /// <summary>Side 1; each face shows the whole texture.</summary>
    public static Mesh Cube => cube is { Alive: true } ? cube : cube = MakeCube();

    /// <summary>Diameter 1.</summary>
    public static Mesh Sphere => sphere is { Alive: true } ? sphere : sphere = MakeSphere();

    /// <summary>Diameter 1, height 2 along y.</summary>
    public static Mesh Cylinder => cylinder is { Alive: true } ? cylinder : cylinder = MakeCylinder();

    static Mesh MakeCube() =>
        Faces("Cube", 0.5f, [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ]);

    static Mesh Faces(string name, float distance, Vector3[] normals)
    {
        var shape = new Shape();
        foreach (var normal in normals)
        {
            // Up must not be parallel to the normal, or the cross product would be zero. For the
            // top (0, 1, 0) it is +z and for the bottom -z, so right comes out as +x for both.
            var up = normal.Y == 0 ? Vector3.UnitY : Vector3.UnitZ * normal.Y;
            var right = Vector3.Cross(normal, up);
            shape.AddGrid(1, 1, (u, v) => (normal * distance + right * (u - 0.5f) + up * (v - 0.5f), normal));
        }
        return shape.ToMesh(name);
    }

    static Mesh MakeSphere()
    {
        var shape = new Shape();
        shape.AddGrid(Segments, Segments / 2, (u, v) =>
        {
            // v runs from the south pole to the north: 0 gives -y, 0.5 the equator, 1 gives +y.
            var normal = Around(u) * float.SinPi(v) - Vector3.UnitY * float.CosPi(v);
            return (normal / 2, normal);
        });
        return shape.ToMesh("Sphere");
    }

    static Mesh MakeCylinder()
    {
        var shape = new Shape();
        shape.AddGrid(Segments, 1, (u, v) => (Around(u) / 2 + Vector3.UnitY * (2 * v - 1), Around(u)));
        // The caps have rim vertices of their own, as their normals differ from the side's; their
        // UVs are replaced below.
        int firstOfCaps = shape.Positions.Count;
        shape.AddGrid(Segments, 1, (u, v) => (Around(u) / 2 * (1 - v) + Vector3.UnitY, Vector3.UnitY));
        shape.AddGrid(Segments, 1, (u, v) => (Around(u) / 2 * v - Vector3.UnitY, -Vector3.UnitY));
        // Lays the texture flat over each cap. Y is 1 or -1 here, so it flips v on the bottom,
        // which would otherwise show the picture mirrored.
        for (int i = firstOfCaps; i < shape.Positions.Count; i++)
            shape.Uvs[i] = new Vector2(shape.Positions[i].X + 0.5f, shape.Positions[i].Z * shape.Positions[i].Y + 0.5f);
        return shape.ToMesh("Cylinder");
    }

    static Vector3 Around(float turns) => new(float.CosPi(2 * turns), 0, float.SinPi(2 * turns));

    sealed class Shape
    {
        public readonly List<Vector3> Positions = [];
        public readonly List<Vector2> Uvs = [];
        readonly List<Vector3> normals = [];
        readonly List<int> indices = [];

        /// <summary>Seen from the front, u runs to the right and v upwards.</summary>
        public void AddGrid(int columns, int rows, Func<float, float, (Vector3 Position, Vector3 Normal)> surface)
        {
            int first = Positions.Count;
            // One more vertex than cells each way: on a round shape the last column lies on the
            // first, but with u = 1 instead of 0.
            for (int row = 0; row <= rows; row++)
            {
                for (int column = 0; column <= columns; column++)
                {
                    var uv = new Vector2((float)column / columns, (float)row / rows);
                    var (position, normal) = surface(uv.X, uv.Y);
                    Positions.Add(position);
                    normals.Add(normal);
                    Uvs.Add(uv);
                }
            }
            for (int cell = 0; cell < columns * rows; cell++)
            {
                // A row has columns + 1 vertices, so each finished row shifts the index by one:
                // with 32 columns, cell 32 starts at first + 33.
                int below = first + cell + cell / columns, above = below + columns + 1;
                AddTriangle(below, above, above + 1);
                AddTriangle(below, above + 1, below + 1);
            }
        }

        public Mesh ToMesh(string name)
        {
            var mesh = new Mesh(name);
            mesh.SetPositions([.. Positions]);
            mesh.SetNormals([.. normals]);
            mesh.SetUvs(0, Uvs.ToArray());
            mesh.SetIndices([.. indices]);
            return mesh;
        }

        // At a pole, half of each cell has no area.
        void AddTriangle(int a, int b, int c)
        {
            // Reads Positions, so the grid's vertices must be added before its triangles.
            if (Vector3.Cross(Positions[b] - Positions[a], Positions[c] - Positions[a]) != Vector3.Zero)
                indices.AddRange([a, b, c]);
        }
    }
}
