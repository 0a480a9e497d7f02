namespace Velmora.Gameplay;

// A place near the point where a part was let go.
public sealed partial class Level
{
    public Spot DropSpot(Part part, Vector3 near, float yaw, bool byHand) => part.spot ?? FindSpot(part);
}
