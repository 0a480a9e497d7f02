namespace Velmora.Bench;

// The free place nearest to the point where a hand lets a part go.
public sealed partial class Places
{
    /// <summary>Stage units between the places that are tried, and the air that a part has there.</summary>
    const float NearStep = 7, Air = 6;

    /// <summary>The device may hide this share of a part, but so much farther from the hand it lies to be seen as a whole.</summary>
    const float MayHide = 0.25f, ToShowWhole = 50;

    /// <summary>The same on a wide stage, which has free mat beside the device.</summary>
    const float ToShowWholeOnWide = 200;

    /// <summary>What lies partly under the device goes so many times as far for a place beside it.</summary>
    const float AnywhereNear = 5;

    /// <summary>The device as it stands now. The other outlines belong to searches that may be under way.</summary>
    readonly DeviceOutline standing = new(level, bare: false, ahead: false);

    /// <summary>The parts of which the device, as it stands, covers a good piece.</summary>
    public List<Part> UnderEdge(IEnumerable<Part> parts)
    {
        const float Noticed = 0.1f;
        standing.OutlineReset();
        return [.. parts.Where(part => standing.Hides(level.Mat.View.SilhouetteOf(part.spot!), Noticed))];
    }

    /// <summary>The point itself if the part can lie there, or else the free place that shows nearest to it, if one is close by.</summary>
    /// <param name="squeeze">The size at which it may lie; without one, as it lay before, or as the others need it to be.</param>
    /// <param name="orElse">Where it will lie otherwise: nearer than that, any free place will do.</param>
    /// <param name="whole">Only a place that shows it whole will do.</param>
    public Spot? NearHand(Part part, Vector3 at, float yaw, float? squeeze = null, Spot? orElse = null, bool whole = false)
    {
        var spot = level.Mat.UsualFootprint(part, 0).Squeezed(squeeze ?? SqueezeOf(part)).SpotAt(at.X, at.Z, yaw);
        var (ex, ez) = Mat.Extents(spot);
        var (box, middle) = (level.Mat.View.ScreenBox(spot), world.Project(at.X, BenchWorld.DeskTop, at.Z));
        float near = MathF.Max(120, 1.4f * MathF.Max(box.Width, box.Height));
        float reach = orElse == null ? near : MathF.Max(near, Vector2.Distance(middle, world.Project(orElse.x, BenchWorld.DeskTop, orElse.z)));
        var area = level.Mat.View.PartsArea with { y1 = level.Mat.View.StripBottom };

        if (whole && orElse == null)
            reach *= AnywhereNear;

        standing.OutlineReset();
        var around = LayObstacles(part, null);
        var lying = around.FindAll(obstacle => obstacle.part != null).ConvertAll(obstacle => level.Mat.View.SilhouetteOf(obstacle.part!.spot!));

        (Spot spot, float distance)? underEdge = null;
        for (float distance = 0, step = NearStep; distance <= reach; distance += step)
        {
            step = distance < near ? NearStep : 3 * NearStep;
            int points = distance == 0 ? 1 : Math.Max(8, (int)(MathF.Tau * distance / step));
            foreach (var (x, y) in MatView.RingOf(middle.X, middle.Y, distance, points))
            {
                if (distance > 0)
                    (spot.x, spot.z) = level.Mat.View.ShowingAt(x, y, BenchWorld.DeskTop);
                if (FreeShape() is not { } shape)
                    continue;
                // Most places near the hand are under the device, so that is asked before what costs more.
                bool meets = standing.Meets(shape, Air);
                if (meets && (whole || underEdge != null || standing.Hides(shape, MayHide)))
                    continue;
                if (standing.InOpening(shape.Box) || level.Mat.View.HiddenByProps(spot.x, spot.z, ex, ez, spot.h))
                    continue;
                if (!meets)
                    return Found(spot, distance);
                underEdge = (spot.Clone(), distance);
            }
            if (underEdge is { } nearest && distance > nearest.distance + (world.Wide ? ToShowWholeOnWide : ToShowWhole))
                break;
        }
        return underEdge is { } found ? Found(found.spot, found.distance) : null;

        Spot Found(Spot free, float distance)
        {
            level.Mat.layWhere[part] = "near";
            Log.Info($"[mat] near {part.Id}: {distance:0} px from the drop");
            return free;
        }

        // Null where another part or its badge is in the way.
        Silhouette? FreeShape()
        {
            var box = level.Mat.View.ScreenBox(spot);
            var room = area with { y0 = hud.FreeFrom(box.x0, box.x1) + 4 };
            if (!room.Contains(box) || !level.Mat.View.BesideTools(box) || !level.Mat.OnBareMat(spot.x, spot.z, ex, ez))
                return null;
            var shape = level.Mat.View.SilhouetteOf(spot);
            bool taken = lying.Exists(other => shape.Meets(other, Air))
                || around.Exists(obstacle => obstacle.badge && obstacle.Grown(Air).Hits(shape.Box))
                || (Level.HasIssue(part) && BadgeCovers(spot, around));
            return taken ? null : shape;
        }
    }
}
