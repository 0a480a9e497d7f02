namespace Velmora.Bench;

// The screws in their dish.
public sealed partial class Mat
{
    /// <summary>The share of the dish's radius up to which a screw may lie: its floor, and the foot of its wall.</summary>
    const float DishFloorShare = 0.82f;
    const int DishTries = 200;

    /// <summary>Where the dish stood when it was last looked for, and its radius then.</summary>
    Vector3? dishAt;
    float dishR;

    readonly Dictionary<Part, (Quaternion turn, Bounds box)> screwLays = [];

    Vector3 DishFloor => world.ScrewBoxCentre with { Y = world.screwFloor };
    float DishRadius => MathF.Min(world.screwBox.maxX - world.screwBox.minX, world.screwBox.maxZ - world.screwBox.minZ) / 2;

    /// <summary>A screw lies on its side, its head towards +z, whichever way it was modelled.</summary>
    (Quaternion q, Bounds box) ScrewLay(Part screw)
    {
        // Kept in the screw's own frame, which a swap of seats doesn't change.
        var toOwn = screw.homeQuat.Inverted;
        if (!screwLays.TryGetValue(screw, out var lay))
        {
            var head = screw.outDir == Vector3.Zero ? Vector3.Up : toOwn * screw.outDir;
            var turn = Maths.AngleAxis(90, Vector3.UnitX) * Maths.FromTo(head, Vector3.Up);
            lay = screwLays[screw] = (turn, RestPoses.LayBox(screw, turn * toOwn));
        }
        return (lay.turn * toOwn, lay.box);
    }

    /// <summary>
    /// A free place on the dish's floor, by chance, with some room round it if there is any; for a long screw far from the middle, or few would find
    /// room. In a full one the screw lies on the others, low and near the middle, as in a heap.
    /// </summary>
    public Spot ScrewSpot(Part screw)
    {
        (dishAt, dishR) = (DishFloor, DishRadius);
        var print = FootprintOf(screw);
        float floor = DishFloorShare * dishR, reach = MathF.Max(0, floor - MathF.Min(print.hx, print.hz)), room = 0.12f * dishR;
        // To the player, what lies higher seems to lie farther back, and soon over the rim.
        const float Low = 2, Back = 0.6f;
        bool isLong = print.r > 0.25f * dishR;
        var (best, turn, least) = (DishFloor.XZ, print.yaw, float.MaxValue);
        float lift = StackAt(screw, print.FootAt(best.X, best.Y, turn), world.screwFloor).top;
        for (int tries = 0; tries < DishTries && (isLong || least >= 0); tries++)
        {
            var (aside, yaw) = (reach * Chance.InUnitCircle, MathF.Tau * Chance.Value);
            var at = DishFloor.XZ + aside;
            if (Farthest(print.FootAt(aside.X, aside.Y, yaw)) > floor)
                continue;
            var (depth, top) = StackAt(screw, print.FootAt(at.X, at.Y, yaw), world.screwFloor);
            float badness = depth > 0 ? Low * top + depth + (aside - new Vector2(0, Back * top)).Length()
                : isLong ? -aside.Length()
                : StackAt(screw, print.FootAt(at.X, at.Y, yaw, room), world.screwFloor).depth == 0 ? -room : 0;
            if (badness < least)
                (best, turn, least, lift) = (at, yaw, badness, top);
        }
        return print.SpotAt(best.X, best.Y, turn, lift, world.screwFloor);

        static float Farthest(Foot foot)
        {
            var (sin, cos) = MathF.SinCos(foot.yaw);
            return Hyp(MathF.Abs(cos * foot.x - sin * foot.z) + foot.hx, MathF.Abs(sin * foot.x + cos * foot.z) + foot.hz);
        }
    }

    /// <summary>On another stage the screws have another size: they keep their places, and are heaped up again from the bottom.</summary>
    void ResizeScrews()
    {
        var lying = deskOrder.Where(part => part is { screw: true, spot: not null }).Select(screw => (screw, was: screw.spot!)).ToList();
        lying.ForEach(each => each.screw.spot = null);
        foreach (var (screw, was) in lying.OrderBy(each => each.was.y))
        {
            var print = UsualFootprint(screw, was.yaw);
            float lift = StackAt(screw, print.FootAt(was.x, was.z, was.yaw), was.baseY).top;
            screw.spot = print.SpotAt(was.x, was.z, was.yaw, lift, was.baseY);
        }
    }

    /// <summary>The stage has moved the dish: the screws in it go along.</summary>
    void FollowDish()
    {
        var (before, reach) = (dishAt ?? DishFloor, 1.3f * dishR);
        // Or a smaller dish would leave the outer ones lying beside it.
        float closer = MathF.Min(1, DishRadius / dishR);
        (dishAt, dishR) = (DishFloor, DishRadius);
        var move = DishFloor - before;
        // However little it is: only screws on the very same floor keep off one another.
        if (move == Vector3.Zero)
            return;

        int followed = 0;
        foreach (var part in level.parts)
        {
            if (part is not { screw: true, inDevice: false, spot: { } spot } || Hyp(spot.x - before.X, spot.z - before.Z) > reach)
                continue;
            var at = DishFloor.XZ + (new Vector2(spot.x, spot.z) - before.XZ) * closer;
            (spot.x, spot.z, spot.baseY) = (at.X, at.Y, world.screwFloor);
            followed++;
        }
        if (followed > 0)
            Log.Info($"[dish] job {level.index + 1}: dish moved ({move.X:0.000}, {move.Z:0.000}), {followed} screws follow");
    }
}
