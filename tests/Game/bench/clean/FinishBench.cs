using Newtonsoft.Json.Linq;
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

    /// <summary>Before the job is opened: makes a part painted metal, so badly chipped that it must be sanded.</summary>
    public static void Chip(int job, string part)
    {
        string path = $"{DeviceLoader.ModelDir}/{GameLevels.KeyAt(job)}.json";
        var record = JObject.Parse(Resources.Text(path)!);
        record["parts"]!.Single(each => (string?)each["id"] == part)["wear"] =
            JToken.Parse("[{kind: 'chipped', amount: 0.9, on: 'paint'}]");
        string folder = Path.Join(Files.DataFolder, "content");
        Files.Write(Path.Join(folder, path), System.Text.Encoding.UTF8.GetBytes(record.ToString()));
        Resources.Folders = [folder, .. Resources.Folders];
    }

    public static List<LevelPlan.Task> TasksOf(int job) => LevelPlan.For(GameLevels.KeyAt(job))!.tasks;

    /// <summary>Brings a part to the bench, and waits until its tool can be taken.</summary>
    public static Part Fetch(this Level level, string id)
    {
        _ = level.RepairBench.ToBench(level.byId[id]);
        Rig.Until(() => level.RepairBench.benchPart?.Id == id && level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        Rig.Seconds(0.5);
        return level.byId[id];
    }

    /// <summary>Of the places that the stage has still to work on, the one nearest to a place on the bench part.</summary>
    public static Vector2 WornNear(this Level level, float x, float y) =>
        level.Refinishing.RefinishScreenPoints(17).MinBy(at => Vector2.Distance(at, level.OnPart(x, y)));

    /// <summary>Lets the scripted player go on until the condition holds, be it in the middle of a stroke.</summary>
    public static void WorkUntil(this Level level, Func<bool> condition, bool mouse = true)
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
