/*
 * Plays or skips the steps of a job on the developer's behalf. CheatWin puts the parts back at
 * once and starts the finish, while CheatSkipStep looks at the current step and runs the matching
 * shortcut through Hurry, which raises the global speed and restores it afterwards. Taking apart
 * and rebuilding go through the ordinary moves, one part at a time; bench work and styling are
 * waived instead. The two Skipping flags keep a second step shortcut from starting while one runs.
 */
namespace Velmora.Bench;

using Velmora.MiniGames;

/// <summary>The developers' ways to finish a step or the whole job.</summary>
public sealed class Shortcuts(Level level) : Topic(level)
{
    /// <summary>Bench steps a frame while a shortcut plays.</summary>
    const int ShortcutSpeed = 12;
    /// <summary>
    /// A bound on the loops, so that a job that can't get on doesn't hold a shortcut forever. Each
    /// pass either waits or makes a move: 600 waits of 0.05 s give up after about 30 s.
    /// </summary>
    const int ShortcutPasses = 600;

    public bool SkippingTear { get; private set; }
    public bool SkippingStep { get; private set; }

    /// <summary>The speed to go back to, while a shortcut runs.</summary>
    int? speedBeforeShortcut;

    public bool CanSkipTear =>
        level.alive && level.phase == Phase.Work && !level.Order.tearDone && !level.lost && level.Order.tearSet != null && !SkippingTear;

    public void CheatWin()
    {
        if (level.phase == Phase.Done || !level.alive)
            return;
        level.lost = false;
        level.Unscrewing.CancelHold();
        CloseRepair();
        // Waiving comes before seating, and Free drops any lease, so a motion that still held the
        // part no longer owns it.
        foreach (var part in level.parts)
        {
            WaiveIssues(part);
            part.Free();
            part.style.painted = part.style.stuck = true;
            // Both tests are needed: a part may still count as in the device while its node hangs
            // under another parent, and then it has to be seated again.
            if (part.inDevice && part.obj.Parent == level.inner)
                continue;
            level.Mat.Remove(part);
            part.inDevice = true;
            level.Seat(part);
        }

        level.RepairBench.Abandon();
        Dock.HideDock();
        // Set by hand, since no part was taken out by a move that could have completed the step.
        level.Order.tearDone = true;
        level.Marks.Ghosts.RefreshGhosts();
        level.UpdateProgress();
        _ = level.Finish();
    }

    public async TweenTask CheatSkipTear()
    {
        if (!CanSkipTear)
            return;
        SkippingTear = true;
        await Hurry(TakeAllOut);
        SkippingTear = false;
    }

    public async TweenTask CheatSkipStep()
    {
        if (!level.alive || SkippingTear || SkippingStep || level.lost || level.phase == Phase.Done)
            return;
        if (level.StepNow == "tear")
        {
            await CheatSkipTear();
            return;
        }
        SkippingStep = true;
        // Any step other than "tear", "work" and "build" is treated as styling.
        await Hurry(level.StepNow switch { "work" => SkipBenchWork, "build" => FitAllBack, _ => SkipStyle });
        SkippingStep = false;
    }

    async TweenTask Hurry(Func<TweenTask> shortcut)
    {
        level.Unscrewing.CancelHold();
        level.Hints.StopIdleHint();
        level.Hints.StopButtonHint();
        speedBeforeShortcut = Speed.K;
        // Never slows the game down: a speed of 1 becomes 12, but 20 stays 20.
        Speed.K = Math.Max(Speed.K, ShortcutSpeed);
        await shortcut();
        EndHurry();
    }

    /// <summary>Also called on release: a shortcut whose job is gone never wakes again.</summary>
    public void EndHurry()
    {
        // With nothing saved the speed stays as it is, so a second call does no harm.
        Speed.K = speedBeforeShortcut ?? Speed.K;
        speedBeforeShortcut = null;
    }

    async TweenTask TakeAllOut()
    {
        for (int pass = 0; pass < ShortcutPasses && level.alive && level.phase == Phase.Work && !level.Order.tearDone; pass++)
        {
            // A repair task or a moving part must end first; the pass is spent on a short wait.
            if (level.RepairBench.taskOpen || level.AnyBusy)
                await tw.Wait(0.05f);
            else if (level.parts.Where(level.Order.TearSet.Contains).Where(level.Order.CanRemove).MinBy(part => !part.screw) is { } next)
                await level.Moves.Remove(next);
            else if (level.Order.TornAll)
                await tw.Wait(0.1f);
            else
                return;
        }
    }

    async TweenTask SkipBenchWork()
    {
        CloseRepair();
        // FindAll makes its own list first, so waiving can't disturb the walk over the parts.
        foreach (var part in level.parts.FindAll(Level.HasIssue))
            WaiveIssues(part);
        Dock.ui?.HideAll();

        // Waits at most 200 times 0.05 s, about 10 s, for the bench to come to rest before the
        // part is put back.
        for (int pass = 0; pass < 200 && level.alive && level.RepairBench.benchBusy; pass++)
            await tw.Wait(0.05f);
        if (level.alive)
            await level.RepairBench.PutBack();
        level.AfterChange();
    }

    async TweenTask FitAllBack()
    {
        for (int pass = 0; pass < ShortcutPasses && level.alive && level.phase == Phase.Work; pass++)
        {
            if (level.RepairBench.taskOpen || level.AnyBusy)
                await tw.Wait(0.05f);
            else if (level.parts.FindLast(level.Order.CanInstall) is { } next)
                await level.Moves.Install(next);
            else
                return;
        }
    }

    TweenTask SkipStyle()
    {
        level.Styling.GrantStyleWishes();
        Dock.ui?.HideAll();
        // The finish is not awaited, so Hurry can restore the speed without waiting for it to end.
        _ = level.Finish();
        return TweenTask.Done();
    }

    void CloseRepair()
    {
        if (MiniGames.IsOpen)
            MiniGames.Close();
        level.RepairBench.CloseTask();
    }

    void WaiveIssues(Part part)
    {
        if (!part.dirtClean)
            level.Cleaning.WipeLayer(part);
        level.Cleaning.DirtOf(part)?.DropHaze();
        // The damage must go while the broken flag still tells of it; CountAsDone below hands the
        // part to RepairBench, which owns that flag.
        if (part.broken)
            Damage.Remove(part.obj);
        CountAsDone(part);
        part.kept = false;
    }

    /// <summary>The part counts as clean and whole, however it looks.</summary>
    public void CountAsDone(Part part)
    {
        level.Cleaning.CountAsClean(part);
        level.Refinishing.CountAsDone(part);
        level.RepairBench.CountAsWhole(part);
    }
}
