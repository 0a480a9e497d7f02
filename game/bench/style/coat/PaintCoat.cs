using System.Diagnostics;
using System.Globalization;

namespace Velmora.Bench;

/// <summary>
/// The layer of paint on a part in the style step: a picture of six tiles, one for each side of a box round the device, which the device
/// shader projects onto the painted meshes, of six more for what lies behind each side's front, and six for what lies behind that, as a whale's
/// far fin does behind its body. Its points and directions are in coat space: the root's own, with x negated.
/// </summary>
public sealed partial class PaintCoat
{
    /// <summary>Each part has a group, but the last is for all further parts, and for what lies in none.</summary>
    public const int MAX_GROUPS = 64;

    const string FloodKeyword = "_FLOOD";

    /// <summary>The renderers that carry sample points.</summary>
    public readonly List<MeshRenderer> meshes;

    /// <summary>Null for a coat over all of the device that has one colour.</summary>
    public readonly Node? part;
    public readonly string face;

    /// <summary>The edge of a tile, in texels.</summary>
    public readonly int T;

    /// <summary>The finish floods every side, also of a coat without a part.</summary>
    public bool whole;

    /// <summary>The only side that is sampled and painted; -1 for all.</summary>
    public int sideOnly = -1;

    readonly Node root;
    readonly HashSet<MeshRenderer> mine;
    readonly Dictionary<Node, int> partIx = [];
    readonly Dictionary<MeshRenderer, int> gid = [];
    readonly List<Node> also = [];
    readonly Wishes wishes;
    readonly List<Material> targets = [], ownCopies = [];
    readonly List<(MeshRenderer renderer, Material?[] materials)> ownOrig = [];
    readonly List<(MeshRenderer renderer, Mesh own, Mesh copy)> meshCopies = [];
    readonly Canvas2D ctx;
    readonly Texture tex;
    readonly Vector4 sameCol;
    int[] colors;

    /// <summary>What a job's plan asks of a coat.</summary>
    /// <param name="SameHint">The colour that counts as the part's own.</param>
    /// <param name="AlsoParts">Further parts that join the coat.</param>
    /// <param name="SkipBalls">Spheres in the root's own space, w the radius, in which nothing takes paint.</param>
    public readonly record struct Wishes(Colour? SameHint, List<Node>? AlsoParts, Vector4[]? SkipBalls);

    static PaintCoat() => App.Stopped += () => (Legacy, HeadAcrossWorld, HeadHalfWorld, ProfText, UploadMs) = (false, null, 0, "", 0);

    /// <param name="reference">The material whose colour the paint replaces.</param>
    /// <param name="parts">All of the device's, in their order.</param>
    /// <param name="only">The part to paint; null for all that has the reference's colour.</param>
    /// <param name="widen">Large neighbours take the paint too.</param>
    /// <param name="sameOnly">Only what looks like the reference takes it.</param>
    public PaintCoat(
        Node root, Material reference, int[] colors, IReadOnlyList<Node> parts, string face, int res, Node? only, bool widen, bool sameOnly,
        Wishes wishes = default)
    {
        var watch = Stopwatch.StartNew();
        (this.root, this.colors, this.face, this.wishes) = (root, colors, face, wishes);
        root.GetOrAdd<CoatFollow>().coats.Add(this);
        foreach (var (i, node) in parts.Index())
            partIx[node] = GroupAt(i);

        part = Legacy ? null : only;
        meshes = part == null ? ColourGroup(root, reference) : SampledOfParts(part, ref reference);
        double grouped = watch.Elapsed.TotalMilliseconds;

        List<MeshRenderer> paint = [.. meshes];
        if (part != null && widen)
            Widen(paint, reference, sameOnly);
        if (part != null && sameOnly)
            KeepToOwnLook(paint, reference);
        mine = [.. paint];
        CopySharedMaterials(paint, parts);
        if (sameOnly && only != null)
            sameCol = wishes.SameHint is { } hint ? new Vector4(hint.Linear.Rgb, SameColourReach) : PictureColour(only, mine);
        foreach (var renderer in paint)
            gid[renderer] = OwnerOf(renderer.Node);

        T = Math.Max(64, res);
        ctx = new Canvas2D(3 * T, Tiles / 3 * T) { fillStyle = ink, strokeStyle = ink };
        // The shader divides by the alpha before it turns the colour into light; the other way round, every edge would be dark.
        tex = new Texture(ctx.W, ctx.H, TextureFormat.Rgba8) { Name = "paint", Wrap = TextureWrap.Clamp, Filter = TextureFilter.Bilinear };
        SetBox();
        FloodMaterials(paint, reference);
        WriteGroups(paint);
        uInv = ToRoot;
        double setUp = watch.Elapsed.TotalMilliseconds;

        Push();
        Resample();
        double sampled = watch.Elapsed.TotalMilliseconds;
        Warm();
        ProfText = string.Create(CultureInfo.InvariantCulture,
            $"group {grouped:0.0}, set up {setUp - grouped:0.0}, sampling {sampled - setUp:0.0} ({samples.Length} samples), "
            + $"warm {watch.Elapsed.TotalMilliseconds - sampled:0.0} ms");
    }

    /// <summary>The older way: paint and stickers go on a side of the device, not on a part.</summary>
    public static bool Legacy { get; set; }

    /// <summary>Where the time of the last construction went.</summary>
    public static string ProfText { get; private set; } = "";

    public static bool FrontOnly => !Switches.Has("-paintthrough");
    public static bool Paint3D => !Switches.Has("-paint2d");
    public static bool FlatBrush => !Switches.Has("-roundpaint");

    /// <summary>Sealed: it takes no more paint.</summary>
    public bool done { get; private set; }
    public bool anyPaint { get; private set; }

    /// <summary>Makes a coat for a box beside another and lets it go, so that the first real one doesn't wait for the compiler.</summary>
    public static void Rehearse()
    {
        var (root, mesh) = (new Node("coat rehearsal"), Primitives.Cube.Copy());
        Material[] materials = [new(DeviceLook.Shader), new(DeviceLook.Shader)];
        materials[1].Set(LookIds.BaseColor, Colour.Black);
        List<Node> boxes = [];
        foreach (var material in materials)
        {
            var box = new Node("box", root) { LocalPosition = 2 * boxes.Count * Vector3.UnitX };
            box.Add(new MeshRenderer(mesh, material));
            box.Add(new MeshCollider { Mesh = mesh });
            boxes.Add(box);
        }
        var coat = new PaintCoat(
            root, MainColour(root, materials[0], Quaternion.Identity) ?? materials[0], [0], boxes, SIDES[0], 64, boxes[0], widen: true, sameOnly: false);
        coat.Refresh();
        for (int tile = 0; tile < Tiles; tile += SIDES.Length)
            coat.BuildDepth();
        coat.FillRest();
        coat.FillTiles();
        coat.Dispose();
        root.DestroyNow();
        mesh.Destroy();
        foreach (var material in materials)
            material.Destroy();
    }

    public bool Mine(MeshRenderer? r) => r != null && (part == null || mine.Contains(r));

    static int GroupAt(int partIndex) => Math.Min(partIndex + 1, MAX_GROUPS - 1);

    /// <summary>The group of the part that the node lies in; the last group when it lies in none.</summary>
    int OwnerOf(Node node)
    {
        for (var above = node; above != null && above != root; above = above.Parent)
        {
            if (partIx.TryGetValue(above, out int group))
                return group;
        }
        return MAX_GROUPS - 1;
    }

    void CopySharedMaterials(List<MeshRenderer> paint, IReadOnlyList<Node> parts)
    {
        var unpainted = parts.SelectMany(node => node.AllUnder<MeshRenderer>(inactiveToo: true)).Except(mine);
        var shared = unpainted.SelectMany(renderer => renderer.Materials).OfType<Material>().ToHashSet();
        Dictionary<Material, Material> copies = [];
        foreach (var renderer in paint.Where(renderer => renderer.Materials.OfType<Material>().Any(shared.Contains)))
        {
            ownOrig.Add((renderer, [.. renderer.Materials]));
            renderer.Materials = [.. renderer.Materials.Select(slot => slot != null && shared.Contains(slot) ? CopyOf(slot) : slot)];
        }
        ownCopies.AddRange(copies.Values);

        Material CopyOf(Material source) =>
            copies.GetValueOrDefault(source) ?? (copies[source] = new Material(source) { Name = source.Name + " (paint)" });
    }

    void FloodMaterials(List<MeshRenderer> paint, Material reference)
    {
        // What was lighter or darker than the rest stays so under the paint, by no more than this. With a larger one, it would look like another.
        const float MostTone = 0.15f;
        float lightness = Hsl(Lin(reference)).l;
        targets.AddRange(paint.SelectMany(renderer => renderer.Materials).OfType<Material>().Where(IsDevice).Distinct());
        foreach (var material in targets)
        {
            material.SetKeyword(FloodKeyword, true);
            material.Set(FloodIds.Map, tex);
            material.Set(FloodIds.Tone, Math.Clamp((Hsl(Lin(material)).l - lightness) * 1.5f, -MostTone, MostTone));
            material.Set(FloodIds.Fx, Vector4.Zero);
        }
    }

    /// <summary>Tells each vertex that it takes paint, and whether the player has to brush it there.</summary>
    void WriteGroups(List<MeshRenderer> paint)
    {
        // A layer of dirt shows the very mesh that it lies on, reads no groups, and must find that mesh again when it is let go.
        var shared = root.AllUnder<MeshRenderer>(inactiveToo: true).Where(other => !mine.Contains(other) && IsDevice(other.Material))
            .Select(other => other.Mesh).ToHashSet();
        foreach (var renderer in paint)
        {
            if (renderer.Mesh is not { } mesh)
                continue;
            if (shared.Contains(mesh))
                mesh = GiveOwnMesh(renderer, mesh);
            var groups = new Vector2[mesh.VertexCount];
            Array.Fill(groups, new Vector2(gid[renderer], meshes.Contains(renderer) ? 1 : 0));
            if (wishes.SkipBalls is [_, ..] balls)
                Spare(groups, mesh.Positions, renderer.Node.LocalToWorld * root.WorldToLocal, balls);
            mesh.SetUvs(3, groups);
        }
    }

    Mesh GiveOwnMesh(MeshRenderer renderer, Mesh shared)
    {
        var copy = shared.Copy();
        copy.Name = shared.Name + " (paint)";
        DeviceLook.Remesh(shared, copy);
        meshCopies.Add((renderer, shared, copy));
        return renderer.Mesh = copy;
    }

    static void Spare(Span<Vector2> groups, ReadOnlySpan<Vector3> positions, Matrix4x4 toRoot, Vector4[] balls)
    {
        for (int i = 0; i < groups.Length; i++)
        {
            var at = Vector3.Transform(positions[i], toRoot);
            foreach (var ball in balls)
            {
                if (Vector3.DistanceSquared(at, ball.AsVector3()) < ball.W * ball.W)
                    groups[i] = Vector2.Zero;
            }
        }
    }
}
