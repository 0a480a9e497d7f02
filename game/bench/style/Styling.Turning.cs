namespace Velmora.Bench;

// Turning a side of the device to the player.
public sealed partial class Styling
{
    /// <summary>A side that faces the camera by more than this can be worked on. With a larger one, more sides are turned first.</summary>
    const float FacesPlayer = 0.75f;

    /// <summary>Each turn is written to the log.</summary>
    public static bool StyleDebug { get; set; }

    /// <summary>1 when it looks straight at the camera.</summary>
    public float SideToCam(string f) => Vector3.Dot(SideInWorld(f), level.ToCamera(level.device.Position));

    public string FacingSide() => PaintCoat.SIDES.MaxBy(SideToCam)!;

    /// <summary>
    /// A side that has to be turned is set square on the screen, and one for stickers always: they are stuck on as it stands. For paint, a
    /// side that faces the player already stays as it lies, unless on its head, and a wide stage shows a little more than that side.
    /// </summary>
    public TweenTask TurnToSide(string? face, float dur)
    {
        var (device, toCam, start) = (level.device, level.ToCamera(level.device.Position), level.device.LocalRotation);
        face ??= PaintCoat.SIDES[0];
        var side = SideInWorld(face);
        float facing = Vector3.Dot(side, toCam);
        bool faces = facing > 0.85f;
        bool paints = styleTab == PaintTab;
        var target = Squared(faces ? start : Level.ThreeFromTo(paints ? side + WhatElseTakesPaint(face) : side, toCam) * start, face, toCam);
        target = faces && paints && Upright(start, toCam) == start ? start : target;
        if (faces && Maths.Angle(target, start) < 1)
            return TweenTask.Done();
        if (StyleDebug)
        {
            var at = Maths.Mirror(device.LocalPosition);
            Log.Info($"[style] {JobName} face {face}: from {Three(start)} to {Three(target)} "
                + $"pos ({at.X:0.000}, {at.Y:0.000}, {at.Z:0.000}) out·cam {facing:0.0000}");
        }
        level.Lock.LockInput(this, dur);
        return tw.Run(dur, k => device.LocalRotation = Maths.Slerp(start, target, k), Ease.InOutCubic);
    }

    public void AutoTurnToDry()
    {
        if (stylePart?.style.coat is { } coat && !coatFinishing && !level.Lock.InputLocked)
            _ = TurnToSide(SideToShow(coat), 0.5f);
    }

    /// <summary>What is bare on a side that the player has before him is hidden there, and shows aslant from another.</summary>
    string SideToShow(PaintCoat coat) => coat.BarestOf(side => SideToCam(side) < FacesPlayer) ?? coat.MostDrySide();

    /// <summary>
    /// A side that is to be painted is seen a little from above and from the front, as far as there is paint to lay, too: one turn less to
    /// get round the part. What lies on the bench, as a telephone does, shows most of itself already.
    /// </summary>
    Vector3 WhatElseTakesPaint(string face)
    {
        const float FromAbove = 0.42f, FromTheFront = 0.32f, Much = 0.2f;
        bool stands = world.Wide && level.View.Top == Vector3.Up;
        return stands && !face.EndsWith('y') ? Aside(level.View.Top, FromAbove) + Aside(level.View.Front, FromTheFront) : Vector3.Zero;

        Vector3 Aside(Vector3 axis, float much)
        {
            var way = level.device.DirectionToWorld(axis);
            string side = PaintCoat.SIDES.MaxBy(each => Vector3.Dot(SideInWorld(each), way))!;
            bool takes = stylePart?.style.coat is { } coat && side[1] != face[1] && coat.AreaOn(side) > Much * coat.AreaOn(face);
            return takes ? much * way : Vector3.Zero;
        }
    }

    /// <summary>The pose, turned over on the screen if what was up at the job's start would point down.</summary>
    public Quaternion Upright(Quaternion rot, Vector3 toCam)
    {
        var screenUp = world.cam.Node.Up;
        var up = rot * (level.View.startQuat.Inverted * screenUp);
        var across = Maths.ProjectOnPlane(up, toCam);
        bool onItsHead = MathF.Abs(Vector3.Dot(up, toCam)) <= 0.7f
            && Vector3.Dot(across.Normalised, Maths.ProjectOnPlane(screenUp, toCam).Normalised) <= -0.35f;
        return onItsHead ? Maths.AngleAxis(180, toCam) * rot : rot;
    }

    /// <summary>The pose, rolled until that edge of the side is at the top which was highest at the job's start.</summary>
    Quaternion Squared(Quaternion rot, string face, Vector3 toCam)
    {
        var screenUp = world.cam.Node.Up;
        var top = PaintCoat.SIDES.Where(side => !face.EndsWith(side[1])).Select(side => Maths.Mirror(PaintCoat.FaceDir(side)))
            .MaxBy(way => Vector3.Dot(level.View.startQuat * way, screenUp));
        float roll = Maths.SignedAngle(Maths.ProjectOnPlane(rot * top, toCam), Maths.ProjectOnPlane(screenUp, toCam), toCam);
        return Maths.AngleAxis(roll, toCam) * rot;
    }

    /// <summary>As a device's record would write it.</summary>
    static string Three(Quaternion q) => $"({q.X:0.0000}, {-q.Y:0.0000}, {-q.Z:0.0000}, {q.W:0.0000})";

    public Vector3 SideInWorld(string? f) => level.inner.DirectionToWorld(Maths.Mirror(PaintCoat.FaceDir(f)));
}
