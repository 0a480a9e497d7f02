using System.Globalization;

namespace Velmora.MiniGames;

/// <summary>Colours written as "#rrggbb" or "rgba(r,g,b,a)". They stay gamma-coded: the canvas blends them as they are.</summary>
public static class Css
{
    [Lasts(As.Cache)] static readonly Dictionary<string, Colour> Cache = [];

    /// <summary>Each text is parsed once, so drawing code may pass literals in every frame.</summary>
    public static Colour C(string s)
    {
        if (!Cache.TryGetValue(s, out var colour))
            Cache[s] = colour = Parse(s);
        return colour;
    }

    /// <exception cref="FormatException">The text has neither form: a mistake in the program's own palette.</exception>
    public static Colour Parse(string s)
    {
        s = s.Trim();
        if (s.Length >= 7 && s[0] == '#')
            return new Colour(Hex(s, 1), Hex(s, 3), Hex(s, 5), 1);

        int open = s.IndexOf('(');
        int close = s.LastIndexOf(')');
        string[] parts = open >= 0 && close > open ? s[(open + 1)..close].Split(',') : [];
        if (parts.Length < 3)
            throw new FormatException($"'{s}' is no colour");
        float[] values = Array.ConvertAll(parts, part => float.Parse(part, NumberStyles.Float, CultureInfo.InvariantCulture));
        return new Colour(values[0] / 255, values[1] / 255, values[2] / 255, values.Length > 3 ? values[3] : 1);
    }

    /// <summary>From channels of 0 to 255 and an alpha of 0 to 1.</summary>
    public static Colour Rgba(float r, float g, float b, float a) => new(Channel(r), Channel(g), Channel(b), Math.Clamp(a, 0, 1));

    /// <summary>The opaque colour k of the way from a to b.</summary>
    public static Colour Mix(string a, string b, float k)
    {
        var from = C(a);
        var to = C(b);
        k = Math.Clamp(k, 0, 1);
        return Rgba(Between(from.R, to.R), Between(from.G, to.G), Between(from.B, to.B), 1);

        float Between(float start, float end) => ((end - start) * k + start) * 255;
    }

    static float Hex(string s, int at) => byte.Parse(s.AsSpan(at, 2), NumberStyles.AllowHexSpecifier) / 255f;

    static float Channel(float value) => MathF.Round(Math.Clamp(value, 0, 255)) / 255;
}
