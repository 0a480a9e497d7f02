/*
 * Draws the cleaning kits' cards in code rather than loading them as finished images. The static
 * constructor of Cosmetics walks Paths and registers a painter under each kit's Picture path. Such
 * a painter builds one instance, which holds nothing but the kit's colours, and lets a method per
 * tool draw with them. Those methods work in small coordinates around a zero point of their own;
 * Paint alone decides place, scale and slant. Within a tool, later parts cover earlier ones, so
 * the order of the calls is part of the drawing.
 */
using SkiaSharp;
using static Velmora.UIKit.Sketch;

namespace Velmora.Player;

/// <summary>The card picture of each cleaning kit: its eight tools laid out in two rows, in the kit's colours.</summary>
sealed class KitPictures
{
    const float Width = 256, Height = 160;
    const string White = "#FFFFFF";

    /// <summary>
    /// Indexed by the number of the KitMetal member, so Gold, member 2, takes "#E6B84E". A member
    /// added or moved there needs the same change here; one without a colour would throw in the
    /// constructor.
    /// </summary>
    static readonly string[] Metals = ["#B4BCC4", "#D8DEE4", "#E6B84E", "#B9824A", "#4A4C55", "#C3B4E6"];

    /// <summary>The kit that the player starts with has the tools' usual signs.</summary>
    static readonly string[] Usual = ["brush", "sponge", "air", "wire", "vacuum", "scraper", "spray", "sand"];

    readonly Tones main, handle, dark, light, bristle, foam, pad, metal;
    readonly float gleam;

    KitPictures(Cosmetics.Kit kit)
    {
        (main, handle, dark, light) = (new(kit.main), new(kit.handle), new(kit.dark), new(kit.light));
        (bristle, foam, pad, metal) = (new(kit.bristle), new(kit.foam), new(kit.pad), new(Metals[(int)kit.metal]));
        // Metallic, Pearl, Gloss and Carbon look alike here: each just strengthens the white
        // highlights.
        gleam = kit.fx == Cosmetics.PropFx.None ? 0.2f : 0.7f;
    }

    /// <summary>
    /// Listing the paths paints nothing. Each function keeps its kit and reads the colours when it
    /// is called.
    /// </summary>
    public static IEnumerable<(string Path, Func<Sprite> Paint)> Paths =>
        Cosmetics.Kits.Select(kit => (kit.Picture, (Func<Sprite>)(() => ShopPictures.Spare(Paint(kit)))));

    static Sprite Paint(Cosmetics.Kit kit) => Sprite.Paint(Width, Height, canvas =>
    {
        var easel = new Easel(canvas);
        // Built for an Original kit too, although the loop then never uses it.
        var own = new KitPictures(kit);
        (Action<Easel> Paint, float Slant)[] tools =
        [
            (own.Brush, 45), (own.Sponge, -14), (own.AirDuster, -14), (own.WireBrush, -35),
            (own.Vacuum, 32), (own.Scraper, 45), (own.SprayGun, -4), (own.SandingBlock, -14),
        ];
        using var shadow = SKImageFilter.CreateDropShadow(1.2f, 2.4f, 1.3f, 1.3f, Easel.Tone("#462A10", 0.32f));
        using var lying = new SKPaint { ImageFilter = shadow };
        // The tools gather in one layer, and the shadow is cast from their joint outline at
        // Restore. With a shadow per shape, the parts of a tool would darken each other.
        canvas.SaveLayer(lying);
        foreach (var (i, tool) in tools.Index())
        {
            const float scale = 1.42f;
            // Four to a row: tool 5, the scraper, gets column 1 and row 1, so x = 98 and y = 115.
            float x = 38 + 60 * (i % 4), y = 44 + 71 * (i / 4);
            if (kit.Original)
            {
                // Picked by position, so Usual must keep the order of the tools above. Their
                // slants aren't applied to the signs.
                Signs.Paint(easel, Usual[i], x, y, scale * Signs.Size);
                continue;
            }
            // x and y count from the picture's corner, so one tool's placement has to end before
            // the next begins.
            using (easel.At(x, y, scale, tool.Slant))
                tool.Paint(easel);
        }
        canvas.Restore();
    });

    void Brush(Easel easel)
    {
        bristle.Body(easel, "M-6.4 3 L-8.6 17 Q0 19.6 8.6 17 L6.4 3 Z");
        easel.Strokes("M-3.8 6 L-5 17 M-1.2 6 L-1.6 17.6 M1.3 6 L1.7 17.6 M3.8 6 L5 17", bristle.Line, 0.45f, 0.6f);
        main.Body(easel, "M-2.6 -3 Q-2 -8 -3.6 -15 A3.8 4.4 0 1 1 3.6 -15 Q2 -8 2.6 -3 Z");
        easel.Strokes("M-1.5 -18 Q-1.7 -14 -0.9 -10", White, gleam, 1);
        // Comes last to hide both joins: it spans -3.6 to 4, while the handle ends at -3 and the
        // bristles start at 3.
        metal.Body(easel, Box(-6.3f, -3.6f, 12.6f, 7.6f, 1.2f));
        easel.Strokes("M-5.8 1.6 H5.8", metal.Line, 0.6f, 0.6f);
    }

    void Sponge(Easel easel)
    {
        foam.Body(easel, "M-15 -4 H15 V7 Q15 11 11 11 H-11 Q-15 11 -15 7 Z");
        pad.Body(easel, "M-15 -3 V-7 Q-15 -10 -12 -10 H12 Q15 -10 15 -7 V-3 Z");
        // Strokes 0.1 long but 3 wide show as spots, the pores of the sponge.
        easel.Strokes("M-9 2 h0.1 M1 6 h0.1 M9 1.5 h0.1", foam.Line, 0.35f, 3);
        easel.Strokes("M-6 7 h0.1 M-1.5 1 h0.1 M10 7 h0.1 M5 3 h0.1", foam.Line, 0.35f, 1.7f);
    }

    void AirDuster(Easel easel)
    {
        easel.Cord("M1 -13.4 H-13", handle.Line, handle.Face, 1.5f);
        dark.Body(easel, Box(1, -16.6f, 7.6f, 7, 1.8f));
        metal.Body(easel, "M-2.2 -5 Q-2 -10.6 5 -10.6 Q12 -10.6 12.2 -5 Z");
        main.Body(easel, "M-2.8 -5.4 H12.8 V16 Q12.8 18.6 10.2 18.6 H-0.2 Q-2.8 18.6 -2.8 16 Z");
        easel.Patch(Box(-2.2f, -0.6f, 14.4f, 11, 0.4f), light.Face);
        easel.Strokes("M0 3.8 H7.4 Q9.8 3.8 9.4 1.6 M1 6.4 H7 Q9.4 6.4 9 8.6", dark.Face, 1, 1.1f);
        easel.Strokes("M-0.6 -3.6 V-2 M-0.6 12 V16", White, gleam, 1.1f);
    }

    void WireBrush(Easel easel)
    {
        const string wires = "M-17 1 L-18 9.4 M-14 1 L-14.6 9.8 M-11 1 V10 M-8 1 L-7.6 10 M-5 1 L-4.2 9.8 M-2 1 L-0.8 9.4";
        // The wires start at y = 1 and the handle reaches down to 2, so it must follow to cover
        // their roots.
        easel.Cord(wires, metal.Line, metal.Light, 1);
        handle.Body(easel, "M-17 -5 H0 L6 -4.6 V0.2 L0 2 H-17 A3.5 3.5 0 0 1 -17 -5 Z");
        main.Body(easel, "M4 -5 L16 -7 A3.6 3.6 0 0 1 16.6 0.4 L4 0.8 Z");
        easel.Strokes("M-16.6 -3 H0", White, gleam, 1);
        easel.Patch(Disc(15.6f, -3.3f, 1.3f), main.Line);
    }

    void Vacuum(Easel easel)
    {
        easel.Cord("M5 -17.4 Q12.4 -18.4 12.4 -13 Q12.4 -8 5 -9", handle.Line, handle.Face, 2.2f);
        metal.Body(easel, Box(-1.8f, 7, 3.6f, 8, 0.8f));
        dark.Body(easel, Box(-8.6f, 12.8f, 17.2f, 6.2f, 2.6f));
        // Fixed colours: the container looks the same in every kit.
        easel.Body(Box(-5.8f, -7, 11.6f, 11, 0.8f), "#7796A8", "#F4FAFD", "#C9E0EC");
        light.Body(easel, "M-6 2.8 H6 Q6 6 2.2 8.8 H-2.2 Q-6 6 -6 2.8 Z");
        main.Body(easel, "M-6.6 -6 V-15 Q-6.6 -20.4 0 -20.4 Q6.6 -20.4 6.6 -15 V-6 Z");
        easel.Strokes("M-4.2 -9 V-15 Q-4 -17.6 -1.6 -18", White, gleam, 1);
        easel.Patch(Disc(0.6f, -10.4f, 1.8f), light.Face);
    }

    void Scraper(Easel easel)
    {
        main.Body(easel, "M-3.2 -1 C-7 1 -8.8 6 -8.8 17 H8.8 C8.8 6 7 1 3.2 -1 Z");
        easel.Strokes("M-7.2 15 H7.2", light.Face, 1, 2);
        handle.Body(easel, Box(-4, -20.5f, 8, 18, 3.6f));
        metal.Body(easel, Box(-4.6f, -4.4f, 9.2f, 4.4f, 1.4f));
        easel.Strokes("M0 -16.4 h0.1", light.Face, 1, 2.4f);
        easel.Strokes("M-4.4 3.4 Q-6 6 -6.2 11", White, gleam, 1);
    }

    void SprayGun(Easel easel)
    {
        easel.Cord("M0 1 Q1.6 5 0.4 7.6 Q0 9.6 1.2 11.6", dark.Line, dark.Face, 1.6f);
        metal.Body(easel, Box(-4.6f, -7.4f, 3.2f, 4.4f, 0.6f));
        light.Body(easel, "M-9 -16 H3 V-12.6 Q3 -6.6 -3 -6.6 Q-9 -6.6 -9 -12.6 Z");
        metal.Body(easel, Box(-9.8f, -18.6f, 13.6f, 3, 1.4f));
        handle.Body(easel, "M4.4 1 L11.2 -2.6 L15.8 12 Q16.4 14.2 14.2 14.8 L11.4 15.6 Q9.4 16 8.8 14 Z");
        // Covers the top of the hose, the grip and the foot of the cup's neck, so it has to follow
        // all three.
        main.Body(easel, "M-8 -4 H2.6 Q4 -7.6 7.6 -7.4 Q12 -7 12 -1 L12 2.6 H-8 Z");
        metal.Body(easel, Box(-12.6f, -4.8f, 5.4f, 8.2f, 1.4f));
        easel.Strokes("M-5.4 -2.2 H3", White, gleam, 1);
    }

    void SandingBlock(Easel easel)
    {
        handle.Body(easel, "M-13 2 V-5 Q-13 -10 -7 -10 H7 Q13 -10 13 -5 V2 Z");
        easel.Strokes("M-9.6 -5 Q-9 -7.4 -6 -7.4 H2", White, gleam, 1);
        // Overlaps the grip by 2, from 0 to 2, which leaves no gap between them.
        main.Body(easel, Box(-16, 0, 32, 9.6f, 2.6f));
        easel.Strokes("M-12 3.4 h0.1 M-8 6.6 h0.1 M-4 3 h0.1 M0 6.2 h0.1 M4 3.4 h0.1 M8 6.8 h0.1 M12 3.6 h0.1", light.Face, 0.9f, 1.3f);
    }
}
