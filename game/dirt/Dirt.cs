namespace Velmora.Gameplay;

/// <summary>The dirt on a part. For now it is an even film that dulls the part's dirty meshes and thins as it is wiped.</summary>
public sealed class Dirt
{
    static readonly Colour Dust = Colour.Hex(0x96918C), Grime = Colour.Hex(0x6B5538);
    static readonly (PropertyId id, float dirty)[] Dulled = [("roughnessFactor", 0.95f), ("metallicFactor", 0.15f), ("clearcoatFactor", 0)];

    /// <summary>The share of a surface's own look that the whole film hides.</summary>
    const float Cover = 0.92f;

    /// <summary>"dust" or "grime".</summary>
    public readonly string? kind;

    readonly List<(Material material, Colour colour, float[] finish)> surfaces;

    public Dirt(Part part)
    {
        kind = part.dirt;
        var named = part.renderers.FindAll(renderer => part.def.dirtNodes.Contains(renderer.Node.Name));
        surfaces =
        [
            .. (named.Count > 0 ? named : part.renderers).SelectMany(renderer => renderer.Materials).OfType<Material>().Distinct()
                .Select(material => (material, material.Colour, Array.ConvertAll(Dulled, value => material.GetFloat(value.id)))),
        ];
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
        var cover = Cover * Maths.Smooth(Left);
        foreach (var (material, colour, finish) in surfaces)
        {
            material.Colour = Colour.Lerp(colour.Linear, (kind == "grime" ? Grime : Dust).WithAlpha(colour.A).Linear, cover).Srgb;
            for (var i = 0; i < Dulled.Length; i++)
                material.Set(Dulled[i].id, Maths.Lerp(finish[i], Dulled[i].dirty, Left));
        }
    }

    public void DropHaze() { }
}
