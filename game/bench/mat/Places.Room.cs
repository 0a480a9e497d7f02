namespace Velmora.Bench;

// Sharing out the mat. Parts come out in any order, and the small ones that come first would take the only places where the large ones
// fit. So before a part is given its place, it and all that are still to come are laid out on trial. Where they would hide one another, the
// largest choose first and the tool strip is filled too; where that doesn't help, the longest are shortened (Places.Sizes.cs).
public sealed partial class Places
{
    /// <summary>The plan by which the last part was laid down. A new trial may well do worse, so this one holds while it can.</summary>
    public MatPlan? agreed;

    /// <summary>The other parts that will need a place on the mat.</summary>
    public List<Part> StillToCome(Part part) => level.Order.tearDone ? [] : level.parts.FindAll(other =>
        other != part && other is { screw: false, kept: false, spot: null } && level.Order.TearSet.Contains(other)
            && !FoundItems.IsFound(other));

    public void LayAllAnew(List<Part> parts)
    {
        agreed = Planned(parts[0], [.. parts.Union(StillToCome(parts[0])).Skip(1)]);
        foreach (var (part, spot, stage, _) in agreed.Places.Where(place => Mat.LayoutMat && parts.Contains(place.Part)))
            Take(part, spot, stage);
        foreach (var part in LargestFirst(parts, 0))
        {
            if (part.spot == null)
                level.Mat.Put(part, level.Mat.FindSpot(part));
        }

        void Take(Part part, Spot spot, string stage)
        {
            level.Mat.Put(part, spot);
            level.Mat.layWhere[part] = stage.Replace(Turned, "");
        }
    }

    /// <summary>A plan without places, too, when the search has failed.</summary>
    public MatPlan Planned(Part part, List<Part> others) =>
        level.Mat.BesideFullSize(() => PlanSteps(part, others).Finish() ?? new MatPlan(0, MatPlan.Way.Roomy, []));

    /// <summary>Finds the largest sizes at which the landing part and the others all have room, or else a plan without places.</summary>
    public async Search<MatPlan> PlanSteps(Part landing, List<Part> others)
    {
        outline.OutlineReset();
        bareOutline.OutlineReset();
        foreach (var other in others.Where(other => other.rest.lay == null))
        {
            level.Mat.RestPoses.Lay(other);
            await SearchStep.Long;
        }

        bool asAgreed = agreed is { Whole: true, Packing: not MatPlan.Way.Roomy } && agreed.SpotOf(landing) != null;
        var plan = asAgreed ? WhatHolds(agreed!, [landing, .. others], landing) : new MatPlan(0, MatPlan.Way.Roomy, []);
        bool holds = await TrialSteps(landing, [landing, .. LargestFirst(others, plan.Notch)], plan);
        // After a plan that holds, one notch less is worth a try, and seldom to be had.
        var (least, most) = holds ? (Math.Max(plan.Notch - 1, 0), plan.Notch - 1) : (0, LastNotch);
        plan = holds ? plan : new MatPlan(LastNotch, MatPlan.Way.StripLast, []);
        if (!holds && others.Count == 0)
        {
            // A part on its own that has no room at its least has none at all.
            if (await NotchSteps(landing, [landing], most--) is not { } atLeast)
                return plan;
            plan = atLeast;
        }
        while (least <= most)
        {
            // Most devices need few notches.
            int notch = (2 * least + most) / 3;
            if (await NotchSteps(landing, LargestFirst([landing, .. others], notch), notch) is { } larger)
                (plan, most) = (larger, notch - 1);
            else
                least = notch + 1;
        }
        return plan;
    }

    /// <summary>The places of a plan that are still free, and still of their parts' shapes.</summary>
    MatPlan WhatHolds(MatPlan old, List<Part> parts, Part landing)
    {
        var plan = new MatPlan(old.Notch, old.Packing, []);
        foreach (var place in old.Places.Where(place => parts.Contains(place.Part)))
        {
            var scope = ScopeAt(place.Part, place.Notch, OutlineFor(place.Part, landing), []);
            bool sameShape = MathF.Abs(scope.fp.hx - place.Spot.hx) + MathF.Abs(scope.fp.hz - place.Spot.hz) < 0.01f;
            if (sameShape && StillFree(scope, place.Spot))
                plan.Places.Add(place with { Spot = scope.fp.SpotAt(place.Spot.x, place.Spot.z, place.Spot.yaw) });
        }
        return plan;
    }

    /// <summary>A plan in which all have room at that notch, if there is one.</summary>
    async Search<MatPlan?> NotchSteps(Part landing, List<Part> parts, int notch)
    {
        // For a part on its own, the order in which places are tried makes no difference to whether there is one.
        foreach (var packing in new[] { MatPlan.Way.StripLast, MatPlan.Way.StripFirst }.Take(parts.Count))
        {
            var trial = new MatPlan(notch, packing, []);
            if (await TrialSteps(landing, parts, trial))
                return trial;
        }
        return null;
    }

    /// <summary>Gives places, in this order, to the parts that have none in the plan yet. False where one finds none.</summary>
    async Search<bool> TrialSteps(Part landing, List<Part> parts, MatPlan plan)
    {
        foreach (var part in parts.Where(part => plan.SpotOf(part) == null))
        {
            if (await FreePlaceSteps(ScopeIn(plan, part, plan.Notch, landing), plan.Packing) is not { } place)
                return false;
            plan.Places.Add(place);
        }
        plan.Whole = true;
        return true;
    }

    /// <summary>
    /// Gives the landing part a free place in the scope, if there is one, and then the others theirs round it. False where one finds none.
    /// </summary>
    async Search<bool> RoundItSteps(LayScope scope, List<MatPlan.Place> others, MatPlan trial)
    {
        if (await FreePlaceSteps(scope, trial.Packing) is not { } free)
            return false;
        trial.Places.Add(free);
        return await TrialSteps(scope.p, LargestFirst(others.ConvertAll(place => place.Part), trial.Notch), trial);
    }

    /// <summary>For a part at that notch, beside those that the plan has placed.</summary>
    LayScope ScopeIn(MatPlan plan, Part part, int notch, Part landing) =>
        ScopeAt(part, notch, OutlineFor(part, landing), plan.Places);

    LayScope ScopeAt(Part part, int notch, DeviceOutline device, List<MatPlan.Place> promised) =>
        ScopeFor(part, FootprintAt(part, notch), device, promised, notch);

    /// <summary>
    /// By the time that another part comes out, less of the device is in its way. After the last one, what stays on the stand moves to the
    /// middle of a wide stage, which is then free where it stood.
    /// </summary>
    DeviceOutline OutlineFor(Part part, Part landing) =>
        (part != landing ? part.inDevice : world.Wide && !level.Order.tearDone && StillToCome(part).Count == 0) ? bareOutline : outline;

    List<Part> LargestFirst(List<Part> parts, int notch) =>
        [.. parts.OrderByDescending(part => level.Mat.View.ScreenBox(FootprintAt(part, notch).SpotAt(0, 0, 0)).Area)];
}
