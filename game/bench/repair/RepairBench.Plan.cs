namespace Velmora.Bench;

using Velmora.MiniGames;

// What the level's plan has broken, and the puzzle that mends it.
public sealed partial class RepairBench
{
    /// <summary>"part|game" of each repair whose puzzle teaches itself in this job.</summary>
    readonly HashSet<string> teachRepair = [];

    /// <summary>Only what has a puzzle among the plan's tasks is broken, whatever the records say.</summary>
    public void ApplyPlan(List<(Part part, LevelPlan.Task task)> work)
    {
        level.parts.ForEach(CountAsWhole);
        var repairs = new List<RepairState>();
        foreach (var (part, task) in work)
        {
            if (string.IsNullOrEmpty(task.game))
                continue;
            part.broken = true;
            repairs.Add(PlanRepair(part, task, task.game, slot: repairs.Count));
        }

        level.data.game?.repairs = repairs;
        foreach (var part in level.parts)
            part.wasBroken = part.broken;
    }

    RepairState PlanRepair(Part part, LevelPlan.Task task, string game, int slot)
    {
        bool teaches = !task.noTeach && MiniMeeting(game) == 1;
        if (teaches)
            teachRepair.Add($"{part.Id}|{game}");
        else if (task.teach)
            Log.Info($"[mini] {level.data.key}/{part.Id}: {game} was met before, its teach flag is left out");

        var old = RepairsOf(part.Id).FirstOrDefault();
        return new RepairState
        {
            id = part.Id,
            game = game,
            fallback = old?.fallback,
            tier = teaches ? 0 : Math.Clamp(task.tier, 0, 4),
            puzzle = task.puzzle,
            board = task.board,
            slot = slot,
            gameVi = MiniGames.Kinds.GetValueOrDefault(game)?.NameVi ?? game,
            fault = string.IsNullOrEmpty(task.fault) ? old?.fault ?? part.def.breaks : task.fault,
            faultVi = string.IsNullOrEmpty(task.faultVi) ? old?.faultVi ?? part.def.breaksVi ?? part.def.breaks : task.faultVi,
        };
    }
}
