using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json.Linq;
using Stopwatch = System.Diagnostics.Stopwatch;

namespace Velmora.Bench;

/// <summary>Remembering a job in progress and bringing it back. What is remembered is in LevelMemory.Facets.cs.</summary>
public sealed partial class LevelMemory(Level level) : Topic(level)
{
    /// <summary>The fewest seconds between two memories.</summary>
    const float MEMORY_EVERY = 1;

    /// <summary>Seconds of the job's time that anything is on its way at most, and those of one step of it.</summary>
    const float LongestWay = 8, WayStep = 1 / 20f;

    /// <summary>Seconds by which the game may end later for it.</summary>
    const float LongestHoldUp = 1.5f;

    /// <summary>Takes each memory; null while the job is not to be remembered.</summary>
    public Action<JObject>? onRemember;

    /// <summary>Something changed since the last memory.</summary>
    public bool memoryDue { get; private set; }
    float memoryIn;

    string? shape;
    public IEnumerator<int>? recallWork { get; private set; }
    TweenTask? recallDone;

    public bool RecallFailed { get; set; }

    /// <summary>Nothing is halfway, so a memory taken now would be consistent.</summary>
    public bool Steady =>
        level.alive && level.phase != Phase.Done && recallWork == null && !level.Cleaning.Preparation.Pending
            && !level.RepairBench.benchBusy
        && level.RepairBench.benchReturning == null
        && level.Carrying.dragging == null && !level.Styling.coatFinishing && level.FoundItems.foundShown == null
        && !level.parts.Exists(part => part.busy && !ToDish(part));

    /// <summary>
    /// A screw that flies to the dish counts as there: while a player takes out one after another, there is always one in the air.
    /// </summary>
    bool ToDish(Part part) => part is { screw: true, inDevice: false } && !level.Order.tearDone;

    /// <summary>A hash of the device's layout when first asked: a memory fits only a device of the same shape.</summary>
    public string Shape => shape ??= Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(MakeShape())), 0, 16);

    public string MakeShape()
    {
        var seats = level.parts.Select(part => string.Join(':',
            part.Id, part.screw ? 1 : 0, part.live?.dirt, part.wasBroken ? 1 : 0, string.Join(',', part.def.after),
            Hundredths(part.homePos), Hundredths(part.box.Size)));
        var paint = (level.data.game?.paint ?? []).Select(wish => $"{wish.part}:{wish.color}:{wish.face}:{wish.whole}");
        var stickers = (level.data.game?.sticker ?? []).Select(wish => $"{wish.part}:{wish.face}");
        return $"{string.Join(';', seats)}|{string.Join(';', paint)}|{string.Join(';', stickers)}|{level.data.paintWhole}";

        static string Hundredths(Vector3 v) => string.Create(CultureInfo.InvariantCulture, $"{v.X:0.00},{v.Y:0.00},{v.Z:0.00}");
    }

    /// <summary>Something has changed that the next memory must hold.</summary>
    public void NoteChange() => memoryDue = true;

    public void TickMemory(float dt)
    {
        memoryIn -= dt;
        // The memory's picture would need all of a coat's filling at once.
        if (memoryDue && memoryIn <= 0 && level.Styling.WetCoat is not { Fills: true })
            Remember();
    }

    /// <summary>Hands a memory to <see cref="onRemember"/> when the job is steady. After a fault the last memory stays as it is.</summary>
    public bool Remember()
    {
        if (onRemember == null || !Steady)
            return false;
        memoryDue = false;
        memoryIn = MEMORY_EVERY;
        try
        {
            onRemember(MemoryNow());
            return true;
        }
        catch (Exception fault)
        {
            Log.Warn($"[memory] job {level.index + 1}: could not be remembered: {fault.Message}");
            return false;
        }
    }

    /// <summary>Remembers a job that gets no further frame: what is on its way arrives first.</summary>
    public void RememberAtLast()
    {
        long began = Stopwatch.GetTimestamp();
        for (float time = 0f; time < LongestWay && Stopwatch.GetElapsedTime(began).TotalSeconds < LongestHoldUp; time += WayStep)
        {
            if (onRemember == null || Steady || level is { alive: false } or { phase: Phase.Done } || recallWork != null)
                break;
            level.FoundItems.PutAway();
            tw.Tick(WayStep);
            level.Tick(WayStep);
        }
        Remember();
    }

    public JObject MemoryNow()
    {
        if (level.Mat.Slides)
            level.View.Layout();
        return new(Memories.Select(facet => new JProperty(facet.key, facet.save())));
    }

    /// <summary>
    /// Starts bringing a memory back; <see cref="StepRecall"/> does the work. The task resolves when that ends, well or not.
    /// </summary>
    public TweenTask Recall(JObject kept)
    {
        recallWork = RecallSteps(kept).GetEnumerator();
        return recallDone = new TweenTask();
    }

    IEnumerable<int> RecallSteps(JObject kept)
    {
        level.Marks.Ghosts.RefreshGhosts();
        // The marks are measured on the whole device, so before any part leaves it.
        level.Marks.BuildBeforeRecall();
        yield return 0;
        foreach (var facet in Memories)
        {
            foreach (int step in kept[facet.key] is { } value ? facet.load(value) : [])
                yield return step;
        }
        CheckSteps();
        foreach (var part in level.parts.Where(part => part.inDevice && part.dirtClean))
        {
            level.Cleaning.DirtOf(part)?.DropHaze();
            yield return 0;
        }
        level.Script.Recalled();
        level.View.Layout();
        level.View.StandInTheMiddle();
        level.Marks.Ghosts.RefreshGhosts();
        level.UpdateProgress();
    }

    /// <summary>Works on the restore for about this many milliseconds.</summary>
    public void StepRecall(double ms)
    {
        long start = Stopwatch.GetTimestamp();
        while (recallWork is { } work && Stopwatch.GetElapsedTime(start).TotalMilliseconds < ms)
        {
            if (Advance(work))
                continue;
            work.Dispose();
            recallWork = null;
            recallDone?.Resolve();
        }
    }

    bool Advance(IEnumerator<int> work)
    {
        try
        {
            return work.MoveNext();
        }
        catch (Exception fault)
        {
            Log.Warn($"[memory] job {level.index + 1}: could not be brought back, it starts over ({fault.Message})");
            RecallFailed = true;
            return false;
        }
    }

    /// <summary>Lets the job go on after a restore; it may turn out to be finished.</summary>
    public void GoOn()
    {
        if (level.Order.tearDone)
            level.AfterChange();
        if (workedOn is { } part && Level.HasIssue(part))
            _ = part.inDevice ? level.Moves.Remove(part) : level.RepairBench.ToBench(part);
    }

    public string MemoryCheck() =>
        $"tearDone {level.Order.tearDone} phase {level.phase} mistakes {level.stats.mistakes} replaced {level.stats.replaced} "
        + $"refits {level.Moves.Refits} placed {level.Styling.Sticking.PlacedStickers} "
        + $"rolled {level.Mat.rolledOnMat.Count(part => !part.inDevice)} deskOrder [{string.Join(",", level.Mat.deskOrder)}]";
}
