/*
 * Fills the table that leads from the name of a kind to the action that builds it. An action gets
 * a Ctx with the wanted values and a Build to add to, and filling the table makes no geometry yet.
 * Makers that return a finished part are wrapped in a lambda, which reads values from the Ctx and
 * adds the part unmoved. The other entries are methods that do both themselves, so their
 * parameters must fit the action.
 */
namespace Velmora.Device;

partial class KitMesh
{
    static partial void AddParts(OrderedDictionary<string, Action<Ctx, Build>> kinds)
    {
        // Entries are set by index, so a name used twice would quietly keep the later action.
        kinds["knob"] = (c, o) => o.Add(
            Knob(c.F("r", 1, 0.1f, 20), c.F("h", 1.2f, 0.05f, 20), c.Main(0x2b2c30, 0.45f, 0), c.Col("indicator", 0xf2efe6),
                c.S("axis", "y")),
            Matrix4x4.Identity);
        kinds["battery"] = (c, o) => o.Add(
            Battery(c.F("r", 0.7f, 0.1f, 10), c.F("len", 5, 0.3f, 40), c.Main(0x2a5db0, 0.35f, 0.2f, "wrap"), c.Col("band", 0xd9b65a)),
            Matrix4x4.Identity);
        kinds["coinCell"] = CoinCell;
        kinds["fan"] = (c, o) =>
        {
            // The default height follows the size already read: 1 for a size of 4.
            float size = c.F("size", 4, 0.5f, 40), h = c.F("h", 0.25f * size, 0.05f, 20);
            o.Add(Fan(size, h, c.Main(0x1e1f22, 0.45f, 0), c.I("blades", 9, 2, 24), c.Col("bladeColor", 0x2a2b2f)), Matrix4x4.Identity);
        };
        kinds["blower"] = (c, o) =>
            o.Add(Blower(c.F("r", 2, 0.3f, 20), c.F("h", 1, 0.1f, 20), c.Main(0x1e1f22, 0.45f, 0)), Matrix4x4.Identity);
        kinds["heatsink"] = (c, o) =>
        {
            float w = c.F("w", 4, 0.3f, 60);
            // The default is one fin for each 0.35 of width, but no fewer than 5: a width of 4
            // gives 11, a width of 1 gives 5.
            int fins = c.I("fins", Math.Max(5, Round(w / 0.35f)), 2, 120);
            o.Add(Heatsink(w, c.F("l", 4, 0.3f, 60), c.F("h", 1.5f, 0.1f, 30), fins, c.Main(0xaeb4bb, 0.4f, 0.9f)), Matrix4x4.Identity);
        };
        kinds["port"] = (c, o) => o.Add(Port(c.S("type", "usbc"), c), Matrix4x4.Identity);
        kinds["connector"] = Connector;
        kinds["shieldCan"] = ShieldCan;
        kinds["speakerDriver"] = (c, o) =>
        {
            float r = c.F("r", 2, 0.2f, 30);
            o.Add(Speaker(r, c.F("depth", 0.6f * r, 0.05f, 30), c.Main(0x2b2b2e, 0.6f, 0)), Matrix4x4.Identity);
        };
        kinds["motor"] = (c, o) =>
            o.Add(Motor(c.F("r", 0.6f, 0.1f, 10), c.F("len", 1.6f, 0.2f, 30), c.Main(0xb6bbc1, 0.3f, 0.85f)), Matrix4x4.Identity);
        kinds["cameraModule"] = CameraModule;
        kinds["thumbstick"] = Thumbstick;
        kinds["keycapGrid"] = KeycapGrid;
        kinds["board"] = Board;
        kinds["pcb"] = ListedBoard;
        // Both this and "display" end in AddScreen but read other names: "inset" and "glass" here,
        // "bezel", "corner" and "screen" there.
        kinds["screen"] = PlainScreen;
        kinds["display"] = Display;
        kinds["pane"] = Pane;
        kinds["gasket"] = Gasket;
        kinds["memoryStick"] = MemoryStick;
        kinds["pouchCell"] = PouchCell;
        kinds["cellPack"] = CellPack;
        kinds["ribbon"] = Ribbon;
        kinds["cable"] = Cable;
        kinds["heatpipe"] = HeatPipe;
        kinds["heater"] = Heater;
        kinds["belt"] = Belt;
        kinds["towerCooler"] = TowerCooler;
        kinds["coil"] = Coil;
        kinds["compressor"] = Compressor;
        kinds["drum"] = Drum;
        kinds["wheel"] = Wheel;
        kinds["blades"] = Blades;
        kinds["propeller"] = Propeller;
        kinds["ratingSticker"] = RatingSticker;
    }
}
