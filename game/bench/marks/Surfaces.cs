using System.Runtime.CompilerServices;

namespace Velmora.Bench;

/// <summary>What a surface looks like where a ray meets it.</summary>
public static class Surfaces
{
    const int HolePicS = 64;

    static readonly ConditionalWeakTable<Texture, Texture> holePics = [];

    /// <summary>Of the collider's first material, or of the host's when it has none; with a UV, darkened by its picture there.</summary>
    public static Colour? SurfaceColour(MeshCollider? collider, Part host, Vector2? uv) =>
        ColourOf((collider?.Node.Get<MeshRenderer>() ?? host.renderers.FirstOrDefault())?.Material, uv);

    /// <summary>The same for a mesh of several materials: of the one that was hit.</summary>
    public static Colour? SurfaceColour(RayHit hit, Part host, bool withPicture = true) =>
        ColourOf(MaterialAt(hit) ?? host.renderers.FirstOrDefault()?.Material, withPicture ? hit.Uv : null);

    static Colour? ColourOf(Material? material, Vector2? uv)
    {
        if (material == null || !material.Has(LookIds.BaseColor))
            return null;
        var colour = material.GetColour(LookIds.BaseColor).Rgb;
        if (uv is { } place && material.GetTexture(LookIds.BaseMap) is { } picture && PictureAt(picture, place) is { } tone)
            colour *= tone.Rgb;
        return Colour.From(colour.Largest < 0.02f ? new Vector3(0.02f) : colour);
    }

    /// <summary>A blurred sample: the mean of three by three pixels of a small copy.</summary>
    public static Colour? PictureAt(Texture texture, Vector2 uv)
    {
        if (!texture.Alive || texture.Depth != 1 || texture.BytesPerPixel != 4)
            return null;
        var small = holePics.GetValue(texture, static whole => whole.Resized(HolePicS, HolePicS));
        var (x, y) = ((int)(Maths.Repeat(uv.X, 1) * HolePicS), (int)(Maths.Repeat(uv.Y, 1) * HolePicS));
        var sum = Colour.Clear;
        for (int i = 0; i < 9; i++)
            sum += small.GetPixel(Math.Clamp(x + i % 3 - 1, 0, HolePicS - 1), Math.Clamp(y + i / 3 - 1, 0, HolePicS - 1));
        return sum * (1 / 9f);
    }

    public static bool SeeThrough(MeshCollider? collider) => SeeThrough(collider?.Node.Get<MeshRenderer>()?.Material);

    public static bool SeeThrough(RayHit hit) => SeeThrough(MaterialAt(hit));

    static bool SeeThrough(Material? material) => material != null
        && (material.GetFloat(LookIds.Surface) > 0.5f || AlphaOf(material) < 0.5f);

    static float AlphaOf(Material material) => material.Has(LookIds.BaseColor) ? material.GetColour(LookIds.BaseColor).A : 1;

    static Material? MaterialAt(RayHit hit) => hit.Node.Get<MeshRenderer>() is { Mesh: { } mesh } renderer
        ? renderer.Materials.ElementAtOrDefault(mesh.SubmeshOfTriangle(hit.Triangle)) ?? renderer.Material
        : null;

    public static bool Yellowish(Colour c) => c.R > 0.5f && c.G > 0.38f && c.R - c.B > 0.1f && c.G - c.B > 0.06f && c.G > 0.6f * c.R;
}
