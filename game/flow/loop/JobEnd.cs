using Puzzles = Velmora.MiniGames.MiniGames;

namespace Velmora.Flow;

/// <summary>
/// How a job ends: the customer collects the device, or takes it back unrepaired; the bill; what the shop has to say; the next day card.
/// Each stage is a routine of its own, so a fault ends only that stage, and the job is paid and left whatever happens.
/// </summary>
public sealed class JobEnd(GameFlow flow)
{
    /// <summary>Until the day card has dropped, and until the cash has counted up, has blinked and was seen: the card covers it.</summary>
    const float CardSeconds = 0.95f, CashCounts = 1.7f;

    /// <summary>The rest of the bill's way out.</summary>
    const float BillLeaves = 0.5f;

    /// <summary>Whether a job may be handed back at all, where the remote values allow it.</summary>
    public bool ReturnItemOn = true;

    /// <summary>The job is paid for, or fined: whoever comes back from a replay goes on with the next.</summary>
    public bool jobWon { get; internal set; }

    int returning = -1, pickedUp = -1;

    public bool Returning => returning == flow.token;

    /// <summary>The job in hand is over. Starting it anew would lose its pay, or take the step to the next job back.</summary>
    public bool Ending => !flow.NoJobsUp && flow.studioWon == null && (Returning || flow.Level is { phase: Phase.Done });

    /// <summary>From the win until the pay, gear and album don't answer.</summary>
    public bool PayDue => Ending && !jobWon;

    bool Stale(int tok) => tok != flow.token;

    public void PickUp(int i, Level? lv)
    {
        if (lv == null || lv != flow.Level)
            return;
        if (flow.studioWon is { } tester)
        {
            tester(lv);
        }
        else if (pickedUp != flow.token)
        {
            pickedUp = flow.token;
            _ = Collect(flow.token, i, lv);
        }
    }

    async TweenTask Collect(int tok, int i, Level lv)
    {
        var (job, again) = (JobInfo.At(i), flow.Replaying);
        bool story = !again && !flow.noIntro && job != null;
        GameFlow.Attempt("the album's photo", () => Photograph(i, lv, job));
        if (again || story || (job != null && !WhoPlays.AutoRun))
            await WaitDone(goesBack: story && lv.parts.Exists(static part => part.style.paintWant || part.style.stickerWant));
        if (story && !Stale(tok))
            await HandBack(tok, i, job!, lv);
        if (Stale(tok))
            return;

        var (lines, total) = Pay(i, lv, again);
        await ShowBill(tok, i, lines, total, returned: false);
        if (Stale(tok))
            return;
        if (again)
        {
            GameFlow.Attempt("the job's last moment", () => flow.Raise(i, "after"));
            await PanelsClosed(tok);
            if (!Stale(tok))
                flow.BackHome();
            return;
        }
        await Afterwards(tok, i);
        if (flow.game.autoNext)
            await MoveOn(tok, i);
    }

    void Photograph(int i, Level lv, JobInfo? job)
    {
        flow.settings.Close();
        FtueLog.Step($"pre_winning_level_{i + 1}");
        flow.album.Snap(lv, i + 1, lv.data.key, job?.device?.en ?? lv.data.key, job?.who is { } who ? flow.NameOf(who) : "");
        flow.Raise(i, "done");
    }

    /// <param name="goesBack">Says so: the card of paints or stickers has just had a Done of its own.</param>
    async TweenTask WaitDone(bool goesBack)
    {
        const float Shown = 12;
        var tapped = flow.extras.WaitDone();
        if (goesBack && !flow.extras.Toasting)
            flow.extras.Toast(Lang.T("Level.Found/Its_Owner_Gets_It_Back", "Its owner gets it back"), Shown);
        await tapped;
        flow.album.FinishFly();
    }

    TweenTask HandBack(int tok, int i, JobInfo job, Level lv) => AtCounter(tok, i, job, async () =>
    {
        GoHome(lv);
        string pose = job.pickup.GetValueOrDefault(GameFlow.JobMood(lv), "happy");
        await flow.counter.HandBack(job, lv.device, pose, null, lv.FoundItems.Keepsakes);
        if (Stale(tok))
            return;
        lv.Finale.Show?.Unwrapped();
        await flow.Tw.Wait(0.8f);
        if (Stale(tok))
            return;
        flow.Raise(i, "pickup");

        if (CustomerLines.Gripes(lv, i + 1, job.annoyed) is [_, ..] gripes)
            await Say(job, gripes, skippable: false, otherwise: "worried");
        if (job.after.Count > 0 && !Stale(tok))
        {
            string key = $"after{i + 1}";
            await Say(job, job.after, Economy.StorySeen(key));
            if (!Stale(tok))
                Economy.MarkStorySeen(key);
        }
    });

    static void GoHome(Level lv)
    {
        lv.Finale.Timeline.EndTuneWaves();
        lv.Script.GoHome();
        lv.Finale.Show?.GoHome();
        lv.Finale.Toy.GoHome();
        lv.View.HideContact();
        // What still floats would shine through the parcel.
        WorldFx.Clear();
    }

    /// <summary>Plays a hand-back, after which the customer goes. Whatever fails in it, the bill follows.</summary>
    async TweenTask AtCounter(int tok, int i, JobInfo job, Func<TweenTask> handBack)
    {
        try
        {
            ToCounter(i, job);
            await handBack();
            if (!Stale(tok))
                await flow.counter.WalkOff(job.gift);
        }
        catch (Exception fault)
        {
            BreakOff(i, fault);
        }
        LeaveCounter(tok);
    }

    void ToCounter(int i, JobInfo job)
    {
        flow.SetCinematic(true);
        flow.counter.SetStreet(DayClock.StreetAtEnd(i, job.rainy));
    }

    TweenTask Say(JobInfo job, List<TalkLine> lines, bool skippable, string? otherwise = null) =>
        flow.talk.Talk(lines, job.who ?? "", flow.NameOf, line => flow.counter.SetPose(line.pose ?? otherwise), skippable);

    void BreakOff(int i, Exception fault)
    {
        Log.Error($"[counter] job {i + 1}: the hand-back threw, the bill follows", fault);
        GameFlow.Attempt("clearing the counter", () =>
        {
            flow.counter.Cancel();
            flow.counter.Leave();
        });
    }

    void LeaveCounter(int tok)
    {
        if (Stale(tok))
            return;
        flow.talk.Drop();
        flow.SetCinematic(false);
    }

    (List<BillLine> lines, int total) Pay(int i, Level lv, bool again)
    {
        var bill = Economy.Invoice(new Economy.Job
        {
            index = i,
            parts = lv.parts.Count,
            mistakes = lv.stats.mistakes,
            seconds = lv.stats.seconds,
            parSeconds = lv.stats.parSeconds,
            repairs = lv.RepairBench.repairTiers,
            paint = lv.Styling.paintAsk,
            sticker = lv.Styling.stickerAsk,
            replay = again,
            restarted = !again && Save.Data.restarted == i,
            bonus = Script20.Bonus(lv.data.AssetKey),
        });
        jobWon = true;
        // The step is only noted here: the pay stores all of it.
        if (!again)
            (Save.Data.restarted, Save.Data.job, Save.Data.newsDue) = (-1, flow.NextJob(i), NewsAfter(i));
        Economy.Pay(lv.data.key, bill.total, again);
        SkipDeposit.Settle();
        if (again)
            return bill;

        JobMemory.Clear();
        GameFlow.Attempt("the job's log", () =>
        {
            if (!WhoPlays.AutoRun)
                LevelLog.Won(lv, bill.total);
            FtueLog.Step($"level_{i + 1}_complete");
        });
        return bill;
    }

    /// <summary>For a game that ends: a replay isn't remembered, so one that is won would be lost with its pay.</summary>
    internal void PayReplay()
    {
        if (flow.Replaying && PayDue)
            Pay(flow.JobIndex, flow.Level!, again: true);
    }

    async TweenTask ShowBill(int tok, int i, List<BillLine> lines, int total, bool returned)
    {
        GameAudio.Play(returned ? "error" : "sparkle");
        var read = flow.bill.Show(lines, total, returned, flow.Day.Day, arrived: () =>
        {
            if (Stale(tok))
                return;
            if (!returned)
                GameAudio.Play("SFX_Cash");
            flow.game.Hud.CountCash(Economy.Cash);
        });
        if (!returned)
            GameFlow.Attempt("the bill's moment", () => flow.Raise(i, "bill"));
        await read;
        if (!Stale(tok))
            await flow.Tw.Wait(MathF.Max(BillLeaves, CashCounts - flow.bill.SincePaid));
    }

    /// <summary>What is new in the shop, the lessons, and at most one kind of break.</summary>
    async TweenTask Afterwards(int tok, int i)
    {
        var openings = Openings();
        await Announce(tok, i, openings, lessonsFollow: true);
        if (!Stale(tok))
            await flow.jobTuts.Run(i);
        if (Stale(tok))
            return;
        flow.Raise(i, "after");

        bool taught = flow.jobTuts.Taught;
        if (!taught && flow.Breaks.ReviewDue(i + 1, busy: openings.Count > 0))
        {
            await flow.Breaks.ReviewBreak();
            return;
        }
        await flow.Breaks.AdNoteBreak();
        if (!taught && !Stale(tok))
            await flow.Breaks.InterstitialBreak();
    }

    /// <summary>Whoever closed the game at an earlier job's bill is told after this one.</summary>
    static int NewsAfter(int i) => Cosmetics.NoteAt(i + 1) ? i + 1 : Save.Data.newsDue;

    static List<Cosmetics.Opening> Openings() => Save.Data.newsDue > 0 ? Cosmetics.NoteItems(Save.Data.newsDue) : [];

    async TweenTask Announce(int tok, int i, List<Cosmetics.Opening> openings, bool lessonsFollow)
    {
        if (WhoPlays.AutoRun || TestPack.Active)
            return;
        if (openings.Count == 0)
        {
            // All of it may have been bought since.
            Save.Data.newsDue = 0;
            return;
        }
        await PanelsClosed(tok);
        if (Stale(tok))
            return;
        Save.Data.newsDue = 0;
        Save.Write();
        // Bought while the note waited.
        openings.RemoveAll(static opening => opening.Owned);
        if (openings.Count > 0)
            await ShowNewIn(tok, i + 1, openings, mayShop: () => !lessonsFollow || !JobTuts.ShopDue(i));
    }

    async TweenTask ShowNewIn(int tok, int jobsDone, List<Cosmetics.Opening> openings, Func<bool> mayShop)
    {
        var (answered, go) = (new Signal(), false);
        flow.newIn.Open(jobsDone, openings, wanted =>
        {
            go = wanted;
            answered.Fire();
        });
        await answered.task;
        if (Stale(tok) || !go || !mayShop())
            return;
        flow.shop.OpenNew(openings.Find(static opening => opening.StillNew).tab ?? openings[0].tab);
        await PanelsClosed(tok);
    }

    async TweenTask PanelsClosed(int tok)
    {
        while ((flow.OverlayOpen || flow.SettingsOpen) && !Stale(tok))
            await flow.FramesDrawn(1);
    }

    async TweenTask MoveOn(int tok, int i)
    {
        // Whoever has gone shopping with the pay isn't called away from there.
        await PanelsClosed(tok);
        if (Stale(tok))
            return;
        int next = flow.NextJob(i);
        GameFlow.Attempt("the account's language", flow.Account.ApplyPendingLang);
        await CardFirst(next);
        if (!Stale(tok))
            flow.StartLevel(next);
    }

    /// <summary>Lets the job's day card drop in before the job is built under it; at once where there is none.</summary>
    public async TweenTask CardFirst(int index)
    {
        int count = GameFlow.JobCount, idx = (index % count + count) % count;
        if (index >= count || flow.noIntro || idx == flow.introFor || flow.replayStart || flow.studioWon != null)
            return;
        if (JobInfo.At(idx) is not { } job)
            return;
        flow.dayCard.Show(job.day, job.rainy, afternoon: idx % 2 == 1, hold: false, forJob: idx);
        await flow.Tw.Wait(CardSeconds);
    }

    /// <summary>None while handing the job back isn't offered; <c>can</c> says whether it may be asked for just now.</summary>
    public (int fine, int cash, bool can)? ReturnInfo()
    {
        if (!ReturnItemOn || !RemoteValues.SkipLevelOn || flow.JobIndex + 1 < RemoteValues.LevelShowSkip)
            return null;
        if (flow.Level is not { } level || !flow.OwnJob)
            return null;
        bool can = !Returning && level.phase == Phase.Work && flow is { StepReady: true, Cinematic: false, Paused: false }
            && !WhoPlays.AutoRun && !Puzzles.IsOpen;
        return (Economy.ReturnPenalty(flow.JobIndex), Economy.Cash, can);
    }

    /// <summary>Hands the device back unrepaired.</summary>
    public void ReturnJob()
    {
        if (ReturnInfo() is (var fine, var cash, can: true) && cash >= fine)
            _ = Return(flow.token, flow.JobIndex, flow.Level!, fine);
    }

    async TweenTask Return(int tok, int i, Level lv, int fine)
    {
        returning = tok;
        flow.Keeping.Disarm();
        flow.StepReady = flow.game.Hud.stepReady = false;
        if (!flow.noIntro && flow.Job is { } job)
            await GiveBack(tok, i, job, lv);
        if (Stale(tok))
            return;

        jobWon = true;
        (Save.Data.job, Save.Data.newsDue) = (flow.NextJob(i), NewsAfter(i));
        Economy.Fine(fine, lv.data.key);
        JobMemory.Clear();
        GameFlow.Attempt("the job's log", () => LevelLog.Left(lv, "return"));
        var line = new BillLine(Lang.T("Flow/Returned_Unrepaired", "Returned unrepaired"), -fine, bad: fine > 0);
        await ShowBill(tok, i, [line], -fine, returned: true);
        if (!Stale(tok))
            await Announce(tok, i, Openings(), lessonsFollow: false);
        await MoveOn(tok, i);
    }

    TweenTask GiveBack(int tok, int i, JobInfo job, Level lv) => AtCounter(tok, i, job, async () =>
    {
        var (device, parts) = lv.PutAway();
        await flow.counter.HandBack(job, device, job.annoyed, parts);
        if (Stale(tok))
            return;
        lv.root.Active = false;
        await flow.Tw.Wait(0.5f);

        string words = Lang.T("Flow/Couldnt_Fix_It_Fine", "Couldn't fix it? Fine, I'll take it back.");
        if (!Stale(tok))
            await Say(job, [new TalkLine { vi = words, en = words, said = words, pose = job.annoyed }], skippable: false);
    });

    /// <summary>For the developers: shows the note of what opens after that many jobs. Answers why not, else none.</summary>
    public string? PreviewNewIn(int mark)
    {
        var openings = Cosmetics.NoteAt(mark) ? Cosmetics.NoteItems(mark) : Cosmetics.OpeningAt(mark);
        if (openings.Count == 0)
            return Lang.T("Flow/Nothing_Opens_After_Level", "Nothing opens after job {[p0]}", mark);
        if (flow.newIn.IsOpen || flow.shop.IsOpen)
            return Lang.T("Flow/Close_The_Shop_First", "Close the shop first");
        _ = PreviewRun(mark, openings);
        return null;
    }

    async TweenTask PreviewRun(int mark, List<Cosmetics.Opening> openings)
    {
        Cosmetics.SetPreview(mark);
        await ShowNewIn(flow.token, mark, openings, mayShop: () => true);
        Cosmetics.SetPreview(0);
    }
}
