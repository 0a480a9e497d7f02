/*
 * Builds the controls of a settings card on one layer and one card rect, which the constructor
 * stores and the methods draw into. A method makes the pictures and labels, adds a click target
 * where one is needed, and may hand back a label, button or rect for the caller to go on with.
 * Taps on plates and buttons play a sound and then run the caller's callback; a switch flips its
 * setting itself and reloads its picture. Segments builds its row from Plate and recolours it with
 * Paint through the labels that Plate returned.
 */
namespace Velmora.Shop;

/// <summary>The kinds of control on the settings card and the language picker. Making it gives the card its paper.</summary>
sealed class SettingsControls
{
    const int CardSub = 1, ControlSub = 2, CloseSub = 3;
    const float PlateMargin = 6, TileMargin = 10;

    public static readonly ButtonTones Red = ButtonTones.Close with { Shade = "#A3332A" };

    readonly UiLayer layer;
    readonly CanvasRect card;

    public SettingsControls(UiLayer layer, CanvasRect card)
    {
        (this.layer, this.card) = (layer, card);
        // The paper reaches 24 units past the card on all four sides, so boxes are still measured
        // from the card's own corner.
        UiKit.Fill(UiKit.Img("bg", card, UiKit.Load("Settings/card"), 0, 0, 0, 0, sliced: true), -24, -24, -24, -24);
        UiInput.Add(layer, card, null, sub: CardSub);
    }

    public void Title(string name, Rect box, float css, string words)
    {
        var title = UiKit.Txt(name, card, css, Paper.TitleInk, TextAnchor.MiddleCentre, box.X, box.Y, box.Width, box.Height);
        UiKit.Fitted(title, words).Weight = TextKit.TitleWeight;
    }

    public Label Label(Rect box, string words) =>
        UiKit.Fitted(UiKit.Txt("lbl", card, 17, Paper.TitleInk, TextAnchor.MiddleLeft, box.X + 4, box.Y, box.Width, box.Height), words);

    /// <summary>A dashed frame round a row. It is painted at its size, so that no dash is stretched.</summary>
    public void Dash(Rect? box, bool roundTiles = false)
    {
        if (box is { } frame)
            UiKit.Shot("dash", card, SettingsArt.Frame(roundTiles, frame.Size), frame.Grown(4));
    }

    public void Switch(string key, Rect box)
    {
        // Reads the setting afresh on every call, so the same function gives the first picture and
        // the one after a tap. With "music" on it loads Settings/tile_music_on.
        Sprite? Look() => UiKit.Load($"Settings/tile_{key}_{(SettingsPanel.Get(key) ? "on" : "off")}");

        var tile = UiKit.Shot("tile " + key, card, Look(), box.Grown(TileMargin));
        var target = Sinking.Add(layer, tile, TileMargin, sub: ControlSub, click: () =>
        {
            // The setting has to change before Look runs below, or the tile would keep showing the
            // old state.
            SettingsPanel.SetSetting(key, !SettingsPanel.Get(key));
            GameAudio.Play("tap");
            tile.Sprite = Look();
        });
        target.switches = true;
    }

    /// <summary>A flat button: green when it is on, paper when not.</summary>
    public Label Plate(string name, Rect box, string? words, float css, bool on, Action click, string sound = "tap")
    {
        // The picture starts empty because Paint chooses it further down, once the label exists.
        var plate = UiKit.Shot(name, card, null, box.Grown(PlateMargin));
        plate.Sliced = true;
        var text = UiKit.Txt("t", plate, css, Paper.TitleInk, TextAnchor.MiddleCentre, 0, 0, 0, 0);
        // The plate is 6 units larger than the box on each side, so the label is moved back by
        // that margin and then 5 further in. A box of 100 by 40 gives a label at (11, 6) that
        // measures 90 by 40.
        UiKit.Place(text, PlateMargin + 5, PlateMargin, box.Width - 10, box.Height);
        Paint(UiKit.Fitted(text, words), on);
        Sinking.Add(layer, plate, PlateMargin, sub: ControlSub, click: () =>
        {
            GameAudio.Play(sound);
            click();
        });
        return text;
    }

    /// <summary>Plates of which one is on; none, when <paramref name="chosen"/> is no index.</summary>
    public void Segments(Rect[] boxes, string[] words, int chosen, string sound, Action<int> pick)
    {
        // The shorter array decides: three boxes with two words make two plates.
        var texts = new Label[Math.Min(boxes.Length, words.Length)];
        // The foreach variable is new in each round, so every click handler keeps its own index. A
        // plain for loop would share one counter, which stands past the last plate by the time of
        // a tap.
        foreach (int index in Enumerable.Range(0, texts.Length))
        {
            texts[index] = Plate("seg " + words[index], boxes[index], words[index], 17, index == chosen, sound: sound, click: () =>
            {
                // The handler runs long after the loop, when the array is full. Repainting comes
                // before pick, so the labels are still there even if the callback closes the card.
                // A tap on the plate that is already on calls pick again.
                foreach (var text in texts)
                    Paint(text, text == texts[index]);
                pick(index);
            });
        }
    }

    public ThickButton Button(string name, Rect box, ButtonTones tones, float css, string words, Action<ThickButton> click)
    {
        var shape = new ButtonShape(box.Height, Corner: 13, Side: 5, Rim: 3, Gleam: 2.4f, css);
        var button = ThickButton.Make(name, layer, card, shape, tones, box.X, box.Y, box.Width, null, words);
        button.Target.sub = ControlSub;
        // Set after Make returns, because the handler passes the finished button on to the
        // caller's action.
        button.Target.click = () =>
        {
            GameAudio.Play("tap");
            click(button);
        };
        return button;
    }

    /// <summary>
    /// The button is made at the card's origin, as wide as it is high; the caller can place it
    /// through the returned rect.
    /// </summary>
    public CanvasRect CloseButton(Action close)
    {
        var round = ButtonShape.Round;
        var button = ThickButton.Make("x", layer, card, round, ButtonTones.Close, 0, 0, round.Height, null, "", Icons.Cross);
        button.Target.sub = CloseSub;
        button.Target.click = () =>
        {
            GameAudio.Play("tap");
            close();
        };
        return button.Rect;
    }

    /// <summary>
    /// The bubble starts fully transparent, and the caller shows it by raising the opacity of the
    /// returned group.
    /// </summary>
    public OpacityGroup Tip(string words, float y)
    {
        var bubble = UiKit.Rect("tip", card, UiKit.Rgba(40, 22, 8, UiKit.DarkAlpha(0.88f)), 0, 0, 0, 0, UiKit.Round(12));
        var text = UiKit.Txt("t", bubble, 17, Colour.Hex(0xFFF3DF), TextAnchor.MiddleCentre, 0, 0, 0, 0);
        // Room for 16 units beside the words on either side, capped at 8 units from the card's
        // edges. On a card 340 wide, words of 200 give a bubble of 232 at x 54, and words of 400
        // give 324 at x 8 and wrap.
        float width = MathF.Min(UiKit.Width(text, words) + 32, card.Size.X - 16);
        UiKit.Place(bubble, (card.Size.X - width) / 2, y, width, 47);
        UiKit.Fill(text);
        text.Wrap = true;
        TextKit.Words(text, words);
        return bubble.Node.Add(new OpacityGroup { Opacity = 0 });
    }

    /// <summary>
    /// The label must sit directly under the node that holds the plate's picture, as Plate arranges
    /// it; under another parent this would throw. Turning a plate off also clears the shadow it had
    /// while on.
    /// </summary>
    static void Paint(Label text, bool on)
    {
        text.Node.Parent!.Get<Picture>()!.Sprite = UiKit.Load(on ? "Settings/seg_on" : "Settings/seg_off");
        text.Colour = on ? Colour.White : Paper.TitleInk;
        UiKit.TextShadow(text, on ? UiKit.Hex(ButtonTones.Go.Shade) : Colour.Clear, 0, 2);
    }
}
