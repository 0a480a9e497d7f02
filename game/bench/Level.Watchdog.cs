/*
 * Looks for states of a job that should have passed by themselves and forces them to an end. Watch
 * runs three checks: parts that stay busy without moving, a bench or repair task that hangs, and
 * an input lock that reaches too far ahead. Each check remembers in a field or in busyWatch since
 * when its state has held, so Watch must be called repeatedly for a rule to come due. A rule that
 * acts reports through Fired, and WatchdogInject jams a state on purpose to try this out.
 */
using System.Globalization;

namespace Velmora.Bench;

using Velmora.MiniGames;
// Frees what stays stuck, so that a fault never ends a job. In sound play it is silent: each of its lines in the log is a fault to find.
public sealed partial class Level
{
    /// <summary>
    /// since is when the part was first seen busy, movedAt when it was last seen to move; the pose
    /// is the one it had then.
    /// </summary>
    record struct BusyWatch(float since, float movedAt, Vector3 pos, Quaternion rot, Vector3 scale);

    const float STUCK_SEC = 5;

    public static int WatchdogFires;
    public static string WatchdogLast = "";

    readonly Dictionary<Part, BusyWatch> busyWatch = [];
    float benchBusySince = -1, hiddenSince = -1, taskOpenSince = -1;

    public void Watch(float dt)
    {
        // A job that is lost, done or released may rest in states that the rules would take for
        // stuck.
        if (WatchdogOff || !alive || lost || phase == Phase.Done)
            return;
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
        foreach (var part in parts)
        {
            // A dragged part, or one being worked on at the bench, may be busy and still for as
            // long as the player likes. Its entry is dropped, so its count starts afresh
            // afterwards.
            var atWork = part == dragging || (part == benchPart && (taskOpen || Cleaning));
            if (!part.busy || !part.obj.Alive || atWork)
            {
                busyWatch.Remove(part);
                continue;
            }

            var now = new BusyWatch(time, time, part.obj.Position, part.obj.Rotation, part.obj.WorldScale);
            if (!busyWatch.TryGetValue(part, out var last))
            {
                busyWatch[part] = now;
            }
            else if (Moved(last, now))
            {
                // Keeps since and renews movedAt. A part busy from 10 s that last moves at 12 s is
                // freed at 17 s and reported as busy for 7.0 s.
                busyWatch[part] = now with { since = last.since };
            }
            else if (time - last.movedAt >= STUCK_SEC)
            {
                busyWatch.Remove(part);
                Unstick(part, time - last.since);
                // Unstick changes the state of the whole job, so the other parts wait for the next
                // check.
                return;
            }
        }
    }

    /// <summary>
    /// Turning or scaling in place counts as moving too. The stored pose stays until a threshold is
    /// passed, so very slow motion adds up and is noticed.
    /// </summary>
    static bool Moved(in BusyWatch from, in BusyWatch to) =>
        Vector3.DistanceSquared(from.pos, to.pos) > 1e-10f || Vector3.DistanceSquared(from.scale, to.scale) > 1e-10f
        || Maths.Angle(from.rot, to.rot) > 0.01f;

    void Unstick(Part part, float stuckFor)
    {
        // Read before anything changes, so the log names the place where the part got stuck.
        var where = part.inDevice ? "in the device" : part == benchPart ? "on the bench" : "on the mat";
        Fired(string.Create(CultureInfo.InvariantCulture, $"{part.Id} busy {stuckFor:0.0} s without moving ({where}): freed"));
        part.busy = false;
        if (part.inDevice)
        {
            Seat(part);
        }
        else if (part != benchPart)
        {
            part.obj.SetParent(loose, keepWorldPose: true);
            AddOnce(deskOrder, part);
            part.spot ??= FindSpot(part);
            // Snapped, not tweened: the part is at its place on the mat at once, whichever move
            // was broken off.
            Snap(part, DeskXf(part));
        }
        else if (!benchBusy && !taskOpen)
        {
            NextBenchTask(part);
        }
        RefreshGhosts();
        Settle();
        AfterChange();
    }

    void WatchBench()
    {
        // Parts in motion explain a busy bench, so the count runs while none is busy.
        if (Lasted(benchBusy && !AnyBusy, ref benchBusySince, STUCK_SEC))
        {
            Fired("the bench busy with nothing moving: freed");
            benchBusy = false;
            benchReturning = null;
            if (benchPart == null || taskOpen)
                ShowDeviceAgain();
            else
                NextBenchTask(benchPart);
        }

        var benchEmpty = benchPart == null && benchReturning == null && !benchBusy;
        if (Lasted(phase == Phase.Work && hud.stepReady && !device.Active && benchEmpty, ref hiddenSince, 2))
        {
            Fired("the device out of sight with nothing on the bench: shown");
            ShowDeviceAgain();
        }

        if (Lasted(taskOpen && !MiniGames.IsOpen, ref taskOpenSince, 3))
        {
            Fired("a repair task open with no repair game up: closed");
            taskOpen = false;
        }
    }

    /// <summary>True once when the condition has held for longer than the given seconds.</summary>
    bool Lasted(bool holds, ref float since, float seconds)
    {
        // With a limit of 2 s, a condition first seen at 10 s sets since to 10 and fires at the
        // first check after 12 s. Firing resets since to -1, so a condition that persists fires
        // again after another full wait. A single check in which it fails also resets it, so call
        // this on each check.
        var lasted = holds && since >= 0 && time - since > seconds;
        since = !holds || lasted ? -1 : since < 0 ? time : since;
        return lasted;
    }

    void ShowDeviceAgain()
    {
        device.Active = true;
        AfterChange();
    }

    void WatchInputLock()
    {
        // Freeing a part may just have finished the job, and the finale's lock is meant; so is that of a found item.
        if (phase == Phase.Done || FoundOpen || inputLockedUntil - time <= 6)
            return;
        Fired(string.Create(CultureInfo.InvariantCulture, $"input locked {inputLockedUntil - time:0.0} s ahead: unlocked"));
        // TickIdleHint takes touches as open from time >= inputLockedUntil, so the current time
        // unlocks at once.
        inputLockedUntil = time;
    }

    void Fired(string what)
    {
        WatchdogFires++;
        WatchdogLast = what;
        Log.Warn($"[watchdog] job {index + 1} {data.key}: {what} (phase {phase}, tearDone {tearDone}, bench {benchPart}, "
            + $"benchBusy {benchBusy}, task {taskOpen}, mini {MiniGames.IsOpen}, fingers {Fingers}, gesture {g.mode}, drag {dragging})");
    }

    /// <summary>Provokes one of the rules ("busy", "lock" or "bench") and names what it jammed; empty when it couldn't.</summary>
    public string WatchdogInject(string what)
    {
        switch (what)
        {
            case "busy":
                var lying = parts.Find(part => !part.inDevice && !part.busy && part != benchPart && part != dragging && part.spot != null);
                // Nothing moves the part, so WatchParts finds it still and frees it after
                // STUCK_SEC.
                lying?.busy = true;
                return lying?.Id ?? "";
            case "lock":
                inputLockedUntil = time + 30;
                return what;
            // The bench rule counts while no part is busy; otherwise this falls through to the
            // empty answer.
            case "bench" when !benchBusy && !AnyBusy:
                benchBusy = true;
                return what;
            default:
                return "";
        }
    }
}
