using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// How much of what a quick hand asks for is lost: the <see cref="HastyPlayer"/> plays the jobs that "-hastyjobs" lists. "-hastyseed N"
/// plays them in another way, "-hastyall" writes down every act.
/// </summary>
public sealed class HastyProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    /// <summary>Of so many acts, fewer than one may be lost.</summary>
    const int OneIn = 200;

    readonly SortedDictionary<string, (int tried, int lost)> kinds = [];

    protected override string Tag => "hasty";
    protected override string ReportName => "hasty.txt";

    protected override IEnumerator Walk()
    {
        yield return JobOnBench();
        foreach (int job in JobsAfter("-hastyjobs", [Level.index + 1]))
        {
            if (Level.index != job - 1)
                yield return StartJob(job);
            yield return Play(job);
        }
    }

    IEnumerator Play(int job)
    {
        var level = Level;
        var player = new HastyPlayer(level, 1000 * Switches.Int("-hastyseed", 1) + job);
        yield return player.Play();
        string name = $"job {job,2} {level.data.key,-14}";
        foreach (var act in player.Judge.Acts)
        {
            if (act.outcome == Outcome.Lost)
                Log($"lost  {name} {act}");
            else if (Switches.Has("-hastyall"))
                Log($"{act.outcome.ToString().ToLowerInvariant(),-8} {name} {act}");
            if (act.outcome is Outcome.Replaced or Outcome.Open)
                continue;
            var (tried, lost) = kinds.GetValueOrDefault(act.kind);
            kinds[act.kind] = (tried + 1, lost + (act.outcome == Outcome.Lost ? 1 : 0));
        }
        Log($"{name} {player.Judge.Acts.Count} acts made in {level.time:0} s, helped {player.Helped} times");
        if (level.phase != Phase.Done)
            Fail($"FAIL: job {job} stays at {level.StepNow}");
    }

    protected override void Conclude()
    {
        foreach (var (kind, (tried, lost)) in kinds)
            Log($"{kind,-24} tried {tried,4}  lost {lost,4}");
        int acts = kinds.Values.Sum(static kind => kind.tried), missed = kinds.Values.Sum(static kind => kind.lost);
        Log($"{acts} acts, {missed} lost");
        if (missed * OneIn >= acts)
            Fail($"too many: fewer than 1 in {OneIn} may be lost");
    }
}
