namespace Engine;

/// <summary>A shader with values for it. Blend, cull and depth are values like any other, under the names given at each.</summary>
public sealed class Material : ShaderValues
{
    int? queue;
    HashSet<string>? passesOff;
    Dictionary<string, string>? tags;

    public Material(Shader shader)
    {
        Shader = shader;
        Name = shader.Name;
    }

    /// <summary>An unknown name gives one line in the log and a plain stand-in.</summary>
    public Material(string shaderName) : this(Shader.Get(shaderName)) { }

    public Material(Material source) : this(source.Shader)
    {
        CopyFrom(source);
        Name = source.Name;
        queue = source.queue;
        passesOff = source.passesOff is null ? null : [.. source.passesOff];
        tags = source.tags is null ? null : new(source.tags);
    }

    public Shader Shader
    {
        get;
        set => (field, Changes) = (value, Changes + 1);
    }

    /// <summary>See <see cref="RenderQueue"/>. The shader's own until set; a negative number goes back to that.</summary>
    public int Queue
    {
        get => queue ?? Shader.Queue;
        set => (queue, Changes) = (value < 0 ? null : value, Changes + 1);
    }

    /// <summary>The colour that the shader calls its main one, whatever its name there.</summary>
    public Colour Colour
    {
        get => GetColour(Shader.MainColour);
        set => Set(Shader.MainColour, value);
    }

    /// <summary>The texture that the shader calls its main one.</summary>
    public Texture? Texture
    {
        get => GetTexture(Shader.MainTexture);
        set => Set(Shader.MainTexture, value);
    }

    /// <summary>_SrcBlend and _DstBlend.</summary>
    public Blend Blend
    {
        get => new((BlendFactor)GetFloat(DrawState.SourceBlend), (BlendFactor)GetFloat(DrawState.TargetBlend));
        set
        {
            Set(DrawState.SourceBlend, (float)value.Source);
            Set(DrawState.TargetBlend, (float)value.Target);
        }
    }

    /// <summary>_Cull.</summary>
    public Cull Cull
    {
        get => (Cull)GetFloat(DrawState.Cull);
        set => Set(DrawState.Cull, (float)value);
    }

    /// <summary>_ZTest.</summary>
    public Comparison DepthTest
    {
        get => (Comparison)GetFloat(DrawState.DepthTest);
        set => Set(DrawState.DepthTest, (float)value);
    }

    /// <summary>_ZWrite.</summary>
    public bool DepthWrite
    {
        get => GetFloat(DrawState.DepthWrite) != 0;
        set => Set(DrawState.DepthWrite, value ? 1 : 0);
    }

    /// <summary>_ColorMask.</summary>
    public ColourMask ColourMask
    {
        get => (ColourMask)GetFloat(DrawState.ColourMask);
        set => Set(DrawState.ColourMask, (float)value);
    }

    /// <summary>_OffsetFactor and _OffsetUnits; negative numbers bring a surface nearer.</summary>
    public (float Factor, float Units) DepthOffset
    {
        get => (GetFloat(DrawState.OffsetFactor), GetFloat(DrawState.OffsetUnits));
        set
        {
            Set(DrawState.OffsetFactor, value.Factor);
            Set(DrawState.OffsetUnits, value.Units);
        }
    }

    /// <summary>An opaque, lit material of one colour.</summary>
    public static Material Lit(Colour colour, float roughness = 0.5f, float metal = 0, float clearCoat = 0)
    {
        var material = new Material(clearCoat > 0 ? Shader.ClearCoatName : Shader.LitName) { Colour = colour };
        material.Set("roughnessFactor", roughness);
        material.Set("metallicFactor", metal);
        if (clearCoat > 0)
        {
            material.Set("clearcoatFactor", clearCoat);
            material.Set("clearcoatRoughnessFactor", 0.12f);
        }
        return material;
    }

    /// <summary>Whether the shader declares the property.</summary>
    public bool Has(PropertyId id) => Shader.Has(id);

    /// <summary>Blends the material over what lies behind it, after all that is opaque.</summary>
    public void MakeTransparent()
    {
        Set("_Surface", 1);
        Blend = Blend.Alpha;
        DepthWrite = false;
        Queue = RenderQueue.Transparent;
    }

    public bool IsPassOn(string pass) => passesOff?.Contains(pass) != true;

    public void SetPass(string pass, bool on)
    {
        if (on ? passesOff?.Remove(pass) == true : (passesOff ??= []).Add(pass))
            Changes++;
    }

    /// <summary>A note for the game's own use; "" when there is none.</summary>
    public string GetTag(string tag) => tags?.GetValueOrDefault(tag) ?? "";

    public void SetTag(string tag, string value) => (tags ??= [])[tag] = value;

    /// <summary>The keywords NO_name of the textures that a draw would find unset.</summary>
    internal ulong LackedTextures(ShaderValues? overrides)
    {
        ulong lacked = 0;
        foreach (var (texture, keyword) in Shader.Source.OptionalTextures)
        {
            if ((overrides?.IsSet(texture) == true ? overrides : this).GetTexture(texture) is null)
                lacked |= keyword;
        }
        return lacked;
    }

    private protected override ShaderValue Default(PropertyId id) =>
        Shader.PropertyOf(id)?.Default ?? new ShaderValue { Numbers = new Vector4(DrawState.Default(id), 0, 0, 0) };
}
