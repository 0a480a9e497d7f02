using Testing;

namespace Look;

/// <summary>The ten hand tools as the bench's camera sees them at work.</summary>
sealed class ToolsScene : Exhibit
{
    static readonly (string key, float yaw)[] Tools =
    [
        ("brush", 0), ("sponge", 0), ("paintbrush", 0), ("airduster", 34), ("wirebrush", 0),
        ("minivac", 0), ("scraper", 0), ("spraygun", 180), ("spraycan", 34), ("sandblock", 0),
    ];

    public override (int Width, int Height) Size => (380, 420);

    protected override int StripColumns => 5;

    protected override void Show()
    {
        var (camera, _) = DeskLight.SetUp();
        camera.Node.Position *= 0.6f;
        Props.Load("desk");
        Node mat = Props.Load("mat")!;
        (mat.Position, mat.LocalScale) = (new Vector3(0, DeskLight.DeskTop, 0), new Vector3(24, 1, 20));
        foreach (var (key, yaw) in Tools)
        {
            Node tool = Props.Load(key)!;
            tool.Position = new Vector3(1.5f, 0.6f, 1.5f);
            tool.LocalRotation = Maths.Euler(key == "paintbrush" ? -40 : -7, -yaw, 0);
            Rig.Frames();
            AddToStrip();
            tool.DestroyNow();
        }
    }
}
