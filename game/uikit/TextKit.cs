namespace Velmora.UIKit;

/// <summary>The one place where the game's texts get their font, weight, outline and shadow, and where they are measured.</summary>
public static partial class TextKit
{
    public const string HandPath = "Fonts/ScrivelHand SDF";

    /// <summary>The term under which a language's table names its font.</summary>
    public const string FontTerm = "Font_TMP";

    /// <summary>The weights of the hand-lettered face: rows of a list, labels and buttons, titles.</summary>
    public const int RowWeight = 600, LabelWeight = 700, TitleWeight = 800;

    const float Unbounded = 100000;

    static readonly Dictionary<string, Font> faces = [];
    static Label? probe;

    static TextKit()
    {
        Resources.AddPainter(HandPath, () => Fonts.Hand);
        foreach (var font in Fonts.All)
            Resources.AddPainter($"Fonts/{font.Name} SDF", () => font);
        App.Stopped += faces.Clear;
        Lang.Changing += Refresh;
    }

    public static Font Hand => Fonts.Hand;

    /// <summary>The font of the chosen language.</summary>
    public static Font Face => FaceOf(Lang.Id);

    public static Font FaceOf(string id)
    {
        if (!faces.TryGetValue(id, out var face))
            faces[id] = face = Terms.Find(FontTerm, id) is { Length: > 0 } path ? Resources.Load<Font>(path) ?? Hand : ScriptFont(id);
        return face;
    }

    /// <summary>Gives every text, shown or not, the font of the chosen language. The developers' tools keep their plain face.</summary>
    public static void Refresh()
    {
        var face = Face;
        foreach (var t in Scene.All<Label>(inactiveToo: true))
        {
            if (t == probe || t.Font == face || t.Font == Fonts.SystemUi)
                continue;
            t.Font = face;
            SetDilation(t, ownStrokes.TryGetValue(t, out var own) ? DilateOn(t, own.px) : 0);
        }
    }

    /// <summary>Adds an empty text that does not wrap. The game's strings come shaped, so the engine lays them as they stand.</summary>
    public static Label New(Node node, float size, Colour colour, TextAnchor anchor) => node.Add(new Label
    {
        Style = new TextStyle(Face, size) { Weight = RowWeight, Shaped = true },
        Preprocessor = Drawn,
        Colour = colour,
        Anchor = Alignment(anchor),
    });

    public static TextAnchor Alignment(TextAnchor anchor) => Enum.IsDefined(anchor) ? anchor : TextAnchor.MiddleCentre;

    /// <summary>Words that are read from the right begin at the right of their box.</summary>
    public static TextAnchor FromStart(string? words, TextAnchor left) => !RtlText.Has(words) ? left : left switch
    {
        TextAnchor.UpperLeft => TextAnchor.UpperRight,
        TextAnchor.MiddleLeft => TextAnchor.MiddleRight,
        TextAnchor.LowerLeft => TextAnchor.LowerRight,
        _ => left,
    };

    public static void SetAnchor(Label t, TextAnchor anchor) => t.Anchor = Alignment(anchor);

    public static void SetWrap(Label t, bool wrap) => t.Wrap = wrap;

    /// <summary>Sets the words; a right-to-left line is held from its beginning, so that it wraps in reading order.</summary>
    public static void Words(Label t, string? s)
    {
        t.RightToLeft = RtlText.Has(s);
        t.Text = (t.RightToLeft ? RtlText.Logical(s!) : s) ?? "";
    }

    /// <summary>A string as the engine gets it: Devanagari as glyphs with their offsets.</summary>
    public static string Drawn(string? s) => HindiText.Shape(s ?? "", true);

    /// <summary>The hidden text that all measuring is done on, set up like <paramref name="t"/>.</summary>
    public static Label Like(Label? t, float px, bool wrap, Font? font = null)
    {
        if (!probe.Exists())
            probe = New(new Node("Text probe") { Active = false }, px, Colour.White, TextAnchor.UpperLeft);
        var style = t?.Style ?? new TextStyle(Face, px) { Weight = RowWeight, Shaped = true };
        probe.Style = style with { Font = font ?? style.Font, Size = px, Wrap = wrap, RightToLeft = false };
        return probe;
    }

    public static float Width(string? s, float px) => Measure(Like(null, px, false), s, Unbounded).Width;

    public static float HandWidth(string? s, float px) => Measure(Like(null, px, false, Hand), s, Unbounded).Width;

    public static float Width(Label t, string? s) => Width(t, s, t.Size);

    public static float Width(Label t, string? s, float px) => Measure(Like(t, px, false), s, Unbounded).Width;

    /// <summary>From the top of the first line to the bottom of the last, when wrapped at <paramref name="width"/>.</summary>
    public static float Tall(Label t, string? s, float width) => Measure(Like(t, t.Size, true), s, width).Height;

    /// <summary>From one line to the next.</summary>
    public static float Advance(Label t) => t.Style.LineAdvance;

    public static int Lines(Label t, string? s, float width) => Advance(t) <= 0.01f ? 1 : Measure(Like(t, t.Size, true), s, width).Lines;

    public static float Height(Label t, string? s, float width) => Advance(t) * Lines(t, s, width);

    /// <summary>The least width at which it needs no more lines than at the given one, so that no word is left over for the last.</summary>
    public static float Snug(Label t, string? s, float width)
    {
        const float Close = 4;
        int lines = Lines(t, s, width);
        float longestWord = LineBreaks.Pieces(s ?? "").Select(word => UiKit.Width(t, word.TrimEnd())).DefaultIfEmpty().Max() + 1;
        for (float least = MathF.Max(width / lines, longestWord); width - least > Close;)
        {
            float middle = (least + width) / 2;
            (least, width) = Lines(t, s, middle) > lines ? (middle, width) : (least, middle);
        }
        return width;
    }

    /// <summary>Sets the line spacing so that one line advances <paramref name="px"/>.</summary>
    public static void LineAdvance(Label t, float px) =>
        t.LineSpacing = (px - (t.Style with { LineSpacing = 0 }).LineAdvance) / (t.Size * 0.01f);

    /// <summary>For a language whose table names no font.</summary>
    static Font ScriptFont(string id) => id switch
    {
        "ar" => Fonts.Arabic,
        "hi" => Fonts.Hindi,
        "th" => Fonts.Thai,
        "ja" => Fonts.Japanese,
        "ko" => Fonts.Korean,
        "zh-CN" => Fonts.SimplifiedChinese,
        "zh-TW" => Fonts.TraditionalChinese,
        _ => Hand,
    };

    static TextLayout Measure(Label like, string? s, float width)
    {
        Words(like, s);
        like.Rect.Size = new Vector2(width, 0);
        return like.Layout;
    }
}
