using Workshop.Checking;

namespace Look;

/// <summary>A device as its model is, without a job's dirt and wear.</summary>
static class BareDevice
{
    /// <summary>Puts a device on a stand that turns it round its middle, enlarged to a given radius.</summary>
    public static (Specimen Device, Node Stand) Load(string key, float radius)
    {
        var stand = new Node("Stand");
        var device = Specimen.Load(key, stand)!;
        device.Model.LocalPosition = -device.Data.CenterEngine;
        stand.LocalScale = new Vector3(radius / device.Data.radius);
        return (device, stand);
    }

    public static Vector3[] PointsOf(Node node) =>
        [.. node.AllUnder<MeshRenderer>().SelectMany(renderer => renderer.Mesh!.Positions.ToArray().Select(renderer.Node.PointToWorld))];

    public static Bounds BoxOf(Node node) => Bounds.Of(PointsOf(node));

    /// <summary>Zooms until the points fill the picture.</summary>
    public static void ZoomTo(Vector3[] points, Camera camera)
    {
        float slope = points.Select(camera.Node.PointToLocal)
            .Max(point => Math.Max(Math.Abs(point.X) / camera.Aspect, Math.Abs(point.Y)) / point.Z);
        camera.FieldOfView = 2 * MathF.Atan(1.08f * slope) * Maths.RadToDeg;
    }
}
