/*
 * Lays out a printed bill from boxes measured on a model receipt, stretched to the number of
 * lines. The constructor stacks the parts downwards from the first row, sizes the root to fit, and
 * adds the stamp last, because the closing words get the width that it leaves. Rows and stamp
 * start at opacity 0; Invoice then fades the rows by index and drives the stamp through ShowStamp.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Shop;

/// <summary>The bill's paper with all that is printed on it, in its own units. Rows and stamp start unseen.</summary>
sealed class Receipt
{
    /// <summary>The measures below that carry it were taken on a smaller receipt.</summary>
    const float Z = 1.14f;

    const float RowH = 22 * Z, TotalH = 28 * Z, Gap = 6 * Z, Margin = 16 * Z, Indent = 12 * Z, ValueGap = 8 * Z, Foot = 26 * Z;
    const float Large = 18 * Z, Plain = 14 * Z, Small = 12 * Z, Smallest = 11 * Z;
    const float StampTurn = 12, StampSpacing = 12, StampGap = 16;

    static readonly Colour Ink = Colour.Hex(0x2A2722), Red = Colour.Hex(0xE2554A), Grey = Colour.Hex(0x7B746A);

    /// <summary>
    /// The values complete both the picture's path and its key in the layout. The keys carry no
    /// variation selector, since SplitIcon trims it before the lookup.
    /// </summary>
    static readonly Dictionary<string, string> Emoji = new()
    {
        ["🔧"] = "repair",
        ["⚙"] = "parts",
        ["🎨"] = "paint",
        ["⚡"] = "speedy",
        ["✋"] = "careful",
        ["↩"] = "returned",
        ["🔁"] = "replay",
    };

    readonly JToken layout;
    readonly Rect model;
    readonly float width, firstRow;
    OpacityGroup stamp = null!;
    /// <summary>
    /// At most 1; set by AddStamp and multiplied into each scale that ShowStamp is given.
    /// </summary>
    float stampK;

    public Receipt(UiLayer layer, JToken layout, IReadOnlyList<BillLine> lines, int total, bool returned, int day)
    {
        (this.layout, model, width) = (layout, UiKit.Box(layout["receipt"]), MathF.Min(layer.W - 32, 340));
        firstRow = Box(layout["rows"]?[0]?["row"]).Y;
        // Each y follows from the one above. Three lines take 75.24, so the rule lies 82.08 below
        // the first row's top and the total 90.92.
        float ruleY = firstRow + RowH * lines.Count + Gap, totalY = ruleY + 2 + Gap;
        float barsY = totalY + TotalH + 10 * Z, thanksY = barsY + Foot + Gap;
        Root = UiKit.Place(UiKit.NewRect("receipt", layer.stage), 0, 0, width, thanksY + 23 + Foot);

        Rect paper = Box(layout["paperShot"]), name = Box(layout["h4"]);
        // The paper's picture differs in height from the receipt by a fixed amount, which is kept
        // however many lines there are.
        float paperHeight = Root.Size.Y + paper.Height - model.Height;
        UiKit.Img("paper", Root, UiKit.Load("Bill/paper"), paper.X, paper.Y, width - 2 * paper.X, paperHeight, sliced: true);
        Centred("head", Lang.T("Art/Shop_Name", "MENDRY CORNER"), Large, Ink, name.Y, name.Height, 8).Weight = TextKit.TitleWeight;
        Centred("date", WallCalendar.Date(day), Smallest, Grey, Box(layout["sub"]).Y, 22, 0);

        foreach (var (i, line) in lines.Index())
        {
            if (line.head)
                AddHead(line, firstRow + RowH * i);
            else
                AddRow(line, firstRow + RowH * i, isTotal: false);
        }
        PutAlong("dash", ruleY);
        AddRow(new BillLine(Lang.T("Bill/TOTAL", "TOTAL"), total, total < 0), totalY, isTotal: true);
        PutAlong("bars", barsY);

        string closing = returned ? Lang.T("Art/See_You", "SEE YOU AGAIN") : Lang.T("Art/Thank_You", "THANK YOU!");
        var thanks = Centred("thanks", closing, Small, Ink, thanksY, Box(layout["thanks"]).Height, 10);
        // Beside the stamp, under the bars.
        (thanks.Rect.Size, thanks.Anchor) = (thanks.Rect.Size with { X = AddStamp(returned) - StampGap - Margin }, TextAnchor.MiddleLeft);
    }

    public CanvasRect Root { get; }

    /// <summary>Each line, then the total.</summary>
    public List<OpacityGroup> Rows { get; } = [];

    float Inner => width - 2 * Margin;

    /// <summary>
    /// Turned to y downwards, as PayFlight.Start expects, and still in the receipt's own units:
    /// Invoice scales it and adds the root's place.
    /// </summary>
    public Vector2 StampCentre => stamp.Rect.Position * new Vector2(1, -1);

    public void ShowStamp(float opacity, float scale) => (stamp.Opacity, stamp.Rect.Scale) = (opacity, new Vector2(scale * stampK));

    /// <summary>An emoji that stands first or last, as a word of its own, becomes a picture.</summary>
    static (string Words, string? Icon) SplitIcon(string label)
    {
        // "🔧 Repair" gives "Repair" with "repair". A label without a space yields -1 twice and
        // comes back whole, even if it is a lone emoji.
        int first = label.IndexOf(' '), last = label.LastIndexOf(' ');
        if (first > 0 && Emoji.TryGetValue(label[..first].TrimEnd('\uFE0F'), out string? icon))
            return (label[(first + 1)..], icon);
        if (last > 0 && Emoji.TryGetValue(label[(last + 1)..].TrimEnd('\uFE0F'), out icon))
            return (label[..last], icon);
        return (label, null);
    }

    /// <summary>
    /// Makes a layout box relative to the model receipt's corner; its size stays as measured.
    /// </summary>
    Rect Box(JToken? box) => UiKit.Box(box) is var found ? new Rect(found.Min - model.Min, found.Size) : default;

    Label Centred(string name, string words, float css, Colour ink, float y, float h, float spacing)
    {
        var text = UiKit.Txt(name, Root, css, ink, TextAnchor.MiddleCentre, Margin, y, Inner, h);
        text.LetterSpacing = Invoice.Spacing(words, spacing);
        return UiKit.Fitted(text, words);
    }

    void PutAlong(string name, float y)
    {
        // The picture's box can start above or below the element it shows, so that offset is kept:
        // element at 200, picture at 197, y of 300 puts the picture at 297.
        var shot = Box(layout[name + "Shot"]);
        UiKit.Shot(name, Root, UiKit.Load("Bill/" + name), shot with { Y = shot.Y - Box(layout[name]).Y + y });
    }

    CanvasRect NewRow(string name, float y, float h)
    {
        // Rows must be made from top to bottom, as their order in the list is the order in which
        // they appear. The full width is what TurnRound mirrors within.
        var row = UiKit.Place(UiKit.NewRect(name, Root), 0, y, width, h);
        Rows.Add(row.Node.Add(new OpacityGroup { Opacity = 0 }));
        return row;
    }

    void AddHead(BillLine line, float y)
    {
        // A heading has no amount and its emoji is not split off, but it takes a place in Rows
        // like any other line.
        var anchor = TextKit.FromStart(line.label, TextAnchor.MiddleLeft);
        var label = UiKit.Txt("label", NewRow("head", y, RowH), Small, line.bad ? Red : Grey, anchor, Margin, 0, Inner, RowH);
        UiKit.Fitted(label, line.label.ToUpperInvariant());
    }

    void AddRow(BillLine line, float y, bool isTotal)
    {
        var (h, css, weight) = isTotal ? (TotalH, Large, TextKit.TitleWeight) : (RowH, Plain, TextKit.RowWeight);
        var ink = line.bad ? Red : Ink;
        var row = NewRow("row", y, h);
        var (words, icon) = SplitIcon(line.label);
        float x = Margin + (line.sub ? Indent : 0);
        if (icon != null)
        {
            var shot = Box(layout["emoji"]?[icon]?["shot"]);
            // The layout has the emoji measured in the first row; without that row's top, the
            // offset fits any row.
            UiKit.Shot("emoji", row, UiKit.Load("Bill/emoji_" + icon), shot with { Y = shot.Y - firstRow });
            // Replaces the indent too: beside a picture, the words start where the picture's box
            // ends.
            x = Box(layout["emoji"]?[icon]?["rect"]).XMax + 4.4f;
        }

        var label = UiKit.Txt("label", row, css, ink, TextAnchor.MiddleLeft, x, 0, Inner, h);
        var value = UiKit.Txt("value", row, css, ink, TextAnchor.MiddleRight, Margin, 0, Inner, h);
        (label.Weight, value.Weight, value.Text) = (weight, weight, Invoice.Money(line.amount));
        // The label gets what the amount leaves, so the amount's text must be set first. At width
        // 340, an unindented label beside an amount 60 wide gets 303.52 - 60 - 9.12 = 234.4.
        label.Rect.Size = new Vector2(MathF.Max(Margin + Inner - x - UiKit.Width(value, value.Text) - ValueGap, 10), h);
        // The fonts have no emoji, so one without a picture is left out.
        UiKit.Fitted(label, UiKit.StripEmoji(words), smallest: 0.8f);
        // Comes last, because it mirrors the final positions and sizes.
        if (RtlText.Has(words))
            TurnRound(row, label, value);
    }

    /// <summary>What is read from the right begins there, and its amount stands at the left.</summary>
    void TurnRound(CanvasRect row, Label label, Label value)
    {
        (label.Anchor, value.Anchor) = (TextAnchor.MiddleRight, TextAnchor.MiddleLeft);
        // At width 340, a label at 18.24 that is 234.4 wide moves to 87.36. The amount's box spans
        // both margins and so stays put; only its new anchor brings it to the left.
        foreach (var piece in row.Node.Children.Select(child => child.Get<CanvasRect>()!))
            piece.Position = piece.Position with { X = width - piece.Position.X - piece.Size.X };
    }

    /// <returns>Its left edge.</returns>
    float AddStamp(bool returned)
    {
        var box = Box(layout[returned ? "stampRetShot" : "stampShot"]);
        var art = WordArt.Of("Bill/stamp");
        const float px = Easel.PixelsPerUnit;
        // What lies left and right of the word in the art; together these ends are added to any
        // word's width.
        float h = art.h / px, left = art.left / px, ends = left + (art.w - art.right) / px;

        var frame = UiKit.Img("stamp", Root, UiKit.Load("Bill/stamp"), 0, 0, 0, h, sliced: true);
        var word = UiKit.Txt("t", frame, 20, art.color.WithAlpha(art.alpha), TextAnchor.MiddleCentre, left, 0, 10, h);
        (word.Weight, word.LetterSpacing) = (TextKit.TitleWeight, StampSpacing);
        // The letter size is taken from "PAID" whatever word is printed, so that its height
        // matches the art's. The +1 counts both the top and the bottom pixel row.
        UiKit.SetSize(word, WordArt.SizeFor(word, "PAID", (art.bottom - art.top + 1) / px));
        float paidWidth = UiKit.Width(word, "PAID") + ends;
        string words = returned ? Lang.T("Art/Returned", "RETURNED") : Lang.T("Art/Paid", "PAID");
        // Must come after paidWidth, which needs the full spacing, and before the word itself is
        // measured.
        word.LetterSpacing = Invoice.Spacing(words, StampSpacing);
        TextKit.Words(word, words);
        float wordWidth = UiKit.Width(word, words), stampWidth = wordWidth + ends;
        UiKit.Place(word, left, 0, wordWidth + 2, h);
        WordArt.CentreGlyphs(word, h / 2);
        UiKit.Fill(UiKit.Img("wear", frame, UiKit.Load("Bill/stamp_wear"), 0, 0, 0, 0));

        // A longer word gets a smaller stamp, which still ends where its box does.
        stampK = MathF.Min(1, (returned ? box.Width : paidWidth) / stampWidth);
        // Moves the box by as much as this receipt outgrows the model, so it keeps its distance
        // from the right and bottom edges.
        var centre = box.Centre + Root.Size - model.Size;
        // A stamp narrower than its box moves right by half the difference: 100 in a box of 120
        // moves by 10.
        centre.X += MathF.Max(0, box.Width - stampWidth * stampK) / 2;
        UiKit.PlaceCentre(frame, centre.X, centre.Y, stampWidth, h).Rotation = StampTurn;
        stamp = frame.Node.Add(new OpacityGroup { Opacity = 0 });
        // Counts the shrunken width but not the turn.
        return centre.X - stampWidth * stampK / 2;
    }
}
