namespace Velmora.Bench;

// Two of a kind are looked for together.
public sealed partial class Places
{
    /// <summary>
    /// Moves the landing part's place right beside its twin, if one lies on the mat: into the room that the plan leaves there, or else with the
    /// parts to come planned anew round it. A narrow mat is too full to choose.
    /// </summary>
    async Search<MatPlan> TwinSteps(Part landing, MatPlan plan, int side)
    {
        var twin = world.Wide ? level.Mat.deskOrder.Find(other => Mat.LiesOnMat(other) && level.Order.Twins(other, landing)) : null;
        if (twin == null)
            return plan;

        int notch = plan.PlaceOf(landing).Notch;
        var others = plan.Places.FindAll(place => place.Part != landing);
        foreach (var (packing, kept) in new[]
        {
            (plan.Packing, others), (plan.Packing, []), (MatPlan.Way.StripLast, []), (MatPlan.Way.StripFirst, []),
        })
        {
            var around = new MatPlan(plan.Notch, packing, kept);
            foreach (var spot in BesideTwin(twin.spot!, ScopeIn(around, landing, notch, landing) with { Side = side }))
            {
                var trial = new MatPlan(plan.Notch, packing, [.. kept, new MatPlan.Place(landing, spot, "twin", notch)]);
                if (await TrialSteps(landing, LargestFirst(others.ConvertAll(place => place.Part), trial.Notch), trial))
                    return trial;
            }
        }
        return plan;
    }

    /// <summary>The free places at the right, the left, below and above, out of reach of a device that is still to be turned.</summary>
    List<Spot> BesideTwin(Spot twin, LayScope scope)
    {
        const float Between = LAY_GAP + 1;
        var (print, box) = (scope.fp, level.Mat.View.ScreenBox(twin));
        var (ex, ez) = Mat.Extents(print.hx, print.hz, twin.yaw);
        var turning = level.Order.TornAll ? null : TurningRoom();
        var free = new List<Spot>();
        foreach (var (left, line, standing) in new[]
        {
            (box.x1 + Between, box.y1, true), (box.x0 - Between - box.Width, box.y1, true),
            (box.x0, box.y1 + Between, false), (box.x0, box.y0 - Between, true),
        })
        {
            var (x, z) = LaySolve(left, line, standing, ex, ez, print.h);
            var spot = print.SpotAt(x, z, twin.yaw);
            bool inReach = turning is { } room && (room with { radius = ClearWishes[^1].share * room.radius }).Hits(level.Mat.View.ScreenBox(spot));
            if (!inReach && level.Mat.View.OnSide(x, z, scope.Side) && StillFree(scope, spot))
                free.Add(spot);
        }
        return free;
    }
}
