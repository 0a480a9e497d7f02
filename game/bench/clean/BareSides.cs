namespace Velmora.Bench;

/// <summary>
/// What only looks like dirt: a dirty part's wear and haze where there is none to rub off. It stays for as long as the part waits, and
/// goes with the first of the dirt, or one would rub there in vain. What is still to be refinished keeps it.
/// </summary>
public sealed class BareSides(Level level) : CleaningTopic(level)
{
    /// <summary>It is gone when so much of the dirt is.</summary>
    const float GoneWith = 0.25f;

    /// <summary>Each step composes the whole layer anew.</summary>
    const float Step = 0.08f;

    Dirt? fading;
    Action<float>? fade;
    float faded;

    /// <param name="amount">The share of the part's dirt that is left.</param>
    public void Follow(Part part, Dirt layer, float amount)
    {
        if (part.HasRefinish)
            return;
        if (layer != fading)
            (fading, fade, faded) = (layer, DeviceLook.WearFader(part.obj, except: layer.meshes), 0);
        float goal = Maths.Clamp01((1 - amount) / GoneWith);
        if (goal - faded < Step && (goal < 1 || faded == 1))
            return;
        faded = goal;
        fade!(goal);
        layer.FreshenBare(goal);
    }
}
