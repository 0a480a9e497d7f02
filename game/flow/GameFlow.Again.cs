namespace Velmora.Flow;

// Playing something again: an old job from the album, the saved job, the whole game.
public sealed partial class GameFlow
{
    /// <summary>The lessons' and puzzles' own notes of what the player has learnt.</summary>
    public static readonly IReadOnlyList<string> PlayerKeys =
    [
        "mendry.minigames.used", "mendry.solder.taught", "mendry.turnTaught", "mendry.colourTaught", "mendry.stickerTaught",
        "mendry.paintTaught", "mendry.sheetTaught", "velmora.lampKnown",
    ];

    /// <summary>While an album replay runs: the player's own job, and whether that was won already.</summary>
    (int index, bool won)? replay;

    /// <summary>The next start is that of a replay, so it keeps <see cref="replay"/>.</summary>
    internal bool replayStart;

    public static string FreshStartRefused => Lang.T("Flow/In_An_Album_Replay_Go", "In an album replay: go back to your own job first");

    public bool Replaying => replay != null;

    /// <summary>Somebody would be sorry to start it over.</summary>
    bool JobBegun => Level is { phase: Phase.Work or Phase.Style } lv && (lv.Order.tearDone || lv.parts.Exists(static part => !part.inDevice));

    static int ReplayHome((int index, bool won) home) => home.won ? home.index + 1 : home.index;

    public void ReplayJob(int i)
    {
        if (i < 0 || JobEnd.PayDue)
            return;
        LeaveLevel();
        LevelLog.Pause();
        replay ??= NoJobsUp ? (Save.Data.job - 1, true) : (JobIndex, JobEnd.jobWon);
        replayStart = true;
        StartLevel(i);
    }

    /// <summary>From a replay that is finished, the way back leads over its bill.</summary>
    void AskBackHome()
    {
        if (extras.DoneShown)
            extras.DoneTapped();
        else
            AskToLeaveReplay(BackHome);
    }

    /// <summary>A replay isn't remembered, so nobody should lose one to a curious click.</summary>
    void AskToLeaveReplay(Action leave)
    {
        if (Replaying && JobBegun)
            sheet.Ask(Lang.T("AccountPanel/Title_Sure", "Are you sure?"),
                Lang.T("Flow/A_Replay_Isn_T_Kept", "This replay won't be kept. The album lets you start it again."),
                null, null, Lang.T("AccountPanel/Yes", "Yes"), leave);
        else
            leave();
    }

    /// <summary>In a new language the job is built anew, and a replay isn't remembered.</summary>
    void ChooseLanguage(string code)
    {
        if (Replaying && JobBegun && code != Lang.Id)
            sheet.AskRestart(null, () => Lang.Set(code));
        else
            Lang.Set(code);
    }

    public void BackHome()
    {
        if (replay is not { } home || JobEnd.PayDue)
            return;
        int index = ReplayHome(home);
        comeBack = true;
        StartLevel(index);
        if (index < JobCount)
            extras.Toast(Lang.T("Flow/Back_To_Job", "Back to job {[p0]}", index + 1), 1.8f);
    }

    /// <summary>Starts the saved job as a launch would.</summary>
    public void Reopen()
    {
        (introFor, comeBack) = (-1, true);
        StartLevel(Math.Max(0, Save.Data.job));
    }

    /// <summary>Wipes the save, choices and all.</summary>
    public void StartOver()
    {
        LetGoOfJob();
        PackPlay.Stop(this);
        Save.Reset();
        SettingsPanel.ApplyGraphics();
        SettingsPanel.ApplyFps();
        Cosmetics.ResetShop();
        StartLevel(0);
    }

    /// <summary>Wipes the player's progress but not their choices. False when it is refused.</summary>
    public bool FreshStart()
    {
        if (Replaying)
        {
            extras.Toast(FreshStartRefused, 2.2f);
            return false;
        }
        PackPlay.Stop(this);
        var old = Save.Data;
        Save.Reset();
        SaveMarks.Copy(By.FreshStart, old, Save.Data);
        Save.Write();
        Lang.Forget();
        MediaSettings.PublishAll();

        foreach (string key in PlayerKeys)
            Preferences.Delete(key);
        Preferences.Flush();
        AlbumStore.Clear();
        Cosmetics.ResetShop();
        LetGoOfJob();
        StartLevel(0);
        return true;
    }

    /// <summary>The job in hand belongs to a save that is gone: nothing more of it is kept or taught.</summary>
    internal void LetGoOfJob()
    {
        Keeping.Disarm();
        jobTuts.Stop();
        settings.Close();
        Account.Forget();
        introFor = -1;
    }
}
