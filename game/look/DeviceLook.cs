namespace Velmora.Look;

/// <summary>The wear and ageing of a device's surfaces. For now every device looks as it was modelled.</summary>
public static class DeviceLook
{
    /// <summary>While a job is built: the meshes that belong to its device alone, and so may be changed in place.</summary>
    public static IReadOnlyCollection<Mesh>? InPlace { get; set; }

    public static void Apply(Node inner, DeviceData data, int jobIndex) { }

    public static void Renew(Node node) { }

    /// <summary>0 for a part without worn surfaces, 1 for one that is not refinished yet.</summary>
    public static float WearLeft(Node node) => 0;

    public static void SetWear(Node node, float wear) { }
}

public static class OldLook
{
    /// <summary>While the look is applied: each part's tasks, by part id.</summary>
    public static Dictionary<string, string>? Tasks { get; set; }
}
