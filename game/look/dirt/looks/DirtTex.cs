using System.Globalization;
using System.Text;

namespace Velmora.Look;

/// <summary>
/// The library of textures that a plan can name instead of a look's recipe: picture files in a folder for each look, and in each of
/// the tools' folders a "sample", which is baked from the recipe when it is first asked for. For the main thread.
/// </summary>
public static class DirtTex
{
    public const string Root = "Dirt/Tex";
    public const string AssetRoot = "content/" + Root;
    public const string SampleName = "sample";
    public const int SampleCell = 128;

    const int SampleSide = 256, LongestName = 48;

    /// <summary>The folders in which a name is looked for when its own look's hasn't got it, in this order.</summary>
    public static readonly DirtLook[] ToolLooks =
    [
        DirtLook.Dust, DirtLook.Grime, DirtLook.Oil, DirtLook.Coffee, DirtLook.Packed, DirtLook.Debris, DirtLook.Rust, DirtLook.Glue,
        DirtLook.Burnt,
    ];

    static readonly Dictionary<string, Texture> cache = [];

    static DirtTex()
    {
        App.Stopped += Forget;
        foreach (var look in ToolLooks)
            Resources.AddPainter(PathOf(look, SampleName), () => Sample(look, SampleSide, seed: (int)look + 1));
    }

    public static string Key(DirtLook l) => l.ToString().ToLowerInvariant();

    /// <summary>A plain name is looked for in the look's folder, then in the tools'; "folder/name" only there.</summary>
    public static Texture? Load(DirtLook l, string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        string path = name.IndexOf('/', 1) > 0 ? $"{Root}/{name}" : PathOf(l, name);
        if (cache.GetValueOrDefault(path) is { Alive: true } known)
            return known;
        var found = Fetch(path);
        if (!name.Contains('/'))
            found ??= ToolLooks.Where(other => other != l).Select(other => Fetch(PathOf(other, name))).FirstOrDefault(any => any != null);
        if (found != null)
            cache[path] = found;
        return found;
    }

    public static List<Texture> All(DirtLook l) =>
    [
        .. Resources.List($"{Root}/{Key(l)}").Where(file => Path.GetExtension(file) is ".png" or ".jpg")
            .Select(file => Path.ChangeExtension(file, null)).Union([PathOf(l, SampleName)]).Select(Fetch).OfType<Texture>()
            .OrderBy(texture => texture.Name, StringComparer.OrdinalIgnoreCase),
    ];

    public static void Forget() => cache.Clear();

    /// <summary>What a texture's file is called, given its title: small Latin letters, digits, underscores and single hyphens.</summary>
    public static string SafeName(string? s)
    {
        var name = new StringBuilder();
        foreach (char letter in (s ?? "").Replace('đ', 'd').Replace('Đ', 'D').Normalize(NormalizationForm.FormD).ToLowerInvariant())
        {
            if (char.IsAsciiLetterOrDigit(letter) || letter == '_')
                name.Append(letter);
            else if (char.GetUnicodeCategory(letter) != UnicodeCategory.NonSpacingMark && name.Length > 0 && name[^1] != '-')
                name.Append('-');
        }
        return name.Length == 0 ? "tex" : name.ToString(0, Math.Min(name.Length, LongestName)).TrimEnd('-');
    }

    /// <summary>A look's recipe as a PNG file of n × n texels that repeats without a seam.</summary>
    public static byte[] BakeSample(DirtLook look, int n, double seed)
    {
        var sample = Sample(look, n, seed);
        try
        {
            return sample.EncodePng();
        }
        finally
        {
            sample.Destroy();
        }
    }

    static string PathOf(DirtLook look, string name) => $"{Root}/{Key(look)}/{name}";

    static Texture? Fetch(string path)
    {
        // A name that was missing once stays missing for Resources, so a file is only asked for when it is there.
        var texture = Resources.Has(path) || Path.GetFileName(path) == SampleName ? Resources.Load<Texture>(path) : null;
        texture?.Name = Path.GetFileNameWithoutExtension(path);
        return texture;
    }

    static Texture Sample(DirtLook look, int n, double seed)
    {
        var canvas = new Canvas2D(SampleCell, SampleCell);
        if (WebDirtLooks.Own(look))
            WebDirtLooks.Preload();
        // The thread may have painted a large layer before, and a seed must always give the same sample.
        float density = DirtLooks.PaintDensity;
        DirtLooks.PaintDensity = 1;
        DirtLooks.Paint(look, canvas, Seeded.Rng(seed), new Rect(0, 0, SampleCell, SampleCell), 1);
        DirtLooks.PaintDensity = density;

        var tile = Seamless(canvas.img);
        var texture = new Texture(n, n, mips: true);
        for (int y = 0; y < n; y++)
        {
            for (int x = 0; x < n; x++)
            {
                var sum = Wrapped(tile, new Vector2(x + 0.5f, y + 0.5f) * SampleCell / n - new Vector2(0.5f));
                float alpha = Maths.Clamp01(sum.W);
                texture.SetPixel(x, n - 1 - y, Colour.From(alpha > 0.0001f ? sum.AsVector3() / alpha : Vector3.Zero, alpha));
            }
        }
        return texture;
    }

    /// <summary>Towards its edges the square gives way to a copy shifted by half its side, so opposite edges match.</summary>
    static CanvasImage Seamless(CanvasImage painted)
    {
        const int Half = SampleCell / 2;
        float[] own = [.. Enumerable.Range(0, SampleCell).Select(OwnShare)];
        var tile = new CanvasImage(SampleCell, SampleCell);
        for (int y = 0; y < SampleCell; y++)
        {
            Span<Vector4> row = painted.Row(y), shiftedRow = painted.Row((y + Half) % SampleCell);
            for (int x = 0; x < SampleCell; x++)
            {
                int shifted = (x + Half) % SampleCell;
                tile.Row(y)[x] = Vector4.Lerp(
                    Vector4.Lerp(shiftedRow[shifted], shiftedRow[x], own[x]), Vector4.Lerp(row[shifted], row[x], own[x]), own[y]);
            }
        }
        return tile;

        static float OwnShare(int place)
        {
            var (sin, cos) = MathF.SinCos((place + 0.5f) * MathF.PI / SampleCell);
            return MathF.Pow(sin, 6) / (MathF.Pow(sin, 6) + MathF.Pow(cos, 6));
        }
    }

    static Vector4 Wrapped(CanvasImage tile, Vector2 at)
    {
        int x = (int)MathF.Floor(at.X), y = (int)MathF.Floor(at.Y);
        var upper = Vector4.Lerp(Tap(x, y), Tap(x + 1, y), at.X - x);
        return Vector4.Lerp(upper, Vector4.Lerp(Tap(x, y + 1), Tap(x + 1, y + 1), at.X - x), at.Y - y);

        Vector4 Tap(int column, int row) => tile.Row((row + SampleCell) % SampleCell)[(column + SampleCell) % SampleCell];
    }
}
