/*
 * Lists the pictures for the dock and the toast: the meter, the tool tiles and the bare glyphs.
 * StyleArt puts them on its sheet ahead of the card's, so a card piece of the same name would win
 * in Get. The tiles and the glyphs share the drawings in Signs and differ in size, rim and
 * background.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The dock's and the toast's pieces of the <see cref="StyleArt"/> sheet.</summary>
static class DockArt
{
    const float ToolW = 64, ToolH = 52, GlyphSize = 44;

    /// <summary>
    /// StylePen.Glyph adds "glyph_" to such a name and falls back on "sparkle" for an emoji it does
    /// not know, so that one must stay.
    /// </summary>
    static readonly string[] Glyphs =
        ["sponge", "air", "wire", "vacuum", "scraper", "spray", "refinish", "sand", "palette", "sparkle", "flip"];

    public static IEnumerable<StyleArt.Piece> Pieces =>
    [
        new("meter", new Piece(margin: 12, kept: 37, PaintMeter), 250, 49),
        new("meter_bar", new Piece(margin: 0, kept: 6, PaintTrack), 140, 10),
        new("meter_fill", HudPieces.GreenBar, 140, 10),
        new("icon_brush", Signs.AsPiece("brush"), 34, 34),
        new("tool_brush", Tool("brush", on: false), ToolW, ToolH),
        new("tool_brush_on", Tool("brush", on: true), ToolW, ToolH),
        new("tool_sponge", Tool("sponge", on: false), ToolW, ToolH),
        new("tool_sponge_on", Tool("sponge", on: true), ToolW, ToolH),
        new("tool_flip", Tool("flip", on: false), ToolW, ToolH),
        new("toast", Paper.Toast, 200, 40),
        .. Glyphs.Select(name => new StyleArt.Piece("glyph_" + name, Glyph(name), GlyphSize, GlyphSize)),
    ];

    /// <summary>The meter asks for the slim tools at a larger size and for the scraper at a smaller; all are to look alike there.</summary>
    static Piece Glyph(string name) => new(margin: 4, kept: 0, (easel, box) =>
    {
        // On a body of 44 the scraper gets 48.4, which is 2.2 too much on either side and lies
        // within the margin of 4. The sponge gets about 41.4 and the wire 34.3.
        float share = name switch { "scraper" => 1.1f, "sponge" or "palette" or "sparkle" or "flip" => 0.94f, _ => 0.78f };
        Signs.Paint(easel, name, box.MidX, box.MidY + 1, box.Width * share);
    });

    static Piece Tool(string sign, bool on) => new(margin: 8, kept: 0, (easel, box) =>
    {
        // The tile's side needs this strip below the face, and the sign is then centred on the
        // face alone.
        box.Bottom -= HudPieces.TileSide;
        if (on)
            HudPieces.PaintTile(
                easel, box, [ButtonTones.Choose.Top, ButtonTones.Choose.Face], ButtonTones.Choose.Side, "#1B4A78", gleam: 0.4f);
        else
            HudPieces.PaintCreamTile(easel, box);
        Signs.Paint(easel, sign, box.MidX, box.MidY, 37, rimmed: on);
    });

    static void PaintTrack(Easel easel, SKRect box)
    {
        using var track = Cutouts.Pill(box);
        easel.Gradient(track, ["#8C7F76", "#A89A8E"]);
    }

    static void PaintMeter(Easel easel, SKRect box)
    {
        using var plate = Cutouts.Pill(box);
        using var hairline = Cutouts.Pill(Cutouts.Inset(box, 3.4f));
        easel.Shadow(plate, "#140A04", 0.4f, blur: 6, 1, 4.4f);
        // This darker copy lies 2.6 lower and must precede the gradient, which leaves just its
        // lower edge in sight.
        easel.Fill(plate, "#24170E", 1, 0, 2.6f);
        easel.Gradient(plate, ["#4A3424", "#38261A"]);
        easel.Fibre(plate, 0.14f);
        easel.Line(hairline, "#C9A26B", 0.55f, width: 1.1f);
    }
}
