using Newtonsoft.Json;

namespace Workshop.Making;

/// <summary>Plans the devices' exploded views ahead, by building each job in the game itself. It needs no modelling program.</summary>
public static class FinaleBaker
{
    /// <summary>Bakes the plans of these devices, and drops those of devices that are gone. The engine is started afresh.</summary>
    /// <param name="keys">None: all devices.</param>
    /// <param name="again">Also where the plan is up to date.</param>
    public static void Bake(Folders folders, IReadOnlyCollection<string>? keys, bool again)
    {
        App.Stop();
        App.Start(new NoWindow());
        var plans = FinalePlans.All.ToDictionary();
        var jobs = LevelPlan.All().Where(job => job.lv <= FinalePlans.Levels).ToList();
        var bench = BenchScene.Build(withDesk: false);
        (bench.externalStart, bench.autoNext) = (true, false);
        bench.Boot(Screen.Width, Screen.Height);

        foreach (var job in jobs.Where(job => keys?.Contains(job.key) != false))
        {
            bench.order = [.. Enumerable.Repeat(job.key!, job.lv)];
            bench.StartJob(job.lv - 1);
            if (bench.Level is not { } level)
                continue;
            if (!again && FinalePlans.For(job.key, level.Finale.Exploded.exPlanHash) is { } current)
            {
                Keep(current);
                continue;
            }
            var plan = PlanOf(level);
            Keep(plan);
            Console.WriteLine($"{job.key}: finale baked: {level.Finale.Exploded.ExplodeInfo}");
            bench.ReleaseJob();
            App.Frame();

            // A merge may have left others of the same device.
            void Keep(FinalePlans.Plan plan) =>
                plans = plans.Where(old => DeviceOf(old.Key) != job.key).Append(new($"{job.key}|{plan.hash}", plan)).ToDictionary();
        }

        // All lines have one form, after an empty first entry: whatever lines a merge takes from either side, the file is sound.
        var lines = jobs.SelectMany(job => plans.Where(plan => DeviceOf(plan.Key) == job.key))
            .Select(plan => $",\"{plan.Key}\":{JsonConvert.SerializeObject(plan.Value)}\n");
        Files.Write(Path.Join(folders.Made, FinalePlans.Resource + ".json"),
            $"{{\"version\":{FinalePlans.Version},\"plans\":{{\"\":{{}}\n{string.Concat(lines)}}}}}\n");
    }

    static string DeviceOf(string planKey) => planKey.Split('|')[0];

    /// <summary>The device as it is at its job's end: without the lost things in it, and turned to the light.</summary>
    static FinalePlans.Plan PlanOf(Level level)
    {
        level.parts.FindAll(part => part.def.found != null).ForEach(level.Forget);
        level.device.LocalRotation = level.Finale.FinishRotation;
        return level.Finale.Exploded.BakeFinale() ?? throw new WorkshopException($"The finale of {level.data.key} can't be baked.");
    }
}
