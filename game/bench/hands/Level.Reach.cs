namespace Velmora.Bench;

// A tool's tip lies above and left of the finger, so it can't reach the screen's lower and right edges: there the work slides to meet it.
// At a cursor the tip reaches everything, and the work stays where it is.
public sealed partial class Level
{
    /// <summary>How far the work has slid, on the stage and in the world.</summary>
    public Vector2 reach;
    public Vector3 reachOff;

    /// <summary>0 up to a, 1 from b on, and gentle between.</summary>
    public static float Smooth(float x, float a, float b) => Maths.Smooth(Maths.InverseLerp(a, b, x));

    void TickReach(float dt)
    {
        bool byDriver = drv.on && DriverReady;
        if (!byDriver)
        {
            var target = ReachForCleaning();
            EaseReach(StyleSlide(out float ty) ? target with { Y = ty } : target, Closing(3.5f, dt));
        }
        else if (drv.fit == null && hold is not { live: true })
        {
            EaseReach(ReachForDriver(), Closing(5, dt));
        }

        var (anchor, off) = (world.anchor, Vector3.Zero);
        if (reach != Vector2.Zero)
        {
            var from = world.Project(anchor);
            off = world.GroundAt(from.X + reach.X, from.Y + reach.Y, anchor.Y) - world.GroundAt(from.X, from.Y, anchor.Y);
        }
        if (off != reachOff)
            device.Position += off - reachOff;
        reachOff = off;
        if (bench != null && benchPart is { busy: false } && bench.Position != anchor + off)
            bench.Position = anchor + off;
    }

    void EaseReach(Vector2 target, float share)
    {
        reach = Vector2.Lerp(reach, target, share);
        for (int axis = 0; axis < 2; axis++)
        {
            if (target[axis] == 0 && MathF.Abs(reach[axis]) < 0.05f)
                reach[axis] = 0;
        }
    }

    Vector2 ReachForDriver()
    {
        var atEdge = new Vector2(Smooth(drv.x, world.w - 80, world.w - 12), Smooth(drv.y, world.h - 80, world.h - 12));
        if (atEdge == Vector2.Zero || DriverTipOffset == Vector2.Zero)
            return Vector2.Zero;

        var beyond = Vector2.Max(BeyondTip(ScrewsToTurn()), BeyondTip(HolesToFill()));

        // Deep in the edge the work never slides back, or it would swing to and fro under the tip.
        var target = -Vector2.Min(beyond, new Vector2(100, 70)) * atEdge;
        return new Vector2(atEdge.X > 0.5f ? MathF.Min(target.X, reach.X) : target.X, atEdge.Y > 0.5f ? MathF.Min(target.Y, reach.Y) : target.Y);
    }

    /// <summary>How far out of the tip's reach the farthest of the points in line with it would lie, had the work not slid.</summary>
    Vector2 BeyondTip(List<(Part part, Vector3 at)> points)
    {
        var beyond = Vector2.Zero;
        foreach (var (_, at) in points)
        {
            var point = world.Project(at) - reach;
            if (MathF.Abs(point.Y - drv.Tip.Y) <= 110)
                beyond.X = MathF.Max(beyond.X, point.X - (world.w - 74));
            if (MathF.Abs(point.X - drv.Tip.X) <= 110)
                beyond.Y = MathF.Max(beyond.Y, point.Y - (world.h - 134));
        }
        return beyond;
    }

    Vector2 ReachForCleaning()
    {
        if (!toolHeld || !Cleaning.On || ptrs.Count == 0 || ToolTipOffset == Vector2.Zero)
            return Vector2.Zero;
        var atEdge = new Vector2(Smooth(g.lx, world.w - 70, world.w - 10), Smooth(g.ly, world.h - 110, world.h - 30));
        var beyond = StageRectOf(WorldBounds(benchPart!)).Max - reach - new Vector2(world.w - 26, world.h - 56);
        return -atEdge * Vector2.Clamp(beyond, Vector2.Zero, new Vector2(44, 32));
    }

    /// <summary>In the style step the device stands midway between the goal card and the dock.</summary>
    public bool StyleSlide(out float ty)
    {
        ty = 0;
        if (phase != Phase.Style || ui is not { StyleStepShown: true })
            return false;
        if (Styling.OldStyleFrame)
        {
            ty = MathF.Min(0, (ui.DockTop + 12) / 2 - world.Project(world.anchor).Y);
            return true;
        }
        var (top, bottom) = ((ui.GoalRect?.YMax ?? world.safeTop + 93) + 10, ui.DockTop - 10);
        ty = (top + bottom) / 2 - StageRectOf(WorldFx.BoundsOf(device)).Centre.Y + reach.Y;
        return true;
    }
}
