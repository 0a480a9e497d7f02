/*
 * Feeds broken, cut and oversized models to the reader and the builder and checks that they are
 * turned down by a named error at little cost in memory. Most blobs are put together by hand from
 * Head, Mesh and Models.Blob, which packs the streams in order, the structure first. Refusal runs
 * the reading, measures what it allocated and returns the message for the test to compare. The
 * later tests go on to the scene: random damage, trees beyond its limits and pictures too large to
 * decode.
 */
using System.Buffers.Binary;

namespace GameTests;

public class HostileFileTests
{
    const long Megabyte = 1 << 20;

    // No name, 12 normal bits, a UV step, no textures, one blank material.
    static readonly byte[] Head = [0, 12, 0, 0, 0, 0x38, 0, 1, .. new byte[53]];
    /// <summary>
    /// Many is a count as a varint, seven bits to a byte with the lowest first: 8 × 2^21 =
    /// 16777216.
    /// </summary>
    static readonly byte[] One = BitConverter.GetBytes(1f), Many = [0x80, 0x80, 0x80, 0x08];

    /// <summary>The structure of a model whose root has this plain mesh.</summary>
    static byte[] Mesh(byte channels, params byte[] counts) => [.. Head, 1, 0, 0, 8, channels, .. One, 0, .. counts];

    /// <summary>
    /// Each blob is sound up to the fault it is named for, because the reader stops at the first
    /// one. Some rest on a single number: 0x08 as the fifth varint byte sets bit 31, which makes an
    /// int negative, and a parent is stored plus one, so 2 for node 1 would be node 1 itself.
    /// </summary>
    public static TheoryData<string, byte[]> Blobs => new()
    {
        { "wrong magic.", [1, 2, 3, 4] },
        { "cannot read version 6 (this reader is version 7): encode the model again.", [.. "QEM"u8, 6] },
        { "wrong stream count.", [.. "QEM"u8, 7, 10] },
        { "varint too long.", [.. "QEM"u8, 7, 0x80, 0x80, 0x80, 0x80, 0x80] },
        { "negative varint.", [.. "QEM"u8, 7, 0x80, 0x80, 0x80, 0x80, 0x08] },
        { "stream past the end of the blob.", Models.Blob([1, 2])[..^1] },
        { "extra bytes at the end of the blob.", [.. Models.Blob([.. Head, 0]), 0] },
        { "a stream has bytes left.", Models.Blob([.. Head, 0, 0]) },
        { "wrong normalBits 17.", Models.Blob([0, 17]) },
        { "count 16777216 over 4096.", Models.Blob(Many) },
        { "bytes past the end.", Models.Blob([.. Head[..6], 1, .. new byte[9], .. Many]) },
        { "node 1 has a wrong parent.", Models.Blob([.. Head, 2, 0, 0, 0, 0, 2, 0]) },
        { "node 1 shares a mesh that is not there.", Models.Blob([.. Head, 2, 0, 0, 0, 0, 1, 136, 1]) },
        { "mesh copy points nowhere.", Models.Blob([.. Head, 1, 0, 0, 8, 0, .. One, 1, 1]) },
        { "unknown channel flags.", Models.Blob(Mesh(16)) },
        { "more positions than vertices.", Models.Blob(Mesh(0, 1, 2)) },
        { "material outside the table.", Models.Blob(Mesh(0, 1, 1, 0, 1, 1, 3)) },
        { "index outside the vertices.", Models.Blob(Mesh(0, 1, 1, 0, 1, 0, 3), [0, 2, 1]) },
        { "used vertex count mismatch.", Models.Blob(Mesh(0, 2, 1, 0, 1, 0, 3), [0, 1, 1]) },
        { "vertex points at a position outside the table.", Models.Blob(Mesh(0, 1, 1, 1, 0), [], [1]) },
        { "vertex colour outside 0..255.", Models.Blob(Mesh(8, 1, 1, 1, 0, 0), [], [0], [0], [0], [0], [], [], [], [1, 0, 0, 0]) },
        { "a coordinate is not a finite number.",
            Models.Blob([.. Head, 1, 0, 0, 8, 0, 255, 255, 255, 127, 0, 1, 1, 1, 0], [], [0], [0], [0], [0]) },

        // Counts within the format's limits, with nothing behind them.
        { "read past the end.", Models.Blob(Mesh(15, [.. Many, .. Many, .. Many, 0])) },
        { "read past the end.", Models.Blob(Mesh(0, 3, 3, 0, 1, 0, 0x80, 0x80, 0x80, 0x18)) },
        { "read past the end.", Models.Blob(Mesh(0, 3, 3, 0, 0x80, 0x80, 0x40)) },
    };

    /// <summary>
    /// The allocation counter takes in everything made on this thread, freed or not, so a large
    /// buffer can't go unnoticed. Inputs have to be built before the call or they count too. Throws
    /// wants exactly FormatException, not a type derived from it.
    /// </summary>
    static string Refusal(Action read, long mostBytes = Megabyte)
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        string message = Assert.Throws<FormatException>(read).Message;
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, mostBytes);
        return message;
    }

    [Theory]
    [MemberData(nameof(Blobs))]
    public void ABadBlobIsRefusedByNameAndCheaply(string complaint, byte[] blob) =>
        Assert.Equal("QE_ModelBinary: " + complaint, Refusal(() => QE_ModelBinary.Read(blob)));

    [Fact]
    public void AFileCutAnywhereIsRefused()
    {
        byte[] file = QE_ModelBinary.ToBytes(Models.Varied());
        // Every length from 0 to one byte short is tried, so the cut falls in the packing as well
        // as in each part of the content.
        for (int length = 0; length < file.Length; length++)
            Assert.StartsWith("QE_ModelBinary: ", Refusal(() => ModelTxtCodec.Decode(file[..length])));
    }

    [Fact]
    public void AGzipBombIsNotUnpacked()
    {
        byte[] bomb = QE_ModelBinary.Gzip(new byte[64 * Megabyte]);
        // The limit of 16 MB is a quarter of what the file unpacks to, so unpacking must stop on
        // the way.
        Assert.Contains("cannot decompress (it unpacks to more than", Refusal(() => ModelTxtCodec.Decode(bomb), 16 * Megabyte));
    }

    [Fact]
    public void CopiesCannotMultiplyTriangles()
    {
        // One vertex with 15,000 corners, and a copy of it that would cost sixty bytes.
        byte[] structure =
            [.. Head, 2, .. Mesh(0, 1, 1, 0, 1, 0, 0x98, 0x75)[(Head.Length + 1)..], 0, 1, 8, 0, .. One, 1, 1, 0, .. new byte[48]];
        // The varint 0x98 0x75 is 24 + 117 × 128 = 15000 corners. The first corner brings the
        // vertex and the other 14,999 repeat it with code 1. Mesh's own head and node count are
        // sliced off above, because here the count is 2.
        byte[] blob = Models.Blob(structure, [0, .. Enumerable.Repeat((byte)1, 14999)], [0], [0, 0], [0, 0], [0, 0]);
        Assert.Contains("far more corners than positions", Refusal(() => QE_ModelBinary.Read(blob)));

        // The same heap is fine when each part brings its own corners: 2 × 15000 / 3 = 10000
        // triangles. Heap is a function so that the two parts don't share arrays.
        QE_ModelPart Heap() => Models.Part([1, 2, 3], new int[15000]);
        Assert.Equal(10000, QE_ModelBinary.Read(QE_ModelBinary.Write(Models.Of(Heap(), Heap()))).TriangleCount);
    }

    [Fact]
    public void CopiesCannotMultiplyVertices()
    {
        // 6,400 vertices on 100 positions, and 1,400 copies of 360 bytes each: two kilobytes once packed, 100 MB as floats.
        const int Copies = 1400;
        byte[] copy = [0, 1, 8, 0, .. One, 1, 1, .. new byte[48]];
        byte[] structure =
        [
            .. Head, 0xF9, 0x0A, .. Mesh(0, 0x80, 0x32, 100, 0x80, 0x32, 0)[(Head.Length + 1)..],
            .. Enumerable.Repeat(copy, Copies).SelectMany(bytes => bytes),
        ];
        // Each axis has a zero residual for each position of the first mesh and of every copy, so
        // the streams are complete and the refusal can't come from missing data.
        byte[] axis = new byte[100 * (Copies + 1)];
        byte[] file = QE_ModelBinary.Gzip(Models.Blob(structure, [], [.. new byte[100], .. Enumerable.Repeat((byte)1, 6300)], axis, axis, axis));
        Assert.Contains("far more corners than positions", Refusal(() => ModelTxtCodec.Decode(file), 4 * Megabyte));
    }

    [Fact]
    public void AMutatedBlobIsRefusedOrBuildsAndLeavesNothingBehind() => Rig.Run(() =>
    {
        byte[] sound = QE_ModelBinary.Write(Models.Varied());
        var random = new Random(1);
        int built = 0, refused = 0;
        for (int round = 0; round < 4000; round++)
        {
            byte[] blob = [.. sound];

            // Half the damage goes to the tables at the front, which hold the counts.
            for (int i = random.Next(3); i >= 0; i--)
                blob[random.Next(round % 2 == 0 ? 450 : blob.Length)] = (byte)random.Next(256);
            long before = GC.GetAllocatedBytesForCurrentThread();
            try
            {
                // The root and the assets are released separately, and both at once, so that the
                // scene can be checked for leftovers at the end. If Build throws, the test has
                // nothing in hand to release, so Build has to clear up its own half-made tree.
                QE_ModelBuild.Build(QE_ModelBinary.Read(blob), null, out var resources).DestroyNow();
                resources.Destroy();
                built++;
            }
            catch (Exception fault) when (fault.Message.StartsWith("QE_Model"))
            {
                refused++;
            }
            // The first ten rounds are left out of the memory limit, as first use of the code
            // allocates more.
            Assert.True(round < 10 || GC.GetAllocatedBytesForCurrentThread() - before < Megabyte, $"round {round} took too much memory");
        }
        // Both outcomes must be common; otherwise the damage would be too light or too heavy to
        // test anything.
        Assert.True(built > 500 && refused > 500, $"{built} built, {refused} refused");
        Assert.Empty(Scene.Roots);
    });

    [Theory]
    [InlineData(5000, true, "deep")]
    [InlineData(30000, false, "too large")]
    public void ATreeThatTheSceneCouldNotWalkIsNotBuilt(int count, bool chain, string complaint) => Rig.Run(() =>
    {
        var model = new QE_ModelData
        {
            nodes = [.. Enumerable.Range(0, count)
            .Select(i => new QE_ModelNode { parent = chain || i == 0 ? i - 1 : 0 })]
        };
        Assert.Contains(complaint, Assert.Throws<InvalidOperationException>(() => QE_ModelBuild.Build(model)).Message);
    });

    [Fact]
    public void PicturesThatAreTooLargeTogetherAreMadeSmaller() => Rig.Run(() =>
    {
        byte[] png = Models.Png(3500, 3500);
        var model = new QE_ModelData { nodes = [new() { parent = -1 }] };
        model.textures.AddRange(Enumerable.Range(0, 3).Select(_ => new QE_ModelTexture { format = QE_ModelImageFormat.Png, bytes = png }));
        var shown = QE_ModelBuild.BuildTextures(model, readable: true);
        // Three pictures of 3500 × 3500 make 36.75 million pixels, over the common limit. All
        // three shrink a little, rather than one shrinking a lot or being left out.
        Assert.All(shown, texture => Assert.InRange(texture.Width, 3000, 3499));
        Assert.True(shown.Sum(texture => (long)texture.Width * texture.Height) <= QE_ModelBuild.MaxPixels);
    });

    [Fact]
    public void APictureThatClaimsTooManyPixelsIsNotDecoded() => Rig.Run(() =>
    {
        byte[] png = Models.Png(2, 2);
        // A PNG states its width at byte 16 and its height at byte 20, highest byte first. 16000 ×
        // 16000 claims 256 million pixels for a file of a few bytes.
        BinaryPrimitives.WriteInt32BigEndian(png.AsSpan(16), 16000);
        BinaryPrimitives.WriteInt32BigEndian(png.AsSpan(20), 16000);
        // The header's checksum covers bytes 12 to 28 and must fit the new size, or the picture
        // would be refused for that instead. Gzip uses the same CRC-32 and keeps it, lowest byte
        // first, eight bytes from its end.
        BinaryPrimitives.WriteUInt32BigEndian(png.AsSpan(29), BitConverter.ToUInt32(QE_ModelBinary.Gzip(png[12..29]).AsSpan(^8)));
        long before = GC.GetAllocatedBytesForCurrentThread();
        // A texture 4 wide comes back instead of an exception, so one bad picture doesn't stop the
        // model; the log names the texture.
        Assert.Equal(4, QE_ModelBuild.BuildTexture(new() { name = "vast", format = QE_ModelImageFormat.Png, bytes = png }, false).Width);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, Megabyte);
        Rig.ExpectLog($"[ModelTxt] texture 'vast': image could not be read (Png, {png.Length} bytes)");
    });
}
