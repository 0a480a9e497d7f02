namespace Velmora.MiniGames;

public sealed partial class VCanvas
{
    /// <summary>The glyphs of an opaque text lie at this many depths within their operation, by turns.</summary>
    const int GlyphLayers = 60;

    /// <summary>The width in the current font, without letter spacing.</summary>
    public float MeasureText(string? s) => Fonts.Measure(s, _s.Font);

    public int SpacingCount(string? s) => Fonts.SpacingCount(s);

    /// <summary>
    /// Draws one line in the fill's plain colour; gradients and shadows don't apply, nor the clip without <see cref="ClipsText"/>.
    /// strokeW thickens each letter by half of it on every side, and letterSpacing is added after each.
    /// </summary>
    public void FillText(string? s, float x, float y, float strokeW = 0, float letterSpacing = 0)
    {
        if (string.IsNullOrEmpty(s) || Unseen)
            return;
        var font = _s.Font;
        var line = Fonts.Layout(s, font);
        float em = MiniFonts.Em(font);
        float width = line.Width * em + (letterSpacing == 0 ? 0 : letterSpacing * SpacingCount(s));
        x -= width * _s.Align switch { TextAlign.Center => 0.5f, TextAlign.Right => 1, _ => 0 };
        if (_s.Baseline == TextBaseline.Middle)
            y += Fonts.MiddleOffset(font);

        float growth = MathF.Max(strokeW, 0) / 2;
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
        var field = GlyphAtlas.Find(glyph);
        float pixel = 1 / (em * _s.M.Scale * PixelScale);
        var box = glyph.Ink.Grown(growth + pixel).Within(field.Box);
        Span<Vector2> inEm = [new(box.X, box.YMax), box.Max, new(box.XMax, box.Y), box.Min];
        Span<Vector2> corners = stackalloc Vector2[4];
        for (int i = 0; i < 4; i++)
            corners[i] = _s.M.Apply(origin.X + inEm[i].X * em, origin.Y - inEm[i].Y * em);

        bool cut = _s.ClipsText && _s.Clip != null;
        if (cut)
        {
            Geo.ClipConvexInto(corners, _s.Clip!.AsSpan(), _clipScratch);
            if (_clipScratch.Count < 3)
                return;
        }
        var outline = cut ? _clipScratch.AsSpan() : corners;

        int slot = _pages.Slot(field.Page, Vertices.Indices.Length);
        int first = Vertices.Count;
        var shape = new Vector4(slot, growth * GlyphAtlas.TexelsPerEm, GlyphAtlas.Reach, 0);
        Vertices.AddPolygon(outline, z);
        Vertices.Describe(first, Ink(_s.Fill.Color), shape, default, Kind(VertexKind.Glyph));
        for (int i = 0; i < outline.Length; i++)
        {
            var place = cut ? box.Min + box.Size * ShareOf(corners, outline[i]) : inEm[i];
            Vertices.U0[first + i] = new Vector4(field.Uv.Min + (place - field.Box.Min) / field.Box.Size * field.Uv.Size, 0, 0);
        }
    }

    /// <summary>Where a point lies in a glyph's quad: (0, 0) at its last corner, the lower left, and (1, 1) at the upper right.</summary>
    static Vector2 ShareOf(ReadOnlySpan<Vector2> quad, Vector2 point)
    {
        Vector2 right = quad[2] - quad[3], up = quad[0] - quad[3], to = point - quad[3];
        float area = right.X * up.Y - right.Y * up.X;
        return area == 0 ? default : new Vector2(to.X * up.Y - to.Y * up.X, right.X * to.Y - right.Y * to.X) / area;
    }
}
