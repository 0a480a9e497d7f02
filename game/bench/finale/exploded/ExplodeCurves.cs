using System.Globalization;

namespace Velmora.Bench;

/// <summary>
/// The times and poses of one exploded view, and the curves between them. The planner fills it in; the view plays it. Times are
/// seconds from the start of the view.
/// </summary>
public sealed class ExplodeCurves
{
    public const float EX_RISE = 0.3f, EX_POP_AT = 0.3f, EX_OUT = 0.3f, EX_BACK = 0.25f, EX_SETTLE = 0.35f, EX_OVERSHOOT = 2.2f;

    /// <summary>The knots of the full turn: brisk at first, slow while the parts hang out, fast as they come back.</summary>
    static readonly float[] TurnU = [0, 0.14f, 0.52f, 0.76f, 1], TurnDeg = [0, 45, 95, 285, 360], TurnSlope = [520, 180, 160, 600, 0];

    /// <summary>The longest delay of a part; how long the parts hang out; when they start back; when the last has clicked in.</summary>
    public float exDmax, exHold, exBackAt, exSnapAt;

    /// <summary>Degrees: the extra yaw while it is lifted, and the turn over the whole view.</summary>
    public float exYaw, exTurn;

    /// <summary>How far the device comes towards the camera; and how far up the screen, while its parts are out.</summary>
    public float exLift, exRaise;

    /// <summary>How far it rises besides to keep its parts off the desk, when it is fully up, and when it starts down.</summary>
    public float exTable, exTableRise = 0.3f, exTableFall;

    public float exFov0, exFovOpen;
    public Quaternion exTiltW = Quaternion.Identity, exFromWorld = Quaternion.Identity, exRestWorld = Quaternion.Identity;
    public Vector3 exPivot, exPosW0, exCamRight, exCamUp, exToCam;

    public float exLen => exSnapAt + EX_SETTLE;

    public static float InOutSine(float t) => 0.5f - 0.5f * MathF.Cos(MathF.PI * Maths.Clamp01(t));

    public static float ExOutBack(float k, float s)
    {
        float x = Maths.Clamp01(k) - 1;
        return k <= 0 ? 0 : 1 + (s + 1) * x * x * x + s * x * x;
    }

    public static float TurnAngle(float u)
    {
        int k = 0;
        while (k < 3 && u > TurnU[k + 1])
            k++;
        float span = TurnU[k + 1] - TurnU[k];
        float s = Maths.Clamp01((u - TurnU[k]) / span);
        return float.Lerp(TurnDeg[k], TurnDeg[k + 1], Maths.Smooth(s))
            + span * s * (s - 1) * ((s - 1) * TurnSlope[k] + s * TurnSlope[k + 1]);
    }

    /// <summary>Reads "+x" or "1, 0, 0"; anything else is no direction.</summary>
    public static Vector3 ExDir(string? text)
    {
        text = text?.Trim() ?? "";
        if (text is [('+' or '-') and var sign, var axis])
            return (sign == '+' ? 1 : -1) * new Vector3(axis == 'x' ? 1 : 0, axis == 'y' ? 1 : 0, axis == 'z' ? 1 : 0);
        return text.Split(',') is [var x, var y, var z] ? new Vector3(Number(x), Number(y), Number(z)) : Vector3.Zero;
    }

    public static float Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) && float.IsFinite(number) ? number : 0;

    /// <summary>The share of its travel that a part has made. Last out is first in, unless it waits for its click.</summary>
    public float ExK(float delay, float clickAt, float clickLen, float t)
    {
        if (clickAt >= 0 && t >= exBackAt)
            return 1 - InOutSine((t - clickAt) / clickLen);
        float back = exBackAt + exDmax - delay;
        return t < back ? ExOutBack((t - delay - EX_POP_AT) / EX_OUT, EX_OVERSHOOT) : 1 - Ease.InCubic(Maths.Clamp01((t - back) / EX_BACK));
    }

    /// <summary>The device's pose in the world, without the desk lift; and the share of its lift towards the camera.</summary>
    public (Quaternion rotation, Vector3 position, float up) ExPose(float t)
    {
        float risen = InOutSine(t / EX_RISE);
        float up = risen * (1 - InOutSine((t - (exSnapAt - 0.6f)) / 0.6f));
        float u = Maths.Clamp01((t - EX_RISE) / MathF.Max(exSnapAt - EX_RISE, 0.1f));
        float turn = MathF.Abs(exTurn) >= 359 ? MathF.Sign(exTurn) * TurnAngle(u) : exTurn * (0.5f - 0.5f * MathF.Cos(MathF.Tau * u));
        var rotation = Maths.AngleAxis(turn + exYaw * up, exCamUp) * Maths.Slerp(Quaternion.Identity, exTiltW, up)
            * Maths.Slerp(exFromWorld, exRestWorld, risen);
        var swung = exPivot + rotation * exRestWorld.Inverted * (exPosW0 - exPivot);
        return (rotation, Vector3.Lerp(exPosW0, swung, risen) + exToCam * exLift * up + exCamUp * exRaise * Opening(t), up);
    }

    public float TableEnv(float t) =>
        exTable <= 0 ? 0 : InOutSine(t / exTableRise) * (1 - InOutSine((t - exTableFall) / MathF.Max(exLen - exTableFall, 0.05f)));

    /// <summary>How far the camera has opened: for the time that the parts are out.</summary>
    public float Opening(float t) => InOutSine((t - 0.1f) * 2) * (1 - InOutSine((t - exBackAt - exDmax) * 4));

    /// <summary>The desk lift runs along the line of sight.</summary>
    public float Nearer(float t) => exTable * TableEnv(t) / MathF.Max(0.3f, exToCam.Y);

    /// <summary>The view widens to match the desk lift, so that it can't be seen.</summary>
    /// <param name="distance">From the camera to the device without that lift.</param>
    public float Lens(float t, float distance) =>
        Nearer(t) is > 0 and var nearer && distance > 1.5f * nearer
            ? Widened(FieldOfView(t), distance / (distance - nearer)) : FieldOfView(t);

    /// <summary>The view opens for the burst, kicks, creeps in while the parts hang out, and closes as they come back.</summary>
    public float FieldOfView(float t)
    {
        float kick = 0.015f * MathF.Sin(MathF.PI * Maths.Clamp01((t - EX_POP_AT) * 4));
        float narrow = InOutSine((t - 0.6f - exDmax) / 0.6f) * (1 - InOutSine((t - (exSnapAt - 0.45f)) / 0.45f));
        return (1 + kick) * float.Lerp(exFov0, exFovOpen, Opening(t)) * (1 - 0.05f * narrow);
    }

    /// <summary>The field of view that shows so many times as much.</summary>
    public static float Widened(float degrees, float times) =>
        2 * MathF.Atan(times * MathF.Tan(degrees / 2 * Maths.DegToRad)) * Maths.RadToDeg;
}
