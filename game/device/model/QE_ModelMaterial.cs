namespace Velmora.Device;

public enum QE_ModelShader : byte { Metallic, Specular, Unlit, Clearcoat }

public enum QE_ModelAlpha : byte { Opaque, Mask, Blend }

public enum QE_ModelImageFormat : byte { Unknown, Png, Jpg }

/// <summary>A material in the manner of glTF 2.0. Colours are linear.</summary>
public sealed class QE_ModelMaterial
{
    public string? name;
    public QE_ModelShader shader;
    public float[] baseColor = [1, 1, 1, 1];
    public float metallic = 1;
    public float roughness = 1;
    public float clearcoat;
    public float clearcoatRoughness;
    public float[] emissive = [0, 0, 0];
    public QE_ModelAlpha alphaMode;
    public float alphaCutoff;

    /// <summary>0 culls nothing, 1 front faces, 2 back faces.</summary>
    public byte cull = 2;

    /// <summary>The source had such a picture. It isn't kept: the build puts a white one in its place.</summary>
    public bool hasMetallicRoughness;

    public bool textureTransform;
    public QE_ModelTextureSlot? baseColorTexture;
    public QE_ModelTextureSlot? emissiveTexture;

    public bool hasTexture => hasMetallicRoughness || baseColorTexture != null || emissiveTexture != null;
}

public sealed class QE_ModelTextureSlot
{
    public int texture;

    /// <summary>Scale x, scale y, offset x, offset y.</summary>
    public float[] st = [1, 1, 0, 0];

    public float[] rotation = [0, 0];
    public byte texCoord;
}

/// <summary>A texture, held as the picture file that it came from.</summary>
public sealed class QE_ModelTexture
{
    public string? name;
    public QE_ModelImageFormat format;
    public byte[]? bytes;
    public int width;
    public int height;
    public bool linear;
    public bool mipmaps = true;

    /// <summary>0 repeat, 1 clamp, 2 mirror, 3 mirror once.</summary>
    public byte wrapU, wrapV;

    /// <summary>0 point, 1 bilinear, 2 trilinear.</summary>
    public byte filter = 1;

    public byte aniso = 1;
}
