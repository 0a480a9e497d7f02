using Testing;
using Velmora.Bench;
using Velmora.Device;
using Velmora.MiniGames;

namespace Look;

/// <summary>Each puzzle as its jobs deal it: where it is met for the first time, and then wherever it brings a new rule.</summary>
sealed class PlannedBoardsScene : Exhibit
{
    protected override int StripColumns => 6;

    protected override void Show()
    {
        Resources.AddPainter("Tutorial/hand", PointingHand.Paint);
        MiniGames.CashSkipAllowed = () => true;
        L.Id = Switches.Value("-syslang") ?? "en";
        foreach (LevelPlan.Entry level in LevelPlan.All())
        {
            foreach (LevelPlan.Task task in level.tasks.Where(task => task.game != null))
                Add(level, task);
        }
    }

    void Add(LevelPlan.Entry level, LevelPlan.Task task)
    {
        int meeting = Level.MiniMeetingAt(task.game!, level.lv);
        string? rules = Level.NewRules(level, level.lv, task.game, task.part!);
        if (meeting > 1 && rules == null)
            return;
        bool teaches = meeting == 1 && !task.noTeach;
        MiniGames.Open(new MiniGameRequest
        {
            Game = task.game!,
            Tier = teaches ? 0 : task.tier,
            Job = Level.MiniJob(level.lv, teaches),
            Board = task.board,
            Meeting = meeting,
            RuleLesson = rules,
            Title = $"{level.lv} {task.game}",
        });
        Rig.Seconds(1.5);
        AddToStrip();
    }
}
