using GameTests;

namespace Look;

/// <summary>The lettered cube under dust, from its six sides. On each, the stroke must begin at the F and pass above the name.</summary>
sealed class DirtyCubeScene : Exhibit
{
    public override (int Width, int Height) Size => (400, 400);
    protected override int StripColumns => 3;

    protected override void Show()
    {
        Node cube = DirtRig.LetteredCube();
        Dirt dirt = DirtRig.On(cube, forceSides: true);
        dirt.resWanted = 512;
        DirtRig.Built(dirt);
        var eye = new Node("Camera");
        eye.Add(new Camera { FieldOfView = 24, Background = Colour.Hex(0x2B547C) });
        var sun = new Node("Sun", eye) { LocalRotation = Maths.Euler(32, 28, 0) };
        sun.Add(new Light { Kind = LightKind.Sun, Colour = Colour.Hex(0xFFE2B4), Intensity = 0.7f, SkyIntensity = 0.3f });

        // Directions in the file: front, right, top, back, left, bottom.
        foreach (Vector3 side in new[] { Vector3.UnitZ, Vector3.UnitX, Vector3.UnitY, -Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY })
        {
            Quaternion facing = Maths.LookRotation(-Maths.Mirror(side), side.Y == 0 ? Vector3.Up : Vector3.Back * side.Y);
            DirtRig.Stroke(dirt, Maths.Mirror(side), facing * new Vector3(-0.7f, 0.52f, 0), facing * new Vector3(0.1f, 0.52f, 0), 0.3f);
            eye.Rotation = facing * Maths.Euler(14, -16, 0);
            eye.Position = eye.Forward * -8;
            AddToStrip();
        }
    }
}
