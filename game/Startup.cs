using System.Collections;
using Tarvik;
using Tarvik.Ads;
using Tarvik.Services;

namespace Velmora;

/// <summary>Everything that happens between the opening of the window and the first frame, in its order.</summary>
public static class Startup
{
    /// <summary>The game's name as its players know it.</summary>
    public const string Title = "Mendry Corner";

    /// <summary>The launch counts as over after this many frames: the first draws for the first time, the second as ever after.</summary>
    const int LaunchFrames = 2;

    static readonly TimeSpan PatienceWithTheLastGame = TimeSpan.FromSeconds(4);

    /// <summary>The game as a player starts it.</summary>
    public static StartStep[] WithStory => StepsFor(story: true);

    /// <summary>The same with the story off, so that the job lies on the bench at once: for tests and tools.</summary>
    public static StartStep[] Steps => StepsFor(story: false);

    static bool IsWatched => !App.Batch && !AutomaticRuns.Asked;

    static StartStep[] StepsFor(bool story) =>
    [
        new("graphics", AskForGraphics),
        new("data folder", ClaimDataFolder),
        new("launch marks", BootMarks.BeforeScene),
        .. Work(story).Select(Marked),
        new("frame marks", BootMarks.AfterScene),
        new("launch report", () => Routines.Start(ReportLaunch())),
    ];

    static StartStep[] Work(bool story) =>
    [
        new("Hindi glyph tables", HindiText.Hook),
        new("layered sounds", GameAudio.LetSoundsLayer),
        .. ServiceLayer.Earliest,
        .. AdsLayer.Earliest,
        new("media settings", MediaSettings.Answer),
        new("mini-game hooks", MiniGamesHost.Wire),
        .. ServiceLayer.BeforeScene,
        new("advert hooks", AdsLayer.WithNetwork(
            new("advert facade", MonetizationHooks.Connect),
            new("advert quality", AdQualityBoot.Start))),
        new("tidy screen captures", CmsShot.Hook),
        .. ServiceLayer.AfterScene,
        new("adverts", AdsLayer.WithNetwork(
        [
            new("advert templates", AdTemplates.Register),
            new("advert stage", AdStage.Install),
            .. AdsLayer.AfterScene,
            new("advert provider", TarvikMonetization.Connect),
        ])),
        // Without a network, too: others wait until it is settled.
        new("advertising consent", TarvikUMP.AutoCreate),
        new("server's save", CloudSave.Watch),
        new("account", AccountStart.Login),
        new("level packs", LevelPacks.Spawn),
        new("web games", MiniGames.WebGames.Spawn),
        new("action log", ZActionLogManager.OnAppStart),
        new("open sale", Till.Settle),
        new("open pay", Payday.Settle),
        new("mini-game warm-up", MiniGamesHost.Spawn),
        new("window watch", WindowWatch.Boot),
        new("graphics tier", () => Quality.Choose(Save.Data.gfx)),
        new("interface sounds", UiSounds.AtStart),
        new("interface components", ComponentHost.Start),
        new("music", StartMusic),
        Switches.Has("-minigames") && Switches.Value("-miniplay") == null ? new("test board", OpenTestBoard) : new("shop", () => OpenShop(story)),
        new("advert board", MediationBoard.AtStart),
        new("cheat button", CheatFab.Create),
    ];

    /// <summary>Hands workers what the first frame needs and no start-up step decides, to be done while the window opens.</summary>
    public static void WarmUp()
    {
        BenchScene.Prepare();
        CleanToolArt.LoadAhead();
        Task.Run(() => new TextLayout().Set("Ag", new TextStyle(Fonts.Hand, 24) { Weight = Font.Bold }));
        Task.Run(() => FibreTile.Shader);
    }

    /// <summary>A player's console stays empty while all is well.</summary>
    public static void QuietLogs() => Log.Printed = App.Headless || AutomaticRuns.Asked ? LogLevel.Info : LogLevel.Warning;

    static void OpenTestBoard()
    {
        // No screen of the game comes first here, and the puzzles' teaching hand is one of its pictures.
        Painters.Register();
        MiniGames.MiniGameTestBoard.Open();
    }

    /// <summary>The step, leaving its time in the launch report.</summary>
    static StartStep Marked(StartStep step) => step with { Run = step.Run + (() => BootMarks.Mark(step.Name)) };

    /// <summary>
    /// Two games on one folder would overwrite each other's progress. One that was just closed may still be finishing. Where nothing can be
    /// saved at all, the player is told and may play.
    /// </summary>
    static void ClaimDataFolder()
    {
        if (SpinWait.SpinUntil(Files.ClaimDataFolder, PatienceWithTheLastGame))
        {
            if (!Files.IsClaimed && IsWatched)
                Alert.Show(Title, Lang.ForSystem(
                    ("Flow/Not_Saved", "Your progress can't be saved. Is the disk full or read-only?")));
            return;
        }
        Log.Warn($"[start] the game is running already on {Files.DataFolder}: this one ends");
        if (IsWatched)
            Alert.Show(Title, Lang.ForSystem(("Start/Runs_Already", "Mendry Corner is open already, in another window.")));
        App.Quit(1);
    }

    static void AskForGraphics()
    {
        if (App.Host is not Window { LacksGraphics: true } || AutomaticRuns.Asked)
            return;
        Alert.Show(Title, Lang.ForSystem(
            ("Start/No_Graphics", "Mendry Corner needs OpenGL 4.1, which this computer doesn't offer.\nA newer graphics driver may help.")));
        App.Quit(1);
    }

    static void StartMusic()
    {
        Music.Init();
        App.PauseChanged += Music.Suspend;
    }

    static void OpenShop(bool story)
    {
        var bench = BenchScene.Build();
        bench.Node.Add(new GameFlow(bench) { noIntro = !story }).Start();
    }

    static IEnumerator ReportLaunch()
    {
        yield return Wait.Until(() => BootMarks.Done || (BootMarks.Frames >= LaunchFrames && GameFlow.Instance?.Launch.Holding != true));
        BootMarks.Dump("(end)");
        // Without a window nobody sees a stutter.
        if (!App.Headless)
            Precompiler.Start();
    }
}
