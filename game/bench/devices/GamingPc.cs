namespace Velmora.Bench;

/// <summary>
/// The gaming PC: the rings round its fans shine on their blades, which would look dingy in the dark of the case. And one of its jobs doesn't
/// show the stray grime on its back panel.
/// </summary>
public sealed class GamingPc(Level level) : DeviceScript(level)
{
    static readonly Colour Pink = Colour.Hex(0xFF8FC4), Aqua = Colour.Hex(0x5FE3E8);

    static readonly (string Blades, Colour Light)[] Rings = [("intake0-blades", Pink), ("intake1-blades", Aqua), ("cooler-blades", Aqua)];

    public override void Prepare()
    {
        if (level.data.key == "gamingpc_n2")
            level.byId.GetValueOrDefault("chassis")?.obj.FindDeep("backpanel")?.FindDeep("grubby")?.Active = false;
    }

    public override void PowerOn()
    {
        const float OnBlades = 0.3f;
        foreach (var (blades, light) in Rings)
            level.Finale.KeepGlowing(level.device.FindDeep(blades)?.AllUnder<MeshRenderer>() ?? [], light.Linear.Rgb * OnBlades);
    }
}
