namespace Velmora.Bench;

// Taking the device apart: which parts must come out, and when that is done.
public sealed partial class Order
{
    /// <summary>Seconds for which the finished take-apart step is shown before the next one begins.</summary>
    const float TEAR_SHOW = 0.1f;

    /// <summary>
    /// The parts that must come out before the bench work can start: all but the base. Fixed by the first progress update.
    /// </summary>
    public HashSet<Part>? tearSet { get; private set; }
    public bool tearDone;
    public float tearShownAt { get; private set; } = -1;

    /// <summary>All has been taken out, once. The next step may not have begun yet.</summary>
    public bool AllOut => tearDone || tearShownAt >= 0;

    public IReadOnlySet<Part> TearSet => tearSet ?? [];

    public int TearCount => tearSet?.Count ?? 0;

    public int TornOut
    {
        get
        {
            int count = 0;
            foreach (var part in level.parts)
                count += !part.inDevice && tearSet?.Contains(part) == true ? 1 : 0;
            return count;
        }
    }

    public bool TornAll => TornOut == TearCount;

    public int LeftToTakeOut => TearCount - TornOut;

    /// <summary>A part that is being pulled out still counts as in the device.</summary>
    public bool CountsIn(Part part) => part.inDevice || (part == level.Carrying.dragging && level.Carrying.dragFromDevice);

    public HashSet<Part> FixedTearSet() => tearSet ??= ChooseTearSet();

    public HashSet<Part> ChooseTearSet()
    {
        var bodies = level.parts.FindAll(part => !part.screw);
        var unneeded = bodies.FindAll(part => !needs.Any(entry => entry.Key != part && entry.Value.Contains(part)));
        var keep = bodies.Count > 1 ? (unneeded.Count > 0 ? unneeded : bodies).MaxBy(BaseScore) : null;
        if (level.plan?.basePart is { } id)
            keep = id == "-" ? null : level.byId.GetValueOrDefault(id) ?? keep;
        return [.. level.parts.Where(part => part != keep)];
    }

    public void NoteTearDown(bool allOutAndStill)
    {
        tearDone |= level.phase != Phase.Work || TearCount == 0;
        if (tearDone || !allOutAndStill || tearShownAt >= 0)
            return;

        tearShownAt = level.time;
        // The mat is what the player works on now.
        level.View.SetZoom(1, soft: false);
        TickPlanRelink();
        tw.Wait(TEAR_SHOW).Then(() =>
        {
            if (!level.alive)
                return;
            tearDone = true;
            level.UpdateProgress();
        });
    }

    /// <summary>The last part out is still flying when it reports, so the step's end is looked for again once all is still.</summary>
    public void TickTearDown(bool busy)
    {
        if (!busy && !tearDone && tearShownAt < 0 && level.phase == Phase.Work && TearCount > 0 && TornAll)
            level.UpdateProgress();
    }
}
