/*
 * Paints each dirt look except Dust3D onto a canvas, and lays it, like the two photos, over a
 * light and a dark half of one sheet. The photos are preloaded before anything asks for them.
 */
namespace Look;

/// <summary>Every look's recipe as it leaves the painter, on a light and on a dark ground, and the two pictures of rust.</summary>
sealed class DirtRecipesScene : Exhibit
{
    const int Side = 170;

    protected override int StripColumns => 6;

    protected override void Show()
    {
        WebDirtLooks.Preload();
        foreach (var look in Enum.GetValues<DirtLook>().Except([DirtLook.Dust3D]))
        {
            var dirt = new Canvas2D(Side, Side);
            // The seed depends on the look alone, so a recipe gets the same random numbers in each
            // run.
            DirtLooks.Paint(look, dirt, Seeded.Rng((int)look + 3), new Rect(0, 0, Side, Side), 1);
            AddOnBothGrounds(dirt.img);
        }
        AddOnBothGrounds(WebDirtLooks.Photo("rust_coarse")!);
        AddOnBothGrounds(WebDirtLooks.Photo("rusty_metal")!);
    }

    void AddOnBothGrounds(CanvasImage dirt)
    {
        var sheet = new Canvas2D(2 * Side, Side);
        // The index picks the half: light from x = 0, dark from x = 170.
        foreach (var (i, ground) in new[] { 0xEFE6D2, 0x24424A }.Index())
        {
            sheet.Fill(Colour.Hex(ground));
            sheet.FillRect(i * Side, 0, Side, Side);
            sheet.DrawImage(dirt, i * Side, 0, Side, Side);
        }
        var bytes = new Colour32[sheet.W * sheet.H];
        sheet.ToColors(bytes, flipY: true, premultiplied: false);
        var picture = new Texture(sheet.W, sheet.H);
        picture.Write<Colour32>(bytes);
        AddToStrip(picture);
    }
}
