/*
 * Reads a device's damage file into checked part, mesh and surface records. Meta finds the file
 * and parses its JSON; for the packed form it also hands out a Packed reader that stands just
 * behind the header. ReadParts walks the JSON and takes each mesh's arrays from the JSON itself or
 * from that reader, whose single position ties the reads to the order of the file. Failed checks
 * throw through Require, and Guarded turns any exception into a warning and an empty result, while
 * Meta called directly lets it through.
 */
using System.Buffers.Binary;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Look;

// The damage file, as text or packed; docs/device-look.md has the format. It may come from a download, so nothing in it is believed.
public static partial class Damage
{
    /// <summary>
    /// The packed form starts with four letters and a four-byte header length, which makes the 8.
    /// The size limit is 33,554,432 bytes.
    /// </summary>
    const int HeaderStart = 8, MostMeshes = 1000, MostBytes = 32 << 20;
    const float Farthest = 1e6f;

    /// <summary>
    /// The file's JSON, null without a file; <paramref name="packed"/> reads the arrays that follow it in the packed form.
    /// </summary>
    /// <exception cref="InvalidDataException">Or a <see cref="JsonException"/>: the file is damaged.</exception>
    public static JObject? Meta(string key, out Packed? packed)
    {
        packed = null;
        if ((LevelPacks.ModelPath(key, ".damage") ?? Resources.FileOf("Damage/" + key)) is not { } path)
            return null;
        // Checked before the read, so that an oversized file is never loaded into memory.
        Require(new FileInfo(path).Length <= MostBytes, "it is too large");
        byte[] bytes = File.ReadAllBytes(path);
        // Anything without the mark is taken as text. Decoding keeps a byte order mark, which the
        // JSON parser would reject, so it is trimmed.
        if (bytes.Length < HeaderStart || !bytes.AsSpan().StartsWith("VDM1"u8))
            return JObject.Parse(Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF'));

        int length = BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(4));
        // Subtracting on the right keeps a huge length from overflowing the sum. In a file of 100
        // bytes the header may have up to 92; with 60, the arrays start at byte 68.
        Require(length >= 0 && length <= bytes.Length - HeaderStart, "its header runs past its end");
        packed = new Packed(bytes, HeaderStart + length);
        return JObject.Parse(Encoding.UTF8.GetString(bytes, HeaderStart, length));
    }

    /// <summary>Each listed part's kind of damage, by its id.</summary>
    public static Dictionary<string, string?> KindsOf(string key) => Guarded(key, () =>
    {
        Dictionary<string, string?> kinds = [];
        foreach (var part in Meta(key, out _)?["parts"] as JArray ?? [])
        {
            // A part without an id is passed over; when an id comes twice, the last kind stays.
            if ((string?)part["id"] is { } id)
                kinds[id] = (string?)part["kind"];
        }
        return kinds;
    }) ?? [];

    public static float[]? F(JToken? token) => IsAbsent(token) ? null : [.. ((JArray)token).Select(Number)];

    public static int[] I(JArray array) => [.. array.Select(index => (int)index)];

    /// <summary>All is read before anything is built, so a damaged file leaves no half of its marks. Null without a file.</summary>
    static List<PartEntry>? ReadParts(string key, Func<string, bool> isBroken) => Guarded<List<PartEntry>>(key, () =>
    {
        if (Meta(key, out var packed) is not { } file)
            return null;
        List<PartEntry> parts = [];
        int meshes = 0;
        foreach (var part in (JArray?)file["parts"] ?? [])
        {
            string id = (string?)part["id"] ?? "";
            bool keep = isBroken(id);
            // Packed arrays follow one another without offsets, so an unwanted part must still be
            // read through, or the next part would start at the wrong byte. In text it can simply
            // be skipped.
            if (!keep && packed == null)
                continue;
            var entries = part["meshes"] as JArray;
            Require(entries != null, "a part has no meshes");
            // The extra one counts the part itself, so parts with empty mesh lists reach the limit
            // too. A part with 4 meshes adds 5.
            Require((meshes += entries.Count + 1) <= MostMeshes, "it has too many meshes");
            List<MeshEntry> read = [.. entries.Select(entry => ReadArrays(entry, packed, keep))];
            if (keep)
                parts.Add(new PartEntry(id, (string?)part["kind"] ?? "", (bool?)part["cut"] == true, [.. read.Zip(entries, ReadLook)]));
        }
        return parts;
    });

    static MeshEntry ReadArrays(JToken entry, Packed? packed, bool keep)
    {
        string letters = packed == null ? "" : (string?)entry["a"] ?? "";
        // Arguments are evaluated from left to right, so their order here is the order in which
        // the packed arrays are read. With the letters "pi", positions are read and then indices,
        // and the other two stay null without using a byte.
        MeshEntry mesh = packed == null
            ? new(F(entry["pos"]), F(entry["nrm"]), F(entry["uv"]), entry["idx"] is JArray indices ? I(indices) : null)
            : new(packed.Floats(letters.Contains('p'), 3, keep), packed.Floats(letters.Contains('n'), 3, keep),
                packed.Floats(letters.Contains('u'), 2, keep), packed.Ints(letters.Contains('i'), keep));
        // Only a mesh with three whole vertices or more goes on to the checks: 8 numbers make 2
        // and return here, as does a skipped mesh, whose arrays are null.
        if (mesh.Positions?.Length / 3 is not (>= 3 and var count))
            return mesh;
        // Comparing null gives false, so an absent array passes; turning the test round to >=
        // would reject it. For 4 vertices, normals need 12 numbers and uvs 8.
        Require(!(mesh.Normals?.Length < 3 * count || mesh.Uvs?.Length < 2 * count), "a mesh's arrays differ in length");
        // As uint a negative index becomes huge, so one comparison covers both ends.
        Require(mesh.Indices?.Any(index => (uint)index >= count) != true, "a triangle names a vertex that isn't there");
        return mesh;
    }

    static MeshEntry ReadLook(MeshEntry mesh, JToken entry)
    {
        mesh = mesh with
        {
            Position = Numbers("p", 3) is { } p ? new Vector3(p) : Vector3.Zero,
            Rotation = Numbers("r", 4) is { } r ? new Vector4(r).AsQuaternion() : Quaternion.Identity,
            Scale = Numbers("s", 3) is { } s ? new Vector3(s) : Vector3.One,
        };
        // A decal wins over a solid. It must state its roughness, so the 0 given for that below is
        // never used.
        if (entry["decal"] is JObject decal)
        {
            Require(!IsAbsent(decal["rough"]), "a decal has no roughness");
            var look = new Decal((string?)decal["kind"], Or(decal, "rough", 0), Or(decal, "bump", 0), (bool?)decal["ember"] == true,
                Or(decal, "emissive", 1));
            return mesh with { Decal = look };
        }
        var solid = entry["solid"];
        return IsAbsent(solid) ? mesh
            : mesh with { Solid = new Solid((string?)solid["color"], Or(solid, "rough", 0.5f), Or(solid, "metal", 0)) };

        float[]? Numbers(string member, int least)
        {
            float[]? numbers = F(entry[member]);
            Require(!(numbers?.Length < least), "a mesh's pose lacks numbers");
            return numbers;
        }

        static float Or(JToken owner, string member, float usual) => owner[member] is var value && IsAbsent(value) ? usual : Number(value);
    }

    static float Number(JToken token)
    {
        float number = (float)token;
        // NaN fails this comparison as well. Packed floats don't come through here, but an int
        // over 10000 stays below 214,749.
        Require(MathF.Abs(number) <= Farthest, "it holds a wild number");
        return number;
    }

    /// <summary>
    /// A missing member and an explicit JSON null count as the same.
    /// </summary>
    static bool IsAbsent([System.Diagnostics.CodeAnalysis.NotNullWhen(false)] JToken? token) => token?.Type is null or JTokenType.Null;

    static void Require([System.Diagnostics.CodeAnalysis.DoesNotReturnIf(false)] bool sound, string otherwise)
    {
        if (!sound)
            throw new InvalidDataException(otherwise);
    }

    /// <summary>A damaged file lists nothing.</summary>
    static T? Guarded<T>(string key, Func<T?> read) where T : class, new()
    {
        try
        {
            // The callback must finish its reading before it returns; a lazy sequence would throw
            // outside this try.
            return read();
        }
        catch (Exception fault)
        {
            // The JSON library's complaints quote the file.
            Warn($"[damage] the damage file of {key} is left out: {(fault is InvalidDataException ? fault.Message : "it can't be read")}");
            // Empty rather than null, so that ReadParts tells a damaged file from an absent one.
            return new T();
        }
    }

    /// <summary>The arrays of the packed form: differences from the last value of each component, seven bits to a byte.</summary>
    public sealed class Packed(byte[] b, int o)
    {
        public uint Varint()
        {
            uint value = 0;
            for (int shift = 0; ; shift += 7)
            {
                // Shifts of 0 to 28 allow five bytes at most. The low seven bits come first: AC 02
                // gives 44 + 2 * 128 = 300.
                Require(shift < 32 && o < b.Length, "an array is cut short");
                value |= (uint)(b[o] & 0x7F) << shift;
                if (b[o++] < 0x80)
                    return value;
            }
        }

        public int Zigzag()
        {
            // The lowest bit holds the sign, so small negative differences stay short: 0, 1, 2, 3
            // become 0, -1, 1, -2.
            uint value = Varint();
            return (int)(value >> 1) ^ -(int)(value & 1);
        }

        /// <summary>
        /// Values are stored in ten-thousandths, so 12345 becomes 1.2345. They are summed as ints,
        /// so rounding errors don't build up.
        /// </summary>
        public float[]? Floats(bool present, int stride, bool keep) =>
            Sums(present, stride, keep) is { } sums ? Array.ConvertAll(sums, sum => (float)(sum / 10000.0)) : null;

        public int[]? Ints(bool present, bool keep) => Sums(present, 1, keep);

        int[]? Sums(bool present, int stride, bool keep)
        {
            if (!present)
                return null;
            uint count = Varint();
            // Each value takes at least one byte, so a larger count can't be true. Checking first
            // keeps the allocation within the file's size.
            Require(count <= b.Length - o, "an array is cut short");
            int[]? values = keep ? new int[count] : null;
            Span<int> sums = stackalloc int[stride];
            for (int i = 0; i < count; i++)
            {
                // Must run for skipped arrays too, since it moves the position on. With stride 3,
                // differences 10, 20, 30, 1, 0, -2 give 10, 20, 30, 11, 20, 28. Overflow wraps; an
                // index that this spoils is left to the check in ReadArrays.
                sums[i % stride] = unchecked(sums[i % stride] + Zigzag());
                values?[i] = sums[i % stride];
            }
            return values;
        }
    }

    /// <summary>One mesh of a mark, right-handed as in the file. Without a decal it is a solid piece.</summary>
    public sealed record MeshEntry(float[]? Positions, float[]? Normals, float[]? Uvs, int[]? Indices)
    {
        public Vector3 Position { get; init; }
        public Quaternion Rotation { get; init; } = Quaternion.Identity;
        public Vector3 Scale { get; init; } = Vector3.One;
        public Decal? Decal { get; init; }
        public Solid? Solid { get; init; }
    }

    /// <param name="Kind">Null for the kind of its part.</param>
    public sealed record Decal(string? Kind, float Rough, float Bump, bool Ember, float Emissive)
    {
        public static Decal Of(string kind) =>
            new(kind, DamageTex.Surface(kind).Rough, DamageTex.Surface(kind).Bump, Tex(kind + DamageTex.EmberSuffix) != null, 1);
    }

    public sealed record Solid(string? Colour, float Rough, float Metal);

    /// <param name="Cut">It gets the usual mark too.</param>
    sealed record PartEntry(string Id, string Kind, bool Cut, List<MeshEntry> Meshes);
}
