/*
 * Takes one job after another, tears it down by the cheat, and brings its dirty parts to the bench
 * in turn. For each part a SightedPlayer rubs by what PartSight shows it, while this code waits,
 * then asks the player what was at fault and writes a row to the report. A fault also counts as a
 * miss and saves pictures. Whatever the outcome, the part is put away before the next is fetched.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Whether a part that looks clean is clean: the <see cref="SightedPlayer"/> cleans every dirty part of the jobs that "-sightjobs" lists.
/// "-sightpart ID" leaves the others out, "-sightshots" saves every look, and the game as the player had it before him; "-sightsteps" only
/// the game, as each quarter of the meter is passed.
/// </summary>
public sealed class SightProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    int parts, misses;

    protected override string Tag => "sight";
    protected override string ReportName => "sight.txt";

    protected override IEnumerator Walk()
    {
        yield return JobOnBench();
        Log($"{PartView.Side} pixels, {Drawer}");
        foreach (int job in JobsAfter("-sightjobs", [Level.index + 1]))
        {
            // Jobs count from 1 and Level.index from 0, so job 3 is index 2; a job already on the
            // bench isn't started again.
            if (Level.index != job - 1)
                yield return StartJob(job);
            yield return CleanAll(job);
        }
        Log($"{parts} parts, {misses} misses");
    }

    IEnumerator CleanAll(int job)
    {
        // Held in a local, so that the waits, the sight and the part list stay with one level.
        var level = Level;
        _ = level.Shortcuts.CheatSkipTear();
        yield return Until(() => level.Order.tearDone && !level.AnyBusy && !level.Shortcuts.SkippingTear, 120);
        // Puzzles are somebody else's business.
        level.parts.ForEach(level.RepairBench.CountAsWhole);
        using var sight = new PartSight(level);
        var dirty = level.parts.FindAll(part => part.HasDirt && Switches.Value("-sightpart") is var only && (only == null || only == part.Id));
        Log($"{dirty.Count} dirty parts in job {job}");
        foreach (var part in dirty)
        {
            _ = level.RepairBench.ToBench(part);
            // SightedPlayer.Rub gives up at once when there is no tool point, so cleaning must be
            // on and the tool in place first.
            yield return Until(() => level.Cleaning.On && level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy, 10);
            yield return Wait(0.5f);
            yield return Clean(job, part, sight);
            yield return PutAway(level, part);
        }
    }

    IEnumerator Clean(int job, Part part, PartSight sight)
    {
        var (level, looks) = (Level, 0);
        var player = new SightedPlayer(level, sight);
        if (Switches.Has("-sightshots"))
        {
            // Hooked up before the routine starts, or the first look could go unheard.
            player.Looked += view =>
            {
                string name = $"job{job:00}_{part.Id}_look{looks++:00}_{view.Area}";
                SavePicture(view.Sheet(), name);
                Shot(name + "_game");
            };
        }
        if (Switches.Has("-sightsteps"))
        {
            // The next quarter that is due. At 0 the first look is taken; a meter of 0.6 gives
            // 2.4, takes one picture and sets 3, so the next comes from 0.75 on.
            int quarter = 0;
            player.Looked += view =>
            {
                float meter = Dock.ui?.ShownMeter ?? 0;
                if (4 * meter < quarter)
                    return;
                Shot($"job{job:00}_{part.Id}_{100 * meter:00}");
                quarter = (int)(4 * meter) + 1;
            };
        }
        var cleaning = StartRoutine(player.Clean());
        yield return Until(() => !level.Cleaning.On || cleaning.Done, 600);
        // The finish has begun, but has taken nothing away yet.
        var (bar, left) = (Dock.ui?.ShownMeter ?? 0, level.Cleaning.On ? player.Last! : sight.LookRound(SightedPlayer.Ways));
        // FaultOf reads Ended and EndedAfter, which the player sets only as its routine runs out.
        yield return Until(() => cleaning.Done, 10);

        parts++;
        string? fault = player.FaultOf(left);
        string row = $"job {job,2} {level.data.key,-16} {part.Id,-10} {level.Cleaning.cleanTool,-8} {player.First?.ShareNoticed,4:0%} seen, {player.Rubbed,5:0.0} s rubbed ({player.Late,4:0.0} late) {player.Turns,2} turns"
            + $"  bar {bar,4:0%} spotless at {player.SpotlessAt,4:0%}  {(fault == null ? "ended by itself" : "MISS: " + fault)}";
        if (fault == null)
        {
            Log(row);
            yield break;
        }
        misses++;
        Fail($"{row}; {level.Cleaning.Audit.CleanDebug}");
        // The view that was left goes last, so the highest number shows the part as it ended.
        foreach (var (i, view) in player.WontComeOff.Append(left).Index())
            SavePicture(view.Sheet(), $"job{job:00}_{part.Id}_{i}");
    }

    /// <summary>Whatever is left to do on the part is waived.</summary>
    static IEnumerator PutAway(Level level, Part part)
    {
        // Dirt goes first, then refinishing, then the bench; the last wait leaves it empty for the
        // next part.
        level.Cleaning.AutoCleanUp();
        yield return Until(() => !part.HasDirt, 5);
        level.Refinishing.CountAsDone(part);
        if (level.RepairBench.benchPart == part && !level.RepairBench.benchBusy)
            _ = level.RepairBench.BenchDone(part);
        yield return Until(() => level.RepairBench.benchPart == null && !level.RepairBench.benchBusy && !level.AnyBusy, 20);
    }
}
