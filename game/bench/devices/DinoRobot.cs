namespace Velmora.Bench;

/// <summary>The robot dinosaur has dug in a garden, and one of the beans has come up inside it.</summary>
public sealed class DinoRobot(Level level) : DeviceScript(level)
{
    public override string? WhyItStays(Part part, Vector2 at) =>
        part.obj.FindDeep("frame.sprout") is { } sprout && Near(sprout, at.X, at.Y)
            && level.Picking.PickPart(world.Project(WorldFx.BoundsOf(sprout).Centre)) == part
            ? Lang.T("Level.Dino/The_Bean_Stays", "The bean stays: it is still growing") : null;
}
