namespace Velmora.Device;

/// <summary>What the encoder keeps of a model, and how finely.</summary>
public sealed class QE_ModelQuantize
{
    /// <summary>How far a vertex may move, as a share of the model's longest side.</summary>
    public double positionTolerance = 1e-5;

    public double uvTolerance = 2e-5;
    public int normalBits = 12;
    public bool keepNormals = true;
    public bool keepUv0 = true;
    public bool keepUv1 = true;
    public bool dropUvWithoutTexture;
    public bool keepColors = true;

    /// <summary>Store a mesh as a moved copy of an earlier one where that is shorter.</summary>
    public bool reuseCopies = true;

    /// <summary>When off, unused vertices are dropped and equal ones merged.</summary>
    public bool preserveVertexCount = true;

    public QE_ModelQuantize Clone() => (QE_ModelQuantize)MemberwiseClone();
}
