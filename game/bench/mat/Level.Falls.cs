namespace Velmora.Gameplay;

// Falling to the mat and settling there.
public sealed partial class Level
{
    /// <summary>The parts that are out of the device, in the order in which they were laid down.</summary>
    public readonly List<Part> deskOrder = [];

    public Xf DeskXf(Part part) => TipPose(part, 1);

    public TweenTask Fall(Part part, Xf to, float apex, float tumble, float? bounce) => Fly(part, () => to, 0.4f, 0.5f);

    public void Settle() { }
}
