namespace Engine;

/// <summary>The same shape once more, behind. <see cref="Offset"/> is in canvas units, y up.</summary>
public sealed class DropShadow(Colour colour, Vector2 offset)
{
    public Colour Colour { get; set; } = colour;
    public Vector2 Offset { get; set; } = offset;
}

/// <summary>A rim of another colour, <see cref="Width"/> canvas units wide.</summary>
public sealed class Rim(Colour colour, float width)
{
    public Colour Colour { get; set; } = colour;
    public float Width { get; set; } = width;
}

/// <summary>Something that a canvas draws. Changing its colour, shadow or outline rebuilds nothing.</summary>
public abstract class Graphic : CanvasPart
{
    /// <summary>Its alpha fades shadow and outline too.</summary>
    public Colour Colour { get; set; } = Colour.White;

    public DropShadow? Shadow { get; set; }
    public Rim? Outline { get; set; }

    /// <summary>In place of the canvas's own; its shader includes canvas.glsl.</summary>
    public Material? Material { get; set; }

    /// <summary>Brings its mesh up to date.</summary>
    internal virtual void Prepare(Rect area) { }

    internal abstract void Draw(CanvasPen pen, Rect area);

    protected override void OnCopied()
    {
        base.OnCopied();
        Shadow = Shadow == null ? null : new DropShadow(Shadow.Colour, Shadow.Offset);
        Outline = Outline == null ? null : new Rim(Outline.Colour, Outline.Width);
    }
}
