/*
 * Turns a point of the canvas into distances along the tool's long and short ways, in texels, and
 * lets the profile give the strength there.
 */
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Velmora.Look;

/// <summary>A tool's face, drawn flat on the layer.</summary>
readonly struct ShapeStamp : IStamp
{
    readonly Vector2 centre, toLong, toShort;
    readonly ToolProfile profile;

    public ShapeStamp(Vector2 centre, in ToolFace face, float strength)
    {
        var half = new Vector2(face.U.Length(), face.V.Length());
        (this.centre, profile) = (centre, new ToolProfile(half, face, texel: 1, strength));
        // These are the rows of the inverse of the matrix (U, V), scaled to texels, so U and V
        // must not be parallel. U (4, 0) and V (0, 2) give Det 8 and the rows (1, 0) and (0, 1).
        toLong = new Vector2(face.V.Y, -face.V.X) * (half.X / face.Det);
        toShort = new Vector2(-face.U.Y, face.U.X) * (half.Y / face.Det);
        var extents = Vector2.Abs(face.U) + Vector2.Abs(face.V) + new Vector2(profile.Feather);
        Box = new Rect(centre - extents, 2 * extents);
    }

    public Rect Box { get; }

    public float StrengthAt(float x, float y) => StrengthAt(Vector128.CreateScalar(x), y).ToScalar();

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Vector128<float> StrengthAt(Vector128<float> x, float y)
    {
        x -= Vector128.Create(centre.X);
        y -= centre.Y;
        return profile.StrengthAt(x * toLong.X + Vector128.Create(y * toLong.Y), x * toShort.X + Vector128.Create(y * toShort.Y));
    }
}
