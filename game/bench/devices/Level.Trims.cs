namespace Velmora.Bench;

// Pieces of single models that a job doesn't show as they were made.
public sealed partial class Level
{
    void Strip20()
    {
        if (data.key == "toaster2_n3" && byId.TryGetValue("crumb", out var tray))
            StripCrumbTray(tray.obj);
        if (data.key == "gamingpc_n2")
            byId.GetValueOrDefault("chassis")?.obj.FindDeep("backpanel")?.FindDeep("grubby")?.Active = false;
    }

    public static bool Picture(Texture? texture) => texture is { Alive: true, Width: > 4 } && texture != Texture.White;

    /// <summary>The pictured pieces go, and a second layer of crumbs covers the floor that they hid.</summary>
    public void StripCrumbTray(Node tray)
    {
        foreach (var renderer in tray.AllUnder<MeshRenderer>(inactiveToo: true))
        {
            if (renderer.Materials.Any(material => Picture(material?.Texture)))
                renderer.Node.Active = false;
        }
        if (tray.FindDeep("crumb.dirt0") is not { } crumbs)
            return;

        var more = crumbs.Clone(crumbs.Parent);
        more.Name = "crumb.floor+";
        more.LocalScale = crumbs.LocalScale * new Vector3(1, 1, 2.8f / 12);
        more.LocalPosition = crumbs.LocalPosition + 7.4f * Vector3.Forward;
        if (more.Get<MeshRenderer>() is { } shown)
            shown.Materials = [.. shown.Materials.Select(material => material == null ? null : Own(new Material(material)))];
    }
}
