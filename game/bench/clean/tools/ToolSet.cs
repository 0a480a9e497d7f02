namespace Velmora.Bench;

/// <summary>The job's ten hand tools: making their rigs, dressing them in the player's kit, and letting them go.</summary>
public sealed class ToolSet(Level level) : CleaningTopic(level)
{
    /// <summary>After the dirt, so that a tool is never behind what it cleans.</summary>
    const int OverTheDevice = 3500;

    static readonly PropertyId OnTopId = "_OnTop";
    static readonly Dictionary<Mesh, Mesh> smoothHulls = [];

    readonly Dictionary<ToolKind, ToolRig> rigs = [];
    bool sandDressed;

    /// <summary>The rig that effects are drawn round just now.</summary>
    ToolRig? fxOverRig;

    static ToolSet() => App.Stopped += () =>
    {
        foreach (var hull in smoothHulls.Values)
            hull.Destroy();
        smoothHulls.Clear();
    };

    public ToolRig? paintT => rigs.GetValueOrDefault(ToolKind.Paint);

    /// <summary>Null when the model is missing; a refinishing tool then borrows the nearest one.</summary>
    public ToolRig? RigOf(string? tool) => rigs.GetValueOrDefault(ToolKind.Of(tool)) ?? tool switch
    {
        "spraycan" => RigOf("spray"),
        "sand" => RigOf("wire") ?? RigOf("sponge"),
        _ => null,
    };

    /// <summary>Every tool model of the job.</summary>
    public IEnumerable<ToolRig> AllRigs() => rigs.Values.Concat(Cleaning.Skins.SkinRigs());

    public void InitToolRigs()
    {
        if (CleanToolArt.Instance is not { } art)
            return;
        foreach (var kind in ToolKind.All)
        {
            if (MakeTool(art.Copy(kind.Key, level.root), kind.Key, kind) is not { } rig)
                continue;
            rigs[kind] = rig;
            FitOut(rig);
        }
        ToolSounds.Ensure();
        DressToolKit();
    }

    /// <summary>Makes a rig of a model's copy, of which only the branch that moves is kept.</summary>
    public ToolRig? MakeTool(Node? copy, string name, ToolKind? kind)
    {
        if (copy == null)
            return null;
        var named = copy.Tree().Find(node => node.Name == name) ?? copy;
        var outer = named.Children.Count > 0 ? named.Children[0] : named;
        outer.SetParent(level.root);
        if (outer != copy)
            copy.DestroyNow();
        outer.Name = name + " (tool)";
        DeviceLook.ApplyProp(outer, name, false);
        outer.Add<LitAsOne>();

        var rig = new ToolRig(outer, kind);
        // Without a card, a line so thin breaks up into dashes.
        var outline = !Quality.WithoutCard && CleanToolArt.Instance?.rim is { } shader ? new Material(shader) : null;
        foreach (var shown in outer.AllUnder<MeshRenderer>(inactiveToo: true))
            Adopt(rig, shown, outline);
        if (outline != null)
            rig.mats.Add(outline);
        return rig;
    }

    static void Adopt(ToolRig rig, MeshRenderer shown, Material? outline)
    {
        (shown.Shadows, shown.ReceivesShadows) = (ShadowCasting.Off, false);
        bool isHull = shown.Node.Parent?.Get<MeshRenderer>() != null;
        bool unwanted = isHull ? outline == null : shown.Node.Name.StartsWith("shell");
        if (unwanted || shown.Mesh is not { } mesh || mesh.Bounds.Size.Length() < 0.001f)
        {
            shown.Enabled = false;
            return;
        }
        if (isHull)
        {
            shown.Mesh = App.Unseen ? mesh : SmoothHull(mesh);
            shown.Materials = [.. Enumerable.Repeat(outline, Math.Max(1, shown.Mesh.SubmeshCount))];
            return;
        }

        rig.body.Add(shown);
        foreach (var material in shown.Materials.OfType<Material>())
        {
            material.Set(OnTopId, 1);
            // What is seen through, such as the vacuum's cup, must come after what is in it.
            material.Queue = material.Queue > RenderQueue.LastOpaque ? OverTheDevice + 1 : OverTheDevice;
            material.DepthWrite = true;
            rig.mats.Add(material);
        }
    }

    /// <summary>Long bristles are shortened from below.</summary>
    static void TrimBristles(MeshRenderer shown)
    {
        var (bristles, mesh) = (shown.Node, shown.Mesh!);
        if (mesh.Bounds.Min.Y > -0.9f)
            return;
        bristles.LocalScale *= new Vector3(0.96f, 0.6f, 0.94f);
        bristles.LocalPosition += bristles.LocalRotation * new Vector3(0, 0.4f * mesh.Bounds.Max.Y, 0);
    }

    static void FitOut(ToolRig rig)
    {
        if (rig.Kind == ToolKind.Brush)
        {
            rig.tuft = rig.inner.Children.ElementAtOrDefault(1);
            rig.body.FindAll(shown => rig.tuft != null && shown.Node.IsUnder(rig.tuft)).ForEach(TrimBristles);
            rig.inner.LocalScale *= new Vector3(0.75f, 1, 1);
        }
        else if (rig.Kind == ToolKind.Wire)
        {
            rig.tuft = rig.inner.FindDeep("tuft");
        }
        else if (rig.Kind == ToolKind.Paint)
        {
            (rig.innerZ, rig.tuft) = (0.5f, rig.inner.Children.ElementAtOrDefault(3));
            if (rig.tuft?.Children is { Count: >= 3 } hairs)
                rig.tip = [.. hairs.Skip(1).Take(2).Select(hair => hair.Get<MeshRenderer>()).OfType<MeshRenderer>()];
            rig.hairHalf = rig.tip is [.., var end] ? HalfWidth(end, rig.tuft!) / rig.outer.LocalScale.X : 0;
        }
    }

    static float HalfWidth(MeshRenderer shown, Node of)
    {
        float half = 0;
        foreach (var at in shown.Mesh!.Positions)
            half = MathF.Max(half, MathF.Abs(Vector3.Dot(shown.Node.PointToWorld(at) - of.Position, of.Right)));
        return half;
    }

    /// <summary>The mesh with one normal for each place, so that a hull blown up along them doesn't tear at the creases.</summary>
    public static Mesh SmoothHull(Mesh m)
    {
        if (smoothHulls.TryGetValue(m, out var known))
            return known;
        if (m.Normals.Length != m.VertexCount)
            return m;
        var (places, normals) = (new Vector3[m.VertexCount], m.Normals.ToArray());
        Dictionary<Vector3, Vector3> sums = new(m.VertexCount);
        for (int i = 0; i < places.Length; i++)
        {
            places[i] = Vector3.Round(m.Positions[i] * 10000) + Vector3.Zero;
            sums[places[i]] = sums.GetValueOrDefault(places[i]) + normals[i];
        }
        for (int i = 0; i < places.Length; i++)
            normals[i] = sums[places[i]].LengthSquared() > 1e-12f ? sums[places[i]].Normalised : normals[i];
        var hull = smoothHulls[m] = new Mesh(m.Name + " (smooth)");
        hull.SetPositions(m.Positions);
        hull.SetNormals(normals);
        hull.SetIndices(m.Indices);
        return hull;
    }

    /// <summary>Paints the tools in the kit that the player has chosen; the paint brush stays as it is.</summary>
    public void DressToolKit()
    {
        foreach (var (kind, rig) in rigs)
        {
            if (kind != ToolKind.Paint)
                KitPaint.Apply(rig.outer, kind.Key, Cosmetics.KitNow);
        }
        if (sandDressed)
            DressSandBlock();
    }

    public void DressSandBlock()
    {
        if (!rigs.TryGetValue(ToolKind.Sand, out var block))
            return;
        sandDressed = true;
        block.Dress("paper", new Colour(0.68f, 0.36f, 0.2f));
        if (!Cosmetics.KitNow.Original)
            return;
        block.Dress("grip", new Colour(0.16f, 0.16f, 0.17f));
        block.Dress("rib", new Colour(0.09f, 0.09f, 0.1f));
    }

    /// <summary>Hides the plain tools, all but one.</summary>
    public void HideRigs(ToolRig? keep)
    {
        foreach (var rig in rigs.Values)
        {
            if (rig == keep)
                continue;
            if (rig.visible)
                Dissolve.Within(world.PixelsOf(rig.outer));
            rig.Show(false);
        }
    }

    /// <summary>Tells the effects which tool is out. Dirt flies into the vacuum's mouth, so that one is left out.</summary>
    public void FxOverTool()
    {
        var rig = Cleaning.CleanRig is { visible: true } shown && shown.Kind != ToolKind.Vacuum ? shown : null;
        if (rig == fxOverRig)
            return;
        fxOverRig = rig;
        WorldFx.Over.Clear();
        // Drawn once more, the outline would come through at every edge.
        WorldFx.Over.AddRange(rig?.body ?? []);
    }

    public void Dispose()
    {
        if (fxOverRig != null)
            WorldFx.Over.Clear();
        foreach (var rig in AllRigs())
        {
            rig.mats.ForEach(material => material.Destroy());
            rig.outer.DestroyNow();
        }
        rigs.Clear();
    }
}
