using Puzzles = Velmora.MiniGames.MiniGames;

namespace Velmora.Flow;

/// <summary>What becomes of the job in hand when the server's copy of the save takes the place of this one.</summary>
public sealed class ServerAccount(GameFlow flow)
{
    /// <summary>The account's job, while that is ahead of the one being played; else -1.</summary>
    public int aheadJob { get; private set; } = -1;

    /// <summary>The job to switch to when the comic ends.</summary>
    int afterComic = -1;

    /// <summary>The account's language, and the job for which the old one is still shown.</summary>
    string? pendingLang;
    int pendingLangJob = -1;

    static int SavedJob => Math.Max(0, Save.Data.job);

    /// <summary>Never under a puzzle, whose cash and result would be overwritten.</summary>
    internal void Tick()
    {
        if (!CloudSave.Due)
            CloudSave.Tick();
        else if (!Puzzles.IsOpen)
            Restored(CloudSave.Take());
    }

    /// <param name="was">This save's job and language before the server's replaced it; none when that brought nothing new.</param>
    public void Restored((int job, bool vi)? was)
    {
        bool switching = PlayerLogin.Switching;
        PlayerLogin.AccountCame();
        Adopt(was != null);
        if (was == null)
            return;
        // Going home from a replay starts the job that was left, which must not take the save back there.
        if (flow.Replaying)
            aheadJob = Save.Data.job;
        if (!flow.OwnJob || TestPack.Active || flow.manual || was == (Save.Data.job, Lang.Vi))
        {
            LevelLog.Resync();
        }
        else if (flow.Level == null || flow.JobIndex < 0 || switching)
        {
            flow.LetGoOfJob();
            flow.comic.Drop();
            flow.StartLevel(SavedJob);
        }
        else if (flow.StepReady || flow.JobEnd.Ending || flow.bill.Up || Save.Data.job == flow.JobIndex)
        {
            GoOnWithJob();
        }
        else if (flow.comic.Up)
        {
            afterComic = SavedJob;
            flow.Keeping.Disarm();
            JobMemory.Clear();
            Log.Info($"[save] the server's account is at job {afterComic + 1}: after the comic");
        }
        else
        {
            _ = SwitchToAccount(SavedJob);
        }
    }

    /// <summary>Shows what the save now holds.</summary>
    internal void Adopt(bool replaced)
    {
        flow.game.Hud.SetCash(Economy.Cash);
        if (!replaced)
        {
            LevelLog.Resync();
            return;
        }
        MediaSettings.PublishAll();
        Cosmetics.Reload();
        flow.Breaks.FitBanner();
    }

    void GoOnWithJob()
    {
        int job = flow.JobIndex;
        Save.Data.job = aheadJob = Math.Max(Save.Data.job, flow.JobEnd.jobWon ? job + 1 : job);
        string? old = CloudSave.LangBefore;
        Lang.Forget();
        if (!string.IsNullOrEmpty(old) && old != Lang.Id)
        {
            (pendingLang, pendingLangJob) = (Lang.Id, job);
            Lang.ShowFor(old);
        }
        Save.Write();
        flow.Keeping.Disarm();
        JobMemory.Clear();
        LevelLog.Resync();
        string language = pendingLang != null ? $"; its language ({pendingLang}) after it" : "";
        Log.Info($"[save] the server's account is at job {aheadJob + 1}: job {job + 1} goes on, its end goes on to job {aheadJob + 1}"
            + language);
    }

    /// <summary>True when an account that came during the comic is at another job, to which the flow now goes.</summary>
    internal bool SwitchAfterComic(int index)
    {
        int job = afterComic;
        afterComic = -1;
        if (job < 0 || job == index)
            return false;
        _ = SwitchToAccount(job);
        return true;
    }

    public async TweenTask SwitchToAccount(int index)
    {
        afterComic = -1;
        int tok = ++flow.token;
        try
        {
            Log.Info($"[save] the server's account is at job {index + 1}: job {flow.JobIndex + 1}'s opening stops, "
                + $"job {index + 1} under its card");
            flow.LetGoOfJob();
            flow.counter.Cancel();
            flow.talk.Drop();
            JobMemory.Clear();
            // Should no card of the account's job follow, the stopped opening's would stand for ever.
            flow.dayCard.Drop();
            var card = flow.JobEnd.CardFirst(index);
            await flow.comic.Lift();
            flow.comic.Drop();
            await card;
        }
        catch (Exception fault)
        {
            Log.Error("[save] the switch to the account's job threw", fault);
        }
        if (tok == flow.token)
            flow.StartLevel(index);
    }

    internal void JobStarts(int index)
    {
        if (index != pendingLangJob)
            ApplyPendingLang();
        if (index >= aheadJob)
            aheadJob = -1;
    }

    /// <summary>The progress that was ahead has been wiped.</summary>
    internal void Forget() => aheadJob = -1;

    public void ApplyPendingLang()
    {
        if (pendingLang == null)
            return;
        (pendingLang, pendingLangJob) = (null, -1);
        Lang.ShowFor(null);
        TextKit.Refresh();
        Log.Info("[save] the server's account's language now: " + Lang.Id);
    }
}
