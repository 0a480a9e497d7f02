namespace Velmora.UIKit;

/// <summary>What one colour becomes in a drawing: lit, shaded, and as its own outline.</summary>
readonly record struct Tones(string Face)
{
    public string Light => Towards(0xFFFBF0, 0.3f);
    public string Shade => Towards(0x2A1408, 0.14f);
    public string Line => Towards(0x24120A, 0.48f);

    public void Body(Easel easel, string svg) => easel.Body(svg, Line, Light, Face, Shade);

    string Towards(int other, float share)
    {
        var mixed = Colour.Lerp(Colour.Parse(Face), Colour.Hex(other), share);
        return $"#{Colour.ToByte(mixed.R):X2}{Colour.ToByte(mixed.G):X2}{Colour.ToByte(mixed.B):X2}";
    }
}
