using System.Globalization;

namespace Engine;

/// <summary>One UTF-16 unit of a text, with what the tags around it say.</summary>
internal struct Letter
{
    /// <summary>Stands where a space tag stood.</summary>
    public const char Gap = '\uFFFC';

    public char Value;
    public bool Bold;
    public bool Italic;
    public Colour? Colour;
    public TextGradient? Gradient;

    /// <summary>The shift upwards, in em.</summary>
    public float Raise;

    /// <summary>The width of a <see cref="Gap"/>, in em.</summary>
    public float GapWidth;

    /// <summary>The place in the text without its tags.</summary>
    public int Index;

    /// <summary>The embedding level: odd ones run from the right.</summary>
    public byte Level;

    public readonly int WeightIn(in TextStyle style) => Bold ? Math.Max(style.Weight, Font.ExtraBold) : style.Weight;
}

/// <summary>Reads the inline tags. Anything else in angle brackets is ordinary text.</summary>
internal sealed class Markup
{
    const int LongestTag = 64;

    readonly Stack<Colour?> outerColours = new();
    Letter pen;

    public void Read(ReadOnlySpan<char> text, bool tags, List<Letter> into)
    {
        outerColours.Clear();
        pen = default;
        for (int i = 0; i < text.Length; i++)
        {
            int end = tags && text[i] == '<' ? text[i..Math.Min(text.Length, i + LongestTag)].IndexOf('>') : -1;
            if (end > 1 && Apply(text.Slice(i + 1, end - 1), into))
            {
                i += end;
            }
            else if (text[i] != '\r')
            {
                into.Add(pen with { Value = text[i] == '\t' ? ' ' : text[i] });
                pen.Index++;
            }
        }
    }

    bool Apply(ReadOnlySpan<char> tag, List<Letter> into)
    {
        int equals = tag.IndexOf('=');
        var value = equals < 0 ? [] : tag[(equals + 1)..].Trim('"');
        switch (equals < 0 ? tag : tag[..equals])
        {
            case "b" or "/b":
                pen.Bold = tag[0] != '/';
                return true;
            case "i" or "/i":
                pen.Italic = tag[0] != '/';
                return true;
            case "color" when Colour.TryParse(value, out var colour):
                outerColours.Push(pen.Colour);
                pen.Colour = colour;
                return true;
            case "/color":
                outerColours.TryPop(out pen.Colour);
                return true;
            case "gradient" when TextGradient.Find(value) is { } gradient:
                pen.Gradient = gradient;
                return true;
            case "/gradient":
                pen.Gradient = null;
                return true;
            case "space" when TryReadEm(value, out float width):
                into.Add(pen with { Value = Letter.Gap, GapWidth = width });
                return true;
            case "voffset" when TryReadEm(value, out float raise):
                pen.Raise = raise;
                return true;
            case "/voffset":
                pen.Raise = 0;
                return true;
            default:
                return false;
        }
    }

    static bool TryReadEm(ReadOnlySpan<char> value, out float em)
    {
        em = 0;
        return value.EndsWith("em") && float.TryParse(value[..^2], CultureInfo.InvariantCulture, out em) && float.IsFinite(em);
    }
}
