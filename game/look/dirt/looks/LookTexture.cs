using System.Collections.Concurrent;

namespace Velmora.Look;

/// <summary>The library texture that a layer shows instead of its look's recipe, and the colours of the dirt that flies off it.</summary>
public sealed class LookTexture
{
    public const float TintMix = 0.85f;

    const int MeasuredSide = 32;

    static readonly ConcurrentDictionary<Texture, (Colour Average, Colour[] Picks)> measured = [];

    /// <summary>What the plan asks for. A tint without alpha is none.</summary>
    public string? texName;
    public float texScale = 1, texRand;
    public Colour texTint;

    static LookTexture() => App.Stopped += measured.Clear;

    public Texture? lookTex { get; private set; }

    /// <summary>The diagonal of the part's box, in its own space.</summary>
    public float texPartSize { get; private set; } = 1;

    public bool TexOn => lookTex is { Alive: true };

    /// <summary>Where a part's texture begins and how it is mirrored, so that no two parts look alike.</summary>
    public static (Vector4 Seed, Vector4 Mirror) TexSeedOf(string? id)
    {
        uint hash = 2166136261;
        foreach (char unit in id ?? "")
            hash = (hash ^ unit) * 16777619;
        return (new Vector4(F(1), F(2), F(3), 0), new Vector4((hash & 1) != 0 ? -1 : 1, (hash & 2) != 0 ? -1 : 1, 1, 1));

        float F(uint k)
        {
            uint x = hash * (2 * k + 1);
            x = (x ^ x >> 15) * 0x2C1B3C6D;
            return ((x ^ x >> 12) & 0xFFFF) / 65536f;
        }
    }

    public void FindTex(DirtLook look, Node root, IEnumerable<MeshRenderer> meshes)
    {
        lookTex = DirtTex.Load(look, texName);
        if (string.IsNullOrEmpty(texName))
            return;
        string name = root.Exists() ? root.Name : "?", folder = DirtTex.Key(look);
        if (lookTex == null)
        {
            Log.Warn($"[dirt] {name}: no texture \"{texName}\" in the {folder} library (Resources/Dirt/Tex/{folder}): "
                + "the look's recipe instead");
            return;
        }
        var box = Bounds.Empty;
        foreach (var shown in meshes)
        {
            if (root.Exists() && shown.Exists() && shown.Mesh is { } mesh)
                box = box.With(mesh.Bounds.Transformed(DirtSurface.Rel(root, shown.Node)));
        }
        texPartSize = box.IsEmpty ? 1 : MathF.Max(0.0001f, box.Size.Length());
        Log.Info($"[dirt] {name}: drawn from the texture {folder}/{texName} ({lookTex.Width} x {lookTex.Height}, size {texScale:0.##})");
    }

    /// <summary>The texture's average colour.</summary>
    public bool TryRawLook(out Colour c)
    {
        c = default;
        if (!TexOn)
            return false;
        c = measured.GetOrAdd(lookTex!, Measure).Average;
        return true;
    }

    /// <summary>Pulls a colour towards the tint, keeping how light it is against the texture's average.</summary>
    public Colour Tinted(Colour c)
    {
        if (texTint.A <= 0 || lookTex == null || !measured.TryGetValue(lookTex, out var colours))
            return c;
        var target = Vector3.Clamp(texTint.Rgb * Luma(c) / MathF.Max(Luma(colours.Average), 0.02f), Vector3.Zero, Vector3.One);
        return Colour.From(Vector3.Lerp(c.Rgb, target, TintMix), c.A);
    }

    public bool TryLookColour(out Colour c)
    {
        if (!TryRawLook(out c))
            return false;
        c = Tinted(c);
        return true;
    }

    /// <summary>Any one of the texture's colours, tinted.</summary>
    public bool TryLookPick(out Colour c)
    {
        if (!TryLookColour(out c))
            return false;
        if (measured[lookTex!].Picks is { Length: > 0 } picks)
            c = Tinted(picks[Chance.Below(picks.Length)]);
        return true;
    }

    static float Luma(Colour c) => 0.299f * c.R + 0.587f * c.G + 0.114f * c.B;

    static (Colour, Colour[]) Measure(Texture texture)
    {
        Vector4 sum = default;
        List<Colour> picks = [];
        for (int i = 0; i < MeasuredSide * MeasuredSide; i++)
        {
            var texel = texture.Sample(new Vector2(i % MeasuredSide + 0.5f, i / MeasuredSide + 0.5f) / MeasuredSide);
            if (texel.A < 0.15f)
                continue;
            sum += CanvasPaint.Pm(texel);
            if (texel.A <= 0.45f)
                continue;
            // Dark specks are what the eye takes for dirt, so they come up twice as often.
            picks.AddRange(Enumerable.Repeat(texel.WithAlpha(1), Luma(texel) < 0.45f ? 2 : 1));
        }
        return (sum.W > 0 ? Colour.From(sum / sum.W) : new Colour(0.5f, 0.5f, 0.5f), [.. picks]);
    }
}
