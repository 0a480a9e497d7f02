namespace Engine;

/// <summary>Which way a picture is uncovered as <see cref="Picture.FillAmount"/> grows.</summary>
public enum PictureFill { Whole, ClockwiseFromTop, FromLeft, FromBottom }

/// <summary>A sprite or a raw texture, tinted; with neither, a plain rectangle of its colour.</summary>
public sealed class Picture : Graphic
{
    static readonly Vector2[] diagonals = [new(1, 1), new(1, -1), new(-1, 1), new(-1, -1)];

    public Sprite? Sprite { get; set; }

    /// <summary>Shown when there is no sprite: a render target, a photo.</summary>
    public Texture? Texture { get; set; }

    /// <summary>The part of <see cref="Texture"/> that is shown.</summary>
    public Rect Uv { get; set; } = new(0, 0, 1, 1);

    /// <summary>The texture is of a linear format, but its numbers are sRGB.</summary>
    public bool HoldsSrgb { get; set; }

    /// <summary>Whether the sprite's border keeps its size. Borders that do not fit shrink in proportion.</summary>
    public bool Sliced { get; set; }

    /// <summary>2 draws the border half as wide.</summary>
    public float BorderDensity { get; set; } = 1;

    /// <summary>Fits the picture into the rectangle, around the pivot, instead of stretching it.</summary>
    public bool KeepAspect { get; set; }

    public PictureFill Fill { get; set; }
    public float FillAmount { get; set; } = 1;

    internal Texture Shown => Sprite.IfAlive()?.Texture ?? (Texture is { Alive: true } ? Texture : Texture.White);

    /// <summary>Gives the rectangle the sprite's own size.</summary>
    public void UseOwnSize()
    {
        if (Sprite == null)
            return;
        Rect.AnchorMax = Rect.AnchorMin;
        Rect.Size = Sprite.Size;
    }

    internal Slices SlicesIn(Rect area)
    {
        var texels = new Vector2(Shown.Width, Shown.Height);
        var sprite = Sprite.IfAlive();
        var uv = sprite == null ? Uv : new Rect(sprite.Region.Min / texels, sprite.Region.Size / texels);
        var border = Sliced && sprite != null ? sprite.Border : default;
        if (KeepAspect && !Sliced)
            area = Fitted(area, Vector2.Abs(uv.Size * texels));

        float unitsPerTexel = Sprite.PlainDensity / ((sprite?.Density ?? Sprite.PlainDensity) * BorderDensity);
        // Both axes shrink alike, so that a low bar gets round ends and not oval ones.
        float room = MathF.Min(RoomFor(border.Left + border.Right, area.Width), RoomFor(border.Bottom + border.Top, area.Height));
        unitsPerTexel = MathF.Min(unitsPerTexel, room);
        return new Slices(
            Stops(area.X, area.XMax, border.Left * unitsPerTexel, border.Right * unitsPerTexel),
            Stops(area.Y, area.YMax, border.Bottom * unitsPerTexel, border.Top * unitsPerTexel),
            Stops(uv.X, uv.XMax, border.Left / texels.X, border.Right / texels.X),
            Stops(uv.Y, uv.YMax, border.Bottom / texels.Y, border.Top / texels.Y));
    }

    /// <summary>Whether some part of it has more texels than pixels.</summary>
    internal bool IsShrunk(in Placement place) =>
        Sliced || Shown.Height * (Sprite == null ? MathF.Abs(Uv.Height) : 1) > 1.01f * place.Area.Height * place.ToScreen.Y.Length();

    internal override void Draw(CanvasPen pen, Rect area)
    {
        // A picture whose sprite or texture was destroyed is gone with it, rather than a white ghost.
        bool gone = Sprite is { Alive: false } || (Sprite == null && Texture is { Alive: false });
        if (gone || area.Width <= 0 || area.Height <= 0)
            return;
        pen.SetPicture(this, area);
        if (Shadow != null)
            pen.DrawPicture(Shadow.Colour, Shadow.Offset, silhouette: true);
        for (int i = 0; Outline != null && i < diagonals.Length; i++)
            pen.DrawPicture(Outline.Colour, diagonals[i] * Outline.Width, silhouette: true);
        pen.DrawPicture(Colour.WithAlpha(1), default, silhouette: false);
    }

    Rect Fitted(Rect area, Vector2 shape)
    {
        var size = shape * MathF.Min(area.Width / shape.X, area.Height / shape.Y);
        return new Rect(area.Min + (area.Size - size) * Rect.Pivot, size);
    }

    static float RoomFor(float borders, float room) => borders > 0 ? MathF.Max(room, 0) / borders : float.PositiveInfinity;

    static Vector4 Stops(float from, float to, float before, float after) => new(from, from + before, to - after, to);
}

/// <summary>The four lines that cut a picture into nine, along each axis: where they lie on the canvas, and in the texture.</summary>
readonly record struct Slices(Vector4 X, Vector4 Y, Vector4 U, Vector4 V);
