namespace Velmora.Bench;

// Sharing out the mat. Parts come out in any order, and the small ones that come first would take the only places where the large ones
// fit. So before a part is given its place, all that are still to come are laid out on trial. Where they would hide one another, the
// largest choose first and the tool strip is filled too; where that doesn't help, the longest are shortened, a notch at a time. Small
// parts never are.
public sealed partial class Places
{
    /// <summary>Each notch allows this share of the length that the one before allows; notch 0 allows any.</summary>
    const float NotchShare = 0.9f;

    /// <summary>About half the greatest length. A part that is shorter than that counts as small.</summary>
    const int ShortestNotch = 7;

    /// <summary>A part that the greatest length has shortened already is spared that many notches, up to this many.</summary>
    const int MostSpared = 2;

    /// <summary>Here every part is as short as it may be.</summary>
    const int LastNotch = ShortestNotch + MostSpared;

    /// <summary>A part that is picked up from the mat comes down again at the size that it had.</summary>
    public readonly Dictionary<Part, float> lastSqueeze = [];

    /// <summary>The plan by which the last part was laid down. A new trial may well do worse, so this one holds while it can.</summary>
    public MatPlan? agreed;

    float LengthAt(int notch) => notch == 0 ? float.PositiveInfinity : level.Mat.LongestOnMat * MathF.Pow(NotchShare, notch);

    Footprint FootprintAt(Part part, int notch)
    {
        var print = level.Mat.UsualFootprint(part, 0);
        return print.Squeezed(MathF.Min(1, LengthAt(Math.Clamp(notch - Spared(part), 0, ShortestNotch)) / (2 * print.r)));
    }

    int Spared(Part part)
    {
        float shortened = level.Mat.UsualScale(part) / (level.View.trayK * part.scale * Mat.DESK_SHRINK);
        return Math.Clamp(Maths.RoundEven(MathF.Log(shortened, NotchShare)), 0, MostSpared);
    }

    public float LeastSqueeze(Part part) => FootprintAt(part, LastNotch).Squeeze;

    /// <summary>The size at which a part is put down without the solver: as it lay before, or as the others need it to be.</summary>
    public float SqueezeOf(Part part)
    {
        if (part.spot != null || part.screw || LeastSqueeze(part) == 1)
            return part.spot?.Squeeze ?? 1;
        if (lastSqueeze.TryGetValue(part, out float squeeze))
            return squeeze;
        agreed ??= Planned(part, StillToCome(part));
        return FootprintAt(part, agreed.Notch).Squeeze;
    }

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

    public MatPlan Planned(Part part, List<Part> others) => level.Mat.BesideFullSize(() =>
    {
        var answer = new LayHold();
        foreach (bool _ in PlanSteps(part, others, answer))
        {
        }
        return answer.plan!;
    });

    /// <summary>Leaves in <paramref name="res"/> a free place that leaves the others theirs, or failing that any free place.</summary>
    IEnumerable<bool> ShareOfMatSteps(Part part, LayHold res, int side)
    {
        foreach (bool step in PlanSteps(part, StillToCome(part), res))
            yield return step;
        if (res.plan!.Whole)
        {
            foreach (bool step in SideSteps(part, res, side))
                yield return step;
            foreach (bool step in GrowSteps(part, res.plan, side))
                yield return step;
            foreach (bool step in ClearSteps(part, res, side))
                yield return step;
            foreach (bool step in TwinSteps(part, res, side))
                yield return step;
            (_, res.s, res.stage, _) = res.plan.Places.Find(place => place.Part == part);
            yield break;
        }

        // Where the device stands only until all is out, a part lies better than on others.
        foreach (var device in level.Order.AllOut ? [outline] : new[] { outline, bareOutline })
        {
            var scope = ScopeFor(part, FootprintAt(part, LastNotch), device, []);
            foreach (bool step in FreePlaceSteps(scope, MatPlan.Way.StripLast))
                yield return step;
            (res.s, res.stage) = (scope.res.s, scope.res.stage);
            if (res.s != null)
                yield break;
        }
    }

    /// <summary>
    /// A plan shortens all the longest alike, and leaves room over. The part that lands may grow into that, but those that are larger
    /// in the device do so first: or a cover would lie beside a case that is far too small for it.
    /// </summary>
    IEnumerable<bool> GrowSteps(Part landing, MatPlan plan, int side)
    {
        var larger = plan.Places.Where(place => place.Notch == plan.Notch && TrueSize(place.Part) > TrueSize(landing));
        foreach (var part in larger.Select(place => place.Part).OrderByDescending(TrueSize).Append(landing).ToList())
        {
            int i = plan.Places.FindIndex(place => place.Part == part);
            while (plan.Places[i] is { Spot: { Squeeze: < 1 } spotNow, Notch: var had })
            {
                int notch = Math.Min(had, ShortestNotch + Spared(part)) - 1;
                bool stays = part == landing && level.Mat.View.OnSide(spotNow.x, spotNow.z, side);
                var scope = ScopeIn(plan, part, notch, landing) with { Side = stays ? side : 0 };
                foreach (bool step in FreePlaceSteps(scope, MatPlan.Way.StripLast))
                    yield return step;
                if (scope.res.s is not { } spot)
                    break;
                plan.Places[i] = new MatPlan.Place(part, spot, scope.res.stage, notch);
            }
        }
    }

    /// <summary>
    /// Whoever pulls a part to one side looks for it there. It has the first choice on that side, and the parts to come are planned anew; or
    /// it takes what the plan leaves over. Where the mat is too full for that, the plan's own place stands: no part lies smaller for it.
    /// </summary>
    IEnumerable<bool> SideSteps(Part landing, LayHold res, int side)
    {
        var (plan, planned) = (res.plan!, res.plan!.SpotOf(landing)!);
        var (box, middle) = (level.Mat.View.ScreenBox(planned), world.w / 2);
        bool whollyThere = side < 0 ? box.x1 <= middle : box.x0 >= middle;
        if (side == 0 || whollyThere)
            yield break;

        var others = plan.Places.FindAll(place => place.Part != landing);
        foreach (var kept in new[] { [], others })
        {
            var trial = new MatPlan(plan.Notch, plan.Packing);
            trial.Places.AddRange(kept);
            var scope = ScopeIn(trial, landing, trial.Notch, landing) with { Side = side };
            foreach (bool step in RoundItSteps(landing, scope, trial.Notch, others, trial))
                yield return step;
            if (scope.res.s == null || !trial.Whole)
                continue;
            res.plan = trial;
            yield break;
        }
    }

    /// <summary>Gives the landing part a free place in the scope, if there is one, and then the others theirs round it.</summary>
    IEnumerable<bool> RoundItSteps(Part landing, LayScope scope, int notch, List<MatPlan.Place> others, MatPlan trial)
    {
        foreach (bool step in FreePlaceSteps(scope, trial.Packing))
            yield return step;
        if (scope.res.s is not { } spot)
            yield break;
        trial.Places.Add(new MatPlan.Place(landing, spot, scope.res.stage, notch));
        foreach (bool step in TrialSteps(landing, LargestFirst(others.ConvertAll(place => place.Part), trial.Notch), trial))
            yield return step;
    }

    public static float TrueSize(Part part) => part.scale * part.box.Size.Length();

    /// <summary>Finds the largest sizes at which the part and the others all have room, or else a plan without places.</summary>
    public IEnumerable<bool> PlanSteps(Part part, List<Part> others, LayHold res)
    {
        outline.OutlineReset();
        bareOutline.OutlineReset();
        foreach (var other in others.Where(other => other.rest.lay == null))
        {
            level.Mat.RestPoses.Lay(other);
            yield return false;
        }

        bool asAgreed = agreed is { Whole: true, Packing: not MatPlan.Way.Roomy } && agreed.SpotOf(part) != null;
        res.plan = asAgreed ? WhatHolds(agreed!, [part, .. others], part) : new MatPlan(0, MatPlan.Way.Roomy);
        foreach (bool step in TrialSteps(part, [part, .. LargestFirst(others, res.plan.Notch)], res.plan))
            yield return step;
        // After a plan that holds, one notch less is worth a try, and seldom to be had.
        var (least, most) = res.plan.Whole ? (Math.Max(res.plan.Notch - 1, 0), res.plan.Notch - 1) : (0, LastNotch);
        if (!res.plan.Whole)
        {
            res.plan = new MatPlan(LastNotch, MatPlan.Way.StripLast);
            // A part on its own that has no room at its least has none at all.
            foreach (bool step in others.Count == 0 ? NotchSteps(part, [part], most--, res) : [])
                yield return step;
            if (others.Count == 0 && !res.plan.Whole)
                yield break;
        }
        while (least <= most)
        {
            // Most devices need few notches.
            int notch = (2 * least + most) / 3;
            foreach (bool step in NotchSteps(part, LargestFirst([part, .. others], notch), notch, res))
                yield return step;
            (least, most) = res.plan.Whole && res.plan.Notch == notch ? (least, notch - 1) : (notch + 1, most);
        }
    }

    IEnumerable<bool> NotchSteps(Part landing, List<Part> parts, int notch, LayHold res)
    {
        // For a part on its own, the order in which places are tried makes no difference to whether there is one.
        foreach (var packing in new[] { MatPlan.Way.StripLast, MatPlan.Way.StripFirst }.Take(parts.Count))
        {
            var trial = new MatPlan(notch, packing);
            foreach (bool step in TrialSteps(landing, parts, trial))
                yield return step;
            if (!trial.Whole)
                continue;
            res.plan = trial;
            yield break;
        }
    }

    /// <summary>The places of a plan that are still free, and still of their parts' shapes.</summary>
    MatPlan WhatHolds(MatPlan old, List<Part> parts, Part landing)
    {
        var plan = new MatPlan(old.Notch, old.Packing);
        foreach (var place in old.Places.Where(place => parts.Contains(place.Part)))
        {
            var scope = ScopeFor(place.Part, FootprintAt(place.Part, place.Notch), OutlineFor(place.Part, landing), []);
            bool sameShape = MathF.Abs(scope.fp.hx - place.Spot.hx) + MathF.Abs(scope.fp.hz - place.Spot.hz) < 0.01f;
            if (sameShape && StillFree(scope, place.Spot))
                plan.Places.Add(place with { Spot = scope.fp.SpotAt(place.Spot.x, place.Spot.z, place.Spot.yaw) });
        }
        return plan;
    }

    public bool StillFree(LayScope scope, Spot spot)
    {
        var (ex, ez) = Mat.Extents(spot);
        return IsFree(scope, spot, level.Mat.View.InToolStrip(spot.x, spot.z, ex, ez));
    }

    /// <summary>For a part at that notch, beside those that the plan has placed.</summary>
    LayScope ScopeIn(MatPlan plan, Part part, int notch, Part landing) =>
        ScopeFor(part, FootprintAt(part, notch), OutlineFor(part, landing), plan.Places);

    /// <summary>
    /// By the time that another part comes out, less of the device is in its way. After the last one, what stays on the stand moves to the
    /// middle of a wide stage, which is then free where it stood.
    /// </summary>
    DeviceOutline OutlineFor(Part part, Part landing) =>
        (part != landing ? part.inDevice : world.Wide && !level.Order.tearDone && StillToCome(part).Count == 0) ? bareOutline : outline;

    List<Part> LargestFirst(List<Part> parts, int notch) =>
        [.. parts.OrderByDescending(part => level.Mat.View.ScreenBox(FootprintAt(part, notch).SpotAt(0, 0, 0)).Area)];

    /// <summary>Gives places, in this order, to the parts that have none in the plan yet.</summary>
    IEnumerable<bool> TrialSteps(Part landing, List<Part> parts, MatPlan plan)
    {
        foreach (var part in parts.Where(part => plan.SpotOf(part) == null))
        {
            var scope = ScopeIn(plan, part, plan.Notch, landing);
            foreach (bool step in FreePlaceSteps(scope, plan.Packing))
                yield return step;
            if (scope.res.s is not { } spot)
                yield break;
            plan.Places.Add(new MatPlan.Place(part, spot, scope.res.stage, plan.Notch));
        }
        plan.Whole = true;
    }
}
