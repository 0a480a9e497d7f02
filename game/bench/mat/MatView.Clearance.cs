using System.Runtime.CompilerServices;

namespace Velmora.Bench;

// The tests that all searches for a place share: is it on screen, clear of the tools, and hidden by nothing? A footprint comes as its
// centre (x, z), its half sizes along the desk's axes (ex, ez) and its height.
public sealed partial class MatView
{
    const float ToolMargin = 8, DriverMargin = 40, PropCell = 6;

    /// <summary>Where a footprint is probed for props, along each axis: closely enough that the mug's handle can't slip between.</summary>
    static readonly float[] PropProbes = [-1, 1, 0, -0.5f, 0.5f];

    /// <summary>Where on the stage parts may show: above the tool strip, which on a wide stage leaves the near corners free.</summary>
    public ScrBox PartsArea => new(8, world.playRect.y + 4, world.w - 8, world.Wide ? StripBottom : StripTop);

    public float StripTop => world.toolRect.y - 4;

    public float StripBottom => world.h - world.safeBottom - 8;

    public bool InToolStrip(float x, float z, float ex, float ez)
    {
        var strip = world.toolArea;
        return strip.minX < x + ex && strip.maxX > x - ex && strip.minZ < z + ez && z - ez < strip.maxZ;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public ScrBox ScreenBox(float x, float z, float ex, float ez, float h)
    {
        KnowView();
        var box = new Bounds(new Vector3(x - ex, BenchWorld.DeskTop, z - ez), new Vector3(x + ex, BenchWorld.DeskTop + h, z + ez));
        return ScrBox.Empty.With(box, toStage);
    }

    /// <summary>With all that the part lies on.</summary>
    public ScrBox ScreenBox(Spot spot)
    {
        var (ex, ez) = Mat.Extents(spot);
        return ScreenBox(spot.x, spot.z, ex, ez, spot.y + spot.h);
    }

    /// <summary>What the part hides of the stage, by its box on the mat.</summary>
    public Silhouette SilhouetteOf(Spot spot)
    {
        KnowView();
        var (turn, low) = (Maths.AngleAxis(spot.yaw * Maths.RadToDeg, Vector3.Up), new Vector3(spot.x, spot.baseY + spot.y, spot.z));
        var box = Bounds.Around(new Vector3(0, spot.h / 2, 0), new Vector3(2 * spot.hx, spot.h, 2 * spot.hz));
        var points = new List<Vector2>(8);
        for (int corner = 0; corner < 8; corner++)
        {
            var seen = Vector4.Transform(low + turn * box.Corner(corner), toStage);
            points.Add(seen.AsVector2() / seen.W);
        }
        return new Silhouette(points);
    }

    /// <summary>The screen box, grown to hold a box in some frame.</summary>
    public ScrBox Projected(ScrBox start, Bounds box, Matrix4x4 toWorld)
    {
        KnowView();
        return start.With(box, toWorld * toStage);
    }

    /// <summary>
    /// Wholly in sight, off the screwdriver's tip, and not under the hint button, which would take the touches meant for it; well clear
    /// of the tools, when that is asked or when it lies among them.
    /// </summary>
    public bool OnScreen(float x, float z, float ex, float ez, float h, bool tools)
    {
        bool strip = InToolStrip(x, z, ex, ez);
        var box = ScreenBox(x, z, ex, ez, h);
        return (strip ? PartsArea with { y1 = StripBottom } : PartsArea).Contains(box) && !hintButton.Hits(box)
            && (tools || strip ? ClearOfTools(box) : ClearOfDriver(box.x0, box.y0, box.x1, box.y1, ToolMargin));
    }

    public bool ClearOfTools(ScrBox box) => ClearOfTools(box.x0, box.y0, box.x1, box.y1);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool ClearOfTools(float x0, float y0, float x1, float y1)
    {
        KnowView();
        return !toolDish.Hits(x0, y0, x1, y1) && !toolSlot.Hits(x0, y0, x1, y1) && ClearOfDriver(x0, y0, x1, y1, DriverMargin);
    }

    /// <summary>Off the tools and the magnifier, with a little air, and no more than that.</summary>
    public bool BesideTools(ScrBox box)
    {
        KnowView();
        return !toolDish.Hits(box) && !toolSlot.Hits(box) && !hintButton.Grown(ToolMargin).Hits(box)
            && ClearOfDriver(box.x0, box.y0, box.x1, box.y1, ToolMargin);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    bool ClearOfDriver(float x0, float y0, float x1, float y1, float margin)
    {
        if (!toolReach.Grown(margin).Hits(x0, y0, x1, y1))
            return true;
        foreach (var point in toolLine)
        {
            if (Vector2.DistanceSquared(point, Vector2.Clamp(point, new Vector2(x0, y0), new Vector2(x1, y1))) < margin * margin)
                return false;
        }
        return true;
    }

    /// <summary>The lamp, the mug or the photo frame stands before the footprint's top.</summary>
    public bool HiddenByProps(float x, float z, float ex, float ez, float h)
    {
        KnowView();
        foreach (float across in PropProbes)
        {
            foreach (float along in PropProbes)
            {
                if (PropShowsAt(world.Project(x + across * (ex + PropMargin), BenchWorld.DeskTop + h, z + along * (ez + PropMargin))))
                    return true;
            }
        }
        return false;
    }

    bool PropShowsAt(Vector2 point)
    {
        var (column, row) = (Maths.RoundEven(point.X / PropCell), Maths.RoundEven(point.Y / PropCell));
        long cell = row + column * 4096L;
        if (propCells.TryGetValue(cell, out bool shows))
            return shows;
        world.PickShared(PropCell * column, PropCell * row, out var hits);
        foreach (var hit in hits)
            shows |= level.propColliders.Contains(hit.Collider);
        return propCells[cell] = shows;
    }

    /// <summary>The device stands before the footprint's middle.</summary>
    public bool HiddenByDevice(float x, float z, float h)
    {
        var middle = world.Project(x, BenchWorld.DeskTop + h / 2, z);
        world.PickShared(middle.X, middle.Y, out var hits);
        return hits.First(level, static (hit, level) => level.colliderPart.GetValueOrDefault(hit.Collider) is { inDevice: true }) != null;
    }

    /// <summary>The part itself is where the footprint's middle shows, be it behind something else.</summary>
    public bool IsAt(Part part, float x, float z, float h)
    {
        var middle = world.Project(x, BenchWorld.DeskTop + h / 2, z);
        return world.Pick(middle.X, middle.Y).Exists(hit => level.colliderPart.GetValueOrDefault(hit.Collider) == part);
    }

    /// <summary>The footprint fits on the stage: on the mat above the tools, or with <paramref name="strip"/> among them.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool PackFits(float x, float z, float ex, float ez, float h, bool issue, PackView view, bool strip)
    {
        if (level.Mat.SurfaceAt(x, z, ex, ez, strip) == null)
            return false;
        var box = ScreenBox(x, z, ex, ez, h);
        bool inSight = strip ? InToolStrip(x, z, ex, ez) && OnScreen(x, z, ex, ez, h, tools: true) : PartsArea.Contains(box);
        return inSight && view.dev?.Grown(Places.LAY_DEV).Hits(box) != true && ClearOfTools(box)
            && (!issue || world.Project(x, BenchWorld.DeskTop + h, z).Y - Badges.BadgeRise - Badges.BadgeReach >= view.top);
    }

    /// <summary>It fits, and nothing stands before it.</summary>
    public bool LayOk(float x, float z, float ex, float ez, float h, bool issue, PackView view, bool strip) =>
        PackFits(x, z, ex, ez, h, issue, view, strip) && !HiddenByDevice(x, z, h) && !HiddenByProps(x, z, ex, ez, h);

    /// <summary>How far from the device's place on the mat a footprint's centre must stay.</summary>
    public float KeepOut(float ex, float ez) => 0.55f * MathF.Max(ex, ez) + 0.82f * world.matRadius * level.View.zoom;

    public float FromDevice(float x, float z) => Mat.Hyp(x - world.anchorOnMat.X, z - world.anchorOnMat.Z);

    /// <summary>Side 0 is anywhere, a negative one the left half of the screen, a positive one the right.</summary>
    public bool OnSide(float x, float z, int side) => side == 0 || (world.Project(x, BenchWorld.DeskTop, z).X - world.w / 2) * side >= 0;

    /// <summary>The nearest place on rings round a point that is on the mat, out of the device's way and clear of the tools.</summary>
    public (float x, float z)? NearestClear(float x, float z, float ex, float ez, float h)
    {
        float reach = 3 * MathF.Max(ex, ez) + 0.6f * world.radius + 1e-6f;
        float step = MathF.Max(0.4f * MathF.Min(ex, ez), 0.05f * world.radius);
        for (float distance = step; distance <= reach; distance += step)
        {
            foreach (var (px, pz) in RingOf(x, z, distance, Math.Max(12, Maths.RoundEven(MathF.Tau * distance / step))))
            {
                if (level.Mat.SurfaceAt(px, pz, ex, ez, strip: true) != null && FromDevice(px, pz) >= KeepOut(ex, ez)
                    && OnScreen(px, pz, ex, ez, h, tools: true))
                    return (px, pz);
            }
        }
        return null;
    }

    public static IEnumerable<(float x, float z)> RingOf(float x, float z, float distance, int points)
    {
        for (int i = 0; i < points; i++)
        {
            var offset = distance * Maths.Direction(MathF.Tau * i / points);
            yield return (x + offset.X, z + offset.Y);
        }
    }

    /// <summary>From one number to another, up or down by the step's sign, as far as whole steps reach.</summary>
    public static IEnumerable<float> Stepping(float from, float to, float step)
    {
        for (int i = 0; i <= (to - from) / step + 1e-4f; i++)
            yield return from + i * step;
    }
}
