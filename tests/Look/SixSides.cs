namespace Look;

/// <summary>A thing at the origin, seen from each of its six sides: any mirroring would show in letters on it.</summary>
abstract class SixSides : Exhibit
{
    protected override int StripColumns => 3;

    /// <summary>Called before each side is shot.</summary>
    /// <param name="side">A direction of the model's file.</param>
    /// <param name="facing">How somebody stands who looks straight at it.</param>
    protected virtual void Turned(Vector3 side, Quaternion facing) { }

    protected void ShootSides()
    {
        var eye = new Node("Camera");
        eye.Add(new Camera { FieldOfView = 24, Background = Colour.Hex(0x2B547C) });
        var sun = new Node("Sun", eye) { LocalRotation = Maths.Euler(32, 28, 0) };
        sun.Add(new Light { Kind = LightKind.Sun, Colour = Colour.Hex(0xFFE2B4), Intensity = 0.7f, SkyIntensity = 0.3f });

        // Front, right, top, back, left, bottom.
        foreach (var side in new[] { Vector3.UnitZ, Vector3.UnitX, Vector3.UnitY, -Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY })
        {
            var facing = Maths.LookRotation(-Maths.Mirror(side), side.Y == 0 ? Vector3.Up : Vector3.Back * side.Y);
            Turned(side, facing);
            eye.Rotation = facing * Maths.Euler(14, -16, 0);
            eye.Position = eye.Forward * -8;
            AddToStrip();
        }
    }
}
