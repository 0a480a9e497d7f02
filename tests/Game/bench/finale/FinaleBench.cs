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
        bench.StartJob(bench.JobTotal - 1);
        var level = bench.Level!;
        level.parts.FindAll(part => part.def.found != null).ForEach(level.Forget);
        level.onWin = () => { };
        Rig.Frames(2);
        return level;
    }

    /// <summary>By how many stage units the parts stand over the stage's edge just now; below 0, how far they keep from it.</summary>
    public static float Overhang(this Level level)
    {
        var (stage, most) = (new Vector2(level.world.w, level.world.h), float.MinValue);
        foreach (var (node, mesh) in level.parts.SelectMany(part => Level.MeshesUnder(part.obj, withHidden: false)))
        {
            for (int i = 0; i < mesh.VertexCount; i += 1 + mesh.VertexCount / 40)
            {
                var at = level.world.Project(node.PointToWorld(mesh.Positions[i]));
                var over = Vector2.Max(-at, at - stage);
                most = MathF.Max(most, MathF.Max(over.X, over.Y));
            }
        }
        return most;
    }

    /// <summary>The seconds left of each win mix that is playing.</summary>
    public static List<float> MixesLeft()
    {
        List<(string Name, string, float, float, float, float Left)> live = [];
        GameAudio.Live(live);
        return [.. live.Where(sound => sound.Name == WinMix.Name).Select(sound => sound.Left)];
    }

    /// <summary>Wins the job and runs up to the first frame of its beats.</summary>
    public static void WinWithoutExploding(this Level level)
    {
        ExplodedView.ExplodeFinaleSet = false;
        level.Shortcuts.CheatWin();
        Rig.Until(() => level.Finale.Timeline.finaleOn);
    }
}
