using Testing;

namespace GameTests;

/// <summary>A real job's finale, for use inside <c>Rig.Run</c>.</summary>
static class FinaleBench
{
    /// <summary>The device at its own place in the order of the jobs, which decides whether its show plays.</summary>
    public static Level Open(string key, bool withDesk = false)
    {
        var bench = BenchGame.Instance ?? BenchScene.Build(withDesk);
        (bench.externalStart, bench.autoNext) = (true, false);
        if (bench.Level == null)
            bench.Boot(Screen.Width, Screen.Height);
        bench.order = [.. Enumerable.Repeat(key, LevelPlan.For(key)!.lv)];
        bench.StartJob(bench.order.Count - 1);
        var level = bench.Level!;
        level.parts.FindAll(part => part.def.found != null).ForEach(level.Forget);
        level.onWin = () => { };
        Rig.Frames(2);
        return level;
    }

    /// <summary>Wins the job and runs up to the first frame of its beats.</summary>
    public static void WinWithoutExploding(this Level level)
    {
        ExplodedView.ExplodeFinaleSet = false;
        level.CheatWin();
        Rig.Until(() => level.Finale.Timeline.finaleOn);
    }
}
