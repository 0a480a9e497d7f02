namespace Velmora.UIKit;

// Colours as CSS writes them, and white shapes to be tinted with them.
public static partial class UiKit
{
    public const string HintVerbHex = "#ffc46b";

    const float Gamma = 2.2f;
    const int RoundTexelsPerUnit = 4;
    const int CircleRadius = 64;
    const int GradientRows = 256;

    public static readonly Colour HintBg = Rgba(20, 16, 14, 0.72f);
    public static readonly Colour HintInk = Colour.White;
    public static readonly Colour HintVerb = Hex(HintVerbHex);

    [Lasts(As.Cache)] static readonly Dictionary<int, Sprite> rounds = [];
    [Lasts(As.Cache)] static Sprite? circle;

    /// <summary>Three, four, six or eight hex digits, with or without "#"; anything else is clear.</summary>
    public static Colour Hex(string s) => Colour.Parse(s.StartsWith('#') ? s : "#" + s);

    public static Colour Rgba(int r, int g, int b, float a = 1) => Colour.FromBytes(r, g, b).WithAlpha(a);

    /// <summary>The alpha at which a dark veil, blended as light, looks as this CSS alpha does.</summary>
    public static float DarkAlpha(float a) => 1 - MathF.Pow(1 - Maths.Clamp01(a), Gamma);

    /// <summary>As <see cref="DarkAlpha"/>, for a light wash.</summary>
    public static float LightAlpha(float a) => 1 - MathF.Pow(1 - Maths.Clamp01(a), 1 / Gamma);

    /// <summary>A nine-slice rectangle whose corners have a radius of <paramref name="r"/> stage units.</summary>
    public static Sprite Round(float r)
    {
        int radius = Math.Max(1, (int)MathF.Round(RoundTexelsPerUnit * r));
        if (rounds.GetValueOrDefault(radius) is { Alive: true } known)
            return known;

        int side = 2 * radius + 4;
        var texture = WhiteShape($"Round {radius}", side, mips: false, centre =>
            radius + 0.5f - Vector2.Distance(centre, Vector2.Clamp(centre, new Vector2(radius), new Vector2(side - radius))));
        return rounds[radius] = new Sprite(texture) { Density = RoundTexelsPerUnit * Sprite.PlainDensity, Border = new Border(radius + 1) };
    }

    public static Sprite Circle() => circle.IfAlive() ?? (circle = new Sprite(
        WhiteShape("Circle", 2 * CircleRadius, mips: true, centre => CircleRadius - Vector2.Distance(centre, new Vector2(CircleRadius)))));

    /// <summary>A new sprite, with position 0 at its top.</summary>
    public static Sprite VGradient((float Position, Colour Colour)[] stops)
    {
        var texture = new Texture(1, GradientRows) { Name = "Gradient", Wrap = TextureWrap.Clamp };
        for (int row = 0; row < GradientRows; row++)
            texture.SetPixel(0, row, Sample(stops, 1 - (row + 0.5f) / GradientRows));
        return new Sprite(texture);
    }

    public static Colour Sample((float Position, Colour Colour)[] stops, float y)
    {
        if (y <= stops[0].Position)
            return stops[0].Colour;
        for (int i = 0; i + 1 < stops.Length; i++)
        {
            var (from, to) = (stops[i], stops[i + 1]);
            if (y <= to.Position)
                return Colour.Lerp(from.Colour, to.Colour, (y - from.Position) / MathF.Max(to.Position - from.Position, 0.00001f));
        }
        return stops[^1].Colour;
    }

    static Texture WhiteShape(string name, int side, bool mips, Func<Vector2, float> alphaAt)
    {
        var texture = new Texture(side, side, mips: mips) { Name = name, Wrap = TextureWrap.Clamp };
        var texels = texture.Edit();
        texels.Fill(255);
        for (int i = 0; i < side * side; i++)
            texels[4 * i + 3] = Colour.ToByte(alphaAt(new Vector2(i % side + 0.5f, i / side + 0.5f)));
        return texture;
    }
}
