using GameTests;

namespace Look;

/// <summary>The lettered cube under dust. On each side, the stroke must begin at the F and pass above the name.</summary>
sealed class DirtyCubeScene : SixSides
{
    Dirt? dirt;

    public override (int Width, int Height) Size => (400, 400);

    protected override void Show()
    {
        dirt = DirtRig.On(DirtRig.LetteredCube(), forceSides: true);
        dirt.resWanted = 512;
        DirtRig.Built(dirt);
        ShootSides();
    }

    protected override void Turned(Vector3 side, Quaternion facing) =>
        DirtRig.Stroke(dirt!, Maths.Mirror(side), facing * new Vector3(-0.7f, 0.52f, 0), facing * new Vector3(0.1f, 0.52f, 0), 0.3f);
}
