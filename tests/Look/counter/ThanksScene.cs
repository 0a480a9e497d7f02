using Testing;

namespace Look;

/// <summary>A customer's thanks, with the mended device on the counter.</summary>
sealed class ThanksScene(int job) : Exhibit
{
    public ThanksScene() : this(0) { }

    public override string Name => $"thanks-{job + 1}";
    public override IEnumerable<Exhibit> Variants => Enumerable.Range(0, 36).Select(static job => new ThanksScene(job));

    protected override void Show()
    {
        Velmora.Player.Save.Data.job = job;
        App.RunSteps(Startup.WithStory);
        var flow = GameFlow.Instance!;
        TapUntil(() => flow.StepReady);
        var level = flow.Level!;
        level.parts.FindAll(FoundItems.IsFound).ForEach(level.FoundItems.RecallFound);
        level.CheatWin();
        TapUntil(() => flow.counter.Beat == "handback");
        Rig.Until(() => flow.talk.LineOut);
        Rig.Seconds(1);

        void TapUntil(Func<bool> reached) => Rig.Until(() =>
        {
            flow.AutoAdvance();
            return reached();
        }, seconds: 90);
    }
}
