namespace Velmora.Tools;

/// <summary>
/// The developer's row at the foot of the screen, with its pickers and the controls of the automatic player. It is there for the whole
/// run, but builds nothing before it is first shown: a player pays nothing for it.
/// </summary>
public sealed partial class Cheats
{
    const int Order = 23, PickOrder = 55, AutoOrder = 30001;
    const int Allowance = 10000;

    public readonly GameFlow flow;

    /// <summary>The automatic player. It works without the row.</summary>
    public readonly LiveAuto auto;

    static string? buildId;

    static Cheats() => App.Stopped += () => buildId = null;

    public Cheats(GameFlow flow)
    {
        this.flow = flow;
        TopUp();
        auto = flow.Node.GetOrAdd<LiveAuto>();
        (auto.flow, auto.cheats) = (flow, this);
        BenchGame.OverlayClaims += ClaimsOverGame;
    }

    /// <summary>This is a developer's installation, and the developer doesn't want to play as a player just now.</summary>
    public static bool On => CheatAccess.Granted && Save.Data.cheat;

    /// <summary>The row is wanted and may be seen.</summary>
    public static bool RowOn => On && Save.Data.cheatRow && !CheatView.UiHidden && !CheatView.Shooting;

    /// <summary>What the build step says of this build, after a blank.</summary>
    public static string BuildId => buildId ??= Resources.Text("build_id") is { } text ? " " + text.Trim() : "";

    internal static float SafeBottom => UiKit.World?.safeBottom ?? 0;

    static float SafeTop => UiKit.World?.safeTop ?? 0;

    /// <summary>With the cheats on, the player has at least 10,000 in cash.</summary>
    public static void TopUp()
    {
        if (On)
            Economy.Add(Allowance - Economy.Cash, Economy.Cheat, null);
    }

    /// <summary>Whether the device of the job with that index is present in this build. Loads nothing.</summary>
    public static bool Playable(int job)
    {
        if (job < 0 || job >= GameFlow.JobCount)
            return false;
        string? key = JobInfo.At(job)?.key;
        return DeviceLoader.HasBundle(key) || GameLevels.BaseOf(key) is not { } model || DeviceLoader.CanLoad(model);
    }

    /// <summary>On to the next playable job, or back with -1; in a testers' pack, to its next device.</summary>
    public void Step(int d)
    {
        if (TestPack.Active)
            TestPack.Play(flow, TestPack.At + d);
        else if (Neighbour(d) is >= 0 and var job && job != flow.JobIndex)
            flow.StartLevel(job);
    }

    /// <summary>The list goes round; -1 when nothing in it is playable.</summary>
    public int Neighbour(int d)
    {
        int count = GameFlow.JobCount;
        var jobs = Enumerable.Range(1, Math.Max(0, count)).Select(step => Wrapped(flow.JobIndex + step * d, count));
        return jobs.Where(Playable).DefaultIfEmpty(-1).First();
    }

    internal static int Wrapped(int index, int count) => (index % count + count) % count;
}
