namespace Velmora.Look;

/// <summary>Draws each dirty mesh a second time with the layer on it, for exactly as long as the mesh itself is drawn.</summary>
sealed class DirtOverlay(Dirt dirt)
{
    public const string ShaderName = "Velmora/DirtLayer";

    static readonly PropertyId LastId = "_Last", GlintId = "_Glint", GlintBandId = "_GlintBand", GlintWidthId = "_GlintWidth";

    readonly List<DirtCover> covers = [];
    readonly List<Mesh> innerMeshes = [];

    /// <summary>The inside was asked for, but the part is a sheet: its back stands for the inside.</summary>
    public bool insideSheet { get; private set; }

    public SheetOutside Outside { get; } = new(dirt);
    public IEnumerable<IGrouping<MeshRenderer, DirtCover>> CoversByRenderer => covers.GroupBy(cover => cover.under);

    /// <summary>A renderer of the same pose and layer. It takes the shadows that the part does, or dust would glow in the shade.</summary>
    public static MeshRenderer Over(MeshRenderer under, Mesh? mesh, string ending) =>
        new Node(under.Node.Name + ending, under.Node) { Layer = under.Node.Layer }
            .Add(new MeshRenderer(mesh) { Shadows = ShadowCasting.Off, ShadowDepth = under.ShadowDepth });

    public void AddCovers()
    {
        foreach (var renderer in dirt.meshes)
        {
            for (int sub = 0; sub < Math.Max(1, Math.Min(renderer.Mesh?.SubmeshCount ?? 1, renderer.Materials.Length)); sub++)
                covers.Add(new DirtCover(dirt, renderer, sub));
        }
    }

    public void Show()
    {
        foreach (var slots in CoversByRenderer)
        {
            MeshRenderer under = slots.Key, over = Over(under, dirt.insideOnly ? InnerOnly(under) : under.Mesh, " (dirt)");
            foreach (var cover in slots)
                cover.over = over;
            over.Materials = [.. slots.Select(cover => cover.MakeMaterial())];
        }
    }

    public void StandOut(float share)
    {
        foreach (var cover in covers)
            cover.mat?.Set(LastId, share);
    }

    public void Glint(float strength, Vector4 band, float width)
    {
        foreach (var cover in covers)
        {
            cover.mat?.Set(GlintId, strength);
            cover.mat?.Set(GlintBandId, band);
            cover.mat?.Set(GlintWidthId, width);
        }
    }

    public void SyncCovers()
    {
        if (dirt.clean || insideSheet && !Outside.IsMade)
            Outside.OuterFade(-1);
        bool visible = !dirt.clean || dirt.Picture?.haze != null;
        foreach (var cover in covers)
        {
            if (cover.over is not { Alive: true } over)
                continue;
            over.Enabled = visible && cover.under is { Alive: true, Enabled: true, ForcedOff: false };
            over.Node.Layer = cover.under.Node.Layer;
        }
    }

    public void Dispose()
    {
        Outside.Dispose();
        foreach (var cover in covers)
        {
            cover.over?.Node.DestroyNow();
            cover.mat?.Destroy();
        }
        innerMeshes.ForEach(mesh => mesh.Destroy());
        covers.Clear();
    }

    // The faces that look towards the part's axis; of a sheet, which has hardly any, all.
    Mesh? InnerOnly(MeshRenderer under)
    {
        if (under.Mesh is not { } mesh)
            return null;
        var surface = new DirtSurface(dirt.root, under, mesh);
        int[][] kept = [.. Enumerable.Range(0, mesh.SubmeshCount).Select(mesh.SubmeshAt).Select(InwardOf)];
        if (kept.Sum(indices => indices.Length) < 0.15f * mesh.Indices.Length)
        {
            insideSheet = true;
            return mesh;
        }
        var inner = mesh.Copy();
        inner.Name = mesh.Name + " (inner)";
        inner.SetIndices([], []);
        foreach (int[] indices in kept)
            inner.AddSubmesh(indices);
        innerMeshes.Add(inner);
        return inner;

        int[] InwardOf(Submesh part) =>
        [
            .. Enumerable.Range(part.First / 3, part.Count / 3)
                .Where(face => Vector3.Dot(surface.Outward(face), dirt.Layout.Radial(surface.Centre(face))) < 0)
                .SelectMany(face => surface.Indices[(3 * face)..(3 * face + 3)]),
        ];
    }
}
