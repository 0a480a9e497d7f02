using System.Collections;
using Tarvik.Core;
using Puzzles = Velmora.MiniGames.MiniGames;

namespace Velmora.Flow;

/// <summary>
/// The top of the game: it owns the loop of customers and jobs, every panel, and the wiring between them. Its sequences are never
/// cancelled: each notes <see cref="token"/> when it starts, and ends at its next step once that has changed.
/// </summary>
public sealed partial class GameFlow : Component, IFlow
{
    public const string LevelLoadedRequest = "tarvik.game.pondle.gameplay.level_loaded";

    public readonly BenchGame game;

    /// <summary>Set while a testers' pack runs: a won job goes here instead of to its customer.</summary>
    public Action<Level>? studioWon;

    /// <summary>Every job start, no-jobs card and account switch adds 1.</summary>
    public int token;

    /// <summary>The job whose customer has come already: starting it again goes straight to the bench.</summary>
    public int introFor = -1;

    readonly UnsavedNote unsaved;
    bool noIntroArg;

    static GameFlow() => App.Stopped += () => Instance = null;

    public GameFlow(BenchGame game)
    {
        (this.game, game.Flow, manual) = (game, this, false);
        Launch = new CardLaunch(this);
        Openings = new Openings(this);
        JobEnd = new JobEnd(this);
        Breaks = new Breaks(this);
        Account = new ServerAccount(this);
        Day = new DayClock(this);
        Keeping = new JobKeeping(this);
        Pieces = new PiecesWait(this);
        unsaved = new UnsavedNote(this);
    }

    public event Action<int>? JobStarted, JobReady;
    public event Action<bool>? CinematicChanged;

    /// <summary>A job's index and one of "card", "bench", "done", "pickup", "bill", "after".</summary>
    public event Action<int, string>? Moment;

    /// <summary>For what is plugged in from outside: before the first screen, after the last one, and after the first job's start.</summary>
    public static event Action<GameFlow>? Starting, ScreensMade, Started;

    public static GameFlow? Instance { get; private set; }

    /// <summary>The flow starts nothing by itself: somebody else boots it and starts its jobs.</summary>
    public bool manual
    {
        get => WhoPlays.Staged;
        set => WhoPlays.Staged = value;
    }

    public CardLaunch Launch { get; }
    public Openings Openings { get; }
    public JobEnd JobEnd { get; }
    public Breaks Breaks { get; }
    public ServerAccount Account { get; }
    public DayClock Day { get; }
    public JobKeeping Keeping { get; }
    public PiecesWait Pieces { get; }

    /// <summary>The story is off: no comic, day card or customer.</summary>
    public bool noIntro
    {
        get => noIntroArg || Save.Data.storyOff;
        set => noIntroArg = value;
    }

    /// <summary>From 0; -1 until the first job.</summary>
    public int JobIndex { get; private set; } = -1;

    /// <summary>A scene owns the screen, and the bench takes no input.</summary>
    public bool Cinematic { get; private set; }

    /// <summary>The counter waits for the player to tap the parcel.</summary>
    public bool BoxWait { get; set; }

    /// <summary>The job is in the player's hands.</summary>
    public bool StepReady { get; set; }

    /// <summary>For probes that play at being put away. Every job start clears it.</summary>
    public bool Paused { get; set; }

    /// <summary>False from the launch until the day card's first frame has been shown.</summary>
    public bool CardOnScreen { get; set; } = true;

    public Level? Level => game.Level;
    public BenchWorld World => game.World;
    public Tweens Tw => game.tw;
    public JobInfo? Job => JobIndex < 0 ? null : JobInfo.At(JobIndex);

    public bool OverlayOpen => Booted && (shop.IsOpen || album.IsOpen || notice.IsOpen || review.IsOpen || newIn.IsOpen || account.IsOpen);
    public bool SheetOpen => Booted && sheet.IsOpen;
    public bool SettingsOpen => Booted && settings.IsOpen;
    public bool BillUp => Booted && bill.Covers;
    public bool DayCardUp => Booted && dayCard.Up;
    public bool PayDue => JobEnd.PayDue;
    public float Hour => Day.dayHour;
    public bool DoneShown => Booted && extras.DoneShown;

    public bool BenchLocked => Booted && (Cinematic || Paused || OverlayOpen);

    // Reading the comic is no time spent on the repair: under it the job gets only the second that a day card gives it to settle.
    // Neither is watching an advert, or having the game put away. A device that was left to the shop is no longer the bench's to turn.
    public bool LevelHeld => Booted
        && (App.Paused || counter.Playing || counter.HasGift || Openings.comingBack || JobEnd.Returning || (comic.Up && Level is { time: > 1 }));

    public bool BenchCovered => OverlayOpen && !Cinematic && !counter.Playing;
    public bool BenchHidden => Booted
        && ((dayCard is { Up: true, For: >= 0 } && !Openings.benchUnderCard) || (comic.Covers && !Launch.Warming));

    public bool ListOpen => OverlayOpen || SheetOpen;
    public bool SceneBusy => Booted && (counter.Playing || Cinematic || dayCard.Up || bill.Up);
    public bool SceneWaits => Booted && counter.Playing && talk.LineOut && !dayCard.Up && !bill.Up;

    public bool NoJobsUp => Booted && noJobs.Up;
    public bool StyleUp => Level is { phase: Phase.Style } && Dock.ui is { StyleStepShown: true };
    public bool Talking => Booted && (counter.Playing || talk.Open);

    /// <summary>A person plays their own job, with its story.</summary>
    public bool PlayerRun => OwnJob && !noIntro && !manual && !WhoPlays.AutoRun && !TestPack.Active;

    /// <summary>Neither an album replay nor a tester's device.</summary>
    internal bool OwnJob => !Replaying && studioWon == null;

    /// <summary>The job that the last "-job" with a whole number names, from 1.</summary>
    public static int? NamedJob =>
        Switches.Each("-job").Select(values => values is [var word, ..] && int.TryParse(word, out int number) ? number : (int?)null)
            .LastOrDefault(number => number != null);

    public static bool LaunchUnderCard => NamedJob == null && !App.Headless;

    public static IEnumerator ShotAt(float sec, string path)
    {
        yield return Wait.RealSeconds(sec);
        if (Display.SaveScreenshot(path))
            Log.Info("[shotat] " + path);
    }

    protected override void OnCreated()
    {
        BootMarks.Mark("until the flow is made");
        Instance = this;
        game.externalStart = true;
        GameLevels.Changed += LevelsChanged;
        FtueLog.Due = () => PlayerRun && JobIndex <= FtueLog.LastJob;
        LookScene.HoldBind = !manual && LaunchUnderCard;
        CardOnScreen = !LookScene.HoldBind;
        GameRequest<bool>.Unregister(LevelLoadedRequest);
        GameRequest<bool>.Register(
            LevelLoadedRequest, () => Alive && StepReady && Level != null && !Cinematic && !Paused && !OverlayOpen && !NoJobsUp, this);
    }

    /// <summary>Reads the command line, boots, and opens the job that "-job" names, else the saved one.</summary>
    public void Start()
    {
        if (manual)
            return;
        BootMarks.Mark("until the flow's Start");
        int named = (NamedJob ?? 0) - 1;
        ReadSwitches();
        int first = named != -1 ? named : Math.Max(0, Save.Data.job);
        DeviceLoader.Prepare(GameLevels.KeyAt(first));
        Starting?.Invoke(this);

        Boot(Screen.Width, Screen.Height);
        Pieces.PreloadPieces(first);
        FtueLog.Step("first_loading_screen");
        BootMarks.Mark("ftue log");

        comeBack = named == -1 && !Switches.Has("-noresume");
        if (LaunchUnderCard)
            StartRoutine(Launch.FirstStart());
        else
            StartNamed(first);

        if (Switches.Value("-shotat", 1) is { } path && Switches.Float("-shotat", float.NaN) is var seconds && !float.IsNaN(seconds))
            StartRoutine(ShotAt(seconds, path));
        Started?.Invoke(this);
    }

    void StartNamed(int job)
    {
        // A device made of pieces takes a while to load, and its bench would stand empty meanwhile.
        if (!App.Headless)
            Launch.PreCard(job);
        Cosmetics.PassOver(job);
        StartLevel(job);
    }

    void ReadSwitches()
    {
        game.forcePc |= Switches.Has("-pc");
        if (Switches.Has("-fresh"))
            Save.Reset();
        if (Switches.Has("-turntaught"))
            Save.SetTip("mendry.turnTaught");
        noIntroArg |= Switches.Has("-nointro");
        if (Switches.Value("-gfx") is { } choice)
            Save.Data.gfx = choice;
    }

    public void SetCinematic(bool on)
    {
        if (Cinematic == on)
            return;
        Cinematic = on;
        extras.Cinematic(on, BoxWait);
        CinematicChanged?.Invoke(on);
    }

    internal void Raise(int index, string moment) => Moment?.Invoke(index, moment);

    /// <summary>For a step that the game can go on without.</summary>
    internal static void Attempt(string what, Action step)
    {
        try
        {
            step();
        }
        catch (Exception fault)
        {
            Log.Error($"[flow] {what} threw: the game goes on", fault);
        }
    }

    protected override void OnPause(bool paused)
    {
        if (!paused)
            return;
        Attempt("remembering the job", () =>
        {
            Level?.Memory.Remember();
            Keeping.Finish();
        });
        Attempt("the save's upload", CloudSave.Flush);
    }

    protected override void OnQuit()
    {
        // Never when the game is only put away: Done still waits then, and would pay again.
        Attempt("a replay's pay", JobEnd.PayReplay);
        Attempt("remembering the job", LeaveLevel);
        Attempt("the save's upload", CloudSave.Flush);
    }

    /// <summary>The job is about to be taken off the bench, and will be asked for again.</summary>
    void LeaveLevel()
    {
        game.LetGoOfFingers();
        // The job then holds a repair whose win still shows.
        Puzzles.Close();
        Level?.Memory.RememberAtLast();
        Keeping.Finish();
    }

    protected override void OnDestroyed()
    {
        Unwire();
        if (Booted)
            counter.DropGift();
        GameLevels.Changed -= LevelsChanged;
        if (Instance == this)
            GameRequest<bool>.Unregister(LevelLoadedRequest);
    }
}
