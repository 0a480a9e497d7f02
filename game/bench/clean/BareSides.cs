namespace Velmora.Bench;

/// <summary>
/// What isn't dirty doesn't look so: once the layers are made, the other meshes of their parts have no wear. What is still to be refinished
/// keeps it.
/// </summary>
public sealed class BareSides(Level level) : CleaningTopic(level)
{
    bool isDone;

    public void Tick()
    {
        if (isDone || Cleaning.Preparation.Pending)
            return;
        isDone = true;
        foreach (var (part, layer) in Cleaning.dirts)
        {
            if (!part.HasRefinish && !Dirt.OldBare)
                DeviceLook.WearFader(part.obj, except: layer.meshes)(1);
        }
    }
}
