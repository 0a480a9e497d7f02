namespace Velmora.Bench;

/// <summary>The toaster: tape is seen on its cord once that is mended, and one of its jobs doesn't show the crumb tray as it was made.</summary>
public sealed class Toaster(Level level) : DeviceScript(level)
{
    Node? tape;

    public override void Prepare()
    {
        if (level.data.key == "toaster2_n3" && level.byId.TryGetValue("crumb", out var tray))
            StripCrumbTray(tray.obj);
        tape = level.byId.GetValueOrDefault("cord")?.obj.FindDeep("mended-tape");
    }

    public override void Tick(float dt) => tape?.Active = level.byId["cord"] is { wasBroken: true, broken: false };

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
            shown.Materials = [.. shown.Materials.Select(material => material == null ? null : level.Own(new Material(material)))];
    }
}
