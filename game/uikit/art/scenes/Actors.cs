using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>People in a scene: the player, who is seen nowhere else, and the cast at full length.</summary>
static class Actors
{
    public static readonly Pigment Denim = "#47607F", Leather = "#7A4A30";

    /// <summary>From the chin to the soles. Shorter than at the counter, so that a face still reads in a wide view.</summary>
    const float Length = 300, Hem = 160;

    public static readonly Person Nam = new(
        "nam", "#EBB588", "#43302C", "#DE6B44", new(41, 47, 14.5f, 12.5f, 10.4f, 47, 48), new(44, 30, 12),
        Hairdos.Tousled, Wardrobe.Bib("#3F7468", 66, 27), Wardrobe.ShirtCollar(Pigment.Cream))
    {
        Cuff = Pigment.Cream,
    };

    public static Person Customer(string id) => CastArt.People.First(person => person.Id == id);

    /// <summary>From the waist up, the chin at the point.</summary>
    public static void Bust(Gouache paint, Person person, Stance stance, float x, float y, float scale)
    {
        float outline = paint.OutlineWidth;
        paint.OutlineWidth = MathF.Max(Figure.Outline, 0.9f * outline / scale);
        using (paint.At(x, y, scale))
        using (paint.Apart(new SKRect(-170, -190, 190, 230)))
            Figure.Draw(paint, person, stance);
        paint.OutlineWidth = outline;
    }

    /// <summary>At full length, the soles at the point.</summary>
    public static void Standing(Gouache paint, Person person, Stance stance, float x, float y, float scale, Pigment trousers)
    {
        using (paint.At(x, y, scale))
        {
            paint.Fill(paint.Oval(22, 0, 86, 13), "#4A2C3A", 0.22f);
            float hip = person.Body.Waist / 2;
            var leg = paint.Band(new(hip - 2, Hem - Length), hip, new(hip, -28), 16);
            paint.Solid(paint.Group(paint.Pair(leg)), trousers, 6);
            foreach (var shoe in paint.Pair(paint.Moved(paint.Curve("-17,2! -16,-18 4,-22 26,-13 32,2!"), hip, 0)))
                paint.Solid(shoe, Leather, 4, rim: true);
        }
        Bust(paint, person, stance with { Hem = Hem }, x, y - Length * scale, scale);
    }
}
