/*
 * Carries a job forward without the player. CheatWin sets every part straight to its finished
 * state and starts the finale in the same call, whereas the step shortcuts pick one routine by the
 * current step and play the bench's ordinary moves at raised speed. Those run through Hurry, which
 * drops any hold and hints, raises the shared Speed.K and puts it back when the routine ends.
 * Their loops test alive again on each pass, because the job can end during a wait.
 */
namespace Velmora.Bench;

using Velmora.MiniGames;

// The developers' ways to finish a step or the whole job.
public sealed partial class Level
{
    /// <summary>Bench steps a frame while a shortcut plays.</summary>
    const int ShortcutSpeed = 12;
    /// <summary>
    /// Bounds the loops that take out and fit back: a pass is one move or one wait, so a bench that
    /// stays busy is given up after 600 waits of 0.05, or 30 in all.
    /// </summary>
    const int ShortcutPasses = 600;

    public bool SkippingTear { get; private set; }
    public bool SkippingStep { get; private set; }

    /// <summary>The speed to go back to, while a shortcut runs.</summary>
    int? speedBeforeShortcut;

    public bool CanSkipTear => alive && phase == Phase.Work && !tearDone && !lost && tearSet != null && !SkippingTear;

    public void CheatWin()
    {
        if (phase == Phase.Done || !alive)
            return;
        lost = false;
        CancelHold();
        CloseRepair();
        foreach (var part in parts)
        {
            WaiveIssues(part);
            part.busy = false;
            part.painted = part.stuck = true;
            if (matHidden.Remove(part))
                part.obj.Active = true;
            // A part marked as in the device but hanging under another node, as in mid-move, still
            // gets seated.
            if (part.inDevice && part.obj.Parent == inner)
                continue;
            part.spot = null;
            part.inDevice = true;
            Seat(part);
        }

        Mat.Clear();
        benchPart = benchReturning = null;
        benchBusy = false;
        device.Active = true;
        ResetZoom();
        HideDock();
        tearDone = true;
        RefreshGhosts();
        UpdateProgress();
        _ = Finish();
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
        if (!alive || SkippingTear || SkippingStep || lost || phase == Phase.Done)
            return;
        if (StepNow == "tear")
        {
            await CheatSkipTear();
            return;
        }
        SkippingStep = true;
        await Hurry(StepNow switch { "work" => SkipBenchWork, "build" => FitAllBack, _ => SkipStyle });
        SkippingStep = false;
    }

    async TweenTask Hurry(Func<TweenTask> shortcut)
    {
        CancelHold();
        Hints.StopIdleHint();
        Hints.StopButtonHint();
        speedBeforeShortcut = Speed.K;
        // A speed already above the shortcut's is kept: 1 becomes 12, 20 stays 20.
        Speed.K = Math.Max(Speed.K, ShortcutSpeed);
        await shortcut();
        EndHurry();
    }

    /// <summary>Also called on release: a shortcut whose job is gone never wakes again.</summary>
    void EndHurry()
    {
        // With no shortcut running the saved speed is null and Speed.K stays as it is, so a call
        // on release does no harm.
        Speed.K = speedBeforeShortcut ?? Speed.K;
        speedBeforeShortcut = null;
    }

    async TweenTask TakeAllOut()
    {
        for (int pass = 0; pass < ShortcutPasses && alive && phase == Phase.Work && !tearDone; pass++)
        {
            if (taskOpen || AnyBusy)
                await tw.Wait(0.05f);
            else if (parts.Where(TearSet.Contains).Where(CanRemove).MinBy(part => !part.screw) is { } next)
                await Remove(next);
            else if (TornAll)
                await tw.Wait(0.1f);
            else
                return;
        }
    }

    async TweenTask SkipBenchWork()
    {
        CloseRepair();
        foreach (var part in parts.FindAll(HasIssue))
            WaiveIssues(part);
        ui?.HideAll();

        for (int pass = 0; pass < 200 && alive && benchBusy; pass++)
            await tw.Wait(0.05f);
        if (alive && benchPart != null)
        {
            benchBusy = true;
            await FromBench();
            benchBusy = false;
        }
        AfterChange();
    }

    async TweenTask FitAllBack()
    {
        for (int pass = 0; pass < ShortcutPasses && alive && phase == Phase.Work; pass++)
        {
            if (taskOpen || AnyBusy)
                await tw.Wait(0.05f);
            else if (parts.FindLast(CanInstall) is { } next)
                await Install(next);
            else
                return;
        }
    }

    TweenTask SkipStyle()
    {
        Styling.GrantStyleWishes();
        ui?.HideAll();
        _ = Finish();
        // The task is already done, so Hurry restores the speed while Finish may still be running.
        return TweenTask.Done();
    }

    void CloseRepair()
    {
        if (MiniGames.IsOpen)
            MiniGames.Close();
        taskOpen = false;
    }

    void WaiveIssues(Part part)
    {
        // Must be tested before dirtClean is set below, or the layer would never be wiped.
        if (!part.dirtClean)
            Cleaning.WipeLayer(part);
        Cleaning.DirtOf(part)?.DropHaze();
        if (part.broken)
            Damage.Remove(part.obj);
        part.dirtClean = true;
        part.refinished |= part.refinish;
        part.broken = part.kept = false;
    }
}
