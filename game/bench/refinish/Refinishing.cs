namespace Velmora.Bench;

/// <summary>Sanding and spraying a worn surface. No part needs it yet.</summary>
public sealed class Refinishing(Level level) : Topic(level)
{
    readonly Dictionary<Part, RefinishCoat> refinishes = [];
    public readonly HashSet<Part> refinishForced = [];
    public int refShakes { get; private set; }
    public Part? refPart { get; private set; }

    /// <summary>"sand", "spray", "drip", then "dry".</summary>
    public string? refStage { get; private set; }

    public bool On => false;
    public static bool RefinishAuto => Switches.Has("-refinishauto");

    public void TickRefinish(float dt) { }

    void RefStage(string stage, RefinishCoat coat) { }

    public void RefinishPickUp() { }

    public void RefinishLetGo() { }

    public void RefinishAt(float x, float y, bool place) { }

    /// <summary>The stage points of a grid of n × n over the bench part that are still to be worked; later, the drips.</summary>
    public List<Vector2> RefinishScreenPoints(int n) => [];

    public void AutoRefinish() { }

    public void ShowRefinish(Part part)
    {
        if (!refinishes.TryGetValue(part, out var coat))
        {
            part.refinished = true;
            level.UpdateProgress();
            level.NextBenchTask(part);
            return;
        }
        refPart = part;
        refShakes = 0;
        coat.Bind();
        Level.ui?.ShowCleanTools(null, null, null);
        RefStage(coat.sand && coat.Coverage(world.cam, 0.47f) < 0.8f ? "sand" : "spray", coat);
    }
}
