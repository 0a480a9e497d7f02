using System.Collections;
using Newtonsoft.Json.Linq;
using Velmora.MiniGames;
using Puzzles = Velmora.MiniGames.MiniGames;

namespace Velmora.Flow;

/// <summary>
/// The plainest road from job to job, without a counter or a customer: it opens the first unfinished job, brings back one that was
/// left in the middle, and lets the bench pay into the player's cash.
/// </summary>
public sealed class JobLoop(BenchGame bench) : Component
{
    /// <summary>The first three jobs are short and full of lessons, so they always start from their beginning.</summary>
    const int FirstRemembered = 3;

    bool mayResume;

    /// <summary>The part whose repair was last skipped for cash.</summary>
    Part? paidFor;

    /// <summary>Boots the bench and opens the job that "-job" names, else the saved one.</summary>
    public void Launch()
    {
        if (Switches.Has("-fresh"))
        {
            Save.Reset();
            Economy.Set(0);
            JobMemory.Clear();
        }
        var named = Switches.Int("-job", 0);
        var first = named != 0 ? named - 1 : Math.Max(0, Save.Data.job);
        DeviceLoader.Prepare(GameLevels.KeyAt(first));

        bench.externalStart = true;
        bench.forcePc |= Switches.Has("-pc");
        (bench.ReadCash, bench.StoreCash) = (() => Economy.Cash, Economy.Set);
        (bench.uiDown, bench.uiUp) = (UiInput.Down, UiInput.Up);
        bench.onWon = Won;
        bench.JobStarted += Begin;
        bench.Boot(Screen.Width, Screen.Height);
        Puzzles.TrySpend = PayForSkip;
        AddScreens();

        mayResume = named == 0 && !Switches.Has("-noresume");
        bench.StartJob(first);
        Routines.Start(WarmPuzzles());
    }

    public SettingsPanel Settings { get; private set; } = null!;
    public JobSheet Sheet { get; private set; } = null!;

    void AddScreens()
    {
        Sheet = new JobSheet(bench) { onRestart = () => bench.StartJob(bench.JobIndex) };
        Settings = new SettingsPanel(bench) { onRestart = () => Sheet.AskRestart(null) };
        bench.JobStarted += Sheet.SetJob;
        bench.Hud.onStepDone = Sheet.Peek;
        Lang.Changed += () => bench.Hud.SetName(JobInfo.At(bench.JobIndex)?.TicketName ?? "");
        bench.onFrame = dt =>
        {
            Sheet.Tick(dt);
            Settings.Tick(dt);
        };
    }

    bool PayForSkip(int price)
    {
        if (!SkipDeposit.Pay(price))
            return false;
        paidFor = bench.Level?.benchPart;
        return true;
    }

    void Keep(Level level, int index, string shape, JObject memory)
    {
        var writes = JobMemory.Writes;
        JobMemory.Write(index, level.data.key, shape, memory);
        if (JobMemory.Writes > writes && paidFor is { broken: false })
            SkipDeposit.Settle();
    }

    void Begin(int index)
    {
        // Whatever is still unsettled was paid for a repair that went with the last run, or with the job before.
        SkipDeposit.PayBack();
        paidFor = null;
        bench.Hud.SetCash(Economy.Cash);

        var level = bench.Level!;
        // Asked now, while every seat and link is as the record has it.
        var shape = level.Memory.Shape;
        var kept = mayResume && level.Memory.Rememberable ? JobMemory.Find(index, level.data.key, shape) : null;
        mayResume = false;
        if (kept == null)
        {
            JobMemory.Clear();
        }
        else if (!Resume(level, kept))
        {
            bench.StartJob(index);
            return;
        }

        Save.Data.job = index;
        Save.Write();
        Quality.NewJob();
        if (index >= FirstRemembered && level.Memory.Rememberable)
            level.Memory.onRemember = memory => Keep(level, index, shape, memory);
        level.Hints.onDriverTip = level.Hints.PointOut;
        level.Memory.GoOn();
        level.EndIfNothingToDo();
    }

    bool Resume(Level level, JObject kept)
    {
        // Steps that were done before don't chime again.
        bench.Hud.stepReady = false;
        level.Cleaning.SkipCleanDirt(kept);
        level.Memory.Recall(kept);
        level.Memory.StepRecall(double.PositiveInfinity);
        bench.Hud.stepReady = true;
        return !level.Memory.RecallFailed;
    }

    void Won(Level level, int index)
    {
        Save.Data.job = index + 1;
        _ = bench.Won(level, index);
        Save.Write();
        SkipDeposit.Settle();
        JobMemory.Clear();
    }

    /// <summary>No day card hides the hitch, so the puzzles are warmed while the player is still looking the first device over.</summary>
    static IEnumerator WarmPuzzles()
    {
        do
            yield return null;
        while (!MiniGameView.Prewarm());
    }

    protected override void OnPause(bool paused)
    {
        if (paused)
            bench.Level?.Memory.Remember();
    }

    protected override void OnQuit() => bench.Level?.Memory.Remember();
}
