using System.Runtime.InteropServices;

namespace Velmora.Look;

/// <summary>Premultiplied float pixels, row by row from the top. Nothing clamps them before they are read out.</summary>
public sealed class CanvasImage(int w, int h)
{
    public readonly int W = w, H = h;

    /// <summary>Channel c of pixel (x, y) is at 4 (x + y W) + c.</summary>
    public readonly float[] px = new float[w * h * 4];

    /// <summary>The same memory, a pixel an entry.</summary>
    public Span<Vector4> Pixels => MemoryMarshal.Cast<float, Vector4>(px.AsSpan());

    public Span<Vector4> Row(int y) => Pixels.Slice(y * W, W);

    public float Alpha(int x, int y) => px[4 * (x + y * W) + 3];

    public void Clear() => Array.Clear(px);

    /// <summary>The rectangle must lie inside the image.</summary>
    public void Clear(RectInt r)
    {
        if (r.IsEmpty)
            return;
        for (int y = r.YMin; y < r.YMax; y++)
            Row(y).Slice(r.XMin, r.Width).Clear();
    }
}
