using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Moves a letter's corners (lower left, lower right, upper left, upper right), and gives its opacity.</summary>
/// <param name="index">Its place in the text.</param>
/// <param name="baseline">The height on which it stands.</param>
public delegate float LetterWarp(int index, float baseline, Span<Vector3> corners);

/// <summary>A set text as a quad for each glyph, with one submesh for each page of the atlas that it uses.</summary>
sealed class TextMesh
{
    static readonly List<Vector3> positions = [];
    static readonly List<Vector4> uvs = [];
    static readonly List<Colour> colours = [];
    static readonly List<int> indices = [];
    static readonly List<Submesh> submeshes = [];

    /// <summary>A UV's z is 1 where the vertex colour comes from a tag and replaces the text's own; its w is the glyph's growth.</summary>
    public Mesh Mesh { get; } = new("Text") { Dynamic = true };

    public List<Texture> Pages { get; } = [];

    /// <summary>How far the distance field reaches beyond a letter, in the text's units.</summary>
    public float Reach { get; private set; }

    public void Build(TextLayout layout, int characters, LetterWarp? warp = null)
    {
        Reach = layout.Em * GlyphAtlas.Reach / GlyphAtlas.TexelsPerEm;
        Pages.Clear();
        foreach (ref readonly var placed in layout.Glyphs)
        {
            var page = GlyphAtlas.Find(placed.Glyph).Page;
            if (!Pages.Contains(page))
                Pages.Add(page);
        }

        foreach (var page in Pages)
        {
            int first = indices.Count;
            foreach (ref readonly var placed in layout.Glyphs)
            {
                var entry = GlyphAtlas.Find(placed.Glyph);
                if (entry.Page == page && placed.Index < characters)
                    AddQuad(placed, entry, layout.Em, warp);
            }
            submeshes.Add(new Submesh(first, indices.Count - first));
        }
        HandOver();
    }

    static void AddQuad(in PlacedGlyph placed, in AtlasGlyph entry, float em, LetterWarp? warp)
    {
        int first = positions.Count;
        ReadOnlySpan<int> triangles = [first, first + 1, first + 2, first + 2, first + 1, first + 3];
        indices.AddRange(triangles);
        for (int corner = 0; corner < 4; corner++)
        {
            var share = new Vector2(corner % 2, corner / 2);
            var point = (entry.Box.Min + entry.Box.Size * share) * em;
            point.X += placed.Italic ? point.Y * TextLayout.Slant : 0;
            positions.Add(new Vector3(placed.Position + point, 0));
            bool hasOwnColour = placed.Colour != null || placed.Gradient != null;
            uvs.Add(new Vector4(entry.Uv.Min + entry.Uv.Size * share, hasOwnColour ? 1 : 0, placed.Growth));
            colours.Add((placed.Gradient?.At(corner) ?? placed.Colour)?.Linear ?? Colour.White);
        }
        if (warp == null)
            return;
        float opacity = warp(placed.Index, placed.Position.Y, CollectionsMarshal.AsSpan(positions)[first..]);
        foreach (ref var colour in CollectionsMarshal.AsSpan(colours)[first..])
            colour.A *= opacity;
    }

    void HandOver()
    {
        Mesh.SetPositions(CollectionsMarshal.AsSpan(positions));
        Mesh.SetUvs(0, CollectionsMarshal.AsSpan(uvs));
        Mesh.SetColours(CollectionsMarshal.AsSpan(colours));
        Mesh.SetIndices(CollectionsMarshal.AsSpan(indices), CollectionsMarshal.AsSpan(submeshes));
        positions.Clear();
        uvs.Clear();
        colours.Clear();
        indices.Clear();
        submeshes.Clear();
    }
}
