namespace Velmora.Bench;

// The free place nearest to a point: where a hand lets a part go, or where a part lay until the device came to hide it. It goes by what
// the parts really hide, since a box round each would keep a hand from free mat.
public sealed partial class Places
{
    /// <summary>Stage units between the places that are tried near by and all over the mat, and the air that a part has there.</summary>
    const float NearStep = 5, FarStep = 12, Air = 6;

    /// <summary>The device as it stands now. The other outlines belong to searches that may be under way.</summary>
    readonly DeviceOutline standing = new(level, bare: false, ahead: false);

    DeviceGrowth? growth;

    DeviceGrowth Growth => growth is { Holds: true } known ? known : growth = new DeviceGrowth(level);

    /// <summary>Over this point of the mat, the part is off the device, or reaches over it by little.</summary>
    public bool OffDevice(Part part, Vector3 at, float yaw)
    {
        const float StillOver = 0.25f;
        standing.OutlineReset();
        var shape = level.Mat.SilhouetteAt(part, level.Mat.UsualFootprint(part, 0).SpotAt(at.X, at.Z, yaw));
        return !standing.Meets(shape, Vector2.Zero, -StillOver * MathF.Min(shape.Box.Width, shape.Box.Height));
    }

    /// <summary>The share of a part on the mat that the device hides.</summary>
    public float ShareHidden(Part part, Spot spot)
    {
        standing.OutlineReset();
        standing.Ahead(null);
        return standing.ShareHidden(level.Mat.SilhouetteAt(part, spot));
    }

    /// <summary>The device touches a part on the mat, or will before it is back in: even by the tip of a rod, the two look like one.</summary>
    public bool Meets(Part part, Spot spot, bool soon = false)
    {
        standing.OutlineReset();
        standing.Ahead(soon ? Growth.Until(part) : null);
        return standing.Meets(level.Mat.SilhouetteAt(part, spot), Vector2.Zero, 0);
    }

    /// <summary>The point itself if the part can lie there, or else the free place that shows nearest to it, if one is close by.</summary>
    /// <param name="squeeze">The size at which it may lie; without one, as it lay before, or as the others need it to be.</param>
    public Spot? NearHand(Part part, Vector3 at, float yaw, float? squeeze = null)
    {
        var spot = level.Mat.UsualFootprint(part, 0).Squeezed(squeeze ?? SqueezeOf(part)).SpotAt(at.X, at.Z, yaw);
        var box = level.Mat.View.ScreenBox(spot);
        return NearestFree(part, spot, MathF.Max(120, 1.4f * MathF.Max(box.Width, box.Height)), []);
    }

    /// <summary>
    /// The same for a part that has just come off, and has a planned place. Where it would leave the parts to come less room, it lies a
    /// little aside; if that doesn't help either, they will have to do with less.
    /// </summary>
    public Spot? NearHand(Part part, Vector3 at, float yaw, Spot planned)
    {
        const float Aside = 60;
        if (NearHand(part, at, yaw, planned.Squeeze) is not { } there)
            return null;
        if (agreed is not { Whole: true } plan)
            return there;
        if (PlanRound(part, there, plan) is { } round)
        {
            agreed = round;
            return there;
        }
        var others = plan.Places.FindAll(place => place.Part != part);
        var aside = NearestFree(part, there, Aside, others);
        agreed = aside == null ? null : PlanWith(part, aside, others, plan);
        return aside ?? there;
    }

    /// <summary>The plan with the part in another place: those that it has pushed out find new ones, or else all do. Null if they can't.</summary>
    MatPlan? PlanRound(Part part, Spot spot, MatPlan plan) => level.Mat.BesideFullSize(() =>
    {
        var others = plan.Places.FindAll(place => place.Part != part);
        var box = level.Mat.View.ScreenBox(spot) with { pad = LAY_GAP };
        foreach (var kept in new[] { others.FindAll(place => !box.Hits(level.Mat.View.ScreenBox(place.Spot))), [] })
        {
            var trial = PlanWith(part, spot, kept, plan);
            trial.Whole = false;
            foreach (bool _ in TrialSteps(part, LargestFirst(others.ConvertAll(place => place.Part), plan.Notch), trial))
            {
            }
            if (trial.Whole)
                return trial;
        }
        return null;
    });

    static MatPlan PlanWith(Part part, Spot spot, List<MatPlan.Place> others, MatPlan like)
    {
        // Not a roomy one, which would be made anew for the next part.
        var plan = new MatPlan(like.Notch, MatPlan.Way.StripLast, like.Airy) { Whole = true };
        plan.Places.AddRange([new MatPlan.Place(part, spot, "near", like.Notch), .. others]);
        return plan;
    }

    /// <summary>The shortest way out for a part that can't stay where it lies; it leaves the parts to come their places.</summary>
    /// <param name="onlyForGood">Only to where it can stay until it goes back in; otherwise that is only tried first.</param>
    public Spot? StepAside(Part part, Spot from, bool onlyForGood = false)
    {
        var bare = from.Clone();
        bare.y = 0;
        var promised = level.Order.AllOut ? [] : agreed?.Places.FindAll(place => place.Part.spot == null) ?? [];
        return (level.Order.AllOut ? NearestFree(part, bare, world.h / 2, promised, lasting: true) : null)
            ?? (onlyForGood ? null : NearestFree(part, bare, world.h / 2, promised));
    }

    /// <summary>A part that had to lie small may find more room by itself, now that all is out: the nearest place at each larger size.</summary>
    public IEnumerable<Spot?> RoomierSteps(Part part, Spot now)
    {
        const float Smaller = 0.88f;
        for (float squeeze = 1; squeeze * Smaller > now.Squeeze; squeeze *= Smaller)
        {
            var wanted = level.Mat.UsualFootprint(part, 0).Squeezed(squeeze).SpotAt(now.x, now.z, now.yaw);
            yield return NearestFree(part, wanted, world.h / 2, [], FarStep);
        }
    }

    Spot? NearestFree(Part part, Spot wanted, float reach, List<MatPlan.Place> promised, float stride = NearStep, bool lasting = false)
    {
        standing.OutlineReset();
        standing.Ahead(lasting ? Growth.Until(part) : null);
        var around = LayObstacles(part, null);
        var lying = around.Select(obstacle => obstacle.part).OfType<Part>().Select(other => (other, spot: other.spot!))
            .Concat(promised.Select(place => (other: place.Part, spot: place.Spot))).ToList();
        var shapes = lying.ConvertAll(each => level.Mat.SilhouetteAt(each.other, each.spot));
        var shape = level.Mat.SilhouetteAt(part, wanted);
        var middle = world.Project(wanted.x, BenchWorld.DeskTop, wanted.z);

        for (float distance = 0; distance <= reach; distance += stride)
        {
            int points = distance == 0 ? 1 : Math.Max(8, (int)(MathF.Tau * distance / stride));
            foreach (var (x, y) in MatView.RingOf(0, 0, distance, points))
            {
                if (!Shows(shape, new Vector2(x, y)))
                    continue;
                var spot = wanted.Clone();
                if (distance > 0)
                    (spot.x, spot.z) = level.Mat.View.ShowingAt(middle.X + x, middle.Y + y, BenchWorld.DeskTop);
                // Farther down the stage, a part looks larger.
                if (!LiesFree(spot) || !Shows(level.Mat.SilhouetteAt(part, spot), Vector2.Zero))
                    continue;
                level.Mat.layWhere[part] = "near";
                Log.Info($"[mat] near {part.Id}: {distance:0} px from there");
                return spot;
            }
        }
        return null;

        bool Shows(Silhouette seen, Vector2 by)
        {
            var (x0, y0, x1, y1) = seen.Box;
            var box = new ScrBox(x0 + by.X, y0 + by.Y, x1 + by.X, y1 + by.Y);
            return (level.Mat.View.PartsArea with { y1 = level.Mat.View.StripBottom }).Contains(box) && level.Mat.View.BesideTools(box)
                && !around.Exists(obstacle => obstacle.badge && obstacle.Grown(Air).Hits(box))
                && !shapes.Exists(other => seen.Meets(other, by, Air))
                && !standing.Meets(seen, by, Air) && !standing.InOpening(box);
        }

        bool LiesFree(Spot spot)
        {
            var (ex, ez) = Mat.Extents(spot);
            return level.Mat.OnBareMat(spot.x, spot.z, ex, ez)
                && !lying.Exists(each => Mat.OverlapDepth(spot, each.spot) > 0)
                && !(Level.HasIssue(part) && BadgeCovers(spot, around))
                && !level.Mat.View.HiddenByProps(spot.x, spot.z, ex, ez, spot.h);
        }
    }
}
