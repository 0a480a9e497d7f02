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
        flow.Level!.Shortcuts.CheatWin();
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

/// <summary>What a player sees last: the card after the last job, with what its owner has left to the shop, in one window that changes.</summary>
sealed class FlowLastCardScene : Exhibit
{
    static readonly (int Width, int Height)[] Windows = [(390, 844), (475, 844), (820, 844), (1280, 800), (1920, 1080), (1000, 420), (1024, 768)];

    protected override void Show()
    {
        Velmora.Player.Save.Data.job = GameFlow.JobCount - 1;
        App.RunSteps(Startup.WithStory);
        var flow = GameFlow.Instance!;
        TapUntil(() => flow.StepReady);
        flow.Level!.Shortcuts.CheatWin();
        TapUntil(() => flow.NoJobsUp);
        foreach (var (width, height) in Windows)
        {
            Screen.Resize((int)(width * Scale), (int)(height * Scale));
            Rig.Seconds(0.6);
            Shoot($"{width}");
        }

        flow.ReplayJob(0);
        TapUntil(() => flow.StepReady);
        Rig.Seconds(Hints.IDLE_HINT + 1);
        flow.BackHome();
        // Until it is evening again.
        Rig.Seconds(2);
        Shoot("after-replay");
        flow.album.Open();
        Rig.Seconds(1);
        Shoot("album");

        void TapUntil(Func<bool> reached) => Rig.Until(() =>
        {
            flow.AutoAdvance();
            return reached();
        }, seconds: 90);
    }
}

/// <summary>The card at the start of a game without jobs, in each language: nothing left to do, more to come, and a job that won't open.</summary>
sealed class FlowNoJobsScene : Exhibit
{
    protected override int StripColumns => 8;

    protected override void Show()
    {
        Velmora.Player.Save.Data.job = GameFlow.JobCount;
        App.RunSteps(Startup.WithStory);
        var flow = GameFlow.Instance!;
        Rig.Seconds(1);
        foreach (var why in Enum.GetValues<NoJobs>())
        {
            foreach (string language in Lang.Open)
            {
                Lang.Set(language);
                flow.HideNoJobs();
                flow.noJobs.Show(why, flow.album.Open);
                Rig.Frames(2);
                AddToStrip();
            }
            SaveStrip($"{why}");
        }
    }
}
