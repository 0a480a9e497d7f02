/*
 * Applies a level's plan to the device's parts, or nothing when there is none. It clears paint and
 * sticker records, lets Order change the links, then folds each part that stays in into a part
 * that waits for it. Tasks are paired with parts only after that, since merging takes the guest
 * out of byId.
 */
namespace Velmora.Bench;

// What the hand-tuned plan of a level changes of the device's records. The links, the dirt and the repairs are their own topics' matter.
public sealed partial class Level
{
    public LevelPlan.Entry? plan;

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
        // Spreading runs the lazy PartsOf once, so its warnings are logged once and both topics
        // get the same pairs.
        List<(Part part, LevelPlan.Task task)> work = [.. PartsOf(tasks)];
        Cleaning.ApplyPlan(plan, work);
        RepairBench.ApplyPlan(work);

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
        List<string> ids = [.. plan.keep ?? LevelPlan.NoWords];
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
        // After sorting, sides[2] is the longest. At radius 1, a part of 0.3 by 0.04 by 0.01 is
        // long enough, but the root of 0.3 * 0.04 is about 0.1095, under 0.11, so it is too small.
        return data.radius > 0 && (sides[2] < 0.12f * data.radius || MathF.Sqrt(sides[2] * sides[1]) < 0.11f * data.radius);
    }

    /// <summary>The part comes out and goes in with its host, which inherits its dirt nodes, its hit areas and its waits.</summary>
    void MergeIntoHost(string id)
    {
        if (!byId.TryGetValue(id, out var guest))
            return;
        // The host is the first non-screw part that waits for the guest; with none, the guest
        // stays separate.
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

        // Remove both tests and edits, so only parts that waited for the guest take over its
        // waits. A host waiting for [guest], whose guest waits for [s1, s2], ends with [s1, s2] if
        // both are still in byId.
        foreach (var part in parts.Where(part => part.def.after.Remove(id)))
        {
            foreach (string? waitsFor in guest.def.after.Where(other => other != part.Id && byId.ContainsKey(other)))
                AddOnce(part.def.after, waitsFor);
        }
        Log.Info($"[{data.key}] level plan: {id} stays in, on {host.Id}");
    }

    IEnumerable<(Part part, LevelPlan.Task task)> PartsOf(List<LevelPlan.Task> tasks)
    {
        foreach (var task in tasks)
        {
            // A screw is refused with the same warning as an unknown id.
            if (task?.part != null && byId.TryGetValue(task.part, out var part) && !part.screw)
                yield return (part, task);
            else
                Log.Warn($"[{data.key}] level plan: no part \"{task?.part}\"");
        }
    }
}
