/*
 * Keeps vertex floats in an array that only grows, with one stale stretch, counted in vertices,
 * that Set makes whole, Edit widens and MarkUploaded empties.
 */
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>One attribute of all vertices of a mesh. It keeps its memory when refilled, and knows which stretch the card lacks.</summary>
sealed class VertexStream
{
    float[] values = [];

    public int Components { get; private set; }
    public int Count { get; private set; }
    /// <summary>
    /// With StaleTo at 0 this means nothing is stale, so Edit's Min and Max need no special case.
    /// </summary>
    public int StaleFrom { get; private set; } = int.MaxValue;
    public int StaleTo { get; private set; }
    public Span<float> Floats => values.AsSpan(0, Count * Components);

    public Span<T> As<T>() where T : unmanaged => MemoryMarshal.Cast<float, T>(Floats);

    public void Set(ReadOnlySpan<float> source, int components)
    {
        // Growing copies nothing, as source replaces everything; from 100 floats, 120 get room for
        // 150.
        if (source.Length > values.Length)
            values = new float[values.Length == 0 ? source.Length : Math.Max(source.Length, values.Length * 3 / 2)];
        source.CopyTo(values);
        Components = source.IsEmpty ? 0 : components;
        Count = source.IsEmpty ? 0 : source.Length / components;
        (StaleFrom, StaleTo) = (0, Count);
    }

    /// <summary>
    /// T must span one vertex's Components floats, or the marks miscount; editing 2 to 4, then 10
    /// to 12, leaves 2 to 12 stale.
    /// </summary>
    public Span<T> Edit<T>(int first, int count) where T : unmanaged
    {
        var stretch = As<T>().Slice(first, count);
        StaleFrom = Math.Min(StaleFrom, first);
        StaleTo = Math.Max(StaleTo, first + count);
        return stretch;
    }

    public void MarkUploaded() => (StaleFrom, StaleTo) = (int.MaxValue, 0);
}
