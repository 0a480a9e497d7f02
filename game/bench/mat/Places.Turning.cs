namespace Velmora.Bench;

// The player turns the device again and again, and what lies close beside it is then half under it. So a part that comes off gets a place
// that the device hardly reaches in any turn, if there is room for that.
public sealed partial class Places
{
    /// <summary>
    /// The best first: what share of the device's reach the place keeps out of, and whether it is on the side of the plan's own place.
    /// </summary>
    static readonly (float share, bool sameSide)[] ClearWishes = [(0.85f, true), (0.85f, false), (0.7f, true), (0.7f, false)];

    /// <summary>About so many points of each mesh tell how far the device reaches.</summary>
    const int ReachSample = 60;

    /// <summary>A disc on the stage.</summary>
    public readonly record struct Disc(Vector2 centre, float radius)
    {
        public bool Hits(ScrBox box) =>
            Vector2.DistanceSquared(centre, Vector2.Clamp(centre, new Vector2(box.x0, box.y0), new Vector2(box.x1, box.y1))) < radius * radius;
    }

    /// <summary>All that the device can hide: it turns in the middle of the stage, about the middle of what is left of it.</summary>
    Disc? TurningRoom()
    {
        if (level.SeatsBox(level.OnStand) is not { } seats)
            return null;
        var (middle, reach) = ((level.CentreBox(inDeviceOnly: true) ?? seats).Centre, 0f);
        foreach (var part in level.parts.Where(level.OnStand))
        {
            foreach (var point in part.rest.sample ??= RestPoses.HomeVerts(part, ReachSample))
                reach = MathF.Max(reach, Vector3.Distance(part.homePos + part.scale * point, middle));
        }
        var (home, aside) = (level.View.Home, reach * level.device.LocalScale.X * world.cam.Node.Right);
        var centre = world.Project(home);
        return new Disc(centre, Vector2.Distance(centre, world.Project(home + aside)));
    }

    /// <summary>
    /// Moves the landing part's place out of the device's reach. The parts to come are planned anew round it, or it takes what they leave over;
    /// where the mat is too full for that, the plan stands. No part lies smaller for it.
    /// </summary>
    async Search<MatPlan> ClearSteps(Part landing, MatPlan plan, int side)
    {
        if (level.Order.TornAll || TurningRoom() is not { } room)
            return plan;

        var planned = plan.PlaceOf(landing);
        var others = plan.Places.FindAll(place => place.Part != landing);
        int kept = level.Mat.View.OnSide(planned.Spot.x, planned.Spot.z, side) ? side : 0;
        foreach (var (share, sameSide) in ClearWishes)
        {
            var within = room with { radius = share * room.radius };
            if (!within.Hits(level.Mat.View.ScreenBox(planned.Spot)))
                return plan;
            if (!sameSide && kept == 0)
                continue;
            foreach (var fixedPlaces in new[] { [], others })
            {
                var trial = new MatPlan(plan.Notch, plan.Packing, fixedPlaces);
                var scope = ScopeIn(trial, landing, planned.Notch, landing) with { Side = sameSide ? kept : 0, Turning = within };
                if (await RoundItSteps(scope, others, trial))
                    return trial;
                // What finds no place on the bare mat finds none between the others.
                if (trial.SpotOf(landing) == null)
                    break;
            }
        }
        return plan;
    }
}
