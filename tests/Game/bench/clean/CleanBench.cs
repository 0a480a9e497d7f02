using Testing;

namespace GameTests;

/// <summary>The game as it ships, with a dirty part on the bench. For use inside <c>Rig.Run</c>.</summary>
static class CleanBench
{
    public static readonly string[] ToolNames = ["brush", "sponge", "air", "wire", "vacuum", "scraper", "spray"];

    /// <summary>Opens a job and takes it apart.</summary>
    /// <param name="tool">Takes the place of the tools that the plan names, and brings its own kind of dirt.</param>
    public static Level Open(int job, string? tool = null)
    {
        foreach (var task in LevelPlan.For(GameLevels.KeyAt(job))!.tasks.Where(task => task.tool != null && tool != null))
            (task.tool, task.look) = (tool, null);
        Save.Data.job = job;
        App.RunSteps(Startup.Steps);
        var level = BenchGame.Instance!.Level!;
        _ = level.Shortcuts.CheatSkipTear();
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy && !level.Shortcuts.SkippingTear, seconds: 120);
        return level;
    }

    /// <summary>Brings the first dirty part to the bench, and waits until its tool can be taken.</summary>
    public static Part Fetch(this Level level)
    {
        var part = level.parts.First(part => part.HasDirt);
        _ = level.RepairBench.ToBench(part);
        Rig.Until(() => level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        Rig.Seconds(0.5);
        return part;
    }

    public static Fingertip TakeTool(this Level level, bool mouse = true)
    {
        var hand = new Fingertip(mouse);
        hand.Press(level.world.ToScreen(level.Cleaning.Pose.ToolScreen()!.Value)).MoveNext();
        Rig.Frames();
        return hand;
    }

    /// <summary>A place on the bench part: -1 to 1 across its outline, y down.</summary>
    public static Vector2 OnPart(this Level level, float x, float y)
    {
        var (centre, radius) = level.Cleaning.Audit.BenchPartScreen()!.Value;
        return centre + radius * new Vector2(x, y);
    }

    /// <summary>Moves the tool's tip to a stage point in even steps, one a frame.</summary>
    public static void Sweep(this Fingertip hand, Vector2 tip, int frames)
    {
        var (from, to) = (hand.At, BenchGame.Instance!.World.ToScreen(tip - BenchHands.ToolTipOffset));
        for (int frame = 1; frame <= frames; frame++)
        {
            hand.MoveTo(Vector2.Lerp(from, to, frame / (float)frames));
            Rig.Frames();
        }
    }
}
