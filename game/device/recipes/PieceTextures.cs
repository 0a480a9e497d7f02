using System.Runtime.CompilerServices;

namespace Velmora.Device;

/// <summary>
/// A mesh piece's file brings its own copies of pictures, often those that the base model shows already. The piece is made to show the
/// base's, so that the graphics card never sees the copy. The copy itself stays: another device may use the same piece without that base.
/// </summary>
public static class PieceTextures
{
    /// <summary>How many steps of 255 two pictures may differ on average and still be one, saved twice.</summary>
    const float Same = 3;

    /// <summary>Begins the name of a texture that only stands in for the base's texture of the name that follows.</summary>
    const string Proxy = "proxy@";

    const int Thumb = 16, ProbesPerSide = 8;

    static readonly ConditionalWeakTable<Texture, Fp> prints = [];

    public static bool On { get; set; } = true;

    /// <summary>How many textures the last call replaced.</summary>
    public static int LastShared { get; private set; }

    /// <summary>What a texture looks like from afar.</summary>
    public sealed record Fp(int W, int H, byte[] Px);

    /// <param name="baseRoot">The built device: the base model and all that was placed in it.</param>
    /// <param name="pieces">Those of its nodes that are mesh pieces.</param>
    /// <param name="made">Gets the new materials, to be destroyed with the device.</param>
    public static void Share(Node? baseRoot, List<Node>? pieces, List<Material> made)
    {
        LastShared = 0;
        if (!On || baseRoot == null || pieces is not { Count: > 0 })
            return;
        List<Texture> pool =
        [
            .. baseRoot.AllUnder<MeshRenderer>(inactiveToo: true).Where(renderer => !UnderAny(renderer.Node, pieces))
                .SelectMany(renderer => renderer.Materials).OfType<Material>().SelectMany(TexturesOf)
                .Select(slot => slot.Texture).Distinct(),
        ];
        if (pool.Count == 0)
            return;

        Dictionary<Material, Material> replacements = [];
        foreach (var renderer in pieces.SelectMany(piece => piece.AllUnder<MeshRenderer>(inactiveToo: true)))
        {
            foreach (ref var slot in renderer.Materials.AsSpan())
            {
                if (slot == null)
                    continue;
                if (!replacements.TryGetValue(slot, out var shared))
                    replacements[slot] = shared = Sharing(slot, pool, made);
                slot = shared;
            }
        }
    }

    public static Fp Print(Texture t) => prints.GetValue(t, MakePrint);

    /// <summary>The texture of the same size that looks the same; the first of equals.</summary>
    public static Texture? Find(Fp fp, List<Texture> pool)
    {
        (Texture? found, float best) = (null, Same);
        foreach (var texture in pool.Where(texture => (texture.Width, texture.Height) == (fp.W, fp.H)))
        {
            float diff = Diff(fp, Print(texture));
            if (diff < best)
                (found, best) = (texture, diff);
        }
        return found;
    }

    /// <summary>The mean difference of all channels.</summary>
    public static float Diff(Fp a, Fp b) => (float)a.Px.Zip(b.Px, (one, other) => Math.Abs(one - other)).Average();

    public static bool UnderAny(Node t, List<Node> roots) => roots.Exists(t.IsUnder);

    /// <summary>A copy of the material that shows the base's textures; the material itself when it has none of them.</summary>
    static Material Sharing(Material material, List<Texture> pool, List<Material> made)
    {
        Material? copy = null;
        foreach (var (id, texture) in TexturesOf(material))
        {
            if (pool.Contains(texture) || Match(material, texture, pool) is not { } match)
                continue;
            if (copy == null)
                made.Add(copy = new Material(material));
            copy.Set(id, match);
            LastShared++;
        }
        return copy ?? material;
    }

    static Texture? Match(Material material, Texture texture, List<Texture> pool)
    {
        if (!texture.Name.StartsWith(Proxy, StringComparison.Ordinal))
            return Find(Print(texture), pool);
        string wanted = texture.Name[Proxy.Length..];
        var match = pool.Find(candidate => candidate.Name == wanted);
        if (match == null)
            Log.Warn($"[pieces] {material.Name}: no base picture {wanted} for its stand-in");
        return match;
    }

    static IEnumerable<(PropertyId Id, Texture Texture)> TexturesOf(Material material)
    {
        foreach (var property in material.Shader.Properties)
            if (material.GetTexture(property.Id) is { } texture)
                yield return (property.Id, texture);
    }

    /// <summary>Each cell is the mean of a few places in it: enough to tell pictures apart, and most pixels are spared.</summary>
    static Fp MakePrint(Texture t)
    {
        const int probes = Thumb * ProbesPerSide;
        int channels = t.BytesPerPixel;
        byte[] pixels = t.ReadBack(), px = new byte[Thumb * Thumb * 4];
        int[] sums = new int[px.Length];
        for (int i = 0; i < probes * probes; i++)
        {
            int x = i % probes, y = i / probes;
            int from = (y * t.Height / probes * t.Width + x * t.Width / probes) * channels;
            int cell = (y / ProbesPerSide * Thumb + x / ProbesPerSide) * 4;
            for (int channel = 0; channel < Math.Min(channels, 4); channel++)
                sums[cell + channel] += pixels[from + channel];
        }
        for (int i = 0; i < px.Length; i++)
            px[i] = (byte)(sums[i] / (ProbesPerSide * ProbesPerSide));
        return new Fp(t.Width, t.Height, px);
    }
}
