/*
 * Takes two pictures of a loaded table of things: first as the file arranges them, then rearranged
 * with some hidden and an opened clock added. Both share the light that is placed at the table's
 * bulb. Move sets positions measured from the desk top, and PutDownOpenClock takes a device apart
 * for the second picture.
 */
using Workshop;

namespace Look;

/// <summary>The things of the shop on the mat, in the bench's daylight: the picture by which light and materials are judged.</summary>
sealed class Table : Exhibit
{
    protected override void Show()
    {
        var (_, light) = DeskLight.SetUp();
        var table = GlbFile.Load(Resources.FileOf("look/table.glb")!);
        var bulb = table.FindDeep("light")!;
        // The lamp's light starts inside the bulb, whose glass would otherwise throw a shadow over
        // the scene.
        foreach (var glass in bulb.AllUnder<MeshRenderer>())
            glass.Shadows = ShadowCasting.Off;
        light.PlaceLamp(bulb.Position, bulb.Position - bulb.Up * 5);
        Shoot("things");

        foreach (string name in new[] { "bell", "board", "battery", "spool" })
            table.Find(name)!.Active = false;
        Move(table.Find("mug")!, 4.5f, -7.2f);
        Move(table.Find("photoframe")!, -4.8f, 1.2f);
        Move(table.Find("gear")!, -3.3f, 5.7f);
        table.Find("gear")!.LocalScale = new Vector3(0.58f);
        Move(table.Find("screwdriver")!, 2.9f, 8.6f);
        Move(table.Find("screwdish")!, -2.4f, 8.2f);
        Move(table.Find("brush")!, -1.1f, 4.1f, height: 0.3f);
        PutDownOpenClock();
        Shoot();
    }

    static void PutDownOpenClock()
    {
        // A clone is taken apart, so the loaded template keeps its parts and pose.
        var clock = DeviceLoader.Load("bellclock")!.template!.Clone();
        clock.Active = true;
        clock.Rotation = Maths.Euler(0, 4, 0);
        Move(clock, -0.2f, -1.9f, height: 0.1f);
        foreach (string screw in new[] { "s0", "s1", "s2", "s3" })
            clock.FindDeep(screw)!.Active = false;

        // The four parts keep their world poses as they change parent, so they stay fitted
        // together and can then be turned and laid down as one piece.
        var cover = new Node("Cover") { Position = clock.FindDeep("cover")!.Position };
        foreach (string part in new[] { "cover", "batcover", "key", "knob" })
            clock.FindDeep(part)!.SetParent(cover, keepWorldPose: true);
        cover.Rotation = Maths.Euler(0, -12, 0);
        Move(cover, 2.55f, 4.3f, height: 0.1f);
    }

    static void Move(Node thing, float x, float z, float height = 0) => thing.Position = new Vector3(x, DeskLight.DeskTop + height, z);
}
