using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames;

/// <summary>A rule's lesson: a veil that leaves one spot lit, and a card with a tag and one line. Both fade by the global alpha.</summary>
public static class RuleCard
{
    public const float Height = 66;

    const float SpotMargin = 8;
    const float SpotRadius = 14;
    const float TextRoom = 330;
    const float SmallestText = 13;
    const float QuarterTurn = MathF.PI / 2;

    /// <summary>More than the widest and the tallest screen show.</summary>
    static readonly Box Veil = new(-1000, -500, 2390, 1900);

    static readonly Colour Yellow = Css.C("#ffd84a");

    // Cut once and kept while the text stays, so that a frame makes no strings.
    static readonly List<(string Text, bool Stressed)> Parts = [];
    static string? partsOf;

    /// <summary>Darkens all but the box and a margin around it, and gives that lit spot.</summary>
    public static Box Spotlight(VCanvas ctx, Box box, float darkness)
    {
        var spot = new Box(box.x - SpotMargin, box.y - SpotMargin, box.w + 2 * SpotMargin, box.h + 2 * SpotMargin);
        VeilAround(ctx, spot);
        ctx.FillPath(Css.Rgba(6, 8, 7, darkness));
        ctx.RoundRect(spot.x, spot.y, spot.w, spot.h, SpotRadius);
        StrokeIn(ctx, Css.Rgba(255, 211, 106, 0.9f), 3);
        return spot;
    }

    /// <summary>The card in the middle of the game area. The font shrinks until the text fits; [bracketed] words are stressed.</summary>
    public static void Draw(VCanvas ctx, string tag, string text, FontSpec font, float top)
    {
        if (partsOf != text)
        {
            partsOf = text;
            Parts.Clear();
            Parts.AddRange(MiniSession.CutHint(text));
        }

        ctx.Save();
        ctx.Font = font;
        while (ctx.Font.Size > SmallestText && TextWidth(ctx) > TextRoom)
            ctx.Font = ctx.Font with { Size = ctx.Font.Size - 1 };
        float textWidth = TextWidth(ctx);
        float width = MathF.Max(textWidth + 40, 150);
        float middle = MiniSession.GameW / 2;
        ctx.RoundRect(middle - width / 2, top, width, Height, 16);
        ctx.FillPath(Css.C("rgba(15,13,11,0.95)"));
        StrokeIn(ctx, Css.C("rgba(231,196,99,0.8)"), 1.5f);

        ctx.TextBaseline = TextBaseline.Middle;
        ctx.TextAlign = TextAlign.Left;
        float x = middle - textWidth / 2;
        foreach (var (part, stressed) in Parts)
        {
            ctx.FillStyle = stressed ? Yellow : Colour.White;
            ctx.FillText(part, x, top + 44);
            x += ctx.MeasureText(part);
        }

        ctx.Font = new FontSpec(FontFace.SysUI, 800, 12);
        ctx.TextAlign = TextAlign.Center;
        ctx.FillStyle = Yellow;
        ctx.FillText(tag, middle, top + 19);
        ctx.Restore();
    }

    static float TextWidth(VCanvas ctx)
    {
        float width = 0;
        foreach (var part in Parts)
            width += ctx.MeasureText(part.Text);
        return width;
    }

    /// <summary>The canvas cuts no holes, so the veil is four sheets around the spot and four slivers that round its corners.</summary>
    static void VeilAround(VCanvas ctx, Box spot)
    {
        ctx.BeginPath();
        ctx.Rect(Veil.x, Veil.y, Veil.w, spot.y - Veil.y);
        ctx.Rect(Veil.x, spot.Bottom, Veil.w, Veil.Bottom - spot.Bottom);
        ctx.Rect(Veil.x, spot.y, spot.x - Veil.x, spot.h);
        ctx.Rect(spot.Right, spot.y, Veil.Right - spot.Right, spot.h);
        Corner(spot.x + SpotRadius, spot.y + SpotRadius, spot.x, spot.y, -QuarterTurn);
        Corner(spot.Right - SpotRadius, spot.y + SpotRadius, spot.Right, spot.y, 0);
        Corner(spot.Right - SpotRadius, spot.Bottom - SpotRadius, spot.Right, spot.Bottom, QuarterTurn);
        Corner(spot.x + SpotRadius, spot.Bottom - SpotRadius, spot.x, spot.Bottom, MathF.PI);

        void Corner(float cx, float cy, float px, float py, float a0)
        {
            ctx.MoveTo(px, py);
            ctx.Arc(cx, cy, SpotRadius, a0, a0 - QuarterTurn, ccw: true);
            ctx.ClosePath();
        }
    }
}
