using SkiaSharp;

namespace Engine;

/// <summary>The texels at each edge of a sprite that keep their size when it is stretched.</summary>
public readonly record struct Border(float Left, float Bottom, float Right, float Top)
{
    public Border(float all) : this(all, all, all, all) { }
}

/// <summary>A part of a texture with the measures that a <see cref="Picture"/> needs. It lives as long as its texture.</summary>
public sealed class Sprite(Texture texture) : IAlive
{
    /// <summary>At this <see cref="Density"/> a texel is one canvas unit.</summary>
    public const float PlainDensity = 100;

    public Texture Texture => texture;
    public bool Alive => texture.Alive;
    public string Name { get; init; } = texture.Name;

    /// <summary>In texels, from the lower left.</summary>
    public Rect Region { get; init; } = new(0, 0, texture.Width, texture.Height);

    public Border Border { get; init; }
    public Vector2 Pivot { get; init; } = new(0.5f);

    /// <summary>Texels to a hundred canvas units: 300 for art with three pixels a unit.</summary>
    public float Density { get; init; } = PlainDensity;

    /// <summary>Its own size in canvas units.</summary>
    public Vector2 Size => Region.Size * PlainDensity / Density;

    /// <summary>
    /// Lets a painter paint a picture of that many units (origin top left, y down). <paramref name="kept"/> is the border in units.
    /// To be found by a path: <c>Resources.AddPainter(path, () => Sprite.Paint(...))</c>.
    /// </summary>
    public static Sprite Paint(float width, float height, Action<SKCanvas> painter, Border kept = default, float pixelsPerUnit = 3)
    {
        int across = Math.Max(1, (int)MathF.Round(width * pixelsPerUnit));
        int down = Math.Max(1, (int)MathF.Round(height * pixelsPerUnit));
        var texture = Texture.Paint(across, down, mips: true, painter: canvas =>
        {
            canvas.Scale(across / width, down / height);
            painter(canvas);
        });
        texture.DropsPixels = true;
        var texels = new Vector4(kept.Left, kept.Bottom, kept.Right, kept.Top) * pixelsPerUnit;
        return new Sprite(texture) { Density = pixelsPerUnit * PlainDensity, Border = new Border(texels.X, texels.Y, texels.Z, texels.W) };
    }

    /// <summary>The same picture with other borders.</summary>
    public Sprite With(Border border) => new(texture) { Name = Name, Region = Region, Pivot = Pivot, Density = Density, Border = border };
}
