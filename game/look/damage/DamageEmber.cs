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
        float t = Speed.Ms / 1000 + ph;
        float glow = MathF.Sin(t * 2.1f) * 0.3f + 0.7f + MathF.Sin(t * 5.3f) * 0.12f;
        mat.IfAlive()?.Set(LookIds.EmissionColor, new Colour(glow, glow, glow));
    }
}
