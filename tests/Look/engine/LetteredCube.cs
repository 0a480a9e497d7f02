using Workshop;

namespace Look;

/// <summary>A cube from a right-handed file, from its six sides: any mirroring would show in the letters.</summary>
sealed class LetteredCube : Exhibit
{
    public override (int Width, int Height) Size => (320, 320);
    protected override int StripColumns => 3;

    protected override void Show()
    {
        GlbFile.Load(Resources.FileOf("look/cube.glb")!);
        var eye = new Node("Camera");
        eye.Add(new Camera { FieldOfView = 24, Background = Colour.Hex(0x2B547C) });
        var sun = new Node("Sun", eye) { LocalRotation = Maths.Euler(32, 28, 0) };
        sun.Add(new Light { Kind = LightKind.Sun, Colour = Colour.Hex(0xFFE2B4), Intensity = 0.7f, SkyIntensity = 0.3f });

        // Directions in the file: front, right, top, back, left, bottom.
        foreach (Vector3 side in new[] { Vector3.UnitZ, Vector3.UnitX, Vector3.UnitY, -Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY })
        {
            Quaternion facing = Maths.LookRotation(-Maths.Mirror(side), side.Y == 0 ? Vector3.Up : Vector3.Back * side.Y);
            eye.Rotation = facing * Maths.Euler(14, -16, 0);
            eye.Position = eye.Forward * -8;
            AddToStrip();
        }
    }
}
