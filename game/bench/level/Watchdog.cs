/*
 * Looks for parts, bench states and input locks that have stayed stuck, and releases them. Watch
 * runs three checks in order: parts, then the bench, then the input lock, which comes last because
 * freeing a part can finish the job. Parts are timed through busyWatch and bench conditions
 * through the three since fields, all on the level's clock. Each release goes through Fired, which
 * raises the static counter and logs the state of the job. WatchdogInject sets up such a jam on
 * purpose, so that a later check can be seen to clear it.
 */
using System.Globalization;

namespace Velmora.Bench;

using Velmora.MiniGames;

/// <summary>
/// Frees what stays stuck, so that a fault never ends a job. In sound play it is silent: each of its lines in the log is a fault to find.
/// </summary>
public sealed class Watchdog(Level level) : Topic(level)
{
    /// <summary>
    /// The field since is when the part was first seen busy, movedAt when its pose last changed;
    /// the rest is the pose at that moment.
    /// </summary>
    record struct BusyWatch(float since, float movedAt, Vector3 pos, Quaternion rot, Vector3 scale);

    const float STUCK_SEC = 5;

    public static int WatchdogFires { get; private set; }
    public static string WatchdogLast { get; private set; } = "";

    readonly Dictionary<Part, BusyWatch> busyWatch = [];
    /// <summary>
    /// A value of -1 means that the condition does not hold at present; otherwise it is the time at
    /// which it was first seen.
    /// </summary>
    float benchBusySince = -1, hiddenSince = -1, taskOpenSince = -1;
    public static bool WatchdogOff => Switches.Has("-nowatchdog");

    /// <summary>
    /// The counters are static and outlive a job, so they are cleared when the app stops.
    /// </summary>
    static Watchdog() => App.Stopped += () => (WatchdogFires, WatchdogLast) = (0, "");

    /// <summary>Notes that something stuck was freed.</summary>
    public static void Count(string what) => (WatchdogFires, WatchdogLast) = (WatchdogFires + 1, what);

    public void Watch(float dt)
    {
        if (WatchdogOff || !level.alive || level.lost || level.phase == Phase.Done)
            return;
        // A fault in a check is logged and goes no further, so the caller's tick carries on.
        try
        {
            WatchParts();
            WatchBench();
            WatchInputLock();
        }
        catch (Exception fault)
        {
            Log.Error("[watchdog] its own check threw", fault);
        }
    }

    void WatchParts()
    {
        foreach (var part in level.parts)
        {
            if (part.Stranded)
            {
                Unstick(part, "left by a sequence that failed");
                // At most one part is freed per call, since freeing changes the bench, the mat and
                // the ghosts; the others are judged afresh on the next one.
                return;
            }
            // A part in the player's hand, or on the bench during a task or cleaning, may rightly
            // be busy and still.
            bool atWork = part == level.Carrying.dragging
                || (part == level.RepairBench.benchPart && (level.RepairBench.taskOpen || level.Cleaning.On));
            if (!part.busy || !part.obj.Alive || atWork)
            {
                // Forgetting the part makes its next busy spell start from zero.
                busyWatch.Remove(part);
                continue;
            }

            var now = new BusyWatch(level.time, level.time, part.obj.Position, part.obj.Rotation, part.obj.WorldScale);
            if (!busyWatch.TryGetValue(part, out var last))
            {
                busyWatch[part] = now;
            }
            else if (Moved(last, now))
            {
                // Movement renews movedAt but keeps since. A part busy from 10 s that last moved
                // at 13 s is freed at 18 s and logged as busy for 8.0 s.
                busyWatch[part] = now with { since = last.since };
            }
            else if (level.time - last.movedAt >= STUCK_SEC)
            {
                busyWatch.Remove(part);
                Unstick(part, string.Create(CultureInfo.InvariantCulture, $"busy {level.time - last.since:0.0} s without moving"));
                return;
            }
        }
    }

    /// <summary>
    /// The stored pose is replaced only after a real change, so a slow creep adds up until it
    /// passes the threshold and counts as movement.
    /// </summary>
    static bool Moved(in BusyWatch from, in BusyWatch to) =>
        Vector3.DistanceSquared(from.pos, to.pos) > 1e-10f || Vector3.DistanceSquared(from.scale, to.scale) > 1e-10f
        || Maths.Angle(from.rot, to.rot) > 0.01f;

    void Unstick(Part part, string how)
    {
        string where = part.inDevice ? "in the device" : part == level.RepairBench.benchPart ? "on the bench" : "on the mat";
        Fired($"{part.Id} {how} ({where}): freed");
        // The lease goes first, so the part is no longer busy when it is placed again below.
        part.Free();
        if (part.inDevice)
        {
            level.Seat(part);
        }
        else if (part != level.RepairBench.benchPart)
        {
            // Keeping the world pose avoids a jump on reparenting. The mat must have the part
            // before DeskXf is asked where it lies.
            part.obj.SetParent(level.loose, keepWorldPose: true);
            level.Mat.Add(part);
            Level.Snap(part, level.Mat.DeskXf(part));
        }
        else if (!level.RepairBench.benchBusy && !level.RepairBench.taskOpen)
        {
            level.RepairBench.NextBenchTask(part);
        }
        level.Marks.Ghosts.RefreshGhosts();
        level.Mat.Settle();
        level.AfterChange();
    }

    void WatchBench()
    {
        // A bench that is busy while some part still moves is at work; only busy with nothing
        // moving counts as stuck.
        if (Lasted(level.RepairBench.benchBusy && !level.AnyBusy, ref benchBusySince, STUCK_SEC))
        {
            Fired("the bench busy with nothing moving: freed");
            level.RepairBench.Free();
            // With no part to go on with, or with a task already open, the device is shown;
            // otherwise the bench part gets its next task.
            if (level.RepairBench.benchPart == null || level.RepairBench.taskOpen)
                ShowDeviceAgain();
            else
                level.RepairBench.NextBenchTask(level.RepairBench.benchPart);
        }

        // A part on its way back from the bench counts too, as the device may still be hidden
        // until it arrives.
        bool benchEmpty = level.RepairBench.benchPart == null && level.RepairBench.benchReturning == null && !level.RepairBench.benchBusy;
        if (Lasted(level.phase == Phase.Work && hud.stepReady && !level.device.Active && benchEmpty, ref hiddenSince, 2))
        {
            Fired("the device out of sight with nothing on the bench: shown");
            ShowDeviceAgain();
        }

        if (Lasted(level.RepairBench.taskOpen && !MiniGames.IsOpen, ref taskOpenSince, 3))
        {
            Fired("a repair task open with no repair game up: closed");
            level.RepairBench.CloseTask();
        }
    }

    /// <summary>True once when the condition has held for longer than the given seconds.</summary>
    bool Lasted(bool holds, ref float since, float seconds)
    {
        // The first call that holds only notes the time. With a limit of 5 s and a start at 10,
        // the answer is true just after 15, and since falls back to -1, so a condition that
        // persists must last the full time again.
        bool lasted = holds && since >= 0 && level.time - since > seconds;
        since = !holds || lasted ? -1 : since < 0 ? level.time : since;
        return lasted;
    }

    void ShowDeviceAgain()
    {
        level.device.Active = true;
        level.AfterChange();
    }

    /// <summary>
    /// Only a lock that reaches more than 6 s ahead is lifted: at time 30, one until 40 goes and
    /// one until 35 stays.
    /// </summary>
    void WatchInputLock()
    {
        // Freeing a part may just have finished the job, and the finale's lock is meant; so is that of a found item.
        if (level.phase == Phase.Done || level.FoundItems.FoundOpen || level.Finale.explodeOn
            || level.Lock.inputLockedUntil - level.time <= 6)
            return;
        Fired(string.Create(CultureInfo.InvariantCulture,
            $"input locked {level.Lock.inputLockedUntil - level.time:0.0} s ahead: unlocked"));
        level.Lock.UnlockAll();
    }

    void Fired(string what)
    {
        Count(what);
        Log.Warn($"[watchdog] job {level.index + 1} {level.data.key}: {what} (phase {level.phase}, tearDone {level.Order.tearDone}, "
            + $"bench {level.RepairBench.benchPart}, benchBusy {level.RepairBench.benchBusy}, "
            + $"task {level.RepairBench.taskOpen}, mini {MiniGames.IsOpen}, "
            + $"fingers {level.Hands.Fingers}, gesture {level.Hands.g.mode}, drag {level.Carrying.dragging})");
    }

    /// <summary>Provokes one of the rules ("busy", "lock" or "bench") and names what it jammed; empty when it couldn't.</summary>
    public string WatchdogInject(string what)
    {
        switch (what)
        {
            case "busy":
                var lying = level.parts.Find(part =>
                    !part.inDevice && !part.busy && part != level.RepairBench.benchPart && part != level.Carrying.dragging
                        && part.spot != null);
                // The lease is dropped on the spot, so nobody gives it back and the part stays
                // busy without moving until WatchParts frees it.
                lying?.Take();
                return lying?.Id ?? "";
            case "lock":
                // 30 s is well beyond the 6 s that WatchInputLock tolerates.
                level.Lock.LockInput(this, 30);
                return what;
            // A bench already at work is not jammed; the guard then fails and the answer is empty.
            case "bench" when !level.RepairBench.benchBusy && !level.AnyBusy:
                level.RepairBench.Jam(task: false);
                return what;
            default:
                return "";
        }
    }
}
