using Testing;
using Workshop.Checking;
using static Look.BareDevice;

namespace Look;

/// <summary>
/// "device-KEY", for every made device: whole from six sides, half open, exploded, and all its parts in rows. "catalogue": all devices
/// on two sheets, whole and half open.
/// </summary>
sealed class DeviceScene(string key) : Exhibit
{
    const float Radius = 4;
    const float Gap = 0.35f;
    const float BenchElevation = 65;

    Specimen device = null!;
    Node stand = null!;
    Camera camera = null!;

    public DeviceScene() : this("") { }

    public override string Name => IsCatalogue ? "catalogue" : "device-" + key;

    public override IEnumerable<Exhibit> Variants => GameLevels.Keys.Select(each => new DeviceScene(each)).Append(this);

    public override (int Width, int Height) Size => (1100, 800);

    protected override int StripColumns => IsCatalogue ? 6 : 3;

    bool IsCatalogue => key == "";

    protected override void Show()
    {
        SetUp();
        if (IsCatalogue)
        {
            ShowAll("whole", () => Pose(stand, DevicePose.FinishRotation(device.Data), Vector2.Zero));
            ShowAll("open", OpenHalf);
            return;
        }
        (device, stand) = Load(key, Radius);
        ShowSides();
        Screen.Resize((int)(Size.Width * Scale), (int)(Size.Height * Scale));
        ShowExploded();
        OpenHalf();
        Frame(BenchElevation);
        Shoot("open");
        ShowParts();
    }

    void SetUp()
    {
        (camera, _) = DeskLight.SetUp();
        Props.Load("desk");
        var mat = Props.Load("mat")!;
        (mat.Position, mat.LocalScale) = (new Vector3(0, DeskLight.DeskTop, 0), new Vector3(24, 1, 20));
    }

    void ShowAll(string sheet, Action pose)
    {
        Screen.Resize((int)(380 * Scale), (int)(340 * Scale));
        foreach (string each in GameLevels.Keys)
        {
            (device, stand) = Load(each, Radius);
            pose();
            Frame(BenchElevation);
            AddToStrip();
            foreach (var piece in device.Pieces)
                piece.Node.DestroyNow();
            stand.DestroyNow();
        }
        SaveStrip(sheet);
    }

    // As the player first meets it, then round its upright axis, then from the top and from the bottom.
    void ShowSides()
    {
        Screen.Resize((int)(560 * Scale), (int)(560 * Scale));
        var start = DevicePose.StartRotation(device.Data);
        var screenUp = Maths.Euler(-BenchElevation, 0, 0) * Vector3.Up;
        var upright = new[] { start * Vector3.Right, start * Vector3.Up, start * Vector3.Forward }
            .MaxBy(axis => Math.Abs(Vector3.Dot(axis, screenUp)));
        Quaternion[] turns =
        [
            Quaternion.Identity, Maths.AngleAxis(70, upright), Maths.AngleAxis(180, upright),
            Maths.AngleAxis(-70, upright), Maths.Euler(50, 0, 0), Maths.Euler(-75, 0, 0),
        ];
        foreach (var turn in turns)
        {
            Pose(stand, turn * start, Vector2.Zero);
            Frame(BenchElevation);
            AddToStrip();
        }
        SaveStrip("sides");
    }

    // Each piece flies as far as those under it, and its own way on top.
    void ShowExploded()
    {
        Dictionary<Specimen.Piece, Vector3> flights = [];
        foreach (var piece in Enumerable.Reverse(device.Order))
        {
            float under = flights.Where(other => other.Key.WaitsFor.Contains(piece))
                .Select(other => Vector3.Dot(other.Value, piece.WayOut)).Append(0).Max();
            flights[piece] = piece == device.Base ? Vector3.Zero : piece.WayOut * (under + 0.75f * piece.Data.dist);
        }

        foreach ((var piece, var flight) in flights)
            piece.Node.LocalPosition += flight;
        var longest = flights.Values.MaxBy(flight => flight.LengthSquared());
        Pose(stand, Maths.FromTo(longest, new Vector3(-1, 0.12f, 0.42f)), Vector2.Zero);
        Frame(40);
        Shoot("exploded");
        foreach ((var piece, var flight) in flights)
            piece.Node.LocalPosition -= flight;
    }

    // Half its parts are out, and the side by which the next one leaves is turned up.
    void OpenHalf()
    {
        var order = device.Order;
        Specimen.Piece[] bodies = [.. order.Where(piece => !piece.Data.screw)];
        var next = bodies[Math.Min((bodies.Length + 1) / 2, bodies.Length - 1)];
        List<Specimen.Piece> taken = [.. order.TakeWhile(piece => piece != next)];

        var turn = Upturned(next == device.Base && taken.Count > 0 ? taken[^1] : next);
        LayOut(taken, width: 2.2f * Radius, centreX: -1.05f * Radius);
        Pose(stand, turn, new Vector2(1.05f * Radius, 0));
    }

    void ShowParts()
    {
        LayOut(device.Order, width: 4.6f * Radius, centreX: 0);
        Frame(BenchElevation);
        Shoot("parts");
    }

    /// <summary>The turn that brings a piece's way out to the top and keeps the device's far end away from the player.</summary>
    static Quaternion Upturned(Specimen.Piece piece) =>
        piece.WayOut.Y < -0.99f ? Maths.Euler(0, 0, 180) : Maths.FromTo(piece.WayOut, Vector3.Up);

    /// <summary>Its way out upwards, unless it would then stand on edge.</summary>
    static Quaternion LyingFlat(Specimen.Piece piece)
    {
        piece.Node.Rotation = Upturned(piece);
        var size = BoxOf(piece.Node).Size;
        var tip =
            size.Y <= 1.5f * size.Smallest ? Quaternion.Identity : size.X < size.Z ? Maths.Euler(0, 0, 90) : Maths.Euler(90, 0, 0);
        return tip * Upturned(piece);
    }

    // In rows from the left of the picture, which is the world's +x.
    static void LayOut(List<Specimen.Piece> pieces, float width, float centreX)
    {
        List<List<(Node node, Vector3 size)>> rows = [[]];
        foreach (var piece in pieces)
        {
            piece.Node.SetParent(null, keepWorldPose: true);
            piece.Node.Rotation = piece.Data.screw ? Maths.FromTo(piece.WayOut, -Vector3.UnitZ) : LyingFlat(piece);
            var size = BoxOf(piece.Node).Size + new Vector3(Gap);
            if (rows[^1].Count > 0 && rows[^1].Sum(each => each.size.X) + size.X > width)
                rows.Add([]);
            rows[^1].Add((piece.Node, size));
        }

        float Depth(List<(Node node, Vector3 size)> row) => row.Select(each => each.size.Z + 0.7f * each.size.Y).Append(0).Max();
        float z = -rows.Sum(Depth) / 2;
        foreach (var row in rows)
        {
            float x = centreX + row.Sum(each => each.size.X) / 2;
            foreach ((var node, var size) in row)
            {
                Pose(node, node.Rotation, new Vector2(x - size.X / 2, z + Depth(row) / 2));
                x -= size.X;
            }
            z += Depth(row);
        }
    }

    /// <summary>Turns a node and lets it rest on the mat, with its middle over a place.</summary>
    static void Pose(Node node, Quaternion turn, Vector2 place)
    {
        node.Rotation = turn;
        var box = BoxOf(node);
        node.Position += new Vector3(place.X - box.Centre.X, DeskLight.DeskTop - box.Min.Y, place.Y - box.Centre.Z);
    }

    /// <summary>Looks at all pieces from as far as the bench's camera, and zooms in until they fill the picture.</summary>
    void Frame(float elevation)
    {
        Vector3[] points = [.. device.Pieces.SelectMany(piece => PointsOf(piece.Node))];
        var centre = Bounds.Of(points).Centre;
        camera.Node.Position = centre + Maths.Euler(-elevation, 0, 0) * Vector3.UnitZ * DeskLight.CameraPosition.Length();
        camera.Node.LookAt(centre);
        ZoomTo(points, camera);
        Rig.Frames();
    }
}
