namespace Velmora.Device;

/// <summary>Puts a device together from its recipe: nodes of the base device's model, mesh pieces and kit pieces.</summary>
public static partial class RecipeBuilder
{
    /// <summary>Ends the name of a node that carries its part's scale, so that the part itself has none.</summary>
    const string ScaledEnding = "#s";

    const float SamePlace = 1e-5f, SameScale = 1e-4f, SameSizeSquared = 1e-10f;

    static Node? holder;
    static BuiltDevice? last;

    static RecipeBuilder() => App.Stopped += () =>
    {
        Release(last);
        EditedFrom.Clear();
    };

    /// <summary>The switched-off node under which all templates lie.</summary>
    public static Node Holder => holder is { Alive: true } ? holder : holder = new Node("[Studio recipe templates]") { Active = false };

    /// <summary>Like <see cref="Build"/>, and releases what the last load built.</summary>
    public static BuiltDevice BuildForLoad(Recipe r, LoadedDevice? baseDev)
    {
        Release(last);
        return Build(r, baseDev);
    }

    /// <summary>Nothing is left of a build that fails.</summary>
    public static BuiltDevice Build(Recipe r, LoadedDevice? baseDev)
    {
        var b = new BuiltDevice { recipe = r };
        try
        {
            var source = StartFrom(b, baseDev);
            BuildParts(b, baseDev?.data, source);
        }
        catch
        {
            Release(b);
            throw;
        }
        return last = b;
    }

    /// <summary>Destroys what the build made. Calling it again does nothing.</summary>
    public static void Release(BuiltDevice? b)
    {
        if (b == null)
            return;
        Kill(b.template);
        b.made.ForEach(Kill);
        b.made.Clear();
        if (last == b)
            last = null;
    }

    public static void Kill(Node? node) => node?.DestroyNow();

    public static void Kill(Asset? asset) => asset?.Destroy();

    /// <summary>At a recipe's position, rotation and scale.</summary>
    public static void Place(Node t, float[]? at, float[]? rot, Vector3 scale) =>
        (t.LocalPosition, t.LocalRotation, t.LocalScale) = (DeviceData.ToEngine(at), Euler(rot), scale);

    /// <summary>The new node takes the node's place and name. What handles the part never meets its scale.</summary>
    public static Node WrapScaled(Node node, Vector3 scale)
    {
        var wrapper = new Node(node.Name, node.Parent)
        {
            SiblingIndex = node.SiblingIndex,
            LocalPosition = node.LocalPosition,
            LocalRotation = node.LocalRotation,
        };
        node.Name += ScaledEnding;
        node.SetParent(wrapper);
        (node.LocalPosition, node.LocalRotation, node.LocalScale) = (Vector3.Zero, Quaternion.Identity, scale);
        return wrapper;
    }

    /// <summary>Compares two vectors of a record. What is missing counts as 0.</summary>
    public static bool Same(float[]? a, float[]? b) =>
        Enumerable.Range(0, 3).All(i => Math.Abs((a?.ElementAtOrDefault(i) ?? 0) - (b?.ElementAtOrDefault(i) ?? 0)) <= SamePlace);

    public static float BaseScrewScale(DeviceData? d, PartData p) => d?.Live(p.id)?.scale ?? p.scale;

    /// <summary>The box round all meshes under a node, in a recipe's space. Without any, it is a point at zero.</summary>
    /// <param name="toFrame">From the world to the box's axes.</param>
    public static Box3Data BoxIn(Node root, Matrix4x4 toFrame)
    {
        List<Vector3> corners = [];
        foreach (var renderer in root.AllUnder<MeshRenderer>(inactiveToo: true))
        {
            if (renderer.Mesh is not { } mesh)
                continue;
            var place = renderer.Node.LocalToWorld * toFrame;
            for (int corner = 0; corner < 8; corner++)
            {
                var side = new Vector3(corner & 1, corner >> 1 & 1, corner >> 2);
                corners.Add(Vector3.Transform(mesh.Bounds.Min + side * mesh.Bounds.Size, place));
            }
        }
        if (corners.Count == 0)
            return new Box3Data { min = [0, 0, 0], max = [0, 0, 0] };
        (var low, var high) = (corners.Aggregate(Vector3.Min), corners.Aggregate(Vector3.Max));
        return new Box3Data { min = [-high.X, low.Y, low.Z], max = [-low.X, high.Y, high.Z] };
    }

    /// <summary>Makes the template: a copy of the base device's, or an empty one.</summary>
    /// <returns>The node that holds the base device's own parts.</returns>
    static Node? StartFrom(BuiltDevice b, LoadedDevice? baseDev)
    {
        string name = b.recipe.key ?? "";
        if (baseDev?.template is { } model && DevicePose.FindDevice(model, baseDev.data) is { } source)
        {
            b.template = model.Clone(Holder);
            b.keyNode = Counterpart(source, model, b.template);
            b.template.Name = b.keyNode.Name = name;
            return source;
        }
        if (baseDev != null)
            b.warnings.Add("base device has no key node: built from kit pieces only");
        b.template = new Node(name, Holder);
        b.keyNode = new Node(name, b.template);
        return null;
    }

    /// <summary>The node that has the same place in a copy of the tree.</summary>
    static Node Counterpart(Node node, Node root, Node copy) =>
        node == root ? copy : Counterpart(node.Parent!, root, copy).Children[node.SiblingIndex];

    static void BuildParts(BuiltDevice b, DeviceData? data, Node? source)
    {
        var baseParts = data?.parts.ToDictionary(part => part.id) ?? [];
        HashSet<string> keep = [.. b.recipe.parts.Where(rp => IsBaseNode(rp) && b.keyNode.Find(rp.id) != null).Select(rp => rp.id!)];
        foreach (var child in b.keyNode.Children.ToArray().Where(child => !keep.Contains(child.Name)))
        {
            child.DestroyNow();
            b.geometryEdited = true;
        }

        List<Node> meshPieces = [];
        foreach (var rp in b.recipe.parts)
        {
            var node = keep.Contains(rp.id!) ? b.keyNode.Find(rp.id)! : FromPieces(rp, b, source, meshPieces);
            if (keep.Contains(rp.id!) && baseParts.GetValueOrDefault(rp.id!) is { } bp && IsUnchanged(rp, bp, data))
                b.asBase.Add(rp.id!);
            else
                node = PlacePart(rp, node, b);
            ApplyMats(rp, b.recipe, node, b);
        }
        if (RecipeMeshes.Tris(b.template) > QE_ModelBuild.MaxTriangles)
            throw new InvalidDataException("it has too many triangles to show");
        if (source != null)
            PieceTextures.Share(b.template, meshPieces, b.made);
    }

    /// <summary>Whether it is a part of the base device, in its own name.</summary>
    internal static bool IsBaseNode(RecipePart rp) => rp.pieces is [{ Placed: false } piece] && piece.IsBase && piece.baseId == rp.id;

    static bool IsUnchanged(RecipePart rp, PartData bp, DeviceData? data) =>
        Same(rp.pos, bp.pos) && Same(rp.rot, bp.rot) && bp.screw == rp.IsScrew
        && (rp.screw is { } screw ? Math.Abs(screw.scale - BaseScrewScale(data, bp)) < SameScale : HasOwnSize(rp));

    static bool HasOwnSize(RecipePart rp) => Vector3.DistanceSquared(rp.Scale3, Vector3.One) <= SameSizeSquared;

    static Node FromPieces(RecipePart rp, BuiltDevice b, Node? source, List<Node> meshPieces)
    {
        var node = new Node(rp.id!, b.keyNode);
        foreach (var pc in rp.pieces)
        {
            if (RecipeMeshes.IsMesh(pc) && !pc.IsBase)
                meshPieces.Add(RecipeMeshes.Make(pc, rp, b.recipe, node, b));
            else if (!pc.IsBase)
                KitStub.Make(pc, rp, b.recipe, node, b);
            else if (source?.Find(pc.baseId) is { } original)
                CopyOf(original, pc, node);
            else
                b.warnings.Add($"{rp.id}: base piece {pc.baseId} not in the GLB");
        }
        return node;
    }

    static void CopyOf(Node original, RecipePiece pc, Node parent) =>
        Place(original.Clone(parent), pc.at, pc.rot, RecipePart.ScaleOf(pc.scale));

    static Node PlacePart(RecipePart rp, Node node, BuiltDevice b)
    {
        b.geometryEdited = true;
        Place(node, rp.pos, rp.rot, new Vector3(rp.screw?.scale ?? 1));
        return rp.IsScrew || HasOwnSize(rp) ? node : WrapScaled(node, rp.Scale3);
    }
}
