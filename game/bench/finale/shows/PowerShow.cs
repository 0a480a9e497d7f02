/*
 * Builds hidden extra geometry for a device from a JSON file. Build walks the file's parts, their
 * groups and the groups' meshes; Place sets each group's transform, and Mesh turns number lists
 * into a renderer under it. The helpers throw on bad data, and Build alone catches that, so a file
 * yields all of its usable groups or none. Positions and turns are converted from the file's
 * right-handed space on the way.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>Pieces that a device shows only once it runs, read from content/PowerShow/KEY.json. The file is right-handed.</summary>
public static class PowerShow
{
    public const string Name = "powerShow";

    /// <summary>The groups under their parts, hidden. A bad file gives none. Meshes and materials go with the finale.</summary>
    public static List<Node> Build(string key, Dictionary<string, Node> parts, Finale finale)
    {
        var groups = new List<Node>();
        try
        {
            foreach (var entry in Beat.In(UiKit.Json($"PowerShow/{key}")?["parts"]))
            {
                // An entry whose part the device lacks, or whose node is gone, is skipped without
                // failing the file.
                if (parts.GetValueOrDefault(entry.Text("id") ?? "") is not { Alive: true } part)
                    continue;
                foreach (var group in Beat.In(entry.Json["groups"]))
                {
                    // The group joins the list before it is placed or filled, so that the catch
                    // below can also destroy one that was left half built.
                    groups.Add(new Node(Name, part) { Layer = part.Layer, Active = false });
                    // A missing "m" becomes an empty array, which Place rejects.
                    Place(groups[^1], Numbers(group, "m") ?? []);
                    foreach (var (k, mesh) in Beat.In(group.Json["meshes"]).Index())
                        Mesh(groups[^1], mesh, key, k, finale);
                }
            }
        }
        catch (Exception fault)
            when (fault is JsonException or FormatException or ArgumentException or InvalidCastException or OverflowException)
        {
            // One bad entry takes back the groups already built as well. Exceptions of other kinds
            // pass through to the caller.
            Log.Warn($"[poweron] PowerShow/{key} unreadable: {fault.Message}");
            groups.ForEach(group => group.DestroyNow());
            groups.Clear();
        }
        return groups;
    }

    static float[]? Numbers(Beat entry, string key) => (entry.Json[key] as JArray)?.Select(number => (float)number).ToArray();

    /// <summary>
    /// Leftover numbers that don't fill a point are dropped: seven numbers give two points.
    /// </summary>
    static Vector3[]? Points(Beat entry, string key) =>
        Numbers(entry, key)?.Chunk(3).Where(point => point.Length == 3).Select(DeviceData.ToEngine).ToArray();

    static void Place(Node group, float[] m)
    {
        if (m.Length < 16)
            throw new FormatException("a group's \"m\" needs 16 numbers");
        // The 16 floats are read in memory order as one matrix whose translation is in its last
        // row, so m[12] to m[14] hold the place.
        Matrix4x4.Decompose(System.Runtime.InteropServices.MemoryMarshal.Cast<float, Matrix4x4>(m)[0],
            out var scale, out var turn, out var at);
        (group.LocalPosition, group.LocalRotation, group.LocalScale) = (Maths.Mirror(at), Maths.Mirror(turn), scale);
    }

    static void Mesh(Node parent, Beat entry, string key, int k, Finale finale)
    {
        var points = Points(entry, "pos") ?? throw new FormatException("a mesh has no \"pos\"");
        // Without "idx", each three successive points form a triangle.
        var corners = Numbers(entry, "idx")?.Select(index => (int)index) ?? Enumerable.Range(0, points.Length);
        // Swapping the last two corners keeps the faces outward after the change of handedness: 0,
        // 1, 2 becomes 0, 2, 1.
        int[] triangles = [.. corners.Chunk(3).Where(face => face.Length == 3).SelectMany(face => (int[])[face[0], face[2], face[1]])];
        var normals = Points(entry, "nrm");
        var uvs = Numbers(entry, "uv")?.Chunk(2).Select(uv => new Vector2(uv)).ToArray();
        // The cast to uint turns a negative index into a huge one, so one comparison catches both
        // ends. Absent normals or uvs pass, and longer lists are cut to the number of points
        // below.
        if (triangles.Any(index => (uint)index >= points.Length) || normals?.Length < points.Length || uvs?.Length < points.Length)
            throw new FormatException("a mesh's lists don't match its vertices");

        var mesh = finale.Made(new Mesh($"{Name} {k}"));
        mesh.SetPositions(points);
        mesh.SetIndices(triangles);
        if (uvs != null)
            mesh.SetUvs(0, uvs.AsSpan(0, points.Length));
        if (normals != null)
            mesh.SetNormals(normals.AsSpan(0, points.Length));
        else
            mesh.ComputeNormals();

        bool seeThrough = entry.Flag("transparent");
        var material = finale.PlainMat(
            mesh.Name, entry.Col("color").WithAlpha(entry.F("opacity", 1)), entry.F("rough", 1), entry.F("metal", 0), seeThrough);
        material.Set(LookIds.Cull, 0);
        if (entry.Has("map") && Resources.Load<Texture>($"PowerShow/{key}_{entry.Whole("map", 0)}") is { } map)
            material.Set(LookIds.BaseMap, map);
        if (seeThrough)
            (material.DepthOffset, material.Queue) = ((-1, -1), 3001);
        new Node(mesh.Name, parent) { Layer = parent.Layer }
            .Add(new MeshRenderer(mesh, material) { Shadows = ShadowCasting.Off, ReceivesShadows = false });
    }
}
