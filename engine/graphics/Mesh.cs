using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A stretch of a mesh's indices that is drawn with one material.</summary>
public readonly record struct Submesh(int First, int Count);

/// <summary>
/// Triangles, always readable. Each attribute is a stream of its own, so one that was never set costs nothing (colours then read as
/// white in a shader, the others as zero). The front of triangle a, b, c is the side that cross(b - a, c - a) points to.
/// Setting a stream copies, and allocates only when it grows; the <c>Edit</c> calls rewrite a stretch in place.
/// </summary>
public sealed partial class Mesh : Asset
{
    public const int UvSets = 5;
    internal const int PositionStream = 0, NormalStream = 1, TangentStream = 2, ColourStream = 3, FirstUvStream = 4;
    internal const int StreamCount = FirstUvStream + UvSets;

    static readonly VertexStream Missing = new();

    readonly VertexStream?[] streams = new VertexStream?[StreamCount];
    readonly List<Submesh> submeshes = [];
    int[] indices = [];
    int indexCount;
    Bounds? bounds;

    public Mesh(string name = "") => Name = name;

    /// <summary>Changes whenever positions or indices do.</summary>
    public int Version { get; private set; }

    /// <summary>A hint for the card that the mesh is rewritten often.</summary>
    public bool Dynamic { get; set; }

    /// <summary>
    /// From its vertices to the space of the whole thing that it is a part of, in which wear and paint lie; zero for what has none.
    /// </summary>
    public Matrix4x4 ToWhole { get; set; }

    public int VertexCount => Stream(PositionStream).Count;
    public int TriangleCount => indexCount / 3;
    public int SubmeshCount => submeshes.Count;

    public ReadOnlySpan<Vector3> Positions => Stream(PositionStream).As<Vector3>();
    public ReadOnlySpan<Vector3> Normals => Stream(NormalStream).As<Vector3>();
    public ReadOnlySpan<Vector4> Tangents => Stream(TangentStream).As<Vector4>();

    /// <summary>Shaders get these numbers as they are; the lit ones take them for linear light.</summary>
    public ReadOnlySpan<Colour> Colours => Stream(ColourStream).As<Colour>();

    /// <summary>Three a triangle, all submeshes one after another.</summary>
    public ReadOnlySpan<int> Indices => indices.AsSpan(0, indexCount);

    /// <summary>The box round the positions, unless one was set since they last changed.</summary>
    public Bounds Bounds
    {
        get => bounds ??= VertexCount == 0 ? default : Bounds.Of(Positions);
        set => bounds = value;
    }

    internal int IndexVersion { get; private set; }

    public void SetPositions(ReadOnlySpan<Vector3> positions)
    {
        SetStream(PositionStream, positions);
        PositionsChanged();
    }

    public void SetNormals(ReadOnlySpan<Vector3> normals) => SetStream(NormalStream, normals);
    public void SetTangents(ReadOnlySpan<Vector4> tangents) => SetStream(TangentStream, tangents);
    public void SetColours(ReadOnlySpan<Colour> colours) => SetStream(ColourStream, colours);
    public void SetUvs(int set, ReadOnlySpan<Vector2> uvs) => SetStream(UvStream(set), uvs);
    public void SetUvs(int set, ReadOnlySpan<Vector3> uvs) => SetStream(UvStream(set), uvs);
    public void SetUvs(int set, ReadOnlySpan<Vector4> uvs) => SetStream(UvStream(set), uvs);

    public Span<Vector3> EditPositions(int first, int count)
    {
        PositionsChanged();
        return OwnStream(PositionStream).Edit<Vector3>(first, count);
    }

    public Span<Colour> EditColours(int first, int count) => OwnStream(ColourStream).Edit<Colour>(first, count);

    /// <summary><typeparamref name="T"/> is the vector type that the set was filled with.</summary>
    public Span<T> EditUvs<T>(int set, int first, int count) where T : unmanaged => UvsOfType<T>(set).Edit<T>(first, count);

    /// <summary>Empty when the mesh lacks the set; else <typeparamref name="T"/> is the vector type that it was filled with.</summary>
    public ReadOnlySpan<T> Uvs<T>(int set) where T : unmanaged => HasUvs(set) ? UvsOfType<T>(set).As<T>() : [];

    public bool HasUvs(int set) => UvComponents(set) > 0;

    /// <summary>2 to 4, or 0 when the mesh lacks the set.</summary>
    public int UvComponents(int set) => Stream(UvStream(set)).Components;

    /// <summary>The first two components of one vertex's UV, whatever the set's width; zero when there is none.</summary>
    public Vector2 UvAt(int set, int vertex)
    {
        var stream = Stream(UvStream(set));
        return vertex < stream.Count ? new Vector2(stream.Floats[(vertex * stream.Components)..]) : default;
    }

    /// <summary><see cref="UvAt"/> of every vertex.</summary>
    internal Vector2[] CopyUvs(int set)
    {
        var stream = Stream(UvStream(set));
        var uvs = new Vector2[VertexCount];
        ReadOnlySpan<float> floats = stream.Floats;
        for (int vertex = 0, count = Math.Min(uvs.Length, stream.Count), step = stream.Components; vertex < count; vertex++)
            uvs[vertex] = new Vector2(floats[vertex * step], floats[vertex * step + 1]);
        return uvs;
    }

    /// <summary>Replaces all triangles by one submesh.</summary>
    public void SetIndices(ReadOnlySpan<int> triangles)
    {
        indexCount = 0;
        submeshes.Clear();
        AddSubmesh(triangles);
    }

    /// <summary>Replaces all triangles, and says how they are divided.</summary>
    public void SetIndices(ReadOnlySpan<int> triangles, ReadOnlySpan<Submesh> parts)
    {
        foreach (var part in parts)
        {
            if (part.First < 0 || part.Count < 0 || part.First + part.Count > triangles.Length)
                throw new ArgumentException($"{part} lies outside the {triangles.Length} indices of {this}.");
        }
        SetIndices(triangles);
        submeshes.Clear();
        submeshes.AddRange(parts);
    }

    public void AddSubmesh(ReadOnlySpan<int> triangles)
    {
        int needed = indexCount + triangles.Length;
        if (needed > indices.Length)
            Array.Resize(ref indices, Math.Max(needed, indices.Length * 3 / 2));
        triangles.CopyTo(indices.AsSpan(indexCount));
        submeshes.Add(new Submesh(indexCount, triangles.Length));
        indexCount = needed;
        IndexVersion++;
        Version++;
    }

    public Submesh SubmeshAt(int submesh) => submeshes[submesh];

    public ReadOnlySpan<int> IndicesOf(int submesh) => indices.AsSpan(submeshes[submesh].First, submeshes[submesh].Count);

    /// <summary>Which submesh holds a triangle, counted through the whole mesh as a ray's hit does; -1 if none.</summary>
    public int SubmeshOfTriangle(int triangle)
    {
        for (int i = 0; i < submeshes.Count; i++)
        {
            if ((uint)(triangle * 3 - submeshes[i].First) < (uint)submeshes[i].Count)
                return i;
        }
        return -1;
    }

    /// <summary>Empties the mesh and keeps its memory for the next filling.</summary>
    public void Clear()
    {
        foreach (var stream in streams)
            stream?.Set([], 0);
        indexCount = 0;
        submeshes.Clear();
        IndexVersion++;
        PositionsChanged();
    }

    public Mesh Copy()
    {
        var copy = new Mesh(Name) { Dynamic = Dynamic, ToWhole = ToWhole, bounds = bounds };
        for (int i = 0; i < StreamCount; i++)
        {
            if (streams[i] is { } stream)
                copy.OwnStream(i).Set(stream.Floats, stream.Components);
        }
        copy.SetIndices(Indices, CollectionsMarshal.AsSpan(submeshes));
        return copy;
    }

    /// <summary>A copy in which each triangle has three vertices of its own, with all streams and submeshes.</summary>
    public Mesh Unshared()
    {
        var copy = new Mesh(Name) { ToWhole = ToWhole };
        for (int i = 0; i < StreamCount; i++)
        {
            if (streams[i] is not { Count: > 0 } stream || stream.Count != VertexCount)
                continue;
            int width = stream.Components;
            float[] spread = new float[indexCount * width];
            for (int corner = 0; corner < indexCount; corner++)
                stream.Floats.Slice(indices[corner] * width, width).CopyTo(spread.AsSpan(corner * width));
            copy.OwnStream(i).Set(spread, width);
        }
        copy.SetIndices(Enumerable.Range(0, indexCount).ToArray(), CollectionsMarshal.AsSpan(submeshes));
        return copy;
    }

    /// <summary>Gives each vertex the mean normal of its triangles, weighted by their areas.</summary>
    public void ComputeNormals()
    {
        var positions = Positions;
        var normals = new Vector3[positions.Length];
        for (int i = 0; i + 2 < indexCount; i += 3)
        {
            var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
            var face = Vector3.Cross(positions[b] - positions[a], positions[c] - positions[a]);
            normals[a] += face;
            normals[b] += face;
            normals[c] += face;
        }
        foreach (ref var normal in normals.AsSpan())
            normal = UnitOr(normal, Vector3.UnitY);
        SetNormals(normals);
    }

    /// <summary>Tangents along u of set 0; w is the sign that turns cross(normal, tangent) into the direction of v.</summary>
    public void ComputeTangents()
    {
        if (Normals.Length != VertexCount)
            ComputeNormals();
        var positions = Positions;
        var alongU = new Vector3[VertexCount];
        var alongV = new Vector3[VertexCount];
        for (int i = 0; i + 2 < indexCount; i += 3)
        {
            var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
            Vector3 toB = positions[b] - positions[a], toC = positions[c] - positions[a];
            Vector2 uvToB = UvAt(0, b) - UvAt(0, a), uvToC = UvAt(0, c) - UvAt(0, a);
            float side = uvToB.X * uvToC.Y - uvToC.X * uvToB.Y < 0 ? -1 : 1;
            foreach (int vertex in indices.AsSpan(i, 3))
            {
                alongU[vertex] += (toB * uvToC.Y - toC * uvToB.Y) * side;
                alongV[vertex] += (toC * uvToB.X - toB * uvToC.X) * side;
            }
        }

        var tangents = new Vector4[VertexCount];
        for (int i = 0; i < tangents.Length; i++)
        {
            var normal = Normals[i];
            var tangent = UnitOr(alongU[i] - normal * Vector3.Dot(normal, alongU[i]), Vector3.UnitX);
            tangents[i] = new Vector4(tangent, Vector3.Dot(Vector3.Cross(normal, tangent), alongV[i]) < 0 ? -1 : 1);
        }
        SetTangents(tangents);
    }

    internal VertexStream Stream(int index) => streams[index] ?? Missing;

    VertexStream OwnStream(int index) => streams[index] ??= new VertexStream();

    void SetStream<T>(int index, ReadOnlySpan<T> values) where T : unmanaged =>
        OwnStream(index).Set(MemoryMarshal.Cast<T, float>(values), Unsafe.SizeOf<T>() / sizeof(float));

    static int UvStream(int set) => (uint)set < UvSets ? FirstUvStream + set : throw new ArgumentOutOfRangeException(nameof(set));

    VertexStream UvsOfType<T>(int set)
    {
        if (UvComponents(set) * sizeof(float) != Unsafe.SizeOf<T>())
            throw new InvalidOperationException($"UV set {set} of {this} has {UvComponents(set)} components: it is no {typeof(T).Name}.");
        return Stream(UvStream(set));
    }

    void PositionsChanged()
    {
        bounds = null;
        Version++;
    }

    // The faces of a tiny screw have areas far below the length at which other vectors count as zero.
    static Vector3 UnitOr(Vector3 vector, Vector3 fallback) => vector.LengthSquared() > 1e-30f ? Vector3.Normalize(vector) : fallback;
}
