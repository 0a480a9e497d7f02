namespace Velmora.Tools;

/// <summary>What "-viewer" starts in place of the game: the device viewer over the mat, with every device that has a model file.</summary>
public static class ViewerScene
{
    const float MatSide = 40;

    public static DeviceViewer Open()
    {
        Scene.Name = "DeviceViewer";
        (Camera camera, _) = DeskLight.SetUp();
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
        IEnumerable<LoadedDevice> devices = DeviceLoader.ModelKeys.Select(DeviceLoader.LoadModelTxt).OfType<LoadedDevice>();
        foreach (LoadedDevice device in devices.OrderBy(each => each.data.job))
        {
            string json = Resources.Text($"{DeviceLoader.ModelDir}/{device.key}.json")!;
            catalog.entries.Add(new DeviceCatalog.Entry { job = device.data.job, key = device.key, model = device.template!, json = json });
        }
        return catalog;
    }
}
