/*
 * Pins down the compact model format: its byte streams, its text form, what the writer refuses and
 * what the comparison reports. QE_ModelBinary.Write turns a model into a blob of separate streams,
 * which Models.Streams takes apart again, so that tests can look at single codes and residuals.
 * ThereAndBack is the common path for whole models: write, read, then compare within the same
 * quantisation. Stream 1 holds the corner codes, stream 2 the position links, 3 to 5 the x, y and
 * z residuals, and 6 the normals.
 */
using System.Text;

namespace GameTests;

public class CodingTests
{
    /// <summary>
    /// Reads a stream to its end as zigzag numbers, the signed form that residuals are kept in.
    /// </summary>
    static int[] Zigzags(byte[] stream)
    {
        var reader = new QE_ModelBinary.Reader(stream, 0, stream.Length);
        List<int> values = [];
        while (!reader.AtEnd)
            values.Add(reader.Zig());
        return [.. values];
    }

    /// <summary>
    /// Check gets the settings that Write used, because its tolerances and the vertex count it
    /// accepts depend on them. The normals are held to 0.07 degrees here as well.
    /// </summary>
    static QE_ModelData ThereAndBack(QE_ModelData model, QE_ModelQuantize? quantize = null)
    {
        var back = QE_ModelBinary.Read(QE_ModelBinary.Write(model, quantize));
        Assert.Null(ModelTxtCodec.Check(model, back, quantize ?? new(), out var diff));
        Assert.InRange(diff.normalDegrees, 0, 0.07);
        return back;
    }

    [Fact]
    public void TheSmallestModelIsThirtyKnownBytes()
    {
        byte[] known = Convert.FromHexString("51454D07" + "0B" + "0E00000000000000000000" + "014D0C00000038000001015200" + "00");
        // Writing and reading are both held against fixed bytes. A round trip alone would still
        // pass if writer and reader changed together, and files written earlier would no longer
        // open.
        Assert.Equal(known, QE_ModelBinary.Write(new QE_ModelData { name = "M", nodes = [new() { name = "R" }] }));
        Assert.Equal("R", Assert.Single(QE_ModelBinary.Read(known).nodes).name);
    }

    [Fact]
    public void OneTriangleGivesTheKnownResiduals()
    {
        var triangle = Models.Part([0, 0, 0, 1, 0, 0, 0, 1, 0], 0, 1, 2);
        triangle.normals = [0, 0, 1, 0, 0, 1, 0, 0, 1];
        byte[][] streams = Models.Streams(QE_ModelBinary.Write(Models.Of(triangle)));
        Assert.Equal([0, 0, 0], streams[1]);
        Assert.Equal([0, 0, 0], streams[2]);
        // One unit is 131072 steps. The second vertex is predicted from the first, and the third
        // halfway between the two: x is expected at 65536 and found at 0, hence -65536. For y the
        // middle is 0, so the whole 131072 remains.
        Assert.Equal([0, 131072, -65536], Zigzags(streams[3]));
        Assert.Equal([0, 0, 131072], Zigzags(streams[4]));
        Assert.Equal([0, 0, 0], Zigzags(streams[5]));
        // There are two numbers per normal. Even the first is zero, as prediction starts from the
        // middle of the 12-bit range, 2048, which is where +Z falls. A normal of length zero gets
        // that same code.
        Assert.Equal(new int[6], Zigzags(streams[6]));
        Assert.Equal((2048, 2048), QE_ModelBinary.EncodeOctahedral(0, 0, 1, 12));
        Assert.Equal((2048, 2048), QE_ModelBinary.EncodeOctahedral(0, 0, 0, 12));
    }

    [Fact]
    public void TheFourthCornerOfASquareCostsNothing()
    {
        byte[][] streams =
            Models.Streams(QE_ModelBinary.Write(Models.Of(Models.Part([0, 0, 0, 1, 0, 0, 0, 1, 0, 1, 1, 0], 0, 1, 2, 2, 1, 3))));
        // 0 means a new vertex; other small codes count back through the recent ones, so 2 and 1
        // become codes 1 and 2. The new corner is predicted across the shared edge as (1,0) +
        // (0,1) - (0,0) = (1,1), which is exact here.
        Assert.Equal([0, 0, 0, 1, 2, 0], streams[1]);
        Assert.Equal((0, 0), (Zigzags(streams[3])[3], Zigzags(streams[4])[3]));
    }

    [Fact]
    public void ACornerBeyondTheRecentOnesIsNamedByItsDistance()
    {
        var model =
            Models.Of(Models.Part([.. Enumerable.Range(0, 3 * 36).Select(i => (float)i)], [.. Enumerable.Range(0, 36), 0, 0, 35]));
        // Vertex 0 lies 36 back, too far for the recent list, so it is written as 32 plus that
        // distance. Use moves it to the front: the next 0 costs code 1, and 35 is now second.
        Assert.Equal([36 + 32, 1, 2], Models.Streams(QE_ModelBinary.Write(model))[1][36..]);
        ThereAndBack(model);
    }

    [Fact]
    public void EverythingComesBackAndSharedMeshesStayShared()
    {
        var nodes = ThereAndBack(Models.Varied()).nodes;
        // There are two grades of sharing, and both must survive: nodes 1 and 3 use one mesh
        // object, while node 4 has a mesh of its own over the same vertices array.
        Assert.Same(nodes[1].mesh, nodes[3].mesh);
        Assert.NotSame(nodes[1].mesh, nodes[4].mesh);
        Assert.Same(nodes[1].mesh!.vertices, nodes[4].mesh!.vertices);
        Assert.All(nodes.Skip(1), node => Assert.True(node.mesh is { normals: not null, uv0: not null, uv1: not null, colors: not null }));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void AMovedOrMirroredMeshIsStoredAsACopy(int mirror)
    {
        // The matrices apply from left to right: mirror first, then turn, then move.
        var moved = Matrix4x4.CreateScale(mirror, 1, 1) * Matrix4x4.CreateRotationZ(0.7f) * Matrix4x4.CreateTranslation(4, 1, 0);
        var model = Models.Of(Models.Ring(), Models.Ring(12, moved));
        byte[][] copied = Models.Streams(QE_ModelBinary.Write(model));
        byte[][] plain = Models.Streams(QE_ModelBinary.Write(model, new() { reuseCopies = false }));
        // The corner codes of a copy are not stored again, so the stream is half as long as with
        // reuseCopies off.
        Assert.Equal(plain[1].Length, 2 * copied[1].Length);
        // The last 144 x residuals belong to the second ring. They are nearly nothing because its
        // positions are predicted by moving those of the first.
        Assert.All(Zigzags(copied[3])[^144..], residual => Assert.InRange(residual, -2, 2));

        // A normal on the fold of the octahedron may land on its other side.
        Assert.True(Zigzags(copied[6])[^338..].Count(residual => Math.Abs(residual) <= 3) > 300);
        ThereAndBack(model);
    }

    [Fact]
    public void UnusedAndEqualVerticesGoOnlyWhenAllowed()
    {
        // Of the first part's five vertices, the one at 9,9,9 is unused and the last equals the
        // third. The second part is one vertex without a triangle. Six are kept by default; with
        // preserveVertexCount off, the three different used ones remain.
        var model = Models.Of(Models.Part([0, 0, 0, 9, 9, 9, 1, 0, 0, 0, 1, 0, 1, 0, 0], 0, 2, 3, 3, 4, 4), Models.Part([1, 2, 3]));
        Assert.Equal(6, ThereAndBack(model).VertexCount);
        Assert.Equal(3, ThereAndBack(model, new() { preserveVertexCount = false }).VertexCount);
    }

    [Fact]
    public void AllThreeFormsOfAFileDecode()
    {
        byte[] packed = QE_ModelBinary.ToBytes(Models.Varied());
        string text = QE_ModelBinary.ToText(Models.Varied());
        // The packed bytes, the text and Base64 of the packed bytes are told apart by content
        // alone. White space around the text must not matter.
        QE_ModelData[] models =
        [
            ModelTxtCodec.Decode(packed), ModelTxtCodec.Decode(Encoding.ASCII.GetBytes(text + "\r\n")),
            ModelTxtCodec.Decode("  " + text), ModelTxtCodec.Decode(Convert.ToBase64String(packed)),
        ];
        Assert.All(models, model => Assert.Equal(5, model.nodes.Count));
    }

    /// <summary>
    /// The digit after ~ says how many zero bytes filled up the last block of four. Five bytes need
    /// three more, so the text starts with ~3, and decoding drops them again.
    /// </summary>
    [Theory]
    [InlineData("", "~0")]
    [InlineData("864FD26FB559F75B", "~0HelloWorld")]
    [InlineData("864FD26F00", "~3Hello00000")]
    public void TheTextFormIsZ85WithAPadDigit(string hex, string text)
    {
        Assert.Equal(text, QE_ModelBase85.Encode(Convert.FromHexString(hex)));
        Assert.Equal(hex, Convert.ToHexString(QE_ModelBase85.Decode(text)));
    }

    /// <summary>
    /// A pad digit of 4 would be a whole empty block, and ~1 has no block to take a byte from. Five
    /// # signs make 85^5 - 1 = 4437053124, more than 32 bits hold.
    /// </summary>
    [Theory]
    [InlineData("0Hello", "missing the leading marker.")]
    [InlineData("~4", "wrong length.")]
    [InlineData("~1", "wrong length.")]
    [InlineData("~0#####", "block over 32 bits.")]
    [InlineData("~0Hellö", "unexpected character 'ö'.")]
    public void BadTextsAreNamed(string text, string complaint) =>
        Assert.Equal("QE_ModelBase85: " + complaint, Assert.Throws<FormatException>(() => QE_ModelBase85.Decode(text)).Message);

    [Fact]
    public void WhatTheReaderWouldRefuseIsNotWritten()
    {
        (string complaint, Action<QE_ModelData> spoil)[] cases =
        [
            ("the model has no node", model => model.nodes.Clear()),
            ("node 3 has parent 3 out of order", model => model.nodes[3].parent = 3),
            ("points at texture 1", model => model.materials[1].emissiveTexture!.texture = 1),
            ("points at material 2", model => model.nodes[4].mesh!.submeshes[0].materialIndex = 2),
            ("node 4 shares geometry with other submeshes", model => model.nodes[4].mesh!.submeshes.RemoveAt(0)),
            ("submesh is not triangles", model => model.nodes[2].mesh!.submeshes[0].indices = [0, 1]),
            ("index 36 outside 36 vertices", model => model.nodes[2].mesh!.submeshes[0].indices[0] = 36),
            ("leaves the quantisation grid", model => model.nodes[2].mesh!.uv0![0] = float.NaN),
        ];
        foreach ((string complaint, var spoil) in cases)
        {
            // Each case spoils a model of its own, so that one fault can't hide or cause the next.
            var model = Models.Varied();
            spoil(model);
            Assert.Contains(complaint, Assert.Throws<InvalidOperationException>(() => QE_ModelBinary.Write(model)).Message);
        }
    }

    [Fact]
    public void TheComparisonNamesTheFirstDifference()
    {
        (string complaint, Action<QE_ModelData> change)[] cases =
        [
            ("node count 5 != 4", model => model.nodes.RemoveAt(4)),
            ("material 1 'second': emissiveTexture lost / added", model => model.materials[1].emissiveTexture = null),
            ("texture 0 'print': bytes", model => model.textures[0].bytes![30]++),
            ("node 'n2': transform differs", model => model.nodes[3].scale[0] = 1),
            ("'n3': mesh sharing differs", model => model.nodes[4].mesh!.vertices = [.. model.nodes[1].mesh!.vertices!]),
            ("vertex colours", model => model.nodes[2].mesh!.colors![5]++),
            ("position error 0.01 over", model => model.nodes[2].mesh!.vertices![1] += 0.01f),
            ("UV error 0.001 over", model => model.nodes[2].mesh!.uv1![0] += 0.001f),
        ];
        foreach ((string complaint, var change) in cases)
        {
            var changed = Models.Varied();
            change(changed);
            // The first model is the expected one, hence "5 != 4" when the other has lost a node.
            // Sharing is compared by array, not by value: an equal copy of the vertices is already
            // a difference.
            Assert.Contains(complaint, ModelTxtCodec.Check(Models.Varied(), changed, new(), out _));
        }
    }

    [Fact]
    public void AScaledNodeGetsAFinerGrid()
    {
        var model = Models.Of(Models.Ring(6, Matrix4x4.CreateScale(0.001f)));
        model.nodes[0].position = [1e6f, 0, 0];
        (model.nodes[1].scale, model.nodes[1].rotation) = ([1, 1000, 20], [0, 0, 2, 2]);
        // The stretch is the largest scale on the way to the root, so a small error along that
        // axis grows 1000 times. The rotation has length 2.83 and must be normalised, or it would
        // swell the figure.
        Assert.Equal(1000, QE_ModelAffine.NodeToRoot(model)[1].MaxStretch, 0.01);
        ThereAndBack(model);
    }

    [Fact]
    public void BrokenUvsAreClampedWithOneWarningASet()
    {
        var ring = Models.Ring();
        (ring.uv0![0], ring.uv0[1], ring.uv1![0]) = (3e9f, -4096, float.NaN);
        List<string> warnings = [];
        ModelTxtCodec.ClampBrokenUvs(Models.Of(ring), new(), warnings);
        // The arrays are changed in place. Numbers too large stop at the bound of their own sign,
        // while NaN has no sign to go by and becomes 0.
        Assert.Equal((2048, -2048, 0), (ring.uv0[0], ring.uv0[1], ring.uv1[0]));
        Assert.Equal(
            ["part 'n0' UV0: 2 broken UV values (largest 3E+09) clamped to ±2048",
                "part 'n0' UV1: 1 broken UV values (largest NaN) clamped to ±2048"],
            warnings);
        // Without the clamping the writer would refuse the NaN as off its grid.
        ThereAndBack(Models.Of(ring));
    }
}
