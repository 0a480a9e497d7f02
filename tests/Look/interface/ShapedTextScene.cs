/*
 * Sets each sample text in a row of two cells, so that two ways of shaping the same words can be
 * compared by eye. Show makes the page and calls Write twice for each text; Write chooses font and
 * alignment, and Box places the cell. Box hangs its node from the page, so the page has to exist
 * before the first call.
 */
namespace Look;

/// <summary>Arabic and Hindi twice: left as the game prepares them, right as the engine shapes them by itself. Both must read alike.</summary>
sealed class ShapedTextScene : Exhibit
{
    const float Column = 300, Row = 96;

    static readonly string[] Texts =
    [
        "السلام عليكم! لا بأس، الآن سنُصلِح الساعةَ أولًا ثم نُعيدُها إلى السيدة.",
        "دفعت Rosa مبلغ $1,250.50 (مع الشكر) عن 3 قطع في 12:30، والخصم 50% فقط.",
        "اسحب <color=#C2611F>الفرشاة فوق الأوساخ</color> ثم ركّب منفذ USB 3.1 هنا. هل انتهيت؟",
        "السطر الأول: 3/4\nالسطر الثاني «جاهز»",
        "श्रीमती मिस्त्री की दृष्टि क्षण भर में द्वार पर पहुँची; कुर्सी, शृंगार, ट्रंक, विद्यार्थी।",
        "<color=#C2611F>पुर्ज़ों</color> की मरम्मत के लिए $58.00 दीजिए, फिर स्प्रिंग खींचें।",
    ];

    Canvas page = null!;

    public override (int Width, int Height) Size => ((int)Column * 2, (int)Row * Texts.Length);

    protected override void Show()
    {
        page = Canvas.Create("page");
        page.ScaleFactor = Scale;
        Box(0, 0, Size.Width, Size.Height).Add(new Picture { Colour = Colour.Hex(0xFBF3E1) });
        foreach (var (row, text) in Texts.Index())
        {
            TextKit.Words(Write(0, row, text), RtlText.Fix(text));

            // The label starts as TextKit made it. The text goes in last, when the preprocessor
            // and the shaping flag are already off.
            var plain = Write(1, row, text);
            (plain.Preprocessor, plain.Style, plain.Text) = (null, plain.Style with { Shaped = false }, text);
        }
    }

    Label Write(int column, int row, string text)
    {
        // Asked of the raw text, so both columns get the same font and side.
        bool arabic = RtlText.Has(text);
        var box = Box(column * Column + 16, row * Row, Column - 32, Row);
        var label = TextKit.New(box, 26, Colour.Hex(0x6B3D1C), arabic ? TextAnchor.MiddleRight : TextAnchor.MiddleLeft);
        (label.Font, label.Wrap) = (arabic ? Fonts.Arabic : Fonts.Hindi, true);
        return label;
    }

    Node Box(float x, float y, float width, float height)
    {
        var rect = CanvasRect.Create("box", page.Node);
        // Anchors and pivot sit at the top left, and y is negated to count downwards: row 2 lies
        // at -192.
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.UnitY;
        (rect.Position, rect.Size) = (new Vector2(x, -y), new Vector2(width, height));
        return rect.Node;
    }
}
