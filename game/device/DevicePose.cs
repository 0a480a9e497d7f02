namespace Velmora.Device;

/// <summary>How a device is turned, and where its parts hang in its model.</summary>
public static class DevicePose
{
    /// <summary>How the device lies when its job begins.</summary>
    public static Quaternion StartRotation(DeviceData d)
    {
        if (UnitRotation(d.startRot) is { } given)
            return given;
        if (d.game?.startQuat is [var x, var y, var z, var w])
            return Maths.Mirror(new Quaternion(x, y, z, w));
        return Maths.Euler(0, 0, d.startTurnZ);
    }

    /// <summary>How it rests for the finale.</summary>
    public static Quaternion FinishRotation(DeviceData d) =>
        UnitRotation(d.finishRot) ?? (d.showFront ? Maths.Euler(0, 0, -180) : Quaternion.Identity);

    /// <summary>The node whose children are the parts: the first that bears the device's key and holds its first part.</summary>
    public static Node? FindDevice(Node t, DeviceData d) =>
        d.parts is [var first, ..] ? t.Tree().Find(node => node.Name == d.key && node.Find(first.id) != null) : null;

    static Quaternion? UnitRotation(float[]? numbers)
    {
        if (numbers is not [var x, var y, var z, var w])
            return null;
        var rotation = new Quaternion(x, y, z, w);
        return rotation.Length() < float.Epsilon ? Quaternion.Identity : Quaternion.Normalize(rotation);
    }
}
