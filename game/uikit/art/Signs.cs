using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>
/// The small coloured pictures of tools, puzzles and things, by name. Each is drawn round the origin in a box of 40 units.
/// </summary>
public static class Signs
{
    public const float Size = 40;

    static readonly Dictionary<string, (Action<Easel> Paint, float Slant)> signs = new()
    {
        ["brush"] = (ToolSigns.Brush, 45),
        ["sponge"] = (ToolSigns.Sponge, -14),
        ["air"] = (ToolSigns.AirDuster, -14),
        ["wire"] = (ToolSigns.WireBrush, -35),
        ["vacuum"] = (ToolSigns.Vacuum, 32),
        ["scraper"] = (ToolSigns.Scraper, 45),
        ["spray"] = (ToolSigns.SprayGun, -4),
        ["refinish"] = (ToolSigns.Can, 14),
        ["sand"] = (ToolSigns.SandingBlock, -14),
        ["palette"] = (ToolSigns.Palette, 0),
        ["screwdriver"] = (ToolSigns.Screwdriver, 45),
        [PuzzleLooks.AnyRepair] = (ToolSigns.Spanner, 45),
        ["sparkle"] = (ThingSigns.Sparkles, 0),
        ["target"] = (ThingSigns.Target, 0),
        ["flip"] = (ThingSigns.Round, 0),
        ["back"] = (ThingSigns.Back, 0),
        ["cog"] = (ThingSigns.Cog, 0),
        ["bolt"] = (ThingSigns.Bolt, 0),
        ["palm"] = (ThingSigns.Palm, 8),
        ["shop"] = (ThingSigns.Shop, 0),
        ["advert"] = (ThingSigns.Advert, -6),
        ["globe"] = (ThingSigns.Globe, 12),
        ["sun"] = (ThingSigns.Sun, 0),
        ["rain"] = (ThingSigns.Rain, 0),
        ["afternoon"] = (ThingSigns.Afternoon, 0),
        ["cash"] = (ThingSigns.Cash, -8),
        ["hint"] = (ThingSigns.Bulb, 0),
    };

    static Signs()
    {
        foreach (string game in PuzzleLooks.Signed)
            signs[game] = (PuzzleLooks.All[game].Sign!, PuzzleLooks.All[game].Slant);
    }

    public static IEnumerable<string> Names => signs.Keys;

    /// <summary>Paints a sign of that size round a point, with a cream rim where it must stand out from a strong colour.</summary>
    public static void Paint(Easel easel, string name, float x, float y, float size, bool rimmed = false)
    {
        var (paint, slant) = signs[name];
        using (easel.At(x, y, size / Size, slant))
        {
            if (rimmed)
                easel.Rimmed("#FFF8E8", 1.5f, paint);
            else
                paint(easel);
        }
    }

    /// <summary>A new picture with the sign in its middle.</summary>
    public static Sprite Picture(string name, float w, float h, bool rimmed = false) =>
        Sprite.Paint(w, h, canvas => Paint(new Easel(canvas), name, w / 2, h / 2, MathF.Min(w, h) * 0.94f, rimmed));

    public static Piece AsPiece(string name) =>
        new(margin: 0, kept: 0, (Easel easel, SKRect box) => Paint(easel, name, box.MidX, box.MidY, box.Width));
}
