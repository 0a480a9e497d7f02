namespace Velmora.MiniGames;

public sealed partial class VCanvas
{
    /// <summary>The glyphs of an opaque text lie at this many depths within their operation, by turns.</summary>
    const int GlyphLayers = 60;

    /// <summary>The width in the current font, without letter spacing.</summary>
    public float MeasureText(string? s) => Fonts.Measure(s, _s.Font);

    public int SpacingCount(string? s) => Fonts.SpacingCount(s);

    /// <summary>
    /// Draws one line in the fill's plain colour; gradients, shadows and the clip don't apply. strokeW thickens each letter by half
    /// of it on every side, and letterSpacing is added after each.
    /// </summary>
    public void FillText(string? s, float x, float y, float strokeW = 0, float letterSpacing = 0)
    {
        if (string.IsNullOrEmpty(s))
            return;
        FontSpec font = _s.Font;
        MiniFonts.Line line = Fonts.Layout(s, font);
        float em = MiniFonts.Em(font);
        float width = line.Width * em + (letterSpacing == 0 ? 0 : letterSpacing * SpacingCount(s));
        x -= width * _s.Align switch { TextAlign.Center => 0.5f, TextAlign.Right => 1, _ => 0 };
        if (_s.Baseline == TextBaseline.Middle)
            y += Fonts.MiddleOffset(font);

        float growth = (MathF.Max(strokeW, 0) + Fonts.Embolden(font) * MiniFonts.EffectiveSize(font)) / 2;
        // At one depth, a letter's faint fringe would keep its neighbour out and leave a seam where they join. Opaque ink may
        // be laid twice, so there each letter lies a little nearer than the last.
        float layerStep = Ink(_s.Fill.Color).A >= 1 && !_s.Lighter ? 1f / (GlyphLayers + 4) : 0;
        for (int i = 0; i < line.Glyphs.Length && em * _s.M.Scale > 0; i++)
        {
            var (glyph, pen, step) = line.Glyphs[i];
            var origin = new Vector2(x + pen.X * em + letterSpacing * step, y - pen.Y * em);
            EmitGlyph(glyph, origin, em, growth / em, Z + i % GlyphLayers * layerStep);
        }
        Ops++;
    }

    /// <summary>A quad around the glyph's ink, its growth (in em) and its smoothed edge, on the glyph's distance field.</summary>
    void EmitGlyph(Glyph glyph, Vector2 origin, float em, float growth, float z)
    {
        AtlasGlyph field = GlyphAtlas.Find(glyph);
        float pixel = 1 / (em * _s.M.Scale * PixelScale);
        Rect box = glyph.Ink.Grown(growth + pixel).Within(field.Box);
        Span<Vector2> inEm = [new(box.X, box.YMax), box.Max, new(box.XMax, box.Y), box.Min];
        Span<Vector2> corners = stackalloc Vector2[4];
        for (int i = 0; i < 4; i++)
            corners[i] = _s.M.Apply(origin.X + inEm[i].X * em, origin.Y - inEm[i].Y * em);

        int slot = _pages.Slot(field.Page, Vertices.Indices.Length);
        int first = Vertices.Count;
        var shape = new Vector4(slot, growth * GlyphAtlas.TexelsPerEm, GlyphAtlas.Reach, 0);
        Vertices.AddPolygon(corners, z);
        Vertices.Describe(first, Ink(_s.Fill.Color), shape, default, Kind(VertexKind.Glyph));
        for (int i = 0; i < 4; i++)
            Vertices.U0[first + i] = new Vector4(field.Uv.Min + (inEm[i] - field.Box.Min) / field.Box.Size * field.Uv.Size, 0, 0);
    }
}
