/*
 * Draws a canvas's flattened graphics one after another, in list order. Draw stores a graphic's
 * place and material, sets its opacity and clipping, and calls the graphic, which calls back into
 * the pen to draw itself. Those callbacks read the stored place and material, so they belong
 * inside Draw. One set of shader values serves all graphics and keeps what the last one left, so
 * whatever the next one depends on has to be set again.
 */
namespace Engine;

/// <summary>A graphic as its canvas last found it.</summary>
readonly record struct PlacedGraphic(Graphic Graphic, Placement Place, float Opacity, Clipping Clipping);

/// <summary>Hands graphics to the card, with the values that content/shaders/include/canvas.glsl reads.</summary>
sealed class CanvasPen
{
    static readonly PropertyId PlaceId = "_Place", ScreenId = "_Screen", TintId = "_Tint", SilhouetteId = "_Silhouette";
    static readonly PropertyId OpacityId = "_Opacity", SlicesId = "_Slices", PictureId = "_Picture", EdgesId = "_Edges";
    static readonly PropertyId ClipBoxId = "_ClipBox", ClipFrameId = "_ClipFrame", ShapeId = "_Shape", ShapePictureId = "_ShapePicture";
    static readonly PropertyId FieldId = "_Field";

    readonly Material pictures = new("Canvas/Picture"), texts = new("Canvas/Text");
    readonly Mesh nineSlices = MakeGrid();
    readonly ShaderValues values = new();
    Placement place;
    Material? material;

    [field: Lasts(As.Cache)] public static CanvasPen Shared => field ??= new CanvasPen();

    /// <summary>Draws over the current viewport, which stands for <paramref name="pixels"/>.</summary>
    public void Draw(ReadOnlySpan<PlacedGraphic> graphics, Vector2 pixels)
    {
        values.Set(ScreenId, pixels);
        foreach (ref readonly var placed in graphics)
        {
            // Group opacity times the graphic's own alpha: 0.5 and 0.5 give 0.25. This one value
            // fades every layer of the graphic, which is why Label passes its tint with alpha 1.
            // At 0 the graphic isn't called at all, so a label's mesh isn't brought up to date
            // either.
            float opacity = placed.Opacity * placed.Graphic.Colour.A;
            if (opacity <= 0)
                continue;
            (place, material) = (placed.Place, placed.Graphic.Material.IfAlive());
            values.Set(OpacityId, MathF.Min(opacity, 1));
            SetClipping(placed.Clipping);
            placed.Graphic.Draw(this, place.Area);
        }
    }

    /// <summary>
    /// Leaves the texture, slices and keywords in the shared values, where DrawPicture finds them.
    /// </summary>
    public void SetPicture(Picture picture, Rect area)
    {
        var slices = picture.SlicesIn(area);
        values.Set(PictureId, picture.Shown);
        values.Set(SlicesId, [slices.X, slices.Y, slices.U, slices.V]);
        values.Set(EdgesId, new Vector3(place.Turned ? 1 : 0, (int)picture.Fill, picture.FillAmount));

        // A software driver pays for every branch at every pixel, so each picture gets only the code that it needs.
        bool plain = picture.Shown == Texture.White;
        bool withoutMips = !plain && !picture.Shown.HasMips && picture.IsShrunk(place);
        SetKind(plain, withoutMips, picture.HoldsSrgb, edged: place.Turned || picture.Fill != PictureFill.Whole);
    }

    public void DrawPicture(Colour tint, Vector2 offset, bool silhouette)
    {
        SetInk(tint, offset, silhouette);
        // The mesh holds only grid numbers from 0 to 3 and the matrix is the identity, so size and
        // position come from _Slices and _Place.
        Gpu.Draw(nineSlices, material ?? pictures, Matrix4x4.Identity, overrides: values);
    }

    public void DrawText(TextMesh text, Colour tint, Vector2 offset, float growth, bool silhouette)
    {
        SetInk(tint, offset, silhouette);
        SetKind(plain: false, withoutMips: false, holdsSrgb: false, edged: false);
        values.Set(FieldId, new Vector2(text.Reach, growth));
        // Submesh i holds the letters of page i, so each page costs a draw of its own.
        for (int i = 0; i < text.Pages.Count; i++)
        {
            values.Set(PictureId, text.Pages[i]);
            Gpu.Draw(text.Mesh, text.Mesh.SubmeshAt(i), material ?? texts, Matrix4x4.Identity, overrides: values);
        }
    }

    void SetKind(bool plain, bool withoutMips, bool holdsSrgb, bool edged)
    {
        values.SetKeyword("PLAIN", plain);
        values.SetKeyword("WITHOUT_MIPS", withoutMips);
        values.SetKeyword("HOLDS_SRGB", holdsSrgb);
        values.SetKeyword("EDGED", edged);
    }

    void SetInk(Colour tint, Vector2 offset, bool silhouette)
    {
        // The offset comes before the place, so it is in canvas units and turns and scales with
        // the graphic: at scale 2, (3, -3) moves a shadow by 6 pixels each way.
        var toScreen = Matrix3x2.CreateTranslation(offset) * place.ToScreen;
        values.Set(PlaceId, [RowX(toScreen), RowY(toScreen)]);
        values.Set(TintId, tint);
        values.Set(SilhouetteId, silhouette ? 1 : 0);
    }

    void SetClipping(in Clipping clipping)
    {
        values.SetKeyword("CLIPPED", clipping.Cuts);
        values.SetKeyword("SHAPED", clipping.Shape != null);
        // A shape never comes without Cuts, so both keywords are off here and the old clip values
        // can stay.
        if (!clipping.Cuts)
            return;
        // The inverse takes a pixel back into the frame's own space, where a turned rectangle is
        // upright and can cut exactly.
        Matrix3x2.Invert(clipping.Frame.ToScreen, out var toFrame);
        values.Set(ClipBoxId, Edges(clipping.Box));
        values.Set(ClipFrameId, [RowX(toFrame), RowY(toFrame), Edges(clipping.Frame.Area), new Vector4(clipping.Softness, 0, 0)]);
        if (clipping.Shape is not { } shape)
            return;
        Matrix3x2.Invert(clipping.ShapePlace.ToScreen, out var toShape);
        var slices = shape.SlicesIn(clipping.ShapePlace.Area);
        values.Set(ShapeId, [RowX(toShape), RowY(toShape), slices.X, slices.Y, slices.U, slices.V]);
        values.Set(ShapePictureId, shape.Shown);
    }

    /// <summary>
    /// The factors of x, y and 1 that give the new x; the dot product with (x, y, 1, 0) is the
    /// transformed coordinate.
    /// </summary>
    static Vector4 RowX(in Matrix3x2 matrix) => new(matrix.M11, matrix.M21, matrix.M31, 0);

    static Vector4 RowY(in Matrix3x2 matrix) => new(matrix.M12, matrix.M22, matrix.M32, 0);

    static Vector4 Edges(Rect rect) => new(rect.X, rect.Y, rect.XMax, rect.YMax);

    static Mesh MakeGrid()
    {
        // Corners of the nine cells in a 4 by 4 grid of points; 3 and 7 are missing because
        // nothing lies to their right. Corner 5 gives the triangles 5, 6, 9 and 9, 6, 10.
        int[] lowerLeftCorners = [0, 1, 2, 4, 5, 6, 8, 9, 10];
        var grid = new Mesh("Nine slices");
        grid.SetPositions([.. Enumerable.Range(0, 16).Select(i => new Vector3(i % 4, i / 4, 0))]);
        grid.SetIndices([.. lowerLeftCorners.SelectMany(i => new[] { i, i + 1, i + 4, i + 4, i + 1, i + 5 })]);
        return grid;
    }
}
