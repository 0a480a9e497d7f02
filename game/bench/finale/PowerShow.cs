namespace Velmora.Bench;

/// <summary>The meshes of a device's power-on show. No device has any yet.</summary>
public static class PowerShow
{
    public static List<Node> Build(string key, Dictionary<string, Node> parts) => [];
}

/// <summary>The plans of the exploded views.</summary>
public static class FinalePlans
{
    public static void Warm() { }
}
