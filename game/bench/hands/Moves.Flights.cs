namespace Velmora.Bench;

// How a part flies: in an arc, gently down, and always in sight.
public sealed partial class Moves
{
    /// <summary>Flies a part in an arc to a pose that may move meanwhile.</summary>
    public TweenTask Fly(Part part, Func<Xf> target, float seconds, float arc)
    {
        // So flat an arc only closes a gap, where nothing is in the way. Nearer to the eye, the part would lose its shadow until it is there.
        const float Gap = 0.1f;
        var from = Xf.Of(part.obj);
        float lift = world.radius * arc * 0.35f;
        return tw.Run(seconds, k =>
        {
            var to = target();
            var position = Vector3.Lerp(from.pos, to.pos, k) + Vector3.Up * lift * MathF.Sin(MathF.PI * k);
            var pose = new Xf(position, Maths.SlerpUnclamped(from.quat, to.quat, k), float.Lerp(from.scale, to.scale, k));
            Level.Snap(part, arc > Gap ? KeptBefore(part, pose, MathF.Min(k, 1 - k)) : pose);
        }, Ease.InOutCubic);
    }

    public static void Knock(string sound, float loudness)
    {
        GameAudio.Play(sound, loudness);
        HapticUtility.Play(HapticCode.H1);
    }

    /// <summary>Where on the stage a flight between two poses may show: below the ticket, and wherever it begins and ends.</summary>
    public Rect FlightRoom(Part part, Xf from, Xf to) =>
        new Rect(0, world.playRect.y, world.w, world.h - world.playRect.y).With(level.StageRectOf(part, from))
            .With(level.StageRectOf(part, to));

    /// <summary>The same between a seat and what lies before it: all of the stage.</summary>
    public Rect SeatRoom(Part part) => new Rect(0, 0, world.w, world.h).With(level.StageRectOf(part, level.DeviceXf(part, approach: false)));

    /// <summary>In a wide window a device reaches up to its edge, and would drop its parts outside. A tall one has room above and below.</summary>
    public Xf OnStage(Part part, Xf pose, Rect room) => world.Wide ? KeptInSight(part, pose, room) : pose;

    /// <summary>
    /// The pose, moved level until the part shows within the room. High above its place on the mat, a part would show far above it.
    /// </summary>
    public Xf KeptInSight(Part part, Xf pose, Rect room)
    {
        var shown = level.StageRectOf(part, pose);
        var push = Vector2.Max(room.Min - shown.Min, Vector2.Zero) + Vector2.Min(room.Max - shown.Max, Vector2.Zero);
        if (push == Vector2.Zero)
            return pose;
        var middle = Level.ShapeCentre(part, pose);
        var at = world.Project(middle) + push;
        return pose with { pos = pose.pos + world.GroundAt(at.X, at.Y, middle.Y) - middle };
    }

    /// <summary>
    /// Moves poses between two level until the part shows on the straight way across the picture, so far along it: it comes down under the
    /// hand that lets it go. High above its place on the mat, it would first show far beside it.
    /// </summary>
    public Func<Xf, float, Xf> StraightWay(Part part, Xf from, Func<Xf> to)
    {
        var start = world.Project(Level.ShapeCentre(part, from));
        return (pose, across) =>
        {
            var middle = Level.ShapeCentre(part, pose);
            var at = Vector2.Lerp(start, world.Project(Level.ShapeCentre(part, to())), across);
            return pose with { pos = pose.pos + (world.GroundAt(at.X, at.Y, middle.Y) - middle) with { Y = 0 } };
        };
    }

    /// <summary>
    /// The pose, drawn towards the eye until all of the part is nearer than the device. It looks the same from there, and passes before the
    /// device instead of through it.
    /// </summary>
    /// <param name="apart">How far it is from the nearer end of its flight, as a share of the whole. At the ends it stays where it is.</param>
    public Xf KeptBefore(Part part, Xf pose, float apart)
    {
        if (apart <= 0 || !level.device.Active || level.SeatedBounds(flyingToo: false, except: part) is not { IsEmpty: false } device)
            return pose;
        var (eye, middle) = (world.cam.Node, Level.ShapeCentre(part, pose));
        float nearest = float.PositiveInfinity, back = Ahead(middle) + part.box.Extents.Length() * pose.scale;
        for (int corner = 0; corner < 8; corner++)
            nearest = MathF.Min(nearest, Ahead(device.Corner(corner)));
        if (nearest >= back || nearest <= 0)
            return pose;
        float nearer = float.Lerp(1, nearest / back, Maths.Smooth(20 * apart));
        return pose with { pos = Vector3.Lerp(eye.Position, pose.pos, nearer), scale = pose.scale * nearer };

        float Ahead(Vector3 point) => Vector3.Dot(point - eye.Position, eye.Forward);
    }

    /// <summary>It comes from the device, the hand or the repair bench, which stands where the device does, and not from the mat.</summary>
    public bool PassesDevice(Part part) => !part.screw && part.obj.Position.Y > level.SeatedBounds(flyingToo: false).Min.Y;

    /// <summary>Moves a loose part to a pose: quickly across, gently down.</summary>
    public async TweenTask Glide(Part part, Xf to)
    {
        var from = Xf.Of(part.obj);
        var travel = to.pos - from.pos;
        float seconds = MathF.Min(0.3f + 0.12f * travel.Length() / MathF.Max(world.radius, 0.01f), 0.5f);
        var room = FlightRoom(part, from, to);
        var (passesDevice, landed) = (PassesDevice(part), false);
        var onItsWay = StraightWay(part, from, () => to);
        await tw.Run(seconds, k =>
        {
            var (across, down) = (Ease.OutCubic(k), Maths.Smooth(k));
            var turn = Maths.Slerp(from.quat, to.quat, Ease.OutCubic(MathF.Min(1.2f * k, 1)));
            var pose = new Xf(from.pos + travel * new Vector3(across, down, across), turn, float.Lerp(from.scale, to.scale, across));
            pose = KeptInSight(part, onItsWay(pose, across), room);
            Level.Snap(part, passesDevice ? KeptBefore(part, pose, MathF.Min(down, 1 - down)) : pose);
            if (k >= 0.92f && !landed)
                Knock("thud", 1);
            landed = k >= 0.92f;
        }, Ease.Linear);
        if (level.alive)
            Level.Snap(part, to);
    }
}
