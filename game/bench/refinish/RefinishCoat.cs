namespace Velmora.Bench;

/// <summary>The new finish on a worn surface.</summary>
public sealed class RefinishCoat
{
    /// <summary>The old finish must be sanded off first.</summary>
    public bool sand;

    public void Bind() { }

    /// <summary>The share of what the camera sees of it that is covered at least to this level.</summary>
    public float Coverage(Camera camera, float level) => 0;
}
