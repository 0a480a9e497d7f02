namespace Velmora.Gameplay;

// How much of the mat a part takes.
public sealed partial class Level
{
    public static (float ex, float ez) Extents(float hx, float hz, float yaw)
    {
        var (sin, cos) = (MathF.Abs(MathF.Sin(yaw)), MathF.Abs(MathF.Cos(yaw)));
        return (cos * hx + sin * hz, sin * hx + cos * hz);
    }

    public float DeskScale(Part part) => trayK * part.scale * (part.screw ? 1 : 0.85f);
}
