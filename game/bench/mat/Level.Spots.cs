/*
 * Gives a part its place by formula alone, without testing for free room.
 */
namespace Velmora.Gameplay;

// Finding a place on the mat, or in the dish.
public sealed partial class Level
{
    public Spot FindSpot(Part part)
    {
        // Screws share one point; for others, 0, 1, 2 and 3 parts lying give 120, 230, 340 and 120
        // again.
        var at = part.screw ? world.ScrewBoxCentre : world.GroundAt(120 + 110 * (deskOrder.Count(other => !other.screw) % 3), 640, 0);
        var size = Lay(part).box.Size * DeskScale(part);
        var baseY = part.screw ? world.screwFloor : BenchWorld.DeskTop;
        return new Spot { x = at.X, z = at.Z, hx = size.X / 2, hz = size.Z / 2, r = size.Largest / 2, h = size.Y, baseY = baseY };
    }

    public bool HiddenByDevice(float x, float z, float h) => false;

    void FollowDish() { }
}
