/*
 * Makes a box, a sphere or a cylinder as a node with a renderer and a collider, and destroys it
 * again together with its mesh and material. Each shape describes its surface as a function of s
 * and t from 0 to 1, which Triangles.Grid samples into points and joins up. Triangle turns each
 * triangle outwards by looking from the origin, so a mesh must be built around the origin; the
 * node's position then moves it into place.
 */
namespace Velmora.Tools;

/// <summary>Shapes that stand in for a device's part, far from the bench.</summary>
static class DirtShapes
{
    /// <summary>"box" or "sphere"; anything else is a cylinder.</summary>
    public static Node Make(string shape, Vector3 at)
    {
        string name = "dirtbench " + shape;
        var mesh = shape switch
        {
            "box" => Box(new Vector3(1.6f, 0.5f, 1.1f), 40),
            "sphere" => Sphere(0.6f, 96, 48),
            _ => Cylinder(0.5f, 1.2f, 96, 24),
        };
        mesh.Name = name;
        var material = new Material(DeviceLook.Shader) { Name = "dirtbench", Colour = new Colour(0.78f, 0.74f, 0.68f) };
        var node = new Node(name) { Position = at };
        node.Add(new MeshRenderer(mesh, material));
        node.Add(new MeshCollider { Mesh = mesh });
        return node;
    }

    public static void Destroy(Node shape)
    {
        var renderer = shape.Get<MeshRenderer>()!;
        // Read before the node is destroyed, as they are reached through its renderer. Make
        // created both for this node alone, so they go with it.
        var (mesh, material) = (renderer.Mesh, renderer.Material);
        shape.DestroyNow();
        mesh?.Destroy();
        material?.Destroy();
    }

    static Mesh Box(Vector3 size, int n)
    {
        var shape = new Triangles();
        (Vector3 normal, Vector3 u)[] faces =
        [
            (Vector3.UnitY, Vector3.UnitX), (-Vector3.UnitY, Vector3.UnitX), (Vector3.UnitX, Vector3.UnitZ),
            (-Vector3.UnitX, Vector3.UnitZ), (Vector3.UnitZ, Vector3.UnitX), (-Vector3.UnitZ, Vector3.UnitX),
        ];
        foreach (var (normal, u) in faces)
        {
            // For the top face the normal is Y and u is X, so v is -Z and the centre lies at y =
            // 0.25. The dot products pick the sides 1.6 and 1.1; Abs is needed because v can point
            // down an axis.
            Vector3 v = Vector3.Cross(normal, u), centre = size * normal / 2;
            float alongU = MathF.Abs(Vector3.Dot(size, u)), alongV = MathF.Abs(Vector3.Dot(size, v));
            shape.Grid(n, n, (s, t) => (centre + u * alongU * (s - 0.5f) + v * alongV * (t - 0.5f), new Vector2(s, t)));
        }
        return shape.ToMesh();
    }

    static Mesh Sphere(float r, int around, int rings)
    {
        var shape = new Triangles();
        // t runs from the top pole at 0 to the bottom pole at 1. The column at s = 1 repeats the
        // points of s = 0 with its own uv, so the texture closes without running backwards.
        shape.Grid(around, rings, (s, t) =>
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * t);
            return (r * (sin * Round(s) + cos * Vector3.UnitY), new Vector2(s, 1 - t));
        }, closedEnds: true);
        return shape.ToMesh();
    }

    static Mesh Cylinder(float r, float h, int around, int rings)
    {
        var shape = new Triangles();
        shape.Grid(around, rings, (s, t) => (r * Round(s) + (t - 0.5f) * h * Vector3.UnitY, new Vector2(s, t)));
        // The grid leaves both ends open. Each cap gets points of its own, even at the rim,
        // because there its uv lies on a disc around (0.5, 0.5) and not on the side's strip.
        foreach (float y in new[] { -0.5f * h, 0.5f * h })
        {
            int centre = shape.Add(y * Vector3.UnitY, new Vector2(0.5f));
            for (int j = 0; j <= around; j++)
            {
                var out1 = Round(j / (float)around);
                shape.Add(r * out1 + y * Vector3.UnitY, new Vector2(0.5f) + 0.5f * new Vector2(out1.X, out1.Z));
            }
            // Rim point j has the index centre + 1 + j. The rim has one point more than it has
            // triangles, so the last triangle needs no step back to the first.
            for (int j = 0; j < around; j++)
                shape.Triangle(centre, centre + j + 1, centre + j + 2);
        }
        return shape.ToMesh();
    }

    /// <summary>
    /// A point on the unit circle around the Y axis, by turns: 0 gives +X and 0.25 gives +Z.
    /// </summary>
    static Vector3 Round(float turns)
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * turns);
        return new Vector3(cos, 0, sin);
    }

    sealed class Triangles
    {
        readonly List<Vector3> points = [];
        readonly List<Vector2> uvs = [];
        readonly List<int> corners = [];

        public int Add(Vector3 point, Vector2 uv)
        {
            points.Add(point);
            uvs.Add(uv);
            return points.Count - 1;
        }

        /// <param name="closedEnds">The first and the last row are single points, so half of their triangles have no area.</param>
        public void Grid(int columns, int rows, Func<float, float, (Vector3 point, Vector2 uv)> at, bool closedEnds = false)
        {
            // Points of earlier grids stay in the lists, so the indices start after them. 40
            // columns need 41 points a row, so a box face of 40 by 40 adds 1681 points and the
            // second face starts at 1681.
            int first = points.Count, row = columns + 1;
            for (int i = 0; i <= rows; i++)
            {
                for (int j = 0; j <= columns; j++)
                {
                    var (point, uv) = at(j / (float)columns, i / (float)rows);
                    Add(point, uv);
                }
            }
            for (int i = 0; i < rows; i++)
            {
                for (int j = first + i * row; j < first + i * row + columns; j++)
                {
                    // Each cell is two triangles. With closed ends, the one with two corners on
                    // the pole is left out in the first row, and its counterpart in the last. For
                    // 96 by 48 cells that leaves 9024 of 9216.
                    if (!closedEnds || i > 0)
                        Triangle(j, j + 1, j + row);
                    if (!closedEnds || i < rows - 1)
                        Triangle(j + 1, j + row + 1, j + row);
                }
            }
        }

        /// <summary>Wound so that it faces away from the middle of the shape.</summary>
        public void Triangle(int a, int b, int c)
        {
            // The sum of the corners points from the origin towards the triangle. If the normal
            // points against it, the triangle faces inwards, and swapping b and c turns it round.
            var out1 = Vector3.Cross(points[b] - points[a], points[c] - points[a]);
            corners.AddRange(Vector3.Dot(points[a] + points[b] + points[c], out1) < 0 ? [a, c, b] : [a, b, c]);
        }

        public Mesh ToMesh()
        {
            var mesh = new Mesh();
            mesh.SetPositions([.. points]);
            mesh.SetUvs(0, (ReadOnlySpan<Vector2>)[.. uvs]);
            mesh.SetIndices([.. corners]);
            // Comes last, as the normals are worked out from the positions and the triangles.
            mesh.ComputeNormals();
            return mesh;
        }
    }
}
