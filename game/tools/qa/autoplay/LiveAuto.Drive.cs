using System.Collections;

namespace Velmora.Tools;

// From job to job: the counter, the bench, Done, the pick-up and the bill. Pauses are seconds of the fast clock, limits are real ones.
public sealed partial class LiveAuto
{
    const float FirstLook = 1.6f;

    /// <summary>Another job has taken the place of the one that is being played.</summary>
    bool Gone => flow!.JobIndex != job || flow.Level != startLevel;

    bool BillGone => !flow!.bill.Up || flow.JobIndex != job;

    static double SpeedSeconds => MiniGames.Speed.Ms / 1000;

    IEnumerator Drive()
    {
        yield return null;
        while (true)
        {
            yield return Autoplay.Flatten(Play());
            if (LastEnd != "")
            {
                End(LastEnd);
                yield break;
            }
            int finished = job;
            yield return Until(() => OnTo(finished) && !flow!.dayCard.Up, 40);
            if (!OnTo(finished))
            {
                End(Done);
                yield break;
            }
            bench!.Log($"job {finished + 1} done; on to job {flow!.JobIndex + 1} {flow.Level!.data.key}");
            TakeJob();
        }
    }

    bool OnTo(int finished) => flow is { JobIndex: >= 0, Level: not null } && flow.JobIndex != finished;

    /// <summary>A routine can't stop itself.</summary>
    void End(string why)
    {
        co = null;
        Stop(why);
    }

    void TakeJob()
    {
        (job, startLevel, t0) = (flow!.JobIndex, flow.Level, Clock.UnscaledTime);
        startLevel?.Hands.ReleaseAll(Level.Now);
        flow.game.ignoreInput = WhoPlays.AutoRun = true;
    }

    /// <summary>One job, from its present state to its bill. It leaves a reason in <see cref="LastEnd"/> when the run must end.</summary>
    IEnumerator Play()
    {
        yield return Serve(() => flow!.StepReady);
        if (Gone)
        {
            LastEnd = JobChanged;
            yield break;
        }
        yield return PlayBench();
        // The testers' pack goes on to its next device by itself.
        if (LastEnd != "" || flow!.studioWon != null)
            yield break;

        yield return Until(() => flow.extras.DoneShown || flow.bill.Up || Gone, 15);
        if (flow.extras.DoneShown)
            yield return TapOn(after: 0.8f);
        yield return Serve(() => flow.bill.Up);
        if (flow.bill.Up)
            bench!.Log($"job {job + 1}: the bill");
        yield return Until(() => BillGone, 20);
        yield return Until(() => flow.dayCard.Up || flow.JobIndex != job, 6);
    }

    /// <summary>A scene at the counter.</summary>
    IEnumerator Serve(Func<bool> over)
    {
        double end = Clock.UnscaledTime + SceneSeconds;
        return CounterWalk.Until(() => over() || Gone || Clock.UnscaledTime >= end, flow!, awaits => awaits switch
        {
            // Nobody else would turn the comic's pages.
            Awaits.Talk or Awaits.Comic => TapOn(after: 0.9f, rest: 0.2f),
            Awaits.Parcel => TapOn(after: 1, rest: 0.3f),
            Awaits.Done => TapOn(after: 0.5f),
            _ => null,
        });
    }

    IEnumerator PlayBench()
    {
        if (flow!.Level is not { } level || level.phase == Phase.Done)
            yield break;
        level.autoMode = false;
        // A new job first turns its device to the player.
        yield return bench!.Until(() => level.time > FirstLook && !level.Busy, 3);
        yield return bench!.PlayBench(level, job + 1);
        if (level.phase == Phase.Done)
        {
            bench.Log($"job {job + 1} done in {level.time:0.0} s, {level.stats.mistakes} slips, {bench.misses} misses");
            yield break;
        }
        bench.Log($"job {job + 1}: NOT finished (phase {level.phase})");
        LastEnd = Gone ? JobChanged : NotFinished;
    }

    IEnumerator TapOn(float after, float rest = 0)
    {
        yield return Wait(after);
        flow!.AutoAdvance();
        yield return Wait(rest);
    }

    static IEnumerator Wait(float sec)
    {
        for (double end = SpeedSeconds + sec; SpeedSeconds < end;)
            yield return null;
    }

    static IEnumerator Until(Func<bool> ok, float max)
    {
        for (double end = Clock.UnscaledTime + max; !ok() && Clock.UnscaledTime < end;)
            yield return null;
    }
}
