/*
 * Runs the start-up steps and the services behind them, mostly inside Rig.Run, and checks what a
 * player would notice: alerts, exit state, saved switches, puzzle skips and prices. Boot tests
 * pass Startup.Steps to App.RunSteps, whole or filtered by name, and then read App's state and the
 * log. The other tests call a service directly, after wiring whatever answers its requests.
 */
using Tarvik.Core;
using Velmora.MiniGames;
using Puzzles = Velmora.MiniGames.MiniGames;

namespace GameTests;

public class StartupTests
{
    [Fact]
    public void ASecondGameOnTheSameFolderSaysSoAndTouchesNothing() => Rig.Run(() =>
    {
        // The open handle with FileShare.None plays the first game. It has to stay open over
        // RunSteps, as closing it would free the lock.
        using var first = new FileStream(Files.InData("running.lock"), FileMode.Create, FileAccess.ReadWrite, FileShare.None);
        var told = Told();
        App.RunSteps(Startup.Steps);
        Assert.Equal((true, 1, 1), (App.QuitRequested, App.ExitCode, told.Count));
        App.Stop();
        Rig.ExpectLog("running already");
        // The single entry is running.lock itself, so the refused start has left no save or other
        // file behind.
        Assert.Single(Directory.GetFileSystemEntries(Files.DataFolder));
    });

    /// <summary>A file lies in its place.</summary>
    [Fact]
    public void APlayerWhoseFolderTakesNothingIsToldAndMayPlay() => Rig.Run(() =>
    {
        // Directory.Delete without the recursive flag throws on a folder with content, so the data
        // folder must still be empty here.
        Directory.Delete(Files.DataFolder);
        File.WriteAllText(Files.DataFolder, "");
        var told = Told();
        App.RunSteps([.. Startup.Steps.Where(step => step.Name == "data folder")]);
        // The blocking file goes before the assertion, so a failure can't leave it lying in the
        // folder's place.
        File.Delete(Files.DataFolder);
        Assert.Equal((false, 1), (App.QuitRequested, told.Count));
    });

    /// <summary>
    /// The handler is the list's own Add, so the list goes on filling after it is returned. Call
    /// this before the steps run, or their alerts are missed.
    /// </summary>
    static List<string> Told()
    {
        List<string> told = [];
        Alert.Shown += told.Add;
        return told;
    }

    [Fact]
    public void TheLaunchIsReportedStepByStepAndThenLeftAlone() => Rig.Run(() =>
    {
        App.RunSteps(Startup.Steps);
        CanvasRect.Create("words", Canvas.Create("sample", 7).Node).Node.Add<Label>();
        Rig.ExpectLog(" sample (order 7: 1 graphics, 1 texts);");
        // Two spans of one name must be summed into one entry: 2 × 15 ms is 30, and the check
        // below accepts 29 to allow for rounding.
        for (int i = 0; i < 2; i++)
        {
            using (BootMarks.Span("slow step"))
                Thread.Sleep(15);
        }
        // Thirty long marks make the report too long for one log line, which brings out the
        // continuation line that starts with "…".
        for (int i = 0; i < 30; i++)
            BootMarks.Mark("a step with a rather long name");
        Rig.Frames(6);

        string[] report = [.. Rig.Lines.Select(line => line.Text).SkipWhile(text => !text.StartsWith("[boot] at"))];
        Assert.Matches("^.boot. at .* services .* graphics tier ", string.Concat(report));
        Assert.StartsWith("[boot] …", report[1]);
        Assert.Matches(
            "f1: Starts.*f1: Updates.*f1: up to the canvases.*f1: canvases' layout.*f1: render.*f1: up to the frame's end.*\\(end\\)",
            string.Concat(report));
        Assert.InRange(int.Parse(string.Join(" ", report).Split("slow step ")[1].Split(' ')[0]), 29, int.MaxValue);
        Assert.Null(Scene.Find("Boot marks"));
    });

    [Fact]
    public void SwitchesAreSavedAndSharedWithTheServices() => Rig.Run(() =>
    {
        var heard = new List<(string, int)>();
        MediaSettings.Answer();
        GameEvent<(string, int)>.Register(MediaSettings.Saved, heard.Add);
        Save.Data.gfx = "low";
        Music.Haptic = false;
        Assert.Equal((1, 0, 1, 3), GameRequest<(int, int, int, int)>.Request(MediaSettings.Request));
        Music.Set("anything", false);
        Assert.Equal((false, true), (Save.Load().sound, Music.Enabled));
        Save.Reset();
        // Reset announces all three switches, even music, which was on already. The name
        // "anything" had landed on the sound switch.
        Assert.Equal([("vibrate", 0), ("sound", 0), ("sound", 1), ("music", 1), ("vibrate", 1)], heard);
    });

    [Fact]
    public void SkipsOpenWithTheirJobAndGetDearer() => Rig.Run(() =>
    {
        MiniGamesHost.Wire();
        // The value 3 opens the ad skip at StartLevel(2) but not at 1, so it is one ahead of the
        // level's index.
        RemoteValuesTests.Send("{levelShowSkipMini: 3}");
        var flow = Shop.ByHand();
        flow.StartLevel(1);
        Assert.False(Puzzles.AdSkipAllowed!());
        flow.StartLevel(2);
        Assert.Equal((true, false), (Puzzles.AdSkipAllowed!(), Puzzles.CashSkipAllowed!()));
        Assert.True(Puzzles.SkipNow.AdFree);

        // A job below zero is priced like job 0, hence WebPrice(0) for -3.
        Assert.Equal(Math.Round(Puzzles.WebPrice(0) * 8 / 28.0), Puzzles.PriceFor(-3));
        Assert.Equal(Math.Round(Puzzles.WebPrice(20) * 17 / 37.0), Puzzles.PriceFor(20));
        Music.Sound = false;
        Assert.False(MiniAudio.SoundOn());
    });

    /// <summary>
    /// Under the card the warming node exists at once and is gone within 1 s. Without the card it
    /// still stands at 5.9 s and must be gone by 6.9 s.
    /// </summary>
    [Theory]
    [InlineData(true, 0, 1)]
    [InlineData(false, 5.9, 1)]
    public void TheMiniGamesAreWarmedUnderTheCardOrAfterSixSeconds(bool cardUp, double waits, double takes) => Rig.Run(() =>
    {
        MiniGamesHost.Spawn();
        var flow = Shop.ByHand();
        if (cardUp)
            flow.dayCard.Show(1, rainy: false, afternoon: false, hold: true);
        Rig.Seconds(waits);
        Assert.NotNull(Scene.Find("MiniGamesWarm"));
        Rig.Until(() => Scene.Find("MiniGamesWarm") == null, takes);
    });

    [Fact]
    public void TheLastRatingIsRemembered() => Rig.Run(() =>
    {
        StoreReview.Low();
        Assert.Equal(3, StoreReview.LastStar);
        // Five leaves 4, which must survive the restart. Forget goes back to -1.
        StoreReview.Five(null);
        Rig.Restart();
        Assert.Equal(4, StoreReview.LastStar);
        StoreReview.Forget();
        Assert.Equal(-1, StoreReview.LastStar);
    });

    /// <summary>
    /// The jobs lie on both sides of each change: 3 gives 5 and 4 gives 6, 6 gives 6 and 7 gives 7,
    /// 13 gives 7 and 14 gives 8, and 20 gives 0.
    /// </summary>
    [Fact]
    public void SolderPuzzlesGrowWithTheJobs() =>
        Assert.Equal([5, 6, 6, 7, 7, 8, 8, 0], ((int[])[3, 4, 6, 7, 13, 14, 19, 20]).Select(Script20.SolderCap));
}
