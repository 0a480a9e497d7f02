namespace Velmora.MiniGames;

/// <summary>A rectangle by its top-left corner and size, in stage units, y downwards.</summary>
public record struct Box(float x, float y, float w, float h)
{
    public float x = x;
    public float y = y;
    public float w = w;
    public float h = h;

    public readonly float Right => x + w;

    public readonly float Bottom => y + h;

    public readonly Pt Centre => new(x + w / 2, y + h / 2);

    public static Box Square(Pt centre, float half) => new(centre.x - half, centre.y - half, 2 * half, 2 * half);

    public readonly Box Grown(float margin) => new(x - margin, y - margin, w + 2 * margin, h + 2 * margin);

    /// <summary>Top left, top right, bottom left, bottom right, moved inwards by inset.</summary>
    public readonly Pt Corner(int corner, float inset) =>
        new(corner % 2 == 0 ? x + inset : Right - inset, corner < 2 ? y + inset : Bottom - inset);

    /// <summary>The nearest point that it holds.</summary>
    public readonly Pt Clamp(Pt p) => new(Math.Clamp(p.x, x, Right), Math.Clamp(p.y, y, Bottom));

    /// <summary>The edges count as inside.</summary>
    public readonly bool Holds(Pt p) => p.x >= x && p.x <= Right && p.y >= y && p.y <= Bottom;

    public override readonly string ToString() => FormattableString.Invariant($"({x:0.##},{y:0.##} {w:0.##}x{h:0.##})");
}
