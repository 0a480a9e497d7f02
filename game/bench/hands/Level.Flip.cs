namespace Velmora.Gameplay;

// Turning the device and its parts over.
public sealed partial class Level
{
    public List<Part> Blockers(Part part) => needs.GetValueOrDefault(part)?.FindAll(other => other.inDevice) ?? [];

    public TweenTask FlipOnMat(Part part) => TweenTask.Done();
}
