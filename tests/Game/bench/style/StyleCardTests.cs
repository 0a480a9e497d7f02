/*
 * Checks the style step's card in two ways. Some tests hand made-up options from Paints or Packs
 * to the dock that NewDock opens, press on it through Drag, and read back its words, centres and
 * callbacks. The others open a shipped job through StyleBench and measure how the card, the
 * pointing hand, the magnifier and the brush lie to each other on the stage. Each body runs inside
 * Rig.Run, and the bench has to be open before Dock.ui is read.
 */
namespace GameTests;

public class StyleCardTests
{
    static BenchUi NewDock()
    {
        TestBench.Open();
        return Dock.ui!;
    }

    /// <summary>
    /// Swatch 2 is the wanted one, in want as in isAsked, so count must be above 2 for it to exist.
    /// </summary>
    static StyleOptions Paints(int count, int selected = -1, string face = "lid", bool canDone = false) => new()
    {
        paint = new PaintOptions
        {
            swatches = [.. Enumerable.Range(0, count).Select(i => new Swatch("#14b8a6", "teal") { isAsked = i == 2 })],
            want = 2,
            wantName = "teal",
            selected = selected,
            face = face,
            canDone = canDone,
        },
    };

    static StyleOptions Packs(int count) => new()
    {
        tab = "sticker",
        sticker = new StickerOptions
        {
            pack = "0",
            packs = [.. Enumerable.Range(0, count).Select(i => new StickerPackOption { key = $"{i}", ids = [.. StickerArt.Ids.Take(11)] })],
        },
    };

    /// <summary>
    /// Joins the labels in tree order with nothing between them, which is why expected texts run
    /// together, as in "lidSkip".
    /// </summary>
    static string Words(CanvasRect under) => string.Concat(under.Node.AllUnder<Label>().Select(label => label.Text));

    /// <summary>
    /// One press, one level move and one release, so a by of 0 makes it a tap.
    /// </summary>
    static void Drag(BenchUi dock, Vector2 from, float by)
    {
        dock.Down(1, from.X, from.Y);
        dock.Move(1, from.X + by, from.Y);
        dock.Up(1, from.X + by, from.Y);
    }

    /// <summary>
    /// The cases are: no paint chosen, the wanted one chosen, Done in Skip's place once canDone is
    /// set, and no face named, where the goal stays empty and Repaint is offered.
    /// </summary>
    [Theory]
    [InlineData(-1, "lid", false, "They asked for teal Skip", "Paint the lid teal")]
    [InlineData(2, "lid", false, "Brush it all over the lidSkip", "Paint the lid teal")]
    [InlineData(2, "lid", true, "Paint more if you like, then click DoneDone ✓", "Paint the lid teal")]
    [InlineData(2, "", false, " RepaintBrush it on", "")]
    public void ThePaintTabSaysWhatComesNext(int selected, string face, bool canDone, string card, string goal) => Rig.Run(() =>
    {
        var dock = NewDock();
        dock.ShowStyle(Paints(9, selected, face, canDone), new StyleCallbacks { PaintDone = () => { } });
        Assert.Equal((card, goal), (Words(dock.Card), Words(dock.Goal)));
    });

    [Fact]
    public void HandAndMagnifierLeaveTheWishAndTheMeterReadable() => Rig.Run(() =>
    {
        var level = StyleBench.Open(StyleBench.PaintJob);
        Rig.Until(() => Pointer.Pointing);
        Assert.False(Pointer.HandRect!.Value.Overlaps(Dock.ui!.HintLine!.Value));
        Assert.True(MagnifierEnds() <= Dock.ui.DockTop);
        level.Dip();
        Rig.Frames();
        Assert.True(MagnifierEnds() <= Dock.ui.MeterTop);

        // Y runs down, so the centre plus half the size is the lower edge.
        static float MagnifierEnds() => GameFlow.Instance!.hint.Centre!.Value.Y + HintButton.Size / 2;
    });

    [Theory]
    [InlineData(1280, 800)]
    [InlineData(1024, 768)]
    public void InAWideWindowTheCardStandsBesideTheDeviceAndTheBrushLiesWhole(int width, int height) => Rig.Run(
        new NoWindow(width, height) { Unseen = true }, () =>
    {
        var (level, dock) = (StyleBench.Open(StyleBench.PaintJob), Dock.ui!);
        var (stage, card) = (new Rect(0, 0, level.world.w, BenchWorld.StageH), dock.CardRect!.Value);
        // Forty points down the card's left edge, from its top (0/39) to its bottom (39/39), may
        // not hit a part.
        Assert.DoesNotContain(Enumerable.Range(0, 40), i => level.Picking.PickPart(card.Min + new Vector2(0, i / 39f * card.Height)) != null);
        // Halfway between the stage's left side and the card there must be a part, or the check
        // above would also pass with no device in view.
        Assert.NotNull(level.Picking.PickPart(new Vector2(card.X / 2, card.Centre.Y)));

        Rig.Until(() => Pointer.Pointing);
        var asked = dock.SwatchCentre(level.Styling.paintWantIx)!.Value;
        Assert.True(dock.HintLine!.Value.YMax < Pointer.HandRect!.Value.Y, "The hand lies over the words");
        Assert.True(Pointer.HandRect.Value.Contains(asked + new Vector2(0, 16)), $"The hand at {Pointer.HandRect} doesn't touch {asked}");

        StyleBench.Click(dock.SwatchCentre(level.Styling.paintWantIx));
        Rig.Until(() => level.Cleaning.Pose.ToolScreen() != null);
        Rig.Seconds(1);
        var brush = level.Cleaning.Pose.ToolDrawn(level.Cleaning.Tools.paintT!);
        // The brush may reach at most 20 above the card's lower edge.
        Assert.True(stage.Contains(brush.Min) && stage.Contains(brush.Max) && brush.Y > card.YMax - 20, $"{brush} {card}");

        var pose = level.device.Rotation;
        // A drag of 150 down that starts 8 inside the card's corner may neither turn the device
        // nor take up the tool.
        var hand = StyleBench.Grab(card.Min + new Vector2(8));
        hand.MoveTo(level.world.ToScreen(card.Min + new Vector2(8, 150)));
        Rig.Seconds(0.3);
        Assert.Equal((pose, false), (level.device.Rotation, level.Hands.toolHeld));
        hand.Release();
    });

    /// <summary>Its way leads across.</summary>
    [Fact]
    public void TheHandThatShowsAStickersWayHidesNothingOfTheSlider() => Rig.Run(() =>
    {
        StyleBench.Open(StyleBench.StickerJob);
        Rig.Until(() => Pointer.Pointing);
        var hand = Pointer.Layer!.root.FindDeep("hand")!.Get<OpacityGroup>()!;
        var slider = Dock.ui!.ScaleRow!.Value;
        var seen = new HashSet<float>();
        for (int frame = 0; frame < 150; frame++)
        {
            Rig.Frames();
            float covers = Pointer.HandRect!.Value.Within(slider).Height;
            // No overlap asks for opacity 1, and one of 12 or more for 0. Anything between passes,
            // as the hand may be fading there, and is kept out of the set.
            if (covers is 0 or > 12)
                seen.Add(hand.Opacity);
            Assert.True(covers == 0 ? hand.Opacity == 1 : covers < 12 || hand.Opacity == 0, $"{hand.Opacity} over {covers}");
        }
        // Both 1 and 0 came up, so the hand did cross the slider within the 150 frames.
        Assert.Equal(2, seen.Count);
    });

    [Fact]
    public void SwatchesWrapAfterElevenAndDonePopsOnlyOnce() => Rig.Run(() =>
    {
        var (dock, callbacks, changes) = (NewDock(), new StyleCallbacks { PaintDone = () => { } }, new List<bool>());
        dock.StyleStepChanged += changes.Add;
        dock.ShowStyle(Paints(12, canDone: true), callbacks);
        var first = dock.SwatchCentre(0)!.Value;
        // Swatch 10 ends the first row, ten steps of 34.6 to the right; swatch 11 starts the next
        // row, 36 lower.
        Assert.Equal((new Vector2(346, 0), new Vector2(0, 36)), (dock.SwatchCentre(10) - first, dock.SwatchCentre(11) - first));

        Assert.Equal(0.6f, dock.Card.Node.FindDeep("done_paint holder")!.Get<CanvasRect>()!.Scale.X, 0.01f);
        // No frame passes between the two calls, so the full scale comes from showing the same
        // state again, not from the pop running out.
        dock.ShowStyle(Paints(12, canDone: true), callbacks);
        Assert.Equal(1, dock.Card.Node.FindDeep("done_paint holder")!.Get<CanvasRect>()!.Scale.X);
        dock.HideAll();
        // Shown twice and hidden once, yet the event came only once for each change.
        Assert.Equal([true, false], changes);
    });

    /// <summary>Where Done was, the next task's Skip comes up at once. Only who has paused can mean that.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void HoweverOftenDoneIsClickedThatSkipsNothing(bool paintNext) => Rig.Run(() =>
    {
        var (dock, clicks) = (NewDock(), new List<double>());
        var callbacks = new StyleCallbacks { StickerDone = () => clicks.Add(Clock.Time) };
        // Set apart from the initialiser because it hands callbacks itself on to the next task's
        // card.
        callbacks.PaintDone = () =>
        {
            clicks.Add(Clock.Time);
            dock.ShowStyle(paintNext ? Paints(9, canDone: false) : Packs(1), callbacks);
        };
        dock.ShowStyle(Paints(9, canDone: true), callbacks);
        // The clicks fall at about 0, 0.5, 0.65, 0.95, 1.25 and 1.75 s. Only the first and the
        // fifth may reach a callback, which gives the gap of 1.2 to 1.4 s below.
        foreach (double after in new[] { 0, 0.5, 0.15, 0.3, 0.3, 0.5 })
        {
            Rig.Seconds(after);
            Click();
        }
        Assert.Equal(2, clicks.Count);
        Assert.InRange(clicks[1] - clicks[0], 1.2, 1.4);

        // The centre is read anew for each click, as the card may have changed since the last.
        void Click() => Drag(dock, dock.DoneCentre!.Value, by: 0);
    });

    [Fact]
    public void ManyPacksScrollAndOnlyATapChoosesOne() => Rig.Run(() =>
    {
        var (dock, picked) = (NewDock(), new List<string>());
        dock.ShowStyle(Packs(12), new StyleCallbacks { PickPack = picked.Add });
        // Each pack has eleven stickers, but beside the row of packs only the tenth still has a
        // centre, not the eleventh.
        Assert.Equal((true, false), (dock.StickerCentre(9) != null, dock.StickerCentre(10) != null));
        var third = dock.PackCentre("2")!.Value;
        // A slip of 6 still counts as a tap and picks "2". The drag of -49 picks nothing but
        // scrolls by one pack, so the same point then gives "3". The tap at the card's side
        // scrolls by two more, hence "5".
        Drag(dock, third, 6);
        Drag(dock, third, -49);
        Drag(dock, third, 0);
        Drag(dock, third with { X = dock.CardX + dock.DockW + 6 }, 0);
        Drag(dock, third, 0);
        Drag(dock, dock.PackCentre("11")!.Value, 0);
        Assert.Equal(["2", "3", "5", "11"], picked);

        dock.ShowStyle(Packs(1), new StyleCallbacks());
        Assert.Null(dock.PackCentre("0"));
    });

    [Fact]
    public void TheSliderKeepsItsPlaceWhenTheWindowChanges() => Rig.Run(() =>
    {
        var dock = NewDock();
        dock.ShowStyle(Packs(1), new StyleCallbacks());
        Drag(dock, dock.SliderPoint(180)!.Value, 0);
        Screen.Resize(1200, 844);
        Rig.Frames(2);
        Assert.Contains("180%", Words(dock.Card));
    });

    [Fact]
    public void ADragThatIsBrokenOffEndsFarAway() => Rig.Run(() =>
    {
        var (dock, ended) = (NewDock(), Vector2.Zero);
        dock.ShowStyle(Packs(1), new StyleCallbacks { StickerEnd = (x, y) => ended = new Vector2(x, y) });
        var tile = dock.StickerCentre(0)!.Value;
        dock.Down(1, tile.X, tile.Y);
        Assert.True(dock.DraggingSticker && dock.Ghost.Node.Active);
        // Hidden without a release, the drag must still report its end, at -9999 both ways, and
        // put the ghost away.
        dock.HideAll();
        Assert.Equal((new Vector2(-9999), false), (ended, dock.DraggingSticker || dock.Ghost.Node.Active));
    });
}
