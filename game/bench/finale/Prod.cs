namespace Velmora.Bench;

/// <summary>How a finished device takes a prod: as if it were soft, it leans away from the finger, is squashed, hops, and swings out.</summary>
public sealed class Prod(Level level) : Topic(level)
{
    const float Seconds = 0.9f, SwingsASecond = 3.1f, Damping = 6.5f;

    /// <summary>The share of its height that it loses, and by how much more it then hops than it grows.</summary>
    const float Squash = 0.1f, Hop = 1.2f;

    /// <summary>Radians, for a finger at its edge.</summary>
    const float Lean = 0.22f;

    /// <summary>How the device's inner node lies while nothing moves it.</summary>
    (Vector3 place, Quaternion turn, Vector3 size)? rest;

    /// <summary>Of the device now: the turn by which it leans, in radians about its own axes, and the share of its height that is lost.</summary>
    Vector4 swing;
    int prods;

    /// <summary>Called before the finale, whose last float or ringing may not be over when somebody prods the device.</summary>
    public void NoteRest() => rest = (level.inner.LocalPosition, level.inner.LocalRotation, level.inner.LocalScale);

    /// <summary>Another prod adds to a swing that hasn't ended.</summary>
    public void At(Vector3 point)
    {
        var (device, inner, eye, box) = (level.device, level.inner, world.cam.Node, WorldFx.BoundsOf(level.device));
        if (rest == null)
            NoteRest();
        var still = rest!.Value;
        var up = View.WorldAxes.MaxBy(own => Vector3.Dot(device.Rotation * still.turn * own, eye.Up));
        var (ownUp, across) = (still.turn * up, Vector3.One - Vector3.Abs(up));
        float half = Vector3.Dot(Vector3.Abs(device.Rotation * ownUp), box.Extents);
        var foot = device.PointToLocal(box.Centre - device.Rotation * ownUp * half);
        float height = 2 * half / device.WorldScale.X;

        var lean = Vector3.Cross((point - box.Centre) / box.Extents.Largest, eye.Forward) * Lean;
        var (from, push, mine) = (swing, new Vector4(device.Rotation.Inverted * lean, Squash), ++prods);
        tw.Run(Seconds, k =>
        {
            if (mine == prods && inner.Alive)
                Pose(k);
        }, Ease.Linear);

        void Pose(float k)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * SwingsASecond * Seconds * k);
            swing = (push * sin + from * cos) * MathF.Exp(-Damping * Seconds * k) * (1 - k);
            if (k >= 1)
            {
                (inner.LocalPosition, inner.LocalRotation, inner.LocalScale) = still;
                return;
            }
            var (turn, lost) = (new Vector3(swing.X, swing.Y, swing.Z), swing.W);
            var leant = View.Radians(turn.Length(), turn.Normalised);
            var size = Vector3.One + lost * (across / 2 - Vector3.Abs(up));
            var fromFoot = still.turn * (size * (still.turn.Inverted * (still.place - foot)));
            inner.LocalPosition = foot + leant * fromFoot + ownUp * (Hop * height * MathF.Max(0, -lost));
            (inner.LocalRotation, inner.LocalScale) = ((leant * still.turn).Normalised, still.size * size);
        }
    }
}
