using static Velmora.Bench.ExplodeCurves;

namespace Velmora.Bench;

// On a wide stage the devices are larger, but it is no higher: their stacks hang in its middle, and the camera opens as far as they need.
public sealed partial class ExplodeState
{
    /// <summary>Of the way from the stage's middle to its edge, what the parts may fill.</summary>
    const float Filled = 0.94f;
    const float MomentEvery = 0.08f, MostOpen = 2;
    const int PointsOfAMesh = 24;

    /// <summary>Call it last. It leaves a telephone's stage alone, for which the views are tuned.</summary>
    public void KeepOnStage()
    {
        if (level.world.Narrow || list.Count == 0)
            return;
        var points = Points();
        var hanging = Moments(EX_POP_AT + EX_OUT, view.exBackAt).Select(t => Seen(points, t)).ToList();
        view.exRaise = -Distance * (hanging.Max(seen => seen.top) + hanging.Min(seen => seen.bottom)) / 2;

        // Where the camera is nearly shut, only distance helps. It isn't seen while the parts are out.
        float tooLarge = Moments(EX_RISE, view.exSnapAt - 0.3f).Where(t => view.Opening(t) < 0.4f).Select(t => Needed(t) / Slope(t)).Append(1).Max();
        view.exLift -= (tooLarge - 1) * Distance;
        view.exFovOpen = Widened(view.exFovOpen, 1 / tooLarge);

        var moments = Moments(EX_RISE, view.exLen).Select(t => (t, needed: Needed(t))).ToList();
        while (view.exFovOpen < MostOpen * view.exFov0 && moments.Exists(each => view.Opening(each.t) > 0.2f && each.needed > Slope(each.t)))
            view.exFovOpen *= 1.01f;

        float Slope(float t) => Filled * MathF.Tan(view.Lens(t, Distance) / 2 * Maths.DegToRad);
        float Needed(float t) =>
            Seen(points, t) is var (side, top, bottom) ? MathF.Max(side / level.world.cam.Aspect, MathF.Max(top, -bottom)) : 0;
    }

    static IEnumerable<float> Moments(float from, float to)
    {
        for (float t = from; t < to; t += MomentEvery)
            yield return t;
    }

    /// <summary>Some points of each part, from the device's own and unturned, with the way that they fly.</summary>
    List<(ExPart e, Vector3 at, Vector3 way)> Points()
    {
        var unturned = view.exRestWorld.Inverted;
        return
        [
            .. from e in list
               let way = unturned * level.inner.VectorToWorld(e.slot)
               from point in Level.WorldVertices(e.p.obj, withHidden: false, count => 1 + count / PointsOfAMesh)
               select (e, unturned * (point - view.exPosW0), way),
        ];
    }

    /// <summary>How far to the sides, up and down the points are then seen from the middle, for each unit of their distance.</summary>
    (float side, float top, float bottom) Seen(List<(ExPart e, Vector3 at, Vector3 way)> points, float t)
    {
        var (rotation, position, _) = view.ExPose(t);
        var eye = level.world.cam.Node.Position - view.exToCam * view.Nearer(t);
        var (side, top, bottom) = (0f, float.MinValue, float.MaxValue);
        foreach (var (e, at, way) in points)
        {
            var seen = ToCam(position + rotation * (at + way * view.ExK(e.delay, e.clickAt, e.clickLen, t)) - eye);
            var (x, y) = (seen.X / -seen.Z, seen.Y / -seen.Z);
            (side, top, bottom) = (MathF.Max(side, MathF.Abs(x)), MathF.Max(top, y), MathF.Min(bottom, y));
        }
        return (side, top, bottom);
    }
}
