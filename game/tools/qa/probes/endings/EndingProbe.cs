/*
 * Takes the jobs given by "-endjobs" from the win to the bench of the next job, or follows the
 * auto play through the same stretch. Walk starts Watch beside itself and then runs Ending for one
 * job after another. Ending goes through PickUp, NextJob and ToBench in that order, and Audit is
 * called on the way while a screen is up. PickUp, NextJob and ToBench carry their own time limits,
 * so a screen that doesn't come ends in a Fail and not in endless waiting. Touches are given in
 * stage coordinates and turned into screen ones just before the press.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Plays the ends of jobs and the screens that follow them, by touching the screen, and audits each screen's buttons and texts. Beside
/// "-autoplay" it touches nothing and only watches.
/// </summary>
public sealed partial class EndingProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    readonly bool watching = FlowAutoplay.Asked;
    readonly bool shots = Switches.Has("-endshots");

    protected override string Tag => "endingprobe";
    protected override string ReportName => $"endingcheck-{Suffix}.txt";
    /// <summary>
    /// Beside the auto play, BesideThePlayer ends the program itself once the player has finished.
    /// </summary>
    protected override bool Quits => !watching;

    /// <summary>
    /// Counts from 1, as the job numbers in the switches and the log do; flow.JobIndex and
    /// StartLevel count from 0.
    /// </summary>
    int Job => flow.JobIndex + 1;
    float StageW => flow.World.w;

    protected override IEnumerator Walk()
    {
        // Has to come before the first Log and before Watch, as both stamp their times with Now.
        t0 = Clock.Real;
        var jobs = JobsAfter("-endjobs", []);
        Gpu.Start();
        StartRoutine(Watch());
        Log($"tier {Quality.Tier}, phone {Quality.Phone}, {Gpu.Api} {Gpu.Name}, screen {Screen.Width}x{Screen.Height}, "
            + $"lang {Lang.Id}, auto {watching}");

        if (watching)
        {
            yield return BesideThePlayer();
            yield break;
        }
        // Both ways out of the bill get played: job 4 taps it away, job 3 waits for it to go by
        // itself.
        foreach (int job in jobs)
            yield return Ending(job, tapBill: job % 2 == 0);
        if (Switches.Has("-endmeta"))
            yield return Meta();
    }

    protected override void Conclude() => Report();

    IEnumerator BesideThePlayer()
    {
        // The pattern also fails on null, so the loop ends when the player is gone as well as when
        // it has finished.
        while (Scene.First<FlowAutoplay>() is { finished: false })
        {
            if (flow.Level is { } level && (level.Finale.Timeline.finaleOn || level.phase == Phase.Done))
                yield return Ending(level.index + 1, tapBill: false);
            yield return null;
        }
        App.Quit();
    }

    /// <summary>From the win to the next job's bench.</summary>
    IEnumerator Ending(int job, bool tapBill)
    {
        if (!watching)
        {
            // A job that is already the current one isn't started again.
            if (job != Job)
                flow.StartLevel(job - 1);
            yield return ToBench(job);
            if (flow.Level == null)
            {
                Fail($"FAIL: job {job}: no level");
                yield break;
            }
            yield return Wait(1.5f);
        }

        Begin($"job{job:00}_{Level.data.key}");
        Log($"job {job} {Level.data.key}: {(watching ? "finished by the auto play" : "won (CheatWin)")}, cash ${Economy.Cash}");
        if (!watching)
            Level.Shortcuts.CheatWin();
        // Any of three things ends the wait: the done button, a bill that came without it, or a
        // job that has already changed.
        yield return Until(() => flow.extras.DoneShown || flow.bill.Up || Job != job, 25);
        // Beside the auto play the button is left to the player.
        if (!watching && flow.extras.DoneShown)
        {
            yield return Wait(0.8f);
            Audit("done button");
            yield return Tap(flow.extras.DoneCentre, "Done");
            yield return Wait(0.1f);
            Log($"  after the Done tap: done shown {flow.extras.DoneShown}, cinematic {flow.Cinematic}");
        }
        yield return PickUp(job);

        Log($"  bill up {flow.bill.Up}, cash ${Economy.Cash}");
        if (flow.bill.Up)
        {
            yield return Wait(2.2f);
            Audit("bill");
            if (tapBill)
                yield return Tap(new(StageW / 2, 600), "bill");
        }
        // Passes at once if no bill came; otherwise it covers both the tap and the bill that
        // leaves by itself.
        yield return Until(() => !flow.bill.Up, 15);
        double billGone = Clock.Real;
        yield return NextJob(job);
        Log($"  next job {Job} after {Clock.Real - billGone:0.00} s; cash ${Economy.Cash}");
        // Running out of jobs is a proper end, so only a job that stays current while others are
        // up counts as a failure.
        if (Job == job && !flow.NoJobsUp)
            Fail($"FAIL: job {job} is over, and no other begins");

        // The auto play finds its own way to the bench, so here it is only waited for.
        if (watching)
            yield return Until(() => flow.StepReady, 120);
        else if (!flow.NoJobsUp)
            yield return ToBench(Job);
        yield return Wait(1);
        End();
    }

    /// <summary>The shop's news may come first.</summary>
    IEnumerator NextJob(int job)
    {
        const double Patience = 30;
        // Each piece of news that is closed renews the patience: a tap finished at second 10 moves
        // the limit from 30 to 40.
        for (double giveUp = Clock.Real + Patience; Job == job && !flow.NoJobsUp && Clock.Real < giveUp;)
        {
            if (watching || flow.newIn.CloseCentre is not { } close)
            {
                yield return null;
                continue;
            }
            yield return Wait(0.8f);
            Audit("new in the shop");
            yield return Tap(close, "new in the shop");
            giveUp = Clock.Real + Patience;
        }
    }

    IEnumerator PickUp(int job)
    {
        double giveUp = Clock.Real + 90;
        // CounterWalk reports what the flow awaits and gets back a routine to answer it, or null
        // for nothing to do. Only talk is answered, and only when the probe itself plays.
        yield return CounterWalk.Until(() => flow.bill.Up || Clock.Real >= giveUp || Job != job, flow,
            awaits => awaits == Awaits.Talk && !watching ? Hear("pick-up talk", look: 0.9f) : null);
        // A job that changed without showing a bill isn't failed here; a wait that ran out of its
        // 90 seconds is.
        if (!flow.bill.Up && Job == job)
            Fail($"FAIL: job {job} was picked up, and no bill comes");
    }

    /// <summary>
    /// The talk's name is also its audit key, so pick-up and counter talk are each checked once per
    /// language. The line is logged before the tap, which is meant to move on to the next.
    /// </summary>
    IEnumerator Hear(string talk, float look)
    {
        yield return Wait(look);
        Audit(talk);
        Log($"  line out: \"{flow.talk.LineText}\"");
        yield return Tap(new(StageW / 2, 700), "talk (next line)");
        yield return Wait(0.25f);
    }

    /// <summary>Through the screens on the way, each by its own tap.</summary>
    IEnumerator ToBench(int job)
    {
        // Without a level the sum is null, which equals no job, so this is false then.
        bool Ready() => flow.StepReady && flow.Level?.index + 1 == job;
        double giveUp = Clock.Real + 120;
        // Once the day card has been audited in this language its case no longer matches, and it
        // gets no answer.
        yield return CounterWalk.Until(() => Ready() || Clock.Real >= giveUp, flow, awaits => awaits switch
        {
            Awaits.DayCard when !Audited("day card") => LookAtDay(),
            Awaits.Comic => SkipComic(),
            Awaits.Talk => Hear("counter talk", look: 0.7f),
            Awaits.Parcel => OpenParcel(),
            _ => null,
        });
        if (Ready())
            Log($"  bench of job {job} ready True");
        else
            Fail($"FAIL: the bench of job {job} doesn't get ready: {State()}");
    }

    IEnumerator LookAtDay()
    {
        yield return Wait(0.5f);
        Audit("day card");
    }

    IEnumerator SkipComic()
    {
        flow.comic.Skip();
        yield return null;
    }

    IEnumerator OpenParcel()
    {
        yield return Wait(0.8f);
        // Asked only after the wait, so the tap goes to where the parcel is now; without a parcel
        // there is no tap.
        if (flow.counter.ParcelStage is { } parcel)
            yield return Tap(parcel, "parcel");
        yield return Wait(0.5f);
    }

    Vector2 Screen0(Vector2 stage) => flow.World.ToScreen(stage);

    IEnumerator Tap(Vector2 stage, string what)
    {
        // What lies there is logged before the press, since the press may change it.
        Log($"tap {what} at ({stage.X:0},{stage.Y:0}): hits {UiInput.Describe(stage)}");
        var finger = TouchScreen.Press(Screen0(stage));
        // The finger stays down for three frames so that the game can see it held, and the frame
        // after the lift lets it take in the release.
        yield return Frames(3);
        finger.Lift();
        yield return null;
    }

    /// <param name="frames">The moves on the way; then the finger lifts.</param>
    IEnumerator Swipe(Vector2 from, Vector2 to, int frames)
    {
        var finger = TouchScreen.Press(Screen0(from));
        for (int i = 1; i <= frames; i++)
        {
            yield return null;
            // On the last step the fraction is 1, so the finger stands exactly at the target for a
            // frame before it lifts.
            finger.MoveTo(Screen0(Vector2.Lerp(from, to, (float)i / frames)));
        }
        yield return null;
        finger.Lift();
        yield return null;
    }

    /// <summary>Flicks a list on and back. It follows the finger and coasts on.</summary>
    IEnumerator Fling(Rect list, Func<float> now, string what, float dy)
    {
        for (int flick = 1; flick <= 2; flick++)
        {
            int sign = flick == 1 ? 1 : -1;
            // The first flick starts below the centre and goes up, the second the other way round.
            // A list 300 high starts 105 off its centre; one 500 high would give 175 and is held
            // to 140.
            var from = new Vector2(list.Centre.X, list.Centre.Y + sign * MathF.Min(0.35f * list.Height, 140));
            float before = now();
            yield return Swipe(from, from - new Vector2(0, sign * dy), 12);
            float released = now();
            yield return Wait(1.4f);
            Log($"  {what} fling {flick}: scroll {before:0} -> {released:0} at release -> {now():0} after coasting");
            // Only the first flick has to raise the scroll value; the second brings the list back.
            if (flick == 1 && released <= before)
                Fail($"  FAIL: {what} doesn't follow the finger");
        }
    }
}
