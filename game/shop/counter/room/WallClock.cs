/*
 * Paints the time into a pixel sheet that is kept and filled anew at each Draw, then shows it on
 * the clock's face. Without a layout nothing is drawn; without glyphs the bare ground is shown,
 * because Blit ignores a missing sheet.
 */
namespace Velmora.Shop;

/// <summary>The digital clock on the shop's wall.</summary>
public sealed class WallClock(MeshRenderer face)
{
    public const int Width = 256, Height = 100;

    /// <summary>The sheet has a group of <c>chars</c> for each of the five places, side by side in cells.</summary>
    internal sealed record Layout(string bg, string chars, int cell, int[] slotX);

    readonly PixelSheet clockPx = new(Width, Height);
    readonly PixelSheet? glyphs = PixelSheet.Load("Counter/clock_glyphs");
    readonly Layout? layout = ReadLayout();
    Texture? clockTex;

    /// <summary>
    /// Hours wrap at midnight: minute 1510 is 25:10 and reads 01:10.
    /// </summary>
    public static string TextOf(int minute) => FormattableString.Invariant($"{minute / 60 % 24:00}:{minute % 60:00}");

    internal static Layout? ReadLayout() => UiKit.Json("Counter/clock")?.ToObject<Layout>();

    public void Draw(int minute)
    {
        if (layout == null)
            return;
        var ground = UiKit.Hex(layout.bg);
        Array.Fill(clockPx.Pixels, new Colour32(Colour.ToByte(ground.R), Colour.ToByte(ground.G), Colour.ToByte(ground.B), 255));
        string text = TextOf(minute);
        for (int slot = 0; slot < layout.slotX.Length; slot++)
        {
            // Each place has its own group of glyphs: with 11 chars, glyph 5 in slot 3 is cell 3 *
            // 11 + 5 = 38. A character that chars lacks leaves its place empty.
            if (layout.chars.IndexOf(text[slot]) is >= 0 and int glyph)
                clockPx.Blit(glyphs, (slot * layout.chars.Length + glyph) * layout.cell, layout.cell, layout.slotX[slot], 0);
        }
        clockPx.ShowOn(face, ref clockTex, "clock");
    }
}
