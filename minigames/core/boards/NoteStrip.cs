using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames;

/// <summary>A game's own message, without the session's sounds: it fades in, stays a while in at most two lines, and fades out.</summary>
/// <param name="room">The strip in whose middle it stands.</param>
/// <param name="warningInk">The colour of a warning's words.</param>
public sealed class NoteStrip(Box room, Colour warningInk)
{
    const float Stays = 2.8f;

    float age;
    (string? Text, List<string> Lines, float Size, float Width) wrapped;

    public string? Text { get; private set; }

    public bool Bad { get; private set; }

    public void Show(string text, bool bad) => (Text, Bad, age) = (text, bad, 0);

    public void Clear() => Text = null;

    public void Step(float dt)
    {
        age += dt;
        if (age > Stays)
            Clear();
    }

    public void Draw(VCanvas ctx)
    {
        if (Text == null)
            return;
        if (wrapped.Text != Text)
            Wrap(ctx, Text);
        (_, List<string> lines, float size, float width) = wrapped;
        float step = MathF.Min((room.h - 10) / lines.Count, 16), height = step * lines.Count + 10, top = room.Centre.y - height / 2;
        ctx.Save();
        ctx.GlobalAlpha = MathF.Min(6 * age, 3 * (Stays - age));
        Slab(ctx, room.Centre.x - width / 2 - 12, top, width + 24, height, 10, Css.C("rgba(8,12,18,0.88)"));
        StrokeIn(ctx, Bad ? Css.C("#ff5a50") : Light(0.18f), 2);
        for (int line = 0; line < lines.Count; line++)
            Txt(ctx, lines[line], room.Centre.x, top + 6 + step * (line + 0.5f), size, 700, Bad ? warningInk : Colour.White);
        ctx.Restore();
    }

    /// <summary>In the largest size that takes no more than two lines.</summary>
    void Wrap(VCanvas ctx, string text)
    {
        foreach (float size in (float[])[12.5f, 11, 10])
        {
            ctx.Font = new FontSpec(FontFace.SysUI, 700, size);
            List<string> lines = [];
            foreach (string word in text.Split(' '))
            {
                if (lines is [.., var last] && ctx.MeasureText($"{last} {word}") <= room.w - 24)
                    lines[^1] = $"{last} {word}";
                else
                    lines.Add(word);
            }
            wrapped = (text, lines, size, lines.Max(ctx.MeasureText));
            if (lines.Count < 3)
                return;
        }
    }
}
