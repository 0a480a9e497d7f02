/*
 * Drives the cheat sheet in a running game, from the button that opens it to the automatic player
 * in its bar. Most tests call Sheet.Start, which runs the startup steps and waits for a job on the
 * bench, then press controls by the words they show and read the outcome from statics such as
 * Economy, Quality and Save.Data. Sheet.Press opens a closed sheet and calls a control's handlers
 * directly, while Drag and the taps go through TouchScreen in screen coordinates. Fixed points
 * such as (200, 790) therefore rest on the 400 by 800 size given to Rig.Run.
 */
namespace GameTests;

/// <summary>The cheat button and its sheet, mostly through the real pointer.</summary>
public class SheetTests
{
    static CheatFab Fab => Sheet.Fab;

    /// <summary>
    /// Found anew by its node's name at each use, so the area read after a drag is the current one.
    /// </summary>
    static CanvasRect Button => Fab.Node.AllUnder<CanvasRect>().First(rect => rect.Node.Name == "cheat-fab");

    /// <summary>
    /// The area is in the rect's own space; ToScreen carries its centre to the screen coordinates
    /// that TouchScreen takes.
    /// </summary>
    static Vector2 Centre(CanvasRect rect) => Vector2.Transform(rect.Area.Centre, rect.ToScreen);

    /// <summary>
    /// Frames run between press, move and lift so that the game sees them as separate steps. The
    /// 0.3 seconds at the end let the movement that follows the lift settle before a caller reads
    /// positions.
    /// </summary>
    static void Drag(Vector2 from, Vector2 to)
    {
        var finger = TouchScreen.Press(from);
        Rig.Frames(2);
        finger.MoveTo(to);
        Rig.Frames(2);
        finger.Lift();
        Rig.Seconds(0.3);
    }

    [Fact]
    public void TheButtonOpensOnATapAndRestsWhereItIsDragged() => Rig.Run(400, 800, () =>
    {
        Sheet.Start();
        var rest = Centre(Button);
        Assert.True(rest.X > 350 && MathF.Abs(rest.Y - 520) < 30, $"{rest}");

        // Let go at x 160, left of the middle of a 400 wide window, the button must come to rest
        // at the left edge (x below 50) near the height where it was dropped.
        Drag(rest, new Vector2(160, 790));
        // A drag is no tap, so the sheet stays shut, and the finger must not have reached the job
        // behind the button either.
        Assert.Equal((false, 0), (Fab.IsOpen, Shop.Flow.Level!.Hands.Fingers));
        var left = Centre(Button);
        Assert.True(left.X < 50 && left.Y > 750, $"{left}");
        // The fallbacks of 1 differ from the expected zeros, so a place that was never stored
        // fails here.
        Assert.Equal((0, 0f), (Preferences.GetInt("velmora.cheat.fab_right", 1), Preferences.GetFloat("velmora.cheat.fab_y", 1)));

        TouchScreen.Tap(left);
        Rig.Frames(4);
        Assert.True(Fab.IsOpen);
        // The sheet leaves nothing to the game; a tap beside it closes it.
        TouchScreen.Tap(new Vector2(200, 790));
        Rig.Frames(4);
        Assert.Equal((false, 0), (Fab.IsOpen, Shop.Flow.Level!.Hands.Fingers));
    }, "-cheat");

    /// <summary>
    /// The limit itself still counts: 18 units are a tap, 18.1 are not.
    /// </summary>
    [Theory]
    [InlineData(18f, true)]
    [InlineData(18.1f, false)]
    public void ATapMayMoveALittle(float units, bool counts) => Rig.Run(() =>
    {
        int taps = 0;
        var button = CheatUiKit.ActionButton("x", () => taps++);
        var resting = button.fill!.Colour;
        // A lift without a press must do nothing. If it counted, the total below would be one too
        // high, as it would be if the second lift at the end counted.
        button.up!(default);
        button.down!(default);
        Assert.Equal(CheatUiKit.SurfacePressed, button.fill.Colour);
        // Moving out and back to the start does not make up for having gone too far: at 18.1 the
        // tap stays lost though the finger lifts where it pressed. The resting colour must return
        // in both cases.
        button.move!(new Vector2(units, 0));
        button.move(default);
        button.up(default);
        button.up(default);
        Assert.Equal((counts ? 1 : 0, resting), (taps, button.fill.Colour));

        // A flick may be over within a frame.
        button.down(default);
        // No move is reported here, so the distance has to be judged from the place of the lift
        // itself: the count goes from 1 to 2, or stays at 0.
        button.up(new Vector2(0, units));
        Assert.Equal(counts ? 2 : 0, taps);
    });

    [Fact]
    public void TheSheetScrollsToItsEndsAndNoFurther() => Rig.Run(400, 800, () =>
    {
        Sheet.Start();
        Fab.Show();
        Rig.Frames(2);
        Assert.Equal(0, Fab.Content!.rect.Position.Y);
        // Twelve pulls of 440 pixels are meant to reach the end whatever the exact length. One
        // more pull must then leave the position exactly as it is.
        for (int pull = 0; pull < 12; pull++)
            Drag(new Vector2(8, 60), new Vector2(8, 500));
        float end = Fab.Content.rect.Position.Y;
        Assert.True(end > 1000);
        Drag(new Vector2(8, 60), new Vector2(8, 500));
        Assert.Equal(end, Fab.Content.rect.Position.Y);
        // The mouse is put over the open sheet before the wheel turns; forty notches, a frame
        // apart, must end at exactly 0 and not beyond.
        Input.ReportMouseMove(new Vector2(200, 100));
        for (int notch = 0; notch < 40; notch++)
        {
            Input.ReportWheel(1);
            Rig.Frames();
        }
        Assert.Equal(0, Fab.Content.rect.Position.Y);
    }, "-cheat");

    /// <summary>
    /// Typed numbers count from 1 and JobIndex from 0, so "12" plays index 11. Zero and an empty
    /// field are refused with a line, and the sheet stays open. "4" is the job already on the
    /// bench: the sheet closes and the token shows that the level was not started again.
    /// </summary>
    [Theory]
    [InlineData("12", "▶ Play", 11, "")]
    [InlineData("0", "▶ Play", 3, "Jobs 1 to 36")]
    [InlineData("", "▶ Play", 3, "Jobs 1 to 36")]
    [InlineData("4", "▶ Play", 3, "")]
    public void AJobIsPlayedByItsNumber(string typed, string press, int job, string said) => Rig.Run(() =>
    {
        int token = Sheet.Start(3).token;
        Fab.Show();
        Rig.Frames();
        // Started at index 3, the job field reads "4", and that is how it is found.
        Type(Sheet.Control("4"), typed);
        Sheet.Press(press);
        Assert.Equal((job, said, said != ""), (Shop.Flow.JobIndex, Fab.Said, Fab.IsOpen));
        Assert.Equal(job == 3, Shop.Flow.token == token);
    }, "-cheat");

    /// <summary>The first key takes the place of what was there.</summary>
    static void Type(Block field, string keys)
    {
        Sheet.Press(field);
        // An empty string becomes one Backspace, which clears the field because the first key
        // replaces its contents. Anything else must consist of digits, as each is counted on from
        // Key.D0.
        Key[] pressed = keys == "" ? [Key.Backspace] : [.. keys.Select(digit => Key.D0 + (digit - '0'))];
        foreach (var key in pressed)
        {
            Input.ReportKey(key, true);
            Input.ReportKey(key, false);
            Rig.Frames(2);
        }
    }

    [Fact]
    public void CashIsAddedAndSet() => Rig.Run(() =>
    {
        Sheet.Start();
        Economy.Set(5);
        Sheet.Press("+10,000");
        Assert.Equal((10005, "✓  +$10,000"), (Economy.Cash, Fab.Said));
        // The field is found by the new amount, 5 + 10,000, so this also checks that it follows
        // the cash.
        Type(Sheet.Control("10005"), "0");
        Sheet.Press("Set cash");
        Assert.Equal((0, "✓  $0"), (Economy.Cash, Fab.Said));
        Type(Sheet.Control("0"), "");
        Sheet.Press("Set cash");
        // Zero was a valid amount above; an empty field is not, and leaves the cash alone.
        Assert.Equal((0, "Type an amount, e.g. 500000"), (Economy.Cash, Fab.Said));
    }, "-cheat");

    [Theory]
    [InlineData(2.9, true)]
    [InlineData(3.1, false)]
    public void StartingOverTakesTwoTapsWithinThreeSeconds(double pause, bool wiped) => Rig.Run(() =>
    {
        (string, string)[] chips =
            [("Wipe the data, start over", "Press again to wipe it all"), ("Clear data, start over", "Tap again to clear it all")];
        foreach (var (idle, armed) in chips)
        {
            Sheet.Start(3);
            // A mark in the save: it is gone after a wipe and still there when the second tap came
            // too late.
            Save.Data.tips.Add("learnt");
            Sheet.Press(idle);
            Rig.Seconds(pause);
            // The second chip may have gone back to its idle words after the pause, so it is
            // looked for under both. The first is looked for under its armed words alone.
            string now = armed.StartsWith("Tap") ? idle : armed;
            Sheet.Press(Sheet.Controls.First(block => Sheet.WordsOf(block) == armed || Sheet.WordsOf(block) == now));
            Assert.Equal((wiped, !wiped), (Save.Data.tips.Count == 0, Fab.IsOpen));
            // A wipe changes the running game, so the next chip begins with a restarted one.
            Rig.Restart();
        }
    }, "-cheat");

    [Fact]
    public void TheMarksOfTheShopAreSteppedThrough() => Rig.Run(() =>
    {
        Sheet.Start(6);
        var marks = Cosmetics.Marks();
        Fab.Show();
        string next = $"{marks.Find(mark => mark > 6)}";
        // The job field reads 7 here and the next mark might too, hence the last match and not the
        // first.
        var field = Sheet.Controls.Last(block => Sheet.WordsOf(block) == next);
        Type(field, "1");
        Sheet.Press("x2");
        Sheet.Press("See now");
        Assert.Equal($"The marks are {marks[0]}, {marks[1]} … {marks[^1]}", Fab.Said);
        // The plus of the marks' row is the last one in the sheet; nth counts from 0, hence the
        // count less one. From the refused 1 a step leads to the second mark.
        Sheet.Press("+", nth: Sheet.Controls.Count(block => Sheet.WordsOf(block) == "+") - 1);
        Assert.Equal($"{marks[1]}", Sheet.WordsOf(field));
        Sheet.Press("See now");
        Assert.Equal((false, true), (Fab.IsOpen, Shop.Flow.newIn.IsOpen));
    }, "-cheat");

    [Fact]
    public void GraphicsAreTunedAtOnceAndPutBack() => Rig.Run(() =>
    {
        Sheet.Start();
        Sheet.Press("L2 Nét+Tex");
        Assert.Equal(("low", 0.25f, -0.5f, 0), (Quality.Tier, LookPost.SharpNow, Texture.SharedMipBias, Texture.SkippedMips));
        Sheet.Press("2x");
        Sheet.Press("FXAA");
        // Both the chosen setting and the sample count in use are read, so a choice that is stored
        // but not applied fails.
        Assert.Equal((2, 2, true), (Quality.Msaa, RenderQuality.Samples, LookPost.Fxaa));
        Sheet.Press("OK");
        Assert.EndsWith("Rated: tam", GfxTune.Last);

        Sheet.Press("L3 0.65");
        // A new preset also drops the FXAA choice made by hand: GfxTune.Fxaa is null again.
        Assert.Equal((0.65f, 0.65f, false), (Quality.SceneShare, RenderQuality.Scale, GfxTune.Fxaa != null));
        Sheet.Press("−");
        // One step down is 0.05, compared with a tolerance because 0.65 less 0.05 is not exact in
        // floats.
        Assert.Equal(0.6f, Quality.SceneShare, 1e-4f);
        Sheet.Press("Copy results");
        Assert.Contains("rate tam", Clipboard.Text);
        Sheet.Press("Tier defaults");
        Assert.Equal(("high", 1f, 0f, false), (Quality.Tier, Quality.SceneShare, Texture.SharedMipBias, GfxTune.Active));
    }, "-cheat");

    [Fact]
    public void WithoutACardTuningLeavesTheTexturesAsSharpAsTheyWere() => Rig.Run(() =>
    {
        // Set before Sheet.Start, so that the startup steps already run without a card.
        Quality.WithoutCard = true;
        Sheet.Start();
        Sheet.Press("L0 Gốc");
        Assert.Equal(-0.8f, Texture.SharedMipBias);
        Assert.Contains("Mip bias -0.8", GfxTune.Describe());
    }, "-cheat");

    [Fact]
    public void TheSwitchMeasuresAllPresetsWithoutAccess() => Rig.Run(() =>
    {
        Sheet.Start();
        // Seven seconds in, measuring has not begun; it must then start and finish by itself, with
        // no press from the test.
        Rig.Seconds(7);
        Assert.False(GfxTune.Measuring);
        Rig.Until(() => Rig.CountLogged("all presets: done") > 0, seconds: 80);
        Assert.Equal(5, GfxTune.Report().Split('\n').Count(line => line.Contains("job 1 bellclock L")));
        // The extra time would show a second round: the start must have been logged once. The
        // sheet stays shut and claims no touch in the middle of the screen.
        Rig.Seconds(20);
        Assert.Equal((1, false, false), (Rig.CountLogged("all presets: start"), Fab.IsOpen, Fab.Claims(Screen.Size / 2)));
    }, "-gfxpresets");

    [Fact]
    public void ThePinBarStopsAndRestartsTheAutomaticPlayer() => Rig.Run(400, 800, () =>
    {
        Preferences.Set("velmora.cheat.pinned", 1);
        Sheet.Start();
        var auto = Cheats.Instance!.auto;
        // A chip is known by what it shows at that moment, which changes with the state: "AUTO"
        // turns into "■ AUTO" while the player runs, and "x1" into "x2" after a tap.
        void Tap(string chip)
        {
            TouchScreen.Tap(Centre(Fab.Node.AllUnder<Label>().First(label => label.Text == chip).Rect));
            Rig.Frames(4);
        }

        Tap("AUTO");
        Assert.True(auto.Running);
        Tap("x1");
        // A change of speed during a run starts the player again, which is the second run. While
        // it is stopped, the same chip changes the speed and starts nothing.
        Assert.Equal((true, 2, 2), (auto.Running, Cheats.AutoSpeed, auto.Runs));
        Tap("■ AUTO");
        Assert.False(auto.Running);
        Rig.Seconds(0.5);
        Tap("x2");
        Assert.Equal((false, 5), (auto.Running, Cheats.AutoSpeed));
        Tap("▶");
        Assert.Equal(1, Shop.Flow.JobIndex);
    }, "-cheat");
}
