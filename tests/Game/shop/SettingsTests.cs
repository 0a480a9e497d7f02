/*
 * Checks the settings card: how it opens and closes, that its choices work at once and survive a
 * sudden end, and which rows and links it offers. Panel builds it on a bench and hands its Tick to
 * the frame callback; Opened also opens it and waits for it to settle. The tests press controls by
 * name inside the "Settings" layer and then read the result from Save.Data, from the systems the
 * choice acts on, or from the layers still on the screen.
 */
using Look;

namespace GameTests;

public class SettingsTests
{
    const string Card = "Settings";

    static SettingsPanel Panel()
    {
        var bench = Screens.Bench();
        var panel = new SettingsPanel(bench);
        bench.onFrame = panel.Tick;
        return panel;
    }

    /// <summary>
    /// The preparation runs before Open because the card decides which rows it has when it opens; a
    /// callback or address set later would not show until the next Open.
    /// </summary>
    static SettingsPanel Opened(Action<SettingsPanel>? prepare = null)
    {
        var panel = Panel();
        prepare?.Invoke(panel);
        panel.Open();
        Screens.Settle();
        return panel;
    }

    [Fact]
    public void TheGearOpensItUnlessTheFingerSlidesOffOrTheBillIsUpAndNothingIsPressedThroughIt() => Rig.Run(() =>
    {
        var panel = Panel();
        Rig.Frames();
        var gear = panel.ButtonCentre!.Value;
        // The press starts on the gear but ends 200 units away, so it must not count as a click.
        Screens.Drag(gear, 200);
        Rig.Seconds(0.3);
        Assert.False(panel.IsOpen);
        // The gear must also have its normal picture back after the press that came to nothing.
        Assert.Same(UiKit.Load("Hud2d/settings_btn"), Screens.Find("HUD", "settings")!.Get<Picture>()!.Sprite);

        Screens.Click(gear);
        Rig.Seconds(0.2);
        // The second click of a double click falls on the open card and must not close it.
        Screens.Click(gear);
        Screens.Settle();
        Assert.True(panel.IsOpen);
        Screens.Mouse(new Vector2(237, 820), pressed: true);
        // The press is outside the card but over the bench, whose hands must not feel it. The card
        // closes only at the release.
        Assert.Equal(0, BenchGame.Instance!.Level!.Hands.Fingers);
        Screens.Mouse(new Vector2(237, 820), pressed: false);
        Assert.False(panel.IsOpen);
    });

    /// <summary>A language lies where the row was clicked that opens their list.</summary>
    [Fact]
    public void MoreClicksOnTheLanguageRowPickNoLanguage() => Rig.Run(() =>
    {
        Shop.ByHand().StartLevel(0);
        Shop.Flow.settings.Open();
        Screens.Settle();
        var row = Screens.BoxOf("Settings", "language face");
        // A quarter of the width left of the centre is a spot that a language covers once the list
        // is up.
        var at = row.Centre - new Vector2(row.Width / 4, 0);
        // The first click opens the list and the other three land on that language too soon to
        // count. The same click after Settle does pick it, which closes the list.
        for (int click = 0; click < 4; click++)
        {
            Screens.Click(at);
            Rig.Seconds(0.35);
        }
        Assert.NotNull(Screens.Layer("Languages"));
        Screens.Settle();
        Screens.Click(at);
        Assert.Null(Screens.Layer("Languages"));
    });

    [Fact]
    public void ADoubleClickOnAnOnOffTileSwitchesItOnce() => Rig.Run(() =>
    {
        Opened();
        // Sound starts switched on, so the first round turns it off and the second on again. If
        // both clicks counted, the value would end where it began.
        foreach (bool on in new[] { false, true })
        {
            Screens.Click(Card, "tile sound");
            Rig.Seconds(0.35);
            Screens.Click(Card, "tile sound");
            Assert.Equal(on, Save.Data.sound);
            // Without this wait the next round's first click could be taken for one more of the
            // same burst.
            Screens.Settle();
        }
    });

    [Fact]
    public void AChoiceTakesEffectAtOnceAndIsOnTheDiskWithoutQuitting() => Rig.Run(() =>
    {
        Opened();
        foreach (string control in (string[])["tile music", "seg Low", "seg 30", "seg Bright"])
            Screens.Click(Card, control);
        // "Low" also skips one mip level of the textures, and "Bright" is lamp level 2.
        Assert.Equal((false, "low", 1, 30, 2),
            (Music.Enabled, Quality.Tier, Texture.SkippedMips, App.FrameRateTarget, LookScene.Instance!.lampLevel));

        // What a kill would leave: the files as they are now.
        var files = Directory.GetFiles(Files.DataFolder, "*", SearchOption.AllDirectories)
            .Where(file => new FileInfo(file).Length > 0).ToDictionary(file => file, File.ReadAllBytes);
        // Stopping may still write to the folder, so it comes after the copy was taken. The folder
        // is then deleted and only the copied files are put back.
        App.Stop();
        Directory.Delete(Files.DataFolder, recursive: true);
        foreach (var (file, bytes) in files)
            File.WriteAllBytes(Path.Join(Directory.CreateDirectory(Path.GetDirectoryName(file)!).FullName, Path.GetFileName(file)), bytes);
        App.Start(App.Host);
        // Building the panel is enough; the saved choices must hold without anyone opening the
        // card.
        Panel();
        Assert.Equal((true, false), (Save.Data.sound, Save.Data.music));
        Assert.Equal(("low", 30, 2), (Quality.Tier, Pacing.MaxFps, Preferences.GetInt(LookScene.LampKey)));
    });

    [Theory]
    [InlineData(false), InlineData(true)]
    public void VibrationIsOfferedOnlyWhereSomethingVibrates(bool phone) => Rig.Run(() =>
    {
        Opened();
        if (phone)
            Screens.Click(Card, "tile haptic");
        // Vibration starts switched on. On a phone the tile exists and the click turns it off;
        // elsewhere there is no tile and the value stays on.
        Assert.Equal((phone, !phone), (Screens.Find(Card, "tile haptic") != null, Save.Data.haptic));
    }, phone ? ["-phone"] : []);

    [Theory]
    [InlineData("max", 90, "", 90, "")]
    [InlineData("max", 50, "", 60, "")]
    [InlineData("120", 60, "", 120, "")]
    [InlineData("auto", 60, "", 60, "auto cap")]
    [InlineData("60", 60, "45", 45, "rests cap")]
    [InlineData("nonsense", 60, "-3", 60, "")]
    public void TheFrameRateFollowsTheChoice(string choice, int display, string forced, int target, string hooks) => Rig.Run(() =>
    {
        // The test's own refresh rate is put back right after ApplyFps and before the asserts, so
        // a failing row cannot leave it changed.
        float own = Screen.RefreshRate;
        (Screen.RefreshRate, Save.Data.fps) = (display, choice);
        SettingsPanel.ApplyFps();
        Screen.RefreshRate = own;
        // "max" follows the display but not below 60, so 50 gives 60. An unknown choice gives 60
        // as well, a forced 45 wins over the choice, and a forced -3 is ignored.
        Assert.Equal(target, Pacing.MaxFps);
        Assert.Equal((hooks.Contains("auto"), hooks.Contains("rests"), hooks.Contains("cap")),
            (Pacing.AutoFps(), Pacing.Rests(), Pacing.LowCapOk()));
    }, forced == "" ? [] : ["-maxfps", forced]);

    [Fact]
    public void PickingALanguageClosesBothCardsAndTellsTheFlow() => Rig.Run(() =>
    {
        var panel = Opened();
        int changes = 0;
        Lang.Changed += () => changes++;
        Screens.Click(Card, "language");
        Screens.Settle();
        // While the list is up, a click where the card's own cross lies closes only the list and
        // leaves the card open.
        Screens.Click(Screens.BoxOf(Card, "x").Centre);
        Assert.Equal((true, null), (panel.IsOpen, Screens.Layer("Languages")));

        Screens.Click(Card, "language");
        Screens.Settle();
        Screens.Click("Languages", "lang ja");
        Assert.Equal((false, null, "ja", 1), (panel.IsOpen, Screens.Layer("Languages"), Save.Data.lang, changes));
    });

    [Fact]
    public void RowsThatLeadNowhereAreNotThere() => Rig.Run(() =>
    {
        string[] optional = ["return", "follow", "join", "customer care", "save progress", "wipe", "seg On"];
        // Each of these leads nowhere: a page without https, a group that is a file path, and an
        // id with no chat address to go with it.
        var panel = Opened(_ => ScreenStates.Remote(page: "http://plain.test/", group: "/bin/sh", careId: "12345"));
        Assert.All(optional, name => Assert.Null(Screens.Find(Card, name)));
        float plain = Screens.Find(Card, "card")!.Get<CanvasRect>()!.Size.Y;

        ScreenStates.OfferEverything(panel);
        // The card is open already, but only another Open builds it anew with the rows now on
        // offer.
        panel.Open();
        Assert.All(optional, name => Assert.NotNull(Screens.Find(Card, name)));
        // Together the added rows make the card 361 units taller: 67 + 52 + 180 + 62.
        Assert.Equal(plain + 67 + 52 + 3 * 60 + 62, Screens.Find(Card, "card")!.Get<CanvasRect>()!.Size.Y);
    });

    [Fact]
    public void ALinkPaysOnceAndOpensEachTime() => Rig.Run(() =>
    {
        List<string> opened = [];
        Browser.Opened += opened.Add;
        Opened(_ => ScreenStates.Remote(group: " https://social.test/a club "));
        Screens.Click(Card, "join");
        Screens.Click(Card, "join");
        // Two clicks pay 100 once, and the button then shows its label alone, without the reward.
        Assert.Equal((100, true, "Join group"), (Economy.Cash, Save.Data.joinGroup, Screens.Words(Screens.Find(Card, "join")).Single()));
        // The spaces around the address are trimmed and the one inside it becomes %20.
        Assert.Equal(["https://social.test/a%20club", "https://social.test/a%20club"], opened);
        Rig.Seconds(2);
        Assert.Null(Screens.Find(Card, "tip"));
    });

    [Theory]
    [InlineData("https://care.test/help", "77", "https://care.test/help")]
    [InlineData("", "Shop77", "https://chat.test/Shop77")]
    [InlineData("", "../x?y", null)]
    [InlineData("file:///bin/sh", "", null)]
    [InlineData("http://care.test/", "", null)]
    [InlineData("/usr/bin/xterm", "", null)]
    [InlineData("-https://care.test", "", null)]
    public void OnlyHttpsAddressesAreOpened(string url, string id, string? expected) => Rig.Run(() =>
    {
        File.WriteAllText(
            Path.Join(Directory.CreateDirectory(Files.InData("settings")).FullName, "social.json"), "{messengerUrl: 'https://chat.test'}");
        Resources.Folders = [Files.DataFolder];
        string? opened = null;
        Browser.Opened += address => opened = address;
        // A full address goes before the id. Without one, the id is added to the messenger
        // address, but only if it is a plain name: "../x?y" is refused.
        SettingsPanel.OpenCustomerCare(url, id);
        // The browser is asked directly too, so a bad address must be stopped there as well. In
        // the good rows this either repeats the same address or, with an empty one, opens nothing.
        Browser.Open(url);
        Assert.Equal(expected, opened);
    });

    [Theory]
    [InlineData(0.2, 0)]
    [InlineData(2, 1)]
    [InlineData(4, 0)]
    public void TheWipeNeedsASecondPressWithinThreeSecondsButNoDoubleClick(double pause, int wipes) => Rig.Run(() =>
    {
        int wiped = 0;
        Opened(panel => panel.onFreshStart = () => wiped++);
        Screens.Click(Card, "wipe");
        // After 0.2 seconds the second press is only a double click, after 2 it confirms, and
        // after 4 the first has lapsed and the second merely asks again.
        Rig.Seconds(pause);
        Screens.Click(Card, "wipe");
        Assert.Equal(wipes, wiped);
    }, "-cheat");

    [Theory]
    [InlineData("restart")]
    [InlineData("return")]
    public void DoubleClicksAllTheWayEndAJobOnce(string button) => Rig.Run(() =>
    {
        int ended = 0;
        var panel = Opened(made => made.returnAvail = () => true);
        var sheet = new JobSheet(BenchGame.Instance!) { returnInfo = () => (0, 0, true) };
        sheet.onRestart = sheet.onReturn = () => ended++;
        (panel.onRestart, panel.onReturnJob) = (() => sheet.AskRestart(null), sheet.AskReturn);

        var at = Screens.BoxOf(Card, button).Centre;
        Screens.Click(at);
        // The first click closes the card and brings up the question; the second falls on the new
        // question and must not answer it.
        Screens.Click(at);
        Assert.Equal((false, true, 0), (panel.IsOpen, sheet.Asking, ended));
        Screens.Settle();
        at = Screens.BoxOf("Ask", "yes").Centre;
        Screens.Click(at);
        // By the second click the question is gone, so the job must end only once.
        Screens.Click(at);
        Assert.Equal((false, 1), (sheet.Asking, ended));
    });
}
