namespace Engine;

/// <summary>Where a glyph's distance field lies: its page, its box in em from the pen, and its box on the page.</summary>
public readonly record struct AtlasGlyph(Texture Page, Rect Box, Rect Uv);

/// <summary>The distance fields of all glyphs that have been drawn. A glyph never moves; a full page gets a successor.</summary>
[Lasts(As.Cache)]
public static class GlyphAtlas
{
    public const int TexelsPerEm = DistanceField.Em;

    /// <summary>A stored 0 lies this many texels outside a glyph's edge, a stored 1 as many inside.</summary>
    public const int Reach = DistanceField.Reach;

    const int Side = 2048;

    static readonly Dictionary<Glyph, AtlasGlyph> placed = [];
    static Texture? page;
    static int x, y, shelfHeight;

    public static AtlasGlyph Find(Glyph glyph)
    {
        if (!placed.TryGetValue(glyph, out var found))
            placed[glyph] = found = Place(new DistanceField(glyph));
        return found;
    }

    static AtlasGlyph Place(DistanceField field)
    {
        if (x + field.Width > Side)
            (x, y, shelfHeight) = (0, y + shelfHeight, 0);
        if (page == null || y + field.Height > Side)
        {
            page = new Texture(Side, Side, TextureFormat.R8) { Name = "Glyphs", Wrap = TextureWrap.Clamp };
            (x, y, shelfHeight) = (0, 0, 0);
        }
        page.Write<byte>(x, y, field.Width, field.Height, field.Texels);

        // The quad ends at the middles of the outermost texels, so that it never reads a neighbour's.
        var size = new Vector2(field.Width - 1, field.Height - 1);
        var box = new Rect(new Vector2(field.Left + 0.5f, field.Bottom + 0.5f) / DistanceField.Em, size / DistanceField.Em);
        var uv = new Rect(new Vector2(x + 0.5f, y + 0.5f) / Side, size / Side);
        x += field.Width;
        shelfHeight = Math.Max(shelfHeight, field.Height);
        return new AtlasGlyph(page, box, uv);
    }
}
