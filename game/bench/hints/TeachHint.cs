namespace Velmora.Bench;

/// <summary>Where and how the lessons' hand shows a gesture. Points are stage points.</summary>
/// <param name="full">A drag is shown at its whole length.</param>
/// <param name="brush">The lesson is on brushing.</param>
public readonly record struct TeachHint(
    Vector2 at, string text, string gesture, Vector2 dir = default, bool full = false, bool brush = false);
