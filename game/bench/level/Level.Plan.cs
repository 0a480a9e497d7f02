namespace Velmora.Bench;

using Velmora.MiniGames;

// What the hand-tuned plan of a level changes of the device's records: links, parts that stay in, dirt and repairs.
public sealed partial class Level
{
    public LevelPlan.Entry? plan;

    /// <summary>"part|game" of each repair whose puzzle teaches itself in this job.</summary>
    public readonly HashSet<string> teachRepair = [];

    void ApplyPlan()
    {
        if (plan == null)
            return;

        if (plan.noPaint)
            data.game?.paint?.Clear();
        if (plan.noSticker)
            data.game?.sticker?.Clear();
        Order.Unlink(plan);
        Order.Link(plan);

        var tasks = plan.tasks ?? [];
        var tasked = tasks.Select(task => task?.part).OfType<string>().ToHashSet();
        foreach (string id in StayingIn(plan, tasked))
            MergeIntoHost(id);
        ClearIssues(plan, tasked);
        ApplyTasks(tasks);

        string intro = plan.intro == null ? "" : ", new: " + plan.intro;
        var summary = tasks.Where(task => task != null)
            .Select(task => string.IsNullOrEmpty(task.game) ? $"{task.part}={task.tool}" : $"{task.part}={task.game} t{task.tier}");
        Log.Info($"[{data.key}] level plan {plan.lv} ({plan.role}{intro}): {string.Join(", ", summary)}");
    }

    public static void AddOnce<T>(List<T> list, T item)
    {
        if (!list.Contains(item))
            list.Add(item);
    }

    List<string> StayingIn(LevelPlan.Entry plan, HashSet<string> tasked)
    {
        List<string> ids = [.. plan.keep ?? NoWords];
        foreach (var part in parts)
        {
            if (!part.screw && !tasked.Contains(part.Id) && plan.loose?.Contains(part.Id) != true && TooSmallToHandle(part))
                AddOnce(ids, part.Id);
        }
        return ids;
    }

    bool TooSmallToHandle(Part part)
    {
        Span<float> sides = [part.box.Size.X, part.box.Size.Y, part.box.Size.Z];
        sides.Sort();
        return data.radius > 0 && (sides[2] < 0.12f * data.radius || MathF.Sqrt(sides[2] * sides[1]) < 0.11f * data.radius);
    }

    /// <summary>The part comes out and goes in with its host, which inherits its dirt nodes, its hit areas and its waits.</summary>
    void MergeIntoHost(string id)
    {
        if (!byId.TryGetValue(id, out var guest))
            return;
        if (parts.Find(part => part != guest && !part.screw && part.def.after.Contains(id)) is not { } host)
            return;

        guest.obj.SetParent(host.obj, keepWorldPose: true);
        foreach (string node in guest.def.dirtNodes)
            AddOnce(host.def.dirtNodes, node);
        foreach (var collider in guest.colliders)
            colliderPart[collider] = host;
        host.colliders.AddRange(guest.colliders);
        host.renderers.AddRange(guest.renderers);
        parts.Remove(guest);
        byId.Remove(id);

        foreach (var part in parts.Where(part => part.def.after.Remove(id)))
        {
            foreach (string? waitsFor in guest.def.after.Where(other => other != part.Id && byId.ContainsKey(other)))
                AddOnce(part.def.after, waitsFor);
        }
        Log.Info($"[{data.key}] level plan: {id} stays in, on {host.Id}");
    }

    /// <summary>Only outer parts that no task names keep the dirt of their records, and nothing stays broken.</summary>
    void ClearIssues(LevelPlan.Entry plan, HashSet<string> tasked)
    {
        float biggest = 0.999f * parts.Where(part => !part.screw).Select(part => part.box.Size.Length()).DefaultIfEmpty().Max();
        foreach (var part in parts)
        {
            bool outer = part.def.housing || Order.ListedBefore(part).All(other => other.screw) || part.box.Size.Length() >= biggest;
            if (plan.exact || !outer || tasked.Contains(part.Id))
                part.dirt = null;
            part.broken = false;
        }
    }

    void ApplyTasks(List<LevelPlan.Task> tasks)
    {
        var repairs = new List<RepairState>();
        foreach (var task in tasks)
        {
            if (task?.part == null || !byId.TryGetValue(task.part, out var part) || part.screw)
            {
                Log.Warn($"[{data.key}] level plan: no part \"{task?.part}\"");
                continue;
            }
            if (string.IsNullOrEmpty(task.game))
            {
                part.dirt = task.tool switch { "sponge" => "grime", "brush" => "dust", _ => part.dirt };
            }
            else
            {
                part.broken = true;
                repairs.Add(PlanRepair(part, task, task.game, slot: repairs.Count));
            }
            part.def.dirtAll |= task.all;
        }

        data.game?.repairs = repairs;
        foreach (var part in parts)
            part.wasBroken = part.broken;
    }

    RepairState PlanRepair(Part part, LevelPlan.Task task, string game, int slot)
    {
        bool teaches = !task.noTeach && RepairBench.MiniMeeting(game) == 1;
        if (teaches)
            teachRepair.Add($"{part.Id}|{game}");
        else if (task.teach)
            Log.Info($"[mini] {data.key}/{part.Id}: {game} was met before, its teach flag is left out");

        var old = RepairBench.RepairsOf(part.Id).FirstOrDefault();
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
