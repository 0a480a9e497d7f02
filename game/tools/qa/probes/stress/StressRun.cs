/*
 * Drives one level frame by frame until its time is over, it is done, it has been replaced or it
 * is given up as locked. In each frame Play first lets the watchers look at panels, standstill and
 * reach, then Act steps one of two enumerators: the automatic player's or the mess's. While a mess
 * exists, the player's enumerator rests where it is and goes on afterwards. Times are unscaled
 * seconds, and the draws come from the probe's generator.
 */
using System.Collections;

namespace Velmora.Tools;

using Velmora.MiniGames;

/// <summary>One job under stress: the player and the mess take turns, and the bench is watched for standing still.</summary>
sealed class StressRun(StressProbe probe, Level lv, int job)
{
    const float StallSeconds = 10, LockSeconds = 60, ReachEvery = 0.5f, CoveredSeconds = 3;

    readonly GameFlow flow = probe.flow;
    readonly Autoplay bot = Autoplay.At(probe.flow.game);
    readonly BenchPulse pulse = new(lv);
    /// <summary>
    /// Stepped by hand in Act; a null mess means that it is the player's turn.
    /// </summary>
    IEnumerator? play, mess;
    bool stallTold;
    /// <summary>
    /// In the two Since fields -1 means that nothing is being timed.
    /// </summary>
    double nextReach, coveredSince = -1, panelSince = -1, nextMess;
    float panelSeconds;

    /// <summary>Nothing moved for a minute, so it was given up.</summary>
    public bool Locked { get; private set; }

    public int Misses => bot.misses;

    static double Now => Clock.UnscaledTime;

    bool PanelUp => flow.OverlayOpen || flow.settings.IsOpen || flow.sheet.IsOpen || flow.sheet.Asking;

    public IEnumerator Play(double until)
    {
        bot.BeginLive();
        flow.game.ignoreInput = false;
        play = Autoplay.Flatten(bot.PlayBench(lv, job));
        nextMess = Now + probe.Rng(0.3f, 2);
        // The clean-up below also runs when this enumerator is disposed half way or a step throws.
        try
        {
            while (Now < until && flow.Level == lv && lv.phase != Phase.Done && !Locked)
            {
                // Renewed in each frame, except while a finger is jammed, as this would undo the
                // jam.
                if (!probe.hand.FingerJammed)
                    BenchGame.ProbeTouch = true;
                LeavePanels();
                WatchForStanding();
                WatchReach();
                // WatchForStanding may have set Locked in this very frame; then nothing more is
                // played.
                if (!Locked)
                    Act();
                yield return null;
            }
        }
        finally
        {
            // A mess that is cut off closes what it has opened.
            (mess as IDisposable)?.Dispose();
            (play as IDisposable)?.Dispose();
            // Comes after the mess was disposed, so it lifts what the mess's own clean-up has left
            // down.
            probe.hand.ReleaseTouches();
            bot.live = false;
        }
    }

    void Act()
    {
        // A mess waits until no finger is on the bench and no repair game is open, so it does not
        // cut into a drag of the player.
        if (mess == null && Now >= nextMess && lv.Hands.Fingers == 0 && !MiniGames.IsOpen)
        {
            mess = Autoplay.Flatten(probe.hand.Chaos(lv));
            probe.Messes++;
        }
        // A mess made just above takes its first step in this same frame.
        if (mess == null)
        {
            Work();
        }
        else if (!mess.MoveNext())
        {
            (mess, probe.hand.doing) = (null, "");
            // The pause of 0.2 to 3.5 s counts from the end of the mess, not from its start.
            nextMess = Now + probe.Rng(0.2f, 3.5f);
        }
    }

    void Work()
    {
        // The draw is made only while a repair game is open; one frame in 500, on average, closes
        // it.
        if (MiniGames.IsOpen && probe.Draw() < 0.002f)
        {
            probe.Note("  mess: repair game closed half way");
            MiniGames.Close();
        }
        // The player's round can end before the level does; a fresh one then starts with the next
        // frame.
        if (!play!.MoveNext())
            play = Autoplay.Flatten(bot.PlayBench(lv, job));
    }

    /// <summary>What a tap has opened is looked at for a while.</summary>
    void LeavePanels()
    {
        // The wait begins in the first frame that has a panel up and no mess running, and its
        // length of 1.5 to 6 s is drawn once. A running mess is left to close its own panels.
        if (!PanelUp)
        {
            panelSince = -1;
        }
        else if (mess == null && panelSince < 0)
        {
            (panelSince, panelSeconds) = (Now, probe.Rng(1.5f, 6));
        }
        else if (mess == null && Now - panelSince > panelSeconds)
        {
            probe.hand.ClosePanels();
            // If a panel is still up after this, a new wait begins with the next frame.
            panelSince = -1;
        }
    }

    void WatchForStanding()
    {
        // An open panel is passed as a sign of life, so time spent looking at it is not meant to
        // count as standing still.
        if (pulse.Beat(alive: PanelUp))
        {
            stallTold = false;
            return;
        }
        if (pulse.Still > StallSeconds && !stallTold)
        {
            // Told once per standstill, until a beat clears the flag. A lock is therefore counted
            // among the stalls too, since 60 s lies beyond 10.
            stallTold = true;
            probe.Stalls++;
            probe.Note($"STALL 10 s ({probe.hand.doing}; autoplay at {bot.acting}): {State()}");
        }
        if (pulse.Still <= LockSeconds)
            return;
        Locked = true;
        probe.Locks++;
        string parts = string.Join("; ", lv.parts.Select(part => $"{part.Id}: {lv.Queries.WhyNot(part, null)}"));
        probe.Flaw($"SOFT-LOCK 60 s: {State()}\n  parts: {parts}");
    }

    /// <summary>A device that no press can reach any more.</summary>
    void WatchReach()
    {
        // Looks twice a second at most, so a report can come up to about half a second after the 3
        // s are over.
        if (Now < nextReach)
            return;
        nextReach = Now + ReachEvery;
        var at = lv.world.Project(lv.device.Position);
        // States in which the device may rightly be covered or out of use; each of them stops the
        // timing.
        bool mayHide = PanelUp || flow.talk.Open || flow.Cinematic || flow.Paused || !flow.StepReady || lv.phase != Phase.Work
            || MiniGames.IsOpen;
        bool locked = flow.BenchLocked;
        // Timing goes on if the bench is locked or some UI lies over the device's point on the
        // stage; otherwise it is reset.
        if (mayHide || !(locked || UiInput.Hit(at) != null))
        {
            coveredSince = -1;
            return;
        }
        coveredSince = coveredSince < 0 ? Now : coveredSince;
        if (Now - coveredSince <= CoveredSeconds)
            return;
        // Now minus this huge value stays far below the limit, so the same cover is reported once,
        // until the device is free again and the field returns to -1.
        coveredSince = double.MaxValue;
        probe.Flaw($"BENCH OUT OF REACH 3 s: a press on the device ({Autoplay.Point(at)}) hits {UiInput.Describe(at)}, bench locked {locked}; "
            + State());
    }

    /// <summary>
    /// A snapshot for the stall, lock and reach reports. lockedFor goes negative once the lock has
    /// run out: locked until 12.0 at time 12.5 prints -0.50.
    /// </summary>
    string State()
    {
        string Ids(Predicate<Part> which) => string.Join(',', lv.parts.FindAll(which));
        var cleaning = lv.Cleaning;
        return string.Join(
            ' ',
            $"phase {lv.phase} tearDone {lv.Order.tearDone} asm {lv.Queries.IsAssembling} out {lv.parts.Count(part => !part.inDevice)}/{lv.parts.Count}",
            $"busy [{Ids(part => part.busy)}]",
            $"lockedFor {lv.Lock.inputLockedUntil - lv.time:0.00} holdStill {lv.Hints.lessonHoldStill} fingers {lv.Hands.Fingers}",
            $"gesture {lv.Hands.GestureOn} drag {lv.Carrying.Dragging} hold {lv.Unscrewing.Holding} drv {lv.Screwdriver.DriverOn}",
            $"handsBusy {lv.Hands.HandsBusy} bench {lv.RepairBench.benchPart?.Id} benchBusy {lv.RepairBench.benchBusy} task {lv.RepairBench.taskOpen} clean {cleaning.On}",
            $"mini {MiniGames.IsOpen}",
            $"cine {flow.Cinematic} paused {flow.Paused} overlay {flow.OverlayOpen} sheet {flow.sheet.IsOpen} stepReady {flow.StepReady}",
            $"tw {flow.Tw.Busy}",
            $"canRemove [{Ids(part => part.inDevice && lv.Queries.PartCanRemove(part))}] canInstall [{Ids(lv.Queries.PartCanInstall)}]",
            $"issues [{Ids(lv.Queries.PartHasIssue)}] clean left {(cleaning.On ? cleaning.CleanLeft : 0):0.000}",
            $"exceptions {probe.Exceptions} watchdog {Watchdog.WatchdogFires}");
    }
}
