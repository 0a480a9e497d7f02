namespace Velmora.Bench;

/// <summary>The gaming PC: one of its jobs doesn't show the stray grime on its back panel.</summary>
public sealed class GamingPc(Level level) : DeviceScript(level)
{
    public override void Prepare()
    {
        if (level.data.key == "gamingpc_n2")
            level.byId.GetValueOrDefault("chassis")?.obj.FindDeep("backpanel")?.FindDeep("grubby")?.Active = false;
    }
}
