namespace Velmora.Bench;

// The screws in their dish.
public sealed partial class Mat
{
    /// <summary>The share of the dish's radius that is flat floor.</summary>
    const float DishFloorShare = 0.74f;
    const int DishTries = 160;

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
            lay = screwLays[screw] = (turn, LayBox(screw, turn * toOwn));
        }
        return (lay.turn * toOwn, lay.box);
    }

    /// <summary>A free place in the dish, by chance. In a full one the screw is squeezed a little, or else lies on the others.</summary>
    public Spot ScrewSpot(Part screw)
    {
        (dishAt, dishR) = (DishFloor, DishRadius);
        var (best, least) = (TossIntoDish(screw, 1, byWall: true, out var depth), depth);
        foreach (var squeeze in Squeezes.Take(3))
        {
            for (var tries = 0; tries < DishTries && least > 0; tries++)
            {
                var spot = TossIntoDish(screw, squeeze, byWall: tries < DishTries / 2, out depth);
                if (depth < least)
                    (best, least) = (spot, depth);
            }
        }
        return best;
    }

    Spot TossIntoDish(Part screw, float squeeze, bool byWall, out float depth)
    {
        var print = FootprintOf(screw).Squeezed(squeeze);
        // One that lies across the middle would leave no room for the others, so they roll to the wall first, more or less along it.
        var way = Heading(byWall ? Chance.Between(-0.5f, 0.5f) + Chance.Below(2) * MathF.PI - print.yaw : Chance.Value * MathF.Tau);
        var at = DishFloor.XZ + way * (byWall ? 1 : MathF.Sqrt(Chance.Value)) * RoomInDish(print, way);
        (depth, var top) = StackAt(screw, print.FootAt(at.X, at.Y, print.yaw), world.screwFloor);
        return print.SpotAt(at.X, at.Y, print.yaw, top, world.screwFloor);
    }

    /// <summary>How far from the dish's middle a screw can lie, in that direction, before a corner of it meets the wall.</summary>
    float RoomInDish(Footprint print, Vector2 way)
    {
        var (sin, cos) = MathF.SinCos(print.yaw);
        var along = print.hx * MathF.Abs(cos * way.X - sin * way.Y) + print.hz * MathF.Abs(sin * way.X + cos * way.Y);
        var floor = DishFloorShare * dishR;
        var spare = floor * floor - print.hx * print.hx - print.hz * print.hz;
        return spare > 0 ? MathF.Sqrt(along * along + spare) - along : 0;
    }

    /// <summary>The stage has moved the dish: the screws in it go along.</summary>
    public void FollowDish()
    {
        var (before, reach) = (dishAt ?? DishFloor, 1.3f * dishR);
        (dishAt, dishR) = (DishFloor, DishRadius);
        var move = DishFloor - before;
        if (move.LengthSquared() < 1e-12f)
            return;

        var followed = 0;
        foreach (var part in level.parts)
        {
            if (part is not { screw: true, inDevice: false, spot: { } spot } || Hyp(spot.x - before.X, spot.z - before.Z) > reach)
                continue;
            (spot.x, spot.z, spot.baseY) = (spot.x + move.X, spot.z + move.Z, spot.baseY + move.Y);
            followed++;
        }
        if (followed > 0)
            Log.Info($"[dish] job {level.index + 1}: dish moved ({move.X:0.000}, {move.Z:0.000}), {followed} screws follow");
    }
}
