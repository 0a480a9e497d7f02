/*
 * Keeps a colour as three channels from 0 to 1 and works out its darker and lighter companions
 * anew at each reading, so that a drawing names only one colour.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>A colour of the drawn pictures, written as "#RRGGBB". Its shade, line and light follow from it.</summary>
readonly record struct Pigment(Vector3 Rgb)
{
    public static readonly Pigment Cream = "#FBF0D9", Gold = "#EDB948", Dark = "#38231F";

    static readonly Pigment Sunlight = "#FFEFCC", DarkestLine = "#251C20", DarkestShade = "#2C2024";

    /// <summary>
    /// A power above 1 darkens weak channels more than strong ones, which deepens the hue: 0.5
    /// becomes about 0.39 here and 0.25 in Line. The floor holds per channel.
    /// </summary>
    public Pigment Shade => new(Vector3.Max(0.93f * Raised(1.27f), DarkestShade.Rgb));
    public Pigment Line => new(Vector3.Max(0.70f * Raised(1.5f), DarkestLine.Rgb));
    public Pigment Light => Towards(Sunlight, 0.3f);

    public static implicit operator Pigment(string hex)
    {
        var colour = SKColor.Parse(hex);
        return new Pigment(new Vector3(colour.Red, colour.Green, colour.Blue) / 255);
    }

    public Pigment Towards(Pigment other, float share) => new(Vector3.Lerp(Rgb, other.Rgb, share));

    public SKColor With(float alpha) => (SKColor)new SKColorF(Rgb.X, Rgb.Y, Rgb.Z, alpha);

    Vector3 Raised(float power) => new(MathF.Pow(Rgb.X, power), MathF.Pow(Rgb.Y, power), MathF.Pow(Rgb.Z, power));
}
