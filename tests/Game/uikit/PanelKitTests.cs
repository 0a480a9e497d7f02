/*
 * Drives a ScrollList with made-up mouse, wheel and finger input and checks where it comes to
 * rest, then covers cutting words to a width and the enlarged hit area of small buttons. The list
 * tests go through List, which puts the list's Tick on the bench's frame; input sent by Screens or
 * Input therefore takes effect as Rig runs frames. Positions are in stage units counted downwards,
 * and a larger scroll means the content has moved up.
 */
namespace GameTests;

public class PanelKitTests
{
    /// <summary>
    /// Inside the list that List makes, which covers x 20 to 320 and y 200 to 500, and clear of the
    /// bar at 325.
    /// </summary>
    static readonly Vector2 OnList = new(100, 400);

    /// <summary>
    /// The window is 300 high, so the scroll can reach contentHeight - 300: 1700 for a content of
    /// 2000. The bench has to be made first, since it passes presses on to UiInput and its frame
    /// ticks the list.
    /// </summary>
    static ScrollList List(float contentHeight)
    {
        var bench = Screens.Bench();
        var layer = new UiLayer("Panel", 50);
        var list = new ScrollList(layer, layer.stage, 20, 200, 300, 300, barX: 325);
        list.SetContentHeight(contentHeight);
        bench.onFrame = _ => list.Tick();
        return list;
    }

    /// <summary>
    /// A drag of 5 or 16 is too short to count as movement. One of 60 carries on to somewhere
    /// between 170 and 210, unless the content ends sooner: 400 high stops at 400 - 300 = 100. A
    /// content of 200 fits the window, so it returns to 0 and its track is hidden, though Moved is
    /// still set.
    /// </summary>
    [Theory]
    [InlineData(2000, -5, false, 0, 0)]
    [InlineData(2000, -16, false, 0, 0)]
    [InlineData(2000, -60, true, 170, 210)]
    [InlineData(400, -60, true, 100, 100)]
    [InlineData(200, -60, true, 0, 0)]
    public void ADragFlingsTheListAsFarAsItGoes(float height, float drag, bool moved, float least, float most) => Rig.Run(() =>
    {
        var list = List(height);
        Screens.Drag(OnList, drag);
        // Long enough for the fling to run out, as Coasting must be false below.
        Rig.Seconds(2);
        Assert.Equal((moved, false, height > 300), (list.Moved, list.Coasting, list.track.Node.Active));
        Assert.InRange(list.content.Position.Y, least, most);
    });

    /// <summary>
    /// Three notches of -1 make 270, or 90 each. Three of -120 make just 300, so a large reading
    /// isn't taken in proportion. A locked list ignores the wheel.
    /// </summary>
    [Theory]
    [InlineData(-1, false, 270)]
    [InlineData(-120, false, 300)]
    [InlineData(-1, true, 0)]
    public void NotchesOfTheWheelAddUp(float notch, bool locked, float scroll) => Rig.Run(() =>
    {
        var list = List(2000);
        list.Locked = locked;
        Screens.Mouse(OnList, pressed: false);
        for (int i = 0; i < 3; i++)
        {
            Input.ReportWheel(notch);
            Rig.Frames();
        }
        Rig.Seconds(1);
        Assert.Equal(scroll, list.scroll);
        // The first range, 10 to 60 below the window's top, is in view already and moves nothing.
        // The second ends at 290 + 50 = 340, which is 40 below the window, so the list moves by
        // exactly 40.
        list.Reveal(scroll + 10, 50);
        list.Reveal(scroll + 290, 50);
        Assert.Equal(scroll + 40, list.scroll);
    });

    /// <summary>The thumb is 42 high on a track of 278, and 236 of its way are 1700 of the list's.</summary>
    [Fact]
    public void TheBarIsDraggedAndAClickOnItsTrackBringsTheThumbThere() => Rig.Run(() =>
    {
        var list = List(2000);
        // 59 is a quarter of the thumb's 236, so the list goes a quarter of 1700, which is 425.
        Screens.Drag(new Vector2(328, 220), 59);
        Assert.Equal(425, list.scroll, 1f);
        Rig.Seconds(0.5);
        Assert.Equal(425, list.scroll, 1f);

        Screens.Click(new Vector2(333, 480));
        // Right after the click the list is still on its way; half a second later it has arrived
        // at the end.
        Assert.InRange(list.scroll, 430, 1600);
        Rig.Seconds(0.5);
        Assert.Equal(1700, list.scroll, 1f);
        Screens.Mouse(new Vector2(322, 347), pressed: true);
        Rig.Seconds(0.5);
        Assert.Equal(850, list.scroll, 1f);
        // The button is still down from the press on the track, so this move drags the thumb on
        // from there: another 59, another 425.
        Screens.Mouse(new Vector2(322, 347 + 59), pressed: true);
        Assert.Equal(850 + 425, list.scroll, 1f);
        Screens.Mouse(new Vector2(322, 347 + 59), pressed: false);
        Assert.False(list.Coasting);
    });

    /// <summary>At the bar's edge as well, where a mouse would take that.</summary>
    [Theory]
    [InlineData(100), InlineData(328)]
    public void AFingerScrollsTheListTheWayItMoves(float x) => Rig.Run(() =>
    {
        var list = List(2000);
        // The finger goes from 450 up to 250, 10 a frame, and isn't lifted, so no coasting adds to
        // the 200. The tolerance of 15 leaves room for the way lost before the drag is recognised.
        for (int i = 0; i <= 20; i++)
        {
            Input.ReportTouch(1, UiKit.World!.ToScreen(new Vector2(x, 450 - 10 * i)), true);
            Rig.Frames();
        }
        Assert.Equal(200, list.scroll, 15f);
    });

    /// <summary>The list follows a mouse early on; a click that strays finds its item all the same, and the list where it was.</summary>
    [Theory]
    [InlineData(10, 1), InlineData(16, 1), InlineData(-16, 1), InlineData(30, 0)]
    public void AClickThatStraysStillTakesItsItem(float strays, int clicks) => Rig.Run(() =>
    {
        var list = List(2000);
        list.scroll = 500;
        int taps = 0;
        // With a scroll of 500 the item shows from 200 + 675 - 500 = 375 down to 425, so OnList at
        // 400 presses its middle.
        list.Item(UiKit.Place(UiKit.NewRect("buy", list.content), 50, 675, 100, 50), () => taps++);
        list.Apply();
        Screens.Mouse(OnList, pressed: true);
        Screens.Mouse(OnList + new Vector2(0, strays), pressed: true);
        Assert.Equal(500 - strays, list.scroll, 0.1f);
        Screens.Mouse(OnList + new Vector2(0, strays), pressed: false);
        Rig.Frames(2);
        // A stray of 10 or 16 is still a click and puts the scroll back to 500. At 30 it is a
        // drag: no tap, and the list stays moved.
        Assert.Equal((clicks, clicks == 1), (taps, list.scroll == 500));
    });

    /// <summary>What passes under the pointer then is nothing that anybody has chosen, and it may cost money.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AClickOnAListThatRunsStopsItAndTakesNothing(bool byWheel) => Rig.Run(() =>
    {
        var list = List(4000);
        int taps = 0;
        Screens.Drag(OnList, byWheel ? 0 : -100);
        // Added after the drag, because a drag of 0 is a plain click and would already take the
        // item. It covers the whole content, so wherever the list stops, the click lands on it.
        list.Item(UiKit.Place(UiKit.NewRect("buy", list.content), 0, 0, 300, 4000), () => taps++);
        for (int frame = 0; frame < 10; frame++)
        {
            Input.ReportWheel(byWheel ? -0.3f : 0);
            Rig.Frames();
        }
        Screens.Click(OnList);
        float stopped = list.scroll;
        Rig.Seconds(0.5);
        Assert.Equal((0, true), (taps, stopped > 100));
        Assert.Equal(stopped, list.scroll, 0.1f);
        // The list stands still now, so the same click takes the item.
        Screens.Click(OnList);
        Assert.Equal(1, taps);
    });

    /// <summary>
    /// The limit is the measured width of the middle text in the same label. In the second row a
    /// few narrow signs fit but no "w", and the space before the ellipsis is dropped as well.
    /// </summary>
    [Theory]
    [InlineData("Bell clock", "Bell clock", "Bell clock")]
    [InlineData("Bell wwwww", "Bell ..…", "Bell…")]
    [InlineData("Bell clock", "", "…")]
    public void WordsAreCutToTheWidth(string words, string asWideAs, string cut) => Rig.Run(() =>
    {
        var label = UiKit.Txt("t", new UiLayer("Panel", 1).stage, 20, Colour.White, TextAnchor.MiddleLeft, 0, 0, 10, 10);
        Assert.Equal(cut, MetaKit.Ellipsis(label, words, UiKit.Width(label, asWideAs)));
    });

    [Fact]
    public void ASmallButtonGrowsToFortyFourUnlessANeighbourOrAScreenIsInTheWay() => Rig.Run(() =>
    {
        UiLayer layer = new("Panel", 40), above = new("Above", 50);
        int clicks = 0;
        UiInput.Target Add(UiLayer on, float x, float size, Action? click, int sub) =>
            UiInput.Add(on, UiKit.Place(UiKit.NewRect("r", on.stage), x, 100, size, size), click, sub: sub);

        UiInput.Target card = Add(layer, 0, 300, null, sub: 1), small = Add(layer, 100, 20, () => clicks++, sub: 2);
        var neighbour = Add(layer, 124, 60, () => { }, sub: 2);
        // The button covers 100 to 120. Grown to 44 it would cover 88 to 132, so 89 hits it and 87
        // falls to the card beneath. At 121 it still wins, but from 124 on the neighbour keeps its
        // own ground.
        Assert.Equal([card, small, small, neighbour], new float[] { 87, 89, 121, 125 }.Select(x => UiInput.Hit(new Vector2(x, 110))));
        UiInput.Tap(new Vector2(89, 110));

        UiInput.Down(new Vector2(110, 110));
        // The veil arrives between press and release, so that release must not click: the count
        // stays at the 1 from the tap before.
        var veil = UiInput.Add(above, above.stage, null, everywhere: true);
        UiInput.Up(new Vector2(110, 110));
        Assert.Equal((1, veil), (clicks, UiInput.Hit(new Vector2(89, 110))));
    });
}
