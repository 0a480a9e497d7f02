using System.Runtime.Intrinsics;

namespace Velmora.Look;

/// <summary>How strongly a flat stamp works at each point of a canvas.</summary>
interface IStamp
{
    /// <summary>Outside of this it does nothing.</summary>
    Rect Box { get; }

    float StrengthAt(float x, float y);

    /// <summary>At four points of a row.</summary>
    Vector128<float> StrengthAt(Vector128<float> x, float y);
}
