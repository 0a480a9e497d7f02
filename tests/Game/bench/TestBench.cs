namespace GameTests;

/// <summary>The whole bench with a <see cref="BoxDevice"/> on it, for use inside <c>Rig.Run</c>.</summary>
static class TestBench
{
    /// <summary>Every one of its twenty jobs is the box device. <paramref name="plan"/> holds the members of its plan's JSON.</summary>
    public static BenchGame Boot(Action<DeviceData>? edit = null, string? plan = null)
    {
        if (plan != null)
            SetPlans($"{{lv: 1, key: '{BoxDevice.Key}', {plan}}}");
        var bench = BenchScene.Build(withDesk: false);
        bench.externalStart = true;
        bench.autoNext = false;
        bench.loadOverride = _ => BoxDevice.Load(BoxDevice.Record().With(record => edit?.Invoke(record)));
        bench.Boot(Screen.Width, Screen.Height);
        bench.order = [.. Enumerable.Repeat(BoxDevice.Key, 20)];
        return bench;
    }

    public static Level Open(int index = 0, Action<DeviceData>? edit = null, string? plan = null)
    {
        var bench = Boot(edit, plan);
        bench.StartJob(index);
        return bench.Level!;
    }

    /// <summary>Puts these entries in the place of the game's own plans.</summary>
    public static void SetPlans(params string[] entries)
    {
        string folder = Directory.CreateDirectory(Files.InData("test content")).FullName;
        File.WriteAllText(Path.Combine(folder, "LevelPlan.json"), $"[{string.Join(",", entries)}]");
        Resources.Folders = [folder, .. Resources.Folders];
        LevelPlan.Reload();
    }

    /// <summary>Runs frames until the sequence has ended.</summary>
    public static void Play(this TweenTask sequence) => Rig.Until(() => sequence.IsCompleted);

    public static void TakeOut(this Level level, params string[] ids)
    {
        foreach (string id in ids)
            level.Moves.Remove(level.byId[id]).Play();
    }

    /// <summary>Takes out all that must come out, and waits for the step to end.</summary>
    public static Level TornDown(this Level level)
    {
        level.Shortcuts.CheatSkipTear().Play();
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
        Rig.Frames();
        return level;
    }

    /// <summary>Waives all cleaning and mending, so that only the rebuilding is left.</summary>
    public static void Mended(this Level level)
    {
        while (!level.Assembling)
            level.Shortcuts.CheatSkipStep().Play();
        level.Still();
    }

    public static string Ids(this IEnumerable<Part> parts) => string.Join(",", parts);
}
