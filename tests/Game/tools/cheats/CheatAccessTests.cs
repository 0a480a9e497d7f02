/*
 * Checks who may use the cheat tools and what becomes of them when that right comes or goes.
 * Access follows from the command line, the account's flag and the kind of device;
 * CheatAccess.Granted gives the answer and Changed announces a new one. Push plays the server's
 * part, and since the tools react in their own updates, tests let a frame or two pass before they
 * look. The later tests cover what CheatView switches and how it all steps aside for a player or a
 * picture.
 */
using Tarvik.Services;
using Velmora.MiniGames;

namespace GameTests;

public class CheatAccessTests
{
    /// <summary>
    /// Sends a whole new record, as an account update would, with only the flag chosen here.
    /// </summary>
    static void Push(bool cheat) => AccountManager.Instance.UpdateGameDataFromServer(new CheatUserData { cheat = cheat });

    /// <summary>
    /// The switch has to match exactly: "-Cheat" and "-cheats" give nothing, so those cases wait
    /// for the flag. With -nocheat, neither -cheat nor the account can grant access.
    /// </summary>
    [Theory]
    [InlineData("", false, true)]
    [InlineData("-cheat", true, true)]
    [InlineData("-cheat -nocheat", false, false)]
    [InlineData("-Cheat", false, true)]
    [InlineData("-cheats", false, true)]
    public void TheCommandLineComesBeforeTheAccountsFlag(string switches, bool alone, bool withFlag) => Rig.Run(() =>
    {
        Assert.Equal(alone, CheatAccess.Granted);
        Push(true);
        Assert.Equal(withFlag, CheatAccess.Granted);
    }, switches.Split(' '));

    [Fact]
    public void APhoneTakesOnlyTheAccountsWord() => Rig.Run(() =>
    {
        // On mobile hardware the -cheat given to this test must count for nothing until the flag
        // arrives.
        Quality.Hardware = new Hardware("phone", Mobile: true, "", 4000, 8);
        Assert.False(CheatAccess.Granted);
        Push(true);
        Assert.True(CheatAccess.Granted);
    }, "-cheat");

    [Fact]
    public void TheServerGivesAndTakesAccessWhileTheGameRuns() => Rig.Run(() =>
    {
        int changes = 0;
        Save.Data.cheatRow = true;
        var flow = Sheet.Start();
        CheatAccess.Changed += () => changes++;
        Rig.Seconds(1);
        // Taken without access, these counts let the test show later that the tools' layers and
        // canvases are built only once access comes.
        int layers = UiLayer.all.Count, canvases = Canvas.All.Count;
        Assert.Equal((false, false), (Cheats.Instance!.RowShown, Sheet.Fab.Claims(Screen.Size / 2)));

        // The second push brings the same flag and must raise no event, so the count stays at 1.
        Push(true);
        Push(true);
        Rig.Seconds(1);
        Assert.Equal((1, true), (changes, Cheats.Instance!.RowShown));
        Assert.True(UiLayer.all.Count > layers && Canvas.All.Count > canvases, "nothing was there to be shown before");
        Sheet.Fab.Show();
        Cheats.Instance!.OpenPicker();
        Assert.True(Sheet.Fab.Claims(Screen.Size / 2));

        Push(false);
        Rig.Frames(2);
        // Losing access must close the row, the picker and the sheet together, although all were
        // open or wanted a moment ago.
        Assert.Equal((2, false, false, false), (changes, Cheats.Instance!.RowShown, Cheats.Instance!.PickerOpen, Sheet.Fab.IsOpen));
        Assert.False(Sheet.Fab.Claims(Screen.Size / 2));
        // "heat" finds names with "Cheat" as well as "cheat". Such canvases may still exist, but
        // none may be active with something to draw.
        Assert.DoesNotContain(Canvas.All.ToArray(), canvas => canvas.Node.Name.Contains("heat") && canvas.Active && canvas.Graphics.Any());
    });

    [Fact]
    public void TheOneColourBackdropGoesWithTheAccessAlsoUnderAPuzzle() => Rig.Run(() =>
    {
        Push(true);
        Sheet.Start();
        CheatView.Solid = true;
        // The open puzzle is the hard case: the backdrop must go even while a board covers the
        // bench.
        MiniGames.Open(new MiniGameRequest { Game = "traces", Job = 1, Title = "" });
        Rig.Frames(2);
        Assert.Equal((true, true), (LookPost.KeyOn, LookScene.Bare));
        Push(false);
        Rig.Frames(2);
        Assert.Equal((false, false), (LookPost.KeyOn, LookScene.Bare));
    });

    [Fact]
    public void AMeasurementOutlastsTheAccessThatStartedIt() => Rig.Run(() =>
    {
        Push(true);
        Sheet.Start();
        Sheet.Press("Measure 10 s");
        Push(false);
        // Twelve seconds cover the ten of the measurement, which must run to its end and clean up
        // without the access that began it.
        Rig.Seconds(12);
        Assert.Equal((false, false, false), (GfxTune.Measuring, GfxTune.Active, Sheet.Fab.IsOpen));
    });

    [Fact]
    public void WhoPlaysAsAPlayerSeesNoneOfTheSwitchedViews() => Rig.Run(() =>
    {
        Sheet.Start();
        CheatView.HideUi = CheatView.Rest = CheatView.Solid = true;
        Rig.Frames(2);
        Assert.Equal((true, true, true, true), (CheatView.UiHidden, CheatView.FramesRest, LookPost.KeyOn, LookScene.Bare));
        // The switch still grants access here. The saved choice to play as a player must be enough
        // to suspend all the views.
        Save.Data.cheat = false;
        Rig.Frames(2);
        Assert.Equal((false, false, false, false), (CheatView.UiHidden, CheatView.FramesRest, LookPost.KeyOn, LookScene.Bare));
    }, "-cheat");

    /// <summary>
    /// Blanks and leading # signs are stripped and letters raised, so " ##0f0 " ends as #00FF00,
    /// each digit doubled. Eight digits, names and nothing at all are refused.
    /// </summary>
    [Theory]
    [InlineData(" ##0f0 ", "#00FF00")]
    [InlineData("12ab9f", "#12AB9F")]
    [InlineData("#11223344", null)]
    [InlineData("red", null)]
    [InlineData("", null)]
    public void TheBackdropTakesPlainColourCodes(string code, string? kept) => Rig.Run(() =>
    {
        // Starting from a damaged entry shows that a refused code leaves the default behind, in
        // the preference too.
        Preferences.Set(CheatView.PrefHex, "damaged");
        Assert.Equal(kept != null, CheatView.TrySetHex(code));
        Assert.Equal(kept ?? CheatView.DefaultHex, CheatView.Hex);
        Assert.Equal(CheatView.Hex, Preferences.GetText(CheatView.PrefHex));
    });

    [Fact]
    public void TheAccountsNumberIsShownOnceThereIsOne() => Rig.Run(() =>
    {
        Sheet.Start();
        Rig.Seconds(2);
        Assert.DoesNotContain(UiLayer.all, layer => layer.root.Name == "Account Tag");

        AccountManager.Instance.AccountInfo.code = 4711;
        // The tag isn't built at once when the number arrives, so the test gives it time.
        Rig.Seconds(2);
        var tag = UiLayer.all.Find(layer => layer.root.Name == "Account Tag")!;
        Assert.Equal((true, "ID 4711"), (tag.Shown, tag.stage.Node.GetUnder<Label>()!.Text));
        CheatView.Shooting = true;
        Rig.Frames(2);
        Assert.False(tag.Shown);
    });

    [Fact]
    public void ThePictureForTheServerShowsThePlayersGame() => Rig.Run(() =>
    {
        Sheet.Start();
        (CheatView.HideUi, CheatView.Solid, GfxTune.Tier, GfxTune.DustCap, GfxTune.MipBias) = (true, true, "low", 40, -1);
        SettingsPanel.ApplyGraphics();
        PhoneUtil.BeforeCapture!();
        // A second call before the end must not store the already cleared settings over the
        // tester's, or AfterCapture would have nothing to bring back.
        PhoneUtil.BeforeCapture();
        Rig.Frames(2);
        // While the picture is taken, the player's own quality and dust limit apply, not the tuned
        // ones.
        Assert.Equal((false, false, "high", 150), (CheatView.UiHidden, LookPost.KeyOn, Quality.Tier, DustQuality.Cap));
        Assert.False(Sheet.Fab.Node.AllUnder<Canvas>().Exists(canvas => canvas.Active));

        PhoneUtil.AfterCapture!();
        Rig.Frames(2);
        // One AfterCapture is enough to undo both calls.
        Assert.Equal((true, true, "low"), (CheatView.UiHidden, LookPost.KeyOn, Quality.Tier));
        Assert.Equal((40, -1), (DustQuality.Cap, Texture.SharedMipBias));
        Assert.False(CheatView.Shooting);
    }, "-cheat");
}
