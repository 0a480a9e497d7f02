using Newtonsoft.Json;

namespace Velmora.Tools;

/// <summary>What "-viewer" starts in place of the game: the device viewer over the mat, with every device of the game.</summary>
public static class ViewerScene
{
    const float MatSide = 40;

    public static DeviceViewer Open()
    {
        Scene.Name = "DeviceViewer";
        (var camera, _) = DeskLight.SetUp();
        Props.Load("mat")?.LocalScale = new Vector3(MatSide, 1, MatSide);
        return new Node("DeviceViewer").Add(new DeviceViewer
        {
            catalog = ShippedCatalog(),
            cam = camera,
            targetRadius = 4.5f,
            startJob = Switches.Int("-job", 1),
        });
    }

    static DeviceCatalog ShippedCatalog()
    {
        var catalog = new DeviceCatalog { levels = string.Join('\n', GameLevels.Keys) };
        foreach (string key in GameLevels.Keys)
        {
            if (DeviceLoader.Load(key) is not { template: { } template } device)
                continue;
            string json = Resources.Text($"{DeviceLoader.ModelDir}/{key}.json") ?? JsonConvert.SerializeObject(device.data);
            catalog.entries.Add(new DeviceCatalog.Entry { job = device.data.job, key = key, model = Kept(template), json = json });
        }
        return catalog;
    }

    /// <summary>A copy with materials of its own: a device that was built from its recipe loses its own to the next.</summary>
    static Node Kept(Node template)
    {
        var copy = template.Clone(DeviceLoader.ModelHolder);
        foreach (var renderer in copy.AllUnder<MeshRenderer>(inactiveToo: true))
            renderer.Materials = [.. renderer.Materials.Select(material => material == null ? null : new Material(material))];
        return copy;
    }
}
