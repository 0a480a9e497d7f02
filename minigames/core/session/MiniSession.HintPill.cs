namespace Velmora.MiniGames;

public sealed partial class MiniSession
{
    const string StatusMark = "  ·  ";
    const float HintRoom = 350;
    const float LeastOneRowSize = 15;
    const float TwoRowSize = 16;
    const float PillRowStep = 17;
    const float TwoRowHeight = 40;
    const float MessageRoom = 314;

    // Cut once and kept while the texts stay, so that a frame makes no strings.
    readonly List<(string Text, bool Stressed)> _pillParts = [];
    (string Hint, string? Status, bool Big) _pillFor;
    FontSpec _pillFont;

    /// <summary>The first part of the second row.</summary>
    int _pillBreak;
    (string Message, string First, string? Second) _messageLines;

    /// <summary>Where the hint pill lay in the last frame, in the game's area, and what each of its rows said.</summary>
    internal Box PillBox { get; private set; }

    internal string[] PillRows => [PillRow(.._pillBreak), PillRow(_pillBreak..)];

    /// <summary>Cuts a hint into plain parts and the parts in square brackets. A bracket left open stresses the rest.</summary>
    internal static IEnumerable<(string Text, bool Stressed)> CutHint(string hint)
    {
        bool stressed = false;
        for (int start = 0; start < hint.Length; stressed = !stressed)
        {
            int end = hint.IndexOf(stressed ? ']' : '[', start);
            if (end < 0)
                end = hint.Length;
            if (end > start)
                yield return (hint[start..end], stressed);
            start = end + 1;
        }
    }

    void DrawInstruction(VCanvas ctx)
    {
        if (Game.BoardHint is { } boardHint)
        {
            // Once the puzzle is won there is nothing left to ask for, only what has been reached.
            string? status = Game.BoardStatus;
            // A rule's card says what to do first, often in the same words.
            ctx.GlobalAlpha = _hintFade;
            if (!DemoRuns && _hintFade > 0)
                DrawBoardHint(ctx, Won && !string.IsNullOrEmpty(status) ? "" : boardHint, status, Game.BoardHintBig);
            ctx.GlobalAlpha = 1;
            return;
        }

        string hint = Game.Hint;
        Write(ctx, hint, Shrunk(ctx, hint, new(FontFace.SysUI, 600, 19), HintRoom, 11), "rgba(244,236,220,0.75)", Middle, 86);
        if (!Game.HasProgress)
            return;
        ctx.RoundRect(40, 97, 310, 8, 4);
        ctx.FillPath(Css.C("rgba(0,0,0,0.45)"));
        if (_barK > 0.005f)
        {
            ctx.RoundRect(40, 97, MathF.Max(8, 310 * _barK), 8, 4);
            ctx.FillPath(BarCopper);
        }
    }

    void DrawBoardHint(VCanvas ctx, string hint, string? status, bool big)
    {
        if (_pillFor != (hint, status, big))
            CutPill(ctx, hint, status, big);
        ctx.Font = _pillFont;
        bool twoRows = _pillBreak < _pillParts.Count;
        float width = PillTextWidth(ctx) + PillMargin(big);
        float height = big ? 46 : twoRows ? TwoRowHeight : Board.HINT_H;
        // A second row makes the pill grow upwards, away from the play.
        float top = Board.PANEL.y + Board.HINT_TOP + 14 + Game.HintDY - (big ? 0 : height - Board.HINT_H);
        PillBox = new(Middle - width / 2, top, width, height);
        ctx.RoundRect(PillBox.x, top, width, height, height / 2);
        ctx.FillPath(Css.C("rgba(10,12,11,0.9)"));
        Outline(ctx, big ? "rgba(231,196,99,0.8)" : "rgba(231,196,99,0.55)", 1.5f);

        float baseline = top + height / 2 + BaselineDrop(ctx.Font);
        float shift = twoRows ? PillRowStep / 2 : 0;
        DrawPillRow(ctx, 0, _pillBreak, baseline - shift, big);
        DrawPillRow(ctx, _pillBreak, _pillParts.Count, baseline + shift, big);
    }

    void DrawPillRow(VCanvas ctx, int from, int to, float baseline, bool big)
    {
        float x = Middle - PillRowWidth(ctx, from, to) / 2;
        ctx.TextAlign = TextAlign.Left;
        for (int i = from; i < to; i++)
        {
            (string text, bool stressed) = _pillParts[i];
            ctx.FillStyle = stressed || big ? Css.C("#ffd84a") : Colour.White;
            ctx.FillText(text, x, baseline);
            x += ctx.MeasureText(text);
        }
    }

    void CutPill(VCanvas ctx, string hint, string? status, bool big)
    {
        // A hint that stands in two rows stays so, or each change of a digit beside it could join or break them.
        bool staysBroken = _pillFor.Hint == hint && _pillBreak < _pillParts.Count;
        _pillFor = (hint, status, big);
        _pillParts.Clear();
        _pillParts.AddRange(CutHint(hint));
        bool hasStatus = !big && !string.IsNullOrEmpty(status);
        if (hasStatus && hint == "")
            _pillParts.Add((char.ToUpperInvariant(status![0]) + status[1..], true));
        else if (hasStatus && L.RightToLeft)
            _pillParts.Insert(0, (status + StatusMark, false));
        else if (hasStatus)
            _pillParts.Add((StatusMark + status, false));
        _pillBreak = _pillParts.Count;
        float room = Game.HintWidth - PillMargin(big);
        FitPill(ctx, big ? 23 : 19, room);
        if (_pillFont.Size >= LeastOneRowSize && !staysBroken)
            return;
        BreakPill(ctx);
        if (L.RightToLeft && _pillBreak < _pillParts.Count)
            PutBeginningFirst();
        FitPill(ctx, TwoRowSize, room);
    }

    static float PillMargin(bool big) => big ? 40 : 34;

    void FitPill(VCanvas ctx, float size, float room)
    {
        ctx.Font = new FontSpec(FontFace.Hand, 400, size);
        while (ctx.Font.Size > 10 && PillTextWidth(ctx) > room)
            ctx.Font = ctx.Font with { Size = ctx.Font.Size - 1 };
        _pillFont = ctx.Font;
    }

    /// <summary>
    /// Breaks the hint at the space nearest to the middle, or before the status or after a comma if that is nearly as good.
    /// </summary>
    void BreakPill(VCanvas ctx)
    {
        float whole = PillTextWidth(ctx);
        (int Part, int Space, float Miss) best = (-1, 0, float.MaxValue);
        foreach ((int part, (string text, _)) in _pillParts.Index())
        {
            if (text.StartsWith(StatusMark) || text.EndsWith(StatusMark))
            {
                int end = L.RightToLeft ? part + 1 : part;
                float miss = MathF.Abs(PillRowWidth(ctx, 0, end) / whole - 0.5f) - 0.15f;
                if (miss < best.Miss)
                    best = (part, -1, miss);
                continue;
            }
            for (int space = text.IndexOf(' '); space >= 0; space = text.IndexOf(' ', space + 1))
            {
                float share = (PillRowWidth(ctx, 0, part) + ctx.MeasureText(text[..space])) / whole;
                bool afterComma = L.RightToLeft
                    ? text[(space + 1)..] is ['،' or ':' or '·', ..]
                    : text[..space] is [.., ',' or ':' or '·'];
                float miss = MathF.Abs(share - 0.5f) - (afterComma ? 0.1f : 0);
                if (miss < best.Miss)
                    best = (part, space, miss);
            }
        }
        if (best.Part < 0)
            return;
        (string broken, bool stressed) = _pillParts[best.Part];
        if (best.Space < 0)
        {
            string status = L.RightToLeft ? broken[..^StatusMark.Length] : broken[StatusMark.Length..];
            (_pillParts[best.Part], _pillBreak) = ((status, stressed), L.RightToLeft ? best.Part + 1 : best.Part);
            return;
        }
        // A dot that parts two halves of the hint has done so once they stand in two rows.
        _pillParts[best.Part] = (broken[..best.Space].TrimEnd(' ', '·'), stressed);
        _pillBreak = best.Part + 1;
        _pillParts.Insert(_pillBreak, (broken[(best.Space + 1)..].TrimStart(' ', '·'), stressed));
    }

    /// <summary>A right-to-left hint comes in the order in which it is seen, so its beginning is its right part.</summary>
    void PutBeginningFirst()
    {
        var end = _pillParts[.._pillBreak];
        _pillParts.RemoveRange(0, _pillBreak);
        _pillBreak = _pillParts.Count;
        _pillParts.AddRange(end);
    }

    string PillRow(Range parts) => string.Concat(_pillParts[parts].Select(part => part.Text));

    float PillTextWidth(VCanvas ctx) => MathF.Max(PillRowWidth(ctx, 0, _pillBreak), PillRowWidth(ctx, _pillBreak, _pillParts.Count));

    float PillRowWidth(VCanvas ctx, int from, int to)
    {
        float width = 0;
        for (int i = from; i < to; i++)
            width += ctx.MeasureText(_pillParts[i].Text);
        return width;
    }

    void DrawMessage(VCanvas ctx)
    {
        var font = ctx.Font = Shrunk(ctx, _flashMsg, new(FontFace.SysUI, 700, 16), MessageRoom, 13);
        if (_messageLines.Message != _flashMsg)
            _messageLines = BreakMessage(ctx, _flashMsg);

        // A second line makes the box grow upwards.
        float lineStep = _messageLines.Second == null ? 0 : 1.2f * font.Size;
        float top = (Game.FlashY ?? Board.PANEL.Bottom - 62) - lineStep;
        float baseline = top + 21 + 0.375f * font.Size;
        ctx.GlobalAlpha = _flashT / FlashFades;
        ctx.RoundRect(26, top, 338, 42 + lineStep, 21);
        ctx.FillPath(Css.C("rgba(15,13,11,0.9)"));
        Write(ctx, _messageLines.First, font, "#ffc46b", Middle, baseline);
        Write(ctx, _messageLines.Second ?? "", font, "#ffc46b", Middle, baseline + lineStep);
        ctx.GlobalAlpha = 1;
    }

    /// <summary>A message that is too wide breaks at the space that makes its longer line shortest.</summary>
    static (string Message, string First, string? Second) BreakMessage(VCanvas ctx, string message)
    {
        (string Message, string First, string? Second) best = (message, message, null);
        float narrowest = ctx.MeasureText(message);
        if (narrowest <= MessageRoom)
            return best;
        for (int space = message.IndexOf(' '); space > 0; space = message.IndexOf(' ', space + 1))
        {
            (string left, string right) = (message[..space], message[(space + 1)..]);
            float width = MathF.Max(ctx.MeasureText(left), ctx.MeasureText(right));
            if (width >= narrowest)
                continue;
            narrowest = width;
            // A right-to-left text comes in the order in which it is seen, so its beginning is its right part.
            best = L.RightToLeft ? (message, right, left) : (message, left, right);
        }
        return best;
    }
}
