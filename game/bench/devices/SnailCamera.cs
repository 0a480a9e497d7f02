namespace Velmora.Bench;

/// <summary>The snail camera complains that its memory card is missing. Once that has been found, its screen is dark until the power is on.</summary>
public sealed class SnailCamera(Level level) : DeviceScript(level)
{
    static readonly Colour Dark = Colour.Hex(0x1E2638);

    bool found;

    public override void Tick(float dt)
    {
        if (found || level.phase != Phase.Work || level.byId.ContainsKey("card"))
            return;
        found = true;
        foreach (var material in level.device.FindDeep("snail-screen") is { } screen ? Level.MaterialsUnder(screen) : [])
        {
            material.Texture = null;
            material.Colour = Dark;
            material.Set(LookIds.EmissionColor, Colour.Black);
        }
    }
}
