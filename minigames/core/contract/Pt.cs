namespace Velmora.MiniGames;

/// <summary>A point in stage units, y downwards.</summary>
public record struct Pt(float x, float y)
{
    public float x = x;
    public float y = y;

    public static implicit operator Vector2(Pt p) => new(p.x, p.y);

    public static implicit operator Pt(Vector2 v) => new(v.X, v.Y);

    public readonly Pt Moved(float dx, float dy) => new(x + dx, y + dy);

    /// <summary>So far away, at an angle in radians clockwise from the right.</summary>
    public readonly Pt Toward(float angle, float distance) => Moved(distance * MathF.Cos(angle), distance * MathF.Sin(angle));

    public readonly float DistanceTo(Pt other) => Vector2.Distance(this, other);

    public override readonly string ToString() => FormattableString.Invariant($"({x:0.##},{y:0.##})");
}
