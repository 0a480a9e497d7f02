using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Velmora.Bench;

// What is in a part's way, and whether a place is free.
public sealed partial class Places
{
    /// <summary>The room kept round the device's outline: by a part's real box, and by the row's guess at it.</summary>
    const float LAY_OUTLINE = 8, GuessedOutlinePad = 6;

    /// <summary>
    /// For which part a place is sought, and what is in its way. With an <c>outline</c>, the device is avoided by that and not by its box.
    /// </summary>
    /// <param name="notch">By how many notches the part is shortened.</param>
    public sealed record LayScope(
        Part p, Footprint fp, int notch, bool issue, List<ScrBox> obstacles, DeviceOutline? outline, PackView view)
    {
        /// <summary>Only places on the left half of the stage count, or if it's positive on the right.</summary>
        public int Side { get; init; }

        /// <summary>What the device may come to hide counts as taken.</summary>
        public Disc? Turning { get; init; }

        public float[] yaws { get; } = fp.NearlySquare ? [0] : fp.hx >= fp.hz ? [0, Mat.QuarterTurn] : [Mat.QuarterTurn, 0];

        public LayScope Boxed(ScrBox? dev) => this with
        {
            outline = null,
            view = view with { dev = dev },
            obstacles = dev is { } box ? [.. obstacles, box with { pad = LAY_DEV }] : obstacles,
        };
    }

    /// <param name="promised">Places that are kept free for parts to come.</param>
    public LayScope ScopeFor(Part part, Footprint print, DeviceOutline device, List<MatPlan.Place> promised, int notch = 0)
    {
        var obstacles = LayObstacles(part, null);
        foreach (var (other, spot, _, _) in promised.Where(place => place.Part != part))
            AddObstacle(obstacles, other, spot);
        return new LayScope(part, print, notch, Level.HasIssue(part), obstacles, device, new PackView(null, world.playRect.y));
    }

    /// <summary>
    /// What a part must keep clear of on screen: the others and their badges, the device's box if given, and the hint button.
    /// </summary>
    public List<ScrBox> LayObstacles(Part part, ScrBox? dev)
    {
        var obstacles = new List<ScrBox>();
        foreach (var other in level.Mat.deskOrder.Where(other => other != part && other != level.Carrying.dragging && Mat.LiesOnMat(other)))
            AddObstacle(obstacles, other, other.spot!);
        if (dev is { } box)
            obstacles.Add(box with { pad = LAY_DEV });
        level.Mat.View.KnowView();
        obstacles.Add(level.Mat.View.hintButton with { pad = LAY_GAP });
        return obstacles;
    }

    void AddObstacle(List<ScrBox> obstacles, Part part, Spot spot)
    {
        obstacles.Add(level.Mat.View.ScreenBox(spot) with { pad = LAY_GAP, part = part });
        if (Level.HasIssue(part))
            obstacles.Add(level.Badges.Over(spot) with { badge = true });
    }

    /// <summary>
    /// The box on screen of what is left of the device; with <paramref name="rebuilt"/>, also of the whole that it will be.
    /// </summary>
    public ScrBox? LayDeviceBox(bool rebuilt)
    {
        var box = ScrBox.Empty;
        foreach (var part in level.parts.Where(level.OnStand))
            box = level.Mat.View.Projected(box, Corners(part), level.inner.LocalToWorld);

        if (rebuilt && level.SeatsBox(_ => true) is { } whole)
        {
            var atAnchor = Matrix4x4.CreateTranslation(-whole.Centre) * (level.inner.LocalToWorld with { Translation = world.anchor });
            foreach (var part in level.parts)
                box = level.Mat.View.Projected(box, Corners(part), atAnchor);
        }
        return box.IsEmpty ? null : box;
    }

    static Bounds Corners(Part part) => Bounds.Around(part.homePos + part.box.Centre * part.scale, part.box.Size * part.scale);

    public bool StillFree(LayScope scope, Spot spot)
    {
        var (ex, ez) = Mat.Extents(spot);
        return IsFree(scope, spot, level.Mat.View.InToolStrip(spot.x, spot.z, ex, ez));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    bool IsFree(LayScope scope, Spot spot, bool strip)
    {
        var (ex, ez) = Mat.Extents(spot);
        var box = level.Mat.View.ScreenBox(spot.x, spot.z, ex, ez, spot.h);
        return !HitsAny(scope.obstacles, box.Grown(-0.2f)) && !OnOutline(scope, box, LAY_OUTLINE)
            && !(scope.issue && BadgeCovers(spot, scope.obstacles))
            && level.Mat.View.PackFits(spot.x, spot.z, ex, ez, spot.h, scope.issue, scope.view, strip)
            && !level.Mat.View.HiddenByProps(spot.x, spot.z, ex, ez, spot.h)
            && (scope.outline is { Bare: true } || !level.Mat.View.HiddenByDevice(spot.x, spot.z, spot.h));
    }

    /// <summary>Its badge would hide another part, or be pushed aside, onto whatever lies there, by the HUD or another badge.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    bool BadgeCovers(Spot spot, List<ScrBox> obstacles)
    {
        var badge = level.Badges.Over(spot);
        if (level.Badges.PushedDown(badge))
            return true;
        foreach (var obstacle in obstacles)
        {
            if (obstacle.badge ? badge.Grown(2 * Badges.Spare).Hits(obstacle) : obstacle.part != null && badge.Hits(obstacle))
                return true;
        }
        return false;
    }

    bool OnOutline(LayScope scope, ScrBox box, float pad) =>
        scope.outline is { } device && (device.OutlineIn(box.x0, box.y0, box.x1, box.y1, pad) || device.InOpening(box));

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static bool HitsAny(List<ScrBox> obstacles, ScrBox box)
    {
        foreach (ref readonly var obstacle in CollectionsMarshal.AsSpan(obstacles))
        {
            if (obstacle.Hits(box))
                return true;
        }
        return false;
    }
}
