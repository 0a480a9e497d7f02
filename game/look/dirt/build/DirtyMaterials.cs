namespace Velmora.Look;

/// <summary>What a layer reads of the part's own materials, what it changes in them, and how it puts that back.</summary>
sealed class DirtyMaterials(Dirt dirt)
{
    static readonly PropertyId DirtUvId = "_DirtUv", SurfaceId = "_Surface";

    /// <summary>The light of the part's picture; 1 without one.</summary>
    public float baseLum = 1;

    readonly HashSet<Material> baseMats = [], onDirtUv = [];
    readonly List<(Material Material, float Dry)> glossy = [];
    bool showsWear;
    float roughness;

    /// <summary>Each once.</summary>
    public IEnumerable<Material> All => dirt.meshes.SelectMany(mesh => mesh.Materials).OfType<Material>().Distinct();

    public static Material? FirstOf(MeshRenderer? renderer) => renderer?.Materials.OfType<Material>().FirstOrDefault();
    public static bool IsSeeThrough(Material? material) =>
        material != null && material.Has(SurfaceId) && material.GetFloat(SurfaceId) > 0.5f;
    public static float MetalOf(Material? material) => material?.Has(LookIds.Metallic) == true ? material.GetFloat(LookIds.Metallic) : 0;
    public static float Luminance(Colour linear) => MathF.Max(0, 0.2126f * linear.R + 0.7152f * linear.G + 0.0722f * linear.B);

    /// <summary>A real picture, not one of the tiny plain ones.</summary>
    public static bool HasTex(Texture? texture) => texture is { Alive: true, Width: > 4 };

    public static Texture? PictureOf(Material? material) =>
        material?.Has(LookIds.BaseMap) == true && material.GetTexture(LookIds.BaseMap) is var picture && HasTex(picture) ? picture : null;

    /// <summary>Whether the layer gave it its colour.</summary>
    public bool IsBase(Material material) => baseMats.Contains(material);

    /// <summary>White for a material whose colour the layer set, or that has none.</summary>
    public Colour BaseColour(Material? material) =>
        material == null || IsBase(material) || !material.Has(LookIds.BaseColor) ? Colour.White : material.GetColour(LookIds.BaseColor);

    public Colour BaseLinear(Material? material) => BaseColour(material).Linear;

    /// <summary>How light it looks, 0 to 1; metal counts as darker.</summary>
    public float LightOf(Material material) =>
        MathF.Pow(MathF.Max(0, baseLum * Luminance(BaseLinear(material)) * (1 - 0.6f * MetalOf(material))), 1 / 2.2f);

    /// <summary>Gives the materials the record's base colour; one that is near the second base colour gets that.</summary>
    public void OnBase(Colour first, Colour? second)
    {
        foreach (var material in All.Where(material => material.Has(LookIds.BaseColor) && baseMats.Add(material)))
        {
            var own = material.GetColour(LookIds.BaseColor);
            var given = second is { } other && (Near(own, other) || Near(own, other.Linear)) ? other : first;
            material.Set(LookIds.BaseColor, given.WithAlpha(own.A));
        }

        static bool Near(Colour a, Colour b) => Vector3.Sum(Vector3.Abs(a.Rgb - b.Rgb)) < 0.06f;
    }

    /// <summary>Whether all of them can read their picture from another UV set, and none has holes.</summary>
    public bool CanRepack() => FirstOf(dirt.meshes.FirstOrDefault()) != null && All.All(material =>
        material.Has(DirtUvId) && material.GetFloat(LookIds.Cutoff) <= 0 && !IsSeeThrough(material)
            && !HasTex(material.GetTexture(LookIds.AlphaMap)));

    /// <summary>Those that meshes without this dirt wear too.</summary>
    public HashSet<Material> WornByOthers()
    {
        var top = dirt.root;
        while (top.Parent != null)
            top = top.Parent;
        var others = top.AllUnder<MeshRenderer>(inactiveToo: true).Except(dirt.meshes).SelectMany(renderer => renderer.Materials);
        return [.. All.Intersect(others.OfType<Material>())];
    }

    /// <summary>Gives the dirty meshes copies of these, which go when the part does.</summary>
    public void OwnMaterials(IEnumerable<Material> wornByOthers)
    {
        var copies = wornByOthers.ToDictionary(shared => shared, shared => new Material(shared) { Name = $"{shared.Name} ({dirt.Name})" });
        if (copies.Count == 0)
            return;
        foreach (var renderer in dirt.meshes)
            renderer.Materials =
                [.. renderer.Materials.Select(material => material == null ? null : copies.GetValueOrDefault(material, material))];
        foreach (var (shared, copy) in copies)
        {
            DeviceLook.Rematerial(shared, copy);
            if (IsBase(shared))
                baseMats.Add(copy);
        }
        (dirt.root.GetAbove<LookOwner>() ?? dirt.root.Add<LookOwner>()).materials.AddRange(copies.Values);
        dirt.Say($"{copies.Count} shared material(s) copied for its own dirt layout");
    }

    /// <summary>As soon as UV set 0 holds the layout, or the picture would be scrambled until the build ends.</summary>
    public void UseDirtUv()
    {
        onDirtUv.UnionWith(All.Where(material => material.Has(DirtUvId) && material.GetFloat(DirtUvId) == 0));
        foreach (var material in onDirtUv)
            material.Set(DirtUvId, 1);
    }

    /// <summary>Until they are rubbed they are worn, and rougher or slicker: each spot for itself.</summary>
    public void Soil(Texture rubbed, float rougher)
    {
        (showsWear, roughness) = (true, rougher);
        foreach (var material in All)
        {
            DeviceLook.SetWearWipe(material, rubbed);
            material.Set(LookIds.Soiled, roughness);
            if (material.Has(LookIds.Roughness))
                glossy.Add((material, material.GetFloat(LookIds.Roughness)));
        }
    }

    /// <summary>They shine, and more so where they are dirty.</summary>
    public void SetWet(float wetness)
    {
        foreach (var (material, dry) in glossy)
        {
            material.Set(LookIds.Roughness, Maths.Lerp(dry, MathF.Min(dry, 0.12f), wetness));
            material.Set(LookIds.Soiled, (1 - wetness) * roughness);
        }
    }

    /// <summary>Dries them, and takes this share of the dirt's roughness away.</summary>
    public void GiveGlossBack(float share)
    {
        roughness *= 1 - share;
        SetWet(0);
    }

    public void Restore()
    {
        if (!dirt.clean)
            GiveGlossBack(1);
        foreach (var material in onDirtUv)
            material.Set(DirtUvId, 0);
        foreach (var material in showsWear ? All : [])
            DeviceLook.SetWearWipe(material, null);
        glossy.Clear();
        onDirtUv.Clear();
        showsWear = false;
    }
}
