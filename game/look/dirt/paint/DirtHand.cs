using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.IO.Compression;
using System.Runtime.InteropServices;

namespace Velmora.Look;

/// <summary>
/// Dust painted by hand: for each texel a target alpha, and how strongly it is held to that. The two planes of bytes are deflated.
/// Inline, that reads "side:Base64"; a file begins with the side in two bytes, the low one first.
/// </summary>
public static class DirtHand
{
    public const string HandDir = "Dirt/Hand";

    const string Ending = ".bytes";

    /// <summary>The inline form of a plan's dust, which is either that already or the name of a file.</summary>
    public static string? Resolve(string? dust)
    {
        if (string.IsNullOrEmpty(dust) || IsInline(dust))
            return dust == "" ? null : dust;
        if (Resources.Bytes($"{HandDir}/{dust}{Ending}") is { Length: > 2 } file)
            return Inline(BinaryPrimitives.ReadUInt16LittleEndian(file), file.AsSpan(2));
        Log.Warn($"[dirt] hand dust '{dust}' is not in the app (Resources/Dirt/Hand): the part keeps its made dust");
        return null;
    }

    public static bool IsInline([NotNullWhen(true)] string? text) => SideOf(text) != null;

    public static bool Decode(string? text, out int side, [NotNullWhen(true)] out byte[]? target, [NotNullWhen(true)] out byte[]? hold)
    {
        (side, target, hold) = (0, null, null);
        if (SideOf(text) is not (>= 8 and <= 1024 and int stated) || PayloadOf(text!) is not { } payload)
            return false;
        byte[] planes = new byte[2 * stated * stated];
        try
        {
            using var stream = new DeflateStream(new MemoryStream(payload), CompressionMode.Decompress);
            stream.ReadExactly(planes);
        }
        catch (Exception fault) when (fault is InvalidDataException or IOException)
        {
            return false;
        }
        (side, target, hold) = (stated, planes[..(stated * stated)], planes[(stated * stated)..]);
        return true;
    }

    /// <summary>None when nothing is held.</summary>
    public static string? Encode(int side, byte[] target, byte[]? hold)
    {
        if (hold == null || !hold.ContainsAnyExcept((byte)0))
            return null;
        var payload = new MemoryStream();
        using (var stream = new DeflateStream(payload, CompressionLevel.Optimal))
        {
            stream.Write(target, 0, side * side);
            stream.Write(hold, 0, side * side);
        }
        return Inline(side, payload.ToArray());
    }

    public static byte[]? ToFile(string? text) =>
        SideOf(text) is { } side && PayloadOf(text!) is { } payload ? [(byte)side, (byte)(side >> 8), .. payload] : null;

    public static string NameFor(string key, string part) => $"{key}-{part}";
    public static string ProjectPath(string name) => $"content/{HandDir}/{name}{Ending}";

    /// <summary>Moves each held texel's alpha to its target. It keeps its colour; one with hardly any dirt takes the mean.</summary>
    public static void Apply(float[] px, int layerSide, int side, byte[]? target, byte[]? hold, Vector3 mean)
    {
        if (layerSide != side || target == null || hold == null)
            return;
        var texels = MemoryMarshal.Cast<float, Vector4>(px.AsSpan());
        for (int texel = 0; texel < side * side; texel++)
        {
            if (hold[texel] == 0)
                continue;
            float alpha = texels[texel].W;
            var colour = alpha > 0.04f ? texels[texel].AsVector3() / alpha : mean;
            texels[texel] = new Vector4(colour, 1) * Maths.Clamp01(alpha + hold[texel] / 255f * (target[texel] / 255f - alpha));
        }
    }

    /// <summary>The colour of the dirt that is clearly there.</summary>
    public static Vector3 Mean(float[] px)
    {
        Vector4 sum = default;
        foreach (var texel in MemoryMarshal.Cast<float, Vector4>(px.AsSpan()))
            sum += texel.W >= 0.2f ? texel : default;
        return sum.W >= 0.001f ? sum.AsVector3() / sum.W : new Vector3(0.62f, 0.57f, 0.49f);
    }

    static string Inline(int side, ReadOnlySpan<byte> payload) => $"{side}:{Convert.ToBase64String(payload)}";

    static int? SideOf(string? text) =>
        text?.IndexOf(':') is > 0 and int colon
            && int.TryParse(text.AsSpan(0, colon), CultureInfo.InvariantCulture, out int side) ? side : null;

    static byte[]? PayloadOf(string text)
    {
        byte[] bytes = new byte[text.Length];
        return Convert.TryFromBase64Chars(text.AsSpan(text.IndexOf(':') + 1), bytes, out int count) ? bytes[..count] : null;
    }
}
