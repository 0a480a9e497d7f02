/*
 * Builds a hidden card, four dark strips and a tap catcher on one layer, which LessonRunner shows
 * and hides as a whole. The runner calls Dim and ShowCard or HideCard again on each tick, so both
 * place their pieces afresh and can follow a moving target. Only the card's text layout is kept
 * between calls, and LayOut renews it when something it depends on changes.
 */
namespace Velmora.Flow;

/// <summary>What a lesson lays over the panels: the dark round its target, and its card.</summary>
sealed class LessonScreen
{
    const int Order = 95;

    readonly Picture[] dims = new Picture[4];
    readonly Picture cardBox;
    readonly Label cardText, cardSmall;
    (string words, bool speech, float width, bool byTouch) cardLaid;

    public LessonScreen()
    {
        Layer = new UiLayer("Job lessons", Order);
        for (int i = 0; i < dims.Length; i++)
            dims[i] = UiKit.Rect("dim " + i, Layer.stage, UiKit.Rgba(14, 8, 3, UiKit.DarkAlpha(0.55f)), 0, 0, 0, 0);
        cardBox = UiKit.Rect("card", Layer.stage, UiKit.HintBg, 0, 0, 0, 0, UiKit.Round(10));
        cardText = UiKit.Txt("words", cardBox, 17, UiKit.HintInk, TextAnchor.UpperCentre, 16, 10, 288, 60);
        cardText.Wrap = true;
        cardSmall = UiKit.Txt("go on", cardBox, 15, UiKit.Rgba(217, 201, 174, 0), TextAnchor.MiddleCentre, 16, 60, 288, 20);
        Catcher = UiKit.Fill(UiKit.NewRect("catcher", Layer.stage));
        Dim(null);
        HideCard();
    }

    public UiLayer Layer { get; }
    public CanvasRect Catcher { get; }

    /// <summary>Darkens all but the box; without one, nothing.</summary>
    public void Dim(Rect? lit)
    {
        foreach (var dim in dims)
            dim.Node.Active = lit != null;
        if (lit is not { } box)
            return;
        // The strips go above, below, left and right. On a 400 by 800 layer, a box from (50, 100)
        // to (150, 160) gives heights of 100 and 640, then widths of 50 and 250. Max keeps a size
        // from going negative where the box passes the edge.
        UiKit.Place(dims[0], 0, 0, Layer.W, MathF.Max(box.Y, 0));
        UiKit.Place(dims[1], 0, box.YMax, Layer.W, MathF.Max(Layer.H - box.YMax, 0));
        UiKit.Place(dims[2], 0, box.Y, MathF.Max(box.X, 0), box.Height);
        UiKit.Place(dims[3], box.XMax, box.Y, MathF.Max(Layer.W - box.XMax, 0), box.Height);
    }

    public void HideCard() => cardBox.Node.Active = false;

    /// <summary>At the foot of the stage with a small line, or as speech under a target; over it where there is no room below.</summary>
    public void ShowCard(string words, bool goOn, (float below, float above)? at = null)
    {
        cardBox.Node.Active = true;
        // The key of the layout. LayOut ignores the touch flag itself, but a change between mouse
        // and touch still has the words set anew. A layer 360 wide gives a card of 328.
        var wanted = (words, at != null, MathF.Min(Layer.W - 32, 350), Input.ByTouch);
        if (wanted != cardLaid)
            LayOut(cardLaid = wanted);

        var size = cardBox.Rect.Size;
        // On a layer 800 high, a card of 60 goes to 712 without a target. With below at 740 it
        // would end at 800, past 792, so it ends at above instead.
        float top = at is not var (below, above) ? Layer.H - size.Y - 28 : below + size.Y <= Layer.H - 8 ? below : above - size.Y;
        cardBox.Rect.Position = new Vector2((Layer.W - size.X) / 2, -top);
        // Fades over 0.3 seconds, but only while ShowCard keeps being called.
        cardSmall.Colour = cardSmall.Colour.WithAlpha(Maths.MoveTowards(cardSmall.Colour.A, goOn ? 1 : 0, Clock.UnscaledDelta / 0.3f));
    }

    void LayOut((string words, bool speech, float width, bool byTouch) card)
    {
        var (words, speech, width, _) = card;
        bool goesOn = !speech && words != JobTuts.BackWords;
        UiKit.SetSize(cardText, speech ? 22 : 20);
        cardText.Colour = speech ? UiKit.Rgba(246, 234, 210) : UiKit.HintInk;
        cardBox.Colour = UiKit.HintBg.WithAlpha(UiKit.DarkAlpha(0.85f));
        cardBox.Sprite = UiKit.Round(speech ? 20 : 10);
        TextKit.Words(cardText, UiKit.HintRich(words));
        TextKit.Words(cardSmall, goesOn ? Lang.T("JobTuts/Tap_To_Continue", "Tap to continue") : "");

        // Measured after the font size is set, since the height depends on it.
        float height = MathF.Max(TextKit.Tall(cardText, words, width - 32), 22);
        UiKit.Place(cardText, 16, 10, width - 32, height);
        UiKit.Place(cardSmall, 16, height + 16, width - 32, 18);
        // For text 48 high, the small line lies from 64 to 82 in a box of 91; without it the box
        // is 68, with 10 above and below the text.
        cardBox.Rect.Size = new Vector2(width, height + (goesOn ? 43 : 20));
    }
}
