namespace Velmora.Bench;

// A tool's tip lies above and left of the finger, so it can't reach the screen's lower and right edges: there the work slides to meet it.
// At a cursor the tip reaches everything, and the work stays where it is.
public sealed partial class View
{
    /// <summary>How far the work has slid, on the stage and in the world.</summary>
    public Vector2 reach;
    public Vector3 reachOff { get; private set; }

    /// <summary>Half of the whole device's longest side, at scale 1; 0 until somebody has asked.</summary>
    float wholeHalf;

    /// <summary>0 up to a, 1 from b on, and gentle between.</summary>
    public static float Smooth(float x, float a, float b) => Maths.Smooth(Maths.InverseLerp(a, b, x));

    public void TickReach(float dt)
    {
        bool byDriver = level.Screwdriver.drv.on && level.Screwdriver.DriverReady;
        if (!byDriver)
        {
            var target = ReachForCleaning();
            EaseReach(StyleSlide() is { } slide ? slide : target, Closing(3.5f, dt));
        }
        else if (level.Screwdriver.drv.fit == null && level.Unscrewing.hold is not { live: true })
        {
            EaseReach(ReachForDriver(), Closing(5, dt));
        }

        var (anchor, off) = (world.anchor, Vector3.Zero);
        if (reach != Vector2.Zero)
        {
            var from = world.Project(anchor);
            off = world.GroundAt(from.X + reach.X, from.Y + reach.Y, anchor.Y) - world.GroundAt(from.X, from.Y, anchor.Y);
        }
        off += stepped;
        if (off != reachOff)
            level.device.Position += off - reachOff;
        reachOff = off;
        TickHome(dt);
        if (level.RepairBench.bench != null && level.RepairBench.benchPart is { busy: false }
            && level.RepairBench.bench.Position != anchor + off)
            level.RepairBench.bench.Position = anchor + off;
    }

    void EaseReach(Vector2 target, float share)
    {
        // It would creep on for seconds, which nobody sees but the picture, which only grows smooth once all stands still.
        const float Near = 0.05f;
        var eased = Vector2.Lerp(reach, target, share);
        for (int axis = 0; axis < 2; axis++)
        {
            if (MathF.Abs(target[axis] - reach[axis]) < Near)
                eased[axis] = target[axis] == 0 ? 0 : reach[axis];
        }
        reach = eased;
    }

    Vector2 ReachForDriver()
    {
        var finger = level.Screwdriver.drv.Finger;
        var atEdge = new Vector2(Smooth(finger.X, world.w - 80, world.w - 12), Smooth(finger.Y, world.h - 80, world.h - 12));
        if (atEdge == Vector2.Zero || Screwdriver.DriverTipOffset == Vector2.Zero)
            return Vector2.Zero;

        var beyond = Vector2.Max(BeyondTip(level.Screwdriver.ScrewsToTurn()), BeyondTip(level.Screwdriver.HolesToFill()));

        // Deep in the edge the work never slides back, or it would swing to and fro under the tip.
        var target = -Vector2.Min(beyond, new Vector2(100, 70)) * atEdge;
        return new Vector2(atEdge.X > 0.5f
            ? MathF.Min(target.X, reach.X) : target.X, atEdge.Y > 0.5f ? MathF.Min(target.Y, reach.Y) : target.Y);
    }

    /// <summary>How far out of the tip's reach the farthest of the points in line with it would lie, had the work not slid.</summary>
    Vector2 BeyondTip(List<(Part part, Vector3 at)> points)
    {
        var beyond = Vector2.Zero;
        foreach (var (_, at) in points)
        {
            var point = world.Project(at) - reach;
            if (MathF.Abs(point.Y - level.Screwdriver.Tip.Y) <= 110)
                beyond.X = MathF.Max(beyond.X, point.X - (world.w - 74));
            if (MathF.Abs(point.X - level.Screwdriver.Tip.X) <= 110)
                beyond.Y = MathF.Max(beyond.Y, point.Y - (world.h - 134));
        }
        return beyond;
    }

    Vector2 ReachForCleaning()
    {
        if (!level.Hands.toolHeld || !level.Cleaning.On || level.Hands.ptrs.Count == 0 || BenchHands.ToolTipOffset == Vector2.Zero)
            return Vector2.Zero;
        var finger = level.Hands.g.Last;
        var atEdge = new Vector2(Smooth(finger.X, world.w - 70, world.w - 10), Smooth(finger.Y, world.h - 110, world.h - 30));
        var beyond =
            level.StageRectOf(Level.WorldBounds(level.RepairBench.benchPart!)).Max - reach - new Vector2(world.w - 26, world.h - 56);
        return -atEdge * Vector2.Clamp(beyond, Vector2.Zero, new Vector2(44, 32));
    }

    /// <summary>In the style step the device stands midway between the goal card and the dock, and clear of a card beside it.</summary>
    Vector2? StyleSlide()
    {
        if (level.phase != Phase.Style || Dock.ui is not { StyleStepShown: true } dock)
            return null;
        // Whoever looks closely at one end of it keeps that in view.
        if (StandsAside)
            return reach;
        if (Styling.OldStyleFrame)
            return new Vector2(0, MathF.Min(0, (dock.DockTop + 12) / 2 - world.Project(world.anchor).Y));
        var (top, bottom) = ((dock.GoalRect?.YMax ?? world.safeTop + 93) + 10, dock.DockTop - 10);
        float y = (top + bottom) / 2 - level.StageRectOf(WorldFx.BoundsOf(level.device)).Centre.Y + reach.Y;
        return new Vector2(dock is { CardBeside: true, CardRect: { } card } ? ClearOf(card) : 0, y);
    }

    /// <summary>How far to the left the device stands, however it is turned.</summary>
    float ClearOf(Rect card)
    {
        const float Gap = 20;
        if (wholeHalf == 0 && OwnSize() is var size)
            wholeHalf = MathF.Max(size.X, MathF.Max(size.Y, size.Z)) / 2 / level.device.LocalScale.X;
        float reaches = world.Project(world.anchor + wholeHalf * baseScale * world.cam.Node.Right).X;
        return MathF.Min(0, card.X - Gap - reaches);
    }
}
