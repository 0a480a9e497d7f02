/*
 * Checks a set of separate widgets: toasts, countdown, swipe pages, staged progress bar, flying
 * token, icon slots, bubble, highlight and tutorial arrow. Each test builds its nodes with Make,
 * adds the widget, lets the rig run time and reads positions, texts and active states. Many of the
 * checks concern what happens when something is interrupted: a second call, a switched-off
 * component or a removed child.
 */
using Tarvik.UI;

namespace SdkTests;

public class WidgetTests
{
    /// <summary>
    /// Without a parent each call gets a canvas of its own, so nodes that are to be compared or
    /// nested need the parent passed in.
    /// </summary>
    static CanvasRect Make(string name, Node? parent = null) => CanvasRect.Create(name, parent ?? Canvas.Create("canvas").Node);

    [Fact]
    public void ToastsPushEachOtherUpAndLeave() => Rig.Run(() =>
    {
        var origin = Make("toasts");
        var template = Make("toast", origin.Node);
        template.Node.Add<Label>();
        // The template lies among the toasts but does not appear in Shown, so the stack must have
        // switched it off.
        var item = template.Node.Add<UIToastStackItem>();
        var stack = origin.Node.Add(new UIToastStack { _itemPrefab = item });
        foreach (string text in (string[])["one", "", "two", "three", "four"])
            stack.Show(text);
        Rig.Seconds(0.4);
        (string, float)[] Shown() =>
        [
            .. origin.Node.Children.Where(child => child.Active)
                .Select(child => (child.Get<Label>()!.Text, child.Get<CanvasRect>()!.Position.Y)).OrderBy(toast => toast.Y),
        ];
        // The newest is at 0 and each older one 150 higher. The empty text makes no toast, and the
        // oldest of the four others has already gone.
        Assert.Equal([("four", 0), ("three", 150), ("two", 300)], Shown());
        Rig.Seconds(1.6);
        Assert.Empty(Shown());
        stack.Show("again");
        stack.Node.Active = false;
        // No frame has run since, so switching the stack off clears it at once.
        Assert.Empty(Shown());
    });

    /// <summary>
    /// Parts of a second are dropped, so 90.5 shows 1:30. 266400 seconds are 74 hours, 3 days and 2
    /// hours, and the 59 seconds fall away. Half a second shows zeros but is not yet over; a past
    /// end is over within SetEndTime.
    /// </summary>
    [Theory]
    [InlineData(90.5, "00:01:30")]
    [InlineData(266400 + 59, "3d 2h")]
    [InlineData(0.5, "00:00:00")]
    [InlineData(-5, "over")]
    public void ACountdownShowsWhatIsLeft(double seconds, string expected) => Rig.Run(() =>
    {
        using var time = new FakeTime();
        int timeOuts = 0;
        var text = Make("text").Node.Add<Label>();
        var countdown = text.Node.Add<UICountdownTimeLeft>();
        countdown.SetFinishedText("over");
        countdown.SetEndTime(TimeUtils.UTCNow.AddSeconds(seconds), () => timeOuts++);
        Assert.Equal((expected, seconds < 0 ? 1 : 0), (text.Text, timeOuts));
        // The case in days would not run out in the 91 seconds passed below.
        if (seconds > 100)
            return;
        time.Pass(91);
        Rig.Seconds(2.5);
        // The callback has still run only once, also where the end was already past at the start.
        Assert.Equal(("over", 1), (text.Text, timeOuts));
    });

    [Fact]
    public void PagesSnapTurnAndShowTheirDots() => Rig.Run(() =>
    {
        CanvasRect window = Make("window"), content = Make("content", window.Node);
        window.Size = new Vector2(1000, 300);
        foreach (float width in (float[])[800, 800, 400])
            Make("page", content.Node).Size = new Vector2(width, 200);
        CanvasRect dots = Make("dots", window.Node), dot = Make("dot", window.Node);
        window.Node.Add(new ScrollRect { Content = content, Vertical = false });
        var pages = window.Node.Add(new UISwipePage { dotsContainer = dots.Node, dotPrefab = dot.Node.Add<Toggle>() });
        Rig.Frames(2);
        // Each page gets a slot as wide as the window, whatever its own width, and sits in its
        // middle: 500, 1500 and 2500, for a content of 3000.
        Assert.Equal([500, 1500, 2500], content.Node.Children.Select(page => page.Get<CanvasRect>()!.Position.X));
        Assert.Equal((3000, 3), (content.AreaSize.X, pages.PageCount));

        // Going back from the first page wraps round to the last.
        pages.PreviousPage();
        Rig.Seconds(1);
        Assert.Equal((2, 1f), (pages.CurrentPage, MathF.Round(pages.scrollRect!.HorizontalNormalizedPosition, 3)));
        Assert.Equal([false, false, true], dots.Node.Children.Select(one => one.Get<Toggle>()!.IsOn));
        // Switching a dot on turns to its page, just as turning a page switches its dot.
        dots.Node.Children[1].Get<Toggle>()!.IsOn = true;
        Assert.Equal(1, pages.CurrentPage);

        (pages.autoScroll, pages.autoScrollDelay) = (true, 1);
        pages.ScrollToPage(2);
        Rig.Seconds(1.1);
        // After its delay of one second the automatic turn wraps from the last page to the first.
        Assert.Equal(0, pages.CurrentPage);
        content.Node.Children[2].DestroyNow();
        Make("other", content.Node).Size = new Vector2(800, 200);
        Rig.Frames(2);
        Assert.Equal(2500, content.Node.Children[2].Get<CanvasRect>()!.Position.X);
        content.Node.Children[2].Active = content.Node.Children[1].Active = false;
        Rig.Frames(2);
        // Inactive pages do not count, and a single page needs neither dots nor scrolling.
        Assert.Equal((1, false, false), (pages.PageCount, dots.Node.Active, pages.scrollRect.Enabled));
    });

    sealed class Stages : AStageProgressSlider<string>
    {
        /// <summary>
        /// Stage i runs from ends[i] to ends[i + 1], so there is one more entry than there are
        /// stages.
        /// </summary>
        static readonly int[] ends = [0, 10, 25, 45];

        protected override int StageCount() => 3;

        protected override void GetStageIndex(int point, out int stageIndex, out int preMaxPoint, out int maxPoint)
        {
            // A point on a border belongs to the next stage: 10 gives stage 1, from 10 to 25.
            // Points from 45 on stay in the last one.
            stageIndex = point < 10 ? 0 : point < 25 ? 1 : 2;
            (preMaxPoint, maxPoint) = (ends[stageIndex], ends[stageIndex + 1]);
        }
    }

    [Fact]
    public void ABarRunsThroughItsStages() => Rig.Run(() =>
    {
        // The bar starts from this saved point, so it has to be set before SetProgress.
        Preferences.Set("OLDPOINT_PROGRESS", 8);
        var root = Make("bar").Node;
        var (count, level, slider) = (Make("count", root).Node.Add<Label>(), Make("level", root).Node.Add<Label>(), root.Add<Slider>());
        var bar = root.Add(new Stages { slider = slider, txtCountKey = count, txtCurrentLevel = level });
        var slides = new List<(int, int)>();
        bar.OnSlideComplete += (from, to) => slides.Add((from, to));

        bar.SetProgress("any", 30);
        // Nothing has moved yet: the saved 8 of 10 shows first, and the level counts from 1.
        Assert.Equal((0.8f, "8/10", "1"), (slider.Value, count.Text, level.Text));
        var texts = new List<string>();
        for (int frame = 0; frame < 150; frame++)
        {
            Rig.Frames();
            if (texts.LastOrDefault() != count.Text)
                texts.Add(count.Text);
        }
        // Reaching 10 shows the stage full and then the next one empty, whose length is 25 - 10 =
        // 15.
        Assert.Equal(["9/10", "10/10", "0/15"], texts.Where(text => text != "8/10").Take(3));
        Assert.Equal([(8, 30)], slides);
        // 30 is 5 into the 20 points of the last stage, which shows "Max" in place of a count and
        // hides the level.
        Assert.Equal((0.25f, "Max", false), (slider.Value, count.Text, level.Node.Active));
        Assert.Equal(30, bar.SavedOldPoint);

        bar.SetProgress("any", 40);
        Rig.Frames(5);
        bar.Enabled = false;
        Rig.Seconds(2);
        // A slide cut short by switching the bar off does not report that it is complete.
        Assert.Single(slides);
        bar.Enabled = true;
        bar.SetProgress("any", 5);
        Rig.Seconds(2);
        // A goal below the old point is reached from 0, not by running backwards.
        Assert.Equal((0, 5), slides[^1]);
    });

    [Fact]
    public void ATokenJumpsToItsGoalUnlessItIsCalledAgain() => Rig.Run(() =>
    {
        var rect = Make("token");
        rect.Position = new Vector2(10, 20);
        var token = rect.Node.Add(new FloatingUiToken { _quantityText = rect.Node.Add<Label>() });
        token.SetUp(12);
        Assert.Equal("+12", token._quantityText!.Text);
        // The goal shares the token's parent, so the positions of the two can be compared.
        var goal = Make("goal", rect.Node.Parent);
        goal.Position = new Vector2(100, 200);

        int arrivals = 0;
        var first = token.PlayFloatingAnimation(goal.Node.WorldPlace, 0.4f, () => arrivals++);
        Rig.Seconds(0.3);
        var second = token.PlayFloatingAnimation(goal.Node.WorldPlace, 0.4f, () => arrivals++);
        Rig.Seconds(0.65);
        Assert.InRange(rect.Position.X, 60, 100);
        Rig.Seconds(0.3);
        // The second call cancels the first task, whose callback never runs, so there is one
        // arrival. The token switches itself off once it is there.
        Assert.Equal((true, true, 1, false), (first.IsCanceled, second.IsCompletedSuccessfully, arrivals, token.Node.Active));
    });

    [Fact]
    public void IconsAndShortcutsFindTheirPlaces() => Rig.Run(() =>
    {
        var holder = Make("holder");
        Make("slot").Node.Add(new UIIconSlot { _slotId = "home", _container = holder });
        var icon = Make("icon").Node;
        // An empty container is hidden, and an unknown slot id is answered with false.
        Assert.Equal((false, false), (holder.Node.Active, UIIconSlot.TryAttach("nowhere", icon)));
        Assert.True(UIIconSlot.TryAttach("home", icon));
        Assert.Equal((true, holder.Node), (holder.Node.Active, icon.Parent));

        // This one holds its icons itself.
        var slot = Make("slot").Node;
        slot.Add(new UIIconSlot { _slotId = "own" });
        Assert.False(slot.Active);
        Make("another icon", slot);
        // The slot is inactive when its child comes, and needs a frame to notice it.
        Rig.Frames();
        Assert.True(slot.Active);

        var expand = Make("expand");
        Make("receiver").Node.Add(new UIShortcutReceiver { layoutExpand = expand });
        Assert.False(expand.Node.Active);
        GameEvent<Node>.Emit(UIShortcutReceiver.EVENT_UI_HOME_ADD_SHORTCUT_EXPAND, icon);
        // Adding the icon to the shortcuts takes it out of the holder it was in; the area shows
        // only while it has one.
        Assert.Equal((true, expand.Node), (expand.Node.Active, icon.Parent));
        GameEvent<Node>.Emit(UIShortcutReceiver.EVENT_UI_HOME_SHORTCUT_REMOVE, icon);
        Assert.False(expand.Node.Active);
    });

    [Fact]
    public void ABubbleStaysOnTheScreenAndClosesWhenItShould() => Rig.Run(() =>
    {
        var root = Make("view").Node;
        CanvasRect content = Make("content", root), box = Make("box", content.Node), up = Make("up", root);
        var text = box.Node.Add<Label>();
        box.Size = new Vector2(200, 60);
        var view = new UIQuickBubbleMessage { _closeBySetActive = true };
        view._bubble = root.Add(new UIInfoBubble
        {
            _containers =
            [
                new() { direction = InfoBubbleDirection.Up, content = up },
                new()
                {
                    direction = InfoBubbleDirection.Down,
                    content = content,
                    boxContent = box,
                    attach = new QuickMessageDirectionAttach { text = text },
                },
            ],
            _behaviour = new UIInfoBubbleScaleBehaviour(),
        });
        root.Add(view);
        box.Node.Add<PointerTarget>();
        var anchor = Make("button").Node;
        // The anchor is 60 from the right edge and the box reaches 100 to each side of its middle,
        // so it would stick out by 40 if it were not pushed back.
        anchor.Get<CanvasRect>()!.Position = new Vector2(Screen.Width / 2f - 60, 0);

        var toggle = new QuickBubbleToggle(0.2f);
        Assert.True(toggle.RequestShow("a", hideOnClickAgain: true));
        view.Open(anchor);
        view.SetUp("Hello", anchor);
        // Tracked only after it is open, so that the toggle knows which bubble belongs to the key
        // "a".
        toggle.Track(view, "a");
        Rig.Seconds(0.5);
        Assert.Equal(("Hello", false, Screen.Width), (text.Text, up.Node.Active, MathF.Round(box.GetRectBoundsInCanvas().xMax)));

        // The box's own middle, turned into a screen point: a tap inside must not close the
        // bubble.
        TouchScreen.Tap(Vector2.Transform(Vector2.Zero, box.ToScreen));
        Rig.Frames(3);
        Assert.True(toggle.IsShowing);
        TouchScreen.Tap(new Vector2(5));
        Rig.Frames(3);
        // The first request after the closing tap is refused, as that same tap may be on the
        // button, and the next is granted. The tuple is evaluated from left to right, so the order
        // counts.
        Assert.Equal((false, false, true),
            (toggle.IsShowing, toggle.RequestShow("a", hideOnClickAgain: true), toggle.RequestShow("a", hideOnClickAgain: true)));
        Rig.Seconds(0.3);
        Assert.False(root.Active);

        view.Open(anchor);
        Rig.Frames(3);
        // A bubble whose anchor disappears closes by itself.
        anchor.Active = false;
        Rig.Seconds(0.3);
        Assert.False(root.Active);
    });

    [Fact]
    public void AHighlightLiftsItsTargetsAndPutsThemBack() => Rig.Run(() =>
    {
        CanvasRect parent = Make("parent"), child = Make("child", parent.Node);
        child.Node.Add(new Canvas { SortOrder = 5 });
        bool dismissed = false;
        // The parent comes last and a null lies between, to show that neither the list's order nor
        // a gap matters.
        UIExtensions.Highlight([child, null, parent], dismissOnClickBackground: true, onDismiss: () => dismissed = true);
        var overlay = parent.Parent!.Node.Children[^1];
        Rig.Seconds(0.3);
        // Orders follow the tree, not the list: the child stays above its parent, and both lie
        // between the overlay and the overlay's own child.
        Assert.Equal((30000, 30001, 30002, 30004, 1),
            (Order(overlay), Order(parent.Node), Order(child.Node), Order(overlay.Children[0]), overlay.Get<CanvasGroup>()!.Alpha));

        TouchScreen.Tap(Screen.Size / 2);
        Rig.Frames(3);
        // The canvas lent to the parent is gone and the child has its 5 back while the overlay is
        // still fading out.
        Assert.Equal((true, null, 5, true), (dismissed, parent.Node.Get<Canvas>(), Order(child.Node), overlay.Alive));
        Rig.Seconds(0.3);
        Assert.False(overlay.Alive);

        static int Order(Node node) => node.Get<Canvas>()!.SortOrder;
    });

    [Fact]
    public void TheArrowBobsAndReturns() => Rig.Run(() =>
    {
        var arrow = Make("arrow");
        arrow.Position = new Vector2(3, 4);
        var pulse = arrow.Node.Add<UITutorialArrowPulse>();
        Rig.Seconds(Math.PI / 6);
        // After π / 6 seconds the arrow is 20 below its place; the tolerance allows for a frame
        // that misses the exact moment.
        Near.Equal(new Vector2(3, -16), arrow.Position, 0.3f);
        pulse.Enabled = false;
        // Switching it off puts the arrow back at once, without a frame.
        Near.Equal(new Vector2(3, 4), arrow.Position);
    });
}
