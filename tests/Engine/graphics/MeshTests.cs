/*
 * Checks the shapes that come ready made and what a mesh works out from its data: bounds, version,
 * unshared copies, normals and tangents. Primitives are shared, so a test that changes a mesh does
 * so on a copy of the quad.
 */
namespace EngineTests;

public class MeshTests
{
    public static TheoryData<string, float, float, float> Shapes => new()
    {
        { "Quad", 1, 1, 0 }, { "Cube", 1, 1, 1 }, { "Sphere", 1, 1, 1 }, { "Cylinder", 1, 2, 1 },
    };

    [Theory, MemberData(nameof(Shapes))]
    public void PrimitivesHaveTheirSizeAndFaceOutwards(string name, float x, float y, float z)
    {
        // Single also demands that exactly one shape bears the name.
        var mesh = new[] { Primitives.Quad, Primitives.Cube, Primitives.Sphere, Primitives.Cylinder }.Single(shape => shape.Name == name);
        Assert.True(Vector3.Distance(new Vector3(x, y, z), mesh.Bounds.Size) < 1e-5f);
        foreach (int[] corners in mesh.Indices.ToArray().Chunk(3))
        {
            var a = mesh.Positions[corners[0]];
            var front = Vector3.Cross(mesh.Positions[corners[1]] - a, mesh.Positions[corners[2]] - a);
            Assert.True(Vector3.Dot(front, mesh.Normals[corners[0]]) > 0);
            // The other shapes lie round the origin, so a corner's position points outwards. The
            // quad lies in a plane through the origin, where that product would be zero.
            Assert.True(Vector3.Dot(front, name == "Quad" ? Vector3.Back : a) > 0);
        }
    }

    [Fact]
    public void OnlyPositionsAndIndicesChangeTheVersion()
    {
        var mesh = Primitives.Quad.Copy();
        int version = mesh.Version;
        mesh.SetUvs(3, new Vector4[4]);
        mesh.EditUvs<Vector4>(3, 1, 1)[0] = Vector4.One;
        mesh.SetColours(new Colour[4]);
        Assert.Equal(version, mesh.Version);
        Assert.Equal(Vector2.One, mesh.UvAt(3, 1));
        // The channel holds four numbers to a corner and refuses to be read as two.
        Assert.Throws<InvalidOperationException>(() => mesh.Uvs<Vector2>(3).Length);

        mesh.EditPositions(3, 1)[0] = new Vector3(5, 0, 0);
        // Arguments are evaluated left to right: the old version is passed before the new one is
        // stored.
        Assert.NotEqual(version, version = mesh.Version);
        Assert.Equal(5, mesh.Bounds.Max.X);
        mesh.SetIndices([0, 1, 2]);
        Assert.NotEqual(version, mesh.Version);
        Assert.Equal(0.5f, Primitives.Quad.Bounds.Max.X);
    }

    [Fact]
    public void AnUnsharedCopyKeepsStreamsAndSubmeshes()
    {
        var mesh = Primitives.Quad.Copy();
        mesh.SetIndices([0, 2, 3]);
        mesh.AddSubmesh([0, 3, 1]);
        var copy = mesh.Unshared();

        Assert.Equal((6, 2, 1), (copy.VertexCount, copy.SubmeshCount, copy.SubmeshOfTriangle(1)));
        // Each triangle gets three corners of its own, so the second has 3, 4 and 5, and corner 5
        // comes from the old corner 1.
        Assert.Equal([3, 4, 5], copy.IndicesOf(1).ToArray());
        Assert.Equal((mesh.Positions[1], mesh.UvAt(0, 1)), (copy.Positions[5], copy.UvAt(0, 5)));
    }

    [Fact]
    public void ComputedNormalsAndTangentsFollowWindingAndUvsEvenOnATinyMesh()
    {
        var mesh = Primitives.Quad.Copy();
        // With edges of 0.001 the cross products are near 0.000001, which a careless check for
        // zero would throw away.
        mesh.SetPositions([.. mesh.Positions.ToArray().Select(position => position * 0.001f)]);
        mesh.ComputeNormals();
        mesh.ComputeTangents();

        Assert.True(Vector3.Distance(Vector3.Back, mesh.Normals[0]) < 1e-5f);
        Assert.True(Vector4.Distance(new Vector4(1, 0, 0, -1), mesh.Tangents[0]) < 1e-5f);
    }
}
