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
        DeskBoards.Prepare();
        foreach (string name in (string[])["mat", .. DeskProps, "screwdriver"])
            Props.Prepare(name);
    }

    /// <summary>The bench is not booted yet; left alone, it starts itself in its first frame.</summary>
    /// <param name="withDesk">The desk and the mat are slow to load and only there to be seen.</param>
    public static BenchGame Build(bool withDesk = true)
    {
        var (camera, light) = DeskLight.SetUp();
        new Node("Page backdrop").Add(new PageBackdrop(camera));

        var desk = new Node("Desk");
        var props = new Node("Desk Props");
        foreach (string name in DeskProps)
            Props.Load(name, props);
        foreach (var piece in props.Find("mug")?.Children.ToList() ?? [])
            piece.LocalPosition += MugClearOfCash;
        var bulb = props.Find("lamp")?.FindDeep("light");
        // The light sits inside the bulb, whose own shadow would put it out.
        bulb?.AllUnder<MeshRenderer>().ForEach(glass => glass.Shadows = ShadowCasting.Off);

        var assets = new BenchAssets
        {
            bench = Resources.Text("Bench/layout"),
            screwdriver = Props.Load("screwdriver", DeviceLoader.ModelHolder),
        };
        var bench = new Node("Bench").Add(new BenchGame(camera, assets)
        {
            cuttingMat = withDesk ? Props.Load("mat", desk) : null,
            deskProps = props,
            screwDish = props.Find("screwdish"),
        });
        desk.Add(new LookScene(new DeskLighting(light, bulb)) { game = bench, deskProps = props, cuttingMat = bench.cuttingMat });
        return bench;
    }
}
