namespace Velmora.Bench;

// The short lights that mark a moment on the device.
public sealed partial class Finale
{
    const int MostGlowing = 8, MostTwins = 40;

    readonly Dictionary<Part, List<MeshRenderer>> pulseRenderers = [];
    readonly Dictionary<MeshRenderer, Vector3> lastingGlow = [];

    /// <summary>The device's radius in the world: the unit of size of all its effects.</summary>
    public float DevR => level.radius * MathF.Abs(level.device.WorldScale.X);

    /// <summary>A band of light crosses the node once.</summary>
    public void SweepOver(Node target, float duration, int maxTwins = MostTwins) =>
        level.Cleaning.Shine.SweepOver(target, duration, maxTwins);

    /// <summary>The part swells with light so many times, each a little weaker.</summary>
    public void GlowPulse(Part p, Colour col, float dur, int pulses, float strength)
    {
        if (!pulseRenderers.TryGetValue(p, out var renderers))
            pulseRenderers[p] = renderers = LargestRenderers(p);
        var light = col.Linear.Rgb * strength;
        tw.Run(dur, k => Glow(renderers, light * (1 - 0.4f * k) * MathF.Pow(MathF.Sin(MathF.PI * k * pulses), 2)), Ease.Linear)
            .Then(() => Glow(renderers, null));
    }

    /// <summary>A glow that stays, whatever passes over it.</summary>
    public void KeepGlowing(List<MeshRenderer> renderers, Vector3 light)
    {
        foreach (var renderer in renderers)
            lastingGlow[renderer] = light;
        Emit(renderers, light);
    }

    /// <summary>A glow that passes, on top of the one that stays; null ends it.</summary>
    public void Glow(List<MeshRenderer> renderers, Vector3? light)
    {
        Emit(renderers, light);
        foreach (var renderer in renderers)
        {
            if (lastingGlow.TryGetValue(renderer, out var lasting))
                renderer.Overrides.Set(Cues.EmissiveFactorId, lasting + light.GetValueOrDefault());
        }
    }

    public static List<MeshRenderer> LargestRenderers(Part part) =>
        [.. part.renderers.Where(shown => shown.Alive).OrderByDescending(shown => shown.Bounds.Size.LengthSquared()).Take(MostGlowing)];

    /// <summary>Makes renderers shine without touching their materials; null ends that.</summary>
    public static void Emit(List<MeshRenderer> renderers, Vector3? light)
    {
        foreach (var renderer in renderers)
        {
            if (light is { } factor)
                renderer.Overrides.Set(Cues.EmissiveFactorId, factor);
            else
                renderer.Overrides.Remove(Cues.EmissiveFactorId);
        }
    }

    /// <summary>A halo, and a gleam that crosses the whole device twice while it turns half a circle.</summary>
    public void BrandNew()
    {
        if (!Shine.RestoreFx || !level.device.Alive || WorldFx.BoundsOf(level.device) is var box && box.Size == Vector3.Zero)
            return;
        WorldFx.Halo(box.Centre, MathF.Max(2.1f * box.Extents.Length(), 1.6f * DevR), new Colour(1, 0.96f, 0.86f), 1.6f, 0.32f, 0.02f,
            behind: true);
        tw.Run(2.6f, k => Gleam(box, k), Ease.Linear).Then(OldLook.ShineOff);
    }

    void Gleam(Bounds box, float k)
    {
        if (!level.alive || !level.device.Alive || !world.cam.Alive)
        {
            OldLook.ShineOff();
            return;
        }
        var (sin, cos) = MathF.SinCos((k * 180 - 30) * Maths.DegToRad);
        var way = (cos * world.cam.Node.Right + sin * world.cam.Node.Up).Normalised;
        var (middle, reach) = (Vector3.Dot(box.Centre, way), Vector3.Dot(box.Extents, Vector3.Abs(way)));
        float width = 0.44f * reach;
        float pulse = k < 0.55f ? (1 - k / 0.55f) * 1.2f * MathF.Pow(MathF.Sin(3 * MathF.PI * k / 0.55f), 2) : 0;
        OldLook.SetShine(way, middle + (2 * (2 * k % 1) - 1) * (reach + width), width, 0.9f * MathF.Sin(MathF.PI * k), pulse);
    }
}
