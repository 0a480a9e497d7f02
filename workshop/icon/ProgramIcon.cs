using SkiaSharp;
using Velmora.UIKit;
using static Velmora.UIKit.Sketch;

namespace Workshop.Icon;

/// <summary>The game's sign among other programs: the bell clock of the first job, with a screwdriver in it.</summary>
public static class ProgramIcon
{
    /// <summary>The drawing's width: signs are drawn round the origin.</summary>
    const float Units = 48;

    /// <summary>Up to this size only what can still be told apart is drawn, and that larger.</summary>
    const int Tiny = 24;

    const string Outline = "#6B2F10", Rim = "#FFFAEE";

    static readonly int[] Sizes = [16, 24, 32, 48, 64, 128, 256];

    public static void Make(string file)
    {
        Files.Write(file, Packed([.. Sizes.Select(size => (size, Picture(size)))]));
        Console.WriteLine($"{file}: {Sizes.Length} sizes");
    }

    static byte[] Picture(int size)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Translate(size / 2f, size / 2f);
        surface.Canvas.Scale(size / Units);
        var easel = new Easel(surface.Canvas);
        if (size <= Tiny)
            PaintTiny(easel);
        else
            easel.Rimmed(Rim, 1.2f, Paint);
        using var image = surface.Snapshot();
        return image.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }

    static void Paint(Easel easel)
    {
        easel.Cord("M-11 14 L-15 20 M6 16 L9 20.4", Outline, "#E9AE2B", 3.6f);
        easel.Cord("M-2.4 -15 V-18.6", Outline, "#DDE6EC", 1.8f);
        easel.Body(Disc(-2.4f, -19.4f, 2.3f), Outline, "#FFE27A", "#E0A025");
        Bell(easel, -13.2f, -12.4f, -38);
        Bell(easel, 8.4f, -12.4f, 38);
        easel.Body(Disc(-2.4f, 2.2f, 17.6f), Outline, "#FF9A3C", "#F0701C", "#D9540F");
        easel.Strokes("M-17 -1.4 A15 15 0 0 1 -5.4 -12.5", "#FFD79A", 0.9f, 1.7f);
        easel.Body(Disc(-2.4f, 2.2f, 12), "#A53F0C", "#FFFAEE", "#FBEBC8");
        easel.Strokes("M-2.4 2.2 V-6 M-2.4 2.2 L-8.6 -0.8", "#235F96", 1, 2.7f);
        Screwdriver(easel);
    }

    /// <summary>No rim, feet or gloss: those pixels go to the dial and the handle.</summary>
    static void PaintTiny(Easel easel)
    {
        easel.Patch(Disc(-13, -13, 8.5f), "#F2B32A");
        easel.Patch(Disc(9, -13, 8.5f), "#F2B32A");
        easel.Patch(Disc(-2, 2, 20.5f), "#F0701C");
        easel.Patch(Disc(-2, 2, 13), "#FFFAEE");
        easel.Strokes("M-2 2 V-6 M-2 2 H-8", "#235F96", 1, 4);
        easel.Strokes("M2 6 L8 12", "#7E8C96", 1, 3);
        easel.Strokes("M12 12 L18 18", "#FFFAEE", 1, 15);
        easel.Strokes("M12 12 L18 18", "#128577", 1, 10.5f);
    }

    static void Bell(Easel easel, float x, float y, float degrees)
    {
        using (easel.At(x, y, degrees: degrees))
        {
            easel.Body("M-8 3.6 A8 8.4 0 0 1 8 3.6 Z", Outline, "#FFE27A", "#F2B32A", "#C98516");
        }
    }

    static void Screwdriver(Easel easel)
    {
        using (easel.At(-2.4f, 2.2f, degrees: -45))
        {
            easel.Cord("M0 1 V11", Outline, "#DDE6EC", 2.8f);
            easel.Body(Box(-4.6f, 10, 9.2f, 15.6f, 4), "#0E4B4A", "#3FC9B4", "#1E9C8E");
            easel.Strokes("M-1.8 14 V21.6", "#B9F3E6", 0.9f, 1.5f);
        }
    }

    /// <summary>A Windows icon file, which holds a picture for each size.</summary>
    static byte[] Packed((int Size, byte[] Png)[] pictures)
    {
        const int header = 6, entry = 16;
        using var stream = new MemoryStream();
        using var file = new BinaryWriter(stream);
        file.Write([0, 0, 1, 0, (byte)pictures.Length, 0]);
        int offset = header + entry * pictures.Length;
        foreach ((int size, byte[] png) in pictures)
        {
            // A side of 256 is written as 0; then: no palette, one plane, 32 bits.
            file.Write([(byte)size, (byte)size, 0, 0, 1, 0, 32, 0]);
            file.Write(png.Length);
            file.Write(offset);
            offset += png.Length;
        }
        foreach ((_, byte[] png) in pictures)
            file.Write(png);
        return stream.ToArray();
    }
}
