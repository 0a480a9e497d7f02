namespace Velmora.Bench;

// The side of the device to which a part was pulled.
public sealed partial class Places
{
    /// <summary>
    /// Whoever pulls a part to one side looks for it there. It has the first choice on that side, and the parts to come are planned anew;
    /// or it takes what the plan leaves over. Where the mat is too full for that, the plan stands: no part lies smaller for it.
    /// </summary>
    async Search<MatPlan> SideSteps(Part landing, MatPlan plan, int side)
    {
        var (box, middle) = (level.Mat.View.ScreenBox(plan.PlaceOf(landing).Spot), world.w / 2);
        bool whollyThere = side < 0 ? box.x1 <= middle : box.x0 >= middle;
        if (side == 0 || whollyThere)
            return plan;

        var others = plan.Places.FindAll(place => place.Part != landing);
        foreach (var kept in new[] { [], others })
        {
            var trial = new MatPlan(plan.Notch, plan.Packing, kept);
            if (await RoundItSteps(ScopeIn(trial, landing, trial.Notch, landing) with { Side = side }, others, trial))
                return trial;
        }
        return plan;
    }
}
