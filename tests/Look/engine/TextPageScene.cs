/*
 * Sets out a page of text samples for judging fonts, weights and effects. Show makes the page,
 * then ShowScript adds a row for each language, and ShowLooks fills the space below with styles.
 * Both go through Write, which puts a label into a Box and returns it, so that callers can change
 * what the defaults do not cover.
 */
namespace Look;

/// <summary>Nine scripts, and what a text can wear.</summary>
sealed class TextPageScene : Exhibit
{
    static readonly Colour Ink = Colour.Hex(0x6B3D1C), Soft = Colour.Hex(0x8A5A34);

    /// <summary>
    /// The sentences carry bold and colour tags, so mark-up is tried in each script. The Thai one
    /// holds zero-width spaces, which mark where a line may break, as Thai puts no spaces between
    /// words.
    /// </summary>
    static readonly (Font Font, string Words)[] Scripts =
    [
        (Fonts.Hand, "The <b>bell clock</b> rings again, and Rosa pays <color=#C2611F>$58.00</color> for it."),
        (Fonts.Hand, "Chiếc <b>đồng hồ</b> lại đổ chuông, bà Rosa trả <color=#C2611F>$58.00</color> tiền sửa."),
        (Fonts.Hand, "<b>Будильник</b> снова звонит, и Роза платит <color=#C2611F>$58.00</color> за ремонт."),
        (Fonts.Arabic, "عادت <b>الساعة</b> تَرِنّ من جديد، ودفعت Rosa مبلغ <color=#C2611F>$58.00</color> (نقدًا)."),
        (Fonts.Hindi, "<b>घड़ी</b> फिर से बजती है, श्रीमती रोज़ा मिस्त्री को <color=#C2611F>$58.00</color> देती हैं।"),
        (Fonts.Thai, "<b>นาฬิกา\u200Bปลุก</b>\u200Bดัง\u200Bอีก\u200Bครั้ง\u200Bแล้ว โรซ่า\u200Bจ่าย <color=#C2611F>$58.00</color> ที่\u200Bนี่"),
        (Fonts.SimplifiedChinese, "<b>闹钟</b>又响了，罗莎付了 <color=#C2611F>$58.00</color> 的修理费。"),
        (Fonts.Japanese, "<b>時計</b>が直って、ローザは<color=#C2611F>$58.00</color>を払いました。"),
        (Fonts.Korean, "<b>알람 시계</b>가 다시 울리고, 로사는 <color=#C2611F>$58.00</color>를 냅니다."),
    ];

    Canvas page = null!;

    protected override void Show()
    {
        page = Canvas.Create("page");
        page.ScaleFactor = Scale;
        Box(0, 0, 475, 844).Add(new Picture { Colour = Colour.Hex(0xFBF3E1) });
        Write("Mendry Corner", 20, 10, 435, 46, 50, Ink).Weight = 800;
        // Rows are 62 apart and 57 high: the ninth starts at 560 and ends at 617, short of the
        // looks at 632. Another row would run into them.
        foreach (var (i, (font, words)) in Scripts.Index())
            ShowScript(font, words, 64 + i * 62);
        ShowLooks(632);
    }

    void ShowScript(Font font, string words, float y)
    {
        Box(16, y, 266, 57).Add(new Picture { Colour = Colour.Hex(0xF3E7CD) });
        // Arabic is read from the right, so its lines are set against the right edge.
        var side = font == Fonts.Arabic ? TextAnchor.MiddleRight : TextAnchor.MiddleLeft;
        // The same words appear twice: large inside the tinted box, and small beside it, on the
        // bare page and in a heavier weight.
        foreach (var (x, width, size, weight) in new[] { (22, 254, 23, 500), (294, 172, 12, 600) })
        {
            var label = Write(words, x, y, width, 57, size, Soft);
            (label.Font, label.Weight, label.Wrap, label.Anchor) = (font, weight, true, side);
        }
    }

    void ShowLooks(float y)
    {
        foreach (int weight in new[] { 600, 700, 800 })
            Write($"Weight {weight}", 16 + (weight - 600) * 1.5f, y, 143, 30, 30, Ink).Weight = weight;
        var spaced = Write("THANK YOU!", 16, y + 32, 180, 30, 26, Ink);
        spaced.LetterSpacing = 12;
        Write("<i>leaning</i> ✓ ★ ▶ ↻ ♥ ♪ →", 200, y + 32, 260, 30, 28, Ink);

        // The dark band runs from 704 to 844, the foot of the page, and gives the light letters
        // below their contrast.
        Box(0, y + 72, 475, 140).Add(new Picture { Colour = Colour.Hex(0x2B547C) });
        Write("Outline", 16, y + 80, 150, 50, 48, Colour.Hex(0xFFD84A)).Outline = new Rim(Colour.Hex(0x5A2E10), 2.5f);
        Write("Shadow", 166, y + 80, 150, 50, 48, Colour.White).Shadow = new DropShadow(Colour.Hex(0x14304C), new Vector2(0, -3));
        Write("Thick", 316, y + 80, 150, 50, 48, Colour.White).Thickening = 1;
        // Outline and shadow together, on a line that mixes Latin, Chinese and Devanagari, so one
        // label has to draw on several scripts.
        var both = Write("Tuyệt! 完成 رائع शाबाश", 16, y + 130, 443, 50, 46, Colour.White);
        (both.Outline, both.Shadow) = (new Rim(Colour.Hex(0xC2611F), 2), new DropShadow(Colour.Hex(0x14304C), new Vector2(0, -3)));
        Write("The smallest letters, light on dark, are 12 units tall.", 16, y + 182, 443, 22, 12, Colour.Hex(0xF6EAD2));
    }

    Label Write(string words, float x, float y, float width, float height, float size, Colour colour) =>
        Box(x, y, width, height).Add(new Label { Text = words, Size = size, Colour = colour });

    /// <summary>
    /// Takes y downwards from the page's top left corner. Anchors and pivot sit in that corner and
    /// the canvas counts upwards, hence the minus: y = 64 becomes -64.
    /// </summary>
    Node Box(float x, float y, float width, float height)
    {
        var rect = CanvasRect.Create("box", page.Node);
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.UnitY;
        (rect.Position, rect.Size) = (new Vector2(x, -y), new Vector2(width, height));
        return rect.Node;
    }
}
