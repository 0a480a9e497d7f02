/*
 * Pairs the paths of the bench's display pictures with painters that run only when called. Most
 * painters draw on a fresh canvas from back to front, shadow and side before face and sign, while
 * the small icons come straight from Signs. BarShare keeps the bar's place as shares, which Ticket
 * turns back into the paper's units.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The pictures of the ticket, the cash display and the shop tile. Their boxes stand in content/Bench/layout.json.</summary>
public static class HudArt
{
    const float PaperWidth = 188, PaperHeight = 132;

    /// <summary>What is drawn of a tile, inside its rectangle.</summary>
    public static readonly Rect ButtonFace = new(8, 6, 56, 61);

    static readonly SKRect PaperFace = SKRect.Create(9.5f, 10, 167.5f, 101);

    public static IEnumerable<(string Path, Func<Sprite> Paint)> Paths =>
    [
        ("Hud2d/ticket_phone", () => Ticket(BarShare(pc: false))),
        ("Hud2d/ticket_pc", () => Ticket(BarShare(pc: true))),
        ("Hud2d/ticket_phone_nobar", () => Ticket(null)),
        ("Hud2d/ticket_pc_nobar", () => Ticket(null)),
        ("Hud2d/lcd", Lcd),
        ("Hud2d/shop", ShopTile),
        ("Hud2d/album_tab", AlbumTab),
        ("Hud2d/settings_btn", () => Gear(sunk: 0)),
        ("Hud2d/settings_btn_press", () => Gear(sunk: 1.6f)),
        ("Hud2d/want_sparkle", () => Signs.Picture("sparkle", 55, 37)),
        ("Hud2d/hint_ad", () => Signs.Picture("advert", 33, 30)),
        ("Studio/Icons/target", () => Signs.Picture("target", 33, 33)),
        ("Studio/Icons/sparkles", () => Signs.Picture("sparkle", 33, 33)),
        ("Studio/Icons/screwdriver", () => Signs.Picture("screwdriver", 33, 33)),
    ];

    /// <summary>Where the progress bar lies, in shares of the paper's picture.</summary>
    public static Rect BarShare(bool pc) => pc
        ? new Rect(83f / 634, 273f / 438, 470f / 634, 35f / 438)
        : new Rect(67f / 492, 214f / 342, 368f / 492, 28f / 342);

    /// <summary>
    /// Paints the note, its tape and, unless bar is null, the groove of the progress bar. The
    /// shares are multiplied by 188 and 132: on a PC the groove starts at about (24.6, 82.3) and
    /// measures 139.4 by 10.5, well inside PaperFace.
    /// </summary>
    static Sprite Ticket(Rect? bar) => Sprite.Paint(PaperWidth, PaperHeight, canvas =>
    {
        var easel = new Easel(canvas);
        Paper.Note.Paint(easel, PaperFace);
        // The tape's box is centred on the point it turns about, so it straddles the paper's upper
        // edge at y = 10.
        using (easel.At(61, 10.5f, degrees: -3))
            Paper.Tape.Paint(easel, SKRect.Create(-24, -7.5f, 48, 15));
        // The pattern fails on null, which is how the tickets without a bar skip the groove.
        if (bar is var (x, y, w, h))
            HudPieces.PaintGroove(easel, SKRect.Create(x * PaperWidth, y * PaperHeight, w * PaperWidth, h * PaperHeight));
    });

    static Sprite Lcd() => Sprite.Paint(150, 86, canvas => CashDisplay.Piece.Paint(new Easel(canvas), SKRect.Create(12, 14, 128, 59)));

    static Sprite ShopTile() => Sprite.Paint(HudTiles.TileW, HudTiles.TileH, canvas =>
    {
        var easel = new Easel(canvas);
        var (x, y, w, h) = HudArt.ButtonFace;
        // ButtonFace takes in the tile's side, so the face is shortened by TileSide to leave room
        // for it below.
        var face = SKRect.Create(x, y, w, h - HudPieces.TileSide);
        HudPieces.PaintCreamTile(easel, face);
        Signs.Paint(easel, "shop", face.MidX, face.MidY, 41);
    });

    static Sprite AlbumTab() => Sprite.Paint(48, 32, canvas =>
    {
        var easel = new Easel(canvas);
        using var tab = Cutouts.Rounded(SKRect.Create(5, 4, 38, 20), 6);
        easel.Shadow(tab, "#140A04", 0.35f, blur: 3, 0.6f, 3);
        // Laid before the gradient and 2 lower, so that only a strip of it shows beneath the tab.
        easel.Fill(tab, ButtonTones.Choose.Side, 1, 0, 2);
        easel.Gradient(tab, ["#5AA6E0", "#3486C8"]);
        easel.Fibre(tab, 0.4f);
        easel.Strokes(Sketch.Box(15.5f, 8, 17, 12, 2.6f), "#FFFFFF", 1, 1.7f);
        easel.Strokes("M17 18 L21.6 13.4 L25.4 17 L27.6 15.2 L31 18.4", "#FFFFFF", 1, 1.5f);
        easel.Patch(Sketch.Disc(28, 11.8f, 1.3f), "#FFFFFF");
    });

    /// <summary>
    /// The button at rest (sunk 0) or pressed (1.6). Shadow and side are painted before the canvas
    /// moves down by sunk, so they stay put while the face drops: of the side's 2.2 only 0.6 still
    /// shows. Keep sunk below 2.2, or the side vanishes.
    /// </summary>
    static Sprite Gear(float sunk) => Sprite.Paint(40, 42, canvas =>
    {
        var easel = new Easel(canvas);
        canvas.Translate(20, 19.5f);
        using var disc = SKPath.ParseSvgPathData(Sketch.Disc(0, 0, 12));
        easel.Shadow(disc, "#462A10", 0.35f, blur: 3 - sunk, 0.5f, 3);
        easel.Fill(disc, "#B98850", 1, 0, 2.2f);
        canvas.Translate(0, sunk);
        easel.Gradient(disc, ["#FDF0D6", "#EBCFA0"], slant: 0.5f);
        using (easel.Inside(disc))
            easel.Line(disc, "#FFFFFF", 0.8f, width: 1.3f, 0.5f, 0.5f);
        easel.Body(Sketch.Cog(teeth: 8, root: 6, tip: 8.3f), "#6B3D1C", "#7C4A25", "#6B3D1C");
        easel.Patch(Sketch.Disc(0, 0, 2.9f), "#F4DDB6");
    });
}
