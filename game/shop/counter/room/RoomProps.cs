namespace Velmora.Shop;

/// <summary>Turns the desk's lamp and pushes its mug aside while the counter shows, so that neither stands before the customer.</summary>
public static class RoomProps
{
    public const float RoomLampYaw = -15;

    const float GlideSeconds = 0.4f;

    public static readonly Vector3 RoomMugShift = new(0.15f, 0, 0);

    static Node? propLamp, propMug;
    static Vector3 lampPos0, lampFoot, mugPos0;
    static Quaternion lampRot0;
    static (Vector3? Lamp, Vector3? Mug) placed;

    /// <summary>The share of their way that they have gone.</summary>
    static float aside;

    static RoomProps() => App.Stopped += () =>
    {
        (propLamp, propMug, placed, aside) = (null, null, default, 0);
        (lampPos0, lampFoot, mugPos0, lampRot0) = (default, default, default, default);
    };

    /// <summary>Further on a wider screen.</summary>
    public static Vector3 MugShiftNow => RoomMugShift + Vector3.UnitX * Math.Clamp(12.47f * (Camera.Main?.Aspect ?? 0) - 5.34f, 0, 1.7f);

    static (Vector3?, Vector3?) Places => (propLamp.IfAlive()?.LocalPosition, propMug.IfAlive()?.LocalPosition);

    /// <summary>May be called in every frame: nothing is written that stands right already.</summary>
    /// <param name="dt">Seconds since the last call. They glide, because they stand in sight; without it they are there at once.</param>
    public static void Place(Node? lamp, Node? mug, bool on, float dt = float.PositiveInfinity)
    {
        if (!on && aside == 0)
            return;
        // The bench lays its desk out again when the window changes: where it has put them is their new home.
        if (aside == 0 || Places != placed)
            Capture(lamp, mug);
        aside = Maths.Clamp01(aside + (on ? dt : -dt) / GlideSeconds);

        float share = Maths.Smooth(aside);
        if (propLamp.Exists())
        {
            Quaternion turn = Maths.Euler(0, RoomLampYaw * share, 0), rotation = turn * lampRot0;
            Move(propLamp, aside == 0 ? lampPos0 : lampFoot + turn * (lampPos0 - lampFoot));
            if (Quaternion.Dot(propLamp.LocalRotation, rotation) <= 0.999999f || aside == 0)
                propLamp.LocalRotation = rotation;
        }
        if (propMug.Exists())
            Move(propMug, mugPos0 + share * (propMug.Parent?.DirectionToLocal(MugShiftNow) ?? MugShiftNow));
        placed = Places;
    }

    static void Capture(Node? lamp, Node? mug)
    {
        (propLamp, propMug, mugPos0) = (lamp, mug, mug.IfAlive()?.LocalPosition ?? default);
        if (!lamp.Exists())
            return;
        var bounds = WorldFx.BoundsOf(lamp);
        var foot = bounds.Centre with { Y = bounds.Min.Y };
        (lampPos0, lampRot0, lampFoot) = (lamp.LocalPosition, lamp.LocalRotation, lamp.Parent?.PointToLocal(foot) ?? foot);
    }

    static void Move(Node prop, Vector3 to)
    {
        if (aside == 0 || Vector3.Distance(prop.LocalPosition, to) > 1e-5f)
            prop.LocalPosition = to;
    }
}
