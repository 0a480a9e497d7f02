namespace Velmora.Bench;

// Links that the plan drops while the device is taken apart.
public sealed partial class Order
{
    /// <summary>The links that the plan dropped for taking the device apart only.</summary>
    readonly List<(Part part, string waitsFor)> planUnlinked = [];
    bool planRelinked;

    public void Unlink(LevelPlan.Entry plan)
    {
        foreach (var (id, waitsFor) in plan.Lines.Unlink)
        {
            if (!level.byId.TryGetValue(id, out var part))
                continue;
            bool listed = part.def.after.Remove(waitsFor);
            bool planned = plan.Lines.Needs.Any(line => line.Id == id && line.WaitsFor.Contains(waitsFor));
            if (listed || planned)
                planUnlinked.Add((part, waitsFor));
        }
    }

    public void Link(LevelPlan.Entry plan)
    {
        foreach (var (id, waitsFor) in plan.Lines.Link)
        {
            if (level.byId.TryGetValue(id, out var part) && level.byId.ContainsKey(waitsFor))
                Level.AddOnce(part.def.after, waitsFor);
        }
    }

    /// <summary>Once the device is apart the dropped links come back, so that it goes together in the full order.</summary>
    public void TickPlanRelink()
    {
        if (planRelinked || !AllOut || planUnlinked.Count == 0)
            return;
        planRelinked = true;
        foreach (var (part, waitsFor) in planUnlinked)
            Level.AddOnce(part.def.after, waitsFor);
        LinkParts();
    }
}
