namespace Velmora.Bench;

/// <summary>A screen that runs on batteries: while they or another part that it needs are out, it shows nothing.</summary>
public class BatteryScreen(Level level, string screen, Colour blank, params string[] needs) : DeviceScript(level)
{
    readonly List<(Material material, Texture picture, Colour colour, Colour light)> shown = [];

    protected virtual bool HasPicture
    {
        get
        {
            foreach (string id in needs)
            {
                if (level.byId.GetValueOrDefault(id) is { inDevice: false })
                    return false;
            }
            return true;
        }
    }

    /// <summary>A job that was done when it was left ends before the first tick.</summary>
    public override void Recalled() => Tick(0);

    public override void Tick(float dt)
    {
        if (level.phase != Phase.Work || HasPicture == shown is [])
            return;
        if (shown is [])
            GoBlank();
        else
            Return();
    }

    void GoBlank()
    {
        foreach (var material in Level.MaterialsUnder(level.root.FindDeep(screen)).Distinct())
        {
            if (material.Texture is not { } picture)
                continue;
            shown.Add((material, picture, material.Colour, material.GetColour(LookIds.EmissionColor)));
            (material.Texture, material.Colour) = (null, blank);
            material.Set(LookIds.EmissionColor, Colour.Black);
        }
    }

    void Return()
    {
        foreach (var (material, picture, colour, light) in shown)
        {
            (material.Texture, material.Colour) = (picture, colour);
            material.Set(LookIds.EmissionColor, light);
        }
        shown.Clear();
    }
}
