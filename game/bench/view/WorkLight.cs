namespace Velmora.Bench;

/// <summary>
/// The shadows on what is worked on. In full they would pass for dirt, and make another colour of the paint. What is finished is shown in
/// its best light.
/// </summary>
public sealed class WorkLight(Level level) : Topic(level)
{
    /// <summary>Their depth on a device that is styled, on the part on the repair bench, and on a finished device.</summary>
    const float StyleShadows = 0.12f, BenchShadows = 0.25f, FinishedShadows = 0.45f;

    const float FadeSeconds = 0.6f;

    readonly Dictionary<Part, float> depths = [];

    public void Tick(float dt)
    {
        foreach (var part in level.parts)
        {
            float depth = depths.GetValueOrDefault(part, 1), wanted = DepthOn(part);
            if (depth == wanted)
                continue;
            depths[part] = depth = Maths.MoveTowards(depth, wanted, dt / FadeSeconds);
            // Some of what is on a part, such as a sticker, is never in the shade.
            foreach (var shown in part.obj.AllUnder<MeshRenderer>(inactiveToo: true).Where(static shown => shown.ReceivesShadows))
                shown.ShadowDepth = depth;
        }
    }

    float DepthOn(Part part) =>
        level.Styling.InStep && level.StyleLeft ? StyleShadows
        : part == level.RepairBench.benchPart ? BenchShadows
        : level.phase == Phase.Done ? FinishedShadows
        : 1;
}
