using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames;

/// <summary>
/// A rule's lesson: a veil that leaves one spot lit, and a card with a tag and its text. It goes after a while, or at a touch.
/// </summary>
public sealed class RuleCard
{
    public const float Height = 66, FadeIn = 0.25f;

    const float FadeOut = 0.3f;
    const float SpotMargin = 8;
    const float SpotRadius = 14;
    const float TextRoom = 330;
    const float SmallestText = 13;

    /// <summary>Further down are the shell's buttons, and further up its title.</summary>
    const float Lowest = 725, Highest = 75;

    const float QuarterTurn = MathF.PI / 2;

    /// <summary>More than the widest and the tallest screen show.</summary>
    static readonly Box Veil = new(-1000, -500, 2390, 1900);

    static readonly Colour Yellow = Css.C("#ffd84a");

    static readonly FontSpec Lettering = new(FontFace.Hand, 400, 23);

    // Cut once and kept while the text stays, so that a frame makes no strings.
    [Lasts(As.Cache)] static (string Text, bool Stressed)[][] lines = [];
    [Lasts(As.Cache)] static string? linesOf;

    /// <summary>How much of it still shows since it closed.</summary>
    float lingers;

    /// <summary>Its age when it could first be read.</summary>
    float readFrom;

    /// <summary>What the game's step leaves out of a slow frame. A text is read at the same pace however slow the machine.</summary>
    [field: Lasts(As.Scratch)] internal static float LeftOut { get; set; }

    public static string New => L.Tr("MỚI", "NEW");

    public static string Goal => L.Tr("MỤC TIÊU", "GOAL");

    /// <summary>Seconds until it goes by itself, from when it can be read.</summary>
    public float Stays { get; set; } = 2.8f;

    /// <summary>Seconds before a touch can close it.</summary>
    public float Holds { get; init; }

    /// <summary>The frame round the lit spot does.</summary>
    public bool Pulses { get; init; }

    /// <summary>It begins to fade before its time is over. Any other fades when it has closed, while the play goes on.</summary>
    public bool FadesOut { get; init; }

    public bool Up { get; private set; }

    /// <summary>What it points at.</summary>
    public Box Box { get; private set; }

    public string Label { get; private set; } = "";
    public string Text { get; private set; } = "";

    /// <summary>Seconds since it came.</summary>
    public float Age { get; private set; }

    public float Alpha => Up ? Maths.Clamp01(MathF.Min(Age / FadeIn, FadesOut ? (readFrom + Stays - Age) / FadeOut : 1)) : lingers;

    /// <summary>It takes over the veil that the last one has left, which would blink otherwise.</summary>
    public void Open(Box box, string label, string text) =>
        (Age, readFrom, Up, Box, Label, Text) = (FadeIn * Alpha, 0, true, box, label, text);

    /// <summary>The panel is still fading in, and the card with it. On a slow machine that takes most of the card's time.</summary>
    public void ComesWithPanel() => readFrom = Age;

    /// <summary>Whether it was up.</summary>
    public bool Close()
    {
        bool was = Up;
        (lingers, Up) = (Alpha, false);
        return was;
    }

    /// <summary>True once, when its time is over.</summary>
    public bool Tick(float dt) => Up && (Age += dt + LeftOut) > readFrom + Stays && Close();

    /// <summary>What is left of a closed one goes on fading, whatever the game does.</summary>
    public void Fade(float dt) => lingers = MathF.Max(0, lingers - dt / FadeOut);

    /// <summary>Whether it was up, and the touch meant for it.</summary>
    public bool TakesTouch()
    {
        bool was = Up;
        if (Age >= Holds)
            Close();
        return was;
    }

    /// <summary>The card lies under the spot, over one that lies low or is tall, or in the middle of one that leaves no room.</summary>
    public void Draw(VCanvas ctx)
    {
        if (Alpha <= 0)
            return;
        ctx.Save();
        ctx.GlobalAlpha = Alpha;
        var spot = Spotlight(ctx, Box, 0.74f, Pulses ? 0.75f + 0.25f * MathF.Sin(6 * Age) : 0.9f);
        const float Gap = 14;
        float below = spot.Bottom + Gap, above = spot.y - Height - Gap;
        float top = spot.y > 420 ? above : below + Height <= Lowest ? below : above >= Highest ? above : spot.Centre.y - Height / 2;
        DrawCard(ctx, Label, Text, top);
        ctx.Restore();
    }

    /// <summary>Darkens all but the box and a margin around it, and gives that lit spot.</summary>
    public static Box Spotlight(VCanvas ctx, Box box, float darkness, float frame = 0.9f)
    {
        var spot = new Box(box.x - SpotMargin, box.y - SpotMargin, box.w + 2 * SpotMargin, box.h + 2 * SpotMargin);
        VeilAround(ctx, spot);
        ctx.FillPath(Css.Rgba(6, 8, 7, darkness));
        ctx.RoundRect(spot.x, spot.y, spot.w, spot.h, SpotRadius);
        StrokeIn(ctx, Css.Rgba(255, 211, 106, frame), 3);
        return spot;
    }

    /// <summary>The card in the middle of the game area. The lettering shrinks until the text fits; [bracketed] words are stressed.</summary>
    /// <param name="top">For a text of one line. With more, the card grows upwards and downwards alike.</param>
    public static void DrawCard(VCanvas ctx, string tag, string text, float top)
    {
        if (linesOf != text)
            (linesOf, lines) = (text, [.. text.Split('\n').Select(line => MiniSession.CutHint(line).ToArray())]);

        ctx.Save();
        ctx.Font = Lettering;
        while (ctx.Font.Size > SmallestText && Widest(ctx) > TextRoom)
            ctx.Font = ctx.Font with { Size = ctx.Font.Size - 1 };
        float width = MathF.Max(Widest(ctx) + 40, 150);
        float middle = MiniSession.GameW / 2;
        float pitch = ctx.Font.Size + 8;
        top -= pitch * (lines.Length - 1) / 2;
        Slab(ctx, middle - width / 2, top, width, Height + pitch * (lines.Length - 1), 16, Css.C("rgba(15,13,11,0.95)"));
        StrokeIn(ctx, Css.C("rgba(231,196,99,0.8)"), 1.5f);

        ctx.TextBaseline = TextBaseline.Middle;
        ctx.TextAlign = TextAlign.Left;
        for (int line = 0; line < lines.Length; line++)
        {
            float x = middle - Width(ctx, lines[line]) / 2;
            foreach (var (part, stressed) in lines[line])
            {
                ctx.FillStyle = stressed ? Yellow : Colour.White;
                ctx.FillText(part, x, top + 44 + pitch * line);
                x += ctx.MeasureText(part);
            }
        }
        Txt(ctx, tag, middle, top + 19, 12, 800, Yellow);
        ctx.Restore();
    }

    static float Widest(VCanvas ctx)
    {
        float widest = 0;
        foreach (var line in lines)
            widest = MathF.Max(widest, Width(ctx, line));
        return widest;
    }

    static float Width(VCanvas ctx, (string Text, bool Stressed)[] line)
    {
        float width = 0;
        foreach (var part in line)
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
