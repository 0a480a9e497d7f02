using System.Diagnostics;

namespace Velmora.Look;

/// <summary>
/// Merges the pieces of lamp and mug into one mesh with a submesh for each finish, so that they take few draws. The pieces stay,
/// hidden, and their colours go into the mesh's vertices.
/// </summary>
public static class PropBake
{
    public const string Child = "baked";

    const float Brighten = 1.18f, MugBrighten = 1.3f, MugSat = 1.3f, MugFill = 1.35f, SwatchTone = 0.75f;
    const float PoolAlpha = 0.55f, PoolScale = 0.65f, PoolLift = 0.012f, LowestPool = 0.124f;
    const string Mug = "mug", Deeper = " (deeper)";

    static readonly Dictionary<Node, BakedProp> baked = [];

    static PropBake() => App.Stopped += baked.Clear;

    public static bool Wants(string name) => name is "lamp" or Mug;

    /// <summary>Bakes a prop that wants it, unless that is done.</summary>
    public static void Ensure(Node? root)
    {
        if (!root.Exists() || !Wants(root.Name))
            return;
        if (baked.GetValueOrDefault(root) is not { Mesh.Alive: true } || root.Find(Child) is null)
        {
            if (Bake(root) is not { } fresh)
                return;
            baked[root] = fresh;
        }
        Refresh(root);
        DeepenPool(root);
    }

    /// <summary>Takes the colours and finishes anew from the hidden pieces.</summary>
    public static void Refresh(Node? root)
    {
        if (!root.Exists() || baked.GetValueOrDefault(root) is not { Mesh.Alive: true } prop)
            return;
        bool mug = root.Name == Mug;
        Vector3[] ofPiece = [.. prop.Pieces.Select(piece => ColourOf(piece.Renderer, piece.Slot).Rgb)];
        var colours = prop.Mesh.EditColours(0, prop.Mesh.VertexCount);
        for (int i = 0; i < colours.Length; i++)
        {
            var (piece, own) = prop.Vertices[i];
            var colour = ofPiece[piece] * own * (mug ? MugBrighten : Brighten);
            if (mug)
                colour = Vector3.Lerp(new Vector3(PropPaint.Lum(Colour.From(colour))), colour, MugSat);
            // The shader can no longer tell the baked shadow from the colour, so it gets that apart.
            colours[i] = Colour.From(Vector3.Clamp(colour, Vector3.Zero, Vector3.One), own.Largest);
        }

        foreach (var (template, material) in prop.Finishes)
        {
            foreach (var id in (PropertyId[])[LookIds.Roughness, LookIds.Calm, LookIds.Metallic])
                material.Set(id, template.GetVector(id));
            material.Set(LookIds.EnvScale, mug ? MugFill : template.GetFloat(LookIds.EnvScale));
        }
    }

    public static void RefreshAll()
    {
        foreach (var root in baked.Keys)
            Refresh(root);
    }

    /// <summary>Takes the merged mesh off a copy of a prop, and shows its pieces.</summary>
    public static void Unbake(Node copy)
    {
        copy.Find(Child)?.DestroyNow();
        LookUtil.RenderersUnder(copy).ForEach(renderer => renderer.Enabled = true);
    }

    /// <summary>Linear. A small picture is a swatch, which the merged mesh goes without: it only darkens the colour.</summary>
    public static Colour ColourOf(MeshRenderer renderer, int slot)
    {
        if (renderer.Materials.ElementAtOrDefault(slot) is not { } material)
            return new Colour(0.5f, 0.5f, 0.5f);
        bool swatch = material.GetTexture(LookIds.BaseMap) is { Width: > 4 and <= BakedProp.Atlas };
        return material.GetColour(LookIds.BaseColor).Scaled(swatch ? SwatchTone : 1).Linear.WithAlpha(1);
    }

    /// <summary>Null when nothing can be merged.</summary>
    static BakedProp? Bake(Node root)
    {
        var watch = Stopwatch.StartNew();
        root.Find(Child)?.DestroyNow();
        var pieces = root.AllUnder<MeshRenderer>().Where(CanMerge).ToList();
        if (pieces.Count == 0)
            return null;

        var prop = new BakedProp(root, pieces);
        pieces.ForEach(piece => piece.Enabled = false);
        var child = new Node(Child, root) { Layer = root.Layer };
        child.Add(new MeshRenderer(prop.Mesh, [.. prop.Finishes.Select(finish => finish.Material)]));
        child.Add(new LookOwner { meshes = [prop.Mesh], materials = [.. prop.Finishes.Select(finish => finish.Material)] });
        Log.Info($"[propbake] {root.Name}: {prop.Pieces.Count} pieces, {pieces.Sum(piece => piece.Mesh!.TriangleCount)} -> " +
            $"{prop.Mesh.TriangleCount} triangles, {prop.Mesh.VertexCount} vertices, {prop.Finishes.Count} draw(s), " +
            $"{watch.Elapsed.TotalMilliseconds:0.0} ms");
        return prop;
    }

    /// <summary>What casts no shadow, as the bulb round the lamp's light mustn't, stays apart: the merged mesh casts.</summary>
    static bool CanMerge(MeshRenderer renderer) =>
        renderer is { Mesh.TriangleCount: > 0, Shadows: ShadowCasting.On, Materials.Length: > 0 } && !LookUtil.AoPool(renderer)
        && renderer.Materials.All(material => material?.Shader == DeviceLook.Shader);

    /// <summary>Makes the painted shadows under a prop darker and smaller, once.</summary>
    static void DeepenPool(Node root)
    {
        foreach (var pool in LookUtil.RenderersUnder(root).Where(LookUtil.AoPool))
        {
            if (pool.Material is not { } painted || painted.Name.EndsWith(Deeper, StringComparison.Ordinal))
                continue;
            pool.Material = new Material(painted) { Name = painted.Name + Deeper, Queue = RenderQueue.Transparent + 1 };
            pool.Material.Colour = painted.Colour.WithAlpha(PoolAlpha);
            pool.Node.LocalScale *= PoolScale;
            pool.Node.Position = pool.Node.Position with { Y = MathF.Max(pool.Node.Position.Y + PoolLift, LowestPool) };
        }
    }
}
