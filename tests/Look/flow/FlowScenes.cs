using Testing;

namespace Look;

/// <summary>From the first job's bill to the second job's customer.</summary>
sealed class FlowBetweenJobsScene : Exhibit
{
    protected override void Show()
    {
        App.RunSteps(Startup.WithStory);
        var flow = GameFlow.Instance!;
        TapUntil(() => flow.StepReady);
        flow.Level!.CheatWin();
        TapUntil(() => flow.bill.Up);
        TapUntil(() => !flow.bill.Up);
        AddToStrip();
        Rig.Until(() => flow.dayCard.Up);
        AddToStrip();
        Rig.Until(() => flow.JobIndex == 1);
        for (int frame = 0; frame < 10; frame++)
        {
            AddToStrip();
            Rig.Seconds(0.25);
        }

        void TapUntil(Func<bool> reached) => Rig.Until(() =>
        {
            flow.AutoAdvance();
            return reached();
        }, seconds: 90);
    }
}

/// <summary>The card after the last job, without an album and with one.</summary>
sealed class FlowNoJobsScene : Exhibit
{
    protected override void Show()
    {
        Velmora.Player.Save.Data.job = GameFlow.JobCount;
        App.RunSteps(Startup.WithStory);
        var flow = GameFlow.Instance!;
        foreach (string language in (string[])["en", "vi"])
        {
            flow.game.Hud.AlbumOffered = language == "vi";
            Lang.Set(language);
            Rig.Frames(2);
            AddToStrip();
        }
    }
}
