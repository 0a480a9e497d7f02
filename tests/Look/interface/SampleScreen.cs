/*
 * Builds a whole screen in its constructor: the mat, a cash row, a card with heading, list and
 * buttons, and two notes under it. Callers give positions on the card as for a left-to-right
 * language; Mirror, Start and End turn them round when the language needs it, while the cash row
 * stays as it is. FitStage has to run before the first screen is made, because layers lie on the
 * stage it sets up, and Close takes the layer down again.
 */
using SkiaSharp;

namespace Look;

/// <summary>A screen made of nothing but the kit. In a right-to-left language it is laid out from the right.</summary>
sealed class SampleScreen
{
    /// <summary>
    /// The card is centred on a stage 475 wide: 32 + 411 + 32. Inner comes to 363.
    /// </summary>
    const float CardX = 32, CardY = 112, CardWidth = 411, Inset = 24, Inner = CardWidth - 2 * Inset;

    /// <summary>
    /// One price for each row, by index, so a fourth row would throw. They add up to the $49.00
    /// that AddList writes as fixed text; change them together.
    /// </summary>
    static readonly string[] Prices = ["$30.00", "$11.00", "$8.00"];

    readonly UiLayer layer;
    readonly SampleWords words;
    readonly bool fromTheRight;

    public SampleScreen(SampleWords words)
    {
        this.words = words;
        // The language and the direction come before the Add methods, which read the direction
        // through Mirror, Start and End.
        Lang.Set(words.Language);
        fromTheRight = Terms.IsRightToLeft(words.Language);
        layer = new UiLayer("Sample", 10);
        UiKit.Img("mat", layer.stage, Sprite.Paint(475, 844, PaintMat, pixelsPerUnit: 2), 0, 0, 475, 844);
        AddTop();

        var card = Paper.Card.Put("card", layer.stage, CardX, CardY, CardWidth, 492);
        UiKit.PlaceCentre(Paper.Tape.Put("tape", card, 0, 0, 70, 22), CardWidth / 2, 0, 70, 22).Rotation = 3;
        AddHeading(card);
        AddList(card, 150);
        AddButtons(card, 404);
        AddNote("hint", Paper.DarkPill, UiKit.HintRich(words.Hint), 17, UiKit.HintInk, 634);
        AddNote("toast", Paper.Toast, words.Toast, 21, UiKit.Hex("#f6ead2"), 712);
    }

    /// <summary>
    /// Set by AddButtons, which the constructor calls, so it isn't null once a screen exists.
    /// </summary>
    public ThickButton Done { get; private set; } = null!;

    /// <summary>Makes the stage that layers lie on, as the bench does when it boots.</summary>
    public static void FitStage()
    {
        var world = new BenchWorld(new Node("camera").Add<Camera>());
        world.Fit(Screen.Width, Screen.Height, forcePc: false);
        UiKit.Init(world);
    }

    public void Close() => layer.Destroy();

    void AddTop()
    {
        var cash = CashDisplay.Piece.Put("cash", layer.stage, CardX, 34, CashDisplay.Width, CashDisplay.Height);
        var digits = UiKit.Txt("digits", cash, 23, CashDisplay.Digits, TextAnchor.MiddleRight, 12, 0, 100, CashDisplay.Height);
        digits.Text = "$340";
        ThickButton.Make("buy", layer, layer.stage, ButtonShape.Small, ButtonTones.Go, 176, 35, 84, null, "$255");
        ThickButton.Make("dear", layer, layer.stage, ButtonShape.Small, ButtonTones.TooDear, 272, 35, 110, null, "$990", Icons.Padlock);
        ThickButton.Make("close", layer, layer.stage, ButtonShape.Round, ButtonTones.Close, 406, 36, 37, null, icon: Icons.Cross);
    }

    void AddHeading(CanvasRect card)
    {
        // The 100 taken off the width keeps the title clear of the state pill. A long title may
        // shrink from 32 to 20.
        var title = Write(card, words.Title, 32, Paper.TitleInk, Start, Inset, 24, Inner - 100, 46);
        (title.Weight, title.ShrinkTo) = (TextKit.TitleWeight, 20);
        AddPill(card, 36);

        // Two tabs of 175.5 with a gap of 12. From the right they change places: the chosen one
        // moves from x = 24 to 211.5, the other the opposite way.
        float tabWidth = (Inner - 12) / 2;
        ThickButton.Make(
            "chosen", layer, card, ButtonShape.Small, ButtonTones.Choose, Mirror(Inset, tabWidth), 88, tabWidth, null, Shown(words.Tabs[0]));
        var tab = Paper.Tab.Put("tab", card, Mirror(Inset + tabWidth + 12, tabWidth), 89, tabWidth, 40);
        Caption(tab, words.Tabs[1], 19, Paper.TitleInk);

        // The width is measured at size 18 but the word is written at 14, so the tag grows with
        // the word and keeps a margin.
        float tagWidth = TextKit.Width(Shown(words.New), 18) + 14;
        var tag = UiKit.PlaceCentre(Paper.NewTag.Put("new", tab, 0, 0, tagWidth, 20), tabWidth - 14, 1, tagWidth, 20);
        tag.Rotation = -15;
        Caption(tag, words.New, 14, Colour.White).Weight = TextKit.TitleWeight;
    }

    void AddPill(CanvasRect card, float y)
    {
        var green = UiKit.Hex("#5F921F");
        float width = TextKit.Width(Shown(words.State), 18) + 24;
        // Placed from its far edge, since its width depends on the word. Mirrored, x always comes
        // to Inset, 24.
        var pill = Paper.LightPill.Put("state", card, Mirror(CardWidth - Inset - width, width), y, width, Paper.PillHeight);
        Paper.PillRing.Put("ring", pill, 0, 0, width, Paper.PillHeight, green.WithAlpha(UiKit.DarkAlpha(0.55f)));
        Caption(pill, words.State, 14, green);
    }

    void AddList(CanvasRect card, float y)
    {
        const float rowHeight = 36;
        // Needs no Mirror: with equal insets on both sides, x is 24 either way. Its height, 124,
        // is three rows and a margin of 8 above and below.
        Paper.Well.Put("well", card, Inset, y, Inner, 3 * rowHeight + 16);
        foreach (var (i, row) in words.Rows.Index())
        {
            float top = y + 8 + i * rowHeight;
            UiKit.Rect("tick", card, UiKit.Hex("#6D9A23"), Mirror(Inset + 12, 20), top + 8, 20, 20, UiKit.Load("Icons/tick"));
            var name = Write(card, row, 20, Paper.BodyInk, Start, Inset + 40, top, Inner - 130, rowHeight);
            (name.Weight, name.Wrap, name.ShrinkTo) = (TextKit.RowWeight, true, 18);
            Write(card, Prices[i], 20, Paper.BodyInk, End, Inset + Inner - 94, top, 80, rowHeight).Weight = TextKit.RowWeight;
        }
        Write(card, words.Total, 26, Paper.TitleInk, Start, Inset + 12, y + 132, 200, 40).Weight = TextKit.TitleWeight;
        Write(card, "$49.00", 26, Paper.TitleInk, End, Inset + Inner - 134, y + 132, 120, 40).Weight = TextKit.TitleWeight;

        var story = Write(card, words.Story, 17, Paper.BodyInk, Start, Inset + 12, y + 172, Inner - 24, 72);
        (story.Wrap, story.Weight) = (true, TextKit.RowWeight);
    }

    void AddButtons(CanvasRect card, float y)
    {
        float width = (Inner - 15) / 2;
        ThickButton.Make(
            "again", layer, card, ButtonShape.Large, ButtonTones.Choose, Mirror(Inset, width), y, width, null, Shown(words.Again),
            Icons.Again);
        Done = ThickButton.Make(
            "done", layer, card, ButtonShape.Large, ButtonTones.Go, Mirror(Inset + width + 15, width), y, width, null, Shown(words.Done),
            Icons.Tick);
    }

    /// <summary>A pill that is as large as its words.</summary>
    void AddNote(string name, Piece piece, string note, float css, Colour ink, float y)
    {
        // Starts without a size, because the words have to be set and measured before the box can
        // be placed.
        var box = piece.PutStretchy(name, layer.stage, 0, 0, 0, 0);
        var text = UiKit.Txt("t", box, css, ink, TextAnchor.MiddleCentre, 0, 0, 0, 0, stroke: false);
        TextKit.SetWrap(text, true);
        TextKit.Words(text, Shown(note));
        // Long notes wrap at 330, and the height is then measured at that width. Words 400 wide
        // give a box of 370, 20 of it on each side of the text; a short note is still 36 high.
        float width = MathF.Min(UiKit.Width(text, Shown(note)) + 1, 330);
        float height = MathF.Max(UiKit.Height(text, Shown(note), width) + 16, 36);
        UiKit.Place(box, (layer.W - width - 40) / 2, y, width + 40, height);
        UiKit.Place(text, 20, 0, width, height);
        WordArt.CentreGlyphs(text, height / 2);
    }

    TextAnchor Start => fromTheRight ? TextAnchor.MiddleRight : TextAnchor.MiddleLeft;
    TextAnchor End => fromTheRight ? TextAnchor.MiddleLeft : TextAnchor.MiddleRight;

    /// <summary>
    /// A piece 20 wide at x = 36 goes to 411 - 36 - 20 = 355. Doing it twice gives x back, so it
    /// must be applied only once.
    /// </summary>
    float Mirror(float x, float width) => fromTheRight ? CardWidth - x - width : x;

    /// <summary>The road that every translated text takes.</summary>
    static string Shown(string text) => RtlText.Fix(text);

    /// <summary>
    /// Mirrors x and passes the text through Shown itself, so callers hand over both untouched.
    /// </summary>
    Label Write(CanvasRect card, string text, float css, Colour ink, TextAnchor anchor, float x, float y, float w, float h)
    {
        var label = UiKit.Txt("t", card, css, ink, anchor, Mirror(x, w), y, w, h);
        TextKit.Words(label, Shown(text));
        return label;
    }

    static Label Caption(CanvasRect face, string text, float css, Colour ink)
    {
        var label = UiKit.Txt("t", face, css, ink, TextAnchor.MiddleCentre, 0, 0, face.Size.X, face.Size.Y);
        TextKit.Words(label, Shown(text));
        // Comes after the words are set, since it is their glyphs that are centred on the face's
        // middle.
        WordArt.CentreGlyphs(label, face.Size.Y / 2);
        return label;
    }

    static void PaintMat(SKCanvas canvas)
    {
        var easel = new Easel(canvas);
        using var mat = Cutouts.Rounded(SKRect.Create(475, 844), 0);
        easel.Gradient(mat, ["#3A6A96", "#2B547C", "#24476B"], slant: 0.4f);
        for (int i = 0; i < 40; i++)
        {
            using var lines = SKPath.ParseSvgPathData($"M{i * 22 + 17} 0 V844 M0 {i * 22 + 4} H475");
            easel.Line(lines, "#CFE6F5", i % 5 == 0 ? 0.22f : 0.08f, width: 1);
        }
    }
}
