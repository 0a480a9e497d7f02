namespace Velmora.DirtLayers;

/// <summary>The dirt on a part. For now it is a film over the part's dirty meshes that wears away wherever the part is rubbed.</summary>
public sealed class DirtFilm
{
    static readonly Colour Dust = Colour.Hex(0x96918C), Grime = Colour.Hex(0x6B5538);
    static readonly PropertyId Film = "_Film", FilmScale = "_FilmScale";

    /// <summary>"dust" or "grime".</summary>
    public readonly string? kind;

    readonly List<Material> surfaces;

    public DirtFilm(Part part)
    {
        kind = part.dirt;
        var named = part.renderers.FindAll(renderer => part.def.dirtNodes.Contains(renderer.Node.Name));
        surfaces = [.. (named.Count > 0 ? named : part.renderers).SelectMany(renderer => renderer.Materials).OfType<Material>().Distinct()];
        foreach (var material in surfaces)
        {
            material.SetKeyword("_FILM", true);
            material.Set(FilmScale, 1 / MathF.Max(part.box.Size.Largest, Maths.NoLength));
        }
        Update();
    }

    /// <summary>1 when untouched, 0 when clean.</summary>
    public float Left { get; private set; } = 1;

    public bool clean => Left <= 0;

    /// <summary>Takes away this share of the whole film.</summary>
    public void Wipe(float share)
    {
        Left = MathF.Max(0, Left - share);
        Update();
    }

    /// <summary>Takes away this share of what is left.</summary>
    public void Finish(float share) => Left *= 1 - Maths.Clamp01(share);

    /// <summary>Shows the layer as it is now.</summary>
    public void Update()
    {
        foreach (var material in surfaces)
            material.Set(Film, (kind == "grime" ? Grime : Dust).WithAlpha(Left));
    }

    public void DropHaze() { }
}
