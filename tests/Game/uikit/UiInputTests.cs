/*
 * Checks which target gets a press and when a press becomes a click. Most tests add targets with
 * Button, whose clicks write their name into heard, call UiInput's Down, Up or Tap with stage
 * points, and compare what was heard. Time matters in several: a panel that has just opened,
 * closed or come up treats presses differently for a while, and Rig.Seconds moves that clock. The
 * last tests follow the moving cap of a ThickButton.
 */
namespace GameTests;

public class UiInputTests
{
    /// <summary>
    /// Inside lies on the button that the Button helper makes, which covers x 10 to 110 and y 20 to
    /// 50; Outside is clear of it.
    /// </summary>
    static readonly Vector2 Inside = new(50, 30), Outside = new(300, 300);

    /// <summary>
    /// Starts empty for each case, because xUnit makes a new instance of the class for every one.
    /// </summary>
    readonly List<string> heard = [];

    [Fact]
    public void TheHighestLayerWinsThenTheHighestSubThenTheNewest() => Rig.Run(() =>
    {
        UiLayer high = new("High", 60), low = new("Low", 40);
        Button(high, "top");
        var lifted = Button(low, "lifted", sub: 1);
        Button(low, "old");
        var newest = Button(low, "new");

        // Each step below takes away the current winner, by destroying its layer, switching it
        // off, removing its node or hiding its layer, so the next in rank shows.
        Assert.Equal("High/top (order 60)", UiInput.Describe(Inside));
        high.Destroy();
        Assert.Same(lifted, UiInput.Hit(Inside));
        lifted.active = () => false;
        Assert.Same(newest, UiInput.Hit(Inside));
        newest.rect.Node.DestroyNow();
        Assert.Equal("Low/old (order 40)", UiInput.Describe(Inside));
        low.Shown = false;
        Assert.Equal("nothing", UiInput.Describe(Inside));
        // A hidden layer stays in the list; a destroyed one has left it.
        Assert.Equal([low], UiLayer.all);
    });

    /// <summary>
    /// The far corner at 110, 50 still belongs to the button, and 110.1 is past it. The word "tap"
    /// is the sound, which comes before the click.
    /// </summary>
    [Theory]
    [InlineData(10, 20, "down tap ok")]
    [InlineData(110, 50, "down tap ok")]
    [InlineData(110.1f, 50, "down")]
    public void ATapCountsWhenItEndsOnTheButton(float x, float y, string expected) => Rig.Run(() =>
    {
        GameAudio.Heard += heard.Add;
        Button(new UiLayer("Layer", 1), "ok").down = _ => heard.Add("down");
        Assert.True(UiInput.Down(Inside));
        UiInput.Up(new Vector2(x, y));
        // A second release without a press must add nothing.
        UiInput.Up(Inside);
        Assert.Equal(expected, string.Join(' ', heard));
    });

    [Fact]
    public void AVeilTakesEveryPointSilentlyUnlessItIsGoneWhenTheFingerLifts() => Rig.Run(() =>
    {
        GameAudio.Heard += heard.Add;
        Button(new UiLayer("Low", 1), "under");
        var panel = new UiLayer("Panel", 2);
        Button(panel, "veil").everywhere = true;

        Assert.Equal("Panel/veil (order 2, everywhere)", UiInput.Describe(Inside));
        // A veil takes a point outside its own rectangle as well. Its click is heard without the
        // "tap" sound.
        Assert.True(UiInput.Tap(Outside));
        UiInput.Down(Inside);
        panel.Destroy();
        // The press began on the veil, which is gone now, so the release clicks neither it nor the
        // button under it.
        UiInput.Up(Inside);
        Assert.False(UiInput.Tap(Outside));
        Assert.Equal(["veil"], heard);
    });

    [Fact]
    public void TheSecondOfTwoClicksThatCloseACardIsNotMeantForWhatLayUnderIt() => Rig.Run(() =>
    {
        Button(new UiLayer("Low", 1), "under");
        var card = new UiLayer("Card", 2);
        var veil = Button(card, "veil");
        (veil.everywhere, veil.click) = (true, card.Destroy);
        UiInput.Tap(Inside);
        for (int more = 0; more < 3; more++)
        {
            Rig.Seconds(0.4);
            // The tap is swallowed, not passed over: Tap says true although "under" hears nothing.
            // Outside says false, as no button lies there any more.
            Assert.True(UiInput.Tap(Inside));
            Assert.False(UiInput.Tap(Outside));
        }
        Assert.Empty(heard);
        // The wait runs from the last of the swallowed taps; after it the same spot works as
        // usual.
        Screens.Settle();
        UiInput.Tap(Inside);
        Assert.Equal(["under"], heard);
    });

    [Fact]
    public void APanelThatHasJustOpenedIsDeafToHoweverManyQuickClicks() => Rig.Run(() =>
    {
        var panel = new UiLayer("Panel", 1);
        Button(panel, "ok");
        // A layer isn't deaf merely by being new; this call makes it so.
        UiInput.Settle(panel);
        for (int more = 0; more < 3; more++)
        {
            Rig.Seconds(0.4);
            UiInput.Tap(Inside);
        }
        Assert.Empty(heard);
        Screens.Settle();
        UiInput.Tap(Inside);
        Assert.Equal(["ok"], heard);
    });

    /// <summary>The button's right edge is at 110.</summary>
    [Theory]
    [InlineData(true, 121, 1), InlineData(true, 126, 0), InlineData(false, 121, 0)]
    public void AMouseMayLetGoALittleBesideTheButton(bool mouse, float x, int clicks) => Rig.Run(() =>
    {
        Button(new UiLayer("Layer", 1), "ok");
        if (mouse)
            Input.ReportMouseButton(MouseButton.Left, true);
        Rig.Frames();
        UiInput.Down(new Vector2(105, 30));
        UiInput.Up(new Vector2(x, 30));
        Assert.Equal(clicks, heard.Count);
    });

    /// <summary>A card over the panel keeps it open, whether a click beside that card closes it or not.</summary>
    [Theory]
    [InlineData(true, "card"), InlineData(false, "")]
    public void OnlyThePanelOnTopIsDismissedAndOnlyIfAClickBesideItClosesIt(bool closes, string expected) => Rig.Run(() =>
    {
        UiLayer card = new("Card", 2), panel = new("Panel", 1);
        // The panel can be closed by a click beside it in both rows; for the card the row decides.
        foreach (var (layer, name) in new[] { (card, "card"), (panel, "panel") })
            UiInput.Add(layer, layer.stage, () => heard.Add(name), everywhere: true, closes: layer == panel || closes);
        UiInput.Settle(card);
        // Works on the card although it is still settling. If the card may not be closed this way,
        // nothing happens, and the panel beneath isn't tried in its place.
        UiInput.Dismiss();
        Assert.Equal(expected, string.Join(' ', heard));
        card.Destroy();
        UiInput.Dismiss();
        Assert.Equal("panel", heard[^1]);
        panel.Destroy();
        // With no panel left the call has to pass without an exception.
        UiInput.Dismiss();
    });

    [Fact]
    public void APressOnAButtonThatHasOnlyJustComeUpMeansWhatLiesThere() => Rig.Run(() =>
    {
        Button(new UiLayer("Low", 1), "under");
        // At 0.3 seconds the tap still goes through to the button beneath; at 0.5 the new one
        // takes it.
        UiInput.ComesUp(Button(new UiLayer("High", 2), "done"));
        Rig.Seconds(0.3);
        UiInput.Tap(Inside);
        Rig.Seconds(0.2);
        UiInput.Tap(Inside);
        Assert.Equal(["under", "done"], heard);
    });

    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    public void AThickButtonGoesDownSpringsUpAndSettles(int framesHeld) => Rig.Run(() =>
    {
        var button = Thick(() => heard.Add("click"));
        UiInput.Down(Inside);
        Rig.Frames(framesHeld);
        // The cap moves with the frames: released at once it hasn't gone down yet, and after 30
        // frames it is at its full 4.
        Assert.Equal(framesHeld == 0 ? 0 : 4, button.Depth);
        UiInput.Up(Inside);

        var depths = new List<float>();
        Rig.Until(() =>
        {
            // Turned round so that down is positive: 4 is fully pressed and -1 a spring above
            // rest.
            depths.Add(-button.Cap.Position.Y);
            // The button switches itself off once it is still, which ends the wait and saves its
            // frame work.
            return !button.Enabled;
        }, seconds: 0.5);
        // Even a tap without a frame in between must show the whole way down, and the cap must end
        // at exactly 0.
        Assert.Equal((4, 0), (depths.Max(), depths[^1]));
        Assert.Equal(-1, depths.Min(), 0.1f);
        Assert.Equal(["click"], heard);
    });

    [Fact]
    public void AThickButtonThatWasHiddenUnderTheFingerComesBackAtRest() => Rig.Run(() =>
    {
        var button = Thick(null);
        UiInput.Down(Inside);
        Rig.Frames(10);
        button.Node.Active = false;
        // Hidden and shown again with the press still on; without a reset the cap would come back
        // half down.
        button.Node.Active = true;
        Rig.Frames();
        Assert.Equal(0, button.Depth);
        button.Node.DestroyNow();
        // Removing the node must take its target along, or presses would still find it.
        Assert.Empty(UiInput.targets);
    });

    static ThickButton Thick(Action? click)
    {
        var layer = new UiLayer("Layer", 1);
        return ThickButton.Make("done", layer, layer.stage, ButtonShape.Large, ButtonTones.Go, 10, 20, 150, click, "Done", Icons.Tick);
    }

    /// <summary>
    /// The click writes the button's name, so the order in heard is the order of the clicks.
    /// </summary>
    UiInput.Target Button(UiLayer layer, string name, int sub = 0) =>
        UiInput.Add(layer, UiKit.Place(UiKit.NewRect(name, layer.stage), 10, 20, 100, 30), () => heard.Add(name), sub: sub);
}
