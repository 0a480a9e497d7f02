namespace Velmora.Look;

/// <summary>The working face of a tool as it lies on the layer.</summary>
/// <param name="U">Half its long way, in texels.</param>
/// <param name="V">Half its short way.</param>
/// <param name="Round">The radius of its corners, as a share of V.</param>
/// <param name="Feather">Its soft edge, as a share of V.</param>
/// <param name="Streaks">How deep the lines of its bristles are, 0 to 1.</param>
readonly record struct ToolFace(Vector2 U, Vector2 V, float Round, float Feather, float Streaks, bool Blade)
{
    public float Det => TexelMath.Cross(U, V);
}
