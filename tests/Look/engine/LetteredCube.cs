using Workshop;

namespace Look;

/// <summary>A lettered cube from a right-handed file.</summary>
sealed class LetteredCube : SixSides
{
    public override (int Width, int Height) Size => (320, 320);

    protected override void Show()
    {
        GlbFile.Load(Resources.FileOf("look/cube.glb")!);
        ShootSides();
    }
}
