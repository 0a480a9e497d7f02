/*
 * Lists the badge pictures as pairs of a path and a painter, so that nothing is painted until a
 * painter is called. Paths walks the chores and then the repairs, giving each icon a bare sign and
 * one tile per suffix, and ends with the blank tiles. Repair picks the colour for both, and Tile
 * does the painting.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>
/// The tiles of the task badges: cream for cleaning and refinishing, red for a repair. Both stages get the same pictures.
/// </summary>
public static class BadgeArt
{
    public const string Prefix = "badge_";

    const float Size = 68, SignSize = 40;

    static readonly SKRect Face = SKRect.Create(7, 7.5f, 54, 49);
    static readonly string[] Suffixes = ["_phone", "_pc"];
    static readonly string[] Chores = ["brush", "sponge", "air", "wire", "vacuum", "scraper", "spray", "refinish", "sand"];
    static readonly string[] Repairs = [.. PuzzleLooks.Signed, PuzzleLooks.AnyRepair];

    /// <summary>
    /// Holds bare names such as "badge_brush_pc", without the "UI/" of Paths; the blank tiles and
    /// the signs are not among them.
    /// </summary>
    public static IEnumerable<string> Names => Chores.Concat(Repairs).SelectMany(icon => Suffixes.Select(suffix => Prefix + icon + suffix));

    public static IEnumerable<(string Path, Func<Sprite> Paint)> Paths
    {
        get
        {
            foreach (string icon in Chores.Concat(Repairs))
            {
                // The sign measures about 42.2 by 43.2, from the shares of 68.
                yield return (SignPath(icon), () => Signs.Picture(icon, 0.62f * Size, 0.635f * Size, Repair(icon)));
                foreach (string suffix in Suffixes)
                    yield return ($"UI/{Prefix}{icon}{suffix}", () => Tile(Repair(icon), icon));
            }
            foreach (string suffix in Suffixes)
            {
                yield return ($"UI/{Prefix}blank_red{suffix}", () => Tile(red: true, null));
                yield return ($"UI/{Prefix}blank_beige{suffix}", () => Tile(red: false, null));
            }
        }
    }

    /// <summary>
    /// Whatever is not in Chores counts as a repair, so a new chore missing from that list turns
    /// red.
    /// </summary>
    public static bool Repair(string icon) => Array.IndexOf(Chores, icon) < 0;

    /// <summary>The middle of a badge without its tile, for a strip of several.</summary>
    public static string SignPath(string icon) => "UI/sign_" + icon;

    static Sprite Tile(bool red, string? icon) => Sprite.Paint(Size, Size, kept: new Border(24), painter: canvas =>
    {
        var easel = new Easel(canvas);
        if (red)
            HudPieces.PaintTile(easel, Face, ["#F07C6C", "#E76055", "#DE5548"], "#B13C2E", "#8E2C20", gleam: 0.35f);
        else
            HudPieces.PaintCreamTile(easel, Face);
        // The sign is centred on the face at (34, 32), not on the picture, whose middle lies at
        // (34, 34).
        if (icon != null)
            Signs.Paint(easel, icon, Face.MidX, Face.MidY, SignSize, rimmed: red);
    });
}
