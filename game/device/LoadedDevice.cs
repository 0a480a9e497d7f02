namespace Velmora.Device;

/// <summary>A device that is ready for one job, and the owner of whatever its loading made.</summary>
public sealed class LoadedDevice
{
    public string key = "";

    /// <summary>The model that the level copies; it is never shown itself.</summary>
    public Node? template;

    public DeviceData data = null!;
    public DeviceBundle? bundle;

    /// <summary>Releases what is needed only until the level has made its copy.</summary>
    public Action? releaseTemplate;

    public Action? releaseModel;

    /// <summary>Meshes that belong to this device alone, so that its look may change them in place.</summary>
    public IReadOnlyCollection<Mesh>? ownMeshes;

    public void ReleaseTemplate() => RunOnce(ref releaseTemplate);

    /// <summary>Releases all but the record. Calling it again does nothing.</summary>
    public void Unload()
    {
        ReleaseTemplate();
        RunOnce(ref releaseModel);
        bundle?.Unload();
        bundle = null;
        template = null;
    }

    static void RunOnce(ref Action? release)
    {
        var taken = release;
        release = null;
        taken?.Invoke();
    }
}
