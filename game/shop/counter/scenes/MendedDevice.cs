namespace Velmora.Shop;

/// <summary>A device without its job, clean and whole.</summary>
static class MendedDevice
{
    /// <summary>None when it can't be loaded.</summary>
    public static (Node Device, Action Release)? Load(int job)
    {
        if (GameLevels.KeyAt(job) is not { } key || DeviceLoader.Load(key) is not { template: { } template, data: var data } loaded)
            return null;
        var device = template.Clone();
        Quality.FullTextures(device);
        if (DevicePose.FindDevice(device, data) is { } inner)
            DeviceLook.Apply(inner, data, job);
        DeviceLook.Renew(device);
        loaded.ReleaseTemplate();
        device.Rotation = DevicePose.FinishRotation(data);
        return (device, loaded.Unload);
    }
}
