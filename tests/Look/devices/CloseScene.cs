using Testing;
using Workshop.Checking;
using static Look.BareDevice;

namespace Look;

/// <summary>
/// "close-KEY", for every device: each part alone from six sides, and what is left after it has come out, in the order of the work. Of
/// screws that are alike only the first is shown.
/// </summary>
sealed class CloseScene() : DeviceExhibit<CloseScene>("close")
{
    /// <summary>Where one looks from: +z is the part's way out, +y the top of the picture.</summary>
    static readonly Vector3[] AllRound =
        [new(-0.35f, 0, 1), new(-0.5f, 1, 0.6f), new(0.5f, -1, 0.6f), new(-0.35f, 0, -1), new(0.5f, 1, -0.6f), new(-0.5f, -1, -0.6f)];

    /// <summary>Into the opening that the part has left, and once from behind.</summary>
    static readonly Vector3[] Inside =
        [new(-0.1f, 0, 1), new(-0.6f, 0.3f, 1), new(0.6f, -0.3f, 1), new(0, 0.9f, 1), new(0, -0.9f, 1), new(-0.4f, 0, -1)];

    Specimen device = null!;
    Node stand = null!;
    Camera camera = null!;

    public override (int Width, int Height) Size => (448, 448);

    protected override int StripColumns => 3;

    protected override void Show()
    {
        (camera, _) = DeskLight.SetUp();
        camera.Background = Colour.Hex(0x8FA3AD);
        (device, stand) = Load(Key, radius: 4);
        HashSet<(char, int)> screws = [];
        foreach ((int number, var piece) in device.Order.Index())
        {
            if (piece.Data.screw && !screws.Add(KindOf(piece)))
                continue;
            ShowOnly([piece], piece.WayOut, AllRound);
            SaveStrip($"{number:00}-{piece.Id}-alone");
            if (piece.Data.screw || piece == device.Base)
                continue;
            ShowOnly([.. device.Order.Skip(number + 1)], piece.WayOut, Inside);
            SaveStrip($"{number:00}-{piece.Id}-left");
        }
    }

    /// <summary>Screws of one kind have ids that begin alike, and as many triangles.</summary>
    static (char, int) KindOf(Specimen.Piece screw) =>
        (screw.Id[0], screw.Node.AllUnder<MeshRenderer>(inactiveToo: true).Sum(renderer => renderer.Mesh!.TriangleCount));

    /// <summary>The stand turns, not the camera, so that the light comes from above as on the bench.</summary>
    void ShowOnly(Specimen.Piece[] shown, Vector3 wayOut, Vector3[] sides)
    {
        foreach (var piece in device.Pieces)
            piece.Node.Active = shown.Contains(piece);
        var top = Math.Abs(wayOut.Y) > 0.9f ? -Vector3.UnitZ : Vector3.Up;
        foreach (var side in sides)
        {
            var eye = Maths.LookRotation(wayOut, top) * Maths.LookRotation(-side, Vector3.Up);
            stand.Rotation = camera.Node.Rotation * Quaternion.Inverse(eye);
            stand.Position -= BoxOf(stand).Centre;
            ZoomTo(PointsOf(stand), camera);
            Rig.Frames();
            AddToStrip();
        }
    }
}
