using System.Globalization;
using Newtonsoft.Json.Linq;

namespace Velmora.Shop;

/// <summary>The card at the foot of the screen in which a customer's lines are typed out, each waiting for a tap.</summary>
public sealed class TalkBox
{
    public const int Order = 18, AllVisible = 99999;
    public const int TagCount = 10;

    /// <summary>The speaker who is the player, with a tag that is nobody else's: the one after the customers'.</summary>
    public const string Player = "nam";

    const float StepSeconds = 0.026f, LeastTextHeight = 130;

    /// <summary>So soon after a line has come, a tap was meant for what was there before, and does nothing.</summary>
    const float JustCome = 0.3f;

    /// <summary>
    /// A tap goes on only when the line is at least so old, and has stood whole for so long. An earlier one was meant for the words
    /// that were still coming, or for the line before.
    /// </summary>
    const float LeastAge = 0.5f, LeastWhole = 0.5f;

    /// <summary>The same for a line that a tap has uncovered at once: nobody has read it yet.</summary>
    const float LeastWholeUnread = 0.7f;

    /// <summary>The same for a talk's last line, which often has the customer's wish, and after which there is no way back.</summary>
    const float LeastWholeLast = 1.2f;

    public static readonly Colour Ink = Colour.FromBytes(107, 61, 28);

    /// <summary>Asked about each click beside the box, which takes them all: true where something else was meant.</summary>
    public Func<Vector2, bool>? meansOther;

    /// <summary>Told where a click has ended a talk: what stands behind the box may have been meant, too.</summary>
    public Action<Vector2>? onClickedAway;

    JObject? lay;
    Rect inner, boxShot, nextShot;
    UiLayer? layer;
    CanvasRect box = null!, tag = null!;
    Picture shade = null!, paper = null!, tagImg = null!, nextImg = null!;
    Label line = null!, whoText = null!;
    CanvasRect? skipBtn;
    Signal? tap, frame;
    (float W, float H, float SafeBottom) laidFor;
    string shown = "";
    float clock, lineAge;
    int lineCameIn, wholeSince;
    bool showNext, skipped, unread, last;

    /// <summary>Where the mouse was as the talk began. Until it has moved, a click there points at nothing: it only goes on.</summary>
    Vector2 restedAt;

    public string LineText { get; private set; } = "";
    public bool Open => layer != null;
    public bool LineOut => Open && showNext;
    public bool SkipShown => Open && skipBtn is { Alive: true, Node.ActiveInScene: true };
    public Vector2? SkipCentre => SkipShown ? UiInput.Centre(layer!, skipBtn!) : null;

    internal Label Line => line;

    static (float, float, float) StageNow => (UiKit.World?.w ?? 0, BenchWorld.StageH, UiKit.World?.safeBottom ?? 0);

    /// <summary>Keeps a line's own "&lt;" from opening a tag.</summary>
    public static string Escape(string s) => s.Replace("<", "<\u200B");

    /// <summary>A speaker always gets the same tag; the customers share ten.</summary>
    public static int TagOf(string who)
    {
        if (who == Player)
            return TagCount;
        uint hash = 0;
        foreach (char c in who)
            hash = unchecked(hash * 31 + c);
        return (int)(hash % TagCount);
    }

    /// <param name="skippable">The lines were heard before: a button lets the player leave them out.</param>
    public async TweenTask Talk(
        IReadOnlyList<TalkLine> lines, string? defaultWho, Func<string, string> nameOf, Action<TalkLine>? onLine, bool skippable = false)
    {
        Drop();
        var me = Build(skippable);
        (skipped, restedAt) = (false, UiKit.World?.ToStage(Input.MousePosition) ?? default);
        string? lastWho = null;
        try
        {
            foreach (var said in lines)
            {
                if (skipped || layer != me)
                    return;
                string who = said.who ?? defaultWho ?? "";
                if (who != lastWho)
                    SetTag(lastWho = who, nameOf(who));
                onLine?.Invoke(said);
                if (layer != me)
                    return;

                last = said == lines[^1];
                await TypeOut(said.Text ?? "", me);
                if (skipped || layer != me)
                    return;
                await NextTap();
            }
        }
        finally
        {
            if (layer == me)
                Drop();
        }
    }

    /// <summary>Closes the box at once; a talk that is under way ends.</summary>
    public void Drop()
    {
        layer?.FadeAway();
        (layer, skipBtn, showNext) = (null, null, false);
        OnTap();
    }

    public void AutoTap()
    {
        if (Open)
            OnTap();
    }

    /// <summary>By the real clock: where pictures take long, the game's own would leave a reader's taps unanswered.</summary>
    public void Tick()
    {
        if (!Open)
            return;
        UiKit.LayoutAll();
        if (laidFor != StageNow)
            Resize();
        clock += SeenSince(wholeSince);
        lineAge += SeenSince(lineCameIn);
        Fire(ref frame);
        if (!showNext)
            return;
        float f = clock % 1;
        float dim = f < 0.5f ? UiKit.EaseCss(2 * f) : 1 - UiKit.EaseCss(2 * (f - 0.5f));
        nextImg.Node.Active = true;
        nextImg.Colour = Colour.White.WithAlpha(1 - 0.7f * dim);
    }

    /// <summary>What a change took to be laid out and drawn for the first time, nobody has seen it.</summary>
    static float SeenSince(int changedIn) => Clock.Frame > changedIn + 1 ? Clock.UnscaledDelta : 0;

    async TweenTask TypeOut(string text, UiLayer me)
    {
        (showNext, nextImg.Node.Active, LineText, lineAge, lineCameIn) = (false, false, text, 0, Clock.Frame);
        TextKit.Words(line, text);
        line.Anchor = TextKit.FromStart(text, TextAnchor.UpperLeft);
        string whole = shown = line.Text;
        Resize();
        var finish = NextTap();

        // Devanagari changes shape with what follows, so it is set whole and uncovered glyph by glyph.
        bool byGlyph = HindiText.Has(whole);
        line.Text = Escape(whole);
        int steps = byGlyph ? line.Layout.Characters : whole.Length, shownSteps = 0;
        // Goes by the line's age and not by waits for each letter: in a slow frame those would all end at once.
        for (int count = 1; count <= steps && !finish.IsCompleted && !skipped && layer == me; count = 1 + (int)(lineAge / StepSeconds))
        {
            while (!byGlyph && count < steps && SplitsALetter(whole, count))
                count++;
            if (count > shownSteps)
                Uncover(count);
            await Await.Race((frame ??= new Signal()).task, finish);
        }
        unread = finish.IsCompleted;
        if (layer == me)
            (line.VisibleCharacters, line.Text, clock, wholeSince, showNext) = (AllVisible, Escape(whole), 0, Clock.Frame, true);

        void Uncover(int count)
        {
            if (byGlyph)
                line.VisibleCharacters = count;
            else
                line.Text = $"{Escape(whole[..count])}<color=#00000000>{Escape(whole[count..])}</color>";
            if (count / 3 > shownSteps / 3)
                GameAudio.Play("talk");
            shownSteps = count;
        }
    }

    static void Fire(ref Signal? signal)
    {
        var waiting = signal;
        signal = null;
        waiting?.Fire();
    }

    static bool SplitsALetter(string text, int at) =>
        char.IsHighSurrogate(text[at - 1]) || char.GetUnicodeCategory(text[at]) == UnicodeCategory.NonSpacingMark;

    void Pressed(Vector2 at)
    {
        bool seen = lineAge >= LeastAge && clock >= (last ? LeastWholeLast : unread ? LeastWholeUnread : LeastWhole);
        bool points = !Input.ByMouse || Vector2.Distance(at, restedAt) > Input.ClickSlop(0);
        if ((points && !UiInput.Contains(box, at) && meansOther?.Invoke(at) == true) || lineAge < JustCome || (showNext && !seen))
            return;
        OnTap();
        if (!Open)
            onClickedAway?.Invoke(at);
    }

    TweenTask NextTap() => (tap = new Signal()).task;

    void OnTap() => Fire(ref tap);

    void Skip()
    {
        if (skipped)
            return;
        skipped = true;
        GameAudio.Play("tap");
        OnTap();
    }

    UiLayer Build(bool skippable)
    {
        lay ??= UiKit.Json("Talk/layout") ?? throw new FileNotFoundException("Talk/layout is missing");
        (inner, boxShot, nextShot) = (UiKit.Box(lay["box"]), UiKit.Box(lay["boxShot"]), UiKit.Box(lay["nextShot"]));
        layer = new UiLayer("Counter Talk", Order);
        layer.FadeIn();
        shade = UiKit.Img("shade", layer.stage, TalkArt.Shade, 0, 0, 0, 0);
        box = UiKit.NewRect("box", layer.stage);
        paper = UiKit.Img("paper", box, UiKit.Load("Talk/box"), 0, 0, 0, 0, sliced: true);
        line = UiKit.Txt("line", box, (float)lay["lineStyle"]!["fontSize"]!, Ink, TextAnchor.UpperLeft, 0, 0, 0, 0);
        line.Wrap = true;
        UiKit.LineHeight(line, 31.05f);
        nextImg = UiKit.Img("next", box, UiKit.Load("Talk/next"), 0, 0, 0, 0);
        nextImg.Node.Active = false;
        (tag, tagImg, whoText) = NewTag("tag", size: 20);
        UiInput.Add(layer, layer.stage, click: null, everywhere: true).down = Pressed;
        if (skippable)
            BuildSkip(layer);
        shown = "";
        Resize();
        return layer;
    }

    void BuildSkip(UiLayer on)
    {
        (skipBtn, var stone, var words) = NewTag("skip", size: 18);
        string caption = Lang.T("Talk/Skip", "Skip »");
        Dress(skipBtn, stone, words, TagCount - 1, caption, UiKit.Width(words, caption), padding: 16);
        (skipBtn.AnchorMin, skipBtn.AnchorMax, skipBtn.Pivot) = (Vector2.One, Vector2.One, Vector2.One);
        skipBtn.Position = skipBtn.Position with { X = -skipBtn.Position.X };
        var target = UiInput.Add(on, skipBtn, click: null);
        (target.sub, target.down) = (1, _ => Skip());
    }

    (CanvasRect, Picture, Label) NewTag(string name, float size)
    {
        var rect = UiKit.NewRect(name, box);
        var stone = UiKit.Img("stone", rect, null, 0, 0, 0, 0, sliced: true);
        var words = UiKit.Txt("who", rect, size, Colour.White, TextAnchor.MiddleLeft, 0, 0, 0, 0);
        return (rect, stone, words);
    }

    void SetTag(string who, string name) =>
        Dress(tag, tagImg, whoText, TagOf(who), name, UiKit.Width(whoText, name) + 0.4f * name.Length, padding: 20);

    void Dress(CanvasRect rect, Picture stone, Label words, int colour, string text, float textWidth, float padding)
    {
        Rect face = UiKit.Box(lay!["who"]), shot = UiKit.Box(lay["tagShot"]);
        var margin = face.Min - shot.Min;
        float width = textWidth + 2 * padding;
        stone.Sprite = UiKit.Load("Talk/tag" + colour);
        UiKit.TextShadow(words, UiKit.Hex((string)lay["tags"]![colour]![1]!), 0, 2);
        TextKit.Words(words, text);
        UiKit.Place(rect, face.X - inner.X, face.Y - inner.Y, width, face.Height);
        UiKit.Place(stone, -margin.X, -margin.Y, width + 2 * margin.X, face.Height + 2 * margin.Y);
        UiKit.Place(words, padding, 7, textWidth + 4, face.Height - 15);
    }

    void Resize()
    {
        laidFor = StageNow;
        var (stageW, stageH) = (layer!.W, layer.H);
        float w = MathF.Min(stageW - 24, 520);
        float textH = UiKit.Height(line, shown, w - 52), h = MathF.Max(textH, LeastTextHeight) + 68;
        Vector2 before = inner.Min - boxShot.Min, after = boxShot.Max - inner.Max;
        UiKit.Place(shade, 0, 0.69f * stageH, stageW, 0.31f * stageH);
        UiKit.Place(box, (stageW - w) / 2, stageH - 26 - laidFor.SafeBottom - h, w, h);
        UiKit.Place(paper, -before.X, -before.Y, w + before.X + after.X, h + before.Y + after.Y);
        UiKit.Place(line, 26, 42, w - 52, MathF.Max(textH, 140));
        UiKit.Place(nextImg, w + nextShot.X - inner.XMax, h + nextShot.Y - inner.YMax, nextShot.Width, nextShot.Height);
    }
}
