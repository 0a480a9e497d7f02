/*
 * Tests reading and writing .glb files with GlbFile: a sound file must come back unchanged, and a
 * damaged one must be refused with a FormatException. All start from Sound, written once from
 * Varied. With swaps the JSON inside it and mends the lengths, so that a refusal comes from the
 * changed content; the random test overwrites bytes in a copy.
 */
using System.Buffers.Binary;
using System.Text;
using Newtonsoft.Json.Linq;

namespace GameTests;

public class GlbFileTests
{
    const long Megabyte = 1 << 20;

    /// <summary>
    /// Shared by the tests of this class, so it must not be written to; they work on copies.
    /// </summary>
    static readonly byte[] Sound = GlbFile.Write(Varied());

    /// <summary>
    /// Takes the common test model and evens out what would be lost on the way, so that any
    /// difference after a round trip is a real one.
    /// </summary>
    static QE_ModelData Varied()
    {
        var model = Models.Varied();

        // What a .glb file doesn't hold, or holds only where it is used.
        model.nodes.ForEach(node => node.active = true);
        model.nodes.ForEach(node => node.mesh?.tangents = false);
        model.textures[0].filter = (byte)TextureFilter.Trilinear;
        model.textures[0].aniso = 4;
        model.materials.ForEach(material => material.alphaCutoff = 0.5f);
        model.materials[1].textureTransform = true;
        model.materials[1].emissive = [0.5f, 2, 0];
        return model;
    }

    /// <summary>The same file with another text in it.</summary>
    static byte[] With(Action<JObject> change)
    {
        // The length of the JSON chunk stands at byte 12 and its text starts at 20, after the four
        // bytes of chunk type.
        int length = BinaryPrimitives.ReadInt32LittleEndian(Sound.AsSpan(12));
        var json = JObject.Parse(Encoding.UTF8.GetString(Sound, 20, length));
        change(json);
        byte[] text = Encoding.UTF8.GetBytes(json.ToString(Newtonsoft.Json.Formatting.None));
        // Chunks end on a multiple of four: a text of 10 bytes gets two spaces, one of 12 gets
        // none, thanks to the second remainder.
        text = [.. text, .. Encoding.UTF8.GetBytes(new string(' ', (4 - text.Length % 4) % 4))];
        byte[] file = [.. Sound[..12], .. BitConverter.GetBytes(text.Length), .. Sound[16..20], .. text, .. Sound[(20 + length)..]];
        // The total at byte 8 has to follow the new text length.
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(8), file.Length);
        return file;
    }

    [Fact]
    public void AModelComesBackAsItWas()
    {
        var back = GlbFile.Read(Sound, "M");
        var diff = QE_ModelDiff.Measure(Varied(), back);
        Assert.Null(diff.topologyIssue);
        Assert.True(diff.sameColors);
        Assert.Equal(0, diff.vertexCountChanged);
        Assert.InRange(diff.positionError + diff.uvError + diff.normalDegrees, 0, 1e-3);
    }

    /// <summary>
    /// Each entry makes one change to the JSON: nodes that are their own descendants, counts and
    /// ranges beyond the data, paths to other files. An empty complaint matches any message, so for
    /// those rows the exception type is what is tested.
    /// </summary>
    public static TheoryData<string, Action<JObject>> Attacks => new()
    {
        { "too many nodes", json => json["nodes"]![0]!["children"] = new JArray(0) },
        { "too many nodes", json => json["nodes"]![1]!["children"] = new JArray(0, 0, 0) },
        { "too large", json => json["accessors"]![0]!["count"] = int.MaxValue },
        { "lack data", json => ((JObject)json["accessors"]![0]!).Remove("bufferView") },
        { "lack data", json => json["accessors"]![1]!["count"] = 1000 },
        { "", json => json["buffers"]![0]!["uri"] = "../secret.bin" },
        { "", json => json["images"]![0] = new JObject { ["uri"] = "file:///etc/passwd" } },
        { "", json => json["bufferViews"]![0]!["byteOffset"] = -4 },
        { "", json => json["bufferViews"]![0]!["byteLength"] = int.MaxValue },
        { "", json => json["nodes"]![0]!["mesh"] = 99 },
        { "without measure", json => json["nodes"]![0]!["translation"] = new JArray(1e30, 0, 0) },
        { "skinned", json => json["skins"] = new JArray(new JObject { ["joints"] = new JArray(0) }) },
    };

    [Theory]
    [MemberData(nameof(Attacks))]
    public void AHostileFileIsRefusedCheaply(string complaint, Action<JObject> attack)
    {
        // The file is made before the count starts, so that only the reading is measured. The
        // count is of bytes allocated on this thread, including those already freed.
        byte[] file = With(attack);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Contains(complaint, Assert.Throws<FormatException>(() => GlbFile.Read(file, "M")).Message);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 16 * Megabyte);
    }

    [Fact]
    public void DamageNeverDoesMoreThanRefuseAFile()
    {
        // The fixed seed gives the same damage on each run. One to five bytes are overwritten, and
        // every tenth file is also cut short.
        var random = new Random(1);
        int read = 0;
        for (int i = 0; i < 3000; i++)
        {
            byte[] file = [.. Sound];
            for (int hits = random.Next(1, 6); hits > 0; hits--)
                file[random.Next(file.Length)] = (byte)random.Next(256);
            if (i % 10 == 0)
                file = file[..random.Next(file.Length)];
            try
            {
                Assert.NotEmpty(GlbFile.Read(file, "M").nodes);
                read++;
            }
            catch (FormatException)
            {
                // Just what it should say.
            }
        }
        // Another exception than FormatException ends the test. The range asks for at least one
        // file read and one refused, or the loop would have shown nothing.
        Assert.InRange(read, 1, 2999);
    }
}
