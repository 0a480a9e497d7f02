using System.Diagnostics;

namespace Velmora.Bench;

/// <summary>
/// Builds the job's dirt layers, one part after another: at once, or in slices while something else is on the screen. A step yields the
/// worker that it waits for, or null.
/// </summary>
public sealed class DirtPreparation(Level level) : CleaningTopic(level)
{
    IEnumerator<Task?>? dirtWork;
    Task? dirtWait;

    /// <summary>The layers under construction; they are ours until they are in <see cref="Cleaning.dirts"/>.</summary>
    readonly Dictionary<Part, Dirt> making = [];

    /// <summary>Looks which dirt of one layer can be reached, while the next one is laid out and painted.</summary>
    Task? check;

    TweenTask? dirtDone;
    bool later;
    int dirtFrames, skippedDirt;
    double dirtSpent, reachMs, layerMs, handMs;

    static DirtPreparation() => App.Stopped += () => DirtLater = false;

    /// <summary>Set while a level is built whose maker will call <see cref="StepDirt"/>.</summary>
    public static bool DirtLater { get; set; }

    public bool Pending => dirtWork != null;

    public void InitDirt()
    {
        dirtWork = DirtSteps().GetEnumerator();
        later = DirtLater;
        if (!later)
            FinishDirt();
    }

    /// <summary>Works for about this many milliseconds; a step that has begun is not cut short.</summary>
    public void StepDirt(double ms)
    {
        if (dirtWork == null)
            return;
        dirtFrames++;
        long began = Stopwatch.GetTimestamp();
        while (dirtWork != null && MsSince(began) < ms && dirtWait is not { IsCompleted: false })
            NextDirtStep();
        dirtSpent += MsSince(began);
    }

    public void FinishDirt()
    {
        while (dirtWork != null)
        {
            AwaitWorker();
            NextDirtStep();
        }
    }

    /// <summary>Gives up. Whoever waits for <see cref="DirtDone"/> is never woken.</summary>
    public void DropDirtWork()
    {
        AwaitWorker();
        Await(check);
        dirtWork?.Dispose();
        (dirtWork, dirtWait, check) = (null, null, null);
        foreach (var layer in making.Values)
            layer.Dispose();
        making.Clear();
        ImagePool.Empty();
    }

    public TweenTask DirtDone() => Pending ? dirtDone ??= new TweenTask() : TweenTask.Done();

    static double MsSince(long timestamp) => Stopwatch.GetElapsedTime(timestamp).TotalMilliseconds;

    /// <summary>A worker's fault is dealt with by the step after it.</summary>
    public void AwaitWorker() => Await(dirtWait);

    static void Await(Task? worker) => worker?.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing).GetAwaiter().GetResult();

    void NextDirtStep()
    {
        dirtWait = null;
        try
        {
            if (dirtWork!.MoveNext())
            {
                dirtWait = dirtWork.Current;
                return;
            }
        }
        catch (Exception fault)
        {
            Log.Error($"[{level.data.key}] the dirt's preparation failed", fault);
        }
        DropDirtWork();
        if (later)
        {
            // Some dirt may have been dropped, even all of it.
            level.UpdateProgress();
            level.EndIfNothingToDo();
        }
        dirtDone?.Resolve();
    }

    IEnumerable<Task?> DirtSteps()
    {
        long began = Stopwatch.GetTimestamp();
        Dirt.Prof.Clear();
        (Part Part, IEnumerator<Task?> Steps)? before = null;
        foreach (var (place, part) in level.parts.ToArray().Index())
        {
            if (part.dirt == null)
                continue;
            if (Cleaning.WasCleanedBefore(part))
            {
                skippedDirt++;
                continue;
            }
            var steps = PaintingSteps(part, place).GetEnumerator();
            while (Advance(steps, part))
                yield return steps.Current;
            foreach (var step in Rest(before))
                yield return step;
            steps = ReachSteps(part).GetEnumerator();
            before = Advance(steps, part) ? (part, steps) : null;
            check = before?.Steps.Current;
        }
        foreach (var step in Rest(before))
            yield return step;

        if (Cleaning.dirts.Count > 0 || skippedDirt > 0)
        {
            string skipped = skippedDirt > 0 ? $" ({skippedDirt} cleaned before, left out)" : "";
            Log.Info($"[perf] job {level.index + 1} dirt: {Cleaning.dirts.Count} parts{skipped} in {(long)MsSince(began)} ms, "
                + $"{dirtSpent:0} ms of it on the main thread over {dirtFrames} frames ({Dirt.ProfText}; reach {reachMs:0} ms, "
                + $"picture and layer {layerMs:0} ms, hand dust {handMs:0.0} ms)");
        }
        if (!Marks.MountMarksOn || !level.AllHomeStill)
            yield break;
        yield return level.Marks.PrepareRays();
        foreach (int _ in level.Marks.MountMarkSteps())
            yield return null;
    }

    /// <summary>Of a layer whose steps have begun.</summary>
    IEnumerable<Task?> Rest((Part Part, IEnumerator<Task?> Steps)? layer)
    {
        if (layer is not var (part, steps))
            yield break;
        do
            yield return steps.Current;
        while (Advance(steps, part));
    }

    /// <summary>A layer that fails, here or on its worker, costs only itself: its part is clean.</summary>
    bool Advance(IEnumerator<Task?> steps, Part part)
    {
        try
        {
            steps.Current?.GetAwaiter().GetResult();
            return steps.MoveNext();
        }
        catch (Exception fault)
        {
            Log.Error($"[{level.data.key}] {part.Id}: its dirt can't be built, not a cleaning job", fault);
            GiveUp(part);
            return false;
        }
    }

    IEnumerable<Task?> PaintingSteps(Part part, int place)
    {
        if (NewLayer(part, place) is not { } layer)
            yield break;
        foreach (var step in layer.Build())
            yield return step;
        handMs += layer.HandMs;
        yield return null;
    }

    IEnumerable<Task?> ReachSteps(Part part)
    {
        if (!making.TryGetValue(part, out var layer))
            yield break;
        var (began, reach) = (Stopwatch.GetTimestamp(), false);
        foreach (var step in layer.ReachSteps(found => reach = found))
            yield return step;
        reachMs += MsSince(began);
        yield return null;

        if (!reach)
        {
            Log.Warn($"[{level.data.key}] {part.Id}: no dirt a brush can reach, not a cleaning job");
            layer.Finish(1);
            layer.Update();
            GiveUp(part);
            yield break;
        }
        began = Stopwatch.GetTimestamp();
        layer.Update();
        layer.PrepareReach();
        layer.Show();
        layerMs += MsSince(began);
        Cleaning.dirts[part] = layer;
        making.Remove(part);
        yield return null;
    }

    Dirt? NewLayer(Part part, int place)
    {
        var (record, task, tool) = (part.def, DirtPlan.DirtPlanTask(level.plan, part), Cleaning.ToolFor(part));
        var meshes = DirtPlan.DirtMeshesFor(part.obj, Dirt.MeshesOf(part.obj, record), part.renderers, task, level.index);
        if (meshes.Count == 0)
            return null;
        if (DirtPlan.Misfit(part, tool) is { } reason)
            Log.Warn($"[{level.data.key}] {part.Id} ({record.name}): tool \"{tool}\" means {reason}");

        var layer = making[part] = new Dirt(part.obj, meshes, place + 31 * level.index, part.dirt, oneSide: level.index == 0,
            DirtPlan.Strength(level.data.dirtStrength, task, level.index), DirtPlan.Inside(record, task), record.dirtFade ?? 1,
            record.dirtSides, record.dirtLook, record.dirtBase, record.dirtBase2, record.dirtAll, record.dirtFront, tool);
        layer.comesAgain = true;
        DirtPlan.ApplyDirtTask(layer, task);
        DirtPlan.SizeDirt(layer, task, tool, R);
        return layer;
    }

    void GiveUp(Part part)
    {
        Cleaning.GiveUp(part);
        if (making.Remove(part, out var layer))
            layer.Dispose();
    }
}
