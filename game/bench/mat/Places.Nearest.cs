namespace Velmora.Bench;

// The free place nearest to a point: where a hand lets a part go, or where a part lay until the device came to hide it.
public sealed partial class Places
{
    /// <summary>Stage units between the places that are tried.</summary>
    const float NearStep = 5;

    /// <summary>The share of a part, from each edge, that may still be over the device when the hand has taken it aside.</summary>
    const float StillOver = 0.25f;

    /// <summary>The device as it stands now. The other outlines belong to searches that may be under way.</summary>
    readonly DeviceOutline standing = new(level, bare: false, ahead: false);

    /// <summary>Over this point of the mat, the part is off the device, or reaches over it by little.</summary>
    public bool OffDevice(Part part, Vector3 at, float yaw)
    {
        standing.OutlineReset();
        var box = level.Mat.View.ScreenBox(level.Mat.UsualFootprint(part, 0).SpotAt(at.X, at.Z, yaw));
        return !standing.OutlineIn(box.x0, box.y0, box.x1, box.y1, -StillOver * MathF.Min(box.Width, box.Height));
    }

    /// <summary>The point itself if the part can lie there, or else the free place that shows nearest to it, if one is close by.</summary>
    /// <param name="squeeze">The size at which it may lie; without one, as it lay before, or as the others need it to be.</param>
    public Spot? NearHand(Part part, Vector3 at, float yaw, float? squeeze = null)
    {
        var print = level.Mat.UsualFootprint(part, 0).Squeezed(squeeze ?? SqueezeOf(part));
        var box = level.Mat.View.ScreenBox(print.SpotAt(at.X, at.Z, yaw));
        return NearestFree(part, print, at, yaw, MathF.Max(90, 1.2f * MathF.Max(box.Width, box.Height)), []);
    }

    /// <summary>The shortest way out for a part that can't stay where it lies; it leaves the parts to come their places.</summary>
    public Spot? StepAside(Part part, Spot from) => NearestFree(part, level.Mat.UsualFootprint(part, 0).Squeezed(from.Squeeze),
        new Vector3(from.x, 0, from.z), from.yaw, world.h / 2, agreed?.Places.FindAll(place => place.Part.spot == null) ?? []);

    Spot? NearestFree(Part part, Footprint print, Vector3 at, float yaw, float reach, List<MatPlan.Place> promised)
    {
        standing.OutlineReset();
        var scope = ScopeFor(part, print, standing, promised);
        var here = print.SpotAt(at.X, at.Z, yaw);
        if (StillFree(scope, here))
            return Found(here, 0);

        var (ex, ez) = Mat.Extents(here);
        var drop = level.Mat.View.ScreenBox(here);
        var area = LayArea with { y1 = level.Mat.View.StripBottom };
        for (float distance = NearStep; distance <= reach; distance += NearStep)
        {
            foreach (var (left, bottom) in MatView.RingOf(drop.x0, drop.y1, distance, Math.Max(8, (int)(MathF.Tau * distance / NearStep))))
            {
                var guess = new ScrBox(left, bottom - drop.Height, left + drop.Width, bottom);
                if (!area.Contains(guess) || HitsAny(scope.obstacles, guess) || OnOutline(scope, guess, GuessedOutlinePad))
                    continue;
                var (x, z) = LaySolve(left, bottom, bottom: true, ex, ez, print.h);
                if (print.SpotAt(x, z, yaw) is var spot && StillFree(scope, spot))
                    return Found(spot, distance);
            }
        }
        return null;

        Spot Found(Spot spot, float distance)
        {
            level.Mat.layWhere[part] = "near";
            Log.Info($"[mat] near {part.Id}: {distance:0} px from there");
            return spot;
        }
    }
}
