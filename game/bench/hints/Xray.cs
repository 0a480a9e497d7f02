namespace Velmora.Bench;

/// <summary>Lets hinted parts be seen through whatever is in front of them, by one more material on each of their renderers.</summary>
public sealed class Xray
{
    static readonly PropertyId PulseId = "_Pulse";
    [Lasts(As.Cache)] static Material? xrayMat;

    readonly List<MeshRenderer> xrayOn = [], xrayWant = [];

    /// <summary>Called each frame. Nothing is rebuilt while the renderers stay the same.</summary>
    public void Show(List<Part> parts)
    {
        xrayWant.Clear();
        foreach (var part in parts)
        {
            foreach (var renderer in part.renderers)
            {
                if (renderer.Alive && (part.inDevice || part.spot != null)
                    && !renderer.Node.Name.EndsWith("(dirt)", StringComparison.Ordinal))
                    xrayWant.Add(renderer);
            }
        }
        if (!xrayWant.SequenceEqual(xrayOn))
            Change();
        xrayMat?.Set(PulseId, 0.5f + 0.5f * MathF.Sin(MathF.Tau * (float)(Clock.UnscaledTime % 1.6) / 1.6f));
    }

    void Change()
    {
        // Taken out rather than put back as it was: a repair may have changed the others meanwhile.
        foreach (var renderer in xrayOn)
            renderer.Materials = Array.FindAll(renderer.Materials, material => material != xrayMat);
        xrayOn.Clear();
        xrayOn.AddRange(xrayWant);
        xrayMat = xrayMat.IfAlive() ?? new Material("Velmora/HintXray") { Name = "hint xray", Colour = Cues.Gold.WithAlpha(0.12f) };
        foreach (var renderer in xrayOn)
            renderer.Materials = [.. renderer.Materials, xrayMat];
    }
}
