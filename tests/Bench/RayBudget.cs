/*
 * Times a single ray cast against 50 bumpy meshes, first spread out in a grid and then overlapping
 * around one spot. Each place function turns an index into a centre and a radius; the private
 * Measure builds the colliders from it inside Rig.Run, aims the rays and times Rays.All over them.
 * The row is made after the run, from the cost and the hit counters that the closure filled.
 */
using Testing;

namespace Bench;

/// <summary>Rays from the bench camera that ask for every collider's nearest hit; each is aimed at a collider.</summary>
sealed class RayBudget : Budget
{
    const int Colliders = 50;
    const int Rings = 50;

    public override IEnumerable<Row> Measure()
    {
        // Five columns by ten rows, 2.2 apart: collider 7 stands at x = 2 * 2.2 - 4.4 = 0 and z =
        // 1 * 2.2 - 10 = -7.8.
        yield return Measure("one ray, 50 colliders of 5,000 triangles spread over the mat", 3,
            i => (new Vector3(i % 5 * 2.2f - 4.4f, 1, i / 5 * 2.2f - 10), 1));
        yield return Measure("one ray, the same nested in one device", 15,
            _ => (new Vector3(Chance.Between(-1, 1), Chance.Between(1, 3), Chance.Between(-1, 1)), Chance.Between(0.5f, 4)));
    }

    static Row Measure(string what, double microseconds, Func<int, (Vector3 Centre, float Radius)> place)
    {
        Cost cost = default;
        var (cast, met) = (0L, 0L);
        Rig.Run(() =>
        {
            var nodes = Enumerable.Range(0, Colliders).Select(place).Select(at => Collider(at.Centre, at.Radius)).ToArray();
            var camera = new Vector3(0, 26, 12);
            var rays = Enumerable.Range(0, 1000)
                .Select(i => new Ray(camera, nodes[i % Colliders].PointToWorld(new Vector3(Chance.InUnitCircle, 0)) - camera)).ToArray();
            var hits = new List<RayHit>();
            // The counter picks the next ray and also counts the calls, so the average hit count
            // holds however often Time runs this.
            cost = Time(() => met += Rays.All(rays[cast++ % rays.Length], hits), callsInARound: rays.Length, rounds: 30);
        });
        return new Row($"{what} ({(double)met / cast:0} hit)", microseconds, cost.Milliseconds * 1000, "µs", cost.Bytes);
    }

    static Node Collider(Vector3 centre, float radius)
    {
        var node = new Node { LocalPosition = centre, LocalScale = new Vector3(radius), LocalRotation = Maths.Euler(Chance.Value * 90, Chance.Value * 360, 0) };
        node.Add<MeshCollider>().Mesh = Pebble();
        return node;
    }

    static Mesh Pebble()
    {
        var positions = new List<Vector3>();
        var indices = new List<int>();
        for (int ring = 0; ring <= Rings; ring++)
        {
            for (int step = 0; step <= Rings; step++)
            {
                var direction = Maths.Euler(180f * ring / Rings, 360f * step / Rings, 0) * Vector3.Up;
                positions.Add(direction * (0.8f + 0.3f * Noise.Perlin(direction.X * 2 + direction.Y, direction.Z * 2)));
                int here = positions.Count - 1;
                // A row has Rings + 1 = 51 points, so the one below is 51 further on.
                int below = here + Rings + 1;
                // The last row and column only serve as corners of earlier cells: 50 * 50 cells of
                // two triangles give the 5,000.
                if (ring < Rings && step < Rings)
                    indices.AddRange(here, below, here + 1, here + 1, below, below + 1);
            }
        }
        var mesh = new Mesh("pebble");
        mesh.SetPositions([.. positions]);
        mesh.SetUvs(0, positions.Select(position => position.XY).ToArray().AsSpan());
        mesh.SetIndices([.. indices]);
        return mesh;
    }
}
