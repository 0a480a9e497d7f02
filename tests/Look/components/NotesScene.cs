/*
 * Plays five notices in turn on one stage: a title, toasts, a bubble, a stage bar and a highlight.
 * Nothing is removed in between, so the pauses and the order matter: early notices get time to
 * finish, and the highlight comes last because it darkens what is around the button. Toasts,
 * Bubble and ShowStages wire up the components, and Stages tells the bar how points map to stages.
 */
using Tarvik.UI;

namespace Look;

/// <summary>Toasts, a bubble, a bent title that flies in, a bar that runs through its stages, and a highlight.</summary>
sealed class NotesScene : ComponentExhibit
{
    protected override int StripColumns => 6;

    protected override void Play()
    {
        var title = Words(Stage, "Repair shop", 32, Colour.White, Width / 2, 60, 280, 50);
        title.Node.Add<TMP_TextFlyIn>()._startAlpha = 0;
        Film(22, 5, 5);
        // The fly-in gets a second to end before the curve is added, as both work on the same
        // label.
        Testing.Rig.Seconds(1);
        title.Node.Add(new CurveTmpText { yCurveScaling = 80 });

        var toasts = Toasts();
        // The toasts come 10 and 12 frames apart, to show how the stack makes room for a new one.
        toasts.Show("Screws in the dish");
        Film(10);
        toasts.Show("Dust is off");
        Film(12);
        toasts.Show("All done");
        Film(25);
        Testing.Rig.Seconds(2);

        var button = Card("button", Stage, Paper.Tab, 240, 330, 60, 44);
        Sign(button, "shop", 30, 22, 36);
        Bubble(button);
        Film(6, 20);
        ShowStages();
        UIExtensions.Highlight([button], darkAlpha: 0.7f);
        Film(6, 14);
    }

    UIToastStack Toasts()
    {
        var origin = Box("toasts", Stage, Width / 2, 280, 10, 10);
        var toast = Card("toast", origin, Paper.Toast, 5, 5, 230, 44);
        // Box hangs things from the upper left; the toast is tied to the middle of its small
        // parent instead.
        toast.AnchorMin = toast.AnchorMax = new Vector2(0.5f);
        Words(toast, "", 20, UiKit.Hex("#f6ead2"), 115, 22, 210, 40);
        toast.Node.Add<CanvasGroup>();
        // The item is a template for the stack. Its spacing of 54 leaves a gap of 10 between
        // toasts that are 44 high.
        return origin.Node.Add(new UIToastStack { _itemPrefab = toast.Node.Add<UIToastStackItem>(), _spacing = 54 });
    }

    void Bubble(CanvasRect anchor)
    {
        CanvasRect view = Box("view", Stage, Width / 2, Height / 2, 10, 10), content = Box("content", view, 0, 0, 10, 10);
        var box = Card("box", content, Paper.Note, 5, -50, 190, 60);
        var text = Words(box, "", 18, Paper.BodyInk, 95, 30, 180, 50);
        var bubble = view.Node.Add(new UIInfoBubble
        {
            _behaviour = new UIInfoBubbleScaleBehaviour(),
            _containers =
            [
                new()
                {
                    // One container is given, for the direction Down, and its attachment names the
                    // label that takes the message.
                    direction = InfoBubbleDirection.Down,
                    content = content,
                    boxContent = box,
                    attach = new QuickMessageDirectionAttach { text = text },
                },
            ],
        });
        var message = view.Node.Add(new UIQuickBubbleMessage { _bubble = bubble, _closeBySetActive = true });
        // The message is opened at the anchor first and given its words after that; both calls
        // need the same node.
        message.Open(anchor.Node);
        message.SetUp("New brushes are in!", anchor.Node);
    }

    void ShowStages()
    {
        var card = Card("bar", Stage, Paper.Card, Width / 2, 170, 260, 90);
        // The fill is made without Box because it has to stretch: anchors from corner to corner
        // with a size of zero make it as large as the well, and the slider can then shorten it.
        CanvasRect well = Box("well", card, 130, 56, 200, 20), fill = CanvasRect.Create("fill", well.Node);
        well.Node.Add(new Picture { Sprite = UiKit.Round(10), Sliced = true, Colour = Paper.BodyInk.WithAlpha(0.2f) });
        (fill.AnchorMin, fill.AnchorMax, fill.Size) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        fill.Node.Add(new Picture { Sprite = UiKit.Round(10), Sliced = true, Colour = UiKit.Hex("#6D9A23") });
        var bar = card.Node.Add(new Stages
        {
            slider = well.Node.Add(new Slider { Fill = fill }),
            txtCountKey = Words(card, "", 17, Paper.BodyInk, 130, 56, 100, 20),
            txtCurrentLevel = Words(card, "", 24, Paper.TitleInk, 130, 26, 60, 30),
        });
        // With 17 keys the bar ends in its second stage, 7 of 10 points along.
        bar.SetProgress("keys", 17);
        Film(8, 20, 30);
    }

    sealed class Stages : AStageProgressSlider<string>
    {
        protected override int StageCount() => 9;

        /// <summary>
        /// Stages are ten points wide, and whole-number division finds them: 17 gives index 1, from
        /// 10 to 20. A point on a boundary opens the next stage, so 20 gives index 2. The nine
        /// stages cover points 0 to 89.
        /// </summary>
        protected override void GetStageIndex(int point, out int stageIndex, out int preMaxPoint, out int maxPoint) =>
            (stageIndex, preMaxPoint, maxPoint) = (point / 10, point / 10 * 10, point / 10 * 10 + 10);
    }
}
