/*
 * Pulses the emission colour of the material handed to Init on each tick: a grey from two sines,
 * between 0.28 and 1.12, shifted by the phase.
 */
using Velmora.MiniGames;

namespace Velmora.Look;

/// <summary>Lets the embers of a burn breathe.</summary>
public sealed class DamageEmber : Component
{
    public Material? mat;
    public float ph;

    public void Init(Material m, float phase) => (mat, ph) = (m, phase);

    protected override void OnTick()
    {
        double t = Speed.Ms / 1000 + ph;
        float glow = (float)(Math.Sin(t * 2.1) * 0.3 + 0.7 + Math.Sin(t * 5.3) * 0.12);
        mat.IfAlive()?.Set(LookIds.EmissionColor, new Colour(glow, glow, glow));
    }
}
