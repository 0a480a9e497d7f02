using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames;

/// <summary>A message that a game shows on its own board for a moment, broken into lines. A new one replaces the old.</summary>
/// <param name="bottom">Where its lower edge lies: it grows upwards.</param>
/// <param name="room">The width at which lines break.</param>
public sealed class Banner(float bottom, float room, Colour fill)
{
    const float Life = 2.6f, LineHeight = 18, Middle = 195;

    readonly List<string> lines = [];
    string? linesFor;
    float widest;
    float age;

    /// <summary>Null while nothing is shown.</summary>
    public string? Text { get; private set; }

    /// <summary>A refusal, which has a red rim.</summary>
    public bool Bad { get; private set; }

    public void Say(string text, bool bad = false) => (Text, Bad, age) = (text, bad, 0);

    public void Clear() => Text = null;

    public void Tick(float dt)
    {
        age += dt;
        if (age > Life)
            Clear();
    }

    public void Draw(VCanvas ctx)
    {
        if (string.IsNullOrEmpty(Text))
            return;
        ctx.Save();
        ctx.GlobalAlpha = MathF.Min(6 * age, 3 * (Life - age));
        ctx.Font = new FontSpec(FontFace.SysUI, 700, 13);
        if (linesFor != Text)
            Wrap(ctx, Text);
        float height = LineHeight * lines.Count + 14;
        Slab(ctx, Middle - widest / 2 - 15, bottom - height, widest + 30, height, 14, fill);
        StrokeIn(ctx, Bad ? Css.C("#ff5a50") : Light(0.18f), 2);
        for (int i = 0; i < lines.Count; i++)
            Txt(ctx, lines[i], Middle, bottom - height + 17 + LineHeight * i, 13, 700, Colour.White);
        ctx.Restore();
    }

    void Wrap(VCanvas ctx, string text)
    {
        linesFor = text;
        lines.Clear();
        foreach (string word in text.Split(' '))
        {
            if (lines.Count > 0 && ctx.MeasureText($"{lines[^1]} {word}") <= room)
                lines[^1] += $" {word}";
            else
                lines.Add(word);
        }
        widest = lines.Max(ctx.MeasureText);
        // Such a text comes in the order in which it is seen, so its beginning is at the end.
        if (L.RightToLeft)
            lines.Reverse();
    }
}
