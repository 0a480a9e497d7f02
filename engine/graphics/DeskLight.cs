namespace Engine;

/// <summary>
/// The daylight of the work bench: sun through a window at the far left, a warm lamp on the right, the room. Seen from the bench's
/// camera, world -x is the right of the screen and -z its top.
/// </summary>
public sealed class DeskLight
{
    public const float DeskTop = 0.12f;

    public static readonly Vector3 CameraPosition = new(0, 26, 12);

    const float LampOnDesk = 3;

    public DeskLight(Node? parent = null)
    {
        Root = new Node("Desk light", parent);
        Room = Root.Add<Room>();
        Sun = new Node("Sun", Root).Add(new Light
        {
            Kind = LightKind.Sun,
            Colour = Colour.Hex(0xFFE2B4),
            Intensity = 2.35f,
            SkyColour = Colour.Hex(0xFFF1DE),
            SkyIntensity = 0.6f,
            Range = 15,
            Size = 0.05f,
            Panes = new WindowPanes(Columns: 2, Rows: 3, Size: new Vector2(9.85f, 11.75f), Bar: 0.62f, Blur: 0.62f),
        });
        Sun.Node.LocalPosition = new Vector3(1.8f, 0, -1.9f);
        Sun.Node.LocalRotation = Maths.LookRotation(new Vector3(-22.2f, -34, 15.1f), Vector3.Up);

        Lamp = new Node("Lamp", Root).Add(new Light
        {
            Kind = LightKind.Lamp,
            Colour = Colour.Hex(0xFFCA8C),
            Range = 20,
            Cone = 92,
            Size = 0.32f,
        });
        PlaceLamp(new Vector3(-4.35f, 4.2f, -3.45f), new Vector3(-2.47f, DeskTop, -1.38f));
    }

    public Node Root { get; }
    public Room Room { get; }
    public Light Sun { get; }
    public Light Lamp { get; }

    /// <summary>All that a picture of the bench needs: the lights, and a camera that looks down on the origin as the player does.</summary>
    public static (Camera Camera, DeskLight Light) SetUp()
    {
        var camera = new Node("Camera") { Position = CameraPosition }.Add(new Camera { Near = 2 });
        camera.Node.LookAt(Vector3.Zero);
        return (camera, new DeskLight());
    }

    /// <summary>Moves the bulb and aims it. However far that is, the spot gets this share of its usual light.</summary>
    public void PlaceLamp(Vector3 bulb, Vector3 aim, float brightness = 1)
    {
        Lamp.Node.Position = bulb;
        Lamp.Node.LookAt(aim);
        Lamp.Intensity = brightness * LampOnDesk * Vector3.DistanceSquared(bulb, aim);
    }
}
