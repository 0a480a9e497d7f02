using Testing;

namespace GameTests;

/// <summary>The bench with one of the game's own devices on it, for the mat's tests, pictures and budget.</summary>
static class MatBench
{
    /// <summary>The default window, a tall phone, a tablet and a monitor.</summary>
    public static readonly (int width, int height)[] Windows = [(475, 844), (390, 844), (633, 844), (1500, 844)];

    /// <summary>The device as the job that it is in the game.</summary>
    public static Level Open(string key, int width, int height)
    {
        Screen.Resize(width, height);
        var bench = BenchGame.Instance ?? BenchScene.Build();
        (bench.externalStart, bench.autoNext) = (true, false);
        if (bench.Level == null)
            bench.Boot(width, height);
        bench.ReleaseJob();
        Rig.Frames();
        int job = Math.Max(0, GameLevels.IndexOf(key));
        bench.order = [.. Enumerable.Repeat(key, job + 1)];
        bench.StartJob(job);
        return bench.Level!;
    }

    /// <summary>As a player does it: by touch, turning the device to each part.</summary>
    public static void PlayApart(Level level, Action? eachFrame = null)
    {
        var player = new ScriptedPlayer(level);
        var playing = Routines.Start(player.Play(enough: () => level.Order.TornAll));
        Rig.Until(() =>
        {
            eachFrame?.Invoke();
            return playing.Done;
        }, seconds: 600);
        if (player.Failure != null)
            throw new InvalidOperationException(player.Failure);
    }

    /// <summary>Without turning the device; of several parts that could be next, the first or the last.</summary>
    public static void TakeApart(Level level, bool lastFirst = false, Func<bool>? enough = null)
    {
        while (enough?.Invoke() != true && NextOff(level) is [var first, ..] and [.., var last])
            TakeOff(level, lastFirst ? last : first);
    }

    static List<Part> NextOff(Level level) => level.parts.FindAll(part => level.Order.TearSet.Contains(part) && level.Order.CanRemove(part));

    static void TakeOff(Level level, Part part)
    {
        var removal = level.Moves.Remove(part);
        Rig.Until(() =>
        {
            // A found item waits for a tap.
            if (level.FoundItems.foundShown != null)
                TouchScreen.Tap(Screen.Size / 2);
            return removal.IsCompleted && !level.AnyBusy;
        });
    }

    /// <summary>By a hand that lets each part go wherever the dice say.</summary>
    public static void Scatter(Level level, Random dice)
    {
        var world = level.world;
        while (NextOff(level) is [var part, ..])
        {
            if (part.screw || part == level.RepairBench.LastWithIssue() || FoundItems.IsFound(part))
                TakeOff(level, part);
            else
                CarryOff(level, part, new Vector2(world.w * dice.NextSingle(), float.Lerp(world.playRect.y, world.h, dice.NextSingle())));
        }
    }

    /// <summary>Pulls the part out, carries it until its middle shows there, and lets it go.</summary>
    public static void CarryOff(Level level, Part part, Vector2 to)
    {
        var (from, finger) = (level.world.Project(level.PartCentre(part)), to - Carrying.CarryOffset);
        level.Hands.Down(0, from.X, from.Y, Level.Now);
        level.Carrying.PullOut(part, from.X, from.Y);
        level.Hands.Move(0, finger.X, finger.Y);
        Rig.Frames(20);
        level.Hands.Up(0, finger.X, finger.Y, Level.Now);
        Rig.Until(() => !level.AnyBusy);
    }
}
