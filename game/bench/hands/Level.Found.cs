namespace Velmora.Gameplay;

// Things that somebody left inside a device.
public sealed partial class Level
{
    public Part? foundShown;

    public static bool IsFound(Part? part) => part is { screw: false, def.found: { } found } && found.vi + found.en != "";

    void TickFound(float dt) { }

    void CloseFoundCard() { }
}
