using System.Collections;
using Newtonsoft.Json.Linq;

namespace Velmora.Flow;

// Starting a job and handing it to the player.
public sealed partial class GameFlow
{
    /// <summary>The next start may resume the job from its memory.</summary>
    bool comeBack;

    bool jobStarted, rehearsed;

    /// <summary>The job that was last asked for is there, whether or not it can be loaded.</summary>
    bool jobThere;

    public static int JobCount => GameLevels.JobCount;

    /// <summary>"rough", "great" or "fine": it chooses the customer's face at the pick-up.</summary>
    public static string JobMood(Level lv) => lv.stats switch
    {
        { mistakes: > 4 } => "rough",
        { mistakes: < 3 } stats when stats.parSeconds >= stats.seconds => "great",
        _ => "fine",
    };

    public int NextJob(int i) => OwnJob ? Math.Max(i + 1, Account.aheadJob) : i + 1;

    /// <summary>The player is seen nowhere but in pictures of the street, so the name alone would tell nobody who speaks.</summary>
    public string NameOf(string who) => who == TalkBox.Player ? Lang.T("Talk/You", "Vevo (you)") : Job?.name?.Text ?? who;

    /// <summary>Starts the job with this index, from 0. Past the last job it shows the card that says so.</summary>
    public void StartLevel(int index)
    {
        (Openings.benchUnderCard, jobStarted) = (false, true);
        LookScene.ReleaseBind();
        if (GameLevels.TakeNew())
            game.RefreshOrder();
        if (Pieces.WaitPieces(index))
            return;

        bool mayResume = comeBack;
        comeBack = Openings.comingBack = false;
        jobThere = index < JobCount;
        if (!jobThere)
        {
            LevelPacks.Reach(index + 1);
            ShowNoJobs();
            return;
        }

        HideNoJobs();
        int idx = FirstPlayable(index);
        if (!replayStart)
            replay = null;
        replayStart = false;
        token++;
        ClearTheShop(idx);
        (BoxWait, Paused, JobEnd.jobWon, JobIndex) = (false, false, false, idx);
        Day.StartShift();
        Music.SetRain(Job?.rainy == true);
        if (OwnJob)
            NoteProgress(idx);
        album.Replaying(replay is { } home ? Math.Min(ReplayHome(home) + 1, JobCount) : null, AskBackHome);

        bool intro = !noIntro && Job != null && idx != introFor && OwnJob;
        var lv = Build(idx, dirtLater: intro);
        if (lv == null && studioWon == null)
        {
            Log.Error($"[levels] level {idx + 1} could not be built");
            if (Replaying)
                BackHome();
            else
                ShowNoJobs();
            return;
        }
        Wire(lv);
        sheet.SetJob(idx);
        JobStarted?.Invoke(idx);
        Open(lv, Keeping.Find(lv, mayResume), intro);
    }

    static int FirstPlayable(int index)
    {
        int count = JobCount, first = (index % count + count) % count;
        return Enumerable.Range(first, count).Select(job => job % count).FirstOrDefault(GameLevels.Playable, first);
    }

    /// <summary>Only a day card that was put up for this very job stays.</summary>
    void ClearTheShop(int idx)
    {
        shop.Close();
        notice.Close();
        album.Close();
        newIn.Close();
        Cosmetics.SetPreview(0);
        counter.Cancel();
        KeepGift();
        counter.Leave();
        if (!Replaying)
            counter.DropGift();
        // The next job's mat goes by where they stand.
        Counter.PlaceRoomProps(deskLamp, penMug, on: false);
        if (dayCard.For != idx)
            dayCard.Drop();
        talk.Drop();
        bill.Hide();
        extras.ShowNext(false);
        extras.HideDone();
        extras.ShowRetry(false);
        extras.HideToast();
        Pointer.Hide();
    }

    void NoteProgress(int idx)
    {
        Account.JobStarts(idx);
        Save.Data.job = Math.Max(idx, Account.aheadJob);
        Save.Write();
        LevelLog.Follow(idx + 1);
        LevelPacks.Reach(idx + 1);
    }

    Level? Build(int idx, bool dirtLater)
    {
        StepReady = false;
        DirtPreparation.DirtLater = dirtLater;
        Attempt($"building job {idx + 1}", () => game.StartJob(idx));
        DirtPreparation.DirtLater = false;
        Pieces.PreloadPieces(idx + 1);
        Quality.NewJob();
        Breaks.FitBanner();
        Level?.replay = Replaying;
        return Level;
    }

    void Wire(Level? lv)
    {
        lessons.Prepare(lv);
        game.Hud.stepReady = false;
        if ((PackPlay.TicketName(game.Hud) ?? Job?.TicketName) is { } name)
            game.Hud.SetName(name);
        Keeping.NewJob();
        game.Hud.SetCash(Economy.Cash);
        if (lv == null)
            return;

        lv.Refusals.onMove = wrong =>
            sheet.Misstep(wrong, lv == Level && StepReady && lv.phase == Phase.Work && !WhoPlays.AutoRun && !Cinematic && !Paused);
        lv.Refusals.sheetNudging = () => sheet.Nudging;
        lv.Cleaning.onPartCleaned = _ => Breaks.PartCleanedAd(lv);
    }

    /// <summary>Chooses the opening: back to where the job was left, the customer's visit, or none.</summary>
    void Open(Level? lv, JObject? kept, bool intro)
    {
        if (!Replaying)
            introFor = JobIndex;
        if (lv != null && Job is { } job && (kept != null || intro))
        {
            Openings.Open(job, lv, kept);
            return;
        }
        if (!App.Headless)
            WarmUp();
        dayCard.Drop();
        // A comic that was begun for a job which then starts without its story would never be lifted.
        comic.Drop();
        Begin(token);
    }

    /// <summary>Makes what would stutter when it first shows. Mostly the day card hides this.</summary>
    public void WarmUp()
    {
        Pointer.Warm();
        extras.Warm();
        if (rehearsed || Level is not { } level)
            return;
        rehearsed = true;
        PaintCoat.Rehearse();
        level.Mat.RehearseSearch();
        level.Finale.Exploded.Rehearse();
    }

    /// <summary>Hands the job to the player.</summary>
    public void Begin(int tok)
    {
        if (tok != token)
            return;
        Openings.EndWatch();
        SetCinematic(false);
        StepReady = game.Hud.stepReady = true;
        if (!App.Headless)
            bill.Preload();
        StartRoutine(GiveBackMemory(token));
        Keeping.Arm();
        if (!game.Driver.Shown)
            ShowDriver();

        LevelLog.Start(Level);
        FtueLog.Step($"start_level_{JobIndex + 1}");
        JobReady?.Invoke(JobIndex);
        Raise(JobIndex, "bench");
        if (tok == token)
            Level?.EndIfNothingToDo();
    }

    /// <summary>
    /// What building the job left behind goes as soon as a frame has ended, which still held the last job's nodes; what the makers of
    /// sounds leave, who go on for a while, is tidied up when the player first pauses, without holding up a frame.
    /// </summary>
    IEnumerator GiveBackMemory(int tok)
    {
        yield return null;
        yield return null;
        Heap.GiveBack();
        yield return Wait.Until(() => tok != token || (Level is { time: > 5, idle: > 2, Hands.Touching: false } && !Baking.Busy));
        if (tok == token)
            Heap.Tidy();
    }

    internal void ShowDriver()
    {
        game.Driver.Shown = true;
        game.Driver.Dock();
    }

    /// <summary>Nobody comes: the card says why, and behind it is the shop.</summary>
    public void ShowNoJobs()
    {
        token++;
        (replay, replayStart) = (null, false);
        album.Replaying(null, null);
        StepReady = game.Hud.stepReady = false;
        if (dayCard.For >= 0)
            dayCard.Drop();
        extras.ShowNext(false);
        extras.ShowRetry(false);
        extras.HideDone();
        bill.Hide();
        SetCinematic(false);
        counter.Cancel();
        KeepGift();
        game.ReleaseJob();
        // A hint may have taken it to a screw, where it would hang in the air.
        game.Driver.Dock();
        game.Hud.ticket.GoBlank();
        Day.EndShift();
        counter.ShowShop();
        var why = jobThere ? NoJobs.WontOpen : GameLevels.MayGrow ? NoJobs.MoreWillCome : NoJobs.AllDone;
        noJobs.Show(why, album.Open);
        if (why != NoJobs.WontOpen && !counter.HasGift)
            _ = FetchGift(token);
    }

    /// <summary>
    /// What the last job's owner has left to the shop is still there when the game is opened again. It takes a moment, so the shop and the
    /// card have come first.
    /// </summary>
    async TweenTask FetchGift(int tok)
    {
        int last = JobCount - 1;
        if (JobInfo.At(last) is not { gift: true, key: { } key } || Economy.TimesRepaired(key) == 0)
            return;
        await FramesDrawn(20);
        if (tok != token)
            return;
        Dissolve.Begin();
        Attempt("fetching what was left to the shop", () => counter.FetchGift(last));
        StartRoutine(GiveBackMemory(tok));
    }

    /// <summary>What its owner has left to the shop stays when its job goes.</summary>
    void KeepGift()
    {
        if (!counter.HasGift || Level is not { } level)
            return;
        // Half of what a job holds are its layers of dirt.
        level.Cleaning.DisposeTools();
        counter.KeepGift(game.TakeJobOff());
    }

    public void HideNoJobs() => noJobs.Hide();

    /// <summary>New levels have arrived.</summary>
    public void LevelsChanged()
    {
        if (!NoJobsUp)
            return;
        GameLevels.TakeNew();
        game.RefreshOrder();
        if (Save.Data.job < JobCount)
            StartLevel(Math.Max(0, Save.Data.job));
    }

    /// <summary>One tap for an automatic player, on what waits for one: comic, talk, parcel, Done, the bill or the shop's news.</summary>
    public void AutoAdvance()
    {
        if (comic.Up)
            comic.Skip();
        else if (talk.Open)
            talk.AutoTap();
        else if (counter.ParcelStage is { } parcel)
            counter.Tap(parcel);
        else if (extras.DoneShown)
            UiInput.Tap(extras.DoneCentre);
        else if (bill.Waits)
            bill.Finish();
        else if (newIn.CloseCentre is { } close)
            UiInput.Tap(close);
    }
}
