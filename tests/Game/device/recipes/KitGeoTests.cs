/*
 * Measures the shapes that KitGeo builds: signed volume, reach along the axes, and how triangles,
 * normals and pictures agree. Volume adds up signed tetrahedra, so a gap in the surface or a
 * triangle wound the wrong way shifts its result. Triangles yields the facing, mean normal and
 * picture area that several tests compare. Plate and Round are shared inputs; the remaining tests
 * pin welding, bevel steps, transforms and the spacing of tubes.
 */
namespace GameTests;

public class KitGeoTests
{
    static readonly KitOutline Plate = KitOutline.RR(4, 2, 0.3f);
    /// <summary>
    /// Twelve points 30 degrees apart on a circle of radius 3. The start isn't repeated: a closed
    /// tube joins the ends itself.
    /// </summary>
    static readonly List<Vector3> Round =
        [.. Enumerable.Range(0, 12).Select(i => 3 * new Vector3(float.CosPi(i / 6f), float.SinPi(i / 6f), 0))];

    /// <summary>Closed solids with their true volumes and half their sizes.</summary>
    public static readonly TheoryData<string, KitGeo, float, Vector3> Solids = new()
    {
        { "box", KitGeo.Box(1, 2, 3, 2, 3, 4), 6, new(0.5f, 1, 1.5f) },
        { "rounded box", KitGeo.RoundedBox(2, 1, 1, 3, 0.2f), 1.88f, new(1, 0.5f, 0.5f) },
        { "ball from a box", KitGeo.RoundedBox(2, 2, 2, 6, 9), 4.19f, Vector3.One },
        { "cylinder", KitGeo.Cylinder(1, 1, 2, 64), 6.28f, Vector3.One },
        { "cone", KitGeo.Cylinder(0, 1, 3, 64), 3.14f, new(1, 1.5f, 1) },
        { "sphere", KitGeo.Sphere(1, 48, 32), 4.19f, Vector3.One },
        { "ring", KitGeo.Torus(2, 0.5f, 32, 96), 9.87f, new(2.5f, 2.5f, 0.5f) },
        { "plate", Centred(KitGeo.ExtrudeY(Plate, null, 1, 10, 0.1f)), 7.83f, new(2, 0.5f, 1) },
        { "plate with a hole", Centred(KitGeo.ExtrudeY(Plate, [KitOutline.Circle(1, 0, 0.5f)], 1, 24)), 7.14f, new(2, 0.5f, 1) },
        { "bar", KitGeo.Tube([new(-1, 0, 0), new(1, 0, 0)], 4, 0.5f, 64, false), 1.57f, new(1, 0.5f, 0.5f) },
        { "half a ring", KitGeo.Torus(2, 0.5f, 32, 48, MathF.PI).Apply(KitGeo.Move(0, -1.25f, 0)), 4.93f, new(2.5f, 1.25f, 0.5f) },
        { "closed tube", KitGeo.Tube(Round, 96, 0.5f, 24, true), 14.8f, new(3.5f, 3.5f, 0.5f) },
    };

    [Theory, MemberData(nameof(Solids))]
    public void ASolidIsClosedAndFacesOutwards(string name, KitGeo solid, float volume, Vector3 halfSize)
    {
        // Facets cut a little off round shapes, hence the 2 %. A missing part shows far more:
        // without its two end caps the bar would come to 1.05, not 1.57.
        Assert.Equal(volume, Volume(solid.pos, solid.tri), 0.02f * volume);
        Assert.All(solid.pos, p => Assert.True(Vector3.Min(Vector3.Abs(p), halfSize + new Vector3(1e-4f)) == Vector3.Abs(p), name));
        Assert.True((halfSize - solid.pos.Aggregate(Vector3.Max)).Length() < 0.01f, name);
        Assert.All(solid.nrm, normal => Assert.Equal(1, normal.Length(), 1e-4f));
        // The mean of three unit normals is at most 1 long, so more than 0.7 means that it leans
        // less than 46 degrees from the face.
        Assert.All(Triangles(solid), t => Assert.True(Vector3.Dot(t.Face, t.Normal) > 0.7f, name));
    }

    [Fact]
    public void AMirroredSolidStillFacesOutwards()
    {
        KitGeo Cone() => KitGeo.Cylinder(0, 1, 3, 64);
        // The scale of -2 doubles the cone's volume from 3.14 to 6.28 and also turns it inside
        // out. Unless its triangles are turned round again, it counts as -6.28 below.
        var mirrored = KitGeo.M(1, 2, 3, 0.3f, 0.2f, 0.1f, -2, 1, 1);
        KitGeo moved = Cone().Apply(mirrored), added = KitGeo.Box(1, 1, 1).Append(Cone(), mirrored);
        Assert.Equal(6.28f, Volume(moved.pos, moved.tri), 0.1f);
        Assert.Equal(7.28f, Volume(added.pos, added.tri), 0.1f);
        Assert.All(Triangles(added), t => Assert.True(Vector3.Dot(t.Face, t.Normal) > 0.7f));

        var mesh = KitGeo.ToMesh([KitGeo.Box(1, 1, 1), moved], "two");
        Assert.Equal((2, 12), (mesh.SubmeshCount, mesh.SubmeshAt(0).Count / 3));
        // The points are mirrored on their way into the mesh, so the volume stays positive only if
        // the triangles' order is turned too.
        Assert.Equal(7.28f, Volume(mesh.Positions, mesh.Indices), 0.1f);
        // A box has 24 points, four for each of its six faces, so index 24 is the cone's first.
        Assert.Equal(Maths.Mirror(moved.pos[0]), mesh.Positions[24]);
        Assert.Equal(Maths.Mirror(moved.nrm[0]), mesh.Normals[24]);
    }

    [Fact]
    public void NormalsStayUprightWhenASolidIsStretched()
    {
        var g = new KitGeo();
        g.V(default, new Vector3(1, 1, 0).Normalised, default);
        // Stretching x by 2 must halve the normal's x: (1, 1) becomes (0.5, 1). Scaled like a
        // point it would be (2, 1), and the product 0.8.
        Assert.Equal(1, Vector3.Dot(new Vector3(0.5f, 1, 0).Normalised, g.Apply(KitGeo.M(0, 0, 0, sx: 2)).nrm[0]), 1e-5f);
        // The y turn comes first and takes +X to -Z, then the x turn takes that to +Y. The other
        // order would end at -Z.
        Assert.True((Vector3.UnitY - Vector3.Transform(Vector3.UnitX, KitGeo.Euler(MathF.PI / 2, MathF.PI / 2, 0))).Length() < 1e-6f);
    }

    [Theory]
    [InlineData(30, false, 4)]
    [InlineData(50, false, 6)]
    [InlineData(30, true, 6)]
    public void SoftEdgesAreWeldedAndSharpOnesStay(float angle, bool firstIsFlat, int vertices)
    {
        var (sin, cos) = MathF.SinCos(angle * Maths.DegToRad);
        Vector3 near = Vector3.UnitZ, nothing = new(5, 5, 5);
        // Two triangles share the edge from the origin to near; the first faces +Y, the second is
        // tilted from it by angle. The third has no area and must vanish. Below the limit of 40
        // degrees the shared corners merge, and 6 points become 4.
        List<Vector3> soup = [default, near, Vector3.UnitX, near, default, new(-cos, -sin, 0), nothing, nothing, nothing];
        var g = KitGeo.FromSoup(soup, null, [firstIsFlat, false, false], 40);
        Assert.Equal((vertices, 2), (g.pos.Count, g.Tris));
        bool soft = vertices == 4;
        // A shared normal lies halfway, 15 degrees from +Y, where the cosine is 0.966. Entries 0
        // and 4 are both the origin, once in each triangle.
        Assert.Equal(soft, Vector3.Dot(g.nrm[g.tri[0]], Vector3.UnitY) < 0.99f);
        Assert.Equal(soft, g.nrm[g.tri[0]] == g.nrm[g.tri[4]]);
    }

    /// <summary>The rim of a thin plate has faces of a millionth of a unit.</summary>
    [Fact]
    public void EvenTheSmallestFaceHasANormal()
    {
        var thin = KitGeo.ExtrudeY(KitOutline.RR(1, 1, 0.01f), null, 0.01f, 12, 0.003f);
        Assert.All(thin.nrm, normal => Assert.Equal(1, normal.Length(), 1e-3f));
    }

    /// <summary>Pictures on these read the right way round, seen from outside.</summary>
    [Fact]
    public void PicturesAreNotMirrored()
    {
        KitGeo[] printed =
        [
            KitGeo.Box(1, 2, 3), KitGeo.PlaneXY(2, 1), KitGeo.FacePlane(2, 1, -1), KitGeo.FacePlane(2, 1, 1), KitGeo.RoundPlane(2, 1, 0.3f),
            KitGeo.Cylinder(1, 1, 2, 12), KitGeo.Sphere(1, 12, 8), KitGeo.Torus(2, 0.5f, 12, 24, 4), KitGeo.RoundedBox(3, 2, 1, 3, 0.2f),
            KitGeo.ExtrudeY(Plate, [KitOutline.Circle(1, 0, 0.5f)], 1, 24), KitGeo.Tube(Round, 96, 0.5f, 24, false),
        ];
        // A positive area means that the picture's corners run the same way round as the
        // triangle's.
        Assert.All(printed, (g, i) => Assert.All(Triangles(g), t => Assert.True(t.UvArea > 0, $"{i}")));
        Assert.Equal((-Vector3.UnitY, Vector3.UnitY), (Rounded(printed[2].nrm[0]), Rounded(printed[3].nrm[0])));
        Assert.Equal([Vector2.Zero, Vector2.One], [printed[4].uv.Aggregate(Vector2.Min), printed[4].uv.Aggregate(Vector2.Max)]);
    }

    [Theory]
    [InlineData(40, 3)]
    [InlineData(41, 1)]
    [InlineData(121, 0)]
    public void AGrilleMakesAPlatePlainer(int holes, int bevelSteps)
    {
        List<KitOutline> row = [.. Enumerable.Range(0, holes).Select(i => KitOutline.Circle(i - holes / 2f, 0, 0.2f))];
        var g = KitGeo.ExtrudeY(KitOutline.RR(200, 2, 0.1f), row, 1, 10, 0.1f);
        int levels = g.pos.Select(p => MathF.Round(p.Y, 4)).Distinct().Count();
        // A plain plate has two levels, and each bevel step adds one at the top and one at the
        // bottom: three steps give 8.
        Assert.Equal(2 * bevelSteps + 2, levels);
        Assert.Equal((0, 1), (MathF.Round(g.pos.Min(p => p.Y), 4) + 0f, MathF.Round(g.pos.Max(p => p.Y), 4)));
    }

    public static readonly TheoryData<Vector2, Vector2, Vector2> Bevels = new()
    {
        { new(0, 1), new(1, 1), new(1, 1) }, // the corner of a clockwise square
        { new(-1, 0), new(1, 0), new(0, 1) }, // on a straight edge
        { new(-1, 0), new(-2, 0), new(MathF.Sqrt(2), 0) }, // the end of a spike
    };

    [Theory, MemberData(nameof(Bevels))]
    public void ACornerMovesWithItsEdges(Vector2 before, Vector2 after, Vector2 move)
    {
        // The row that starts at (0, 1) is tested at the corner (1, 1), with (1, 0) as its next
        // point; the others turn at the origin. That corner moves one unit off both edges. At a
        // spike no such point exists, and the move is held at the root of 2.
        var corner = before == new Vector2(0, 1) ? Vector2.One : Vector2.Zero;
        after = corner == Vector2.One ? new(1, 0) : after;
        Assert.True((move - KitGeo.BevelVec(corner, before, after)).Length() < 1e-6f);
    }

    [Fact]
    public void ATubeKeepsItsPaceAndItsFrame()
    {
        // The points are 1 and 3 apart, yet four steps over a length of 4 must put rings at 0, 1,
        // 2, 3 and 4. A ring has 4 + 1 points, as its first is repeated at the seam.
        var straight = KitGeo.Tube([default, Vector3.UnitX, 4 * Vector3.UnitX], 4, 0.5f, 4, false);
        Assert.Equal([0, 1, 2, 3, 4], straight.pos.Chunk(5).Take(5).Select(ring => MathF.Round(ring[0].X, 1)));
        Assert.All(straight.nrm.Chunk(5).Take(5), ring => Assert.Equal(Vector3.UnitZ, Rounded(ring[0])));

        var ring = KitGeo.Tube(Round, 40, 0.5f, 8, true);
        // A closed tube ends on a copy of its first ring, 8 + 1 points, because u is 0 on the one
        // and 1 on the other.
        Assert.Equal(ring.pos[..9], ring.pos[^9..]);
        Assert.Equal((0, 1), (ring.uv[0].X, ring.uv[^1].X));

        // Repeated points give steps of length 0, which must not bring NaN into points or normals.
        var nowhere = KitGeo.Tube([default, default, Vector3.UnitX, Vector3.UnitX], 12, 0.1f, 6, false, "chordal");
        Assert.All(nowhere.pos.Concat(nowhere.nrm), v => Assert.True(float.IsFinite(v.LengthSquared())));
    }

    /// <summary>
    /// The plate stands on y = 0, so half a unit down centres it only while it is 1 thick.
    /// </summary>
    static KitGeo Centred(KitGeo standing) => standing.Apply(KitGeo.Move(0, -0.5f, 0));

    static Vector3 Rounded(Vector3 v) => new(MathF.Round(v.X) + 0f, MathF.Round(v.Y) + 0f, MathF.Round(v.Z) + 0f);

    static float Volume(IReadOnlyList<Vector3> positions, IReadOnlyList<int> indices) => Volume([.. positions], [.. indices]);

    /// <summary>
    /// Sums the signed tetrahedra between the origin and each triangle. For a closed surface the
    /// place of the origin doesn't matter; triangles that run counterclockwise seen from outside
    /// count as positive.
    /// </summary>
    static float Volume(ReadOnlySpan<Vector3> positions, ReadOnlySpan<int> indices)
    {
        float sum = 0;
        for (int i = 0; i < indices.Length; i += 3)
            sum += Vector3.Dot(positions[indices[i]], Vector3.Cross(positions[indices[i + 1]], positions[indices[i + 2]]));
        return sum / 6;
    }

    /// <summary>For each triangle with an area: the way it faces, the mean of its normals, and how its picture lies on it.</summary>
    static IEnumerable<(Vector3 Face, Vector3 Normal, float UvArea)> Triangles(KitGeo g)
    {
        for (int i = 0; i < g.tri.Count; i += 3)
        {
            var (a, b, c) = (g.tri[i], g.tri[i + 1], g.tri[i + 2]);
            var face = Vector3.Cross(g.pos[b] - g.pos[a], g.pos[c] - g.pos[a]);
            // A triangle that has shrunk to nothing, as at a cone's tip, has no direction to
            // normalise.
            if (face.Length() < 1e-7f)
                continue;
            Vector2 ab = g.uv[b] - g.uv[a], ac = g.uv[c] - g.uv[a];
            yield return (Vector3.Normalize(face), (g.nrm[a] + g.nrm[b] + g.nrm[c]) / 3, ab.X * ac.Y - ac.X * ab.Y);
        }
    }
}
