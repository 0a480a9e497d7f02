/*
 * Shows a modal question with one or two buttons, built completely by the constructor. The texts
 * are stacked from the top by a running y, the buttons go below them, and only then is the card's
 * height known. Both the veil and the buttons end in Close, which destroys the layer and turns
 * IsOpen false, so an instance serves for one question.
 */
namespace Velmora.Shop;

/// <summary>A question on a card above everything else. A tap beside the card cancels.</summary>
sealed class AskDialog
{
    const int Order = 90;
    const float Padding = 16, ButtonGap = 10;

    static readonly Colour TitleInk = Colour.Hex(0x5A3519), BodyInk = Colour.Hex(0x7C6650), FineInk = Colour.Hex(0xD6453A);
    static readonly ButtonShape Shape = new(Height: 44, Corner: 13, Side: 4, Rim: 3, Gleam: 2.4f, WordSize: 18);

    readonly UiLayer layer;
    readonly CanvasRect card;
    readonly float inner;
    /// <summary>
    /// Top of the next element, moved down by AddText; the order of the calls is the order on the
    /// card.
    /// </summary>
    float y = 18;

    public AskDialog(Node parent, string title, string body, string? fine, string? note, string? yesLabel, Action yes)
    {
        GameAudio.PanelOpen();
        layer = new UiLayer("Ask", Order, parent);
        var veil = UiKit.Veil("veil", layer, Colour.Hex(0x140B04, UiKit.DarkAlpha(0.6f)));
        UiInput.Add(layer, veil, Close, everywhere: true, closes: true);
        // A layer 320 wide gives 272 here and a card of 304, which leaves 8 units on either side.
        inner = MathF.Min(layer.W - 48, 300);
        // The height of 100 is provisional and is replaced once the contents are laid out.
        card = StageFit.Card("card", layer, inner + 2 * Padding, 100, margin: 8);
        UiKit.Fill(UiKit.Img("bg", card, UiKit.Load("Sheet/ask_card"), 0, 0, 0, 0, sliced: true), -24, -24, -24, -24);
        UiInput.Add(layer, card, null, sub: 1);

        AddText(title, 22, TitleInk, lineHeight: 38, before: 0, after: 6);
        AddText(body, 15, BodyInk, lineHeight: 19.5f, before: 0, after: 14);
        AddText(fine, 22, FineInk, lineHeight: 30, before: -6, after: 14);
        AddText(note, 13, BodyInk, lineHeight: 16.9f, before: -8, after: 14);

        // Without a yes label the single button takes the full width and reads OK. With one, an
        // inner width of 300 gives two buttons of 145, the second at x 171.
        float width = yesLabel != null ? (inner - ButtonGap) / 2 : inner;
        AddButton(
            "no", Padding, width, ButtonTones.Choose, yesLabel != null ? Lang.T("Sheet/Cancel", "Cancel") : Lang.T("Sheet/OK", "OK"), null);
        if (yesLabel != null)
            AddButton("yes", Padding + width + ButtonGap, width, ButtonTones.Close, yesLabel, yes);
        // Here y is the top of the buttons: 44 for their height and 20 of paper below.
        card.Size = card.Size with { Y = y + 64 };
        UiInput.Settle(layer);
    }

    public bool IsOpen { get; private set; } = true;

    void Close()
    {
        GameAudio.PanelClose();
        layer.Destroy();
        IsOpen = false;
    }

    void AddText(string? words, float css, Colour ink, float lineHeight, float before, float after)
    {
        // A missing text takes no space, not even its margins.
        if (words == null)
            return;
        y += before;
        var text = UiKit.Txt("t", card, css, ink, TextAnchor.MiddleCentre, Padding, y, inner, 0);
        text.Wrap = true;
        TextKit.Words(text, words);
        UiKit.LineHeight(text, lineHeight);
        // The height follows from the wrapped line count: two body lines of 19.5 make 39, and y
        // moves on by 53.
        text.Rect.Size = new Vector2(inner, lineHeight * TextKit.Lines(text, words, inner));
        y += text.Rect.Size.Y + after;
    }

    void AddButton(string name, float x, float width, ButtonTones tones, string words, Action? then)
    {
        // The dialog closes before the action runs, so an action that opens another panel does not
        // find this one still up.
        var button = ThickButton.Make(name, layer, card, Shape, tones, x, y, width, words: words, click: () =>
        {
            GameAudio.Play("tap");
            Close();
            then?.Invoke();
        });
        button.Target.sub = 2;
    }
}
