using Velmora.Look;

namespace Velmora.Gameplay;

/// <summary>Sets the workshop's props on the desk in daylight, and the bench among them.</summary>
public static class BenchScene
{
    static readonly string[] DeskProps = ["lamp", "mug", "photoframe", "screwdish"];

    /// <summary>The bench is not booted yet; left alone, it starts itself in its first frame.</summary>
    public static BenchGame Build()
    {
        var (camera, light) = DeskLight.SetUp();
        new Node("Page backdrop").Add<PageBackdrop>();

        var desk = new Node("Desk");
        Props.Load("desk", desk);
        var props = new Node("Desk Props");
        foreach (var name in DeskProps)
            Props.Load(name, props);
        desk.Add(new LookScene(light, props.Find("lamp")?.FindDeep("light")));

        var assets = new BenchAssets
        {
            bench = Resources.Text("Bench/layout"),
            screwdriver = Props.Load("screwdriver", DeviceLoader.ModelHolder),
        };
        return new Node("Bench").Add(new BenchGame(camera, assets)
        {
            cuttingMat = Props.Load("mat", desk),
            deskProps = props,
            screwDish = props.Find("screwdish"),
        });
    }
}
