/*
 * Carries one program input from the engine's values to GL. The constructor works out which
 * property the name belongs to; at each draw Send looks the value up with Find, then either binds
 * a texture to the unit that TakeUnit gave, or turns the value into floats for SendIfChanged. That
 * compares them with the copy in sent and calls the driver only on a difference. GL's uniform
 * calls act on the program in use, so this one's must be current, and a sampler needs TakeUnit
 * before its first Send.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>One input of a compiled program. It finds its value for a draw and tells the driver only when that has changed.</summary>
sealed unsafe class Uniform
{
    const string SizeSuffix = "_Size", PremultipliedSuffix = "_Premultiplied";

    /// <summary>
    /// One texel per shape other than flat, made when first needed and then shared by every
    /// uniform.
    /// </summary>
    static readonly Dictionary<TextureShape, Texture> EmptyOfShape = [];

    readonly PropertyId id;
    readonly ShaderProperty? property;
    readonly UniformType type;
    readonly int length, location;
    readonly string? textureFact;
    /// <summary>
    /// What the driver holds now. It starts as zeros, which is also what GL gives a uniform when
    /// its program is linked, so a first value of zero needs no call.
    /// </summary>
    readonly float[] sent;
    int unit;

    public Uniform(Shader shader, string name, UniformType type, int length, int location)
    {
        (this.type, this.length, this.location) = (type, length, location);
        // A name such as "_Src_Size" that the shader doesn't declare itself asks about the texture
        // "_Src": textureFact becomes "_Size" and id is cut to "_Src". If the shader does declare
        // the full name, it is an ordinary value.
        textureFact = Array.Find([SizeSuffix, PremultipliedSuffix], suffix => name.EndsWith(suffix) && !shader.Has(name));
        id = name[..^(textureFact?.Length ?? 0)];
        property = shader.PropertyOf(id);
        // At least four, because a single value is handed over as a whole Vector4 even for a
        // float. Two matrices take 2 * 16 = 32.
        sent = new float[Math.Max(4, Width * length)];
    }

    public bool IsTexture =>
        type is UniformType.Sampler2D or UniformType.Sampler2DMultisample or UniformType.Sampler2DArray or UniformType.Sampler3D;

    int Width => type switch
    {
        UniformType.FloatVec2 => 2,
        UniformType.FloatVec3 => 3,
        UniformType.FloatVec4 => 4,
        UniformType.FloatMat4 => 16,
        _ => 1,
    };

    public void TakeUnit(GL gl, int textureUnit) => gl.Uniform1(location, unit = textureUnit);

    public void Send(GL gl, Material material, ShaderValues? overrides)
    {
        var value = Find(material, overrides);
        if (IsTexture)
        {
            gl.ActiveTexture(TextureUnit.Texture0 + unit);
            if (type == UniformType.Sampler2DMultisample)
                (value.Texture as RenderTarget)?.BindSamples(gl);
            else
                TextureIn(value).Bind(gl);
        }
        else if (value.Array is not null)
        {
            // A longer array is cut to what the program has room for; a shorter one leaves zeros
            // behind it.
            SendIfChanged(gl, value.Array.AsSpan(0, Math.Min(value.Array.Length, sent.Length)));
        }
        else
        {
            var numbers = NumbersIn(value);
            SendIfChanged(gl, MemoryMarshal.CreateReadOnlySpan(ref numbers.X, 4));
        }
    }

    /// <summary>
    /// The first that knows the id wins: the draw's overrides, the material, the property's
    /// default, the globals. A declared property therefore never falls through to a global of the
    /// same name.
    /// </summary>
    ShaderValue Find(Material material, ShaderValues? overrides)
    {
        if ((overrides is not null && overrides.TryGet(id, out var value)) || material.TryGet(id, out value))
            return value;
        if (property is not null)
            return property.Default;
        Shader.Globals.TryGet(id, out value);
        return value;
    }

    Vector4 NumbersIn(in ShaderValue value)
    {
        if (textureFact is not null)
        {
            var texture = TextureIn(value);
            return textureFact == SizeSuffix
                ? new Vector4(texture.Width, texture.Height, 1f / texture.Width, 1f / texture.Height)
                : new Vector4(texture.Premultiplied ? 1 : 0);
        }
        // A declared property's kind decides, whatever the value says of itself. Only colours are
        // made linear; other numbers go as they are.
        bool isSrgb = property is null ? value.IsColour : property.Kind == PropertyKind.Colour;
        return isSrgb ? Colour.From(value.Numbers).Linear.Rgba : value.Numbers;
    }

    Texture TextureIn(in ShaderValue value)
    {
        var shape = type switch
        {
            UniformType.Sampler2DArray => TextureShape.Array,
            UniformType.Sampler3D => TextureShape.Volume,
            _ => TextureShape.Flat,
        };
        // What a draw reads from its own target is up to the card, so it gets the stand-in on all of them.
        if (value.Texture is { Alive: true } texture && texture != Gpu.Target && (texture.Shape == shape || textureFact is not null))
            return texture;
        if (shape == TextureShape.Flat)
            return property?.StandIn switch { "black" => Texture.Black, "clear" => Texture.Clear, _ => Texture.White };
        if (!EmptyOfShape.TryGetValue(shape, out var empty))
            EmptyOfShape[shape] = empty = new Texture(shape, 1, 1, 1, TextureFormat.Rgba8);
        return empty;
    }

    void SendIfChanged(GL gl, ReadOnlySpan<float> numbers)
    {
        // The tail has to be zero as well. If five numbers were sent last and the same first four
        // come now, the old fifth still counts as a change and is cleared.
        var rest = sent.AsSpan(numbers.Length);
        if (numbers.SequenceEqual(sent.AsSpan(0, numbers.Length)) && !rest.ContainsAnyExcept(0))
            return;
        numbers.CopyTo(sent);
        rest.Clear();
        fixed (float* values = sent)
        {
            switch (type)
            {
                case UniformType.Float: gl.Uniform1(location, (uint)length, values); break;
                case UniformType.FloatVec2: gl.Uniform2(location, (uint)length, values); break;
                case UniformType.FloatVec3: gl.Uniform3(location, (uint)length, values); break;
                case UniformType.FloatVec4: gl.Uniform4(location, (uint)length, values); break;
                case UniformType.FloatMat4: gl.UniformMatrix4(location, (uint)length, false, values); break;
                case UniformType.Int or UniformType.Bool: gl.Uniform1(location, (int)values[0]); break;
            }
        }
    }
}
