namespace Velmora.Bench;

// The lights of a device.
public sealed partial class Finale
{
    /// <summary>
    /// The brightness of a light with a bad contact; it changes eleven times a second, and is out for a third of the time.
    /// </summary>
    public float Flicker
    {
        get
        {
            double slot = Math.Floor(11.0 * level.time);
            bool dropped = Scatter(slot) < 0.32 || (Scatter(slot + 0.5) < 0.12 && 11.0 * level.time - slot > 0.5);
            return dropped ? 0.02f : (float)(0.85 + 0.5 * Scatter(7.7 * slot));

            static double Scatter(double x)
            {
                double wide = Math.Sin(12.9898 * x) * 43758.5453;
                return wide - Math.Floor(wide);
            }
        }
    }

    /// <summary>The materials under a node of the device, made ready to glow all over.</summary>
    public List<Material> GlowMaterials(string node)
    {
        var materials =
            Level.MaterialsUnder(level.device.FindDeep(node)).Where(material => material.Has(LookIds.EmissionColor)).Distinct().ToList();
        foreach (var material in materials)
        {
            material.Set(LookIds.EmissionMap, LookTextures.White);
            material.Set(LookIds.RoundGlow, 1);
        }
        return materials;
    }

    /// <summary>
    /// A light in the middle of a lamp, for what is round it; dark until <see cref="Brighten"/>. It goes through walls, so its
    /// reach has to end at them.
    /// </summary>
    public static Light LightIn(Node lamp, Colour colour)
    {
        var middle = lamp.GetUnder<MeshRenderer>()?.Mesh?.Bounds.Centre ?? default;
        return new Node("lamp light", lamp) { LocalPosition = middle }.Add(new Light { Colour = colour, Intensity = 0 });
    }

    /// <param name="reach">In device radii. A white card at a quarter of it is as bright as the lamp.</param>
    public void Brighten(Light light, float reach, float strength)
    {
        float near = reach * DevR / 4;
        (light.Range, light.Intensity) = (reach * DevR, strength * near * near);
    }

    /// <summary>A new, unworn material in the devices' look. It goes with the job.</summary>
    public Material PlainMat(string name, Colour colour, float rough, float metal, bool seeThrough = false)
    {
        var material = Made(new Material(DeviceLook.Shader) { Name = name });
        material.Set(LookIds.BaseColor, colour);
        material.Set(LookIds.Roughness, rough);
        material.Set(LookIds.Metallic, metal);
        material.Set(LookIds.Comic, seeThrough ? 0 : 1);
        if (!seeThrough)
            return material;
        DeviceLook.MakeSeeThrough(material, Blend.Alpha);
        material.SetPass("ShadowCaster", false);
        return material;
    }

    /// <summary>For the lamps, cards and faces of beats: ready to glow, but dark.</summary>
    public Material GlowMat(Colour c) => PlainMat("finale lamp", Colour.Lerp(c, Colour.White, 0.35f), 0.35f, 0);
}
