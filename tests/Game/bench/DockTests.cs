/*
 * Checks the dock at the bottom of the stage, with its meter, tool buttons and card, and the toast
 * and stickers that go with it. Dock boots the bench and builds a BenchUi; the tests then move
 * time on by calling Tick with seconds, so that glides and delays can be checked at exact moments.
 * Positions are in stage units counted from the top, on a stage 844 high. The last test runs a
 * whole job to see that it can be collected afterwards.
 */
using System.Runtime.CompilerServices;

namespace GameTests;

public class DockTests
{
    /// <summary>
    /// Booting also sets BenchGame.Instance and UiKit.World, so a test that reads either must call
    /// this first.
    /// </summary>
    static BenchUi Dock(StyleArt? art = null) => new(null, TestBench.Boot().World, dockBottom: 96, art);

    [Fact]
    public void ItsPiecesStackFromTheBottom() => Rig.Run(() =>
    {
        var dock = Dock();
        // With nothing shown the dock still reports a top, 200 above the bottom edge, while meter
        // and card report null.
        Assert.Equal((644, null, null), (dock.DockTop, dock.MeterTop, dock.CardRect));
        dock.SetMeter("🧽", 0);
        // The meter alone: 96 for the dock's bottom, a gap of 6 and the meter's 49 give 693.
        Assert.Equal(844 - 96 - 6 - 49, dock.DockTop);
        dock.ShowCleanTools(CleanTool.Brush, null, null);
        (dock.Card.Node.Active, dock.Card.Size) = (true, new Vector2(0, 100));
        // With tools and a card of 100 the stack starts 74 above the edge instead of 96, and the
        // meter's top rises to 557.
        Assert.Equal(844 - 74 - 100 - 6 - 52 - 6 - 49, dock.MeterTop);
        dock.HideAll();
        Assert.False(dock.DockShown);
    });

    [Fact]
    public void TheMeterGlidesIsClampedAndHidesUnlessItIsSetAgain() => Rig.Run(() =>
    {
        var dock = Dock();
        // 7 is clamped to 1. The words show the target at once, while the bar has covered about
        // four fifths of the way after 0.1 seconds.
        dock.SetMeter("🧹", 7);
        dock.Tick(0.1f);
        Assert.Equal(0.8024f, dock.ShownMeter, 0.001f);
        Assert.Equal(["100%"], Screens.Words(Screens.Find("Bench UI", "meter")));
        dock.HideMeterIn(0.5f);
        // Setting the meter calls off the pending hide, so it is still there a full second later.
        dock.SetMeter("skin:unknown", 0.125f);
        dock.Tick(1);
        Assert.Equal(["12%"], Screens.Words(Screens.Find("Bench UI", "meter")));
        dock.HideMeterIn(0.5f);
        dock.Tick(0.6f);
        Assert.False(dock.MeterOn);
    });

    /// <summary>
    /// A green of 0 is the sign of magenta. With an empty sheet every picture under the canvas must
    /// have it, with the normal one none may.
    /// </summary>
    [Theory]
    [InlineData("🧹 🧽 💨 🌀 🔪 🪥 🔫 🥫 🧱 🎨", false)]
    [InlineData("🧽", true)]
    public void EveryToolHasItsPictureAndAMissingOneShowsMagenta(string labels, bool emptySheet) => Rig.Run(() =>
    {
        var dock = Dock(emptySheet ? new StyleArt() : null);
        dock.ShowCleanTools(CleanTool.Sponge, null, () => { });
        foreach (string label in labels.Split(' '))
        {
            dock.SetMeter(label, 1);
            Assert.All(dock.Canvas.Node.AllUnder<Picture>(), picture => Assert.Equal(emptySheet, picture.Colour.G == 0));
        }
    });

    [Fact]
    public void OneFingerHoldsAButtonAndTapsOnlyByLettingGoOnIt() => Rig.Run(() =>
    {
        var dock = Dock();
        List<CleanTool> picked = [];
        dock.ShowCleanTools(CleanTool.Brush, picked.Add, null);
        Vector2 brush = dock.ToolCentre(CleanTool.Brush)!.Value, sponge = dock.ToolCentre(CleanTool.Sponge)!.Value;
        Assert.True(dock.Down(1, sponge.X, sponge.Y));
        // The order of the calls matters. While finger 1 holds a button, a second finger on the
        // dock is taken but its lift does nothing; a touch off the dock is refused.
        Assert.Equal((true, false, false), (dock.Down(2, brush.X, brush.Y), dock.Down(3, 5, 5), dock.Up(2, brush.X, brush.Y)));
        dock.Up(1, sponge.X, sponge.Y);
        // Neither letting go on another button nor a cancel counts as a tap, so only the first
        // sponge is picked.
        dock.Down(1, brush.X, brush.Y);
        dock.Up(1, sponge.X, sponge.Y);
        dock.Down(1, brush.X, brush.Y);
        dock.Cancel(1);
        Assert.Equal([CleanTool.Sponge], picked);
    });

    /// <summary>
    /// An emoji at either end of the message becomes the icon; one in the middle is dropped without
    /// an icon. Both are taken out of the words.
    /// </summary>
    [Theory]
    [InlineData("Spotless! ✨", "Spotless!", true, 1)]
    [InlineData("✨ All fixed! Now rebuild", "All fixed! Now rebuild", true, 1)]
    [InlineData("Take the 🔧 and find a flat spot for it now", "Take the and find a flat spot for it now", false, 2)]
    public void AToastStandsAboveTheDockForItsTime(string message, string words, bool icon, int lines) => Rig.Run(() =>
    {
        var dock = Dock();
        var toast = new BenchToast(null, BenchGame.Instance!.World) { Bench = dock };
        dock.SetMeter("🧽", 0);
        toast.Show(message, 1500);
        Assert.Equal((words, icon), (toast.Words, Screens.Find("Toast", "icon")!.Active));
        // The toast rises by 25.2 for each line: above a dock top of 693 its own top is 628.8 with
        // one line and 603.6 with two.
        Assert.Equal(dock.DockTop - 26 - 13 - 25.2f * lines, toast.Top, 0.01f);
        // Show takes milliseconds and Tick seconds. At 1.51 the toast is over, but its note stays
        // active while it goes and is off by 1.77.
        toast.Tick(1.4f);
        Assert.True(toast.Toasting);
        toast.Tick(0.11f);
        Assert.Equal((false, true), (toast.Toasting, Screens.Find("Toast", "note")!.Active));
        toast.Tick(0.26f);
        Assert.False(Screens.Find("Toast", "note")!.Active);

        toast.Show(message, 1, atTop: 10);
        // A place asked for at 10 gives way to the one just below the top inset.
        Assert.Equal(UiKit.World!.topInset + 4, toast.Top);
    });

    [Fact]
    public void ACameraThatIsGivenTheDockDrawsItIntoItsPicture() => Rig.Run(475, 844, () =>
    {
        var dock = new BenchUi(null, TestBench.Boot().World, dockBottom: 96);
        dock.SetMeter("🧽", 1);
        dock.Tick(1);
        var camera = new Node("photo").Add(
            new Camera { Enabled = false, Layers = 1 << UiKit.UiLayerIndex, Background = Colour.Clear, Grade = null });
        var target = new RenderTarget(475, 844);
        float AlphaAtMeter()
        {
            // Pixel rows count from the bottom, unlike MeterY, hence the subtraction; 24 more is
            // about half the meter's height of 49. The clear background makes alpha 0 wherever
            // nothing is drawn.
            camera.DrawInto(target);
            return target.Read().GetPixel(237, 844 - (int)dock.MeterY - 24).A;
        }

        dock.DrawWith(camera);
        Assert.Equal(1, AlphaAtMeter(), 0.02f);
        dock.DrawWith(null);
        Assert.Equal(0, AlphaAtMeter(), 0.02f);
    });

    [Fact]
    public void StickersAreFoundByPackAndTwoStayOutOfTheChat() => Rig.Run(() =>
    {
        var sheet = StyleArt.Instance = new StyleArt();
        foreach (var (id, pack, name) in new[] { ("hi", "chat", "Hello"), ("screw", "chat", ""), ("catface", "animals", "") })
            sheet.stickers.Add(new StyleArt.Sticker(id, pack, name, () => null));
        // The screw sticker is in the chat pack but is not listed there.
        Assert.Equal(["hi", "catface"], [.. StickerArt.PackIds("chat"), .. StickerArt.PackIds("animals")]);
        // A sticker without a name goes by its id, and an unknown pack gets the sparkle.
        Assert.Equal(("Hello", "screw", "✨"), (StickerArt.Name("hi"), StickerArt.Name("screw"), StickerArt.PackIcon("none")));
        Assert.Equal("neon90", StyleKit.GlyphName(StickerArt.PackIcon("neon90")));
    });

    /// <summary>The dock outlives the job, whose layers of dirt are large.</summary>
    [Fact]
    public void ItLetsGoOfAJobThatIsOver() => Rig.Run(() =>
    {
        var cleaned = OpenAndClean();
        BenchGame.Instance!.ReleaseJob();
        Rig.Seconds(1);
        // The first collection queues finalizers, and what those objects held can be freed only
        // after they have run, hence the second.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.False(cleaned.IsAlive);

        // In a method of its own, or the stack would still hold the job.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference OpenAndClean()
        {
            var level = CleanBench.Open(0);
            level.Fetch();
            var hand = level.TakeTool();
            hand.Sweep(level.OnPart(0.5f, 0.3f), frames: 30);
            hand.Release();
            Rig.Seconds(2);
            return new WeakReference(level);
        }
    });
}
