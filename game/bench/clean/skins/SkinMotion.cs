using static System.MathF;

namespace Velmora.Bench;

/// <summary>
/// A skin's own life, on top of where the bench has put it: it squashes, wobbles, spins and shakes, hangs towards the hand, and a gun
/// aims. Angles are degrees.
/// </summary>
public sealed class SkinMotion(Level level) : CleaningTopic(level)
{
    /// <summary>How far below its target a gun is held, as a share of the stage's height.</summary>
    const float HandBelow = 0.19f;

    /// <summary>A raised gun is much nearer to the eye, and would fill the picture.</summary>
    const float RaisedSize = 0.76f;

    Spring squash, wobble, flutterAcross, flutterAlong;
    Vector3 skinPrevPos;
    Vector3? skinNozS;
    float skinSway, skinSpin, skinShake, skinLean, skinHoldK;

    /// <summary>The smoothed point that a gun points at.</summary>
    public Vector3? skinAimS { get; private set; }

    bool Held => level.Hands.toolHeld && Cleaning.Pose.brushActive > 0;

    public void SkinPose(SkinRig tool, float dt)
    {
        var (skin, outer, inner, strokes) = (tool.skin, tool.rig.outer, tool.rig.inner, Cleaning.Skins.Strokes);
        var moved = (outer.Position - skinPrevPos) / Max(R, 0.001f);
        skinPrevPos = outer.Position;
        // In radii a second. More than a radius at once is a jump, and no stroke.
        var speed = Held && dt > 0 && moved.Length() <= 1 ? moved.XZ / dt : Vector2.Zero;

        float pressed = skin.mode switch { "circle" => 0.24f, "jet" => 0.05f, "flick" => 0.12f, _ => 0.06f };
        squash.Pull(Held ? 0.12f * Cleaning.Feel.scrubBuild + pressed : 0, 260, 11, dt, -0.45f, 0.5f);
        wobble.Pull(Maths.Clamp(0.06f * speed.X, -0.4f, 0.4f), 180, 7, dt, -0.5f, 0.5f);
        skinShake = Maths.Clamp01(skinShake + (Held ? 4 : -5) * dt);
        skinHoldK = Maths.Clamp01(skinHoldK + (Held ? dt : -dt) / 0.4f);

        var tilt = Tilt(tool, new Vector2(14, 22) * wobble.Value, speed, dt);
        var (across, along) = skin.mode == "circle" && Held ? (1.1f, 0.7f) : (1, 1);
        across *= 1 + 0.6f * squash.Value;
        inner.LocalScale = tool.restScale * new Vector3(across, along * (1 - squash.Value), across);
        inner.LocalPosition = tool.restPosition;
        inner.LocalRotation *= Maths.Euler(tilt.X, tilt.Y, 0);
        if (!skin.aimed)
            Lean(tool);
        // After the lean, which would turn it back.
        if (skin.mode == "circle")
            inner.LocalRotation *= Maths.Euler(0, strokes.skinTurnAcc / 2, 0);
        inner.LocalRotation *= Maths.Euler(skin.setupRot);

        if (Held && skin is { TurnedBySetup: true, aimed: false } && tool.WorkingEnd is { } end)
            inner.Position += outer.Position - end.Position;
        if (skin.aimed && tool.Named("orifice") is { } orifice)
            SkinAim(tool, orifice, dt);
        tool.Soil(strokes.skinAbsorbCol, strokes.skinAbsorb);
    }

    /// <summary>Moves what moves on a skin of this mode, and says how the whole is tilted about x and y.</summary>
    Vector2 Tilt(SkinRig tool, Vector2 tilt, Vector2 speed, float dt)
    {
        float held = Cleaning.Skins.skinHeld;
        switch (tool.skin.mode)
        {
            case "jet":
                skinSway += (Maths.Clamp(9 * speed.X, -10, 10) - skinSway) * Closing(7, dt);
                tool.Turn("trigger", 0, 0, 18 * skinShake);
                return tilt + skinShake * (1.6f * Tremor(67, 59) - new Vector2(3, 0)) + new Vector2(0, skinSway);
            case "flick":
                Flutter(tool, speed, dt);
                return tilt + new Vector2(0.2f * flutterAlong.Value, 0.25f * flutterAcross.Value);
            case "circle" when Held:
                return tilt + new Vector2(0, 4 * Sin(17 * Now));
            case "polish":
                Spin(tool, 1800 * Maths.Clamp01(held / 0.35f) * dt);
                return 0.3f * tilt + 1.8f * skinShake * Tremor(101, 93);
            case "grind":
                Spin(tool, (Held ? 1 : 0.2f) * (2880 * Maths.Clamp01(4 * held) + 120) * dt);
                return 0.3f * tilt + 2.2f * skinShake * Tremor(87, 79);
            case "steam" when level.Hands.toolHeld:
                return tilt + 1.4f * Tremor(97, 83);
            default:
                return tilt;
        }
    }

    Vector2 Tremor(float x, float y) => new(Sin(x * Now), Cos(y * Now));

    void Spin(SkinRig tool, float by)
    {
        skinSpin = (skinSpin + by) % 360;
        tool.Turn("spinpivot", 0, skinSpin, 0);
    }

    void Flutter(SkinRig tool, Vector2 speed, float dt)
    {
        flutterAcross.Pull(Maths.Clamp(-9 * speed.X, -45, 45), 220, 7, dt);
        flutterAlong.Pull(Maths.Clamp(7 * speed.Y, -30, 30), 220, 7, dt);
        float stir = Min(1, (Abs(flutterAcross.Speed) + Abs(flutterAlong.Speed)) / 600);
        tool.Turn("fluff", flutterAlong.Value + 4 * stir * Sin(31 * Now), 6 * stir * Sin(17 * Now), flutterAcross.Value);
        tool.Named("fluff")?.LocalScale = Vector3.One + stir * new Vector3(0.18f, -0.08f, 0.18f);
        skinLean = Maths.Clamp01(skinLean + (Held ? 5 : -3) * dt);
    }

    /// <summary>
    /// Swings the tool about the vertical until its handle points down the screen, and a little to the right. While it waits it lies along
    /// the dock, or it would reach up into the part.
    /// </summary>
    void Lean(SkinRig tool)
    {
        var (inner, flicking) = (tool.rig.inner, tool.skin.mode == "flick" ? skinLean : 0);
        var handle = (inner.Rotation * tool.handle) with { Y = 0 };
        var hanging = Eye.Right * (0.8f * flicking + (tool.skin.mode == "grind" ? 0 : 0.2f)) - Eye.Up;
        var wanted = Vector3.Lerp(Eye.Right, hanging, Maths.Smooth(skinHoldK)) with { Y = 0 };
        if (handle.LengthSquared() <= 1e-6f || wanted.LengthSquared() <= 1e-6f)
            return;
        float swing = Maths.SignedAngle(handle, wanted, Vector3.Up) + 24 * flicking * Sin(11 * Now);
        inner.Rotation = Maths.AngleAxis(swing, Vector3.Up) * inner.Rotation;
    }

    /// <summary>At rest a gun lies along the dock. Held, it is raised to a point below its target and points at that.</summary>
    void SkinAim(SkinRig tool, Node orifice, float dt)
    {
        var (inner, closing, target) = (tool.rig.inner, Closing(Held ? 30 : 9, dt), Target(tool));
        var aim = Vector3.Lerp(skinAimS ?? target, target, closing);
        skinAimS = aim;
        var hand = HandFor(aim);
        float raised = Maths.Smooth(skinHoldK);
        inner.LocalScale *= Maths.Lerp(1, RaisedSize, raised);

        var way = Maths.AngleAxis(skinSway, Eye.Forward) * Maths.Towards(-Eye.Right, aim - hand, raised);
        var turn = Maths.FromTo(inner.Rotation * tool.aimAxis, way) * inner.Rotation;
        var body = Maths.ProjectOnPlane(turn * tool.bodyOffset, way);
        var hanging = Maths.ProjectOnPlane(0.8f * Eye.Right - 0.3f * Eye.Up - 0.4f * Eye.Forward, way);
        if (body.LengthSquared() > 1e-6f && hanging.LengthSquared() > 1e-6f)
            turn = Maths.AngleAxis(Maths.SignedAngle(body, hanging, way), way) * turn;
        inner.Rotation = turn;

        var mouth = orifice.Position;
        var nozzle = Vector3.Lerp(skinNozS ?? mouth, Held ? hand : mouth, closing);
        skinNozS = nozzle;
        inner.Position += (Held ? 1 : raised) * (nozzle - mouth);
    }

    Vector3 Target(SkinRig tool)
    {
        if (Cleaning.Skins.Strokes is { Touching: true } strokes)
            return strokes.skinHit;
        var middle = level.RepairBench.benchPart is { } part ? WorldFx.BoundsOf(part.obj).Centre : tool.rig.outer.Position;
        return Held ? world.GroundAt(Cleaning.lastTip.X, Cleaning.lastTip.Y, middle.Y) : middle;
    }

    Vector3 HandFor(Vector3 aim)
    {
        var seen = world.Project(aim);
        var ray = world.RayAt(seen.X, seen.Y + HandBelow * world.h);
        var plane = aim + level.ToCamera(aim) * 0.8f * R;
        float distance = Vector3.Dot(plane - ray.Origin, Eye.Forward) / Vector3.Dot(ray.Direction, Eye.Forward);
        var hand = distance > 0 && float.IsFinite(distance) ? ray.At(distance) : aim - Eye.Up * R;
        return hand with { Y = Max(hand.Y, 0.3f * R + BenchWorld.DeskTop) };
    }

    struct Spring
    {
        /// <summary>In longer steps it would shake itself apart.</summary>
        const float LongestStep = 0.02f;

        public float Value, Speed;

        public void Pull(float to, float stiffness, float damping, float dt, float least = float.MinValue, float most = float.MaxValue)
        {
            for (int steps = (int)Ceiling(dt / LongestStep), step = 0; step < steps; step++)
            {
                Speed += ((to - Value) * stiffness - Speed * damping) * dt / steps;
                Value = Maths.Clamp(Value + Speed * dt / steps, least, most);
            }
        }
    }
}
