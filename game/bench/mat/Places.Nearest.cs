namespace Velmora.Bench;

// The free place nearest to the point where a hand lets a part go. It goes by what the parts really hide, since a box round each would keep
// a hand from free mat.
public sealed partial class Places
{
    /// <summary>Stage units between the places that are tried, and the air that a part has there.</summary>
    const float NearStep = 5, Air = 6;

    /// <summary>The device as it stands now. The other outlines belong to searches that may be under way.</summary>
    readonly DeviceOutline standing = new(level, bare: false, ahead: false);

    /// <summary>The point itself if the part can lie there, or else the free place that shows nearest to it, if one is close by.</summary>
    /// <param name="squeeze">The size at which it may lie; without one, as it lay before, or as the others need it to be.</param>
    public Spot? NearHand(Part part, Vector3 at, float yaw, float? squeeze = null)
    {
        var wanted = level.Mat.UsualFootprint(part, 0).Squeezed(squeeze ?? SqueezeOf(part)).SpotAt(at.X, at.Z, yaw);
        var (box, middle) = (level.Mat.View.ScreenBox(wanted), world.Project(wanted.x, BenchWorld.DeskTop, wanted.z));
        float reach = MathF.Max(120, 1.4f * MathF.Max(box.Width, box.Height));

        standing.OutlineReset();
        var around = LayObstacles(part, null);
        var lying = around.Select(obstacle => obstacle.part).OfType<Part>().ToList();
        var shapes = lying.ConvertAll(other => level.Mat.SilhouetteAt(other, other.spot!));
        var shape = level.Mat.SilhouetteAt(part, wanted);

        for (float distance = 0; distance <= reach; distance += NearStep)
        {
            int points = distance == 0 ? 1 : Math.Max(8, (int)(MathF.Tau * distance / NearStep));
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
                Log.Info($"[mat] near {part.Id}: {distance:0} px from the drop");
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
                && !lying.Exists(other => Mat.OverlapDepth(spot, other.spot!) > 0)
                && !(Level.HasIssue(part) && BadgeCovers(spot, around))
                && !level.Mat.View.HiddenByProps(spot.x, spot.z, ex, ez, spot.h);
        }
    }
}
