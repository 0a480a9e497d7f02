namespace Velmora.Bench;

/// <summary>Sets the workshop's props on the desk in daylight, and the bench among them.</summary>
public static class BenchScene
{
    static readonly string[] DeskProps = ["lamp", "mug", "photoframe", "screwdish"];

    /// <summary>Right on its place the mug would stand behind the cash display.</summary>
    static readonly Vector3 MugClearOfCash = new(0.1f, 0, 1.9f);

    /// <summary>Lets workers unpack what <see cref="Build"/> will put on the desk.</summary>
    public static void Prepare()
    {
        foreach (var name in (string[])["desk", "mat", .. DeskProps, "screwdriver"])
            Props.Prepare(name);
    }

    /// <summary>The bench is not booted yet; left alone, it starts itself in its first frame.</summary>
    /// <param name="withDesk">The desk and the mat are slow to load and only there to be seen.</param>
    public static BenchGame Build(bool withDesk = true)
    {
        var (camera, light) = DeskLight.SetUp();
        OpenWindow(light.Sun);
        AddLampGlow(light);
        new Node("Page backdrop").Add<PageBackdrop>();

        var desk = new Node("Desk");
        if (withDesk)
            Props.Load("desk", desk);
        var props = new Node("Desk Props");
        foreach (var name in DeskProps)
            Props.Load(name, props);
        foreach (var piece in props.Find("mug")?.Children.ToList() ?? [])
            piece.LocalPosition += MugClearOfCash;
        var bulb = props.Find("lamp")?.FindDeep("light");
        // The light sits inside the bulb, whose own shadow would put it out.
        bulb?.AllUnder<MeshRenderer>().ForEach(glass => glass.Shadows = ShadowCasting.Off);
        desk.Add(new LookScene(light, bulb));

        var assets = new BenchAssets
        {
            bench = Resources.Text("Bench/layout"),
            screwdriver = Props.Load("screwdriver", DeviceLoader.ModelHolder),
        };
        return new Node("Bench").Add(new BenchGame(camera, assets)
        {
            cuttingMat = withDesk ? Props.Load("mat", desk) : null,
            deskProps = props,
            screwDish = props.Find("screwdish"),
        });
    }

    /// <summary>
    /// The device floats well above the mat. So the sun stands higher than for things that lie on it, which keeps the shadow near, and
    /// the window is larger, so that one pane holds the whole device and the others light the parts round it.
    /// </summary>
    static void OpenWindow(Light sun)
    {
        var device = new Vector3(0, 5.7f, 2.4f);
        sun.Node.Rotation = Maths.LookRotation(new Vector3(-20, -34, 12), Vector3.Up);
        sun.Panes = new WindowPanes(Columns: 3, Rows: 2, Size: new Vector2(20, 14), Bar: 0.62f, Blur: 0.62f);
        sun.Node.Position = device + sun.Node.Forward * 5 + sun.Node.Right * 0.8f - sun.Node.Up * 2.9f;
        sun.Range = 19;
        (sun.Intensity, sun.SkyIntensity) = (1.42f, 0.5f);
    }

    /// <summary>The lamp's own cone passes under the device; this gives the device's right side its share of the warmth.</summary>
    static void AddLampGlow(DeskLight light) =>
        new Node("Lamp glow", light.Root) { Position = new Vector3(-5.2f, 7.6f, 0.4f) }
            .Add(new Light { Kind = LightKind.Point, Colour = Colour.Hex(0xFFB866), Intensity = 13, Range = 13 });
}
