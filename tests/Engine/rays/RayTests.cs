/*
 * Checks ray casts against mesh colliders, chiefly by comparing them with a slow search. Shards
 * builds random triangles, and TryEveryTriangle works out in world space what a cast has to find
 * among them. The other tests send a ray straight down from y = 10 onto cubes of edge 1, which
 * keeps distances easy to work out. Rays.All replaces what its list held, so one list serves
 * successive calls.
 */
namespace EngineTests;

public class RayTests
{
    static readonly Ray down = new(new Vector3(0, 10, 0), Vector3.Down);
    readonly List<RayHit> hits = [];

    static MeshCollider Place(Mesh mesh, float height = 0) =>
        new Node { LocalPosition = new Vector3(0, height, 0) }.Add(new MeshCollider { Mesh = mesh });

    static Vector3 Anywhere(float reach) => new(Chance.Between(-reach, reach), Chance.Between(-reach, reach), Chance.Between(-reach, reach));

    static Mesh Shards(int count)
    {
        var mesh = new Mesh();
        // This query is lazy and random, so a second pass over it would give other shards. It is
        // run once, into the mesh, and the UVs are made from the positions read back from there.
        var positions = Enumerable.Range(0, count).Select(_ => Anywhere(1)).SelectMany(at => new[] { at, at + Anywhere(0.4f), at + Anywhere(0.4f) });
        mesh.SetPositions([.. positions]);
        // A UV equal to the local x and y lets a test check it against the hit point alone.
        mesh.SetUvs(0, mesh.Positions.ToArray().Select(position => position.XY).ToArray().AsSpan());
        // Triangles share no vertices, so triangle t has the corners 3t to 3t + 2, which
        // TryEveryTriangle relies on.
        mesh.SetIndices([.. Enumerable.Range(0, 3 * count)]);
        return mesh;
    }

    static IEnumerable<(float Distance, int Triangle, Vector3 Normal)> TryEveryTriangle(MeshCollider collider, Ray ray)
    {
        var world = collider.Mesh!.Positions.ToArray().Select(collider.Node.PointToWorld).ToArray();
        for (int triangle = 0; triangle < world.Length / 3; triangle++)
        {
            var corners = world[(3 * triangle)..(3 * triangle + 3)];
            var normal = Vector3.Normalize(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]));
            // A point of the plane is inside if, for all three edges, the cross product of the
            // edge and the offset from its corner points along the normal. Zero, a point on an
            // edge, counts as inside.
            if (ray.HitsPlane(corners[0], normal, out float distance) && Enumerable.Range(0, 3).All(
                    i => Vector3.Dot(Vector3.Cross(corners[(i + 1) % 3] - corners[i], ray.At(distance) - corners[i]), normal) >= 0))
                yield return (distance, triangle, normal);
        }
    }

    [Fact]
    public void TreesFindWhatTryingEveryTriangleFinds() => Rig.Run(() =>
    {
        // An uneven scale above turned children shears the triangles, so their normals cannot
        // simply be rotated into the world.
        var parent = new Node { LocalScale = new Vector3(1, 2, 0.7f), LocalRotation = Maths.Euler(10, 20, 30) };
        var colliders = Enumerable.Range(0, 9).Select(_ =>
            new Node("", parent) { LocalPosition = Anywhere(2), LocalRotation = Maths.Euler(Anywhere(180)) }
                .Add(new MeshCollider { Mesh = Shards(150) })).ToArray();

        int crossed = 0;
        for (int i = 0; i < 150; i++)
        {
            var origin = Anywhere(5);
            var ray = new Ray(origin, Anywhere(1) - origin);
            var expected = colliders.SelectMany(c => TryEveryTriangle(c, ray).Select(hit => (c, hit))).OrderBy(x => x.hit.Distance).ToArray();

            crossed += Rays.All(ray, hits, options: RayOptions.EveryFace);
            Assert.Equal(expected.Select(x => (x.c, x.hit.Triangle)), hits.Select(hit => (hit.Collider, hit.Triangle)));
            foreach (var (hit, wanted) in hits.Zip(expected))
            {
                Near.Equal(ray.At(wanted.hit.Distance), hit.Point);
                Near.Equal(wanted.hit.Normal, hit.Normal);
                Near.Equal(hit.Node.PointToLocal(hit.Point).XY, hit.Uv);
            }

            Rays.All(ray, hits);
            // Without EveryFace a collider gives its nearest hit only. DistinctBy keeps the first
            // of each collider, and the list is sorted by distance.
            Assert.Equal(expected.DistinctBy(x => x.c).Select(x => x.hit.Triangle), hits.Select(hit => hit.Triangle));
            Assert.Equal(hits.Count > 0, Rays.Nearest(ray, out var nearest));
            Assert.Equal(hits.FirstOrDefault(), nearest);
        }
        // Keeps the test from passing because the rays met next to nothing.
        Assert.True(crossed > 200);
    });

    [Fact]
    public void ARayThroughTheSeamOfTwoTrianglesCrossesOnceAndBackFacesCount() => Rig.Run(() =>
    {
        Place(Primitives.Cube);

        // The ray runs through the diagonal that two triangles of a face share. Top and bottom at
        // 0.5 and -0.5 give 9.5 and 10.5, one hit each, and the normal points out of the cube even
        // where the ray leaves it.
        Rays.All(down, hits, options: RayOptions.EveryFace);
        Assert.Equal([(9.5f, 1f), (10.5f, -1f)], hits.Select(hit => (hit.Distance, hit.Normal.Y)));
        Assert.True(Rays.Nearest(new Ray(Vector3.Zero, Vector3.Right), out var fromInside));
        Near.Equal(Vector3.Right, fromInside.Normal);
        Assert.False(Rays.Nearest(down, out _, length: 9));
        Assert.False(Rays.Nearest(new Ray(Vector3.Zero, Vector3.Zero), out _));
    });

    [Theory]
    [InlineData("parent moved")]
    [InlineData("parent inactive")]
    [InlineData("disabled")]
    [InlineData("destroyed")]
    [InlineData("scaled to nothing")]
    [InlineData("mesh rewritten")]
    [InlineData("mesh destroyed")]
    [InlineData("trigger")]
    public void TheNextRayKnowsOfAChangeAndASnapshotDoesNot(string change) => Rig.Run(() =>
    {
        // The upper cube gets a mesh of its own, so that rewriting or destroying it leaves the
        // lower one whole.
        var (upper, lower) = (Place(Primitives.Cube.Copy(), 3), Place(Primitives.Cube));
        var parent = new Node();
        upper.Node.SetParent(parent);
        Assert.Equal(2, Rays.All(down, hits));
        var snapshot = Rays.Snapshot();

        switch (change)
        {
            case "parent moved": parent.LocalPosition = Vector3.Right; break;
            case "parent inactive": parent.Active = false; break;
            case "disabled": upper.Enabled = false; break;
            case "destroyed": parent.DestroyNow(); break;
            case "scaled to nothing": parent.LocalScale = Vector3.Zero; break;
            case "mesh rewritten": upper.Mesh!.EditPositions(0, upper.Mesh.VertexCount).Fill(Vector3.One); break;
            case "mesh destroyed": upper.Mesh!.Destroy(); break;
            case "trigger": upper.IsTrigger = true; break;
        }

        Rays.All(down, hits, options: RayOptions.NoTriggers);
        Assert.Same(lower, Assert.Single(hits).Collider);
        // The snapshot was taken before the change, so it finds both cubes, even the one that is
        // now a trigger. Each parallel call passes its own list.
        Parallel.For(0, 200, _ => Assert.Equal(2, snapshot.All(down, [], options: RayOptions.NoTriggers)));
    });

    [Fact]
    public void OneColliderCanBeAskedAlone() => Rig.Run(() =>
    {
        Place(Primitives.Cube, 3);
        var lower = Place(Primitives.Cube);
        lower.Node.LocalScale = new Vector3(4, 2, 2);

        // The upper cube would be met at 6.5 but is not asked. A y scale of 2 puts the lower top
        // at 1, hence 10 - 1 = 9.
        Assert.True(lower.Cast(down, out var hit));
        Assert.Equal(9, hit.Distance, 3);
        Near.Equal(new Vector3(0.3f, 1, 0.1f), lower.ClosestPoint(new Vector3(0.3f, 5, 0.1f)));
        Near.Equal(new Vector3(2, 1, 0.2f), lower.ClosestPoint(new Vector3(9, 5, 0.2f)));
    });

    [Fact]
    public void AskingAMovingSceneAllocatesNothing() => Rig.Run(() =>
    {
        var colliders = Enumerable.Range(0, 20).Select(i => Place(Primitives.Cube, -i)).ToArray();
        // This first cast may allocate, for instance to grow the list. The one after the move has
        // to manage without.
        Rays.All(down, hits, options: RayOptions.EveryFace);

        long before = GC.GetAllocatedBytesForCurrentThread();
        colliders[3].Node.LocalPosition += Vector3.Up * 0.1f;
        Rays.All(down, hits, options: RayOptions.EveryFace);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    });
}
