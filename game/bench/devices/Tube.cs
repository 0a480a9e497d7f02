/*
 * Builds a wire's mesh from a list of points. Through fills one private instance, straight pieces
 * first and then balls, and copies its lists into the mesh. Positions and normals grow in step and
 * triangles index into both, so vertices must be added before the triangles that use them.
 */
namespace Velmora.Bench;

/// <summary>A wire: capped straight pieces, with a ball in each bend.</summary>
public sealed class Tube
{
    const int BallRows = 6, BallColumns = 8;

    readonly List<Vector3> positions = [], normals = [];
    readonly List<int> triangles = [];

    /// <summary>
    /// Four points give three pieces and two balls. Neighbouring points must differ, since a piece
    /// takes its direction from the two.
    /// </summary>
    public static Mesh Through(IReadOnlyList<Vector3> points, float radius, int sides, string name)
    {
        var tube = new Tube();
        for (int i = 1; i < points.Count; i++)
            tube.AddPiece(points[i - 1], points[i], radius, sides);
        for (int i = 1; i < points.Count - 1; i++)
            tube.AddBall(points[i], radius);

        var mesh = new Mesh(name);
        mesh.SetPositions([.. tube.positions]);
        mesh.SetNormals([.. tube.normals]);
        mesh.SetIndices([.. tube.triangles]);
        return mesh;
    }

    void AddPiece(Vector3 from, Vector3 to, float radius, int sides)
    {
        var along = (to - from).Normalised;
        // A cross product with a nearly parallel vector shrinks towards zero, so a steep piece
        // uses Right instead of Up.
        var side = Vector3.Cross(along, MathF.Abs(along.Y) < 0.9f ? Vector3.Up : Vector3.Right).Normalised;
        var up = Vector3.Cross(along, side);
        var ring = Enumerable.Range(0, sides).Select(i => MathF.SinCos(MathF.Tau * i / sides))
            .Select(at => side * at.Cos + up * at.Sin).ToList();

        int first = positions.Count;
        foreach (var normal in ring)
        {
            AddVertex(from + radius * normal, normal);
            AddVertex(to + radius * normal, normal);
        }
        for (int i = 0; i < sides; i++)
        {
            // Each ring place has two vertices, start then end. With 8 sides, place 7 holds
            // offsets 14 and 15, and the remainder joins it to 0 and 1.
            var (here, next) = (first + 2 * i, first + 2 * ((i + 1) % sides));
            AddTriangle(here, here + 1, next);
            AddTriangle(next, here + 1, next + 1);
        }
        AddCap(from, -along, ring, radius);
        AddCap(to, along, ring, radius);
    }

    void AddCap(Vector3 centre, Vector3 normal, List<Vector3> ring, float radius)
    {
        // The rim gets vertices of its own, as a flat cap needs other normals than the wall.
        int hub = positions.Count;
        AddVertex(centre, normal);
        foreach (var outward in ring)
            AddVertex(centre + radius * outward, normal);
        for (int i = 0; i < ring.Count; i++)
            AddTriangle(hub, hub + 1 + i, hub + 1 + (i + 1) % ring.Count);
    }

    void AddBall(Vector3 centre, float radius)
    {
        const int Stride = BallColumns + 1;
        int first = positions.Count;
        for (int i = 0; i < (BallRows + 1) * Stride; i++)
        {
            // Column 8 repeats column 0, so no row has to wrap. At i = 40, row 4 and column 4 give
            // 120 degrees down and 180 round.
            var (down, round) = (MathF.SinCos(i / Stride * MathF.PI / BallRows), MathF.SinCos(i % Stride * MathF.Tau / BallColumns));
            var normal = new Vector3(down.Sin * round.Cos, down.Cos, down.Sin * round.Sin);
            AddVertex(centre + radius * normal, normal);
        }
        for (int i = 0; i < BallRows * BallColumns; i++)
        {
            int row = i / BallColumns;
            int upper = first + row * Stride + i % BallColumns;
            int lower = upper + Stride;
            // At either pole a whole row shares one point, so one triangle of each pair would have
            // no area.
            if (row > 0)
                AddTriangle(upper, upper + 1, lower);
            if (row < BallRows - 1)
                AddTriangle(upper + 1, lower + 1, lower);
        }
    }

    void AddVertex(Vector3 position, Vector3 normal)
    {
        positions.Add(position);
        normals.Add(normal);
    }

    /// <summary>Wound so that it faces the way of its normals.</summary>
    void AddTriangle(int a, int b, int c)
    {
        // If the corners' order faces against their summed normals, b and c swap; callers may pass
        // either order.
        var faces = Vector3.Cross(positions[b] - positions[a], positions[c] - positions[a]);
        bool turned = Vector3.Dot(faces, normals[a] + normals[b] + normals[c]) < 0;
        triangles.AddRange(a, turned ? c : b, turned ? b : c);
    }
}
