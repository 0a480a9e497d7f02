/*
 * Walks through the level plan twice and pictures the chosen puzzles, first as they open and then
 * after the automatic player has solved them. Add decides whether a task belongs on the sheet and
 * builds its request from the level, the task and the device's data; Win plays it in the second
 * pass. Each pass ends in a SaveStrip, so the two sheets stay apart.
 */
using Testing;
using Velmora.Bench;
using Velmora.Device;
using Velmora.MiniGames;

namespace Look;

/// <summary>
/// Each puzzle as its jobs deal it: where it is met for the first time, and then wherever it brings a new rule. A second sheet shows them won.
/// </summary>
/// <param name="all">Also those that bring nothing new.</param>
sealed class PlannedBoardsScene(bool all) : Exhibit
{
    public PlannedBoardsScene() : this(all: false) { }

    public override string Name => all ? "all-planned-boards" : base.Name;
    public override IEnumerable<Exhibit> Variants => [this, new PlannedBoardsScene(all: true)];
    protected override int StripColumns => 6;

    protected override void Show()
    {
        Resources.AddPainter("Tutorial/hand", PointingHand.Paint);
        MiniGames.CashSkipAllowed = () => true;
        L.Id = Switches.Value("-syslang") ?? "en";
        foreach (bool won in new[] { false, true })
        {
            foreach (var level in LevelPlan.All())
            {
                var device = DeviceLoader.Load(level.key!)!;
                // Only the device's data is read from here on, so the device itself can go at
                // once.
                device.Unload();
                foreach (var task in level.tasks.Where(task => task.game != null))
                    Add(level, device.data, task, won);
            }
            SaveStrip(won ? "won" : "");
        }
    }

    void Add(LevelPlan.Entry level, DeviceData device, LevelPlan.Task task, bool won)
    {
        int meeting = RepairBench.MiniMeetingAt(task.game!, level.lv);
        string? rules = RepairBench.NewRules(level, level.lv, task.game, task.part!);
        // A first meeting always passes. A third one passes only if it brings new rules, or if all
        // boards are wanted.
        if (meeting > 1 && rules == null && !all)
            return;
        MiniGames.DeviceKey = level.key;
        // A first meeting is opened as a lesson, at tier 0 whatever the plan says, unless the task
        // forbids teaching: then a planned tier 2 stays 2.
        bool teaches = meeting == 1 && !task.noTeach;
        MiniGames.Open(new MiniGameRequest
        {
            Game = task.game!,
            Tier = teaches ? 0 : task.tier,
            Job = RepairBench.MiniJob(level.lv, teaches),
            Board = task.board,
            Meeting = meeting,
            RuleLesson = rules,
            Title = $"{level.lv} {task.game}",
            Print = device.parts.Find(part => part.id == task.part)?.name?.ToUpperInvariant(),
            WiresTo = RepairBench.WiresTo(device),
            Heats = task.part == RepairBench.Heater,
        });
        Rig.Seconds(1.5);
        if (won)
            Win(MiniGameView.Current!);
        AddToStrip();
    }

    static void Win(MiniGameView view)
    {
        // Counts 66 frames from the win before it stops. A board that is not won ends the loop
        // after 20000 frames and is pictured as it then stands.
        var player = AutoPlayer.Play(view);
        // It goes on after the win, to lift its finger.
        for (int frame = 0, after = 0; frame < 20000 && after < 66; frame++, after += view.Session.Won ? 1 : 0)
        {
            player.MoveNext();
            Rig.Frames();
        }
    }
}
