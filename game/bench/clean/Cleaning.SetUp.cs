using System.Globalization;

namespace Velmora.Bench;

// What is settled while the level is built, before any layer is: which parts are dirty, and which tool each takes.
public sealed partial class Cleaning
{
    /// <summary>Two parts come off the same way when their ways out agree this well.</summary>
    const float SameWay = 0.9f;

    /// <summary>The tools that the kind of dirt doesn't tell by itself.</summary>
    readonly Dictionary<Part, string> toolOf = [];

    string Tag => $"[{level.data.key}]";

    /// <summary>A part is dirty if the plan's tasks say so. Of the others, only the outer ones keep the dirt of their records.</summary>
    public void ApplyPlan(LevelPlan.Entry plan, List<(Part part, LevelPlan.Task task)> work)
    {
        var tasked = (plan.tasks ?? []).Select(task => task?.part).ToHashSet();
        float biggest = 0.999f * level.parts.Where(part => !part.screw).Select(part => part.box.Size.Length()).DefaultIfEmpty().Max();
        foreach (var part in level.parts)
        {
            bool outer = part.def.housing || level.Order.ListedBefore(part).All(other => other.screw) || part.box.Size.Length() >= biggest;
            if (plan.exact || !outer || tasked.Contains(part.Id))
                part.dirt = null;
        }

        foreach (var (part, task) in work)
        {
            if (string.IsNullOrEmpty(task.game))
                part.dirt = task.tool switch { "sponge" => "grime", "brush" => "dust", _ => part.dirt };
            part.def.dirtAll |= task.all;
        }
    }

    public void ApplyToolOverrides()
    {
        toolOf.Clear();
        var tools = new Dictionary<string, string>(TestPack.ToolOverrides(level.data.key));
        foreach (var (id, tool) in LevelPlan.Tools(level.data.key))
            tools[id] = tool;
        foreach (var (id, tool) in tools)
        {
            if (level.byId.TryGetValue(id, out var part))
                GiveTool(part, tool);
            else
                Log.Warn($"{Tag} tools pack: no part \"{id}\"");
        }
        // The table has one tool a part, but a part can be cleaned and then refinished.
        foreach (var task in level.plan?.tasks.Where(task => task is { tool.Length: > 0, game: null or "" }) ?? [])
        {
            if (level.byId.TryGetValue(task.part ?? "", out var part)
                && (task.tool == "refinish" || tools.GetValueOrDefault(part.Id) == "refinish"))
                GiveTool(part, task.tool!);
        }
        if (toolOf.Count > 0)
            Log.Info($"{Tag} tools pack: {string.Join(", ", toolOf.Select(entry => $"{entry.Key.Id}={entry.Value}"))}");
    }

    void GiveTool(Part part, string tool)
    {
        // A screw never comes to the bench, so its job could never be done.
        if (part.screw)
            return;
        if (tool == "refinish")
        {
            level.Refinishing.refinishForced.Add(part);
        }
        else if (tool is "brush" or "sponge")
        {
            part.dirt = tool == "brush" ? "dust" : "grime";
        }
        else
        {
            toolOf[part] = tool;
            part.dirt ??= tool is "wire" or "scraper" or "spray" ? "grime" : "dust";
        }
    }

    /// <summary>A plain lid on a dirty part is as dirty as the part.</summary>
    public void DirtyLids()
    {
        if (level.plan is { exact: true })
            return;
        foreach (var shell in level.parts)
        {
            if (shell.dirt == null || shell.screw)
                continue;
            foreach (var lid in PartsOver(shell).Where(lid => IsPlainLid(lid, shell)))
            {
                lid.dirt = shell.dirt;
                if (toolOf.TryGetValue(shell, out string? tool))
                    toolOf[lid] = tool;
                Log.Info($"{Tag} {lid.Id}: dirty with its shell {shell.Id}");
            }
        }
    }

    bool IsPlainLid(Part lid, Part shell) =>
        lid is { dirt: null, broken: false } && !level.Refinishing.refinishForced.Contains(lid)
        && Vector3.Dot(lid.outDir, shell.outDir) >= SameWay && !PartsOver(lid).Any();

    IEnumerable<Part> PartsOver(Part part) =>
        part.def.after.Select(level.byId.GetValueOrDefault).OfType<Part>().Where(other => !other.screw);

    /// <summary>What will be done to each part, by its id, so that the worn look can age it to match.</summary>
    public Dictionary<string, string> OldLookTasks()
    {
        Dictionary<string, string> tasks = [];
        foreach (var part in level.parts)
        {
            List<string> jobs = [];
            if (part.dirt != null)
                jobs.Add(ToolFor(part));
            if (part.broken)
                jobs.Add("broken");
            if (level.Refinishing.refinishForced.Contains(part) || (Refinishing.RefinishAuto && !part.screw && jobs.Count == 0))
                jobs.Add("refinish");
            if (jobs.Count > 0)
                tasks[part.Id] = string.Join(",", jobs);
        }
        return tasks;
    }

    /// <summary>The plan's "id:roughness": that part is at least so rough.</summary>
    public void ApplyMatte()
    {
        foreach (var (id, roughness) in level.plan?.Lines.Matte ?? [])
        {
            if (!level.byId.TryGetValue(id, out var part))
                continue;
            foreach (var renderer in part.obj.AllUnder<MeshRenderer>(inactiveToo: true))
                renderer.Materials = Array.ConvertAll(renderer.Materials, material => Matte(material, roughness));
        }
    }

    Material? Matte(Material? material, float roughness)
    {
        if (material == null || !material.Has(LookIds.Roughness) || !(material.GetFloat(LookIds.Roughness) < roughness))
            return material;
        var copy = level.Own(new Material(material) { Name = material.Name + " (matte)" });
        copy.Set(LookIds.Roughness, roughness);
        DeviceLook.Rematerial(material, copy);
        return copy;
    }
}
