namespace Velmora.Bench;

// A place near the point where a part is put down: on the mat, out of the device's way, in sight, and if possible on nothing else.
public sealed partial class Places
{
    /// <summary>A line for each time that the order of rebuilding decided a place.</summary>
    public readonly List<string> matRuleLog = [];

    /// <summary>There is always one, if only on top of other parts.</summary>
    public Spot DropSpot(Part part, Vector3 near, float yaw, bool byHand)
    {
        if (part.screw)
            return level.Mat.ScrewSpot(part);
        bool goesBack = part.spot is { } old && MathF.Abs(near.X - old.x) < 1e-4f && MathF.Abs(near.Z - old.z) < 1e-4f;
        if (goesBack && !byHand && Mat.LayoutMat && LayKeep(part) is { } kept)
            return kept;

        if (Mat.LayoutMat && NearHand(part, near, yaw) is { } here)
            return here;
        int side = !byHand ? 0 : level.Mat.View.OnSide(near.X, near.Z, -1) ? -1 : 1;
        if (Mat.LayoutMat && !Mat.NewMatOrder && level.Mat.LayoutSpot(part, side) is { y: 0 } free)
            return free;
        var print = level.Mat.FootprintOf(part, 0);
        var (ex, ez) = Mat.Extents(print.hx, print.hz, yaw);
        var (x, z) = InSightNear(near.X, near.Z, ex, ez, print.h, byHand);
        bool unfit = level.Mat.NearProp(x, z, ex, ez) || !level.Mat.View.OnScreen(x, z, ex, ez, print.h, tools: false)
            || level.Mat.View.HiddenByProps(x, z, ex, ez, print.h);
        if (!unfit && !level.Mat.Crowded(part, print.FootAt(x, z, yaw)))
            return print.SpotAt(x, z, yaw);

        if (NudgeFree(part, x, z, yaw, print, ex, ez) is var (freeX, freeZ))
            return print.SpotAt(freeX, freeZ, yaw);
        if (!byHand && Mat.NewMatOrder && level.Mat.SpotByRebuildOrder(part, x, z, yaw, print) is { } inOrder)
            return inOrder;
        // A free place anywhere is better than a pile, and a pile better than lying in the mug or half off the screen.
        if (Mat.LayoutMat && level.Mat.LayoutSpot(part, side) is { } elsewhere && (elsewhere.y == 0 || unfit))
            return elsewhere;
        var pile = level.Mat.OnTopAt(part, print, x, z, yaw);
        return ShowsOnPile(pile) ? pile : LowerPile(part, print, pile) ?? pile;
    }

    /// <summary>At the far end of the mat, a high pile lifts what lies on it off the stage.</summary>
    bool ShowsOnPile(Spot spot) => level.Mat.View.ScreenBox(spot).y0 >= level.Mat.View.PartsArea.y0;

    /// <summary>
    /// The nearest place, be it on another pile, where the part shows. An enlarged device may hide the whole mat: what lies under it
    /// can be reached once it is small again, which what lies under the buttons at the top can't.
    /// </summary>
    Spot? LowerPile(Part part, Footprint print, Spot from)
    {
        var (ex, ez) = Mat.Extents(from);
        float step = 0.1f * world.radius;
        var piles = MatView.Stepping(step, 3 * world.radius, step).SelectMany(distance => MatView.RingOf(from.x, from.z, distance, 16))
            .Where(at => level.Mat.View.OnScreen(at.x, at.z, ex, ez, print.h, tools: false) && !level.Mat.NearProp(at.x, at.z, ex, ez))
            .Select(at => level.Mat.OnTopAt(part, print, at.x, at.z, from.yaw))
            .Where(ShowsOnPile);
        return piles.FirstOrDefault(spot => !level.Mat.View.HiddenByDevice(spot.x, spot.z, 2 * spot.y + spot.h)) ?? piles.FirstOrDefault();
    }

    /// <summary>Moves a point out of the way of the device and the tools, and into sight; other parts don't count yet.</summary>
    (float x, float z) InSightNear(float x, float z, float ex, float ez, float h, bool byHand)
    {
        // Each of its corrections can undo the one before.
        for (int pass = 0; pass < 2; pass++)
            (x, z) = Fix(x, z, ex, ez, h);
        if (byHand && MakePackView().dev is { } dev)
            x = SlideAside(dev.Grown(-6), x, z, ex, ez, h);
        for (int step = 0; step < 24 && !level.Mat.View.OnScreen(x, z, ex, ez, h, tools: false); step++)
            (x, z) = (float.Lerp(x, world.anchorOnMat.X, 0.08f), float.Lerp(z, world.anchorOnMat.Z, 0.08f));
        return level.Mat.View.HiddenByDevice(x, z, h) ? OutFromBehind(x, z, ex, ez, h) : (x, z);
    }

    (float x, float z) Fix(float x, float z, float ex, float ez, float h)
    {
        (x, z) = IntoMat(x, z, ex, ez);
        var (anchor, keepOut, distance) = (world.anchorOnMat, level.Mat.View.KeepOut(ex, ez) + 0.01f, level.Mat.View.FromDevice(x, z));
        if (distance <= 0.001f)
            z = anchor.Z + keepOut;
        else if (distance < keepOut)
            (x, z) = (float.Lerp(anchor.X, x, keepOut / distance), float.Lerp(anchor.Z, z, keepOut / distance));

        if (!level.Mat.View.InToolStrip(x, z, ex, ez) || level.Mat.View.OnScreen(x, z, ex, ez, h, tools: false))
            return (x, z);
        return level.Mat.View.NearestClear(x, z, ex, ez, h) ?? BesideToolStrip(x, z, ex, ez);
    }

    (float x, float z) IntoMat(float x, float z, float ex, float ez)
    {
        var mat = level.Mat.MatRoom;
        return (MathF.Max(mat.minX + ex, MathF.Min(x, mat.maxX - ex)), MathF.Max(mat.minZ + ez, MathF.Min(z, mat.maxZ - ez)));
    }

    (float x, float z) BesideToolStrip(float x, float z, float ex, float ez)
    {
        const float Hair = 0.01f;
        var strip = world.toolArea;
        (float x, float z)[] sides =
            [(strip.minX - ex - Hair, z), (strip.maxX + ex + Hair, z), (x, strip.minZ - ez - Hair), (x, strip.maxZ + ez + Hair)];
        return sides.Where(side => level.Mat.WithinMat(side.x, side.z, ex, ez, Hair)).OrderBy(side => Mat.Hyp(side.x - x, side.z - z))
            .FirstOrDefault((x, z));
    }

    /// <summary>Sideways, away from the device, until the part shows beside its box or meets the mat's edge.</summary>
    float SlideAside(ScrBox dev, float x, float z, float ex, float ez, float h)
    {
        float step = 0.08f * MathF.Max(ex, 0.05f) * (x < world.anchorOnMat.X ? -1 : 1);
        for (int steps = 0; steps < 40 && dev.Hits(level.Mat.View.ScreenBox(x, z, ex, ez, h)); steps++)
        {
            float next = IntoMat(x + step, z, ex, ez).x;
            if (MathF.Abs(next - x) < 1e-5f)
                break;
            x = next;
        }
        return x;
    }

    /// <summary>The nearest place in sight on ever wider rings round the device, rather before it than behind it.</summary>
    (float x, float z) OutFromBehind(float x, float z, float ex, float ez, float h)
    {
        var (anchor, step) = (world.anchorOnMat, MathF.Max(0.4f, MathF.Max(ex, ez)));
        return Enumerable.Range(1, 6)
            .SelectMany(ring => MatView.RingOf(anchor.X, anchor.Z, level.Mat.View.FromDevice(x, z) + ring * step, 16)
                .Select(at => IntoMat(at.x, at.z, ex, ez))
                .OrderBy(at => 3 * BehindDevice(at.z) + Mat.Hyp(at.x - x, at.z - z)))
            .FirstOrDefault(at => level.Mat.View.OnScreen(at.x, at.z, ex, ez, h, tools: false)
                && !level.Mat.View.HiddenByDevice(at.x, at.z, h), (x, z));
    }

    float BehindDevice(float z) => MathF.Max(0, world.anchorOnMat.Z - z);

    /// <summary>The part's own spot again, when it can still lie there; else the solver's.</summary>
    public Spot? LayKeep(Part part)
    {
        if (part is not { screw: false, spot: { } spot })
            return null;
        if (level.Mat.Crowded(part, spot) || level.Mat.Hides(part))
            return level.Mat.LayoutSpot(part);
        level.Mat.layWhere[part] = "kept";
        var kept = spot.Clone();
        kept.y = 0;
        return kept;
    }

    /// <summary>The nearest free place on rings round a point of the desk, rather before the device than behind it.</summary>
    public (float x, float z)? NudgeFree(Part part, float x, float z, float yaw, Footprint print, float ex, float ez)
    {
        float reach = 1.6f * MathF.Max(ex, ez) + 0.1f * world.radius;
        float step = MathF.Max(0.5f * MathF.Min(ex, ez), 0.08f * world.radius);
        foreach (float distance in MatView.Stepping(step, reach, step))
        {
            var free = MatView.RingOf(x, z, distance, Math.Max(8, Maths.RoundEven(MathF.Tau * distance / step))).Where(Free).ToList();
            if (free.Count > 0 && free.MinBy(at => BehindDevice(at.z)) is var best
                && !level.Mat.View.HiddenByDevice(best.x, best.z, print.h))
                return best;
        }
        return null;

        bool Free((float x, float z) at) =>
            level.Mat.SurfaceAt(at.x, at.z, ex, ez, strip: true) != null
                && level.Mat.View.FromDevice(at.x, at.z) >= level.Mat.View.KeepOut(ex, ez)
            && !level.Mat.Crowded(part, print.FootAt(at.x, at.z, yaw, room: 0.02f * world.radius))
            && level.Mat.View.OnScreen(at.x, at.z, ex, ez, print.h, tools: false)
                && !level.Mat.View.HiddenByProps(at.x, at.z, ex, ez, print.h);
    }
}
