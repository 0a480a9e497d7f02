using System.Collections.Concurrent;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>One input of a shader: up to four numbers, a texture or an array.</summary>
struct ShaderValue
{
    public static readonly Vector4 Untiled = new(1, 1, 0, 0);

    public Vector4 Numbers;
    public Texture? Texture;
    public float[]? Array;
    public bool IsColour;
}

/// <summary>
/// Inputs for shaders by name. A draw looks for each first in the renderer's overrides, then in the material, then, unless the
/// shader declares it as a property with a default, in <see cref="Shader.Globals"/>. What is missing reads as zero.
/// </summary>
public class ShaderValues : Asset
{
    [Lasts(As.Cache)] static readonly ConcurrentDictionary<int, PropertyId> Tilings = new();

    readonly Dictionary<int, ShaderValue> values = [];

    public bool IsEmpty => values.Count == 0;

    public IEnumerable<Texture> Textures => values.Values.Select(value => value.Texture).OfType<Texture>();

    /// <summary>The keywords that are on, a bit each.</summary>
    internal ulong Keywords
    {
        get;
        private set
        {
            Changes += field == value ? 0 : 1;
            field = value;
        }
    }

    /// <summary>How often a value has become another one.</summary>
    [field: Lasts(As.Count)]
    private protected int Changes { get; set; }

    public void Set(PropertyId id, float value) => Set(id, new Vector4(value, 0, 0, 0));
    public void Set(PropertyId id, Vector2 value) => Set(id, new Vector4(value, 0, 0));
    public void Set(PropertyId id, Vector3 value) => Set(id, new Vector4(value, 0));
    public void Set(PropertyId id, Vector4 value) => Put(id, new ShaderValue { Numbers = value });
    public void Set(PropertyId id, Matrix4x4 value) => Set(id, MemoryMarshal.CreateReadOnlySpan(ref value.M11, 16));
    public void Set(PropertyId id, ReadOnlySpan<Vector4> array) => Set(id, MemoryMarshal.Cast<Vector4, float>(array));

    /// <summary>An sRGB colour, which reaches the shader as linear light; only an <c>hdr</c> property takes it unconverted.</summary>
    public void Set(PropertyId id, Colour value) => Put(id, new ShaderValue { Numbers = value.Rgba, IsColour = true });

    public void Set(PropertyId id, Texture? texture) => Put(id, new ShaderValue { Texture = texture });

    public void Set(PropertyId id, ReadOnlySpan<float> array)
    {
        ref var value = ref CollectionsMarshal.GetValueRefOrAddDefault(values, id.Number, out _);
        if (value.Array?.Length != array.Length)
            value.Array = new float[array.Length];
        Changes += array.SequenceEqual(value.Array) ? 0 : 1;
        array.CopyTo(value.Array);
    }

    /// <summary>Of the texture <paramref name="id"/>: the same as setting the vector of its name with "_ST" appended.</summary>
    public void SetTiling(PropertyId id, Vector2 scale, Vector2 offset) =>
        Set(TilingOf(id), new Vector4(scale.X, scale.Y, offset.X, offset.Y));

    public float GetFloat(PropertyId id) => Find(id).Numbers.X;
    public Vector4 GetVector(PropertyId id) => Find(id).Numbers;
    public ReadOnlySpan<float> GetFloats(PropertyId id) => Find(id).Array;
    public ReadOnlySpan<Vector4> GetVectors(PropertyId id) => MemoryMarshal.Cast<float, Vector4>(GetFloats(id));
    public Colour GetColour(PropertyId id) => Colour.From(GetVector(id));

    /// <summary>Null when none was set or it was destroyed; the shader then sees its default.</summary>
    public Texture? GetTexture(PropertyId id) =>
        TryGet(id, out var value) && value.Texture is { Alive: true } ? value.Texture : null;

    /// <summary>Scale in x and y, offset in z and w.</summary>
    public Vector4 GetTiling(PropertyId id) => TryGet(TilingOf(id), out var value) ? value.Numbers : ShaderValue.Untiled;

    public bool IsSet(PropertyId id) => values.ContainsKey(id.Number);

    public void Remove(PropertyId id) => Changes += values.Remove(id.Number) ? 1 : 0;

    public void Clear()
    {
        values.Clear();
        Changes++;
        Keywords = 0;
    }

    /// <summary>A keyword that is on here or in the globals is defined in the shaders that list it.</summary>
    public void SetKeyword(string keyword, bool on) =>
        Keywords = on ? Keywords | ShaderKeywords.BitOf(keyword) : Keywords & ~ShaderKeywords.BitOf(keyword);

    public IEnumerable<string> KeywordNames => ShaderKeywords.NamesOf(Keywords);

    public bool HasKeyword(string keyword) => (Keywords & ShaderKeywords.BitOf(keyword)) != 0;

    /// <summary>Replaces all values and keywords.</summary>
    public void CopyFrom(ShaderValues source)
    {
        if (source == this)
            return;
        values.Clear();
        Changes++;
        foreach (var (number, value) in source.values)
            values[number] = value with { Array = value.Array?.ToArray() };
        Keywords = source.Keywords;
    }

    /// <summary>Adds what stays the same as long as a draw with these values would look the same.</summary>
    internal void AddState(ref HashCode state)
    {
        state.Add(Id);
        state.Add(Changes);
        foreach (var value in values.Values)
        {
            if (value.Texture is { } texture)
                state.Add((texture.Changes, texture.Alive));
        }
    }

    /// <summary>Two numbers that stay the same as long as all values do, but for the ignored ones.</summary>
    internal (int Numbers, int Pictures) StateWithout(HashSet<int> ignored)
    {
        HashCode numbers = new(), pictures = new();
        foreach (var (number, value) in values)
        {
            if (ignored.Contains(number))
                continue;
            numbers.Add(value.Numbers);
            numbers.AddBytes(MemoryMarshal.AsBytes(value.Array.AsSpan()));
            pictures.Add((value.Texture?.Id, value.Texture?.Changes));
        }
        return (numbers.ToHashCode(), pictures.ToHashCode());
    }

    internal bool TryGet(PropertyId id, out ShaderValue value) => values.TryGetValue(id.Number, out value);

    private protected virtual ShaderValue Default(PropertyId id) => default;

    void Put(PropertyId id, in ShaderValue value)
    {
        ref var kept = ref CollectionsMarshal.GetValueRefOrAddDefault(values, id.Number, out bool exists);
        bool isSame = exists && kept.Array is null
            && (kept.Numbers, kept.Texture, kept.IsColour) == (value.Numbers, value.Texture, value.IsColour);
        Changes += isSame ? 0 : 1;
        kept = value;
    }

    ShaderValue Find(PropertyId id) => TryGet(id, out var value) ? value : Default(id);

    static PropertyId TilingOf(PropertyId texture) => Tilings.GetOrAdd(texture.Number, static (_, id) => id.Name + "_ST", texture);
}
