namespace Velmora.Tools;

/// <summary>
/// The developer's row at the foot of the screen, with its pickers and the controls of the automatic player. It is there for the whole
/// run, but builds nothing before it is first shown: a player pays nothing for it.
/// </summary>
public sealed partial class Cheats
{
    const int Order = 23, PickOrder = 55, AutoOrder = 30001;

    public readonly GameFlow flow;

    /// <summary>The automatic player. It works without the row.</summary>
    public readonly LiveAuto auto;

    static string? buildId;

    static Cheats() => App.Stopped += () => (buildId, Instance) = (null, null);

    public Cheats(GameFlow flow)
    {
        (this.flow, Instance) = (flow, this);
        CheatAccess.TopUp();
        CheatView.PickerOpen = () => PickerOpen;
        auto = flow.Node.GetOrAdd<LiveAuto>();
        (auto.flow, auto.cheats) = (flow, this);
        UiInput.OverlayClaims += ClaimsOverGame;
    }

    public static Cheats? Instance { get; private set; }

    /// <summary>The row is wanted and may be seen.</summary>
    public static bool RowOn => CheatAccess.On && Save.Data.cheatRow && !CheatView.UiHidden && !CheatView.Shooting;

    /// <summary>What the build step says of this build, after a blank.</summary>
    public static string BuildId => buildId ??= Resources.Text("build_id") is { } text ? " " + text.Trim() : "";

    internal static float SafeBottom => UiKit.World?.safeBottom ?? 0;

    static float SafeTop => UiKit.World?.safeTop ?? 0;

    /// <summary>On to the next playable job, or back with -1; in a testers' pack, to its next device.</summary>
    public void Step(int d)
    {
        if (TestPack.Active)
            PackPlay.Play(flow, TestPack.At + d);
        else if (Neighbour(d) is >= 0 and var job && job != flow.JobIndex)
            flow.StartLevel(job);
    }

    /// <summary>The list goes round; -1 when nothing in it is playable.</summary>
    public int Neighbour(int d)
    {
        int count = GameFlow.JobCount;
        var jobs = Enumerable.Range(1, Math.Max(0, count)).Select(step => Wrapped(flow.JobIndex + step * d, count));
        return jobs.Where(GameLevels.Playable).DefaultIfEmpty(-1).First();
    }

    internal static int Wrapped(int index, int count) => (index % count + count) % count;
}
