namespace Velmora.Bench;

/// <summary>Keeps the paint on a device that something has moved late in the frame.</summary>
public sealed class CoatFollow : Component
{
    public readonly List<PaintCoat> coats = [];

    public override int Order => int.MaxValue;

    protected override void OnLateTick()
    {
        foreach (var coat in coats)
            coat.Follow();
    }
}
