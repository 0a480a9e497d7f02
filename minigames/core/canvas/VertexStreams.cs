namespace Velmora.MiniGames;

/// <summary>How the canvas shader reads a vertex. docs/minigames.md says what the streams hold for each.</summary>
public enum VertexKind { Solid, Linear, Radial, Shadow, Glyph, Pattern, Mask }

/// <summary>The triangles of one frame, in the form that the mesh takes. The arrays only ever grow.</summary>
public sealed class VertexStreams
{
    const int FirstCapacity = 4096;

    Vector3[] _pos = new Vector3[FirstCapacity];
    Colour[] _col = new Colour[FirstCapacity];
    Vector4[] _u0 = new Vector4[FirstCapacity];
    Vector4[] _u1 = new Vector4[FirstCapacity];
    Vector4[] _u2 = new Vector4[FirstCapacity];
    Vector4[] _u3 = new Vector4[FirstCapacity];
    int[] _idx = new int[FirstCapacity * 2];
    int _indexCount;

    public int Count { get; private set; }

    public Span<Vector3> Positions => _pos.AsSpan(0, Count);

    public Span<Colour> Colours => _col.AsSpan(0, Count);

    public Span<Vector4> U0 => _u0.AsSpan(0, Count);

    public Span<Vector4> U1 => _u1.AsSpan(0, Count);

    public Span<Vector4> U2 => _u2.AsSpan(0, Count);

    /// <summary>The kind, 1 when the vertex adds its colour, and two values of the kind's own.</summary>
    public Span<Vector4> U3 => _u3.AsSpan(0, Count);

    public Span<int> Indices => _idx.AsSpan(0, _indexCount);

    internal void Clear() => Count = _indexCount = 0;

    /// <summary>Adds triangles of three corners each. Fans and quads, which nearly everything is made of, share their vertices.</summary>
    internal void AddTriangles(ReadOnlySpan<Vector2> corners, float z)
    {
        Reserve(corners.Length, corners.Length);
        var pos = _pos;
        int[] idx = _idx;
        int count = Count;
        int at = _indexCount;
        int hub = 0;
        for (int i = 0; i + 2 < corners.Length; i += 3)
        {
            bool fanGoesOn = i > 0 && corners[i] == corners[i - 3] && corners[i + 1] == corners[i - 1];
            if (!fanGoesOn)
            {
                hub = count;
                pos[count++] = new Vector3(corners[i], z);
                pos[count++] = new Vector3(corners[i + 1], z);
            }
            idx[at++] = hub;
            idx[at++] = count - 1;
            idx[at++] = count;
            pos[count++] = new Vector3(corners[i + 2], z);
        }
        Count = count;
        _indexCount = at;
    }

    /// <summary>Adds a convex polygon; nothing for fewer than three corners.</summary>
    internal void AddPolygon(ReadOnlySpan<Vector2> corners, float z)
    {
        if (corners.Length < 3)
            return;
        Reserve(corners.Length, corners.Length * 3);
        for (int i = 2; i < corners.Length; i++)
        {
            _idx[_indexCount++] = Count;
            _idx[_indexCount++] = Count + i - 1;
            _idx[_indexCount++] = Count + i;
        }
        foreach (var corner in corners)
            _pos[Count++] = new Vector3(corner, z);
    }

    /// <summary>Gives the vertices from first on everything that they have in common, and clears their <see cref="U0"/>.</summary>
    internal void Describe(int first, Colour colour, Vector4 u1, Vector4 u2, Vector4 u3)
    {
        Colours[first..].Fill(colour);
        U0[first..].Clear();
        U1[first..].Fill(u1);
        U2[first..].Fill(u2);
        U3[first..].Fill(u3);
    }

    void Reserve(int vertices, int indices)
    {
        if (_indexCount + indices > _idx.Length)
            Array.Resize(ref _idx, (_indexCount + indices) * 2);
        if (Count + vertices <= _pos.Length)
            return;
        int capacity = (Count + vertices) * 2;
        Array.Resize(ref _pos, capacity);
        Array.Resize(ref _col, capacity);
        Array.Resize(ref _u0, capacity);
        Array.Resize(ref _u1, capacity);
        Array.Resize(ref _u2, capacity);
        Array.Resize(ref _u3, capacity);
    }
}
