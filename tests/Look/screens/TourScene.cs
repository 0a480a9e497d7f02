/*
 * Plays one whole job through the real GameFlow and takes a numbered picture at each stage. The
 * order of the steps is the order of the game: story, parcel, bench, taking apart, a sample of
 * cleaning and of a puzzle, finale, bill and next day. Between pictures the scene waits on the
 * game's own state, then lets a short fixed time pass for movement to settle. TapUntil drives the
 * parts that wait for the player, while MatBench, AutoPlayer and the level's shortcuts do the work
 * at the bench.
 */
using GameTests;
using Testing;
using Velmora.MiniGames;

namespace Look;

/// <summary>
/// "tour-N": a picture of each kind of screen that job N leads through, from the launch to the next day's card, or to the one after the last
/// job. With "-size W H" in any window.
/// </summary>
sealed class TourScene(int job) : Exhibit
{
    public TourScene() : this(0) { }

    public override string Name => $"tour-{job + 1}";
    /// <summary>
    /// Jobs count from 0 and names from 1, so these are tour-1 to tour-36.
    /// </summary>
    public override IEnumerable<Exhibit> Variants => Enumerable.Range(0, 36).Select(static job => new TourScene(job));

    protected override void Show()
    {
        // The job has to be in the save before the start-up steps run, because the game is started
        // from there and no job is passed to it.
        Velmora.Player.Save.Data.job = job;
        App.RunSteps(Startup.WithStory);
        var flow = GameFlow.Instance!;
        Rig.Seconds(1.5);
        Shoot("01-start");
        TapUntil(() => flow.talk.LineOut);
        Rig.Seconds(0.5);
        Shoot("02-talk");
        TapUntil(() => flow.counter.Beat == "boxwait");
        Rig.Seconds(0.5);
        Shoot("03-parcel");
        TapUntil(() => flow.StepReady);
        Rig.Seconds(1.5);
        Shoot("04-bench");

        var level = flow.Level!;
        int parts = level.parts.Count(level.Order.TearSet.Contains);
        // Stops as soon as more than half of the parts to be removed are out: with 8 parts that is
        // 5, since 2 * 4 is not more than 8.
        MatBench.TakeApart(level, enough: () => 2 * level.parts.Count(part => level.Order.TearSet.Contains(part) && !part.inDevice) > parts);
        Rig.Seconds(1);
        Shoot("05-half");
        MatBench.TakeApart(level);
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
        Rig.Seconds(2.5);
        Shoot("06-apart");
        // A part that is dirty but whole here, and one that is broken but clean below, show each
        // kind of work by itself. A job without such a part has no "07" picture of that kind.
        if (level.parts.Find(part => part is { HasDirt: true, broken: false }) is { } dirty)
        {
            ToBench(dirty);
            Rig.Seconds(2);
            Shoot("07-clean");
            _ = level.RepairBench.PutBack();
            Rig.Until(() => !level.AnyBusy);
        }
        if (level.parts.Find(part => part is { HasDirt: false, broken: true }) is { } broken)
        {
            ToBench(broken);
            Rig.Until(() => MiniGames.IsOpen);
            // The bench behind it is taken from the first frame that is drawn.
            Rig.Picture().Destroy();
            Rig.Seconds(1.5);
            Shoot("07-puzzle");
            Routines.Start(AutoPlayer.Play(MiniGameView.Current!));
            Rig.Until(() => !MiniGames.IsOpen && !level.AnyBusy, seconds: 120);
        }

        // Skips whatever work is left, step by step. Once the phase is Done the wait no longer
        // asks for AnyBusy to clear, so the finale can begin at once.
        while (level.phase != Phase.Done)
        {
            var step = level.Shortcuts.CheatSkipStep();
            Rig.Until(() => step.IsCompleted && (level.phase == Phase.Done || !level.AnyBusy), seconds: 60);
        }
        Rig.Until(() => level.Finale.Timeline.finaleOn, seconds: 60);
        foreach (int moment in (int[])[1, 2, 3])
        {
            Rig.Seconds(1.3);
            Shoot($"08-finale{moment}");
        }
        Rig.Until(() => flow.extras.DoneShown, seconds: 60);
        Rig.Seconds(0.6);
        Shoot("09-done");
        TapUntil(() => flow.counter.Beat == "handback");
        Rig.Until(() => flow.talk.LineOut);
        Rig.Seconds(0.7);
        Shoot("10-thanks");
        TapUntil(() => flow.bill.Up);
        Rig.Seconds(4);
        Shoot("11-bill");
        // After the last job no day card comes, so the notice that there are no more jobs ends the
        // wait too.
        TapUntil(() => flow.dayCard.Up || flow.NoJobsUp);
        Rig.Seconds(1);
        Shoot("12-next-day");

        // The last part still stands where the device stood.
        void ToBench(Part part) => _ = part.inDevice ? level.Moves.Remove(part) : level.RepairBench.ToBench(part);

        // Tests the goal before it advances, so a state already reached gets no further tap that
        // would carry the game past it.
        void TapUntil(Func<bool> reached) => Rig.Until(() =>
        {
            if (reached())
                return true;
            flow.AutoAdvance();
            return false;
        }, seconds: 90);
    }
}
