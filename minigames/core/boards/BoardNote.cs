using System.Text.RegularExpressions;
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames;

/// <summary>
/// A message that a game shows on its own board, without the session's sounds: broken into lines, it fades in, stays a while and fades
/// out. A new one replaces the old.
/// </summary>
public sealed partial class BoardNote
{
    /// <param name="Sizes">The first in which the text takes no more than two lines is used, else the last.</param>
    /// <param name="Anchor">Where it stands in its room: 0.5 is the middle, 1 the foot.</param>
    sealed record Look(float[] Sizes, float LineHeight, Vector2 Margin, float Corner, Colour Fill, float Anchor);

    /// <param name="Picture">The one that stands before its text; -1 for none.</param>
    readonly record struct Run(int Picture, string Text, float Width);

    const float PictureWidth = 30;

    static readonly Look Tall = new([13], 18, new(15, 7), 14, Css.C("rgba(8,12,18,0.9)"), 1);
    static readonly Look Low = new([12.5f, 11, 10], 16, new(12, 5), 10, Css.C("rgba(8,12,18,0.88)"), 0.5f);

    readonly Look look;
    readonly Box room;
    readonly float stays;
    readonly Colour warningInk;
    readonly Action<VCanvas, int, Pt>? drawPicture;

    List<(Run[] Runs, float Width)> lines = [];
    string? linesFor;
    float size, age;

    BoardNote(Look look, Box room, float stays, Colour warningInk, Action<VCanvas, int, Pt>? drawPicture) =>
        (this.look, this.room, this.stays, this.warningInk, this.drawPicture) = (look, room, stays, warningInk, drawPicture);

    /// <summary>Null while nothing is shown.</summary>
    public string? Text { get; private set; }

    /// <summary>A refusal or a warning, which has a red rim.</summary>
    public bool Bad { get; private set; }

    /// <summary>0 until the message has been drawn; and so the widest line's width.</summary>
    public int Lines => Text != null && linesFor == Text ? lines.Count : 0;

    public float Width
    {
        get => Lines > 0 ? field : 0;
        private set;
    }

    float LineRoom => room.w - 2 * look.Margin.X;

    /// <summary>In the middle of the game area, growing upwards from its lower edge.</summary>
    /// <param name="lineRoom">The width at which lines break.</param>
    /// <param name="drawPicture">Draws, around a point, what "§" and a digit stand for in a text.</param>
    public static BoardNote Banner(float bottom, float lineRoom, float stays, Action<VCanvas, int, Pt>? drawPicture = null, Colour? fill =
        null)
    {
        float width = lineRoom + 2 * Tall.Margin.X;
        var look = Tall with { Fill = fill ?? Tall.Fill };
        return new(look, new((MiniSession.GameW - width) / 2, 0, width, bottom), stays, Colour.White, drawPicture);
    }

    /// <summary>In the middle of a low strip, shrinking to fit it.</summary>
    public static BoardNote Strip(Box room, Colour warningInk) => new(Low, room, 2.8f, warningInk, null);

    public void Show(string text, bool bad) => (Text, Bad, age) = (text, bad, 0);

    public void Clear() => Text = null;

    public void Tick(float dt)
    {
        age += dt;
        if (age > stays)
            Clear();
    }

    public void Draw(VCanvas ctx)
    {
        if (string.IsNullOrEmpty(Text))
            return;
        ctx.Save();
        if (linesFor != Text)
            LayOut(ctx, Text);
        (float marginX, float marginY, float middle) = (look.Margin.X, look.Margin.Y, room.Centre.x);
        float step = MathF.Min((room.h - 2 * marginY) / lines.Count, look.LineHeight), height = step * lines.Count + 2 * marginY;
        float top = room.y + look.Anchor * (room.h - height);
        ctx.GlobalAlpha = MathF.Min(6 * age, 3 * (stays - age));
        Slab(ctx, middle - Width / 2 - marginX, top, Width + 2 * marginX, height, look.Corner, look.Fill);
        StrokeIn(ctx, Bad ? Css.C("#ff5a50") : Light(0.18f), 2);
        for (int line = 0; line < lines.Count; line++)
            DrawLine(ctx, lines[line].Runs, new(middle - lines[line].Width / 2, top + marginY + 1 + step * (line + 0.5f)));
        ctx.Restore();
    }

    [GeneratedRegex("(?=§[0-9])")]
    private static partial Regex BeforePictures();

    void DrawLine(VCanvas ctx, Run[] runs, Pt at)
    {
        foreach ((int picture, string text, float width) in runs)
        {
            if (picture >= 0)
                drawPicture!(ctx, picture, at.Moved(PictureWidth / 2, -1));
            Txt(ctx, text, at.x + (picture >= 0 ? PictureWidth : 0), at.y, size, 700, Bad ? warningInk : Colour.White, TextAlign.Left);
            at.x += width;
        }
    }

    void LayOut(VCanvas ctx, string text)
    {
        foreach (float tried in look.Sizes)
        {
            (size, ctx.Font) = (tried, new FontSpec(FontFace.SysUI, 700, tried));
            lines = Wrap(ctx, text).ConvertAll(line => (RunsOf(ctx, line), WidthOf(ctx, line)));
            if (lines.Count < 3)
                break;
        }
        // Such a text comes in the order in which it is seen, so its beginning is at the end.
        if (L.RightToLeft)
            lines.Reverse();
        (linesFor, Width) = (text, lines.Max(line => line.Width));
    }

    List<string> Wrap(VCanvas ctx, string text)
    {
        List<string> wrapped = [];
        foreach (string word in text.Split(' ').SelectMany(word => Pieces(ctx, word)))
        {
            if (wrapped is [.., var last] && WidthOf(ctx, $"{last} {word}") <= LineRoom)
                wrapped[^1] = $"{last} {word}";
            else
                wrapped.Add(word);
        }
        return wrapped;
    }

    /// <summary>Some languages have no spaces to break at.</summary>
    string[] Pieces(VCanvas ctx, string word)
    {
        int fits = word.Length;
        while (fits > 1 && (WidthOf(ctx, word[..fits]) > LineRoom || (fits < word.Length && word[fits - 1] == '§')))
            fits--;
        return fits == word.Length ? [word] : [word[..fits], .. Pieces(ctx, word[fits..])];
    }

    float WidthOf(VCanvas ctx, string line) => RunsOf(ctx, line).Sum(run => run.Width);

    Run[] RunsOf(VCanvas ctx, string line) =>
    [
        .. BeforePictures().Split(line).Select(part => drawPicture != null && part is ['§', >= '0' and <= '9' and var digit, .. var rest]
            ? new Run(digit - '0', rest, PictureWidth + ctx.MeasureText(rest))
            : new Run(-1, part, ctx.MeasureText(part))),
    ];
}
