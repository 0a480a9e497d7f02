using Testing;

namespace GameTests;

/// <summary>Jobs with a tool skin or a refinish that their plans don't have. For use inside <c>Rig.Run</c>.</summary>
static class FinishBench
{
    /// <summary>Opens a job whose dirty parts all take this skin.</summary>
    public static Level WithSkin(int job, string skin)
    {
        foreach (var task in TasksOf(job))
            task.toolSkin = skin;
        return CleanBench.Open(job, ToolSkins.Get(skin)!.replaces[0]);
    }

    /// <summary>Opens a job in which these parts are to be refinished.</summary>
    public static Level WithRefinish(int job, params string[] parts)
    {
        TasksOf(job).AddRange(parts.Select(part => new LevelPlan.Task { part = part, tool = "refinish" }));
        return CleanBench.Open(job);
    }

    public static List<LevelPlan.Task> TasksOf(int job) => LevelPlan.For(GameLevels.KeyAt(job))!.tasks;

    /// <summary>Brings a part to the bench, and waits until its tool can be taken.</summary>
    public static Part Fetch(this Level level, string id)
    {
        _ = level.ToBench(level.byId[id]);
        Rig.Until(() => level.benchPart?.Id == id && level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        Rig.Seconds(0.5);
        return level.byId[id];
    }

    /// <summary>Lets the scripted player go on until the condition holds, and takes the tool out of its hand.</summary>
    public static void PlayUntil(this Level level, Func<bool> condition, bool mouse = true)
    {
        var hand = new Fingertip(mouse);
        var player = new ScriptedPlayer(level, hand);
        var playing = Routines.Start(player.Play(enough: condition));
        Rig.Until(() => condition() || playing.Done, seconds: 240);
        playing.Stop();
        hand.LetGo();
        Rig.Frames();
        if (!condition())
            throw new InvalidOperationException($"The player has given up: {player.Failure}");
    }
}
