namespace Velmora.Bench;

// How a finished device turns to show its stickers: the finale's own pose may have them at the back.
public sealed partial class Sticking
{
    /// <summary>
    /// The pose, turned on its stand until the stickers are seen, or as it is when they are. Where they can't all be, the larger ones
    /// count for more. What can't be shown so, such as one underneath, is turned up the shortest way.
    /// </summary>
    public Quaternion Showing(Quaternion pose)
    {
        const int Step = 15;
        const float WellEnough = 0.8f;
        var device = level.device;
        (Vector3 Way, float Area)[] ways = [.. placed.Where(static sticker => sticker.decal.Alive)
            .Select(sticker => (device.Rotation.Inverted * sticker.decal.Forward, sticker.r * sticker.r))];
        if (ways.Length == 0)
            return pose;

        var (stand, toCam) = (device.Parent?.Rotation ?? Quaternion.Identity, level.ToCamera(device.Position));
        var seen = stand * pose;
        Vector3[] sides = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY, -Vector3.UnitZ];
        var axis = sides.Select(side => seen * side).MaxBy(side => Vector3.Dot(side, world.cam.Node.Up));
        var turns = Enumerable.Range(1, 180 / Step).SelectMany(static i => new[] { i * Step, -i * Step }).Prepend(0)
            .Select(degrees => Maths.AngleAxis(degrees, axis) * seen).ToList();
        float most = turns.Max(Shown);
        var best = most < 0.4f * ways.Sum(static sticker => sticker.Area)
            ? Maths.FromTo(seen * ways[^1].Way, toCam) * seen
            : turns.First(turned => Shown(turned) >= WellEnough * most);
        return stand.Inverted * best;

        float Shown(Quaternion turned) => ways.Sum(
            sticker => sticker.Area * View.Smooth(Vector3.Dot(turned * sticker.Way, toCam), 0.1f, 0.75f));
    }
}
