using GameTests;

namespace Look;

/// <summary>A thing on the mat in the bench's daylight, seen from the bench's angle.</summary>
abstract class DirtExhibit : Exhibit
{
    protected static readonly Vector3 TowardsEye = DeskLight.CameraPosition.Normalised;

    /// <summary>Where things are shown: in the light of a pane.</summary>
    protected static readonly Vector3 Stage = new(0.6f, 2.6f, 1.2f);

    /// <summary>The camera sees so far above and below the stage.</summary>
    protected static Camera SetUp(float halfHeight)
    {
        var (camera, _) = DeskLight.SetUp();
        var mat = new Node("Mat") { LocalScale = new Vector3(80, 2 * DeskLight.DeskTop, 80) };
        mat.Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.Hex(0x2B547C), roughness: 0.6f)));
        camera.Node.Add<LookCamera>();
        camera.Node.Position = Stage + 28 * TowardsEye;
        camera.Node.LookAt(Stage);
        camera.FieldOfView = 2 * MathF.Atan(halfHeight / 28) * Maths.RadToDeg;
        return camera;
    }

    /// <summary>At this share of the picture's height.</summary>
    protected Label Caption(float height)
    {
        var place = CanvasRect.Create("caption", Canvas.Create("captions").Node);
        place.AnchorMin = place.AnchorMax = new Vector2(0.5f, height);
        place.Size = new Vector2(300, 40) * Scale;
        return place.Node.Add(new Label { Size = 30 * Scale, Colour = Colour.Hex(0xFBF3E1) });
    }

    /// <summary>A stroke through the middle of a thing of that radius, ending at a share of its way across.</summary>
    protected static void Swath(Dirt dirt, Vector3 centre, float radius, float halfWidth, float until)
    {
        var toStart = radius * new Vector3(1, 0, -0.15f);
        DirtRig.Stroke(dirt, TowardsEye, centre + toStart, centre - until * toStart, halfWidth);
    }
}
