namespace Velmora.Gameplay;

// Turning the device so that a part shows.
public sealed partial class Level
{
    public TweenTask TurnToFace(Part part, float seconds, int nth) => TweenTask.Done();

    public TweenTask AutoTurnToFace(Part part, float seconds) => TweenTask.Done();

    public TweenTask TurnToHole(Part part, float seconds) => TweenTask.Done();

    public bool HoleFaces(Part part) => true;

    public float VisibleNow(Part part, int samples) => 1;
}
